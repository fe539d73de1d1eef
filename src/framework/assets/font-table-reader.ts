/*
 * Finds the tables of a TrueType file given in base64 and can overwrite a font name inside it
 * without changing its size. The constructor decodes the file and reads its directory, replaceName
 * works from the entry found there, and getData encodes the changed bytes again. All reading and
 * writing goes through one shared position that each read moves on, so the order of calls decides
 * what is read.
 */
import { decodeBase64, encodeBase64 } from '@/utils';

interface Table {
  checksum: number;
  offset: number;
  length: number;
}

/** Reads and writes in the bytes of a TrueType file; all its numbers are big-endian. */
export class FontTableReader {
  readonly tables: Record<string, Table> = {};
  private readonly bytes: Uint8Array;
  private readonly view: DataView;
  private position = 0;

  constructor(data: string) {
    this.bytes = decodeBase64(data);
    // Looks at the same memory as the byte array, so text written there is seen here. The offset
    // and length matter when that array is only part of a larger buffer.
    this.view = new DataView(this.bytes.buffer, this.bytes.byteOffset, this.bytes.byteLength);
    this.position = 4;
    const count = this.getUint16();
    // Skips three search fields of two bytes each; the directory starts at byte 12.
    this.position += 6;
    for (let index = 0; index < count; index++) {
      const tag = this.getString(4);
      // The fields are read in the order they are written here, which must stay that of the file.
      this.tables[tag] = { checksum: this.getUint32(), offset: this.getUint32(), length: this.getUint32() };
    }
  }

  getUint16() {
    this.position += 2;
    return this.view.getUint16(this.position - 2);
  }

  getUint32() {
    this.position += 4;
    return this.view.getUint32(this.position - 4);
  }

  getString(count: number) {
    const start = this.position;
    this.position += count;
    return String.fromCharCode(...this.bytes.subarray(start, this.position));
  }

  /**
   * Overwrites in place and keeps only the low byte of each character, so it suits one-byte text.
   */
  setString(position: number, text: string) {
    this.position = position;
    for (const char of text) this.bytes[this.position++] = char.charCodeAt(0);
  }

  setPosition(position: number) {
    this.position = position;
  }

  getData() {
    return encodeBase64(this.bytes);
  }

  /** Only names of one byte a character can match; checksums stay as they are, no browser minds. */
  replaceName(oldName: string, newName: string) {
    const table = this.tables['name'];
    if (!table) return;
    // A longer name would run into the text after it, and the lengths stored in the records are
    // not rewritten.
    if (oldName.length !== newName.length) {
      console.error('The old/new font name lengths must be equal');
      return;
    }
    this.position = table.offset + 2;
    const count = this.getUint16();
    const records = table.offset + 6;
    // Takes the texts to begin right after the records of 12 bytes: with two records, 6 + 24 = 30
    // bytes into the table.
    const storage = records + count * 12;
    for (let index = 0; index < count; index++) {
      // Within a record, the length stands at byte 8 and the place in the storage at byte 10.
      this.position = records + index * 12 + 8;
      const length = this.getUint16();
      const place = storage + this.getUint16();
      this.position = place;
      if (length === oldName.length && this.getString(length) === oldName) this.setString(place, newName);
    }
  }
}
