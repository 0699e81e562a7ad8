/*
 * Runs the owner payout view model against a simulated transport and checks what it sends and what
 * it then shows. The cases deal with answers that arrive late or get lost, edits made in between,
 * two view models of one owner, and an account shared by two forms. Most of them end by counting
 * or inspecting the requests that aren't GETs, since a second write could mean a second request
 * for money.
 */
import type { PayoutDestination } from '@/records/payouts/payoutDestination';

import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { answerRequests, sentRequests, TransportFailure } from '../../../../test/platform/httpTransport';
import { createOwnerPayoutViewModel } from './ownerPayoutViewModel';

/**
 * A favourite as a list shows it: the number is masked and `account` is empty. The full number has
 * to come from the server, which answers with `WHOLE`.
 */
const HOME: PayoutDestination = {
  id: '7',
  channel: 'bank',
  nickname: 'Home',
  institutionCode: 'NMB',
  institutionName: 'NMB Bank',
  account: '',
  accountMasked: '012••••789',
  holder: 'ASHA',
  isDefault: false,
  isActive: true,
  isFavourite: true,
  verificationLabel: '',
};
const WHOLE = { id: '7', institution_code: 'NMB', account_or_msisdn: '0123456789', account_holder_name: 'ASHA' };

beforeEach(() => setBuildConfig({ settings: {} }));

const openViewModel = (owner: string) => createOwnerPayoutViewModel({ token: 'token', owner, startsWithForm: true });
const draftOf = ({ store }: ReturnType<typeof openViewModel>) => store.getState().account.draft;
/**
 * Leaves out the GET requests, so loads and searches don't affect the counts.
 */
const writes = () => sentRequests.filter(({ method }) => method !== 'GET');

it('keeps a name that comes late from an account entered meanwhile', async () => {
  // Does nothing until the lookup has gone out; then it becomes the function that releases the
  // held reply.
  let answer = () => {};
  answerRequests(({ url }) =>
    url.endsWith('payout-lookup')
      ? new Promise((resolve) => {
          answer = () => resolve({ data: { success: true, data: { lookup_name: 'JUMA' } } });
        })
      : { data: { success: true, data: WHOLE } },
  );
  const viewModel = openViewModel('late');
  await viewModel.chooseFavourite(HOME);
  expect(draftOf(viewModel)).toMatchObject({ account: '0123456789', holder: 'ASHA' });
  const asked = viewModel.lookUp(null);
  // Gives the lookup time to go out. If `answer` were called before that, it would do nothing, and
  // waiting for `asked` would not end.
  await new Promise((resolve) => setTimeout(resolve, 10));
  // The number now ends in 0 instead of 9, so the name JUMA, which was looked up for the old
  // number, must not be attached to it.
  viewModel.enterAccount({ ...draftOf(viewModel), account: '0123456780' });
  answer();
  await asked;
  expect(viewModel.store.getState().account).toMatchObject({ isConfirmed: false, draft: { holder: '' } });
});

// The same number leads to a PATCH of the favourite, and a number with another last digit to a
// POST of a new one.
it.each([
  ['renames a favourite that is edited', '0123456789', 'PATCH'],
  ['adds another one for another account', '0123456780', 'POST'],
])('%s', async (_, account, method) => {
  answerRequests(() => ({ data: { success: true, data: WHOLE } }));
  const viewModel = openViewModel('edits');
  await viewModel.editFavourite(HOME);
  viewModel.enterAccount({ ...draftOf(viewModel), account });
  // The holder is entered after the number in a call of its own, because a changed number leaves
  // the holder empty, as the test above expects.
  viewModel.enterAccount({ ...draftOf(viewModel), holder: 'ASHA', nickname: 'Old home' });
  await viewModel.saveFavourite();
  expect(writes().at(-1)).toMatchObject({ method, body: { nickname: 'Old home' } });
});

