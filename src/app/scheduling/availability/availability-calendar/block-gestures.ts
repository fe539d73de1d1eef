import type { Moment } from 'moment';
import type { MouseEvent as PressEvent } from 'react';
import type { ScheduleBlock } from '@/api';
import { mixinFactory } from '@/framework';
import { isElemOrDescendant, listenToPage } from '@/platform';
import { type Block, blockTimesDiffer, type Span, updateBlock, type Zones } from '../blocks';
import {
  getEdgeScroll,
  getSlotAt,
  growBlock,
  moveBlock,
  type Point,
  resizeBlock,
  type Slot,
  startBlock,
  TIME_CELL_HEIGHT,
} from '../gestures';
import type { BlockPress } from '../time-block/time-block';

interface Calendar {
  getZones(): Zones;
  getSunday(): Moment;
  canEdit(): boolean;
  stopScrolling(): void;
  /** What is wrong with the place of a new block, in words. */
  isInvalidBlockPlacement(block: Block): string | undefined;
  doUpdateBlock(record: ScheduleBlock): Promise<void>;
}

interface BlockGesturesState {
  /** Under the pointer or open in the popup, at the place that it is drawn at. */
  selectedBlock?: Block;
  showDetailsPopup?: boolean;
}

interface Gesture {
  kind: 'draw' | 'move' | 'resize';
  blockBeforeEdit: Block;
  pressed: Slot;
  pressY: number;
}

/** Milliseconds from the release to the popup, which the click that follows a release would close again. */
const POPUP_DELAY = 100;
/** Pixels that a hand shakes by during a click. */
const SHAKE = 3;

/** Draws, moves and stretches blocks with the mouse. The host captures its "scrollArea" and its "grid". */
export const BlockGestures = mixinFactory(
  'BlockGestures',
  ({ Parent }) =>
    class BlockGestures extends Parent<object, BlockGesturesState, Calendar> {
      declare _gesture?: Gesture;
      declare _scrollTopAtRelease?: number;
      declare _stopListening?: () => void;

      override componentMounted() {
        super.componentMounted();
        this._stopListening = listenToPage('mousemove mouseup', (event) => {
          if (!this._gesture) return;
          // Wherever the button is let go: the block would else stick to the mouse.
          if (event.type === 'mouseup') this.onMouseUp(this._gesture);
          else if (this.withinComponent(event)) this.onMouseMove(this._gesture, event as MouseEvent);
        });
      }

      override componentUnmounting() {
        this._stopListening?.();
        super.componentUnmounting();
      }

      withinComponent({ target }: Event): boolean {
        return isElemOrDescendant(this.getReference('scrollArea'), target);
      }

      _getSlot(point: Point): Slot | undefined {
        const grid = this.getReference<HTMLElement>('grid')?.getBoundingClientRect();
        return grid?.width && grid.height ? getSlotAt(point, grid) : undefined;
      }

      onClosePopup(): void {
        this._gesture = undefined;
        this.clearDelay('details');
        this.setState({ selectedBlock: undefined, showDetailsPopup: false });
      }

      _getScrollTop(): number | undefined {
        return this.getReference<HTMLElement>('scrollArea')?.scrollTop;
      }

      /** The popup would point at nothing. A drag scrolls too, and its last step may be told after the release. */
      onScroll(): void {
        if (this.state.showDetailsPopup && this._getScrollTop() !== this._scrollTopAtRelease)
          this.onClosePopup();
      }

      // ---------------------------------------------------------------- pressing

      _begin(kind: Gesture['kind'], point: Point, getBlock: (pressed: Slot) => Block): void {
        const pressed = this._getSlot(point);
        if (!pressed || this.state.selectedBlock || !this.host.canEdit()) return;
        this.host.stopScrolling();
        const selectedBlock = getBlock(pressed);
        this._gesture = { kind, pressed, pressY: point.clientY, blockBeforeEdit: selectedBlock };
        this.setState({ selectedBlock, showDetailsPopup: false });
      }

      onMouseDown(event: PressEvent): void {
        if (event.button !== 0) return;
        this._begin('draw', event, (slot) => ({
          ...startBlock(this.host.getSunday(), slot),
          key: 'draft',
          record: {},
          week: 0,
        }));
      }

      onSelectBlock(press: BlockPress): void {
        // A block whose first save is still under way would be saved a second time.
        if (press.block.record.id != null) this._begin('move', press, () => press.block);
      }

      onStartDrag(press: BlockPress): void {
        this._begin('resize', press, () => press.block);
      }

      // ---------------------------------------------------------------- moving and releasing

      _follow(gesture: Gesture, block: Block, { clientX, clientY }: Point): Span | undefined {
        const { kind, blockBeforeEdit, pressed, pressY } = gesture;
        const zone = this.host.getZones().block;
        // An edge goes to the nearest line, not to the top of the cell.
        const slot = this._getSlot({
          clientX,
          clientY: clientY + (kind === 'move' ? 0 : TIME_CELL_HEIGHT / 2),
        });
        if (!slot) return undefined;
        const isShake =
          block === blockBeforeEdit && slot.day === pressed.day && Math.abs(clientY - pressY) < SHAKE;
        if (isShake) return undefined;
        if (kind === 'draw') return growBlock(block, slot.minutes, zone);
        if (kind === 'move') return moveBlock(blockBeforeEdit, pressed, slot, zone);
        const day = this.host.getSunday().add(pressed.day, 'days');
        return resizeBlock(blockBeforeEdit, day, slot.minutes, zone);
      }

      onMouseMove(gesture: Gesture, event: MouseEvent): void {
        const block = this.state.selectedBlock;
        const area = this.getReference<HTMLElement>('scrollArea');
        if (!block || !area) return;
        const span = this._follow(gesture, block, event);
        if (!span) return;
        area.scrollTop += getEdgeScroll(event.clientY, area.getBoundingClientRect());
        if (blockTimesDiffer(span, block)) this.setState({ selectedBlock: { ...block, ...span } });
      }

      onMouseUp({ kind, blockBeforeEdit }: Gesture): void {
        const block = this.state.selectedBlock;
        this._gesture = undefined;
        this._scrollTopAtRelease = this._getScrollTop();
        if (!block) return;
        const fault = kind === 'draw' && this.host.isInvalidBlockPlacement(block);
        if (fault) {
          this.onClosePopup();
          this.showToastError(fault);
        } else if (kind !== 'draw' && blockTimesDiffer(block, blockBeforeEdit)) {
          this.onClosePopup();
          void this.host.doUpdateBlock(updateBlock(blockBeforeEdit, block, this.host.getZones()));
        } else this.delay(() => this.setState({ showDetailsPopup: true }), POPUP_DELAY, 'details');
      }
    },
);
