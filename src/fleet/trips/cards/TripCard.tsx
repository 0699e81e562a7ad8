import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import type { JsonRecord } from '@/core/json/jsonRecord';
import type { PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { Spinner } from '@/ui/icons/Spinner';
import { LazyComponent } from '@/ui/lazy/LazyComponent';
import { recordCardStyle } from '@/ui/lists/recordCardStyle';

import { readTripStableId } from '../records/recordIdentity';
import { formatTzs, sortRoutesByDirection } from '../records/rowDisplay';
import { useTripsState, useTripsViewModel } from '../screen/useTripsState';
import { CompactTripCard } from '../workspace/CompactTripCard';
import { lazyOpenTrip } from './lazyOpenTrip';
import { tripTrackingLines } from './trackingLines';
import { buildTripCardTexts } from './tripCardValues';

/** One trip in the list. It renders again only when something on its card has changed. */
export const TripCard = memo(function TripCard({ trip }: { readonly trip: JsonRecord }) {
  const viewModel = useTripsViewModel();
  const styles = useStyles(buildStyles);
  const tripId = readTripStableId(trip);
  const isOpen = useTripsState(({ expandedTrips }) => expandedTrips.has(tripId));
  const { rows, trackingRows, vehicles, ...sources } = useTripsState((state, { derived }) => ({
    rows: derived.routesOf(state, trip),
    trackingRows: derived.trackingOf(state, trip),
    vehicles: state.liveVehicles,
    money: derived.moneyOf(state, trip),
    workspacePack: state.tripDetails.get(tripId)?.workspacePack ?? null,
    customerNames: derived.customerNames(state),
    isTest: derived.isTestTrip(state, trip),
    isMoneyLoading: state.expensesInvoicesLoading || (isOpen && derived.moneyOf(state, trip).status === 'loading'),
  }));
  const routes = sortRoutesByDirection(rows);
  const tracking = tripTrackingLines(trip, [...routes, ...trackingRows], vehicles);
  return (
    <View style={styles.card}>
      <CompactTripCard
        {...buildTripCardTexts({ trip, routes, tracking, ...sources })}
        formatMoney={formatTzs}
        expanded={isOpen}
        onOpen={() => viewModel.toggleTrip(trip)}
      />
      {isOpen && (
        <LazyComponent
          source={lazyOpenTrip}
          props={{ trip, tripId, routes }}
          whileLoading={<Spinner aria-label="Opening…" />}
        />
      )}
    </View>
  );
});

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    card: recordCardStyle(palette),
  });
