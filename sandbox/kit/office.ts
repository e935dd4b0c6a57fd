import { crc32 } from 'node:zlib';
import type { Context } from 'hono';

const NS = 'http://schemas.openxmlformats.org';
const RELATIONS = `${NS}/officeDocument/2006/relationships`;
const MIME = 'application/vnd.openxmlformats-officedocument';
const XML = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>';

const relation = (type: string, target: string) =>
  `${XML}<Relationships xmlns="${NS}/package/2006/relationships"><Relationship Id="r1" Type="${RELATIONS}/${type}" Target="${target}"/></Relationships>`;

/** A ZIP archive whose files are stored as they are. */
function zip(files: Record<string, string>): Buffer {
  const local: Buffer[] = [];
  const directory: Buffer[] = [];
  let offset = 0;
  for (const [name, text] of Object.entries(files)) {
    const [path, data] = [Buffer.from(name), Buffer.from(text)];
    // Version, flags, method, time and date, then what the two headers of a file share.
    const head = Buffer.from([20, 0, 0, 0, 0, 0, 0, 0, 33, 0, ...Array(16).fill(0)]);
    head.writeUInt32LE(crc32(data), 10);
    head.writeUInt32LE(data.length, 14);
    head.writeUInt32LE(data.length, 18);
    head.writeUInt16LE(path.length, 22);
    const place = Buffer.alloc(14);
    place.writeUInt32LE(offset, 10);
    local.push(Buffer.from('PK\x03\x04'), head, path, data);
    directory.push(Buffer.from('PK\x01\x02\x14\x00'), head, place, path);
    offset += 30 + path.length + data.length;
  }
  const end = Buffer.alloc(18);
  end.writeUInt16LE(local.length / 4, 4);
  end.writeUInt16LE(local.length / 4, 6);
  end.writeUInt32LE(Buffer.concat(directory).length, 8);
  end.writeUInt32LE(offset, 12);
  return Buffer.concat([...local, ...directory, Buffer.from('PK\x05\x06'), end]);
}

/** Text between tags. */
export const plain = (text: string) => text.replace(/&/g, '&amp;').replace(/</g, '&lt;');

/** The names that the XML of workbooks ("spreadsheetml") and documents ("wordprocessingml") begins with. */
export const names = (language: string) => `xmlns="${NS}/${language}/2006/main" xmlns:r="${RELATIONS}"`;

const MAIN = { 'spreadsheetml.sheet': 'xl/workbook.xml', 'wordprocessingml.document': 'word/document.xml' };

/** Answers with an office file. A workbook comes with its sheet. */
export function sendOffice(c: Context, kind: keyof typeof MAIN, main: string, sheet?: string) {
  const typeOf = (path: string, type: string) => `<Override PartName="/${path}" ContentType="${MIME}.${type}+xml"/>`;
  const types = typeOf(MAIN[kind], `${kind}.main`) + (sheet ? typeOf('xl/sheet1.xml', 'spreadsheetml.worksheet') : '');
  const file = zip({
    '[Content_Types].xml': `${XML}<Types xmlns="${NS}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>${types}</Types>`,
    '_rels/.rels': relation('officeDocument', MAIN[kind]),
    [MAIN[kind]]: XML + main,
    ...(sheet && { 'xl/_rels/workbook.xml.rels': relation('worksheet', 'sheet1.xml'), 'xl/sheet1.xml': XML + sheet }),
  });
  return c.body(new Uint8Array(file), 200, { 'Content-Type': `${MIME}.${kind}` });
}
