import { readPayoutDestination } from '@/records/payouts/payoutDestination';

import { answerRequests, sentRequests, type TransportReply } from '../../../../../test/platform/httpTransport';

import { createPaymentDesk } from '../paymentDesk';
import { verificationStatus } from '../review/recipientVerification';

const request = { kind: 'payment_request', payee: 'Depot', supplierId: 's1', outstanding: 1000 };
const REQUESTS = [
  { ...request, id: 'open' },
  { ...request, id: 'refused' },
  { ...request, id: 'known', selcomDestinationReady: true },
  { ...request, id: 'other', supplierId: 's2' },
];

async function openDesk(answer: (url: string, body: unknown) => Partial<TransportReply> | undefined) {
  answerRequests(({ url, body }) => {
    return answer(url, body) ?? { data: { data: url.includes('/eligible') ? { items: REQUESTS } : [] } };
  });
  const desk = createPaymentDesk();
  await desk.start('token');
  const [item, next] = desk.store.getState().queue;
  if (!item || !next) throw new Error('The queue is empty.');
  desk.openPay(item);
  desk.openDestination(item);
  const entry = () => desk.store.getState().destination;
  const type = (account: string, holder = '') => {
    const institution = { institutionCode: 'NMB', institutionName: 'NMB Bank', nickname: '' };
    desk.enterDestination({ ...institution, account, holder });
  };
  desk.chooseDestinationChannel('bank');
  return { desk, next, entry, type };
}

const saves = () => sentRequests.filter(({ url }) => url.endsWith('/destination'));

it('keeps a found name only with its account, and tells it from a typed one', async () => {
  const { desk, next, entry, type } = await openDesk((url) =>
    url.endsWith('/payout-lookup') ? { data: { data: { lookup_name: 'ASHA' } } } : undefined,
  );
  type('0123 456 789');
  await desk.lookupPayoutDestination();
  expect(entry()).toMatchObject({ isFound: true, draft: { holder: 'ASHA' } });
  type('0123 456 780', 'ASHA');
  expect(entry()).toMatchObject({ isFound: false, draft: { holder: '' } });

  const late = desk.lookupPayoutDestination();
  type('0123 456 781', 'Juma');
  await late;
  expect(entry()?.draft.holder).toBe('Juma');
  desk.confirmRecipient();
  await desk.savePayoutDestination();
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
  desk.openDestination(next);
  expect(entry()?.draft.account).toBe('');
});

it('keeps what was entered while the account before it was saved', async () => {
  const { desk, entry, type } = await openDesk(() => undefined);
  type('0123 456 789', 'Juma');
  desk.confirmRecipient();
  const saving = desk.savePayoutDestination();
  type('0123 456 780', 'Juma');
  await saving;
  expect(entry()).toMatchObject({ isConfirmed: false, draft: { account: '0123 456 780' } });
});

it('leaves the number empty while only a masked one is known', async () => {
  const { desk, entry } = await openDesk((url) =>
    url.endsWith('/destinations/d1') ? { data: { data: { account_or_msisdn: '012••••789' } } } : undefined,
  );
  await desk.chooseFavourite(readPayoutDestination({ id: 'd1', nickname: 'Yard', institution_code: 'NMB' }));
  expect(entry()).toMatchObject({
    error: "Couldn't choose Yard: we don't have its full account number.",
    draft: { account: '', institutionCode: 'NMB' },
  });
});

it('pays only the requests without an account at a supplier’s saved one, and tells the first failure', async () => {
  const { desk } = await openDesk((url) =>
    url.includes('/refused/') ? { status: 422, data: { message: 'Locked.' } } : undefined,
  );
  desk.back();
  desk.store.setState({ selected: new Set() });
  await desk.attachSupplierDestination('s1', readPayoutDestination({ id: 'd1' }));
  expect(saves().map(({ url }) => url.split('/').at(-2))).toEqual(['open', 'refused']);
  expect(desk.store.getState().message).toBe('refused: Locked.');
});

it.each([
  [{ remainingExplicitLookups: 1 }, true, false],
  [{ remaining_explicit_lookups: 3, currentVersionBlocked: true }, false, false],
  [{ explicitVerificationPermitted: 'true', held: true }, false, true],
])('reads from %j: permitted %s, paused %s', (reply, isPermitted, lookupPaused) => {
  const before = { isPermitted: true, lookupPaused: false, supportQuestion: '', storedQuoteCopy: 'Old quote' };
  expect(verificationStatus(before, reply)).toEqual({ ...before, isPermitted, lookupPaused });
});
