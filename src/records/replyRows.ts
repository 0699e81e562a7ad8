import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

const ENVELOPE = ['success', 'message', 'data'];

/** The record in a reply, which is the record itself or a list with only this one. */
export function normalizeSingleEntityRecord(reply: unknown): JsonRecord | null {
  const record: unknown = Array.isArray(reply) ? reply[0] : reply;
  return isJsonRecord(record) ? record : null;
}

/** A summary that the server sends instead of a list, as a list with one row. */
export function assetValueSummaryRows(reply: unknown): readonly JsonRecord[] {
  if (!isJsonRecord(reply)) return [];
  const summary = isJsonRecord(reply.data) ? reply.data : reply;
  const facts = Object.entries(summary).filter(
    ([name, value]) => !ENVELOPE.includes(name) && (typeof value === 'string' || typeof value === 'number'),
  );
  return facts.length > 0 ? [Object.fromEntries(facts)] : [];
}
