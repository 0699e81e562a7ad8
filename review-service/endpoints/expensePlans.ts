import { randomUUID } from 'node:crypto';

import { businessDay } from '@/core/time/businessTime';

import { type Call, endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';
import type { ExpensePlan } from '../records/expensePlans';
import { nextMonth } from './orders';

const PATH = '/monthly-expense-installment-plans';

/** Monthly costs that post themselves until their months are over. */
export const expensePlanEndpoints = endpoints()
  .get(PATH, (call) =>
    reply(
      call,
      call.var.side.records.expensePlans.map((plan) => describe(call, plan)),
    ),
  )
  .post(PATH, async (call) => {
    const { expensePlans, trucks } = call.var.side.records;
    const body = await readBody(call);
    if (!trucks.some(({ id }) => id === textField(body, 'truck_id'))) {
      return refuseFields(call, { truck_id: 'This truck no longer exists.' });
    }
    const plan = readPlan(body, { id: randomUUID(), installments_posted: 0, status: 'active' });
    expensePlans.push(plan);
    return reply(call, describe(call, plan), 'Plan saved.');
  })
  .post(`${PATH}/run-due`, (call) => {
    const { expensePlans, monthlyExpenses } = call.var.side.records;
    const today = businessDay();
    const due = expensePlans.filter(({ status, next_post_date }) => status === 'active' && next_post_date <= today);
    for (const plan of due) {
      const { truck_registration_number = '', supplier_name } = describe(call, plan);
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
    const plan = call.var.side.records.expensePlans.find(({ id }) => id === call.req.param('id'));
    if (!plan) return refuse(call, 404, 'This plan no longer exists.');
    const changed = readPlan(await readBody(call), plan);
    replace(call, changed);
    return reply(call, describe(call, changed), 'Plan changed.');
  })
  .post(`${PATH}/:id/cancel`, (call) => {
    const plan = call.var.side.records.expensePlans.find(({ id }) => id === call.req.param('id'));
    if (!plan) return refuse(call, 404, 'This plan no longer exists.');
    replace(call, { ...plan, status: 'cancelled' });
    return reply(call, null, 'Plan cancelled.');
  });

function readPlan(
  body: Readonly<Record<string, unknown>>,
  known: Pick<ExpensePlan, 'id' | 'installments_posted' | 'status'>,
): ExpensePlan {
  return {
    id: known.id,
    installments_posted: known.installments_posted,
    status: known.status,
    truck_id: textField(body, 'truck_id'),
    supplier_id: textField(body, 'supplier_id') || null,
    expense_name: textField(body, 'expense_name'),
    description: textField(body, 'description') || null,
    monthly_amount: Number(textField(body, 'monthly_amount')),
    installment_count: Number(textField(body, 'installment_count')),
    next_post_date: textField(body, 'next_post_date') || textField(body, 'start_date'),
  };
}

function replace(call: Call, plan: ExpensePlan): void {
  const { expensePlans } = call.var.side.records;
  expensePlans[expensePlans.findIndex(({ id }) => id === plan.id)] = plan;
}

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
