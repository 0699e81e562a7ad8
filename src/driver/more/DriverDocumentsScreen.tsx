import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';

import { useDesk } from '@/core/desks/useDesk';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';

import { DriverPanel } from '../DriverPanel';
import { buildDriverStyles } from '../driverStyles';
import { TripsAge } from '../trips/TripsAge';
import { pickAssignedTrip, tripName, workingRoute } from '../trips/tripRows';
import { areTripsCached, createTripsDesk } from '../trips/tripsDesk';
import { useValueAtOpening } from '../trips/useValueAtOpening';

export function DriverDocumentsScreen() {
  const { token } = useAuth();
  return token ? <RouteDocuments key={token} token={token} /> : null;
}

function RouteDocuments({ token }: { readonly token: string }) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const [desk] = useState(() => createTripsDesk(token));
  useDesk(desk);
  useEffect(() => void desk.restore(), [desk]);
  const state = useStore(desk.store);
  const { trips } = state;
  const trip = pickAssignedTrip(trips.value ?? []);
  const found = workingRoute(trip);
  const opened = useValueAtOpening(
    found?.id ? { routeId: found.id, trip: tripName(trip, found) } : null,
    Boolean(found?.id) && !areTripsCached(state),
  );
  return (
    <View style={layout.page}>
      {!opened && (
        <View style={[styles.column, layout.age]}>
          <TripsAge desk={desk} words={t('Hatukuweza kufungua nyaraka.', 'Documents could not be loaded.')} />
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
