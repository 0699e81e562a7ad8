import { currentDialog } from '@/platform/dialogs';
import { closeTestLists, openTestList } from '../../../test/openTestList';
import { answerRequests } from '../../../test/platform/httpTransport';

import { listExports, runExport } from './runExport';

beforeAll(() => jest.useFakeTimers());
afterEach(closeTestLists);

it('makes no empty file of a list that could not be loaded', async () => {
  answerRequests(() => ({ status: 422, data: { message: 'The books are closed.' } }));
  const list = openTestList({ endpoint: '/brands' });
  await jest.advanceTimersByTimeAsync(1000);
  const [csv] = listExports(list);
  if (csv) await runExport(list, csv);
  expect(currentDialog()).toMatchObject({ title: 'Export', message: expect.stringContaining('The books are closed.') });
});
