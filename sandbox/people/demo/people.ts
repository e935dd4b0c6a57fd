/*
 * Builds the demo workers, their history and documents, and the counterparties with theirs. Short
 * tables hold what differs between records, and the make functions fill in the rest from a row's
 * position. Other tables refer to a worker or counterparty by number, so inserting or reordering
 * rows silently moves those references and the flags tied to an index. Add new rows at the end.
 */
import { moment, rows } from '../../kit/random';
import { ORG } from '../../kit/settings';

/**
 * The rate is per shift or per hour according to pay. Piecework has 0 here, which becomes null in
 * the record.
 */
const WORKERS: [surname: string, name: string, patronymic: string, pay: string, rate: number][] = [
  ['Абрамов', 'Сергей', 'Петрович', 'per_shift', 4200],
  ['Белов', 'Николай', 'Андреевич', 'per_shift', 3900],
  ['Васильев', 'Олег', 'Игоревич', 'per_hour', 480],
  ['Гусев', 'Артём', 'Денисович', 'per_hour', 450],
  ['Дорофеев', 'Михаил', 'Юрьевич', 'per_shift', 4500],
  ['Ёлкин', 'Павел', 'Семёнович', 'piecework', 0],
  ['Жуков', 'Роман', 'Олегович', 'per_shift', 3800],
  ['Зайцева', 'Марина', 'Викторовна', 'per_hour', 420],
  ['Исмаилов', 'Рустам', 'Фархадович', 'per_shift', 4000],
  ['Каримов', 'Тимур', 'Азизович', 'per_shift', 4000],
  ['Лаптев', 'Виктор', 'Степанович', 'per_hour', 520],
  ['Морозов', 'Денис', 'Алексеевич', 'per_shift', 4300],
  ['Назаров', 'Бахтиёр', 'Умарович', 'piecework', 0],
  ['Орлов', 'Константин', 'Вадимович', 'per_shift', 4600],
  ['Панкратова', 'Елена', 'Сергеевна', 'per_hour', 430],
  ['Рябов', 'Евгений', 'Львович', 'per_shift', 3900],
  ['Сафонов', 'Григорий', 'Павлович', 'per_hour', 470],
  ['Тихонов', 'Алексей', 'Борисович', 'per_shift', 4100],
  ['Умаров', 'Фаррух', 'Саидович', 'per_shift', 4000],
  ['Фомин', 'Станислав', 'Ильич', 'per_hour', 490],
  ['Хромов', 'Владислав', 'Романович', 'per_shift', 3700],
  ['Цветков', 'Иван', 'Максимович', 'piecework', 0],
  ['Шестаков', 'Юрий', 'Геннадьевич', 'per_shift', 4400],
  ['Щербаков', 'Антон', 'Эдуардович', 'per_hour', 460],
];

/**
 * Positions give the derived values: index 4 gets the phone +79991110104 and the link
 * worker-link-5. Index 20 is blocked and index 21 archived, which the history of workers 21 and 22
 * relates, so the two must change together.
 */
export const makeWorkers = () =>
  rows(
    'worker',
    WORKERS.map(([surname, name, patronymic, payment_type, hourly_rate], index) => ({
      organization_id: ORG,
      surname,
      name,
      patronymic,
      payment_type,
      hourly_rate: hourly_rate || null,
      phone_number: `+79991110${String(100 + index)}`,
      email: null,
      is_archived: index === 21,
      is_blocked: index === 20,
      view_token: `worker-link-${index + 1}`,
    })),
  );

/** Changes of some workers: whose, what, from what to what, how many days ago. */
const CHANGES: [worker: number, field: string, before: string, after: string, age: number][] = [
  [21, 'Заблокирован', 'нет', 'да', 8],
  [1, 'Ставка', '3900', '4200', 26],
  [22, 'В архиве', 'нет', 'да', 33],
  [5, 'Телефон', '+79995550104', '+79991110104', 51],
];

/**
 * The new value of a change should agree with the worker's current record: worker 1 has the rate
 * 4200 and worker 5 the phone ending in 0104, just as their entries end.
 */
export const makeWorkerHistory = () =>
  rows(
    'change',
    CHANGES.map(([worker, field_name, old_value, new_value, age]) => ({
      worker_id: `worker-${worker}`,
      field_name,
      action: null,
      old_value,
      new_value,
      actor_name: 'Воронцов Андрей',
      created_at: moment(-age, 10),
    })),
  );

