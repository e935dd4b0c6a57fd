/*
 * Checks how records of three sorts become cards: which badge wins, which rows remain and what
 * they say. Rows are compared after `shownRows` and `rowText`, so the expectations hold what the
 * card would show and not the raw values. Most cases give just the fields they are about, which
 * tells a missing field apart from an empty one.
 */
import type { Warehouse } from '@/api/materials/materials';
import type { Counterparty } from '@/api/people/counterparties';
import type { WorkObject } from '@/api/work/workObjects';
import { buildCounterpartyHubModel, buildObjectHubModel, buildWarehouseHubModel } from './hubModels';
import { type OperationCardModel, rowText, shownRows } from './operationCardModel';

/**
 * Merges the sections into one map from label to shown text. Two rows with the same label would
 * collapse into the later one.
 */
const rowsOf = ({ sections }: OperationCardModel) =>
  Object.fromEntries(sections.flatMap(shownRows).map((row) => [row.label, rowText(row)]));

// `JSON.parse` returns `any`, which lets a status without a label of its own into the table; it is
// expected to show as its raw code.
test.each<[Partial<WorkObject>, label?: string, tone?: string]>([
  [{ status: 'ACTIVE' }, 'В работе', 'success'],
  [{ status: 'COMPLETED' }, 'Завершён', 'success'],
  [JSON.parse('{ "status": "PAUSED" }'), 'PAUSED', 'success'],
  [{ status: 'COMPLETED', is_blocked: true }, 'Заблокирован', 'danger'],
  [{}, undefined, undefined],
])('a work object with %j has the badge %s', (fields, label, tone) => {
  const { badge } = buildObjectHubModel({ id: '1', title: 'ЖК', ...fields });
  // The builder gives null for no badge, and `label && …` gives undefined for a case without a
  // label, so null is turned into undefined before comparing.
  expect(badge ?? undefined).toEqual(label && { label, tone });
});

test('a work object tells what it knows, and leads to its parent even without the name', () => {
  const object: WorkObject = {
    id: '1',
    title: 'Корпус 4',
    address: '',
    type: 'TRIP',
    parent_id: '7',
    members_count: 7,
    date_start: '2026-03-12',
  };
  const model = buildObjectHubModel(object);
  expect(model).toMatchObject({ title: 'Корпус 4', subtitle: null });
  // The whole map is compared, so this also proves that the row for `responsible_name`, which the
  // object lacks, is left out. The parent row stays without a title because it links.
  expect(rowsOf(model)).toEqual({
    Тип: 'Поездка',
    Статус: '—',
    Адрес: '—',
    'Родительский объект': '—',
    'В бригаде': '7 чел.',
    Начало: '12.03.2026',
    Окончание: '—',
  });
  // `flatMap` drops the empty arrays, so only rows with a link remain.
  expect(model.sections[0]?.rows.flatMap(({ href }) => href ?? [])).toEqual(['/objects/7']);
  expect(rowsOf(buildObjectHubModel({ ...object, members_count: 0 }))).toMatchObject({ 'В бригаде': '—' });
});

// With no fields at all three rows still show, as the builder turns their missing values into
// null. A null comment keeps its row, while an absent one doesn't.
test.each<[Partial<Counterparty>, rows: Record<string, string>]>([
  [{}, { Тип: '—', ИНН: '—', Подписант: '—' }],
  // The number has lost the 0 that the INN begins with.
  [
    { INN: 278001122, comment: null },
    { Тип: '—', ИНН: '0278001122', Подписант: '—', Комментарий: '—' },
  ],
  [
    { entity_type: 'entrepreneur', INN: '7701234567', signatory_name: 'Иванов И. И.' },
    { Тип: 'ИП', ИНН: '7701234567', Подписант: 'Иванов И. И.' },
  ],
  [
    { signatory_position: 'Директор', signatory_name: 'Иванов И. И.', signatory_basis: 'Устав' },
    { Тип: '—', ИНН: '—', Подписант: 'Директор · Иванов И. И.', Основание: 'Устав' },
  ],
])('a counterparty with %j shows %j', (fields, rows) => {
  expect(rowsOf(buildCounterpartyHubModel({ id: '1', title: 'ООО «Бетон»', ...fields }))).toEqual(rows);
});

test.each<[Partial<Warehouse>, badge: string | undefined]>([
  [{ is_transit: true }, 'Транзит'],
  [{ is_transit: true, is_archived: true }, 'В архиве'],
  [{}, undefined],
])('a warehouse with %j has the badge %s', (fields, badge) => {
  expect(buildWarehouseHubModel({ id: '1', title: 'Склад', ...fields }).badge?.label).toBe(badge);
});
