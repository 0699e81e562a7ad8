import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { keyValueStore } from '@/platform/keyValueStore';

/** Whether the list includes test transfers is saved separately for each user. */
function storageKey(userKey: string): string {
  return scopedStorageKey(`qim-bt-include-qa:v1:${userKey.trim() || 'anon'}`);
}

export async function loadBalanceTransferIncludeQa(userKey: string): Promise<boolean> {
  const stored = await keyValueStore.get(storageKey(userKey)).catch(() => null);
  return ['1', 'true', 'on', 'yes'].includes(stored?.trim().toLowerCase() ?? '');
}

export async function saveBalanceTransferIncludeQa(userKey: string, includes: boolean): Promise<void> {
  await keyValueStore.set(storageKey(userKey), includes ? '1' : '0').catch(() => {});
}
