/*
 * Turns untyped server replies about funding into typed sources and records. Each list is read row
 * by row through a single-row reader, and the recorder uses the same record reader for the answer
 * to a new transfer. Missing texts become empty or a default, so callers can compare them without
 * null checks.
 */
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { businessDay } from '@/core/time/businessTime';
import { readTimestamp } from '@/records/rowDates';

import { readFundingSource, type SelcomFundingSourceRow } from './fundingRules';

/** Banks and suppliers from which the company's account at Selcom can be filled, with the server's notes. */
export interface SelcomFundingSources {
  readonly banks: readonly SelcomFundingSourceRow[];
  readonly suppliers: readonly SelcomFundingSourceRow[];
  readonly notes: readonly string[];
}

export interface SelcomFundingRecord {
  readonly id: string;
  /** The id that the app sent with the transfer. */
  readonly submissionId: string;
  /** This field and the ones below may be empty. */
  readonly sourceId: string;
  readonly date: string;
  readonly status: string;
  /**
   * NaN if the server's value can't be read. Since NaN equals nothing, such a record can't be
   * taken for an unconfirmed transfer.
   */
  readonly amount: number;
  readonly currency: string;
  readonly reference: string;
  readonly booksPosted: boolean;
  readonly proof: string;
}

/**
 * The notes come in the order pending, confirmed, payout later. Empty ones drop out, so a note's
 * position doesn't tell which one it is.
 */
export function readFundingSources(reply: unknown): SelcomFundingSources {
  const sources = isJsonRecord(reply) ? reply : {};
  return {
    banks: readRecords(sources.banks).map(readFundingSource),
    suppliers: readRecords(sources.suppliers).map(readFundingSource),
    notes: [sources.pending, sources.confirmed, sources.payoutLater].map(fieldText).filter(Boolean),
  };
}

export function readFundingRecords(reply: unknown): readonly SelcomFundingRecord[] {
  return readRecords(reply).map(readFundingRecord);
}

/**
 * A row without `client_request_id` uses its own id as the submission id, so the field is empty
 * only if both are.
 */
export function readFundingRecord(row: JsonRecord): SelcomFundingRecord {
  const id = fieldText(row.id);
  const time = readTimestamp(row.transfer_date);
  return {
    id,
    submissionId: fieldText(row.client_request_id) || id,
    sourceId: fieldText(row.source_id),
    date: time === null ? '' : businessDay(time),
    status: fieldText(row.status),
    amount: amountValue(row.amount),
    currency: fieldText(row.currency) || 'TZS',
    reference: fieldText(row.reference),
    booksPosted: Boolean(row.books_posted),
    proof: fieldText(row.proof_name),
  };
}
