/*
 * Shows the avatar in a test application and checks what it draws, who gets a press, and how a new
 * or removed picture behaves while the service has not answered yet. Each test starts with a fresh
 * application in `shown`, and `show` leaves the mounted component in `avatar`, so that methods can
 * be called on it directly. Calls to the service are held open by a promise that the test settles
 * itself, which makes the moment before the answer visible.
 */
import { act } from 'react';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { MediaLibraryModalProps } from '@/app/kit';
import { pass, press, showInApplication } from '@/app/kit/for-tests';
import type { User } from '@/store';
import { standIn } from '@/utils/for-tests';
import { UserAvatar, type UserAvatarProps } from './user-avatar';

/**
 * Counts as no picture of one's own: the initials are expected in its place unless `defaultAvatar`
 * is set.
 */
const STOCK = 'https://example.test/static/apps/img/empty-portrait.png';
/**
 * The names are in lower case, so that the expected `AK` also proves the capitals.
 */
const ADA: User = { id: 7, email: 'ada@example.test', role: 'patient', first_name: 'ada', last_name: 'king' };
/**
 * Has no names, as a telephone attendee with both would be drawn like anybody else.
 */
const CALLER: User = { id: 8, email: 'visit_attendee_8@example.test', role: 'attendee' };
/**
 * The same address in every rendition, so that a test need not care which one the size picks.
 */
const pictures = (url: string | null) => ({ large_url: url, medium_url: url, thumb_url: url, tiny_url: url });

let shown: Awaited<ReturnType<typeof showInApplication>>;
let avatar: UserAvatar;
const show = (props: UserAvatarProps) =>
  shown.show(
    <UserAvatar
      {...props}
      testID="avatar"
      ref={(component: UserAvatar | null) => {
        // React also calls the ref with null when the component goes; the last one mounted is
        // kept.
        if (component) avatar = component;
      }}
    />,
  );
const getAvatar = () => shown.page.querySelector('[data-testid=avatar]')!;
/**
 * Undefined in place of null, so that a row of the table that names no picture also checks that
 * there is none.
 */
const getPicture = () => getAvatar().querySelector('img')?.getAttribute('src') ?? undefined;
/**
 * The person as the store has them, whatever the avatar was given; 7 is the id of `ADA`.
 */
const getStored = () => shown.app.getStore()!.getState().data.users[7]?.data;

beforeEach(async () => {
  shown = await showInApplication();
  Object.assign(shown.app, { pushToast: vi.fn() });
});
afterEach(async () => {
  // The application is taken down first, while its mocks are still in place.
  await shown.close();
  vi.restoreAllMocks();
});

describe('what it shows', () => {
  const url = 'https://example.test/ada.png';
  // A row gives the name, the props and what is expected. Without `text` the text isn't checked,
  // but without `picture` there must be no picture, and without `ring` no ring.
  it.each<[string, UserAvatarProps, { text?: string; picture?: string | RegExp; ring?: boolean }]>([
    ['initials in capitals', { user: ADA }, { text: 'AK' }],
    ['a glyph without a last name', { user: { ...ADA, last_name: null } }, { text: '' }],
    ['the picture', { user: { ...ADA, thumb_url: url } }, { picture: url }],
    [
      'the small picture in a small avatar',
      { user: { ...ADA, thumb_url: url }, size: 'small' },
      { text: 'AK' },
    ],
    ['initials for the stock portrait', { user: { ...ADA, thumb_url: STOCK } }, { text: 'AK' }],
    [
      'the stock portrait when asked for',
      { user: { ...ADA, thumb_url: STOCK }, defaultAvatar: true },
      { picture: STOCK },
    ],
    ['the common picture when asked for', { user: ADA, defaultAvatar: true }, { picture: /^data:image/ }],
    ['a spinner before all else', { user: { ...ADA, thumb_url: url }, waiting: true }, { text: '' }],
    [
      'a ring for presence',
      { user: ADA, displayOnlineIndicator: true, visitID: 1 },
      { text: 'AK', ring: true },
    ],
    ['no ring for those on the telephone', { user: CALLER, hasBorder: true }, { text: '' }],
  ])('%s', async (_, props, { text, picture, ring = false }) => {
    await show(props);
    // Glyphs are characters of a private area.
    if (text !== undefined) expect(getAvatar().textContent!.replace(/[\uE000-\uF8FF]/g, '')).toBe(text);
    if (picture instanceof RegExp) expect(getPicture()).toMatch(picture);
    else expect(getPicture()).toBe(picture);
    // Called with no shadow, which would bring a ring of its own.
    expect(avatar.renderBorder({}) !== null).toBe(ring);
  });

  it('falls back to the initials when the picture does not load', async () => {
    await show({ user: { ...ADA, thumb_url: 'blob:gone' } });
    // An error event doesn't bubble, so it has to be sent to the image itself.
    await act(async () => getAvatar().querySelector('img')!.dispatchEvent(new Event('error')));
    expect(getAvatar().textContent).toBe('AK');
  });

  it("takes one person's picture away before that of the next has loaded", async () => {
    await show({ user: { ...ADA, thumb_url: url } });
    const former = getAvatar().querySelector('img')!;
    await show({ user: { ...ADA, id: 8, thumb_url: 'https://example.test/ben.png' } });
    // The old element must be gone from the page: with a mere change of its address, the former
    // face could stay until the new one has loaded.
    expect([former.isConnected, getPicture()]).toEqual([false, 'https://example.test/ben.png']);
  });
});

