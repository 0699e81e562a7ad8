import { parseApiError } from '@/core/http/errorSentences';
import { showAlert } from '@/platform/dialogs';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import type { ExportContent, ListExportFormat } from '@/resource-list/contract/listExport';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { EXPORT_FAILURE_MESSAGES } from '@/resource-list/exports/runExport';
import { shareExportContent } from '@/resource-list/exports/shareExportContent';

/** Row id, or empty if nothing is being exported. */
export const expenseExportSlice: ListSlice<{ readonly exportingExpenseId: string }> = {
  id: 'expenseFiles',
  createInitialState: () => ({ exportingExpenseId: '' }),
};

/** All formats have the same facts. */
export type ExpenseExportActions = Readonly<Record<Extract<ListExportFormat, 'pdf' | 'xlsx' | 'picture'>, RowAction>>;

interface ExpenseFile extends Pick<ExportContent, 'title' | 'fileBase'> {
  readonly facts: readonly (readonly [field: string, value: string])[];
}

/** Only one export runs at a time. */
export function createExpenseExportActions(
  fileOf: (list: OpenList, expense: Row) => Promise<ExpenseFile>,
): ExpenseExportActions {
  const exportAs =
    (format: keyof ExpenseExportActions): RowAction =>
    async (list, expense) => {
      if (list.read(expenseExportSlice).exportingExpenseId) return;
      list.write(expenseExportSlice, { exportingExpenseId: list.rowId(expense) });
      try {
        const { facts, ...file } = await fileOf(list, expense);
        const table = { heading: 'Expense detail', rows: [['Field', 'Value'], ...facts] };
        await shareExportContent({ ...file, tables: [table] }, format);
      } catch (error) {
        void showAlert('Export failed', parseApiError(error, EXPORT_FAILURE_MESSAGES[format]));
      } finally {
        list.write(expenseExportSlice, { exportingExpenseId: '' });
      }
    };
  return { pdf: exportAs('pdf'), xlsx: exportAs('xlsx'), picture: exportAs('picture') };
}
