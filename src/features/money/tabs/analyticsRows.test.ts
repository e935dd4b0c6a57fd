/*
 * Checks, row by row, the title and the operations filter derived from one analytics row, both in
 * a single assertion.
 */
import type { FinanceAnalyticsRow } from '@/api/money/financeRecords';
import { type Dimension, type RowFilter, rowFilter, rowTitle } from './analyticsRows';

/**
 * The only object known by title. The row with `ref_id` 'gone' misses it and gets the fallback
 * title, yet still filters by its id.
 */
const objects = [{ id: 'o', title: 'Корпус 1' }];

test.each<[Dimension, FinanceAnalyticsRow, string, RowFilter]>([
  ['object', { label: 'Школа', ref_id: 's' }, 'Школа', { object: 's' }],
  ['object', { label: 'object', ref_id: 'o' }, 'Корпус 1', { object: 'o' }],
  ['object', { label: 'object', ref_id: 'gone' }, 'Без привязки', { object: 'gone' }],
  ['object', { label: 'organization', ref_id: 'org' }, 'Организация (общее)', {}],
  ['category', { label: 'ГСМ' }, 'ГСМ', { article: 'ГСМ' }],
  ['category', { label: 'category' }, 'Без привязки', {}],
  ['counterparty', { label: 'ООО «Бетон»', ref_id: 'c' }, 'ООО «Бетон»', {}],
])('by %s, %j is "%s" and filters %j', (dimension, row, title, filter) =>
  expect([rowTitle(row, objects), rowFilter(row, dimension)]).toEqual([title, filter]),
);
