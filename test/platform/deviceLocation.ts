import type { DeviceLocation } from '../../src/platform/deviceLocation';

const WORKING: DeviceLocation = {
  isOn: async () => true,
  requestAccess: async () => true,
  measure: async () => ({ latitude: -6.8, longitude: 39.28, accuracy: 8, time: Date.now() }),
  lastKnown: async () => null,
};

/** Where the device is, and what it refuses; tests change its parts. */
export const deviceLocation: DeviceLocation = { ...WORKING };

export function setDeviceLocation(part: Partial<DeviceLocation>): void {
  Object.assign(deviceLocation, WORKING, part);
}
