import type { Hono } from 'hono';
import type { DocumentStatus, ReceiptHistoryEntry } from '@/api/materials/receipts';
import { bodyOf, find, newId } from '../kit/collection';
import type { Row } from '../kit/db';
import { Refusal, reasonOf } from '../kit/errors';

export interface ApprovedDocument extends Row {
  status: DocumentStatus;
  history: ReceiptHistoryEntry[];
}

const STEPS: Record<string, { from: DocumentStatus[]; to: DocumentStatus; action: string; reason?: true }> = {
  submit: { from: ['draft'], to: 'waiting', action: 'submitted' },
  recall: { from: ['waiting'], to: 'draft', action: 'recalled', reason: true },
  confirm: { from: ['waiting'], to: 'confirmed', action: 'confirmed' },
  cancel: { from: ['draft', 'waiting', 'confirmed'], to: 'cancelled', action: 'cancelled', reason: true },
};

export const note = (document: ApprovedDocument, action: string, details: Partial<ReceiptHistoryEntry> = {}) =>
  document.history.unshift({
    id: newId('event'),
    action,
    actor_name: 'Воронцов Андрей',
    created_at: new Date().toISOString(),
    ...details,
  });

/** The road of a document: from a draft through approval until it is confirmed, and back or out with a reason. */
export function approval<T extends ApprovedDocument>(
  api: Hono,
  base: string,
  documents: T[],
  rules: { confirm(row: T): void; takeBack(row: T, reason: string): void; show(row: T, step: string): object },
) {
  for (const [name, { from, to, action, reason: needsReason }] of Object.entries(STEPS)) {
    api.post(`${base}/:id/${name}`, async (c) => {
      const document = find(documents, c.req.param('id'));
      const from_status = document.status;
      if (!from.includes(from_status)) throw new Refusal(409, 'Статус документа уже изменился — откройте его заново');
      const reason = needsReason ? reasonOf(await bodyOf(c)) : undefined;
      if (name === 'confirm') rules.confirm(document);
      if (from_status === 'confirmed') rules.takeBack(document, reason ?? '');
      document.status = to;
      note(document, action, { from_status, to_status: to, reason });
      return c.json(rules.show(document, name));
    });
  }
}
