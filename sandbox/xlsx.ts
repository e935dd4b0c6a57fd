/*
 * Builds an .xlsx file in memory and sends it as the response. sendXlsx turns the rows into sheet
 * XML, adds the small parts that a workbook needs, and hands them all to zip, which lays them out
 * byte by byte. The parts refer to each other by path and by the id r1, so renaming one means
 * changing its relationship and content type too.
 */
import { crc32 } from 'node:zlib';
import type { Context } from 'hono';

type Cell = string | number | null;

const NS = 'http://schemas.openxmlformats.org';
const REL = `${NS}/officeDocument/2006/relationships`;
const XML = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>';
const relation = (type: string, target: string) =>
  `${XML}<Relationships xmlns="${NS}/package/2006/relationships"><Relationship Id="r1" Type="${REL}/${type}" Target="${target}"/></Relationships>`;

/**
 * The ampersand must go first; otherwise the one in a fresh &lt; would be escaped again, to
 * &amp;lt;.
 */
const plain = (text: string) => text.replace(/&/g, '&amp;').replace(/</g, '&lt;');
/**
 * Cells carry no reference, so a cell's column follows from its place in the row. A null therefore
 * becomes an empty text cell, which keeps the later cells in their columns.
 */
const cellXml = (cell: Cell) =>
  typeof cell === 'number' ? `<c><v>${cell}</v></c>` : `<c t="inlineStr"><is><t>${plain(cell ?? '')}</t></is></c>`;

/** A ZIP archive whose files are stored as they are. */
function zip(files: Record<string, string>): Buffer {
  const local: Buffer[] = [];
  const directory: Buffer[] = [];
  let offset = 0;
  for (const [name, text] of Object.entries(files)) {
    const [path, data] = [Buffer.from(name), Buffer.from(text)];
    // Version, flags, method, time and date, then what the two headers of a file share.
    const head = Buffer.from([20, 0, 0, 0, 0, 0, 0, 0, 33, 0, ...Array(16).fill(0)]);
    // The offsets count from after the signature. Both sizes are the same because nothing is
    // compressed, and lengths are in bytes, not characters.
    head.writeUInt32LE(crc32(data), 10);
    head.writeUInt32LE(data.length, 14);
    head.writeUInt32LE(data.length, 18);
    head.writeUInt16LE(path.length, 22);
    // Fields that only the directory entry has; the last four bytes say where the file's local
    // header starts.
    const place = Buffer.alloc(14);
    place.writeUInt32LE(offset, 10);
    local.push(Buffer.from('PK\x03\x04'), head, path, data);
    directory.push(Buffer.from('PK\x01\x02\x14\x00'), head, place, path);
    // A local header takes 30 bytes: 4 of signature and 26 of head. A path of 10 bytes with 200 of
    // data moves the next file on by 240.
    offset += 30 + path.length + data.length;
  }
  const end = Buffer.alloc(18);
  // Four buffers were pushed for each file, so a quarter of the length is the number of files.
  // Pushing another buffer in the loop would break this count.
  end.writeUInt16LE(local.length / 4, 4);
  end.writeUInt16LE(local.length / 4, 6);
  end.writeUInt32LE(Buffer.concat(directory).length, 8);
  end.writeUInt32LE(offset, 12);
  return Buffer.concat([...local, ...directory, Buffer.from('PK\x05\x06'), end]);
}

/** Answers with a workbook of one sheet. */
export function sendXlsx(c: Context, rows: Cell[][]) {
  const sheet = rows.map((row) => `<row>${row.map(cellXml).join('')}</row>`).join('');
  const types = [
    ['workbook', 'sheet.main'],
    ['sheet1', 'worksheet'],
  ].map(
    ([part, type]) =>
      `<Override PartName="/${part}.xml" ContentType="application/vnd.openxmlformats-officedocument.spreadsheetml.${type}+xml"/>`,
  );
  const main = `${NS}/spreadsheetml/2006/main`;
  const book = zip({
    '[Content_Types].xml': `${XML}<Types xmlns="${NS}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>${types.join('')}</Types>`,
    '_rels/.rels': relation('officeDocument', 'workbook.xml'),
    'workbook.xml': `${XML}<workbook xmlns="${main}" xmlns:r="${REL}"><sheets><sheet name="Лист 1" sheetId="1" r:id="r1"/></sheets></workbook>`,
    '_rels/workbook.xml.rels': relation('worksheet', 'sheet1.xml'),
    'sheet1.xml': `${XML}<worksheet xmlns="${main}"><sheetData>${sheet}</sheetData></worksheet>`,
  });
  return c.body(new Uint8Array(book), 200, {
    'Content-Type': 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  });
}
