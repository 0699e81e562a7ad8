import { nextPaymentLine, payslipInstallmentLine, readMyHrWorkspace } from './myHr';

const inEnglish = (_sw: string, en: string) => en;

it('reads of an installment what the server leaves out, each page in its own way', () => {
  const payments = [
    { label: '15th', amount: 300_000, status: 'paid' },
    { label: 'Month end', amount: 200_000, status: 'partially_paid' },
  ];
  const payslip = readMyHrWorkspace({ payslip: { payments } }).payslip;
  if (!payslip) throw new Error('The payslip was not read.');
  const lines = (missing: 'follow' | 'are 0') =>
    payslip.payments.map(
      (payment) =>
        payslipInstallmentLine(payment, missing, inEnglish).match(/paid TZS [\d,]+ · remaining TZS [\d,]+/)?.[0],
    );
  expect([lines('follow'), lines('are 0')]).toEqual([
    ['paid TZS 300,000 · remaining TZS 0', 'paid TZS 0 · remaining TZS 200,000'],
    ['paid TZS 0 · remaining TZS 0', 'paid TZS 0 · remaining TZS 0'],
  ]);
  expect(nextPaymentLine(payslip, inEnglish)).toBe('Next payment: Month end · partially paid');
  expect(nextPaymentLine(payslip, (sw) => sw)).toBe('Malipo yajayo: Mwisho wa mwezi · Imelipwa sehemu');
});
