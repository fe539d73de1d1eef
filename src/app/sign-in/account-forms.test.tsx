/*
 * Drives the account forms through a page derived from the real AuthBasePage, while the service,
 * usage events, toasts and the opening of a session are mocks on the running application. The
 * helper open() shows a form with the given fields and puts the page's instance into a shared
 * variable, on which the tests call methods directly. What a link or an earlier session left
 * behind goes into the store before that.
 */
import { act } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { APIError } from '@/api';
import { Form, TextField } from '@/app/kit';
import { pass, showInApplication } from '@/app/kit/for-tests';
import { type ComponentClass, componentFactory } from '@/framework';
import { initializeCustomValidators } from '@/utils';
import { standIn } from '@/utils/for-tests';
import type { AuthBasePage } from './pages/auth-base/auth-base';

vi.spyOn(console, 'warn').mockReturnValue();
vi.spyOn(console, 'log').mockReturnValue();
initializeCustomValidators();
/**
 * A static import would be evaluated before the lines above; this way the validators are
 * registered when the pages load.
 */
const { Pages } = await import('@/app/pages');

/**
 * The answers are successes by default. A test that needs another one overrides a single call.
 */
const service = {
  getUserInviteData: vi.fn(async (): Promise<object> => ({ data: { id: 3, email: 'b@x.test' } })),
  createUser: vi.fn(async (_: object) => ({})),
  updateUserPassword: vi.fn(async () => ({})),
  getRecoveryPhoneNumber: vi.fn(async () => ({})),
};
const analytics = { event: vi.fn() };
const pushToast = vi.fn((_: object) => () => undefined);
/**
 * Hands a new account on to createUser, so a refusal by the service also rejects here, as the page
 * expects of a session that can't be opened.
 */
const openSession = vi.fn(({ newAccount: user }: { newAccount: object }) => service.createUser({ user }));

let shown: Awaited<ReturnType<typeof showInApplication>>;
let page: AuthBasePage;

beforeEach(async () => {
  // Clears the recorded calls but keeps the implementations, on which the following tests rely.
  vi.clearAllMocks();
  shown = await showInApplication();
  const getAPI = () => ({ rarezeAPI: service, analyticsAPI: analytics });
  Object.assign(shown.app, { getAPI, pushToast, openSession });
  await shown.store.multiDispatchUpdate({
    data: { practices: [{ id: 12, handle: 'north' }], session: { currentPracticeID: 12 } },
  });
});
afterEach(() => shown.close());

/**
 * Shows a form with one required field for each key. An empty record gives a form without fields,
 * for tests of methods that read none.
 */
async function open(values: Record<string, string>) {
  const Page = componentFactory(
    'TestPage',
    ({ Parent }) =>
      class TestPage extends Parent {
        override render() {
          // The reference has to be named 'form': the page looks its form up under that name and
          // skips its checks without it.
          return (
            <Form ref={this.setReference.bind(this, 'form')}>
              {Object.entries(values).map(([field, value]) => (
                <TextField key={field} field={field} testID={field} value={value} validate="required" />
              ))}
            </Form>
          );
        }
      },
    { parent: Pages['AuthBasePage'] as ComponentClass, componentFactoryHook: (Class) => Class },
  );
  const keep = (made: unknown) => {
    // React also calls a ref with null when it unmounts; the last instance is to stay usable.
    if (made) page = made as AuthBasePage;
  };
  await shown.show(<Page ref={keep} />);
  await pass();
}

const passwords = { password: 'Secret-1', password_confirmation: 'Secret-1' };

it.each([
  [
    'somebody new',
    {},
    { role: 'patient', email: 'a@x.test', invited_by_id: 12, invited_by_type: 'Practice' },
  ],
  [
    'an invited person',
    { invitationToken: 'invited', email: 'b@x.test' },
    { id: 3, invitation_token: 'invited' },
  ],
  [
    'somebody whose invitation names no address',
    { invitationToken: 'invited' },
    { invitation_token: 'invited' },
  ],
])('registers %s, not whoever is signed in, and tells nobody the password', async (_, link, expected) => {
  const store = shown.store;
  await store.dispatch(store.actions.updateUIIntentParams(link));
  // Person 5 is signed in, and this id must not turn up in the registration that is sent.
  await store.multiDispatchUpdate({
    data: { users: [{ id: 5, email: 'p@x.test' }], session: { masterUserID: 5, currentUserID: 5 } },
  });
  await open({ email: 'a@x.test', ...passwords });
  await act(() => page.register());
  const [{ user }] = service.createUser.mock.calls[0] as [{ user: object }];
  // The zone depends on the machine and is taken out. An id that is undefined passes toEqual, as
  // for the invitation without an address.
  const { timezone: _zone, ...sent } = user as { timezone?: string };
  expect(sent).toEqual({ ...passwords, ...expected, rareze_tos: 'true', practice_tos: 'true', tags: null });
  // Searched as one text, so that a password is found at whatever depth it lies.
  const told = JSON.stringify([analytics.event.mock.calls, store.getState(), store.recordedActions]);
  // Shows that the event was recorded at all; otherwise the next line would pass on nothing.
  expect(told).toContain('patient_registered');
  expect(told).not.toMatch(/Secret-1/);
  // The quotes make this match the token as a whole value and not the names invited_by_id and
  // invited_by_type.
  expect(JSON.stringify(analytics.event.mock.calls)).not.toContain('"invited"');
});