describe('a press', () => {
  it('belongs to the row around it, unless it means something to the avatar', async () => {
    const onRowPress = vi.fn();
    const onPress = vi.fn();
    const inRow = (props: UserAvatarProps) =>
      shown.show(
        <div onClick={onRowPress}>
          <UserAvatar user={{ ...ADA, thumb_url: 'x:1' }} testID="avatar" {...props} />
        </div>,
      );
    // Neither an avatar without a callback nor a disabled one takes the press, so the row counts
    // both and `onPress` none.
    await inRow({});
    await press(getAvatar());
    await inRow({ onPress, disabled: true });
    await press(getAvatar());
    expect([onRowPress.mock.calls.length, onPress.mock.calls.length]).toEqual([2, 0]);
    await inRow({ onPress });
    await press(getAvatar());
    // The avatar has the medium size by default and hands over the thumb rendition. The row's
    // count stays at 2 from here on.
    expect(onPress).toHaveBeenCalledWith(expect.anything(), 'x:1');
    const onIconPress = vi.fn();
    const badges: (HTMLElement | null)[] = [];
    await inRow({ onPress, onIconPress, icon: 'fas-fa-users', iconRef: (badge) => badges.push(badge) });
    // The ref may also have been given null, so the first real element is taken.
    const badge = badges.find(Boolean)!;
    // The test id is on the pressable circle, and a badge with a press of its own has to lie
    // outside it.
    expect(getAvatar().contains(badge)).toBe(false);
    await press(badge);
    expect(onIconPress).toHaveBeenCalledTimes(1);
    expect([onRowPress.mock.calls.length, onPress.mock.calls.length]).toEqual([2, 1]);
  });
});

describe('another picture', () => {
  const picked = { uri: 'blob:new', type: 'image/png', fileName: 'me.png' };

  /** Has the service answer when the test lets it. */
  function holdService(route: 'uploadUserAvatar' | 'removeUserAvatar') {
    // Assigned at once, since a promise runs its executor synchronously; the `!` tells the
    // compiler so.
    let settle!: { resolve(): void; reject(error: Error): void };
    const answer = new Promise<void>((resolve, reject) => {
      settle = { resolve, reject };
    });
    const call = vi.fn((_: unknown) => answer);
    // Replaces the service for later calls only. A call already under way keeps its own promise,
    // so two uploads can be settled in any order.
    shown.app.getAPI = () => standIn({ rarezeAPI: { [route]: call } });
    return { call, ...settle };
  }

  it.each([
    [true, 'blob:new'],
    [false, 'x:old'],
  ])('is seen at once, and stays only if the service takes it (%s)', async (isTaken, final) => {
    const service = holdService('uploadUserAvatar');
    await show({ user: { ...ADA, ...pictures('x:old') } });
    // The promise is not awaited, because it doesn't settle before the service answers and the
    // test would hang here.
    await act(async () => void avatar.addProfilePicture(picked));
    await pass();
    expect(getPicture()).toBe('blob:new');
    if (isTaken) service.resolve();
    else service.reject(new Error('Offline'));
    await pass();
    expect(getPicture()).toBe(final);
    expect(service.call).toHaveBeenCalledWith({ user: expect.objectContaining({ id: 7 }), data: picked });
    // All four renditions change together, both when the new picture is set and when the old ones
    // return.
    expect(getStored()).toMatchObject(pictures(final));
  });

  it('is kept when an earlier one fails after it', async () => {
    const first = holdService('uploadUserAvatar');
    await show({ user: ADA });
    await act(async () => void avatar.addProfilePicture(picked));
    // The second upload meets a service that has already agreed, while the first is still waiting.
    holdService('uploadUserAvatar').resolve();
    await act(async () => void avatar.addProfilePicture({ uri: 'blob:newer' }));
    // Undoing the first upload now would bring back the state before both, and lose the newer
    // picture.
    first.reject(new Error('Offline'));
    await pass();
    expect(getPicture()).toBe('blob:newer');
  });

  it('goes to the person for whom it was chosen, whoever is shown by then', async () => {
    const service = holdService('uploadUserAvatar');
    await show({ user: ADA, allowUpload: true });
    await press(getAvatar());
    // The modal was opened for person 7 and is still open when the same avatar turns to person 9.
    await show({ user: { ...ADA, id: 9, first_name: 'Ben' }, allowUpload: true });
    const [modal] = shown.app.getModals();
    await act(async () => (modal!.props as MediaLibraryModalProps).onMediaSelected!({ data: picked }));
    expect(service.call).toHaveBeenCalledWith(
      expect.objectContaining({ user: expect.objectContaining({ id: 7 }) }),
    );
  });

  it('comes back when it could not be removed', async () => {
    const service = holdService('removeUserAvatar');
    await show({ user: { ...ADA, ...pictures('x:old') } });
    await act(async () => avatar.removeProfilePicture());
    await pass();
    // Removal asks for confirmation first; the picture goes only after this press.
    await press('Yes');
    expect(getPicture()).toBeUndefined();
    service.reject(new Error('Offline'));
    await pass();
    expect(getPicture()).toBe('x:old');
  });
});
