/*
 * Decides which trucks bear the salary costs of a month and posts those costs to them as expenses.
 * An employee's month can be split by a saved allocation, which splitRefusal checks before it is
 * stored. For a whole month, monthOf gathers the cost lines, sums them and hashes them into a
 * revision. A batch keeps that revision while it moves from prepared through awaiting approval to
 * posted, and approval works out the month again and goes on only if the revision still matches.
 * Assignments, allocations and batches live in hr.costs, and the truck reports read the same cost
 * lines.
 */
import { createHash, randomUUID } from 'node:crypto';

import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';

import { type Call, endpoints, Refusal, refuse, reply } from '../call';
import {
  amount,
  count,
  day,
  idIn,
  listOf,
  oneOf,
  optional,
  orElse,
  quantity,
  readFields,
  record,
  recordAt,
  recordIn,
  text,
  wrongField,
} from '../fields';
import {
  type CostBatch,
  type CostLine,
  costLines,
  employerCostOf,
  MONTH_METHODS,
  type MonthAllocation,
  openMembers,
  splitCost,
} from '../records/hrSalaryCosts';

const BATCHES = '/hr/monthly-cost-batch';

/** Which trucks pay for salaries: by employee, month or truck. */
export const hrSalaryCostEndpoints = endpoints()
  .get('/hr/direct-truck-assignments', (call) => {
    const { hr } = call.var.side.records;
    const asked = call.req.query('hr_employee_id') ?? '';
    const employee = hr.employees.find(({ id }) => id === asked);
    const saved = hr.costs.directs.filter(({ employeeId }) => employeeId === asked);
    // Stands in when no assignment is saved but the employee record names a truck. It borrows the
    // employee's id and is not stored.
    const first = { truckId: employee?.truckId ?? '', from: employee?.joined_on ?? '', to: null, id: asked };
    const directs = saved.length > 0 || !employee?.truckId ? saved : [first];
    return reply(call, {
      directs: directs.map(({ id, truckId, from, to }) => ({
        id,
        registration: plateOf(call, truckId),
        effectiveFrom: from,
        effectiveTo: to,
      })),
      groups: hr.groups.flatMap((group) =>
        group.members
          .filter(({ employeeId }) => employeeId === asked)
          .map(({ to }) => ({ groupName: group.name, effectiveTo: to })),
      ),
    });
  })
  .post('/hr/direct-truck-assignments', async (call) => {
    const { hr, trucks } = call.var.side.records;
    const sent = await readFields(call, {
      hr_employee_id: recordIn(hr.employees),
      truck_id: idIn(trucks),
      role: oneOf('Driver', 'Helper'),
      effective_from: day,
      effective_to: optional(day),
    });
    const { hr_employee_id: employee, effective_from: from, effective_to: to, truck_id: truckId, role } = sent;
    // Days compare as text, which works because they are written year first. An end on the start
    // day is accepted; a start of 2024-05-10 with an end of 2024-05-09 is not.
    if (to && to < from) throw wrongField('effective_to', 'The end date is before the start date.');
    // An open group membership and an own truck exclude each other here, so the request is refused
    // before anything is written.
    const groups = hr.groups.filter((group) => openMembers(group).some(({ employeeId }) => employeeId === employee.id));
    if (groups.length > 0) {
      const names = groups.map(({ name }) => name).join(', ');
      throw wrongField('truck_id', `${employee.full_name} is in ${names}. End that membership first.`);
    }
    hr.costs.directs.push({ id: randomUUID(), employeeId: employee.id, truckId, role, from, to });
    // The employee record has to follow the history row, because other reads, such as the
    // suggestion in allocationOf, take the truck from it.
    employee.truckId = truckId;
    return reply(call, {});
  })
  .get('/hr/owner-personal-allocations/owners', (call) => {
    const { owners, trucks } = call.var.side.records;
    return reply(
      call,
      owners.map(({ id, full_name }) => ({
        id,
        name: full_name,
        trucks: trucks
          .filter(({ owner_id }) => owner_id === id)
          .map((truck) => ({ id: truck.id, registration: truck.registration_number })),
      })),
    );
  })
  .post('/hr/owner-personal-allocations', async (call) => {
    const { hr, owners, trucks } = call.var.side.records;
    const sent = await readFields(call, {
      hr_employee_id: idIn(hr.employees),
      component_id: text,
      component_label: text,
      component_amount: amount,
      owner_id: idIn(owners),
      truck_id: optional(idIn(trucks)),
      effective_on: day,
      amount: optional(amount),
      share_percent: optional(amount),
    });
    // A sent amount wins over a percentage, and with neither the whole component is taken. A
    // component of 250,000 at 30 percent gives 75,000.
    const part = sent.amount ?? Math.round((sent.component_amount * (sent.share_percent ?? 100)) / 100);
    // Also catches percentages that are too high: 120 percent of 1,000 gives 1,200 and is refused.
    if (part > sent.component_amount) throw wrongField('amount', 'This is more than the cost you are splitting.');
    hr.costs.ownerAllocations.push({
      id: randomUUID(),
      employeeId: sent.hr_employee_id,
      ownerId: sent.owner_id,
      truckId: sent.truck_id,
      label: sent.component_label,
      amount: part,
      effectiveOn: sent.effective_on,
    });
    return reply(call, {});
  })
  .post('/hr/salary-allocations/preview', async (call) => {
    const sent = await readFields(call, {
      ...employeeMonth(call),
      method: optional(oneOf(...MONTH_METHODS)),
      parts: partFields(call),
    });
    // Saves nothing. A split that breaks the rules comes back as previewError in a normal reply,
    // while the saving route refuses it.
    return reply(call, allocationOf(call, sent.hr_employee_id.id, sent.payroll_month, sent));
  })
  .get('/hr/salary-allocations', (call) => {
    const { hr_employee_id: employeeId = '', payroll_month: month = '' } = call.req.query();
    return reply(call, allocationOf(call, employeeId, month));
  })
  .post('/hr/salary-allocations', async (call) => {
    const { hr } = call.var.side.records;
    const sent = await readFields(call, { ...employeeMonth(call), effective_on: day, ...splitFields(call) });
    const { hr_employee_id: employee, payroll_month: month } = sent;
    // Keeps one allocation per employee and month, which savedMonth relies on. Later changes go
    // through reconcile or correct.
    if (savedMonth(call, employee.id, month)) throw wrongField('payroll_month', 'This month is allocated already.');
    const cost = employerCostOf(hr, employee, month);
    const refusal = splitRefusal(cost.sourceAmount, sent);
    if (refusal) throw wrongField('parts', refusal);
    // The source amount is stored with the split, so later changes in pay can be noticed. It stays
    // provisional while the cost comes from the configured salary instead of a payroll line.
    hr.costs.allocations.push({
      id: randomUUID(),
      employeeId: employee.id,
      month,
      effectiveOn: sent.effective_on,
      version: 1,
      method: sent.method,
      parts: sent.parts ?? [],
      sourceAmount: cost.sourceAmount,
      isProvisional: !cost.fromPayrollLine,
    });
    return reply(call, {});
  })
  .post('/hr/salary-allocations/:id/reconcile', (call) => {
    const { hr } = call.var.side.records;
    const saved = recordAt(call, hr.costs.allocations, 'allocation');
    const employee = hr.employees.find(({ id }) => id === saved.employeeId);
    const cost = employee && employerCostOf(hr, employee, saved.month);
    // Refuses as well when the allocation's employee can no longer be found, since cost is then
    // undefined.
    if (!cost?.fromPayrollLine) return refuse(call, 422, 'Payroll has not been calculated for this month.');
    // Method and parts stay as they were; only the amount they divide is renewed. The higher
    // version makes a correction opened before this fail with a 409.
    Object.assign(saved, { sourceAmount: cost.sourceAmount, isProvisional: false, version: saved.version + 1 });
    return reply(call, {});
  })
  .post('/hr/salary-allocations/:id/correct', async (call) => {
    const saved = recordAt(call, call.var.side.records.hr.costs.allocations, 'allocation');
    const sent = await readFields(call, { expected_version: count, reason: text, ...splitFields(call) });
    // Two people open version 3 and the first saves, which makes it 4. The second still sends 3
    // and is turned away instead of overwriting that change.
    if (sent.expected_version !== saved.version) {
      return refuse(call, 409, 'Somebody else has changed this allocation. Open it again.');
    }
    if (sent.reason.length < 8) throw wrongField('reason', 'Enter why the allocation was wrong.');
    // Checks against the stored amount, not today's cost, because a correction changes the split
    // and leaves the amount to reconcile.
    const refusal = splitRefusal(saved.sourceAmount, sent);
    if (refusal) throw wrongField('parts', refusal);
    Object.assign(saved, { method: sent.method, parts: sent.parts ?? [], version: saved.version + 1 });
    return reply(call, {});
  })
  .get('/hr/monthly-cost-preview', (call) => {
    const month = askedMonth(call, 'payroll_month');
    const { expected, posted, missing, personal } = monthOf(call, month);
    // Here balanced means that the truck costs are fully posted. It says nothing about the
    // unallocated part of the employer cost.
    return reply(call, {
      payrollCost: {
        expected,
        posted: { amount: posted, truck: posted, personal: 0 },
        missing: missing > 0 ? [{ allocatedAmount: missing }] : [],
        unallocated: [],
        duplicates: [],
        mismatches: [],
        difference: expected.employer - expected.truck - expected.personal - expected.unallocated,
        balanced: missing === 0,
      },
      personalSalary: personal.map(({ id, employeeId, amount: sum }) => ({
        employeeId,
        employeeName: call.var.side.records.hr.employees.find((employee) => employee.id === employeeId)?.full_name,
        amount: sum,
        ruleId: id.slice(0, 8),
      })),
      unresolvedBalances: [],
    });
  })
  .get(BATCHES, (call) => reply(call, batchRecord(call, askedMonth(call, 'payroll_month'))))
  .post(`${BATCHES}/prepare`, async (call) => {
    const { batches } = call.var.side.records.hr.costs;
    const month = await sentMonth(call);
    const earlier = batches.find((batch) => batch.month === month);
    // Posting adds expenses to the trucks, so preparing a posted month again would open the way to
    // charging them twice.
    if (earlier?.status === 'Posted') return refuse(call, 422, 'This month is posted already.');
    // Replacing the earlier batch keeps one per month, which the lookups by month depend on. It
    // also discards a pending submission, so the new batch must be submitted afresh.
    if (earlier) batches.splice(batches.indexOf(earlier), 1);
    // Records the figures as they stand now, for approval to compare with.
    const revision = monthOf(call, month).revision;
    const who = { preparedBy: userName(call), submittedBy: '', approvedBy: '' };
    // A null inserted means not posted yet, which batchRecord tells apart from a posting that
    // added 0 expenses.
    batches.push({ id: randomUUID(), month, status: 'Prepared', ...who, revision, inserted: null });
    return reply(call, {});
  })
  .post(`${BATCHES}/submit`, async (call) => {
    const batch = await sentBatch(call);
    if (batch.status !== 'Prepared') return refuse(call, 422, 'Prepare the batch before you submit it.');
    batch.status = 'Awaiting approval';
    batch.submittedBy = userName(call);
    return reply(call, {});
  })
  .post(`${BATCHES}/approve`, async (call) => {
    const batch = await sentBatch(call);
    if (batch.status !== 'Awaiting approval') return refuse(call, 422, 'Nobody has submitted this batch.');
    // One person may both prepare and submit, but someone else has to approve. If A prepares and B
    // submits, neither of them can.
    if ([batch.preparedBy, batch.submittedBy].includes(userName(call))) {
      return refuse(call, 422, 'A different authorized person must approve this batch.');
    }
    // Works out the month again, so that what gets posted is what was prepared. An allocation
    // changed in between gives another revision and stops the approval.
    const { revision, lines } = monthOf(call, batch.month);
    if (revision !== batch.revision)
      return refuse(call, 422, 'The salary costs have changed. Prepare the batch again.');
    batch.approvedBy = userName(call);
    // There is no await between the status check and this change, so a second approval in the same
    // process finds the batch posted and is refused.
    batch.status = 'Posted';
    batch.inserted = postToTrucks(call, batch.month, lines);
    return reply(call, {});
  })
  .get('/hr/payroll/month-end-reconciliation', (call) => {
    askedMonth(call, 'month');
    return reply(call, { posting: {}, octoberClosing: {} });
  })
  .get('/hr/trucks/:id/salary-costs', (call) => reply(call, truckCostOf(call)))
  .get('/hr/payroll/posted-truck-costs', (call) => reply(call, truckMonthOf(call, askedMonth(call, 'month'))))
  .post('/hr/payroll/monthly-cost-posting', async (call) => {
    await readFields(call, { month: text });
    return reply(call, {
      reason: 'The monthly review was confirmed. No costs were posted, because posting is turned off.',
    });
  });

