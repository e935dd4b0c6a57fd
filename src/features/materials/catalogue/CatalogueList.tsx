/*
 * Draws the searchable list of materials together with their stock. Materials and balances are
 * loaded separately and joined here: the balances are summed per material id, the materials are
 * sorted and then filtered by the query, and each row looks up its own sum. LoadedList sees both
 * loads as one, so a failure of either is shown and a reload repeats both. Archiving is the only
 * request sent from here; the other row actions go straight to the handlers of the owner.
 */
import { Text, View } from 'react-native';
import { archiveMaterial, type Material } from '@/api/materials/materials';
import type { StockBalance } from '@/api/stock/stock';
import { useAction } from '@/core/screen/useAction';
import type { Loaded } from '@/core/screen/useLoad';
import { matchesQuery } from '@/core/text/search';
import { createStyles } from '@/core/theme/theme';
import { CollapseSection } from '@/ui/controls/CollapseSection';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { usePersistedState } from '@/ui/hooks/usePersistedState';
import { LoadedList } from '@/ui/lists/LoadedList';
import { sortByTitle, type TitleSort, TitleSortChips } from '@/ui/lists/titleSort';
import { aggregateStock } from './catalogueRules';
import { MaterialCatalogueRow, type RowActions } from './MaterialCatalogueRow';

export interface CatalogueListProps extends RowActions {
  materials: Loaded<Material[]>;
  balances: Loaded<StockBalance[]>;
  query: string;
  onCreate: () => void;
  onImport: () => void;
  onChanged: () => void;
}

export function CatalogueList(props: CatalogueListProps) {
  const { materials, balances, query, onCreate, onImport, onChanged, onOpenCard, onEdit, onOpenPhoto } = props;
  const styles = useStyles();
  const action = useAction();
  // Anything stored except 'title_desc' counts as ascending, so an unknown or outdated value still
  // gives a valid order.
  const [stored, setSort] = usePersistedState<TitleSort>('crm_sort_materials', 'title_asc');
  const sort = stored === 'title_desc' ? stored : 'title_asc';

  // Until the balances arrive this sums an empty list. The rows can be drawn already, just without
  // the parts on transit and value.
  const stock = aggregateStock(balances.data ?? []);
  const sorted = sortByTitle(materials.data ?? [], ({ title }) => title, sort);
  // The counter above the list and the rows both come from this array, so they agree on what the
  // query lets through.
  const listed = sorted.filter(({ title, unit, article, comment }) =>
    matchesQuery([title, unit, article, comment], query),
  );
  // Apart from error and reload, the state is that of the materials alone. When both loads fail,
  // the error of the materials is the one shown.
  const load = {
    ...materials,
    error: materials.error ?? balances.error,
    // Waits for both reads, so whoever awaits the reload doesn't go on with new materials beside
    // old balances.
    reload: async () => {
      await Promise.all([materials.reload(), balances.reload()]);
    },
  };

  // One handler serves both directions: it sends the opposite of the flag that the row was drawn
  // with.
  const toggleMaterialArchive = ({ id, is_archived }: Material) =>
    action.run({
      record: id,
      send: (org) => archiveMaterial(org, id, !is_archived),
      fail: 'Не удалось изменить',
      then: onChanged,
    });

  return (
    <>
      {query.trim() ? (
        materials.data && <Text style={styles.found}>Найдено: {listed.length}</Text>
      ) : (
        <CollapseSection title="Действия" summary={materials.data && `Материалов: ${listed.length}`}>
          <View style={styles.actions}>
            <TitleSortChips value={sort} onChange={setSort} padded={false} />
            <PrimaryButton title="Завести материал" variant="secondary" onPress={onCreate} />
            <PrimaryButton title="Импорт материалов" variant="secondary" onPress={onImport} />
          </View>
        </CollapseSection>
      )}
      <LoadedList
        load={load}
        data={listed}
        keyExtractor={({ id }) => id}
        renderItem={(material) => (
          <MaterialCatalogueRow
            material={material}
            stock={stock.get(material.id)}
            onOpenCard={onOpenCard}
            onEdit={onEdit}
            onOpenPhoto={onOpenPhoto}
            onToggleArchive={toggleMaterialArchive}
          />
        )}
        hasFilter={query !== ''}
        emptyText="Материалов пока нет"
        expandTitle="Материалы"
      />
    </>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  found: { paddingHorizontal: sizes.screenPadding, fontSize: fonts.sm, color: colors.textSecondary },
  actions: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: sizes.screenPadding,
    paddingTop: 8,
  },
}));
