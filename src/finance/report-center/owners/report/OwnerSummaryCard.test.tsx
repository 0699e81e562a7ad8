/*
 * Checks that four outputs of an owner's report agree on how they word a negative position: the
 * card, the printed page, the workbook rows and the financial summary. Words of debt may appear
 * only if the report has no first day; otherwise the amount is called a result of the chosen days.
 */
import { render, screen } from '@testing-library/react-native';

import { parseTruckOwnerReportForPrint } from '@/records/owners/ownerReportFigures';
import { financialSummaryRows } from '@/reports/owners/ownerLists';
import { buildTruckOwnerReportPrintHtml } from '@/reports/owners/ownerReportPage';
import { ownerSummaryRows } from '@/reports/owners/ownerSummaryRows';
import { reportCellText } from '@/reports/writers/reportModel';

import { press } from '../../../../../test/openScreen';
import { OwnerSummaryCard } from './OwnerSummaryCard';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

/**
 * Covers the English and Swahili wording. It has no global flag, so repeated tests don't carry a
 * position over from one text to the next.
 */
const DEBT = /owes|owner owe|inamdai|anaidai|anatakiwa|inatakiwa/i;

// The same -1500 is expected as a plain 1,500.00 where words state the debt, and with its minus
// sign where they don't.
it.each([
  { from: '', debt: true, amount: 'TZS 1,500.00' },
  { from: '2026-08-01', debt: false, amount: 'TZS -1,500.00' },
])('says who owes whom only in a report without a first day, here "$from"', async ({ from, debt, amount }) => {
  const root = {
    report_period_from: from || null,
    current_owner_position: -1500,
    owner_position_when_paid: 250,
    closing_balance_tzs: 7000,
    owner_statement: { lines: [{ description: 'Opening balance' }] },
  };
  const figures = parseTruckOwnerReportForPrint(root, 'Asha', from, '');
  render(<OwnerSummaryCard root={root} figures={figures} lacksInvoices={false} onOpen={() => {}} />);
  const textOf = (rows: ReturnType<typeof ownerSummaryRows>) => rows.flat().map(reportCellText).join('\n');
  const outputs = {
    card: JSON.stringify(screen.toJSON()),
    paper: buildTruckOwnerReportPrintHtml({ root, ownerName: 'Asha', fromDate: from, toDate: '' }),
    workbook: textOf(ownerSummaryRows(root, figures)),
    summary: textOf(financialSummaryRows(root)),
  };
  // The name is part of the compared array, so a failed check tells which output was wrong.
  for (const [name, text] of Object.entries(outputs)) {
    const isResult = /Result of the chosen days, less unpaid invoices/i.test(text);
    expect([name, DEBT.test(text), isResult, text.includes(amount)]).toEqual([name, debt, !debt, true]);
  }

  await press(/^Statement \(owner account\)/);
  screen.getByText('Closing TZS 7,000.00');
});
