import type { JsonRecord } from '@/core/json/jsonRecord';

import { setBuildConfig } from '../../../test/platform/buildConfig';
import { type Answer, answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { getAvailableDecisions } from './approvalDecisions';
import { visibleApprovalItems } from './approvalsState';
import { createApprovalsViewModel } from './approvalsViewModel';
import { createPayoutSettleViewModel, getCurrentPayoutPreview } from './payoutSettleViewModel';

beforeEach(() => setBuildConfig({ settings: {} }));

const ok = (data: unknown): Answer => ({ data: { success: true, data } });

/** Opens the approvals with a server that has a single request. `decide` answers the decisions. */
async function openViewModel(category: string, row: JsonRecord, decide: (url: string) => Answer) {
  let request: JsonRecord = { id: '7', eligible: true, display_reference: 'PR-7', requested_amount: 500, ...row };
  let isReadable = true;
  answerRequests(({ method, url }) => {
    if (method === 'POST') return decide(url);
    if (!isReadable) return { status: 403, data: { message: 'Not now.' } };
    return ok(url.includes('payout-requests') ? { items: [] } : { categories: { [category]: [request] } });
  });
  const openModule = jest.fn();
  const viewModel = createApprovalsViewModel('token', openModule);
  await viewModel.load();
  const press = async (label: string) => {
    const [item] = visibleApprovalItems(viewModel.store.getState());
    const decision = item && getAvailableDecisions(item).find((one) => one.label === label);
    return item && decision ? viewModel.decide(item, decision) : null;
  };
  return {
    viewModel,
    openModule,
    press,
    change(next: JsonRecord) {
      request = { ...request, ...next };
    },
    read(next: boolean) {
      isReadable = next;
    },
    posted: () => sentRequests.filter(({ method }) => method === 'POST').map(({ url }) => url),
    told: () => viewModel.store.getState().message,
  };
}

it('looks for a salary request in both places, whatever the route that is missing is called', async () => {
  const { press, posted, told } = await openViewModel('salary_advance', {}, (url) =>
    url.includes('pay-requests') ? { status: 404, data: { message: 'Pay request not found.' } } : ok({}),
  );
  await Promise.all([press('Approve'), press('Approve')]);
  expect(posted()).toEqual([
    expect.stringContaining('/hr/pay-requests/7/decide'),
    expect.stringContaining('/hr/advances/7/decide'),
  ]);
  expect(told()).toMatchObject({ text: 'PR-7: approved.', isWarning: false });
});

it('reads a request again after a lost answer before anything else is done with it', async () => {
  let isLost = true;
  const waiting = { current_status: 'waiting_approval' };
  const { press, posted, told, change, read } = await openViewModel('owner_payout', waiting, () =>
    isLost ? new TransportFailure('ERR_NETWORK', 'Network Error') : ok({}),
  );
  read(false);
  await press('Increase +100');
  expect(told()).toMatchObject({ text: expect.stringContaining("couldn't check whether it was saved"), isError: true });
  // The first press was saved after all. A second press must not add another 100.
  isLost = false;
  read(true);
  change({ requested_amount: 600 });
  await press('Increase +100');
  expect(told()).toMatchObject({ text: expect.stringContaining('TZS 600 requested'), isWarning: true });
  expect(posted()).toHaveLength(1);
  await press('Increase +100');
  expect(sentRequests.filter(({ method }) => method === 'POST').at(-1)?.body).toMatchObject({ amount: 700 });
});

it('shows the payment that an approval has opened until another request is opened', async () => {
  const reply = { payment: { note: 'Confirm it.' }, preview: { request_id: 'p7' } };
  const { viewModel, press, openModule } = await openViewModel(
    'supplier_payment',
    { current_status: 'waiting_approval' },
    () => ok(reply),
  );
  await press('Approve & Pay');
  expect(viewModel.store.getState()).toMatchObject({ view: 'make_payment', paying: { note: 'Confirm it.', id: 'p7' } });
  viewModel.open({ focusId: '8', initialCategory: 'owner_payout', initialWork: 'pay:ready' });
  expect(viewModel.store.getState()).toMatchObject({
    view: 'request_payment',
    category: 'owner_payout',
    queueFilter: 'pay:ready',
    paying: null,
  });
  viewModel.open({ focusId: '9', initialCategory: '', initialWork: '' });
  expect(viewModel.store.getState()).toMatchObject({ view: 'request_payment', category: 'all' });
  viewModel.open({ focusId: '', initialCategory: 'mileage', initialWork: 'mileage' });
  expect(viewModel.store.getState().category).toBe('mileage_overstay');
  const fund = { id: 'make_payment', label: '', help: '', moduleId: 'selcom-disbursement' } as const;
  viewModel.openWork(fund);
  viewModel.open({ focusId: '', initialCategory: '', initialWork: 'payroll' });
  expect(openModule.mock.calls.map(([module]) => module)).toEqual(['selcom-disbursement', 'hr']);
});

it('keeps what it knows of owners’ payouts when they cannot be read, and says that it is old', async () => {
  const { viewModel, read } = await openViewModel('owner_payout', {}, () => ok({}));
  read(false);
  await viewModel.load();
  const { inbox, payouts } = viewModel.store.getState();
  expect([inbox.status, inbox.value?.lists.size, payouts.status, payouts.value?.size]).toEqual([
    'failed',
    1,
    'failed',
    0,
  ]);
});

it('shows a preview only for the source that it was asked for', async () => {
  const answers: ((answer: Answer) => void)[] = [];
  answerRequests(({ method }) =>
    method === 'POST' ? new Promise<Answer>((resolve) => answers.push(resolve)) : ok([]),
  );
  const owner = { detailsRequired: false, requiresExternalPayout: false, onDone: jest.fn(), tell() {} };
  const standing = async () => ({ text: '', isSettled: false });
  const viewModel = createPayoutSettleViewModel({
    token: 'token',
    requestId: '7',
    ...owner,
    loadRequestStatus: standing,
  });
  const shown = () => getCurrentPayoutPreview(viewModel.store.getState())?.lines[1];
  const preview = viewModel.preview();
  while (answers.length === 0) await new Promise((resolve) => setTimeout(resolve, 1));
  viewModel.change({ funding: 'supplier_available_funds' });
  answers[0]?.(ok({ principal: 900 }));
  await preview;
  expect(shown()).toBeUndefined();
  viewModel.change({ funding: 'owner_ledger' });
  expect(shown()).toBe('Principal TZS 900');
});

it('decides once although the list that would show it cannot be read', async () => {
  const { press, posted, told, read } = await openViewModel('expense_approval', {}, () => ok({}));
  read(false);
  await press('Approve expense');
  expect(told().text).toMatch(/^Saved, but we couldn't reload the list: Not now/);
  read(true);
  await press('Approve expense');
  expect([told().text, posted().length]).toEqual([expect.stringMatching(/^Your last decision was already saved/), 1]);
});
