/*
 * Shows service accruals with status chips and a search box, and puts payment and cancellation
 * buttons on the rows that allow them. The parent holds the status, the search text and the loaded
 * list, so switching tabs doesn't lose them. Status is filtered here over the rows already read,
 * while the search text goes up to the parent. Paying is handed to the parent through onPay;
 * cancelling is sent from here and ends with onChanged.
 */
import { cancelServiceIncome, INCOME_STATUS_LABELS, type ServiceIncome } from '@/api/money/soldServices';
import { useAction } from '@/core/screen/useAction';
import type { Loaded } from '@/core/screen/useLoad';
import { labelOf } from '@/core/text/text';
import { useTheme } from '@/core/theme/theme';
import type { BadgeTone } from '@/ui/controls/Badge';
import { FilterChips, SearchInput } from '@/ui/lists/DataList';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { accrualTexts } from './soldServiceRules';

/**
 * 'all' is not a status of an accrual but switches the filter off. Canceled accruals have no chip
 * of their own, so they show up under 'all' alone.
 */
const STATUSES = [
  { value: 'all', label: 'Все' },
  { value: 'accrued', label: 'Начислено' },
  { value: 'partially_paid', label: 'Частично' },
  { value: 'paid', label: 'Оплачено' },
];

/**
 * A status without an entry here, such as 'canceled', gets an undefined tone.
 */
const TONES: Record<string, BadgeTone> = { accrued: 'primary', partially_paid: 'warning', paid: 'success' };

interface AccrualsTabProps {
  /** Narrowed by the search on the server. */
  incomes: Loaded<ServiceIncome[]>;
  status: string;
  onStatus: (status: string) => void;
  search: string;
  onSearch: (text: string) => void;
  onPay: (income: ServiceIncome) => void;
  onChanged: () => unknown;
}

export function AccrualsTab({ incomes, status, onStatus, search, onSearch, onPay, onChanged }: AccrualsTabProps) {
  const { colors } = useTheme();
  const action = useAction();

  const doCancel = ({ id }: ServiceIncome) =>
    action.run({
      record: id,
      send: (org) => cancelServiceIncome(org, id, 'Отмена начисления'),
      done: 'Начисление отменено',
      fail: 'Не удалось отменить',
      then: onChanged,
    });

  // Payment needs a positive rest and a status other than canceled; cancelling needs exactly
  // 'accrued'. A partially paid accrual with 500 left can be paid but not canceled, and a paid one
  // with nothing left offers neither.
  const row = (income: ServiceIncome) => (
    <RecordRow
      title={`${income.number} · ${income.title}`}
      titleLines={1}
      badges={[{ label: labelOf(INCOME_STATUS_LABELS, income.status), tone: TONES[income.status] }]}
      texts={accrualTexts(income)}
      buttons={[
        income.remaining > 0 &&
          income.status !== 'canceled' && {
            icon: 'cash-plus',
            label: `Оплатить ${income.number}`,
            onPress: () => onPay(income),
          },
        income.status === 'accrued' && {
          icon: 'close-circle-outline',
          label: `Отменить ${income.number}`,
          color: colors.danger,
          onPress: () => doCancel(income),
        },
      ]}
    />
  );

  return (
    <>
      <FilterChips options={STATUSES} value={status} onChange={onStatus} scrollable />
      <SearchInput value={search} onChangeText={onSearch} placeholder="Поиск: услуга, клиент, объект, номер…" />
      <LoadedList
        load={incomes}
        data={(incomes.data ?? []).filter((income) => status === 'all' || income.status === status)}
        keyExtractor={({ id }) => id}
        renderItem={row}
        expandTitle="Начисления"
        emptyText="Начислений услуг пока нет"
        hasFilter={search.trim() !== '' || status !== 'all'}
      />
    </>
  );
}
