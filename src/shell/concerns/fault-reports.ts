import { onUncaughtError, storage } from '@/platform';
import { safeJSONStringify } from '@/utils';
import type { FaultReports as Operations } from '../application-types';
import { concernFactory } from '../concern';
import { onConsoleError } from '../console';
import { cleanForReport, type Fault, prepareErrorInformation, sendFault } from '../faults';

/** Names the kind of client in reports and metrics. */
export const getClientTag = (isMobilePlatform: boolean) => (isMobilePlatform ? 'APP' : 'WEB');

/** The one door through which faults reach those who run the service. */
export const FaultReports = concernFactory<Operations>(
  'FaultReports',
  ({ Parent }) =>
    class FaultReports extends Parent {
      declare _stopWatchingFaults?: () => void;
      /** Errors that were reported: many are logged twice, where they happen and where they are dealt with. */
      readonly _reported = new WeakSet<Error>();

      override componentMounting() {
        super.componentMounting();
        const stopConsole = onConsoleError((...args) => {
          if (this._areNew(args))
            this.airbrakeNotify({ error: `Console Error Log: ${describe(args)}`, params: args });
        });
        const stopUncaught = onUncaughtError((error) => {
          // An error in the console would be reported once more.
          console.log('ERROR CAPTURED: ', error);
          this.airbrakeNotify({ error });
          this._keepLastError(error);
        });
        this._stopWatchingFaults = () => {
          stopConsole();
          stopUncaught();
        };
      }

      override componentUnmounting() {
        super.componentUnmounting();
        this._stopWatchingFaults?.();
      }

      /** The debug page shows the last error. Its record leaves out the store, which holds patients' data. */
      _keepLastError(error: unknown) {
        const fault = error instanceof Error ? error : new Error(String(error));
        const information = prepareErrorInformation(fault, false, this.navigationService);
        storage.setItem('@lastError', String(information)).catch(() => {});
      }

      _areNew(values: readonly unknown[]): boolean {
        const errors = values.filter((value) => value instanceof Error);
        const areNew = !errors.some((error) => this._reported.has(error));
        for (const error of errors) this._reported.add(error);
        return areNew;
      }

      settleFault(error: unknown): void {
        this._areNew([error]);
      }

      /** Never throws. */
      airbrakeNotify({ context, ...fault }: Fault): void {
        if (!this._areNew([fault.error])) return;
        try {
          const environment = this.getEnvironment();
          const { isMobilePlatform } = this;
          sendFault(this.configManager.getConfig().services?.airbrake, {
            environment: { environment, mobile: isMobilePlatform, platform: getClientTag(isMobilePlatform) },
            ...fault,
            context: { severity: 'error', environment, ...context },
          });
        } catch {
          // A failed report must not become another fault of its caller.
        }
      }
    },
);

/** Joins the values that were logged, records as JSON. */
function describe(args: readonly unknown[]): string {
  const texts = args.map((arg) =>
    arg === null || typeof arg !== 'object' || arg instanceof Error
      ? String(arg)
      : safeJSONStringify(cleanForReport(arg)),
  );
  return texts.join(', ');
}
