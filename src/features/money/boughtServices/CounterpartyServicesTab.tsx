/*
 * Draws a searchable journal of bought services and the sheet in which one is added or edited. The
 * filter form feeds both the request to the server and a second, local sift of the loaded rows by
 * the typed text. The steps of a row and the saving of the sheet end in the same `changed`, which
 * reads the journal again before the parent is told. A single `sheet` state decides whether the
 * form is open and for which service.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { type CounterpartyService, listCounterpartyServices } from '@/api/money/counterpartyServices';
import type { FinanceSummary } from '@/api/money/financeRecords';
import { getCounterparties } from '@/api/people/counterparties';
import type { WorkObject } from '@/api/work/workObjects';
import { useForm } from '@/core/screen/useForm';
import { type Choices, useList } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { containsQuery } from '@/core/text/search';
import { createStyles } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FilterChips, SearchInput } from '@/ui/lists/DataList';
import { LoadedList } from '@/ui/lists/LoadedList';
import { CreatableSelect, titleOption } from '@/ui/pickers/CreatableSelect';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import { BoughtServiceRow } from './BoughtServiceRow';
import { BoughtServiceSheet } from './BoughtServiceSheet';
import { totalsText } from './boughtServiceRules';
import { useServiceActions } from './useServiceActions';

/**
 * The chosen value goes into the request as it stands, save for 'all', which is turned into no
 * status at all.
 */
const STATUSES = [
  { value: 'all', label: 'Все' },
  { value: 'open', label: 'Открытые' },
  { value: 'closed', label: 'Закрытые' },
  { value: 'paid', label: 'Оплаченные' },
  { value: 'canceled', label: 'Отменённые' },
];

interface CounterpartyServicesTabProps {
  /**
   * Serves both the filter above the list and the form in the sheet, so the two offer the same
   * objects.
   */
  objects: Choices<WorkObject>;
  /** For the form, which tells what an object has left. */
  summary?: FinanceSummary | null;
  /** Follows every change, once the journal is read anew. */
  onChanged?: () => unknown;
}

/** The journal of the services that the organization has bought. */
export function CounterpartyServicesTab({ objects, summary, onChanged }: CounterpartyServicesTabProps) {
  const styles = useStyles();
  // Empty strings mean that nothing is chosen in the two pickers, as 'all' does for the status.
  const filters = useForm({ status: 'all', counterparty: '', object: '', search: '' });
  // Undefined keeps the sheet closed, an empty object opens a blank form, and an object with a
  // service opens that service for editing.
  const [sheet, setSheet] = useState<{ service?: CounterpartyService }>();
  const { status, counterparty, object, search } = filters.values;
  // A search of spaces alone counts as none: it sends no `q` and doesn't set `hasFilter`.
  const typed = search.trim();
  // Each unset filter becomes undefined rather than 'all' or an empty string. `hasFilter` relies
  // on this, since it takes any truthy value here for a filter that is set.
  const chosen = {
    status: status === 'all' ? undefined : status,
    counterparty_id: counterparty || undefined,
    work_object_id: object || undefined,
  };
  // At most 500 services are asked for. The totals in the head are counted from what this load
  // returns, so they follow the filters and cover no more than those services.
  const services = useLoad(
    [],
    (org) => listCounterpartyServices(org, { ...chosen, q: typed || undefined, limit: 500 }),
    'Не удалось загрузить услуги',
    { filter: [chosen], typed, sifted: 'typed' },
  );
  const counterparties = useList([], getCounterparties, 'Не удалось загрузить контрагентов');

  // The journal is awaited first, so by the time the parent hears of the change the reload has
  // ended. A parent that gives no `onChanged` is simply skipped.
  const changed = async () => {
    await services.reload();
    await onChanged?.();
  };
  const close = () => setSheet(undefined);
  const steps = useServiceActions(services, changed);
  // Editing joins the steps here because it only opens the sheet, while the others send a request
  // of their own.
  const actions = { ...steps, edit: (service: CounterpartyService) => setSheet({ service }) };

  // The rows are narrowed at once by what is typed, with the same four fields that a row can be
  // recognized by. The totals use the unsifted data, so this step doesn't change them by itself.
  // Before the first answer the list is empty rather than undefined.
  const shown = (services.data ?? []).filter((service) =>
    containsQuery([service.number, service.counterparty_name, service.work_object_title, service.description], search),
  );

  return (
    <>
      <View style={styles.head}>
        <View style={styles.titleLine}>
          <Text role="heading" style={styles.title}>
            Услуги контрагентов
          </Text>
          <PrimaryButton title="＋ Услуга" onPress={() => setSheet({})} />
        </View>
        {services.data && <TextLine text={totalsText(services.data)} kind="muted" />}
      </View>
      <SearchInput
        value={search}
        onChangeText={(text) => filters.put({ search: text })}
        placeholder="Номер, контрагент, объект, описание…"
      />
      <FilterChips options={STATUSES} value={status} onChange={(next) => filters.put({ status: next })} scrollable />
      <LoadedList
        load={services}
        data={shown}
        keyExtractor={({ id }) => id}
        renderItem={(service) => <BoughtServiceRow service={service} actions={actions} />}
        chips={
          <View style={styles.pickers}>
            <CreatableSelect
              {...filters.pick('counterparty')}
              label="Контрагент"
              none="Все контрагенты"
              placeholder="Все контрагенты"
              list={counterparties}
              toOption={titleOption}
              style={styles.picker}
            />
            <ObjectPicker
              {...filters.pick('object')}
              none="Все объекты"
              placeholder="Все объекты"
              list={objects}
              creatable={false}
              style={styles.picker}
            />
          </View>
        }
        expandTitle="Услуги контрагентов"
        emptyText="Услуг пока нет"
        hasFilter={typed !== '' || Object.values(chosen).some(Boolean)}
      />
      {sheet && (
        <BoughtServiceSheet
          service={sheet.service}
          counterparties={counterparties}
          objects={objects}
          summary={summary}
          onClose={close}
          onSaved={changed}
        />
      )}
    </>
  );
}

/**
 * The title takes the free width and so pushes the button to the far edge; the two pickers share
 * their line equally.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  head: { gap: 4, paddingHorizontal: sizes.screenPadding, paddingBottom: 8 },
  titleLine: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flex: 1, fontSize: fonts.lg, fontWeight: '700', color: colors.text },
  pickers: { flex: 1, flexDirection: 'row', gap: 8 },
  picker: { flex: 1 },
}));
