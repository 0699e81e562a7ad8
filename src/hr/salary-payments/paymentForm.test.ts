import { firstPaymentForm, followTarget, type PaymentTarget } from './paymentForm';

const person = (employeeId: string, remaining: number) => ({
  employeeId,
  employeeCode: employeeId,
  employeeName: employeeId,
  due: 500,
  paid: 500 - remaining,
  remaining,
  preferredMethod: null,
});
const target = (fields: Partial<PaymentTarget> = {}): PaymentTarget => ({
  month: '2027-03',
  payrollMonth: 'March 2027',
  installment: '15th',
  installmentDueOn: '2027-03-15',
  periodStart: '2027-03-01',
  periodEnd: '2027-03-31',
  rows: [person('a', 500), person('b', 500)],
  ...fields,
});
const SECOND = { installment: 'Month end', installmentDueOn: '2027-03-31' } as const;

it('keeps a typed part while it can still be paid, and starts anew for other people', () => {
  const before = target();
  const typed = { ...firstPaymentForm(before), amounts: { a: '200', b: '450' } };
  const after = (fields: Partial<PaymentTarget>) => followTarget(typed, before, target(fields)).amounts;
  expect(followTarget(typed, before, target())).toBe(typed);
  expect(after({ rows: [person('a', 300), person('b', 300)] })).toEqual({ a: '200', b: '300' });
  expect(after({ rows: [person('a', 500)] })).toEqual({ a: '500' });
  expect(after(SECOND)).toEqual({ a: '500', b: '500' });
});

it.each([
  ['2027-03-20', 'HIST-2027-03-15', '2027-03-31', 'HIST-2027-03-30'],
  ['2027-04-03', 'CHQ 12', '2027-04-03', 'CHQ 12'],
])('moves day %s and reference %s on with the installment, unless they are the user’s own', (...texts) => {
  const [paidOn, reference, nextDay, nextReference] = texts;
  const form = { ...firstPaymentForm(target()), paidOn, reference };
  expect(followTarget(form, target(), target(SECOND))).toMatchObject({ paidOn: nextDay, reference: nextReference });
});
