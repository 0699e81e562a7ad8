import { emptyPayableInstitutionDraft } from '@/records/payouts/destinationDraft';

import { answerRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { createPayoutDestinationsViewModel } from './payoutDestinationsViewModel';

beforeAll(() => jest.useFakeTimers());

it.each([
  ['has arrived', '255712000222', ['111'], false, /^The number you sent first may have been saved/],
  ['has arrived', '255713000111', ['111'], false, /^The number you sent first may have been saved/],
  ['is lost', '255712000222', ['222'], true, /^$/],
])('saves no corrected number beside the first one, which %s', async (end, corrected, numbers, isSaved, told) => {
  const settle = () => jest.advanceTimersByTimeAsync(300_000);
  let isOnline = true;
  const saved: object[] = [];
  answerRequests(({ method, body }) => {
    const { account_or_msisdn } = Object(body);
    const record = { id: String(saved.length), account_masked: `255••••${String(account_or_msisdn).slice(-3)}` };
    if (method === 'POST' && (isOnline || end === 'has arrived')) saved.push(record);
    if (!isOnline) return new TransportFailure('ERR_NETWORK', 'Network Error');
    return { data: { success: true, data: method === 'GET' ? { destinations: saved } : record } };
  });
  const viewModel = createPayoutDestinationsViewModel('token', '');
  void viewModel.load();
  await settle();
  const results: boolean[] = [];
  for (const account of ['255712000111', corrected]) {
    isOnline = account === corrected;
    const draft = { ...emptyPayableInstitutionDraft(), account };
    void viewModel.add(draft, (_, en) => en).then((result) => results.push(result));
    await settle();
  }
  const { error, saved: shown } = viewModel.store.getState();
  expect(results).toEqual([false, isSaved]);
  expect(shown.value?.map(({ accountMasked }) => accountMasked.slice(-3))).toEqual(numbers);
  expect(error).toMatch(told);
});
