import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { currentDialog } from '@/platform/dialogs';

import { closeTestLists, openTestList, type TestList } from '../../../../test/openTestList';
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { type Answer, answerRequests, sentRequests, TransportFailure } from '../../../../test/platform/httpTransport';
import { storedTexts } from '../../../../test/platform/keyValueStore';
import { personalKind } from '../list/personalKind';
import { draftRecoverySlice } from '../submission/restorePersonalDraft';
import { createPersonalFinanceRecord, updatePersonalFinanceRecord } from './personalActions';
import { beginPersonalRecordEdit, getNewPersonalForm, getPersonalForms, openPersonalForm } from './personalForms';

const OWNER = '11111111-1111-4111-8111-111111111111';
const TYPED = { owner_id: OWNER, ownerQuery: 'Asha', amount: '400,000', recordDate: '2026-03-05' };
const RECORD = { id: 'abcdefgh-1', owner_id: OWNER, amount: 400_000, expense_date: '2026-03-05' };
const LOST = new TransportFailure('ERR_NETWORK', 'Network Error');
const NONE: Answer = { status: 404, data: { message: 'None.' } };

beforeAll(() => jest.useFakeTimers());
beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));
afterEach(closeTestLists);

const settle = () => jest.advanceTimersByTimeAsync(200_000);

async function openPersonalList(endpoint = '/personal-expenses', userId = '7') {
  const list = openTestList({ endpoint, kinds: [personalKind], userId });
  await settle();
  return list;
}

/** Saves the form while the server gives these answers. Returns what the user reads and the ids that were sent. */
async function post(list: TestList, saves: Answer, match: Answer = NONE) {
  answerRequests(({ method, url }) => {
    if (method === 'POST') return saves;
    return url.includes('/match') ? match : { data: { data: [] } };
  });
  const before = sentRequests.length;
  void createPersonalFinanceRecord(list);
  await settle();
  const dialog = currentDialog();
  dialog?.answer({ label: 'OK', value: false });
  await settle();
  const posts = sentRequests.slice(before).filter(({ method }) => method === 'POST');
  const ids = posts.map(({ body }) => (isJsonRecord(body) ? body.client_request_id : ''));
  return { told: `${dialog?.title}: ${dialog?.message}`, ids: [...new Set(ids)] };
}

it('finds an expense whose answer was lost, after a restart too, and posts it once', async () => {
  answerRequests(() => ({ data: { data: [] } }));
  const first = await openPersonalList();
  openPersonalForm(first, TYPED);
  const lost = await post(first, LOST);
  expect(lost.told).toMatch(/^Not confirmed/);
  first.close();

  const revenues = await openPersonalList('/personal-revenues');
  const strangers = await openPersonalList('/personal-expenses', '8');
  expect([revenues, strangers].map((list) => getNewPersonalForm(list).state.isOpen)).toEqual([false, false]);

  const again = await openPersonalList();
  expect(getNewPersonalForm(again).state).toMatchObject({
    isOpen: true,
    draft: { ...TYPED, submissionId: lost.ids[0] },
  });
  const found = await post(again, LOST, { data: { data: RECORD } });
  expect(found).toEqual({ told: expect.stringMatching(/already saved \(abcdefgh\)/), ids: [] });
  expect([getNewPersonalForm(again).state.isOpen, storedTexts.has('qim_pe_submit_v1')]).toEqual([false, false]);
});

it.each([
  ['/personal-expenses', 'expense_date'],
  ['/personal-revenues', 'revenue_date'],
])('tells what is in the books when %s had the earlier try', async (endpoint, day) => {
  answerRequests(() => ({ data: { data: [] } }));
  const list = await openPersonalList(endpoint);
  openPersonalForm(list, TYPED);
  const { ids } = await post(list, LOST);
  getNewPersonalForm(list).updateDraft({ amount: '450,000' });
  const booked = { id: 'r1', amount: '400000.00', account_book_amount: '153.85', [day]: '2026-03-05' };
  const second = await post(list, { data: { data: booked } });
  expect(second.ids).toEqual(ids);
  expect(second.told).toMatch(/^Booked before: .*TZS 400,000 · USD 153\.85/s);
  expect(getNewPersonalForm(list).state.draft.submissionId).toBe('');
});

