import { currentDialog } from '@/platform/dialogs';

import { accessTokenWith } from '../../../test/accessTokens';
import { answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { createLoadingWaitViewModel, type LoadingWaitViewModel } from './loadingWaitViewModel';

const LOST = new TransportFailure('ERR_NETWORK', 'Network Error');
const posts = () => sentRequests.filter(({ method }) => method === 'POST');
const request = (viewModel: LoadingWaitViewModel) => viewModel.request({ saved_destination_id: 'd1' }, (_, en) => en);

/** Sends a request. When asked whether to request the same days again, the driver says no. */
async function requestOnlyOnce(viewModel: LoadingWaitViewModel) {
  const asking = request(viewModel);
  while (!currentDialog()) await new Promise((resolve) => setTimeout(resolve));
  const [no] = currentDialog()?.choices ?? [];
  if (no) currentDialog()?.answer(no);
  await asking;
}

it('asks before days go out that the office has already, also when they were not read yet', async () => {
  const requests = [{ id: 'r1', from: '2026-03-02', to: '2026-03-04' }];
  answerRequests(() => ({ data: { success: true, data: { requests } } }));
  const viewModel = createLoadingWaitViewModel('token');
  viewModel.fill({ from: '2026-03-02', to: '2026-03-04' });
  await requestOnlyOnce(viewModel);
  expect(posts()).toEqual([]);
});

it('asks before a day goes out again with others, though nobody knew that it had arrived', async () => {
  const requests: object[] = [];
  let isDown = false;
  answerRequests(({ method }) => {
    if (method === 'GET') return isDown ? { status: 500 } : { data: { success: true, data: { requests } } };
    requests.push({ id: 'r1', location: 'Tunduma', from: '2026-09-07', to: '2026-09-09', status: 'requested' });
    isDown = true;
    return LOST;
  });
  const viewModel = createLoadingWaitViewModel('token');
  await viewModel.load();
  viewModel.fill({ locationId: 'tunduma', from: '2026-09-07', to: '2026-09-09' });
  await request(viewModel);
  isDown = false;
  viewModel.fill({ locationId: 'port', from: '2026-09-09', to: '2026-09-10' });
  await requestOnlyOnce(viewModel);
  expect(posts()).toHaveLength(1);
});

it('keeps what was typed for its driver until it was sent', async () => {
  const typed = { locationId: 'port', assignmentId: '', from: '2026-09-07', to: '2026-09-09', note: 'Queue ' };
  // Refused days can be requested again.
  const requests = [{ id: 'r1', from: typed.from, to: typed.to, status: 'rejected' }];
  let isLost = true;
  answerRequests(({ method }) =>
    method === 'POST' && isLost ? LOST : { data: { success: true, data: { id: 'r2', requests } } },
  );
  const open = async (driver: string) => {
    const viewModel = createLoadingWaitViewModel(accessTokenWith({ sub: driver }));
    await viewModel.load();
    return viewModel;
  };
  const first = await open('juma');
  first.fill(typed);
  await request(first);
  isLost = false;
  expect((await open('asha')).store.getState().form.from).toBe('');
  const second = await open('juma');
  expect(second.store.getState().form).toEqual(typed);
  await request(second);
  expect(second.store.getState().message.text).toBe('Request sent. It is not approved or paid yet.');
  expect((await open('juma')).store.getState().form.from).toBe('');
});
