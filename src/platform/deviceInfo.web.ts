import type { DeviceInfo } from './deviceInfo';

export function getDeviceInfo(): DeviceInfo {
  return { os: 'web', osVersion: '', isPhysicalDevice: true, isDevelopmentBuild: __DEV__ };
}
