/*
 * Builds the demo tools with their issues, journal and documents. The register, the issues and the
 * journal are each derived from the constant lists, so they agree only as long as the lists do.
 * Tools are referred to by their position in TOOLS counted from 1: a row put in the middle shifts
 * the meaning of ISSUES, STATUS, FLOODLIGHT and the certificate numbers.
 */
import { sheetUrl } from '../../kit/files';
import { day, moment, rows } from '../../kit/random';

type Place = [type: 'warehouse' | 'object', id: string | null];

const MAIN: Place = ['warehouse', null];
const warehouse = (number: number): Place => ['warehouse', `warehouse-${number}`];
const object = (number: number): Place => ['object', `object-${number}`];

/** Title, article, price in roubles, and where it lies. */
const TOOLS: [title: string, article: string | null, price: number | null, place: Place][] = [
  ['Перфоратор SDS-plus 800 Вт', 'ПФ-800', 12400, MAIN],
  ['Перфоратор SDS-max 1500 Вт', 'ПФ-1500', 38900, object(2)],
  ['Отбойный молоток 15 кг', 'МО-15', 46200, object(5)],
  ['Шуруповёрт аккумуляторный 18 В', 'ША-18', 9800, MAIN],
  ['Шуруповёрт аккумуляторный 18 В', 'ША-18', 9800, MAIN],
  ['Шуруповёрт для гипсокартона', 'ШГ-600', 7600, object(2)],
  ['Болгарка 125 мм', 'УШ-125', 5400, warehouse(1)],
  ['Болгарка 230 мм', 'УШ-230', 11200, MAIN],
  ['Циркулярная пила 190 мм', 'ЦП-190', 13700, warehouse(2)],
  ['Торцовочная пила 255 мм', 'ТП-255', 29500, object(9)],
  ['Лобзик 750 Вт', 'ЛБ-750', 6900, warehouse(1)],
  ['Бензопила 45 см', 'БП-45', 17800, warehouse(3)],
  ['Лазерный нивелир 3×360°', 'ЛН-360', 24600, MAIN],
  ['Лазерный нивелир 3×360°', 'ЛН-360', 24600, object(5)],
  ['Лазерный дальномер 60 м', 'ЛД-60', 8300, MAIN],
  ['Оптический нивелир с рейкой', 'ОН-32', 31500, object(7)],
  ['Сварочный инвертор 200 А', 'СИ-200', 19400, object(8)],
  ['Сварочный полуавтомат 220 А', 'СП-220', 52800, warehouse(1)],
  ['Виброплита 90 кг', 'ВП-90', 68500, object(7)],
  ['Вибратор глубинный 2 м', 'ВГ-2', 15900, object(3)],
  ['Бетоносмеситель 180 л', 'БС-180', 27400, object(2)],
  ['Штроборез 150 мм', 'ШБ-150', 21300, warehouse(1)],
  ['Плиткорез ручной 1200 мм', null, 18700, object(9)],
  ['Фен строительный 2000 Вт', 'ФС-2000', 4100, warehouse(2)],
  ['Пылесос строительный 30 л', 'ПС-30', 22900, MAIN],
  ['Лестница трёхсекционная 9 м', null, 14200, object(1)],
  ['Вышка-тура 6 м', 'ВТ-6', 43800, object(5)],
  ['Домкрат гидравлический 20 т', null, null, warehouse(3)],
  ['Тепловая пушка 30 кВт', 'ТП-30', 26700, warehouse(3)],
  ['Удлинитель на катушке 50 м', null, 5200, warehouse(1)],
  ['Мотопомпа 600 л/мин', 'МП-600', 33100, warehouse(3)],
  ['Генератор бензиновый 5 кВт', 'ГБ-5', 57900, object(8)],
  ['Прожектор на штативе 100 Вт', 'ПШ-100', 6300, object(2)],
];

/** Which tool was handed to whom, how many days ago, and what became of it. */
const ISSUES: [tool: number, type: string, recipient: string, daysAgo: number, status: string][] = [
  [1, 'worker', 'worker-3', 1, 'waiting'],
  [4, 'worker', 'worker-7', 2, 'waiting'],
  [5, 'worker', 'worker-12', 18, 'confirmed'],
  [8, 'worker', 'worker-1', 31, 'confirmed'],
  [13, 'user', 'user-2', 24, 'confirmed'],
  [15, 'user', 'user-2', 24, 'confirmed'],
  [25, 'counterparty', 'counterparty-5', 12, 'confirmed'],
  [7, 'worker', 'worker-5', 46, 'returned'],
  [11, 'worker', 'worker-14', 52, 'returned'],
  [22, 'worker', 'worker-18', 37, 'returned'],
  [18, 'worker', 'worker-9', 9, 'rejected'],
  [33, 'user', 'user-2', 23, 'confirmed'],
];

// What became of the tools that nobody can take.
const STATUS: Record<number, string> = { 24: 'broken', 29: 'broken', 31: 'retired' };

/** Issued, but lying on an object; it goes from site to site, so its journal is longer than a page. */
const FLOODLIGHT = 33;

