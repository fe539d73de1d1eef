/*
 * Mounts the base pages in a test application and checks what they show, which data they take and
 * which reminders they raise. A test calls start first, which fills the shared variables for the
 * application and its store, then puts records into that store, and then opens a page by its name
 * in Pages. The order matters for the patient's home, because it looks for visits to remind of
 * once, when it mounts. After a test the application is closed, and the next one starts its own.
 */
import moment from 'moment';
import { act, type ComponentType, type ReactNode } from 'react';
import { afterEach, describe, expect, it, vi } from 'vitest';
import type { BasePage } from '@/app/chrome';
import { ContainerView } from '@/app/kit';
import { findByText, pass, press, showInApplication, until } from '@/app/kit/for-tests';
import {
  type ComponentClass,
  componentFactory,
  type DocumentOptions,
  Text,
  type VaultRecord,
} from '@/framework';
import { storage } from '@/platform';
import { keepVisitModal } from '@/realtime';
import type { DataStore, IntentParams } from '@/store';
import { createResolvable } from '@/utils';
import { ScheduledVisitAlertModal } from '../alerts/scheduled-visit-alert-modal';
import { ScheduledVisitCheckInModal } from '../alerts/scheduled-visit-check-in-modal/scheduled-visit-check-in-modal';
import { suppressModal } from '../alerts/suppressed-modals';
import type { PatientHomeBasePage } from './patient-home-base/patient-home-base';
import type { SummaryBasePage } from './summary-base/summary-base';

// The spy must stand before the pages load, so that warnings given during loading are silenced
// too. A static import of the pages would be hoisted above this line, hence the dynamic one below.
vi.spyOn(console, 'warn').mockImplementation(() => {});
const { Pages } = await import('@/app/pages');

/**
 * Set by start and shared by the helpers and tests. A test that skipped start would work on the
 * application that the previous test has closed.
 */
let shown: Awaited<ReturnType<typeof showInApplication>>;
let store: DataStore;
afterEach(() => shown.close());

/**
 * Begins with nothing shown, so that a test can fill the store before its page mounts.
 */
async function start(view: 'phone' | 'desktop' = 'phone') {
  shown = await showInApplication(null, { view });
  store = shown.store;
}

/** Shows a page over that base page. */
async function open<P extends BasePage>(base: string, props: object = {}, content?: ReactNode, more = {}) {
  // The page is made as a subclass, the way real pages extend a base. The content goes through the
  // base's own render, which thus still decides where it is placed.
  const Page = componentFactory(
    'TestPage',
    ({ Parent }) => {
      class TestPage extends Parent {
        override render() {
          return super.render(content);
        }
      }
      // Entries of more land on the prototype before an instance exists, so they replace inherited
      // methods such as getPageLinks from the first render on.
      Object.assign(TestPage.prototype, more);
      return TestPage;
    },
    { parent: Pages[base] as ComponentClass, componentFactoryHook: (Page) => Page },
  );
  let page!: P;
  // React calls a ref with null when the component goes. Skipping that keeps the last instance at
  // hand for the test.
  const keep = (made: unknown) => {
    if (made) page = made as P;
  };
  await shown.show(<Page {...props} ref={keep} />);
  return page;
}

/**
 * The columns stand in another order than they are expected on screen, so the text shows that the
 * layout context places them and not their order here. The last one is a main column on a phone
 * and the left one in a browser.
 */
const columns = (
  <>
    <ContainerView layoutContext="rsb">
      <Text>Right</Text>
    </ContainerView>
    <ContainerView layoutContext="main">
      <Text>Main</Text>
    </ContainerView>
    <ContainerView layoutContext={{ mobile: 'main', browser: 'lsb' }}>
      <Text>Either</Text>
    </ContainerView>
  </>
);

// On a phone two containers claim the main column and the later one, Either, is expected to be
// what shows. On a desktop it moves to the left, which gives Either, Main, Right; removing the rsb
// context takes Right away.
it.each([
  ['phone', {}, 'Either'],
  ['desktop', {}, 'EitherMainRight'],
  ['desktop', { removeContexts: { rsb: true } }, 'EitherMain'],
] as const)('on a %s with %j a page shows the columns %s', async (view, props, text) => {
  await start(view);
  await open('BasePage', props, columns);
  expect(shown.page.textContent).toBe(text);
});