/**
 * Built per call, because the valid truck ids come from that call's records. Percent and amount
 * are both optional here, and splitRefusal asks for the one the method needs.
 */
const partFields = ({ var: { side } }: Call) =>
  optional(
    listOf(record({ truckId: idIn(side.records.trucks), percent: optional(quantity), amount: optional(quantity) })),
  );
const splitFields = (call: Call) => ({ method: oneOf(...MONTH_METHODS), parts: partFields(call) });
const employeeMonth = ({ var: { side } }: Call) => ({
  hr_employee_id: recordIn(side.records.hr.employees),
  payroll_month: monthField,
});

/**
 * Serves as a field reader for request bodies and, through askedMonth, for query values. Adding
 * '-01' lets the period lookup reject text that is not a real month.
 */
const monthField = (sent: unknown, label: string) => {
  const month = text(sent, label);
  if (!payrollMonthPeriod(`${month}-01`)) throw wrongField('payroll_month', 'Use YYYY-MM for the payroll month.');
  return month;
};

function askedMonth(call: Call, name: string): string {
  return monthField(call.req.query(name), 'month');
}

async function sentMonth(call: Call): Promise<string> {
  return (await readFields(call, { payroll_month: monthField })).payroll_month;
}

/**
 * Throws when there is no batch, so callers can use the result straight away. They get the stored
 * object itself, and changing it changes the record.
 */
