import { Component, createRef, type ReactNode } from 'react';
import { flushSync } from 'react-dom';
import { getScreenInfo, ScrollView, type ScrollViewProps, type StyleValue, View } from '@/framework';
import { listenToPage } from '@/platform';
import { areObjectsEqualShallow } from '@/utils';
import { type ListTouch, RefreshPull, type RefreshPullProps } from './refresh-pull';

export interface ListEntry {
  key: string;
  /** A section's header, which may stay in sight while the section scrolls. */
  isHeader?: boolean;
}

export interface ListWindowProps<Entry extends ListEntry> {
  entries: readonly Entry[];
  renderEntry(entry: Entry): ReactNode;
  /** What an entry is taken for until it has been seen. */
  expectedHeight: number;
  initialCount: number;
  /** The first entry stands at the bottom. */
  inverted?: boolean;
  sticky?: boolean;
  header?: ReactNode;
  footer?: ReactNode;
  cellStyle?: StyleValue;
  /** Lets the list be pulled down. */
  pull?: RefreshPullProps;
  scrollProps: ScrollViewProps;
}

interface Range {
  first: number;
  /** The entry after the last one. */
  end: number;
}

// Each change of what is drawn costs a layout and a painting, more than many entries do. So a list at rest draws
// well ahead, and a moving one seldom, but much at once: the browser goes on scrolling meanwhile.
/** In visible heights: drawn ahead of a list at rest and behind it, a few entries in each frame. */
const AT_REST = 5;
const BEHIND = 2;
const AT_ONCE = 6;
/** In visible heights: what a moving list must have ahead, and what it draws then. */
const LEAST = 1.5;
const MORE = 2.5;
/** In visible heights: kept beyond that. All that is kept is painted again and again as the list moves. */
const SPARE = 1;
/** Milliseconds without a movement until a list is at rest, and between two looks at a moving one. */
const REST = 120;
const PAUSE = 80;
/** A row with a focused field stays drawn within so many entries of the screen. */
const HELD = 100;

/**
 * A scrolling list that draws only the entries near the screen, a few in each frame. Entries may have any height:
 * they lie in normal flow between two spacers, and the browser keeps those in sight where they are.
 */
export class ListWindow<Entry extends ListEntry> extends Component<ListWindowProps<Entry>, Range> {
  override state: Range = { first: 0, end: this.props.initialCount };

  private scroller: HTMLElement | null = null;
  private before: HTMLElement | null = null;
  private after: HTMLElement | null = null;
  private readonly pull = createRef<RefreshPull>();
  private stopListening: (() => void) | undefined;

  private readonly heights = new Map<string, number>();
  /** Drawn once for each change from outside: a scrolled list gives React the same elements again. */
  private cells = new Map<string, ReactNode>();
  private drawnProps: object | undefined;

  private frame: number | undefined;
  private timer: ReturnType<typeof setTimeout> | undefined;
  private position = 0;
  private isForward = true;
  private movedAt = 0;
  private staysAtEnd = false;

  override componentDidMount() {
    this.stopListening = listenToPage('scroll', this.wakeSoon);
    this.wake();
  }

  override componentWillUnmount() {
    this.stopListening?.();
    clearTimeout(this.timer);
    if (this.frame !== undefined) cancelAnimationFrame(this.frame);
  }

  override componentDidUpdate() {
    this.settle();
  }

  /** After a change of what it holds, or of its height, such as above a keyboard or a message. */
  private readonly settle = () => {
    if (this.staysAtEnd) this.goToEnd();
    this.wake();
  };

  private readonly setScroller = (element: HTMLElement | null) => {
    if (element === this.scroller) return;
    this.scroller = element;
    const listen = (name: string, listener: (event: ListTouch & Event) => unknown) =>
      element?.addEventListener(name, listener as EventListener, { passive: true });
    const isAtTop = () => (element?.scrollTop ?? 0) <= 0;
    listen('wheel', this.onDrag);
    listen('keydown', this.onDrag);
    // Only a press on the scrollbar has the scroller itself for its target.
    listen('pointerdown', ({ target }) => target === element && this.onDrag());
    listen('touchstart', (event) => this.pull.current?.begin(event, isAtTop()));
    listen('touchmove', (event) => {
      this.onDrag();
      this.pull.current?.move(event, isAtTop());
    });
    listen('touchend', () => this.pull.current?.end());
    listen('touchcancel', () => this.pull.current?.end());
  };
  private readonly setBefore = (element: HTMLElement | null) => {
    this.before = element;
  };
  private readonly setAfter = (element: HTMLElement | null) => {
    this.after = element;
  };

