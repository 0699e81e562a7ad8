import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { INITIAL_VISIBLE_TRIP_COUNT } from './tripsScreenState';
import { getVisibleTrips } from './tripsViewModel';
import { useTripsState, useTripsViewModel } from './useTripsState';

export function TripsPaging() {
  const viewModel = useTripsViewModel();
  const { drawn, found } = useTripsState((state, open) => ({
    drawn: getVisibleTrips(open).length,
    found: open.derived.found(state).trips.length,
  }));
  const remaining = found - drawn;
  if (remaining <= 0) return null;
  const next = Math.min(INITIAL_VISIBLE_TRIP_COUNT, remaining);
  return (
    <View style={styles.paging}>
      <ActionButton
        label={`Onyesha safari zaidi (${next} / ${remaining} zilizobaki)`}
        tone="plain"
        onPress={() => viewModel.write({ visibleTripCount: drawn + next })}
      />
      <ActionButton label="Onyesha zote" tone="quiet" onPress={() => viewModel.write({ visibleTripCount: found })} />
    </View>
  );
}

const styles = StyleSheet.create({
  paging: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    gap: PREMIUM_SPACE.sm,
    padding: PREMIUM_SPACE.md,
  },
});
