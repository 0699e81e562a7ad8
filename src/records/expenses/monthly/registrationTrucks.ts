import { toArray } from '@/core/http/envelope';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { parseExpenseWholeAmount } from '@/core/money/typedAmounts';

import { isFixtureTruckRecord } from '@/records/testRecords';
import { splitAmountAcrossCount } from './splitAmount';

/** A truck that is registered under the company name that a cost is for. */
export interface RegSplitTruckRow {
  /** The truck's id, or its place in the list. */
  readonly key: string;
  readonly id: string;
  readonly plate: string;
  /** Test trucks are never charged. */
  readonly isFixture: boolean;
  readonly isActive: boolean;
  readonly isSelectedByDefault: boolean;
  readonly statusNote: string;
}

export const TRUCK_STATUS_HISTORY_NOTE =
  'Truck active/inactive status history is not stored. Eligibility uses today’s status. For a past-period expense, include an inactive truck only with an explicit reason.';

const PLATE = fieldList('registration_number', 'truck_registration_number', 'registrationNumber', 'id');

export function isTruckActiveFlag(value: unknown): boolean {
  const text = String(value ?? '')
    .trim()
    .toLowerCase();
  return !['0', 'inactive', 'false', 'no'].includes(text) && !text.includes('deactivat');
}

export function normalizeRegSplitTruckRow(truck: JsonRecord, place = 0): RegSplitTruckRow {
  const id = fieldText(truck.id);
  const plate = firstPresentText(truck, PLATE) || 'Truck';
  const isFixture =
    truck.is_fixture === true ||
    truck.is_fixture === 1 ||
    isFixtureTruckRecord({ registration_name: truck.registration_name, plate });
  const isActive =
    'is_active' in truck ? isTruckActiveFlag(truck.is_active) : fieldText(truck.status).toLowerCase() !== 'inactive';
  const isDefault = (fieldText(truck.eligibility) || 'default') === 'default' && isActive && !isFixture;
  return {
    key: id || String(place),
    id,
    plate,
    isFixture,
    isActive,
    isSelectedByDefault: typeof truck.default_selected === 'boolean' ? truck.default_selected : isDefault,
    statusNote: fieldText(truck.status_note) || standardNote(isFixture, isActive),
  };
}

function standardNote(isFixture: boolean, isActive: boolean): string {
  if (isFixture) return 'Test truck — not included in the split.';
  return isActive ? 'Active — included in the default split.' : 'Inactive today — not selected by default.';
}

/** Reads the trucks of a company name from any server's answer. */
export function readRegistrationTrucks(reply: unknown): readonly RegSplitTruckRow[] {
  const rows = isJsonRecord(reply) && Array.isArray(reply.trucks) ? readRecords(reply.trucks) : toArray(reply);
  return rows.map((truck, place) => normalizeRegSplitTruckRow(truck, place));
}

/** True for test trucks, and for trucks without an id. */
export function isNonChargeableTruck({ id, isFixture }: RegSplitTruckRow): boolean {
  return isFixture || id === '';
}

export interface RegistrationSplit {
  readonly trucks: readonly RegSplitTruckRow[];
  /** Keys of the trucks that share the cost. */
  readonly included: readonly string[];
  /** Why an inactive truck is included, by key. */
  readonly reasons: Readonly<Record<string, string>>;
}

export interface RegistrationSplitLine extends RegSplitTruckRow {
  readonly isIncluded: boolean;
  readonly share: number | null;
}

interface RegistrationSplitPreview {
  readonly lines: readonly RegistrationSplitLine[];
  readonly includedCount: number;
  readonly total: number | null;
}

/** What each truck pays. If the amount can't be divided evenly, the first trucks pay a shilling more. */
export function registrationSplitPreview(split: RegistrationSplit, typedAmount: string): RegistrationSplitPreview {
  const charged = chargedTrucks(split);
  const total = charged.length > 0 ? parseExpenseWholeAmount(typedAmount) : null;
  const shares = total === null ? [] : splitAmountAcrossCount(total, charged.length);
  const shareOf = new Map(charged.map(({ key }, at) => [key, shares[at] ?? null]));
  return {
    lines: split.trucks.map((truck) => ({
      ...truck,
      isIncluded: shareOf.has(truck.key),
      share: shareOf.get(truck.key) ?? null,
    })),
    includedCount: charged.length,
    total,
  };
}

function chargedTrucks({ trucks, included }: RegistrationSplit): readonly RegSplitTruckRow[] {
  return trucks.filter((truck) => included.includes(truck.key) && !isNonChargeableTruck(truck));
}

export interface RegistrationSplitPosting {
  readonly truck_ids: readonly string[];
  readonly inactive_exceptions: readonly { readonly truck_id: string; readonly reason: string }[];
}

interface Refusal {
  readonly refusal: readonly [title: string, message: string];
}

export function buildRegistrationSplitPosting(split: RegistrationSplit): RegistrationSplitPosting | Refusal {
  const charged = chargedTrucks(split);
  if (charged.length === 0) {
    return { refusal: ['Missing details', 'Keep at least one eligible truck in the split.'] };
  }
  const inactive = charged
    .filter(({ isActive }) => !isActive)
    .map(({ key, id, plate }) => ({ plate, truck_id: id, reason: split.reasons[key]?.trim() ?? '' }));
  const unexplained = inactive.find(({ reason }) => reason.length < 3);
  if (unexplained) {
    const text = `${unexplained.plate} is inactive. Enter a reason to include it (status history is not stored).`;
    return { refusal: ['Inactive truck', text] };
  }
  return {
    truck_ids: charged.map(({ id }) => id),
    inactive_exceptions: inactive.map(({ truck_id, reason }) => ({ truck_id, reason })),
  };
}