  scrollToEnd(): void {
    const { entries } = this.props;
    this.staysAtEnd = true;
    if (this.getRange().end === entries.length) {
      this.goToEnd();
      this.wake();
      return;
    }
    const screenful = Math.ceil((this.scroller?.clientHeight ?? 0) / this.props.expectedHeight) + 1;
    this.setState({ first: Math.max(0, entries.length - screenful), end: entries.length });
  }

  private goToEnd() {
    const { scroller } = this;
    if (scroller) scroller.scrollTop = scroller.scrollHeight * (this.props.inverted ? -1 : 1);
  }

  private readonly onDrag = () => {
    this.staysAtEnd = false;
    this.wakeSoon();
  };

  private readonly wake = () => {
    clearTimeout(this.timer);
    this.timer = undefined;
    this.frame ??= requestAnimationFrame(this.look);
  };

  private readonly wakeSoon = () => {
    this.timer ??= setTimeout(this.wake, PAUSE);
  };

  /** What shows now, in pixels; nothing while the list is out of sight. */
  private measure() {
    const { scroller, before, after } = this;
    if (!scroller || !before || !after) return undefined;
    const [frame, start, end] = [scroller, before, after].map((element) =>
      element.getBoundingClientRect(),
    ) as [DOMRect, DOMRect, DOMRect];
    // A list may also lie whole in a page that scrolls.
    const top = Math.max(frame.top, 0);
    const bottom = Math.min(frame.bottom, getScreenInfo().height);
    if (bottom <= top) return undefined;
    const isUp = this.props.inverted;
    return {
      view: bottom - top,
      /** From the first entry to the edge of what shows. */
      position: isUp ? start.bottom - bottom : top - start.top,
      /** Drawn beyond both edges; below 0 something is missing. */
      before: isUp ? start.top - bottom : top - start.bottom,
      after: isUp ? top - end.bottom : end.top - bottom,
    };
  }

  /** Draws what is needed for what shows now. */
  private readonly look = () => {
    this.frame = undefined;
    const seen = this.measure();
    if (!seen || this.props.entries.length === 0) return;
    if (Math.abs(seen.position - this.position) > 1) {
      this.isForward = seen.position > this.position;
      this.position = seen.position;
      this.movedAt = performance.now();
    }
    const isAtRest = performance.now() - this.movedAt >= REST;
    const isLost = seen.before < -seen.view || seen.after < -seen.view;
    this.draw(isLost ? this.locate(seen.position, seen.view) : this.extend(seen, isAtRest));
    if (!isAtRest) this.wakeSoon();
  };

  /** More entries on the side that needs them most, and fewer where they are far away. */
  private extend(
    { view, before, after }: { view: number; before: number; after: number },
    isAtRest: boolean,
  ): Range {
    const range = this.getRange();
    const [ahead, behind] = isAtRest ? [AT_REST, BEHIND] : [LEAST, 0];
    const lacksBefore = range.first > 0 && before < view * (this.isForward ? behind : ahead);
    const lacksAfter =
      range.end < this.props.entries.length && after < view * (this.isForward ? ahead : behind);
    if (!isAtRest && !lacksBefore && !lacksAfter) return range;
    const number = isAtRest ? AT_ONCE : Math.ceil((view * MORE) / this.props.expectedHeight);
    const cells = this.getDrawnCells();
    const isBefore = lacksBefore && !(lacksAfter && after < before);
    const isAfter = lacksAfter && !isBefore;
    // A list that is nudged up and down keeps both sides.
    const keptBehind = isAtRest ? AT_REST : BEHIND;
    const [keptBefore, keptAfter] = this.isForward ? [keptBehind, AT_REST] : [AT_REST, keptBehind];
    return {
      first: range.first + (isBefore ? -number : countWithin(cells, before - view * (keptBefore + SPARE))),
      end: range.end + (isAfter ? number : -countWithin(cells.reverse(), after - view * (keptAfter + SPARE))),
    };
  }

