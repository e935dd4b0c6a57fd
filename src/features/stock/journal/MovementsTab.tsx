/*
 * Puts the stock journal together: filters on top, a banner when one document narrows it, the
 * figures of the loaded rows, and the list. The filter values live here and the document comes
 * from the parent; both are merged into one query, which drives the paged reads. The figures and
 * the list share the same loaded pages, so they describe the same rows.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { getMovements } from '@/api/stock/movements';
import { createStyles, useTheme } from '@/core/theme/theme';
import type { JournalDocument } from '@/features/stock/documentRef';
import { MovementFigures } from '@/features/stock/movement/MovementFigures';
import { Icon } from '@/ui/controls/Icon';
import { TextLink } from '@/ui/controls/TextLink';
import { FilterChips } from '@/ui/filters/FilterChips';
import { FilterMenu } from '@/ui/filters/FilterMenu';
import type { FilterValues } from '@/ui/filters/filterSpecs';
import { foundCount } from '@/ui/lists/foundCount';
import { usePagedList } from '@/ui/lists/usePagedList';
import { JournalList } from './JournalList';
import type { DocumentLinks } from './JournalRow';
import { buildMovementQuery, type FilterLists, movementFilterSpecs } from './movementFilters';

interface MovementsTabProps extends FilterLists, DocumentLinks {
  /** The first page is read again whenever it changes. */
  dataVersion: number;
  /** Only its movements are shown. */
  document?: JournalDocument;
  /**
   * The parent owns the document, so clearing it has to go through this callback.
   */
  onClearDocument: () => void;
}

/**
 * The empty value stands for no type filter; it is also what the chips show while no type is set.
 */
const QUICK_TYPES = [
  { value: '', label: 'Все движения' },
  { value: 'receipt', label: 'Поставки (приход)' },
];
const CAPPED = 'Показаны последние 1000 операций — уточните период или фильтры';

export function MovementsTab(props: MovementsTabProps) {
  const { materials, warehouses, objects, counterparties, dataVersion, document } = props;
  const { onClearDocument, onOpenReceipt, onOpenSale } = props;
  const [values, setValues] = useState<FilterValues>({});
  const query = buildMovementQuery(values, document);
  // Typed text is split from the filters that are picked, because the paged list takes the two
  // separately below. The defaults turn missing text into an empty string.
  const { receipt_number = '', q = '', ...chosen } = query;
  // The request sends the full query, while `chosen` and `typed` only tell the list what has
  // changed. A filter missing from both would be sent without being reported as a change. The line
  // break keeps the two texts apart: "ПН-1" with "н" differs from "ПН-1н" alone.
  const journal = usePagedList(
    [document?.id],
    (org, page) => getMovements(org, { ...query, ...page }),
    'Не удалось загрузить движения',
    {
      filter: [chosen],
      typed: (receipt_number || q) && `${receipt_number}\n${q}`,
      version: dataVersion,
      fixedError: true,
    },
  );

  // Builds on the previous values, so two changes in a row don't overwrite each other. The chips
  // write to the same `type` key that the query reads.
  const change = (key: string, value: string | null) => setValues((before) => ({ ...before, [key]: value }));
  // Clears both sources of narrowing; emptying the values alone would leave the document's filter
  // in force.
  const reset = () => {
    setValues({});
    onClearDocument();
  };

  const chips = (
    <FilterChips
      options={QUICK_TYPES}
      value={values.type ?? ''}
      onChange={(type) => change('type', type)}
      padded={false}
    />
  );
  return (
    <>
      <FilterMenu
        specs={movementFilterSpecs({ materials, warehouses, objects, counterparties })}
        values={values}
        onChange={change}
        searchValue={values.q ?? ''}
        onSearchChange={(text) => change('q', text)}
        searchPlaceholder="Поиск: материал, объект/склад, поставщик, № ПН…"
        resultCount={foundCount(journal, journal.data)}
        onReset={reset}
      />
      {document && <DocumentBanner number={document.number} onClear={onClearDocument} />}
      {journal.data && <MovementFigures movements={journal.data} note={journal.capped ? CAPPED : undefined} />}
      <JournalList
        journal={journal}
        hasFilter={Object.values(values).some(Boolean)}
        chips={chips}
        onOpenReceipt={onOpenReceipt}
        onOpenSale={onOpenSale}
      />
    </>
  );
}

/**
 * Names the document that narrows the journal. Its link drops that filter only and leaves the
 * other values as they are, unlike the menu's reset.
 */
function DocumentBanner({ number, onClear }: { number: string; onClear: () => void }) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <View style={styles.banner}>
      <Icon name="file-document-outline" size={18} color={colors.link} />
      <Text style={styles.bannerText}>Движения документа: {number}</Text>
      <TextLink title="Сбросить" label="Сбросить фильтр по документу" onPress={onClear} />
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    marginHorizontal: sizes.screenPadding,
    marginBottom: 8,
    paddingHorizontal: 12,
    borderRadius: sizes.radiusSm,
    backgroundColor: colors.taskWorking,
  },
  bannerText: { flex: 1, fontSize: fonts.sm, fontWeight: '600', color: colors.text },
}));
