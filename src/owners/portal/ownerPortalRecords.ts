import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, nestedRecord } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { formatShortDateTime } from '@/core/time/businessTime';
import { readTimestamp } from '@/records/rowDates';

/** A truck as its owner sees it. Texts that the server doesn't send are empty. */
export interface OwnerTruck {
  readonly id: string;
  readonly registration: string;
  readonly driver: string;
  /** Empty if the truck isn't on a trip. */
  readonly route: string;
  /** Registration of the trailer, which may be empty. Null if the truck has no trailer. */
  readonly trailer: string | null;
  readonly gps: {
    readonly location: string;
    readonly speed: string;
    readonly updatedAt: string;
    /** "offline", "unavailable" or another status. */
    readonly status: string;
  };
  /** The worst status among the truck's papers: "missing", "expired", "expiring" or "valid". */
  readonly papers: { readonly kind: string; readonly label: string };
  readonly documents: readonly OwnerTruckDocumentLine[];
  /** A registration that carries shared costs, but isn't a real truck. */
  readonly isCostEntity: boolean;
  readonly isActive: boolean;
}

export interface OwnerTruckDocumentLine {
  readonly key: string;
  /** Registration of the trailer that the paper belongs to. Empty if it belongs to the truck. */
  readonly trailerLabel: string;
  readonly label: string;
  readonly state: string;
}

/** A registration that carries costs, but isn't a truck. */
export interface CostEntity {
  readonly id: string;
  readonly registration: string;
}

/** The signed-in owner's trucks and shared costs. Null means that the server didn't send the list. */
export interface OwnerCommandCenter {
  readonly operationalTrucks: readonly OwnerTruck[] | null;
  readonly trucks: readonly OwnerTruck[];
  readonly costAllocation: readonly CostEntity[] | null;
}

/** In whole shillings. Null if the server didn't send the amount, NaN if it can't be read. */
export type OwnerAmount = number | null;

export interface OwnerPayoutAvailability {
  readonly accountBalance: OwnerAmount;
  /** Reserved for requests that are waiting for approval or payment. */
  readonly reserved: OwnerAmount;
  /** Unpaid loans of the drivers of the owner's trucks. This amount can't be paid out either. */
  readonly employeeLoans: OwnerAmount;
  readonly availableToRequest: OwnerAmount;
  /** The server can't calculate the owner's cash at the moment. */
  readonly isUnavailable: boolean;
  readonly currency: string;
  readonly refreshedAt: string;
}

export const OWNER_COMMAND_CENTER_PATH = '/truck-owner/command-center';
export const PAYOUT_AVAILABILITY_PATH = '/truck-owner/payout-availability';

/** Null if the answer contains no data. */
export function readOwnerCommandCenter(reply: unknown): OwnerCommandCenter | null {
  if (!isJsonRecord(reply)) return null;
  const { operationalTrucks, trucks, costAllocation } = reply;
  return {
    operationalTrucks: Array.isArray(operationalTrucks) ? readRecords(operationalTrucks).map(readOwnerTruck) : null,
    trucks: readRecords(trucks).map(readOwnerTruck),
    costAllocation: Array.isArray(costAllocation) ? readRecords(costAllocation).map(readCostEntity) : null,
  };
}

/** Adds "Documents:" to labels such as "1 missing". Labels such as "Documents valid" stay as they are. */
function papersText(label: string): string {
  return !label || /document/i.test(label) ? label : `Documents: ${label}`;
}

function readOwnerTruck(row: JsonRecord): OwnerTruck {
  const text = (name: string) => fieldText(row[name]);
  const part = (name: string) => nestedRecord(row, name) ?? {};
  const [gps, badge] = [part('gps'), part('documentBadge')];
  const trailer = nestedRecord(row, 'trailer');
  return {
    id: text('id'),
    registration: text('registration'),
    driver: text('driver'),
    route: text('route'),
    trailer: trailer && fieldText(trailer.registration),
    gps: {
      location: fieldText(gps.location),
      speed: fieldText(gps.speed),
      updatedAt: fieldText(gps.updatedAt),
      status: fieldText(gps.status),
    },
    papers: { kind: fieldText(badge.kind), label: papersText(fieldText(badge.label)) },
    documents: readRecords(part('documents').lines).map(readDocumentLine),
    isCostEntity: row.kind === 'cost_allocation',
    isActive: row.active !== false,
  };
}

function readDocumentLine({ key, scope, trailerLabel, label, state }: JsonRecord): OwnerTruckDocumentLine {
  return {
    key: fieldText(key),
    trailerLabel: scope === 'trailer' ? fieldText(trailerLabel) : '',
    label: fieldText(label),
    state: fieldText(state),
  };
}

function readCostEntity({ id, registration }: JsonRecord): CostEntity {
  return { id: fieldText(id), registration: fieldText(registration) };
}

/** The owner's active trucks, for answers that don't list them separately. */
export function activeTrucks(trucks: readonly OwnerTruck[]): readonly OwnerTruck[] {
  return trucks.filter(({ isCostEntity, isActive }) => !isCostEntity && isActive);
}

const BALANCE = fieldList('accountBalance', 'ledgerCash');

/** Null if the answer contains no data. */
export function readOwnerPayoutAvailability(reply: unknown): OwnerPayoutAvailability | null {
  if (!isJsonRecord(reply)) return null;
  return {
    accountBalance: readOwnerAmount(firstPresent(reply, BALANCE)),
    reserved: readOwnerAmount(reply.reservedForRequests) ?? sumOfParts(reply.reservedPending, reply.approvedUnpaid),
    employeeLoans: readOwnerAmount(reply.outstanding_employee_loans_total_tzs),
    availableToRequest: readOwnerAmount(reply.availableToRequest),
    isUnavailable: reply.unavailable === true,
    currency: fieldText(reply.currency) || 'TZS',
    refreshedAt: fieldText(reply.refreshed_at),
  };
}

export function readOwnerAmount(value: unknown): OwnerAmount {
  return value === undefined || value === null || value === '' ? null : amountValue(value);
}

/** Missing parts count as zero. If all are missing, the sum is null. */
function sumOfParts(...parts: readonly unknown[]): OwnerAmount {
  const known = parts.map(readOwnerAmount).filter((figure) => figure !== null);
  return known.length > 0 ? known.reduce((sum, figure) => sum + figure, 0) : null;
}

/** Shows a time from the server in the company's time zone. A text that isn't a time stays unchanged. */
export function formatTimestampOrText(stamp: string): string {
  const time = readTimestamp(stamp);
  return time === null ? stamp : formatShortDateTime(time);
}
