import { buildInvoiceEditDraft, buildInvoiceEditRequest } from './invoiceEdit';

it.each([
  ['dollars', { invoice_type: 'usd', total_amount: 3_180_000, total_amount_usd: '1,200' }, '1,200', '3,180,000'],
  ['dollars that are missing', { invoice_type: 'usd', total_amount: 3_180_000 }, '', '3,180,000'],
  ['shillings in both columns', { total_amount: 500, total_amount_usd: 500 }, '500', ''],
  ['nothing yet', { invoice_type: 'tzs', amount: 0 }, '0', ''],
])('opens the form with %s', (_case, invoice, amount, amount_tzs) => {
  expect(buildInvoiceEditDraft({ ...invoice })).toMatchObject({ amount, amount_tzs, status: 'open' });
});

const DOLLARS = { invoice_number: ' 7 ', invoice_type: 'usd', total_amount: '3180000.50', total_amount_usd: 1200 };
const REPEATED = { invoice_number: '7', total_amount: 500, total_amount_usd: 500 };

it.each([
  ['the number', DOLLARS, { invoice_number: '8' }, { invoice_number: '8' }],
  ['the dollars', DOLLARS, { amount: '1,300' }, { total_amount_usd: 1300 }],
  ['nothing but an emptied status', DOLLARS, { status: ' ' }, {}],
  ['shillings that stand in both columns', REPEATED, { amount: '600' }, { total_amount: 600, total_amount_usd: 0 }],
])('sends %s, and nothing that was left alone', (_case, invoice, change, changes) => {
  const opened = buildInvoiceEditDraft(invoice);
  expect(buildInvoiceEditRequest(opened, { ...opened, ...change })).toEqual(changes);
});
