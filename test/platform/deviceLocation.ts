import type { DeviceLocation } from '../../src/platform/deviceLocation';

const WORKING: DeviceLocation = {
  isOn: async () => true,
  requestAccess: async () => true,
  measure: async () => ({ latitude: -6.8, longitude: 39.28, accuracy: 8, time: Date.now() }),
  lastKnown: async () => null,
};

/** The device's location and permissions. Change them with `setDeviceLocation`. */
export const deviceLocation: DeviceLocation = { ...WORKING };

export function setDeviceLocation(part: Partial<DeviceLocation>): void {
  Object.assign(deviceLocation, WORKING, part);
}