it('offers a correction again if its answer is lost', async () => {
  answerRequests(() => ({ data: { data: [] } }));
  const list = await openPersonalList();
  openPersonalForm(list, TYPED);
  await post(list, LOST);
  getNewPersonalForm(list).updateDraft({ amount: '450,000' });
  const corrections: Answer[] = [LOST, { data: { data: { ...RECORD, amount: 450_000 } } }];
  answerRequests(({ method }) => (method === 'PUT' && corrections.shift()) || { data: { data: RECORD } });
  void createPersonalFinanceRecord(list);
  const titles: string[] = [];
  for (let dialogs = 0; dialogs < 4; dialogs += 1) {
    await settle();
    const dialog = currentDialog();
    titles.push(dialog?.title ?? 'none');
    dialog?.answer({ label: 'Correct it', value: true });
  }
  expect(titles).toEqual(['Booked before', 'Not confirmed', 'Booked before', 'Corrected']);
  expect(getNewPersonalForm(list).state.isOpen).toBe(false);
});

it('keeps the form and its id after a refusal, and while a payment is not completed', async () => {
  answerRequests(() => ({ data: { data: [] } }));
  const list = await openPersonalList();
  openPersonalForm(list, TYPED);
  const refused = await post(list, { status: 422, data: { message: 'No.', errors: { expense_date: ['Too old.'] } } });
  expect(getNewPersonalForm(list).state.errors).toEqual({ recordDate: 'Too old.' });
  const unpaid = await post(list, { data: { data: { ...RECORD, payment_completed: false } } });
  expect(unpaid).toEqual({ told: 'Success: Expense saved (abcdefgh) — payment not completed', ids: refused.ids });
  expect(getNewPersonalForm(list).state).toMatchObject({ isOpen: true, draft: { submissionId: refused.ids[0] } });
});

it('keeps a draft that names nobody locked for whom the phone does not remember', async () => {
  const stored = { id: OWNER, draft: { amount: '5' } };
  storedTexts.set('qim_pe_submit_v1', JSON.stringify(stored));
  storedTexts.set('qim_owner_user_cache_v1', JSON.stringify({ id: '7' }));
  answerRequests(() => ({ data: { data: [] } }));
  const recoveries = await Promise.all(['7', '8'].map((userId) => openPersonalList('/personal-expenses', userId)));
  expect(recoveries.map((list) => list.read(draftRecoverySlice).recovery)).toEqual(['offer_restore', 'keep_locked']);
});

it.each([
  ['nobody else has changed the record', {}, null, [{ amount: 500_000 }]],
  ['a colleague has chosen another account', { account_id: 'b' }, { accountQuery: 'Diesel · Ziwa' }, []],
])('names the account of a corrected record: %s', async (_case, colleague, draft, sent) => {
  const accounts = [
    { id: 'a', account_name: 'Fuel', bank_name: 'Ziwa' },
    { id: 'b', account_name: 'Diesel', bank_name: 'Ziwa' },
  ];
  let record: JsonRecord = { ...RECORD, account_id: 'a', account: null };
  answerRequests(({ url }) => ({ data: { data: url.includes('/bank-accounts') ? accounts : [record] } }));
  const list = await openPersonalList();
  const [row = {}] = list.rows('visible');
  beginPersonalRecordEdit(list, row);
  const getForm = () => getPersonalForms(list).getForm(list, RECORD.id);
  getForm().updateText('amount', '500,000');
  record = { ...record, ...colleague };
  void updatePersonalFinanceRecord(list, row, list.reload);
  await settle();
  expect(sentRequests.flatMap(({ method, body }) => (method === 'PUT' ? [body] : []))).toEqual(sent);
  if (draft) expect(getForm().state.draft).toMatchObject(draft);
});
