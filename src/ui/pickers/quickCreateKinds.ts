import type { Id, PlaceType } from '@/api/common/types';
import { createEquipment } from '@/api/equipment/equipment';
import { createMaterial, createWarehouse } from '@/api/materials/materials';
import { createFinanceCategory } from '@/api/money/finance';
import { type Counterparty, createCounterparty, readInn } from '@/api/people/counterparties';
import { createWorker } from '@/api/people/workers';
import { createTool } from '@/api/tools/tools';
import { createWorkObject, OBJECT_TYPE_LABELS } from '@/api/work/workObjects';
import { createWorkOrder } from '@/api/work/workOrders';
import { parseNumber } from '@/core/text/parse';
import { readNumber, readPhone } from '@/core/text/read';
import type { SelectOption } from '@/ui/fields/options';
import type { TextFieldProps } from '@/ui/fields/TextField';

export type EntityType = NonNullable<Counterparty['entity_type']>;

/** What is typed and picked; what the second and the third text hold is a matter of the kind. */
export type QuickCreateTexts = {
  title: string;
  second: string;
  third: string;
  address: string;
  unit: string;
  entityType: EntityType;
  /** What a new place is. */
  placeType: PlaceType;
  objectType: keyof typeof OBJECT_TYPE_LABELS;
  /** The work object of a work order. */
  objectId: Id;
};

/** What a picker gets of the new record, to choose it at once. */
export interface QuickCreatedEntity {
  /** Of an expense article its title: articles are referred to by it. */
  id: Id;
  title: string;
  /** Which of the two a new place is. */
  entity?: PlaceType;
  /** Of a machine. */
  rental_available?: boolean;
  /** Of a counterparty, as typed. */
  inn?: string | null;
  /** Of a counterparty. */
  address?: string | null;
}

interface Field extends Pick<TextFieldProps, 'label' | 'required' | 'keyboardType' | 'placeholder'> {
  name: keyof QuickCreateTexts;
  /** Makes it a choice of one of these. */
  options?: readonly SelectOption[];
  /** What of a trimmed text stops the save. */
  problem?: (text: string) => string | false;
}

interface Kind {
  heading: string;
  fields: Field[];
  /** Gets trimmed texts; answers null when the server gave no record. */
  create: (org: Id, typed: QuickCreateTexts & { rental: boolean }) => Promise<QuickCreatedEntity | null>;
  /** "Склад" and "создан": the toast has the title between them. */
  done: [what: string, made: string];
  /** Said when the server gave no record, where it isn't made of `done`. */
  missing?: string;
}

const asEntity = (record: QuickCreatedEntity | null) => record && { id: record.id, title: record.title };

const TITLE: Field = {
  name: 'title',
  label: 'Название',
  required: true,
  problem: (text) => !text && 'Укажите название',
};
const ADDRESS: Field = { name: 'second', label: 'Адрес' };
const INVENTORY_NUMBER: Field = { name: 'second', label: 'Инвентарный номер' };

const OBJECT_TYPES = (['PERMANENT', 'TEMPORARY', 'TRIP'] as const).map((value) => ({
  value,
  label: OBJECT_TYPE_LABELS[value],
}));

const ENTITY_TYPES: SelectOption<EntityType>[] = [
  { value: 'legal', label: 'Юрлицо' },
  { value: 'entrepreneur', label: 'ИП' },
  { value: 'individual', label: 'Физлицо' },
];

const kinds = <Name extends string>(table: Record<Name, Kind>) => table;

