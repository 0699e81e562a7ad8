import { screen } from '@testing-library/react-native';

import { HrScreen } from '@/hr/shell/HrScreen';

import { createSide } from '../../../../review-service/side';
import { openScreen, press, settle } from '../../../../test/openScreen';

beforeAll(() => jest.useFakeTimers());

it('after its window was closed, a payment still reports how it ended', async () => {
  const live = createSide('live');
  const account = live.records.bankAccounts.find(({ account_name }) => account_name === 'SALARY ACCOUNT');
  if (!account) throw new Error('The review service has no salary account.');
  const balance = account.current_balance;
  const faults = await openScreen(
    <HrScreen notice={null} initialQuery="" onOpenModule={() => {}} />,
    'Accountant',
    live,
  );
  await press('Wafanyakazi');
  for (const [available, result] of [
    [0, /^This account does not have enough/],
    [balance, /^Salary payments recorded\. 1 employee\./],
  ] as const) {
    account.current_balance = balance;
    await press(/^Pay Month-end, /);
    await press('Review Payment');
    faults.add({ method: 'POST', path: '/hr/payroll/payments', fault: { kind: 'held' } });
    await press('Confirm and record salary payments');
    await press('Close');
    account.current_balance = available;
    faults.clear();
    await settle();
    screen.getByText(result);
  }
});
