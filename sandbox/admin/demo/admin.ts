/*
 * Builds the demo records of the organization, from permissions and roles to users, employees,
 * appeals and news. Roles are made first, because users take their role ids from them. The other
 * builders name users and departments by literal ids such as `user-2`, which depend on positions
 * in the lists, so a row inserted in the middle would make these references point at somebody
 * else. Append new rows at the end, or adjust the ids along with them.
 */
import type { User } from '../../account/user';
import type { Row } from '../../kit/db';
import { day, moment, rows } from '../../kit/random';
import { ORG, settings } from '../../kit/settings';

/**
 * The keys are what `holds` looks up in a role, and the labels are what the permissions route
 * lists beside them. The roles below repeat the keys as plain strings, so a misspelt one goes
 * unnoticed by the type checker.
 */
const PERMISSIONS = {
  'timesheet.edit_own': 'Табель: свои отметки одним нажатием',
  'timesheet.manage': 'Табель: отметки всех людей',
  'timesheet.manage_team': 'Табель: отметки на своих объектах',
  'timesheet.approve': 'Табель: утверждение отметок',
  'timesheet.period_lock': 'Табель: закрытие месяца',
  'materials.move': 'Материалы: движения и приёмка',
  'materials.reverse': 'Материалы: сторно',
  'sales.manage': 'Продажи: документы и оплата',
  'finance.view': 'Деньги: просмотр операций',
  'finance.approve': 'Деньги: согласование расходов',
  'equipment.manage': 'Техника: учёт и обслуживание',
  'tools.manage': 'Инструменты: выдача и возврат',
  'people.manage': 'Люди: работники и контрагенты',
};

/**
 * Taken from the table above, so a new permission reaches the roles that hold everything without
 * another edit.
 */
const ALL = Object.keys(PERMISSIONS);

/** Roles of the system belong to no organization. */
const ROLES: [title: string, permissions: string[], ofSystem?: boolean][] = [
  ['Руководитель', ALL, true],
  ['Прораб', ['timesheet.edit_own', 'timesheet.manage_team', 'materials.move', 'tools.manage']],
  ['Администратор', ALL, true],
  ['Бухгалтер', ['timesheet.edit_own', 'timesheet.period_lock', 'sales.manage', 'finance.view', 'finance.approve']],
  ['Кладовщик', ['timesheet.edit_own', 'materials.move', 'materials.reverse', 'tools.manage']],
  ['Табельщик', ['timesheet.edit_own', 'timesheet.manage', 'timesheet.approve']],
  ['Механик', ['timesheet.edit_own', 'equipment.manage']],
  ['Практикант', []],
];

/** They have no password: only the accounts of the settings do. The last two are clients. */
const STAFF: [surname: string, name: string, patronymic: string, username: string, role?: string][] = [
  ['Соколова', 'Ирина', 'Викторовна', 'sokolova', 'Бухгалтер'],
  ['Макаров', 'Дмитрий', 'Олегович', 'makarov', 'Кладовщик'],
  ['Гришина', 'Ольга', 'Николаевна', 'grishina', 'Табельщик'],
  ['Лебедев', 'Сергей', 'Анатольевич', 'lebedev', 'Прораб'],
  ['Ермаков', 'Виктор', 'Иванович', 'ermakov', 'Прораб'],
  ['Филатов', 'Роман', 'Евгеньевич', 'filatov', 'Механик'],
  ['Захаров', 'Максим', 'Андреевич', 'zaharov', 'Администратор'],
  ['Никитина', 'Татьяна', 'Юрьевна', 'nikitina', 'Практикант'],
  ['Петрова', 'Анна', 'Михайловна', 'petrova'],
  ['Громов', 'Пётр', 'Ильич', 'gromov'],
];

/**
 * Each role gets its own copy of the permissions, because two of them share `ALL` and a change
 * made in place to one list would show in the other. System roles get null as their organization,
 * and the trainee role starts out blocked.
 */
