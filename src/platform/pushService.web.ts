import type { PushService } from './pushService';

export async function loadPushService(): Promise<PushService | null> {
  return null;
}
