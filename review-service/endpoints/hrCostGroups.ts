/*
 * Manages the groups that spread employees' salary costs over trucks, and previews such a split.
 * Handlers read the sent fields, turn them into stored form with `sharesOf` and `memberOf`, and
 * then change the group held in the call's records. Checks throw before anything is written, so a
 * refused request leaves the groups as they were. Memberships are dated: they are ended with a
 * `to` day and not deleted, which lets `removalOf` tell a group that once had members from one
 * that never did. The preview stores nothing.
 */
import { randomUUID } from 'node:crypto';

import { addCalendarDays } from '@/core/time/calendarDays';

import { type Call, endpoints, refuse, reply } from '../call';
import {
  day,
  flag,
  idIn,
  listOf,
  oneOf,
  optional,
  quantity,
  readFields,
  record,
  recordAt,
  text,
  wrongField,
} from '../fields';
import { employerCostOf, openMembers, SPLIT_METHODS, splitCost } from '../records/hrSalaryCosts';
import type { CostGroupMember, SalaryCostGroup } from '../records/hrStaff';

export const hrCostGroupEndpoints = endpoints()
  .get('/hr/salary-cost-groups', (call) => {
    const { q = '', archived } = call.req.query();
    // The list shows either archived groups or the others, never both. A group without the
    // `isArchived` flag counts as not archived, and an empty search matches every name.
    const found = call.var.side.records.hr.groups.filter(
      ({ name, isArchived = false }) =>
        isArchived === (archived === '1') && name.toLowerCase().includes(q.toLowerCase()),
    );
    return reply(
      call,
      found.map((group) => ({
        id: group.id,
        name: group.name,
        method: group.method,
        memberCount: openMembers(group).length,
        truckCount: group.trucks.length,
        effectiveFrom: group.effectiveFrom,
        status: group.isActive ? null : 'Inactive',
      })),
    );
  })
  .post('/hr/salary-cost-groups', async (call) => {
    const { hr } = call.var.side.records;
    const sent = await readFields(call, {
      name: text,
      method: oneOf(...SPLIT_METHODS),
      active: flag,
      effective_on: day,
      trucks: truckFields(call),
      members: optional(listOf(record(memberFields(call)))),
    });
    if (sent.name.length < 2) throw wrongField('name', 'Enter a group name of at least 2 characters.');
    const members = (sent.members ?? []).map((member) => memberOf(member, sent.effective_on));
    // `checkShare` compares with the groups already stored, so it has to run before the new group
    // is pushed. Otherwise the members would be counted twice.
    for (const member of members) checkShare(call, member);
    const group: SalaryCostGroup = {
      id: randomUUID(),
      name: sent.name,
      method: sent.method,
      effectiveFrom: sent.effective_on,
      isActive: sent.active,
      trucks: sharesOf(sent.method, sent.trucks),
      members,
    };
    hr.groups.push(group);
    return reply(call, groupRecord(call, group));
  })
  .post('/hr/salary-cost-groups/preview', async (call) => {
    const sent = await readFields(call, {
      payroll_month: text,
      group_id: optional(idIn(call.var.side.records.hr.groups)),
      method: optional(oneOf(...SPLIT_METHODS)),
      trucks: truckFields(call),
      members: optional(listOf(record(memberFields(call)))),
    });
    const group = call.var.side.records.hr.groups.find(({ id }) => id === sent.group_id);
    // A sent method wins over the group's own, so another method can be tried on a stored group
    // without changing it.
    const method = sent.method ?? group?.method ?? 'equal';
    // A stored group supplies its own trucks; sent trucks count only when no group is found.
    const trucks = group ? group.trucks : sharesOf(method, sent.trucks);
    // Sent members replace those of the group, even when the list is empty. Their start day can
    // stay blank because `previewOf` doesn't read it.
    const members =
      sent.members?.map((member) => memberOf(member, '')) ?? (group ? openMembers(group, sent.payroll_month) : []);
    return reply(call, previewOf(call, { month: sent.payroll_month, name: group?.name, method, trucks, members }));
  })
  .get('/hr/salary-cost-groups/:id', (call) => reply(call, groupRecord(call, groupAt(call))))
  .post('/hr/salary-cost-groups/:id/split', async (call) => {
    const group = groupAt(call);
    const sent = await readFields(call, {
      method: oneOf(...SPLIT_METHODS),
      effective_on: day,
      trucks: truckFields(call),
    });
    // `sharesOf` may throw, so it runs first; the method and the start day then stay unchanged as
    // well.
    group.trucks = sharesOf(sent.method, sent.trucks);
    group.method = sent.method;
    group.effectiveFrom = sent.effective_on;
    return reply(call, groupRecord(call, group));
  })
  .post('/hr/salary-cost-groups/:id/members', async (call) => {
    const { hr } = call.var.side.records;
    const group = groupAt(call);
    const sent = await readFields(call, { ...memberFields(call), effective_on: day, replace_existing: flag });
    const member = memberOf(sent, sent.effective_on);
    // A fixed split has no shares to fall back on, so the member needs an amount for each truck of
    // the group. Amounts for further trucks don't matter to this check.
    if (
      group.method === 'fixed' &&
      group.trucks.some(({ truckId }) => !member.fixed?.some((f) => f.truckId === truckId))
    )
      throw wrongField('fixed_amounts', 'Enter an amount for each truck of the group.');
    // Ends the employee's open memberships in all groups on the day before the new one starts: a
    // start on 2024-05-01 ends them on 2024-04-30. Memberships that already have an end keep it.
    // This must happen before the push below, or the new membership would be ended too.
    if (sent.replace_existing) {
      for (const each of hr.groups) {
        each.members = each.members.map((other) =>
          other.employeeId === member.employeeId && !other.to
            ? { ...other, to: addCalendarDays(sent.effective_on, -1) }
            : other,
        );
      }
    } else checkShare(call, member);
    group.members.push(member);
    return reply(call, {});
  })
  .post('/hr/salary-cost-groups/:id/name', async (call) => {
    groupAt(call).name = (await readFields(call, { name: text })).name;
    return reply(call, {});
  })
  .post('/hr/salary-cost-groups/:id/months', async (call) => {
    groupAt(call);
    const sent = await readFields(call, { payroll_month: text });
    if (!/^\d{4}-(0[1-9]|1[0-2])$/.test(sent.payroll_month)) throw wrongField('payroll_month', 'Use YYYY-MM.');
    return reply(call, {});
  })
  .post('/hr/salary-cost-groups/:id/active', async (call) => {
    const group = groupAt(call);
    group.isActive = (await readFields(call, { active: flag })).active;
    return reply(call, groupRecord(call, group));
  })
  .get('/hr/salary-cost-groups/:id/removal', (call) => reply(call, removalOf(call, groupAt(call))))
  .post('/hr/salary-cost-groups/:id/remove', async (call) => {
    const { groups } = call.var.side.records.hr;
    const group = groupAt(call);
    // The action is worked out again at this point, so a member added since the removal was looked
    // up still blocks it.
    const { action, reasons } = removalOf(call, group);
    const sent = await readFields(call, { confirm_name: text });
    // The comparison is exact, including upper and lower case.
    if (sent.confirm_name !== group.name)
      throw wrongField('confirm_name', "This isn't the group's name. Check the spelling.");
    if (action === 'blocked') return refuse(call, 422, reasons.join(' '));
    // An archived group stays in the list, so it can be restored; a deleted one is gone for good.
    if (action === 'archive') group.isArchived = true;
    else groups.splice(groups.indexOf(group), 1);
    return reply(call, { action: action === 'archive' ? 'archived' : 'deleted', name: group.name });
  })
  .post('/hr/salary-cost-groups/:id/restore', (call) => {
    groupAt(call).isArchived = false;
    return reply(call, {});
  });

