/*
 * Hands a bank statement with two salary rows to the assistant and books them all. Names and
 * amounts come from the last approved payroll period in the test records, so the rows follow that
 * data.
 */
import { startTalk } from '../../../../test/talk';

beforeAll(() => jest.useFakeTimers());

test('before salaries are booked from a statement, its reader hears which the approved payroll still has as unpaid', async () => {
  const talk = startTalk('Accountant');
  const { employees, periods } = talk.side.records.hr;
  const period = periods.findLast(({ step }) => step === 'approved');
  const open = (period?.lines ?? []).flatMap(({ employeeId, status, installments }) => {
    // An installment with no payments still owes its whole amount, which the statement row can
    // then match exactly.
    const due = installments.find(({ payments }) => payments.length === 0);
    const name = employees.find(({ id }) => id === employeeId)?.full_name;
    return status === 'approved' && due && name ? { name, amount: due.amount } : [];
  });
  const [first, second] = open;
  const rows = [
    'Account No: 01502204118',
    'Date,Details,Debit,Credit',
    `${period?.month}-20,SALARY ${first?.name},${first?.amount},`,
    // Another amount is none that is owed.
    `${period?.month}-20,SALARY ${second?.name},${(second?.amount ?? 0) + 100},`,
  ];
  await talk.handsOver([new File([rows.join('\n')], 'salaries.csv')], '', 'bank_statement');
  const { message } = await talk.says('post zote');
  // One line, not two: the second row is 100 above what is owed.
  expect(message).toContain(`⚠️ Mistari 1 ipo kwenye mishahara ya ${period?.month}, na bado haijalipwa hapo`);
});
