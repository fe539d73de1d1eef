import { Button, ContainerView } from '@/app/kit';
import { componentFactory, type ResolveContext, type StyleInput, type Values } from '@/framework';
import { type Language, languageOf, type TermKey } from '@/language';
import { applyLanguage } from './apply-language';
import { languageSelectStyles } from './language-choice-styles';

const TERMS: Record<Language, TermKey> = { en: 'english', es: 'spanish' };

/** The languages of the application. A press switches to one at once. */
export const LanguageSelect = componentFactory(
  'LanguageSelect',
  ({ Parent }) =>
    class LanguageSelect extends Parent<{ style?: StyleInput }, { locale: string }> {
      static override styleSheet = languageSelectStyles;

      override resolveState(context: ResolveContext): Values {
        return { ...super.resolveState(context), locale: this.getCurrentLocale() };
      }

      async choose(language: Language) {
        if (language === languageOf(this.getCurrentLocale()) || this.isWaiting('language')) return;
        const isSaved = await this.waitOn('language', () => applyLanguage(this, language));
        if (!isSaved) this.showToastError(this.langTerm('language_not_saved'));
      }

      override render() {
        const current = languageOf(this.state.locale);
        return (
          <ContainerView
            className={this.getRootClassName()}
            style={this.style('languages', this.props.style)}
            testID="languageSelectLanguageField"
          >
            {(Object.keys(TERMS) as Language[]).map((language) => (
              <Button
                key={language}
                theme={language === current ? 'default' : 'white'}
                actionable={language === current}
                caption={this.langTerm(TERMS[language])}
                testID={`${TERMS[language]}Option`}
                style={this.style('language')}
                onPress={() => this.choose(language)}
              />
            ))}
          </ContainerView>
        );
      }
    },
);
export type LanguageSelect = InstanceType<typeof LanguageSelect>;
