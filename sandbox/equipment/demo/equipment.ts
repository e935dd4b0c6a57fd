import { sheetUrl } from '../../kit/files';
import { moment } from '../../kit/random';

/** The object's number (0 is the warehouse), then roubles, litres for an hour of work, kilometres for a shift. */
type Machine = [
  title: string,
  category: string,
  model: string,
  plate: string | null,
  object: number,
  status: string,
  price: number | null,
  litres: number,
  km: number,
];

export const MACHINES: Machine[] = [
  ['Экскаватор гусеничный 21 т', 'Экскаваторы', 'ЭГ-210', null, 2, 'in_work', 11800000, 16, 0],
  ['Экскаватор-погрузчик', 'Экскаваторы', 'ЭП-90', '4521 ЕМ 40', 5, 'in_work', 7450000, 9, 0],
  ['Автокран 25 т', 'Краны', 'АК-25', 'М 417 ТЕ 40', 0, 'rented_out', 13900000, 11, 24],
  ['Самосвал 20 т, первый', 'Грузовики', 'СГ-20', 'К 208 ОР 40', 7, 'in_work', 8600000, 7, 140],
  ['Самосвал 20 т, второй', 'Грузовики', 'СГ-20', 'К 209 ОР 40', 0, 'in_repair', 8600000, 7, 130],
  ['Бульдозер 18 т', 'Бульдозеры', 'БГ-18', null, 7, 'in_work', 9700000, 18, 0],
  ['Каток грунтовый 12 т', 'Катки', 'КГ-12', null, 0, 'in_stock', 5900000, 10, 0],
  ['Фронтальный погрузчик 3 т', 'Погрузчики', 'ПФ-30', '4522 ЕМ 40', 0, 'rented_out', 4800000, 8, 0],
  ['Генератор дизельный 100 кВт', 'Энергетика', 'ДГ-100', null, 8, 'in_work', 1350000, 12, 0],
  ['Башенный кран 8 т', 'Краны', 'КБ-8', null, 2, 'in_work', null, 0, 0],
  ['Автобетононасос 36 м', 'Бетонная техника', 'БН-36', 'О 731 УК 40', 3, 'in_work', null, 13, 18],
  ['Компрессор передвижной', 'Энергетика', 'КП-7', null, 0, 'retired', 420000, 6, 0],
];
const SOLD = 12;
const FOR_RENT = [2, 3, 7, 8];
const HIRED = [10, 11];
const HOLDERS: Record<number, string> = { 3: 'counterparty-11', 8: 'counterparty-12' };
export const DIESEL = 'material-60';

const placeOf = ([, , , , object]: Machine) => (object ? `object-${object}` : 'warehouse-1');
const typeOf = (place: string) => place.split('-')[0];

export const makeMachines = () =>
  MACHINES.map((machine, index) => {
    const [title, category, model, registration_number, , status, purchase_price] = machine;
    const number = index + 1;
    const away = ['rented_out', 'retired'].includes(status);
    return {
      title,
      category,
      model,
      registration_number,
      status,
      purchase_price,
      inventory_number: `ТХ-${String(number).padStart(3, '0')}`,
      serial_number: `СН${70412 + index * 613}`,
      year_of_manufacture: 2016 + ((index * 5) % 9),
      ownership: HIRED.includes(number) ? 'rented' : 'own',
      owner_counterparty_id: HIRED.includes(number) ? 'counterparty-9' : null,
      holder_id: HOLDERS[number] ?? null,
      rental_available: FOR_RENT.includes(number),
      fuel_material_id: number === 10 ? null : DIESEL,
      comment: null,
      photo_url: index % 2 ? null : sheetUrl(title),
      is_archived: number === SOLD,
      current_location_type: away ? null : typeOf(placeOf(machine)),
      current_location_id: away ? null : placeOf(machine),
      responsible_user_id: 'user-2',
    };
  });

/** What moved when (days ago): the machine, the kind, from and to, whom it went to, what it cost. */
type Step = [machine: number, kind: string, daysAgo: number, from?: string, to?: string, firm?: number, price?: number];

const STEPS: Step[] = [
  [2, 'rental_out', 88, 'warehouse-1', undefined, 16],
  [2, 'rental_return', 52, undefined, 'warehouse-1', 16],
  [3, 'rental_out', 86, 'warehouse-1', undefined, 11],
  [5, 'transfer', 80, 'warehouse-1', 'object-9'],
  [5, 'to_repair', 6, 'object-9'],
  [6, 'to_repair', 34, 'object-7'],
  [6, 'from_repair', 27, undefined, 'object-7'],
  [8, 'rental_out', 58, 'warehouse-1', undefined, 12],
  [12, 'sale', 15, 'warehouse-1', undefined, 14, 340000],
];

export function makeMachineMovements() {
  const arrivals = MACHINES.map((machine, index): Step => {
    return [index + 1, 'receipt', 92, undefined, 'warehouse-1', undefined, machine[6] ?? undefined];
  });
  const transfers = MACHINES.flatMap((machine, index): Step[] =>
    machine[4] ? [[index + 1, 'transfer', index === 1 ? 51 : 90, 'warehouse-1', placeOf(machine)]] : [],
  );
  return [...arrivals, ...transfers, ...STEPS]
    .sort((a, b) => a[2] - b[2])
    .map(([machine, movement_type, daysAgo, from, to, firm, price]) => ({
      equipment_id: `equipment-${machine}`,
      movement_type,
      movement_date: moment(-daysAgo, 8 + (machine % 9)),
      from_location_type: from && typeOf(from),
      from_location_id: from,
      to_location_type: to && typeOf(to),
      to_location_id: to,
      counterparty_id: firm && `counterparty-${firm}`,
      price,
      amount: price,
      comment: movement_type === 'to_repair' ? 'Течь гидравлики' : null,
    }));
}

export const makeMachineDocuments = () =>
  MACHINES.map((_, index) => ({
    equipment_id: `equipment-${index + 1}`,
    title: 'Паспорт машины',
    source_file_name: 'pasport.svg',
    source_file_url: sheetUrl('Паспорт машины'),
  }));
