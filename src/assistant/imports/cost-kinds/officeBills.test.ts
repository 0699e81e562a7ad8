/*
 * Hands over an office's list of two bills of this month, one still open and one paid, confirms it
 * across a lost reply, and then reads the payments in the books.
 */
import { businessDay } from '@/core/time/businessTime';

import { startTalk } from '../../../../test/talk';

beforeAll(() => jest.useFakeTimers());

test("an office's list pays the bills that are open, once, and leaves out the one that the books have as paid", async () => {
  const talk = startTalk('Accountant');
  const today = businessDay();
  const { bills } = talk.side.records.hr.bills;
  const billOf = (name: string) => bills.find((bill) => bill.name === name && bill.date.startsWith(today.slice(0, 7)));
  const [internet, guards] = [billOf('OFFICE INTERNET'), billOf('YARD GUARDS')];
  // Day and amount come from the bills themselves, since a line is taken as a bill's payment only
  // in the same month and for exactly that amount.
  const rows = [`${today},Mtandao wa ofisi,${internet?.amount}`, `${today},Walinzi wa yadi,${guards?.amount}`];
  const file = new File([['Date,Details,Amount', ...rows].join('\n')], 'bills.csv');
  const { message } = await talk.handsOver([file], 'HARBO LOGISTICS operations', 'expense');
  expect(message).toMatch(/2\. .*inalipa bili ya YARD GUARDS[\s\S]*✓ Ipo kwenye vitabu tayari: .*Mtandao wa ofisi/);

  talk.faults.add({ path: '/hr/payroll/unified-payments', fault: { kind: 'lost reply' }, times: 1 });
  await talk.says('ndio');
  await talk.says('ndio');
  // One amount each: the repeated "ndio" has added no second payment.
  expect([internet, guards].map((bill) => bill?.payments.map(({ amount }) => amount))).toEqual([
    [internet?.amount],
    [guards?.amount],
  ]);
});
