import { scopedStorageKey } from '@/core/environment/apiEnvironment';
import { fieldText, parseJsonRecord } from '@/core/json/jsonRecord';
import { keyValueStore } from '@/platform/keyValueStore';
import { getTabSessionStore, type TabSessionStore } from '@/platform/tabSessionStore';

/** The supplier that a user opened last, and the tab that was open. */
export interface SupplierFocusSnapshot {
  readonly supplierId: string;
  readonly supplierName?: string;
  readonly tab?: string;
  /** When it was saved, in milliseconds since 1970. */
  readonly at: number;
}

export type SupplierFocus = Omit<SupplierFocusSnapshot, 'at'> & { readonly at?: number };

const LIFETIME_MS = 12 * 60 * 60 * 1000;

/** `userKey` is always `sessionUserKey(user)`. */
export function supplierFocusStorageKey(userKey: string): string {
  return scopedStorageKey(`qim-supplier-focus:v1:${userKey.trim() || 'anon'}`);
}

function tabKey(): string {
  return scopedStorageKey('qim-supplier-focus');
}

export function parseSupplierFocusSnapshot(text: string | null | undefined): SupplierFocusSnapshot | null {
  const stored = parseJsonRecord(text);
  if (!stored) return null;
  const savedAt = Number(stored.at ?? 0);
  const dated = Number.isFinite(savedAt) && savedAt > 0;
  if (dated && Date.now() - savedAt > LIFETIME_MS) return null;
  return snapshotOf(stored, dated ? savedAt : Date.now());
}

function snapshotOf(
  focus: { readonly supplierId?: unknown; readonly supplierName?: unknown; readonly tab?: unknown },
  at: number,
): SupplierFocusSnapshot | null {
  const supplierId = fieldText(focus.supplierId);
  if (!supplierId) return null;
  return {
    supplierId,
    supplierName: fieldText(focus.supplierName) || undefined,
    tab: fieldText(focus.tab) || undefined,
    at,
  };
}

export async function saveSupplierFocus(userKey: string, focus: SupplierFocus): Promise<void> {
  const snapshot = snapshotOf(focus, focus.at && focus.at > 0 ? focus.at : Date.now());
  if (!snapshot) return;
  const text = JSON.stringify(snapshot);
  await keyValueStore.set(supplierFocusStorageKey(userKey), text).catch(() => {});
  inTab((tab) => tab.set(tabKey(), text));
}

export async function loadSupplierFocus(userKey: string): Promise<SupplierFocusSnapshot | null> {
  const stored = await keyValueStore.get(supplierFocusStorageKey(userKey)).catch(() => null);
  const focus = parseSupplierFocusSnapshot(stored);
  if (focus) return focus;
  const mirrored = parseSupplierFocusSnapshot(inTab((tab) => tab.get(tabKey())));
  if (!mirrored) return null;
  await saveSupplierFocus(userKey, mirrored);
  inTab((tab) => tab.remove(tabKey()));
  return mirrored;
}

export async function clearSupplierFocus(userKey: string): Promise<void> {
  inTab((tab) => tab.remove(tabKey()));
  await keyValueStore.remove(supplierFocusStorageKey(userKey)).catch(() => {});
}

/** Uses the storage of this browser tab. Returns null if there is none, or if the browser blocks it. */
function inTab<T>(use: (tab: TabSessionStore) => T): T | null {
  try {
    const tab = getTabSessionStore();
    return tab && use(tab);
  } catch {
    return null;
  }
}
