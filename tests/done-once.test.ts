// Writes whose answer doesn't come: each is done once, and its person hears what is true.
import moment from 'moment';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import type { User, Visit, VisitState } from '../service/records';
import type { TestApplication } from './application';
import { runApplication } from './fixture';
import { enter, goTo, loadVisit, type SignedIn } from './shortcuts';

const application: TestApplication = await runApplication();
const SKIN_VISIT = 42;
const CARD = { id: 7, last4: '4242', kind: 'Visa' };
const [TIME, LATER] = [9, 10].map((days) => moment().add(days, 'days').startOf('hour').toISOString());
const PIXEL =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';

/** At the desk it is the provider, too. */
type Role = 'patient' | 'provider' | 'desk';
/** Everybody of a round stays signed in, since a sign-in takes longer than all writes of a row. */
let people: Record<Role, SignedIn>;
const elena = () => application.user('Elena Marsh');
const amara = () => application.user('provider');
/** Of Elena with Amara, made for the row that runs. */
let visit: Visit;

const arrange = (state: VisitState, more: Partial<Visit> = {}) => {
  visit = application.arrangeVisit('Elena Marsh', { state, ...more });
  return visit;
};

// ---------------------------------------------------------------- what a press does

type Host = { props: { patient?: User } } & Record<string, unknown>;

interface Facts {
  visitID: number;
  patientID: number;
  userID: number;
  pharmacyID: unknown;
}

