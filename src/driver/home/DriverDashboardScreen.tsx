import { useEffect, useState } from 'react';
import { Pressable, RefreshControl, StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useAuth } from '@/core/session/useAuth';
import { accentTextColour } from '@/core/theme/accentTextColour';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { Icon, type IconName } from '@/ui/icons/Icon';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { DriverPanel } from '../DriverPanel';
import { buildDriverStyles } from '../driverStyles';
import { useRequestedModulePage } from '../more/moduleLinks';
import { createMyRequestsViewModel, listsOf, requestsIn } from '../requests/myRequestsViewModel';
import { DriverAssignedTruckCard } from '../trips/DriverAssignedTruckCard';
import { DriverTripContacts } from '../trips/DriverTripContacts';
import { driverTripNextAction, findRequestsShownByAction } from '../trips/nextAction';
import { TripsAge } from '../trips/TripsAge';
import { findWorkingRoute, pickAssignedTrip } from '../trips/tripRows';
import { areTripsAwaited, areTripsCached, createTripsViewModel } from '../trips/tripsViewModel';
import { Waiting } from '../Waiting';
import { DriverPanelSheet } from './DriverPanelSheet';
import { HomeTripCard } from './HomeTripCard';
import type { HomePanelKey } from './homePanels';
import { MileageCard } from './MileageCard';
import { UnansweredRequests } from './UnansweredRequests';
import { UnsentPages } from './UnsentPages';
import { useUnopenedRequests } from './useUnopenedRequests';

/** The driver's home screen: the truck, the trip, its next step, and everything the driver can request. */
export function DriverDashboardScreen() {
  const { token } = useAuth();
  return token ? <DriverHome key={token} token={token} /> : null;
}

function DriverHome({ token }: { readonly token: string }) {
  const { user } = useAuth();
  const { t } = useDriverLanguage();
  const page = useStyles(buildCardPageStyles);
  const styles = useStyles(buildDriverStyles);
  const { isWide } = useLayoutBreakpoint();
  const [viewModel] = useState(() => createTripsViewModel(token));
  const [requestsViewModel] = useState(() => createMyRequestsViewModel(token));
  useAutoReload(viewModel);
  useAutoReload(requestsViewModel);
  useEffect(() => void viewModel.restore(), [viewModel]);
  const state = useStore(viewModel.store);
  const { trips, readAt, busy } = state;
  const requests = useStore(requestsViewModel.store);
  const lists = listsOf(requests);
  // Until all lists have answered, the next step would change with each of them.
  const areRequestsLoaded = lists.every(({ status }) => status !== 'loading');
  const [unopened, noteOpened] = useUnopenedRequests(areRequestsLoaded ? requestsIn(lists) : []);
  const [panel, setPanel] = useState<HomePanelKey | null>(null);
  useRequestedModulePage(() => setPanel('requests'));
  useEffect(() => {
    // The office may have decided since the home screen was opened.
    if (panel === 'requests') void requestsViewModel.load();
  }, [panel, requestsViewModel]);
  const [guardRefresh, isRefreshing] = useActionGuard();
  const refresh = () => void guardRefresh(() => Promise.all([viewModel.load(), requestsViewModel.load()]));

  const trip = pickAssignedTrip(trips.value ?? []);
  const route = findWorkingRoute(trip);
  const action = driverTripNextAction({ assignedTrip: trip, currentRoute: route, requests: unopened });
  const takeAction = () => {
    if (action.tripOp && trip) {
      void viewModel.take({ operation: action.tripOp, trip, route, isKeyed: false, t });
    } else if (action.focus) {
      noteOpened(findRequestsShownByAction(action, unopened));
      setPanel(action.focus);
    }
  };
  const tripsAge = (
    <TripsAge viewModel={viewModel} words={t('Dashibodi haikusasishwa.', 'Failed to load driver dashboard.')} />
  );
  return (
    <>
      <FormScrollView
        style={page.screen}
        contentContainerStyle={layout.page}
        refreshControl={<RefreshControl refreshing={isRefreshing} onRefresh={refresh} />}
      >
        <View style={layout.head}>
          <Text style={styles.heading}>
            {`${t('Habari', 'Hello')} ${user?.first_name || user?.name || t('Dereva', 'Driver')}`}
          </Text>
          <ActionButton
            tone="quiet"
            icon="refresh"
            label={t('Onyesha upya', 'Refresh')}
            busy={isRefreshing}
            onPress={refresh}
          />
        </View>
        {tripsAge}
        <UnansweredRequests token={token} onOpen={setPanel} />
        <UnsentPages onOpen={() => setPanel('documents')} />
        <View style={page.halves}>
          <View style={page.half}>
            {trip && (
              <HomeTripCard
                token={token}
                viewModel={viewModel}
                trip={trip}
                route={route}
                action={action}
                busy={busy.size > 0}
                onAction={takeAction}
              />
            )}
            {trips.status === 'loading' && <Waiting />}
            {!trip && trips.value && <NoTrip />}
            {!trip && (
              <DriverTripContacts token={token} trip={null} readAt={readAt} isTripAwaited={areTripsAwaited(state)} />
            )}
            {trip && isWide && <DriverAssignedTruckCard token={token} />}
          </View>
          <View style={page.half}>
            <Tiles onOpen={setPanel} />
            <MileageCard counts={requests.mileage} />
            <DriverPanel name="DriverMyRequestsPanel" props={{ viewModel: requestsViewModel }} />
            {trip && !isWide && <DriverAssignedTruckCard token={token} />}
          </View>
        </View>
      </FormScrollView>
      {panel && (
        <DriverPanelSheet
          panel={panel}
          onPanel={setPanel}
          token={token}
          driverName={user?.first_name || user?.name || 'Driver'}
          trip={trip}
          route={route}
          lastTrip={trips.value?.[0] ?? null}
          isTripUnread={!trips.value}
          requests={requestsViewModel}
          isTripKept={areTripsCached(state)}
          tripsAge={tripsAge}
        />
      )}
    </>
  );
}

