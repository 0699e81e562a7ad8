import { appendFileSync, readFileSync, writeFileSync } from 'node:fs';
import { utils, write } from '@e965/xlsx';

import { accountWithRole } from '../../review-service/records/accounts';
import { issueToken } from '../../review-service/sessionTokens';
import { createSide } from '../../review-service/side';
import { type Chat, createChat } from '../../src/assistant/screen/chat';
import { chatStorage } from '../../src/assistant/screen/chatStorage';
import { buildAssistantUserContext } from '../../src/assistant/turn/userContext';
import type { UploadedFile } from '../../src/assistant/uploads/upload';
import { sessionChanged } from '../../src/core/http/sessionEpoch';
import { createSharedFileDesk } from '../../src/intake/shared-file/sharedFileDesk';
import { fastForward } from '../fastForward';
import { storedTexts } from '../platform/keyValueStore';
import { pdfs } from '../platform/pdfText';
import { sharedFiles } from '../platform/shareSheet';
import { pictures, type RecognisedText } from '../platform/textRecognition';
import { answerFromReview } from '../reviewAnswers';
import { signsHeard } from './signsHeard';

/**
 * One of `sheets`, for a workbook, or `text`: of a CSV file, or what the reader sees in a PDF or a picture. A picture may
 * be drawn as `html`: `drawPapers.ts` notes what is `seen` in it.
 */
interface Handed {
  readonly name: string;
  readonly sheets?: Readonly<Record<string, readonly (readonly (string | number | null)[])[]>>;
  readonly text?: string;
  readonly seen?: RecognisedText;
}

/** What somebody says, or hands over and says right behind it. */
type Said = string | { readonly files: readonly Handed[]; readonly says?: string };

interface WrittenTalk {
  readonly id: string;
  /** An accountant's when absent. */
  readonly role?: string;
  readonly turns: readonly Said[];
  /** What a good answer would be: it stands below the talk, for whoever reads it. */
  readonly expect?: string;
}

function fileOf({ name, sheets, text = '', seen }: Handed): UploadedFile {
  if (/\.pdf$/i.test(name)) {
    pdfs.set(name, text);
    return { uri: name, name, kind: 'pdf' };
  }
  if (/\.(?:jpe?g|png)$/i.test(name)) {
    pictures.set(name, seen ?? text);
    return { uri: name, name, kind: 'image' };
  }
  const book = utils.book_new();
  for (const [title, rows] of Object.entries(sheets ?? {})) {
    utils.book_append_sheet(book, utils.aoa_to_sheet(rows.map((row) => [...row])), title);
  }
  const content: BlobPart = sheets ? write(book, { type: 'array', bookType: 'xlsx' }) : text;
  return { uri: '', name, file: new File([content], name), kind: 'excel' };
}

/** What the form for shared files shows of a paper. */
async function formOf(token: string, { uri, name }: UploadedFile): Promise<string> {
  const desk = createSharedFileDesk(token, { uri, name });
  do await jest.advanceTimersByTimeAsync(500);
  while (desk.store.getState().isReading);
  // The company's accounts come behind the paper, and tell what came into them.
  await jest.advanceTimersByTimeAsync(500);
  return desk.store
    .getState()
    .papers.map(({ intake }) => `  FORM ${JSON.stringify(intake)}`)
    .join('\n');
}

/** Until the reply is there, and what goes on behind it has ended. */
async function settle({ store }: Chat): Promise<void> {
  do await jest.advanceTimersByTimeAsync(50);
  while (store.getState().isBusy);
}

async function play({ id, role = 'Accountant', turns, expect: wanted }: WrittenTalk): Promise<string> {
  // Nothing is left of whoever talked before.
  sessionChanged.tell();
  storedTexts.clear();
  const side = createSide('live');
  answerFromReview(side);
  const account = accountWithRole(side.records.accounts, role);
  const context = buildAssistantUserContext({ ...account, role: account.role_name }, account.role_name);
  const user = { token: issueToken(account, 'live', 'talk'), roles: account.role_names, context };
  const lines = [`=== ${id} (${role})`];
  const chat = createChat(user, chatStorage(account.id, account.role_name), {
    openTab: (tab) => lines.push(`  OPENED ${tab}`),
    openModule: (module, { query }) => lines.push(`  OPENED ${[module, query].filter(Boolean).join(': ')}`),
  });
  await fastForward(chat.open());
  await settle(chat);
  let [told, booked, shared] = [chat.store.getState().messages.length, 0, sharedFiles.length];
  for (const said of turns) {
    if (typeof said === 'string') chat.send(said);
    else {
      const files = said.files.map(fileOf);
      for (const file of files) if (file.kind !== 'excel') lines.push(await formOf(user.token, file));
      chat.drop(files);
      await settle(chat);
      if (said.says) chat.send(said.says);
    }
    await settle(chat);
    const { messages } = chat.store.getState();
    for (const { role: by, text, suggestions = [] } of messages.slice(told)) {
      lines.push(`${by === 'user' ? '>' : '<'} ${text.replaceAll('\n', '\n  ')}`);
      if (suggestions.length > 0) lines.push(`  CHIPS ${suggestions.join(' | ')}`);
    }
    for (const signs of signsHeard.splice(0)) lines.push(`  SIGNS ${JSON.stringify(signs)}`);
    for (const { method, path, body } of side.bookings.slice(booked)) {
      lines.push(`  BOOKED ${method} ${path} ${JSON.stringify(body)}`);
    }
    for (const { location } of sharedFiles.slice(shared)) lines.push(`  FILE ${location}`);
    [told, booked, shared] = [messages.length, side.bookings.length, sharedFiles.length];
  }
  // Requests that still run would hold their places from the next talk.
  await jest.advanceTimersByTimeAsync(30_000);
  chat.close();
  return [...lines, ...(wanted ? [`EXPECTED ${wanted}`] : []), '', ''].join('\n');
}

/** The replies stand beside the file, below what was said. */
export async function playTalks(file: string): Promise<void> {
  const talks: readonly WrittenTalk[] = JSON.parse(readFileSync(file, 'utf8'));
  writeFileSync(`${file}.txt`, '');
  for (const talk of talks) appendFileSync(`${file}.txt`, await play(talk));
}
