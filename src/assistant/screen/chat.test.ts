import { answerRequests } from '../../../test/platform/httpTransport';
import { storedTexts } from '../../../test/platform/keyValueStore';
import { emptyAssistantSession } from '../turn/session';
import { buildAssistantUserContext } from '../turn/userContext';
import { createChat } from './chat';
import { newMessage } from './chatMessage';
import { chatStorage } from './chatStorage';

test('a message written while the chat is still being read answers what was open', async () => {
  storedTexts.clear();
  answerRequests();
  const opened: string[] = [];
  await chatStorage('17', 'CEO').save({
    messages: [newMessage('assistant', 'Nifungue trucks?')],
    session: { ...emptyAssistantSession(), pendingAction: { kind: 'navigate_module', moduleId: 'trucks' } },
  });
  const context = buildAssistantUserContext(null, 'CEO');
  const chat = createChat({ token: 'a.token', roles: ['CEO'], context }, chatStorage('17', 'CEO'), {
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
