import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { compareIgnoringCase } from '@/core/text/compareTexts';

import { hasOwnerRole, ownerId, ownerName, scoreOwnerRowRichness, truckOwnerReportUserId } from './ownerIdentity';
import { removeOwnerPositions } from './ownerPositions';
import { toRows } from './reportPayload';

type Rows = readonly JsonRecord[];

const TRUCK_OWNER_ID = fieldList('owner_id', 'owner.id', 'owner.owner_id');
const TRUCK_OWNER_NAME = fieldList('owner_name', 'owner.full_name', 'owner.name');
const TRUCK_OWNER_PHONE = fieldList('owner.phone_number', 'owner_phone');
const TRUCK_OWNER_EMAIL = fieldList('owner.email', 'owner_email');
const OWN_ID = fieldList('id', 'owner_id');
const STUB_ID = fieldList('owner_id', 'id');
const DEEPEST = 5;

/** All records in an answer, the outer ones first. */
export function collectObjectRowsDeep(payload: unknown): Rows {
  const seen = new Set<unknown>();
  const collect = (value: unknown, depth: number): Rows => {
    if (typeof value !== 'object' || value === null || depth > DEEPEST || seen.has(value)) return [];
    seen.add(value);
    const inner = Object.values(value).flatMap((entry) => collect(entry, depth + 1));
    return isJsonRecord(value) ? [value, ...inner] : inner;
  };
  return collect(payload, 0);
}

/** Removes owners that have the same id and name, and rows that have neither. */
export function dedupeOwners(rows: Rows): Rows {
  const owners = new Map<string, JsonRecord>();
  for (const row of rows) {
    const key = `${ownerId(row)}|${ownerName(row).toLowerCase()}`;
    if (key !== '|' && !owners.has(key)) owners.set(key, row);
  }
  return [...owners.values()];
}

export function extractOwnersDeep(payload: unknown): Rows {
  return dedupeOwners(
    collectObjectRowsDeep(payload).filter((row) => ownerId(row) || ownerName(row) || hasOwnerRole(row)),
  );
}

/** The truck owners in a server's answer. */
export function parseTruckOwnersListRows(payload: unknown): Rows {
  if (!payload) return [];
  const rows = dedupeOwners(listedRows(payload));
  return rows.length > 0 ? rows : extractOwnersDeep(payload);
}

function listedRows(payload: unknown): Rows {
  const rows = normalizeApiListResponse(payload);
  return rows.length > 0 ? rows : toRows(payload);
}

export function normalizeTruckOwnerPickerRow(row: JsonRecord): JsonRecord {
  const id = truckOwnerReportUserId(row);
  return looksLikeUuid(id) ? withOwnerId(row, id) : row;
}

function withOwnerId(row: JsonRecord, id: string): JsonRecord {
  return { ...row, id, owner_id: id };
}

/** The owners whose report can be requested. */
export function reportableOwners(rows: Rows): Rows {
  return byName(rows.map(normalizeTruckOwnerPickerRow).filter((row) => looksLikeUuid(fieldText(row.id))));
}

/** Adds owners that were loaded earlier and are missing now. */
export function addCachedOwners(owners: Rows, known: Rows): Rows {
  const ids = new Set(owners.map(({ id }) => id));
  return byName([...owners, ...known.filter(({ id }) => !ids.has(id)).map(removeOwnerPositions)]);
}

function byName(owners: Rows): Rows {
  return owners
    .map((row) => ({ row, name: ownerName(row) }))
    .sort((a, b) => compareIgnoringCase(a.name, b.name))
    .map(({ row }) => row);
}

export function truckOwnerIdsFromReportsTruckOwnersList(rows: Rows): ReadonlySet<string> {
  return new Set(rows.map(({ id }) => fieldText(id)).filter(looksLikeUuid));
}

/** The owner of each truck. Owners with several trucks are repeated. */
export function ownersFromTrucksData(payload: unknown): Rows {
  return listedRows(payload).flatMap((truck) => {
    const id = firstPresentText(truck, TRUCK_OWNER_ID);
    if (!looksLikeUuid(id)) return [];
    const owner = {
      full_name: firstPresentText(truck, TRUCK_OWNER_NAME),
      phone_number: firstPresentText(truck, TRUCK_OWNER_PHONE),
      email: firstPresentText(truck, TRUCK_OWNER_EMAIL),
    };
    return [withOwnerId(owner, id)];
  });
}

/** Fills the empty fields of `base` with values from `extra`. */
export function mergeOwnerProfilePreferNonEmpty(base: JsonRecord, extra: JsonRecord): JsonRecord {
  const added = Object.entries(extra).filter(([name, value]) => !isBlank(value) && isBlank(base[name]));
  return added.length > 0 ? { ...base, ...Object.fromEntries(added) } : base;
}

function isBlank(value: unknown): boolean {
  return typeof value === 'string' ? value.trim() === '' : (value ?? null) === null;
}

/** Merges two rows of one owner. The one with more details takes precedence. */
export function mergeOwnerRowsSameId(existing: JsonRecord, incoming: JsonRecord): JsonRecord {
  const isRicher = scoreOwnerRowRichness(incoming) > scoreOwnerRowRichness(existing);
  const [leading, other] = isRicher ? [incoming, existing] : [existing, incoming];
  const id = firstPresentText(leading, OWN_ID) || firstPresentText(other, OWN_ID);
  return withOwnerId(mergeOwnerProfilePreferNonEmpty(leading, other), id);
}

/** One row for each known owner, sorted by name, with all details from trucks and profiles. */
export function buildTruckOwnerPickerRows(knownIds: ReadonlySet<string>, fromTrucks: Rows, profiles: Rows): Rows {
  const owners = new Map<string, JsonRecord>();
  const add = (id: string, row: JsonRecord) => {
    if (!knownIds.has(id)) return;
    const known = owners.get(id);
    owners.set(id, known ? mergeOwnerRowsSameId(known, withOwnerId(row, id)) : withOwnerId(row, id));
  };
  for (const row of fromTrucks) add(firstPresentText(row, STUB_ID), row);
  for (const id of knownIds) if (!owners.has(id)) add(id, {});
  for (const row of profiles) add(truckOwnerReportUserId(row), row);
  return byName([...owners.values()]);
}
