/*
 * Makes the sample as-built acts that the sandbox starts with. Each row names an act type by its
 * code and gives just the fields that differ from a blank act; blankAct fills in the rest, and
 * rows turns the results into records. Dates are offsets from today, so the samples keep their age
 * whenever they are made.
 */
import { sheetUrl } from '../../kit/files';
import { day, moment, rows } from '../../kit/random';
import { ACT_TYPES, type Act, type ActFields, blankAct } from '../idDocuments';

/**
 * The fields of an act that has been through signing: the customer signed on the day of the act,
 * the contractor is named but has no date yet, and one revision is kept. Spread it first in a row,
 * so that the row's own fields win.
 */
const signedOn = (offset: number) => ({
  doc_date: day(offset),
  signatories: [
    {
      slot_key: 'customer',
      full_name: 'Белов Олег Петрович',
      position: 'Инженер технадзора',
      signed_date: day(offset),
    },
    { slot_key: 'contractor', full_name: 'Кравцов Илья Сергеевич', position: 'Прораб', signed_date: null },
  ],
  revisions: rows('revision', [{ created_at: moment(offset) }]),
});

const frame = (checklist_slot: string, title: string) => ({ title, checklist_slot, photo_url: sheetUrl(title) });

/**
 * Being a function, it works out the day offsets anew at each call of makeActs.
 */
const acts = (): [type: string, fields: Partial<ActFields>][] => [
  // Drafts that wait for the frames of a crew.
  [
    'aosr',
    {
      work_object_id: 'object-2',
      work_order_id: 'order-1',
      doc_date: day(-2),
      works_text: 'Армирование плиты перекрытия 4-го этажа',
    },
  ],
  [
    'aosr',
    {
      work_object_id: 'object-3',
      work_order_id: 'order-3',
      doc_date: day(-3),
      works_text: 'Крепление плит утеплителя, оси 1–6',
    },
  ],
  [
    'aosr',
    {
      ...signedOn(-8),
      status: 'signed',
      work_object_id: 'object-2',
      work_order_id: 'order-1',
      works_text: 'Армирование и бетонирование колонн 3-го этажа в осях А–Г / 1–8',
      materials_text: 'Арматура А500С d16, бетон B25',
      items: [
        { name: 'Армирование колонн', quantity: 2.4, unit: 'т', price: 18000, vat_rate: 20 },
        { name: 'Бетонирование колонн', quantity: 14, unit: 'м³', price: 3200, vat_rate: 20 },
      ],
      photos: rows('act-photo', [frame('overview', 'Общий вид участка'), frame('detail', 'Узел крупным планом')]),
      comments: rows('remark', [
        {
          text: 'Приложить паспорт на бетон',
          status: 'resolved',
          author_name: 'Олег Белов',
          resolved_by_name: 'Илья Кравцов',
        },
        { text: 'Указать в исполнительной схеме отметки верха колонн', status: 'open', author_name: 'Олег Белов' },
      ]),
    },
  ],
  [
    'aook',
    {
      ...signedOn(-15),
      status: 'sent',
      work_object_id: 'object-3',
      works_text: 'Монтаж кронштейнов фасадной подсистемы',
      vat_mode: 'inclusive',
      items: [{ name: 'Монтаж кронштейнов', quantity: 320, unit: 'шт', price: 180, vat_rate: 20 }],
    },
  ],
  [
    'aosr',
    {
      status: 'rejected',
      work_object_id: 'object-6',
      doc_date: day(-21),
      works_text: 'Гидроизоляция фундаментной плиты',
      notes: 'Нахлёст полотен меньше проектного',
    },
  ],
  [
    'free',
    {
      status: 'archived',
      work_object_id: 'object-2',
      doc_date: day(-60),
      works_text: 'Передача строительной площадки',
    },
  ],
  [
    'ks2',
    { status: 'signed', work_object_id: 'object-2', doc_date: day(-30), works_text: 'Монолитные работы за месяц' },
  ],
];

/**
 * The place of a row gives its serial: the fourth, an aook, becomes АООК-4, and the sixth, whose
 * type has no prefix of its own, АКТ-6. A code that is not in ACT_TYPES raises no error: find
 * gives undefined, and blankAct falls back to its default type, aosr.
 */
export const makeActs = (): Act[] =>
  rows(
    'act',
    acts().map(([type, fields], index) =>
      blankAct(
        index + 1,
        fields,
        ACT_TYPES.find(({ code }) => code === type),
      ),
    ),
  );