it('takes data from a link, but nothing that makes up or steers a page', async () => {
  await start();
  const page = await open('BasePage', { mode: 'own' });
  // Dispatching inside act lets React finish the render that the new parameters cause before the
  // props are read.
  const follow = (link: IntentParams) =>
    act(async () => store.dispatch(store.actions.updateUIIntentParams(link)));
  const onPress = 'alert(1)';
  // Names that would set a handler, the content, the title or the look of a page, or its inner
  // wiring. Each of them must be missing from the props altogether, not just be empty.
  const harmful = { onPress, children: 'Call 555', pageTitle: 'Won', style: 'x', hidden: true, zoStore: 'x' };
  await follow({ visitID: 4, mode: 'link', ...harmful });
  // The page was opened with its own mode, which wins over the one in the link. It was given no
  // visitID, so the link's 4 comes through.
  expect(page.props).toMatchObject({ visitID: 4, mode: 'own' });
  for (const name of Object.keys(harmful)) expect(page.props).not.toHaveProperty(name);
  // A second link must replace what the first one brought, so 4 becomes 5 on the same mounted
  // page.
  await follow({ visitID: 5 });
  expect(page.props).toMatchObject({ visitID: 5 });
});

// Both styles go in with a top of 7, and the row names what is left of each. The account page
// keeps both, the visit page keeps the column and drops the root's, and the onboarding page drops
// both.
it.each([
  ['AccountBasePage', 7, 7],
  ['VisitBasePage', 7, undefined],
  ['OnboardingBasePage', undefined, undefined],
])('%s keeps or takes over the styles of its host', async (base, column, root) => {
  await start();
  const page = await open(base, { mainColumnStyle: { top: 7 }, mainContextRoot: { top: 7 } });
  const { mainColumnStyle, mainContextRoot } = page.props as Record<string, { top?: number }>;
  expect([mainColumnStyle?.top, mainContextRoot?.top]).toEqual([column, root]);
});

it('a notice goes where its page says, once it is confirmed', async () => {
  await start();
  const onConfirm = vi.fn();
  const Notice = Pages['AccountFullPageNoticeBasePage'] as ComponentType<object>;
  // The caption is given as a term, and the button is then found by the text Continue that the
  // term turns into.
  const props = { pageTitle: 'Paid', buttonCaption: { term: 'continue' }, onConfirm };
  await shown.show(<Notice {...props} />);
  await press('Continue');
  expect(onConfirm).toHaveBeenCalledTimes(1);
});

it('a question hands on the answer', async () => {
  await start();
  const Question = Pages['AccountQuestionBasePage'] as ComponentType<object>;
  const answers = { onYes: vi.fn(), onNo: vi.fn() };
  // The caption for no is replaced, so the press also proves that the custom text sits on the
  // button that calls onNo. The expected counts are 0 for yes and 1 for no.
  const props = { ...answers, pageTitle: 'Insured?', noCaption: 'Not at all' };
  await shown.show(<Question {...props} />);
  await press('Not at all');
  expect([answers.onYes.mock.calls.length, answers.onNo.mock.calls.length]).toEqual([0, 1]);
});

