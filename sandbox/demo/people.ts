/*
 * Makes the demo's workers and counterparties, each from its own table. The tables hold what
 * differs between the rows, and the functions add the rest, partly from a row's place: phone
 * numbers and the blocked and archived flags come from the index. A row put in the middle would
 * therefore change the records after it.
 */
import { ORG } from '../settings';
import { rows } from './random';

/**
 * The rate is per shift or per hour, as the pay before it says, so 4200 and 480 aren't comparable.
 * Piecework has no rate and holds 0.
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
 * A rate of 0 becomes null, so piecework shows as having none. The pay for a shift goes into
 * hourly_rate too, and payment_type must be read with it. The 21st row is the blocked worker and
 * the 22nd the archived one. Phone endings run from 100 to 123, always three digits, which keeps
 * the numbers equally long.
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
 * A row without a kind is a legal entity. The seventh row shows what the number does to an INN:
 * 0278777888 turns into 278777888, nine digits in place of ten. Phones go up by 37 a row, from
 * 500100 to 500655, and the fifteenth row is the archived one.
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
      is_archived: index === 14,
    })),
  );
