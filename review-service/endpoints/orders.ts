import { randomUUID } from 'node:crypto';

import { recordsIn } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';

import { type Call, endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';
import { pageOf, searched, sumOf } from '../listPages';
import type { OrderPayment } from '../records/orderPayments';
import type { OrderPlan } from '../records/orderPlans';
import type { StockOrder } from '../records/stock';

type Body = Readonly<Record<string, unknown>>;

/** Stock that is ordered, and how its suppliers are paid out of the funds that they hold. */
export const orderEndpoints = endpoints()
  .get('/stock-orders/suppliers/:id', (call) => {
    const { payable, paid, search, ids } = call.req.query();
    const wanted = ids?.split(',');
    const orders = call.var.side.records.stockOrders.filter(
      (order) =>
        order.supplier_id === call.req.param('id') &&
        (!payable || order.unpaid_amount > 0) &&
        (!paid || order.unpaid_amount === 0) &&
        (!wanted || wanted.includes(order.id)),
    );
    const found = [...searched(orders, search)].sort((a, b) => a.order_date.localeCompare(b.order_date));
    const { items, paging } = pageOf(call, found);
    return reply(call, {
      items,
      total: paging.matched,
      unpaid_total: sumOf(found, ({ unpaid_amount }) => unpaid_amount),
      unpaid_count: found.filter(({ unpaid_amount }) => unpaid_amount > 0).length,
      offset: paging.offset,
      limit: paging.limit,
      has_more: !paging.complete,
    });
  })
  .post('/stock-orders', async (call) => {
    const { stockOrders } = call.var.side.records;
    const body = await readBody(call);
    if (recordsIn(body.ordered_items).length === 0) {
      return refuseFields(call, { ordered_items: 'An order needs at least one item.' });
    }
    const last = Math.max(...stockOrders.map(({ order_number }) => Number(order_number.slice(3))));
    const number = `SO-${String(last + 1).padStart(4, '0')}`;
    const order = readOrder(call, body, { id: randomUUID(), order_number: number });
    stockOrders.unshift(order);
    return reply(call, order, 'Order created.');
  })
  .put('/stock-orders/:id', async (call) => {
    const { stockOrders } = call.var.side.records;
    const index = stockOrders.findIndex(({ id }) => id === call.req.param('id'));
    const before = stockOrders[index];
    if (!before) return refuse(call, 404, 'This order no longer exists.');
    if (before.paid_amount > 0) return refuse(call, 422, 'Paid orders cannot be edited.');
    stockOrders[index] = readOrder(call, await readBody(call), before);
    return reply(call, stockOrders[index], 'Order changed.');
  })
  .delete('/stock-orders/:id', (call) => {
    const { stockOrders } = call.var.side.records;
    const order = stockOrders.find(({ id }) => id === call.req.param('id'));
    if (!order) return refuse(call, 404, 'This order no longer exists.');
    if (order.paid_amount > 0) return refuse(call, 422, 'Paid orders cannot be deleted.');
    stockOrders.splice(stockOrders.indexOf(order), 1);
    return reply(call, null, 'Order deleted.');
  })
  .post('/order-payments', async (call) => {
    const body = await readBody(call);
    const wanted = Array.isArray(body.order_ids) ? body.order_ids : [];
    const orders = call.var.side.records.stockOrders
      .filter(({ id, unpaid_amount }) => wanted.includes(id) && unpaid_amount > 0)
      .sort((a, b) => a.order_date.localeCompare(b.order_date));
    const payments = orders.flatMap((order) => pay(call, order, order.unpaid_amount) ?? []);
    return reply(call, {
      paid_count: payments.length,
      skipped_count: orders.length - payments.length,
      total_paid: sumOf(payments, ({ amount_paid }) => amount_paid),
      paid_order_ids: payments.map(({ order_id }) => order_id),
    });
  })
  .get('/order-payment-plans', (call) => {
    const { supplier_id, status } = call.req.query();
    const plans = call.var.side.records.orderPlans.map((plan) => describePlan(call, plan));
    return reply(
      call,
      plans.filter((plan) => (!supplier_id || plan.supplier_id === supplier_id) && (!status || plan.status === status)),
    );
  })
  .post('/order-payment-plans', async (call) => {
    const { orderPlans, stockOrders } = call.var.side.records;
    const body = await readBody(call);
    const order = stockOrders.find(({ id }) => id === textField(body, 'order_id'));
    if (!order) return refuse(call, 404, 'This order no longer exists.');
    if (orderPlans.some(({ order_id, status }) => order_id === order.id && status === 'active')) {
      return refuse(call, 422, `${order.order_number} already has an active payment plan.`);
    }
    const plan: OrderPlan = {
      id: randomUUID(),
      order_id: order.id,
      installment_amount: Number(textField(body, 'installment_amount')),
      installment_count: Number(textField(body, 'installment_count')),
      installments_paid: 0,
      paid_amount: 0,
      next_payment_date: textField(body, 'start_date'),
      status: 'active',
    };
    orderPlans.push(plan);
    return reply(call, describePlan(call, plan), 'Plan saved.');
  })
  .post('/order-payment-plans/run-due', async (call) => {
    const supplierId = textField(await readBody(call), 'supplier_id');
    const due = call.var.side.records.orderPlans.filter(
      (plan) =>
        plan.status === 'active' &&
        (plan.next_payment_date ?? '') <= businessDay() &&
        describePlan(call, plan).supplier_id === supplierId,
    );
    const payments = due.flatMap((plan) => payInstallment(call, plan) ?? []);
    return reply(call, { installmentsPaid: payments.length, payments });
  })
  .post('/order-payment-plans/:id/pay-now', (call) => {
    const plan = call.var.side.records.orderPlans.find(({ id }) => id === call.req.param('id'));
    if (plan?.status !== 'active') return refuse(call, 422, 'This plan has nothing left to pay.');
    const payment = payInstallment(call, plan);
    if (!payment) return refuse(call, 422, 'The supplier balance is not enough for this installment.');
    return reply(call, { payment, order_number: payment.order.order_number });
  })
  .post('/order-payment-plans/:id/cancel', (call) => {
    const plan = call.var.side.records.orderPlans.find(({ id }) => id === call.req.param('id'));
    if (!plan) return refuse(call, 404, 'This plan no longer exists.');
    plan.status = 'cancelled';
    return reply(call, null, 'Plan cancelled.');
  });

function readOrder(call: Call, body: Body, known: Pick<StockOrder, 'id' | 'order_number'>): StockOrder {
  const { suppliers, expenseTypes, stockItems, pickLists } = call.var.side.records;
  const supplier = suppliers.find(({ id }) => id === textField(body, 'supplier_id'));
  const total = Number(textField(body, 'total_order_price'));
  const personId = textField(body, 'order_person');
  const person = recordsIn(pickLists.registrationNames).find(({ id }) => id === personId);
  const name = String(person?.name ?? '');
  return {
    ...known,
    order_date: textField(body, 'order_date'),
    order_type: textField(body, 'order_type'),
    payment_status: 'unpaid',
    supplier_id: supplier?.id ?? '',
    supplier: { id: supplier?.id ?? '', supplier_name: supplier?.supplier_name ?? '' },
    registration_name: name,
    order_person_id: personId,
    order_person_name: name,
    total_order_price: total,
    paid_amount: 0,
    unpaid_amount: total,
    description: textField(body, 'description') || null,
    ordered_items: recordsIn(body.ordered_items).map((line) => {
      const id = textField(line, 'id');
      const type = expenseTypes.find((one) => one.id === id)?.type_name;
      const item = type ?? stockItems.find((one) => one.id === id)?.item_name ?? '';
      return {
        id,
        item_id: id,
        item_name: item,
        item: { type_name: item },
        quantity: Number(textField(line, 'quantity')),
        price: Number(textField(line, 'price')),
        total_price: Number(textField(line, 'total_price')),
      };
    }),
    created_at: new Date().toISOString(),
  };
}

/** Takes the money out of the supplier's funds; null when they hold less. */
function pay(call: Call, order: StockOrder, amount: number): OrderPayment | null {
  const { suppliers, orderPayments } = call.var.side.records;
  const supplier = suppliers.find(({ id }) => id === order.supplier_id);
  if (!supplier || supplier.available_amount < amount || amount <= 0) return null;
  supplier.available_amount -= amount;
  supplier.used_amount += amount;
  order.paid_amount += amount;
  order.unpaid_amount -= amount;
  order.payment_status = order.unpaid_amount > 0 ? 'partial' : 'paid';
  const payment: OrderPayment = {
    id: randomUUID(),
    order_id: order.id,
    order: { id: order.id, order_number: order.order_number, supplier_name: supplier.supplier_name },
    payment_date: businessDay(),
    amount_paid: amount,
    description: `Paid from the balance of ${supplier.supplier_name}: ${formatMoneyWhole(amount)}`,
    account_id: '',
    created_at: new Date().toISOString(),
  };
  orderPayments.unshift(payment);
  return payment;
}

function payInstallment(call: Call, plan: OrderPlan): OrderPayment | null {
  const order = call.var.side.records.stockOrders.find(({ id }) => id === plan.order_id);
  const payment = order && pay(call, order, Math.min(plan.installment_amount, order.unpaid_amount));
  if (!payment) return null;
  plan.installments_paid += 1;
  plan.paid_amount += payment.amount_paid;
  const isOver = plan.installments_paid >= plan.installment_count || order.unpaid_amount === 0;
  plan.status = isOver ? 'completed' : 'active';
  plan.next_payment_date = isOver ? null : nextMonth(plan.next_payment_date ?? businessDay());
  return payment;
}

export function nextMonth(day: string): string {
  const date = new Date(day);
  date.setUTCMonth(date.getUTCMonth() + 1);
  return date.toISOString().slice(0, 10);
}

function describePlan(call: Call, plan: OrderPlan) {
  const order = call.var.side.records.stockOrders.find(({ id }) => id === plan.order_id);
  return {
    ...plan,
    total_commitment: plan.installment_amount * plan.installment_count,
    supplier_id: order?.supplier_id,
    supplier_name: order?.supplier.supplier_name,
    order_number: order?.order_number,
    order_person_name: order?.order_person_name,
    order_type: order?.order_type,
    order_date: order?.order_date,
    order_total: order?.total_order_price,
    order_unpaid: order?.unpaid_amount,
  };
}
