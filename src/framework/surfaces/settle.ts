interface Settling {
  setState(state: { isSettling: boolean }): unknown;
  delay(work: () => unknown, milliseconds: number, id: string): unknown;
}

/** So long the second half of a double press can take. Milliseconds. */
export const SETTLING_MS = 500;

/**
 * What has just come up takes no press for a moment: it was meant for what stood there before. The component draws
 * itself by its state's `isSettling`.
 */
export function settle(component: Settling): void {
  component.setState({ isSettling: true });
  component.delay(() => component.setState({ isSettling: false }), SETTLING_MS, 'settling');
}
