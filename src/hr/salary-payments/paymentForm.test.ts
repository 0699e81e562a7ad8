import { firstPaymentForm, followTarget, type PaymentTarget } from './paymentForm';

const target = (fields: Partial<PaymentTarget> = {}): PaymentTarget => ({
  month: '2027-03',
  payrollMonth: 'March 2027',
  installment: '15th',
  installmentDueOn: '2027-03-15',
  periodStart: '2027-03-01',
  periodEnd: '2027-03-31',
  rows: [],
  chosen: [],
  ...fields,
});
const SECOND = { installment: 'Month end', installmentDueOn: '2027-03-31' } as const;

it.each([
  ['2027-03-20', 'HIST-2027-03-15', '2027-03-31', 'HIST-2027-03-30'],
  ['2027-04-03', 'CHQ 12', '2027-04-03', 'CHQ 12'],
])('moves day %s and reference %s on with the installment, unless they are the user’s own', (...texts) => {
  const [paidOn, reference, nextDay, nextReference] = texts;
  const form = { ...firstPaymentForm(target()), paidOn, reference };
  expect(followTarget(form, target(), target(SECOND))).toMatchObject({ paidOn: nextDay, reference: nextReference });
});
