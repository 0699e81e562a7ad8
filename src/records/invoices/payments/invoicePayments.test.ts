import {
  buildInvoicePaymentBreakdownLines,
  invoiceListRowEligibleForBankVat18,
  invoicePaymentFxFromInvoiceRow,
  readInvoicePaymentAttachments,
  summarizeInvoicePayBankLedgerRow,
} from './invoicePayments';

it('takes the rate from what is unpaid, else from the whole invoice', () => {
  const totals = { total_amount: '2,600,000', total_amount_usd: 1000 };
  expect(invoicePaymentFxFromInvoiceRow(totals)).toEqual({ tzs: 2_600_000, usd: 1000, rate: 2600 });
  expect(invoicePaymentFxFromInvoiceRow({ ...totals, unpaid_amount: 500 })).toEqual({ tzs: 500, usd: 0, rate: null });
});

it('tells the deposit with its VAT from what the invoice gets', () => {
  const bank = { paymentType: 'bank', currencyMode: 'tzs', effectiveTzs: 1_000_000, effectiveUsd: 0 } as const;
  expect(buildInvoicePaymentBreakdownLines({ ...bank, includeVatOnBankDeposit: true })).toEqual([
    'Bank deposit (statement credit) · TZS 1,180,000 · Net applied to invoice: TZS 1,000,000',
    'Toward invoice · TZS 1,000,000 · USD 0',
  ]);
  const dollars = { ...bank, currencyMode: 'usd', effectiveUsd: 400, includeVatOnBankDeposit: true } as const;
  expect(buildInvoicePaymentBreakdownLines(dollars)[0]).toBe('Bank deposit (statement credit) · USD 400');
  expect(summarizeInvoicePayBankLedgerRow({ currency: 'US$', current_balance: '1,250,000' })).toBe(
    'USD account · Balance USD 1,250,000',
  );
});

it.each([
  [{ invoice_type: ' TZS ', unpaid_amount_usd: 5 }, true],
  [{ invoice_type: 'usd' }, false],
  [{ unpaid_amount: 500_000, unpaid_amount_usd: 200 }, false],
  [{ unpaid_amount: 500_000 }, true],
  [{}, false],
])('lets VAT into the deposit for %j: %s', (invoice, isAllowed) => {
  expect(invoiceListRowEligibleForBankVat18(invoice)).toBe(isAllowed);
});

it('lists each paper behind the payments once', () => {
  const paper = { attachment_url: ' https://files.test/1 ', payment_date: '2026-03-05', amount_paid: '5,000' };
  expect(
    readInvoicePaymentAttachments({
      transactions: { data: [paper, { attachment_url: '' }] },
      invoice: { transaction: [{ ...paper, file_name: 'again.pdf' }] },
    }),
  ).toEqual([{ url: 'https://files.test/1', label: 'Support • 2026-03-05 • TSH 5,000' }]);
});
