import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import {
  currentPositionLabel,
  currentPositionNote,
  hasReportStartDate,
  ownerPositionText,
  PROJECTED_POSITION_LABEL,
  type SignedPosition,
  WHEN_PAID_MEANING,
} from '@/records/owners/ownerPositions';
import type { TruckOwnerReportFigures } from '@/records/owners/ownerReportFigures';
import { formatAmount } from '@/records/owners/ownerReportLabels';
import { pickNumber } from '@/records/owners/reportFields';
import { amountCell, type ReportCell, type ReportRow } from '@/reports/writers/reportModel';

import { readOwnerAccountFigures } from './ownerReport';

export function ownerAmountCell(amount: number): ReportCell {
  return amountCell(formatAmount(amount), amount);
}

/** For a period, the position is a number. For all time, it is a text that says who owes whom. */
export function signedPositionCell(position: SignedPosition, from: string): ReportCell {
  const text = ownerPositionText(position, from);
  return position !== null && hasReportStartDate(from) ? amountCell(text, position) : text;
}

/** All figures of an owner, one per row. Totals from the server take precedence over calculated ones. */
export function ownerSummaryRows(root: JsonRecord, figures: TruckOwnerReportFigures): readonly ReportRow[] {
  const summary = root.full_owner_summary;
  const totals = (isJsonRecord(summary) && nestedRecord(summary, 'totals')) || {};
  const total = (name: string, otherwise: number) => pickNumber(totals, [name], otherwise);
  const account = readOwnerAccountFigures(root);
  const revenue = total('totalRevenueTzs', figures.income);
  const outstanding = total('unpaidInvoiceAmountTzs', figures.unpaidAmount);
  const reconciled = total('availableBalanceTzs', pickNumber(root, ['full_available_balance_tzs']));
  const available = total('availableBalanceTzs', pickNumber(root, ['full_available_balance_tzs', 'available_balance']));
  const from = figures.reportPeriodFrom;
  const money = (field: string, amount: number, note = ''): ReportRow => [field, ownerAmountCell(amount), note];
  return [
    ['Field', 'Amount (TZS)', 'Notes'],
    ['Owner', figures.ownerName, ''],
    ['Period from', from, ''],
    ['Period to', figures.reportPeriodTo, ''],
    money('Invoiced revenue', revenue, 'Truck invoices (invoiced, not cash). Same as Total Revenue / Income.'),
    money(
      'Received payments (customer)',
      Math.max(0, revenue - outstanding),
      'Invoiced revenue − outstanding unpaid invoices (customer collections)',
    ),
    money('Outstanding', outstanding, 'Uncollected invoice balance as of report end'),
    money('Total Direct Expenses', total('totalDirectExpensesTzs', figures.directExp)),
    money(
      'Total Indirect Expenses',
      total('totalIndirectExpensesTzs', figures.indirectExp),
      'Allocated monthly / HR indirect',
    ),
    money('Total Expenses', total('totalExpensesTzs', figures.directExp + figures.indirectExp), 'Direct + indirect'),
    money(
      'Net Profit / Loss (trucks)',
      total('netTruckProfitLossTzs', figures.netProfit),
      'Separate from personal lines',
    ),
    money(
      'Total Personal Revenue',
      total('totalPersonalRevenueTzs', figures.personalRev),
      'Owner-level; not truck income',
    ),
    money(
      'Total Personal Expenses',
      total('totalPersonalExpensesTzs', figures.personalExp),
      'Owner-level; not truck costs',
    ),
    money(
      'Total Payments to owner',
      total('totalPaymentsToOwnerTzs', account.paymentsToOwner),
      'Confirmed payouts in period',
    ),
    money('Opening Balance', total('openingBalanceTzs', account.openingBalance), 'Position before period start'),
    money(
      'Closing Balance',
      total('closingBalanceTzs', account.closingBalance),
      'Through report end; unpaid not deducted',
    ),
    money('Available Balance', available, 'closing − unpaid − reserved (uncollected removed once)'),
    money(
      'Available Balance Before Loan Hold',
      account.beforeLoanHold,
      'Owner cash after unpaid invoices and reserved requests',
    ),
    money(
      'Less: Outstanding Employee Loans',
      account.employeeLoans,
      'Confirmed driver/helper loans on this owner’s trucks (as of period end)',
    ),
    money(
      'Available for Payout After Loan Hold',
      account.afterLoanHold,
      'Before loan hold − outstanding employee loans',
    ),
    money(
      'Total Unpaid Invoice Amount',
      outstanding,
      'Outstanding as of report end; inside closing accrual until removed for available',
    ),
    money('Reconciliation', reconciled, 'closing - unpaid - reserved = available'),
    [
      currentPositionLabel(from, 'Current owner position (memo)'),
      signedPositionCell(figures.ownerAmount, from),
      currentPositionNote(from),
    ],
    [PROJECTED_POSITION_LABEL, signedPositionCell(figures.balPaid, from), WHEN_PAID_MEANING],
  ];
}
