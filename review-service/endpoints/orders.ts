/*
 * Serves stock orders, their payment out of supplier funds, and monthly payment plans, changing
 * the records under call.var.side.records in place. New and edited orders both go through
 * readOrder, which builds a complete unpaid order from the request. Here, money leaves a supplier
 * through payOrder: the bulk payment passes it the whole open amount, while payInstallment passes
 * one installment and then moves the plan on. Plans hold just an order id, so describePlan looks
 * the order up whenever a plan is shown or matched to a supplier.
 */
import { randomUUID } from 'node:crypto';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';

import { type Call, endpoints, refuse, reply } from '../call';
import {
  amount,
  count,
  currency,
  day,
  idIn,
  listOf,
  oneOf,
  optional,
  quantity,
  readFields,
  record,
  recordAt,
  recordIn,
  text,
  wrongField,
} from '../fields';
import { pageOf, searched, sumOf } from '../listPages';
import { bookOrderPayment, type OrderPayment } from '../records/orderPayments';
import type { OrderPlan } from '../records/orderPlans';
import type { StockOrder } from '../records/stock';
import { addCustomer, CUSTOMER_FIELDS } from './customers';
import { pay } from './expensePosting';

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
    // The unpaid figures cover all the orders found, not just the page: with 30 matches and a page
    // of 10, unpaid_total still adds up 30 orders.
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
    // Cutting off the three characters of "SO-" leaves the number, so SO-0041 is followed by
    // SO-0042. The padding is a minimum width, and 10000 keeps its five digits.
    const last = Math.max(...stockOrders.map(({ order_number }) => Number(order_number.slice(3))));
    const number = `SO-${String(last + 1).padStart(4, '0')}`;
    const order = await readOrder(call, { id: randomUUID(), order_number: number });
    stockOrders.unshift(order);
    return reply(call, order, 'Order created.');
  })
  .put('/stock-orders/:id', async (call) => {
    const { stockOrders } = call.var.side.records;
    const before = recordAt(call, stockOrders, 'order');
    // readOrder gives back paid_amount 0 and the full total as unpaid, so editing a partly paid
    // order would wipe out what was paid.
    if (before.paid_amount > 0) return refuse(call, 422, 'Paid orders cannot be edited.');
    const order = await readOrder(call, before);
    stockOrders[stockOrders.indexOf(before)] = order;
    return reply(call, order, 'Order changed.');
  })
  .delete('/stock-orders/:id', (call) => {
    const { stockOrders } = call.var.side.records;
    const order = recordAt(call, stockOrders, 'order');
    if (order.paid_amount > 0) return refuse(call, 422, 'Paid orders cannot be deleted.');
    stockOrders.splice(stockOrders.indexOf(order), 1);
    return reply(call, null, 'Order deleted.');
  })
  .post('/order-payments', async (call) => {
    const { stockOrders } = call.var.side.records;
    const { order_ids: wanted } = await readFields(call, { order_ids: listOf(recordIn(stockOrders)) });
    // Orders with nothing open drop out here and count neither as paid nor as skipped. The rest
    // are tried oldest first.
    const orders = wanted
      .filter(({ unpaid_amount }) => unpaid_amount > 0)
      .sort((a, b) => a.order_date.localeCompare(b.order_date));
    // An order is paid in full or not at all. With 60 available, an order of 80 is skipped, while
    // a later one of 50 from the same supplier is still paid. The empty list makes flatMap drop
    // the nulls.
    const payments = orders.flatMap((order) => payOrder(call, order, order.unpaid_amount) ?? []);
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
    const { order_id: order, ...sent } = await readFields(call, {
      order_id: recordIn(stockOrders),
      installment_amount: amount,
      installment_count: count,
      start_date: day,
    });
    // An order can have one active plan at a time. Completed and cancelled plans don't block a new
    // one.
    if (orderPlans.some(({ order_id, status }) => order_id === order.id && status === 'active')) {
      return refuse(call, 422, `${order.order_number} already has an active payment plan.`);
    }
    const plan: OrderPlan = {
      id: randomUUID(),
      order_id: order.id,
      installment_amount: sent.installment_amount,
      installment_count: sent.installment_count,
      installments_paid: 0,
      paid_amount: 0,
      next_payment_date: sent.start_date,
      status: 'active',
    };
    orderPlans.push(plan);
    return reply(call, describePlan(call, plan), 'Plan saved.');
  })
  .post('/order-payment-plans/run-due', async (call) => {
    const { orderPlans, suppliers } = call.var.side.records;
    const { supplier_id: supplier } = await readFields(call, { supplier_id: recordIn(suppliers) });
    // A null date would pass as due, but a plan gets null only when it completes, and the status
    // check then leaves it out.
    const due = orderPlans.filter(
      (plan) =>
        plan.status === 'active' &&
        (plan.next_payment_date ?? '') <= businessDay() &&
        describePlan(call, plan).supplier_id === supplier.id,
    );
    // The due list is fixed before paying, so a plan two months behind gets one installment per
    // run. A plan that can't be paid stays unchanged and is due again next time.
    const payments = due.flatMap((plan) => payInstallment(call, plan) ?? []);
    return reply(call, { installmentsPaid: payments.length, payments });
  })
  .post('/order-payment-plans/:id/pay-now', (call) => {
    const plan = recordAt(call, call.var.side.records.orderPlans, 'plan');
    if (plan.status !== 'active') return refuse(call, 422, 'This plan has nothing left to pay.');
    const payment = payInstallment(call, plan);
    if (!payment) return refuse(call, 422, 'The supplier balance is not enough for this installment.');
    return reply(call, { payment, order_number: payment.order.order_number });
  })
  .post('/order-payment-plans/:id/cancel', (call) => {
    recordAt(call, call.var.side.records.orderPlans, 'plan').status = 'cancelled';
    return reply(call, null, 'Plan cancelled.');
  });

