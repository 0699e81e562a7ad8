/*
 * Serves one month's payroll plan and the steps that turn it into stored pay. Reading goes through
 * planOf, which takes an employee's saved line or calculates one on the spot, shapes it with
 * planRow and sums the rows with bucketOf and fundingOf; the payslip and export routes read the
 * same result. Writing changes the period in the call's records: prepare adds lines, corrections
 * change lines that are not yet approved, and approve-lines marks lines once the period itself has
 * reached the approved step. A preview is not stored until prepare runs.
 */
import { randomUUID } from 'node:crypto';

import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';

import { type Call, endpoints, Refusal, refuse, reply } from '../call';
import { day, flag, idIn, listOf, oneOf, orElse, quantity, readFields, recordAt, recordIn, text } from '../fields';
import { madeFile } from '../madeFiles';
import {
  CORRECTED,
  calculateLine,
  correctLine,
  deductWaitingAdvance,
  type InstallmentLabel,
  type PayrollLine,
  type PayrollPeriod,
  statusOf,
} from '../records/hrPayroll';
import type { HrEmployee } from '../records/hrStaff';
import { askedPeriod, dueOf } from './hrPayroll';

/**
 * Doubles as a flag: a held employee's row carries this text, which keeps the row out of the
 * payable totals and the ready count.
 */
const HELD = 'Temporarily excluded by owner — pending identity confirmation';
const PLAN = { month: text, second_installment_on: day };

export const hrPlanEndpoints = endpoints()
  .get('/hr/payroll/plan', (call) => reply(call, planOf(call)))
  .post('/hr/payroll/plan/prepare', async (call) => {
    const { hr } = call.var.side.records;
    const sent = await readFields(call, {
      ...PLAN,
      all_ready: flag,
      employee_ids: orElse(listOf(idIn(hr.employees)), []),
    });
    if (!sent.all_ready && sent.employee_ids.length === 0) return refuse(call, 422, 'Select the employees to prepare.');
    const known = askedPeriod(call, sent.month);
    // A new period stays local until it has a line, so a run that prepares nobody leaves no empty
    // month behind. A known period keeps its own second installment date, and the date sent here
    // is then ignored.
    const period: PayrollPeriod = known ?? {
      id: randomUUID(),
      month: sent.month,
      secondInstallmentOn: sent.second_installment_on,
      step: 'calculated',
      lines: [],
      corrections: [],
    };
    const wanted = hr.employees.filter(({ id }) => sent.all_ready || sent.employee_ids.includes(id));
    // Drops people who are held, already have a line in this period, or for whom calculateLine
    // gives nothing. Running prepare twice therefore adds no second line for the same employee.
    const prepared = wanted.flatMap((employee) => {
      const isThere = period.lines.some(({ employeeId }) => employeeId === employee.id);
      const line = calculateLine(employee, hr.loans, period.month, period.secondInstallmentOn);
      return isThere || employee.isHeld ? [] : (line ?? []);
    });
    period.lines.push(...prepared);
    // Runs after the push, so the period passed on already contains the new line. It covers just
    // the lines added now, so a repeated prepare does not deduct again for earlier ones.
    for (const { employeeId } of prepared) {
      const employee = hr.employees.find(({ id }) => id === employeeId);
      if (employee) deductWaitingAdvance(period, employee);
    }
    if (!known && prepared.length > 0) hr.periods.push(period);
    // With 5 wanted, 1 held and 1 prepared before, 3 are prepared and 2 skipped. The calculated
    // figure in the reply also counts lines from earlier runs.
    const skippedCount = wanted.length - prepared.length;
    return reply(call, { prepared: prepared.length, skippedCount, calculated: period.lines.length });
  })
  .post('/hr/payroll/plan/approve-lines', async (call) => {
    const sent = await readFields(call, { ...PLAN, employee_ids: listOf(idIn(call.var.side.records.hr.employees)) });
    const period = askedPeriod(call, sent.month);
    // A month without a period is refused here too, because its step is then undefined.
    if (period?.step !== 'approved') return refuse(call, 422, 'Approve this payroll first.');
    // Lines approved before are left out, so the reply counts new approvals; a chosen employee
    // without a line is passed over silently.
    const lines = period.lines.filter(
      ({ employeeId, status }) => status !== 'approved' && sent.employee_ids.includes(employeeId),
    );
    for (const line of lines) line.status = 'approved';
    return reply(call, { approved: lines.length });
  })
  .post('/hr/payroll/plan/corrections', async (call) => {
    const { hr } = call.var.side.records;
    const sent = await readFields(call, {
      ...PLAN,
      employee_id: recordIn(hr.employees),
      field: oneOf(...CORRECTED),
      value: quantity,
      note: text,
    });
    const period = askedPeriod(call, sent.month);
    const employee = sent.employee_id;
    const line = period?.lines.find(({ employeeId }) => employeeId === employee.id);
    if (!period || !line) return refuse(call, 422, "Prepare this employee's payroll before you correct it.");
    // Approval freezes a line for this route, so corrections have to come before approve-lines.
    if (line.status === 'approved') return refuse(call, 422, 'This payroll line is approved already.');
    correctLine(hr, period, employee, { field: sent.field, newValue: sent.value, note: sent.note });
    return reply(call, {});
  })
  .get('/hr/employees/:id/payslip', (call) => {
    const employee = recordAt(call, call.var.side.records.hr.employees, 'employee');
    const plan = planOf(call);
    // The plan has rows for active employees only, so a payslip for anyone else ends in the 404
    // below, as does a label that does not match exactly.
    const row = plan.rows.find(({ employeeId }) => employeeId === employee.id);
    const installment = row?.installments.find(({ label }) => label === call.req.query('installment'));
    if (!row || !installment) throw new Refusal(404, 'This employee has no such installment in this month.');
    return reply(call, {
      ...row,
      documentStatus: row.calculated ? `Payroll line ${row.stage.replace('_', ' ')}` : 'Planned, not calculated',
      periodLabel: plan.periodLabel,
      installmentLabel: installment.label,
      dueOn: installment.dueOn,
      gross: row.configuredSalary,
      installmentAmount: installment.amount,
      paid: installment.paid,
      remaining: installment.remaining,
    });
  })
  .get('/hr/payroll/payslips/export', async (call) => {
    const { format = 'xlsx', view = 'full', employee_ids = '', month } = call.req.query();
    const byId = new Map(planOf(call).rows.map((row) => [row.employeeId, row]));
    // The file follows the order of the ids in the query, and ids without a plan row are dropped.
    const rows = employee_ids.split(',').flatMap((id) => byId.get(id) ?? []);
    if (rows.length === 0) return refuse(call, 422, 'Choose the employees for this file.');
    // The view narrows the installment, paid and outstanding totals. The table and the monthly net
    // total cover the whole month in each view.
    const parts = rows.flatMap(({ installments }) =>
      installments.filter(({ label }) => view === 'full' || label === VIEWS.get(view)),
    );
    const sum = (amounts: readonly number[]) => amounts.reduce((all, amount) => all + amount, 0);
    const lines = rows.map((row) => [row.employeeCode, row.employeeName, row.monthlyNet, row.paidTotal]);
    const table = [['Code', 'Employee', 'Net (TZS)', 'Paid (TZS)'], ...lines];
    return reply(call, {
      ...(await madeFile(`payroll-${month}-${view}`, format, table)),
      payrollRecord: 'Stored payroll copy.',
      totals: {
        monthlyNet: sum(rows.map(({ monthlyNet }) => monthlyNet ?? 0)),
        installment: sum(parts.map(({ amount }) => amount)),
        paid: sum(parts.map(({ paid }) => paid)),
        outstanding: sum(parts.map(({ remaining }) => remaining)),
      },
      employeeCodes: rows.map(({ employeeCode }) => employeeCode),
    });
  });

