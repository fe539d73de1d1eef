// Patient and provider write to each other and exchange files.
import type { Page, Route } from 'playwright-core';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { TestApplication } from './application';
import { beginWaiting, signIn } from './call-people';
import { arrive, takeCall } from './video-people';

/** For browsers that encode video on a busy machine. */
const LIMIT_MS = 240_000;
const PATIENCE = { timeout: 30_000 };
const PIXEL =
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8BQDwAEhQGAhKmMIQAAAABJRU5ErkJggg==';
const PHOTO = { name: 'rash.png', mimeType: 'image/png', buffer: Buffer.from(PIXEL, 'base64') };
const pdf = (name: string) => ({ name, mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') });

let application: TestApplication;

beforeAll(async () => {
  application = await TestApplication.start();
});
afterAll(() => application?.stop());
afterEach(async () => {
  await application.closeAll();
  await application.control('reset');
});

const press = (page: Page, testID: string) => page.getByTestId(testID).click();
const sees = (page: Page, text: string) => page.getByText(text).first().waitFor();
const field = (page: Page) => page.getByTestId('chatInputField');

/** The patient on that device, and the provider at a desk. */
const signInBoth = (device: 'phone' | 'desktop') =>
  Promise.all([signIn(application, 'patient', device), signIn(application, 'provider', 'desktop')]);

async function say(page: Page, text: string) {
  await page.locator('[data-testid=sendChatMessage]:not([aria-disabled=true])').waitFor();
  await field(page).fill(text);
  await field(page).press('Enter');
  await page.getByTestId('chatMessageRight').getByText(text).waitFor();
}

async function choose(page: Page, open: () => Promise<unknown>, file: typeof PHOTO) {
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), open()]);
  await chooser.setFiles(file);
}

const upload = (page: Page, file: typeof PHOTO) => choose(page, () => press(page, 'uploadAttachment'), file);

const expectFiles = (page: Page, names: string[]) =>
  expect
    .poll(
      async () =>
        (await page.getByTestId('attachment').allInnerTexts()).map((text) =>
          text.split('\n').find((line) => line.includes('.')),
        ),
      PATIENCE,
    )
    .toEqual(names);

test(
  'a phone and a desk chat before and during the call',
  async () => {
    const [patient, provider] = await signInBoth('phone');
    const [phone, desk] = [patient.page, provider.page];
    const visitID = await arrive(patient);
    await press(phone, 'chatTab');
    // The sending fails once the next words have been typed.
    const typeOnAndFail = async (route: Route) => {
      await field(phone).pressSequentially('<b>early</b>');
      await route.fulfill({ status: 500 });
    };
    await phone.route('**/chat_messages*', typeOnAndFail, { times: 1 });
    await field(phone).fill('I am here');
    await press(phone, 'sendChatMessage');
    await sees(phone, 'Chat message failed. Please try again.');
    await expect.poll(() => field(phone).inputValue(), PATIENCE).toBe('I am here <b>early</b>');
    await say(phone, 'I am here <b>early</b>');
    await phone.getByText('Chat message failed.').waitFor({ state: 'detached' });

    await takeCall(provider, visitID);
    await desk.getByTestId('chatBadge').waitFor();
    await press(desk, 'chatSideBarTab');
    await sees(desk, 'I am here <b>early</b>');
    await desk.getByTestId('chatBadge').waitFor({ state: 'detached' });
    const isNoticed = async () => {
      await field(desk).press('a');
      return phone.getByText('Dr. Amara Osei is typing...').isVisible();
    };
    await expect.poll(isNoticed, PATIENCE).toBe(true);
    await say(desk, 'Good morning, I am with you in a moment. Please have your medicines at hand.');
    await sees(phone, 'Good morning');

    await press(phone, 'closeSelectedView');
    await field(phone).waitFor({ state: 'detached' });
    // The preview comes once the chat has slid away, and shows only what is written from then on.
    let count = 0;
    const pressPreview = async () => {
      await say(desk, `Can you hear me? ${++count}`);
      // Found and pressed in one step: it stays for only a few seconds.
      return phone.getByTestId('chatPreview').evaluateAll(([preview]: HTMLElement[]) => {
        preview?.click();
        return Boolean(preview);
      });
    };
    await expect.poll(pressPreview, { timeout: LIMIT_MS, interval: 1000 }).toBe(true);
    await say(phone, 'Yes');
    await desk.getByTestId('chatMessageLeft').getByText('Yes').waitFor();
    await phone.getByTestId('unreadChat').waitFor({ state: 'detached' });
  },
  LIMIT_MS,
);

