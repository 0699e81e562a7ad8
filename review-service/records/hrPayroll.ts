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
  /** Set if the payment was recorded in payroll: when, and which amount was taken from an account or supplier. */
  readonly recordedAt?: string;
  readonly debit?: { readonly sourceId: string; readonly amount: number; readonly currency: 'TZS' | 'USD' };
  /** Set if the payment was already in the books: the id of that expense payment or withdrawal. */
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
  /** A line is usually reviewed and approved together with its period. Lines added later are approved one by one. */
  status: 'calculated' | 'reviewed' | 'approved';
}

export interface PayrollPeriod {
  readonly id: string;
  /** YYYY-MM. */
  readonly month: string;
  readonly secondInstallmentOn: string;
  /** How far the period has been checked. Whether it is paid depends on its payments. */
  step: 'calculated' | 'reviewed' | 'approved';
  readonly lines: PayrollLine[];
  /** Values that the company's owner has confirmed instead of the calculated ones. */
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

/** An employee's pay for a month. Null without a salary or payment schedule, and for inactive employees. */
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
 * The last three months are paid, except for a few people in the latest. The current month is approved and partly paid,
 * with a few lines that were added later. Next month is calculated.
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

/** The month that is `distance` months after a day, as YYYY-MM. */
function monthFrom(day: string, distance: number): string {
  const [year = 0, month = 1] = day.split('-').map(Number);
  return new Date(Date.UTC(year, month - 1 + distance, 1)).toISOString().slice(0, 7);
}

export function paidOf({ payments }: Installment): number {
  return payments.reduce((sum, { amount, isReversed }) => (isReversed ? sum : sum + amount), 0);
}

/**
 * Once a month's salary is fully paid, its loan deduction repays the employee's loans, oldest first. If a payment is
 * reversed, the deduction doesn't count until the salary is paid again.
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

/** Books a payment for the oldest unpaid installments that are approved. Any money left over becomes an advance. */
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

/** Deducts an advance from the first month that isn't approved yet, on top of its other deductions. */
export function deductAdvance(payroll: Payroll, employee: HrEmployee, amount: number, note: string): void {
  for (const period of payroll.periods) {
    const line = period.lines.find(({ employeeId, status }) => employeeId === employee.id && status !== 'approved');
    if (!line) continue;
    const deducted = line.deductions.find(({ label }) => label === 'Advance')?.amount ?? 0;
    correctLine(payroll, period, employee, { field: 'advance', newValue: deducted + amount, note });
    return;
  }
  // All months are approved already, so the next new month deducts the advance.
  employee.advance += amount;
}

/**
 * The new month has deducted an advance that was waiting for it. Keeps it there, so that later months don't deduct it.
 */
export function deductWaitingAdvance({ corrections }: PayrollPeriod, employee: HrEmployee): void {
  const { id: employeeId, advance } = employee;
  if (advance === 0) return;
  const createdAt = new Date().toISOString();
  corrections.push({ employeeId, field: 'advance', newValue: advance, note: 'Advance', createdAt });
  employee.advance = 0;
}

/** Replaces a calculated value with a confirmed one and calculates the employee's pay again. */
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
