import { newId } from '../kit/collection';
import type { Db } from '../kit/db';
import { day, rows } from '../kit/random';
import { ORG } from '../kit/settings';
import type { Subject } from '../subject';

export interface ActPhoto {
  id: string;
  title: string | null;
  checklist_slot: string | null;
  photo_url: string;
}

/** An as-built act. The titles of its object and its work order are looked up when it is shown. */
export type Act = ReturnType<typeof blankAct> & { id: string };

/** The kind of act that a photo report becomes. A report asks for the same frames. */
export const HIDDEN_WORKS = {
  id: 'act-type-1',
  code: 'aosr',
  title: 'Акт освидетельствования скрытых работ',
  photo_checklist: [
    { slot: 'overview', label: 'Общий вид участка', required: true },
    { slot: 'detail', label: 'Узел крупным планом', required: true },
    { slot: 'marking', label: 'Маркировка материалов', required: false },
    { slot: 'video', label: 'Видеообход', required: false },
  ],
};

/** The frames to take, and which of them the photos fill. */
export const checklistOf = (photos: ActPhoto[]) =>
  HIDDEN_WORKS.photo_checklist.map((frame) => ({
    ...frame,
    filled: photos.some(({ checklist_slot }) => checklist_slot === frame.slot),
  }));

interface ActFields {
  work_object_id: string | null;
  work_order_id: string | null;
  doc_date: string | null;
  works_text: string | null;
  materials_text: string | null;
  photos: ActPhoto[];
}

const blankAct = (number: number, fields: ActFields) => ({
  organization_id: ORG,
  number: `АОСР-${number}`,
  status: 'draft',
  type_id: HIDDEN_WORKS.id,
  type_code: HIDDEN_WORKS.code,
  type_title: HIDDEN_WORKS.title,
  notes: null,
  items: [],
  items_count: 0,
  vat_mode: 'exclusive',
  items_total: 0,
  vat_total: 0,
  total_with_vat: 0,
  signatories: [],
  ...fields,
});

/** Stores the draft act that a worker's photo report becomes, with photos of its own. */
export function makeActFromReport(db: Db, fields: ActFields): Act {
  const act = { id: newId('act'), ...blankAct(db.idDocuments.length + 1, structuredClone(fields)) };
  db.idDocuments.unshift(act);
  return act;
}

/** Drafts that wait for the frames of a crew: the numbers of the work order and of its object, and the works. */
const DRAFTS: [order: number, object: number, works: string][] = [
  [1, 2, 'Армирование плиты перекрытия 4-го этажа'],
  [3, 3, 'Крепление плит утеплителя, оси 1–6'],
];

const makeActs = (): Act[] =>
  rows(
    'act',
    DRAFTS.map(([order, object, works_text], index) =>
      blankAct(index + 1, {
        work_object_id: `object-${object}`,
        work_order_id: `order-${order}`,
        doc_date: day(-2 - index),
        works_text,
        materials_text: null,
        photos: [],
      }),
    ),
  );

declare module '../kit/db' {
  interface Db {
    idDocuments: Act[];
  }
}

export const idDocumentsSubject: Subject = { records: () => ({ idDocuments: makeActs() }) };
