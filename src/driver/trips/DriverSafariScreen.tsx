import { useEffect, useState } from 'react';
import { RefreshControl, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useStore } from 'zustand';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { DriverPanel } from '../DriverPanel';
import { buildDriverStyles, DRIVER_BUTTON_HEIGHT } from '../driverStyles';
import { Waiting } from '../Waiting';
import { DriverTripContacts } from './DriverTripContacts';
import { LostStepEnd } from './LostStepEnd';
import { NextActionButton } from './NextActionButton';
import { driverTripNextAction } from './nextAction';
import { TripsAge } from './TripsAge';
import { stageLabel } from './tripLabels';
import {
  type DriverRoute,
  type DriverTripRow,
  driverCanActOnTrip,
  findWorkingRoute,
  pickAssignedTrip,
  pickHistoryTrips,
  routeLine,
  routeStatus,
  tripName,
} from './tripRows';
import { areTripsAwaited, areTripsCached, createTripsViewModel, type TripsViewModel } from './tripsViewModel';

/** The driver's current trip with its next step and papers, and all earlier trips. */
export function DriverSafariScreen() {
  const { token } = useAuth();
  return token ? <Safari key={token} token={token} /> : null;
}

/** All trips before the current one. */
export function DriverHistoryScreen() {
  const { token } = useAuth();
  return token ? <Safari key={token} token={token} isHistory /> : null;
}

function Safari({ token, isHistory = false }: { readonly token: string; readonly isHistory?: boolean }) {
  const { t } = useDriverLanguage();
  const page = useStyles(buildCardPageStyles);
  const styles = useStyles(buildDriverStyles);
  const [viewModel] = useState(() => createTripsViewModel(token));
  useAutoReload(viewModel);
  useEffect(() => void viewModel.restore(), [viewModel]);
  const state = useStore(viewModel.store);
  const { trips, readAt } = state;
  const [guardRefresh, isRefreshing] = useActionGuard();
  const trip = pickAssignedTrip(trips.value ?? []);
  return (
    <FormScrollView
      style={page.screen}
      contentContainerStyle={styles.column}
      refreshControl={<RefreshControl refreshing={isRefreshing} onRefresh={() => void guardRefresh(viewModel.load)} />}
    >
      <TripsAge viewModel={viewModel} words={t('Safari haikusasishwa.', 'Trip could not be refreshed.')} />
      {trips.status === 'loading' && <Waiting />}
      {isHistory ? null : trip ? (
        <CurrentTrip token={token} viewModel={viewModel} trip={trip} />
      ) : (
        <>
          {trips.value && (
            <View style={styles.card}>
              <Text style={styles.heading}>{t('Huna safari sasa.', 'You have no current trip.')}</Text>
              <Text style={styles.text}>
                {t('Wasiliana na ofisi ili kupangiwa.', 'Contact the office to be assigned.')}
              </Text>
            </View>
          )}
          <DriverTripContacts token={token} trip={null} readAt={readAt} isTripAwaited={areTripsAwaited(state)} />
        </>
      )}
      {trips.value && <History trips={pickHistoryTrips(trips.value, trip)} hasTitle={!isHistory} />}
    </FormScrollView>
  );
}

interface CurrentTripProps {
  readonly token: string;
  readonly viewModel: TripsViewModel;
  readonly trip: DriverTripRow;
}

function CurrentTrip({ token, viewModel, trip }: CurrentTripProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const trips = useStore(viewModel.store);
  const route = findWorkingRoute(trip);
  return (
    <View role="group" aria-label={t('Safari ya sasa', 'Current trip')} style={styles.card}>
      <View>
        <Text style={styles.muted}>{t('Safari ya sasa', 'Current trip')}</Text>
        <Text style={styles.plate}>{trip.plate || '—'}</Text>
        {trip.trailer !== '' && <Text style={styles.text}>{`${t('Trela', 'Trailer')}: ${trip.trailer}`}</Text>}
        <Text style={styles.text}>{tripLine(trip, t)}</Text>
        <Text style={styles.text}>{routeLine(route)}</Text>
        <Text style={styles.text}>{`${t('Hatua ya njia', 'Route stage')}: ${stageLabel(route?.status ?? '', t)}`}</Text>
        {route?.note && <Text style={styles.text}>{route.note}</Text>}
      </View>
      <NextStep viewModel={viewModel} trip={trip} route={route} />
      <LostStepEnd viewModel={viewModel} />
      <DriverTripContacts token={token} trip={trip} readAt={trips.readAt} isTripAwaited={areTripsAwaited(trips)} />
      {route?.id && <Documents token={token} viewModel={viewModel} trip={trip} route={route} />}
    </View>
  );
}

