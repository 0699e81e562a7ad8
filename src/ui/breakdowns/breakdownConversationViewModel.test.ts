import { isJsonRecord } from '@/core/json/jsonRecord';

import { fastForward } from '../../../test/fastForward';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { createBreakdownConversationViewModel } from './breakdownConversationViewModel';

it('sends a message again as the same one after the app was closed, and an instruction as another', async () => {
  jest.useFakeTimers();
  setBuildConfig({ settings: {} });
  answerRequests(() => new TransportFailure('ERR_NETWORK', 'Network Error'));
  const viewModel = createBreakdownConversationViewModel('token', '7');
  await viewModel.restore();
  viewModel.type('Wait for the mechanic');
  await fastForward(viewModel.send('message'));
  await fastForward(viewModel.send('do_not_drive'));
  expect(viewModel.store.getState()).toMatchObject({ text: 'Wait for the mechanic', message: { isError: true } });

  const lost = [...sentRequests];
  answerRequests(() => ({ data: { success: true, data: { messages: [] } } }));
  const again = createBreakdownConversationViewModel('token', '7');
  await again.restore();
  await fastForward(again.send('do_not_drive'));
  again.type('Wait for the mechanic');
  await fastForward(again.send('message'));
  expect(again.store.getState().text).toBe('');
  const kindsByKey = new Map<unknown, Set<unknown>>();
  for (const { method, body } of [...lost, ...sentRequests]) {
    const sent: unknown = typeof body === 'string' ? JSON.parse(body) : body;
    if (method !== 'POST' || !isJsonRecord(sent)) continue;
    const kinds = kindsByKey.get(sent.client_request_key) ?? new Set();
    kindsByKey.set(sent.client_request_key, kinds.add(sent.kind));
  }
  expect([...kindsByKey.values()].map((kinds) => [...kinds])).toEqual([['text'], ['do_not_drive']]);
});
