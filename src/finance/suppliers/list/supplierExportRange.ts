import type { ExportDateRange, ListDateFilter } from '@/reports/writers/exportDates';
import { listExportRange } from '@/resource-list/engine/dateFilter';

/** The days of one supplier's exports: those typed for its own statement, else those of the whole list. */
export function supplierExportRange(
  statement: Pick<ListDateFilter, 'from' | 'to'> | undefined,
  list: ListDateFilter,
): ExportDateRange | null {
  const hasOwnDays = Boolean(statement?.from.trim() || statement?.to.trim());
  return listExportRange(statement && hasOwnDays ? { mode: 'range', ...statement } : list);
}
