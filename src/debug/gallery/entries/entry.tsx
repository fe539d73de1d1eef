import type { ReactNode } from 'react';
import { Button, ContainerView, LayoutContainer } from '@/app/kit';
import type { DemoPage, DemoState } from '../pages/component-demo';

/** Draws one component, or a few of a kind, on the gallery's page. */
export interface DemoEntry {
  (this: DemoPage, state: DemoState): ReactNode;
  /** Runs each time that the entry is chosen, before it is drawn. */
  init?(this: DemoPage, state: DemoState): void;
}

/** A button above a demo, and what it sets. */
export type Control = [caption: string, changes: DemoState];

export const renderControls = (page: DemoPage, controls: readonly Control[]) => (
  <ContainerView style={page.style('buttonContainer')}>
    {controls.map(([caption, changes]) => (
      <Button key={Object.keys(changes).join()} caption={caption} onPress={() => page.setState(changes)} />
    ))}
  </ContainerView>
);

export const paddingOf = (page: DemoPage) => page.styleProp<number>('DEFAULT_PADDING');

export function Stack({ page, across, children }: { page: DemoPage; across?: boolean; children: ReactNode }) {
  return (
    <LayoutContainer direction={across ? 'horizontal' : 'vertical'} spacing={paddingOf(page)}>
      {children}
    </LayoutContainer>
  );
}

/** Lists and calendars scroll by themselves, and need a height to do so. */
export function Screen({ page, children }: { page: DemoPage; children: ReactNode }) {
  return <ContainerView style={page.style('expand', { minHeight: 480 })}>{children}</ContainerView>;
}

export const ignore = () => undefined;
