import { Component, createRef } from 'react';
import { View } from '@/framework';
import type { ListEntry } from './list-window';

interface SettlingRowsProps {
  entries: readonly ListEntry[];
}

/** So long it takes to see who stands there now, and to hold back a press. */
const SETTLING_MS = 500;
const CSS = '[data-settling] > * { pointer-events: none }';

/**
 * A mark among the rows of a list that changes by itself, as when a patient leaves the waiting room. A press that was
 * meant for the row that stood there a moment before then reaches nobody.
 */
export class SettlingRows extends Component<SettlingRowsProps> {
  private readonly mark = createRef<HTMLElement>();
  private timer: ReturnType<typeof setTimeout> | undefined;

  override componentDidUpdate({ entries: before }: SettlingRowsProps) {
    const { entries } = this.props;
    const rows = this.mark.current?.parentElement;
    const isReplaced = ({ key }: ListEntry, place: number) => key !== (before[place]?.key ?? key);
    if (!rows || entries === before || !entries.some(isReplaced)) return;
    clearTimeout(this.timer);
    rows.toggleAttribute('data-settling', true);
    this.timer = setTimeout(() => rows.toggleAttribute('data-settling', false), SETTLING_MS);
  }

  override componentWillUnmount() {
    clearTimeout(this.timer);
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