/**
 * Handlers write to the returned group and find it again with `indexOf`, so this has to be the
 * stored object and not a copy.
 */
function groupAt(call: Call): SalaryCostGroup {
  return recordAt(call, call.var.side.records.hr.groups, 'cost group');
}

/**
 * A function of the call because the accepted truck ids come from that call's records.
 */
const truckFields = ({ var: { side } }: Call) =>
  optional(
    listOf(record({ truck_id: idIn(side.records.trucks), percent: optional(quantity), weight: optional(quantity) })),
  );

/** Some forms send `truck_id`, others `truckId`. */
const memberFields = ({ var: { side } }: Call) => ({
  hr_employee_id: idIn(side.records.hr.employees),
  employee_percent: optional(quantity),
  fixed_amounts: optional(
    listOf(
      record({
        truck_id: optional(idIn(side.records.trucks)),
        truckId: optional(idIn(side.records.trucks)),
        amount: quantity,
      }),
    ),
  ),
});

/**
 * An optional field that wasn't sent arrives as null.
 */
interface SentTruck {
  readonly truck_id: string;
  readonly percent: number | null;
  readonly weight: number | null;
}

/**
 * Turns the sent trucks into stored shares and refuses those that don't fit the method. No trucks
 * at all gives an empty list and passes.
 */
