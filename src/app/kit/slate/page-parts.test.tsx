/*
 * Renders a page header, a column of buttons, a panel and a slate in an application and checks
 * what reaches the DOM. Each test leaves its application in `shown`, where the hook after the test
 * finds it to close it. A test that needs several states renders again through `shown.show` and
 * goes on using the component that its ref has captured.
 */
import { act, cloneElement } from 'react';
import { afterEach, describe, expect, it, vi } from 'vitest';
import { Text } from '@/framework';
import { Button } from '../button/button';
import { findByText, press, showInApplication } from '../for-tests';
import { Link } from '../link/link';
import { NavigationButtons, type NavigationButtonsProps } from '../navigation-buttons/navigation-buttons';
import { PageHeader, type PageHeaderProps } from '../page-header/page-header';
import { PanelBase } from '../panel-base/panel-base';
import { Slate } from './slate';

let shown: Awaited<ReturnType<typeof showInApplication>>;
afterEach(() => shown.close());

describe('a page header', () => {
  // Gives the texts in document order, so a case fixes their number as well as their wording; an
  // empty list means that no text was drawn.
  const getTexts = async (props: PageHeaderProps) => {
    shown = await showInApplication(<PageHeader {...props} />);
    return [...shown.page.querySelectorAll('[data-testid=text]')].map(({ textContent }) => textContent);
  };
  // A description is cut at its line breaks, trimmed and closed: 'One' gains a full stop, 'two!'
  // keeps its own mark. `skipFormatting` and titles leave the text without one.
  it.each([
    ['a description, as sentences', { pageDescription: ' One \n\n two! \n' }, ['One.', 'two!']],
    [
      'a description as it is',
      { pageDescription: 'One', pageDescriptionProps: { skipFormatting: true } },
      ['One'],
    ],
    ['a title, without a full stop', { pageTitle: 'Your visit' }, ['Your visit']],
    ['a term', { pageDescription: { term: 'back' } }, ['Back.']],
    ['nothing', { pageDescription: '' }, []],
    ['what belongs on a phone', { pageTitle: [{ text: 'a', mobile: false }, { text: 'b' }] }, ['b']],
  ] as const)('shows %s', async (_, props, texts) => {
    expect(await getTexts(props as PageHeaderProps)).toEqual(texts);
  });
});

// The numbers are the top margins of the row's children. `{false}` draws nothing, so four are
// expected. Going from 'a' to 'd' the gaps are 12, 7 and 0, as links move closer; reversed they
// read 0, 7, 12, and without dynamic spacing each is 12.
it.each([
  [{}, [0, 12, 7, 0]],
  [{ reverseOrder: true }, [0, 0, 7, 12]],
  [{ dynamicSpacing: false }, [0, 12, 12, 12]],
] as const)('parts the buttons of a page (%j) by %j', async (props, expected) => {
  shown = await showInApplication(
    <NavigationButtons vertical {...(props as NavigationButtonsProps)}>
      <Button caption="a" />
      {false}
      <Button caption="b" />
      <Link caption="c" />
      <Button caption="d" type="link" />
    </NavigationButtons>,
  );
  const row = shown.page.querySelector('[class*=VerticalButtonContainer]')!;
  // A margin that doesn't parse gives NaN and counts as 0.
  const margins = [...row.children].map((child) => Number.parseFloat(getComputedStyle(child).marginTop) || 0);
  expect(margins).toEqual(expected);
});

it('lays a spinner over a panel that waits, and shows none when it is told so', async () => {
  let panel!: PanelBase;
  // React can also call a ref with null, when it lets go of the component; the check keeps the
  // last instance.
  const capture = (component: PanelBase | null) => {
    if (component) panel = component;
  };
  const hidden = vi.fn();
  const getSpinner = () => shown.page.querySelector('[role=progressbar]');
  shown = await showInApplication(
    <PanelBase ref={capture} title={() => 'Past visits'}>
      <Text>None</Text>
    </PanelBase>,
  );
  // No later step ends this wait, so the spinner that is missing further down is due to
  // `showSpinner={false}`.
  await act(async () => panel.setAwaiting('data'));
  expect(getSpinner()).toBeTruthy();
  expect(findByText('Past visits')).toBeTruthy();
  await shown.show(<PanelBase ref={capture} showSpinner={false} title={() => ''} />);
  expect(getSpinner()).toBeNull();
  // Replaced on the instance itself, so the test passes only if the next render keeps that
  // instance.
  panel.onPanelHiddenRender = hidden;
  await shown.show(<PanelBase ref={capture} hidden />);
  expect(shown.page.textContent).toBe('');
  expect(hidden).toHaveBeenCalled();
});

it('knows its route, and draws a way back where there is one', async () => {
  const navigateBack = vi.fn();
  const canNavigateBack = vi.fn(() => true);
  let page!: Slate;
  const element = (
    <Slate
      ref={(component) => {
        if (component) page = component;
      }}
      routeInfo={{ flow: 'visitHistory', page: 'VisitHistoryPage', title: 'Visits', icon: 'fal-fa-list' }}
    />
  );
  shown = await showInApplication(element);
  // Has to come before the first question about a way back, which `canNavigateBack` passes on to
  // this service.
  Object.assign(page, { getNavigationService: () => ({ navigateBack, canNavigateBack }) });
  // A text must equal the whole flow, so 'visit' is not 'visitHistory'; a pattern need only be
  // found in it.
  expect([
    page.isCurrentFlow('visit'),
    page.isCurrentFlow(/visit/),
    page.isCurrentPage('VisitHistoryPage'),
  ]).toEqual([false, true, true]);
  // A null icon counts as no value, so the route's icon stays.
  expect(page.getPageHeaderProps({ pageTitle: 'Mine', pageIcon: null, other: 1 })).toMatchObject({
    pageTitle: 'Mine',
    pageIcon: 'fal-fa-list',
  });
  // The service allows going back, so it is the phone view that suppresses the button here; `true`
  // overrides that.
  expect(page.renderGoBackButton()).toBeNull();
  await shown.show(cloneElement(element, {}, page.renderGoBackButton(true)));
  await press('Back');
  expect(navigateBack).toHaveBeenCalledOnce();
  canNavigateBack.mockReturnValue(false);
  expect(page.renderGoBackButton(true)).toBeNull();
});
