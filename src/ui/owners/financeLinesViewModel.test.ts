import { setBuildConfig } from '../../../test/platform/buildConfig';
import { answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { createFinanceLinesViewModel } from './financeLinesViewModel';

beforeEach(() => setBuildConfig({ settings: {} }));

const queries = () => sentRequests.map(({ url }) => url.split('?')[1]);

it('asks for a whole month before the two dates, and for nothing anew while one is typed', async () => {
  answerRequests(() => ({ data: { success: true, data: { lines: [] } } }));
  const viewModel = createFinanceLinesViewModel('token', '17', '42');
  await viewModel.load();
  await viewModel.choose({ kind: 'personal_revenue', from: '2025-01-05' });
  for (const month of ['2024-0', '2024-13', '2024-02']) await viewModel.choose({ month });
  expect(queries()).toEqual([
    'kind=personal_expense&ownerId=17&truckId=42',
    'kind=personal_revenue&ownerId=17&from=2025-01-05&truckId=42',
    'kind=personal_revenue&ownerId=17&from=2024-02-01&to=2024-02-29&truckId=42',
  ]);
});

it('keeps lines under what they were asked for, and none in the place of others that could not be read', async () => {
  answerRequests(() => ({ data: { success: true, data: { lines: [{ id: 1, amount: 5 }], total: 5 } } }));
  const viewModel = createFinanceLinesViewModel('token', '', '');
  const shown = () => viewModel.store.getState().shown;
  await viewModel.load();
  const choosing = viewModel.choose({ kind: 'indirect_cost' });
  expect([shown().value?.choice.kind, viewModel.store.getState().isReading]).toEqual(['personal_expense', true]);
  await choosing;
  expect(shown().value?.choice.kind).toBe('indirect_cost');
  answerRequests(() => ({ status: 403 }));
  await viewModel.load();
  expect(shown()).toMatchObject({ status: 'failed', value: { total: 5 } });
  await viewModel.choose({ kind: 'personal_revenue' });
  expect(shown()).toEqual({ status: 'failed', message: expect.any(String) });
});
