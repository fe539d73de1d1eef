import { Component, createRef, type ReactNode } from 'react';
import { getScreenInfo, ScrollView, type ScrollViewProps, type StyleValue, View } from '../../../framework';
import { listenToPage } from '../../../platform';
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
  /** How near the end counts as there, in visible heights. */
  endThreshold: number;
  /** Called once for each time that the end comes near; false has it called again. */
  onEndReached(distanceFromEnd: number): boolean;
  /** A person moves the list; called each time. */
  onDrag(): void;
  scrollProps: ScrollViewProps;
}

interface Range {
  first: number;
  /** The entry after the last one. */
  end: number;
}

// In visible heights: how much is drawn ahead of a moving list, how much behind it, and how much is kept.
const AHEAD = 2;
const BEHIND = 0.75;
const KEPT = 3;

/** Milliseconds of a frame that may go into drawing entries, so that scrolling never waits for them. */
const BUDGET = 6;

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
  private isForward = true;
  private position = 0;
  private endWasReported = false;
  private staysAtEnd = false;
  private drawingBegan = 0;
  /** Milliseconds that an entry takes. */
  private cost = BUDGET / 4;

  override componentDidMount() {
    this.stopListening = listenToPage('scroll', this.wake);
    this.wake();
  }

  override componentWillUnmount() {
    this.stopListening?.();
    if (this.frame !== undefined) cancelAnimationFrame(this.frame);
  }

  override componentDidUpdate(props: ListWindowProps<Entry>, { first, end }: Range) {
    const added = Math.max(0, first - this.state.first) + Math.max(0, this.state.end - end);
    if (props === this.props && added > 0) {
      this.cost = (this.cost + (performance.now() - this.drawingBegan) / added) / 2;
    }
    if (props.entries.length !== this.props.entries.length) this.endWasReported = false;
    if (this.staysAtEnd) this.goToEnd();
    this.wake();
  }

  private readonly setScroller = (element: HTMLElement | null) => {
    if (element === this.scroller) return;
    this.scroller = element;
    const listen = (name: string, listener: (event: ListTouch) => unknown) =>
      element?.addEventListener(name, listener as unknown as EventListener, { passive: true });
    const isAtTop = () => (element?.scrollTop ?? 0) <= 0;
    listen('wheel', this.onDrag);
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
    this.props.onDrag();
    this.wake();
  };

  private readonly wake = () => {
    this.frame ??= requestAnimationFrame(this.look);
  };

  /** Draws and drops entries according to what shows. One step a frame. */
  private readonly look = () => {
    this.frame = undefined;
    const { scroller, before, after } = this;
    if (!scroller || !before || !after) return;
    // A list may also lie whole in a page that scrolls.
    const frame = scroller.getBoundingClientRect();
    const top = Math.max(frame.top, 0);
    const bottom = Math.min(frame.bottom, getScreenInfo().height);
    const view = bottom - top;
    if (view <= 0) return;

    const { inverted, entries } = this.props;
    const [start, end] = [before.getBoundingClientRect(), after.getBoundingClientRect()];
    const content = scroller.firstElementChild!.getBoundingClientRect();
    const position = inverted ? start.bottom - bottom : top - start.top;
    if (position !== this.position) this.isForward = position > this.position;
    this.position = position;
    // How much is drawn beyond both edges of what shows.
    const drawnBefore = inverted ? start.top - bottom : top - start.bottom;
    const drawnAfter = inverted ? top - end.bottom : end.top - bottom;

    this.reportEnd(inverted ? top - content.top : content.bottom - bottom, view);
    const range = this.getRange();
    if (entries.length === 0) return;
    if (drawnBefore < -view || drawnAfter < -view) this.setState(this.locate(position, view));
    else this.step(range, { before: drawnBefore / view, after: drawnAfter / view });
  };

  private reportEnd(distance: number, view: number) {
    if (distance >= this.props.endThreshold * view) this.endWasReported = false;
    else if (!this.endWasReported) this.endWasReported = this.props.onEndReached(Math.max(0, distance));
  }

  private step({ first, end }: Range, drawn: { before: number; after: number }) {
    const count = this.props.entries.length;
    const isBlank = (drawn.before < 0 && first > 0) || (drawn.after < 0 && end < count);
    const size = Math.max(1, Math.floor((BUDGET * (isBlank ? 3 : 1)) / this.cost));
    const lacksBefore = first > 0 ? (this.isForward ? BEHIND : AHEAD) - drawn.before : 0;
    const lacksAfter = end < count ? (this.isForward ? AHEAD : BEHIND) - drawn.after : 0;
    if (lacksAfter > 0 && lacksAfter >= lacksBefore) {
      this.setState({ first, end: Math.min(count, end + size) });
    } else if (lacksBefore > 0) this.setState({ first: Math.max(0, first - size), end });
    else if (drawn.before > KEPT) this.drop({ first, end }, 'first', size);
    else if (drawn.after > KEPT) this.drop({ first, end }, 'end', size);
  }

  private drop({ first, end }: Range, side: keyof Range, size: number) {
    const cells = this.getCellElements().slice(first - end);
    const dropped = side === 'first' ? cells.slice(0, size) : cells.slice(-size).reverse();
    // What a person is writing in stays.
    const held = dropped.findIndex((cell) => cell.matches(':focus-within'));
    const number = held === -1 ? dropped.length : held;
    if (number === 0) return;
    for (let index = 0; index < number; index += 1) {
      const entry = this.props.entries[side === 'first' ? first + index : end - 1 - index]!;
      this.heights.set(entry.key, dropped[index]!.offsetHeight);
    }
    this.setState(side === 'first' ? { first: first + number, end } : { first, end: end - number });
  }

  private getCellElements(): HTMLElement[] {
    const cells: HTMLElement[] = [];
    for (let next = this.before?.nextElementSibling; next && next !== this.after; ) {
      cells.push(next as HTMLElement);
      next = next.nextElementSibling;
    }
    return cells;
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
    this.drawingBegan = performance.now();
    if (this.drawnProps !== props) this.cells = new Map();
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
        onLayout={this.wake}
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
