import type { ModuleId } from '@/core/navigation/moduleIds';

import { answerAddresses, sentRequests } from '../../../test/platform/httpTransport';
import type { AssistantAction } from '../requests/assistantAction';
import { clearOtherConfirmations, withOpenDraft } from './draftSlots';
import { runAssistantTurn } from './runAssistantTurn';
import { type AssistantSession, emptyAssistantSession } from './session';
import type { AssistantTurnOptions } from './turn';

const opened: string[] = [];
const options: AssistantTurnOptions = {
  token: 'a.token',
  role: 'Accountant',
  showAllModules: false,
  navigation: {
    openTab: (tab) => opened.push(tab),
    openModule: (moduleId, { query = '' }) => opened.push(`${moduleId} ${query}`.trim()),
  },
};

/** The questions that were sent to the company's server. */
const questions = () => sentRequests.filter(({ url }) => url.includes('/assistant/ask')).map(({ body }) => body);

const say = (words: string, session: Partial<AssistantSession> = {}) =>
  runAssistantTurn(words, { ...emptyAssistantSession(), ...session }, options);

beforeEach(() => {
  opened.length = 0;
  answerAddresses({ '/assistant/ask': { data: { data: { answer: 'Nne.' } } } });
});

test('a question goes to the server in the words of the user, a task to its module', async () => {
  expect((await say('Kuna invoice ngapi za Magari Spares?')).message).toBe('Nne.');
  expect(questions()).toMatchObject([{ question: 'Kuna invoice ngapi za Magari Spares?' }]);

  const { navigated } = await say('Edit supplier QIM');
  expect({ navigated, opened }).toEqual({ navigated: true, opened: ['suppliers QIM'] });
  expect(questions()).toHaveLength(1);
});

const pendingAction: AssistantAction = { kind: 'navigate_module', moduleId: 'trucks' };

test.each([
  ['ndio tafadhali', ['trucks'], null],
  ['hapana asante', [], null],
  ['shughuli za AI', [], pendingAction],
  ['habari ya leo ni ipi?', [], null],
])('what was previewed hears "%s"', async (words, opens, left) => {
  const { session } = await say(words, { pendingAction });
  expect([opened, session.pendingAction]).toEqual([opens, left]);
});

test('a bare yes or no with nothing open says so', async () => {
  expect((await say('ndio')).message).toContain('Hakuna kitu kinachosubiri — sema kwanza');
  expect((await say('ghairi')).message).toBe('Hakuna kitu kinachosubiri uthibitisho.');
});

test('an open draft waits behind another request, which names it; what was checked before it stays', async () => {
  const work = withOpenDraft(emptyAssistantSession(), 'bankReconDraft', {});
  const draft = withOpenDraft({ ...work, pendingAction }, 'cashWithdrawDraft', { awaitingConfirmation: true });
  expect([draft.bankReconDraft, draft.pendingAction]).toEqual([{}, null]);
  const { message, session } = await say('Fungua ripoti za leo', { ...draft, bankReconDraft: null });
  expect(message).toMatch(/\(cash withdraw bado inasubiri: andika "ndio" kuona muhtasari\.\)$/);
  expect(session.cashWithdrawDraft).not.toBeNull();
});

test.each([
  ['Fungua wateja KOPEL', ['customers KOPEL']],
  ['Fungua ankara zisizolipwa za Magari Spares', ['invoices Magari Spares']],
  ['Edit supplier QIM', ['suppliers QIM']],
  ['hi, open invoices', ['invoices']],
  ['Fungua wafanyakazi', ['employees']],
  ['Tafadhali nionyeshe wateja wote', ['customers']],
  ['Weka matumizi diesel 200000', ['expenses']],
  ['Nionyeshe malipo ya jana', []],
  ['Badilisha mteja Kopa', ['customers Kopa']],
  ['Fungua track', ['Tracking']],
  ['Customer', ['customers']],
  ['Fungua trips kisha fungua trucks', ['trips', 'trucks']],
  ['Unda invoice maelezo: lipa kwanza kisha fungua trucks', []],
])('"%s" opens %j', async (words, places) => {
  await say(words);
  expect(opened).toEqual(places);
});

test.each([
  ['Salio la benk NMB?', 'na CRDB?', 'Salio la benk CRDB?'],
  ['Salio la benk NMB?', 'Salio la CRDB?', 'Salio la CRDB?'],
  ['Tumetumia kiasi gani leo?', 'na wiki iliyopita?', 'Tumetumia kiasi gani wiki iliyopita?'],
  ['Kuna invoice ngapi?', 'na jana?', 'Kuna invoice ngapi jana?'],
  ['Kuna invoice ngapi?', 'endelea', 'Kuna invoice ngapi? — endelea'],
])('after "%s", "%s" asks "%s"', async (before, words, question) => {
  await runAssistantTurn(words, emptyAssistantSession(), {
    ...options,
    conversationContext: [{ role: 'user', text: before }],
  });
  expect(questions()).toMatchObject([{ question }]);
});

test('bare amounts stay as they are, and a task is no follow-up', async () => {
  const conversationContext = [{ role: 'user', text: 'Salio la NMB?' }] as const;
  for (const words of ['500000', 'Fungua trucks']) {
    await runAssistantTurn(words, emptyAssistantSession(), { ...options, conversationContext });
  }
  expect(opened).toEqual(['trucks']);
  expect(JSON.stringify(questions())).not.toContain('Salio la 500000');
});

test('of several requests, those after one that fails become chips; what was done before shows', async () => {
  const navigation = {
    openTab: () => {},
    openModule: (moduleId: ModuleId) => {
      if (moduleId === 'trucks') throw new Error('The map is gone.');
      opened.push(moduleId);
    },
  };
  const words = 'Fungua trips kisha fungua trucks kisha fungua invoices';
  const { message, suggestions, session } = await runAssistantTurn(words, emptyAssistantSession(), {
    ...options,
    navigation,
  });
  expect(message).toContain('Hatua 1/3: Fungua trips\n\nSawa — nimefungua Trips.');
  expect(message).toMatch(/Hatua 2\/3: fungua trucks\n\nThe map is gone\.$/);
  expect([opened, suggestions?.at(-1), session.auditTrail.length]).toEqual([['trips'], 'fungua invoices', 1]);
});

test('one thing at most waits for a yes', () => {
  const asked = { ...emptyAssistantSession(), cashWithdrawDraft: { awaitingConfirmation: true }, pendingAction };
  expect(clearOtherConfirmations(asked, 'pendingAction')).toMatchObject({
    cashWithdrawDraft: { awaitingConfirmation: false },
    pendingAction,
  });
  expect(clearOtherConfirmations(asked, 'cashWithdrawDraft')).toMatchObject({
    cashWithdrawDraft: { awaitingConfirmation: true },
    pendingAction: null,
  });
});