async function sentBatch(call: Call): Promise<CostBatch> {
  const month = await sentMonth(call);
  const batch = call.var.side.records.hr.costs.batches.find((each) => each.month === month);
  if (!batch) throw new Refusal(422, 'Nobody has prepared this month.');
  return batch;
}

function userName({ var: { account } }: Call): string {
  return `${account.first_name} ${account.last_name}`;
}

/**
 * An unknown truck gives an empty plate instead of an error, so a report still comes out.
 */
function plateOf({ var: { side } }: Call, truckId: string): string {
  return side.records.trucks.find(({ id }) => id === truckId)?.registration_number ?? '';
}

function savedMonth({ var: { side } }: Call, employeeId: string, month: string): MonthAllocation | undefined {
  return side.records.hr.costs.allocations.find((each) => each.employeeId === employeeId && each.month === month);
}

/**
 * A null method means that no split was proposed, and allocationOf then leaves out the preview.
 */
interface Split {
  readonly method: MonthAllocation['method'] | null;
  readonly parts: MonthAllocation['parts'] | null;
}

/**
 * Returns the reason for a refusal, or an empty string when the split is acceptable, so callers
 * can test the result as true or false.
 */
function splitRefusal(total: number, { method, parts }: Split): string {
  const shares = parts ?? [];
  // 'company' takes exactly 0 trucks and 'one_truck' exactly 1, while the other methods need at
  // least 2.
  const needed = method === 'company' ? 0 : method === 'one_truck' ? 1 : 2;
  if (method === 'company' || method === 'one_truck' ? shares.length !== needed : shares.length < needed) {
    return 'This method needs a different number of trucks.';
  }
  if (method === 'percent' || method === 'fixed') {
    const name = method === 'percent' ? 'percent' : 'amount';
    // A missing share and a share of 0 are refused alike.
    if (shares.some((share) => !share[name])) return 'Each truck needs a share above 0.';
    // Sums below the limit pass: 60 and 30 percent are accepted and leave the rest unallocated,
    // while 60 and 50 make 110 and are refused.
    const sum = shares.reduce((all, share) => all + (share[name] ?? 0), 0);
    if (method === 'percent' && sum > 100) return 'Percentages cannot exceed 100.';
    if (method === 'fixed' && sum > total) return 'The amounts are more than the employer cost.';
  }
  return '';
}