const makeRoles = (): Row[] =>
  rows(
    'role',
    ROLES.map(([title, permissions, ofSystem = false]) => ({
      title,
      organization_id: ofSystem ? null : ORG,
      permissions: [...permissions],
      is_blocked: title === 'Практикант',
    })),
  );

/**
 * Puts the accounts of the settings ahead of the staff, so their number shifts the position of
 * everybody after them. The literal ids in the builders below fit two such accounts: sokolova is
 * then third, nikitina tenth and the two clients eleventh and twelfth. Each role title is
 * exchanged for the id of that role, and clients, who have none, get null.
 */
function makeUsers(roles: Row[]): User[] {
  // Starting from 10 keeps the ending two digits long, so all the phones have the same length: the
  // first ends in 10, the tenth in 19. They must differ, because a phone can identify a user at
  // sign-in.
  const staff = STAFF.map(([surname, name, patronymic, username, role], index) => ({
    username,
    password: null,
    phone_number: `+799900000${String(10 + index)}`,
    email: `${username}@example.test`,
    surname,
    name,
    patronymic,
    role,
    is_convener: false,
  }));
  // `role` is dropped from the row and `role_id` takes its place. Fields after the spread override
  // those of an account with the same name. Only users with a password get a balance, 1850000
  // kopecks or 18,500 rubles.
  return rows(
    'user',
    [...settings.accounts, ...staff].map(({ role, ...user }) => ({
      ...user,
      role_id: roles.find(({ title }) => title === role)?.id ?? null,
      organization_id: ORG,
      photo_url: null,
      // Kopecks of the personal account.
      account_balance: user.password ? 1850000 : 0,
      is_superuser: false,
      is_blocked: user.username === 'nikitina',
    })),
  );
}

const makeDirections = (): Row[] =>
  rows(
    'direction',
    ['Общестроительные работы', 'Отделка', 'Инженерные сети'].map((title) => ({ title, is_blocked: false })),
  );

/**
 * The order matters, as employees refer to departments by number. Each director here also has an
 * employee record in the same department, so a change of director calls for a change there too.
 */
const makeDepartments = (): Row[] =>
  rows('department', [
    { title: 'Строительный участок', text: 'Прорабы и мастера на объектах', director_id: 'user-2' },
    { title: 'Снабжение и склад', text: 'Закупки, приёмка, отпуск материалов', director_id: 'user-4' },
    { title: 'Бухгалтерия', text: 'Расчёты, табель, отчётность', director_id: 'user-3' },
    { title: 'Механизация', text: 'Техника, топливо, ремонт', director_id: 'user-8' },
  ]).map((department) => ({ ...department, is_blocked: false }));

/**
 * Each pair is a user and a department number: ['user-4', 2] gives `department-2`, supply and
 * storage. The one blocked employee, user-10, matches nikitina, who is blocked among the users as
 * well.
 */
const makeEmployees = (): Row[] =>
  rows(
    'employee',
    [
      ['user-2', 1],
      ['user-6', 1],
      ['user-7', 1],
      ['user-4', 2],
      ['user-3', 3],
      ['user-5', 3],
      ['user-8', 4],
      ['user-10', 2],
    ].map(([user_id, department]) => ({
      user_id,
      departament_id: `department-${department}`,
      is_blocked: user_id === 'user-10',
    })),
  );

/**
 * The position in the list fills in the rest. Even indexes belong to user-11 and odd ones to
 * user-12, and indexes 3 and 5 are closed, both being at the finished stage. Creation times step
 * back by six: index 2 calls moment(-15, 12), from -3 - 12 and 10 + 2. A row inserted in the
 * middle shifts all of this.
 */
