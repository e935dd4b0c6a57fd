import type { Roubles } from '@/api/common/types';
import type { Material } from '@/api/materials/materials';
import type { SaleDocument, SaleDocumentPayload } from '@/api/materials/saleDocuments';
import { sumRoubles } from '@/core/text/numbers';

export type SaleVersion = ReturnType<typeof saleVersion>;

/** What is sent, with what the document will say of the fields that it doesn't repeat. */
export const saleVersion = (body: SaleDocumentPayload, total_amount: Roubles, materials: readonly Material[] = []) => ({
  ...body,
  total_amount,
  offset_amount: sumRoubles(body.offset_items ?? [], ({ amount }) => amount),
  lines: body.lines.map((line) => ({
    ...line,
    material_title: materials.find(({ id }) => id === line.material_id)?.title,
  })),
});

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null;

/** Only what was changed is looked at, since the server writes some fields back in a form of its own. */
function staysAsBefore(made: unknown, before: unknown, now: unknown): boolean {
  if (made === undefined || before === now) return false;
  if (!isRecord(before) || !isRecord(now)) {
    if (isRecord(before)) return isRecord(made);
    return typeof before === 'number' && made !== null ? Number(made) === before : made === before;
  }
  if (!isRecord(made)) return false;
  // The names of a list hold its `length` too.
  return Object.getOwnPropertyNames(before).some(
    (name) => name in now && staysAsBefore(made[name], before[name], now[name]),
  );
}

/** A repeated key is answered with the sale that it made first, whatever has been corrected in the form since. */
export const isEarlierVersion = (sale: SaleDocument, earlier: readonly SaleVersion[], sent: SaleVersion) =>
  earlier.some((version) => staysAsBefore(sale, version, sent));
