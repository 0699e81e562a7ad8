import { readUnifiedPaymentResult } from '@/records/payroll/billPayment';

import { isSalaryBatchSaved, readSalaryBatchAnswer, salaryAmountMismatchWarning } from './salaryBatch';

it('names whom the review would pay all that is left in place of a typed 0', () => {
  const item = (employeeId: string, recording: number) => ({
    employeeId,
    employeeName: employeeId,
    outcome: 'ready',
    recording,
  });
  const batch = { amounts: [{ employee_id: 'Asha', amount: 50 }] };
  expect(salaryAmountMismatchWarning(readSalaryBatchAnswer({ items: [item('Asha', 50)] }), batch)).toBe('');
  const answer = readSalaryBatchAnswer({ items: [item('Asha', 50), item('Baraka', 300)] });
  expect(salaryAmountMismatchWarning(answer, batch)).toContain('for Baraka.');
});

it.each([
  [{}, true],
  [{ blocked: 0, wrote: 1 }, true],
  [{ blocked: 1 }, false],
  [{ blocked: 'true' }, false],
  [{ wrote: 0 }, false],
  [{ wrote: 'false' }, false],
])('knows whether %j recorded a payment', (answer, written) => {
  expect([isSalaryBatchSaved(readSalaryBatchAnswer(answer)), readUnifiedPaymentResult(answer).isWritten]).toEqual([
    written,
    written,
  ]);
});
