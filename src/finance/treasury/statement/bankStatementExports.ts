import { fieldText } from '@/core/json/jsonRecord';
import { amountOrZero, amountValue } from '@/core/money/amounts';
import { peekBankStatementSummary } from '@/core/server-calls/bankStatementRows';
import { showAlert } from '@/platform/dialogs';
import { readBankAccountLabelFromRecord } from '@/records/treasury/bankAccountLabels';
import { enrichBankStatementRowsForExport } from '@/reports/bank/statementEnrichment';
import { buildBankAccountStatementSections } from '@/reports/bank/statementSections';
import { buildBankAccountStatementSheet } from '@/reports/bank/statementSheet';
import { safeExportFileBase } from '@/reports/writers/exportNames';
import { fileExportErrorMessage } from '@/reports/writers/fileExportError';
import { amountCell } from '@/reports/writers/reportModel';
import { shareReportPdf } from '@/reports/writers/reportPdf';
import { shareReportXlsx } from '@/reports/writers/workbookShare';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

import { accountCurrencyLabel } from '../accounts/bankAccountForm';
import { readBankAccountId } from '../list/bankAccountCard';
import { getBankStatement, loadBankAccountStatement } from './bankStatements';

/** Reloads the statement for an export. Null if that fails, because the file would look like an empty account. */
async function freshStatement(list: OpenList, account: Row) {
  const id = readBankAccountId(account);
  const read = await loadBankAccountStatement(list, id);
  if (!read) return null;
  const told = await enrichBankStatementRowsForExport(list.getSetup().session.token ?? '', read);
  const { applied } = getBankStatement(list, id);
  const label = readBankAccountLabelFromRecord(account) || id;
  return {
    // Keep the amounts from the statement, because only they add up to its closing balance.
    lines: told.map((line, at) => ({ ...line, amount: read[at]?.amount })),
    applied,
    label,
    currency: accountCurrencyLabel(account),
    summary: peekBankStatementSummary(id, applied),
    fileBase: safeExportFileBase(`bank-statement-${label}`),
  };
}

export async function exportBankStatementPdf(list: OpenList, account: Row): Promise<void> {
  const statement = await freshStatement(list, account);
  if (!statement) return;
  const { label, lines, applied, currency, summary, fileBase } = statement;
  try {
    const sections = buildBankAccountStatementSections(label, lines, applied, currency, summary);
    await shareReportPdf(`Bank statement — ${label}`, sections, fileBase, { landscape: true });
  } catch (error) {
    void showAlert('Export failed', fileExportErrorMessage(error, 'Unable to create PDF.'));
  }
}

export async function exportBankStatementExcel(list: OpenList, account: Row): Promise<void> {
  const statement = await freshStatement(list, account);
  if (!statement) return;
  const { lines, currency, summary, fileBase } = statement;
  const total = (name: string) => amountCell(fieldText(summary?.[name]), amountValue(summary?.[name]));
  const totals = [
    ['Field', 'Value'],
    ['Currency', fieldText(summary?.currency) || currency],
    ['Opening balance', total('opening_balance')],
    ['Receipts', total('receipts')],
    ['Payments', total('payments')],
    ['Closing balance', total('closing_balance')],
  ];
  try {
    const opening = amountOrZero(summary?.opening_balance);
    const rows = buildBankAccountStatementSheet(lines, currency, opening);
    await shareReportXlsx(
      [
        { name: 'Totals', rows: totals },
        { name: 'Statement', rows },
      ],
      fileBase,
    );
  } catch {
    void showAlert('Export failed', 'Unable to create Excel file.');
  }
}
