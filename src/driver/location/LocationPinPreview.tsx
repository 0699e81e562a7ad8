import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_RADIUS, PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { PinMap } from '@/platform/PinMap';

import { buildDriverStyles } from '../driverStyles';

interface LocationPinPreviewProps {
  readonly latitude?: number;
  readonly longitude?: number;
  /** If given, a press on the map sets the pin. */
  onPick?(latitude: number, longitude: number): void;
}

const DAR_ES_SALAAM = { latitude: -6.7924, longitude: 39.2083 };
/** Height of the visible map in degrees, about 2 km. */
const SPAN = 0.02;

export function LocationPinPreview({ latitude, longitude, onPick }: LocationPinPreviewProps) {
  const styles = useStyles(buildDriverStyles);
  const pin = Number.isFinite(latitude) && Number.isFinite(longitude) ? { latitude, longitude } : null;
  const place = { ...DAR_ES_SALAAM, ...pin };
  return (
    <View>
      <View style={layout.map}>
        <PinMap
          // A fixed map follows its pin. While the driver chooses a place, the map stays where the driver has moved it.
          key={onPick ? 'picker' : `${place.latitude.toFixed(5)} ${place.longitude.toFixed(5)}`}
          ref={null}
          label="Map preview"
          start={{ ...place, span: SPAN }}
          showsOwnPlace={!onPick}
          pins={
            pin
              ? [
                  {
                    ...place,
                    id: 1,
                    title: 'Lori / Truck',
                    place: '',
                    isPlaceUnknown: false,
                    fill: '#DC2626',
                    border: '#FFFFFF',
                  },
                ]
              : []
          }
          linesOf={() => []}
          onGesture={() => {}}
          onPick={onPick}
        />
      </View>
      {onPick && <Text style={styles.muted}>Tap the map to set the pin. / Gusa ramani kuweka alama.</Text>}
    </View>
  );
}

const layout = StyleSheet.create({
  map: { height: 200, marginVertical: PREMIUM_SPACE.xs, borderRadius: PREMIUM_RADIUS.control, overflow: 'hidden' },
});
