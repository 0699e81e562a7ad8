import type { JsonRecord } from '@/core/json/jsonRecord';

import { reader } from '../../../test/platform/biometrics';
import { answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { withOpenDraft } from '../turn/draftSlots';
import { type AssistantSession, emptyAssistantSession, readStoredSession } from '../turn/session';
import { createTurn } from '../turn/turn';
import { createMoneyConversation } from './moneyConversation';

type Draft = { readonly trucks: readonly string[]; readonly each?: number };

/** A fee for several trucks. Each truck's fee is sent separately. */
const fees = createMoneyConversation<Draft>({
  slot: 'monthlyExpenseDraft',
  action: 'monthly_expense',
  modules: ['monthly-expenses'],
  texts: {
    signIn: 'Sign in.',
    refusal: 'Refused.',
    cancelled: 'Cancelled.',
    failed: 'Failed.',
    tellsDeviceCheck: true,
  },
  changeWords: ['kiasi'],
  vocabulary: 'fees',
  read: ({ trucks, each }: JsonRecord) => ({
    trucks: Array.isArray(trucks) ? trucks.map(String) : [],
    each: Number(each) || undefined,
  }),
  starts: ({ typedText }) => typedText.startsWith('fees'),
  start: ({ typedText }) => ({ trucks: typedText.split(' ').slice(1) }),
  merge: (draft, { typedText }) => ({ ...draft, each: Number(/\d+/.exec(typedText)?.[0]) || draft.each }),
  own: async (draft, { typedText }) => {
    const [, truck] = /^iondoe (.+)/.exec(typedText) ?? [];
    if (!truck) return null;
    const trucks = draft.trucks.filter((each) => each !== truck);
    return trucks.length < draft.trucks.length ? { draft: { ...draft, trucks } } : { draft, message: `No ${truck}.` };
  },
  resolve: async (draft) => ({ draft, errors: [], names: [], notes: [] }),
  missing: ({ each }) => (each ? null : 'each'),
  prompt: () => 'How much?',
  summary: ({ draft }) => `${draft.trucks.join('+')} ${draft.each}?`,
  deviceCheck: () => 'monthly_expense',
  async post({ trucks, each }, { options }, sendOnce) {
    for (const truck of trucks) {
      const content = { truck, each };
      await sendOnce.submit({ path: '/monthly-expenses', title: truck, content }, truck);
    }
    return { message: `Paid ${trucks.join('+')} for ${options.role}.` };
  },
});

let session: AssistantSession;
let kept: AssistantSession;
/** How the server fails for a truck. All other trucks are booked. */
let trouble: Record<string, 'lost' | 'refused'>;

async function say(words: string): Promise<string | undefined> {
  const saveSession = async (next: AssistantSession) => {
    kept = next;
  };
  const options = { token: 'a.token', role: 'Admin', showAllModules: false, saveSession };
  const turn = createTurn(words, readStoredSession(JSON.parse(JSON.stringify(session))), options);
  const result = await fees.answer(turn);
  session = result?.session ?? session;
  return result?.message;
}

const sent = () => sentRequests.map(({ body }) => (body as { truck: string }).truck);

beforeEach(() => {
  session = emptyAssistantSession();
  reader.ready = false;
  trouble = {};
  answerRequests(({ body }) => {
    const { truck } = JSON.parse(JSON.stringify(body));
    if (trouble[truck] === 'lost') return new TransportFailure('ERR_NETWORK', 'Network Error');
    return trouble[truck] ? { status: 422, data: { message: 'Closed.' } } : { data: { data: { id: truck } } };
  });
});

test('a series that broke off goes on where it stopped, and says what is booked', async () => {
  await say('fees T1 T2 T3 T4');
  expect(await say('500')).toBe('T1+T2+T3+T4 500?');
  trouble = { T3: 'lost' };
  expect(await say('ndio')).toMatch(/^Hatuna uhakika[\s\S]*Zilizorekodiwa: T1, T2\.$/);
  trouble = { T4: 'refused' };
  expect(await say('ndio')).toBe('Closed.\n\nZilizorekodiwa: T1, T2, T3.');
  expect(await say('kiasi 900')).toMatch(/^Baadhi zimesharekodiwa/);
  trouble = {};
  expect(await say('ndio')).toMatch(/^Paid T1\+T2\+T3\+T4/);
  expect(sent()).toEqual(['T1', 'T2', 'T3', 'T3', 'T4', 'T4']);
  expect(session).toMatchObject({ monthlyExpenseDraft: null, auditTrail: [{ actionKind: 'monthly_expense' }] });
});

test('a phone that stops after an answer sends nothing twice', async () => {
  await say('fees T1');
  await say('500');
  await say('ndio');
  session = kept;
  expect(await say('ndio')).toMatch(/^Paid T1/);
  expect(sent()).toEqual(['T1']);
});

test('a second tab sends the same draft under the same key', async () => {
  await say('fees T1');
  await say('500');
  const waiting = session;
  await say('ndio');
  session = waiting;
  await say('ndio');
  const keys = sentRequests.map(({ headers }) => headers['Idempotency-Key']);
  expect([keys.length, new Set(keys).size]).toEqual([2, 1]);
});

test.each([
  ['hapana, kiasi 600', 'T1 600\\?'],
  ['hapana 600000', 'T1 600000\\?'],
  ['weka 600000', 'T1 600000\\?'],
  // "Increase 100000" may mean by or to that amount.
  ['ongeza 100000', 'Sijabadilisha kitu'],
  ['ndio, sio 500', 'Umesema "ndio, sio 500", lakini sijui iwe nini badala yake\\.'],
  ['hapana asante', 'Cancelled\\.'],
  ['hapana kwa sasa', 'Cancelled\\.'],
  ['no', 'Cancelled\\.'],
])('"%s" after a summary is answered with %s', async (words, reply) => {
  await say('fees T1');
  await say('500');
  expect(await say(words)).toMatch(new RegExp(`^${reply}`));
  expect(sent()).toEqual([]);
});

test("the device's owner is asked after each yes, and changes are summed up anew", async () => {
  Object.assign(reader, { ready: true, accepts: false });
  await say('fees T1 T2');
  await say('500');
  expect(await say('ndio')).toMatch(/^Uthibitisho wa kifaa umefutwa/);
  expect(await say('iondoe T9')).toBe('No T9.');
  expect(await say('iondoe T2')).toBe('T1 500?');
  reader.accepts = true;
  expect(await say('ndio')).toMatch(/^Paid T1 for Admin\.\n\nImethibitishwa kwa Face ID/);
  expect(sent()).toEqual(['T1']);
});

test.each([
  ['600', 'each', true],
  ['kiasi 600', '', true],
  ['ndiyo, lakini kiasi 600', '', true],
  ['hapana', '', true],
  ['', '', true],
  ['600', '', false],
  ['kiasi gani tumetumia?', '', false],
  ['Fungua trucks 600', 'each', false],
  ['Kuna lori ngapi 600', 'each', false],
])('"%s" after the question for "%s" is meant for the draft: %s', (words, asked, isMeant) => {
  const draft = asked ? { trucks: ['T1'], asked } : { trucks: ['T1'], each: 500, asked, awaitingConfirmation: true };
  const open = withOpenDraft(emptyAssistantSession(), 'monthlyExpenseDraft', draft);
  const turn = createTurn(words, open, { token: 't', role: 'Admin', showAllModules: false });
  expect(fees.belongsToDraft(draft, turn)).toBe(isMeant);
});
