/*
 * Orders the export costs by registration name and narrows them to the names chosen on the screen.
 * The names come from the setup props through `getInputs` and reach only `present`, so the order
 * doesn't depend on them.
 */
import { compareTexts } from '@/core/text/compareTexts';
import { readExpenseId } from '@/records/expenses/expenseId';
import { expenseMatchesRegistrationExport, readExportedRegistrationName } from '@/records/expenses/registrationExport';
import { itemTimestamp } from '@/records/rowDates';
import type { RowPipeline } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';

interface ExportInputs {
  readonly registrationNames: readonly string[] | undefined;
}

export const financialExportRows: RowPipeline<ExportInputs> = {
  getInputs: (list) => ({ registrationNames: list.getSetup().props.financialExportRegistrationNames }),
  // The sort keys are read once per row, before sorting. Within one name the newest cost comes
  // first: times 100 and 200 give 200, then 100. Equal times fall back to the id, in descending
  // order.
  order: (rows) =>
    rows
      .map((row) => ({
        row,
        label: readExportedRegistrationName(row).toLowerCase(),
        time: itemTimestamp(row),
        id: readExpenseId(row),
      }))
      .sort((a, b) => compareTexts(a.label, b.label) || b.time - a.time || compareTexts(b.id, a.id))
      .map(({ row }) => row),
  present: (rows, { registrationNames }) => ofRegistrationNames(rows, registrationNames),
};

function ofRegistrationNames(rows: readonly Row[], names: readonly string[] = []): readonly Row[] {
  // No chosen names means no restriction, not an empty list.
  if (names.length === 0) return rows;
  return rows.filter((row) => names.some((name) => expenseMatchesRegistrationExport(row, name)));
}