  /** Changes what is drawn, and notes the heights of what goes. */
  private draw(wanted: Range) {
    const { entries } = this.props;
    const now = this.getRange();
    const next = { first: Math.max(0, wanted.first), end: Math.min(entries.length, wanted.end) };
    this.getDrawnCells().forEach((cell, place) => {
      const index = now.first + place;
      if (index >= next.first && index < next.end) return;
      this.heights.set(entries[index]!.key, cell.offsetHeight);
      const isNear = index > next.first - HELD && index < next.end + HELD;
      if (!isNear || !cell.matches(':focus-within')) return;
      next.first = Math.min(next.first, index);
      next.end = Math.max(next.end, index + 1);
    });
    // In this very frame: left to React's own time, the new entries would hold up the next one as well.
    if (next.first !== now.first || next.end !== now.end) flushSync(() => this.setState(next));
  }

  private getDrawnCells(): HTMLElement[] {
    const { first, end } = this.getRange();
    const cells: HTMLElement[] = [];
    for (let cell = this.after?.previousElementSibling; cell && cells.length < end - first; ) {
      cells.push(cell as HTMLElement);
      cell = cell.previousElementSibling;
    }
    return cells.reverse();
  }

  /** What to draw at once where nothing is drawn yet, as after a long jump. */
  private locate(position: number, view: number): Range {
    const { entries } = this.props;
    let first = 0;
    let passed = this.getHeight(0);
    while (first < entries.length - 1 && passed <= position) passed += this.getHeight(++first);
    let end = first + 1;
    while (end < entries.length && passed < position + view) passed += this.getHeight(end++);
    return { first, end };
  }

  private getHeight(index: number): number {
    return this.heights.get(this.props.entries[index]!.key) ?? this.props.expectedHeight;
  }

  private getSpace(from: number, to: number): number {
    let space = 0;
    for (let index = from; index < to; index += 1) space += this.getHeight(index);
    return space;
  }

  /** The entries to draw; there may be fewer than before. */
  private getRange(): Range {
    const { entries, initialCount } = this.props;
    const end = Math.min(this.state.end, entries.length);
    const first = Math.max(0, Math.min(this.state.first, end - initialCount));
    return this.state.first < end ? { first: this.state.first, end } : { first, end };
  }

  private renderCell(entry: Entry): ReactNode {
    let cell = this.cells.get(entry.key);
    if (!cell) {
      const { cellStyle, sticky, inverted, renderEntry } = this.props;
      const edge = inverted ? { bottom: 0 } : { top: 0 };
      const stuck = sticky && entry.isHeader && ({ position: 'sticky', zIndex: 1, ...edge } as object);
      cell = (
        <View key={entry.key} style={[cellStyle, stuck]}>
          {renderEntry(entry)}
        </View>
      );
      this.cells.set(entry.key, cell);
    }
    return cell;
  }

  override render() {
    const { props } = this;
    const { entries, sticky, inverted } = props;
    // React hands over a new record each time, also when only the range has changed.
    if (!areObjectsEqualShallow(this.drawnProps, props)) this.cells = new Map();
    this.drawnProps = props;
    const { first, end } = this.getRange();
    let pinned = -1;
    if (sticky && first < end && !entries[first]!.isHeader) {
      pinned = first - 1;
      while (pinned >= 0 && !entries[pinned]!.isHeader) pinned -= 1;
    }
    const spaceBefore = this.getSpace(0, first) - (pinned >= 0 ? this.getHeight(pinned) : 0);
    const { contentContainerStyle } = props.scrollProps;
    const reverse = { flexDirection: 'column-reverse' } as const;
    return (
      <ScrollView
        {...props.scrollProps}
        style={[props.scrollProps.style, inverted && reverse]}
        contentContainerStyle={[inverted && reverse, contentContainerStyle]}
        onLayout={this.settle}
        ref={this.setScroller}
      >
        {props.pull && !inverted && <RefreshPull {...props.pull} ref={this.pull} />}
        {props.header}
        <View style={{ height: spaceBefore }} ref={this.setBefore} />
        {pinned >= 0 && this.renderCell(entries[pinned]!)}
        {entries.slice(first, end).map((entry) => this.renderCell(entry))}
        <View style={{ height: this.getSpace(end, entries.length) }} ref={this.setAfter} />
        {props.footer}
      </ScrollView>
    );
  }
}

/** How many of the cells, from the first on, fit into the height. */
function countWithin(cells: readonly HTMLElement[], height: number): number {
  let rest = height;
  const index = cells.findIndex((cell) => {
    rest -= cell.offsetHeight;
    return rest < 0;
  });
  return index === -1 ? cells.length : index;
}
