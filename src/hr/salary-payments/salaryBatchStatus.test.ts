import { readPayrollMonthSummary } from '@/hr/shell/payrollMonthSummary';

import { determineSalaryBatchStatus } from './salaryBatchStatus';

const SENT = {
  installment: '15th',
  amounts: [
    { employee_id: 'a', amount: 50, expected_remaining: 100 },
    { employee_id: 'b', amount: 80, expected_remaining: 80 },
  ],
};

const summary = (a: number, b: number) =>
  readPayrollMonthSummary({
    installments: [
      { label: 'Monthly', employees: [{ employeeId: 'a', remaining: 0 }] },
      {
        label: '15th',
        employees: [
          { employeeId: 'a', employeeName: 'Asha', remaining: a },
          { employeeId: 'b', employeeName: 'Baraka', remaining: b },
        ],
      },
    ],
  });
const paid = (employeeName: string, amount: number) => ({ employeeName, amount, fundingSourceName: 'Bank' });

it.each([
  ['everybody is there, and owed less', [50, 0], [paid('Baraka', 80), paid('ASHA ', 50), paid('Chacha', 9)], 'stored'],
  ['a payment without a name may be anybody’s', [50, 0], [paid('', 80), paid('Asha', 50)], 'stored'],
  ['only an equal half of another day is there', [100, 80], [paid('Asha', 50), paid('Baraka', 80)], 'untouched'],
  ['one payment stands for one person', [50, 0], [paid('', 50)], 'changed'],
  ['the amount is another one', [40, 0], [paid('Asha', 60), paid('Baraka', 80)], 'changed'],
  ['somebody is still owed all', [100, 0], [paid('Asha', 50), paid('Baraka', 80)], 'changed'],
] as const)('tells what became of a lost batch: %s', (_, [a, b], stored, status) => {
  expect(determineSalaryBatchStatus(SENT, stored, summary(a, b)).status).toBe(status);
});
