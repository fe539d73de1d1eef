import { componentFactory } from '@/framework';
import { areLocaleEquals, type Language, languageOf, SUPPORTED_LANGUAGES } from '@/language';
import type { FormatterMode } from '@/utils';
import type { FormatOptions } from '../field/field-props';
import { SelectBoxField } from '../select-box-field/select-box-field';

export interface SelectLanguageFieldProps {
  /** A choice switches the application's language, and is kept with the account. */
  updateSettings?: boolean;
}

/** English or Spanish; the value is the language's two letters. */
export const SelectLanguageField = componentFactory(
  'SelectLanguageField',
  ({ Parent }) =>
    class SelectLanguageField extends Parent<SelectLanguageFieldProps> {
      override getOptions() {
        return this.memoizeWithCacheID('options', () => ({
          en: { caption: this.langTerm('english'), testID: 'englishOption' },
          es: { caption: this.langTerm('spanish'), testID: 'spanishOption' },
        }));
      }

      override getDefaultValue(): unknown {
        return super.getDefaultValue() || languageOf(this.getCurrentLocale());
      }

      /** A stored locale such as "es_MX" is held as its language. */
      override formatValue(value: unknown, direction: FormatterMode, options: FormatOptions): unknown {
        return super.formatValue(String(value ?? '').slice(0, 2), direction, options);
      }

      /** The practice's forms come in one language, and have to be read anew. */
      async handleLanguageChange(language: Language): Promise<void> {
        await this.getApp()?.updateLanguage(language);
        this.getStore(({ dispatch, actions }) => {
          dispatch(actions.resetHealthRecordForms());
          dispatch(actions.resetManualInsuranceForms());
          dispatch(actions.resetSupportedInsuranceForms());
        });
      }

      async _reloadAccount(language: Language): Promise<void> {
        const user = this.getStore(({ state, selectors }) => selectors.getMasterUser(state));
        // An account that did not take the language would bring the former one back.
        if (!user || !areLocaleEquals(user.locale, language)) return;
        await this.getApp()?.login(
          { withCookie: true },
          { start: 'translated', keepsLink: true, navigate: false },
        );
      }

      override async onChange(value: unknown, event?: unknown): Promise<void> {
        const locale = this.getCurrentLocale();
        if (value === languageOf(locale)) return;
        if (value === 'en' || value === 'es') {
          this.triggerAnalyticsEvent({
            action: 'languageChanged',
            extraData: [locale, SUPPORTED_LANGUAGES[value]],
          });
          if (this.props.updateSettings) {
            await this.handleLanguageChange(value)
              .then(() => this._reloadAccount(value))
              .catch((error: unknown) => console.error(error));
          }
        }
        super.onChange(value, event);
      }
    },
  { parent: SelectBoxField },
);
export type SelectLanguageField = InstanceType<typeof SelectLanguageField>;
