/*
 * Shows the price list with a search box and a button for adding a service. The whole list is
 * loaded by the parent and narrowed here, without another request as the user types. Adding is
 * left to the parent, which opens the sheet.
 */
import type { ServiceCatalogItem } from '@/api/money/soldServices';
import type { Loaded } from '@/core/screen/useLoad';
import { matchesQuery } from '@/core/text/search';
import { createStyles } from '@/core/theme/theme';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { SearchInput } from '@/ui/lists/DataList';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { itemText } from './soldServiceRules';

interface CatalogTabProps {
  catalog: Loaded<ServiceCatalogItem[]>;
  /**
   * The parent shares this text with the accruals tab, so what is typed here narrows that list as
   * well.
   */
  search: string;
  onSearch: (text: string) => void;
  onAdd: () => void;
}

/**
 * A row passes when its title, category or unit matches the search. A failed or unfinished first
 * load counts as an empty list, and LoadedList gets the load itself to tell the cases apart.
 */
export function CatalogTab({ catalog, search, onSearch, onAdd }: CatalogTabProps) {
  const styles = useStyles();
  return (
    <>
      <PrimaryButton title="Добавить услугу в прайс" variant="secondary" onPress={onAdd} style={styles.add} />
      <SearchInput value={search} onChangeText={onSearch} placeholder="Поиск по прайсу…" />
      <LoadedList
        load={catalog}
        data={(catalog.data ?? []).filter(({ title, category, unit }) => matchesQuery([title, category, unit], search))}
        keyExtractor={({ id }) => id}
        renderItem={(item) => <RecordRow title={item.title} titleLines={1} texts={[itemText(item)]} />}
        expandTitle="Прайс"
        emptyText="Прайс пуст"
        hasFilter={search.trim() !== ''}
      />
    </>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  add: { maxWidth: 400, marginHorizontal: sizes.screenPadding, marginBottom: 8 },
}));
