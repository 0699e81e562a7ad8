import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, nestedRecord } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { readableMoment } from '@/core/time/businessTime';
import { readTime } from '@/records/rowDates';

/** A truck as its owner sees it. Texts that the server doesn't have are empty. */
export interface OwnerTruck {
  readonly id: string;
  readonly registration: string;
  readonly driver: string;
  /** Empty while the truck is on no trip. */
  readonly route: string;
  /** The plate of its trailer, which may be empty; null without one. */
  readonly trailer: string | null;
  readonly gps: {
    readonly location: string;
    readonly speed: string;
    readonly updatedAt: string;
    /** "offline", "unavailable" or something else. */
    readonly status: string;
  };
  /** The worst of its papers: "missing", "expired", "expiring" or "valid". */
  readonly papers: { readonly kind: string; readonly label: string };
  readonly documents: readonly OwnerTruckDocumentLine[];
  /** Carries allocated costs and is no truck on the road. */
  readonly isCostEntity: boolean;
  readonly isActive: boolean;
}

export interface OwnerTruckDocumentLine {
  readonly key: string;
  /** The plate of the trailer whose paper it is; empty for the truck's own. */
  readonly trailerLabel: string;
  readonly label: string;
  readonly state: string;
}

/** A registration that carries costs without being a truck. */
export interface CostEntity {
  readonly id: string;
  readonly registration: string;
}

/** What the signed-in owner has with the company. A list that the server didn't send is null. */
export interface OwnerCommandCenter {
  readonly operationalTrucks: readonly OwnerTruck[] | null;
  readonly trucks: readonly OwnerTruck[];
  readonly costAllocation: readonly CostEntity[] | null;
}

/** In whole shillings: null is what the server didn't send, NaN what can't be read. */
export type OwnerFigure = number | null;

/** The owner's cash with the company, and what may still be asked of it. */
export interface OwnerPayoutAvailability {
  readonly accountBalance: OwnerFigure;
  /** Held for requests that wait or are approved and unpaid. */
  readonly reserved: OwnerFigure;
  /** What the drivers of the owner's trucks still owe: it isn't paid out either. */
  readonly employeeLoans: OwnerFigure;
  readonly availableToRequest: OwnerFigure;
  /** The server can't tell the owner's cash at the moment. */
  readonly isUnavailable: boolean;
  readonly currency: string;
  readonly refreshedAt: string;
}

export const COMMAND_CENTER = '/truck-owner/command-center';
export const PAYOUT_AVAILABILITY = '/truck-owner/payout-availability';

/** Null for an answer that holds none. */
export function readOwnerCommandCenter(reply: unknown): OwnerCommandCenter | null {
  if (!isJsonRecord(reply)) return null;
  const { operationalTrucks, trucks, costAllocation } = reply;
  return {
    operationalTrucks: Array.isArray(operationalTrucks) ? recordsIn(operationalTrucks).map(readOwnerTruck) : null,
    trucks: recordsIn(trucks).map(readOwnerTruck),
    costAllocation: Array.isArray(costAllocation) ? recordsIn(costAllocation).map(readCostEntity) : null,
  };
}

/** Servers say "Documents valid", but only "1 missing". */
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
    documents: recordsIn(part('documents').lines).map(readDocumentLine),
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

/** The owner's trucks on the road, by the trucks in an answer without a list of those. */
export function activeTrucks(trucks: readonly OwnerTruck[]): readonly OwnerTruck[] {
  return trucks.filter(({ isCostEntity, isActive }) => !isCostEntity && isActive);
}

const BALANCE = fieldList('accountBalance', 'ledgerCash');

/** Null for an answer that holds none. */
export function readOwnerAvailability(reply: unknown): OwnerPayoutAvailability | null {
  if (!isJsonRecord(reply)) return null;
  return {
    accountBalance: readFigure(firstPresent(reply, BALANCE)),
    reserved: readFigure(reply.reservedForRequests) ?? sumOfParts(reply.reservedPending, reply.approvedUnpaid),
    employeeLoans: readFigure(reply.outstanding_employee_loans_total_tzs),
    availableToRequest: readFigure(reply.availableToRequest),
    isUnavailable: reply.unavailable === true,
    currency: fieldText(reply.currency) || 'TZS',
    refreshedAt: fieldText(reply.refreshed_at),
  };
}

export function readFigure(value: unknown): OwnerFigure {
  return value === undefined || value === null || value === '' ? null : amountValue(value);
}

/** A part that is missing counts nothing, unless nothing is there. */
function sumOfParts(...parts: readonly unknown[]): OwnerFigure {
  const known = parts.map(readFigure).filter((figure) => figure !== null);
  return known.length > 0 ? known.reduce((sum, figure) => sum + figure, 0) : null;
}

/** A moment of the server's on the company's clock; what is no time stays as it is. */
export function momentText(stamp: string): string {
  const time = readTime(stamp);
  return time === null ? stamp : readableMoment(time);
}
