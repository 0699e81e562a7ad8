/*
 * Checks how facts are read from differently shaped invoices, when an unpaid invoice becomes
 * overdue, and how stored amounts and supplier balances are put into words. The cases are plain
 * objects, and the one check that depends on the time passes it in, so the results don't change
 * with the day of the run.
 */
import { formatInvoiceStoredMoneyLine, summarizeInvoicePaySupplierBalanceRow } from './invoiceMoney';
import {
  invoiceListRowNeedsDetailEnrichment,
  invoiceSyntheticCustomerKeyFromDisplayName,
  readInvoiceCustomerName,
  readInvoiceRouteFromTo,
} from './invoiceParties';
import { invoiceUnpaidOverdueDays, isUnpaidInvoiceRow } from './invoiceStatus';

// A numeric name is read as text, a blank name gives way to the next field, and a bare string
// inside the customer list isn't taken as a name.
it.each([
  [{ customer: [{ name: 42 }] }, '42'],
  [{ customer: [], route: { customer: { name: ' ' }, customer_name: 'Beta Freight' } }, 'Beta Freight'],
  [{ customer: ['Beta Freight'] }, ''],
])('reads the customer of %j', (invoice, name) => {
  expect(readInvoiceCustomerName(invoice)).toBe(name);
});

it('says what an invoice in the list lacks', () => {
  const route = { from_location: 'Dar es Salaam' };
  // Customer, company, truck and one end of the route are enough; the missing destination shows as
  // a dash and doesn't call for the full invoice.
  const invoice = { customer_name: 'Beta', invoice_name: 'Qim', truck_reg_number: 'T 1', route };
  expect(readInvoiceRouteFromTo(invoice)).toBe('Dar es Salaam → —');
  expect(invoiceListRowNeedsDetailEnrichment(invoice)).toBe(false);
  expect(invoiceListRowNeedsDetailEnrichment({ ...invoice, invoice_name: '' })).toBe(true);
  expect(invoiceSyntheticCustomerKeyFromDisplayName('  ACME   Ltd')).toBe('custname:acme ltd');
});

it('counts an unpaid invoice as overdue from day 31 on', () => {
  // From 1 March to this day is 30 days, which is not yet overdue; from 28 February it is 31.
  // "Paid " shows that case and trailing spaces in the status don't matter.
  const now = Date.parse('2026-03-31T08:00Z');
  const daysOf = (invoice: object) => invoiceUnpaidOverdueDays({ ...invoice }, now);
  expect(daysOf({ invoice_date: '2026-03-01' })).toBeNull();
  expect(daysOf({ invoice_date: '2026-02-28' })).toBe(31);
  expect(daysOf({ invoice_date: '2026-02-28', status: 'Paid ' })).toBeNull();
  expect(daysOf({})).toBeNull();
  expect(isUnpaidInvoiceRow({ status: 'partial' })).toBe(true);
});

// The invoice type decides first, so only the first case is in dollars. The others cover a dollar
// column that repeats the shillings, is empty, or differs.
it.each([
  [{ invoice_type: 'USD' }, '2,600,000', 1000, /^Original currency USD 1,000\. TZS equivalent TZS 2,600,000\./],
  [{}, 500_000, 500_000, /stores the same number/],
  [{}, 500_000, null, /No USD amount/],
  [{}, 500_000, 200, /not added together/],
])('keeps the two currencies of %j apart', (invoice, tzs, usd, line) => {
  expect(formatInvoiceStoredMoneyLine(invoice, tzs, usd)).toMatch(line);
});

it('leaves an unknown balance of a supplier out', () => {
  expect(summarizeInvoicePaySupplierBalanceRow({ available_balance: '12,000' })).toBe(
    'Balances in TZS · Available 12,000',
  );
  expect(summarizeInvoicePaySupplierBalanceRow({})).toBe('Balances in TZS');
});
