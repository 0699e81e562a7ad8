/*
 * Shows two ways to find a supplier: a typeahead field, and a search box with a separate list of
 * hits. Each half keeps its own text and selection, so using one doesn't affect the other. Both
 * pass the same token to the supplier search code.
 */
import { useState } from 'react';
import { View } from 'react-native';

import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { SupplierCatalogHitList } from '@/ui/suppliers/SupplierCatalogHitList';
import { SupplierTypeaheadSelect } from '@/ui/suppliers/SupplierTypeaheadSelect';
import { useSupplierCatalogSearch } from '@/ui/suppliers/useSupplierCatalogSearch';
import type { TypeaheadOption } from '@/ui/typeahead/types';

const TOKEN = 'a token';
/**
 * Handed to the typeahead as an extra option. Its id appears in the hint as "Chosen: held" once it
 * is picked.
 */
const HELD = [{ id: 'held', label: 'Baraka Garage', subtitle: 'Used last week' }];

export default function Suppliers() {
  const [text, setText] = useState('');
  const [chosen, setChosen] = useState<TypeaheadOption | null>(null);
  return (
    <View style={{ gap: 16 }}>
      <SupplierTypeaheadSelect
        token={TOKEN}
        label="Supplier"
        placeholder="Type a name"
        extraOptions={HELD}
        value={text}
        chosen={chosen}
        onChangeText={(next) => {
          setText(next);
          // Without this, the hint would go on naming a supplier that the edited text no longer
          // matches.
          setChosen(null);
        }}
        onSelect={setChosen}
        hint={chosen ? `Chosen: ${chosen.id}` : 'None chosen'}
      />
      <Catalogue />
    </View>
  );
}

function Catalogue() {
  const [text, setText] = useState('');
  // Only the id is kept, so the selection outlasts a change of the hits and shows again when that
  // supplier returns.
  const [selectedId, setSelectedId] = useState('');
  // The hook takes the current text on every render. Its hits and status feed the list, and its
  // retry function is wired to the list's retry action.
  const { hits, status, retry } = useSupplierCatalogSearch(TOKEN, text);
  return (
    <View style={{ gap: 8 }}>
      <SearchTextField placeholder="Search the catalogue" value={text} onChangeText={setText} />
      <SupplierCatalogHitList
        hits={hits}
        status={status}
        selectedId={selectedId}
        onSelect={({ id }) => setSelectedId(id)}
        onRetry={retry}
      />
    </View>
  );
}
