import { mixinFactory } from '@/framework';
import { links } from '@/platform';
import { toQueryString } from '@/utils';

/** Keeps the link that has led to this page, so that a reload opens it again. For pages that need no session. */
export const HeldLink = mixinFactory(
  'HeldLink',
  ({ Parent }) =>
    class HeldLink extends Parent {
      declare _releaseLink?: () => void;

      override componentMounted() {
        super.componentMounted();
        this._holdLink();
      }

      /** A further link may lead to the same page. */
      onStateUpdated_intentParams() {
        if (!this.hasLeft()) this._holdLink();
      }

      _holdLink() {
        const { flow, page } = this.getNavigationService()?.getCurrentRoute() ?? {};
        const params = this.getStore(({ state, selectors }) => ({
          ...state.ui.intentParams,
          practice: selectors.getCurrentPractice(state)?.handle,
        }));
        this._releaseLink = links.holdURL(`rareze://navigate${toQueryString({ ...params, flow, page })}`);
      }

      override componentUnmounting() {
        this._releaseLink?.();
        super.componentUnmounting();
      }
    },
);