test(
  'two desks exchange files, and what changes during an upload is kept',
  async () => {
    const [patient, provider] = await signInBoth('desktop');
    await takeCall(provider, await arrive(patient));
    const [own, other] = [patient.page, provider.page];
    for (const page of [own, other]) await press(page, 'attachmentsSideBarTab');
    await upload(other, pdf('old.pdf'));
    await expectFiles(own, ['old.pdf']);
    expect(await own.getByLabel('Delete Attachment').count()).toBe(0);
    await upload(own, pdf('old.pdf'));
    await sees(own, 'File already uploaded');
    // One file above the limit keeps all of its drop out.
    const dataTransfer = await own.evaluateHandle(() => {
      const dropped = new DataTransfer();
      const megabytes = new Array<Blob>(100).fill(new Blob([new Uint8Array(1024 * 1024)]));
      dropped.items.add(new File(['x'], 'small.txt'));
      dropped.items.add(new File([...megabytes, 'x'], 'large.zip'));
      return dropped;
    });
    await own.getByText('Drag and drop').dispatchEvent('drop', { dataTransfer });
    await sees(own, 'Attachment is too large.');
    await own.getByText('File already uploaded').waitFor({ state: 'detached' });

    let release = () => {};
    const gate = new Promise<void>((resolve) => {
      release = resolve;
    });
    await own.route('**/attachment_upload*', (route) => gate.then(() => route.continue()));
    await upload(own, PHOTO);
    await upload(other, pdf('labs.pdf'));
    await other.getByLabel('Delete Attachment: old.pdf').click();
    await other.getByRole('button', { name: 'Yes' }).click();
    await expectFiles(own, ['labs.pdf']);
    release();
    for (const page of [own, other]) await expectFiles(page, ['labs.pdf', 'rash.png']);
    await other.getByLabel(/Enlarge.*rash.png/).waitFor();
    const [download] = await Promise.all([own.waitForEvent('download'), own.getByLabel('labs.pdf').click()]);
    expect(download.suggestedFilename()).toBe('labs.pdf');

    // A picture that the browser can't show is saved like any other file.
    await upload(other, { name: 'fax.tiff', mimeType: 'image/tiff', buffer: Buffer.from('II*') });
    const fax = own.getByLabel('fax.tiff', { exact: true });
    await Promise.all([own.waitForEvent('download'), fax.click()]);
  },
  LIMIT_MS,
);

test(
  'outside the call a phone adds a photo and writes on pages of their own',
  async () => {
    const patient = await signIn(application, 'patient', 'phone');
    const { page } = patient;
    const open = (name: 'AttachmentsPage' | 'ChatPage') =>
      page.evaluate(
        async (wanted) => void (await app.navigateTo({ flow: 'visitHistory', page: wanted })),
        name,
      );
    await page.evaluate(
      async (visitID) => {
        const answer = await app.rarezeAPI('getVisit', { visitID });
        await app.store.multiDispatchUpdate({ data: answer?.data });
        await app.loadVisitIntoSession(answer!.visit!);
      },
      await beginWaiting(patient),
    );
    await open('AttachmentsPage');
    await press(page, 'uploadAttachment');
    await choose(page, () => page.getByText('Select from library').tap(), PHOTO);
    await expectFiles(page, ['rash.png']);
    // A drawing may hold scripts: it is saved, and never shown under the application's address.
    const drawing = { name: 'plan.svg', mimeType: 'image/svg+xml', buffer: Buffer.from('<svg/>') };
    await page.locator('input[type=file][multiple]').setInputFiles(drawing);
    await Promise.all([page.waitForEvent('download'), page.getByLabel('plan.svg', { exact: true }).click()]);
    await open('ChatPage');
    await say(page, 'I have added a photo');
    // What is written while the connection is down comes once it is back.
    await application.control('cut', { milliseconds: LIMIT_MS });
    await page.evaluate(async () => {
      const chatSessionID = app.store.selectors.getCurrentVisit(app.store.getState())!.chat_session_id!;
      for (let line = 1; line <= 30; line++)
        await app.rarezeAPI('sendChatMessage', { chatSessionID, message: `Line ${line}` });
    });
    await application.control('cut');
    await page.getByText('Line 30').waitFor({ timeout: LIMIT_MS });
    // A long chat opens at its end.
    await open('AttachmentsPage');
    await field(page).waitFor({ state: 'detached' });
    await open('ChatPage');
    const isInSight = async () => {
      const [last, input] = [await page.getByText('Line 30').boundingBox(), await field(page).boundingBox()];
      return last!.y < input!.y && input!.y < page.viewportSize()!.height;
    };
    await expect.poll(isInSight, PATIENCE).toBe(true);
  },
  LIMIT_MS,
);
