import { currentDialog } from '@/platform/dialogs';

import { type Answer, answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { storedTexts } from '../../../test/platform/keyValueStore';
import { confirmPossibleDuplicate } from './confirmPossibleDuplicate';
import {
  closePaidRecords,
  closeSettledPayments,
  getUnconfirmedSubmissions,
  loadUnconfirmedSubmissions,
  resendSubmission,
  type Submission,
  type SubmissionOutcome,
  submitOnce,
} from './submissionMemory';
import { mayStillBeAnswered } from './unconfirmedSubmission';

const LOST = new TransportFailure('ECONNABORTED', 'timeout');
const BUSY = { status: 503 };
const OK = { data: { success: true, data: { id: 1 } } };
const REFUSED = { status: 422 };

const cost = (content: object, more: Partial<Submission> = {}): Submission => ({
  path: '/costs',
  content: { ...content },
  ...more,
});
const diesel = cost({ amount: 100, supplier: 'A' });

beforeEach(async () => {
  storedTexts.clear();
  await loadUnconfirmedSubmissions();
  answerRequests(() => OK);
});

/** Returns the outcomes, and which requests shared a key: "001" means that only the third had a new one. */
async function sendAll(tries: readonly (readonly [Submission, Answer])[]) {
  const statuses: SubmissionOutcome['status'][] = [];
  answerRequests(() => tries[statuses.length]?.[1] ?? OK);
  for (const [submission] of tries) statuses.push((await submitOnce('token', submission)).status);
  const keys = sentRequests.map(({ headers }) => headers['Idempotency-Key']);
  return [statuses.join(', '), keys.map((key) => [...new Set(keys)].indexOf(key)).join('')];
}

const order = (amount: number, ...ids: readonly number[]) =>
  cost({ amount, ids }, { records: ids.map((id) => `stock-order:${id}` as const) });

it.each<[string, Parameters<typeof sendAll>[0], string, string]>([
  [
    'a lost answer',
    [
      [diesel, LOST],
      [diesel, OK],
      [diesel, OK],
    ],
    'unknown, booked, booked',
    '001',
  ],
  [
    'a server that broke down',
    [
      [diesel, { status: 500 }],
      [diesel, OK],
    ],
    'unknown, booked',
    '00',
  ],
  [
    'a refusal',
    [
      [diesel, REFUSED],
      [diesel, BUSY],
      [diesel, OK],
    ],
    'refused, refused, booked',
    '012',
  ],
  [
    'a busy server after a lost answer',
    [
      [diesel, LOST],
      [diesel, BUSY],
      [diesel, OK],
    ],
    'unknown, unknown, booked',
    '000',
  ],
  [
    'a server that still works on the first try',
    [
      [diesel, LOST],
      [diesel, { status: 409, data: { error: 'A request with this Idempotency-Key is being processed.' } }],
      [diesel, OK],
    ],
    'unknown, unknown, booked',
    '000',
  ],
  [
    'a colleague without the right, after a lost answer',
    [
      [diesel, LOST],
      [diesel, { status: 403 }],
      [diesel, OK],
    ],
    'unknown, unknown, booked',
    '000',
  ],
  [
    'other content in a form opened anew',
    [
      [diesel, LOST],
      [cost({ amount: 100, supplier: 'B' }), OK],
    ],
    'unknown, booked',
    '01',
  ],
  [
    'other content in the same form',
    [
      [cost({ amount: 100 }, { form: 'f' }), LOST],
      [cost({ amount: 200 }, { form: 'f' }), OK],
    ],
    'unknown, booked before',
    '00',
  ],
  [
    'a batch of which a part is paid alone',
    [
      [order(9, 1, 2), LOST],
      [order(5, 2), OK],
      [order(9, 1, 2), OK],
      [order(5, 2), OK],
    ],
    'unknown, held, booked, booked',
    '001',
  ],
  [
    'a batch that is refused after a lost answer, so that its parts are paid alone',
    [
      [order(9, 1, 2), LOST],
      [order(9, 1, 2), REFUSED],
      [order(5, 2), OK],
    ],
    'unknown, refused, booked',
    '001',
  ],
])('knows what is the same submission: %s', async (_case, tries, statuses, keys) => {
  expect(await sendAll(tries)).toEqual([statuses, keys]);
});

it.each([
  [{ amount: '200.00', supplier: 'A', note: undefined }, 'booked'],
  [{ amount: '200', supplier: 'B' }, 'booked before'],
  [{ amount: 100, supplier: 'A' }, 'booked before'],
])('holds the answer %j against everything that was sent', async (holds, status) => {
  const form = { form: 'f', judge: () => ({ bookedFields: holds }) };
  const tries = [
    [cost({ amount: 100, supplier: 'A', note: '' }, form), LOST],
    [cost({ amount: 200, supplier: 'A', note: '' }, form), OK],
  ] as const;
  expect((await sendAll(tries))[0]).toBe(`unknown, ${status}`);
});

it.each([
  [{ amount: '200.00', day: '2026-03-05T00:00:00Z' }, 'booked'],
  [{ amount: 100, day: '2026-03-05' }, 'booked before'],
  [{ day: '2026-03-05' }, 'booked before'],
])('tells by the record %j which of two contents the books hold, and what would correct it', async (record, status) => {
  const sent = (amount: number, note?: string) => cost({ amount, day: '2026-03-05', note }, { form: 'f' });
  answerRequests(() => LOST);
  await submitOnce('token', sent(100, 'x'));
  answerRequests(() => ({ data: { data: record } }));
  const outcome = await submitOnce('token', sent(200));
  expect(outcome).toMatchObject({
    status,
    ...(status === 'booked before' && { changes: { amount: 200, note: null } }),
  });
});

it('gives two presses at the same moment one key, also when both are the first', async () => {
  const outcomes = await Promise.all([submitOnce('token', diesel), submitOnce('token', diesel)]);
  expect(outcomes.map(({ status }) => status)).toEqual(['booked', 'booked']);
  expect(new Set(sentRequests.map(({ headers }) => headers['Idempotency-Key'])).size).toBe(1);
});

it('has a submission sent again from elsewhere, unless only its status may be asked for', async () => {
  answerRequests(() => LOST);
  await submitOnce('token', order(9, 1));
  const [open] = getUnconfirmedSubmissions();
  if (!open) throw new Error('Nothing is open.');
  answerRequests(() => OK);
  expect(await resendSubmission('token', open)).toMatchObject({ status: 'booked', isRepeat: true });
  expect(sentRequests[0]?.body).toMatchObject({ amount: 9, ids: [1], client_request_key: open.key });

  answerRequests(() => LOST);
  await submitOnce('token', { ...order(9, 1), blocksResend: true });
  expect(await submitOnce('token', { ...order(9, 1), blocksResend: true })).toMatchObject({ status: 'held' });
  // The server was asked before the payment could reach it, so the payment stays open.
  await closeSettledPayments(['stock-order:1'], 0);
  expect(getUnconfirmedSubmissions()).toHaveLength(1);
  await closeSettledPayments(['stock-order:1'], Date.now());
  expect(getUnconfirmedSubmissions()).toEqual([]);
});

it('waits for no answer beyond its time, when the clock ran ahead while it was sent', async () => {
  const now = jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 86_400_000);
  answerRequests(() => LOST);
  await submitOnce('token', order(9, 1));
  const isWaitedFor = () => getUnconfirmedSubmissions().map((open) => mayStillBeAnswered(open));
  now.mockReturnValue(Date.now() - 1000);
  expect(isWaitedFor()).toEqual([true]);
  now.mockRestore();
  expect(isWaitedFor()).toEqual([false]);
});

