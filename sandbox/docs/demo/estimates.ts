import type { EstimateDocument, EstimateItem } from '@/api/docs/estimates';
import { roundKopecks } from '@/core/text/numbers';
import { moment, rows } from '../../kit/random';
import { ORG } from '../../kit/settings';

export interface StoredEstimate extends EstimateDocument {
  organization_id: string;
  items: EstimateItem[];
  /** Whether its file is one that can be parsed. */
  readable: boolean;
  /** When the parse under way ends. */
  due?: number;
}

const LINES: [title: string, quantity: number, unit: string, price: number | null][] = [
  ['Демонтаж старого покрытия', 420, 'м²', 185],
  ['Ремонт цементной стяжки', 130, 'м²', 640],
  ['Устройство пароизоляции', 420, 'м²', 112.5],
  ['Утепление минераловатными плитами, 150 мм', 63, 'м³', 7400],
  ['Наплавляемое покрытие в два слоя', 420, 'м²', 890],
  ['Монтаж водосточных воронок', 6, 'шт', 4350],
  ['Вывоз строительного мусора', 18.5, 'т', null],
];

/** What every readable file turns out to hold. */
export const parsedItems = (): EstimateItem[] =>
  rows(
    'estimate-item',
    LINES.map(([title, quantity, unit, price]) => ({
      title,
      quantity,
      unit,
      price,
      total: price && roundKopecks(quantity * price),
    })),
  );

/** What a parse leaves behind. */
export function parsed(readable: boolean) {
  if (!readable) {
    return { status: 'failed', items: [], total_amount: null, error_message: 'в файле не найдена таблица с позициями' };
  }
  const items = parsedItems();
  const total_amount = items.reduce((sum, { total }) => sum + (total ?? 0), 0);
  return { status: 'parsed', items, total_amount, error_message: null };
}

const UNPARSED = { items: [], total_amount: null };

const ESTIMATES: [title: string, file: string, object: number | null, more: Partial<StoredEstimate>][] = [
  [
    'Кровля корпуса 1',
    'Кровля корпус 1.xlsx',
    2,
    { hour_rate: 650, work_order_id: 'order-1', total_amount: 1_100_000 },
  ],
  ['Кровля спортивного блока', 'Спортблок.xlsx', 6, { status: 'parsing', ...UNPARSED }],
  ['Кровля склада', 'Склад.docx', 7, { status: 'planning' }],
  ['Кровля детского сада', 'Детский сад.xlsx', 11, { status: 'plan_ready', plan_id: 'plan-5' }],
  ['Кровля поликлиники', 'Поликлиника.xlsx', 9, { status: 'approved', plan_id: 'plan-3' }],
  ['Скан от подрядчика', 'Скан.pdf', null, { ...parsed(false), readable: false }],
  ['Навес гаража', 'Навес.xlsx', 10, { status: 'draft', ...UNPARSED }],
];

export const makeEstimates = (): StoredEstimate[] =>
  rows(
    'estimate',
    ESTIMATES.map(([title, source_file_name, object, more], index) => ({
      organization_id: ORG,
      title,
      source_file_name,
      created_at: moment(-1 - index * 4),
      work_object_id: object ? `object-${object}` : null,
      readable: true,
      ...parsed(true),
      ...more,
    })),
  );
