import type { ExportDateRange, ListDateFilter } from '@/reports/writers/exportDates';
import { listExportRange } from '@/resource-list/engine/dateFilter';

/** The dates typed for the supplier's own statement, or else those of the list. */
export function supplierExportRange(
  statement: Pick<ListDateFilter, 'from' | 'to'> | undefined,
  list: ListDateFilter,
): ExportDateRange | null {
  const hasOwnDays = Boolean(statement?.from.trim() || statement?.to.trim());
  return listExportRange(statement && hasOwnDays ? { mode: 'range', ...statement } : list);
}
