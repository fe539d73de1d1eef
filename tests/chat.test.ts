// Patient and provider write to each other and exchange files.
import type { Route } from 'playwright-core';
import { expect, test } from 'vitest';
import { createResolvable } from '@/utils';
import { arrive, beginWaiting, signIn, takeCall } from './call-people';
import { runFreshApplication } from './fixture';
import { type Person, type PickedFile, VIEWS, type View } from './person';
import { enter, loadVisit, moveVisit } from './shortcuts';

/** Longer than any test: the connection stays away until it is given back. */
const FOR_GOOD = { milliseconds: 600_000 };
const PIXEL =
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8BQDwAEhQGAhKmMIQAAAABJRU5ErkJggg==';
const PHOTO = { name: 'rash.png', mimeType: 'image/png', buffer: Buffer.from(PIXEL, 'base64') };
const pdf = (name: string) => ({ name, mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') });

const application = await runFreshApplication();

const field = (person: Person) => person.control('chatInputField');

/** The patient on that device, and the provider at a desk. */
const signInBoth = (device: View) =>
  Promise.all([signIn(application, 'patient', device), signIn(application, 'provider', 'desktop')]);

async function say(person: Person, text: string) {
  await person.page.locator('[data-testid=sendChatMessage]:not([aria-disabled=true])').waitFor();
  await field(person).fill(text);
  await field(person).press('Enter');
  await person.page.getByTestId('chatMessageRight').getByText(text).waitFor();
}

const upload = (person: Person, file: PickedFile) => person.upload('uploadAttachment', file);

const expectFiles = (person: Person, names: string[]) =>
  expect
    .poll(async () =>
      (await person.page.getByTestId('attachment').allInnerTexts()).map((text) =>
        text.split('\n').find((line) => line.includes('.')),
      ),
    )
    .toEqual(names);

test('a phone and a desk chat before and during the call', async () => {
  const [phone, desk] = await signInBoth('phone');
  const visitID = await arrive(phone);
  await phone.press('chatTab');
  // The sending fails once the next words have been typed.
  const typeOnAndFail = async (route: Route) => {
    await field(phone).pressSequentially('<b>early</b>');
    await route.fulfill({ status: 500 });
  };
  await phone.page.route('**/chat_messages*', typeOnAndFail, { times: 1 });
  await field(phone).fill('I am here');
  await phone.press('sendChatMessage');
  await phone.sees('Chat message failed. Please try again.');
  await expect.poll(() => field(phone).inputValue()).toBe('I am here <b>early</b>');
  await say(phone, 'I am here <b>early</b>');
  await phone.page.getByText('Chat message failed.').waitFor({ state: 'detached' });

  // The message arrives, and only the answer is lost: the person isn't asked to send it again.
  const loseAnswer = async (route: Route) => {
    await application.control('faults', {
      path: '/chat_messages',
      method: 'POST',
      isCarriedOut: true,
      times: 1,
    });
    const response = await route.fetch({ url: route.request().url().replace('patient.', '') });
    await phone.sees(phone.all('chatMessageRight').getByText('Hello?'));
    await route.fulfill({ response });
  };
  await phone.page.route('**/chat_messages*', loseAnswer, { times: 1 });
  await say(phone, 'Hello?');
  await phone.page.locator('[data-testid=sendChatMessage]:not([aria-disabled=true])').waitFor();
  expect(await field(phone).inputValue()).toBe('');

  await takeCall(desk, visitID);
  await desk.finds('chatBadge');
  await desk.press('chatSideBarTab');
  await desk.sees('I am here <b>early</b>');
  await desk.seesNoMore('chatBadge');
  const isNoticed = async () => {
    await field(desk).press('a');
    return phone.page.getByText('Dr. Amara Osei is typing...').isVisible();
  };
  await expect.poll(isNoticed).toBe(true);
  await say(desk, 'Good morning, I am with you in a moment. Please have your medicines at hand.');
  await phone.sees('Good morning');

  await phone.press('closeSelectedView');
  await phone.page.getByTestId('chatInputField').waitFor({ state: 'detached' });
  // The preview comes once the chat has slid away, and shows only what is written from then on.
  let count = 0;
  const pressPreview = async () => {
    await say(desk, `Can you hear me? ${++count}`);
    // Found and pressed in one step: it stays for only a few seconds.
    return phone.page.getByTestId('chatPreview').evaluateAll(([preview]: HTMLElement[]) => {
      preview?.click();
      return Boolean(preview);
    });
  };
  await expect.poll(pressPreview, { timeout: 180_000, interval: 1000 }).toBe(true);
  await say(phone, 'Yes');
  await desk.page.getByTestId('chatMessageLeft').getByText('Yes').waitFor();
  await phone.seesNoMore('unreadChat');
});

test.each(VIEWS)('the newest words stay in view above a notice, in the %s view', async (view) => {
  // They are in a call already.
  const provider = await enter(application, 'provider2', { device: view });
  await provider.press(view === 'phone' ? 'chatTab' : 'chatSideBarTab');
  for (let count = 1; count <= 12; count += 1) await say(provider, `Line ${count}.`);
  await provider.page.evaluate(() => void app.pushToast({ type: 'error', message: 'No connection' }));
  await provider.finds('buttonCloseToast');
  const isInView = (text: Element) => {
    const { left, bottom } = text.getBoundingClientRect();
    return text.contains(document.elementFromPoint(left + 2, bottom - 2));
  };
  await expect.poll(() => provider.page.getByText('Line 12.').evaluate(isInView)).toBe(true);
});

test.each(VIEWS)('whoever is still writing as the visit ends is told so, in the %s view', async (view) => {
  const [patient, provider] = await signInBoth(view);
  const visitID = await arrive(patient);
  await takeCall(provider, visitID);
  // Without a finger: the notice that the other has come moves what stands above it, and can come at any moment.
  await patient.control(view === 'phone' ? 'chatTab' : 'chatSideBarTab').press('Enter');
  await provider.control('chatSideBarTab').press('Enter');
  await patient.paste('chatInputField', 'I also have chest pain');
  await provider.paste('chatInputField', 'Stop taking the tablets');
  // Put away for a moment.
  if (view === 'phone') await patient.press('closeSelectedView');
  await moveVisit(provider, visitID, 'end');
  for (const person of [patient, provider]) await person.sees('It was not sent.');
});

test('two desks exchange files, and what changes during an upload is kept', async () => {
  const [own, other] = await signInBoth('desktop');
  await takeCall(other, await arrive(own));
  for (const patient of [own, other]) await patient.press('attachmentsSideBarTab');
  await upload(other, pdf('old.pdf'));
  await expectFiles(own, ['old.pdf']);
  expect(await own.page.getByLabel('Delete Attachment').count()).toBe(0);
  // Another file may have the same name.
  await upload(own, pdf('old.pdf'));
  await expectFiles(other, ['old.pdf', 'old_2.pdf']);
  // One file above the limit keeps all of its drop out.
  const dataTransfer = await own.page.evaluateHandle(() => {
    const dropped = new DataTransfer();
    const megabytes = new Array<Blob>(100).fill(new Blob([new Uint8Array(1024 * 1024)]));
    dropped.items.add(new File(['x'], 'small.txt'));
    dropped.items.add(new File([...megabytes, 'x'], 'large.zip'));
    return dropped;
  });
  await own.page.getByText('Drag and drop').dispatchEvent('drop', { dataTransfer });
  await own.sees('Attachment is too large.');

  const gate = createResolvable();
  await own.page.route('**/attachment_upload*', (route) => gate.then(() => route.continue()));
  await upload(own, PHOTO);
  // A panel that opens while the file is on its way knows of it, and so does the browser.
  await own.press('chatSideBarTab');
  await own.press('attachmentsSideBarTab');
  await upload(own, PHOTO);
  expect(await own.page.evaluate(() => dispatchEvent(new Event('beforeunload', { cancelable: true })))).toBe(
    false,
  );
  await upload(other, pdf('labs.pdf'));
  await other.page.getByLabel('Delete Attachment: old.pdf').click();
  await other.pressButton('Yes');
  await expectFiles(own, ['old_2.pdf', 'labs.pdf']);
  gate.resolve();
  const all = expect.arrayContaining(['old_2.pdf', 'labs.pdf', 'rash.png', 'rash_2.png']);
  for (const patient of [own, other]) await expectFiles(patient, all);
  await other.page.getByLabel(/Enlarge.*rash.png/).waitFor();
  expect((await own.download(own.page.getByLabel('labs.pdf'))).name).toBe('labs.pdf');

  // A picture that the browser can't show is saved like any other file.
  await upload(other, { name: 'fax.tiff', mimeType: 'image/tiff', buffer: Buffer.from('II*') });
  await own.download(own.page.getByLabel('fax.tiff', { exact: true }));

  // A sign-out right after the first message waits until it is sent, which takes two requests.
  await other.press('chatSideBarTab');
  await application.control('faults', { path: '/chat_sessions', method: 'POST', lag: 1500, times: 1 });
  await field(other).fill('Get well soon');
  await field(other).press('Enter');
  await other.page.evaluate(() => void app.logout());
  await own.press('chatSideBarTab');
  await own.sees('Get well soon');
});

test('outside the call a phone adds a photo and writes on pages of their own', async () => {
  const patient = await signIn(application, 'patient', 'phone');
  const open = (name: 'AttachmentsPage' | 'ChatPage') =>
    patient.page.evaluate(
      async (wanted) => void (await app.navigateTo({ flow: 'visitHistory', page: wanted })),
      name,
    );
  await loadVisit(patient, await beginWaiting(patient));
  await open('AttachmentsPage');
  await patient.press('uploadAttachment');
  await patient.upload(patient.text('Select from library'), PHOTO);
  await expectFiles(patient, ['rash.png']);
  // A photo that this browser can't show is attached all the same.
  await patient.press('uploadAttachment');
  const heic = { name: 'IMG_1.HEIC', mimeType: 'image/heic', buffer: Buffer.from('ftypheic') };
  await patient.upload(patient.text('Select from library'), heic);
  await patient.download(patient.page.getByLabel('IMG_1.HEIC', { exact: true }));
  // A drawing may hold scripts: it is saved, and never shown under the application's address.
  const drawing = { name: 'plan.svg', mimeType: 'image/svg+xml', buffer: Buffer.from('<svg/>') };
  await patient.page.locator('input[type=file][multiple]').setInputFiles(drawing);
  await patient.download(patient.page.getByLabel('plan.svg', { exact: true }));
  await open('ChatPage');
  await say(patient, 'I have added a photo');
  // What is written while the connection is down comes once it is back.
  await application.control('cut', FOR_GOOD);
  await patient.page.evaluate(async () => {
    const chatSessionID = app.store.selectors.getCurrentVisit(app.store.getState())!.chat_session_id!;
    for (let line = 1; line <= 30; line++)
      await app.rarezeAPI('sendChatMessage', { chatSessionID, message: `Line ${line}` });
  });
  await application.control('cut');
  // The client waits longer after each connection that was refused.
  await patient.page.getByText('Line 30').waitFor({ timeout: 0 });
  // A long chat opens at its end.
  await open('AttachmentsPage');
  await patient.page.getByTestId('chatInputField').waitFor({ state: 'detached' });
  await open('ChatPage');
  const isInSight = async () => {
    const [last, input] = [
      await patient.page.getByText('Line 30').boundingBox(),
      await field(patient).boundingBox(),
    ];
    return last!.y < input!.y && input!.y < patient.page.viewportSize()!.height;
  };
  await expect.poll(isInSight).toBe(true);
});
