import {
  type AnchorPosition,
  generateStyleNames,
  mixinFactory,
  type ResolveContext,
  type Style,
  type Values,
} from '@/framework';
import { getNativeEvent } from '@/platform';
import type { TooltipProps } from '../tooltip/tooltip';

/** What is shown; every member becomes a property of the `Tooltip`. */
export type TooltipEntry = TooltipProps & { id: string };

type Side = 'left' | 'right' | 'top' | 'bottom';

const SIDES: Record<Side, AnchorPosition> = {
  left: { left: 'right', centerV: 'centerV' },
  right: { right: 'left', centerV: 'centerV' },
  top: { top: 'bottom', centerH: 'centerH' },
  bottom: { bottom: 'top', centerH: 'centerH' },
};

/** Where a tooltip goes for a side and maybe some pixels more, such as "left+10"; below when it names none. */
export function getTooltipAnchorPositionFromSide(side: string | null | undefined): AnchorPosition {
  const [, word = '', offset = ''] = /(\w+)\s*([+-].*)?$/.exec((side ?? '').trim()) ?? [];
  const name = word.toLowerCase() as Side;
  if (!Object.hasOwn(SIDES, name)) return SIDES.bottom;
  return offset ? { ...SIDES[name], [name]: SIDES[name][name] + offset } : SIDES[name];
}

/** The elements that the pointer is on or has just left, with the ids of their tooltips. */
const anchors = new Map<Element, string>();
let made = 0;

/** Tooltips, pushed by hand or shown for what the mouse rests on. */
export const TooltipStackHandler = mixinFactory(
  'TooltipStackHandler',
  ({ Parent }) =>
    class TooltipStackHandler extends Parent<object, { _tooltips: readonly TooltipEntry[] }> {
      override resolveState(context: ResolveContext): Values {
        return this.own(super.resolveState(context), { _tooltips: this.getTooltips() });
      }

      getTooltips(): readonly TooltipEntry[] {
        return this.state._tooltips ?? [];
      }

      isTooltipActive(): boolean {
        return this.getTooltips().length > 0;
      }

      /** Shows the tooltip, in place of any with the same id or anchor. */
      pushTooltip(tooltip: TooltipEntry) {
        const tooltips = [...this.getTooltips()];
        const { id, anchor } = tooltip;
        const index = tooltips.findIndex((other) => other.id === id || (anchor && other.anchor === anchor));
        tooltips[index < 0 ? tooltips.length : index] = tooltip;
        this.setState({ _tooltips: tooltips });
      }

      popTooltip(tooltip: string | { anchor: unknown }) {
        const isWanted = ({ id, anchor }: TooltipEntry) =>
          typeof tooltip === 'string' ? id === tooltip : anchor === tooltip.anchor;
        const found = this.getTooltips().find(isWanted);
        if (found) this.setState({ _tooltips: this.getTooltips().filter((other) => other !== found) });
      }

      popAllTooltips() {
        this.setState({ _tooltips: [] });
      }

      // ---------------------------------------------------------------- for the mouse

      /** Milliseconds that the pointer must rest; null shows nothing. */
      getTooltipShowTime(): number | null {
        return 500;
      }

      getTooltipHideTime(): number | null {
        return 250;
      }

      getTooltipPropsFromType(type: string): { internalContainerStyle?: Style; captionStyle?: Style } {
        return {
          internalContainerStyle: this.style(generateStyleNames('tooltip', 'container', [type])),
          captionStyle: this.style(generateStyleNames('tooltip', 'caption', [type])),
        };
      }

      registerTooltipMouseOverHandler() {
        this.unregisterDefaultEventActions();
        for (const type of ['mouseover', 'mouseout', 'mousedown'])
          this.registerDefaultEventAction(type, this._onTooltipMouse);
      }

      _onTooltipMouse(event: unknown) {
        const { type, target } = getNativeEvent<{ type: string; target?: Element }>(event);
        const anchor = target?.closest?.('[data-tooltip]:not([data-tooltip=""])');
        if (!anchor) return;
        const isOver = type === 'mouseover';
        const wait = isOver ? this.getTooltipShowTime() : this.getTooltipHideTime();
        if (wait === null) return;
        let id = anchors.get(anchor);
        if (!id) {
          made += 1;
          id = `zo-tooltip-${made}`;
          anchors.set(anchor, id);
        }
        // The later of showing and hiding counts, so the pointer may cross what lies inside the anchor.
        this.delay(isOver ? () => this._showTooltip(anchor, id) : () => this._hideTooltip(anchor), wait, id);
      }

      _showTooltip(anchor: Element, id: string) {
        const caption = anchor.getAttribute('data-tooltip');
        if (!anchor.isConnected || !caption) {
          anchors.delete(anchor);
          return;
        }
        this.pushTooltip({
          ...this.getTooltipPropsFromType(anchor.getAttribute('data-tooltip-type') ?? 'default'),
          id,
          caption,
          anchor,
          anchorPosition: getTooltipAnchorPositionFromSide(anchor.getAttribute('data-tooltip-side')),
        });
      }

      _hideTooltip(anchor: Element) {
        anchors.delete(anchor);
        this.popTooltip({ anchor });
      }
    },
);
