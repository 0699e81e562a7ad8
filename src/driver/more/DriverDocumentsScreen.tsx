import { useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useDesk } from '@/core/desks/useDesk';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';
import { CentredPage } from '@/ui/pages/CentredPage';

import { DriverPanel } from '../DriverPanel';
import { buildDriverStyles } from '../driverStyles';
import { TripsFailure } from '../trips/TripsFailure';
import { pickAssignedTrip, workingRoute } from '../trips/tripRows';
import { createTripsDesk } from '../trips/tripsDesk';

/** The papers of the route on which the driver is. */
export function DriverDocumentsScreen() {
  const { token } = useAuth();
  return token ? <RouteDocuments key={token} token={token} /> : null;
}

function RouteDocuments({ token }: { readonly token: string }) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const [desk] = useState(() => createTripsDesk(token));
  useDesk(desk);
  const { trips, readAt } = useStore(desk.store);
  const trip = pickAssignedTrip(trips.value ?? []);
  const found = workingRoute(trip);
  // Papers that were opened stay open, whatever a later reading of the trips brings.
  const [opened, setOpened] = useState<{ readonly trip: typeof trip; readonly route: typeof found } | null>(null);
  if (!opened && found?.id) setOpened({ trip, route: found });
  const route = opened?.route;
  if (route) {
    const now = opened.trip?.id === trip?.id ? trip?.routes.find(({ id }) => id === route.id) : undefined;
    return (
      <View style={layout.page}>
        <DriverPanel
          name="DriverTripDocumentsPanel"
          props={{
            token,
            routeId: route.id,
            routeStatus: (now ?? route).status,
            tripStatus: (now ? trip : opened.trip)?.status ?? '',
          }}
        />
      </View>
    );
  }
  return (
    <CentredPage>
      {trips.status === 'loading' && <ActivityIndicator size="large" aria-label={t('Inafungua…', 'Loading…')} />}
      <TripsFailure
        trips={trips}
        readAt={readAt}
        fallback={t('Nyaraka hazikupatikana.', 'Documents could not be loaded.')}
        onRetry={desk.load}
      />
      {trips.status === 'ready' && (
        <Text style={styles.text}>
          {t('Hakuna njia hai ya kuweka nyaraka.', 'There is no active route for documents.')}
        </Text>
      )}
    </CentredPage>
  );
}

const layout = StyleSheet.create({ page: { flex: 1 } });
