import type { DeviceLocation } from '@/platform/deviceLocation';

import { setDeviceLocation } from '../../../test/platform/deviceLocation';
import { captureDeviceLocation } from './captureDeviceLocation';
import { isValidShareLocation } from './capturedLocation';

const fails = (message: string) => () => Promise.reject(new Error(message));
const at =
  (latitude: number, longitude: number, time = Date.now()) =>
  async () => ({
    latitude,
    longitude,
    accuracy: null,
    time,
  });
const HOUR = 3_600_000;

it.each<[string, Partial<DeviceLocation>, string | boolean]>([
  ['nothing is asked while the phone looks for no place', { isOn: async () => false }, 'services_off'],
  ['a phone that cannot tell is asked all the same', { isOn: fails('unknown') }, true],
  ['a refusal is told', { requestAccess: async () => false }, 'permission_denied'],
  ['a second, coarser try', { measure: (accuracy) => (accuracy === 'high' ? fails('none')() : at(-6, 39)()) }, true],
  ['no place on earth', { measure: at(0, 0), lastKnown: at(-6, 39) }, 'unavailable'],
  ['no answer in time', { measure: fails('Timeout expired') }, 'timeout'],
  ['the last place stands in', { measure: fails('no satellites'), lastKnown: at(-6, 39) }, true],
])('%s', async (_case, device, end) => {
  setDeviceLocation(device);
  const found = await captureDeviceLocation();
  expect(found.ok || found.reason).toBe(end);
});

it('counts a new position as new on a phone with a wrong clock, and an old one by its own time', async () => {
  setDeviceLocation({ measure: at(-6, 39, Date.now() - HOUR) });
  const measured = await captureDeviceLocation();
  setDeviceLocation({ measure: fails('none'), lastKnown: at(-6, 39, Date.now() - HOUR) });
  const remembered = await captureDeviceLocation();
  const isNew = [measured, remembered].map((found) => found.ok && Date.now() - found.location.newAt < HOUR);
  expect(isNew).toEqual([true, false]);
});

it.each([
  [90, -180, true],
  [90.000001, 0, false],
  [0, 0, false],
  [0, 0.1, true],
  [Number.NaN, 39, false],
])('%p, %p may be shared: %p', (latitude, longitude, isValid) => {
  const location = {
    latitude,
    longitude,
    accuracyM: null,
    capturedAt: '',
    manual: true,
    source: 'map',
    lastKnown: false,
    newAt: 0,
  } as const;
  expect(isValidShareLocation(location)).toBe(isValid);
});