it('keeps the rest of a batch together of which the books have a part', async () => {
  answerRequests(() => LOST);
  await submitOnce('token', order(9, 1, 2, 3));
  await closePaidRecords(['stock-order:1']);
  expect(await sendAll([[order(5, 2), OK]])).toEqual(['held', '']);
  await closePaidRecords(['stock-order:2', 'stock-order:3']);
  expect(getUnconfirmedSubmissions()).toEqual([]);
});

it('keeps what a newer version of the app has saved about its payments, which may be open in another tab', async () => {
  const newer = { key: 'k', path: '/cards', contents: [{ amount: 5 }], records: ['fuel-card:7'], approvedBy: 'Asha' };
  storedTexts.set('harbo.open-submissions.v1', JSON.stringify({ open: [newer], later: ['another kind of note'] }));
  answerRequests(() => LOST);
  await submitOnce('token', diesel);
  const stored = JSON.parse(storedTexts.get('harbo.open-submissions.v1') ?? '');
  expect(stored).toMatchObject({ open: [newer, { path: '/costs' }], later: ['another kind of note'] });
});

it.each([
  ['looks like the corrected version of an unconfirmed one', 'b', LOST],
  ['was refused after its first answer was lost', 'a', REFUSED],
])('asks before a payment is sent that %s', async (_case, form, last) => {
  const typed = (from: string, amount: number) =>
    cost({ amount, note: from }, { form: from, identifyingFields: ['amount'] });
  await sendAll([
    [typed('a', 100), LOST],
    [typed('a', 200), last],
  ]);
  for (const value of [false, true]) {
    const answer = confirmPossibleDuplicate(typed(form, 200));
    await new Promise(setImmediate);
    expect(currentDialog()?.title).toBe('Recorded before?');
    currentDialog()?.answer({ label: '', value });
    expect(await answer).toBe(value);
  }
});
