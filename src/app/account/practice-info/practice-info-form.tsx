/*
 * Draws a practice's public details as a list of text and phone fields. A fixed table names the
 * fields, and a builder adds the practice's values and the shared props. Rendering memoizes that
 * result and hands it to the field list, while `formRef` gives the caller access to the form.
 */
import type { ReactNode } from 'react';
import { type DynamicFieldDefinition, DynamicFieldList, type DynamicFieldListProps } from '@/app/kit';
import { componentFactory } from '@/framework';
import type { Practice } from '@/store';

interface PracticeInfoFormProps extends Pick<DynamicFieldListProps, 'formRef' | 'columns' | 'viewOnly'> {
  practice: Practice;
  /** Compact and read-only. */
  reviewState?: boolean;
  disabled?: boolean;
}

/**
 * Each `name` is also the property read from the practice. `as const` keeps the names literal, so
 * `practice[field.name]` is checked against the `Practice` type.
 */
const FIELDS = [
  { name: 'name', kind: 'text', labelTerm: 'practice_name', required: true, testID: 'practiceName' },
  { name: 'kind', kind: 'text', labelTerm: 'kind_of_practice', required: true, testID: 'kindOfPractice' },
  { name: 'url', kind: 'text', labelTerm: 'practice_url', required: false, testID: 'practiceUrl' },
  { name: 'office', kind: 'phone', labelTerm: 'office_phone', required: true, testID: 'officePhone' },
  {
    name: 'contact_phone',
    kind: 'phone',
    labelTerm: 'contact_phone',
    required: false,
    testID: 'contactPhone',
  },
  { name: 'fax', kind: 'phone', labelTerm: 'fax', required: false, testID: 'fax' },
  { name: 'facebook', kind: 'text', labelTerm: 'facebook', required: false, testID: 'facebook' },
  { name: 'twitter', kind: 'text', labelTerm: 'twitter', required: false, testID: 'twitter' },
  { name: 'youtube', kind: 'text', labelTerm: 'youtube', required: false, testID: 'youtube' },
] as const;

/**
 * Takes all it needs as arguments, so that `memoize` can reuse the array while the practice and
 * `disabled` stay the same.
 */
const buildFields = (practice: Practice, disabled: boolean | undefined): DynamicFieldDefinition[] =>
  FIELDS.map((field) => ({ ...field, value: practice[field.name], props: { disabled, autoExpand: true } }));

/** A practice's public details. */
export const PracticeInfoForm = componentFactory(
  'PracticeInfoForm',
  ({ Parent }) =>
    class PracticeInfoForm extends Parent<PracticeInfoFormProps> {
      override render(): ReactNode {
        // A given column count wins, even on mobile. Without one, review or a mobile view gets 2
        // columns and anything else 3.
        const { practice, formRef, columns, reviewState, viewOnly, disabled } = this.props;
        return (
          <DynamicFieldList
            guarded
            formRef={formRef}
            fields={this.memoize(buildFields, practice, disabled)}
            columns={columns ?? (reviewState || this.isMobileView ? 2 : 3)}
            forceMobileColumns
            viewOnly={reviewState || viewOnly}
            horizontalFieldSpacing={reviewState ? 0 : undefined}
            verticalFieldSpacing={viewOnly ? this.styleProp<number>('DEFAULT_FIELD_SPACING') : undefined}
          />
        );
      }
    },
);
