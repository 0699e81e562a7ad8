import { deviceInfo } from '@/platform/deviceInfo';
import { log } from '@/platform/log';
import { loadPushService, type PushService } from '@/platform/pushService';

let loading: Promise<PushService | null> | null = null;

/** The device's notification service, loaded on first use. Null on emulators and on devices without notifications. */
export async function pushFacility(): Promise<PushService | null> {
  if (!deviceInfo().isPhysicalDevice) return null;
  loading ??= loadPushService().catch((error) => {
    loading = null;
    log.warn('[push] notifications module unavailable:', error);
    return null;
  });
  return loading;
}
