import { setBuildConfig } from '../../../test/platform/buildConfig';
import { defaultSecondInstallmentDate, getDefaultPayrollMonth } from './defaultPayrollMonth';
import { payrollMonthPeriod } from './payrollMonth';

it.each([
  ['2028-02-29', 'February 2028', '2028-02-29'],
  ['2027-12-05', 'December 2027', '2027-12-31'],
  ['2027-02-29', undefined, undefined],
  ['2027-1-05', undefined, undefined],
])('finds the payroll month around %s', (day, label, monthEnd) => {
  const period = payrollMonthPeriod(day);
  expect([period?.label, period?.monthEnd]).toEqual([label, monthEnd]);
});

it('pays the second installment on the day that is set for the control month, and else on the last day', () => {
  const settings = { hrDefaultPayrollMonthStart: '2027-10-01', hrDefaultSecondInstallmentOn: '2027-11-02' };
  setBuildConfig({ settings });
  expect(['2027-10-20', '2027-11-01'].map(defaultSecondInstallmentDate)).toEqual(['2027-11-02', '2027-11-30']);
  setBuildConfig({ settings: {} });
  const { start, secondInstallmentOn } = getDefaultPayrollMonth();
  expect(secondInstallmentOn).toBe(payrollMonthPeriod(start)?.periodEnd);
});
