import { randomUUID } from 'node:crypto';

import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';

import { type HrEmployee, type HrLoan, owedOf, salaryOn } from './hrStaff';
import type { Seed } from './seed';

export type PayrollStatus = 'calculated' | 'reviewed' | 'approved' | 'partially_paid' | 'paid';
export type InstallmentLabel = '15th' | 'Second installment' | 'Monthly';

export interface SalaryPayment {
  readonly id: string;
  readonly paidOn: string;
  readonly amount: number;
  readonly method: string;
  readonly fundingSourceName: string;
  readonly reference: string;
  /** For what was recorded here: when, and what it took out of the books. */
  readonly recordedAt?: string;
  readonly debit?: { readonly sourceId: string; readonly amount: number; readonly currency: 'TZS' | 'USD' };
  /** The expense payment or withdrawal that was in the books already. */
  readonly linkedId?: string;
  isReversed?: boolean;
}

export interface Installment {
  readonly label: InstallmentLabel;
  readonly dueOn: string;
  readonly amount: number;
  payments: SalaryPayment[];
}

/** One employee's pay in one month, in whole shillings. */
export interface PayrollLine {
  readonly employeeId: string;
  readonly gross: number;
  readonly allowances: number;
  readonly deductions: readonly { readonly label: string; readonly amount: number }[];
  readonly net: number;
  readonly installments: readonly Installment[];
  /** Reviewed and approved with its period, or later by itself. */
  status: 'calculated' | 'reviewed' | 'approved';
}

export interface PayrollPeriod {
  readonly id: string;
  /** YYYY-MM. */
  readonly month: string;
  readonly secondInstallmentOn: string;
  /** How far people have taken it; what is paid follows from the payments. */
  step: 'calculated' | 'reviewed' | 'approved';
  readonly lines: PayrollLine[];
  /** What the owner has confirmed in place of what was calculated. */
  readonly corrections: PayrollCorrection[];
}

export const CORRECTED = ['salary', 'nssf', 'advance', 'loan'] as const;

export interface PayrollCorrection {
  readonly employeeId: string;
  readonly field: (typeof CORRECTED)[number];
  readonly newValue: number;
  readonly note: string;
  readonly createdAt: string;
}

/** Of someone with a salary, a schedule and a place on the payroll; null for all others. */
export function calculateLine(
  employee: HrEmployee,
  loans: readonly HrLoan[],
  month: string,
  secondInstallmentOn: string,
  corrections: readonly PayrollCorrection[] = [],
): PayrollLine | null {
  const confirmed = (field: PayrollCorrection['field']) =>
    corrections.findLast((each) => each.employeeId === employee.id && each.field === field)?.newValue;
  const period = payrollMonthPeriod(`${month}-01`);
  const salary = period && salaryOn(employee, period.periodEnd);
  if (!salary || !employee.schedule || employee.employment_status !== 'active') return null;
  const gross = confirmed('salary') ?? salary.amount;
  const loan = loans
    .filter(({ employeeId }) => employeeId === employee.id)
    .reduce((sum, each) => sum + Math.min(each.monthlyDeduction, owedOf(each)), 0);
  const deductions = [
    { label: 'NSSF (10%)', amount: confirmed('nssf') ?? (employee.paysNssf ? Math.round(gross / 10) : 0) },
    { label: 'Advance', amount: confirmed('advance') ?? employee.advance },
    { label: 'Loan', amount: confirmed('loan') ?? loan },
  ].filter(({ amount }) => amount > 0);
  const net = gross + employee.allowance - deductions.reduce((sum, { amount }) => sum + amount, 0);
  const first = Math.min(employee.fifteenth ?? Math.ceil(net / 2), net);
  const installment = (label: InstallmentLabel, dueOn: string, amount: number): Installment => ({
    label,
    dueOn,
    amount,
    payments: [],
  });
  return {
    employeeId: employee.id,
    gross,
    allowances: employee.allowance,
    deductions,
    net,
    installments:
      employee.schedule === 'split'
        ? [
            installment('15th', period.fifteenth, first),
            installment('Second installment', secondInstallmentOn, net - first),
          ]
        : [installment('Monthly', secondInstallmentOn, net)],
    status: 'calculated',
  };
}

/**
 * Three months that were paid, the last of them not to everybody; the present one, approved and paid in part, with a few
 * lines that came later; and the next one, which is calculated. The month after it hasn't been prepared.
 */
export function seedPayroll(seed: Seed, employees: readonly HrEmployee[], loans: readonly HrLoan[]): PayrollPeriod[] {
  const dice = seed.dice('payroll');
  const today = seed.daysAgo(0);
  return [-3, -2, -1, 0, 1].map((distance, index) => {
    const month = monthFrom(today, distance);
    const secondInstallmentOn = payrollMonthPeriod(`${month}-01`)?.monthEnd ?? '';
    const lines = employees.flatMap((employee) => calculateLine(employee, loans, month, secondInstallmentOn) ?? []);
    const step = distance > 0 ? 'calculated' : 'approved';
    for (const [place, line] of lines.entries()) {
      if (distance === 0 && place % 100 === 99) continue;
      line.status = step;
      for (const each of line.installments) {
        const isPaid = distance < -1 || (distance === -1 && dice.happens(0.95));
        const isPaidEarly = distance === 0 && each.label === '15th' && dice.happens(0.3);
        if (!isPaid && !isPaidEarly) continue;
        const [paidOn = today] = [each.dueOn, today].sort();
        each.payments.push({
          id: `${line.employeeId}/${month}/${each.label}`,
          paidOn,
          amount: each.amount,
          method: 'bank',
          fundingSourceName: 'SALARY ACCOUNT',
          reference: `HIST-${month}-${INSTALLMENT_CODES[each.label]}`,
        });
      }
      recoverLoans(loans, month, line);
    }
    return { id: seed.id('payroll period', index), month, secondInstallmentOn, step, lines, corrections: [] };
  });
}

