import { closeSubmission, getUnconfirmedSubmissions } from '@/core/http/submissionMemory';
import { currentDialog } from '@/platform/dialogs';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';

import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { answerRequests, routeMissing, sentRequests } from '../../../../test/platform/httpTransport';
import { calculateAccountExchange } from './accountExchange';
import { buildVoucherTransfer, movementForms, prefillMovementForm, submitBankFlowCreate } from './accountFlows';
import { accountTransferForms, submitAccountTransfer } from './accountMoney';

const flows: RecordKind = { start: prefillMovementForm };
const ACCOUNT = '0d9e1c52-7f4b-4c8e-9b1a-2f3c4d5e6f70';

beforeAll(() => jest.useFakeTimers());
beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));
afterEach(async () => {
  closeTestLists();
  for (const { key } of getUnconfirmedSubmissions()) await closeSubmission(key);
});
const settle = (ms = 1000) => jest.advanceTimersByTimeAsync(ms);

it('fills the form once for the account that the module was opened on, and leaves it closed afterwards', async () => {
  answerRequests(() => ({ data: { data: [{ id: ACCOUNT, account_name: 'Ops' }] } }));
  const list = openTestList({ endpoint: '/cash-transfer', focusId: ACCOUNT, kinds: [flows] });
  await settle();
  const form = () => movementForms.getForm(list, NEW_RECORD_ID);
  expect(form().state).toMatchObject({ isOpen: true, draft: { fromAccount: { id: ACCOUNT, label: 'Ops' } } });
  form().updateDraft({ fromAccount: { id: '', label: '' } });
  form().close();
  await list.reload();
  await settle();
  expect(form().state).toMatchObject({ isOpen: false, draft: { fromAccount: { id: '' } } });
  list.change({ opening: 'again' });
  await settle();
  expect(form().state).toMatchObject({ isOpen: true, draft: { fromAccount: { id: ACCOUNT } } });
});

it.each([
  ['a supplier', ACCOUNT, 'Kilimo'],
  ['one of its top-ups', 't1', ''],
])('fills in the supplier of a top-up when the list was opened on %s', async (_what, focusId, label) => {
  answerRequests(() => ({ data: { data: [{ id: ACCOUNT, supplier_name: 'Kilimo' }] } }));
  const list = openTestList({ endpoint: '/supplier-topups', focusId, kinds: [flows] });
  await settle();
  expect(movementForms.getForm(list, NEW_RECORD_ID).state.draft.supplier.label).toBe(label);
});

it.each([
  [404, ['/supplier-topups', '/supplier-topup']],
  [500, ['/supplier-topups']],
])('takes the other address of top-ups only where the first is unknown: %i', async (status, paths) => {
  answerRequests(({ method, url }) => {
    if (method === 'GET') return { data: { data: [] } };
    return url.endsWith('/supplier-topup') ? { data: { data: {} } } : status === 404 ? routeMissing : { status };
  });
  const list = openTestList({ endpoint: '/supplier-topups', kinds: [flows] });
  const [fromAccount, supplier] = [ACCOUNT, 's'].map((id) => ({ id, label: id }));
  movementForms
    .getForm(list, NEW_RECORD_ID)
    .updateDraft({ amount: '5,000', date: '2026-03-05', fromAccount, supplier });
  void submitBankFlowCreate(list);
  await settle(60_000);
  const writes = sentRequests.filter(({ method }) => method === 'POST');
  expect(writes.map(({ url }) => url.replace('http://api.test/api', ''))).toEqual(paths);
  const keys = writes.map(({ body }) => JSON.parse(JSON.stringify(body)).client_request_key);
  expect(new Set(keys).size).toBe(1);
});

it('puts both currencies of a transfer on its voucher', () => {
  const { draft } = movementForms.getForm(openTestList({ endpoint: '/cash-transfer' }), NEW_RECORD_ID).state;
  const exchange = calculateAccountExchange('TZS', 'USD', '250,000', '2,500');
  const currencies = { from_account_currency: 'TZS', to_account_currency: 'USD' };
  expect(buildVoucherTransfer({}, draft, exchange)).toMatchObject({ ...currencies, converted_amount: 100 });
});

/** Closes all open dialogs one after the other, and returns their titles. */
function toldTitles(): readonly string[] {
  const dialog = currentDialog();
  if (!dialog) return [];
  dialog.answer({ label: 'OK', value: undefined });
  return [dialog.title, ...toldTitles()];
}

it.each([
  [503, 'supplier', 'Success'],
  [502, 'supplier', 'Booked once'],
  [502, 'bank', 'Success'],
] as const)('after a top-up that ended in %i, the next press, for a %s, says what is in the books', async (...row) => {
  const [status, target, title] = row;
  let isBack = false;
  answerRequests(({ method }) => (method === 'GET' || isBack ? { data: { data: {} } } : { status }));
  const list = openTestList({ endpoint: '/bank-accounts' });
  const press = async () => {
    void submitAccountTransfer(list, { id: ACCOUNT });
    await settle(120_000);
    return toldTitles();
  };
  const other = { id: 'o', label: 'o' };
  const form = accountTransferForms.getForm(list, ACCOUNT);
  form.updateDraft({ amount: '5,000', date: '2026-03-05', target: 'supplier', supplier: other, toAccount: other });
  toldTitles();
  await press();
  isBack = true;
  form.updateDraft({ target });
  expect(await press()).toEqual([title]);
});
