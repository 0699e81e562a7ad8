import { currentDialog } from '@/platform/dialogs';
import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { answerRequests } from '../../../../test/platform/httpTransport';

import { toggleBankFlowStatus } from './bankFlowStatus';

beforeAll(() => jest.useFakeTimers());
afterEach(closeTestLists);

it.each([
  ['Approved', 'open', 200, 'Cash Deposit marked as open.'],
  ['pending', 'approved', 200, 'Cash Deposit marked as approved.'],
  ['pending', 'approved', 422, 'The day is closed.'],
])('turns a deposit that is %s into %s, once', async (before, after, status, said) => {
  const writes: unknown[] = [];
  answerRequests(({ method, url, body }) => {
    if (method === 'GET') return { data: { data: [] } };
    writes.push([url.replace(/.*(?=\/cash)/, ''), body]);
    return { status, data: { message: 'The day is closed.' } };
  });
  const list = openTestList({ endpoint: '/cash-deposit' });
  const deposit = { id: 'a/b', status: before };
  toggleBankFlowStatus(list, deposit, list.reload);
  toggleBankFlowStatus(list, deposit, list.reload);
  await jest.advanceTimersByTimeAsync(30_000);
  expect(writes).toEqual([['/cash-deposit/a%2Fb', expect.anything()]]);
  expect(JSON.stringify(writes)).toContain(after);
  const dialog = currentDialog();
  expect(dialog?.message).toBe(said);
  dialog?.answer({ label: 'OK', value: undefined });
});
