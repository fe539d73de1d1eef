/**
 * Finds the extension in a file name and the MIME type that belongs to it. The table's keys are
 * lower case and have no dot, the form in which `getFilenameExtension` answers, so its result fits
 * the lookup as it is; the empty text falls through to the general binary type.
 */
const TYPES: Record<string, string> = {
  pdf: 'application/pdf',
  txt: 'text/plain',
  csv: 'text/csv',
  html: 'text/html',
  json: 'application/json',
  xml: 'application/xml',
  zip: 'application/zip',
  rtf: 'application/rtf',
  doc: 'application/msword',
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  xls: 'application/vnd.ms-excel',
  xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  ppt: 'application/vnd.ms-powerpoint',
  pptx: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
  odt: 'application/vnd.oasis.opendocument.text',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  png: 'image/png',
  gif: 'image/gif',
  webp: 'image/webp',
  heic: 'image/heic',
  bmp: 'image/bmp',
  tif: 'image/tiff',
  tiff: 'image/tiff',
  svg: 'image/svg+xml',
  mp3: 'audio/mpeg',
  m4a: 'audio/mp4',
  wav: 'audio/wav',
  ogg: 'audio/ogg',
  mp4: 'video/mp4',
  mov: 'video/quicktime',
  webm: 'video/webm',
};

/** "report.PDF" gives "pdf"; a name without one, such as "Scan 12.05.2026", gives the empty text. */
export const getFilenameExtension = (name: string) =>
  /[^/\\.][^/\\]*\.(\d*[a-z][a-z0-9]*)$/i.exec(name)?.[1]?.toLowerCase() ?? '';

/**
 * Takes the extension with or without its leading dot, in capitals or not: ".PDF" and "pdf" both
 * give "application/pdf".
 */
export const getMimeTypeFromFileExtension = (extension: string) =>
  TYPES[extension.replace(/^\./, '').toLowerCase()] ?? 'application/octet-stream';
