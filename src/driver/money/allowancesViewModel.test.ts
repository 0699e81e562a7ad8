import { accessTokenWith } from '../../../test/accessTokens';
import { answerRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { type AllowancesViewModel, createAllowancesViewModel } from './allowancesViewModel';

const LOST = new TransportFailure('ERR_NETWORK', 'Network Error');

it('answers a request with its own record, not with that of earlier days, another stay or another driver', async () => {
  /** What the office lists for the driver who is signed in. */
  let requests: readonly object[] = [];
  let arrival = '2026-03-02';
  let line: 'up' | 'loses the next answer' | 'down' = 'up';
  const keys = new Set<string>();
  answerRequests(({ method, headers }) => {
    const key = headers['Idempotency-Key'] ?? '';
    if (line === 'down') return { status: 422 };
    if (method === 'POST' && !keys.has(key)) {
      keys.add(key);
      requests = [...requests, { id: `r${keys.size}`, locationId: 'tunduma', status: 'paid' }];
    }
    if (line === 'loses the next answer') {
      line = 'down';
      return LOST;
    }
    const locations = [{ id: 'tunduma', name: 'Tunduma', arrival, action: { canRequest: true } }];
    return { data: { success: true, data: { overstay: { locations, requests } } } };
  });
  const open = async (sub: string) => {
    const viewModel = createAllowancesViewModel(accessTokenWith({ sub }));
    await viewModel.load();
    return viewModel;
  };
  const ask = async (viewModel: AllowancesViewModel) => {
    const before = requests.length;
    await viewModel.request('overstay', 'tunduma', { saved_destination_id: 'd1' }, (_, en) => en);
    return [viewModel.store.getState().message.text, requests.length - before];
  };
  const ASKED = ['Overstay requested. It is not approved or paid.', 1];

  const juma = await open('juma');
  line = 'loses the next answer';
  expect(await ask(juma)).toEqual([expect.stringMatching(/^We're not sure/), 1]);
  const ofJuma = requests;

  // Another driver signs in on the phone before the list is reloaded.
  [line, requests] = ['up', []];
  expect(await ask(await open('asha'))).toEqual(ASKED);

  requests = ofJuma;
  await juma.load();
  expect(juma.store.getState().message.text).toMatch(/^The office has received your request/);
  expect(await ask(juma)).toEqual(ASKED);

  line = 'loses the next answer';
  expect(await ask(juma)).toEqual([expect.stringMatching(/^We're not sure/), 1]);
  // By now the office lists only requests of the new stay.
  [line, requests, arrival] = ['up', [], '2026-04-20'];
  expect(await ask(await open('juma'))).toEqual(ASKED);
});
