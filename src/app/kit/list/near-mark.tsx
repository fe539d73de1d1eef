import { Component, createRef } from 'react';
import { View } from '@/framework';
import { watchNearness } from '@/platform';

interface NearMarkProps {
  /** How near counts, in visible heights. */
  distance?: number;
  /** What stands around the mark: it is looked at again whenever that has changed. */
  content: unknown;
  /** Told each time that the mark comes near, and when it still is after a change. */
  onNear(): unknown;
}

/** A place in a scrolling box that tells when it comes near what shows, however that comes about. It takes no room. */
export class NearMark extends Component<NearMarkProps> {
  private readonly element = createRef<HTMLElement>();
  private stopWatching: (() => void) | undefined;

  override componentDidMount() {
    this.watch();
  }

  override componentDidUpdate(before: NearMarkProps) {
    if (before.content !== this.props.content || before.distance !== this.props.distance) this.watch();
  }

  override componentWillUnmount() {
    this.stopWatching?.();
  }

  private watch() {
    this.stopWatching?.();
    const { distance = 0.5 } = this.props;
    this.stopWatching = watchNearness(this.element.current, distance, () => this.props.onNear());
  }

  override render() {
    return <View ref={this.element} />;
  }
}
