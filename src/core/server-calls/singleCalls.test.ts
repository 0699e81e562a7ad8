/*
 * Tests small calls to single addresses: digests by mail, kilometres, the assistant, order
 * payments, log entries and supplier balances. Stubbed answers record the requests, and new
 * answers clear that record, so sent() shows only what came after them. Supplier balances wait for
 * one another, so their tests use fake timers.
 */
import { beginAuthSessionChange } from '@/core/http/sessionEpoch';
import { fastForward } from '../../../test/fastForward';
import { answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { fetchAssistantAsk, fetchAssistantPersonalBrief } from './assistantCalls';
import { deleteActivityLog } from './deleteActivityLog';
import { fetchFleetDailyKm } from './fleetDailyKm';
import { fetchOrderPaymentsList } from './orderPayments';
import { sendDailyActivityDigestEmail, sendDailyFleetKmDigestEmail } from './reportMailCalls';
import { fetchSupplierBalanceDetailAuthed } from './supplierBalanceQueue';

// Some tests switch to fake timers, which would otherwise stay on for the next one.
afterEach(() => jest.useRealTimers());

function sent(): readonly string[] {
  return sentRequests.map(({ method, url }) => `${method} ${url.replace(/^.*\/api/, '')}`);
}

it('writes the address of each call', async () => {
  answerRequests(() => ({ data: [] }));
  await fetchFleetDailyKm('t', '', { live: true });
  await fetchFleetDailyKm('t');
  // Spaces around the date are cut, and the focus 'all' adds no parameter.
  await fetchAssistantPersonalBrief('t', { date: ' 2026-10-01', focus: 'all' });
  await sendDailyActivityDigestEmail('t', '2026-10-01 ');
  await sendDailyFleetKmDigestEmail('t');
  await deleteActivityLog('t', ' 7/8 ');
  // A blank id fails before a request is sent, so the list below has no entry for it. The slash in
  // 7/8 becomes %2F and can't split the path.
  await expect(deleteActivityLog('t', ' ')).rejects.toThrow('Missing activity log id');
  expect(sent()).toEqual([
    'GET /tracking/fleet-daily-km?live=1',
    'GET /tracking/fleet-daily-km',
    'GET /assistant/personal-brief?date=2026-10-01',
    'POST /activity-logs/send-daily-digest?date=2026-10-01',
    'POST /fleet/send-daily-km-digest',
    'DELETE /activity-logs/7%2F8',
  ]);
});

it('asks the assistant only with what is known, and reads its answer', async () => {
  answerRequests(() => ({ data: { data: { answer: ' Ndiyo. ', source: null } } }));
  await expect(fetchAssistantAsk('t', ' Lori? ', [], { isAdmin: false, displayName: '' })).resolves.toEqual({
    answer: 'Ndiyo.',
  });
  // The empty name and the empty list are left out, while false is sent as a value.
  expect(sentRequests[0]?.body).toEqual({ question: 'Lori?', is_admin: false });
  answerRequests(() => ({ data: [] }));
  await expect(fetchAssistantAsk('t', 'Lori?', [])).resolves.toEqual({ answer: '' });
});

it('fails when the server says that it sent no mail', async () => {
  answerRequests(() => ({ data: { success: false, message: 'The mail server is down.' } }));
  await expect(sendDailyFleetKmDigestEmail('t')).rejects.toThrow('The mail server is down.');
});

it('reads the order payments of old and new servers', async () => {
  // Status 405 makes the call try a method other than GET. A 403 doesn't, as the single GET below
  // shows.
  answerRequests(({ method }) => (method === 'GET' ? { status: 405, data: {} } : { data: { data: [1] } }));
  await expect(fetchOrderPaymentsList('t')).resolves.toEqual([1]);
  answerRequests(() => ({ status: 403, data: {} }));
  await expect(fetchOrderPaymentsList('t')).rejects.toMatchObject({ status: 403 });
  expect(sent()).toEqual(['GET /order-payments']);
});

it('asks for one supplier balance at a time, and once for callers who wait together', async () => {
  jest.useFakeTimers();
  const times: number[] = [];
  answerRequests(({ url }) => {
    times.push(Date.now());
    return url.endsWith('/a') ? { status: 404, data: {} } : { data: {} };
  });
  // Four calls make two requests: ' a ' shares the one for 'a', and the blank id resolves without
  // any. The 404 for 'a' doesn't stop 'b', which follows at least 240 ms later.
  const calls = ['a', 'b', ' a ', ' '].map((id) => fetchSupplierBalanceDetailAuthed(id, 't'));
  const outcomes = await fastForward(Promise.allSettled(calls));
  expect(outcomes.map(({ status }) => status)).toEqual(['rejected', 'fulfilled', 'rejected', 'fulfilled']);
  expect(sent()).toEqual(['GET /supplier-balances/a', 'GET /supplier-balances/b']);
  const [first = 0, second = 0] = times;
  expect(second - first).toBeGreaterThanOrEqual(240);
});

it('asks a busy server for a balance again, but not for ever', async () => {
  jest.useFakeTimers();
  // Each request counts busy down, so the sixth gets the balance. With 1000 the retries end first,
  // and the 503 reaches the caller.
  let busy = 5;
  answerRequests(() => (busy-- > 0 ? { status: 503, data: {} } : { data: { total_amount: 5 } }));
  await expect(fastForward(fetchSupplierBalanceDetailAuthed('c', 't'))).resolves.toEqual({ total_amount: 5 });
  busy = 1_000;
  await expect(fastForward(fetchSupplierBalanceDetailAuthed('c', 't'))).rejects.toMatchObject({ status: 503 });
});

it('asks for no further balance once the session has ended', async () => {
  jest.useFakeTimers();
  answerRequests(() => ({ status: 503, data: {}, headers: { 'retry-after': '0.3' } }));
  const calls = Promise.allSettled(['d', 'e'].map((id) => fetchSupplierBalanceDetailAuthed(id, 't')));
  // After three requests, the client has given up on the first balance, which now waits to be requested again.
  while (sentRequests.length < 3) await jest.advanceTimersByTimeAsync(50);
  beginAuthSessionChange();
  // Saved now, because the new answers below clear the list.
  const asked = sent();
  answerRequests(() => ({ data: {} }));
  // The next session must not get the answer to a request of the previous one.
  await expect(fastForward(fetchSupplierBalanceDetailAuthed('e', 't'))).resolves.toEqual({});
  // Both old calls fail, even the one for 'e' that was never sent. The request for 'e' in the list
  // belongs to the new session.
  expect((await calls).map(({ status }) => status)).toEqual(['rejected', 'rejected']);
  expect([new Set(asked), sent()]).toEqual([new Set(['GET /supplier-balances/d']), ['GET /supplier-balances/e']]);
});