/**
 * Each number is a worker who owns one document, and the titles rotate over the whole list, not
 * per worker. Worker 1 therefore gets all three, worker 2 the first two, and worker 3 only the
 * third.
 */
export const makeWorkerDocuments = () =>
  rows(
    'worker-document',
    [1, 1, 1, 2, 2, 3, 5, 5, 9, 10, 12, 18].map((worker, index) => ({
      worker_id: `worker-${worker}`,
      title: ['Договор подряда', 'Удостоверение', 'Медицинская книжка'][index % 3],
    })),
  );

// The first ten sell to the organization, the others buy from it.
const COUNTERPARTIES: [title: string, inn: string, kind?: string][] = [
  ['ООО «Стройснаб»', '4027111222'],
  ['ООО «Бетон-Сервис»', '4027222333'],
  ['АО «Металлобаза № 2»', '4029333444'],
  ['ООО «Кровля и фасад»', '5003444555'],
  ['ИП Савельев Д. А.', '402700555666', 'entrepreneur'],
  ['ООО «ЭлектроОптТорг»', '7714666777'],
  ['ООО «Сантехкомплект»', '0278777888'],
  ['ООО «Калуга-Нефтепродукт»', '4028888999'],
  ['ООО «СпецТехАренда»', '4027999000'],
  ['ООО «Щебёночный карьер Угра»', '4004000111'],
  ['ООО «Жилстрой-Инвест»', '4027121212'],
  ['ООО «ПМК-17»', '4025131313'],
  ['ИП Ковалёва Н. С.', '402514141414', 'entrepreneur'],
  ['Громов Пётр Ильич', '402715151515', 'individual'],
  ['ООО «Агродом»', '4011161616'],
  ['МБУ «Городское хозяйство»', '4027171717'],
];

/**
 * The numbers are built to keep their usual lengths. From 4027111222 at index 0 come the kpp
 * 402701001 and the 13-digit ogrn 1224040271112; the remainder by 8 keeps its second digit between
 * 2 and 9. The account is 15 fixed digits and five more, 10017 at index 0 and 10048 at index 1.
 */
const requisitesOf = (inn: string, index: number) => ({
  kpp: `${inn.slice(0, 4)}01001`,
  ogrn: `1${String(2 + (index % 8))}240${inn.slice(0, 8)}`,
  bank_name: 'АО «Окский банк»',
  bank_bik: '042900000',
  bank_account: `407028100000000${String(10017 + index * 31)}`,
  corr_account: '30101810000000000000',
  signatory_name: ['Савин И. П.', 'Рогова Т. Д.', 'Мельник А. С.'][index % 3],
  signatory_position: 'Генеральный директор',
  signatory_basis: 'Устав',
});

/**
 * A row without a kind is a legal entity, and only those receive requisites; for the others the
 * fields are absent, not null. Requisites are cut from the text of the INN, so one starting with
 * 0278 still gives the kpp 027801001. The phone grows by 37 per row, and index 14 is the archived
 * one.
 */
export const makeCounterparties = () =>
  rows(
    'counterparty',
    COUNTERPARTIES.map(([title, inn, entity_type = 'legal'], index) => ({
      organization_id: ORG,
      title,
      // A number, as the server keeps it: a leading 0 is lost.
      INN: Number(inn),
      phone: `+74842${String(500100 + index * 37)}`,
      comment: null,
      entity_type,
      legal_address: `г. Калуга, ул. Московская, ${10 + index}`,
      ...(entity_type === 'legal' ? requisitesOf(inn, index) : {}),
      is_archived: index === 14,
    })),
  );

/**
 * The first number is the counterparty's place in the table above, counted from one; the last is
 * the document's age in days.
 */
const DOCUMENTS: [counterparty: number, title: string, file: string, age: number][] = [
  [1, 'Карточка организации', 'kartochka.pdf', 84],
  [1, 'Договор поставки', 'dogovor-17.docx', 83],
  [2, 'Паспорт качества бетона', 'pasport-b25.pdf', 40],
  [9, 'Договор аренды техники', 'arenda.pdf', 60],
  [12, 'Договор субподряда', 'subpodryad.pdf', 71],
];

/**
 * The type is taken from the file name, so dogovor-17.docx gives docx and the table need not
 * repeat it.
 */
export const makeCounterpartyDocuments = () =>
  rows(
    'document',
    DOCUMENTS.map(([counterparty, title, file_name, age]) => ({
      counterparty_id: `counterparty-${counterparty}`,
      title,
      file_name,
      file_type: file_name.split('.').at(-1),
      created_at: moment(-age, 11),
    })),
  );
