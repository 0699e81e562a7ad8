import { readPayoutDestination } from '@/records/payouts/payoutDestination';

import { answerRequests, sentRequests, type TransportReply } from '../../../../../test/platform/httpTransport';

import { createPaymentViewModel } from '../paymentViewModel';
import { buildPaymentReview } from '../review/paymentReview';
import { readRecipientVerificationStatus } from '../review/recipientVerification';

const request = { kind: 'payment_request', payee: 'Depot', supplierId: 's1', outstanding: 1000 };
const REQUESTS = [
  { ...request, id: 'open' },
  { ...request, id: 'refused' },
  { ...request, id: 'known', selcomDestinationReady: true },
  { ...request, id: 'other', supplierId: 's2' },
];

async function openViewModel(answer: (url: string, body: unknown) => Partial<TransportReply> | undefined) {
  answerRequests(({ url, body }) => {
    return answer(url, body) ?? { data: { data: url.includes('/eligible') ? { items: REQUESTS } : [] } };
  });
  const viewModel = createPaymentViewModel();
  await viewModel.start('token');
  const [item, next] = viewModel.store.getState().queue;
  if (!item || !next) throw new Error('The queue is empty.');
  viewModel.openPay(item);
  viewModel.openDestination(item);
  const entry = () => viewModel.store.getState().destination;
  const type = (account: string, holder = '') => {
    const institution = { institutionCode: 'NMB', institutionName: 'NMB Bank', nickname: '' };
    viewModel.enterDestination({ ...institution, account, holder });
  };
  viewModel.chooseDestinationChannel('bank');
  return { viewModel, next, entry, type };
}

const saves = () => sentRequests.filter(({ url }) => url.endsWith('/destination'));

it('keeps a found name only with its account, and tells it from a typed one', async () => {
  const { viewModel, next, entry, type } = await openViewModel((url) =>
    url.endsWith('/payout-lookup') ? { data: { data: { lookup_name: 'ASHA' } } } : undefined,
  );
  type('0123 456 789');
  await viewModel.lookupPayoutDestination();
  expect(entry()).toMatchObject({ isHolderFound: true, draft: { holder: 'ASHA' } });
  type('0123 456 780', 'ASHA');
  expect(entry()).toMatchObject({ isHolderFound: false, draft: { holder: '' } });

  const late = viewModel.lookupPayoutDestination();
  type('0123 456 781', 'Juma');
  await late;
  expect(entry()?.draft.holder).toBe('Juma');
  viewModel.confirmRecipient();
  await viewModel.savePayoutDestination();
  expect(saves().map(({ url, body }) => [url.includes('/payment-requests/open/'), body])).toEqual([
    [
      true,
      {
        payout_channel: 'bank',
        destination: {
          institution_code: 'NMB',
          account: '0123456781',
          lookup_name: 'Juma',
          lookup_state: 'idle',
          confirm_recipient: true,
        },
      },
    ],
  ]);
  viewModel.openDestination(next);
  expect(entry()?.draft.account).toBe('');
});

it('keeps what was entered while the account before it was saved', async () => {
  const { viewModel, entry, type } = await openViewModel(() => undefined);
  type('0123 456 789', 'Juma');
  viewModel.confirmRecipient();
  const saving = viewModel.savePayoutDestination();
  type('0123 456 780', 'Juma');
  await saving;
  expect(entry()).toMatchObject({ isConfirmed: false, draft: { account: '0123 456 780' } });
});

it('leaves the number empty while only a masked one is known', async () => {
  const { viewModel, entry } = await openViewModel((url) =>
    url.endsWith('/destinations/d1') ? { data: { data: { account_or_msisdn: '012••••789' } } } : undefined,
  );
  await viewModel.chooseFavourite(readPayoutDestination({ id: 'd1', nickname: 'Yard', institution_code: 'NMB' }));
  expect(entry()).toMatchObject({
    error: "Couldn't choose Yard: we don't have its full account number.",
    draft: { account: '', institutionCode: 'NMB' },
  });
});

// The server would save an order's account for the request with the same id.
it.each([
  ['payment_request', 'open'],
  ['stock_order', undefined],
])('offers a new account for a %s without one: %s', async (kind, id) => {
  const { viewModel } = await openViewModel((url) =>
    url.includes('/eligible') ? { data: { data: { items: REQUESTS.map((row) => ({ ...row, kind })) } } } : undefined,
  );
  expect(buildPaymentReview(viewModel.store.getState()).requestWithoutAccount?.id).toBe(id);
});

it('pays only the requests without an account at a supplier’s saved one, and tells the first failure', async () => {
  const { viewModel } = await openViewModel((url) =>
    url.includes('/refused/') ? { status: 422, data: { message: 'Locked.' } } : undefined,
  );
  viewModel.back();
  viewModel.store.setState({ selected: new Set() });
  await viewModel.attachSupplierDestination('s1', readPayoutDestination({ id: 'd1' }));
  expect(saves().map(({ url }) => url.split('/').at(-2))).toEqual(['open', 'refused']);
  expect(viewModel.store.getState().message).toBe('refused: Locked.');
});

it.each([
  [{ remainingExplicitLookups: 1 }, true, false],
  [{ remaining_explicit_lookups: 3, currentVersionBlocked: true }, false, false],
  [{ explicitVerificationPermitted: 'true', held: true }, false, true],
])('reads from %j: permitted %s, paused %s', (reply, isPermitted, lookupPaused) => {
  const before = { isPermitted: true, lookupPaused: false, supportQuestion: '', storedQuoteCopy: 'Old quote' };
  expect(readRecipientVerificationStatus(before, reply)).toEqual({ ...before, isPermitted, lookupPaused });
});
