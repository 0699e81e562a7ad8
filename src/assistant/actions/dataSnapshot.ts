import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import type { InvoiceFilter } from '@/navigation/workspace/moduleTab';

/** The rows of a data request, kept for exports that follow. */
export interface AssistantDataSnapshot {
  readonly title: string;
  readonly moduleId: string;
  readonly endpoint: string;
  readonly rows: readonly JsonRecord[];
  /** How many there were, where not all are kept. */
  readonly found?: number;
  readonly searchQuery?: string;
  readonly invoiceFilter?: InvoiceFilter;
  readonly fetchedAt: string;
}

export function readDataSnapshot(stored: unknown): AssistantDataSnapshot | null {
  if (!isJsonRecord(stored) || !fieldText(stored.moduleId)) return null;
  const filter = stored.invoiceFilter;
  return {
    title: fieldText(stored.title),
    moduleId: fieldText(stored.moduleId),
    endpoint: fieldText(stored.endpoint),
    rows: recordsIn(stored.rows),
    found: typeof stored.found === 'number' ? stored.found : undefined,
    searchQuery: fieldText(stored.searchQuery) || undefined,
    invoiceFilter: filter === 'all' || filter === 'paid' || filter === 'unpaid' ? filter : undefined,
    fetchedAt: fieldText(stored.fetchedAt),
  };
}
