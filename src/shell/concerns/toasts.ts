import type { ReactElement } from 'react';
import { getReadingTime } from '@/app/chrome';
import type { Toast } from '@/framework';
import { now } from '@/utils';
import type { ToastEntry, Toasts } from '../application-types';
import { concernFactory } from '../concern';

const SUCCESS_TIME_MS = 5000;

let made = 0;

/** One of a page for each type. They lie over those that outlast it, which each have a place of their own. */
const placeOf = ({ type, id, outlastsPages }: Toast) => (outlastsPages ? `0/${type}/${id}` : `1/${type}`);
const placeOfEntry = ({ id, isLeftOver, _originalItem }: ToastEntry) =>
  isLeftOver ? `0/${_originalItem.type}/${id}` : placeOf(_originalItem);

const isOfPage = ({ _originalItem: { type, outlastsPages } }: ToastEntry) =>
  type !== 'success' && !outlastsPages;

/** Of a page's own the latest lies on top: a notice that stays, such as that of a shared screen, hides no failure. */
const levelOf = (place: string) => (place.startsWith('1') ? '1' : place);

/** Short messages over or above the page. */
export const ToastStack = concernFactory<Toasts>(
  'ToastStack',
  ({ Parent }) =>
    class ToastStack extends Parent {
      getToasts(): readonly ToastEntry[] {
        return this.getState('toastStack', []);
      }

      /** A further toast takes over the place where one stands. Answers what takes these away. */
      pushToast(...given: Toast[]) {
        const isOtherRead = this.getUnreadToasts().some(({ isRepeated }) => !isRepeated);
        const toasts = given.filter(({ isRepeated }) => !(isRepeated && isOtherRead));
        // A page that says the same again, or has the same to say, speaks for the one before.
        const isSaidAgain = ({ id, isLeftOver, _originalItem: { message } }: ToastEntry) =>
          isLeftOver && toasts.some((toast) => toast.message === message || toast.id === id);
        const standing = this.getToasts().filter((entry) => !isSaidAgain(entry));
        const stack = new Map(standing.map((entry) => [placeOfEntry(entry), entry]));
        const shown = toasts.map((toast) => {
          const place = placeOf(toast);
          const former = stack.get(place);
          // An earlier "Saved" would come back once the failure of the next save is closed.
          if (place === '1/error') stack.delete('1/success');
          stack.delete(place);
          const { message, action, isRepeated } = toast;
          const _originalItem: Toast = former
            ? // A button belongs to its message: under another one it would do what nobody reads there.
              { ...former._originalItem, message, action, isRepeated, time: now() }
            : { ...toast, overlay: toast.overlay ?? true, time: now() };
          made += 1;
          const id = former?.id ?? toast.id ?? `Toast${made}`;
          stack.set(place, { id, key: id, _originalItem });
          return { _originalItem };
        });
        const places = [...stack.keys()].sort((one, other) => levelOf(one).localeCompare(levelOf(other)));
        if (toasts.length > 0) this.setState({ toastStack: places.map((place) => stack.get(place)!) });
        // By the message as it is now: a later toast that took this one's place stays.
        return () => this.popToast(...shown);
      }

      /** Takes entries, toasts or ids. */
      override popToast(...items: unknown[]) {
        const wanted = items.flat().filter(Boolean);
        const isWanted = (entry: ToastEntry) =>
          wanted.some(
            (item) =>
              item === entry ||
              item === entry.id ||
              item === entry._originalItem ||
              (item as ToastEntry).id === entry.id ||
              (item as ToastEntry)._originalItem === entry._originalItem,
          );
        const kept = this.getToasts().filter((entry) => !isWanted(entry));
        if (kept.length < this.getToasts().length) this.setState({ toastStack: kept });
      }

      override popLastToast() {
        this.popToast(this.getToasts().at(-1));
      }

      /** Those that a page has told. What tells of a success goes by itself. */
      override popAllToasts() {
        this.popToast(this.getToasts().filter(isOfPage));
      }

      leaveToasts() {
        const toasts = this.getToasts();
        if (!toasts.some((entry) => isOfPage(entry) && !entry.isLeftOver)) return;
        const toastStack = toasts.map((entry) => (isOfPage(entry) ? { ...entry, isLeftOver: true } : entry));
        this.setState({ toastStack });
      }

      getUnreadToasts() {
        return this.getToasts()
          .map(({ _originalItem }) => _originalItem)
          .filter(({ message, time = 0 }) => now() - time < getReadingTime(message));
      }

      /** A toast above the page has slid in. */
      onToastEntered({ element }: { element?: ReactElement<Toast> | null }) {
        if (element?.props.type !== 'success') return;
        const getStanding = () =>
          this.getToasts().find(({ id }) => id === element.props['id'])?._originalItem;
        const entered = getStanding();
        // A later message that took its place has its own time.
        this.delay(() => getStanding() === entered && this.popToast(element.props), SUCCESS_TIME_MS);
      }
    },
);
