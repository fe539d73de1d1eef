// Writes whose answer doesn't come: each is done once, and its person hears what is true.
import moment from 'moment';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import type { User, Visit, VisitState } from '../service/records';
import type { TestApplication } from './application';
import { runApplication } from './fixture';
import { enter, goTo, loadVisit, type SignedIn } from './shortcuts';

/**
 * Not the fresh variant: people and data must last from row to row, and beforeAll resets them once
 * per round.
 */
const application: TestApplication = await runApplication();
/**
 * The id is written out again as 7 in the deleteCreditCard row, because args runs in the page and
 * can't see this constant.
 */
const CARD = { id: 7, last4: '4242', kind: 'Visa' };
/**
 * Computed once for the whole file; nine days ahead keeps the visit in the future, and the full
 * hour gives a plain time.
 */
const TIME = moment().add(9, 'days').startOf('hour').toISOString();

/** At the desk it is the provider, too. */
type Role = 'patient' | 'provider' | 'desk';
/** Everybody of a round stays signed in, since a sign-in takes longer than all writes of a row. */
let people: Record<Role, SignedIn>;
/**
 * A function and not a value, so that each use reads the record as it is then, also after the
 * reset between the rounds. The lookup goes by name, so it still works once updateEmail has
 * changed the address.
 */
const elena = () => application.user('Elena Marsh');
/** Of Elena with Amara, made for the row that runs. */
let visit: Visit;

/**
 * Also sets the shared visit, which openVisit, the result functions and the facts in run read
 * afterwards. It must therefore be called in a row's open, before any of them.
 */
const arrange = (state: VisitState, more: Partial<Visit> = {}) => {
  visit = application.arrangeVisit('Elena Marsh', { state, ...more });
  return visit;
};

// ---------------------------------------------------------------- what a press does

type Host = { props: { patient?: User } } & Record<string, unknown>;

/**
 * What args needs from the test process. It is handed over as plain data, because a function that
 * runs in the page loses the variables around it.
 */
interface Facts {
  visitID: number;
  patientID: number;
  userID: number;
  pharmacyID: unknown;
}

/**
 * One row of the test. Its open and result run in the test process, while args is sent to the page
 * and may use nothing but its parameters and the page's own globals, such as app.
 */
interface Write {
  who: Role;
  /** Leads to the screen that has the action. */
  open(person: SignedIn): Promise<unknown>;
  /**
   * The name without its ending: run looks for a component that has "chargeVisitAction" when this
   * is "chargeVisit".
   */
  action: string;
  /** Its arguments, made in the page. */
  args(component: Host, facts: Facts): unknown[] | Promise<unknown[]>;
  /** Of the request. */
  path: string;
  /**
   * Where a row leaves it out, the fault is set up with the path alone.
   */
  method?: string;
  /** What the service has of it. */
  result(): unknown;
  /**
   * Has to hold twice: once the screen is open, and again after the refused attempt.
   */
  before: unknown;
  /**
   * Compared exactly, so where records are counted a write that was done twice gives 2 and fails.
   */
  after: unknown;
}

async function openVisit(person: SignedIn, page: 'BillingPage' | 'PrescribeSummaryPage') {
  await loadVisit(person, visit.id);
  await goTo(person, 'visitHistory', page);
}

const count = (table: string, isMeant: (record: Record<string, unknown>) => boolean) =>
  application.world.own(table).where(isMeant).length;

