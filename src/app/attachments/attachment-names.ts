import { toStoredName } from '@/api';
import { getFilenameExtension } from '@/platform';
import type { Attachment } from '@/store';

/** One of a visit's files. The device that uploaded it knows a little more of it. */
export interface VisitAttachment extends Attachment {
  /** As it was called there; the vault gets a cleaned name. */
  name?: string;
  /** Where that device has the picture. */
  uri?: string;
}

const IMAGES = ['jpg', 'jpeg', 'png', 'gif', 'bmp', 'webp', 'tiff'];
const OWN_ICONS = ['avi', 'doc', 'mp3', 'mp4', 'pdf', 'txt', 'xls', 'zip', 'ppt', 'svg'];
const SHARED_ICONS = new Map(
  Object.entries({ xlsx: 'xls', csv: 'xls', docx: 'doc', pptx: 'ppt', mov: 'mp4', webm: 'mp4' }),
);
const UNNAMED = 'mobile_image';

export const getAttachmentFileName = ({ name, filename }: VisitAttachment): string => name || filename || '';

/** "image" for what shows as a picture; otherwise the ending of its icon's name. */
export function attachmentType({ filename }: VisitAttachment): string {
  const extension = getFilenameExtension(filename ?? '');
  if (IMAGES.includes(extension)) return 'image';
  return OWN_ICONS.includes(extension) ? extension : (SHARED_ICONS.get(extension) ?? 'default');
}

/**
 * The name of a file that is added, with a number where the visit has another that is stored under the same: a photo is
 * often called as the one before it. The upload adds the extension to a photo that came without a name.
 */
export function findFreeName(wanted: string | undefined, taken: readonly string[]): string {
  const stored = taken.flatMap((one) => [one, toStoredName(one)]);
  const all = new Set(stored.flatMap((one) => [one, one.replace(/\.[^.]*$/, '')]));
  const first = wanted || UNNAMED;
  let name = first;
  for (let number = 2; all.has(toStoredName(name)); number++)
    name = first.replace(/(\.[^.]*)?$/, `_${number}$1`);
  return name;
}
