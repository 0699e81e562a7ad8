import { fireEvent, render } from '@testing-library/react-native';
import { createRef } from 'react';

import { PinMap } from './PinMap';
import type { MapPin, PinMapHandle } from './pinMapTypes';

const mockEvents = new Set<string>();
const mockMoves: unknown[] = [];

// Like Android's map: ignores moves until it is ready, and then fails if it has no size yet.
jest.mock('react-native-maps', () => {
  const { useImperativeHandle } = jest.requireActual('react');
  const { View } = jest.requireActual('react-native');
  const MapView = ({ ref, ...props }: { ref: React.Ref<object> }) => {
    useImperativeHandle(ref, () => ({
      fitToCoordinates(pins: unknown) {
        if (!mockEvents.has('mapReady')) return;
        if (!mockEvents.has('layout')) throw new Error("Map size can't be 0.");
        mockMoves.push(pins);
      },
    }));
    return <View {...props} testID="map" />;
  };
  return { __esModule: true, default: MapView, Marker: View, Callout: View };
});

it.each([
  ['layout', 'mapReady'],
  ['mapReady', 'layout'],
])('brings the pins into view after %s and %s', (...events) => {
  mockEvents.clear();
  mockMoves.length = 0;
  const map = createRef<PinMapHandle>();
  const pin: MapPin = {
    id: 1,
    latitude: -12.8,
    longitude: 28.2,
    title: 'T 100 AAA',
    place: 'Ndola',
    isPlaceUnknown: false,
    fill: '#FFFFFF',
    border: '#000000',
  };
  const { getByTestId } = render(<PinMap ref={map} label="Map" pins={[pin]} linesOf={() => []} onGesture={() => {}} />);
  map.current?.fit([pin]);
  for (const event of events) {
    mockEvents.add(event);
    fireEvent(getByTestId('map'), event, { nativeEvent: { layout: { height: 400 } } });
  }
  expect(mockMoves).toEqual([[pin]]);
});
