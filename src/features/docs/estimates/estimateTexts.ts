/*
 * Turns estimates and their items into the short texts and badges of the list and the item sheet,
 * and tells which estimates match a query. The sheet's line takes its status word from the same
 * badge as the list.
 */
import { ESTIMATE_STATUS_LABELS, type EstimateDocument, type EstimateItem } from '@/api/docs/estimates';
import { dateRu, knownMoney, money } from '@/core/text/format';
import { isGiven } from '@/core/text/numbers';
import { matchesQuery } from '@/core/text/search';
import { joinParts, labelOf } from '@/core/text/text';
import type { BadgeTone } from '@/ui/controls/Badge';
import { volumeText } from './estimateItems';

/** The list has a shorter word than the card for one status. */
const LIST_LABELS = { ...ESTIMATE_STATUS_LABELS, planning: 'Планирование' };

/**
 * A status without an entry here gets the neutral tone.
 */
const TONES: Record<string, BadgeTone> = {
  parsing: 'warning',
  planning: 'warning',
  plan_ready: 'success',
  approved: 'success',
  failed: 'danger',
};

/**
 * Other labels change the word but not the tone, which hangs on the status alone.
 */
export const statusBadge = ({ status }: EstimateDocument, labels: Record<string, string> = LIST_LABELS) => ({
  label: labelOf(labels, status, ''),
  tone: TONES[status] ?? 'neutral',
});

/** Under an estimate's title in the list. */
export const listLine = ({ source_file_name, total_amount, created_at }: EstimateDocument) =>
  joinParts([source_file_name, isGiven(total_amount) && money(total_amount), created_at && dateRu(created_at)]);

/** Under its title in the sheet of its items. */
export const sheetLine = (estimate: EstimateDocument) =>
  joinParts([statusBadge(estimate).label, estimate.source_file_name, knownMoney(estimate.total_amount)]);

export const itemFigures = (item: EstimateItem) => joinParts([volumeText(item), knownMoney(item.total ?? item.price)]);

/**
 * The status is searched by its code, not by the word on the badge.
 */
export const matchesEstimate = (estimate: EstimateDocument, query: string) =>
  matchesQuery(
    [estimate.title, estimate.source_file_name, estimate.status, estimate.total_amount, estimate.created_at],
    query,
  );

/**
 * Something must follow the last dot: 'report.final.xlsx' loses '.xlsx', while 'смета.' keeps its
 * dot.
 */
export const withoutExtension = (fileName: string) => fileName.replace(/\.[^.]+$/, '');
