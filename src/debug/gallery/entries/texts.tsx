/*
 * Shows text components on sample texts, and a text field that formats a date while it is typed.
 * The field's class overrides `formatValue` to hand values to a formatter from `dateFormatter`,
 * which calls back to the field to place the caret.
 */
import { HelpFragment } from '@/app/chrome';
import {
  AdvancedText,
  AlertRow,
  CollapsableView,
  ContainerView,
  type FormatOptions,
  HTMLEditor,
  TextField,
  VerbiageView,
} from '@/app/kit';
import { componentFactory } from '@/framework';
import type { FormatterMode } from '@/utils';
import { CONSENT, FILLER, HELP, MALFORMED } from '../sample-texts';
import { dateFormatter } from './date-formatter';
import { type DemoEntry, Stack } from './entry';

const CustomTextField = componentFactory(
  'CustomTextField',
  ({ Parent }) =>
    class CustomTextField extends Parent {
      /**
       * Each field makes its own formatter and passes itself as the caret holder. The initializer
       * runs after the parent's constructor, so `formatValue` can't work before that.
       */
      readonly _formatter = dateFormatter.create(this);

      /**
       * Typing `122` comes back as `12/2`; in the `unformat` direction the value returns
       * unchanged, so the separators stay in it.
       */
      override formatValue(value: unknown, direction: FormatterMode, options: FormatOptions): unknown {
        return this._formatter.execute(value, direction, options);
      }
    },
  { parent: TextField },
);

export const FieldFormattersDemo: DemoEntry = () => <CustomTextField field="test" caption="Test Field" />;

export const HelpFragmentDemo: DemoEntry = () => <HelpFragment />;

export const HTMLEditorDemo: DemoEntry = () => (
  <HTMLEditor style={{ width: 500, maxWidth: '100%', height: 400 }} />
);

/**
 * The text itself is the key, so the three samples must differ.
 */
export const VerbiageDemo: DemoEntry = function () {
  return (
    <ContainerView style={this.style('wrappingRow', { alignItems: 'flex-start' })}>
      {[CONSENT, HELP, MALFORMED].map((verbiage) => (
        <ContainerView key={verbiage} style={{ flexGrow: 1, flexBasis: 280 }}>
          <VerbiageView verbiage={verbiage} autoHeight />
        </ContainerView>
      ))}
    </ContainerView>
  );
};

export const CollapsableViewDemo: DemoEntry = () => (
  <CollapsableView caption="Collapsable View" contentContainerStyle={{ width: 300 }}>
    <AdvancedText>{FILLER.slice(0, 3).join(' ')}</AdvancedText>
  </CollapsableView>
);

export const AlertRowDemo: DemoEntry = function () {
  return (
    <Stack page={this}>
      {(['error', 'warning', 'success'] as const).map((type) => (
        <AlertRow key={type} type={type} message="Test test test message" />
      ))}
    </Stack>
  );
};
