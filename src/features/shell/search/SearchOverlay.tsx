/*
 * Searches all areas of the app from one sheet. The typed text is debounced and trimmed, loaded
 * through `useLoad`, sorted by kind and drawn as rows, with a heading wherever the kind changes.
 * The outer component does no more than mount or unmount the sheet, so the text and the results
 * live for one opening. Messages and rows share one scrolling area below the search box.
 */
import { useState } from 'react';
import { Pressable, ScrollView, Text, View } from 'react-native';
import { type SearchResult, searchAll } from '@/api/shell/search';
import { EmptyState, ErrorState, Loading } from '@/core/feedback/StateViews';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { openAddress } from '@/core/screen/addresses';
import { useLoad } from '@/core/screen/useLoad';
import { useIsPhone } from '@/core/theme/layout';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';
import { SearchInput } from '@/ui/filters/SearchInput';
import { useDebouncedValue } from '@/ui/hooks/useDebouncedValue';
import { Sheet } from '@/ui/sheets/Sheet';
import { SheetHeader } from '@/ui/sheets/SheetHeader';
import { kindOf, orderByKind } from './searchKinds';

const HINT = 'Ищите по обрывкам: «арматура», «ПН-2», «RT-dd33» — найдём материалы, технику, людей, документы и отчёты.';

interface SearchSheetProps {
  /** Nothing is searched without one. */
  organizationId?: string;
  /**
   * Called by the close button and also before a found record is opened.
   */
  onClose: () => void;
}

/** Finds records of all areas. It opens empty each time: closing drops the text and what is still under way. */
export const SearchOverlay = ({ visible, ...sheet }: SearchSheetProps & { visible: boolean }) =>
  visible ? <SearchSheet {...sheet} /> : null;

function SearchSheet({ organizationId, onClose }: SearchSheetProps) {
  const styles = useStyles();
  const isPhone = useIsPhone();
  // `query` is what the box shows at once; `text` follows it after a pause of 300 ms and is what
  // gets searched.
  const [query, setQuery] = useState('');
  // Trimmed after the pause, so adding a space to 'арматура' gives the same text and no new
  // search.
  const text = useDebouncedValue(query, 300).trim();
  // A blank text resolves to an empty list without a request, so clearing the box also clears the
  // results.
  const found = useLoad([text], async (org) => (text ? searchAll(org, text) : []), 'Поиск недоступен', {
    // On the home screen, which needs no organization.
    enabled: organizationId !== undefined,
  });
  // Equal kinds must stand together, because a heading is drawn wherever a row's type differs from
  // that of the row before; unsorted results would repeat headings.
  const results = orderByKind(found.data ?? []);

  // The sheet is closed before the address opens, so it doesn't stay over the new screen. A result
  // without a path just closes it.
  const open = ({ path }: SearchResult) => {
    onClose();
    if (path) openAddress(path);
  };

  // Submitting matters only after a failure, when the unchanged text would not start a load by
  // itself. Otherwise typing has already started the search.
  const searchAgain = () => {
    if (found.error) void found.reload();
  };

  // The order of the checks counts: a blank text gives the hint whatever the load is doing, and
  // "nothing found" is said only when no load is under way and none has failed. Without an
  // organization the load isn't enabled, so no progress is shown.
  const state = () => {
    if (!text) return <EmptyState text={HINT} />;
    if (found.loading && organizationId) return <Loading />;
    if (found.error) return <ErrorState text={found.error} />;
    // With results this is `false`, which React draws as nothing.
    return results.length === 0 && <EmptyState text={`Ничего не найдено по запросу «${text}».`} />;
  };

  return (
    <Sheet label="Поиск по CRM" onClose={onClose} style={isPhone ? styles.bottom : styles.middle}>
      <SheetHeader title="Поиск по CRM" closeLabel="Закрыть поиск" onClose={onClose} />
      <SearchInput
        value={query}
        onChangeText={setQuery}
        placeholder="Материал, техника, человек, № документа…"
        padded={false}
        autoFocus
        onSubmitEditing={searchAgain}
      />
      <ScrollView keyboardShouldPersistTaps="handled" style={styles.results}>
        {state()}
        {results.map((result, index) => (
          <View key={`${result.type} ${result.id}`}>
            {result.type !== results[index - 1]?.type && (
              <Text style={styles.heading} role="heading">
                {kindOf(result.type).heading.toUpperCase()}
              </Text>
            )}
            <ResultRow result={result} onPress={() => open(result)} />
          </View>
        ))}
      </ScrollView>
    </Sheet>
  );
}

/**
 * The label joins the kind and the title, since the kind is otherwise seen only in the icon and
 * the heading above. For a kind that isn't known, `kindOf` gives its code and a general icon.
 */
function ResultRow({ result, onPress }: { result: SearchResult; onPress: () => void }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { title, subtitle, type } = result;
  const { heading, icon } = kindOf(type);
  return (
    <Pressable
      {...tapsOnce}
      role="button"
      accessibilityLabel={`${heading}: ${title}`}
      style={styles.row}
      onPress={onPress}
    >
      <Icon name={icon} size={22} color={colors.link} />
      <View style={styles.texts}>
        <Text numberOfLines={2} style={styles.name}>
          {title}
        </Text>
        {subtitle ? (
          <Text numberOfLines={1} style={styles.subtitle}>
            {subtitle}
          </Text>
        ) : null}
      </View>
      <Icon name="chevron-right" color={colors.textSecondary} />
    </Pressable>
  );
}

/**
 * `bottom` is for phones and `middle` for wider layouts. `results` takes the height that is left,
 * so long lists scroll inside the sheet.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  // The height is fixed so that the search box doesn't move away from the finger as results come and go.
  bottom: { maxWidth: '100%', height: '90%' },
  middle: { maxWidth: 720, height: '80%', marginVertical: 'auto', borderRadius: sizes.radiusSheet },
  results: { flex: 1 },
  heading: { paddingTop: 12, paddingBottom: 4, fontSize: fonts.xs, fontWeight: '700', color: colors.textSecondary },
  row: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: sizes.gap,
    paddingVertical: 8,
    borderBottomWidth: 1,
    borderBottomColor: colors.border,
  },
  texts: { flex: 1 },
  name: { fontSize: fonts.md, fontWeight: '700', color: colors.text },
  subtitle: { marginTop: 2, fontSize: fonts.sm, color: colors.textSecondary },
}));
