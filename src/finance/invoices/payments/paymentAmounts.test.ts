/*
 * Checks the amount rules of the payment window without a form or server. The tests follow an
 * amount from the invoice row through the opening texts and the linked typing to the numbers that
 * are sent. A context built by `buildInvoicePaymentContext` carries the opening amounts and rate
 * between those steps.
 */
import {
  buildInvoicePaymentContext,
  formatInitialAmounts,
  invoiceRateMessage,
  needsFullInvoice,
  parseAmountsToPay,
  payableAmounts,
  updateDualAmountText,
} from './paymentAmounts';

const DOLLARS = { invoice_type: 'usd', unpaid_amount: 2_650_000, unpaid_amount_usd: 1000 };

// Only the last row leaves out `paid_amount`. Its zero balance therefore can't be told from a
// settled one, so nothing is offered and the whole invoice is needed.
it.each([
  ['its balance', { unpaid_amount: '300,000', total_amount: 500_000, paid_amount: 200_000 }, 300_000, false],
  ['all of it while nothing was paid', { unpaid_amount: 0, total_amount: 500_000, paid_amount: 0 }, 500_000, false],
  ['nothing once it is settled', { status: 'settled', unpaid_amount: 0, total_amount: 5, paid_amount: 5 }, 0, false],
  ['nothing before it is known what was paid', { unpaid_amount: 0, total_amount: 500_000 }, 0, true],
])('offers %s', (_case, invoice, tzs, needsWhole) => {
  expect(payableAmounts(invoice)).toEqual({ tzs, usd: 0 });
  expect(needsFullInvoice(invoice)).toBe(needsWhole);
});

it('opens with the balance and the rate of the invoice', () => {
  const basis = buildInvoicePaymentContext(DOLLARS, payableAmounts(DOLLARS));
  expect(formatInitialAmounts(basis)).toEqual({ amount_paid: '2,650,000', amount_paid_usd: '1,000' });
  expect(invoiceRateMessage(basis)).toBe('Rate from invoice: 1 USD = 2,650 TZS (invoice TZS 2,650,000 ÷ USD 1,000).');
});

// With a rate, 400 × 2,650 gives 1,060,000, and 1,000,000 ÷ 2,650 = 377.36 is shown as 377. An
// empty text empties the other field too, whereas a null rate leaves the other text alone.
it.each([
  ['usd', '400', 2650, { tzs: '1,060,000', usd: '400' }],
  ['tzs', '1,000,000', 2650, { tzs: '1,000,000', usd: '377' }],
  ['tzs', '', 2650, { tzs: '', usd: '' }],
  ['tzs', '1,000,000', null, { tzs: '1,000,000', usd: '1,000' }],
] as const)('keeps what is typed in %s, "%s", and has the other amount follow at %s', (currency, text, rate, texts) => {
  expect(updateDualAmountText({ tzs: '2,650,000', usd: '1,000' }, currency, text, rate)).toEqual(texts);
});

// A quarter of the TZS, 125,000 of 500,000, takes a quarter of the USD. Paying 600,000 would give
// 600,000 USD, but a new payment is capped at the opening 500,000.
it('takes the hidden dollars down by the same share', () => {
  const opened = { tzs: 500_000, usd: 500_000 };
  const basis = buildInvoicePaymentContext({ invoice_type: 'tzs' }, opened);
  const pay = (amount_paid: string) => parseAmountsToPay({ amount_paid, amount_paid_usd: '' }, basis).usd;
  expect([pay('125,000'), pay('500,000'), pay('600,000')]).toEqual([125_000, 500_000, 500_000]);
});

it('corrects only what was touched', () => {
  // This payment was saved at another rate than the invoice has now.
  const basis = buildInvoicePaymentContext(DOLLARS, { tzs: 1_000_000, usd: 400 }, true);
  // These texts equal the opening ones, so the booked numbers come back unparsed. The booked 400
  // USD stay, although 1,000,000 TZS at 2,650 would make 377.
  const typed = formatInitialAmounts(basis);
  expect(parseAmountsToPay(typed, basis)).toEqual({ tzs: 1_000_000, usd: 400 });
});
