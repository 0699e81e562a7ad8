/*
 * Builds the payroll board of the current business month and keeps the shared costs that are added
 * to a month. boardOf gets the month's plan from planOf and condenses its rows: cardOf does so by
 * installment, methodRow by payment method and groupRow by cost group. The export is made from the
 * same board, so its net pay agrees with the roster. The cost endpoints change hr.monthCosts in
 * place, and groupRow reads the costs from there.
 */
import { randomUUID } from 'node:crypto';

import { businessDay } from '@/core/time/businessTime';
import { methodLabel } from '@/records/payroll/payMethods';

import { type Call, endpoints, reply } from '../call';
import { amount, oneOf, readFields, recordAt, text } from '../fields';
import { madeFile } from '../madeFiles';
import type { SalaryCostGroup } from '../records/hrStaff';
import { planOf } from './hrPlan';

export const hrMonthControlEndpoints = endpoints()
  .get('/hr/october-control', (call) => reply(call, boardOf(call)))
  .get('/hr/october-control/export', async (call) => {
    // The order of these fields must match the headings in the next statement, since the file is
    // built from plain rows.
    const lines = boardOf(call).roster.map(({ code, name, net }) => [code, name, net]);
    const rows = [['Code', 'Employee', 'Net (TZS)'], ...lines];
    return reply(call, await madeFile('payroll-board', call.req.query('format') ?? 'xlsx', rows));
  })
  .get('/hr/payroll-shared-costs', (call) => {
    // Month and destination must both match, so leaving either out of the query gives an empty
    // list.
    const { month, destination } = call.req.query();
    const { monthCosts } = call.var.side.records.hr;
    return reply(call, {
      costs: monthCosts.filter((cost) => cost.month === month && cost.destination === destination),
    });
  })
  .post('/hr/payroll-shared-costs', async (call) => {
    const { hr } = call.var.side.records;
    // The destinations allowed are the group names at the time of the request. The cost stores the
    // name, not the group's id, and groupRow matches on it, so renaming a group would detach its
    // costs.
    const sent = await readFields(call, {
      name: text,
      amount,
      payroll_month: text,
      destination: oneOf(...hr.groups.map(({ name }) => name)),
    });
    // The field is renamed because the filters read cost.month. They compare it as text, so a cost
    // appears on the board only if its month is written like 2026-03.
    const { payroll_month: month, ...cost } = sent;
    const added = { id: randomUUID(), month, ...cost };
    hr.monthCosts.push(added);
    return reply(call, added);
  })
  .put('/hr/payroll-shared-costs/:id', async (call) => {
    const cost = recordAt(call, call.var.side.records.hr.monthCosts, 'cost');
    // This changes the stored cost itself. Its month and destination stay as they were, because
    // just the name and amount are read.
    Object.assign(cost, await readFields(call, { name: text, amount }));
    return reply(call, cost);
  })
  .delete('/hr/payroll-shared-costs/:id', (call) => {
    const { monthCosts } = call.var.side.records.hr;
    // indexOf compares by identity, so this relies on recordAt returning the stored object. For a
    // copy it would give -1, and splice would then remove the last cost in the list.
    monthCosts.splice(monthCosts.indexOf(recordAt(call, monthCosts, 'cost')), 1);
    return reply(call, {});
  });

/**
 * Taken from planOf's result, so a change to the plan's shape shows up here as type errors.
 */
type Plan = ReturnType<typeof planOf>;
type PlanRow = Plan['rows'][number];

