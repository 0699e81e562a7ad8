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
      // Never an earlier position that the browser has kept.
      { enableHighAccuracy, maximumAge: 0 },
    );
  });
}

/** The browser's twin. It keeps no last position. */
export const deviceLocation: DeviceLocation = {
  isOn: async () => 'geolocation' in navigator,
  async requestAccess() {
    const { state } = await navigator.permissions.query({ name: 'geolocation' });
    if (state !== 'prompt') return state === 'granted';
    // Only a browser that looks for the place asks its user.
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
