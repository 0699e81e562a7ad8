import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useDelayedTrue } from '@/core/actions/useDelayedTrue';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useStyles } from '@/core/theme/useStyles';
import { DriverReadFailure } from '../DriverReadFailure';
import { buildDriverStyles } from '../driverStyles';
import { formatStaleClock } from './tripLabels';
import { areTripsCached, type TripsViewModel } from './tripsViewModel';

/** On a good connection, new trips arrive before the driver could read how old the shown ones are. */
const SHOWN_AFTER_MS = 700;

interface TripsAgeProps {
  readonly viewModel: TripsViewModel;
  /** Shown if the trips couldn't be loaded. */
  readonly words: string;
}

/** Says when the shown trips were loaded, and why they aren't newer. */
export function TripsAge({ viewModel, words }: TripsAgeProps) {
  const { t, lang } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const state = useStore(viewModel.store);
  const { trips, readAt } = state;
  const isBeingRead = useDelayedTrue(areTripsCached(state) && trips.status === 'ready', SHOWN_AFTER_MS);
  if (trips.status !== 'failed' && !isBeingRead) return null;
  const clock = formatStaleClock(readAt, lang);
  return (
    <View>
      {isBeingRead && <Text style={styles.muted}>{t('Inasasisha…', 'Updating…')}</Text>}
      <DriverReadFailure read={trips} words={words} onRetry={viewModel.load} />
      {clock && <Text style={styles.muted}>{clock}</Text>}
    </View>
  );
}