const makeAppeals = (): Row[] =>
  rows(
    'appeal',
    (
      [
        ['Квартира 48, корпус 1', 'Не закрывается балконная дверь', 'call', 'created', 0, 'Лесная, 14', '48'],
        ['Загородный дом', 'Рассчитать стоимость кровли', 'site', 'processing', 480000, 'Полевая, 3', '3'],
        ['Гараж на два места', 'Выезд и замер площадки', 'visit', 'at_working', 310000, 'Заводская, 22', '22'],
        ['Квартира 112, корпус 2', 'Трещина в стяжке на кухне', 'call', 'finished', 12500, 'Лесная, 14', '112'],
        ['Офис «Агродом»', 'Смета на перегородки и отделку', 'client_1c', 'at_working', 765000, 'Московская, 24', '5'],
        ['Баня из бруса', 'Консультация по фундаменту', 'site', 'finished', 0, 'Садовая, 8', '8'],
      ] as const
    ).map(([object, info, type, stage, price, street, apart], index) => ({
      object,
      info,
      type,
      stage,
      status: index === 3 || index === 5 ? 'closed' : 'opened',
      client_id: index % 2 ? 'user-12' : 'user-11',
      price,
      city: 'Калуга',
      street,
      apart,
      created_at: moment(-3 - index * 6, 10 + index),
    })),
  );

/**
 * Clients alternate as they do in the appeals. Index 2, which has the lowest score, is the blocked
 * one, so reordering the rows would block another rating.
 */
const makeRatings = (): Row[] =>
  rows('estimate', [
    { score: 5, positive: 'Закончили раньше срока, убрали за собой', negative: null },
    { score: 4.5, positive: 'Вежливая бригада', negative: 'Долго согласовывали смету' },
    { score: 3, positive: null, negative: 'Два раза переносили выезд замерщика' },
    { score: 4, positive: 'Хорошее качество отделки', negative: null },
  ]).map((rating, index) => ({
    ...rating,
    client_id: index % 2 ? 'user-12' : 'user-11',
    created_at: moment(-5 - index * 11, 15),
    is_blocked: index === 2,
  }));

/**
 * Only the first item starts out unaccepted, which leaves the accept command something to change.
 */
const makeNews = (): Row[] =>
  rows('event', [
    { title: 'Сдан детский сад «Ромашка»', text: 'Комиссия приняла объект без замечаний. Спасибо всем бригадам!' },
    { title: 'Новые правила допуска на высоту', text: 'С понедельника наряд-допуск выдаёт только мастер участка.' },
    { title: 'Спецодежда к зиме', text: 'Размеры сообщите кладовщику до пятницы.' },
  ]).map((item, index) => ({ ...item, is_accepted: index > 0, is_blocked: false }));

/** Who works in the organization, with which rights, and what its clients asked for. */
export function makeAdmin() {
  // Kept in a variable because the users must point at the same roles that are returned beside
  // them.
  const roles = makeRoles();
  // These names become the fields of `Db`. None may repeat a name used by another subject, or
  // building the demo throws.
  return {
    permissions: Object.entries(PERMISSIONS).map(([key, label]) => ({ key, label })),
    roles,
    users: makeUsers(roles),
    directions: makeDirections(),
    departments: makeDepartments(),
    employees: makeEmployees(),
    appeals: makeAppeals(),
    ratings: makeRatings(),
    news: makeNews(),
    recordControl: { timesheet_edit_window_days: 1, movement_reverse_window_days: 30 },
    organization: {
      id: ORG,
      title: 'ООО «Строй-Калуга»',
      INN: 4027010203,
      kpp: '402701001',
      ogrn: '1024001180000',
      legal_address: '248000, г. Калуга, Грабцевское ш., 47',
      bank_name: 'АО «Окский банк», г. Калуга',
      bank_bik: '042908000',
      bank_account: '40702810000000012345',
      corr_account: '30101810000000000612',
      director_name: 'Воронцов А. П.',
      chief_accountant_name: 'Соколова И. В.',
      signatory_position: 'Генеральный директор',
      created_at: day(-900),
    },
  };
}
