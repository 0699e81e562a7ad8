import { answerAddresses } from '../../../test/platform/httpTransport';
import { storedTexts } from '../../../test/platform/keyValueStore';
import { addScheduledReport } from '../schedules/scheduledReports';
import { emptyAssistantSession } from '../turn/session';
import { buildAssistantUserContext } from '../turn/userContext';
import { createChat } from './chat';
import { createChatMessage } from './chatMessage';
import { createChatStorage } from './chatStorage';

test('a message written while the chat is still being read answers what was open', async () => {
  storedTexts.clear();
  answerAddresses({}, { status: 403, data: {} });
  const opened: string[] = [];
  await createChatStorage('17', 'CEO').save({
    messages: [createChatMessage('assistant', 'Nifungue trucks?')],
    session: { ...emptyAssistantSession(), pendingAction: { kind: 'navigate_module', moduleId: 'trucks' } },
  });
  const context = buildAssistantUserContext(null, 'CEO');
  const chat = createChat({ token: 'a.token', roles: ['CEO'], context }, createChatStorage('17', 'CEO'), {
    openTab: () => {},
    openModule: (id) => {
      opened.push(id);
    },
  });
  void chat.open();
  expect([chat.send('ndio'), chat.send('ndio')]).toEqual([true, false]);
  while (chat.store.getState().isBusy) await new Promise(setImmediate);
  expect(opened).toEqual(['trucks']);
  expect(
    chat.store
      .getState()
      .messages.map(({ text }) => text)
      .slice(0, 2),
  ).toEqual(['Nifungue trucks?', 'ndio']);
});

test('once a day the chat says what needs attention, above what was written meanwhile', async () => {
  storedTexts.clear();
  const invoice = { customer_name: 'KOPEL', unpaid_amount: 500_000, due_date: '2026-01-01' };
  answerAddresses({ '/invoices/unpaid': { data: { data: [invoice] } } }, { status: 403, data: {} });
  const context = buildAssistantUserContext(null, 'CEO');
  const newChat = (id: string) =>
    createChat({ token: `token ${id}`, roles: ['CEO'], context }, createChatStorage(id, 'CEO'), {
      openTab: () => {},
      openModule: () => {},
    });
  const toldIn = async (chat: ReturnType<typeof newChat>) => {
    for (let turn = 0; turn < 50; turn += 1) await new Promise(setImmediate);
    return chat.store.getState().messages.map(({ text }) => text.split('\n')[0]);
  };
  const left = newChat('17');
  await left.open();
  left.close();
  expect(await toldIn(left)).toHaveLength(1);

  const chat = newChat('17');
  await chat.open();
  chat.send('asante');
  expect(await toldIn(chat)).toEqual([
    expect.stringContaining('Habari'),
    'Habari. Nimekagua mfumo kwa niaba yako.',
    'asante',
    expect.stringContaining('Karibu'),
  ]);
  const next = newChat('18');
  await next.open();
  expect(await toldIn(next)).toHaveLength(1);
});

test('whoever comes back at the hour of a planned report is offered it once', async () => {
  storedTexts.clear();
  answerAddresses({}, { status: 403, data: {} });
  const now = jest.spyOn(Date, 'now').mockReturnValue(Date.parse('2026-03-04T07:30+03:00'));
  await addScheduledReport({ label: 'Kila siku 8:00', command: 'trucks excel', hour: 8, minute: 0, daily: true });
  const context = buildAssistantUserContext(null, 'CEO');
  const navigation = { openTab: () => {}, openModule: () => {} };
  const chat = createChat({ token: 'a.token', roles: ['CEO'], context }, createChatStorage('19', 'CEO'), navigation);
  await chat.open();
  now.mockReturnValue(Date.parse('2026-03-04T08:05+03:00'));
  for (let visit = 0; visit < 2; visit += 1) {
    chat.comeBack();
    for (let turn = 0; turn < 50; turn += 1) await new Promise(setImmediate);
  }
  const offers = chat.store.getState().messages.flatMap(({ suggestions = [] }) => suggestions);
  expect(offers.filter((chip) => chip === 'Export trucks excel')).toHaveLength(1);
  now.mockRestore();
});