it('never shows a request as saved with an account that it may not have', async () => {
  // While this is true, the search for the request is answered with 403. The view model then can't
  // tell whether the failed POST was saved.
  let isLost = true;
  // The found request says nothing about an account, so it can't prove that the one now in the
  // form was saved with it.
  const item = { id: '9', requested_amount: 5000, purpose: 'Fees', kind: 'withdrawal' };
  answerRequests(({ method, url }) => {
    if (method === 'POST' && url.endsWith('payout-requests'))
      return new TransportFailure('ERR_NETWORK', 'Network Error');
    if (url.includes('client_request_id'))
      return isLost ? { status: 403 } : { data: { success: true, data: { found: true, item } } };
    return { data: { success: true, data: url.includes('destinations') ? WHOLE : [] } };
  });
  const viewModel = openViewModel('changes');
  await viewModel.chooseFavourite(HOME);
  viewModel.confirmRecipient();
  viewModel.enter({ amount: '5,000', purpose: 'Fees' });
  await viewModel.submit();
  expect(viewModel.store.getState().line.text).toMatch(/Check My requests/);
  isLost = false;
  // From here on the form differs from what was sent: another number and another holder, confirmed
  // anew.
  viewModel.enterAccount({ ...draftOf(viewModel), account: '0123456780' });
  viewModel.enterAccount({ ...draftOf(viewModel), holder: 'JUMA' });
  viewModel.confirmRecipient();
  await viewModel.submit();
  // The search now finds request 9. It is marked as saved, but the form stays open with its
  // purpose, and no second POST goes out.
  expect(viewModel.store.getState()).toMatchObject({ formStep: 'open', savedId: '9', form: { purpose: 'Fees' } });
  expect(viewModel.store.getState().line.text).toMatch(/^What you see here wasn't sent/);
  expect(writes()).toHaveLength(1);
});

it('leaves the key of a request that another tab is still sending alone', async () => {
  let answer = () => {};
  answerRequests(({ method, url }) => {
    // Only the first POST is held back. A second one would be answered at once, so a mistake shows
    // up in the final count instead of blocking the test.
    if (method !== 'POST' || writes().length > 1) {
      return { data: { success: true, data: url.includes('client_request_id') ? {} : [] } };
    }
    return new Promise((resolve) => {
      answer = () => resolve({ data: { success: true, data: { id: '9' } } });
    });
  });
  // Two view models with the same owner stand for two tabs.
  const [first, second] = [openViewModel('two tabs'), openViewModel('two tabs')];
  for (const [viewModel, amount] of [
    [first, '5,000'],
    [second, '7,000'],
  ] as const) {
    viewModel.enter({ amount, purpose: 'Fees' });
    viewModel.receiveThrough('internal');
  }
  const sending = first.submit();
  // Waits until the first POST is on its way, so that the second submit really meets a request in
  // progress.
  while (writes().length === 0) await new Promise((resolve) => setTimeout(resolve, 10));
  // The search finds nothing, as the first request is still unanswered. Even so, the second tab
  // must not take it for lost, and has to send the owner to the list of requests.
  await second.submit();
  expect(second.store.getState().line.text).toMatch(/Check My requests/);
  answer();
  await sending;
  expect(first.store.getState().line).toMatchObject({ isError: false });
  expect(writes()).toHaveLength(1);
});

it('asks for money by the way that its account has, whichever form it was entered in', async () => {
  // One reply serves every address: it holds a request with id 8 for the list and 9000 as the
  // available amount, which covers the 5,000 requested below.
  answerRequests(() => ({ data: { success: true, data: { items: [{ id: '8' }], availableToRequest: 9000 } } }));
  const viewModel = openViewModel('two forms');
  await viewModel.load();
  const [request] = viewModel.store.getState().requests.value?.items ?? [];
  if (!request) throw new Error('There is no request.');
  const enter = (account: string) => {
    viewModel.enterAccount({
      ...draftOf(viewModel),
      institutionCode: 'MPESA',
      institutionName: 'M-Pesa',
      account,
      holder: 'ASHA',
    });
    viewModel.confirmRecipient();
  };
  // Bank is chosen first on purpose: `addDestination` then has to switch the shared account to
  // mobile money.
  viewModel.receiveThrough('bank');
  viewModel.addDestination(request);
  // Too short for a mobile number. The error has to speak of a mobile number, which shows that the
  // rules for bank accounts aren't applied, and nothing may be sent.
  enter('0123');
  await viewModel.saveDestination(request);
  expect([writes().length, viewModel.store.getState().account.error]).toEqual([
    0,
    expect.stringContaining('mobile number'),
  ]);

  enter('0754123456');
  // The form keeps the account entered for the request, so its channel is sent and not the bank
  // chosen at first. The number 0754123456 goes out as 255754123456, with 255 in place of the
  // leading 0.
  viewModel.openForm();
  viewModel.enter({ amount: '5,000', purpose: 'Fees' });
  await viewModel.submit();
  expect(writes()).toMatchObject([
    { body: { payout_channel: 'mobile_money', destination: { account: '255754123456' } } },
  ]);
});
