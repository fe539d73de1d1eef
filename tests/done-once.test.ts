// Writes whose answer doesn't come: each is done once, and its person hears what is true.
import { describe, expect, test } from 'vitest';
import { runFreshApplication } from './fixture';
import type { Person } from './person';
import { enter, goTo, loadVisit } from './shortcuts';

const application = await runFreshApplication();

interface Write {
  who: 'patient' | 'provider';
  /** Leads to the screen that has the action. */
  open(person: Person): Promise<unknown>;
  action: string;
  /** Its arguments, made in the page. */
  args(visitID: number): unknown[];
  /** Of the request. */
  path: string;
  method?: string;
  /** What the service has of it. */
  result(): unknown;
  before: unknown;
  after: unknown;
}

const elena = () =>
  application.world.users.find(({ email }) => /^(patient|new)@example/.test(String(email)))!;
const finished = () =>
  application.world.visits.find(({ state, patient_id }) => {
    const patient = application.world.users.get(patient_id);
    return state === 'completed' && patient?.last_name === 'Tanaka';
  });
let visitID = 0;
const visit = () => application.world.visits.get(visitID)!;

async function openCharge(person: Person) {
  visitID = finished()!.id;
  await loadVisit(person, visitID);
  await goTo(person, 'visitHistory', 'BillingPage');
}

const WRITES: Write[] = [
  {
    who: 'provider',
    open: openCharge,
    action: 'chargeVisit',
    args: (id) => [id, 20],
    path: '/charge',
    result: () => visit().state,
    before: 'completed',
    after: 'paid',
  },
  {
    who: 'provider',
    async open(person) {
      await openCharge(person);
      await person.press('billingSkip');
    },
    action: 'updateReasonForNoCharge',
    args: (id) => [{ id }, 'Technical problems'],
    path: '/set_reason_for_no_charge',
    result: () => visit()['reason_for_no_charge'] ?? null,
    before: null,
    after: 'Technical problems',
  },
  {
    who: 'patient',
    async open(person) {
      elena()['card'] = { id: 7, last4: '4242', kind: 'Visa' };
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
    args: () => [
      app.store.selectors.getCurrentUserID(app.store.getState()),
      { password: 'Another-2', confirmPassword: 'Another-2', currentPassword: 'Telehealth-1' },
    ],
    path: '/update_password',
    method: 'PUT',
    result: () => application.world.accounts.get(elena().id)?.password,
    before: 'Telehealth-1',
    after: 'Another-2',
  },
  {
    who: 'patient',
    open: (person) => goTo(person, 'account', 'PersonalInfoPage'),
    action: 'updateUser',
    args: () => [app.store.selectors.getCurrentUser(app.store.getState()), { middle_name: 'Maria' }],
    path: '/current_user/',
    method: 'PATCH',
    result: () => elena()['middle_name'],
    before: '',
    after: 'Maria',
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
];

/** Runs the action of the component on screen that has it, as a press does. Answers its failure. */
async function run(person: Person, { action, args }: Write): Promise<string | null> {
  const component = await person.page.waitForFunction((name) => {
    interface Fiber {
      stateNode?: object | null;
      child?: Fiber | null;
      sibling?: Fiber | null;
    }
    const search = (fiber: Fiber | null | undefined): object | undefined => {
      if (!fiber) return undefined;
      const { stateNode } = fiber;
      const isIt = stateNode && !(stateNode instanceof Node) && `${name}Action` in stateNode;
      return search(fiber.child) ?? (isIt ? stateNode : undefined) ?? search(fiber.sibling);
    };
    for (const element of document.querySelectorAll('*')) {
      const key = Object.keys(element).find((one) => one.startsWith('__reactContainer$'));
      const found = key && search(Reflect.get(element, key));
      if (found) return found;
    }
    return undefined;
  }, action);
  const values = await person.page.evaluateHandle(args, visitID);
  return person.page.evaluate(
    async ({ component, name, values }) => {
      const runner = component as { runComputedAction(name: string, ...args: unknown[]): Promise<unknown> };
      return runner.runComputedAction(name, ...values).then(
        () => null,
        (error: Error) => error.message,
      );
    },
    { component, name: action, values },
  );
}

describe.each([
  ['is lost', {}],
  ['is empty', { status: 204 }],
])('when the answer %s', (_, answer) => {
  test.each(WRITES)('$action', async (write) => {
    const { who, path, method, result, before, after } = write;
    const person = await enter(application, who, { navigate: false });
    await write.open(person);
    expect(result()).toEqual(before);
    const fault = { path, method, times: 1 };
    await application.control('faults', { ...fault, status: 422, body: { errors: ['Not today'] } });
    expect(await run(person, write)).toBe('Not today');
    expect(result()).toEqual(before);

    await application.control('faults', { ...fault, ...answer, isCarriedOut: true });
    expect(await run(person, write)).toBeNull();
    expect(result()).toEqual(after);
  });
});
