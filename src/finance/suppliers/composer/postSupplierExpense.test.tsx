/*
 * Follows one bill through a lost answer, a late confirmation and a second bill, against a fake
 * transport and fake timers. The point is `client_request_id`: it must stay the same until the
 * first bill is confirmed, even if the draft changes meanwhile, and be a new one afterwards.
 */
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { currentDialog } from '@/platform/dialogs';

import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { type Answer, answerRequests, TransportFailure } from '../../../../test/platform/httpTransport';
import { supplierKind } from '../list/supplierKind';
import { postSupplierExpense } from './postSupplierExpense';
import {
  getSupplierExpenseForm,
  startSupplierExpenseComposer,
  toggleSupplierExpenseComposer,
} from './supplierComposer';

const id = (digit: number) => `${digit}1111111-1111-4111-8111-111111111111`;
const SUPPLIER = { id: id(1), supplier_name: 'Mti Tyres' };

beforeAll(() => jest.useFakeTimers());
beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));
afterEach(closeTestLists);

/**
 * Advances five minutes of fake time and lets pending promises run, so that a post reaches its
 * dialog without real waiting.
 */
const settle = () => jest.advanceTimersByTimeAsync(300_000);

/**
 * Answers the open dialog with its first choice and returns its text, which was read beforehand.
 * Without a dialog the text is "undefined: undefined", which fails the checks.
 */
function close(): string {
  const dialog = currentDialog();
  if (dialog?.choices[0]) dialog.answer(dialog.choices[0]);
  return `${dialog?.title}: ${dialog?.message}`;
}

it('books a bill once although its answer was lost, its form hidden, and its route and amount changed', async () => {
  const posted: JsonRecord[] = [];
  // Read anew for each POST, so assigning it later changes what the next request gets.
  let save: Answer = new TransportFailure('ERR_NETWORK', 'Network Error');
  answerRequests(({ method, body }) => {
    if (method !== 'POST') return { data: { data: [] } };
    posted.push(isJsonRecord(body) ? body : {});
    return save;
  });
  const list = openTestList({ endpoint: '/suppliers', kinds: [supplierKind] });
  const form = () => getSupplierExpenseForm(list, SUPPLIER);
  const post = async () => {
    // Not awaited, since the post may wait for the dialog that `close` answers.
    void postSupplierExpense(list, SUPPLIER, async () => {});
    await settle();
    return close();
  };
  startSupplierExpenseComposer(list, SUPPLIER, 'single');
  form().updateDraft({ route_id: id(2), expense_type_id: '4', amount: '90,000', expense_date: '2026-03-05' });
  expect(await post()).toMatch(/^Not confirmed/);

  // Hides the form and shows it again.
  toggleSupplierExpenseComposer(list, SUPPLIER);
  toggleSupplierExpenseComposer(list, SUPPLIER);
  form().updateDraft({ route_id: id(3), amount: '95,000' });
  expect(await post()).toMatch(/^Not confirmed/);
  save = { data: { data: { id: 'E1', total_amount: 90_000, route_id: id(2) } } };
  expect(await post()).toMatch(/^Booked before: .*TZS 90,000/s);
  // Counts distinct ids, however often a request was sent.
  const keys = () => new Set(posted.map((body) => body.client_request_id)).size;
  // The confirmed bill is the one of 90,000, so the form stays open with the changed amount, still
  // to be posted.
  expect([keys(), form().state.isOpen, form().state.draft.amount]).toEqual([1, true, '95,000']);

  save = { data: { data: { id: 'E2' } } };
  expect(await post()).toMatch(/^Success/);
  expect(keys()).toBe(2);
  expect(form().state).toMatchObject({ isOpen: false, draft: { supplier_query: 'Mti Tyres', amount: '' } });

  // A day later, a newly started form must have the new day's date, not the one from when the
  // draft was reset.
  await jest.advanceTimersByTimeAsync(24 * 60 * 60 * 1000);
  startSupplierExpenseComposer(list, SUPPLIER, 'single');
  expect(form().state.draft.expense_date).toBe(businessDay());
});
