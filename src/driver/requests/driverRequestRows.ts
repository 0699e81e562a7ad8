import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, nestedRecord } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';
import type { RequestSummaryKind, RequestSummarySource } from '@/records/requests/requestSummary';

/** One of all the things that a driver has asked for. */
export interface DriverRequestRow {
  readonly id: string;
  /** Where it comes from: "diesel", "service", or the allowance's or the salary's own word. */
  readonly kind: string;
  readonly title: string;
  /** What the driver has written himself, where he is asked for it. */
  readonly purpose?: string;
  /** As it is shown; empty for none. */
  readonly amount: string;
  /** Null for what is no money, or has no amount. */
  readonly shillings: number | null;
  /** None where the record doesn't say so. */
  readonly approved?: number | null;
  readonly paid?: number | null;
  /** The server's word. */
  readonly status: string;
  /** Why it was decided so; may be empty. */
  readonly reason: string;
  /** Whether there is something to take along. */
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

/** Mileage, then overstay. */
export function allowanceRows(snapshot: unknown): Rows {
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

export function dieselRows(reply: unknown): Rows {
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

export function serviceRows(reply: unknown): Rows {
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

export function payRows(reply: unknown): Rows {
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

/** The servers send a list, or an object with it. */
function listIn(value: unknown): readonly JsonRecord[] {
  if (!isJsonRecord(value)) return recordsIn(value);
  return recordsIn(Array.isArray(value.items) ? value.items : value.requests);
}

/** Not rounded: it is what was asked for. */
function moneyOf({ amount, approved_amount, paid_amount }: JsonRecord) {
  const shillings = amountOrNull(amount);
  return {
    amount: shillings === null ? '' : `TZS ${shillings.toLocaleString('en-US')}`,
    shillings,
    approved: amountOrNull(approved_amount),
    paid: amountOrNull(paid_amount),
  };
}

export function rowSummary(row: DriverRequestRow): RequestSummarySource {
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

export function rowSummaryKind({ kind }: DriverRequestRow): RequestSummaryKind {
  if (kind.includes('diesel')) return 'diesel_fuel';
  return kind.includes('advance') ? 'salary_advance' : 'mileage_overstay';
}
