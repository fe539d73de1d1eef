// Pictures of people: what a browser's files and canvas make of them.
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { runFreshApplication } from './fixture';
import { Person, VIEWS } from './person';

const application = await runFreshApplication();
/**
 * Shared by the helpers below, which read it when called, so each test has to set it first.
 */
let page: Page;

/** A picture, red above and blue below. */
const drawPicture = () =>
  page.evaluate(async () => {
    const canvas = new OffscreenCanvas(400, 400);
    const context = canvas.getContext('2d')!;
    context.fillStyle = 'red';
    context.fillRect(0, 0, 400, 200);
    context.fillStyle = 'blue';
    context.fillRect(0, 200, 400, 200);
    // Plain numbers pass between the page and the test, and become a file again on either side.
    return [...new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer())];
  });

const drop = (target: string, file: { bytes: number[]; name: string; type: string }) =>
  page.getByTestId(target).evaluate((element, { bytes, name, type }) => {
    const dataTransfer = new DataTransfer();
    dataTransfer.items.add(new File([new Uint8Array(bytes)], name, { type }));
    // The events bubble, so a handler further up hears them too, and can be cancelled, as a page
    // does to accept a drop.
    for (const event of ['dragover', 'drop'])
      element.dispatchEvent(new DragEvent(event, { dataTransfer, bubbles: true, cancelable: true }));
  }, file);

/** The colours at the edges of the person's picture. */
const readPicture = () =>
  page
    .getByTestId('changeablePicture')
    .locator('img')
    .evaluate(async (image: HTMLImageElement) => {
      // Drawing before the image is decoded could leave the canvas empty, and an empty pixel would
      // count as blue.
      await image.decode();
      const canvas = new OffscreenCanvas(100, 100);
      const context = canvas.getContext('2d')!;
      // Scaled to 100 by 100, the points below are percentages of the picture, whatever its real
      // size.
      context.drawImage(image, 0, 0, 100, 100);
      const nameAt = (x: number, y: number) => {
        const [red = 0, , blue = 0] = context.getImageData(x, y, 1, 1).data;
        // The stronger channel decides, so small changes of colour from scaling or compression do
        // not matter.
        return red > blue ? 'red' : 'blue';
      };
      // On a picture that is not turned, left and right lie on the border of the two colours; on a
      // turned one, top does. Each test therefore compares only the edges that are clear for it.
      return { top: nameAt(50, 10), left: nameAt(10, 50), right: nameAt(90, 50) };
    });

test('a picture dropped on a computer is turned, cropped and shown', async () => {
  ({ page } = await Person.open(application, 'patient', { path: '?gallery', device: 'desktop' }));
  const bytes = await drawPicture();
  await drop('changeablePicture', { bytes: [1, 2, 3], name: 'letter.pdf', type: 'application/pdf' });
  expect(await page.getByRole('dialog').count()).toBe(0);

  await drop('changeablePicture', { bytes, name: 'me.png', type: 'image/png' });
  const save = page.getByTestId('mediaLibraryModalOkay');
  await page.getByTestId('button-rotatepicture').click();
  await save.click();
  // A quarter turn clockwise takes the red upper half to the right and the blue lower half to the
  // left.
  await expect.poll(readPicture).toMatchObject({ left: 'blue', right: 'red' });
});

test.each(VIEWS)('a picture is chosen from the library: %s', async (device) => {
  const person = await Person.open(application, 'patient', { path: '?gallery', device });
  ({ page } = person);
  const buffer = Buffer.from(await drawPicture());
  await person.press('changeablePicture');
  await person.upload(person.text('Select from library'), { name: 'me.png', mimeType: 'image/png', buffer });
  // Only the desktop view needs its dialog confirmed before the picture shows.
  if (device === 'desktop') await person.press('mediaLibraryModalOkay');
  await expect.poll(readPicture).toMatchObject({ top: 'red' });
});
