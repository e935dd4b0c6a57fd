import { downloadIdDocumentDocx, type IdDocument, type IdDocumentType } from '@/api/docs/idDocuments';
import { matchesQuery } from '@/core/text/search';
import { joinParts } from '@/core/text/text';

/** The server lists KS-2 and KS-3 among these acts too, but they have a section of their own. */
export const isKsKind = (code?: string | null) => code === 'ks2' || code === 'ks3';

export const statusOf = ({ status }: IdDocument) => status || 'draft';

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