const WRITES: Write[] = [
  {
    who: 'provider',
    async open(person) {
      elena()['card'] = CARD;
      arrange('completed');
      await openVisit(person, 'BillingPage');
    },
    action: 'chargeVisit',
    args: (_, { visitID }) => [visitID, 20],
    path: '/charge',
    result: () => visit.state,
    before: 'completed',
    after: 'paid',
  },
  {
    who: 'provider',
    // The two presses bring up the supply's form, whose component has the action. The form stays
    // empty, since args supplies the values.
    async open(person) {
      arrange('completed');
      await openVisit(person, 'PrescribeSummaryPage');
      await person.press('addMedicationSupply');
      await person.pressButton('Supply');
    },
    action: 'createPrescription',
    args: (_, { visitID, patientID, pharmacyID }) => [
      { visitID, patientID, practiceID: 12 },
      {
        medicationName: 'Test strips',
        medicationType: 'Supply',
        directionsToPatient: 'One a day',
        dispense: '50',
        refills: '1',
        pharmacyID,
      },
    ],
    path: '/prescriptions',
    method: 'POST',
    // Counts by visit, and open has just made a new one, so prescriptions of other visits can't
    // disturb the 0 at the start.
    result: () => count('prescriptions', ({ visit_id }) => visit_id === visit.id),
    before: 0,
    after: 1,
  },
  {
    who: 'desk',
    async open(person) {
      await goTo(person, 'account', 'MyAccountPage');
      await person.press('availabilitySection');
    },
    action: 'addScheduledBlock',
    args: (_, { userID }) => [
      { providerID: userID, practiceID: 12 },
      {
        ...{ date: '2031-01-07', begin_time: '09:00:00', end_time: '10:00:00', available: true },
        begin_datetime: '2031-01-07T09:00:00-05:00',
        end_datetime: '2031-01-07T10:00:00-05:00',
      },
    ],
    path: '/calendar_blocks',
    method: 'POST',
    // The year 2031 marks the row's own block, so that blocks at other times don't count.
    result: () => count('schedule_blocks', (block) => String(block['begin_datetime']).startsWith('2031')),
    before: 0,
    after: 1,
  },
  {
    who: 'desk',
    open: (person) => person.press('patientsTab'),
    action: 'createVisit',
    // The one row that takes something from the component: the patient in its props. The visit
    // type is fetched in the page first, hence the promise.
    async args({ props }) {
      const answer = await app.rarezeAPI('getVisitType', { visitTypeID: 41 });
      const provider = app.store.selectors.getCurrentUser(app.store.getState());
      return [props.patient, { visitType: answer?.data.visit_types?.[0], provider, patientLocation: 'AK' }];
    },
    path: '/visits.json',
    result: () => application.world.visits.where(({ kind }) => kind === 'quick_entry').length,
    before: 0,
    after: 1,
  },
  {
    who: 'patient',
    async open(person) {
      arrange('scheduled', { scheduled_at: TIME });
      await goTo(person, 'patientHome');
    },
    action: 'cancelScheduledVisit',
    args: (_, { visitID, patientID }) => [{ id: visitID, patient_id: patientID, state: 'scheduled' }],
    path: '/cancel_visit',
    result: () => visit.state,
    before: 'scheduled',
    after: 'canceled',
  },
  {
    who: 'patient',
    async open(person) {
      elena()['card'] = CARD;
      await goTo(person, 'account', 'CreditCardPage');
    },
    action: 'deleteCreditCard',
    args: () => [app.store.selectors.getCurrentUser(app.store.getState()), 7],
    path: '/cards/',
    method: 'DELETE',
    result: () => Boolean(elena()['card']),
    before: true,
    after: false,
  },
  {
    who: 'patient',
    open: (person) => goTo(person, 'addDependent', 'AddDependentPage'),
    action: 'addDependent',
    args: () => [
      app.store.selectors.getCurrentUser(app.store.getState()),
      { first_name: 'Zoe', last_name: 'Marsh', dob: '03/04/2015', gender: 'F' },
    ],
    path: '/dependents.json',
    method: 'POST',
    result: () => application.world.users.where(({ first_name }) => first_name === 'Zoe').length,
    before: 0,
    after: 1,
  },
  {
    who: 'patient',
    open: (person) => goTo(person, 'account', 'SettingsPage'),
    action: 'updateEmail',
    args: () => [
      app.store.selectors.getCurrentUser(app.store.getState()),
      { email: 'new@example.test', currentPassword: 'Telehealth-1' },
    ],
    path: '/update_email',
    method: 'PUT',
    result: () => elena().email,
    before: 'patient@example.test',
    after: 'new@example.test',
  },
  {
    who: 'patient',
    open: (person) => goTo(person, 'account', 'SettingsPage'),
    action: 'updatePassword',
    // Must stay behind updateEmail: both give "Telehealth-1" as the current password, there is no
    // reset between rows, and this one changes it.
    args: (_, { userID }) => [
      userID,
      { password: 'Another-2', confirmPassword: 'Another-2', currentPassword: 'Telehealth-1' },
    ],
    path: '/update_password',
    method: 'PUT',
    result: () => application.world.accounts.get(elena().id)?.password,
    before: 'Telehealth-1',
    after: 'Another-2',
  },
];

