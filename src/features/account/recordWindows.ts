import type { RecordControl } from '@/api/account/recordControl';
import { parseNumber } from '@/core/text/parse';

interface RecordWindow {
  name: keyof RecordControl;
  /** The most days that may be set. */
  most: number;
  label: string;
  placeholder: string;
  note: string;
  /** Said when the typed text is no such number of days. */
  fault: string;
  help: { title: string; text: string };
}

/** How far back the organization's people may change records. */
export const RECORD_WINDOWS: readonly RecordWindow[] = [
  {
    name: 'timesheet_edit_window_days',
    most: 30,
    label: 'Свои отметки табеля, дней назад',
    placeholder: '1',
    note: 'От 0 до 30. 0 — только сегодня, 1 — сегодня и вчера.',
    fault: 'Дней на правку табеля — целое число от 0 до 30',
    help: {
      title: 'Свои отметки табеля',
      text: 'Сколько дней назад сотрудник может сам править свои отметки. 0 — только сегодня; 1 — сегодня и вчера. После утверждения или закрытия периода правка запрещена — нужна корректировка с причиной. Рекомендуем 1–3 дня: опечатку исправить успевает, а табель не переписывается задним числом.',
    },
  },
  {
    name: 'movement_reverse_window_days',
    most: 365,
    label: 'Сторно движений материалов, дней назад',
    placeholder: '0',
    note: 'От 0 до 365. 0 — сторно доступно без ограничения по давности.',
    fault: 'Дней на сторно движений — целое число от 0 до 365',
    help: {
      title: 'Сторно движений материалов',
      text: 'Насколько старые движения материалов можно сторнировать. 0 — без ограничений. Сторно создаёт обратную запись, исходная остаётся в журнале (аудит). Рекомендуем 30 дней: свежие ошибки исправляются, а закрытые складские периоды не переписываются.',
    },
  },
];

/** An empty text is 0; what is no number becomes one that no window takes. */
export const typedDays = (text: string) => (text.trim() ? (parseNumber(text) ?? Number.NaN) : 0);

/** What is wrong with the first window that can't be set so. */
export const windowFault = (control: RecordControl) =>
  RECORD_WINDOWS.find(({ name, most }) => {
    const days = control[name];
    return !Number.isInteger(days) || days < 0 || days > most;
  })?.fault;
