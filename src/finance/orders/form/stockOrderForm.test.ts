import {
  buildStockOrderBody,
  buildStockOrderDraft,
  EMPTY_STOCK_ORDER,
  getCustomerCharge,
  orderTotal,
  type StockOrderDraft,
  validateStockOrder,
  withEmptyOrderLine,
} from './stockOrderForm';

const pick = (id: string) => ({ id, label: id });
const line = { key: 0, item: pick('tyre'), qty: '2', price: '1,250' };
const ORDER: StockOrderDraft = {
  ...EMPTY_STOCK_ORDER,
  supplier: pick('s'),
  person: pick('p'),
  date: '2026-03-01',
  lines: [line],
};
const FOR_CUSTOMER = { ...ORDER, type: 'purchase_for_customer' } as const;

it('fills the form of a saved order, and gives back what nobody touched', () => {
  const draft = buildStockOrderDraft({
    order_type: 'Purchase_For_Customer',
    customer_charge: '2500.00',
    ordered_items: [{ item_id: 7, item: { type_name: 'Diesel' }, quantity: '250.50', price: '2950.00' }],
  });
  expect(draft.lines).toEqual([{ key: 0, item: { id: '7', label: 'Diesel' }, qty: '250.5', price: '2,950' }]);
  expect([orderTotal(draft), getCustomerCharge(draft), draft.type]).toEqual([
    738_975,
    '2,500',
    'purchase_for_customer',
  ]);
  expect(buildStockOrderBody(draft).ordered_items).toEqual([
    { id: '7', quantity: 250.5, price: 2950, total_price: 738_975 },
  ]);
});

it.each<[string, Partial<StockOrderDraft>, string | null]>([
  ['a whole order', {}, null],
  ['a line without an item that carries an amount', { lines: [line, { ...line, key: 1, item: pick('') }] }, 'Jumla'],
  ['a line without an item and without a price', { lines: withEmptyOrderLine([line]) }, null],
  ['an empty quantity', { lines: [{ ...line, qty: '' }] }, 'Mistari ya agizo'],
  ['a price that cannot be read', { lines: [{ ...line, price: '1.250.000' }] }, 'Mistari ya agizo'],
  ['an empty price', { lines: [{ ...line, price: '' }] }, null],
  ['a route of another trip', { type: 'direct', trip: pick('t2'), route: { ...pick('r'), tripId: 't1' } }, 'Thiari'],
  ['a customer who is missing', { type: 'purchase_for_customer' }, 'Thiari'],
])('judges %s', (_case, change, title) => {
  expect(validateStockOrder({ ...ORDER, ...change })?.title ?? null).toBe(title);
});

it('charges the customer what the order costs until another charge is typed', () => {
  const draft = { ...FOR_CUSTOMER, customer: pick('c'), currency: ' usd ' };
  expect(buildStockOrderBody(draft)).toMatchObject({ customer_charge: 2500, currency: 'USD', customer_id: 'c' });
  expect(buildStockOrderBody({ ...draft, isChargeTyped: true })).toMatchObject({ customer_charge: 0 });
});

it('sends a new customer with one address under both of its names', () => {
  const body = buildStockOrderBody({
    ...FOR_CUSTOMER,
    isNewCustomer: true,
    customerName: 'Asha',
    customerPlace: ' Moshi ',
  });
  expect(body.new_customer).toEqual({
    customer_name: 'Asha',
    phone_number: '',
    email: null,
    location: 'Moshi',
    address: 'Moshi',
  });
});
