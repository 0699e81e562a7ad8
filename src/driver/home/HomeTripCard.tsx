import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';

import { buildDriverStyles } from '../driverStyles';
import { DriverTripContacts } from '../trips/DriverTripContacts';
import { playDriverGuide } from '../trips/driverGuide';
import { LostStepEnd } from '../trips/LostStepEnd';
import { NextActionButton } from '../trips/NextActionButton';
import type { DriverNextAction } from '../trips/nextAction';
import { homeRouteStatusLabel } from '../trips/tripLabels';
import type { DriverRoute, DriverTripRow } from '../trips/tripRows';
import { areTripsAwaited, type TripsViewModel } from '../trips/tripsViewModel';

interface HomeTripCardProps {
  readonly token: string;
  readonly viewModel: TripsViewModel;
  readonly trip: DriverTripRow;
  readonly route: DriverRoute | null;
  readonly action: DriverNextAction;
  readonly busy: boolean;
  onAction(): void;
}

export function HomeTripCard({ token, viewModel, trip, route, action, busy, onAction }: HomeTripCardProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const trips = useStore(viewModel.store);
  const stage = [homeRouteStatusLabel(route?.status ?? '', t), route?.number].filter(Boolean).join(' · ');
  return (
    <View role="group" aria-label={t('Safari', 'Trip')} style={styles.card}>
      <View>
        <Text style={styles.plate}>{trip.plate || '—'}</Text>
        <Text
          style={styles.text}
        >{`${t('Safari', 'Trip')} ${trip.number || '—'} · ${homeRouteStatusLabel(trip.status, t)}`}</Text>
        {trip.trailer !== '' && <Text style={styles.text}>{`${t('Trela', 'Trailer')}: ${trip.trailer}`}</Text>}
        <Text style={styles.text}>{`${route?.from || '—'} → ${route?.to || '—'}`}</Text>
        <Text style={styles.text}>{`${t('Hatua ya njia', 'Route stage')}: ${stage}`}</Text>
      </View>
      <View style={layout.step}>
        <Text role="heading" style={styles.heading}>
          {t('Hatua inayofuata', 'Next action')}
        </Text>
        {action.key === 'none' ? (
          <Text style={styles.muted}>{action.sw}</Text>
        ) : (
          <NextActionButton action={action} busy={busy} sending="Inatuma…" onPress={onAction} />
        )}
        <LostStepEnd viewModel={viewModel} />
        <ActionButton
          tone="quiet"
          icon="volume-high"
          label="Sikiliza"
          style={layout.listen}
          onPress={() => void playDriverGuide(action.guide)}
        />
      </View>
      <DriverTripContacts token={token} trip={trip} readAt={trips.readAt} isTripAwaited={areTripsAwaited(trips)} />
    </View>
  );
}

const layout = StyleSheet.create({
  step: { gap: 8 },
  listen: { alignSelf: 'center' },
});
