import type { WorkJournalEntry } from '@/api/work/workJournal';
import { day, rows } from '../../kit/random';

/** Number of the object, days ago, what was done, the section of works, who did it. Oldest first. */
const ENTRIES: [object: number, ago: number, description: string, section?: string, contractor?: string][] = [
  [1, 21, 'Вынос осей в натуру, закрепление реперов.', 'Геодезические работы', 'ООО «Геоплан»'],
  [1, 12, 'Устройство временной дороги из плит, 120 м.', 'Подготовительные работы', 'Бригада Абрамова'],
  [1, 6, 'Прокладка ливневой канализации от колодца К1 до К4.', 'Наружные сети'],
  [1, 2, 'Работы остановлены с 13:00: ветер свыше 15 м/с.'],
  [2, 9, 'Монтаж опалубки перекрытия 4-го этажа в осях 1–6.', 'Монолитные работы', 'Бригада Абрамова'],
  [2, 5, 'Армирование перекрытия 4-го этажа, арматура А500С, 8,4 т.', 'Монолитные работы', 'Бригада Абрамова'],
  [2, 1, 'Бетонирование перекрытия, бетон В25, 96 м³. Отобраны образцы.', 'Монолитные работы', 'Бригада Абрамова'],
  [7, 4, 'Монтаж и выверка шести колонн по оси Б.', 'Металлоконструкции'],
];

export const makeWorkJournal = () =>
  rows(
    'entry',
    ENTRIES.map(([object, ago, description, section = null, contractor = null], index) => ({
      number: ENTRIES.slice(0, index + 1).filter(([other]) => other === object).length,
      work_object_id: `object-${object}`,
      entry_date: day(-ago),
      section,
      description,
      contractor,
    })),
  ) satisfies WorkJournalEntry[];
