import type { DeviceLocation, DevicePosition } from './deviceLocation';

function measure(enableHighAccuracy: boolean): Promise<DevicePosition> {
  return new Promise((resolve, reject) => {
    navigator.geolocation.getCurrentPosition(
      ({ coords, timestamp }) =>
        resolve({
          latitude: coords.latitude,
          longitude: coords.longitude,
          accuracy: coords.accuracy,
          time: timestamp,
        }),
      ({ message }) => reject(new Error(message)),
      // `maximumAge: 0` refuses an older position from the browser's cache.
      { enableHighAccuracy, maximumAge: 0 },
    );
  });
}

/** Browsers don't remember the last position. */
export const deviceLocation: DeviceLocation = {
  isOn: async () => 'geolocation' in navigator,
  async requestAccess() {
    const { state } = await navigator.permissions.query({ name: 'geolocation' });
    if (state !== 'prompt') return state === 'granted';
    // Browsers only ask for permission when a page requests the position.
    return new Promise((resolve) => {
      navigator.geolocation.getCurrentPosition(
        () => resolve(true),
        ({ code, PERMISSION_DENIED }) => resolve(code !== PERMISSION_DENIED),
      );
    });
  },
  measure: (accuracy) => measure(accuracy === 'high'),
  lastKnown: async () => null,
};
