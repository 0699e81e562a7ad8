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
  /** In metres, where the device says it. */
  readonly accuracy: number | null;
  /** When it was measured, in milliseconds since the epoch. */
  readonly time: number;
}

/** Where the device is, asked once and only while the app is used. */
export interface DeviceLocation {
  /** Whether the device looks for its place at all. Some can't tell, and fail. */
  isOn(): Promise<boolean>;
  /** Asks the user only when he hasn't allowed it yet. */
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