/**
 * Read while a request is handled, when the module has finished loading, so it can stand below the
 * endpoints that use it.
 */
const VIEWS: ReadonlyMap<string, InstallmentLabel> = new Map([
  ['fifteenth', '15th'],
  ['second', 'Second installment'],
  ['monthly', 'Monthly'],
]);

/** Every employee's pay for a month: the saved calculation, or a preview if there is none. */
export function planOf(call: Call, month = call.req.query('month') ?? '') {
  const period = askedPeriod(call, month);
  const dates = payrollMonthPeriod(`${month}-01`);
  const { hr, trucks } = call.var.side.records;
  // A saved period's date wins over the query, and the month end is the last resort. The `||`
  // makes an empty query value fall through as well.
  const secondInstallmentOn =
    period?.secondInstallmentOn ?? (call.req.query('second_installment_on') || (dates?.monthEnd ?? ''));
  const lines = new Map(period?.lines.map((line) => [line.employeeId, line]));
  const plates = new Map(trucks.map(({ id, registration_number }) => [id, registration_number]));
  // Someone listed in several groups gets the name of the last one, because later map entries
  // replace earlier ones.
  const groups = new Map(
    hr.groups.flatMap(({ name, members }) => members.map(({ employeeId }) => [employeeId, name] as const)),
  );
  const rows = hr.employees
    .filter(({ employment_status: status }) => status === 'active')
    .map((employee) => {
      const line = lines.get(employee.id);
      // The saved line wins, so later changes to salary or loans do not alter a month that has
      // been prepared. The calculated fallback is used for this reply and not saved.
      const planned = line ?? calculateLine(employee, hr.loans, month, secondInstallmentOn);
      // The label prefers the truck's plate, then the group, then the office.
      return {
        ...planRow(employee, planned, line),
        assignedTruck: plates.get(employee.truckId ?? '') ?? '',
        allocationGroup: groups.get(employee.id) ?? '',
        allocationLabel: plates.get(employee.truckId ?? '') ?? groups.get(employee.id) ?? 'Company / office',
      };
    });
  const ready = rows.filter(({ stage, flags }) => stage === 'salary_configured' && flags.length === 0).length;
  // Covers held employees as well as those without a plan. The reply shows just the first flag, so
  // a held employee without a salary appears as 'Salary missing'.
  const blocked = rows.filter(({ flags }) => flags.length > 0);
  const payable = {
    fifteenth: bucketOf(rows, '15th'),
    monthEnd: bucketOf(rows, 'Second installment'),
    monthly: bucketOf(rows, 'Monthly'),
  };
  return {
    rows,
    companyName: 'HARBO LOGISTICS',
    preparedOn: period ? `${period.month}-01` : null,
    stages: {
      employee_records: rows.length,
      salary_configured: rows.filter(({ configuredSalary }) => configuredSalary !== null).length,
      calculated: rows.filter(({ calculated }) => calculated).length,
      ready_to_prepare: ready,
      missing: blocked.length,
    },
    monthlyNetTotal: rows.reduce((sum, { monthlyNet }) => sum + (monthlyNet ?? 0), 0),
    payable,
    funding: [
      fundingOf('15th', dates?.fifteenth, payable.fifteenth),
      fundingOf('Second installment', secondInstallmentOn, payable.monthEnd),
      fundingOf('Monthly salaries', secondInstallmentOn, payable.monthly),
    ],
    blockedEmployees: blocked.map(({ employeeId, employeeCode, employeeName, flags: [problem] }) => ({
      employeeId,
      employeeCode,
      employeeName,
      problem,
    })),
    ownerCorrections: period?.corrections ?? [],
    periodId: period?.id,
    periodStatus: period && statusOf(period),
    periodLabel: dates?.label,
    periodStart: dates?.periodStart,
    periodEnd: dates?.periodEnd,
    fifteenthOn: dates?.fifteenth,
    secondInstallmentOn,
  };
}

