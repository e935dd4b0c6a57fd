/*
 * Shows the stock card of one material in a sheet, with search, a larger size on wide windows, and
 * reversal of a movement. The movements are loaded once for the sheet, prepared by withReversals
 * and narrowed by searchEntries, and the result feeds the count in the heading, the figures and
 * the list alike. Opening a movement leaves the sheet after noting how to return to it. Reversing
 * one opens a second sheet beside this one, and its success reloads the card.
 */
import { useDeferredValue, useState } from 'react';
import { Text, View } from 'react-native';
import type { Id } from '@/api/common/types';
import { getMaterialCard, type MaterialStockCard } from '@/api/stock/movements';
import { type Loaded, useLoad } from '@/core/screen/useLoad';
import { quantityText } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { useIsPhone } from '@/core/theme/layout';
import { createStyles } from '@/core/theme/theme';
import { MovementFigures } from '@/features/stock/movement/MovementFigures';
import { movementHref } from '@/features/stock/movement/movementCard';
import { captioned, typeLabel, withReversals } from '@/features/stock/movement/movementLines';
import { ReversalSheet } from '@/features/stock/movement/Reversal';
import { leaveCard, type ReturnTo } from '@/features/stock/returnContext';
import { IconButton } from '@/ui/controls/IconButton';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { SearchInput } from '@/ui/filters/SearchInput';
import { LoadedList } from '@/ui/lists/LoadedList';
import { Sheet } from '@/ui/sheets/Sheet';
import { SheetHeader } from '@/ui/sheets/SheetHeader';
import { MaterialDetails } from './MaterialDetails';
import { type EntryActions, StockCardRow } from './StockCardRow';
import { type StockCardEntry, searchEntries } from './stockCardRules';
import { stockCardTable } from './stockCardTable';

interface MaterialCardSheetProps {
  materialId: Id;
  /**
   * Comes from the caller, so the heading has a name before the card has loaded and also when
   * loading fails.
   */
  materialTitle: string;
  /**
   * Where the card was opened from. It is passed on when a movement is opened, so that the way
   * back leads to the same place.
   */
  returnTo?: ReturnTo;
  onClose: () => void;
  /** A reversal has changed what is in stock. */
  onChanged?: () => void;
}

