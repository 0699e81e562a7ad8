import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import type { OpenTargetHandler } from '@/navigation/opening/openTargets';
import type { FleetIndexRow } from '@/records/command-center/payload';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { AlertCard } from '../AlertCard';
import { CardGrid } from '../CardGrid';
import { joinWithDots, placeTitle } from '../cardTexts';
import { createPremiumStyles } from '../commandCenterStyles';
import { FLEET_SEARCH_FILTERS, fleetActionLabel, fleetTarget, searchFleet } from './fleetFilters';
import type { SecondaryAnalysisState } from './useSecondaryAnalysisState';

interface FleetSearchProps extends Pick<SecondaryAnalysisState, 'search' | 'setSearch' | 'filter' | 'setFilter'> {
  readonly rows: readonly FleetIndexRow[];
  readonly onOpen: OpenTargetHandler;
}

/** Finds trucks by registration, trip, customer, driver or place. */
export function FleetSearch({ rows, search, setSearch, filter, setFilter, onOpen }: FleetSearchProps) {
  const styles = useStyles(createPremiumStyles);
  const isIdle = search.trim() === '' && filter === 'all';
  const found = isIdle ? [] : searchFleet(rows, search, filter);
  return (
    <View style={styles.block}>
      <Text role="heading" style={styles.heading}>
        Search
      </Text>
      <SearchTextField
        value={search}
        onChangeText={setSearch}
        placeholder="Truck, trip, customer, driver, or location"
        autoCapitalize="characters"
        autoCorrect={false}
      />
      <FilterChips
        withoutMargin
        label="Filter trucks"
        wraps
        choices={FLEET_SEARCH_FILTERS.map((value) => ({ value, label: value }))}
        chosen={filter}
        onChoose={setFilter}
      />
      {isIdle && (
        <Text style={styles.hint}>Type a registration, trip, customer, driver, or place, or choose a filter.</Text>
      )}
      {!isIdle && found.length === 0 && (
        <Text style={styles.hint}>No truck matches that search. This does not mean the fleet is clear.</Text>
      )}
      <ShownInParts
        items={found}
        frame={(shown) => <CardGrid>{shown}</CardGrid>}
        renderItem={(row, place) => (
          <AlertCard
            key={place}
            title={row.plate || 'Plate was not stored'}
            place={placeTitle(row)}
            summary={joinWithDots([
              row.movement || 'unknown',
              row.tripNumber || 'No trip number',
              row.customerName || 'No customer',
            ])}
            action={fleetActionLabel(row, filter)}
            onOpen={() => onOpen(fleetTarget(row, filter))}
            onToggle={() => onOpen(fleetTarget(row))}
          />
        )}
      />
    </View>
  );
}
