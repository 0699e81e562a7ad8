import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, nestedRecord } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';
import type { RequestSummaryKind, RequestSummarySource } from '@/records/requests/requestSummary';

/** One of the driver's requests, of any kind. */
export interface DriverRequestRow {
  readonly id: string;
  /** "diesel", "service", or the server's own word for an allowance or a salary request. */
  readonly kind: string;
  readonly title: string;
  /** The reason that the driver has typed, if the form asks for one. */
  readonly purpose?: string;
  /** As shown, such as "TZS 50,000" or "80 L". Empty if there is none. */
  readonly amount: string;
  /** Null if the request isn't for money, or has no amount. */
  readonly shillings: number | null;
  /** Null if the record doesn't say, like `paid`. */
  readonly approved?: number | null;
  readonly paid?: number | null;
  /** As the server sends it. */
  readonly status: string;
  /** The reason for the office's decision. May be empty. */
  readonly reason: string;
  /** Whether the driver can share a summary of the request. */
  readonly receipt: boolean;
}

type Rows = readonly DriverRequestRow[];

const ID = fieldList('id', 'stageId');
const DIESEL_ID = fieldList('id', 'reference');
const STATUS = fieldList('status', 'requestStatus');
const LITRES = fieldList('suggestedLitres', 'suggested_litres');
const ALLOWANCE_REASON = fieldList('reason', 'rejection_reason', 'decisionReason');
const DIESEL_REASON = fieldList('decisionReason', 'reason', 'rejection_reason');
const SERVICE_REASON = fieldList('rejection_reason', 'reopen_reason');

/** Mileage requests, followed by overstay requests. */
export function readAllowanceRequestRows(snapshot: unknown): Rows {
  const reply = isJsonRecord(snapshot) ? snapshot : {};
  return withId([...listIn(reply.requests), ...listIn(nestedRecord(reply, 'overstay')?.requests)], (row) => {
    const status = firstFilledText(row, STATUS);
    const kind = fieldText(row.kind);
    return {
      id: firstFilledText(row, ID),
      kind: kind || 'mileage',
      title: fieldText(row.name) || kind || 'Money',
      ...moneyOf(row),
      status,
      reason: firstFilledText(row, ALLOWANCE_REASON),
      receipt: status !== '' && status.toLowerCase() !== 'not_requested',
    };
  });
}

export function readDieselRequestRows(reply: unknown): Rows {
  return withId(listIn(reply), (row) => {
    const litres = firstFilledText(row, LITRES);
    return {
      id: firstFilledText(row, DIESEL_ID),
      kind: 'diesel',
      title: `Diesel ${litres} L`,
      amount: litres && `${Number(litres)} L`,
      shillings: null,
      status: fieldText(row.status),
      reason: firstFilledText(row, DIESEL_REASON),
      receipt: true,
    };
  });
}

export function readServiceRequestRows(reply: unknown): Rows {
  return withId(listIn(reply), (row) => ({
    id: fieldText(row.id),
    kind: 'service',
    title: fieldText(row.title) || fieldText(row.status_label) || 'Service',
    amount: '',
    shillings: null,
    status: fieldText(row.status),
    reason: firstFilledText(row, SERVICE_REASON),
    receipt: false,
  }));
}

export function readPayRequestRows(reply: unknown): Rows {
  return withId(listIn(reply), (row) => ({
    id: fieldText(row.id),
    kind: fieldText(row.kind) || 'advance',
    title: fieldText(row.kind) || 'Advance',
    purpose: fieldText(row.reason),
    ...moneyOf(row),
    status: fieldText(row.status),
    reason: fieldText(row.reason),
    receipt: true,
  }));
}

function withId(records: readonly JsonRecord[], read: (row: JsonRecord) => DriverRequestRow): Rows {
  return records.map(read).filter(({ id }) => id !== '');
}

/** Some servers send a list, others an object that contains it. */
function listIn(value: unknown): readonly JsonRecord[] {
  if (!isJsonRecord(value)) return readRecords(value);
  return readRecords(Array.isArray(value.items) ? value.items : value.requests);
}

/** Not rounded, because it has to be exactly what the driver requested. */
function moneyOf({ amount, approved_amount, paid_amount }: JsonRecord) {
  const shillings = amountOrNull(amount);
  return {
    amount: shillings === null ? '' : `TZS ${shillings.toLocaleString('en-US')}`,
    shillings,
    approved: amountOrNull(approved_amount),
    paid: amountOrNull(paid_amount),
  };
}

export function buildDriverRequestSummary(row: DriverRequestRow): RequestSummarySource {
  const { id, title, purpose = '', status, shillings, approved = null, paid = null } = row;
  return {
    id,
    purpose: purpose || title,
    current_status_label: status,
    requested_amount: shillings,
    approved_amount: approved,
    paid_amount: paid,
    outstanding_amount: approved !== null && paid !== null ? approved - paid : null,
  };
}

export function readRequestSummaryKind({ kind }: DriverRequestRow): RequestSummaryKind {
  if (kind.includes('diesel')) return 'diesel_fuel';
  return kind.includes('advance') ? 'salary_advance' : 'mileage_overstay';
}