/**
 * Waiting and confirmed issues keep a tool with its recipient; a returned or rejected one frees
 * it.
 */
const isHeld = (number: number) =>
  ISSUES.some(([tool, , , , status]) => tool === number && ['waiting', 'confirmed'].includes(status));

const makeRegister = () =>
  TOOLS.map(([title, article, price, [type, id]], index) => {
    // An open issue outranks STATUS. Tool 1 is waiting, so issued; tool 24 has no issue and is
    // broken; tool 2 is in neither list and is available.
    const status = isHeld(index + 1) ? 'issued' : (STATUS[index + 1] ?? 'available');
    // Undefined for available and broken tools, whose kind is then that of the place itself. The
    // floodlight keeps the kind object although it is issued, which is what lets move take it from
    // site to site.
    const away = { issued: 'recipient', retired: 'written_off' }[status];
    return {
      title,
      article,
      price,
      inventory_number: index === 29 ? null : `ИН-${101 + index}`,
      description: index === 1 ? 'Энергия удара 9 Дж. В кейсе: пика, зубило, три бура и боковая рукоятка' : null,
      condition_comment: status === 'broken' ? 'Не включается, нужна замена щёток' : null,
      useful_life_months: price && price > 10000 ? 36 : null,
      commissioned_at: day(-88 + index),
      photo_url: index % 3 === 0 ? sheetUrl(title) : null,
      status,
      current_location_kind: index + 1 === FLOODLIGHT ? type : (away ?? type),
      current_location_type: type,
      current_location_id: id,
    };
  });

/**
 * Two issues of one tool would share a link token, as it is made from the tool's number.
 */
const makeIssues = () =>
  ISSUES.map(([tool, recipient_type, recipient_id, daysAgo, status]) => ({
    tool_id: `tool-${tool}`,
    recipient_type,
    recipient_id,
    work_object_id: null,
    issue_date: day(-daysAgo),
    comment: status === 'rejected' ? 'Инструмент неисправен' : null,
    status,
    link_token: `tool-link-${tool}`,
    history: [{ status, changed_at: moment(-daysAgo) }],
  }));

function makeJournal() {
  const step = (number: number, daysAgo: number, movement_type: string, details: object) => ({
    tool_id: `tool-${number}`,
    movement_type,
    movement_date: moment(-daysAgo),
    created_by_id: 'user-2',
    ...details,
  });
  // A tool comes into a warehouse first, and goes to its object from there.
  const arrivals = TOOLS.flatMap(([, , price, here], index) => {
    // A tool kept in a warehouse gets the very same array as its store, and the comparison by
    // identity below then yields a single receipt. Tool 2 lies on an object: received at warehouse
    // 1 87 days ago, sent to object 2 55 days ago.
    const store = here[0] === 'object' ? warehouse(1) : here;
    const arrival = step(index + 1, 88 - index, 'receipt', { to: store, price, amount: price });
    return store === here ? [arrival] : [arrival, step(index + 1, 56 - index, 'transfer', { from: store, to: here })];
  });
  const handovers = ISSUES.flatMap(([number, recipient_type, recipient_id, daysAgo]) => {
    const here = TOOLS[number - 1]?.[3];
    const given = step(number, daysAgo, 'issue', { from: here, recipient_type, recipient_id });
    // A closed issue gets its return six days after the handover: for tool 7, 46 days ago becomes
    // 40. A closed issue handed out less than six days ago would put its return in the future.
    return isHeld(number)
      ? [given]
      : [given, step(number, daysAgo - 6, 'return', { to: here, recipient_type, recipient_id })];
  });
  // Twenty moves, from 21 days ago to 2 days ago, all after the handover 23 days ago. Even steps
  // go from object 2 to object 5 and odd ones back, so the last, index 19, ends at object 2, where
  // TOOLS has it. An odd length would break that.
  const rounds = Array.from({ length: 20 }, (_, index) => {
    const [from, to] = index % 2 ? [object(5), object(2)] : [object(2), object(5)];
    return step(FLOODLIGHT, 21 - index, 'transfer', { from, to });
  });
  // Matches the retired status of tool 31 and its place in TOOLS.
  const ends = [step(31, 5, 'write_off', { from: warehouse(3), comment: 'Ремонт дороже нового' })];
  // Newest first, the same order that log keeps by adding new entries at the front.
  return [...arrivals, ...handovers, ...rounds, ...ends].sort((a, b) => b.movement_date.localeCompare(a.movement_date));
}

const makeCertificates = () =>
  [13, 14, 16, 17, 18].map((number) => ({
    tool_id: `tool-${number}`,
    kind: 'certificate',
    title: 'Свидетельство о поверке',
    source_file_name: 'poverka.svg',
    source_file_url: sheetUrl('Свидетельство о поверке'),
  }));

/**
 * The tool prefix must stay as it is: issues, journal and documents point at ids of the form
 * tool-N.
 */
export const makeTools = () => ({
  tools: rows('tool', makeRegister()),
  toolIssues: rows('tool-issue', makeIssues()),
  toolMovements: rows('tool-movement', makeJournal()),
  toolDocuments: rows('tool-document', makeCertificates()),
});
