import type { SystemAlert } from '@/api';
import type { Closer, Toast, ToastType } from '@/framework';
import { links } from '@/platform';
import { get, isPlainObject } from '@/utils';
import type { SystemAlerts } from '../application-types';
import { concernFactory } from '../concern';

const POLL_MS = 60_000;

interface ShownAlert {
  alert: SystemAlert;
  close: Closer;
}

/** The records whose fields a filter can name, by the prefix of those names. */
const RECORDS = {
  APP: 'app',
  BUILD: 'build',
  PREFERENCE: 'config',
  PRACTICE: 'currentPractice',
  CURRENT_USER: 'currentUser',
  NAVIGATION: 'navigation',
  SCREEN: 'screen',
};

/** Shows what those who run the service have to say to everybody, or to some. */
export const SystemAnnouncements = concernFactory<SystemAlerts>(
  'SystemAnnouncements',
  ({ Parent }) =>
    class SystemAnnouncements extends Parent {
      readonly _systemAlerts = new Map<SystemAlert['id'], ShownAlert>();
      declare _systemAlertsIntervalTimer?: ReturnType<typeof setInterval>;

      async startSystemAlertsPoller() {
        this.stopSystemAlertsPoller();
        this._systemAlertsIntervalTimer = setInterval(this.fetchSystemAlerts, POLL_MS);
        await this.fetchSystemAlerts();
      }

      stopSystemAlertsPoller() {
        clearInterval(this._systemAlertsIntervalTimer);
      }

      async fetchSystemAlerts() {
        try {
          const answer = await this.rarezeAPI('getSystemAlerts', { skipAirbrake: true });
          if (!answer) return;
          // Announcements for everybody come first.
          const alerts = answer.filter(Boolean).sort((a, b) => Number(isSpecial(a)) - Number(isSpecial(b)));
          if (alerts.length === 0) return this.closeAllSystemAlerts();
          console.log('LOADED ALERTS!', alerts);
          let hasShown = false;
          for (const alert of alerts) {
            if (!this.showSystemAlert(alert, this._systemAlerts.get(alert.id), hasShown)) continue;
            console.log('ALERT SHOWN!', alert);
            hasShown = true;
          }
        } catch (error) {
          console.log('!!!WARNING!!! ERROR ATTEMPTING TO FETCH SYSTEM ALERTS', error);
        }
      }

      /** Each poll shows one new alert at most. Answers whether this one was shown. */
      showSystemAlert(alert: SystemAlert, shown?: ShownAlert, hasShown = false): boolean {
        if (shown && JSON.stringify(shown.alert) === JSON.stringify(alert)) return false;
        shown?.close();
        if (hasShown || !alert.message || alert.enabled !== true || !this.alertFilterMatches(alert))
          return false;
        const own = alert[this.getState('locale', 'en_US')];
        const text: SystemAlert = { ...alert, ...(isPlainObject(own) ? own : {}) };
        const toast: Toast = {
          id: String(alert.id),
          type: text.type as ToastType,
          message: text.title ? `${text.title}: ${text.message}` : text.message,
          sticky: true,
          // Its button is all that closes one with a link, and it lies over a phone's menu.
          outlastsPages: !text.actionURL,
          ...(text.actionURL && {
            action: {
              caption: text.actionTitle,
              button: Boolean(text.actionTitle),
              onPress: () => links.openURL(text.actionURL!),
            },
          }),
        };
        const closeToast = this.pushToast(toast);
        const close = () => {
          closeToast();
          this._systemAlerts.delete(alert.id);
        };
        this._systemAlerts.set(alert.id, { alert, close });
        return true;
      }

      /** Each expression of the filter is looked for in the text that describes where the application runs. */
      alertFilterMatches({ filter }: SystemAlert): boolean {
        if (!filter?.length) return true;
        const expressions = typeof filter === 'string' ? filter.split('&&') : filter;
        const context = this.buildSystemAlertFilterContext();
        return expressions
          .filter((expression) => typeof expression === 'string' && expression.trim())
          .every((expression) => {
            const [, not, pattern = ''] = /^(!?)(.*)$/s.exec(expression.trim())!;
            return new RegExp(pattern).test(context) !== Boolean(not);
          });
      }

      buildSystemAlertFilterContext(): string {
        const config = this.getConfig();
        const entries: Record<string, unknown> = {
          PRACTICE_NAME: get(config, 'currentPractice.name'),
          DEVICE_PLATFORM: get(config, 'device.platform'),
          ENVIRONMENT: config.environment,
        };
        for (const [prefix, name] of Object.entries(RECORDS)) {
          for (const [field, value] of Object.entries((config[name] as object | undefined) ?? {})) {
            if (/styles|vault/i.test(field) || typeof value === 'function') continue;
            if (value === null || typeof value !== 'object')
              entries[`${prefix}_${field.toUpperCase()}`] = value;
          }
        }
        entries['PRACTICE_HANDLE'] = this.getCurrentPracticeHandle();
        return Object.keys(entries)
          .sort()
          .map((name) => `${name}:${entries[name] ?? null}`)
          .join('&&');
      }

      closeAllSystemAlerts() {
        for (const { close } of [...this._systemAlerts.values()]) close();
      }
    },
);

const isSpecial = (alert: SystemAlert) => Boolean((alert['filters'] as unknown[] | undefined)?.length);
