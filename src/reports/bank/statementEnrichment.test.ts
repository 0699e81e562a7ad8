import type { JsonRecord } from '@/core/json/jsonRecord';

import { answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { computeExpectedBankCreditFromInvoicePaymentTx } from './expectedBankCredit';
import { enrichBankStatementRowsForExport } from './statementEnrichment';

const invoice = { id: 'i1', invoice_type: 'tzs', invoice_number: 'HL-1', customer_name: 'Beta' };
const payment = {
  id: 'P1',
  account_id: 'a1',
  amount_paid: 50,
  include_vat_on_bank_deposit: '1',
  invoice,
  supplier: { supplier_name: 'Pwani Fuel' },
};
const line = { category: 'invoice_payment', reference: ' p1 ', amount: 50 };

/** Answers requests for these lists, by path. All other requests fail. */
function serve(lists: Readonly<Record<string, readonly JsonRecord[]>>): void {
  answerRequests(({ url }) => {
    const list = Object.entries(lists).find(([path]) => url.endsWith(path));
    return list ? { data: { data: list[1] } } : { status: 404, data: {} };
  });
}

it('completes a payment from the lists, and shows what reached the bank', async () => {
  serve({ '/transactions': [payment], '/reports/invoices': [{ ...invoice, registration_number: 'T 1' }] });
  const charge = { category: 'bank_charge', reference: 'p1' };
  await expect(enrichBankStatementRowsForExport('t', [charge, line])).resolves.toEqual([
    charge,
    {
      ...line,
      amount: 59,
      customer_name: 'Beta',
      invoice_number: 'HL-1',
      invoice_id: 'i1',
      truck_registration_number: 'T 1',
      supplier_name: 'Pwani Fuel',
    },
  ]);
});

it('asks for the payments of an invoice when the list of payments fails', async () => {
  serve({ '/reports/invoices': [invoice], '/transactions/invoices/i1': [payment] });
  const known = { ...line, invoice_number: 'HL-1', customer_name: 'Beta', truck_reg_number: 'T 1' };
  await expect(enrichBankStatementRowsForExport('t', [known])).resolves.toEqual([{ ...known, amount: 59 }]);
});

it.each([
  ['has it already', 59, {}],
  ['is in another currency', 19.4, {}],
  ['is of a dollar invoice', 130_000, { amount_paid: 130_000, amount_paid_usd: 50, invoice: { invoice_type: 'usd' } }],
  ['came without it', 50, { include_vat_on_bank_deposit: false }],
])('adds the VAT to no deposit that %s', async (_case, amount, fields) => {
  serve({ '/transactions': [{ ...payment, ...fields }] });
  await expect(enrichBankStatementRowsForExport('t', [{ ...line, amount }])).resolves.toMatchObject([{ amount }]);
});

it('asks the server nothing where there is nothing to complete', async () => {
  serve({});
  const lines = [{ category: 'deposit' }];
  await expect(enrichBankStatementRowsForExport('t', lines)).resolves.toEqual(lines);
  await expect(enrichBankStatementRowsForExport(' ', [line])).resolves.toEqual([line]);
  expect(sentRequests).toEqual([]);
});

it.each([
  [{ ...payment, amount_paid: 25 }, 30],
  [{ ...payment, include_vat_on_bank_deposit: null }, 50],
  [{ account_id: 'a1', amount_paid: 0, amount_paid_usd: 200 }, 200],
  [{ ...payment, supplier_id: 's1' }, null],
  [{ ...payment, account_id: '' }, null],
])('expects on the bank statement of %j: %p', (transaction, credit) => {
  expect(computeExpectedBankCreditFromInvoicePaymentTx(transaction)).toBe(credit);
});
