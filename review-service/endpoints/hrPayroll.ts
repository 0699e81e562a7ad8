import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';

import { type Call, endpoints, Refusal, refuse, reply } from '../call';
import { oneOf, readFields, recordAt } from '../fields';
import {
  calculateLine,
  type Installment,
  type PayrollLine,
  type PayrollPeriod,
  paidOf,
  statusOf,
} from '../records/hrPayroll';
import type { HrEmployee } from '../records/hrStaff';

const NEXT = { calculated: 'reviewed', reviewed: 'approved', approved: undefined } as const;

/** The payroll months: their plan, their summary and their way to being approved. */
export const hrPayrollEndpoints = endpoints()
  .get('/hr/payroll/plan', (call) => reply(call, planOf(call)))
  .get('/hr/payroll/summary', (call) => reply(call, summaryOf(call, askedPeriod(call, call.req.query('period_start')))))
  .post('/hr/payroll/periods/:id/status', async (call) => {
    const period = recordAt(call, call.var.side.records.hr.periods, 'payroll period');
    const { status } = await readFields(call, { status: oneOf('reviewed', 'approved') });
    if (NEXT[period.step] !== status) return refuse(call, 422, `This payroll is ${period.step} already.`);
    period.step = status;
    for (const line of period.lines) line.status = status;
    return reply(call, { status });
  });

/** A month that nobody has prepared has no period yet. */
export function askedPeriod({ var: { side } }: Call, day = ''): PayrollPeriod | undefined {
  if (!payrollMonthPeriod(`${day.slice(0, 7)}-01`)) throw new Refusal(422, 'Choose a payroll month.');
  return side.records.hr.periods.find(({ month }) => month === day.slice(0, 7));
}

function summaryOf({ var: { side } }: Call, period: PayrollPeriod | undefined) {
  if (!period) return { periodId: null, periodStatus: null, label: '', employees: [], calculated: 0, installments: [] };
  const { employees } = side.records.hr;
  const nameOf = new Map(employees.map((employee) => [employee.id, employee]));
  const installments = (['15th', 'Second installment', 'Monthly'] as const).map((label) => {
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

function dueOf(installment: Installment) {
  const paid = paidOf(installment);
  return { due: installment.amount, paid, remaining: installment.amount - paid };
}

function installmentRow(employee: HrEmployee, installment: Installment) {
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

/** Everybody's month: as it was calculated, else as it would be. */
function planOf(call: Call) {
  const month = call.req.query('month') ?? '';
  const period = askedPeriod(call, month);
  const dates = payrollMonthPeriod(`${month}-01`);
  const { hr, trucks } = call.var.side.records;
  const secondInstallmentOn =
    period?.secondInstallmentOn ?? (call.req.query('second_installment_on') || (dates?.monthEnd ?? ''));
  const lines = new Map(period?.lines.map((line) => [line.employeeId, line]));
  const plates = new Map(trucks.map(({ id, registration_number }) => [id, registration_number]));
  const groups = new Map(
    hr.groups.flatMap(({ name, members }) => members.map(({ employeeId }) => [employeeId, name] as const)),
  );
  const rows = hr.employees
    .filter(({ employment_status: status }) => status === 'active')
    .map((employee) => {
      const line = lines.get(employee.id);
      const planned = line ?? calculateLine(employee, hr.loans, month, secondInstallmentOn);
      return {
        ...planRow(employee, planned, line),
        assignedTruck: plates.get(employee.truckId ?? '') ?? '',
        allocationGroup: groups.get(employee.id) ?? '',
        allocationLabel: plates.get(employee.truckId ?? '') ?? groups.get(employee.id) ?? 'Company / office',
      };
    });
  return {
    rows,
    periodId: period?.id,
    periodStatus: period && statusOf(period),
    periodLabel: dates?.label,
    periodStart: dates?.periodStart,
    periodEnd: dates?.periodEnd,
    fifteenthOn: dates?.fifteenth,
    secondInstallmentOn,
  };
}

function planRow(employee: HrEmployee, planned: PayrollLine | null, line: PayrollLine | undefined) {
  const installments = (planned?.installments ?? []).map((each) => {
    const { due: amount, ...rest } = dueOf(each);
    return { label: each.label, dueOn: each.dueOn, amount, ...rest };
  });
  const paidTotal = installments.reduce((sum, { paid }) => sum + paid, 0);
  const isPaid = planned !== null && paidTotal >= planned.net;
  const stage = line ? (paidTotal === 0 ? line.status : isPaid ? 'paid' : 'partially_paid') : 'salary_configured';
  return {
    employeeId: employee.id,
    employeeCode: employee.employee_code,
    employeeName: employee.full_name,
    jobTitle: employee.job_title,
    configuredSalary: planned?.gross ?? null,
    salaryEffectiveOn: employee.salaries.at(-1)?.effectiveOn ?? null,
    monthlyNet: planned?.net ?? null,
    allowances: planned?.allowances ?? null,
    deductions: planned?.deductions ?? [],
    installments,
    paidTotal,
    preferredMethod: employee.payout_method,
    schedule: employee.schedule,
    stage: planned ? stage : 'employee_only',
    lineStatus: line?.status ?? null,
    calculated: line !== undefined,
    flags: [
      ...(planned ? [] : ['Salary missing', 'Missing payment schedule']),
      ...(employee.isHeld ? ['Temporarily excluded by owner — pending identity confirmation'] : []),
    ],
    fullyValidated: planned !== null,
  };
}
