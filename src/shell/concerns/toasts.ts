import type { Toast } from '@/framework';
import { showSystemAlert } from '@/platform';
import type { ToastEntry, Toasts } from '../application-types';
import { concernFactory } from '../concern';

/** How long a success or a notice stays. */
const SHORT_TIME_MS = 5000;

let made = 0;

const isOfPage = ({ _originalItem: { type, outlastsPages = type === 'success' } }: ToastEntry) =>
  !outlastsPages;

/** A message that outlasts pages must be read: only the same one, told again, takes its place. */
const placeOf = ({ type, message, outlastsPages }: Toast) => (outlastsPages ? message : type);

/** Short messages over or above the page. */
export const ToastStack = concernFactory<Toasts>(
  'ToastStack',
  ({ Parent }) =>
    class ToastStack extends Parent {
      /** The latest comes last, and lies on top. */
      getToasts(): readonly ToastEntry[] {
        return this.getState('toastStack', []);
      }

      /** Each takes the place of the one of its type. Answers what takes these away again. */
      pushToast(...toasts: Toast[]) {
        const entries = toasts.map((toast) => {
          made += 1;
          const key = `Toast${made}`;
          const entry: ToastEntry = { id: toast.id ?? key, key, _originalItem: toast };
          const { type, sticky } = toast;
          const others = this.getToasts().filter(
            ({ _originalItem: other }) => placeOf(other) !== placeOf(toast),
          );
          this.setState({ toastStack: [...others, entry] });
          if (!sticky && (type === 'success' || type === 'info'))
            this.delay(() => this.popToast(entry), SHORT_TIME_MS);
          return entry;
        });
        return () => this.popToast(...entries);
      }

      /** Takes entries, toasts or ids. */
      override popToast(...items: unknown[]) {
        const wanted = items.flat();
        const kept = this.getToasts().filter(
          (entry) => ![entry, entry.id, entry._originalItem].some((item) => wanted.includes(item)),
        );
        if (kept.length < this.getToasts().length) this.setState({ toastStack: kept });
      }

      override popLastToast() {
        this.popToast(this.getToasts().findLast(isOfPage));
      }

      /** Closes the toasts of the page. A success stays for its time. */
      override popAllToasts() {
        this.popToast(this.getToasts().filter(isOfPage));
      }

      /** No toast shows over the web UI: before it comes, the device tells the errors that outlast pages. */
      tellLastErrors() {
        // They come back with the application.
        this.closeAllSystemAlerts();
        for (const { _originalItem: toast } of this.getToasts())
          if (toast.type === 'error' && toast.outlastsPages) showSystemAlert(String(toast.message));
      }
    },
);