/** Runs the action of the component on screen that has it, as a press does. Answers whether it was done. */
async function run(person: SignedIn, { action, args }: Write): Promise<boolean> {
  // Asks every 50 ms until the component is mounted, and yields a handle to the living instance in
  // the page.
  const component = await person.page.waitForFunction(
    (name) => {
      interface Fiber {
        stateNode?: { hasLeft?(): boolean; current?: Fiber } | null;
        return?: Fiber | null;
        child?: Fiber | null;
        sibling?: Fiber | null;
      }
      // Goes depth first: children come before the component itself, and siblings last. If an
      // outer and an inner component both have the action, the inner one is taken.
      const search = (fiber: Fiber | null | undefined): object | undefined => {
        if (!fiber) return undefined;
        const { stateNode } = fiber;
        // For plain elements stateNode is the DOM node and for class components the instance. Only
        // the latter can have the action.
        const isIt = stateNode && !(stateNode instanceof Node) && `${name}Action` in stateNode;
        // A component that says it has left is passed over; one without hasLeft counts as present.
        const found = isIt && !stateNode.hasLeft?.() ? stateNode : undefined;
        return search(fiber.child) ?? found ?? search(fiber.sibling);
      };
      let top: Fiber = Reflect.get(app, '_reactInternals');
      // Climbs to the root first. Its stateNode holds "current", the tree that is now on screen,
      // whereas the fiber reached from app may belong to the other of React's two trees.
      while (top.return) top = top.return;
      return search(top.stateNode?.current);
    },
    action,
    { polling: 50 },
  );
  // Rows that arrange no visit get the id of an earlier row's, or undefined when they run alone;
  // their args don't use it.
  const facts = {
    visitID: visit?.id,
    patientID: elena().id,
    userID: person.userID,
    pharmacyID: application.world.pharmacies.all()[0]!.pharmacy_id,
  };
  // The arguments stay in the page behind a handle, so that objects such as the current user reach
  // the action as they are and not as copies.
  const values = await component.evaluateHandle(
    args as (host: unknown, facts: Facts) => Promise<unknown[]>,
    facts,
  );
  // A rejection and the answer false both mean "not done". Any other answer, undefined included,
  // means done.
  return person.page.evaluate(
    async ({ component, name, values }) => {
      const runner = component as { runComputedAction(name: string, ...args: unknown[]): Promise<unknown> };
      return runner.runComputedAction(name, ...values).then(
        (answer) => answer !== false,
        () => false,
      );
    },
    { component, name: action, values },
  );
}

// Two rounds over all rows. In the first the fault names no status, and in the second the service
// answers 204 without a body.
describe.each([
  ['is lost', {}],
  ['is empty', { status: 204 }],
])('when the answer %s', (_, answer) => {
  // The reset comes before the sign-ins, because the round before has changed the patient's email
  // and password. The provider signs in twice, since the desk needs a desktop session of its own.
  beforeAll(async () => {
    await application.control('reset');
    const [patient, provider, desk] = await Promise.all([
      enter(application, 'patient', { navigate: false }),
      enter(application, 'provider', { navigate: false }),
      enter(application, 'provider', { device: 'desktop' }),
    ]);
    people = { patient, provider, desk };
  });
  afterAll(() => application.closeAll());

  test.each(WRITES)('$action', async (write) => {
    const { who, path, method, result, before, after } = write;
    const person = people[who];
    await write.open(person);
    expect(result()).toEqual(before);
    // The fault meets one request. If the application sent the write again by itself, that second
    // request would get through, and the result would no longer be what the row expects.
    const fault = { path, method, times: 1 };
    await application.control('faults', { ...fault, status: 422, body: { errors: ['Not today'] } });
    // First a plain refusal: the action must report failure, and the service must have nothing of
    // it.
    expect(await run(person, write)).toBe(false);
    expect(result()).toEqual(before);

    // Now the service does the work but its answer doesn't arrive. The action must still report
    // success, and the result must be that of a single write.
    await application.control('faults', { ...fault, ...answer, isCarriedOut: true });
    expect(await run(person, write)).toBe(true);
    expect(result()).toEqual(after);
  });
});
