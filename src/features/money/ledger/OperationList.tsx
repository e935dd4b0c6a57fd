import type { ReactElement } from 'react';
import { View } from 'react-native';
import { OPERATION_TYPE_LABELS } from '@/api/money/finance';
import type { FinanceOperation } from '@/api/money/financeRecords';
import { openAddress } from '@/core/screen/addresses';
import { useAction } from '@/core/screen/useAction';
import { useSessionStore } from '@/core/session/sessionStore';
import { kopecks } from '@/core/text/format';
import { labelOf } from '@/core/text/text';
import { createStyles, useTheme } from '@/core/theme/theme';
import { changeOf, feedActions, isReversible } from '@/features/money/operation/operationActions';
import { IconButton } from '@/ui/controls/IconButton';
import { LoadedList } from '@/ui/lists/LoadedList';
import { MoneyOperationCard } from './MoneyOperationCard';
import { moneyTable } from './moneyTable';
import type { Catalogs } from './operationTexts';
import type { LoadedOperations } from './useOperations';

export interface FeedHandlers {
  onReject: (expense: FinanceOperation) => void;
  /** An operation was accepted or reversed. */
  onChanged: () => unknown;
}

interface OperationListProps extends FeedHandlers {
  operations: LoadedOperations;
  rows: FinanceOperation[];
  catalogs: Catalogs;
  hasFilter: boolean;
  /** Scrolls away with the rows; it brings its own side spacing. */
  header: ReactElement;
}

const open = ({ _id }: FinanceOperation) => openAddress('/money/[id]', { id: _id });

/** The feed with its quick actions or, in a wide window, the table. */
export function OperationList(props: OperationListProps) {
  const { operations, rows, catalogs, hasFilter, header, onReject, onChanged } = props;
  const styles = useStyles();
  const { colors } = useTheme();
  const userId = useSessionStore((session) => session.userId);
  const action = useAction();
  const disabled = action.busy !== undefined;

  const accept = (expense: FinanceOperation) =>
    action.run({ ...changeOf('accept_expense', expense), fail: 'Не удалось согласовать', then: onChanged });

  const reverse = (operation: FinanceOperation) =>
    action.run({
      ask: {
        title: 'Сторнировать операцию?',
        message: `${labelOf(OPERATION_TYPE_LABELS, operation.transaction_type)} на ${kopecks(operation.amount)}`,
        confirmText: 'Сторнировать',
        destructive: true,
      },
      ...changeOf('reverse_operation', operation, 'Сторно из мобильного приложения'),
      fail: 'Не удалось сторнировать',
      then: onChanged,
    });

  const buttonsOf = (one: FinanceOperation) => {
    if (isReversible(one)) {
      return <IconButton icon="backup-restore" label="Сторно" disabled={disabled} onPress={() => reverse(one)} />;
    }
    if (feedActions(one, userId).length === 0) return null;
    return (
      <>
        <IconButton
          icon="check-circle-outline"
          label="Принять"
          color={colors.income}
          disabled={disabled}
          onPress={() => accept(one)}
        />
        <IconButton
          icon="close-circle-outline"
          label="Отклонить"
          color={colors.danger}
          disabled={disabled}
          onPress={() => onReject(one)}
        />
      </>
    );
  };

  // A list that couldn't be read at all draws no header.
  const hasFailed = Boolean(operations.error) && !operations.data;
  return (
    <>
      {hasFailed && header}
      <LoadedList
        load={operations}
        data={rows}
        keyExtractor={({ _id }) => _id}
        renderItem={(one) => (
          <MoneyOperationCard operation={one} catalogs={catalogs} onOpen={open} rightActions={buttonsOf(one)} />
        )}
        table={moneyTable(catalogs, open)}
        header={<View style={styles.header}>{header}</View>}
        hasFilter={hasFilter}
        expandTitle="Операции"
        emptyText="Операций пока нет"
      />
    </>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  header: { marginHorizontal: -sizes.screenPadding },
}));
