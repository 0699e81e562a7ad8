/*
 * Runs the settle view model against a faked HTTP transport: accounts are loaded, the form is
 * filled in, and the body of the resulting POST is compared.
 */
import { businessDay } from '@/core/time/businessTime';

import { answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { createPayoutSettleViewModel } from './payoutSettleViewModel';

const ACCOUNTS = [
  { id: 'd1', account_name: 'Dollars', currency: 'USD', current_balance: 900_000_000 },
  { id: 's1', account_name: 'Shillings', currency: 'TZS', current_balance: 900_000_000 },
];

it('pays an owner out of the chosen account, and offers none in dollars for shillings', async () => {
  answerRequests(({ method, url }) => ({
    data: { success: true, data: method === 'GET' && url.includes('/bank-accounts') ? ACCOUNTS : [] },
  }));
  const viewModel = createPayoutSettleViewModel({
    token: 'token',
    requestId: 'r1',
    detailsRequired: false,
    requiresExternalPayout: false,
    onDone() {},
    loadRequestStatus: async () => ({ text: '', isSettled: false }),
    tell() {},
  });
  await viewModel.load();
  const offered = viewModel.store.getState().accounts.value ?? [];
  // An option without a `selectable` field counts as selectable.
  expect(offered.filter((option) => !('selectable' in option) || option.selectable).map(({ id }) => id)).toEqual([
    's1',
  ]);
  viewModel.change({
    funding: 'cash_bank',
    account: { id: 's1', label: 'Shillings' },
    supplier: { id: 'x', label: 'X' },
  });
  // With `cash_bank` funding `previewOnlyNotice` returns an empty string, so this press posts the
  // settlement instead of a preview.
  await viewModel.settle();
  const settled = sentRequests.find(({ method }) => method === 'POST');
  // The supplier is sent although the money comes from an account, because the body carries both
  // choices whatever the funding is.
  expect(settled?.body).toEqual({
    funding_kind: 'cash_bank',
    account_id: 's1',
    supplier_id: 'x',
    confirm_ledger_only: false,
    payment_date: businessDay(),
  });
});