function tripLine(trip: DriverTripRow, t: (sw: string, en: string) => string): string {
  return `${t('Safari', 'Trip')} ${trip.number || '—'} · ${stageLabel(trip.status, t)}`;
}

interface NextStepProps extends Pick<CurrentTripProps, 'viewModel' | 'trip'> {
  readonly route: DriverRoute | null;
}

function NextStep({ viewModel, trip, route }: NextStepProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const { busy } = useStore(viewModel.store);
  if (!driverCanActOnTrip(trip)) {
    return (
      <Text style={styles.warning}>
        {t(
          'Safari hii si yako sasa. Unaweza kuona historia tu.',
          'This trip is no longer assigned to you. History is read-only.',
        )}
      </Text>
    );
  }
  const action = driverTripNextAction({ assignedTrip: trip, currentRoute: route, requests: [] });
  const { tripOp: operation } = action;
  if (!operation) return <Text style={styles.heading}>{t(action.sw, action.label)}</Text>;
  return (
    <NextActionButton
      action={action}
      busy={busy.size > 0}
      sending={t('Inatuma…', 'Sending…')}
      onPress={() => void viewModel.take({ operation, trip, route, isKeyed: true, t })}
    />
  );
}

/** Share of the screen's height that the bars above and below leave free. */
const CROPPING_SHARE = 0.8;

interface DocumentsProps extends CurrentTripProps {
  readonly route: DriverRoute;
}

function Documents(props: DocumentsProps) {
  const { t } = useDriverLanguage();
  const [isOpen, setOpen] = useState(false);
  return (
    <View style={layout.documents}>
      <ActionButton
        tone="plain"
        icon="document-text"
        label={isOpen ? t('Ficha nyaraka', 'Hide documents') : t('Nyaraka za delivery', 'Delivery documents')}
        style={layout.button}
        onPress={() => setOpen(!isOpen)}
      />
      {isOpen && <OpenedDocuments {...props} />}
    </View>
  );
}

function OpenedDocuments({ token, viewModel, trip, route }: DocumentsProps) {
  const [isCropping, setCropping] = useState(false);
  const { height } = useWindowDimensions();
  const now = {
    tripId: trip.id,
    routeId: route.id,
    trip: tripName(trip, route),
    isCached: areTripsCached(useStore(viewModel.store)),
  };
  // After a route is finished, the driver can still add its papers until the trip's next route starts. But trips that
  // were saved on the phone may show a route that was finished long ago.
  const [shown, setShown] = useState(now);
  const hasNextStarted = shown.routeId !== now.routeId && routeStatus(route) === 'open';
  if (hasNextStarted || shown.tripId !== now.tripId || (shown.isCached && !now.isCached)) setShown(now);
  return (
    // The page scrolls, so the photo would get too little height for dragging its corners with a thumb.
    <View style={isCropping && { minHeight: height * CROPPING_SHARE }}>
      <DriverPanel
        name="DriverTripDocumentsPanel"
        props={{ token, routeId: shown.routeId, trip: shown.trip, onCroppingChange: setCropping }}
      />
    </View>
  );
}

function History({ trips, hasTitle }: { readonly trips: readonly DriverTripRow[]; readonly hasTitle: boolean }) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  return (
    <>
      {hasTitle && (
        <Text role="heading" style={styles.heading}>
          {t('Historia', 'History')}
        </Text>
      )}
      {trips.length === 0 && <Text style={styles.muted}>{t('Hakuna historia bado.', 'No trip history yet.')}</Text>}
      {trips.length > 0 && (
        <View style={styles.card}>
          <ShownInParts
            items={trips}
            renderItem={(trip) => (
              <View key={trip.id}>
                <Text style={styles.text}>{tripLine(trip, t)}</Text>
                <Text style={styles.muted}>{trip.plate || '—'}</Text>
              </View>
            )}
            more={t('Onyesha zaidi', 'Show more')}
          />
        </View>
      )}
    </>
  );
}

const layout = StyleSheet.create({
  documents: { gap: PREMIUM_SPACE.sm },
  button: { minHeight: DRIVER_BUTTON_HEIGHT },
});
