/*
 * Plays an accountant who hands a bank statement to the assistant as CSV, sends "post zote" and
 * reads the Swahili reply. Names and amounts come from the records behind the talk, not from the
 * test, so the rows go on matching what is due there.
 */
import { businessDay } from '@/core/time/businessTime';
import { startTalk } from '../../../../test/talk';

beforeAll(() => jest.useFakeTimers());

test('before salaries are booked from a statement, its reader hears which the approved payroll still has as unpaid', async () => {
  const talk = startTalk('Accountant');
  const { employees, periods } = talk.side.records.hr;
  const period = periods.findLast(({ step }) => step === 'approved');
  // What a line still owes is its first installment without payments. Lines that aren't approved,
  // have a payment in every installment or belong to no known employee drop out.
  const open = (period?.lines ?? []).flatMap(({ employeeId, status, installments }) => {
    const due = installments.find(({ payments }) => payments.length === 0);
    const name = employees.find(({ id }) => id === employeeId)?.full_name;
    return status === 'approved' && due && name ? { name, amount: due.amount } : [];
  });
  const [first, second, third] = open;
  const rows = [
    'Account No: 01502204118',
    'Date,Details,Debit,Credit',
    `${period?.month}-20,SALARY ${first?.name},${first?.amount},`,
    // Whoever is owed just this needs no word for it.
    `${period?.month}-20,${third?.name},${third?.amount},`,
    // Another amount is none that is owed.
    `${period?.month}-20,SALARY ${second?.name},${(second?.amount ?? 0) + 100},`,
  ];
  await talk.handsOver([new File([rows.join('\n')], 'salaries.csv')], '', 'bank_statement');
  const { message } = await talk.says('post zote');
  // Two of the three rows count: the first and third match what is owed, and the second is 100 too
  // much.
  expect(message).toContain(`⚠️ Mistari 2 ipo kwenye mishahara ya ${period?.month}, na bado haijalipwa hapo`);
});

test('a line pays the bill that it is for, whatever it is called, and one that can be no more than a part of it is told', async () => {
  const talk = startTalk('Accountant');
  const today = businessDay();
  // Only a bill dated in today's month counts: slice(0, 7) leaves its year and month.
  const amountOf = (name: string) =>
    talk.side.records.hr.bills.bills.find((bill) => bill.name === name && today.startsWith(bill.date.slice(0, 7)))
      ?.amount ?? 0;
  // Row 3 is half of its bill, so it can't close it. Row 4 has the exact amount but another name,
  // so the bill is only suggested until the user confirms it.
  const rows = [
    'Account No: 06619236980',
    'Date,Details,Debit,Credit',
    `${today},STANDING ORDER OFFICE RENT SO00418,${amountOf('RENT OFFICE')},`,
    `${today},SAFARI TRACK SUBSCRIPTION,${amountOf('TRACKING SYSTEM')},`,
    `${today},YARD RENT,${amountOf('RENT YARD') / 2},`,
    `${today},WIMBI LTD 4471,${amountOf('OFFICE CLEANING')},`,
  ];
  await talk.handsOver([new File([rows.join('\n')], 'bank.csv')], '', 'bank_statement');
  const { message } = await talk.says('post zote');
  expect(message).toMatch(/Bili ya RENT OFFICE[\s\S]*Bili ya TRACKING SYSTEM/);
  expect(message).toMatch(/Bili ya RENT YARD.*mstari 3 hauifungi/);
  expect(message).toContain('Sema "mstari 4 ni OFFICE CLEANING"');
  expect((await talk.says('mstari 4 ni OFFICE CLEANING')).message).toMatch(/· Bili ya OFFICE CLEANING/);
});
