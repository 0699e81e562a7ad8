import { fieldText, isYesValue, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled, nestedRecord } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';
import { profitLoss } from '@/records/owners/ownerPositions';
import type { TruckOwnerReportFigures } from '@/records/owners/ownerReportFigures';
import { formatAmount, valuationDisplay } from '@/records/owners/ownerReportLabels';
import { pickNumber } from '@/records/owners/reportFields';
import type { FactLine } from '@/ui/figures/FactLines';

/** Formats an amount with cents. Anything that isn't a number becomes "—". */
export function fmtTzs(value: unknown): string {
  const amount = amountOrNull(value);
  return amount === null ? '—' : formatAmount(amount);
}

const money = (value: unknown) => `TZS ${fmtTzs(value)}`;
const UNAVAILABLE = 'Unavailable (not zero)';

/** Returns the first value that isn't undefined or null. */
function firstOf(...values: readonly unknown[]): unknown {
  return values.find((value) => value !== undefined && value !== null);
}

function totalsOf(root: JsonRecord): JsonRecord {
  return nestedRecord(nestedRecord(root, 'full_owner_summary') ?? {}, 'totals') ?? {};
}

export function buildOwnerSummaryLines(root: JsonRecord, figures: TruckOwnerReportFigures): readonly FactLine[] {
  const totals = totalsOf(root);
  const line = (label: string, ...values: readonly unknown[]) => ({ label, text: money(firstOf(...values, 0)) });
  const { label, amount } = profitLoss(firstOf(totals.netTruckProfitLossTzs, figures.netProfit));
  return [
    line('Total Revenue / Income', totals.totalRevenueTzs, figures.income),
    line('Total Direct Expenses', totals.totalDirectExpensesTzs, figures.directExp),
    line('Total Indirect Expenses', totals.totalIndirectExpensesTzs, figures.indirectExp),
    line('Total Expenses (direct + indirect)', totals.totalExpensesTzs, figures.directExp + figures.indirectExp),
    { label: 'Net Profit / Loss (trucks)', text: `${label} ${money(amount)}` },
    line('Total Personal Revenue', totals.totalPersonalRevenueTzs, figures.personalRev),
    line('Total Personal Expenses', totals.totalPersonalExpensesTzs, figures.personalExp),
    line('Total Payments to owner', amountOrNull(root.confirmed_payments_in_period), totals.totalPaymentsToOwnerTzs),
    line('Opening Balance', totals.openingBalanceTzs, root.opening_balance_tzs),
    line('Closing Balance', closingBalanceOf(root)),
    line('Available Balance', totals.availableBalanceTzs, root.full_available_balance_tzs, root.available_balance),
    line(
      'Available Balance Before Loan Hold',
      root.available_balance_before_loan_hold,
      root.available_to_request_before_loan_hold,
    ),
    line(
      'Less: Outstanding Employee Loans',
      root.less_outstanding_employee_loans,
      root.outstanding_employee_loans_total_tzs,
    ),
    line('Available for Payout After Loan Hold', root.available_for_payout_after_loan_hold, root.available_to_request),
  ];
}

function closingBalanceOf(root: JsonRecord): unknown {
  return firstOf(totalsOf(root).closingBalanceTzs, root.closing_balance_tzs);
}

/** The closing balance of the owner's statement. Some servers send it only in the summary. */
export function formatOwnerClosingBalance(root: JsonRecord): string {
  const statement = nestedRecord(root, 'owner_statement') ?? {};
  const shillings = money(firstOf(statement.closing_balance_tzs, closingBalanceOf(root)));
  const dollars = amountOrNull(statement.closing_balance_usd);
  return `Closing ${shillings}${dollars === null ? '' : ` · USD ${fmtTzs(dollars)}`}`;
}

export function unpaidTotal(root: JsonRecord, figures: TruckOwnerReportFigures): string {
  return money(firstOf(totalsOf(root).unpaidInvoiceAmountTzs, figures.unpaidAmount));
}

export interface OwnerBalanceReconciliation {
  readonly lines: readonly FactLine[];
  readonly identity: string;
}

export function readOwnerBalanceReconciliation(root: JsonRecord): OwnerBalanceReconciliation | null {
  const parts = nestedRecord(totalsOf(root), 'reconciliation');
  if (!parts) return null;
  const line = (label: string, ...values: readonly unknown[]) => ({ label, text: money(firstOf(...values, 0)) });
  return {
    lines: [
      line('Closing balance', parts.closingBalanceTzs),
      line('Less unpaid invoices (uncollected)', parts.lessUnpaidInvoicesTzs),
      line('Less reserved payout requests', parts.lessReservedForRequestsTzs),
      line('Available balance', parts.availableBalanceTzs),
      line('Available Balance Before Loan Hold', root.available_balance_before_loan_hold, parts.availableBalanceTzs),
      line('Less: Outstanding Employee Loans', root.less_outstanding_employee_loans),
      line(
        'Available for Payout After Loan Hold',
        root.available_for_payout_after_loan_hold,
        root.available_to_request,
      ),
    ],
    identity: fieldText(parts.identity),
  };
}

