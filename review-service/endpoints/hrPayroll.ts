/*
 * Reports a month's payroll by installment and moves it through review and approval. askedPeriod
 * checks the month and finds its period, and summaryOf joins the period's lines to the employees
 * and adds up each installment. The status endpoint changes the period and its lines together.
 */
import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';

import { type Call, endpoints, Refusal, refuse, reply } from '../call';
import { oneOf, readFields, recordAt } from '../fields';
import { type Installment, type PayrollPeriod, paidOf, statusOf } from '../records/hrPayroll';
import type { HrEmployee } from '../records/hrStaff';

/**
 * Each step leads to one other, so a calculated payroll can't be approved before it is reviewed.
 * Nothing follows approved: undefined equals no status that can be sent, and the request is
 * refused.
 */
const NEXT = { calculated: 'reviewed', reviewed: 'approved', approved: undefined } as const;

export const hrPayrollEndpoints = endpoints()
  .get('/hr/payroll/summary', (call) => reply(call, summaryOf(call, askedPeriod(call, call.req.query('period_start')))))
  .post('/hr/payroll/periods/:id/status', async (call) => {
    const period = recordAt(call, call.var.side.records.hr.periods, 'payroll period');
    const { status } = await readFields(call, { status: oneOf('reviewed', 'approved') });
    if (NEXT[period.step] !== status) return refuse(call, 422, `This payroll is ${period.step} already.`);
    period.step = status;
    for (const line of period.lines) line.status = status;
    return reply(call, { status });
  });

/** The payroll period of a month. Undefined if the month hasn't been prepared. */
export function askedPeriod({ var: { side } }: Call, day = ''): PayrollPeriod | undefined {
  // A day or a month will do: 2026-03-21 and 2026-03 are both checked as 2026-03-01 and looked up
  // as 2026-03.
  if (!payrollMonthPeriod(`${day.slice(0, 7)}-01`)) throw new Refusal(422, 'Choose a payroll month.');
  return side.records.hr.periods.find(({ month }) => month === day.slice(0, 7));
}

function summaryOf({ var: { side } }: Call, period: PayrollPeriod | undefined) {
  // A month that hasn't been prepared gives an empty summary with the same fields, not an error.
  if (!period) return { periodId: null, periodStatus: null, label: '', employees: [], calculated: 0, installments: [] };
  const { employees } = side.records.hr;
  // The map holds whole employees by id, not just their names.
  const nameOf = new Map(employees.map((employee) => [employee.id, employee]));
  const installments = (['15th', 'Second installment', 'Monthly'] as const).map((label) => {
    // A line adds no row if it lacks this installment or its employee isn't in the records. The
    // sums leave it out, while calculated still counts it.
    const rows = period.lines.flatMap((line) => {
      const installment = line.installments.find((each) => each.label === label);
      const employee = nameOf.get(line.employeeId);
      return installment && employee ? [{ ...dueOf(installment), ...installmentRow(employee, installment) }] : [];
    });
    const sum = (field: 'due' | 'paid' | 'remaining') => rows.reduce((all, row) => all + row[field], 0);
    return {
      label: label === 'Second installment' ? 'Month end' : label,
      due: sum('due'),
      paid: sum('paid'),
      remaining: sum('remaining'),
      employees: rows,
    };
  });
  return {
    periodId: period.id,
    periodStatus: statusOf(period),
    label: payrollMonthPeriod(`${period.month}-01`)?.label,
    employees: period.lines.map(({ employeeId }) => ({
      employeeId,
      employeeName: nameOf.get(employeeId)?.full_name,
    })),
    calculated: period.lines.length,
    installments,
  };
}

/**
 * For an installment of 150,000 with 100,000 paid, 50,000 remains. The result isn't held at 0, so
 * paying too much makes it negative.
 */
export function dueOf(installment: Installment) {
  const paid = paidOf(installment);
  return { due: installment.amount, paid, remaining: installment.amount - paid };
}

function installmentRow(employee: HrEmployee, installment: Installment) {
  // Reversed payments are left out of both the list and the funding sources. The set then names a
  // source once, even if several payments came from it.
  const payments = installment.payments.filter(({ isReversed }) => !isReversed);
  return {
    employeeId: employee.id,
    employeeName: employee.full_name,
    preferredMethod: employee.payout_method,
    recipientDetail: employee.bank_account ?? employee.mobile_phone ?? '',
    fundingSources: [...new Set(payments.map(({ fundingSourceName }) => fundingSourceName))],
    payments,
  };
}