/** The stock card (form M-17): every movement of one material, with what was left after it. */
export function MaterialCardSheet({ materialId, materialTitle, returnTo, onClose, onChanged }: MaterialCardSheetProps) {
  const styles = useStyles();
  const isPhone = useIsPhone();
  const [expanded, setExpanded] = useState(false);
  const [search, setSearch] = useState('');
  // The movement whose reversal is being confirmed; undefined keeps the second sheet closed.
  const [reversing, setReversing] = useState<StockCardEntry>();
  const card = useLoad([], (org) => getMaterialCard(org, materialId), 'Не удалось загрузить карточку', {
    about: materialId,
  });

  // Deferred, so that typing stays quick while a long list is filtered. Trimmed, so that spaces
  // alone don't count as a search and the list doesn't speak of a filter.
  const query = useDeferredValue(search).trim();
  const unit = card.data?.unit;
  // Empty while loading and after a failed load. The search field depends on this full list and
  // not on the filtered one, or it would vanish as soon as nothing matched and the text couldn't
  // be cleared.
  const entries = withReversals(card.data?.movements ?? []);
  const shown = searchEntries(entries, query);
  // With a search that finds one of two movements this reads "1 из 2"; without a search it is just
  // 2.
  const count = query ? `${shown.length} из ${entries.length}` : shown.length;
  // The count is left out until there is data, so that a card still loading doesn't claim to have
  // no operations.
  const heading = joinParts([materialTitle, captioned('ед. изм.:', unit), card.data && `операций: ${count}`]);

  // Keeps the material's id and title as the sheet to reopen, and hands over onClose, because this
  // sheet has to give way to the movement's page.
  const open = ({ id }: StockCardEntry) =>
    leaveCard(movementHref(id), {
      modal: { kind: 'material', id: materialId, title: materialTitle },
      returnTo,
      onClose,
    });

  // Tells the owner first, as its stock figures are out of date too, then returns the reload so
  // that the reversal sheet can wait for it.
  const showReversed = () => {
    onChanged?.();
    return card.reload();
  };

  // Used on wide windows only. A phone has its own size and no button to expand, so the flag has
  // no effect there.
  const panel = expanded ? styles.expanded : styles.panel;
  return (
    <>
      <Sheet
        label="Карточка М-17"
        centred
        wide
        style={isPhone ? styles.sheet : panel}
        onClose={onClose}
        foot={<PrimaryButton title="Закрыть" variant="secondary" wayOut onPress={onClose} />}
      >
        <SheetHeader title="Карточка М-17" closeLabel="Закрыть карточку М-17" onClose={onClose}>
          {!isPhone && (
            <IconButton
              icon={expanded ? 'arrow-collapse' : 'arrow-expand'}
              label={expanded ? 'Свернуть карточку' : 'Развернуть карточку на весь экран'}
              onPress={() => setExpanded(!expanded)}
            />
          )}
        </SheetHeader>
        <Text style={styles.heading}>{heading}</Text>
        {entries.length > 0 && (
          <SearchInput
            value={search}
            onChangeText={setSearch}
            placeholder="Поиск: ПН-N, № входящего документа, поставщик…"
            padded={false}
          />
        )}
        <Entries card={card} shown={shown} hasFilter={query !== ''} onOpen={open} onReverse={setReversing} />
      </Sheet>
      {reversing && (
        <ReversalSheet
          movementId={reversing.id}
          subject={joinParts([typeLabel(reversing), quantityText(reversing.quantity, reversing.unit || unit)])}
          message="Будет создана обратная запись. Исходное движение останется в журнале."
          onClose={() => setReversing(undefined)}
          onReversed={showReversed}
        />
      )}
    </>
  );
}

interface EntriesProps extends EntryActions {
  /**
   * The whole load and not just its data, since the list also has to show loading and failure.
   */
  card: Loaded<MaterialStockCard>;
  /**
   * The movements left after the search; the load above still holds the unfiltered ones.
   */
  shown: readonly StockCardEntry[];
  hasFilter: boolean;
}

function Entries({ card, shown, hasFilter, onOpen, onReverse }: EntriesProps) {
  const styles = useStyles();
  // Nothing is drawn above the list until the card has arrived. The figures are taken from the
  // movements shown, so they follow the search and go away when it finds none, while the
  // material's details stay.
  const header = card.data && (
    <View style={styles.above}>
      <MaterialDetails card={card.data} />
      {shown.length > 0 && <MovementFigures movements={shown} style={styles.figures} />}
    </View>
  );
  // Gets both layouts, cards for a narrow window and a table for a wide one, with the same
  // handlers, so a new action has to be added to both. The filter flag tells a material without
  // movements from a search without matches.
  return (
    <LoadedList
      load={card}
      data={shown}
      keyExtractor={({ id }) => id}
      renderItem={(entry) => <StockCardRow entry={entry} onOpen={onOpen} onReverse={onReverse} />}
      table={stockCardTable(card.data?.unit, { onOpen, onReverse })}
      header={header}
      hasFilter={hasFilter}
      emptyText="Движений по материалу нет."
      filteredEmptyText="По запросу движений не найдено"
      expandable={false}
      pullable={false}
      contentStyle={styles.list}
    />
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  // The list draws only the rows in view, for which it needs a height.
  sheet: { height: '92%', maxHeight: '92%' },
  panel: { width: '92%', height: '85%' },
  expanded: { width: '96%', maxWidth: '96%', height: '92%', maxHeight: '94%' },
  heading: { marginBottom: 8, fontSize: fonts.sm, fontWeight: '600', color: colors.text },
  above: { gap: 8 },
  figures: { marginHorizontal: 0, marginBottom: 0 },
  list: { maxWidth: '100%', paddingHorizontal: 0, paddingBottom: 0 },
}));
