/*
 * Seeds payments for stock orders and books new ones. Each payment carries a copy of the order
 * number and supplier name, so it can be shown without looking up the order. A booking changes the
 * order itself and puts the new payment first in the shared list.
 */
import { randomUUID } from 'node:crypto';

import type { BankAccount } from './bankAccounts';
import type { Seed } from './seed';
import type { StockOrder } from './stock';
import type { Supplier } from './suppliers';

export interface OrderPayment {
  readonly id: string;
  readonly order_id: string;
  readonly order: { readonly id: string; readonly order_number: string; readonly supplier_name: string };
  readonly payment_date: string;
  readonly amount_paid: number;
  readonly description: string | null;
  readonly account_id: string;
  readonly created_at: string;
}

export function seedOrderPayments(
  seed: Seed,
  suppliers: readonly Supplier[],
  [account]: readonly BankAccount[],
): OrderPayment[] {
  const dice = seed.dice('order payment');
  const sellers = suppliers.filter(({ supplier_type }) => ['Tyres', 'Spare parts'].includes(supplier_type));
  return Array.from({ length: 18 }, (_, index) => {
    // Builds the id instead of looking up an order, so it only points to one if the orders get
    // their ids from the same key and index.
    const orderId = seed.id('stock order', index);
    // Runs from 1 to 69 days ago in steps of 4, while the order numbers fall from SO-0118 to
    // SO-0101.
    const date = seed.daysAgo(index * 4 + 1);
    return {
      id: seed.id('order payment', index),
      order_id: orderId,
      order: {
        id: orderId,
        order_number: `SO-${String(118 - index).padStart(4, '0')}`,
        supplier_name: dice.pick(sellers).supplier_name,
      },
      payment_date: date,
      amount_paid: dice.whole(8, 60) * 50_000,
      description: dice.happens(0.5) ? null : 'Paid on delivery',
      account_id: account?.id ?? '',
      created_at: seed.moment(date, '11:05'),
    };
  });
}

/** Books a payment for an order and lowers its unpaid amount. */
export function bookOrderPayment(
  { orderPayments }: { readonly orderPayments: OrderPayment[] },
  order: StockOrder,
  paid: Pick<OrderPayment, 'payment_date' | 'amount_paid' | 'description' | 'account_id'>,
): OrderPayment {
  const { id, order_number, supplier } = order;
  // Changes the caller's order in place. Both totals move by the same sum, so together they stay
  // constant.
  order.paid_amount += paid.amount_paid;
  order.unpaid_amount -= paid.amount_paid;
  // Looks at what is left after this payment: 400,000 paid of 1,000,000 leaves 600,000, so the
  // order is partial.
  order.payment_status = order.unpaid_amount > 0 ? 'partial' : 'paid';
  const payment: OrderPayment = {
    id: randomUUID(),
    order_id: id,
    order: { id, order_number, supplier_name: supplier.supplier_name },
    ...paid,
    created_at: new Date().toISOString(),
  };
  // New payments go to the front, which keeps the newest first as in the seed.
  orderPayments.unshift(payment);
  return payment;
}
