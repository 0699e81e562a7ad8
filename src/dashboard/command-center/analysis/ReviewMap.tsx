import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_RADIUS } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { padTwoDigits, SHORT_MONTHS } from '@/core/time/businessTime';
import type { ReviewMapPoint } from '@/records/command-center/payload';
import type { LiveVehicle } from '@/records/gps/liveVehicle';
import { FleetMapView } from '@/ui/fleet/FleetMapView';
import { joinWithDots } from '../cardTexts';
import { createPremiumStyles } from '../commandCenterStyles';

const MONTHS: readonly string[] = SHORT_MONTHS;

export function ReviewMap({ points }: { readonly points: readonly ReviewMapPoint[] }) {
  const styles = useStyles(createPremiumStyles);
  const vehicles = mapVehicles(points);
  if (vehicles.length === 0) return <Text style={styles.hint}>No truck has coordinates in this response.</Text>;
  return (
    <View style={layout.map}>
      <FleetMapView vehicles={vehicles} />
    </View>
  );
}

function mapVehicles(points: readonly ReviewMapPoint[]): readonly LiveVehicle[] {
  const placed = points.flatMap((point) => {
    const { latitude, longitude } = point;
    return typeof latitude === 'number' && typeof longitude === 'number' ? { point, latitude, longitude } : [];
  });
  return placed.map(({ point, latitude, longitude }, index) => ({
    id: index + 1,
    name: joinWithDots([point.plate, point.stale ? 'stale' : point.movement, point.customerName]),
    latitude,
    longitude,
    lastUpdate: darInstant(point.gpsTimeLabel),
    status: point.stale || point.movement === 'offline' ? 'offline' : 'online',
    locationLabel: point.placeName,
  }));
}

/** `label` is a time in Dar es Salaam. Returns undefined if it can't be read. */
function darInstant(label = ''): string | undefined {
  const [, day, name = '', year, clock] = /^(\d\d) (\w{3})\w? (\d{4}),? (\d\d:\d\d)/.exec(label) ?? [];
  const month = MONTHS.indexOf(name) + 1;
  return month > 0 ? `${year}-${padTwoDigits(month)}-${day}T${clock}:00+03:00` : undefined;
}

const layout = StyleSheet.create({
  map: { height: 280, borderRadius: PREMIUM_RADIUS.card, overflow: 'hidden' },
});
