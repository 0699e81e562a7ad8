import { isDisposableQaRecord } from '@/records/testRecords';
import type { PlanInstallmentLabel } from './installmentNames';
import { moneyInt, sumWholeShillings } from './payrollAmounts';
import { findInstallmentByLabel, findMonthEndInstallment, type PayrollPlanRow, type PlanInstallment } from './planRow';

/** A test employee, and an amount that the company's totals leave out. */
export interface QaPerson {
  readonly code: string;
  readonly name: string;
  readonly amount: number;
}

export interface InstallmentScope {
  /** How many employees get this installment. `positive` counts those with an amount, `zero` those with 0. */
  readonly scheduled: number;
  readonly positive: number;
  readonly zero: number;
  readonly amount: number;
  readonly qaAmount: number;
  readonly qaPeople: readonly QaPerson[];
}

export function isPayrollQaRow({ employeeCode, employeeName, flags }: PayrollPlanRow): boolean {
  return isDisposableQaRecord([employeeCode, employeeName, ...flags].join(' '));
}

/** "Second installment" means the month-end part of split salaries, whatever its label. */
export function installmentScope(rows: readonly PayrollPlanRow[], label: PlanInstallmentLabel): InstallmentScope {
  const part = (row: PayrollPlanRow): PlanInstallment | undefined =>
    label === 'Second installment' ? findMonthEndInstallment(row) : findInstallmentByLabel(row, label);
  const { genuine, qa } = apart(rows);
  const amounts = genuine.flatMap((row) => {
    const installment = part(row);
    return installment ? [moneyInt(installment.amount)] : [];
  });
  const qaPeople = peopleWith(qa, (row) => part(row)?.amount);
  return {
    scheduled: amounts.length,
    positive: amounts.filter((amount) => amount > 0).length,
    zero: amounts.filter((amount) => amount === 0).length,
    amount: sumWholeShillings(amounts, (amount) => amount),
    qaAmount: sumWholeShillings(qaPeople, ({ amount }) => amount),
    qaPeople,
  };
}

export function monthlyNetScopes(rows: readonly PayrollPlanRow[]) {
  const { genuine, qa } = apart(rows);
  const qaPeople = peopleWith(qa, ({ monthlyNet }) => monthlyNet);
  return {
    genuine: sumWholeShillings(genuine, ({ monthlyNet }) => monthlyNet),
    qa: sumWholeShillings(qaPeople, ({ amount }) => amount),
    qaPeople,
  };
}

function apart(rows: readonly PayrollPlanRow[]) {
  const genuine: PayrollPlanRow[] = [];
  const qa: PayrollPlanRow[] = [];
  for (const row of rows) (isPayrollQaRow(row) ? qa : genuine).push(row);
  return { genuine, qa };
}

function peopleWith(
  rows: readonly PayrollPlanRow[],
  amountOf: (row: PayrollPlanRow) => number | null | undefined,
): readonly QaPerson[] {
  return rows
    .map((row) => ({ code: row.employeeCode, name: row.employeeName, amount: moneyInt(amountOf(row)) }))
    .filter(({ amount }) => amount > 0);
}
