import { createStoredEntries } from '@/core/caches/storedEntries';
import { scopedStorageKey } from '@/core/environment/apiEnvironment';

const texts = createStoredEntries('harbo.breakdownThreads.v1', (stored) =>
  typeof stored === 'string' && stored ? stored : null,
);
const drawer = (reportId: string) => scopedStorageKey(reportId);

/** The unsent message below a breakdown report. It survives a restart of the app. */
export async function loadUnsentMessage(reportId: string): Promise<string> {
  return (await texts.get(drawer(reportId))) ?? '';
}

export async function saveUnsentMessage(reportId: string, text: string): Promise<void> {
  await texts.change(drawer(reportId), () => text || null);
}
