/*
 * Holds the table of the app's sections and answers which section an address belongs to. The
 * compact rows of SECTIONS are expanded once, at load, into ROUTES, and the lookups by group, by
 * bottom bar and by address all filter that one list. Order in the table therefore carries over to
 * the lists taken from it. Addresses are stripped of their end slashes before they are compared.
 */
import type { IconName } from '@/ui/controls/Icon';

/**
 * The key is what a route's group field refers to. Both are plain strings, so a mistyped group
 * compiles, and its route is then missing from the lists of the real groups.
 */
export interface NavGroup {
  key: string;
  title: string;
  icon: IconName;
}

/**
 * One section in expanded form, built from a row of SECTIONS. The path is written without a slash
 * at the end, home excepted, since routeForPath compares it with an address stripped in that way.
 */
export interface NavRoute {
  key: string;
  path: string;
  title: string;
  subtitle?: string;
  group: string;
  icon: IconName;
  /** Whether it can be opened; else it shows "скоро" and doesn't open. */
  ready: boolean;
  /**
   * Derived from BOTTOM_BAR and not written in the table row.
   */
  bottomBar: boolean;
}

export const GROUPS: readonly NavGroup[] = [
  { key: 'main', title: 'Главное', icon: 'home-variant-outline' },
  { key: 'people', title: 'Люди и контрагенты', icon: 'account-group-outline' },
  { key: 'places', title: 'Места и работы', icon: 'office-building-outline' },
  { key: 'accounting', title: 'Учёт', icon: 'package-variant-closed' },
  { key: 'finance', title: 'Финансы', icon: 'cash-multiple' },
  { key: 'work', title: 'Работа и документы', icon: 'clipboard-text-outline' },
  { key: 'comm', title: 'Общение', icon: 'message-text-outline' },
  { key: 'system', title: 'Система', icon: 'cog-outline' },
];

/**
 * Only membership counts here. The order in the bar follows SECTIONS, so moving a key within this
 * list changes nothing.
 */
const BOTTOM_BAR = ['home', 'create', 'tasks', 'chat'];

/**
 * Key, path and group are all strings, so swapping two of them in a row still compiles; keep to
 * this order.
 */
type Row = [key: string, path: string, group: string, icon: IconName, title: string, subtitle?: string];

