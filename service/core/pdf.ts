/**
 * Builds a PDF by hand as one string: the text is wrapped and cut into pages, the pages become
 * numbered objects, and a table of the objects' offsets closes the file. Lengths and offsets are
 * counted in characters, so each character must end up as one byte; that is why text passes
 * through safe first.
 */
const LINE_HEIGHT = 16;
const LINES_ON_A_PAGE = 44;
const LETTERS_IN_A_LINE = 90;

/** A plain document of one typeface: a title and lines, on as many pages as they need. */
export function writePDF(title: string, lines: readonly string[]): Uint8Array<ArrayBuffer> {
  const width = LETTERS_IN_A_LINE;
  // Breaks fall after whitespace where they can; a longer run is cut at 90, and an empty line,
  // which matches nothing, stays as ''.
  const wrapped = lines
    .flatMap((line) => line.split('\n'))
    .flatMap((line) => line.match(new RegExp(`.{1,${width}}(\\s|$)|.{${width}}`, 'g')) ?? ['']);
  const pages: string[][] = [];
  // The test for 0 gives a document without lines its one page.
  for (let start = 0; start === 0 || start < wrapped.length; start += LINES_ON_A_PAGE) {
    pages.push(wrapped.slice(start, start + LINES_ON_A_PAGE));
  }

  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${pages.length} /Kids [${pages.map((_, index) => `${4 + index * 2} 0 R`).join(' ')}] >>`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica /Encoding /WinAnsiEncoding >>',
  ];
  // Three objects come before the pages, so the second page (index 1) is object 6 and its content
  // 7.
  pages.forEach((page, index) => {
    const heading = index === 0 ? `/F1 16 Tf (${safe(title)}) Tj 0 -30 Td ` : '';
    const body = page.map((line) => `(${safe(line)}) Tj 0 -${LINE_HEIGHT} Td`).join(' ');
    const content = `BT 50 760 Td ${heading}/F1 11 Tf ${body} ET`;
    objects.push(
      `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 612 792] /Resources << /Font << /F1 3 0 R >> >> /Contents ${5 + index * 2} 0 R >>`,
      `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
    );
  });

  let file = '%PDF-1.4\n';
  const offsets = objects.map((object, index) => {
    const offset = file.length;
    file += `${index + 1} 0 obj\n${object}\nendobj\n`;
    return offset;
  });
  const table = offsets.map((offset) => `${String(offset).padStart(10, '0')} 00000 n \n`).join('');
  const size = objects.length + 1;
  file += `xref\n0 ${size}\n0000000000 65535 f \n${table}trailer\n<< /Size ${size} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF\n`;
  return new Uint8Array(Buffer.from(file, 'latin1'));
}

/** In the order in which the file's encoding has them, from 0x91 on. Phones type them by themselves. */
const TYPED_SIGNS = '‘’“”•–—';

/** Letters that the typeface lacks become question marks. */
const safe = (line: string) =>
  line
    .replace(/\s/g, ' ')
    .replace(/[^\u0020-\u00ff]/gu, (sign) => {
      const place = TYPED_SIGNS.indexOf(sign);
      return place < 0 ? '?' : String.fromCharCode(0x91 + place);
    })
    .replace(/[\\()]/g, '\\$&');
