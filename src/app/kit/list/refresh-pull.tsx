import { Component } from 'react';
import { type Style, View } from '@/framework';
import { LoadingSpinner } from '../loading-spinner/loading-spinner';

export interface RefreshPullProps {
  onRefresh(): unknown;
  refreshing?: boolean;
  holderStyle?: Style;
  markStyle?: Style;
}

/** What a touch event of the list tells. */
export interface ListTouch {
  touches: ArrayLike<{ clientY: number }>;
}

/** Pixels that the mark comes down at most, and from which on letting go refreshes. */
const TRAVEL = 80;
const ENOUGH = 56;

/** Pulled down from the top of a list, it loads the list anew. A browser has no such gesture for a list. */
export class RefreshPull extends Component<RefreshPullProps, { isPulled: boolean; isRunning: boolean }> {
  override state = { isPulled: false, isRunning: false };
  private mark: HTMLElement | null = null;
  /** Where the finger came down, while it may become a pull. */
  private start: number | undefined;
  private distance = 0;

  override componentDidUpdate() {
    if (!this.state.isPulled) this.place(this.isRunning() ? ENOUGH : 0, true);
  }

  private isRunning() {
    return this.state.isRunning || this.props.refreshing === true;
  }

  begin({ touches }: ListTouch, isAtTop: boolean): void {
    const isPossible = isAtTop && touches.length === 1 && !this.isRunning();
    this.start = isPossible ? touches[0]!.clientY : undefined;
    this.distance = 0;
  }

  move({ touches }: ListTouch, isAtTop: boolean): void {
    if (this.start === undefined) return;
    // The mark goes half the way of the finger, as if on a spring.
    const distance = (touches[0]!.clientY - this.start) / 2;
    this.distance = isAtTop ? Math.min(TRAVEL, Math.max(0, distance)) : 0;
    if (this.distance > 0 && !this.state.isPulled) this.setState({ isPulled: true });
    this.place(this.distance, false);
  }

  async end(): Promise<void> {
    if (this.start === undefined) return;
    this.start = undefined;
    const isRunning = this.distance >= ENOUGH;
    if (this.state.isPulled) this.setState({ isPulled: false, isRunning });
    if (!isRunning) return;
    try {
      await this.props.onRefresh();
    } finally {
      this.setState({ isRunning: false });
    }
  }

  /** Outside React, since it follows the finger. */
  private place(distance: number, isSmooth: boolean) {
    const style = this.mark?.style;
    if (!style) return;
    style.transitionDuration = isSmooth ? '0.2s' : '0s';
    style.transform = `translateY(${distance}px)`;
    style.opacity = String(Math.min(1, distance / ENOUGH));
  }

  private readonly setMark = (element: HTMLElement | null) => {
    this.mark = element;
  };

  override render() {
    const { holderStyle, markStyle } = this.props;
    return (
      <View style={holderStyle}>
        <View style={markStyle} ref={this.setMark}>
          {(this.state.isPulled || this.isRunning()) && <LoadingSpinner />}
        </View>
      </View>
    );
  }
}