/** The records that can be created beside a picker: what is asked for, what is sent, what is said. */
export const QUICK_CREATE_KINDS = kinds({
  object: {
    heading: 'Новый объект',
    fields: [TITLE, ADDRESS, { name: 'objectType', label: 'Тип объекта', options: OBJECT_TYPES }],
    create: (organization_id, { title, second: address, objectType: type }) =>
      createWorkObject({ organization_id, title, address: address || null, type }).then(asEntity),
    done: ['Объект', 'создан'],
  },
  warehouse: {
    heading: 'Новый склад',
    fields: [TITLE, ADDRESS],
    create: (org, { title, second: address }) =>
      createWarehouse(org, { title, address: address || null }).then(asEntity),
    done: ['Склад', 'создан'],
  },
  material: {
    heading: 'Новый материал',
    fields: [TITLE, { name: 'unit', label: 'Ед. изм.' }],
    create: (org, { title, unit }) => createMaterial(org, { title, unit: unit || null }).then(asEntity),
    done: ['Материал', 'создан'],
  },
  tool: {
    heading: 'Новый инструмент',
    fields: [
      TITLE,
      INVENTORY_NUMBER,
      {
        name: 'third',
        label: 'Цена, ₽',
        keyboardType: 'numeric',
        problem: (text) => readNumber(text, 'Цена').error ?? false,
      },
    ],
    create: (org, { title, second: number, third: price }) =>
      createTool(org, { title, inventory_number: number || null, price: parseNumber(price) ?? null }).then(asEntity),
    done: ['Инструмент', 'создан'],
  },
  equipment: {
    heading: 'Новая техника',
    fields: [TITLE, INVENTORY_NUMBER, { name: 'third', label: 'Категория' }],
    create: async (org, { title, second: number, third: category, rental }) => {
      const machine = await createEquipment(org, {
        title,
        inventory_number: number || null,
        category: category || null,
        rental_available: rental,
      });
      return machine && { id: machine.id, title: machine.title, rental_available: machine.rental_available ?? rental };
    },
    done: ['Техника', 'создана'],
  },
  worker: {
    heading: 'Новый человек',
    fields: [
      { ...TITLE, label: 'Имя' },
      {
        name: 'second',
        label: 'Телефон',
        required: true,
        keyboardType: 'phone-pad',
        problem: (text) => readPhone(text, { required: true }).error ?? false,
      },
      { name: 'third', label: 'Фамилия' },
    ],
    create: async (organization_id, { title: name, second: phone, third: surname }) => {
      const worker = await createWorker({
        organization_id,
        name,
        surname: surname || null,
        phone_number: readPhone(phone).value ?? null,
        payment_type: 'per_shift',
      });
      return worker && { id: worker.id, title: worker.name || name };
    },
    done: ['Работник', 'создан'],
    missing: 'Человек не создан',
  },
  counterparty: {
    heading: 'Новый контрагент',
    fields: [
      TITLE,
      { name: 'entityType', label: 'Тип', options: ENTITY_TYPES },
      {
        name: 'second',
        label: 'ИНН',
        keyboardType: 'numeric',
        problem: (text) => readInn(text).error ?? false,
      },
      { name: 'third', label: 'Телефон', keyboardType: 'phone-pad' },
      { name: 'address', label: 'Адрес', placeholder: 'из чека или введите вручную' },
    ],
    create: async (organization_id, { title, second: inn, third: phone, address, entityType }) => {
      const counterparty = await createCounterparty({
        organization_id,
        title,
        INN: readInn(inn).value,
        phone: phone || null,
        legal_address: address || null,
        entity_type: entityType,
      });
      return (
        counterparty && {
          id: counterparty.id,
          title: counterparty.title,
          inn: inn || null,
          address: address || null,
        }
      );
    },
    done: ['Контрагент', 'создан'],
  },
  finance_category: {
    heading: 'Новая статья',
    fields: [TITLE],
    create: (org, { title }) => createFinanceCategory(title, org).then(() => ({ id: title, title })),
    done: ['Статья', 'создана'],
  },
  work_order: {
    heading: 'Новый наряд',
    fields: [TITLE],
    create: (organization_id, { title, objectId }) =>
      createWorkOrder({ organization_id, title, object_id: objectId || null }).then(asEntity),
    done: ['Наряд', 'создан'],
  },
});

/** "place" leaves the choice between a warehouse and a work object. */
export type QuickCreateKind = 'place' | keyof typeof QUICK_CREATE_KINDS;
