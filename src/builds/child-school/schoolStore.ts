import { parseJsonRecord } from '@/core/json/jsonRecord';
import { keyValueStore } from '@/platform/keyValueStore';
import { log } from '@/platform/log';

import { type ChildSchoolData, createDefaultData, readSchoolData, STORAGE_KEY } from './schoolDocument';

export interface LoadedSchool {
  readonly data: ChildSchoolData;
  readonly failed: boolean;
  /** False when saving could destroy a diary that only can't be reached now. */
  readonly maySave: boolean;
}

export async function loadSchool(): Promise<LoadedSchool> {
  try {
    const stored = await keyValueStore.get(STORAGE_KEY);
    if (stored === null) return { data: createDefaultData(), failed: false, maySave: true };
    const record = parseJsonRecord(stored);
    const data = record ? readSchoolData(record) : createDefaultData();
    // What could not be read in full is about to be written over: its text stays under a key of its own.
    if (JSON.stringify(data) !== stored) await keyValueStore.set(`${STORAGE_KEY}:kept-${Date.now()}`, stored);
    return { data, failed: !record, maySave: true };
  } catch (error) {
    log.warn('The diary could not be read.', error);
    return { data: createDefaultData(), failed: true, maySave: false };
  }
}

let unsaved: ChildSchoolData | null = null;
let saving = false;

/** Writes go one after another; of those that wait, only the newest is left to do. */
export async function saveSchool(data: ChildSchoolData): Promise<void> {
  unsaved = data;
  if (saving) return;
  saving = true;
  while (unsaved) {
    const text = JSON.stringify(unsaved);
    unsaved = null;
    await keyValueStore.set(STORAGE_KEY, text).catch((error) => log.warn('The diary could not be saved.', error));
  }
  saving = false;
}
