/*
 * Renders a collapsable view in a test application and follows it through header presses, a direct
 * call and changed properties, judging it by whether the child text is on the page.
 */
import { expect, it, vi } from 'vitest';
import { press, showInApplication } from '../for-tests';
import { CollapsableView, type CollapsableViewProps } from './collapsable-view';

it('opens and closes as its header and its owner say', async () => {
  // Used up one per call: the first press is refused and the view stays open, the second closes it
  // because a promise is not `false`.
  const answers: unknown[] = [false, Promise.resolve(false), undefined];
  const onCollapseChanged = vi.fn((_: { collapsed: boolean; _collapsed: boolean }) => answers.shift());
  let view!: CollapsableView;
  const draw = (props?: CollapsableViewProps) => (
    <CollapsableView
      caption="Status"
      onCollapseChanged={onCollapseChanged}
      ref={(component: CollapsableView | null) => {
        // React passes null when it detaches the ref.
        if (component) view = component;
      }}
      {...props}
    >
      <p>Waiting</p>
    </CollapsableView>
  );
  const { page, show, close } = await showInApplication(draw());
  const isOpen = () => page.textContent!.includes('Waiting');

  await press('Status');
  expect(isOpen()).toBe(true);
  await press('Status');
  expect(isOpen()).toBe(false);
  expect(onCollapseChanged.mock.lastCall![0]).toMatchObject({ collapsed: true, _collapsed: false });
  // The view is already closed, so this asks nobody and leaves the count of calls at two.
  view.toggleCollapse(true);
  await show(draw({ collapsed: false }));
  await show(draw({ collapsed: true }));
  await show(draw({ collapsed: false }));
  expect(isOpen()).toBe(true);
  expect(onCollapseChanged).toHaveBeenCalledTimes(2);
  await close();
});
