import { findDOMNode, getNativeEvent, preventEventDefault } from '@/platform';
import { mixinFactory } from '../base';

export interface ScrollProxyProps {
  /** Pixels to scroll for one step of the wheel. */
  scrollProxyDistance?: number;
  /** Units that the wheel reports for one step. */
  scrollProxyDelta?: number;
}

const finite = (value: number | undefined, fallback: number) =>
  value !== undefined && Number.isFinite(value) ? value : fallback;

/**
 * In wide views, lets the mouse wheel scroll from anywhere over the component. The component captures its scroll
 * area as "$scrollProxyScrollArea"; what scrolls is the element around that.
 */
export const ScrollProxy = mixinFactory(
  'ScrollProxy',
  ({ Parent }) =>
    class ScrollProxy extends Parent<ScrollProxyProps> {
      declare _scrollProxyElement?: Element | null;

      override componentMounted() {
        super.componentMounted();
        this._scrollProxyElement = this.getHostNode();
        // The frame hears of wheel events too late to keep the browser from scrolling by itself.
        this._scrollProxyElement?.addEventListener('wheel', this.onScrollProxyWheelEvent, { passive: false });
      }

      override componentUnmounting() {
        this._scrollProxyElement?.removeEventListener('wheel', this.onScrollProxyWheelEvent);
        super.componentUnmounting();
      }

      scrollProxyGetDistance(): number {
        return finite(this.props.scrollProxyDistance, 200);
      }

      scrollProxyGetDelta(): number {
        return finite(this.props.scrollProxyDelta, 120);
      }

      scrollProxyGetScrollAreaReference(): unknown {
        return this.getReference('$scrollProxyScrollArea');
      }

      onScrollProxyWheelEvent(event: unknown): void {
        if (this.isMobileView) return;
        const area = findDOMNode(this.scrollProxyGetScrollAreaReference())?.offsetParent;
        const delta = this.scrollProxyGetDelta();
        if (!area || delta === 0) return;
        const { deltaY = 0 } = getNativeEvent<{ deltaY?: number }>(event);
        area.scrollTop += this.scrollProxyGetDistance() * (deltaY / delta);
        preventEventDefault(event);
      }
    },
);
