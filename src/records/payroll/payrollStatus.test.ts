import { payrollApprovalStep } from './payrollStatus';

it.each([
  ['calculated', 0, undefined],
  ['calculated', undefined, 'reviewed'],
  [' reviewed ', 12, 'approved'],
  ['approved', 12, undefined],
  ['', 12, undefined],
] as const)('leads a payroll that is "%s" with %s lines on to %s', (status, lines, next) => {
  expect(payrollApprovalStep(status, lines)?.next).toBe(next);
});
