import { screen } from '@testing-library/react-native';

import { createSide } from '../../../review-service/side';
import { answerDialog, openScreen, press, type, WithToken } from '../../../test/openScreen';
import { PayrollPaymentPanel } from './PayrollPaymentPanel';

// The payments below are of December 2026, and the review service only has the payroll of the last months.
beforeAll(() => jest.useFakeTimers({ now: Date.parse('2026-12-30T12:00:00+03:00') }));

it.each([
  ['after a review', 100_000],
  ['if the employee has nothing left to be paid', 0],
])('says why a payment was not reversed, also %s', async (_when, remaining) => {
  const live = createSide('live');
  const line = live.records.hr.periods
    .flatMap(({ lines }) => lines)
    .find(({ installments }) => installments.some(({ payments }) => payments.length > 0));
  const employee = {
    employeeId: line?.employeeId ?? '',
    employeeCode: '',
    employeeName: 'Juma',
    due: 100_000,
    paid: 100_000 - remaining,
    remaining,
    preferredMethod: 'bank',
  } as const;
  const target = {
    month: '2026-12',
    payrollMonth: 'December 2026',
    installment: '15th',
    installmentDueOn: '2026-12-15',
    periodStart: '2026-12-01',
    periodEnd: '2026-12-31',
    rows: remaining > 0 ? [employee] : [],
    chosen: [employee],
  } as const;
  const host = { query: '', onMessage() {}, async onRecorded() {} };
  const panel = (token: string) => <PayrollPaymentPanel {...target} {...host} token={token} />;
  const faults = await openScreen(<WithToken draw={panel} />, 'Accountant', live);
  if (remaining > 0) {
    await type('Payment reference', 'R7');
    await press('Review Payment');
    screen.getByText(/^Review\. Not recorded yet/);
  }

  await type(/^Reason for reversal/, 'Wrong month');
  const message = 'This month is closed.';
  faults.add({ method: 'POST', fault: { kind: 'status', status: 422, message } });
  await press('Delete / Reverse Payment');
  await answerDialog('Reverse this payment?', 'Reverse');
  screen.getByText(message);
});