// biome-ignore format: a table reads best with a line for each section
const SECTIONS: Row[] = [
  ['home', '/', 'main', 'home-outline', 'Главная'],
  ['create', '/create', 'main', 'plus-circle-outline', 'Создать', 'Материал, место, человек, контрагент, техника, наряд'],
  ['timesheet', '/timesheet', 'people', 'calendar-check-outline', 'Табель', 'Штатные и внештатные, отметки за день'],
  ['people', '/people', 'people', 'account-multiple-outline', 'Люди и контрагенты', 'Внештатные лица, контрагенты, документы'],
  ['timesheet-report', '/timesheet/report', 'people', 'calendar-range', 'Табель за период', 'Сводка люди × дни, итоги часов и сумм'],
  ['places', '/places', 'places', 'warehouse', 'Места', 'Склады и объекты'],
  ['work-orders', '/work-orders', 'places', 'file-document-edit-outline', 'Наряды', 'Наряды-сделки, бригады, подработы'],
  ['objects', '/objects', 'places', 'office-building-marker-outline', 'Объекты', 'Дерево объектов и бригады'],
  ['materials', '/materials', 'accounting', 'package-variant', 'Материалы', 'Движения, остатки, поступления'],
  ['equipment', '/equipment', 'accounting', 'excavator', 'Техника', 'Наработка, ГСМ, ТО, аренда'],
  ['tools', '/tools', 'accounting', 'wrench-outline', 'Инструменты', 'Выдачи, остатки, журнал'],
  ['purchases', '/purchases', 'accounting', 'truck-delivery-outline', 'Закупки', 'Заказы поставщику и приёмка'],
  ['inventory', '/inventory', 'accounting', 'clipboard-check-outline', 'Инвентаризация', 'Снимок остатков, факт, расхождения'],
  ['money', '/money', 'finance', 'cash', 'Деньги', 'Операции, поступления, аналитика'],
  ['services', '/services', 'finance', 'briefcase-outline', 'Услуги', 'Прайс, начисления, долги клиентов'],
  ['transfers', '/transfers', 'finance', 'bank-transfer', 'Переводы', 'Переводы между людьми, отчёты о тратах'],
  ['reconciliation', '/reconciliation', 'finance', 'scale-balance', 'Сверка проводок', 'Ledger ↔ документы, проблемные проводки'],
  ['tasks', '/tasks', 'work', 'clipboard-list-outline', 'Задачи', 'Создавать и выполнять задачи'],
  ['docs', '/docs', 'work', 'file-document-outline', 'Документация', 'Планирование (Гант), акты, отчёты'],
  ['work-journal', '/work-journal', 'work', 'book-open-variant', 'Журнал работ', 'ОЖР: записи по объекту'],
  ['plans', '/docs/plans', 'work', 'chart-gantt', 'Планирование', 'Планы работ, зависимости, диаграмма Ганта'],
  ['estimates', '/docs/estimates', 'work', 'file-table-outline', 'Сметы', 'Загрузка смет, позиции, план из сметы'],
  ['assistant', '/docs/assistant', 'work', 'robot-outline', 'ИИ-ассистент', 'Диалог для сборки плана работ'],
  ['id-documents', '/id-documents', 'work', 'file-sign', 'Исполнительная документация', 'Акты АОСР: статусы, DOCX'],
  ['ks-documents', '/docs/ks', 'work', 'file-document-edit-outline', 'КС-2 и КС-3', 'Акты приёмки работ и справки о стоимости'],
  ['worker-reports', '/worker-reports', 'work', 'camera-document', 'Отчёты работников', 'Фотоотчёты с объектов, чек-лист кадров, АОСР'],
  ['chat', '/chat', 'comm', 'message-text', 'Чат', 'Сообщения'],
  ['notifications', '/notifications', 'comm', 'bell-outline', 'Уведомления', 'Что произошло в CRM'],
  ['account', '/account', 'system', 'account-circle-outline', 'Учётная запись', 'Профиль, фото, тема, пароль'],
  ['install', '/install', 'system', 'qrcode-scan', 'Установить приложение', 'QR-код, APK или веб-версия'],
  ['admin', '/admin', 'system', 'shield-account-outline', 'Админ панель', 'Пользователи, роли, отделы'],
];

/**
 * Names the fields of each row. All sections are marked ready here, so closing one takes a change
 * in this mapping or a further column in the row.
 */
export const ROUTES: readonly NavRoute[] = SECTIONS.map(([key, path, group, icon, title, subtitle]) => ({
  key,
  path,
  group,
  icon,
  title,
  subtitle,
  ready: true,
  bottomBar: BOTTOM_BAR.includes(key),
}));

/**
 * An unknown group gives an empty list, not an error.
 */
export const routesByGroup = (group: string) => ROUTES.filter((route) => route.group === group);
/**
 * Returns the routes in table order: home, create, tasks, chat.
 */
export const bottomBarRoutes = () => ROUTES.filter((route) => route.bottomBar);

/** An address without the slashes at its end. */
export const plainPath = (address: string) => address.replace(/\/+$/, '') || '/';

/** The section that an address belongs to: its own, else the one whose path is the longest beginning of it. */
export function routeForPath(address: string): NavRoute | undefined {
  // "/tasks/" becomes "/tasks", while "" and "///" both end up as "/", the home address. A query
  // isn't removed, so "/people?new=worker" matches no section; pass the path alone.
  const path = plainPath(address);
  // The slash added to the route's path makes the match end at a whole segment: "/tasks/123"
  // belongs to "/tasks", but "/tasksboard" doesn't. Home matches only exactly, so an unknown
  // address gives undefined instead of home.
  const above = ROUTES.filter(
    (route) => route.path === path || (route.path !== '/' && path.startsWith(`${route.path}/`)),
  );
  // For "/docs/plans/7" both "/docs" (5 characters) and "/docs/plans" (11) match, and the longer
  // one comes first. The sort works on the array made by filter, so ROUTES keeps its order. With
  // no match the result is undefined.
  return above.sort((a, b) => b.path.length - a.path.length)[0];
}
