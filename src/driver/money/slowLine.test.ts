import { getUnconfirmedSubmissions } from '@/core/http/submissionMemory';

import { accessTokenWith } from '../../../test/accessTokens';
import { fastForward } from '../../../test/fastForward';
import { answerRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { createAllowancesViewModel } from './allowancesViewModel';

const LOST = new TransportFailure('ERR_NETWORK', 'Network Error');

it('sends what was lost again where the list takes longer than its screen waits, and says meanwhile that it was', async () => {
  jest.useFakeTimers();
  let isLost = true;
  answerRequests(async ({ method }) => {
    if (method === 'GET') await new Promise((resolve) => setTimeout(resolve, 13_000));
    return method === 'POST' && isLost ? LOST : { data: { success: true, data: { overstay: {} } } };
  });
  const viewModel = createAllowancesViewModel(accessTokenWith({ sub: 'on a slow line' }));
  const ask = async () => {
    await fastForward(viewModel.request('overstay', 'tunduma', { saved_destination_id: 'd1' }, (_, en) => en));
    return [viewModel.store.getState().message.text, getUnconfirmedSubmissions().map(({ isListed }) => isListed)];
  };
  expect(await ask()).toEqual([expect.stringMatching(/^We're not sure/), [false]]);
  isLost = false;
  expect(await ask()).toEqual([expect.stringMatching(/^Overstay requested/), []]);
});
