import { invoiceEditDraft, invoiceEditRequest } from './invoiceEdit';

it.each([
  ['dollars', { invoice_type: 'usd', total_amount: 3_180_000, total_amount_usd: '1,200' }, '1,200', '3,180,000'],
  ['dollars that are missing', { invoice_type: 'usd', total_amount: 3_180_000 }, '', '3,180,000'],
  ['shillings in both columns', { total_amount: 500, total_amount_usd: 500 }, '500', ''],
  ['nothing yet', { invoice_type: 'tzs', amount: 0 }, '0', ''],
])('opens the form with %s', (_case, invoice, amount, amount_tzs) => {
  expect(invoiceEditDraft({ ...invoice })).toMatchObject({ amount, amount_tzs, status: 'open' });
});

it('sends the amounts in their columns and leaves out what is blank', () => {
  const draft = invoiceEditDraft({
    invoice_number: ' 7 ',
    total_amount: 3_180_000,
    total_amount_usd: 1200,
    status: ' ',
  });
  expect(invoiceEditRequest(draft)).toEqual({
    invoice_number: '7',
    invoice_type: 'usd',
    total_amount: 3_180_000,
    total_amount_usd: 1200,
  });
});
