/*
 * Prints purchase orders in several shapes, from a stored order to an empty one. paidOrder starts
 * with a payment and adds the order it belongs to; longOrder builds on that and replaces fields,
 * so that a long table, a customer and special characters all reach the printed page. Orders are
 * put together again on each press, so the buttons share no state.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { sharePurchaseOrderPdf } from '@/reports/documents/documentPdfs';
import { buildSingleStockOrderSections } from '@/reports/orders/purchaseOrderSections';
import { buildStockOrderListSheet } from '@/reports/orders/stockOrderListSheet';
import { shareReportPdf } from '@/reports/writers/reportPdf';
import { DocumentButtons, type ReviewRecords } from '../kit/DocumentButtons';

/**
 * Going from the payment to its order_id makes sure that the order has a stored payment. The
 * second payment has nothing but an amount, which covers a record with missing fields.
 */
async function paidOrder(records: ReviewRecords): Promise<JsonRecord> {
  const payment = await records.first('/order-payments');
  return {
    ...(await records.record(`/stock-orders/${payment.order_id}`)),
    order_payments: [payment, { amount: 1500 }],
  };
}

/** An order in dollars for a customer, too long for one page. */
async function longOrder(records: ReviewRecords): Promise<JsonRecord> {
  const order = await paidOrder(records);
  const [items, trucks] = await Promise.all([records.list('/stocks'), records.list('/trucks')]);
  return {
    ...order,
    order_type: 'purchase_for_customer',
    currency: 'usd',
    truck: trucks[0],
    customer: await records.first('/customers'),
    customer_charge: '1,250.4',
    customer_notes: "Keep the old tyres <for the customer's own yard> & send photos.",
    description: 'Deliver to the yard in Kurasini.\nCall the store before noon.',
    ordered_items: Array.from({ length: 45 }, (_, index) => {
      // The remainder repeats the stock items until there are 45 lines: with 10 items, index 12
      // takes item 2.
      const item = items[index % items.length];
      // Indexes 0, 4, 8 and so on up to 44 have a note, so 12 lines have one and 33 don't.
      return { item, note: index % 4 === 0 ? 'With valves' : '', quantity: index + 1, price: item?.price };
    }),
  };
}

export default function Orders() {
  return (
    <DocumentButtons
      documents={{
        'Purchase order': async (records) => sharePurchaseOrderPdf(await paidOrder(records)),
        'Internal purchase order': async (records) => sharePurchaseOrderPdf(await paidOrder(records), 'internal'),
        'Long purchase order': async (records) => sharePurchaseOrderPdf(await longOrder(records)),
        'Long internal purchase order': async (records) => sharePurchaseOrderPdf(await longOrder(records), 'internal'),
        'Empty purchase order': () => sharePurchaseOrderPdf({}, 'internal'),
        'Order sections': async (records) =>
          shareReportPdf('Order', buildSingleStockOrderSections(await longOrder(records)), 'Order_sections'),
        'Order list': async (records) => {
          const rows = buildStockOrderListSheet([await longOrder(records), ...(await records.list('/stock-orders'))]);
          await shareReportPdf('Orders', [{ heading: 'Orders', rows }], 'Order_list', { landscape: true });
        },
      }}
    />
  );
}
