import { Component, createRef } from 'react';
import { View } from '@/framework';
import type { ListEntry } from './list-window';

/** What showed last. It outlives a list that makes room for a spinner during a search. */
export interface ShownRows {
  entries?: readonly ListEntry[];
}

interface SettlingRowsProps {
  entries: readonly ListEntry[];
  shown?: ShownRows;
}

/** So long it takes to see who stands there now, and to hold back a press. */
const SETTLING_MS = 500;
const CSS = '[data-settling] > * { pointer-events: none }';

/**
 * A mark among the rows of a list that changes by itself, as when a patient leaves the waiting room. Right
 * after a change the rows take no presses, which may be meant for the rows before.
 */
export class SettlingRows extends Component<SettlingRowsProps> {
  private readonly mark = createRef<HTMLElement>();
  private readonly ownShown: ShownRows = {};
  private timer: ReturnType<typeof setTimeout> | undefined;

  override componentDidMount() {
    this.holdBackPresses();
  }

  override componentDidUpdate() {
    this.holdBackPresses();
  }

  private holdBackPresses() {
    const { entries, shown = this.ownShown } = this.props;
    const { entries: before = entries } = shown;
    shown.entries = entries;
    const rows = this.mark.current?.parentElement;
    const isReplaced = ({ key }: ListEntry, place: number) => key !== (before[place]?.key ?? key);
    if (!rows || entries === before || !entries.some(isReplaced)) return;
    clearTimeout(this.timer);
    rows.toggleAttribute('data-settling', true);
    this.timer = setTimeout(() => rows.toggleAttribute('data-settling', false), SETTLING_MS);
  }

  override componentWillUnmount() {
    clearTimeout(this.timer);
    // What comes in the place of the rows, such as a form, takes presses at once.
    this.mark.current?.parentElement?.toggleAttribute('data-settling', false);
  }

  override render() {
    return (
      <>
        <style href="rareze-settling-rows" precedence="low">
          {CSS}
        </style>
        <View ref={this.mark} />
      </>
    );
  }
}
