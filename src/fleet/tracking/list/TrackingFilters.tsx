import { StyleSheet, View } from 'react-native';

import { joinFilled } from '@/core/json/recordFields';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import type { OpenList } from '@/resource-list/contract/openList';
import { formatRowCount, loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { useSettledState } from '@/resource-list/engine/useSettledState';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';
import { FilterChip, FilterChipRow, FilterChips } from '@/ui/buttons/FilterChips';

import { countRowsByCustomer, countRowsByRouteType } from './trackingCounts';
import { MIN_IDLE_DAYS } from './trackingRows';
import { trackingSlice } from './trackingSlice';

const SEARCHES = [
  { value: 'all', label: 'Search: All' },
  { value: 'customer', label: 'By Customer' },
  { value: 'truck', label: 'By Truck' },
  { value: 'driver', label: 'By Driver' },
  { value: 'trip', label: 'By Trip' },
] as const;

const TYPES = ['all', 'going', 'return', 'service'] as const;
const TYPE_LABELS = { all: 'All Types', going: 'Going', return: 'Return', service: 'Service' };
const IDLE_LABEL = `Idle ${MIN_IDLE_DAYS}+ days`;

/** Chips for where the search looks. On wide screens, another one shows rarely used filters. */
export function TrackingSearchModes() {
  const list = useOpenList();
  const { isWide } = useLayoutBreakpoint();
  const mode = useListState((open) => open.read(trackingSlice).trackingSearchMode);
  const isOpen = useListState((open) => open.read(trackingSlice).showsMoreFilters);
  const isNarrowed = useListState((open) => formatActiveTrackingFilters(open) !== '');
  const isSearching = useListState((open) => open.read(viewStateSlice).query !== '');
  return (
    <>
      {isWide && (
        <FilterChipRow label="Further filters">
          <FilterChip
            label="More filters"
            selected={isOpen || isNarrowed}
            onPress={() => list.write(trackingSlice, { showsMoreFilters: !isOpen })}
          />
        </FilterChipRow>
      )}
      {/* These chips appear when the user starts typing. Until then, the rows need the room. */}
      {(isOpen || isSearching || mode !== 'truck') && (
        <FilterChips
          label="Search in"
          choices={SEARCHES}
          chosen={mode}
          onChoose={(trackingSearchMode) => list.write(trackingSlice, { trackingSearchMode })}
        />
      )}
    </>
  );
}

/** On wide screens, these filters are hidden until the user opens them or one of them is active. */
export function TrackingFilters() {
  const { isWide } = useLayoutBreakpoint();
  const isOpen = useListState((open) => open.read(trackingSlice).showsMoreFilters);
  const isNarrowed = useListState((open) => formatActiveTrackingFilters(open) !== '');
  if (isWide && !isOpen && !isNarrowed) return null;
  return (
    <>
      <RouteTypes />
      <Customers />
    </>
  );
}

export function formatActiveTrackingFilters(list: OpenList): string {
  const { trackingRouteTypeFilter: type, trackingIdleOnly } = list.read(trackingSlice);
  return joinFilled([type !== 'all' && TYPE_LABELS[type], trackingIdleOnly && IDLE_LABEL], ' · ');
}

function RouteTypes() {
  const list = useOpenList();
  const type = useListState((open) => open.read(trackingSlice).trackingRouteTypeFilter);
  const isIdleOnly = useListState((open) => open.read(trackingSlice).trackingIdleOnly);
  const { rows, load } = useSettledState((open) => ({ rows: open.rows('filtered'), load: open.read(loadStateSlice) }));
  const counts = countRowsByRouteType(rows);
  return (
    <FilterChipRow label="Route type">
      {TYPES.map((value) => (
        <FilterChip
          key={value}
          label={TYPE_LABELS[value]}
          count={formatRowCount(load, counts[value])}
          selected={value === type}
          onPress={() => list.write(trackingSlice, { trackingRouteTypeFilter: value })}
        />
      ))}
      <FilterChip
        label={IDLE_LABEL}
        selected={isIdleOnly}
        onPress={() => list.write(trackingSlice, { trackingIdleOnly: !isIdleOnly })}
      />
    </FilterChipRow>
  );
}

function Customers() {
  const list = useOpenList();
  const { isWide } = useLayoutBreakpoint();
  const customers = countRowsByCustomer(useSettledState((open) => open.rows('visible')));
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

/** If the screen around the list knows this customer, it filters by them. Otherwise we search for the name. */
function findCustomer(list: OpenList, name: string): void {
  const { trackingCustomerOptions, onTrackingCustomerSelect } = list.getSetup().props;
  const key = name.trim().toLowerCase();
  const option = trackingCustomerOptions?.find(({ label }) => label.trim().toLowerCase() === key);
  if (option && onTrackingCustomerSelect) {
    list.write(viewStateSlice, { query: '' });
    onTrackingCustomerSelect(option.id, option.label);
  } else {
    list.write(trackingSlice, { trackingSearchMode: 'customer' });
    list.write(viewStateSlice, { query: name });
  }
}

const styles = StyleSheet.create({
  besideTypes: { flexGrow: 1, flexShrink: 1, flexBasis: 300 },
});