function sharesOf(method: SalaryCostGroup['method'], sent: readonly SentTruck[] | null): SalaryCostGroup['trucks'] {
  const trucks = (sent ?? []).map(({ truck_id: truckId, percent, weight }) => ({ truckId, percent, weight }));
  const hasShares = method === 'percent' || method === 'weight';
  // A missing share and a share of 0 are both refused. The equal and fixed methods don't need
  // shares, so they skip this.
  if (hasShares && trucks.some((truck) => !truck[method]))
    throw wrongField('trucks', 'Each truck needs a share above 0.');
  const percent = trucks.reduce((sum, truck) => sum + (truck.percent ?? 0), 0);
  // The small margin lets through sums that pass 100 only by floating-point rounding. Shares of 60
  // and 30 are accepted, since the sum may stay below 100; 60 and 50 are refused.
  if (method === 'percent' && percent > 100.000001) throw wrongField('trucks', 'Percentages cannot exceed 100.');
  return trucks;
}

interface SentMember {
  readonly hr_employee_id: string;
  readonly employee_percent: number | null;
  readonly fixed_amounts:
    | readonly { readonly truck_id: string | null; readonly truckId: string | null; readonly amount: number }[]
    | null;
}

/**
 * The new membership is open-ended: `to` is null until a later change ends it. If both spellings
 * of the truck id are sent, `truck_id` wins.
 */
function memberOf(sent: SentMember, from: string): CostGroupMember {
  return {
    employeeId: sent.hr_employee_id,
    from,
    to: null,
    percent: sent.employee_percent,
    fixed: (sent.fixed_amounts ?? []).map(({ truck_id, truckId, amount }) => ({
      truckId: truck_id ?? truckId ?? '',
      amount,
    })),
  };
}

/** Refuses more than 100 % of an employee's cost in all groups together. */
function checkShare({ var: { side } }: Call, { employeeId, percent }: CostGroupMember): void {
  // A member without a percentage counts as 100, so an employee with such a membership can't get a
  // further share elsewhere.
  const shares = side.records.hr.groups
    .flatMap((group) => openMembers(group))
    .filter((member) => member.employeeId === employeeId)
    .map((member) => member.percent ?? 100);
  // Open shares of 60 plus a new 50 make 110 and are refused; 60 plus 40 make exactly 100 and
  // pass.
  const sum = [...shares, percent ?? 100].reduce((all, share) => all + share, 0);
  if (sum <= 100) return;
  const name = side.records.hr.employees.find(({ id }) => id === employeeId)?.full_name;
  throw wrongField(
    'employee_percent',
    `${name} would be shared out by ${sum} %. Percentages across groups cannot exceed 100.`,
  );
}

/**
 * Includes members whose time in the group has ended, so readers must look at `effectiveTo` to
 * find the present ones. A truck or employee that can't be found keeps its id but has an undefined
 * name or registration.
 */
function groupRecord({ var: { side } }: Call, group: SalaryCostGroup) {
  const { hr, trucks } = side.records;
  return {
    id: group.id,
    name: group.name,
    method: group.method,
    effectiveFrom: group.effectiveFrom,
    active: group.isActive,
    trucks: group.trucks.map((truck) => ({
      ...truck,
      registration: trucks.find(({ id }) => id === truck.truckId)?.registration_number,
    })),
    members: group.members.map(({ employeeId, from, to, percent, fixed }) => {
      const employee = hr.employees.find(({ id }) => id === employeeId);
      return {
        employeeId,
        employeeName: employee?.full_name,
        employeeCode: employee?.employee_code,
        employeePercent: percent ?? null,
        effectiveFrom: from,
        effectiveTo: to,
        fixedAmounts: fixed ?? [],
      };
    }),
  };
}