describe('the patient’s home', () => {
  // A visit whose check-in time comes long before its start. The overrides are spread last, so
  // they win over these defaults, even over the id.
  const visit = (id: number, more: object) => ({
    id,
    state: 'scheduled',
    scheduled_at: '2030-01-01T10:00:00Z',
    check_in_at: '2020-01-01T10:00:00Z',
    practice_id: 3,
    patient_id: 5,
    preferred_physician_id: 5,
    ...more,
  });
  const waiting = visit(11, { needs_patient_confirmation: true });
  const starting = visit(12, { state: 'impending' });

  // The same user 5 is the master user of the session and the patient of the visits. The role is
  // what decides whether the page reminds at all.
  async function signIn(role = 'patient') {
    await start();
    const users = [{ id: 5, email: 'a@example.test', role }];
    await store.multiDispatchUpdate({ data: { users, session: { masterUserID: 5 } } });
  }

  // Compares dialogs by component type, in the order in which the application holds them.
  const prompts = () => shown.app.getModals().map(({ type }) => type);

  // In the first row both visits qualify, yet one dialog is expected. In the last row just visit
  // 11 is dismissed, and still visit 12 is not offered, because the page stops at a dismissed
  // check-in instead of going on to the start.
  it.each([
    { name: 'the check-in first', visits: [starting, waiting], modals: [ScheduledVisitCheckInModal] },
    { name: 'the start', visits: [starting], modals: [ScheduledVisitAlertModal] },
    {
      name: 'the check-in before a start that comes early',
      visits: [{ ...starting, needs_patient_confirmation: true, check_in_at: '2030-01-01T10:00:00Z' }],
      modals: [ScheduledVisitCheckInModal],
    },
    { name: 'no check-in for a provider', visits: [waiting], role: 'physician', modals: [] },
    { name: 'no start for a provider', visits: [starting], role: 'physician', modals: [] },
    { name: 'nothing that was dismissed', visits: [starting, waiting], dismissed: true, modals: [] },
  ])('reminds of $name', async ({ visits, dismissed, role, modals }) => {
    await signIn(role);
    // The key has to be the one the page asks for, and it has to be stored before the page opens.
    if (dismissed) await suppressModal(waiting.id, 'ConfirmVisitModal');
    await store.multiDispatchUpdate({ data: { visits } });
    await open('PatientHomeBasePage');
    // The page asks storage before it pushes a dialog, so the reminder comes some time after
    // mounting.
    await pass();
    expect(prompts()).toEqual(modals);
    // Once the visits are gone from the store, an open dialog about one of them has to close by
    // itself.
    await act(async () => store.dispatch(store.actions.resetVisits()));
    await until(() => prompts().length === 0);
    expect(prompts()).toEqual([]);
  });

  it('reminds of the visit that starts, and not of those that were missed before', async () => {
    await signIn();
    // Counted back from now, so the visit stays three days in the past whenever the test runs.
    const scheduled_at = moment().subtract(3, 'days').toISOString();
    const missed = visit(9, { state: 'impending', scheduled_at });
    // Spreading the missed visit brings its id 9 along, which would overwrite the 10 given first.
    // That is why the id is stated again.
    const notCheckedIn = visit(10, { ...missed, id: 10, needs_patient_confirmation: true });
    await store.multiDispatchUpdate({ data: { visits: [missed, notCheckedIn, starting] } });
    await open('PatientHomeBasePage');
    await pass();
    // Matching against an array also checks its length, so this proves that visit 12 is reminded
    // of and that no second dialog is open.
    expect(shown.app.getModals()).toMatchObject([{ props: { visit: { id: starting.id } } }]);
  });

  it('asks once when the check-in is announced as the page comes', async () => {
    await signIn();
    await store.multiDispatchUpdate({ data: { visits: [waiting] } });
    const announced = <ScheduledVisitCheckInModal visit={waiting} />;
    // Stands for an announcement that arrives before the page. It is kept under the same
    // application and visit id that the page uses for its own reminder, which is how the two can
    // be recognised as one.
    await act(async () => keepVisitModal(shown.app, waiting.id, shown.app.pushModal(announced)));
    await open('PatientHomeBasePage');
    await pass();
    expect(prompts()).toEqual([ScheduledVisitCheckInModal]);
  });

  it.each([starting, waiting])('reminds of no visit that goes as the page comes: $state', async (visit) => {
    await signIn();
    await store.multiDispatchUpdate({ data: { visits: [visit] } });
    const dismissed = createResolvable<string[]>();
    // Holds the next storage read open, so the page hangs in its question about dismissed dialogs.
    // The visit is reset in that gap; then the empty list says that nothing was dismissed, and the
    // page must notice by itself that the visit has gone.
    vi.spyOn(storage, 'getValue').mockReturnValueOnce(dismissed);
    await open('PatientHomeBasePage');
    await act(async () => store.dispatch(store.actions.resetVisits()));
    dismissed.resolve([]);
    await pass();
    expect(prompts()).toEqual([]);
  });

  it('gives the visit to another patient with that one’s own insurance, as it is by now', async () => {
    await start();
    // Three different plans, so the one in the request tells its source: Before belongs to the old
    // patient, Earlier is the stored copy for the new one, and Own is what a forced load returns.
    const own = { insurance: { plan: 'Own' } };
    const earlier = { insurance: { plan: 'Earlier' } };
    const before = { insurance: { plan: 'Before' } };
    await store.multiDispatchUpdate({
      data: {
        users: [
          { id: 5, email: 'a@example.test', vault_health_doc_id: 'a' },
          { id: 6, email: 'b@example.test', vault_health_doc_id: 'b' },
        ],
        visits: [waiting],
        phi: [
          { id: 'a', vaultID: 'v', document: before },
          { id: 'b', vaultID: 'v', document: earlier },
        ],
        session: { visit: { visitID: 11 } },
      },
    });
    const page = await open<InstanceType<typeof PatientHomeBasePage>>('PatientHomeBasePage');
    const asked = vi.fn(async (_props: object) => ({ visits: [], visit: undefined }));
    // Replaces the methods on the instance, so the request is recorded instead of sent. Own comes
    // back only for a forced load of record b; otherwise the stored document does.
    Object.assign(page, {
      rarezeAPI: (_name: string, props: object) => asked(props),
      getHealthDocument: async (record: VaultRecord, { force }: DocumentOptions) =>
        force && record.id === 'b' ? own : record.document,
    });
    // Patient 5 already has the visit, so this call must send nothing. The single request expected
    // below comes from the change to patient 6.
    await page.updateVisitPatient({ id: 5 });
    await act(async () => page.updateVisitPatient({ id: 6, vault_health_doc_id: 'b' }));
    expect(asked.mock.calls).toEqual([[{ visitID: 11, patientID: 6, insurance: own.insurance }]]);
  });
});

