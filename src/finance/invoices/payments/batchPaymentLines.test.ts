import {
  buildFullPaymentLines,
  buildInvoiceBatchPayRow,
  calculateLinePayment,
  divideTypedTotal,
  invoiceBatchBankDepositNote,
  validateBatchPaymentLines,
} from './batchPaymentLines';
import { splitIntegerTotalAcrossCaps } from './splitTotalAmongInvoices';

it.each([
  [7, [5, 5], [4, 3]],
  [500, [1000, 0, 500], [333, 0, 167]],
  [2, [3, 3, 3], [1, 1, 0]],
  [9, [3, 3], [3, 3]],
  [0, [5], [0]],
])('splits %i over %j', (total, caps, amounts) => {
  expect(splitIntegerTotalAcrossCaps(total, caps)).toEqual(amounts);
});

const SHILLINGS = buildInvoiceBatchPayRow({
  id: 1,
  invoice_type: 'tzs',
  unpaid_amount: 100_000,
  unpaid_amount_usd: 100_000,
});
const DOLLARS = [100, 200].map((usd) =>
  buildInvoiceBatchPayRow({ id: usd, invoice_type: 'usd', unpaid_amount: usd * 2650, unpaid_amount_usd: usd }),
);

it('divides dollars, each invoice at its own rate, and refuses more than is owed', () => {
  expect(divideTypedTotal(DOLLARS, { tzs: '397,500', usd: '150' }, 'usd')).toEqual({
    lines: { 100: { tzs: '132,500', usd: '50' }, 200: { tzs: '265,000', usd: '100' } },
  });
  // The total was typed in TZS, so the USD amounts are rounded.
  expect(divideTypedTotal(DOLLARS, { tzs: '100,000', usd: '38' }, 'tzs')).toEqual({
    lines: { 100: { tzs: '33,333', usd: '13' }, 200: { tzs: '66,667', usd: '25' } },
  });
  // USD 300 are worth TZS 795,000. The remaining TZS 100,000 go to the invoice in TZS.
  expect(divideTypedTotal([SHILLINGS, ...DOLLARS], { tzs: '895,000', usd: '300' }, 'usd')).toEqual({
    lines: {
      1: { tzs: '100,000', usd: '0' },
      100: { tzs: '265,000', usd: '100' },
      200: { tzs: '530,000', usd: '200' },
    },
  });
  expect(divideTypedTotal(DOLLARS, { tzs: '', usd: '301' }, 'usd').refusal).toEqual([
    'Total too high',
    'Cannot exceed combined unpaid (TZS 795,000 · USD 300).',
  ]);
  expect(divideTypedTotal([SHILLINGS], { tzs: '', usd: '' }, 'usd').refusal?.[0]).toBe('Enter a total');
});

it('sends an emptied field as 0, and what only repeats the shillings along with them', () => {
  expect(SHILLINGS).toMatchObject({ tzs: 100_000, usd: 0 });
  expect(calculateLinePayment({ 1: { tzs: '25,000', usd: '0' } }, SHILLINGS)).toEqual({ tzs: 25_000, usd: 25_000 });
  expect(calculateLinePayment({ 1: { tzs: '', usd: '' } }, SHILLINGS)).toEqual({ tzs: 0, usd: 0 });
  expect(validateBatchPaymentLines([SHILLINGS], { 1: { tzs: '100,001', usd: '0' } })).toMatch(
    /^Invoice 1: TZS\/USD cannot exceed/,
  );
});

it('adds the VAT of shilling invoices to the deposit', () => {
  const rows = [SHILLINGS, ...DOLLARS.slice(0, 1)];
  expect(invoiceBatchBankDepositNote(rows, buildFullPaymentLines(rows), true)).toEqual([
    'Bank deposit (statement credit) · TZS 383,000 · Net applied to TZS invoices: TZS 100,000 · USD on invoices: 100',
    'Toward invoices · TZS 365,000 · USD 100',
  ]);
});
