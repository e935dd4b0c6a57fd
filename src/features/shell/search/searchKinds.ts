import type { SearchResult } from '@/api/shell/search';
import type { IconName } from '@/ui/controls/Icon';

interface Kind {
  type: string;
  heading: string;
  icon: IconName;
}

/** What the search finds, in the order in which it is shown. */
const KINDS: readonly Kind[] = [
  { type: 'material', heading: 'Материалы', icon: 'package-variant-closed' },
  { type: 'equipment', heading: 'Техника', icon: 'excavator' },
  { type: 'tool', heading: 'Инструменты', icon: 'wrench' },
  { type: 'person', heading: 'Люди', icon: 'account' },
  { type: 'counterparty', heading: 'Контрагенты', icon: 'briefcase-outline' },
  { type: 'object', heading: 'Объекты', icon: 'office-building-outline' },
  { type: 'work_order', heading: 'Наряды', icon: 'clipboard-list-outline' },
  { type: 'assignment', heading: 'Поручения', icon: 'clipboard-check-outline' },
  { type: 'task', heading: 'Задачи', icon: 'checkbox-marked-outline' },
  { type: 'id_document', heading: 'Исполнительная документация', icon: 'file-document-outline' },
  { type: 'worker_report', heading: 'Отчёты работников', icon: 'camera-outline' },
  { type: 'receipt', heading: 'Документы поступления', icon: 'receipt-text-outline' },
  { type: 'money', heading: 'Деньги', icon: 'cash-multiple' },
];

/** A kind that the app doesn't know yet goes by its code. */
export const kindOf = (type: string): Kind =>
  KINDS.find((kind) => kind.type === type) ?? { type, heading: type, icon: 'magnify' };

const place = ({ type }: SearchResult) => KINDS.findIndex((kind) => kind.type === type);

/** By kind, unknown kinds first; within a kind the server's order stays. */
export const orderByKind = (results: readonly SearchResult[]) => [...results].sort((a, b) => place(a) - place(b));
