/*
 * Serves stock levels and stock orders for reading only; nothing here changes a record. The order
 * lists pass through `listedOrders`, which can leave out the items, and the report version first
 * narrows them to the period asked for. A single order can also be fetched together with its
 * payments.
 */
import { endpoints, refuse, reply } from '../call';
import { recordAt } from '../fields';
import { rowsInAskedPeriod } from '../listPages';
import type { StockOrder } from '../records/stock';

export const stockEndpoints = endpoints()
  .get('/stocks', (call) => reply(call, call.var.side.records.stocks))
  .get('/reports/stocks', (call) =>
    reply(
      call,
      call.var.side.records.stocks.map((stock) => ({ ...stock, name: stock.item_name })),
    ),
  )
  .get('/stock-orders', (call) => reply(call, listedOrders(call.var.side.records.stockOrders, call.req.query())))
  .get('/reports/orders', (call) => {
    const orders = rowsInAskedPeriod(call, call.var.side.records.stockOrders, ({ order_date }) => order_date);
    return reply(call, listedOrders(orders, call.req.query()));
  })
  .get('/reports/orders/:id', (call) => reply(call, recordAt(call, call.var.side.records.stockOrders, 'order')))
  .get('/stock-orders/:id', (call) => {
    const order = call.var.side.records.stockOrders.find(({ id }) => id === call.req.param('id'));
    if (!order) return refuse(call, 404, 'This order no longer exists.');
    // Payments are kept apart from orders and joined here by id; an order without any gets an
    // empty list.
    const payments = call.var.side.records.orderPayments.filter(({ order_id }) => order_id === order.id);
    return reply(call, { ...order, order_payments: payments });
  });

/** With `summary=1`, orders come without their items. */
function listedOrders(orders: readonly StockOrder[], { summary }: Readonly<Record<string, string>>) {
  // Other values of `summary` give full orders.
  return summary === '1' ? orders.map(({ ordered_items, ...order }) => order) : orders;
}
