/*
 * Checks that a "ndio" (yes) opens nothing after the chat was cleared. A saved session that waits
 * for a yes to open a module is loaded into a chat, which is cleared before the yes is sent. The
 * same is then tried in a second chat, which loads from the same storage and so stands for a
 * restart.
 */
import { answerAddresses } from '../../../test/platform/httpTransport';
import { storedTexts } from '../../../test/platform/keyValueStore';
import { emptyAssistantSession } from '../turn/session';
import { buildAssistantUserContext } from '../turn/userContext';
import { createChat } from './chat';
import { createChatMessage } from './chatMessage';
import { createChatStorage } from './chatStorage';

test('nothing that was open can be agreed to once the chat is cleared, also after a restart', async () => {
  storedTexts.clear();
  answerAddresses({}, { status: 403, data: {} });
  const opened: string[] = [];
  const storage = createChatStorage('17', 'CEO');
  await storage.save({
    messages: [createChatMessage('assistant', 'Nifungue trucks?')],
    session: { ...emptyAssistantSession(), pendingAction: { kind: 'navigate_module', moduleId: 'trucks' } },
  });
  const openChat = async () => {
    const session = { token: 'a.token', roles: ['CEO'], context: buildAssistantUserContext(null, 'CEO') };
    const chat = createChat(session, storage, { openTab() {}, openModule: (id) => void opened.push(id) });
    await chat.open();
    return chat;
  };
  const agree = async (chat: Awaited<ReturnType<typeof openChat>>) => {
    chat.send('ndio');
    // Waits until the turn is over, letting other work run between checks. Otherwise the list
    // could be compared before a module was opened.
    while (chat.store.getState().isBusy) await new Promise(setImmediate);
  };
  const chat = await openChat();
  chat.clear();
  await agree(chat);
  chat.clear();
  chat.close();
  await agree(await openChat());
  expect(opened).toEqual([]);
});
