import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useOnView } from '@/core/navigation/useOnView';
import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';

import { DriverPanel } from '../DriverPanel';
import type { TripDocumentsProps } from '../driverPanels';
import { buildDriverStyles } from '../driverStyles';
import { TripsAge } from '../trips/TripsAge';
import { findWorkingRoute, pickAssignedTrip, tripName } from '../trips/tripRows';
import { areTripsCached, createTripsViewModel } from '../trips/tripsViewModel';
import { useValueAtOpening } from '../trips/useValueAtOpening';

export function DriverDocumentsScreen() {
  const { token } = useAuth();
  const [isCropping, setIsCropping] = useState(false);
  // This page stays open behind the menu, often for days. It has to begin again with the driver's present trip, unless a
  // photo isn't saved yet.
  const isOpen = useOnView() || isCropping;
  return token && isOpen ? <RouteDocuments key={token} token={token} onCroppingChange={setIsCropping} /> : null;
}

type RouteDocumentsProps = Pick<TripDocumentsProps, 'token' | 'onCroppingChange'>;

function RouteDocuments({ token, onCroppingChange }: RouteDocumentsProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const [viewModel] = useState(() => createTripsViewModel(token));
  useAutoReload(viewModel);
  useEffect(() => void viewModel.restore(), [viewModel]);
  const state = useStore(viewModel.store);
  const { trips } = state;
  const trip = pickAssignedTrip(trips.value ?? []);
  const found = findWorkingRoute(trip);
  const opened = useValueAtOpening(
    found?.id ? { routeId: found.id, trip: tripName(trip, found) } : null,
    Boolean(found?.id) && !areTripsCached(state),
  );
  return (
    <View style={layout.page}>
      {!opened && (
        <View style={[styles.column, layout.age]}>
          <TripsAge viewModel={viewModel} words={t('Hatukuweza kufungua nyaraka.', 'Documents could not be loaded.')} />
        </View>
      )}
      <DriverPanel
        name="DriverTripDocumentsPanel"
        props={{ token, routeId: '', trip: '', ...opened, isTripUnread: !trips.value, onCroppingChange }}
      />
    </View>
  );
}

const layout = StyleSheet.create({ page: { flex: 1 }, age: { paddingBottom: 0 } });
