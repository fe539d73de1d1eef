import type { ElementType, ReactNode } from 'react';
import { componentFactory, type StyleInput, type StyleValue, View, type ViewProps } from '@/framework';
import { langTerm, langTermExists, type TermKey } from '@/language';
import { escapeSpecText, isPlainObject } from '@/utils';
import { AdvancedText } from '../advanced-text/advanced-text';
import { Form, type FormProps } from '../form/form';
import { Icon } from '../icon/icon';
import { dynamicFieldListStyles } from './dynamic-field-list-styles';
import { getFieldKind, isKindName } from './field-kinds';

/** A field as data, such as a question that a practice wrote. */
export interface DynamicFieldDefinition {
  /** The key of its value in the form's data. */
  name?: string | null;
  /** Counts while there is no `name`. */
  field?: string | null;
  label?: string | null;
  /** In place of the label, if there is such a term: a practice may have written another one. */
  labelTerm?: TermKey | null;
  /** The name of a kind, or a component. */
  kind?: string | ElementType | null;
  /** True unless it is false. */
  required?: boolean | null;
  options?: unknown;
  value?: unknown;
  initialValue?: unknown;
  updateSettings?: boolean;
  /** How many columns of the form it takes. */
  columns?: number | null;
  props?: object | null;
  /** Bits: the field shows when it shares one with the list's mask. */
  mask?: number | null;
  testID?: string;
}

/** What the list itself reads of a field's properties; the field gets all of them. */
export interface DynamicFieldProps {
  kind?: string | ElementType;
  field?: string;
  colSpan?: number;
  hidden?: boolean;
  externalCaption?: ReactNode;
  externalCaptionIcon?: string;
  externalCaptionContainerStyle?: StyleInput;
  externalCaptionStyle?: StyleInput;
  externalCaptionIconStyle?: StyleInput;
  [property: string]: unknown;
}

export type FieldPropsBuilder = (definition: DynamicFieldDefinition, index: number) => DynamicFieldProps;

export interface DynamicFieldListProps extends FormProps {
  fields: readonly (DynamicFieldDefinition | null | undefined | false)[] | null | undefined;
  mask?: number;
  /** Builds a field's properties, usually by changing what `build` answers. */
  fieldPropsFormatter?(
    definition: DynamicFieldDefinition,
    index: number,
    build: FieldPropsBuilder,
  ): DynamicFieldProps;
  /** Captions stand above their fields, where a long question has room. */
  externalCaption?: boolean;
  externalCaptionContainerStyle?: StyleInput;
  externalCaptionStyle?: StyleInput;
  externalCaptionIconStyle?: StyleInput;
  fieldContainerStyle?: StyleInput;
  fieldStyle?: StyleValue;
  formRef?(form: Form | null): void;
  viewOnly?: boolean;
  noOptional?: boolean;
}

const ALL_BITS = 255;