function shareOut(call: Call, total: number, method: string, parts: MonthAllocation['parts']) {
  // Amounts and parts are matched by position, so splitCost has to keep the order of the parts.
  const lines = splitCost(total, method, parts).map((sum, index) => {
    const truckId = parts[index]?.truckId ?? '';
    return { truckId, registration: plateOf(call, truckId), amount: sum };
  });
  const allocatedTotal = lines.reduce((sum, line) => sum + line.amount, 0);
  // If lines of 600,000 and 300,000 come out of a total of 1,000,000, the balance is 100,000.
  return { lines, allocatedTotal, unallocatedBalance: total - allocatedTotal };
}

function allocationOf(call: Call, employeeId: string, month: string, split: Split = { method: null, parts: null }) {
  const { hr } = call.var.side.records;
  const employee = hr.employees.find(({ id }) => id === employeeId);
  if (!employee) throw new Refusal(404, 'This employee no longer exists.');
  const cost = employerCostOf(hr, employee, month);
  const saved = savedMonth(call, employeeId, month);
  // Null without a method, empty for a valid split and a message otherwise. The spreads below add
  // nothing for the first two, so the reply has no previewError key then.
  const refusal = split.method && splitRefusal(cost.sourceAmount, split);
  // A final allocation saved at 800,000 needs reconciling once the cost reads 850,000. A
  // provisional one is not marked as moved, because it is expected to change.
  const isMoved = saved && !saved.isProvisional && saved.sourceAmount !== cost.sourceAmount;
  // The preview divides today's cost, but the existing allocation is shown with the amount it was
  // saved with.
  return {
    ...cost,
    costBasisLabel: cost.fromPayrollLine ? 'Calculated payroll' : 'Configured salary',
    ...(split.method && !refusal && { preview: shareOut(call, cost.sourceAmount, split.method, split.parts ?? []) }),
    ...(refusal && { previewError: refusal }),
    ...(saved && {
      existing: {
        id: saved.id,
        version: saved.version,
        effectiveOn: saved.effectiveOn,
        status: saved.isProvisional ? 'provisional' : isMoved ? 'needs_reconciliation' : 'saved',
        ...shareOut(call, saved.sourceAmount, saved.method, saved.parts),
      },
    }),
    ...(employee.truckId && {
      operationalTruck: { id: employee.truckId, registration: plateOf(call, employee.truckId) },
      suggestion: { method: 'one_truck', parts: [{ truckId: employee.truckId }] },
    }),
  };
}

