import * as Application from 'expo-application';
import * as Device from 'expo-device';
import { Platform } from 'react-native';

export interface DeviceInfo {
  readonly os: 'android' | 'ios' | 'web';
  readonly osVersion: string;
  /** False on an emulator or simulator. */
  readonly isPhysicalDevice: boolean;
  readonly isDevelopmentBuild: boolean;
  /** Version and build of the installed app, if the platform knows them. */
  readonly installedVersion?: string;
  readonly installedBuild?: string;
}

export function getDeviceInfo(): DeviceInfo {
  return {
    os: Platform.OS === 'android' || Platform.OS === 'ios' ? Platform.OS : 'web',
    osVersion: String(Platform.Version ?? ''),
    isPhysicalDevice: Device.isDevice,
    isDevelopmentBuild: __DEV__,
    installedVersion: Application.nativeApplicationVersion ?? undefined,
    installedBuild: Application.nativeBuildVersion ?? undefined,
  };
}
