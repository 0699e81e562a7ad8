import { parseSupplierSelectedBalance } from '@/finance/payments/supplier-funds/supplierSelectedBalance';
import { currentDialog } from '@/platform/dialogs';
import { parseStoredBalanceTransferSubmission } from '@/records/treasury/unconfirmedTransfer';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { type Answer, answerRequests, sentRequests, TransportFailure } from '../../../../test/platform/httpTransport';
import { storedTexts } from '../../../../test/platform/keyValueStore';
import { balanceTransferKind } from '../list/balanceTransferKind';
import { submitBalanceTransfer, transferForms } from './balanceTransferForm';
import { saveTransferEdit, startTransferEdit } from './transferCorrections';

beforeAll(() => jest.useFakeTimers());
beforeEach(() => {
  setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } });
  storedTexts.clear();
});
afterEach(closeTestLists);

const LOST = new TransportFailure('ERR_NETWORK', 'Network Error');
const FOUND: Answer = { data: { data: { id: 'unlisted', amount: 5000 } } };
const NONE: Answer = { status: 404, data: { message: 'There is no such transfer.' } };

/** Fills in and sends the form. Returns the ids that were sent and what the user reads. */
async function transfer(
  amount: string,
  answer: (id: string) => Answer,
  [before, after]: readonly [Answer, Answer] = [NONE, NONE],
) {
  const ids: string[] = [];
  answerRequests(({ method, url, body }) => {
    if (method === 'POST') {
      const { id } = JSON.parse(JSON.stringify(body));
      ids.push(id);
      return answer(id);
    }
    if (/balance-transfers?\//.test(url)) return ids.length > 0 ? after : before;
    return { data: { data: [{ id: 'listed', amount: 5000 }] } };
  });
  const list = openTestList({ endpoint: '/balance-transfer', kinds: [balanceTransferKind] });
  await jest.advanceTimersByTimeAsync(1000);
  const form = () => transferForms.getForm(list, NEW_RECORD_ID);
  const [from, to] = ['a', 'b'].map((id) => ({ id, label: `Firm ${id}` }));
  form().updateDraft({ from, to, amount, date: '2026-03-05' });
  void submitBalanceTransfer(list, null);
  await jest.advanceTimersByTimeAsync(200_000);
  const dialog = currentDialog();
  dialog?.answer({ label: 'OK', value: 'ok' });
  return { ids: [...new Set(ids)], title: dialog?.title, isEmptied: form().state.draft.amount === '' };
}

const pending = () =>
  parseStoredBalanceTransferSubmission([...storedTexts.values()].find((text) => text.includes('spec')) ?? null);

it('sends a transfer again under its id until it is confirmed, and then forgets the id', async () => {
  const lost = await transfer('4,000', () => LOST);
  expect(lost).toMatchObject({ title: 'Create failed', isEmptied: false });
  expect(pending()).toEqual({ spec: 'a|b|4000|2026-03-05', id: lost.ids[0] });
  const saved = await transfer('4,000', (id) => ({ data: { data: { id } } }));
  expect(saved).toEqual({ ids: lost.ids, title: 'Booked once', isEmptied: true });
  expect(pending()).toBeNull();
  const next = await transfer('4,000', (id) => ({ data: { data: { id } } }));
  expect(next.ids).not.toEqual(lost.ids);
});

it('moves no more than the sender has', () => {
  answerRequests(() => ({ data: { data: [] } }));
  const list = openTestList({ endpoint: '/balance-transfer' });
  const form = () => transferForms.getForm(list, NEW_RECORD_ID);
  const [from, to] = ['a', 'b'].map((id) => ({ id, label: `Firm ${id}` }));
  form().updateDraft({ from, to, amount: '1,500', date: '2026-03-05' });
  const balance = parseSupplierSelectedBalance({ supplierId: 'a', balanceRaw: { available_amount: 900 } });
  void submitBalanceTransfer(list, balance);
  expect(form().state.errors.amount).toMatch(/TZS 900/);
  currentDialog()?.answer({ label: 'OK', value: undefined });
});

it.each<readonly [string, Answer, lookups: readonly [Answer, Answer], string, boolean]>([
  ['the server has it', LOST, [NONE, FOUND], 'Transfer complete', true],
  ['nobody knows', LOST, [NONE, LOST], 'Not confirmed', false],
  ['it is refused', { status: 422, data: { message: 'Closed.' } }, [NONE, NONE], 'Create failed', false],
  ['the list has an equal one', { data: { data: { id: 'listed' } } }, [NONE, NONE], 'Booked before', false],
  ['the server has an equal one', FOUND, [FOUND, FOUND], 'Booked before', false],
])('tells how a transfer ended: %s', async (_case, answer, lookups, title, isEmptied) => {
  expect(await transfer('5,000', () => answer, lookups)).toMatchObject({ title, isEmptied });
});

const BOOKED = {
  id: 't',
  from_supplier_id: 'a',
  from_supplier_name: 'Puma',
  to_supplier_id: 'b',
  to_supplier_name: 'Gurudumu',
  amount: 500_000.5,
  date: '2026-03-05',
  description: 'Diesel',
};

const SENT = {
  from_supplier_id: 'a',
  to_supplier_id: 'b',
  amount: '500000.5',
  date: '2026-03-05',
  description: 'Diesel',
};

it.each([
  [
    'another field',
    { note: 'Tyres' },
    { to_supplier_id: 'c', to_supplier_name: 'Kilimo' },
    { to_supplier_id: 'c', description: 'Tyres' },
    {},
  ],
  [
    'the same field',
    { amount: '450,000' },
    { amount: 400_000 },
    { amount: '450000' },
    { amount: expect.stringContaining('TZS 400,000.') },
  ],
  [
    'the same supplier',
    { from: { id: 'd', label: 'Ziwa' } },
    { from_supplier_id: 'c', from_supplier_name: 'Kilimo' },
    { from_supplier_id: 'd' },
    { from: expect.stringContaining('Kilimo') },
  ],
])('keeps what a colleague has corrected meanwhile: %s', async (_case, typed, correction, sent, errors) => {
  answerRequests(({ method, url }) => {
    if (method !== 'GET') return { data: { data: {} } };
    return { data: { data: url.endsWith('/t') ? { ...BOOKED, ...correction } : [BOOKED] } };
  });
  const list = openTestList({ endpoint: '/balance-transfer', kinds: [balanceTransferKind] });
  const bodies = () => sentRequests.flatMap(({ method, body }) => (method === 'GET' ? [] : [body]));
  const save = async () => {
    saveTransferEdit(list, BOOKED, list.reload);
    await jest.advanceTimersByTimeAsync(60_000);
    currentDialog()?.answer({ label: 'OK', value: undefined });
  };
  startTransferEdit(list, BOOKED);
  transferForms.getForm(list, 't').updateDraft(typed);
  await save();
  expect(transferForms.getForm(list, 't').state.errors).toEqual(errors);
  if (Object.keys(errors).length > 0) {
    expect(bodies()).toEqual([]);
    await save();
  }
  expect(bodies()).toEqual([{ ...SENT, ...sent }]);
});
