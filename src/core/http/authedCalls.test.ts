import { type Answer, answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import {
  fetchAuthedBinary,
  fetchAuthedResource,
  fetchAuthedResourcePost,
  mutateAuthedResource,
  mutateAuthedResourceWithRetry,
} from './authedCalls';
import { beginAuthSessionChange } from './sessionEpoch';

function answerInTurn(...answers: readonly Answer[]): void {
  answerRequests(() => answers[Math.min(sentRequests.length, answers.length) - 1] ?? {});
}

const fileOf = (text: string): Answer => ({ data: new TextEncoder().encode(text).buffer });

it.each([' k-1 ', '  ', 'imp-‘grease'])(
  'sends the idempotency key "%s" in the header and in the body',
  async (idempotencyKey) => {
    answerInTurn({ data: { success: true, data: ' ' } });
    const answer = await mutateAuthedResource('POST', '/invoices', 't', { amount: 5 }, { idempotencyKey });

    // Headers can't carry the quotation mark, so its character code replaces it.
    const key = idempotencyKey.trim().replace('‘', 'u2018');
    expect(answer).toBe(' ');
    expect(sentRequests[0]?.headers['Idempotency-Key']).toBe(key || undefined);
    expect(sentRequests[0]?.body).toEqual(key ? { amount: 5, client_request_key: key } : { amount: 5 });
  },
);

it('fails in the words of a server that refuses with status 200', async () => {
  answerInTurn({ data: { success: false, message: 'validation error', errors: { amount: ['Too low.'] } } });
  const words = 'Some fields need attention\n\nAmount: Too low.';
  await expect(mutateAuthedResource('POST', '/invoices', 't')).rejects.toThrow(words);
  answerInTurn({ data: { success: 0, message: 'No funds.' } });
  await expect(mutateAuthedResource('POST', '/cash-withdraw', 't')).rejects.toThrow('No funds.');
  const refusedInside = { data: { success: true, data: { success: false, message: 'No funds.' } } };
  answerInTurn(refusedInside);
  await expect(mutateAuthedResource('POST', '/cash-withdraw', 't')).rejects.toThrow('No funds.');
  expect(await mutateAuthedResource('POST', '/login-test', 't', {}, { isTest: true })).toMatchObject({
    success: false,
  });
  // Without the check, this refusal would look like a list without rows.
  answerInTurn({ data: { success: false, message: 'The books are closed.', data: [] } });
  await expect(fetchAuthedResource('/invoices', 't')).rejects.toThrow('The books are closed.');
  await expect(fetchAuthedResourcePost('/invoices/list', 't')).rejects.toThrow('The books are closed.');
});

it('does not call a write refused whose answer reports a crash', async () => {
  answerInTurn({ data: { message: 'SQLSTATE[HY000]', exception: 'QueryException' } });
  await expect(mutateAuthedResource('POST', '/invoices', 't')).rejects.toMatchObject({ isUnconfirmedWrite: true });
  await expect(fetchAuthedResource('/invoices', 't')).rejects.toMatchObject({ isUnconfirmedWrite: false });
});

it('waits between the attempts of a write that the server is too busy for', async () => {
  jest.useFakeTimers();
  const sentAt: number[] = [];
  const start = Date.now();
  answerRequests(() => {
    sentAt.push(Date.now() - start);
    return sentAt.length < 3 ? { status: 429 } : { data: { data: 'done' } };
  });
  const answer = mutateAuthedResourceWithRetry('POST', '/invoices', 't', {}, { maxAttempts: 3, max429Retries: 0 });
  await jest.advanceTimersByTimeAsync(10_000);
  jest.useRealTimers();

  expect(await answer).toBe('done');
  expect(sentAt).toEqual([0, 800, 2400]);
});

it('does not repeat a write whose session has ended meanwhile', async () => {
  answerRequests(() => ({ status: 429, headers: { 'retry-after': '0.3' } }));
  const answer = mutateAuthedResourceWithRetry('POST', '/invoices', 't', {}, { max429Retries: 0 });
  setTimeout(beginAuthSessionChange, 100);
  await expect(answer).rejects.toThrow('429');
  expect(sentRequests).toHaveLength(1);
});

it('does not repeat a write that the server finds wrong', async () => {
  answerInTurn({ status: 422 });
  await expect(mutateAuthedResourceWithRetry('POST', '/invoices', 't')).rejects.toThrow('422');
  expect(sentRequests).toHaveLength(1);
});

it('takes a download only when it is the file', async () => {
  answerInTurn({ ...fileOf('%PDF-1.7 {'), headers: { 'content-disposition': 'inline; filename="T 123.pdf"; x=1' } });
  expect(await fetchAuthedBinary('/file', 't')).toMatchObject({
    fileName: 'T 123.pdf',
    contentType: 'application/pdf',
  });

  for (const wrong of [' {"message":"gone"}', '<!doctype html>', '', 'null', 'Faili halipo — jaribu tena']) {
    answerInTurn(fileOf(wrong));
    await expect(fetchAuthedBinary('/file', 't')).rejects.toThrow("Couldn't open the file.");
  }
});
