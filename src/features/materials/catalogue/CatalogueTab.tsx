/*
 * Puts the search field above the catalogue list. The field shows the typed text at once, while
 * the list filters by a deferred copy, so that typing stays smooth when many rows have to be drawn
 * again.
 */
import { useDeferredValue } from 'react';
import { SearchInput } from '@/ui/filters/SearchInput';
import { CatalogueList, type CatalogueListProps } from './CatalogueList';

/**
 * The query is left out because it is derived here from the search text.
 */
interface CatalogueTabProps extends Omit<CatalogueListProps, 'query'> {
  /** Held by the screen, so that it outlasts a visit to another tab. */
  search: string;
  onSearch: (text: string) => void;
}

export function CatalogueTab(props: CatalogueTabProps) {
  const query = useDeferredValue(props.search);
  return (
    <>
      <SearchInput value={props.search} onChangeText={props.onSearch} placeholder="Поиск материала…" />
      <CatalogueList
        materials={props.materials}
        balances={props.balances}
        query={query}
        onCreate={props.onCreate}
        onImport={props.onImport}
        onChanged={props.onChanged}
        onOpenCard={props.onOpenCard}
        onEdit={props.onEdit}
        onOpenPhoto={props.onOpenPhoto}
      />
    </>
  );
}
