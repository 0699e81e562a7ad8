import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import type { OpenList } from '@/resource-list/contract/openList';
import { loadSlice, rowCountText } from '@/resource-list/engine/loadSlice';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { useSettledState } from '@/resource-list/engine/useSettledState';
import { viewSlice } from '@/resource-list/engine/viewSlice';
import { FilterChip, FilterChipRow, FilterChips } from '@/ui/buttons/FilterChips';

import { countCustomers, countRouteTypes } from './trackingCounts';
import { IDLE_DAYS } from './trackingRows';
import { trackingSlice } from './trackingSlice';

const SEARCHES = [
  { value: 'all', label: 'Search: All' },
  { value: 'customer', label: 'By Customer' },
  { value: 'truck', label: 'By Truck' },
  { value: 'driver', label: 'By Driver' },
  { value: 'trip', label: 'By Trip' },
] as const;

/** On a desk the trucks get the height: what is seldom chosen is folded away while it narrows nothing. */
export function TrackingFilters() {
  const { isWide } = useLayoutBreakpoint();
  const [isOpen, setOpen] = useState(false);
  const isNarrowed = useListState((open) => {
    const { trackingRouteTypeFilter, trackingIdleOnly } = open.read(trackingSlice);
    return trackingRouteTypeFilter !== 'all' || trackingIdleOnly;
  });
  const showsAll = !isWide || isOpen || isNarrowed;
  return (
    <>
      {isWide && (
        <FilterChipRow label="Further filters">
          <FilterChip label="More filters" selected={showsAll} onPress={() => setOpen(!isOpen)} />
        </FilterChipRow>
      )}
      <SearchModes isFolded={!isOpen} />
      {showsAll && <RouteTypes />}
      {showsAll && <Customers />}
    </>
  );
}

function SearchModes({ isFolded }: { readonly isFolded: boolean }) {
  const list = useOpenList();
  const mode = useListState((open) => open.read(trackingSlice).trackingSearchMode);
  const isSearching = useListState((open) => open.read(viewSlice).query !== '');
  // They come with the first letter: until then the rows need the place.
  if (isFolded && !isSearching && mode === 'truck') return null;
  return (
    <FilterChips
      label="Search in"
      choices={SEARCHES}
      chosen={mode}
      onChoose={(trackingSearchMode) => list.write(trackingSlice, { trackingSearchMode })}
    />
  );
}

function RouteTypes() {
  const list = useOpenList();
  const type = useListState((open) => open.read(trackingSlice).trackingRouteTypeFilter);
  const isIdleOnly = useListState((open) => open.read(trackingSlice).trackingIdleOnly);
  const { rows, load } = useSettledState((open) => ({ rows: open.rows('filtered'), load: open.read(loadSlice) }));
  const counts = countRouteTypes(rows);
  const types = [
    { value: 'all', label: 'All Types', count: rowCountText(load, counts.all) },
    { value: 'going', label: 'Going', count: rowCountText(load, counts.going) },
    { value: 'return', label: 'Return', count: rowCountText(load, counts.return) },
    { value: 'service', label: 'Service', count: rowCountText(load, counts.service) },
  ] as const;
  return (
    <FilterChipRow label="Route type">
      {types.map(({ value, label, count }) => (
        <FilterChip
          key={value}
          label={label}
          count={count}
          selected={value === type}
          onPress={() => list.write(trackingSlice, { trackingRouteTypeFilter: value })}
        />
      ))}
      <FilterChip
        label={`Idle ${IDLE_DAYS}+ days`}
        selected={isIdleOnly}
        onPress={() => list.write(trackingSlice, { trackingIdleOnly: !isIdleOnly })}
      />
    </FilterChipRow>
  );
}

function Customers() {
  const list = useOpenList();
  const { isWide } = useLayoutBreakpoint();
  const customers = countCustomers(useSettledState((open) => open.rows('visible')));
  if (customers.length === 0) return null;
  return (
    <View style={isWide && styles.besideTypes}>
      <FilterChipRow label="Customers">
        {customers.map(({ name, count }) => (
          <FilterChip key={name} label={name} count={count} onPress={() => findCustomer(list, name)} />
        ))}
      </FilterChipRow>
    </View>
  );
}

/** A customer that the embedding screen knows is its filter from now on; others are searched for by name. */
function findCustomer(list: OpenList, name: string): void {
  const { trackingCustomerOptions, onTrackingCustomerSelect } = list.opening().props;
  const key = name.trim().toLowerCase();
  const option = trackingCustomerOptions?.find(({ label }) => label.trim().toLowerCase() === key);
  if (option && onTrackingCustomerSelect) {
    list.write(viewSlice, { query: '' });
    onTrackingCustomerSelect(option.id, option.label);
  } else {
    list.write(trackingSlice, { trackingSearchMode: 'customer' });
    list.write(viewSlice, { query: name });
  }
}

const styles = StyleSheet.create({
  besideTypes: { flexGrow: 1, flexShrink: 1, flexBasis: 300 },
});
