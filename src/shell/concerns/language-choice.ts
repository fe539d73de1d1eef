/*
 * Settles the locale from an explicit wish, the account or the device, and decides whether the
 * person must be asked. A new locale goes to the component's state and the page first, then to the
 * service, and into the store once the service has answered. The check at sign-in compares the
 * account's locale with the device's, and either stays quiet, adopts the device's or opens the
 * modal. Confirming sets the language and then marks the session, which ends further checks.
 */
import { areLocaleEquals, languageOf, setLocale } from '@/language';
import { getDeviceLanguage, setPageLanguage, storage } from '@/platform';
import type { User } from '@/store';
import type { Language } from '../application-types';
import { concernFactory } from '../concern';

export const LANGUAGE_CONFIRMED = '_rarezeLangConfirmed';

/** Chooses the language of the screens, keeps it with the account, and asks once a session when it is in doubt. */
export const LanguageChoice = concernFactory<Language>(
  'LanguageChoice',
  ({ Parent }) =>
    class LanguageChoice extends Parent {
      /**
       * Filled from the sign-in answer before the store is. The user ID keeps one person's locale
       * from being applied to the next.
       */
      declare localeAtSignIn?: { userID: number; locale: string | null | undefined };
      declare _closeLanguageModal?: () => unknown;

      /**
       * The first non-empty source wins: the argument, the account, the device. With no argument
       * and no account locale, the device's is also written to the account.
       */
      async updateLanguage(wanted?: string) {
        try {
          const user = this.store.selectors.getMasterUser(this.store.getState());
          const locale = setLocale(wanted || user?.locale || getDeviceLanguage());
          setPageLanguage(languageOf(locale));
          this.setState({ locale });
          if (user && !areLocaleEquals(user.locale, locale)) await this.updateUserLocale(user, locale);
        } catch (error) {
          console.error(error);
        }
      }

      /** The service keeps the language alone, the store the whole locale. */
      async updateUserLocale({ id }: User, locale: string) {
        try {
          await this.rarezeAPI('updateUserLocale', { locale: languageOf(locale) });
          const { selectors, getState, multiDispatchUpdate } = this.store;
          // Somebody else may have signed in during the request, and the store then no longer
          // belongs to this user.
          if (selectors.getMasterUserID(getState()) !== id) return;
          await multiDispatchUpdate({ data: { users: [{ id, locale }] } });
        } catch (error) {
          console.error(error);
        }
      }

      async evaluateLanguagePreferences() {
        try {
          if ((await storage.getItem(LANGUAGE_CONFIRMED, 'session')) === 'true') return;
          const { selectors, getState } = this.store;
          const user = selectors.getMasterUser(getState());
          const known = this.localeAtSignIn;
          // updateLanguage may already have written the device's locale to the user, which would
          // look like a choice. The locale from the sign-in still shows that there was none.
          const locale = user && known?.userID === user.id ? known.locale : user?.locale;
          const spoken = getDeviceLanguage();
          if (locale) {
            if (!areLocaleEquals(locale, spoken)) await this.triggerSelectLanguageModal();
          } else if (areLocaleEquals(selectors.getCurrentPractice(getState())?.default_locale, spoken)) {
            await this.updateLanguage(spoken);
          } else {
            await this.triggerSelectLanguageModal();
          }
        } catch (error) {
          console.error(error);
        }
      }

      async triggerSelectLanguageModal() {
        // The web UI has asked already.
        if (this.getState('userJumpedFromNUV')) {
          await this.confirmLanguage();
          return;
        }
        // The modal comes with the pages, so that the sign-in page needn't load its fields.
        await this.loadPages();
        // Closes the modal of an earlier call, so that two never stack.
        this._closeLanguageModal?.();
        const confirm = async () => {
          await this.updateLanguage(this.getState('locale'));
          await this.confirmLanguage();
        };
        this._closeLanguageModal = this.pushModal('SelectLanguageModal', { onConfirm: confirm });
      }

      async confirmLanguage() {
        try {
          await storage.setItem(LANGUAGE_CONFIRMED, 'true', 'session');
        } catch (error) {
          console.error(error);
        }
      }
    },
);