function monthOf({ var: { side } }: Call, month: string) {
  const { hr } = side.records;
  const lines = costLines(hr, month);
  const active = hr.employees.filter(({ employment_status: status }) => status === 'active');
  // Counts active employees whether or not a truck bears their cost, so this total can exceed the
  // truck lines.
  const employer = active.reduce((sum, employee) => sum + employerCostOf(hr, employee, month).sourceAmount, 0);
  const truck = sumOf(lines);
  // An owner's allocation counts from the month it takes effect and in later months too. One
  // effective on 2024-03-15 counts for 2024-03 and 2024-04, but not for 2024-02.
  const personal = hr.costs.ownerAllocations.filter(({ effectiveOn }) => effectiveOn.slice(0, 7) <= month);
  const personalSum = sumOf(personal);
  const batch = hr.costs.batches.find((each) => each.month === month);
  // Posting is all or nothing: until the batch is posted, the whole truck cost counts as missing.
  const posted = batch?.status === 'Posted' ? truck : 0;
  // These facts and the personal sum make up the revision. A changed employee, truck, amount or
  // line order gives another hash, whereas a renamed group alone does not.
  const facts = lines.map((line) => [line.employee.id, line.truckId, line.amount]);
  // The unallocated figure is the remainder, so truck, personal and unallocated add up to the
  // employer cost. It turns negative if more is allocated than the employees cost.
  return {
    lines,
    personal,
    posted,
    missing: truck - posted,
    expected: { employer, truck, personal: personalSum, unallocated: employer - truck - personalSum },
    revision: createHash('sha256')
      .update(JSON.stringify([facts, personalSum]))
      .digest('hex'),
  };
}

