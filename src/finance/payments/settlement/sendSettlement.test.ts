import { type Answer, answerRequests, sentRequests, TransportFailure } from '../../../../test/platform/httpTransport';
import { sendSettlement } from './sendSettlement';
import type { SettlementRequest } from './settlementRequest';

const request: SettlementRequest = { funding: 'cash_bank', items: [], payment_date: '2026-03-02' };
const lost = new TransportFailure('ECONNABORTED', 'timeout');
const ok = { data: { success: true } };

let now = 1;
beforeEach(() => jest.spyOn(Date, 'now').mockImplementation(() => now++));
afterEach(() => jest.restoreAllMocks());

/** Pays an order once for each answer and tells under which key each try went out, in the order of the keys. */
async function keysOfTries(id: string, answers: readonly Answer[], outstanding = answers.map(() => 100)) {
  const left = [...answers];
  answerRequests(() => left.shift() ?? {});
  for (const [index] of answers.entries()) {
    const owed = [{ kind: 'stock_order', id, outstanding: outstanding[index] ?? 0 }];
    await sendSettlement('token', owed, request).catch(() => {});
  }
  const keys = sentRequests.map(({ body }) => JSON.parse(JSON.stringify(body)).client_request_key);
  return keys.map((key) => [...new Set(keys)].indexOf(key));
}

it.each<[string, readonly Answer[], readonly number[]]>([
  ['after a lost answer', [lost, lost, ok, ok], [0, 0, 0, 1]],
  ['after a server that broke down over it', [{ status: 500 }, ok], [0, 0]],
  ['after a refusal', [{ status: 422 }, { data: { success: false } }, ok], [0, 1, 2]],
  ['after a busy answer to a try that followed a lost one', [lost, { status: 503 }, { status: 429 }, ok], [0, 0, 0, 0]],
])('sends each press once, and keeps the key: %s', async (name, answers, keys) => {
  expect(await keysOfTries(name, answers)).toEqual(keys);
});

it('takes a payment for another one once the order shows the first', async () => {
  expect(await keysOfTries('part', [lost, ok], [100, 60])).toEqual([0, 1]);
});

it('tells when the books may hold an earlier try with other figures', async () => {
  const owed = [{ kind: 'stock_order', id: 'changed', outstanding: 100 }];
  answerRequests(() => lost);
  await sendSettlement('token', owed, request).catch(() => {});
  answerRequests(() => ok);
  const next = { ...request, payment_date: '2026-03-03' };
  expect(await sendSettlement('token', owed, next)).toEqual({ mayBeEarlierTry: true });
  expect(await sendSettlement('token', owed, next)).toEqual({ mayBeEarlierTry: false });
});
