import { businessDay } from '@/core/time/businessTime';

import { answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { createPayoutSettleDesk } from './payoutSettleDesk';

const ACCOUNTS = [
  { id: 'd1', account_name: 'Dollars', currency: 'USD', current_balance: 900_000_000 },
  { id: 's1', account_name: 'Shillings', currency: 'TZS', current_balance: 900_000_000 },
];

it('pays an owner out of the chosen account, and offers none in dollars for shillings', async () => {
  answerRequests(({ method, url }) => ({
    data: { success: true, data: method === 'GET' && url.includes('/bank-accounts') ? ACCOUNTS : [] },
  }));
  const desk = createPayoutSettleDesk({
    token: 'token',
    requestId: 'r1',
    detailsRequired: false,
    requiresExternalPayout: false,
    onDone() {},
    standing: async () => ({ text: '', isSettled: false }),
    tell() {},
  });
  await desk.load();
  const offered = desk.store.getState().accounts.value ?? [];
  expect(offered.filter((option) => !('selectable' in option) || option.selectable).map(({ id }) => id)).toEqual([
    's1',
  ]);
  desk.change({ funding: 'cash_bank', account: { id: 's1', label: 'Shillings' }, supplier: { id: 'x', label: 'X' } });
  await desk.settle();
  const settled = sentRequests.find(({ method }) => method === 'POST');
  expect(settled?.body).toEqual({
    funding_kind: 'cash_bank',
    account_id: 's1',
    supplier_id: 'x',
    confirm_ledger_only: false,
    payment_date: businessDay(),
  });
});
