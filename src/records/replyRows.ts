import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

const ENVELOPE = ['success', 'message', 'data'];

/** The record in a reply that holds it alone or as the only one of a list. */
export function normalizeSingleEntityRecord(reply: unknown): JsonRecord | null {
  const record: unknown = Array.isArray(reply) ? reply[0] : reply;
  return isJsonRecord(record) ? record : null;
}

/** A summary that comes in place of a list, as the one row of it: its figures and texts. */
export function assetValueSummaryRows(reply: unknown): readonly JsonRecord[] {
  if (!isJsonRecord(reply)) return [];
  const summary = isJsonRecord(reply.data) ? reply.data : reply;
  const facts = Object.entries(summary).filter(
    ([name, value]) => !ENVELOPE.includes(name) && (typeof value === 'string' || typeof value === 'number'),
  );
  return facts.length > 0 ? [Object.fromEntries(facts)] : [];
}