/**
 * Open members block the removal. If there are only ended ones, the group is archived; if it never
 * had a member, it is deleted. Having had any member counts as used, whether or not a payroll
 * month was run.
 */
function removalOf(call: Call, group: SalaryCostGroup) {
  const members = groupRecord(call, group).members.filter(({ effectiveTo }) => effectiveTo === null);
  const wasUsed = group.members.length > 0;
  return {
    action: members.length > 0 ? 'blocked' : wasUsed ? 'archive' : 'delete',
    name: group.name,
    reasons:
      members.length > 0
        ? ['Take these employees out of the group first.']
        : [wasUsed ? 'Earlier payroll months used this group, so it will be archived.' : 'This group was never used.'],
    activeMembers: members,
  };
}

/**
 * What `previewOf` needs, whether it comes from a stored group or from a form. `name` is undefined
 * when there is no stored group.
 */
interface Previewed {
  readonly month: string;
  readonly name: string | undefined;
  readonly method: SalaryCostGroup['method'];
  readonly trucks: SalaryCostGroup['trucks'];
  readonly members: readonly CostGroupMember[];
}

function previewOf({ var: { side } }: Call, { month, name, method, trucks, members }: Previewed) {
  const { hr, trucks: fleet } = side.records;
  const plates = new Map(fleet.map((truck) => [truck.id, truck.registration_number]));
  // `flatMap` lets an employee that can't be found drop out without leaving a gap.
  const employees = members.flatMap(({ employeeId, percent, fixed }) => {
    const employee = hr.employees.find(({ id }) => id === employeeId);
    if (!employee) return [];
    const employerCost = employerCostOf(hr, employee, month).sourceAmount;
    // Without a percentage the whole cost is shared. A cost of 1001 at 50 % gives 500.5, which is
    // rounded to 501.
    const share = Math.round((employerCost * (percent ?? 100)) / 100);
    // A fixed split uses the member's own amounts, so it can differ between employees; the other
    // methods use the same trucks for everyone.
    const parts = method === 'fixed' ? (fixed ?? []) : trucks;
    // Amounts are matched to trucks by position, so `splitCost` must return them in the order of
    // `parts`.
    const lines = splitCost(share, method, parts).map((amount, index) => {
      const truckId = parts[index]?.truckId ?? '';
      return { truckId, registration: plates.get(truckId), amount };
    });
    // Whatever isn't allocated stays with the company: a cost of 1000 with 600 allocated leaves a
    // company share of 400.
    const allocatedTotal = sumOf(lines);
    return [
      {
        employeeId,
        employeeName: employee.full_name,
        employeeCode: employee.employee_code,
        employerCost,
        allocatedTotal,
        companyShare: employerCost - allocatedTotal,
        lines,
      },
    ];
  });
  const groupAllocatedTotal = employees.reduce((sum, { allocatedTotal }) => sum + allocatedTotal, 0);
  const employerCostTotal = employees.reduce((sum, { employerCost }) => sum + employerCost, 0);
  // The lines of all employees are pooled to add up each truck. Only the given trucks get a row,
  // so a fixed amount for another truck appears in the employee's lines but not in the truck list.
  const all = employees.flatMap(({ lines }) => lines);
  return {
    groupName: name,
    employerCostTotal,
    groupAllocatedTotal,
    companyShareTotal: employerCostTotal - groupAllocatedTotal,
    employees,
    trucks: trucks.map(({ truckId }) => ({
      truckId,
      registration: plates.get(truckId),
      amount: sumOf(all.filter((line) => line.truckId === truckId)),
    })),
  };
}

/**
 * An empty list gives 0, so a truck without lines is shown with amount 0.
 */
function sumOf(lines: readonly { readonly amount: number }[]): number {
  return lines.reduce((sum, { amount }) => sum + amount, 0);
}
