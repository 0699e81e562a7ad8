import type { JsonRecord } from '@/core/json/jsonRecord';

import {
  bankStatementRowMutateDeletePath,
  bankStatementRowMutateUpdatePath,
  resolveBankStatementRowMutate,
} from './statementActions';
import { formatBankStatementCategoryLabel } from './statementCategory';
import { readAccountStatementLines } from './statementLines';
import { mergeReferenceDisplayIntoBankRow } from './statementReference';

const UUID = '0d9e1c52-7f4b-4c8e-9b1a-2f3c4d5e6f70';

/** The balance after each line, followed by "credit" or "debit". */
function balances(...lines: readonly JsonRecord[]) {
  return readAccountStatementLines(lines).map(({ balance, isCredit }) => `${balance} ${isCredit ? 'credit' : 'debit'}`);
}

it('runs the balance over the lines that moved it, oldest first', () => {
  expect(
    balances(
      { date: '2026-10-04', type: 'debit', amount: '1,000.10' },
      { date: '2026-10-01', transaction_type: 'CREDIT', amount: 5000.3 },
      { created_at: '2026-10-02T08:00:00Z', type: 'credit', amount: 700, status: 'Pending' },
      { date: '2026-10-03', amount: -0.1, posted: true },
      { date: '2026-10-05', type: 'credit', amount: 10, running_balance: '9,000' },
      { date: '2026-10-06', type: 'credit', amount: 10, running_balance: '', affects_balance: false },
      { date: '2026-10-07', type: 'credit', amount: 'ten', running_balance: null },
    ),
  ).toEqual([
    '5000.3 credit',
    'null credit',
    '5000.2 debit',
    '4000.1 debit',
    '9000 credit',
    'null credit',
    '9000 credit',
  ]);
});

it('keeps the order in which the lines of one day were booked, also when they come in groups', () => {
  const line = (hour: string, type: string, balance: number) => ({
    date: '2026-10-01',
    created_at: `2026-10-01T${hour}:00:00Z`,
    type,
    running_balance: balance,
  });
  expect(balances(line('08', 'credit', 100), line('15', 'credit', 150), line('11', 'debit', 50))).toEqual([
    '100 credit',
    '50 debit',
    '150 credit',
  ]);
});

it.each([
  [{ category: 'transfer_out', amount: 500 }, false],
  [{ category: 'Withdraw', amount: 500, type: 'withdraw' }, false],
  [{ category: 'deposit', amount: 500 }, true],
  [{ category: 'deposit', amount: -500 }, false],
  [{ transaction_type: 'credit ', type: 'debit', amount: 500 }, false],
  [{ category: 'order_payment', direction: 'debit', amount: 500 }, false],
  [{}, false],
])('tells whether money came in by %j: %p', (line, isCredit) => {
  expect(readAccountStatementLines([line])[0]?.isCredit).toBe(isCredit);
});

it('reads what the reference tells about a payment', () => {
  const line = { reference_display: 'Invoice INV-7 · Customer: Beta Ltd', customerName: 'Beta Limited' };
  expect(mergeReferenceDisplayIntoBankRow(line)).toEqual({
    ...line,
    invoice_number: 'INV-7',
    truck_registration_number: '',
    customer_name: 'Beta Limited',
  });
  const plain = { reference_display: 'Truck owners' };
  expect(mergeReferenceDisplayIntoBankRow(plain)).toBe(plain);
});

it.each([
  [{ reference_display: 'Beta', invoice_number: 'A-1' }, 'Beta'],
  [
    { reference_display: UUID, reference: UUID, invoice: { invoiceNumber: 'A-1' }, truck: { truck_no: 'T 1' } },
    'Invoice A-1 · Truck T 1',
  ],
  [{ reference: UUID, customer: [{ company: 'Beta' }] }, 'Customer: Beta'],
  [{ reference: UUID }, ''],
  [{ reference: ' CHQ 12 ' }, 'CHQ 12'],
])('refers to the invoice payment %j as "%s"', (line, reference) => {
  expect(readAccountStatementLines([{ ...line, category: 'invoice_payment' }])[0]?.reference).toBe(reference);
});

it.each([
  [{ category: 'deposit', id: 7 }, '/cash-deposit/7', '/cash-deposit/7'],
  [{ category: 'Withdraw', reference: ' a/b ', id: 7 }, '/cash-withdraw/a%2Fb', '/cash-withdraw/a%2Fb'],
  [{ category: 'invoice_payment', reference: 'p1' }, '/transactions/p1', '/transactions/update/transaction/p1'],
  [{ category: 'Transfer In', reference: '../x' }, '/cash-transfer/..%2Fx', null],
  [{ category: 'supplier_topup', reference: 's1' }, '/supplier-topups/s1', null],
])('finds the record behind %j', (line, deletePath, updatePath) => {
  const mutate = resolveBankStatementRowMutate(line);
  expect(mutate && bankStatementRowMutateDeletePath(mutate)).toBe(deletePath);
  expect(mutate && bankStatementRowMutateUpdatePath(mutate)).toBe(updatePath);
});

it('offers no change where the record behind a line is unknown', () => {
  expect(resolveBankStatementRowMutate({ category: 'invoice_payment', id: 7 })).toBeNull();
  expect(resolveBankStatementRowMutate({ category: 'bank_charge', reference: 'c1' })).toBeNull();
});

it('names every category', () => {
  expect(['Bank Charge', 'loan_repayment', 'LOAN', null].map(formatBankStatementCategoryLabel)).toEqual([
    'Bank charge',
    'Loan Repayment',
    'LOAN',
    'Transaction',
  ]);
});
