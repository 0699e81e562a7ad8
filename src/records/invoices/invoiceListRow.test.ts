/*
 * Checks that an invoice row ends up with its facts under fixed field names, and that the report
 * fills in customer names.
 */
import { mergeAdminInvoiceCustomerFromReport, normalizeInvoiceListRowForExport } from './invoiceListRow';

it('gathers the facts of an invoice under one name each', () => {
  // Shaped like a UUID, because other values of invoice_person aren't looked up in the names.
  const person = '3f1b6a52-7c1d-4a7e-9a51-0d4b1a2c3d4e';
  const row = {
    id: 1,
    customer: [{ name: ' Beta Freight ' }],
    truck: { registration_number: 'T 123 ABC' },
    truck_reg_number: 'T123ABC',
    invoice_person: person,
    route: { initial_location: 'Dar es Salaam', to_location: 'Lusaka' },
    route_to: '',
  };
  // The row's own fields remain, and the blank route_to is replaced by the route's destination.
  expect(normalizeInvoiceListRowForExport(row, new Map([[person, 'Harbo Ltd']]))).toEqual({
    ...row,
    customer_name: 'Beta Freight',
    registration_number: 'T123ABC',
    truck_registration_number: 'T123ABC',
    invoice_name: 'Harbo Ltd',
    invoice_person_name: 'Harbo Ltd',
    route_from: 'Dar es Salaam',
    route_to: 'Lusaka',
  });
});

it('takes missing customer names from the report, by id before number', () => {
  const report = [
    { id: 1, invoice_number: 10, customer_name: 'Alpha' },
    { uuid: 'b', invoice_number: 20, customer_name: 'Beta' },
    { id: 3, customer_name: ' ' },
  ];
  const unknown = { id: 3, invoice_number: 30 };
  // The first invoice matches Alpha by id and Beta by number, so the id has to win. The second has
  // no id and matches by number despite the trailing space.
  const merged = mergeAdminInvoiceCustomerFromReport(
    [{ id: 1, invoice_number: 20 }, { invoice_number: '20 ' }, unknown],
    report,
  );
  expect(merged.map(({ customer_name }) => customer_name)).toEqual(['Alpha', 'Beta', undefined]);
  // The report's name for this id is blank, so the same object comes back.
  expect(merged[2]).toBe(unknown);
});
