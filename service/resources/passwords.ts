/*
 * Lets people replace a forgotten password, change a known one or unlock their account. A
 * forgotten password is replaced through an emailed link whose token is stored with an expiry
 * time. Unlocking uses a code that is sent to the email address or phone, stored under the user's
 * id and then compared. A signed-in user changes the password by giving the current one, and both
 * ways of setting a password use newPassword.
 */
import { OK, type OpenCall, open, type Routes } from '../core/calls';
import { secret } from '../core/codes';
import { record, required, text } from '../core/input';
import { both } from '../core/language';
import { invalid, Refusal } from '../core/refusals';
import { reachable, send, sendCode } from '../outbox';
import { hasEmail } from '../people';
import type { Account, User } from '../records';
import { checkPassword } from './sessions';

/**
 * One hour, in milliseconds.
 */
const LINK_LIFETIME = 60 * 60_000;

/**
 * Both parts are undefined when nobody has the address, so callers have to check before using
 * either.
 */
function accountOf({ world }: OpenCall, email: unknown): { user?: User; account?: Account } {
  const user = world.users.find((one) => hasEmail(one, text(email)));
  return { user, account: user && world.accounts.get(user.id) };
}

/** The new password, typed twice alike. */
export function newPassword(data: Record<string, unknown>): string {
  // A value that is not a string counts as empty and so fails the check of the length.
  const password = typeof data['password'] === 'string' ? data['password'] : '';
  if (password.length < 8) throw invalid('The password needs at least 8 characters.');
  if (password !== data['password_confirmation']) throw invalid('The passwords are not the same.');
  return password;
}

/**
 * Clears the count of failures along with the lock, so that earlier failures do not carry over.
 */
function unlock(account: Account): void {
  account.locked = false;
  account.failures = 0;
}

export const passwordRoutes: Routes = {
  // The answer doesn't tell whether the address is known.
  'POST root /users/password.json': open((call) => {
    const { user, account } = accountOf(call, record(call.data['user'])['email']);
    if (user && account) {
      const token = secret();
      call.world.own('password_links').add({ token, user_id: user.id, expires: Date.now() + LINK_LIFETIME });
      const link = reachable(call, `/r?command=reset_password&resetPasswordToken=${token}`);
      send(
        call.world,
        'email',
        user.email,
        both('Choose a new password.', 'Elija una contraseña nueva.'),
        link,
      );
    }
    return OK;
  }),
  'PATCH root /users/password.json': open(({ world, data }) => {
    const sent = record(data['user']);
    const links = world.own('password_links');
    // The expiry is part of the search, so an expired link and an unknown token get the same
    // refusal.
    const link = links.find(
      ({ token, expires }) => token === sent['reset_password_token'] && Number(expires) > Date.now(),
    );
    if (!link)
      throw new Refusal(
        422,
        both(
          'This link has expired. Please ask for a new one.',
          'Este enlace ha caducado. Solicite uno nuevo.',
        ),
      );
    const account = world.accounts.get(link['user_id'])!;
    // Throws when the new password is refused. As this comes before the link is removed, the
    // person can try again with the same link.
    account.password = newPassword(sent);
    unlock(account);
    links.remove(link.id);
    return OK;
  }),
  'PUT v2 /current_user/:userID/update_password': (call) => {
    // The result is not used, so only an exception from checkPassword can stop the change. It
    // therefore has to come before the new password is stored.
    checkPassword(call, call.user.email, call.data['current_password'], 422);
    call.world.accounts.get(call.user.id)!.password = newPassword(call.data);
    return OK;
  },

  'GET v2 /password_reset/get_recovery_phone_number': open((call) => {
    // Shows only the last four digits: 5550101234 becomes xxx-xxx-1234. Without a number the empty
    // value is passed on with no mask around it.
    const digits = text(accountOf(call, call.data['email']).user?.['phone_cell']);
    return { success: true, data: [{ auth: { sms: digits && `xxx-xxx-${digits.slice(-4)}` } }] };
  }),
  'POST v2 /password_reset/authenticate': open((call) => {
    const { email, type } = required(call.data, 'email', 'type');
    const { user } = accountOf(call, email);
    if (user) {
      // The type email sends the code to the address that was given. Any other type sends it to
      // the user's cell phone.
      const code = sendCode(call.world, type, type === 'email' ? email : text(user['phone_cell']));
      call.world.own('unlock_codes').add({ id: user.id, code });
    }
    return OK;
  }),
  'POST v2 /password_reset/token/authenticate': open((call) => {
    const { email, token } = required(call.data, 'email', 'token');
    const { user, account } = accountOf(call, email);
    const codes = call.world.own('unlock_codes');
    // An unknown address, a user without an account and a wrong code all lead to the same refusal.
    if (!user || !account || codes.get(user.id)?.['code'] !== token) {
      throw new Refusal(422, both('This code is wrong.', 'Este código es incorrecto.'));
    }
    // Each code serves once. The account is then unlocked, but the password stays the same and no
    // session is started.
    codes.remove(user.id);
    unlock(account);
    return OK;
  }),
};