const INSTALLMENT_CODES = { '15th': '15', 'Second installment': '30', Monthly: 'MONTH' } as const;

/** YYYY-MM, some months before or after a day. */
function monthFrom(day: string, distance: number): string {
  const [year = 0, month = 1] = day.split('-').map(Number);
  return new Date(Date.UTC(year, month - 1 + distance, 1)).toISOString().slice(0, 7);
}

export function paidOf({ payments }: Installment): number {
  return payments.reduce((sum, { amount, isReversed }) => (isReversed ? sum : sum + amount), 0);
}

/**
 * A month's deduction lowers the loans, the oldest one first, once all of the salary is paid. When one of its payments
 * is reversed, the deduction doesn't count until that is paid again.
 */
export function recoverLoans(loans: readonly HrLoan[], month: string, line: PayrollLine): void {
  const own = loans.filter(({ employeeId }) => employeeId === line.employeeId);
  for (const loan of own) loan.recoveries = loan.recoveries.filter(({ payrollMonth }) => payrollMonth !== month);
  if (line.installments.some((each) => paidOf(each) < each.amount)) return;
  const payments = line.installments.flatMap((each) => each.payments.filter(({ isReversed }) => !isReversed));
  const [on = ''] = payments.map(({ paidOn }) => paidOn).sort((a, b) => b.localeCompare(a));
  let left = line.deductions.find(({ label }) => label === 'Loan')?.amount ?? 0;
  for (const loan of own) {
    const amount = Math.min(left, owedOf(loan));
    if (amount > 0) loan.recoveries.push({ on, amount, payrollMonth: month });
    left -= amount;
  }
}

interface Payroll {
  readonly periods: readonly PayrollPeriod[];
  readonly loans: readonly HrLoan[];
}

/** Enters a payment at the oldest approved installments that are open. More than they come to is an advance. */
export function payOpenSalary(
  payroll: Payroll,
  employee: HrEmployee,
  { amount, ...payment }: Pick<SalaryPayment, 'amount' | 'paidOn' | 'reference' | 'linkedId'>,
): void {
  let left = amount;
  for (const { month, lines } of payroll.periods) {
    const line = lines.find(({ employeeId, status }) => employeeId === employee.id && status === 'approved');
    for (const installment of line?.installments ?? []) {
      const part = Math.min(left, installment.amount - paidOf(installment));
      if (!line || part <= 0) continue;
      left -= part;
      installment.payments.push({
        ...payment,
        id: randomUUID(),
        amount: part,
        method: employee.payout_method ?? 'bank',
        fundingSourceName: 'Payment request',
        recordedAt: new Date().toISOString(),
      });
      recoverLoans(payroll.loans, month, line);
    }
  }
  if (left > 0) deductAdvance(payroll, employee, left, payment.reference);
}

/** Takes an advance off the first month that isn't approved yet, in addition to what is deducted there already. */
export function deductAdvance(payroll: Payroll, employee: HrEmployee, amount: number, note: string): void {
  for (const period of payroll.periods) {
    const line = period.lines.find(({ employeeId, status }) => employeeId === employee.id && status !== 'approved');
    if (!line) continue;
    const deducted = line.deductions.find(({ label }) => label === 'Advance')?.amount ?? 0;
    correctLine(payroll, period, employee, { field: 'advance', newValue: deducted + amount, note });
    return;
  }
  // Every month is approved: the next one to be prepared deducts it.
  employee.advance += amount;
}

/** Calculates an employee's line again, with a confirmed value in place of a calculated one. */
export function correctLine(
  { loans }: Pick<Payroll, 'loans'>,
  { month, secondInstallmentOn, lines, corrections }: PayrollPeriod,
  employee: HrEmployee,
  correction: Pick<PayrollCorrection, 'field' | 'newValue' | 'note'>,
): void {
  corrections.push({ employeeId: employee.id, ...correction, createdAt: new Date().toISOString() });
  const place = lines.findIndex(({ employeeId }) => employeeId === employee.id);
  const line = calculateLine(employee, loans, month, secondInstallmentOn, corrections);
  if (line) lines[place] = { ...line, status: lines[place]?.status ?? 'calculated' };
}

export function statusOf({ step, lines }: PayrollPeriod): PayrollStatus {
  const installments = lines.flatMap((line) => line.installments);
  if (!installments.some((each) => paidOf(each) > 0)) return step;
  return installments.every((each) => paidOf(each) >= each.amount) ? 'paid' : 'partially_paid';
}
