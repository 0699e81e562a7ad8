import { type Map as LeafletMap, latLngBounds, map as openMap, popup, tileLayer } from 'leaflet';
import { useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react';

import { getBuildSetting } from './buildConfig';
import { addPinLayer, type PinLayer } from './pinLayer';
import { addPinMapStyle } from './pinMapStyle';
import { DEFAULT_MAP_AREA, MAP_FIT_MARGIN, type MapPin, type PinMapProps, SINGLE_PIN_SPAN } from './pinMapTypes';

const CLOSEST_FIT = 12;
const GESTURES = ['pointerdown', 'wheel', 'keydown'] as const;

/** The map in browsers. Its tiles come from another server: without them, the pins are on a plain background. */
export function PinMap({ ref, label, pins, linesOf, onGesture, start = DEFAULT_MAP_AREA, onPick }: PinMapProps) {
  const frame = useRef<HTMLDivElement>(null);
  const open = useRef<{ readonly map: LeafletMap; readonly layer: PinLayer } | null>(null);
  const gestured = useEffectEvent(onGesture);
  const picked = useEffectEvent((latitude: number, longitude: number) => onPick?.(latitude, longitude));
  const firstView = useEffectEvent(() => around(start.latitude, start.longitude, start.span));
  const tell = useEffectEvent((map: LeafletMap, pin: MapPin) => {
    popup({ offset: [0, -4] })
      .setLatLng([pin.latitude, pin.longitude])
      .setContent(bubble(pin.title, linesOf(pin.id)))
      .openOn(map);
  });

  useEffect(() => {
    const element = frame.current;
    if (!element) return;
    addPinMapStyle();
    const map = openMap(element, { attributionControl: true, zoomSnap: 0.5 });
    map.attributionControl.setPrefix(false);
    map.fitBounds(firstView(), { animate: false });
    const tiles = getBuildSetting('mapTilesUrl');
    if (tiles) tileLayer(tiles, { attribution: getBuildSetting('mapCredits'), maxZoom: 19 }).addTo(map);
    const layer = addPinLayer(map);
    open.current = { map, layer };
    map.on('click', ({ containerPoint, latlng }) => {
      picked(latlng.lat, latlng.lng);
      const pin = layer.pinAt(containerPoint);
      if (pin) tell(map, pin);
    });
    map.on('mousemove', ({ containerPoint, originalEvent }) => {
      // Looking for the pin below the pointer would slow down a drag.
      if (originalEvent.buttons > 0) return;
      element.style.cursor = layer.pinAt(containerPoint) ? 'pointer' : '';
    });
    for (const gesture of GESTURES) element.addEventListener(gesture, () => gestured(), { passive: true });
    const sizes = new ResizeObserver(() => map.invalidateSize({ animate: false }));
    sizes.observe(element);
    return () => {
      sizes.disconnect();
      open.current = null;
      map.remove();
    };
  }, []);

  useEffect(() => open.current?.layer.draw(pins), [pins]);

  useImperativeHandle(ref, () => ({
    fit(all) {
      const bounds = latLngBounds(all.map(({ latitude, longitude }) => [latitude, longitude]));
      open.current?.map.fitBounds(bounds, { padding: [MAP_FIT_MARGIN, MAP_FIT_MARGIN], maxZoom: CLOSEST_FIT });
    },
    show(pin) {
      if (!open.current) return;
      const { map } = open.current;
      // Users who choose a truck by keyboard can't press its pin, so this opens the bubble.
      map.once('moveend', () => tell(map, pin));
      map.flyToBounds(around(pin.latitude, pin.longitude, SINGLE_PIN_SPAN), { duration: 0.45 });
    },
  }));

  // `isolation` keeps the map's layers from covering other parts of the page.
  return <section ref={frame} aria-label={label} style={{ flex: 1, isolation: 'isolate', background: '#E8EDF3' }} />;
}

function around(latitude: number, longitude: number, span: number) {
  const half = span / 2;
  return latLngBounds([latitude - half, longitude - half], [latitude + half, longitude + half]);
}

/** `textContent` keeps texts from records from adding HTML to the page. */
function bubble(title: string, lines: readonly string[]): HTMLElement {
  const element = document.createElement('div');
  const heading = document.createElement('strong');
  heading.textContent = title;
  element.append(heading);
  for (const line of lines) {
    const text = document.createElement('div');
    text.textContent = line;
    element.append(text);
  }
  return element;
}
