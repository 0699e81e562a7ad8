/*
 * Keeps plans for monthly costs and, when run-due is called, turns each due plan into an unpaid
 * monthly expense. A plan stores ids, a counter and the next date; describe adds names and amounts
 * when answering. Only active plans are posted, and they end as completed or cancelled. Changes go
 * through replace, which swaps in a new object under the same id.
 */
import { randomUUID } from 'node:crypto';

import { businessDay } from '@/core/time/businessTime';

import { type Call, endpoints, reply } from '../call';
import { amount, count, day, idIn, optional, readFields, recordAt, text } from '../fields';
import type { ExpensePlan } from '../records/expensePlans';
import { nextMonth } from './orders';

const PATH = '/monthly-expense-installment-plans';

/** Monthly costs that are posted automatically for a number of months. */
export const expensePlanEndpoints = endpoints()
  .get(PATH, (call) =>
    reply(
      call,
      call.var.side.records.expensePlans.map((plan) => describe(call, plan)),
    ),
  )
  .post(PATH, async (call) => {
    // The start date isn't kept under its own name. It becomes the first next_post_date, which
    // each posting then moves on.
    const { start_date } = await readFields(call, { start_date: day });
    const facts = await readPlan(call);
    const started = { id: randomUUID(), installments_posted: 0, status: 'active', next_post_date: start_date } as const;
    const plan = { ...started, ...facts };
    call.var.side.records.expensePlans.push(plan);
    return reply(call, describe(call, plan), 'Plan saved.');
  })
  .post(`${PATH}/run-due`, (call) => {
    const { expensePlans, monthlyExpenses } = call.var.side.records;
    const today = businessDay();
    // A plan due today is included. The list is made once, so a plan posts at most one installment
    // per run: one that is three months behind needs three runs to catch up.
    const due = expensePlans.filter(({ status, next_post_date }) => status === 'active' && next_post_date <= today);
    for (const plan of due) {
      const { truck_registration_number = '', supplier_name } = describe(call, plan);
      // The expense is dated on the day the installment was due, even if the run comes later. The
      // month is cut out of that date, so "2030-03-15" gives 3.
      monthlyExpenses.unshift({
        id: randomUUID(),
        expense_name: plan.expense_name,
        expense_date: plan.next_post_date,
        month: Number(plan.next_post_date.slice(5, 7)),
        truck_id: plan.truck_id,
        truck_registration_number,
        registration_name: '',
        supplier_id: plan.supplier_id ?? '',
        supplier_name: supplier_name ?? '',
        amount: plan.monthly_amount,
        paid_amount: 0,
        unpaid_amount: plan.monthly_amount,
        status: 'unpaid',
        description: plan.description,
        created_at: new Date().toISOString(),
      });
      // Counts the installment just posted before comparing: with 12 planned and 11 posted, this
      // one makes 12 and the plan is completed.
      const installments_posted = plan.installments_posted + 1;
      replace(call, {
        ...plan,
        installments_posted,
        next_post_date: nextMonth(plan.next_post_date),
        status: installments_posted >= plan.installment_count ? 'completed' : 'active',
      });
    }
    return reply(call, { expensesPosted: due.length, plansChecked: due.length, errors: [] });
  })
  .patch(`${PATH}/:id`, async (call) => {
    const plan = recordAt(call, call.var.side.records.expensePlans, 'plan');
    const { next_post_date } = await readFields(call, { next_post_date: day }, plan);
    // next_post_date is read apart because readPlan covers just the fields shared with creating a
    // plan. The counter and the status carry over from the stored plan.
    const changed = { ...plan, ...(await readPlan(call, plan)), next_post_date };
    replace(call, changed);
    return reply(call, describe(call, changed), 'Plan changed.');
  })
  .post(`${PATH}/:id/cancel`, (call) => {
    // The plan stays in the list, where its status keeps run-due from picking it. Expenses it has
    // already posted are left alone.
    replace(call, { ...recordAt(call, call.var.side.records.expensePlans, 'plan'), status: 'cancelled' });
    return reply(call, null, 'Plan cancelled.');
  });

function readPlan(call: Call, before?: ExpensePlan) {
  const { trucks, suppliers } = call.var.side.records;
  const fields = {
    truck_id: idIn(trucks),
    supplier_id: optional(idIn(suppliers)),
    expense_name: text,
    description: optional(text),
    monthly_amount: amount,
    installment_count: count,
  };
  return readFields(call, fields, before);
}

/**
 * The plan must already be in the list, since the position is found by its id.
 */
function replace(call: Call, plan: ExpensePlan): void {
  const { expensePlans } = call.var.side.records;
  expensePlans[expensePlans.findIndex(({ id }) => id === plan.id)] = plan;
}

/**
 * Names are looked up on each call, so they follow changes to trucks and suppliers. For 12
 * installments of 100 with 3 posted, it gives 300 posted, 9 remaining and 900 still to come.
 */
function describe(call: Call, plan: ExpensePlan) {
  const { trucks, suppliers } = call.var.side.records;
  const left = plan.installment_count - plan.installments_posted;
  return {
    ...plan,
    truck_registration_number: trucks.find(({ id }) => id === plan.truck_id)?.registration_number,
    supplier_name: suppliers.find(({ id }) => id === plan.supplier_id)?.supplier_name,
    posted_amount: plan.installments_posted * plan.monthly_amount,
    remaining_installments: left,
    remaining_amount: left * plan.monthly_amount,
  };
}