function boardOf(call: Call) {
  // The month comes from the business day, not from the path. On 2026-03-21 the board is for
  // 2026-03.
  const month = businessDay().slice(0, 7);
  const plan = planOf(call, month);
  const { hr } = call.var.side.records;
  const { rows } = plan;
  const fifteenth = cardOf(plan, '15th', '15th installment');
  const monthEnd = cardOf(plan, 'Second installment', 'Split month-end installment');
  const monthly = cardOf(plan, 'Monthly', 'Monthly salaries');
  // A null figure counts as 0, so one employee without a salary or net pay doesn't spoil the
  // total.
  const sum = (amountOf: (row: PlanRow) => number | null) => rows.reduce((all, row) => all + (amountOf(row) ?? 0), 0);
  // Deductions are recognised by how their label begins. One is taken from each row, the first
  // that matches, and a row without a match adds 0. Changing the labels in the plan would silently
  // turn these totals into 0.
  const deducted = (word: string) =>
    sum(({ deductions }) => deductions.find(({ label }) => label.startsWith(word))?.amount ?? 0);
  const held = rows.filter(({ flags }) => flags.some((flag) => flag.includes('identity')));
  const withoutLine = rows.filter(({ calculated }) => !calculated).map(({ employeeId }) => employeeId);
  return {
    payroll: {
      scheduledFifteenth: fifteenth.scheduledAmount,
      scheduledMonthEnd: monthEnd.scheduledAmount,
      paidFifteenth: fifteenth.paidAmount,
      paidMonthEnd: monthEnd.paidAmount,
      outstandingFifteenth: fifteenth.outstandingAmount,
      outstandingMonthEnd: monthEnd.outstandingAmount,
      gross: sum(({ configuredSalary }) => configuredSalary),
      nssf: deducted('NSSF'),
      loan: deducted('Loan'),
      other: deducted('Advance'),
      net: sum(({ monthlyNet }) => monthlyNet),
    },
    operational: { period: plan.periodLabel, fifteenth, monthEnd, monthly },
    people: {
      unconfirmedWorkbookRows: held.length,
      unnamedWorkbookRows: 0,
      unnamedExcelRows: [],
      uniqueEmployees: rows.length,
    },
    scope: {
      scheduleGap: 0,
      scheduleGapNssf: 0,
      scheduleGapCount: 0,
      scheduleGapPeople: [],
      workbookSchedule: fifteenth.scheduledAmount + monthEnd.scheduledAmount,
      outsideScheduled: 0,
      mixedTotal: fifteenth.scheduledAmount + monthEnd.scheduledAmount,
    },
    reconciliation: {
      outsideGross: 0,
      installmentRows: rows.reduce((count, { installments }) => count + installments.length, 0),
      activeOctoberRows: rows.length,
      supersededRows: 0,
      duplicateActiveLabels: 0,
    },
    unconfirmed: held.map((row, index) => ({
      excelRow: index + 12,
      name: row.employeeName,
      position: row.jobTitle,
      salary: row.configuredSalary,
    })),
    allocation: {
      direct: hr.employees.filter(({ truckId }) => truckId).length,
      calculatedUnallocatedIds: rows
        .filter((row) => row.calculated && !row.assignedTruck && !row.allocationGroup)
        .map(({ employeeId }) => employeeId),
      withoutCalculatedLineIds: withoutLine,
      archivedHiddenIds: hr.employees
        .filter(({ employment_status: status }) => status === 'archived')
        .map(({ id }) => id),
    },
    nonEmployee: { amount: 0 },
    methods: [null, 'mobile_money', 'cash', 'bank'].map((method) => methodRow(rows, method)),
    groups: hr.groups.map((group) => groupRow(call, group, rows, month)),
    roster: rows.map((row) => ({
      employeeId: row.employeeId,
      code: row.employeeCode,
      name: row.employeeName,
      fifteenth: installmentOf(row, '15th')?.amount ?? 0,
      monthEnd: installmentOf(row, 'Second installment')?.amount ?? 0,
      monthly: installmentOf(row, 'Monthly')?.amount ?? null,
      gross: row.configuredSalary,
      net: row.monthlyNet,
      linked: true,
    })),
  };
}

/**
 * The labels come from the plan's rows, so a misspelt one fails to compile instead of finding no
 * installment.
 */
type Label = PlanRow['installments'][number]['label'];

/**
 * Undefined means that the employee isn't paid in this installment. Callers turn it into 0, but
 * the roster shows a missing monthly installment as null.
 */
function installmentOf(row: PlanRow, label: Label) {
  return row.installments.find((each) => each.label === label);
}

