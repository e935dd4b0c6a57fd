import type { Context } from 'hono';
import { names, plain, sendOffice } from './office';

type Cell = string | number | null;

const cellXml = (cell: Cell) =>
  typeof cell === 'number' ? `<c><v>${cell}</v></c>` : `<c t="inlineStr"><is><t>${plain(cell ?? '')}</t></is></c>`;

/** Answers with a workbook of one sheet. */
export function sendXlsx(c: Context, rows: Cell[][]) {
  const lines = rows.map((row) => `<row>${row.map(cellXml).join('')}</row>`).join('');
  return sendOffice(
    c,
    'spreadsheetml.sheet',
    `<workbook ${names('spreadsheetml')}><sheets><sheet name="Лист 1" sheetId="1" r:id="r1"/></sheets></workbook>`,
    `<worksheet ${names('spreadsheetml')}><sheetData>${lines}</sheetData></worksheet>`,
  );
}