function NoTrip() {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  return (
    <View style={styles.card}>
      <Text style={styles.heading}>
        {t('Huna safari sasa, au bado hujapewa lori.', 'You have no current trip, or no truck is assigned yet.')}
      </Text>
      <Text style={styles.text}>{t('Piga ofisi ili kupangiwa.', 'Call the office to be assigned.')}</Text>
    </View>
  );
}

const TILES: readonly { readonly panel: HomePanelKey; readonly icon: IconName; readonly label: string }[] = [
  { panel: 'money', icon: 'cash', label: 'Omba pesa' },
  { panel: 'diesel', icon: 'flash', label: 'Omba diesel' },
  { panel: 'documents', icon: 'document-text', label: 'Stakabadhi' },
  { panel: 'fleet', icon: 'build', label: 'Service' },
  { panel: 'location', icon: 'navigate', label: 'Tuma mahali' },
];

function Tiles({ onOpen }: { onOpen(panel: HomePanelKey): void }) {
  const own = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  return (
    <View style={own.tiles}>
      {TILES.map(({ panel, icon, label }) => (
        <Pressable
          key={panel}
          role="button"
          aria-label={label}
          onPress={() => onOpen(panel)}
          style={({ pressed }) => [own.tile, pressed && own.pressed]}
        >
          <Icon name={icon} size={26} color={accentTextColour(palette)} />
          <Text style={own.label}>{label}</Text>
        </Pressable>
      ))}
    </View>
  );
}

const layout = StyleSheet.create({
  page: {
    width: '100%',
    maxWidth: 1120,
    alignSelf: 'center',
    gap: PREMIUM_SPACE.md,
    padding: PREMIUM_SPACE.md,
    paddingBottom: PREMIUM_SPACE.xl * 2,
  },
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between' },
});

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    tile: {
      flexGrow: 1,
      flexBasis: 140,
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
      minHeight: 64,
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.lineStrong,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    pressed: { opacity: 0.7 },
    label: { flexShrink: 1, fontSize: 17, fontWeight: '700', color: accentTextColour(palette) },
  });
