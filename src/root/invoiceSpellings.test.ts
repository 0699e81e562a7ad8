import { checkCustomerInvoiceStatementLines } from '@/assistant/statements/customerStatementCheck';
import { runInSlices } from '@/core/actions/runInSlices';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatInvoiceDetails } from '@/finance/invoices/list/formatInvoiceDetails';
import { buildProfessionalInvoiceModel } from '@/finance/invoices/pdf/invoicePdfModel';
import { resolveInvoiceNumberForRegistration } from '@/records/invoices/numbers/invoiceNumbers';
import { buildInvoiceListSheet } from '@/reports/invoices/invoiceListSheet';
import { endpointAwarePrimary } from '@/resource-list/labels/rowTitle';

const COMPANY = { invoice_person: { id: 'h', name: 'Harbo' } };
const TRUCK = 'T 103 DQC';
const PAYER = 'Kopa Ridge';

const sheetOf = async (invoice: JsonRecord) => JSON.stringify(await runInSlices(buildInvoiceListSheet([invoice])));

it.each([
  { registration_number: TRUCK },
  { registrationNumber: TRUCK },
  { truck_reg_number: TRUCK },
  { truckRegNumber: TRUCK },
  { truck_registration_number: TRUCK },
  { truck_number: TRUCK },
  { plate_number: TRUCK },
  { truck_no: TRUCK },
  { truck: { registration_number: TRUCK } },
  { truck: { plate_number: TRUCK } },
  { route: { truck_registration_number: TRUCK } },
  { route: { trip: { truck: { registration_number: TRUCK } } } },
])('everybody finds the truck in %j', async (spelt) => {
  const known = { invoice_number: '7', customer_name: PAYER, ...COMPANY };
  const invoice = { id: 'a', ...known, ...spelt };
  expect(formatInvoiceDetails(invoice)).toContain(`Truck: ${TRUCK}`);
  expect(endpointAwarePrimary(invoice, '/invoices', 'invoice_number')).toBe(`7 · ${TRUCK}`);
  expect(await sheetOf(invoice)).toContain(TRUCK);
  expect(buildProfessionalInvoiceModel(invoice).truckDisplay).toBe(TRUCK);
  const taken = resolveInvoiceNumberForRegistration({ invoiceNumber: '7', invoicePersonId: 'h' }, [invoice]);
  expect(taken.blockedReason).toContain(`kwenye lori ${TRUCK}`);
  // A second invoice with the same number, but for another truck.
  const books = [invoice, { id: 'b', ...known, registration_number: 'T 880 DAB' }];
  const line = { rowIndex: 0, invoiceNumber: '7', truckHint: TRUCK };
  expect(checkCustomerInvoiceStatementLines([line], books, '', PAYER).rows).toMatchObject([{ status: 'posted' }]);
});

it.each([
  { customer_name: PAYER },
  { customerName: PAYER },
  { client_name: PAYER },
  { customer: PAYER },
  { customer: { name: PAYER } },
  { customer: [{ customer_name: PAYER }] },
  { customer_name: '-', route: { customer: { customer_name: PAYER } } },
])('everybody finds the customer in %j', async (spelt) => {
  const invoice = { id: 'a', invoice_number: '7', ...COMPANY, ...spelt };
  expect(formatInvoiceDetails(invoice)).toContain(`Customer: ${PAYER}`);
  expect(await sheetOf(invoice)).toContain(PAYER);
  expect(buildProfessionalInvoiceModel(invoice).customerName).toBe(PAYER);
  const { rows } = checkCustomerInvoiceStatementLines([{ rowIndex: 0, invoiceNumber: '7' }], [invoice], '', PAYER);
  expect(rows).toMatchObject([{ status: 'posted' }]);
});

it('takes no company for a truck or a customer', () => {
  const invoice = { invoice_number: '7', registration_name: 'HARBO CARRIERS', truck_registration_name: 'HARBO' };
  const facts = formatInvoiceDetails(invoice);
  expect(facts).toEqual(expect.arrayContaining(['Truck: -', 'Customer: -', 'Invoice name: HARBO CARRIERS']));
});
