import { currentDialog } from '@/platform/dialogs';
import type { ListExport } from '@/resource-list/contract/listExport';

import { closeTestLists, openTestList } from '../../../test/openTestList';
import { answerRequests } from '../../../test/platform/httpTransport';
import { findListExports, runExport } from './runExport';

beforeAll(() => jest.useFakeTimers());
afterEach(closeTestLists);

it.each([0, 1])('makes no file of a list whose reading has failed after %i others', async (answers) => {
  const [rows, failure] = [
    { data: { data: [{ id: '1' }] } },
    { status: 422, data: { message: 'The books are closed.' } },
  ];
  let reads = 0;
  answerRequests(() => {
    reads += 1;
    return reads > answers ? failure : rows;
  });
  const list = openTestList({ endpoint: '/brands' });
  await jest.advanceTimersByTimeAsync(1000);
  if (answers > 0) await list.reload();
  const [csv] = findListExports(list);
  if (csv) await runExport(list, csv);
  expect(currentDialog()).toMatchObject({ title: 'Export', message: expect.stringContaining('The books are closed.') });
});

it('makes the file once the list has arrived', async () => {
  answerRequests(() => ({ data: { data: [{ id: '1' }, { id: '2' }] } }));
  const counts: number[] = [];
  const share = async () => {};
  const wanted: ListExport = {
    format: 'csv',
    async buildContent(list) {
      counts.push(list.rows('visible').length);
      return { share };
    },
  };
  const made = runExport(openTestList({ endpoint: '/ports', kinds: [{ exports: [wanted] }] }), wanted);
  await jest.advanceTimersByTimeAsync(1000);
  await made;
  expect(counts).toEqual([2]);
});
