/*
 * Gallery examples for fields where one chooses or rates rather than writes, plus a picture that
 * enlarges. The form examples run inside Checked, which hands its child function a callback for
 * the form's reference. Its button then validates that form and prints the values as JSON. The
 * option lists and questions are module constants that the examples share.
 */
import { type ReactNode, useRef, useState } from 'react';
import {
  AddressField,
  AdvancedText,
  AutoCompleteField,
  Button,
  ChartField,
  type DynamicFieldDefinition,
  DynamicFieldList,
  Form,
  GenderField,
  GroupRadioButtonField,
  RatingField,
  SelectBoxField,
  SelectCheckBoxField,
  SelectLanguageField,
  SelectLocationField,
  SliderField,
  ZoomableImage,
} from '@/app/kit';
import { View } from '@/framework';
import { countryList } from '@/store';
import { DEFAULT_THUMB } from '@/utils';
import type { GallerySection } from '../catalogue';

/** A form with a button that checks it and shows its data. */
function Checked({ children }: { children(formRef: (form: Form | null) => void): ReactNode }) {
  // A ref rather than state, so that receiving the form causes no further render. It is null
  // before mounting and after unmounting, when a check does nothing.
  const form = useRef<Form>(null);
  // The last valid result as text. A failed check empties it, so old data never stands beside a
  // form that has since become invalid.
  const [data, setData] = useState('');
  // Reads the values only after validation succeeds. The replacer returns undefined for "details",
  // which leaves that property out at every depth: {reason: 'wait', details: {}} prints just the
  // reason. The second handler of then covers a rejected validation, not an error thrown while the
  // text is made.
  const check = () =>
    form.current?.validate().then(
      () =>
        setData(
          JSON.stringify(form.current?.value(), (key, value) => (key === 'details' ? undefined : value), 1),
        ),
      () => setData(''),
    );
  return (
    <View style={{ width: '100%', gap: 12 }}>
      {children((component) => {
        // This function is new on each render, so where it serves directly as a ref, React calls
        // the previous one with null and then this one with the form. The ref is therefore set
        // again before anybody can press the button.
        form.current = component;
      })}
      <Button caption="Check" testID="check" onPress={check} />
      <AdvancedText testID="checked">{data}</AdvancedText>
    </View>
  );
}

/**
 * The values are the captions in lower case, so "Fever" gives "fever". Two of the four selects
 * using this list start with "fever" and depend on that spelling.
 */
const SYMPTOMS = ['Cough', 'Fever', 'Headache', 'Nausea'].map((caption) => ({
  caption,
  value: caption.toLowerCase(),
}));

/**
 * Covers three sorts of choice: plain, disabled, and one that brings a required text field of its
 * own.
 */
const REASONS = [
  { value: 'better', caption: 'I feel better' },
  { value: 'wait', caption: 'The wait is too long' },
  { value: 'closed', caption: 'The practice is closed', disabled: true },
  { value: 'other', caption: 'Other', type: 'textField', validate: 'required' },
];

/**
 * The third template has a kind instead of an output. The handler in the answers section returns
 * false for that kind and true for the others, and also true when there is no template.
 */
const QUESTION = {
  templates: [
    { id: 1, label: 'Normal exam', output: 'Alert and oriented, in no distress.' },
    { id: 2, label: 'Follow up', output: 'Follow up in two weeks.' },
    { id: 3, label: 'Review of systems', kind: 'robust' },
  ],
};

/**
 * One question of each of seven kinds, with distinct names. The last three are marked as not
 * required; the message has a value in place of a label.
 */
const QUESTIONS: DynamicFieldDefinition[] = [
  { name: 'welcome', kind: 'message', value: '<p>Tell us <b>how it went</b>.</p>' },
  { name: 'stars', kind: 'rating', label: 'How was your visit?' },
  { name: 'again', kind: 'boolean', label: 'Would you come again?' },
  {
    name: 'source',
    kind: 'options',
    label: 'Who told you of us (if anybody)?',
    options: ['A friend', 'My doctor'],
  },
  { name: 'since', kind: 'date', label: 'Since when are you with us?', required: false },
  { name: 'consent', kind: 'checkbox', label: 'May we call you?', required: false },
  { name: 'remarks', kind: 'text', label: 'Anything else?', required: false },
];

export const selects: GallerySection = {
  title: 'Selects and searches',
  examples: {
    'One, several, or found by typing': () => (
      <Checked>
        {(formRef) => (
          <Form ref={formRef} columns={2}>
            <SelectBoxField
              caption="Symptom"
              testID="symptom"
              options={SYMPTOMS}
              canClear
              validate="required"
            />
            <SelectCheckBoxField caption="Further symptoms" testID="symptoms" options={SYMPTOMS} />
            <GenderField value="F" testID="gender" />
            <SelectLanguageField caption="Language" />
            <SelectLocationField caption="State" testID="location" value="OR" />
            <AutoCompleteField caption="Travelled to" options={countryList} displayField="name" />
            <SelectBoxField caption="Disabled" options={SYMPTOMS} value="fever" disabled />
            <SelectBoxField caption="View only" options={SYMPTOMS} value="fever" viewOnly />
          </Form>
        )}
      </Checked>
    ),
  },
};

/**
 * The field spans three columns because the form has three, which gives it the full row. Change
 * both numbers together.
 */
export const addresses: GallerySection = {
  title: 'Address',
  examples: {
    'With suggestions': () => (
      <Checked>
        {(formRef) => (
          <Form ref={formRef} columns={3}>
            <AddressField field="address" colSpan={3} requestLocation="never" zipInSearch />
          </Form>
        )}
      </Checked>
    ),
  },
};

/**
 * Two of the fields have explicit names, "reason" and "rating". The view-only and disabled ones
 * beside them show fixed values for comparison.
 */
export const answers: GallerySection = {
  title: 'Answers',
  examples: {
    'Radio buttons, stars, a slider and a chart question': () => (
      <Checked>
        {(formRef) => (
          <Form ref={formRef}>
            <GroupRadioButtonField
              field="reason"
              caption="Why cancel?"
              options={REASONS}
              validate="required"
            />
            <RatingField field="rating" value={3} />
            <RatingField value={4} viewOnly size={20} />
            <SliderField caption="Pain" min={0} max={10} value={2} />
            <SliderField min={0} max={10} value={7} disabled />
            <ChartField
              caption="Assessment"
              question={QUESTION}
              onTemplateSelected={({ template }) => template?.kind !== 'robust'}
            />
            <ChartField caption="Plan" question={QUESTION} viewOnly />
          </Form>
        )}
      </Checked>
    ),
  },
};

/**
 * There is no Form element here: the list takes the callback as its formRef. What it passes back
 * must have validate and value, as Checked calls both.
 */
export const definedForms: GallerySection = {
  title: 'Form from definitions',
  examples: {
    'Captions above the fields': () => (
      <Checked>
        {(formRef) => <DynamicFieldList formRef={formRef} fields={QUESTIONS} externalCaption />}
      </Checked>
    ),
  },
};

/**
 * Stands outside Checked, since a picture has nothing to validate. The upload time is fixed text,
 * so the example looks the same on any day.
 */
export const pictures: GallerySection = {
  title: 'Picture that enlarges',
  examples: {
    'Press it': () => (
      <ZoomableImage
        source={{ uri: DEFAULT_THUMB }}
        style={{ width: 96, height: 96 }}
        modalTitle="Attachment"
        fileName="portrait.png"
        uploadedBy="Amelia Hart"
        uploadedAt="03/05/2026 9:30 AM"
      />
    ),
  },
};
