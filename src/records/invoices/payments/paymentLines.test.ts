import { buildRegistrationInvoiceUiCards } from './invoiceCards';
import { pickFirstSecondPayments, sortTransactionsChrono, transactionPaidViaKind } from './paymentLines';

it('tells what was left after each payment, oldest first', () => {
  const [card] = buildRegistrationInvoiceUiCards([
    {
      id: 'i',
      invoice_number: 7,
      total_amount: 100,
      transactions: {
        data: [
          { id: 'c', amount_paid: 70 },
          'no payment',
          { id: 'b', amount_paid: '60', payment_date: '2026-03-05 10:12:00', payment_name: 'Advance' },
        ],
      },
    },
  ]);
  expect(card).toMatchObject({ titleLine: 'Invoice 7' });
  expect(card?.payments).toMatchObject([
    { transactionId: 'b', dateDisplay: '5 Mar 2026', paymentKind: 'Advance', remainingTzs: 'TZS 40' },
    { transactionId: 'c', dateDisplay: '—', cumulativeTzs: 'TZS 130', remainingTzs: 'TZS 0' },
  ]);
});

it('has one line without an id where only the sum of the payments is known', () => {
  const [card] = buildRegistrationInvoiceUiCards([{ id: 'i', paid_amount: 120_000, invoice_date: '2026-02-10' }]);
  expect(card?.payments).toMatchObject([
    { paymentKind: 'Recorded on invoice (no per-payment rows)', amountTzs: 'TZS 120,000', synthetic: true },
  ]);
  expect(card?.payments[0]?.transactionId).toBeUndefined();
});

it('puts payments without a day last', () => {
  const payments = [{ id: 1, payment_date: '2026-03-01' }, { id: 2 }, { id: 3, created_at: '2026-02-10T08:00:00Z' }];
  expect(sortTransactionsChrono(payments).map(({ id }) => id)).toEqual([3, 1, 2]);
});

it.each([
  [['Advance', 'Payment'], 0, 1],
  [['Payment'], 0, undefined],
  [['Balance', 'Payment'], 0, undefined],
  [['First balance', 'Other'], 0, 1],
])('finds the first and the second payment in %j', (names, first, second) => {
  const payments = names.map((payment_name) => ({ payment_name }));
  const picked = pickFirstSecondPayments(payments);
  expect([picked.first, picked.second]).toEqual([payments[first], second === undefined ? undefined : payments[second]]);
});

it.each([
  [{ account_id: 5, payment_name: 'Cash' }, 'Bank'],
  [{ account_id: 5, supplier_name: 'Nuru' }, 'Supplier'],
  [{ payment_name: 'Petty cash' }, 'Cash'],
  [{}, 'Payment'],
])('says that %j was paid through %s', (payment, kind) => {
  expect(transactionPaidViaKind(payment)).toBe(kind);
});
