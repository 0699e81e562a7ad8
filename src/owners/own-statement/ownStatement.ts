import { type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { type FieldList, fieldList, firstFilledText, firstPresent, joinFilled } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { currentPositionLabel, PROJECTED_POSITION_LABEL, resolveOwnerPositions } from '@/records/owners/ownerPositions';
import { ownerTruckRowsHaveFinancialRollups } from '@/records/owners/ownerReportRoot';
import { buildTruckOwnerPerTruckSummaries } from '@/records/owners/ownerTruckSummaries';
import type { OwnerQueryDates } from '@/records/owners/truckOwnerPeriod';
import type { FactLine } from '@/ui/figures/FactLines';

/** An owner's report, and the period that it covers. */
export interface OwnStatement extends OwnerQueryDates {
  readonly root: JsonRecord;
}

const UNAVAILABLE = 'Unavailable';
const BEFORE_HOLD = fieldList(
  'available_balance_before_loan_hold',
  'available_to_request_before_loan_hold',
  'available_to_request',
);
const LOANS = fieldList('less_outstanding_employee_loans', 'outstanding_employee_loans_total_tzs');
const AFTER_HOLD = fieldList('available_for_payout_after_loan_hold', 'available_to_request');
const REQUESTABLE = fieldList('available_to_request');
const PLATE = fieldList('registration_number', 'registration', 'id');

/** In whole shillings. A missing amount counts as zero, an unreadable one is "Unavailable". */
function moneyText(value: unknown): string {
  const amount = amountValue(value);
  return Number.isFinite(amount) ? formatMoneyWhole(amount) : UNAVAILABLE;
}

function positionText(position: number | null): string {
  return position === null ? UNAVAILABLE : formatMoneyWhole(position);
}

/** The owner's balance with the company, and how much can be paid out. */
export function buildStatementAccountLines({ root, from }: OwnStatement): readonly FactLine[] {
  const money = (fields: FieldList) => moneyText(firstPresent(root, fields));
  const isUnknown = root.available_to_request_unavailable === true;
  return [
    {
      label: currentPositionLabel(from, 'Current account balance →'),
      text: positionText(resolveOwnerPositions(root).currentPosition),
    },
    { label: 'Reserved for requests', text: moneyText(root.reserved_for_requests) },
    { label: 'Available Balance Before Loan Hold', text: isUnknown ? UNAVAILABLE : money(BEFORE_HOLD) },
    { label: 'Less: Outstanding Employee Loans', text: money(LOANS) },
    {
      label: 'Available for Payout After Loan Hold',
      text: firstPresent(root, REQUESTABLE) === undefined ? UNAVAILABLE : money(AFTER_HOLD),
    },
    { label: 'Confirmed payments in period', text: moneyText(root.confirmed_payments_in_period) },
  ];
}

export function buildStatementPeriodLines(root: JsonRecord): readonly FactLine[] {
  return [
    { label: 'Truck operating income', text: moneyText(root.income) },
    { label: 'Direct costs', text: moneyText(root.direct_expenses) },
    { label: 'Indirect costs', text: moneyText(root.indirect_expenses) },
    { label: 'Personal revenue', text: moneyText(root.personal_revenue) },
    { label: 'Personal expenses (not payments)', text: moneyText(root.personal_expenses) },
    { label: PROJECTED_POSITION_LABEL, text: positionText(resolveOwnerPositions(root).positionWhenPaid) },
  ];
}

export function outstandingInvoicesText(root: JsonRecord): string {
  return `Outstanding invoices ${moneyText(root.unpaid_invoices_amount)} stay separate from available cash.`;
}

export function truckLabel(truck: JsonRecord): string {
  return firstFilledText(truck, PLATE);
}

/** What one truck has earned and cost in the statement's period, if the server sends that. */
export function buildTruckResultLines(truck: JsonRecord): readonly FactLine[] {
  const [result] = buildTruckOwnerPerTruckSummaries([truck], []);
  if (!result || !ownerTruckRowsHaveFinancialRollups([truck])) {
    return [{ label: 'Figures for this truck', text: UNAVAILABLE }];
  }
  return [
    { label: 'Truck operating income', text: formatMoneyWhole(result.income) },
    { label: 'Direct costs', text: formatMoneyWhole(result.directExpenses) },
    { label: 'Indirect costs', text: formatMoneyWhole(result.indirectExpenses) },
    { label: 'Profit / loss', text: formatMoneyWhole(result.netProfit) },
  ];
}

/** With non-breaking spaces, so that no registration is split across two lines. */
export function formatOwnedTruckPlates({ trucks }: JsonRecord): string {
  const plates = readRecords(trucks).map((truck) => truckLabel(truck).replaceAll(' ', '\u00a0'));
  return `Owned trucks: ${joinFilled(plates, ', ') || '0'}`;
}

export function ownerStatementFileName({ from, to }: OwnerQueryDates): string {
  return `owner-statement-${from || 'all'}-${to || 'time'}`;
}
