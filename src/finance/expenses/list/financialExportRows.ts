import { compareTexts } from '@/core/text/compareTexts';
import { readExpenseId } from '@/records/expenses/expenseId';
import {
  expenseMatchesRegistrationExport,
  readFinancialExportRegistrationLabel,
} from '@/records/expenses/registrationExport';
import { itemTimestamp } from '@/records/rowDates';
import type { OpenList } from '@/resource-list/contract/openList';
import type { RowStages } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { loadSlice } from '@/resource-list/engine/loadSlice';

interface ExportInputs {
  readonly registrationNames: readonly string[] | undefined;
}

export const financialExportRows: RowStages<ExportInputs> = {
  inputs: (list) => ({ registrationNames: list.opening().props.financialExportRegistrationNames }),
  order: (rows) =>
    rows
      .map((row) => ({
        row,
        label: readFinancialExportRegistrationLabel(row).toLowerCase(),
        time: itemTimestamp(row),
        id: readExpenseId(row),
      }))
      .sort((a, b) => compareTexts(a.label, b.label) || b.time - a.time || compareTexts(b.id, a.id))
      .map(({ row }) => row),
  present: (rows, { registrationNames }) => ofRegistrationNames(rows, registrationNames),
};

function ofRegistrationNames(rows: readonly Row[], names: readonly string[] = []): readonly Row[] {
  if (names.length === 0) return rows;
  return rows.filter((row) => names.some((name) => expenseMatchesRegistrationExport(row, name)));
}

/** Tells the embedding screen which rows are here, and when a load has come to its end. */
export function reportExportRows(list: OpenList): () => void {
  let reported: readonly [rows: readonly Row[], names: readonly string[] | undefined] | undefined;
  let wasLoading = true;
  const report = () => {
    const { rows, loading } = list.read(loadSlice);
    const { props } = list.opening();
    const { financialExportRegistrationNames: names, onFinancialExportItems, onFinancialExportLoadSettled } = props;
    const isLoading = loading !== null;
    const [isNewLoad, hasSettled] = [isLoading && !wasLoading, wasLoading && !isLoading];
    const hasNewRows = reported?.[0] !== rows || reported[1] !== names;
    // Before the calls: what they change comes back here at once.
    wasLoading = isLoading;
    reported = [rows, names];
    if (isNewLoad) onFinancialExportItems?.([]);
    if (hasNewRows) onFinancialExportItems?.(ofRegistrationNames(rows, names));
    if (hasSettled) onFinancialExportLoadSettled?.();
  };
  report();
  return list.subscribe(report);
}
