import { getDeviceInfo } from '@/platform/deviceInfo';
import { log } from '@/platform/log';
import { loadPushService, type PushService } from '@/platform/pushService';

let loading: Promise<PushService | null> | null = null;

/** The device's notification service, loaded on first use. Null on emulators and on devices without notifications. */
export async function getPushService(): Promise<PushService | null> {
  if (!getDeviceInfo().isPhysicalDevice) return null;
  loading ??= loadPushService().catch((error) => {
    loading = null;
    log.warn('[push] notifications module unavailable:', error);
    return null;
  });
  return loading;
}