function cardOf(plan: Plan, label: Label, title: string) {
  // Rows without this installment are dropped, so scheduledCount counts the people who have it.
  // Each part keeps its row, which people needs for the name and status.
  const parts = plan.rows.flatMap((row) => {
    const installment = installmentOf(row, label);
    return installment ? [{ row, ...installment }] : [];
  });
  type Part = (typeof parts)[number];
  // The same field picks the people and supplies their amount. Anyone with 0 in it is left out.
  const people = (field: 'paid' | 'remaining', isIn: (part: Part) => boolean = () => true) =>
    parts
      .filter((part) => part[field] > 0 && isIn(part))
      .map(({ row, [field]: sum }) => ({
        employeeId: row.employeeId,
        code: row.employeeCode,
        name: row.employeeName,
        place: row.allocationLabel,
        amount: sum,
      }));
  // In the parts, amount is the installment's planned sum. In the lists made by people it is the
  // sum paid or remaining, so one function can total both.
  const total = (who: readonly { readonly amount: number }[]) => who.reduce((sum, each) => sum + each.amount, 0);
  // What remains counts as outstanding only on approved lines without flags. If 40,000 of a
  // planned 100,000 is paid, the other 60,000 is missing from this card until the line is approved
  // and its flags are gone. Scheduled less paid can therefore be more than outstanding.
  const outstandingPeople = people('remaining', ({ row }) => row.lineStatus === 'approved' && row.flags.length === 0);
  const paidPeople = people('paid');
  // Any label but the 15th gets the second installment's day, so monthly salaries fall due on that
  // day too.
  return {
    title,
    dueOn: label === '15th' ? plan.fifteenthOn : plan.secondInstallmentOn,
    scheduledCount: parts.length,
    scheduledAmount: total(parts),
    paidCount: paidPeople.length,
    paidAmount: total(paidPeople),
    outstandingCount: outstandingPeople.length,
    outstandingAmount: total(outstandingPeople),
    zeroPlanCount: 0,
    outstandingPeople,
    paidPeople,
  };
}

/**
 * A null method collects the people who have no preferred method. Someone whose method isn't in
 * the list used by boardOf appears in none of these rows.
 */
function methodRow(rows: readonly PlanRow[], method: string | null) {
  const own = rows.filter((row) => row.preferredMethod === method);
  const due = (label: Label) => own.reduce((sum, row) => sum + (installmentOf(row, label)?.amount ?? 0), 0);
  const paid = own.reduce((sum, row) => sum + row.paidTotal, 0);
  return {
    method: method ? methodLabel(method) : 'Needs confirmation',
    count: own.length,
    dueFifteenth: due('15th'),
    dueMonthEnd: due('Second installment'),
    paid,
    outstanding: due('15th') + due('Second installment') - paid,
    employeeIds: own.map(({ employeeId }) => employeeId),
  };
}

function groupRow(call: Call, group: SalaryCostGroup, rows: readonly PlanRow[], month: string) {
  // Members are taken from the plan's rows, so a group member who isn't in the plan adds nothing
  // to the count or the gross. A null salary counts as 0 in the gross but stays null in sources.
  const members = rows.filter(({ employeeId }) => group.members.some((member) => member.employeeId === employeeId));
  const costs = call.var.side.records.hr.monthCosts.filter(
    (cost) => cost.destination === group.name && cost.month === month,
  );
  return {
    id: group.id,
    name: group.name,
    test: false,
    employees: members.length,
    components: 0,
    costs: costs.length,
    trucks: group.trucks.length,
    employeeGross: members.reduce((sum, { configuredSalary }) => sum + (configuredSalary ?? 0), 0),
    componentAmount: 0,
    costAmount: costs.reduce((sum, cost) => sum + cost.amount, 0),
    method: group.method,
    sources: members.map(({ employeeName, employeeCode, configuredSalary }) => ({
      kind: 'employee',
      name: employeeName,
      code: employeeCode,
      amount: configuredSalary,
    })),
  };
}
