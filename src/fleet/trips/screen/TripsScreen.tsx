import { type ComponentProps, useContext, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { NewVisitContext } from '@/core/navigation/newVisit';
import { useAutoReloadLifecycle } from '@/core/server-calls/useAutoLoad';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { AppScreenProps } from '@/navigation/screens/appScreens';
import { getDeviceInfo } from '@/platform/deviceInfo';
import { confirmDiscard, refuseCloseWhileSending } from '@/ui/dialogs/confirmAction';
import { useBeforeClose } from '@/ui/dialogs/useBeforeClose';
import { RowList } from '@/ui/lists/RowList';
import type { RowListHandle } from '@/ui/lists/rowListProps';

import { lazyOpenTrip } from '../cards/lazyOpenTrip';
import { TripCard } from '../cards/TripCard';
import { TripFilterCard } from '../finding/TripFilterCard';
import { INITIAL_TRIP_FILTERS } from '../finding/tripFilters';
import { hasHalfTypedForm } from '../forms/halfTypedForms';
import { getRunningTripChange, updateTripForms } from '../forms/sendTripChange';
import { MissingInvoiceCard } from '../missing-invoices/MissingInvoiceCard';
import { readTripStableId } from '../records/recordIdentity';
import { TripsNotice } from './TripsNotice';
import { TripsPaging } from './TripsPaging';
import { createTripsViewModel, getVisibleTrips } from './tripsViewModel';
import { TripsViewModelContext, useTripsState, useTripsViewModel } from './useTripsState';

type TripsScreenProps = AppScreenProps['TripsScreen'];

export function TripsScreen(props: TripsScreenProps) {
  const { token } = useAuth();
  // The `key` gives a new session an empty screen.
  return token && <OpenTripsScreen key={token} token={token} {...props} />;
}

function OpenTripsScreen({ token, ...props }: TripsScreenProps & { readonly token: string }) {
  const [viewModel] = useState(() => createTripsViewModel(token));
  useLayoutEffect(() => viewModel.start(), [viewModel]);
  useAutoReloadLifecycle(viewModel.followed);
  return (
    <TripsViewModelContext value={viewModel}>
      <TripList {...props} />
    </TripsViewModelContext>
  );
}

function TripList({
  initialExpandTripId = '',
  onConsumedInitialExpandTripId,
  embedInModules = false,
  initialQuery = '',
  opening,
  onEmbeddedModuleActions,
}: TripsScreenProps) {
  const viewModel = useTripsViewModel();
  const styles = useStyles(buildStyles);
  const viewport = useRef<RowListHandle>(null);
  const { bottom } = useSafeAreaInsets();
  const trips = useTripsState((_state, open) => getVisibleTrips(open));
  const refreshing = useTripsState((state) => state.refreshing);

  useBeforeClose(() => {
    const state = viewModel.read();
    if (!hasHalfTypedForm(state.forms)) return true;
    return getRunningTripChange(state) ? refuseCloseWhileSending() : confirmDiscard('form');
  });

  const areAllHere = useTripsState(({ tripsComplete }) => tripsComplete);
  useEffect(() => {
    // If this fails, the code loads when the user opens a trip.
    if (areAllHere) lazyOpenTrip.load().catch(() => {});
  }, [areAllHere]);

  const openedTripId = initialExpandTripId.trim();
  useEffect(() => {
    if (openedTripId === '') return;
    viewModel.openTrip(openedTripId);
    onConsumedInitialExpandTripId?.();
  }, [viewModel, openedTripId, onConsumedInitialExpandTripId]);

  const newVisit = useContext(NewVisitContext);
  const searchText = initialQuery.trim();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the user may open the same search again
  useEffect(() => {
    // If the screen opens a certain trip, `openTrip` clears the filters.
    if (newVisit && !openedTripId) {
      viewModel.filter({ ...INITIAL_TRIP_FILTERS, sortOrder: viewModel.read().filters.sortOrder, searchText });
    } else if (searchText !== '') viewModel.filter({ searchText });
  }, [viewModel, searchText, opening, newVisit]);

  const pendingTripId = useTripsState((state) => state.pendingScrollTripId);
  const place = pendingTripId ? trips.findIndex((trip) => readTripStableId(trip) === pendingTripId) : -1;
  useEffect(() => {
    if (place < 0) return;
    viewport.current?.scrollToRow(place);
    viewModel.write({ pendingScrollTripId: '' });
  }, [viewModel, place]);

  useEffect(() => {
    if (!embedInModules) return;
    onEmbeddedModuleActions?.({
      reload: () => void viewModel.load('refresh'),
      scrollToTop: () => viewport.current?.scrollToTop(),
      openInlineCreate() {
        viewport.current?.scrollToTop();
        updateTripForms(viewModel, { isTripOpen: true });
      },
    });
    return () => onEmbeddedModuleActions?.(null);
  }, [viewModel, embedInModules, onEmbeddedModuleActions]);

  return (
    <View style={styles.frame}>
      <RowList
        ref={viewport}
        items={trips}
        keyOf={(trip, index) => readTripStableId(trip) || String(index)}
        renderItem={(trip) => <TripCard trip={trip} />}
        header={<Header hasRefresh={!embedInModules && getDeviceInfo().os === 'web'} />}
        footer={<TripsPaging />}
        empty={<NoTrips />}
        bottomSpace={bottom + PREMIUM_SPACE.lg}
        refreshing={refreshing}
        onRefresh={() => void viewModel.load('refresh')}
      />
    </View>
  );
}

function Header(filters: ComponentProps<typeof TripFilterCard>) {
  return (
    <>
      <TripsNotice />
      <TripFilterCard {...filters} />
      <MissingInvoiceCard />
    </>
  );
}

/** Only shown once all trips have loaded. If that fails, `TripsNotice` says why. */
function NoTrips() {
  const styles = useStyles(buildStyles);
  const areAllHere = useTripsState(({ tripsComplete }) => tripsComplete);
  return areAllHere && <Text style={styles.none}>No trips match these filters.</Text>;
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    frame: { flex: 1, backgroundColor: palette.canvas },
    none: { padding: PREMIUM_SPACE.xl, fontSize: PREMIUM_TYPE.body, textAlign: 'center', color: palette.muted },
  });
