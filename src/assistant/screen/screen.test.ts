import { clearSessionDataCaches } from '@/core/caches/sessionWipe';
import { beginAuthSessionChange } from '@/core/http/sessionEpoch';
import { keyValueStore } from '@/platform/keyValueStore';

import { storedTexts } from '../../../test/platform/keyValueStore';
import { longTexts } from '../../../test/platform/longTextStore';
import { emptyAssistantSession } from '../turn/session';
import { createChatMessage } from './chatMessage';
import { createChatStorage } from './chatStorage';
import { evidenceFromRows, evidenceMark, evidenceTarget, splitAssistantEvidence } from './evidence';

beforeEach(() => {
  storedTexts.clear();
  longTexts.clear();
});
afterEach(() => jest.restoreAllMocks());

const rows = { title: 'Trucks', moduleId: 'trucks', endpoint: '/trucks', rows: [{ id: 1 }], fetchedAt: '' } as const;
const session = { ...emptyAssistantSession(), cashWithdrawDraft: { amount: 5 }, lastDataSnapshot: rows };

test('each role of a user has a chat of its own, with its last forty messages and its open draft', async () => {
  const messages = Array.from({ length: 55 }, (_, index) => createChatMessage('user', `${index}`));
  await createChatStorage('17', 'Finance ').save({ messages, session });
  expect([...storedTexts.keys()]).toEqual(['qim_assistant_chat:v2:17:finance', 'qim_assistant_session:v2:17:finance']);
  expect([...storedTexts.values()].join()).not.toContain('/trucks');

  const restored = await createChatStorage('17', 'finance').load();
  expect([restored.messages.length, restored.messages[0]?.text, restored.session]).toEqual([40, '15', session]);
  expect((await createChatStorage('17', 'ceo').load()).messages).toEqual([]);
});

test('without room rows of data go, never what was written', async () => {
  const storage = createChatStorage('17', 'ceo');
  await storage.save({ messages: [], session });
  jest.spyOn(keyValueStore, 'set').mockRejectedValueOnce(new Error('The store is full.'));
  await storage.save({ messages: [createChatMessage('user', 'Habari')], session });
  const { messages, session: restored } = await createChatStorage('17', 'ceo').load();
  expect([messages[0]?.text, restored.cashWithdrawDraft, restored.lastDataSnapshot]).toEqual([
    'Habari',
    { amount: 5 },
    null,
  ]);
});

test('the rows of the last answer go with the sign-out, also when a turn ends after it; work stays', async () => {
  const storage = createChatStorage('17', 'ceo');
  const work = { ...session, expenseImport: { rows: [{ id: 'diesel' }] } };
  await storage.save({ messages: [], session: work });
  beginAuthSessionChange();
  await clearSessionDataCaches();
  await storage.save({ messages: [], session: { ...work, lastDataSnapshot: { ...rows } } });
  expect([...storedTexts.values(), ...longTexts.values()].join()).not.toContain('/trucks');
  const left = await createChatStorage('17', 'ceo').load();
  expect(left.session).toEqual({ ...work, lastDataSnapshot: null });
});

test('a reply is gone with the draft that it showed, when the app ended before both were kept', async () => {
  const storage = createChatStorage('17', 'ceo');
  const asked = createChatMessage('user', 'kiasi 600000');
  await storage.save({ messages: [asked], session });
  const set = keyValueStore.set;
  jest
    .spyOn(keyValueStore, 'set')
    .mockImplementation(async (key, text) => (key.includes('session') ? undefined : set(key, text)));
  await storage.save({ messages: [asked, createChatMessage('assistant', 'Kiasi: TZS 600,000. Thibitisha?')], session });
  expect((await storage.load()).messages).toEqual([asked]);
});

test('after the chat was cleared, nothing of it is left', async () => {
  const storage = createChatStorage('17', 'ceo');
  void storage.save({ messages: [createChatMessage('user', 'Habari')], session });
  await storage.clear();
  expect([storedTexts.size, longTexts.size]).toEqual([0, 0]);
});

test('replies name at most five records, each once', () => {
  const trips = ['T1', 'T1', 'a:b', 'T2', '', 'T3', 'T4', 'T5', 'T6'].map((id) => ({ id }));
  const reply = `Safari zimechelewa.\n${evidenceFromRows(trips, 'trip', 'id', 'Trip')}`;
  const { display, links } = splitAssistantEvidence(`${reply}\n[[evidence:route:1:Route]]`);
  expect(display).toBe('Safari zimechelewa.\n\n[[evidence:route:1:Route]]');
  expect(links.map(({ label }) => label)).toEqual(['Trip T1', 'Trip T2', 'Trip T3', 'Trip T4', 'Trip T5']);
  expect([
    evidenceMark('trip', ' 42 ', 'Trip: 42'),
    evidenceMark('trip', '', 'x'),
    evidenceMark('trip', '1', ':'),
  ]).toEqual(['\n[[evidence:trip:42:Trip  42]]', '', '']);
});

test.each([
  ['invoice', { openModuleId: 'invoices', openSearchQuery: '' }],
  ['document', { openModuleId: 'truck-documents', openItemId: '7', openTruckDocumentFilter: 'expiring' }],
  ['trip', { openModuleId: 'trips', openItemId: '7' }],
  ['gps', { openModuleId: 'gps-ops', openSearchQuery: '7' }],
] as const)('a link to a %s opens its module', (kind, target) => {
  expect(evidenceTarget({ kind, id: '7' })).toMatchObject(target);
});
