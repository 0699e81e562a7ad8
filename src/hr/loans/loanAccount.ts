import type { Loaded } from '@/core/actions/loaded';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';
import { formatWholeShillings } from '@/records/payroll/formatWholeShillings';
import type { FactLine } from '@/ui/figures/FactLines';

export type RepaymentMethod = 'payroll' | 'per_trip';

export interface EmployeeLoan {
  readonly id: string;
  readonly datedOn: string;
  readonly principal: number;
  readonly repaymentMethod: RepaymentMethod;
  /** Deduction for each eligible trip. `installmentAmount` is the deduction for each payroll. */
  readonly perTripAmount: number;
  readonly installmentAmount: number;
  readonly status: string;
  readonly loanBalance: number | null;
  /** Empty until the loan is paid out. */
  readonly disbursedOn: string;
  readonly loanReference: string;
}

export interface EmployeeLoanAccount {
  readonly outstanding: number;
  readonly monthlyDeduction: number;
  readonly approvedUndisbursed: number;
  readonly loans: readonly EmployeeLoan[];
}

export function readLoanAccount(reply: unknown): EmployeeLoanAccount {
  const row = isJsonRecord(reply) ? reply : {};
  return {
    outstanding: amountOrNull(row.outstanding) ?? 0,
    monthlyDeduction: amountOrNull(row.monthlyDeduction) ?? 0,
    approvedUndisbursed: amountOrNull(row.approvedUndisbursed) ?? 0,
    loans: readRecords(row.loans).map(readLoan),
  };
}

function readLoan(row: JsonRecord): EmployeeLoan {
  return {
    id: fieldText(row.id),
    datedOn: fieldText(row.datedOn),
    principal: amountOrNull(row.principal) ?? 0,
    repaymentMethod: row.repaymentMethod === 'per_trip' ? 'per_trip' : 'payroll',
    perTripAmount: amountOrNull(row.perTripAmount) ?? 0,
    installmentAmount: amountOrNull(row.installmentAmount) ?? 0,
    status: fieldText(row.status),
    loanBalance: amountOrNull(row.loanBalance),
    disbursedOn: fieldText(row.disbursedOn),
    loanReference: fieldText(row.loanReference),
  };
}

export function buildLoanAccountLines(account: EmployeeLoanAccount): readonly FactLine[] {
  const { outstanding, monthlyDeduction, approvedUndisbursed } = account;
  const remaining = Math.max(0, outstanding - monthlyDeduction);
  return [
    { label: 'Outstanding loan balance', text: formatWholeShillings(outstanding) },
    { label: 'This month’s loan deduction', text: formatWholeShillings(monthlyDeduction) },
    { label: 'Remaining after this month’s deduction', text: formatWholeShillings(remaining) },
    { label: 'Approved, not disbursed', text: formatWholeShillings(approvedUndisbursed) },
  ];
}

export function formatLoanDetails(loan: EmployeeLoan): string {
  const { datedOn, principal, repaymentMethod, perTripAmount, installmentAmount, status, loanBalance } = loan;
  const repaid =
    repaymentMethod === 'per_trip'
      ? `Per Trip ${formatWholeShillings(perTripAmount)}`
      : `Payroll ${formatWholeShillings(installmentAmount)}`;
  return [
    datedOn,
    `principal ${formatWholeShillings(principal)}`,
    repaid,
    status,
    ...(loanBalance === null ? [] : [`balance ${formatWholeShillings(loanBalance)}`]),
    loan.disbursedOn ? `disbursed ${loan.disbursedOn}` : 'not disbursed',
    ...(loan.loanReference ? [`ref ${loan.loanReference}`] : []),
  ].join(' · ');
}

const NOT_APPROVED = /request|pending|reject|declin|cancel|void/i;

/** Loans that are approved but not paid out yet, newest first. */
export function loansAwaitingDisbursement({ loans }: EmployeeLoanAccount): readonly EmployeeLoan[] {
  const payable = loans.filter(({ disbursedOn, status }) => !disbursedOn && !NOT_APPROVED.test(status));
  return payable.sort((a, b) => b.datedOn.localeCompare(a.datedOn));
}

/**
 * Whether a new loan must include a monthly deduction: there is none yet, or it hasn't loaded. Otherwise it would
 * become 0.
 */
export function needsMonthlyDeduction(account: Loaded<EmployeeLoanAccount>): boolean {
  return account.status !== 'ready' || account.value.monthlyDeduction <= 0;
}

/** The loan account including the loan that was just approved. */
export function buildLoanStatementLines(statement: JsonRecord): readonly FactLine[] {
  return STATEMENT.map(([label, field]) => ({ label, text: formatWholeShillings(statement[field]) }));
}

const STATEMENT = [
  ['Opening', 'openingBalance'],
  ['New loans', 'newLoans'],
  ['Repayments', 'repayments'],
  ['Disbursed balance', 'closingDisbursedBalance'],
  ['Approved, not disbursed', 'approvedUndisbursed'],
  ['Outstanding', 'outstanding'],
  ['Monthly deduction', 'monthlyDeduction'],
] as const;

/** A truck whose owner report can include the loan. */
export interface LoanTruck {
  readonly id: string;
  readonly plate: string;
  readonly registrationName: string;
  readonly source: string;
}

export function readLoanTrucks(options: unknown): readonly LoanTruck[] {
  return readRecords(options).map((row) => ({
    id: fieldText(row.truckId),
    plate: fieldText(row.plate) || fieldText(row.truckId),
    registrationName: fieldText(row.registrationName),
    source: fieldText(row.source),
  }));
}

/** Empty if the answer names no truck. */
export function readLinkedTruckPlate(reply: JsonRecord): string {
  const truck = nestedRecord(reply, 'truck');
  return truck ? fieldText(truck.plate) || fieldText(truck.truckId) || 'truck' : '';
}
