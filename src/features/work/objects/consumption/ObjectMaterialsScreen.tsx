/*
 * Shows what materials an object has used over a period, grouped by material, object or order, and
 * offers the same report as an Excel file. Dates and grouping form one query that drives both the
 * list and the download. The object and its balances are loaded beside the report to supply
 * titles, and a reload repeats all three reads.
 */
import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { View } from 'react-native';
import { type ConsumptionGroup, consumptionExcelPath, getConsumption } from '@/api/stock/consumption';
import { getBalances } from '@/api/stock/stock';
import { getWorkObject } from '@/api/work/workObjects';
import { downloadServerFile, safeFileName } from '@/core/files/files';
import { addressOf } from '@/core/screen/addresses';
import { useAction } from '@/core/screen/useAction';
import { useLoad } from '@/core/screen/useLoad';
import { readDate } from '@/core/text/read';
import { createStyles } from '@/core/theme/theme';
import { PageShell } from '@/features/shell/PageShell';
import { TextLine } from '@/ui/cards/TextLine';
import { DateField, PrimaryButton } from '@/ui/fields/fields';
import { DataList, FilterChips } from '@/ui/lists/DataList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { SummaryBar } from '@/ui/lists/SummaryBar';
import { consumptionFigures, consumptionNote, groupText } from './consumptionTexts';
import { StockOnObject } from './StockOnObject';

/**
 * Kept as literals because the type of the grouping state is taken from these values; a new entry
 * widens that type by itself.
 */
const GROUPINGS = [
  { value: 'material', label: 'По материалам' },
  { value: 'object', label: 'По объектам' },
  { value: 'order', label: 'По нарядам' },
] as const;

/** For a date that is empty or only half typed the server picks that end of the period. */
const dayOf = (text: string) => readDate(text, '').value ?? undefined;

/**
 * A thrown value that isn't an Error has no message to rely on, so it is put into the text as it
 * is.
 */
const failureText = (failure: unknown) =>
  `Не удалось загрузить потребление: ${failure instanceof Error ? failure.message : failure}`;

export function ObjectMaterialsScreen() {
  const styles = useStyles();
  const { id } = useLocalSearchParams<{ id: string }>();
  const [from, setFrom] = useState('');
  const [to, setTo] = useState('');
  const [grouping, setGrouping] = useState<(typeof GROUPINGS)[number]['value']>('material');
  // Rebuilt on each render from the fields. A date that can't be read becomes undefined here, so
  // typing half a date asks for the same period as an empty field.
  const query = { work_object_id: id, date_from: dayOf(from), date_to: dayOf(to), group_by: grouping };
  const enabled = Boolean(id);
  // The query goes in as a filter, apart from the id that the load is keyed by. The grouping is
  // part of it, so choosing another chip changes the request and isn't a regrouping of rows
  // already held.
  const report = useLoad([id], (org) => getConsumption(org, query), failureText, { filter: [query], enabled });
  // These two only give names, so nothing is said when they fail.
  const object = useLoad([id], () => getWorkObject(id), '', { enabled });
  const balances = useLoad([id], (org) => getBalances(org, { object_id: id }), '', { enabled });
  const action = useAction();
  // Also goes into the Excel file's name, so until the object is read, or if that fails, the file
  // is named after the fallback.
  const title = object.data?.title || 'Объект';
  // The first read and later ones are merged, and the list gets the result for both of its flags.
  const isReading = report.loading || report.refreshing;

  const reload = () => Promise.all([report.reload(), object.reload(), balances.reload()]);

  const downloadExcel = () =>
    action.run({
      // Takes the query of the current render, so the file follows the dates and grouping now
      // chosen, even while the list is still loading them. The title is typed by people, hence
      // safeFileName around the whole name.
      send: (org) => downloadServerFile(consumptionExcelPath(org, query), safeFileName(`Потребление_${title}.xlsx`)),
      done: 'Excel сформирован',
      fail: 'Не удалось скачать Excel',
    });

  // Movements without a price get a line of their own, since the group's amount doesn't tell of
  // them.
  const row = (group: ConsumptionGroup) => (
    <RecordRow title={group.title} texts={[groupText(group)]}>
      {group.without_cost_count > 0 && <TextLine text={`Без цены: ${group.without_cost_count}`} kind="danger" />}
    </RecordRow>
  );

  // The summary bar is hidden when the report failed with nothing held, as its figures would then
  // be zeros that look like an answer. While the first read runs those zeros do show. The key
  // joins the group's key with its title, so groups sharing one of the two still differ.
  return (
    <PageShell
      title={`Материалы · ${title}`}
      backMode="history"
      backTo={addressOf('/objects/[id]', { id })}
      backLabel="Объект"
      maxWidth={1100}
    >
      <View style={styles.dates}>
        <DateField label="С" value={from} onChangeText={setFrom} style={styles.date} />
        <DateField label="По" value={to} onChangeText={setTo} style={styles.date} />
      </View>
      <FilterChips options={GROUPINGS} value={grouping} onChange={setGrouping} scrollable />
      {(report.data || !report.error) && (
        <SummaryBar
          items={consumptionFigures(report.data?.totals)}
          note={report.data && consumptionNote(report.data)}
        />
      )}
      <DataList
        data={report.data?.groups ?? []}
        keyExtractor={(group) => `${group.key}-${group.title}`}
        renderItem={row}
        chips={
          <PrimaryButton
            title="Скачать Excel"
            variant="secondary"
            loading={action.busy !== undefined}
            onPress={downloadExcel}
          />
        }
        header={<StockOnObject report={report.data} balances={balances.data} />}
        loading={isReading}
        refreshing={isReading}
        error={report.error}
        onRetry={reload}
        onRefresh={reload}
        emptyText="Потребления за период нет"
        emptyHint="Расход — это выдача или списание с объекта/на объект"
        expandTitle="Потребление материалов"
      />
    </PageShell>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  dates: { flexDirection: 'row', gap: sizes.gap, paddingHorizontal: sizes.screenPadding, paddingBottom: 4 },
  date: { flex: 1, maxWidth: 240 },
}));
