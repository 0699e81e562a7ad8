import { act, render, screen } from '@testing-library/react-native';

import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { answerAddresses } from '../../../../test/platform/httpTransport';
import { GroupAmountDetail } from './GroupAmountDetail';

beforeAll(() => jest.useFakeTimers());

it('shares out what the salaries, their components and the costs come to', async () => {
  setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } });
  answerAddresses({
    '/hr/payroll-shared-costs': { data: { data: { costs: [{ id: 'c1', name: 'Rent', amount: 30_000 }] } } },
  });
  const source = (kind: string, amount: number) => ({ kind, name: kind, code: '', amount });
  const sources = [source('employee', 400_000), source('component', 50_000)];
  const counts = { employees: 1, components: 1, costs: 1, trucks: 0, allocated: 450_000 };
  const group = { id: '', name: 'Yard', test: false, method: 'equal', sources, ...counts };
  render(<GroupAmountDetail token="token" group={group} />);
  await act(() => jest.advanceTimersByTimeAsync(5000));
  screen.getByText('Total TZS 480,000.');
});
