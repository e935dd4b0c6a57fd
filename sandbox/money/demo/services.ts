import { moment, rows } from '../../kit/random';

/** Bought services: who did what where, for how much, how many days ago, and whether it is paid. */
const SERVICES: [
  counterparty: number,
  object: number | null,
  description: string,
  amount: number,
  vat: 22 | 10 | 0 | null,
  age: number,
  isPaid?: boolean,
][] = [
  [12, 2, 'Устройство монолитных перекрытий, этаж 4', 486000, 22, 6],
  [9, 7, 'Работа автокрана 25 т, шесть смен', 138000, 22, 9],
  [5, 3, 'Вывоз строительного мусора', 42500, null, 12],
  [13, 2, 'Охрана площадки за месяц', 96000, null, 18],
  [12, 4, 'Гидроизоляция стен парковки', 312400, 22, 25],
  [4, 5, 'Монтаж вентилируемого фасада, участок 1', 574300, 22, 31, true],
  [10, 7, 'Планировка площадки бульдозером', 67200, 22, 37, true],
  [15, 8, 'Демонтаж старых котлов', 184900, 22, 44],
  [9, 3, 'Аренда башенного крана за месяц', 395000, 22, 48, true],
  [13, 2, 'Охрана площадки за месяц', 96000, null, 49, true],
  [5, null, 'Юридические консультации', 30000, null, 55, true],
  [6, 5, 'Проект электроснабжения спортивного блока', 158000, 22, 63, true],
  [12, 2, 'Устройство монолитных перекрытий, этаж 3', 486000, 22, 70],
  [7, 9, 'Промывка системы отопления', 28700, 0, 82, true],
];

/** Services that were set against a sale of materials: sale, service, amount, days ago. */
const OFFSETS: [sale: number, service: number, amount: number, age: number][] = [
  [1, 5, 150000, 20],
  [2, 8, 184900, 41],
  [3, 13, 486000, 66],
];

export const makeServices = () =>
  rows(
    'service',
    SERVICES.map(([counterparty, object, description, amount, vat_rate, age, isPaid], index) => ({
      number: `А-${318 - index * 7}`,
      service_date: moment(-age, 12),
      description,
      counterparty_id: `counterparty-${counterparty}`,
      work_object_id: object ? `object-${object}` : null,
      amount,
      vat_rate,
      paid_amount: isPaid ? amount : 0,
      is_canceled: false,
      tryton_invoice_state: index === 1 ? 'failed' : 'posted',
      tryton_invoice_number: index === 1 ? null : `СЧ-${504 - index * 5}`,
      tryton_invoice_error: index === 1 ? 'Не найден договор контрагента' : null,
    })),
  );

export const makeOffsets = () =>
  rows(
    'offset',
    OFFSETS.map(([sale, service, amount, age], index) => ({
      number: `ЗЧ-${31 - index}`,
      offset_date: moment(-age, 15),
      amount,
      comment: null,
      status: 'active',
      sale_id: `sale-${sale}`,
      counterparty_id: `counterparty-${SERVICES[service - 1]?.[0]}`,
      items: [{ service_id: `service-${service}`, amount }],
      tryton_state: index === 1 ? 'failed' : 'posted',
      tryton_error: index === 1 ? 'Период закрыт для проводок' : null,
    })),
  );
