import {
  formatInvoiceDualBalancePair,
  formatInvoiceUnpaidDual,
  readInvoiceRowFxTzsPerUsd,
  readInvoiceRowTotal,
  readInvoiceRowUnpaid,
  readInvoiceRowUnpaidNumbers,
} from './invoiceBalance';
import { computeInvoiceCreditProjection } from './invoiceCredit';
import {
  formatSelectedInvoiceSummary,
  patchExpenseFormFromInvoiceRow,
  readInvoiceHeaderLabel,
  routeInvoiceRowsToTypeaheadOptions,
} from './invoicePicker';

const usdInvoice = {
  id: 'a1b2c3d4e5',
  invoice_number: 'INV-17',
  invoice_type: 'USD',
  customer: { customer_name: 'Beta Freight' },
  unpaid_amount_usd: '1,500',
  total_amount: '7,500,000',
  total_amount_usd: '3000',
};
const tzsInvoice = { id: 'f6a7b8c9d0', unpaid_amount: '2,000,000', total_amount: 2_500_000 };

it('works out the rate and both balances of an invoice', () => {
  expect(readInvoiceRowFxTzsPerUsd(usdInvoice)).toBe(2500);
  expect(readInvoiceRowUnpaidNumbers(usdInvoice)).toEqual({ tzs: 3_750_000, usd: 1500 });
  expect(formatInvoiceUnpaidDual(usdInvoice)).toBe('baki TZS 3,750,000 · USD 1,500');
  expect(readInvoiceRowUnpaidNumbers(tzsInvoice)).toEqual({ tzs: 2_000_000, usd: 0 });
  expect(readInvoiceRowFxTzsPerUsd({ rate: 1, invoice: { fx_tzs_per_usd: '2,600' } })).toBe(2600);
  expect(readInvoiceRowUnpaidNumbers({ unpaid_amount: 5200, rate: 2600 })).toEqual({ tzs: 5200, usd: 2 });
  expect(formatInvoiceDualBalancePair({ tzs: 0, usd: 0 })).toBe('0');
});

it.each([
  [usdInvoice, '1,500', '3,000'],
  [tzsInvoice, '2,000,000', '2,500,000'],
  [{ unpaid_amount: 'in dispute', amount: ' 1 250 000.4 ' }, 'in dispute', '1,250,000'],
  [{}, '0', '0'],
])('shows what invoice %# still owes and its total', (invoice, unpaid, total) => {
  expect([readInvoiceRowUnpaid(invoice), readInvoiceRowTotal(invoice)]).toEqual([unpaid, total]);
});

const usdBalance = { tzs: 3_750_000, usd: 1500 };
it.each([
  // expense, invoice and its balance, exchange rate, expected deduction and balance
  ['tzs', 250_000, 'usd', usdBalance, 2500, [250_000, 100, 3_500_000, 1400]],
  ['usd', 100, 'usd', usdBalance, 2500, [250_000, 100, 3_500_000, 1400]],
  ['usd', 100, 'usd', usdBalance, null, [0, 100, 3_750_000, 1400]],
  ['tzs', 251_000, 'usd', usdBalance, 2500, [250_000, 100, 3_500_000, 1400]],
  ['tzs', 1001, 'usd', usdBalance, 2500, null],
  ['tzs', 1001, 'usd', usdBalance, 1, null],
  ['tzs', 300_000, 'tzs', { tzs: 200_000, usd: 0 }, null, [200_000, 0, 0, 0]],
  ['usd', 10, 'tzs', { tzs: 200_000, usd: 0 }, 2500, [25_000, 0, 175_000, 0]],
  ['usd', 10, 'tzs', { tzs: 200_000, usd: 0 }, null, null],
  ['tzs', Number.NaN, 'tzs', { tzs: 200_000, usd: 0 }, null, null],
] as const)(
  'deducts %s %d from a %s invoice',
  (expenseCurrency, expenseTotal, invoiceCurrency, invoiceUnpaid, rate, expected) => {
    const credit = computeInvoiceCreditProjection({
      expenseTotal,
      expenseCurrency,
      invoiceCurrency,
      invoiceUnpaid,
      exchangeRateTzsPerUsd: rate,
    });
    expect(credit && [credit.creditTzs, credit.creditUsd, credit.after.tzs, credit.after.usd]).toEqual(expected);
  },
);

it('offers the invoices of a route and fills the expense form from one', () => {
  expect(routeInvoiceRowsToTypeaheadOptions([usdInvoice, { invoice_number: 'no id' }, tzsInvoice])).toEqual([
    {
      id: 'a1b2c3d4e5',
      label: '#INV-17 · USD · FX 2500',
      subtitle: 'Mteja: Beta Freight · Jumla: 3,000 USD · Baki: 1,500 USD',
    },
    { id: 'f6a7b8c9d0', label: '#f6a7b8c9 · TZS', subtitle: 'Jumla: 2,500,000 TZS · Baki: 2,000,000 TZS' },
  ]);
  expect(patchExpenseFormFromInvoiceRow(usdInvoice)).toEqual({
    invoice_id: 'a1b2c3d4e5',
    invoice_pick_query: 'Invoice #INV-17 · Beta Freight · baki 1,500 USD',
    invoice_currency: 'usd',
    exchange_rate_tzs_per_usd: '2500',
  });
  expect(patchExpenseFormFromInvoiceRow({ ...tzsInvoice, rate: 2500 })).toMatchObject({
    invoice_pick_query: 'Invoice · baki 2,000,000 TZS',
    exchange_rate_tzs_per_usd: '',
  });
});

it('sums up the chosen invoice', () => {
  expect(formatSelectedInvoiceSummary(usdInvoice, ' 100 ')).toEqual([
    'Invoice #INV-17',
    'Mteja: Beta Freight',
    'Jumla ya invoice: 3,000 USD',
    'Baki (haijalipwa): 1,500 USD',
    'FX: 1 USD = 2500 TZS',
    'Utakata kwenye invoice: 100 USD',
  ]);
  expect(formatSelectedInvoiceSummary(tzsInvoice).at(-1)).toBe(
    'Utakata kwenye invoice: jumla ya gharama (kama hujaweka kiasi maalum)',
  );
  expect(formatSelectedInvoiceSummary(null)).toEqual([]);
});

it('names an invoice by number and customer, else by its id', () => {
  expect([usdInvoice, tzsInvoice].map(readInvoiceHeaderLabel)).toEqual(['#INV-17 · Beta Freight', 'f6a7b8c9']);
});
