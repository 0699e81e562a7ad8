/*
 * Creates the stock items, the quantities in store and the orders for them. The items come first,
 * the stocks are built from them, and the orders pick from the stocks. Orders with a payment take
 * their id, supplier and paid amount from it, so they agree with the payment list. The other
 * orders are invented and have nothing paid.
 */
import type { OrderPayment } from './orderPayments';
import type { Seed } from './seed';
import type { Supplier } from './suppliers';
import { REGISTRATION_NAMES } from './trucks';

export interface StockItem {
  readonly id: string;
  readonly item_name: string;
  readonly code: string;
  readonly description: string;
  readonly status: 'active';
}

export interface Stock {
  readonly id: string;
  readonly item_id: string;
  readonly item_name: string;
  readonly in_stock: number;
  readonly total_used: number;
  readonly price: number;
}

interface OrderedItem {
  readonly id: string;
  readonly item_id: string;
  readonly item_name: string;
  readonly item: { readonly type_name: string };
  readonly quantity: number;
  readonly price: number;
  readonly total_price: number;
}

export interface StockOrder {
  readonly id: string;
  readonly order_number: string;
  readonly order_date: string;
  readonly order_type: string;
  payment_status: 'paid' | 'partial' | 'unpaid';
  readonly supplier_id: string;
  readonly supplier: { readonly id: string; readonly supplier_name: string };
  readonly registration_name: string;
  /** The id of the registration name that the order is booked for. */
  readonly order_person_id: string;
  readonly order_person_name: string;
  readonly total_order_price: number;
  paid_amount: number;
  unpaid_amount: number;
  readonly description: string | null;
  readonly ordered_items: readonly OrderedItem[];
  readonly created_at: string;
}

/**
 * Name, code, description and price in shillings. The ids and the prices are found by position, so
 * a new item belongs at the end.
 */
const ITEMS = [
  ['Tyre 315/80 R22.5', 'TY-315', 'Drive and trailer axles', 720_000],
  ['Tyre 12.00 R20', 'TY-120', 'Older trailers', 640_000],
  ['Engine oil 20 l', 'OL-020', 'For every service', 185_000],
  ['Oil filter', 'FI-010', 'For every service', 38_000],
  ['Brake pads, set', 'BR-004', 'One axle', 145_000],
  ['Battery 200 Ah', 'BA-200', 'Two for each truck', 410_000],
  ['Air hose', 'AH-001', 'From truck to trailer', 24_000],
  ['Tarpaulin 12 m', 'TP-012', 'For flatbeds', 560_000],
] as const;

export function seedStockItems(seed: Seed): StockItem[] {
  return ITEMS.map(([name, code, description], index) => ({
    id: seed.id('stock item', index),
    item_name: name,
    code,
    description,
    status: 'active',
  }));
}

/**
 * The items must be in the order of `ITEMS`, because the price is looked up by index. An item past
 * the end of that table gets the price 0.
 */
export function seedStocks(seed: Seed, items: readonly StockItem[]): Stock[] {
  const dice = seed.dice('stock');
  return items.map(({ id, item_name }, index) => ({
    id: seed.id('stock', index),
    item_id: id,
    item_name,
    in_stock: dice.whole(0, 40),
    total_used: dice.whole(20, 300),
    price: ITEMS[index]?.[3] ?? 0,
  }));
}

/** One order for each payment, plus a few unpaid ones, some of them overdue. */
export function seedStockOrders(
  seed: Seed,
  payments: readonly OrderPayment[],
  suppliers: readonly Supplier[],
  stocks: readonly Stock[],
): StockOrder[] {
  const dice = seed.dice('stock order');
  const sellers = suppliers.filter(({ supplier_type }) => ['Tyres', 'Spare parts'].includes(supplier_type));

  function order(number: number, daysAgo: number, payment?: OrderPayment): StockOrder {
    // An order without a payment, or whose supplier isn't among the sellers, gets a random seller.
    // That takes an extra draw, so a change in the payments also changes the random values of
    // later orders.
    const supplier = sellers.find((one) => one.supplier_name === payment?.order.supplier_name) ?? dice.pick(sellers);
    const item = dice.pick(stocks);
    const paid = payment?.amount_paid ?? 0;
    // Most paid orders are paid in full. The others are about half paid.
    const isSettled = payment !== undefined && dice.happens(0.7);
    const quantity = dice.whole(2, 12);
    // A settled payment of 500,000 gives a total of 500,000. If it isn't settled, the total is
    // 1,000,000 and half stays unpaid. Without a payment the total is quantity times price, such
    // as 3 * 185,000 = 555,000. Paid orders list one piece at the full total, so that quantity
    // times price still matches.
    const total = isSettled ? paid : paid * 2 || quantity * item.price;
    const date = seed.daysAgo(daysAgo);
    // The name is taken from the list itself, so `indexOf` below always finds it. Its position
    // decides the id, and reordering the list would change the ids.
    const name = dice.pick(REGISTRATION_NAMES);
    return {
      id: payment?.order_id ?? seed.id('unpaid stock order', number),
      order_number: `SO-${String(number).padStart(4, '0')}`,
      order_date: date,
      order_type: number % 9 === 0 ? 'purchase_for_customer' : 'indirect',
      payment_status: isSettled ? 'paid' : paid ? 'partial' : 'unpaid',
      supplier_id: supplier.id,
      supplier: { id: supplier.id, supplier_name: supplier.supplier_name },
      registration_name: name,
      order_person_id: seed.id('registration name', REGISTRATION_NAMES.indexOf(name)),
      order_person_name: name,
      total_order_price: total,
      paid_amount: paid,
      unpaid_amount: total - paid,
      description: dice.happens(0.5) ? null : `${item.item_name} for the store`,
      ordered_items: [
        {
          id: item.item_id,
          item_id: item.item_id,
          item_name: item.item_name,
          item: { type_name: item.item_name },
          quantity: payment ? 1 : quantity,
          price: payment ? total : item.price,
          total_price: total,
        },
      ],
      created_at: seed.moment(date, '08:00'),
    };
  }

  // Newest first: unpaid orders 123 to 119 from the last five days, then the paid ones from 118
  // down, four days apart, then unpaid orders 100 to 93 from 80 to 122 days ago. The numbers leave
  // room for 18 payments, as a nineteenth would also get number 100.
  return [
    ...Array.from({ length: 5 }, (_, index) => order(123 - index, index)),
    ...payments.map((payment, index) => order(118 - index, index * 4 + 5, payment)),
    ...Array.from({ length: 8 }, (_, index) => order(100 - index, 80 + index * 6)),
  ];
}
