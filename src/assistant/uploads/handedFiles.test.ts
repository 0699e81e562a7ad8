import { answerAddresses } from '../../../test/platform/httpTransport';
import { storedTexts } from '../../../test/platform/keyValueStore';
import { pictures } from '../../../test/platform/textRecognition';
import { createChat } from '../screen/chat';
import { createChatStorage } from '../screen/chatStorage';
import { emptyAssistantSession } from '../turn/session';
import { createTurn } from '../turn/turn';
import { buildAssistantUserContext } from '../turn/userContext';
import { acceptedFiles } from './fileNames';
import { readReplyAboutFiles } from './fileReplies';
import { buildPendingFiles } from './pendingFiles';
import type { UploadHandler } from './upload';
import { uploadHandlers } from './uploadHandlers';
import { uploadIntents, uploadIntentTexts } from './uploadTexts';

const picture = (name: string) => ({ uri: name, name, kind: 'image' }) as const;

async function openChat() {
  storedTexts.clear();
  answerAddresses({}, { status: 403, data: {} });
  const context = buildAssistantUserContext(null, 'CEO');
  const chat = createChat({ token: 'a.token', roles: ['CEO'], context }, createChatStorage('17', 'CEO'), {
    openTab: () => {},
    openModule: () => {},
  });
  await chat.open();
  const settled = async () => {
    while (chat.store.getState().isBusy) await new Promise(setImmediate);
    return chat.store.getState().messages.at(-1)?.text ?? '';
  };
  const say = (words: string) => {
    chat.send(words);
    return settled();
  };
  return { chat, say, settled };
}

test('held files wait while something else is said, and go by the words that are about them', async () => {
  pictures.set('a.jpg', 'TZS 150,000').set('b.jpg', 'TZS 250,000');
  const { chat, say, settled } = await openChat();
  chat.hold([picture('a.jpg'), { ...picture('b.docx'), kind: 'other' }], 'slip');
  chat.handOver('slip', chat.store.getState().held?.files ?? [], '');
  expect(await settled()).toBe('Slip/transfer inahitaji picha au PDF.');
  chat.hold([picture('a.jpg'), picture('b.jpg')]);
  expect(await say('asante')).toMatch(/^Karibu/);
  expect(chat.store.getState().held).toMatchObject({
    suggested: 'slip',
    files: [{ name: 'a.jpg' }, { name: 'b.jpg' }],
  });
  expect(await say('slip')).toContain('Jumla: TZS 400,000');
  expect(chat.store.getState().held).toBeNull();
});

test('a dropped bank statement is read at once with what was said about it; among several it waits', async () => {
  const heard: string[] = [];
  const run: UploadHandler['run'] = async ({ words, session }) => {
    heard.push(words);
    return { said: 'Bank statement', message: 'Sawa', session };
  };
  jest.replaceProperty(uploadHandlers, 'bank_statement', { run });
  const { chat, say, settled } = await openChat();
  const statement = { uri: 'a.pdf', name: 'account history.pdf', kind: 'pdf' } as const;
  chat.drop([statement]);
  await settled();
  await say('Linganisha benk CRDB');
  chat.drop([{ ...statement, name: 'a.pdf' }]);
  await settled();
  chat.drop([statement, picture('a.jpg')]);
  expect([heard, chat.store.getState().held?.files.length]).toEqual([
    ['bank reconciliation', 'Linganisha benk CRDB'],
    2,
  ]);
});

test('a file that waits for a name takes the next answer, later only a name that somebody has, and goes with the chat', async () => {
  const row: UploadHandler = {
    run: async ({ name, session }) => ({
      said: 'Uploaded supplier statement: a.pdf',
      message: name === 'QIM' ? 'Statement ya QIM' : `Ni supplier gani, si ${name}?`,
      session,
      asksForName: name === 'QIM' ? undefined : true,
    }),
  };
  jest.replaceProperty(uploadHandlers, 'supplier_statement', row);
  const { chat, say, settled } = await openChat();
  const handOver = () => {
    chat.handOver('supplier_statement', [{ uri: 'a.pdf', name: 'a.pdf', kind: 'pdf' }], '');
    return settled();
  };
  answerAddresses({ '/suppliers': { data: { data: [{ id: 1, name: 'QIM Oil' }] } } }, { status: 403, data: {} });
  await handOver();
  expect(await say('QUM')).toBe('Ni supplier gani, si QUM?');
  expect(await say('Export customers CSV')).not.toContain('Ni supplier gani');
  expect(await say('Juma')).not.toContain('Ni supplier gani');
  expect(chat.store.getState().held?.files).toMatchObject([{ name: 'a.pdf' }]);
  expect(await say('QIM')).toBe('Statement ya QIM');
  expect(chat.store.getState().held).toBeNull();
  await handOver();
  chat.clear();
  expect(await say('QIM')).not.toBe('Statement ya QIM');
});

it.each([
  ['Linganisha benk CRDB', 'bank_statement'],
  ['hii ni statement ya supplier QIM', 'supplier_statement'],
  ['Post those invoice', 'customer_invoice_statement'],
  ['gharama ya diesel', 'expense'],
  ['Fungua expenses', null],
  ['Nipe data ya expenses', null],
  ['Salio la supplier QIM', null],
  ['gharama za lori T123ABC', null],
  ['toa 500000 NMB maelezo gharama ya diesel', null],
  ['unda invoice ya KOPEL 500000', null],
])('a workbook that waits takes "%s" as %s', async (words, intent) => {
  const held = buildPendingFiles([{ uri: '', name: 'march.xlsx', kind: 'excel' }]);
  const turn = createTurn(words, emptyAssistantSession(), { token: '', role: ['Accountant'], showAllModules: false });
  const said = held && (await readReplyAboutFiles(turn, held, false));
  expect(said && typeof said === 'object' ? said.intent : said).toBe(intent);
});

it.each([
  ['topup Gurudumu kutoka fuel float', 'slip'],
  ['cash withdraw fuel float', 'slip'],
  ['weka invoice hii', 'invoice'],
  ['mafuta 938', 'expense'],
  ['nipe ukaguzi wa 676', 'slip'],
  ['nipe ukaguzi wa 229', null],
  ['toa 50000 fuel float maelezo chai', null],
  ['toa 150000 fuel float', 'slip'],
  ['lipa invoice HL-0382 NMB', 'slip'],
  ['Fungua trips', null],
  ['Export supplier statement ya QIM PDF', null],
])('right behind a picture, "%s" takes it as %s', async (words, intent) => {
  pictures.set('a.jpg', 'T 676 DLG\nTZS 150,000');
  const held = buildPendingFiles([picture('a.jpg')]);
  const turn = createTurn(words, emptyAssistantSession(), { token: '', role: ['Accountant'], showAllModules: false });
  const said = held && (await readReplyAboutFiles(turn, held, true));
  expect(said && typeof said === 'object' ? said.intent : said).toBe(intent);
});

it.each(uploadIntents)('right behind a file, the words that the app proposes for %s choose it', async (intent) => {
  const held = buildPendingFiles([{ uri: 'a', name: 'a', kind: acceptedFiles[intent].kinds[0] ?? 'other' }]);
  const words = uploadIntentTexts[intent].hint;
  const turn = createTurn(words, emptyAssistantSession(), { token: '', role: ['Accountant'], showAllModules: false });
  expect(held && (await readReplyAboutFiles(turn, held, true))).toMatchObject({ intent, words });
});
