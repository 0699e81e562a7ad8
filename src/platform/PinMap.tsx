import { useImperativeHandle, useRef } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import MapView, { Callout, Marker, type Region } from 'react-native-maps';

import { DEFAULT_MAP_AREA, MAP_FIT_MARGIN, type MapPin, type PinMapProps, SINGLE_PIN_SPAN } from './pinMapTypes';

const EDGE = { top: MAP_FIT_MARGIN, right: MAP_FIT_MARGIN, bottom: MAP_FIT_MARGIN, left: MAP_FIT_MARGIN };
const DOT_CENTRE = { x: 0.5, y: 0.109375 };

function region(latitude: number, longitude: number, span: number): Region {
  return { latitude, longitude, latitudeDelta: span, longitudeDelta: span };
}

/** The phone's own map, with a named pin for each place. */
export function PinMap({
  ref,
  label,
  pins,
  linesOf,
  onGesture,
  start = DEFAULT_MAP_AREA,
  showsOwnPlace = false,
  onPick,
}: PinMapProps) {
  const map = useRef<MapView>(null);
  const height = useRef(0);
  const isReady = useRef(false);
  const waitingMove = useRef<(() => void) | null>(null);
  const moveIfPossible = () => {
    // Android's map ignores moves until it is ready. Moving it before it has a size would close the app.
    if (!isReady.current || height.current === 0) return;
    waitingMove.current?.();
    waitingMove.current = null;
  };
  const move = (act: () => void) => {
    waitingMove.current = act;
    moveIfPossible();
  };
  useImperativeHandle(ref, () => ({
    fit: (all) => move(() => map.current?.fitToCoordinates([...all], { edgePadding: EDGE, animated: true })),
    show: ({ latitude, longitude }) =>
      move(() => map.current?.animateToRegion(region(latitude, longitude, SINGLE_PIN_SPAN), 450)),
  }));
  return (
    <MapView
      ref={map}
      accessibilityLabel={label}
      style={styles.map}
      initialRegion={region(start.latitude, start.longitude, start.span)}
      showsUserLocation={showsOwnPlace}
      showsMyLocationButton={false}
      onLayout={({ nativeEvent }) => {
        height.current = nativeEvent.layout.height;
        moveIfPossible();
      }}
      onMapReady={() => {
        isReady.current = true;
        moveIfPossible();
      }}
      onPress={({ nativeEvent: { coordinate } }) => onPick?.(coordinate.latitude, coordinate.longitude)}
      onPanDrag={onGesture}
      onRegionChangeComplete={(_region, { isGesture }) => isGesture && onGesture()}
    >
      {pins.map((pin) => (
        // `tracksViewChanges` is off, because redrawing thousands of pins all the time would block the map.
        <Marker
          key={`${pin.id} ${pin.title} ${pin.place} ${pin.fill}`}
          coordinate={pin}
          anchor={DOT_CENTRE}
          tracksViewChanges={false}
        >
          <Pin pin={pin} />
          <Callout>
            <View style={styles.bubble}>
              <Text style={styles.title}>{pin.title}</Text>
              <Text>{linesOf(pin.id).join('\n')}</Text>
            </View>
          </Callout>
        </Marker>
      ))}
    </MapView>
  );
}

function Pin({ pin: { fill, border, title, place, isPlaceUnknown } }: { readonly pin: MapPin }) {
  return (
    <View style={styles.pin}>
      <View style={[styles.dot, { backgroundColor: fill, borderColor: border }]} />
      <View style={styles.label}>
        <Text numberOfLines={1} style={styles.title}>
          {title}
        </Text>
        <Text numberOfLines={2} style={[styles.place, isPlaceUnknown && styles.unknown]}>
          {place}
        </Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  map: { flex: 1 },
  pin: { width: 122, height: 64, alignItems: 'center' },
  dot: { width: 14, height: 14, borderWidth: 2, borderRadius: 7 },
  label: {
    maxWidth: 118,
    marginTop: 2,
    paddingHorizontal: 4,
    borderRadius: 4,
    alignItems: 'center',
    backgroundColor: '#FFFFFF',
  },
  title: { fontSize: 11, fontWeight: '700', color: '#122033' },
  place: { fontSize: 10, textAlign: 'center', color: '#334155' },
  unknown: { fontStyle: 'italic', color: '#64748B' },
  bubble: { minWidth: 200, padding: 8, gap: 4 },
});