function sumOf(rows: readonly { readonly amount: number }[]): number {
  return rows.reduce((sum, row) => sum + row.amount, 0);
}

function batchRecord(call: Call, month: string) {
  const batch = call.var.side.records.hr.costs.batches.find((each) => each.month === month);
  const { lines, expected, revision } = monthOf(call, month);
  // Direct lines have an empty group name, so their keys start with a space. Two direct employees
  // and one group on the same truck give 2 keys, 1 of them a group key, while direct below counts
  // lines and gives 2.
  const writes = new Set(lines.map(({ groupName, truckId }) => `${groupName} ${truckId}`));
  const direct = lines.filter(({ groupName }) => !groupName).length;
  const summary = {
    newLedgerWrites: expected.truck,
    newTransactionCount: writes.size,
    groupTruckCount: [...writes].filter((write) => !write.startsWith(' ')).length,
    directTruckCount: direct,
    personalNewCount: 0,
    truckAmount: expected.truck,
    personalAmount: 0,
    existingPersonalRecognized: expected.personal,
  };
  // A posted batch counts as matching whatever the live figures say, since its costs are already
  // booked. Without a batch the answer stays undefined instead of false.
  return {
    status: batch?.status,
    revisionMatchesLive: batch ? batch.status === 'Posted' || batch.revision === revision : undefined,
    entry: { note: batch ? '' : 'Nobody has prepared this month yet.', roles: ['Admin', 'Accountant', 'HR Manager'] },
    liveSummary: summary,
    batch: batch && {
      id: batch.id,
      summary,
      preparedBy: batch.preparedBy,
      submittedBy: batch.submittedBy,
      approvedBy: batch.approvedBy,
      revisionHash: batch.revision,
      postResult: batch.inserted === null ? undefined : { inserted: batch.inserted, skipped: 0, batchId: batch.id },
    },
  };
}

