import { mergeTransfers } from './mergeTransfers';
import { readStatsCounts, readTransferActivityCount } from './operationalCounts';
import { buildStatCards, dashboardFormatStatValue } from './statCards';

it('takes a figure for money by its name', () => {
  const texts = [
    ['unpaid_invoices_count', 12],
    ['bank_balance_usd', 1500],
    ['bank_balance', '1500.25'],
    ['note', 'abc'],
    ['ready', true],
  ] as const;
  expect(texts.map(([key, value]) => dashboardFormatStatValue(key, value))).toEqual([
    '12',
    'USD 1,500',
    'TZS 1,500.25',
    'abc',
    'true',
  ]);
});

it('makes cards of one record only, and of no more than 32 of its figures', () => {
  const many = Object.fromEntries(Array.from({ length: 40 }, (_, place) => [`f${place}`, place]));
  const answers = [[{ a: 1 }, { a: 2 }], [{ a: 1 }], { data: [{ a: 1 }] }, { list: [], ...many }];
  expect(answers.map((answer) => buildStatCards(answer).length)).toEqual([0, 1, 1, 32]);
});

it('reads the figures of the company as a list of one and as a record', () => {
  const record = { total_invoices: '7.9', transfer_activity_count: 4 };
  for (const answer of [[record], { data: [record] }, record]) {
    expect([readStatsCounts(answer).totalInvoices, readTransferActivityCount(answer)]).toEqual([7, 4]);
  }
  expect(readTransferActivityCount([])).toBeNull();
});

it('has each transfer once, with its maker where any list names one', () => {
  const transfer = { id: 1, created_at: '2026-03-01', amount: 50 };
  const before = [{ id: 9, __source: 'cash-deposit' }];
  const lists = {
    'cash-transfer': [transfer, { id: 2 }],
    'supplier-topups': [{ ...transfer, user: { name: 'Neema' } }],
  };
  expect(mergeTransfers(before, lists)).toEqual([
    { ...transfer, user: { name: 'Neema' }, __source: 'supplier-topups' },
    { id: 2, __source: 'cash-transfer' },
    { id: 9, __source: 'cash-deposit' },
  ]);
});
