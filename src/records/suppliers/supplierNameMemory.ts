import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import type { JsonRecord } from '@/core/json/jsonRecord';

import {
  isAuthorisedSupplierDisplayName,
  pickAuthorisedSupplierName,
  readSupplierId,
  unwrapSupplierRecord,
} from './supplierNames';

const LOOKUPS_AT_ONCE = 4;

const names = new Map<string, string>();
const lookups = new Map<string, Promise<void>>();

/** Empty if the name isn't known (yet). */
export function rememberedAuthorisedSupplierName(supplierId: string): string {
  return names.get(supplierId.trim()) ?? '';
}

export function rememberAuthorisedSupplierName(supplierId: string, name: string): void {
  const id = supplierId.trim();
  if (id && isAuthorisedSupplierDisplayName(name)) names.set(id, name.trim());
}

export function rememberAuthorisedSupplierRows(rows: readonly JsonRecord[] | null | undefined): void {
  for (const row of rows ?? []) rememberAuthorisedSupplierName(readSupplierId(row), pickAuthorisedSupplierName(row));
}

/** Loads the names that aren't remembered yet. Suppliers without a name are left out. */
export async function resolveAuthorisedSupplierNames(
  token: string,
  supplierIds: readonly string[],
): Promise<ReadonlyMap<string, string>> {
  const ids = [...new Set(supplierIds.map((id) => id.trim()))].filter(Boolean);
  const unknown = ids.filter((id) => !names.has(id));
  for (let start = 0; start < unknown.length; start += LOOKUPS_AT_ONCE) {
    await Promise.all(unknown.slice(start, start + LOOKUPS_AT_ONCE).map((id) => lookUpName(token, id)));
  }
  return new Map(ids.map((id) => [id, rememberedAuthorisedSupplierName(id)] as const).filter(([, name]) => name));
}

function lookUpName(token: string, id: string): Promise<void> {
  if (names.has(id)) return Promise.resolve();
  const running = lookups.get(id);
  if (running) return running;
  const lookup = askForName(token, id).finally(() => lookups.delete(id));
  lookups.set(id, lookup);
  return lookup;
}

/** Never throws. If no name is found, the supplier stays without one. */
async function askForName(token: string, id: string): Promise<void> {
  const places = [
    { url: apiPath`/suppliers/${id}`, timeoutMs: 15_000 },
    { url: apiPath`/supplier-balances/${id}?lite=1`, timeoutMs: 12_000 },
  ];
  for (const { url, timeoutMs } of places) {
    const reply = await fetchAuthedResource(url, token, { timeoutMs, priority: true }).catch(() => null);
    rememberAuthorisedSupplierName(id, pickAuthorisedSupplierName(unwrapSupplierRecord(reply)));
    if (names.has(id)) return;
  }
}
