import { currentDialog } from '@/platform/dialogs';

import { answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { createLoadingWaitDesk } from './loadingWaitDesk';

it('asks before days go out that the office has already, also when they were not read yet', async () => {
  const requests = [{ id: 'r1', from: '2026-03-02', to: '2026-03-04' }];
  answerRequests(() => ({ data: { success: true, data: { requests } } }));
  const desk = createLoadingWaitDesk('token');
  desk.fill({ from: '2026-03-02', to: '2026-03-04' });
  const asking = desk.request({ saved_destination_id: 'd1' }, (_, en) => en);
  while (!currentDialog()) await new Promise((resolve) => setTimeout(resolve));
  const [no] = currentDialog()?.choices ?? [];
  if (no) currentDialog()?.answer(no);
  await asking;
  expect(sentRequests.filter(({ method }) => method === 'POST')).toEqual([]);
});
