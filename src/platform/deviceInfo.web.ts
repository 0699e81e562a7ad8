import type { DeviceInfo } from './deviceInfo';

export function deviceInfo(): DeviceInfo {
  return { os: 'web', osVersion: '', isPhysicalDevice: true, isDevelopmentBuild: __DEV__ };
}
