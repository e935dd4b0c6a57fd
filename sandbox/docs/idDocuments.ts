import type { IdDocumentComment, IdDocumentItem, IdDocumentSignatory, IdDocumentType } from '@/api/docs/idDocuments';
import { newId } from '../kit/collection';
import type { Db } from '../kit/db';
import { ORG } from '../kit/settings';

export interface ActPhoto {
  id: string;
  title: string | null;
  checklist_slot: string | null;
  photo_url: string;
}

/** An as-built act. Its sums, and the titles of its object and its work order, are looked up when it is shown. */
export type Act = ReturnType<typeof blankAct> & { id: string };

/** The kind of act that a photo report becomes. A report asks for the same frames. */
const HIDDEN_WORKS = {
  id: 'act-type-1',
  code: 'aosr',
  title: 'Акт освидетельствования скрытых работ',
  signatory_questions: [
    { slot_key: 'customer', label: 'Представитель застройщика' },
    { slot_key: 'contractor', label: 'Представитель подрядчика' },
    { slot_key: 'designer', label: 'Представитель проектировщика' },
  ],
  photo_checklist: [
    { slot: 'overview', label: 'Общий вид участка', required: true },
    { slot: 'detail', label: 'Узел крупным планом', required: true },
    { slot: 'marking', label: 'Маркировка материалов', required: false },
    { slot: 'video', label: 'Видеообход', required: false },
  ],
};

export const ACT_TYPES: IdDocumentType[] = [
  HIDDEN_WORKS,
  {
    id: 'act-type-2',
    code: 'aook',
    title: 'Акт освидетельствования ответственных конструкций',
    signatory_questions: HIDDEN_WORKS.signatory_questions.slice(0, 2),
  },
  { id: 'act-type-3', code: 'free', title: 'Акт в свободной форме' },
  { id: 'act-type-4', code: 'ks2', title: 'Акт о приёмке выполненных работ (КС-2)' },
];

const NUMBERED: Record<string, string> = { aosr: 'АОСР', aook: 'АООК', ks2: 'КС2' };

/** The frames to take, and which of them the photos fill. */
export const checklistOf = (photos: ActPhoto[]) =>
  HIDDEN_WORKS.photo_checklist.map((frame) => ({
    ...frame,
    filled: photos.some(({ checklist_slot }) => checklist_slot === frame.slot),
  }));

export interface ActFields {
  status: string;
  work_object_id: string | null;
  work_order_id: string | null;
  doc_date: string | null;
  works_text: string | null;
  materials_text: string | null;
  notes: string | null;
  vat_mode: string;
  items: Omit<IdDocumentItem, 'amount'>[];
  signatories: IdDocumentSignatory[];
  photos: ActPhoto[];
  comments: IdDocumentComment[];
  /** One is kept at each signing. */
  revisions: { id: string; created_at: string }[];
}

const blankFields = (): ActFields => ({
  status: 'draft',
  work_object_id: null,
  work_order_id: null,
  doc_date: null,
  works_text: null,
  materials_text: null,
  notes: null,
  vat_mode: 'exclusive',
  items: [],
  signatories: [],
  photos: [],
  comments: [],
  revisions: [],
});

export const blankAct = (number: number, fields: Partial<ActFields>, type: IdDocumentType = HIDDEN_WORKS) => ({
  organization_id: ORG,
  number: `${NUMBERED[type.code] ?? 'АКТ'}-${number}`,
  type_id: type.id,
  type_code: type.code,
  type_title: type.title,
  ...blankFields(),
  ...structuredClone(fields),
});

/** Stores a draft under the next number. */
export function makeAct(db: Db, fields: Partial<ActFields>, type?: IdDocumentType): Act {
  const act = { id: newId('act'), ...blankAct(db.idDocuments.length + 1, fields, type) };
  db.idDocuments.unshift(act);
  return act;
}

/** Stores the draft act that a worker's photo report becomes, with photos of its own. */
/** An act lists its photos by title, so one without a title takes that of its frame. */
function titled(photo: ActPhoto): ActPhoto {
  const frame = HIDDEN_WORKS.photo_checklist.find(({ slot }) => slot === photo.checklist_slot);
  return { ...photo, title: photo.title ?? frame?.label ?? null };
}

export const makeActFromReport = (db: Db, { photos = [], ...fields }: Partial<ActFields>) =>
  makeAct(db, { ...fields, photos: photos.map(titled) }, HIDDEN_WORKS);

declare module '../kit/db' {
  interface Db {
    idDocuments: Act[];
  }
}
