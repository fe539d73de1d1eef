/*
 * Wraps SelectLanguageField as a ready-made control that shows the current locale. It has no
 * change handler of its own, so the switching is left to the field.
 */
import { SelectLanguageField } from '@/app/kit';
import { componentFactory, type ResolveContext, type StyleInput, type Values } from '@/framework';
import { languageSelectStyles } from './language-choice-styles';

/** The language of the application. A choice switches to another one at once. */
export const LanguageSelect = componentFactory(
  'LanguageSelect',
  ({ Parent }) =>
    class LanguageSelect extends Parent<{ style?: StyleInput }, { locale: string }> {
      static override styleSheet = languageSelectStyles;

      /**
       * The value is read from the application's locale on each resolve, not remembered from the
       * last choice, so the field follows a language that was changed elsewhere.
       */
      override resolveState(context: ResolveContext): Values {
        return this.own(super.resolveState(context), { locale: this.getCurrentLocale() });
      }

      override render() {
        return (
          <SelectLanguageField
            updateSettings
            skipFormRegistration
            noOptional
            field="language"
            caption={this.langTerm('language')}
            value={this.state.locale}
            wrapperStyle={this.style('languages', this.props.style)}
            testID="languageSelectLanguageField"
          />
        );
      }
    },
);
export type LanguageSelect = InstanceType<typeof LanguageSelect>;
