/*
 * Describes a saved set of rows and rebuilds it from an untyped stored value. The reader gives up
 * with null when the value is not a record or its module id can't be read; a weak value in another
 * field doesn't reject the whole snapshot.
 */
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { type ModuleId, readModuleId } from '@/core/navigation/moduleIds';
import type { InvoiceFilter } from '@/navigation/workspace/moduleTab';

/** Rows that a user has asked for, saved for later exports. */
export interface AssistantDataSnapshot {
  readonly title: string;
  readonly moduleId: ModuleId;
  readonly endpoint: string;
  readonly rows: readonly JsonRecord[];
  /** Total number of rows, if only some of them are saved. */
  readonly found?: number;
  readonly searchQuery?: string;
  readonly invoiceFilter?: InvoiceFilter;
  readonly fetchedAt: string;
}

export function readDataSnapshot(stored: unknown): AssistantDataSnapshot | null {
  const moduleId = isJsonRecord(stored) ? readModuleId(stored.moduleId) : undefined;
  // The record test is repeated because the narrowing inside the line above doesn't reach the code
  // below.
  if (!isJsonRecord(stored) || !moduleId) return null;
  // Only the three known words survive, so a stored "overdue" becomes undefined.
  const filter = stored.invoiceFilter;
  return {
    title: fieldText(stored.title),
    moduleId,
    endpoint: fieldText(stored.endpoint),
    rows: readRecords(stored.rows),
    found: typeof stored.found === 'number' ? stored.found : undefined,
    searchQuery: fieldText(stored.searchQuery) || undefined,
    invoiceFilter: filter === 'all' || filter === 'paid' || filter === 'unpaid' ? filter : undefined,
    fetchedAt: fieldText(stored.fetchedAt),
  };
}
