import { keyValueStore } from '@/platform/keyValueStore';
import { answerAddresses, answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { storedTexts } from '../../../test/platform/keyValueStore';
import type { AssistantAction } from '../requests/assistantAction';
import { emptyAssistantSession } from '../turn/session';
import { appendAuditEntry } from '../turn/trail';
import {
  ASSISTANT_AUDIT_QUEUE_KEY,
  ASSISTANT_AUDIT_QUEUE_LIMIT,
  type AssistantAuditInput,
  flushAssistantAudit,
  recordAssistantAudit,
} from './auditQueue';
import { redactAuditText } from './redactAuditText';
import { turnOutcome } from './turnOutcome';

// The rows show how far hiding reaches. A secret goes together with the words that lead to it,
// such as "is" or "langu ni", but the words after it stay. The account number keeps its length and
// last four digits, while an invoice number and a seven-digit amount remain readable.
test.each([
  ['password: hunter2 asante', 'password [hidden] asante'],
  ['password is hunter2', 'password [hidden]'],
  ['Nenosiri langu ni siri9, tafadhali', 'Nenosiri [hidden] tafadhali'],
  ['PIN=1234', 'PIN [hidden]'],
  ['kadi 4111 1111 1111 1111', 'kadi [card]'],
  ['4111-1111-1111-1111-789', '[card]'],
  ['akaunti 015212345678', 'akaunti ********5678'],
  ['Lipa invoice INV-3017 kiasi 5000000', 'Lipa invoice INV-3017 kiasi 5000000'],
])('"%s" is kept as "%s"', (text, kept) => {
  expect(redactAuditText(text)).toBe(kept);
});

const pendingAction: AssistantAction = { kind: 'export_bank_pdf', bankQuery: 'nmb' };
const session = emptyAssistantSession();
const entry = { userLabel: 'A', roleLabel: 'B', command: 'c' };
/**
 * A session whose trail has one entry more than the empty one, which is how a finished action
 * shows after a turn.
 */
const noted = (actionKind: string, outcome: 'executed' | 'denied') => ({
  ...session,
  auditTrail: appendAuditEntry([], { ...entry, actionKind, outcome }),
});

// "ndio" and "ghairi" have the same sessions before and after, so only the words tell confirming
// from cancelling. Asking for something else while an action waits is reported under the new
// action, and opening a module counts as answered although its trail entry says executed.
test.each([
  ['Export benk', session, { ...session, pendingAction }, 'awaiting_confirmation', 'export_bank_pdf'],
  ['ndio', { ...session, pendingAction }, session, 'confirmed', 'export_bank_pdf'],
  ['ghairi', { ...session, pendingAction }, session, 'cancelled', 'export_bank_pdf'],
  ['Fungua trucks', { ...session, pendingAction }, noted('navigate_module', 'executed'), 'answered', 'navigate_module'],
  ['ukaguzi', session, noted('audit_query', 'denied'), 'denied', 'audit_query'],
  ['lipa', session, noted('invoice_payment', 'executed'), 'executed', 'invoice_payment'],
  ['post zote', session, noted('expense_import', 'executed'), 'executed', 'expense_import'],
  ['hamisha', session, { ...session, balanceTransferDraft: {} }, 'draft', 'balanceTransferDraft'],
  ['habari', session, session, 'answered', 'reply'],
] as const)('"%s" ends as it did', (words, before, after, outcome, kind) => {
  expect(turnOutcome(words, before, after)).toEqual({ outcome, action_kind: kind });
});

const input = (query: string): AssistantAuditInput => ({
  query,
  action_kind: 'reply',
  outcome: 'answered',
  from_voice: false,
});
/**
 * Reads the stored text directly, so the tests see what would survive a restart of the app;
 * nothing stored is an empty queue.
 */
const waiting = () =>
  JSON.parse(storedTexts.get(ASSISTANT_AUDIT_QUEUE_KEY) ?? '[]').map((each: { query: string }) => each.query);
/**
 * One list of entries for each request, as plain JSON, so fields that are undefined drop out as
 * they would on the way.
 */
const sent = () => sentRequests.map(({ body }) => JSON.parse(JSON.stringify(body)).entries);

// The stored texts are shared by all tests, so a queue left by one would change the next.
beforeEach(() => {
  storedTexts.clear();
  answerRequests();
});
afterEach(() => jest.restoreAllMocks());

test('entries wait for the network and go out only for their user, without the user', async () => {
  // This older entry names no user, and is expected to go out with juma's.
  storedTexts.set(ASSISTANT_AUDIT_QUEUE_KEY, JSON.stringify([{ client_ref: 'old', query: 'zamani' }]));
  // Recorded at the same time, so one write must not replace the other.
  await Promise.all([
    recordAssistantAudit(null, input('ya Asha'), 'asha'),
    recordAssistantAudit(null, input('ya Juma'), 'juma'),
  ]);
  await flushAssistantAudit('a.token', 'juma');
  // The flush got no successful answer, so nothing may leave the queue.
  expect(waiting()).toEqual(['zamani', 'ya Asha', 'ya Juma']);

  answerAddresses({ '/assistant/audit': { data: { success: true } } });
  await flushAssistantAudit('a.token', 'juma');
  // Asha's entry stays, because the flush was for juma; the other two go in a single request.
  expect([waiting(), sent()]).toEqual([
    ['ya Asha'],
    [
      [
        { client_ref: 'old', query: 'zamani' },
        expect.objectContaining({ query: 'ya Juma', platform: expect.any(String) }),
      ],
    ],
  ]);
  // Whose entry it is serves only to choose what to send; not even the field's name may go out.
  expect(JSON.stringify(sent())).not.toContain('owner');
});

test('a queue that cannot be read is not written over, and the newest stay', async () => {
  const full = Array.from({ length: ASSISTANT_AUDIT_QUEUE_LIMIT }, (_, index) => ({
    client_ref: String(index),
    query: `${index}`,
  }));
  storedTexts.set(ASSISTANT_AUDIT_QUEUE_KEY, JSON.stringify(full));
  // Only the next update fails. Recording must still resolve, losing its own entry but leaving the
  // full queue as it was.
  jest.spyOn(keyValueStore, 'update').mockRejectedValueOnce(new Error('The store is locked.'));
  await recordAssistantAudit(null, input('imepotea'), 'asha');
  expect(waiting()).toHaveLength(ASSISTANT_AUDIT_QUEUE_LIMIT);
  await recordAssistantAudit(null, input('mpya'), 'asha');
  // One entry over the limit pushes out the oldest, "0", so the queue now starts at "1".
  expect([waiting()[0], waiting().at(-1), waiting().length]).toEqual(['1', 'mpya', ASSISTANT_AUDIT_QUEUE_LIMIT]);
});