/** "direct" orders are for a route, and "indirect" ones for a truck in general. */
const TYPES = ['stock', 'direct', 'indirect', 'purchase_for_customer'] as const;

async function readOrder(call: Call, before: Pick<StockOrder, 'id' | 'order_number'>): Promise<StockOrder> {
  const { suppliers, expenseTypes, stockItems, pickLists, routes, trucks } = call.var.side.records;
  // An ordered line can name a stock item or an expense type, so both get the same shape for a
  // single lookup.
  const goods = [
    ...stockItems.map(({ id, item_name: name }) => ({ id, name })),
    ...expenseTypes.map(({ id, type_name: name }) => ({ id, name })),
  ];
  const sent = await readFields(call, {
    supplier_id: recordIn(suppliers),
    order_person: recordIn(pickLists.registrationNames),
    order_type: oneOf(...TYPES),
    order_date: day,
    total_order_price: amount,
    description: optional(text),
    ordered_items: listOf(record({ id: recordIn(goods), quantity: amount, price: amount, total_price: amount })),
  });
  // These are functions so that just the chosen type's fields are read. Otherwise a plain stock
  // order would need a route, a truck and a customer too.
  const extra = {
    stock: () => ({}),
    direct: () => readFields(call, { trip_id: text, route_id: idIn(routes) }),
    indirect: () => readFields(call, { truck_id: idIn(trucks) }),
    purchase_for_customer: () => readCustomerPart(call),
  };
  const { supplier_id: supplier, order_person: person, ordered_items: lines, ...facts } = sent;
  // Lines of 300 and 200 need a total_order_price of exactly 500. The check has to come before the
  // extra part is read, because that can add a new customer, who would stay behind if the order
  // then failed.
  const total = sumOf(lines, ({ total_price }) => total_price);
  if (total !== sent.total_order_price) throw wrongField('total_order_price', "The total doesn't match the items.");
  return {
    ...facts,
    ...(await extra[sent.order_type]()),
    id: before.id,
    order_number: before.order_number,
    payment_status: 'unpaid',
    supplier_id: supplier.id,
    supplier: { id: supplier.id, supplier_name: supplier.supplier_name },
    registration_name: person.name,
    order_person_id: person.id,
    order_person_name: person.name,
    paid_amount: 0,
    unpaid_amount: total,
    ordered_items: lines.map(({ id: item, ...line }) => ({
      ...line,
      id: item.id,
      item_id: item.id,
      item_name: item.name,
      item: { type_name: item.name },
    })),
    created_at: new Date().toISOString(),
  };
}

/** The customer and charges of goods bought for a customer. The customer can be a new one. */
async function readCustomerPart(call: Call) {
  const { customers } = call.var.side.records;
  const { new_customer: entered, ...charges } = await readFields(call, {
    customer_charge: quantity,
    service_charge: quantity,
    currency,
    customer_notes: optional(text),
    new_customer: optional(record(CUSTOMER_FIELDS)),
  });
  // customer_id is read only when no new customer was sent. The charges have been checked by now,
  // so a bad charge doesn't leave a new customer behind.
  const customer = entered
    ? addCustomer(call, entered)
    : (await readFields(call, { customer_id: recordIn(customers) })).customer_id;
  return { ...charges, customer_id: customer.id, customer_name: customer.customer_name };
}

/** Pays for an order from the supplier's funds. Null if there isn't enough money. */
function payOrder(call: Call, order: StockOrder, paid: number): OrderPayment | null {
  const { records } = call.var.side;
  const supplier = records.suppliers.find(({ id }) => id === order.supplier_id);
  // Nothing has changed at this point, so null means that no money moved. Refusing zero covers an
  // order that was already paid off.
  if (!supplier || supplier.available_amount < paid || paid <= 0) return null;
  const date = businessDay();
  pay(records, [{ source: supplier, amount: paid, date, purpose: `Order ${order.order_number}` }], 'order_ids');
  return bookOrderPayment(records, order, {
    payment_date: date,
    amount_paid: paid,
    description: `Paid from the balance of ${supplier.supplier_name}: ${formatMoneyWhole(paid)}`,
    account_id: '',
  });
}

function payInstallment(call: Call, plan: OrderPlan): OrderPayment | null {
  const order = call.var.side.records.stockOrders.find(({ id }) => id === plan.order_id);
  // The payment shrinks to what is still open: an installment of 400 on an order with 250 unpaid
  // pays 250.
  const payment = order && payOrder(call, order, Math.min(plan.installment_amount, order.unpaid_amount));
  if (!payment) return null;
  plan.installments_paid += 1;
  plan.paid_amount += payment.amount_paid;
  // The unpaid amount is read after the payment. A plan ends at its planned count, even with money
  // still open, or sooner once the order is paid off.
  const isOver = plan.installments_paid >= plan.installment_count || order.unpaid_amount === 0;
  plan.status = isOver ? 'completed' : 'active';
  // Counts from the planned date and not from today, so an early or late payment doesn't move the
  // schedule.
  plan.next_payment_date = isOver ? null : nextMonth(plan.next_payment_date ?? businessDay());
  return payment;
}

export function nextMonth(day: string): string {
  // A day without a time is parsed as UTC, so the month is changed and printed in UTC too. Local
  // time could shift the day. 15 December becomes 15 January of the next year.
  const date = new Date(day);
  date.setUTCMonth(date.getUTCMonth() + 1);
  return date.toISOString().slice(0, 10);
}

function describePlan(call: Call, plan: OrderPlan) {
  // A deleted order leaves its plans behind. Their order and supplier fields are then undefined.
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
