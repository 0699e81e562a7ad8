import { missingGoReturnInvoiceDisplayRows } from '@/records/invoices/route-invoices/missingInvoiceRows';

import { missingInvoiceSheetRows } from './missingInvoiceExport';

it('has a column for every field of every route, also of the records in it', () => {
  const routes = [
    { id: 1, customer: { id: 7, customer_name: 'Beta' }, stops: ['A', 'B'], trip: {} },
    { id: 2, note: null, is_full: true },
  ];
  const [header = [], ...rows] = missingInvoiceSheetRows(missingGoReturnInvoiceDisplayRows(routes));
  const cells = rows.map((row) => Object.fromEntries(header.map((name, column) => [name, row[column]])));
  expect(cells).toMatchObject([
    { 'customer.id': '7', 'customer.customer_name': 'Beta', stops: '["A","B"]', trip: '', is_full: '' },
    { 'customer.id': '', note: '', is_full: 'true', route_id_export: '2' },
  ]);
});
