/*
 * Draws the journal's pages of movements, as table rows or as narrow cards, and carries out the
 * actions on them. Opening goes to the movement's address, a retry posts a sale's money again, and
 * a reversal opens a sheet for the chosen row. After a successful retry or a reversal the journal
 * is reloaded, so the rows come from the server and are not patched here.
 */
import { type ReactNode, useState } from 'react';
import type { Id } from '@/api/common/types';
import { getMovement, type MaterialMovement, retrySaleFinance } from '@/api/stock/movements';
import { openAddress } from '@/core/screen/addresses';
import { rowAsShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import { quantityText } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { movementHref } from '@/features/stock/movement/movementCard';
import { financeWarning, typeLabel, withReversals } from '@/features/stock/movement/movementLines';
import { ReversalSheet } from '@/features/stock/movement/Reversal';
import { PagedList } from '@/ui/lists/PagedList';
import type { TableSpec } from '@/ui/lists/Table';
import type { Paged } from '@/ui/lists/usePagedList';
import { FinanceRetry, needsRetry } from './FinanceRetry';
import { type DocumentLinks, JournalRow, openLabel } from './JournalRow';
import { JOURNAL_COLUMNS } from './journalColumns';

interface JournalListProps extends DocumentLinks {
  journal: Paged<MaterialMovement>;
  hasFilter: boolean;
  chips: ReactNode;
}

/** What the row says of a sale's money. */
const saleMoneySeen = (sale: MaterialMovement) => [financeWarning(sale), sale.amount];

/**
 * Unwraps the movement from the reply, so that a fresh read has the same shape as a row of the
 * list.
 */
const readRow = async (org: Id, id: Id) => (await getMovement(org, id)).movement;

const open = ({ id }: MaterialMovement) => openAddress(movementHref(id));

/** The rows of the journal, and what can be done in them. */
export function JournalList({ journal, hasFilter, chips, onOpenReceipt, onOpenSale }: JournalListProps) {
  const { reload } = journal;
  const { run } = useAction();
  // The movement whose reversal sheet is open; undefined means that no sheet is shown.
  const [reversing, setReversing] = useState<MaterialMovement>();

  // Shared by the table and the narrow rows, so a retry behaves alike in both. The action is tied
  // to the row's id through `record`.
  const retryFinance = (row: MaterialMovement) =>
    run({
      record: row.id,
      // The warning and the amount are named as what the user saw of this row; a change to the
      // row's text about money belongs in `saleMoneySeen` too.
      send: (org) => rowAsShown(org, { row, seen: saleMoneySeen, list: journal, read: readRow }, retrySaleFinance),
      // A request that succeeds may still return a sale with a finance warning. That case is
      // reported as an error with the warning's text, and the success message is kept for a sale
      // without one.
      done: (sale) => {
        const warning = financeWarning(sale);
        return warning ? { text: `Повтор: ${warning}`, kind: 'error' } : 'Проводки продажи выполнены';
      },
      fail: 'Не удалось повторить проводки',
      then: reload,
    });

  const table: TableSpec<MaterialMovement> = {
    columns: JOURNAL_COLUMNS,
    onPress: open,
    label: openLabel,
    // In the table the warning stands under the row, cut to 2 lines; the narrow card allows it 3.
    // Both ask `needsRetry` first.
    below: (movement) =>
      needsRetry(movement) && <FinanceRetry movement={movement} onRetryFinance={retryFinance} lines={2} />,
  };
  // The row gets callbacks and no state of its own: `setReversing` is passed as it is, so a press
  // on the reversal link stores the movement and thereby opens the sheet below.
  const renderRow = (movement: MaterialMovement) => (
    <JournalRow
      movement={movement}
      onRetryFinance={retryFinance}
      onOpen={open}
      onReverse={setReversing}
      onOpenReceipt={onOpenReceipt}
      onOpenSale={onOpenSale}
    />
  );
  return (
    <>
      <PagedList
        load={journal}
        data={journal.data && withReversals(journal.data)}
        renderItem={renderRow}
        table={table}
        chips={chips}
        expandTitle="Движения"
        hasFilter={hasFilter}
        emptyText="Движений пока нет"
        filteredEmptyText="Ничего не найдено — измените материал, место или период"
      />
      {reversing && (
        <ReversalSheet
          movementId={reversing.id}
          subject={joinParts([
            typeLabel(reversing),
            reversing.material_title,
            quantityText(reversing.quantity, reversing.unit),
          ])}
          message="Будет создана обратная запись. Исходное движение останется в журнале — это история, её не редактируем. Продажи сторнируются документом возврата."
          onClose={() => setReversing(undefined)}
          onReversed={reload}
        />
      )}
    </>
  );
}
