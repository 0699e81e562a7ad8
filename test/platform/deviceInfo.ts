import type { DeviceInfo } from '../../src/platform/deviceInfo';

const phone: DeviceInfo = { os: 'android', osVersion: '14', isPhysicalDevice: true, isDevelopmentBuild: false };
let device = phone;

export function setDeviceInfo(next: Partial<DeviceInfo>): void {
  device = { ...phone, ...next };
}

export function getDeviceInfo(): DeviceInfo {
  return device;
}