/** A form built from field definitions. Its values are read through `formRef`. */
export const DynamicFieldList = componentFactory(
  'DynamicFieldList',
  ({ Parent }) =>
    class DynamicFieldList extends Parent<DynamicFieldListProps> {
      static override styleSheet = dynamicFieldListStyles;

      static isSupportedType(kind: unknown): boolean {
        return isKindName(kind);
      }

      buildFieldProps(definition: DynamicFieldDefinition, index: number): DynamicFieldProps {
        const { label, labelTerm, required, value, initialValue, updateSettings, options } = definition;
        const { externalCaption, noOptional, viewOnly } = this.props;
        const kind = definition.kind || 'string';
        const caption = labelTerm && langTermExists(labelTerm) ? langTerm(labelTerm) : (label ?? '');
        const common = {
          kind,
          field: definition.name ?? definition.field ?? '',
          testID: definition.testID ?? `question${index + 1}`,
          colSpan: definition.columns ?? undefined,
        };
        if (kind === 'message') {
          const style = this.style('messageVerbiageView');
          return { ...common, externalCaption: label ? caption : undefined, verbiage: value, style };
        }
        const { fixedProps, isCentered, validate } = getFieldKind(kind);
        const message = langTerm('value_required_for_field_caption', { fieldCaption: caption });
        const specs = [required !== false && `required(message:${escapeSpecText(message)})`, validate];
        const props: DynamicFieldProps = {
          ...common,
          ...{ value, initialValue, options, updateSettings, noOptional, viewOnly },
          caption: externalCaption ? null : caption,
          externalCaption: caption,
          accessibilityLabel: caption,
          // A box without a caption of its own stands under the middle of its question.
          ...(kind === 'checkbox' &&
            externalCaption && { disableFlex: true, style: { justifyContent: 'center' } }),
          validate: specs.filter(Boolean).join(',') || null,
          ...definition.props,
        };
        if (isCentered) props.externalCaptionContainerStyle = ['center', props.externalCaptionContainerStyle];
        if (kind === 'options' && Array.isArray(props.options) && !isPlainObject(props.options[0]))
          props.options = props.options.map((option: unknown) => ({ value: option, label: option }));
        return { ...props, ...fixedProps };
      }

      _buildFields(..._inputs: unknown[]): DynamicFieldProps[] {
        const { fields, mask = ALL_BITS, fieldPropsFormatter, fieldStyle } = this.props;
        return (fields ?? []).flatMap((definition, index) => {
          if (!definition || (mask && definition.mask && !(mask & definition.mask))) return [];
          const props = fieldPropsFormatter
            ? fieldPropsFormatter(definition, index, this.buildFieldProps)
            : this.buildFieldProps(definition, index);
          if (!props.kind) console.warn(`Field of type -> ${props.kind} is not defined.`, props.field);
          return [{ style: fieldStyle, inputWrapperStyle: fieldStyle, ...props }];
        });
      }

      getFields(): DynamicFieldProps[] {
        const { fields, mask, fieldPropsFormatter, fieldStyle, viewOnly, noOptional } = this.props;
        const looks = [fieldStyle, viewOnly, noOptional, this.props.externalCaption];
        return this.memoize(this._buildFields, fields, mask, fieldPropsFormatter, ...looks);
      }

      _renderCaption(field: DynamicFieldProps): ReactNode {
        const { props } = this;
        if (!field.externalCaption) return null;
        return (
          <View
            style={this.style(
              'externalCaptionContainer',
              props.externalCaptionContainerStyle,
              field.externalCaptionContainerStyle,
            )}
          >
            <AdvancedText
              style={this.style('externalCaption', props.externalCaptionStyle, field.externalCaptionStyle)}
            >
              {field.externalCaption}
            </AdvancedText>
            {field.externalCaptionIcon && (
              <Icon
                icon={field.externalCaptionIcon}
                style={this.style(
                  'externalCaptionIcon',
                  props.externalCaptionIconStyle,
                  field.externalCaptionIconStyle,
                )}
              />
            )}
          </View>
        );
      }

      renderField({ key: givenKey, ...props }: DynamicFieldProps, index: number): ReactNode {
        const { Component } = getFieldKind(props.kind);
        const key = String(givenKey ?? `key-${props.field || index}`);
        if (!this.props.externalCaption) return <Component key={key} {...props} />;
        return (
          <Cell
            key={`${key}-container`}
            field={props.field}
            colSpan={props.colSpan}
            hidden={props.hidden}
            style={this.style('fieldWrapper', this.props.fieldContainerStyle)}
          >
            {this._renderCaption(props)}
            <Component {...props} />
          </Cell>
        );
      }

      renderForm(fields: readonly DynamicFieldProps[]): ReactNode {
        return (
          <Form {...this.passProps()} ref={this.props.formRef} style={this.style('form', this.props.style)}>
            {fields.map(this.renderField)}
          </Form>
        );
      }

      override render(): ReactNode {
        return this.renderForm(this.getFields());
      }
    },
);
export type DynamicFieldList = InstanceType<typeof DynamicFieldList>;

/** A field with its caption. The form lays it out by the field's own name, span and visibility. */
function Cell({ style, children }: ViewProps & Pick<DynamicFieldProps, 'field' | 'colSpan' | 'hidden'>) {
  return <View style={style}>{children}</View>;
}
