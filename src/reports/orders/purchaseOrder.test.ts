/*
 * Checks how one purchase order comes out as a page, as report sections and as a list row. Most of
 * the tests read the same sample order and compare what the supplier and the company get to see,
 * while the others cover rounding, nearly empty orders and special characters in the order number.
 */
import { reportCellText } from '@/reports/writers/reportModel';
import { formatPurchaseOrderLongDate, getPurchaseOrderLineRows, purchaseOrderTypeLabel } from './purchaseOrderFields';
import { buildPurchaseOrderHtml, purchaseOrderPdfFileSlug } from './purchaseOrderHtml';
import { buildSingleStockOrderSections } from './purchaseOrderSections';
import { stockOrderListRow } from './stockOrderListSheet';

/**
 * The order is in dollars while its payments count as shillings. It also holds a null line, a
 * quantity that isn't a number and a payment without a date, which the tests below rely on.
 */
const order = {
  order_number: 'SO-1',
  order_date: '2024-03-05 23:30:00',
  order_type: 'purchase_for_customer',
  currency: 'usd',
  supplier: { supplier_name: "O'Neil <Tyres> & Co" },
  truck: { registration_number: 'T 123 ABC' },
  customer: { customer_name: 'Kopa Mining' },
  total_order_price: '1,250.5',
  paid_amount: 1000,
  ordered_items: [
    { item: { type_name: 'Tyre' }, note: 'New', quantity: 2.5, price: '99.5' },
    null,
    { qty: 'many', amount: '1,000' },
  ],
  order_payments: [{ payment_date: '2024-03-06', amount_paid: 1000, reference: 'R1' }, { amount: 5 }],
};

/** The text that a reader sees on the page. */
function textOf(html: string): string {
  // Cuts off the head first, so that words in the title or the styles don't count as page text.
  // Entities stay encoded.
  return html.replace(/^.*<body>/s, '').replace(/<[^>]*>/g, ' ');
}

it('tells the supplier nothing about the customer and the payments', () => {
  const copies = {
    page: textOf(buildPurchaseOrderHtml(order, 'supplier', null)),
    sections: JSON.stringify(buildSingleStockOrderSections(order, { audience: 'supplier' })),
  };
  for (const copy of Object.values(copies)) {
    // The total of 1,250.5 rounds up to 1,251.
    expect(copy).toContain('USD 1,251');
    expect(copy).not.toMatch(/Kopa|T 123|Paid|Payment|Outstanding/);
  }
  // The truck is held back from the supplier only while the order is a purchase for a customer.
  // The same order as plain stock shows it.
  const stockOrder = { ...order, order_type: 'stock' };
  expect(buildSingleStockOrderSections(stockOrder, { audience: 'supplier' })[0]?.rows).toContainEqual([
    'Truck',
    'T 123 ABC',
  ]);
});

it('shows the company all of it, each amount in its own currency', () => {
  const page = textOf(buildPurchaseOrderHtml(order, 'internal', null));
  // "USD 1,000" is the order's own paid amount, and "TZS 1,000" is the first payment.
  for (const text of ['Internal Copy', 'Kopa Mining', 'USD 1,000', 'TZS 1,000', 'Payment date unavailable']) {
    expect(page).toContain(text);
  }
  expect(page).toContain("O'Neil &lt;Tyres&gt; &amp; Co");
  // The order has no customer charge. The page drops such a line, but the sections keep it with a
  // dash.
  expect(page).not.toContain('Customer charge');
  const [header, , payments] = buildSingleStockOrderSections(order);
  expect(header?.rows).toContainEqual(['Customer charge', '—']);
  expect(payments?.rows[1]).toEqual(['2024-03-06', 'TZS 1,000', 'R1', '']);
  expect(stockOrderListRow(order).slice(6, 9).map(reportCellText)).toEqual(['USD 1,251', 'USD 1,000', '']);
});

it('numbers the lines that are there and rounds what they say', () => {
  // The null entry is skipped before numbering, so the third entry becomes "02". The quantity 2.5
  // prints as 3 and the price 99.5 as 100.
  expect(getPurchaseOrderLineRows(order)).toEqual([
    { no: '01', description: 'Tyre — New', qty: '3', unitPrice: '100', lineTotal: '—' },
    { no: '02', description: '—', qty: '—', unitPrice: '—', lineTotal: '1,000' },
  ]);
  expect(buildSingleStockOrderSections({})[1]?.rows[1]).toEqual(['—', 'No line items', '', '', '']);
});

it('names orders that say little', () => {
  expect(purchaseOrderPdfFileSlug({}, 'supplier')).toBe('HARBO_Purchase_Order_order_Supplier');
  // A time late in the evening must not move the date to the next day.
  expect(['2024-03-05T23:30:00Z', '0000-00-00'].map(formatPurchaseOrderLongDate)).toEqual(['5 March 2024', '—']);
  expect([{ order_type: 'spare_parts' }, {}].map(purchaseOrderTypeLabel)).toEqual(['Spare Parts', '—']);
});

it('keeps an order number from breaking out of the page styles', () => {
  const html = buildPurchaseOrderHtml({ order_number: '1"; } </style><script>' }, 'supplier', null);
  // The quote and the angle brackets become CSS escapes made of their hex code and a closing
  // space, so the number stays inside the content string.
  expect(html).toContain('content: "1\\22 ; } \\3c /style\\3e \\3c script\\3e   /  "');
  expect(html).not.toContain('<script>');
});
