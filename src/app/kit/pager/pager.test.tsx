/*
 * Checks a pager inside an application: where its tabs stand, who can refuse a change of page, and
 * how it follows its owner. The second tab is hidden throughout, so Three has to come out as index
 * 2. The page prints its caption and the active index, which lets one piece of text prove both.
 */
import { act } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { press, showInApplication } from '../for-tests';
import { Pager, type PagerProps } from './pager';

let shown: Awaited<ReturnType<typeof showInApplication>>;
let pager: Pager;
/**
 * React hands a ref null on unmounting; skipping it keeps the last instance.
 */
const capture = (component: Pager | null) => {
  if (component) pager = component;
};
afterEach(() => shown.close());

const tabs = [{ caption: 'One' }, { caption: 'Two', hidden: true }, { caption: 'Three' }];
const renderPage: PagerProps['renderPage'] = ({ tab, activeTab }) => (
  <p>{`Page ${tab?.caption} ${activeTab}`}</p>
);
const element = (props: Partial<PagerProps> = {}) => (
  <Pager ref={capture} tabs={tabs} renderPage={renderPage} {...props} />
);
const read = () => shown.page.textContent;

// The order of the text shows whether the bar or the page comes first. The capitals in NORTH prove
// that case doesn't matter.
it.each([
  ['NORTH', 'OneThreePage One 0'],
  ['south', 'Page One 0OneThree'],
  ['west', 'OneThreePage One 0'],
  ['east', 'Page One 0OneThree'],
])('has its tabs on the %s', async (pagerBarPlacement, text) => {
  shown = await showInApplication(element({ pagerBarPlacement }));
  expect(read()).toBe(text);
});

it('changes the page when the tab, its owner and the page before agree', async () => {
  const onTabPress = vi.fn();
  const onPageChange = vi.fn(async (): Promise<unknown> => false);
  shown = await showInApplication(element({ onTabPress, onPageChange }));
  await press('Three');
  expect(read()).toContain('Page One 0');
  onPageChange.mockResolvedValue(undefined);
  await press('Three');
  // This press meets a tab that is already active, so onPageChange isn't asked again: one refusal
  // and one consent make the two calls expected below.
  await press('Three');
  expect(read()).toContain('Page Three 2');
  expect(onPageChange).toHaveBeenCalledTimes(2);
  expect(onPageChange).toHaveBeenLastCalledWith(expect.objectContaining({ tab: tabs[2], tabIndex: 2 }));
  onTabPress.mockReturnValue(false);
  await press('One');
  expect(read()).toContain('Page Three 2');
});

it('follows its owner without asking, and tells of a change by code when told to', async () => {
  const onPageChange = vi.fn();
  shown = await showInApplication(element({ onPageChange, activeTab: 0 }));
  await shown.show(element({ onPageChange, activeTab: 2 }));
  // The empty list shows that a change by prop isn't reported back to the owner.
  expect([read(), onPageChange.mock.calls]).toEqual(['OneThreePage Three 2', []]);
  await act(() => pager.setActiveTab(0, true));
  expect(read()).toContain('Page One 0');
  expect(onPageChange).toHaveBeenCalledWith(expect.objectContaining({ tab: tabs[0], tabIndex: 0 }));
});
