/*
 * Describes the table of operations for a wide window: its columns, their widths and what a press
 * on a row does. The catalogs and the press handler are given once, when the table is built; each
 * cell then works from its operation alone. Income and expense come from one column builder called
 * with opposite signs, so an amount stands in one of the two columns or in neither.
 */
import type { FinanceOperation } from '@/api/money/financeRecords';
import { statusLabel } from '@/api/money/operationKinds';
import { sourceLabel } from '@/api/money/operationSources';
import { dayRu, signedKopecks } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { operationSign } from '@/features/money/rules/operationTotals';
import type { Column, TableSpec } from '@/ui/lists/Table';
import { type Catalogs, kindLabel, objectText, openLabel, whoText } from './operationTexts';

function amountColumn(title: string, sign: 1 | -1): Column<FinanceOperation> {
  const color = sign > 0 ? 'income' : 'expense';
  return {
    title,
    titleColor: color,
    // Tens of millions must stand whole.
    width: 128,
    right: true,
    // A cell of false holds no amount. For an income of 500 the first column gives "+ 5,00 ₽" and
    // the second false; an operation whose sign is neither 1 nor -1 is left out of both.
    cell: (one) => operationSign(one) === sign && { text: signedKopecks(one.amount, sign > 0), bold: true, color },
  };
}

/** The operations of a wide window. */
export const moneyTable = (
  { kinds, sources }: Catalogs,
  onOpen: (operation: FinanceOperation) => void,
): TableSpec<FinanceOperation> => ({
  onPress: onOpen,
  label: (one) => openLabel(one, kinds),
  columns: [
    { title: 'Дата', width: 78, cell: (one) => dayRu(one.transaction_date) },
    {
      title: 'Операция',
      width: 120,
      share: 1.3,
      // Only the compact form adds the object to the note; the optional column «Объект» below
      // carries the same text.
      cell: (one, compact) => ({
        text: kindLabel(one, kinds),
        bold: true,
        note: joinParts([whoText(one), compact && objectText(one)]),
      }),
    },
    { title: 'Источник', width: 92, optional: true, cell: (one) => sourceLabel(one.operation_source, sources) },
    { title: 'Статья / кому', width: 110, share: 1.2, cell: whoText },
    { title: 'Объект', width: 100, share: 1.1, optional: true, cell: objectText },
    { title: 'Статус', width: 74, cell: (one) => statusLabel(one.transaction_status) },
    amountColumn('Приход', 1),
    amountColumn('Расход', -1),
  ],
});
