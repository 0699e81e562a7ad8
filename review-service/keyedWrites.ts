import { createMiddleware } from 'hono/factory';

import { type Call, type CallEnvironment, pathOf, readBody, textField } from './call';

/** These endpoints recognise repeated submissions themselves. */
const KNOW_REPEATS = ['/payments/selcom/funding', '/truck-owner/payout-requests', '/hr/payroll/unified-payments'];

/** Writes that the app sends by itself, at any moment. */
export const BACKGROUND_WRITES = ['/refresh', '/me/preferences'];

/** POST requests that change nothing. */
const READS = [
  '/assistant/ask',
  '/assistant/export-truck-owner-report',
  '/assistant/audit',
  '/assistant/parse-expense-pdf',
];

/**
 * Records every write of a user in `bookings`. A repeated write with the same idempotency key gets the first answer and
 * changes nothing.
 */
export const bookWritesOnce = createMiddleware<CallEnvironment>(async (call, next) => {
  const { method, path } = call.req;
  if (method === 'GET' || READS.includes(pathOf(call))) return next();

  const { bookings, keyedReplies } = call.var.side;
  const body = await readBody(call);
  const key = KNOW_REPEATS.includes(pathOf(call)) ? null : readWriteKey(call, body);
  const write = async () => {
    await next();
    if (!call.res.ok) return null;
    if (!BACKGROUND_WRITES.includes(pathOf(call))) bookings.push({ method, path: pathOf(call), key, body });
    return call.res.clone();
  };
  if (!key) {
    await write();
    return;
  }

  const slot = [method, path, key].join(' ');
  // Equal writes may arrive at the same moment. So between the last look at the slot and the write, nothing may wait.
  for (let running = keyedReplies.get(slot); running; running = keyedReplies.get(slot)) {
    const earlier = await running;
    if (earlier) return earlier.clone();
  }
  const answer = write();
  keyedReplies.set(slot, answer);
  // After a refused write, the user can correct the form and send it again with the same key.
  if (!(await answer)) keyedReplies.delete(slot);
});

function readWriteKey(call: Call, body: Readonly<Record<string, unknown>>): string | null {
  return (
    call.req.header('idempotency-key')?.trim() ||
    textField(body, 'client_request_key') ||
    textField(body, 'client_request_id') ||
    null
  );
}
