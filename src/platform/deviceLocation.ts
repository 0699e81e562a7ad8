import {
  Accuracy,
  getCurrentPositionAsync,
  getForegroundPermissionsAsync,
  getLastKnownPositionAsync,
  hasServicesEnabledAsync,
  requestForegroundPermissionsAsync,
} from 'expo-location';

export interface DevicePosition {
  readonly latitude: number;
  readonly longitude: number;
  /** In metres. Null if the device doesn't say. */
  readonly accuracy: number | null;
  /** Time of the measurement, in milliseconds since 1970. */
  readonly time: number;
}

/** The device's location, measured only on request and while the app is in use. */
export interface DeviceLocation {
  /** Whether location services are turned on. Fails on devices that can't tell. */
  isOn(): Promise<boolean>;
  /** Asks the user for permission, unless they have already given it. */
  requestAccess(): Promise<boolean>;
  measure(accuracy: 'high' | 'balanced'): Promise<DevicePosition>;
  lastKnown(): Promise<DevicePosition | null>;
}

export const deviceLocation: DeviceLocation = {
  isOn: hasServicesEnabledAsync,
  async requestAccess() {
    if ((await getForegroundPermissionsAsync()).granted) return true;
    return (await requestForegroundPermissionsAsync()).granted;
  },
  async measure(accuracy) {
    const position = await getCurrentPositionAsync({
      accuracy: accuracy === 'high' ? Accuracy.High : Accuracy.Balanced,
    });
    return { ...position.coords, time: position.timestamp };
  },
  async lastKnown() {
    const position = await getLastKnownPositionAsync();
    return position && { ...position.coords, time: position.timestamp };
  },
};
