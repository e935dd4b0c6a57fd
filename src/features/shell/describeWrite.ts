import type { QueuedRequest } from '@/core/queue/offlineQueue';
import { dayRu, kopecks, quantityText, two } from '@/core/text/format';
import { joinParts } from '@/core/text/text';

/** What a POST makes, by the end of its path. */
const KINDS: Record<string, string> = {
  'finance/expenses': 'Расход',
  'finance/incomes': 'Приход денег',
  'finance/allocations': 'Выделение денег',
  'transaction/create': 'Перевод',
  'financial_report/create': 'Отчёт о тратах',
  'finance-categories': 'Категория расходов',
  'counterparty-services': 'Услуга контрагента',
  'service-catalog': 'Услуга в прайс',
  'service-incomes': 'Начисление услуги',
  'counterparty-offsets': 'Взаимозачёт',
  materials: 'Материал',
  'materials/warehouses': 'Склад',
  'materials/movements': 'Движение материала',
  'materials/reservations': 'Резерв материала',
  'materials/lots': 'Партия материала',
  'materials/returns': 'Возврат поставщику',
  'materials/sales': 'Продажа',
  'materials/sale-documents': 'Продажа',
  equipment: 'Техника',
  'equipment/movements': 'Перемещение техники',
  'meter-readings': 'Показание счётчика',
  'work-reports': 'Рапорт о работе техники',
  'maintenance-orders': 'Обслуживание техники',
  'fuel-refills': 'Заправка',
  'fuel-norms': 'Норма топлива',
  'rental-contracts': 'Договор аренды',
  'hire-contracts': 'Договор найма техники',
  'hire-work-logs': 'Работа наёмной техники',
  tools: 'Инструмент',
  move: 'Перемещение инструмента',
  return: 'Возврат инструмента',
  work_days: 'Отметка в табеле',
  correction: 'Исправление табеля',
  timesheet_workers: 'Рабочий',
  counterparties: 'Контрагент',
  work_objects: 'Объект',
  work_orders: 'Наряд',
  sub_works: 'Работа наряда',
  work_assignments: 'Поручение',
  'work-journal': 'Запись журнала работ',
  team: 'Участник бригады',
  members: 'Участник объекта',
  tasks: 'Задача',
  mini_tasks: 'Пункт чек-листа',
  spectators: 'Наблюдатель задачи',
  comment: 'Комментарий',
  comments: 'Комментарий',
  id_documents: 'Акт ИД',
  plans: 'План работ',
  works: 'Работа плана',
  dependencies: 'Связь работ',
  resources: 'Ресурс работы',
  'ks_documents/ks2': 'Акт КС-2',
  'ks_documents/ks3': 'Справка КС-3',
  roles: 'Роль',
  departaments: 'Отдел',
  directions: 'Направление',
  employees: 'Сотрудник',
  appeals: 'Обращение',
  estimates: 'Оценка',
};

const NAMES = ['title', 'surname', 'name', 'full_name', 'number', 'category'];
const DATES = [
  'date',
  'doc_date',
  'refill_date',
  'entry_date',
  'work_date',
  'movement_date',
  'reading_date',
  'service_date',
  'return_date',
];
const NOTES = ['comment', 'description', 'text', 'reason'];

/** Names a waiting POST so that its user knows it again: what it makes, and what they typed into it. */
export function describeWrite({ url, data }: Pick<QueuedRequest, 'url' | 'data'>) {
  const steps = url.replace(/\?.*$/, '').split('/').filter(Boolean);
  const field = (name: string) => {
    const value: unknown = typeof data === 'object' && data !== null ? Reflect.get(data, name) : undefined;
    return typeof value === 'string' || typeof value === 'number' ? String(value) : undefined;
  };
  const amount = field('amount') ?? field('funds_amount');
  const quantity = field('quantity');
  const markedDay = [field('day'), field('month'), field('year')];
  return {
    kind: KINDS[steps.slice(-2).join('/')] ?? KINDS[steps.at(-1) ?? ''] ?? 'Новая запись',
    details: joinParts([
      ...NAMES.map(field),
      // Only the ledger and the personal accounts are known to count in kopecks.
      amount && (steps.includes('finance') || steps.includes('financial_transactions')) && kopecks(amount),
      quantity && `количество ${quantityText(quantity)}`,
      ...DATES.map((name) => dayRu(field(name))),
      markedDay.every(Boolean) && markedDay.map((part) => two(Number(part))).join('.'),
      ...NOTES.map(field),
    ]),
  };
}
