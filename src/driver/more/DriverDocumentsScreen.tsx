import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';

import { DriverPanel } from '../DriverPanel';
import { buildDriverStyles } from '../driverStyles';
import { TripsAge } from '../trips/TripsAge';
import { findWorkingRoute, pickAssignedTrip, tripName } from '../trips/tripRows';
import { areTripsCached, createTripsViewModel } from '../trips/tripsViewModel';
import { useValueAtOpening } from '../trips/useValueAtOpening';

export function DriverDocumentsScreen() {
  const { token } = useAuth();
  return token ? <RouteDocuments key={token} token={token} /> : null;
}

function RouteDocuments({ token }: { readonly token: string }) {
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
        props={{ token, routeId: '', trip: '', ...opened, isTripUnread: !trips.value }}
      />
    </View>
  );
}

const layout = StyleSheet.create({ page: { flex: 1 }, age: { paddingBottom: 0 } });
