import { chooseHistoricalLinks, proposedPaymentDay, readSalaryLedgerEntries } from './historicalLinks';

const DAY = '2027-03-15';
const expense = (id: string, amountPaid: number, label = 'Tyres', alreadyAllocated = 0, paidOn = `${DAY}T09:00`) => ({
  id,
  amountPaid,
  label,
  alreadyAllocated,
  paidOn,
});
const withdrawal = (id: string, amount: number) => ({ id, amount, notes: 'Salaries of March', paidOn: DAY });

it.each([
  ['the one of the same amount', [expense('1', 500), expense('2', 900, 'Payroll')], [], '1'],
  ['a larger one only when it speaks of salaries', [expense('1', 700), expense('2', 900, 'HIST-2027')], [], '2'],
  ['none for the installments of a truck', [expense('1', 900, 'Truck installments')], [], ''],
  ['a withdrawal when two expenses fit', [expense('1', 500), expense('2', 500)], [withdrawal('3', 500)], '3'],
  ['none that is used up', [expense('1', 500, 'Payroll', 500)], [], ''],
  ['none of another day', [expense('1', 500, 'Payroll', 0, '2027-03-14')], [], ''],
])('finds the books entry that holds the salaries already: %s', (_, expensePayments, withdraws, id) => {
  const links = chooseHistoricalLinks(500, DAY, readSalaryLedgerEntries({ expensePayments, withdraws }));
  expect(links.salaryExpenseId || links.salaryWithdrawId).toBe(id);
  expect(links.copy.startsWith(id ? 'Existing' : 'Books debit TZS 500')).toBe(true);
});

it.each([
  ['2027-02', 'Month end', '', '2027-02-28'],
  ['2027-03', 'Month end', '', '2027-03-30'],
  ['2027-03', 'Month end', '2027-04-02', '2027-04-02'],
  ['2027-03', 'Monthly', '', '2027-03-01'],
  ['March', '15th', '', ''],
] as const)('proposes a payment day for %s, %s', (month, installment, dueOn, day) => {
  expect(proposedPaymentDay(month, installment, dueOn)).toBe(day);
});