interface Write {
  who: Role;
  /** Leads to the screen that has the action. */
  open(person: SignedIn): Promise<unknown>;
  action: string;
  /** Its arguments, made in the page. */
  args(component: Host, facts: Facts): unknown[] | Promise<unknown[]>;
  /** Of the request. */
  path: string;
  method?: string;
  /** What the service has of it. */
  result(): unknown;
  before: unknown;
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
    async open(person) {
      arrange('completed');
      await openVisit(person, 'BillingPage');
      await person.press('billingSkip');
    },
    action: 'updateReasonForNoCharge',
    args: (_, { visitID }) => [{ id: visitID }, 'Technical problems'],
    path: '/set_reason_for_no_charge',
    result: () => visit['reason_for_no_charge'] ?? null,
    before: null,
    after: 'Technical problems',
  },
  {
    who: 'patient',
    open: (person) => goTo(person, 'account', 'SettingsPage'),
    action: 'channels',
    args: ({ createChannel }) => [
      createChannel,
      [{ key: 'added', kind: 'email', target: 'second@example.test', is_active: true }],
    ],
    path: '/notification_channels',
    method: 'POST',
    result: () =>
      application.world.notificationChannels.where(({ target }) => target === 'second@example.test').length,
    before: 0,
    after: 1,
  },
  {
    who: 'provider',
    async open(person) {
      await goTo(person, 'providerHome', 'WaitingRoomPage');
      await person.press('filtersButton');
    },
    action: 'createView',
    args: () => [{ name: 'Mine', isDefault: false }],
    path: '/personal_filter_views',
    method: 'POST',
    result: () => count('filter_views', ({ name }) => name === 'Mine'),
    before: 0,
    after: 1,
  },
  {
    who: 'provider',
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
    result: () => count('schedule_blocks', (block) => String(block['begin_datetime']).startsWith('2031')),
    before: 0,
    after: 1,
  },
  {
    who: 'desk',
    open: (person) => person.press('patientsTab'),
    action: 'createVisit',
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
  const component = await person.page.waitForFunction(
    (name) => {
      interface Fiber {
        stateNode?: { hasLeft?(): boolean; current?: Fiber } | null;
        return?: Fiber | null;
        child?: Fiber | null;
        sibling?: Fiber | null;
      }
      const search = (fiber: Fiber | null | undefined): object | undefined => {
        if (!fiber) return undefined;
        const { stateNode } = fiber;
        const isIt = stateNode && !(stateNode instanceof Node) && `${name}Action` in stateNode;
        const found = isIt && !stateNode.hasLeft?.() ? stateNode : undefined;
        return search(fiber.child) ?? found ?? search(fiber.sibling);
      };
      let top: Fiber = Reflect.get(app, '_reactInternals');
      while (top.return) top = top.return;
      return search(top.stateNode?.current);
    },
    action,
    { polling: 50 },
  );
  const facts = {
    visitID: visit?.id,
    patientID: elena().id,
    userID: person.userID,
    pharmacyID: application.world.pharmacies.all()[0]!.pharmacy_id,
  };
  const values = await component.evaluateHandle(
    args as (host: unknown, facts: Facts) => Promise<unknown[]>,
    facts,
  );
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

// ---------------------------------------------------------------- what may be sent again

/** A route that says `isRepeatable`, its properties, the end of its path, and what the service has of it. */
type Value = [route: string, props: () => object, path: string, result: () => unknown, after: unknown];

const VALUES: Record<'patient' | 'provider', Value[]> = {
  patient: [
    [
      'updateVisitScheduledAt',
      () => ({ visitID: arrange('unscheduled').id, time: LATER, estimatedDuration: 15 }),
      '/update_unscheduled_visit_scheduled_at',
      () => moment(visit.scheduled_at).isSame(LATER),
      true,
    ],
    [
      'updateVisitPreferredPhysician',
      () => ({ visitID: visit.id, providerID: application.user('clinician').id }),
      '/update_preferred_physician',
      () => application.world.users.get(visit.preferred_physician_id)?.email,
      'clinician@example.test',
    ],
    [
      'updateVisitVisitType',
      () => ({ visitID: visit.id, visitTypeID: SKIN_VISIT }),
      '/update_visit_type',
      () => visit.visit_type_id,
      SKIN_VISIT,
    ],
    [
      'updateVisitPatient',
      () => ({ visitID: visit.id, patientID: application.user('Noah Marsh').id }),
      '/update_patient',
      () => application.world.users.get(visit.patient_id)?.full_name,
      'Noah Marsh',
    ],
    [
      'setFavoritePharmacy',
      () => ({ userID: elena().id, pharmacy: application.world.pharmacies.all().at(-1)! }),
      '/favorite_pharmacy',
      () => elena().pharmacy_id === application.world.pharmacies.all().at(-1)!.id,
      true,
    ],
    [
      'uploadUserAvatar',
      () => ({ user: elena(), data: { uri: PIXEL, type: 'image/png', fileName: 'me.png' } }),
      '/avatar',
      () => /^.media/.test(String(elena()['large_url'])),
      true,
    ],
    ['removeUserAvatar', () => ({ user: elena() }), '/avatar', () => elena()['large_url'], null],
  ],
  provider: [
    [
      'attachmentUpload',
      () => ({
        vaultAccessToken: application.world.accounts.get(amara().id)!.vault_access_token,
        vaultID: arrange('submitted').vault_id,
        userID: amara().id,
        visitID: visit.id,
        attachment: { uri: PIXEL, type: 'image/png', fileName: 'rash.png' },
      }),
      '/attachment_upload',
      () => visit.attachments.length,
      1,
    ],
    [
      'updateVisit',
      () => ({ visitID: visit.id, patch: { patient_status: 'ready' } }),
      `/visits/`,
      () => visit['patient_status'],
      'ready',
    ],
    [
      'updatePreferedPhysician',
      () => ({ visitID: visit.id, providerID: application.user('clinician').id }),
      '/reassign_visit_preferred_physician',
      () => application.world.users.get(visit.preferred_physician_id)?.email,
      'clinician@example.test',
    ],
    [
      'toggleProviderAvailability',
      () => ({ providerID: amara().id, practiceID: 12, available: false }),
      '/toggle_availability',
      () => amara()['is_available'],
      false,
    ],
    [
      'saveProfile',
      () => ({ userID: amara().id, profile: 'Sails', published: true }),
      '/create_or_update_profile',
      () => amara()['profile'],
      { body: 'Sails', published: true },
    ],
  ],
};

describe.each([
  ['is lost', {}],
  ['is empty', { status: 204 }],
])('when the answer %s', (_, answer) => {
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
    const fault = { path, method, times: 1 };
    await application.control('faults', { ...fault, status: 422, body: { errors: ['Not today'] } });
    expect(await run(person, write)).toBe(false);
    expect(result()).toEqual(before);

    await application.control('faults', { ...fault, ...answer, isCarriedOut: true });
    expect(await run(person, write)).toBe(true);
    expect(result()).toEqual(after);
  });

  test.each(
    (['patient', 'provider'] as const).flatMap((who) => VALUES[who].map((value) => [who, ...value] as const)),
  )('%s: %s', async (who, route, props, path, result, after) => {
    await application.control('faults', { path, ...answer, isCarriedOut: true, times: 1 });
    await people[who].page.evaluate(
      ({ name, props }) =>
        Reflect.get(app.API.rarezeAPI, name)
          .call(app.API.rarezeAPI, props)
          .then(() => true),
      { name: route, props: props() },
    );
    expect(result()).toEqual(after);
  });
});
