import { parseJsonRecord } from '@/core/json/jsonRecord';
import { keyValueStore } from '@/platform/keyValueStore';
import { log } from '@/platform/log';

import { type ChildSchoolData, createDefaultData, readSchoolData, SCHOOL_STORAGE_KEY } from './schoolData';

export interface LoadedSchoolData {
  readonly data: ChildSchoolData;
  readonly failed: boolean;
  /** False if the diary couldn't be loaded, because saving could then overwrite it. */
  readonly maySave: boolean;
}

export async function loadSchoolData(): Promise<LoadedSchoolData> {
  try {
    const stored = await keyValueStore.get(SCHOOL_STORAGE_KEY);
    if (stored === null) return { data: createDefaultData(), failed: false, maySave: true };
    const record = parseJsonRecord(stored);
    const data = record ? readSchoolData(record) : createDefaultData();
    // Some of the saved text wasn't understood, and the next save overwrites it. So this first saves a copy.
    if (JSON.stringify(data) !== stored) await keyValueStore.set(`${SCHOOL_STORAGE_KEY}:kept-${Date.now()}`, stored);
    return { data, failed: !record, maySave: true };
  } catch (error) {
    log.warn("Couldn't load the diary.", error);
    return { data: createDefaultData(), failed: true, maySave: false };
  }
}

let unsaved: ChildSchoolData | null = null;
let saving = false;

/** Saves one version after another. If several are waiting, only the newest is saved. */
export async function saveSchoolData(data: ChildSchoolData): Promise<void> {
  unsaved = data;
  if (saving) return;
  saving = true;
  while (unsaved) {
    const text = JSON.stringify(unsaved);
    unsaved = null;
    await keyValueStore.set(SCHOOL_STORAGE_KEY, text).catch((error) => log.warn("Couldn't save the diary.", error));
  }
  saving = false;
}