it('a summary whose visit is let go of shows no other patient on its way out', async () => {
  await start();
  await store.multiDispatchUpdate({
    data: {
      users: [
        { id: 5, email: 'a@example.test', full_name: 'Elena Marsh' },
        { id: 6, email: 'b@example.test', full_name: 'Aaron Abbott' },
      ],
      visits: [{ id: 11, state: 'completed', patient_id: 5 }],
      session: { visit: { visitID: 11 }, selectedUserID: 6 },
    },
  });
  // User 6 is selected while the visit belongs to user 5, so the name on the card tells which of
  // the two the page follows, before and after the visit is let go of.
  const page = await open<InstanceType<typeof SummaryBasePage>>('SummaryBasePage');
  findByText('Elena Marsh');
  await act(() => page.resetVisit());
  findByText('Elena Marsh');
});

it('a summary shows the links that apply, and hands their place among them on', async () => {
  await start();
  const onPress = vi.fn();
  // Chart is second in this list but first among the visible links, so its caption reads Chart 0
  // and its press reports linkIndex 0. Completed has a handler too, which must stay uncalled
  // because the link does not navigate.
  const getPageLinks: SummaryLinks = () => [
    { caption: 'Hidden', shouldShow: () => false },
    { caption: (_link, index) => `Chart ${index}`, onPress },
    { caption: 'Completed', noNavigation: true, onPress },
  ];
  await open('SummaryBasePage', {}, <Text>Body</Text>, { getPageLinks });
  expect(() => findByText('Hidden')).toThrow();
  await press('Completed');
  await press('Chart 0');
  expect(onPress.mock.calls).toEqual([[expect.objectContaining({ linkIndex: 0 })]]);
});
type SummaryLinks = InstanceType<typeof SummaryBasePage>['getPageLinks'];

// Cancelling is offered to both roles, starting the visit to the physician alone.
it.each([
  ['physician', ['Start Visit', 'Cancel Visit']],
  ['visit_manager', ['Cancel Visit']],
])('on a phone a %s is offered for a visit that waits: %j', async (role, offered) => {
  await start();
  const users = [{ id: 5, email: 'a@example.test', role }];
  const visits = [{ id: 11, state: 'submitted', patient_id: 6 }];
  const session = { currentUserID: 5, visit: { visitID: 11 } };
  await store.multiDispatchUpdate({ data: { users, visits, session } });
  const Page = Pages['SummaryVisitInfoPage'] as ComponentType<object>;
  await shown.show(<Page {...{ routeInfo: { flow: 'providerHome' } }} />);
  const buttons = [...shown.page.querySelectorAll('[role=button]')].map((button) => button.textContent);
  // Keeps the captions that end in Visit, so other buttons on the page do not disturb the
  // comparison.
  expect(buttons.filter((caption) => caption?.endsWith('Visit'))).toEqual(offered);
});