type PlanRow = ReturnType<typeof planRow>;

/** What can be paid for one installment, and what is still a draft or only planned. */
function bucketOf(rows: readonly PlanRow[], label: InstallmentLabel) {
  // One entry per row that has this installment, with its figures beside the row so that the
  // groups can test both.
  const parts = rows.flatMap((row) => {
    const installment = row.installments.find((each) => each.label === label);
    return installment ? [{ row, ...installment }] : [];
  });
  // Settled installments drop out of both the total and the employee list, since nothing remains
  // to pay.
  const group = (isIn: (row: PlanRow) => boolean) => {
    const own = parts.filter(({ row, remaining }) => isIn(row) && remaining > 0);
    return {
      total: own.reduce((sum, { remaining }) => sum + remaining, 0),
      employees: own.map(({ row }) => row.employeeId),
    };
  };
  const isFree = ({ flags }: PlanRow) => flags.length === 0;
  // The top-level total needs an approved, unflagged line. With 100 remaining on such a line, 200
  // on a calculated one and 300 on a preview, total is 100, calculated.total 200 and planned.total
  // 300.
  return {
    ...group((row) => row.lineStatus === 'approved' && isFree(row)),
    exclusions: parts.filter(({ row }) => !isFree(row)).map(({ row }) => row.employeeId),
    planned: group((row) => !row.calculated),
    calculated: group((row) => row.calculated && row.lineStatus !== 'approved'),
    paid: parts.filter(({ paid }) => paid > 0).map(({ paid }) => paid),
  };
}

/**
 * A partly paid, approved installment shows on both sides: with 200 paid and 300 remaining it adds
 * 200 to amountPaid, 300 to amountRequired and one to each count.
 */
function fundingOf(label: string, dueOn: string | undefined, bucket: ReturnType<typeof bucketOf>) {
  return {
    label,
    dueOn,
    amountPaid: bucket.paid.reduce((sum, amount) => sum + amount, 0),
    paidEmployeeCount: bucket.paid.length,
    amountRequired: bucket.total,
    employeeCount: bucket.employees.length,
  };
}

function planRow(employee: HrEmployee, planned: PayrollLine | null, line: PayrollLine | undefined) {
  // Renames dueOf's due to amount and keeps its other figures, which the buckets read as paid and
  // remaining.
  const installments = (planned?.installments ?? []).map((each) => {
    const { due: amount, ...rest } = dueOf(each);
    return { label: each.label, dueOn: each.dueOn, amount, ...rest };
  });
  const paidTotal = installments.reduce((sum, { paid }) => sum + paid, 0);
  const isPaid = planned !== null && paidTotal >= planned.net;
  // For a net of 900, nothing paid keeps the line's own status, 400 gives 'partially_paid' and 900
  // gives 'paid'. Zero is tested first, so a net of 0 does not count as paid.
  const stage = line ? (paidTotal === 0 ? line.status : isPaid ? 'paid' : 'partially_paid') : 'salary_configured';
  // Without a plan the money fields are null rather than 0, which is how planOf tells a missing
  // salary from a real one, and the stage becomes 'employee_only'.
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
    flags: [...(planned ? [] : ['Salary missing', 'Missing payment schedule']), ...(employee.isHeld ? [HELD] : [])],
    fullyValidated: planned !== null,
  };
}
