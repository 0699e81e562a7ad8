import { Text, View } from 'react-native';

import type { Loaded } from '@/core/actions/loaded';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useStyles } from '@/core/theme/useStyles';

import { DriverReadFailure } from '../DriverReadFailure';
import { buildDriverStyles } from '../driverStyles';
import { formatStaleClock } from './tripWords';

interface TripsFailureProps {
  readonly trips: Loaded<unknown>;
  readonly readAt: number | null;
  /** For when the server said nothing. */
  readonly fallback: string;
  onRetry(): unknown;
}

/** Why the trips aren't newer, and how old they are. */
export function TripsFailure({ trips, readAt, fallback, onRetry }: TripsFailureProps) {
  const { lang } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  if (trips.status !== 'failed') return null;
  const clock = formatStaleClock(readAt, lang);
  return (
    <View>
      <DriverReadFailure message={trips.message || fallback} onRetry={onRetry} />
      {clock && <Text style={styles.muted}>{clock}</Text>}
    </View>
  );
}
