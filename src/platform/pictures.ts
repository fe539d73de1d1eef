import { saveFile } from './files';
import { testDevice } from './test-device';
import { getWindow } from './window';

export interface Picture {
  /** Good for showing and uploading until the saved files are removed. */
  uri: string;
  type: string;
  fileName: string;
  fileSize: number;
  width: number;
  height: number;
  /** The file as base64. */
  data: string;
  file: File;
}

/** Exactly one of: a picture, "didCancel", or an error's text, with the file that this device can't show. */
export type PickedPicture =
  | (Picture & { didCancel?: undefined; error?: undefined })
  | { didCancel: true; error?: undefined; file?: undefined }
  | { didCancel?: undefined; error: string; file?: File };

export interface PicturePicker {
  launchCamera(): Promise<PickedPicture>;
  launchImageLibrary(): Promise<PickedPicture>;
}

export const picturePicker: PicturePicker = {
  launchCamera: () => pick('environment'),
  launchImageLibrary: () => pick(),
};

async function pick(capture?: string): Promise<PickedPicture> {
  const held = testDevice.pictures.shift();
  if (held) return held;
  const page = getWindow();
  if (!page) return { error: 'This device has no pictures.' };
  // After a question that took seconds to answer the browser shows nothing and never says so. A second press helps.
  if (page.navigator.userActivation?.isActive === false) return { didCancel: true };
  const file = await chooseFile(page.document, capture);
  if (!file) return { didCancel: true };
  try {
    return await readPicture(file);
  } catch {
    return { error: `${file.name} is not a picture that can be read.`, file };
  }
}

function chooseFile(document: Document, capture?: string): Promise<File | undefined> {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = 'image/*';
  if (capture) input.setAttribute('capture', capture);
  return new Promise((resolve) => {
    const finish = () => {
      input.remove();
      resolve(input.files?.[0]);
    };
    input.addEventListener('change', finish);
    input.addEventListener('cancel', finish);
    // Some engines drop an input that is in no document before it answers.
    input.hidden = true;
    document.body.append(input);
    input.click();
  });
}

async function readPicture(file: File): Promise<Picture> {
  const { width, height } = await createImageBitmap(file);
  return {
    uri: saveFile(file, { fileName: file.name, contentType: file.type }).path,
    type: file.type,
    fileName: file.name,
    fileSize: file.size,
    width,
    height,
    data: await toBase64(file),
    file,
  };
}

function toBase64(file: Blob): Promise<string> {
  const reader = new FileReader();
  return new Promise((resolve, reject) => {
    reader.onload = () => resolve(String(reader.result).replace(/^[^,]*,/, ''));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(file);
  });
}