/** Explains the figures, in the server's words if it sends any. */
export function readOwnerSummaryExplanations(root: JsonRecord): readonly string[] {
  const words = nestedRecord(totalsOf(root), 'explanations') ?? {};
  const note = nestedRecord(root, 'full_owner_summary')?.prior_period_unpaid_note;
  return [
    fieldText(words.personalVsTruck) || 'Personal revenue and expenses are separate from truck income and costs.',
    fieldText(words.closingIncludesUnpaidRevenue) ||
      'Closing includes invoice revenue still unpaid; available removes that uncollected amount once.',
    fieldText(words.availableVsClosing) || 'Available = closing − unpaid − reserved.',
    fieldText(note) || 'Unpaid invoices are outstanding as of the report end date and are not cash received.',
  ];
}

export function buildOwnerAccountLines(root: JsonRecord): readonly FactLine[] {
  const reserved = amountOrNull(root.reserved_for_requests);
  const requestable =
    root.available_to_request_unavailable === true ? null : (firstOf(root.available_to_request) ?? null);
  const last = nestedRecord(root, 'last_confirmed_payment');
  return [
    {
      label: 'Reserved for pending and approved-unpaid requests',
      text: reserved === null ? UNAVAILABLE : money(reserved),
    },
    { label: 'Available to request', text: requestable === null ? UNAVAILABLE : money(requestable) },
    {
      label: 'Last confirmed payment',
      text: last
        ? `${fieldText(last.date) || '—'} · ${money(last.amount ?? 0)} · ${fieldText(last.receipt) || 'Payment evidence unavailable'}`
        : 'None in this period',
    },
  ];
}

const PLATE = fieldList('registration_number', 'registration_name');

export function formatOwnedTrucks(root: JsonRecord, figures: TruckOwnerReportFigures): string {
  const plates = readRecords(root.trucks_owned).map((truck) => firstFilledText(truck, PLATE));
  return joinFilled(plates, ', ') || String(figures.totalTrucks);
}

export function buildOwnerAssetLines(root: JsonRecord, figures: TruckOwnerReportFigures): readonly FactLine[] {
  const value = (counted: string, total: number) => {
    if (!(counted in root)) return fmtTzs(total);
    const { text, swahili } = valuationDisplay(pickNumber(root, [counted]), total);
    return joinFilled([text, swahili], ' / ');
  };
  const recorded =
    pickNumber(root, ['trucks_with_recorded_value']) + pickNumber(root, ['trailers_with_recorded_value']);
  const isUnrecorded = 'trucks_with_recorded_value' in root && recorded === 0;
  const total = pickNumber(
    root,
    ['total_asset_values', 'asset_values', 'total_assets_value'],
    figures.totalTrucksValue + figures.totalTrailerValue,
  );
  return [
    { label: 'Trucks (count)', text: String(figures.totalTrucks) },
    { label: 'Trucks (value)', text: value('trucks_with_recorded_value', figures.totalTrucksValue) },
    { label: 'Trailers (count)', text: String(figures.totalTrailers) },
    { label: 'Trailers (value)', text: value('trailers_with_recorded_value', figures.totalTrailerValue) },
    { label: 'Total asset values', text: isUnrecorded ? 'NOT RECORDED / Haijawekwa' : fmtTzs(total) },
  ];
}

/** Loans to employees who work on the owner's trucks, with their repayments. */
export function buildEmployeeLoanLines(root: JsonRecord): readonly FactLine[] {
  return readRecords(root.employee_loans).map((loan) => {
    const text = (name: string, otherwise: string) => fieldText(loan[name]) || otherwise;
    const repayments = readRecords(loan.repayments).map(
      (paid) =>
        `Payment ${fieldText(paid.paid_on)} · ${money(paid.amount ?? 0)} · ${fieldText(paid.source)} · ${fieldText(paid.reference) || '—'}`,
    );
    return {
      label: [
        `${text('plate', '—')} · ${text('employee_name', 'Employee')} (${text('employee_role', 'Staff')}) · ${text('loan_date', '')} · ref ${text('reference', '—')}`,
        ...repayments,
      ].join('\n'),
      text: `Original ${money(loan.original_amount ?? 0)} · Repaid ${money(loan.repaid_amount ?? 0)} · Loan Balance ${money(loan.loan_balance ?? 0)}${isYesValue(loan.closed) ? ' · closed' : ''}`,
    };
  });
}
