import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';
import { codeWords } from '@/core/text/codeWords';

import { wholeShillings } from './wholeShillings';

export interface SalaryInstallment {
  readonly label: string;
  readonly amount: number | null;
  readonly paid: number | null;
  readonly remaining: number | null;
  readonly status: string;
  readonly fundingSourceName: string;
}

export interface Payslip {
  /** Gross to remaining, in this order. */
  readonly figures: readonly { readonly label: string; readonly text: string }[];
  /** In the order in which they are paid. */
  readonly payments: readonly SalaryInstallment[];
}

/** What HR has about the signed-in user. */
export interface MyHrWorkspace {
  /** Null for a user without a record on the payroll. */
  readonly employee: { readonly id: string; readonly name: string } | null;
  readonly payslip: Payslip | null;
  readonly loans: readonly JsonRecord[];
  /** Lines for leave, papers and days of work. */
  readonly leave: readonly string[];
  readonly documents: readonly string[];
  readonly attendance: readonly string[];
}

const FIGURES = [
  ['Gross', 'gross'],
  ['Allowances', 'allowances'],
  ['Employee deductions', 'employeeDeductions'],
  ['Net', 'net'],
  ['Paid', 'paid'],
  ['Remaining', 'remaining'],
] as const;

export function readMyHrWorkspace(reply: unknown): MyHrWorkspace {
  const row = isJsonRecord(reply) ? reply : {};
  const employee = nestedRecord(row, 'employee');
  const payslip = nestedRecord(row, 'payslip');
  return {
    employee: employee && { id: fieldText(employee.id), name: fieldText(employee.full_name) },
    payslip: payslip && {
      figures: FIGURES.map(([label, field]) => ({ label, text: wholeShillings(payslip[field]) })),
      payments: recordsIn(payslip.payments).map(readInstallment),
    },
    loans: recordsIn(row.loans),
    leave: recordsIn(row.leave).map(({ status, days }) => `${codeWords(fieldText(status))} · ${fieldText(days)} days`),
    documents: recordsIn(row.documents).map(({ document_type: type, expiry_date: expiry }) => {
      const day = fieldText(expiry).slice(0, 10);
      return codeWords(fieldText(type)) + (day && ` · expires ${day}`);
    }),
    attendance: recordsIn(row.attendance).map(
      ({ work_date: day, status }) => `${fieldText(day).slice(0, 10)} · ${codeWords(fieldText(status))}`,
    ),
  };
}

function readInstallment(row: JsonRecord): SalaryInstallment {
  return {
    label: fieldText(row.label),
    amount: amountOrNull(row.amount),
    paid: amountOrNull(row.paid),
    remaining: amountOrNull(row.remaining),
    status: fieldText(row.status),
    fundingSourceName: fieldText(row.fundingSourceName),
  };
}

function isPaid({ status }: SalaryInstallment): boolean {
  return status === 'paid';
}

/** What is missing of an installment follows from its status in the HR module, and is 0 on the employee's own page. */
export type MissingFigures = 'follow' | 'are 0';

export function installmentLine(installment: SalaryInstallment, missing: MissingFigures): string {
  const { label, amount, status, fundingSourceName } = installment;
  const follows = missing === 'follow';
  const paid = installment.paid ?? (follows && isPaid(installment) ? amount : 0);
  const remaining = installment.remaining ?? (follows && !isPaid(installment) ? amount : 0);
  const figures = `due ${wholeShillings(amount)} · paid ${wholeShillings(paid)} · remaining ${wholeShillings(remaining)}`;
  return `${label}: ${figures} · ${codeWords(status)}${fundingSourceName && ` · source ${fundingSourceName}`}`;
}

export function nextPaymentLine({ payments }: Payslip): string {
  const next = payments.find((payment) => !isPaid(payment));
  return next ? `Next payment: ${next.label} · ${codeWords(next.status)}` : 'No unpaid salary installment.';
}
