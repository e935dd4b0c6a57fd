import { downloadIdDocumentDocx, ID_STATUS_LABELS, type IdDocument, type IdDocumentType } from '@/api/docs/idDocuments';
import { dayRu } from '@/core/text/format';
import { matchesQuery } from '@/core/text/search';
import { joinParts, labelOf } from '@/core/text/text';
import type { BadgeProps } from '@/ui/controls/Badge';

/** The server lists KS-2 and KS-3 among these acts too, but they have a section of their own. */
export const isKsKind = (code?: string | null) => code === 'ks2' || code === 'ks3';

export const statusOf = ({ status }: IdDocument) => status || 'draft';

/** What the list tells of an act. */
export function actRow(act: IdDocument) {
  const status = statusOf(act);
  const badge: BadgeProps = {
    label: labelOf(ID_STATUS_LABELS, status),
    tone: status === 'signed' ? 'success' : 'warning',
  };
  return {
    title: act.number || 'без номера',
    badges: [badge],
    texts: [joinParts([act.type_title, act.work_object_title, dayRu(act.doc_date)]), act.works_text],
  };
}

export function passes(act: IdDocument, status: string, query: string) {
  const { number, type_title, work_object_title, works_text, materials_text, notes, doc_date } = act;
  const fields = [number, type_title, work_object_title, works_text, materials_text, notes, doc_date, act.status];
  return (status === 'all' || statusOf(act) === status) && matchesQuery(fields, query);
}

export const sheetTitle = ({ number }: IdDocument, type?: IdDocumentType) =>
  joinParts([type?.title || 'Акт', number && `№ ${number}`], ' ');

/** The subject of its e-mail and the name of its file. */
export const actName = ({ number }: IdDocument) => `Акт ${number ?? ''}`.trim();

export const docxOf = (act: IdDocument) => ({
  read: () => downloadIdDocumentDocx(act.id),
  name: `${actName(act)}.docx`,
  fail: 'Не удалось скачать DOCX',
});

export const splitEmails = (text: string) => text.split(/[\s,;]+/).filter(Boolean);
