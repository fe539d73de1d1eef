import { mixinFactory } from '@/framework';
import { links } from '@/platform';
import { toQueryString } from '@/utils';

/** A page on which a guest has no session yet, and no home: a reload leads back to it. */
export const HeldInvitation = mixinFactory(
  'HeldInvitation',
  ({ Parent }) =>
    class HeldInvitation extends Parent {
      declare _releaseInvitation?: () => void;

      override componentMounted() {
        super.componentMounted();
        const { flow, page } = this.getNavigationService()?.getCurrentRoute() ?? {};
        const invitation = this.getStore(({ state }) => state.ui.intentParams);
        this._releaseInvitation = links.holdURL(
          `rareze://navigate${toQueryString({ ...invitation, flow, page })}`,
        );
      }

      override componentUnmounting() {
        this._releaseInvitation?.();
        super.componentUnmounting();
      }
    },
);
