import { businessDay } from '@/core/time/businessTime';

import { startTalk, type Talk } from '../../../../test/talk';
import { paysDue } from './dues';

beforeAll(() => jest.useFakeTimers());

function billsOf({ side }: Talk, ...names: readonly string[]) {
  const month = businessDay().slice(0, 7);
  const { bills } = side.records.hr.bills;
  return names.map((name) => bills.find((bill) => bill.name === name && bill.date.startsWith(month)));
}

test("an office's list pays the bills that are open, once, and leaves out the one that the books have as paid", async () => {
  const talk = startTalk('Accountant');
  const today = businessDay();
  const [internet, guards] = billsOf(talk, 'OFFICE INTERNET', 'YARD GUARDS');
  const rows = [`${today},Mtandao wa ofisi,${internet?.amount}`, `${today},Walinzi wa yadi,${guards?.amount}`];
  const file = new File([['Date,Details,Amount', ...rows].join('\n')], 'bills.csv');
  const { message } = await talk.handsOver([file], 'HARBO LOGISTICS operations', 'expense');
  expect(message).toMatch(/2\. .*inalipa bili ya YARD GUARDS[\s\S]*✓ Ipo kwenye vitabu tayari: .*Mtandao wa ofisi/);

  talk.faults.add({ path: '/hr/payroll/unified-payments', fault: { kind: 'lost reply' }, times: 1 });
  await talk.says('ndio');
  await talk.says('ndio');
  expect([internet, guards].map((bill) => bill?.payments.map(({ amount }) => amount))).toEqual([
    [internet?.amount],
    [guards?.amount],
  ]);
});

test("a bank's statement pays the bill that is open, and asks about the one that is paid", async () => {
  const talk = startTalk('Accountant');
  const [internet, rent] = billsOf(talk, 'OFFICE INTERNET', 'RENT OFFICE');
  const today = businessDay();
  const rows = [
    'Benki ya Pwani,06619236980',
    'Date,Details,Debit,Credit,Balance',
    `${today},Opening,,,9000000`,
    `${today},OFFICE INTERNET,${internet?.amount},,${9_000_000 - (internet?.amount ?? 0)}`,
    `${today},KODI YA OFISI,${rent?.amount},,${9_000_000 - (internet?.amount ?? 0) - (rent?.amount ?? 0)}`,
  ];
  const { message } = await talk.handsOver([new File([rows.join('\n')], 'bank.csv')], '', 'bank_statement');
  expect(message).toContain('ni malipo yale ya bili ya OFFICE INTERNET');
  await talk.says('post zote');
  await talk.says('ndio');
  expect(rent?.payments).toMatchObject([{ amount: rent?.amount }]);
});

test.each([
  ['kodi ya yadi', true],
  ['YARD RENT DEC', true],
  ['kodi ya yadi ya Novemba', false],
  ['matairi', false],
])('"%s" pays the rent of December: %s', (words, isPaid) => {
  const bill = { id: '', name: 'RENT YARD', title: '', since: '2026-12', amount: 500 };
  expect(paysDue({ accountId: '', day: '2026-12-30', amount: 500, words }, bill)).toBe(isPaid);
});