it('keeps a refusal that comes right after a field was left', async () => {
  await open({ email: 'a@gmail.com', ...passwords });
  page.showToastError = page.showErrorLine;
  service.createUser.mockRejectedValueOnce(new Error('Taken'));
  // Starts the check that falls due after 250 ms. The wait of 300 below lets it run, and as the
  // values equal those sent, it must leave the refusal in place.
  page.onValidateRegistrationForm();
  await act(() => page.register());
  page.onRegistrationConfirmPasswordValueChange(passwords.password_confirmation);
  await pass(300);
  expect(page.state.errorMessage).toBe('Taken');
});

// With an empty address the check stays silent while the focus is nowhere or in the address
// itself. Focus in the password means that the address was passed over, so the person is told.
it.each<[string, focussed: string | undefined, isTold: boolean]>([
  ['', undefined, false],
  ['', 'email', false],
  ['', 'password', true],
  ['a@x.test', undefined, true],
])(
  'tells what is wrong once a field was left, with the address "%s" and the focus in %s: %s',
  async (email, focussed, isTold) => {
    await open({ email, password: '' });
    page.onValidateRegistrationForm();
    // For undefined the selector finds no field, and the focus stays where it is.
    await act(async () => document.querySelector<HTMLElement>(`[data-testid="${focussed}"]`)?.focus());
    await pass(300);
    expect(pushToast).toHaveBeenCalledTimes(isTold ? 1 : 0);
  },
);

it('signs in with what was typed only after a lost answer, and once for an address, which may be a stranger’s', async () => {
  await open({ email: 'a@x.test', ...passwords });
  const fail = (text: string, status: number) => new APIError(text, standIn({ response: { status } }));
  const [lost, taken, wrong] = [fail('Lost', 504), fail('Taken', 422), fail('Wrong password', 401)];
  // Five failures serve four presses. The first press uses up Lost and, for the sign-in that
  // follows, Wrong password, but shows Lost. The second is refused, so no sign-in follows. The
  // third is lost again, but the address was tried already. The fourth is refused. That makes four
  // registrations and one sign-in.
  for (const failure of [lost, wrong, taken, lost, taken]) openSession.mockRejectedValueOnce(failure);
  for (const message of ['Lost', 'Taken', 'Lost', 'Taken']) {
    await act(() => page.register());
    expect(pushToast).toHaveBeenLastCalledWith(expect.objectContaining({ message }));
  }
  expect(openSession).toHaveBeenCalledTimes(5);
});

it.each([
  ['somebody', {}],
  [
    'an invited person, whose record has gone with whoever was signed in here,',
    { invitationToken: 'invited' },
  ],
])('lets %s in who was registered, though the answer was empty', async (_, link) => {
  await shown.store.dispatch(shown.store.actions.updateUIIntentParams(link));
  await open({ email: 'a@x.test', ...passwords });
  const empty = new APIError('Invalid response', standIn({ response: { status: 200 } }));
  empty.wasTaken = true;
  openSession.mockRejectedValueOnce(empty);
  await act(() => page.register());
  // The registration of an invited person holds no address, so the sign-in has to take it from the
  // form as it was sent.
  expect(openSession.mock.lastCall?.[0]).toEqual({ email: 'a@x.test', password: 'Secret-1' });
});

it('keeps the refusal of a new password, too', async () => {
  await open(passwords);
  service.updateUserPassword.mockRejectedValueOnce(new Error('Too short'));
  page.showToastError = page.showErrorLine;
  page.onValidateRegistrationForm();
  // Unlike register(), this method passes the failure on to its caller, so the test has to expect
  // the rejection.
  await expect(act(() => page.updatePassword())).rejects.toThrow('Too short');
  // This form has no address field: sent and present address are both undefined and count as
  // equal, so the delayed check ends without touching the message.
  await pass(300);
  expect(page.state.errorMessage).toBe('Too short');
});

it('sends nothing while the two passwords differ', async () => {
  // Each field is filled, so the required checks pass and only the comparison of the two passwords
  // can stop the sending.
  await open({ email: 'a@x.test', ...passwords, password_confirmation: 'Secret-2' });
  await act(() => page.register());
  expect(service.createUser).not.toHaveBeenCalled();
  expect(pushToast).toHaveBeenCalledWith(expect.objectContaining({ type: 'error' }));
});

// A known domain removes the earlier message, which null stands for. An address without a domain
// leaves it as it was, hence 'before'.
it.each([
  ['somebody@gmail.com', null],
  ['somebody@Gmial.com', 'Did you mean @gmail.com?'],
  ['somebody@a-practice.example', 'Was @a-practice.example intentional?'],
  ['somebody@', 'before'],
])('says of %s: %s', async (email, advice) => {
  await open({});
  await act(async () => {
    page.setState({ errorMessage: 'before' });
    page.validateEmailDomain(email);
  });
  expect(page.state.errorMessage).toBe(advice);
});

// Without a number on record the ending falls back to four zeros.
it.each([
  ['xxx-xxx-0142', '0142'],
  [null, '0000'],
])('a code for the telephone %s goes to the number ending in %s', async (sms, end) => {
  await open({});
  service.getRecoveryPhoneNumber.mockResolvedValueOnce({ data: [{ auth: { sms } }] });
  await act(() => page.getRecoveryPhoneNumber('a@x.test'));
  expect(page.getSMSLastFour()).toBe(end);
});
