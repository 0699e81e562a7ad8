/*
 * Checks which order and supplier name a confirmation of issued litres carries, and what a fuel
 * order document shows when values are missing. Both tests share one request, read through
 * `readDieselRequest` so that its numbers and gaps take the same way as a server reply.
 */
import { buildDieselIssueBody, readDieselRequest } from './dieselRequest';
import { dieselFuelOrderSharePayload } from './fuelOrderDocument';

const request = readDieselRequest({
  truckPlate: 'T 1',
  routeLabel: 'Dar - Ndola',
  orders: [
    { id: 1, supplierName: 'Depot', stockOrderId: 'A', litres: 1500, unitPrice: 3120, total: 4680000 },
    { id: 2, supplierName: 'Border Fuel', stockOrderId: 'B' },
  ],
});

// Columns: the case, the typed supplier, the name expected in the body, and the expected stock
// order.
it.each([
  ['the first order', '', 'Depot', 'A'],
  ['that of the typed supplier', ' border fuel', 'border fuel', 'B'],
  ['the first one for a supplier without an order', 'Other', 'Other', 'A'],
])('issues litres at the price of %s', (_case, supplier, name, stockOrder) => {
  // A fixed date keeps the result independent of the day on which the test runs.
  const form = { issued: '60', supplier, issuedOn: '2026-03-02', receipt: '' };
  expect(buildDieselIssueBody(form, request.orders)).toMatchObject({
    litres: 60,
    supplier_name: name,
    stock_order_id: stockOrder,
    issued_on: '2026-03-02',
    receipt_name: null,
  });
});

it('writes a fuel order that lacks its number and place', () => {
  const [order] = request.orders;
  if (!order) throw new Error('There is no order.');
  // The request has an `id` field too, and it is empty here. Spread last, it would replace the
  // order's id and the file would be called 'fuel-order-draft', so the id is set again.
  const { title, fileBase, sections } = dieselFuelOrderSharePayload({ ...order, ...request, id: order.id });
  expect([title, fileBase]).toEqual(['Fuel order / Oda ya mafuta · T 1', 'fuel-order-1']);
  expect(sections[0]?.rows).toEqual(
    expect.arrayContaining([
      ['Route / fuelling location', 'Dar - Ndola'],
      ['Unit price', 'TZS 3120'],
      ['Total', 'TZS 4680000'],
      ['Driver', '—'],
    ]),
  );
});