/** Adds one monthly expense per truck. It counts as paid, because payroll pays the salaries. */
function postToTrucks({ var: { side } }: Call, month: string, lines: readonly CostLine[]): number {
  const { monthlyExpenses, trucks } = side.records;
  const { monthEnd = '', label = '' } = payrollMonthPeriod(`${month}-01`) ?? {};
  // Joins a truck's lines into one sum: 300,000 direct and 150,000 from a group become a single
  // expense of 450,000. Trucks without cost get no expense.
  const charged = trucks.flatMap((truck) => {
    const sum = sumOf(lines.filter(({ truckId }) => truckId === truck.id));
    return sum > 0 ? [{ truck, sum }] : [];
  });
  for (const { truck, sum } of charged) {
    monthlyExpenses.push({
      id: randomUUID(),
      expense_name: `Salary cost ${label}`,
      expense_date: monthEnd,
      month: Number(month.slice(5)),
      truck_id: truck.id,
      truck_registration_number: truck.registration_number,
      registration_name: truck.registration_name,
      supplier_id: '',
      supplier_name: 'Payroll',
      amount: sum,
      paid_amount: sum,
      unpaid_amount: 0,
      status: 'paid',
      description: null,
      created_at: new Date().toISOString(),
    });
  }
  // Approval stores this count as the batch's inserted figure.
  return charged.length;
}

function truckCostOf(call: Call) {
  const { hr, trucks } = call.var.side.records;
  const truck = recordAt(call, trucks, 'truck');
  const on = orElse(day, '')(call.req.query('on'), 'date');
  const month = on.slice(0, 7);
  // The date picks a whole month, so two days in the same month give the same lines.
  const lines = costLines(hr, month).filter(({ truckId }) => truckId === truck.id);
  // Until the month is posted, the costs are listed but count as 0 in the truck's total.
  const isPosted = hr.costs.batches.some((batch) => batch.month === month && batch.status === 'Posted');
  // One heading per group, in the order the lines come. The empty name gathers the direct
  // salaries.
  const titles = [...new Set(lines.map(({ groupName }) => groupName))];
  return {
    note: 'Employer cost of the employees who work for this truck.',
    countedInTruckTotal: isPosted ? sumOf(lines) : 0,
    paymentDate: on,
    allocatedCost: sumOf(lines),
    rows: titles.map((title) => {
      const own = lines.filter(({ groupName }) => groupName === title);
      return {
        kind: title ? 'group' : 'direct',
        title: title || 'Direct salary',
        amount: sumOf(own),
        lines: own.map(({ employee, amount: share, method }) => {
          // Takes sourceAmount and netPay out of the spread, because they go out under the names
          // originalTotal and salaryOutstanding.
          const { sourceAmount, netPay, ...cost } = employerCostOf(hr, employee, month);
          return {
            ...cost,
            employeeName: employee.full_name,
            employeeCode: employee.employee_code,
            jobTitle: employee.job_title,
            method,
            truckShare: share,
            originalTotal: sourceAmount,
            allocatedCost: share,
            salaryPaymentRecorded: 0,
            salaryOutstanding: netPay ?? 0,
          };
        }),
      };
    }),
  };
}

function truckMonthOf(call: Call, month: string) {
  const lines = costLines(call.var.side.records.hr, month);
  // Used for single trucks and, with an empty id and plate, for the totals, so both have the same
  // columns. A total of 500 with 300 direct leaves 200 shared.
  const rowOf = (truckId: string, plate: string, own: readonly CostLine[]) => {
    const directSalary = sumOf(own.filter(({ groupName }) => !groupName));
    const total = sumOf(own);
    const other = { rent: 0, yardExpense: 0, office: 0, workshop: 0, otherHr: 0, otherTruck: 0 };
    return { truckId, plate, directSalary, sharedSalary: total - directSalary, ...other, total };
  };
  return {
    difference: 0,
    monthCosts: {
      totals: rowOf('', '', lines),
      difference: 0,
      trucks: call.var.side.records.trucks.flatMap((truck) => {
        // Trucks without salary lines are left out instead of being listed with zeros.
        const own = lines.filter(({ truckId }) => truckId === truck.id);
        if (own.length === 0) return [];
        return {
          ...rowOf(truck.id, truck.registration_number, own),
          lines: own.map(({ employee, groupName, amount: sum }) => ({
            category: groupName ? 'Shared salary' : 'Direct salary',
            label: employee.full_name,
            amount: sum,
            sourceId: groupName || employee.employee_code,
          })),
        };
      }),
      excludedPersonal: [],
    },
  };
}
