import { deviceInfo } from '@/platform/deviceInfo';
import { log } from '@/platform/log';
import { loadPushService, type PushService } from '@/platform/pushService';

let loading: Promise<PushService | null> | null = null;

/** The device's notifications, loaded on first use; null on an emulator and wherever they are missing. */
export async function pushFacility(): Promise<PushService | null> {
  if (!deviceInfo().isPhysicalDevice) return null;
  loading ??= loadPushService().catch((error) => {
    loading = null;
    log.warn('[push] notifications module unavailable:', error);
    return null;
  });
  return loading;
}
