/*
 * Turns supplier records into hits with an id, a name and a subtitle, either from a search on the
 * server or from lists that the caller already holds. Both ways share one mapping, which drops
 * records without an id. Only the search looks up missing names and leaves out suppliers that
 * still have none; merging keeps them with an empty name.
 */
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { buildListQuery } from '@/core/server-calls/listCalls';
import { compareIgnoringCase } from '@/core/text/compareTexts';

import { rememberAuthorisedSupplierRows, resolveAuthorisedSupplierNames } from './supplierNameMemory';
import { pickAuthorisedSupplierName, readSupplierId } from './supplierNames';

export interface SupplierCatalogHit {
  readonly id: string;
  /** Empty until we know a name that may be shown. */
  readonly name: string;
  readonly subtitle: string;
  /**
   * The record as it came in, from which the search has names remembered. A name looked up later
   * is not written back here.
   */
  readonly raw: JsonRecord;
}

const PHONE = fieldList('phone_number', 'phone');
/** A search finds at most this many. */
export const MAX_SUPPLIERS = 40;
const SEARCH_TIMEOUT_MS = 20_000;

export function normalizeSupplierSearchQuery(text: string | null | undefined): string {
  return (text ?? '').trim().replace(/\s+/g, ' ');
}

/**
 * Counts what is left after normalizing: " a " has one character and isn't ready, "a  b" has three
 * and is. The search itself neither checks this nor normalizes its query, so both are up to the
 * caller.
 */
export function supplierSearchReady(text: string | null | undefined): boolean {
  return normalizeSupplierSearchQuery(text).length >= 2;
}

export function mapSupplierCatalogHit(row: JsonRecord): SupplierCatalogHit | null {
  const id = readSupplierId(row);
  if (!id) return null;
  return {
    id,
    name: pickAuthorisedSupplierName(row),
    subtitle: joinFilled([firstFilledText(row, PHONE), fieldText(row.location)], ' · '),
    raw: row,
  };
}

function hitsOf(rows: readonly JsonRecord[]): readonly SupplierCatalogHit[] {
  return rows.map(mapSupplierCatalogHit).filter((hit) => hit !== null);
}

/** One hit for each supplier, sorted by name. A hit with a name replaces one without. */
export function mergeSupplierCatalogHits(
  ...lists: readonly (readonly JsonRecord[] | null | undefined)[]
): readonly SupplierCatalogHit[] {
  const merged = new Map<string, SupplierCatalogHit>();
  for (const hit of hitsOf(lists.flatMap((rows) => rows ?? []))) {
    const held = merged.get(hit.id);
    // Between two hits with names the earlier one stays, so the order of the lists matters. A
    // replacement brings its own subtitle and record, too.
    if (!held || (hit.name && !held.name)) merged.set(hit.id, hit);
  }
  return [...merged.values()].sort((a, b) => compareIgnoringCase(a.name, b.name));
}

/**
 * The suppliers that the server finds, in its order. Missing names are looked up, and suppliers without any are left
 * out.
 */
export async function searchSupplierCatalog(
  token: string,
  query: string,
  signal: AbortSignal,
): Promise<readonly SupplierCatalogHit[]> {
  const reply = await fetchAuthedResource(`/suppliers?${buildListQuery({ q: query, limit: MAX_SUPPLIERS })}`, token, {
    timeoutMs: SEARCH_TIMEOUT_MS,
    priority: true,
    signal,
  });
  // Here an empty list doesn't mean that nothing was found. Leaving now also spares the lookup of
  // names.
  if (signal.aborted) return [];
  const hits = hitsOf(normalizeApiListResponse(reply));
  rememberAuthorisedSupplierRows(hits.map(({ raw }) => raw));
  const nameless = hits.filter(({ name }) => !name).map(({ id }) => id);
  const names = await resolveAuthorisedSupplierNames(token, nameless);
  return hits.map((hit) => ({ ...hit, name: hit.name || (names.get(hit.id) ?? '') })).filter(({ name }) => name);
}
