import type { ComponentBase } from '@/framework';
import { areLocaleEquals, type Language, SUPPORTED_LANGUAGES } from '@/language';

/**
 * Switches all screens to the language, keeps it with the account, and reads anew what the service tells in it.
 * Answers false when the account didn't take it: the choice then holds on this device.
 */
export async function applyLanguage(component: ComponentBase, language: Language): Promise<boolean> {
  component.triggerAnalyticsEvent({
    action: 'languageChanged',
    extraData: [component.getCurrentLocale(), SUPPORTED_LANGUAGES[language]],
  });
  const app = component.getApp();
  const store = component.getStore();
  if (!app || !store) return true;
  await app.updateLanguage(language);
  const { dispatch, actions, selectors, getState } = store;
  dispatch(actions.resetHealthRecordForms());
  dispatch(actions.resetManualInsuranceForms());
  dispatch(actions.resetSupportedInsuranceForms());
  const user = selectors.getMasterUser(getState());
  if (!user) return true;
  // What the service would answer now is in the former language, and would bring that back.
  if (!areLocaleEquals(user.locale, language)) return false;
  try {
    await app.login(
      { withCookie: true },
      { forceLoadPractices: true, navigate: false, resetIntentParams: false },
    );
  } catch (error) {
    console.error((error as Error | undefined)?.message);
  }
  return true;
}
