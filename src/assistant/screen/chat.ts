import type { StoreApi } from 'zustand/vanilla';
import { readMessage } from '@/assistant/language/beside-requests/longMessage';
import { parseInboundShareText } from '@/assistant/language/beside-requests/sharedText';
import {
  stripVoiceControlPhrases,
  userWantsSilentReply,
  userWantsVoiceReply,
  voiceOnlyRequestMessage,
} from '@/assistant/language/beside-requests/voiceWishes';
import { buildAssistantContext } from '@/assistant/language/guessed-commands/completeFromTalk';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import type { RoleNames } from '@/core/roles/roles';
import { MODULE_SHOW_ALL_STORAGE_KEY } from '@/navigation/roles/moduleVisibility';
import { keyValueStore } from '@/platform/keyValueStore';
import { hasInvoiceLines } from '@/records/invoices/numbers/invoiceReferences';
import { assistantErrorMessage } from '../actions/askActions';
import { generalHelpMessage } from '../help/capabilities';
import { readOwnNames } from '../help/ownNames';
import { runAssistantTurn } from '../turn/runAssistantTurn';
import { type AssistantNavigation, type AssistantTurnOptions, createTurn } from '../turn/turn';
import type { AssistantUserContext } from '../turn/userContext';
import { areKnownByName, isBankStatement } from '../uploads/heldFiles';
import type { UploadedFile, UploadIntent } from '../uploads/upload';
import type { SpokenMessage } from '../voice/assistantVoice';
import type { HeardText } from '../voice/listening';
import { voiceCode } from '../voice/voiceCode';
import { type AssistantMessage, newMessage } from './chatMessage';
import type { ChatStorage } from './chatStorage';
import { CHAT_TEXTS } from './chatTexts';
import { createFileTalk } from './fileTalk';
import { type ChatState, createTalk, type Talk } from './talk';
import { tellWhatIsDue } from './whatIsDue';

export interface ChatUser {
  readonly token: string;
  readonly roles: RoleNames;
  readonly context: AssistantUserContext;
}

/** The talk of one user in one role. */
export interface Chat {
  readonly store: StoreApi<ChatState>;
  /** Brings back what was said before, and once a day tells what needs attention. */
  open(): Promise<void>;
  /** The user looks at it again: what is due since then is told. */
  comeBack(): void;
  /** Nothing more is said without being asked. */
  close(): void;
  /** Answers a message, typed or heard; false when another one is being answered. */
  send(words: string, heard?: HeardText): boolean;
  /** Reads files for what the user has chosen; false when something else is being answered. */
  handOver(intent: UploadIntent, files: readonly UploadedFile[], words: string): boolean;
  /** Asks what files are for; they take the place of earlier ones. */
  hold(files: readonly UploadedFile[], intent?: UploadIntent): void;
  /** For files that were dropped on the page: a bank's statement is read at once. */
  drop(files: readonly UploadedFile[]): void;
  letGo(): void;
  /** Says why something didn't work. */
  fail(error: unknown): void;
  help(): void;
  clear(): void;
}

/** How a reply is told. */
interface Telling {
  /** Aloud also while replies aren't read. */
  readonly isAskedFor?: boolean;
  readonly isSilent?: boolean;
}

/** What the user says, without wishes about the voice and the head of a forwarded message. */
function wordsOf(typed: string): string {
  // Elsewhere a line break says nothing.
  const lines = hasInvoiceLines(typed) || typed.includes('\t') ? typed.trim().split('\n') : [typed];
  // Cells that were copied out of a spreadsheet stay apart.
  const words = lines.map((line) => (line.includes('\t') ? line : stripVoiceControlPhrases(line))).join('\n');
  const { kind, cleaned } = parseInboundShareText(words);
  return kind === 'command' ? cleaned : words;
}

async function showsAllModules(): Promise<boolean> {
  const stored = await keyValueStore.get(MODULE_SHOW_ALL_STORAGE_KEY).catch(() => null);
  return stored === '1' || stored === 'true';
}

export function createChat(user: ChatUser, storage: ChatStorage, navigation: AssistantNavigation): Chat {
  const { token } = user;
  const talk = createTalk(user.context, storage);
  const { store, say, remark, tell } = talk;
  const turnOptions = optionsOf(user, navigation, talk);
  const fileTalk = createFileTalk(talk, turnOptions);
  let opening: Promise<void> | undefined;

  async function restore(): Promise<void> {
    const earlier = await talk.restore();
    if (earlier) tellWhatIsDue(token, talk, earlier);
  }

  /** Whatever is asked gets a reply, if only why there is none. */
  async function reply(work: () => Promise<void>, telling: Telling = {}): Promise<void> {
    const epoch = currentAuthSessionEpoch();
    // A message may come before the device has told what is open.
    await opening;
    try {
      await work();
    } catch (error) {
      // Whoever has signed out reads no failure.
      if (!authSessionWasReplaced(epoch)) remark(assistantErrorMessage(error));
    } finally {
      store.setState({ isBusy: false, progress: '' });
      readReply(store.getState(), telling);
    }
  }

  async function answer(words: string, note: string, spoken?: SpokenMessage, heard?: HeardText): Promise<void> {
    const options = await turnOptions(store.getState().messages.slice(0, -1));
    const asked = await fileTalk.besides(createTurn(words, store.getState().session, options));
    if (asked === null) return;
    const result = await runAssistantTurn(asked, store.getState().session, { ...options, ...spoken?.options });
    store.setState({ session: result.session });
    void store.getState().voice?.learn(result, heard);
    fileTalk.heed(words, result.message);
    await tell(result, [spoken?.greeting, note].filter(Boolean).join('\n\n'));
  }

  function handOver(intent: UploadIntent, files: readonly UploadedFile[], words: string): boolean {
    if (store.getState().isBusy || files.length === 0) return false;
    store.setState({ isBusy: true });
    store.getState().voice?.expectReply();
    if (words.trim()) say(newMessage('user', words.trim()));
    void reply(() => fileTalk.read({ intent, files, words: wordsOf(readMessage(words).text) }));
    return true;
  }

  /** `readsKnown`: a file that says itself what it is for is read at once, unless something else is open. */
  function hold(files: readonly UploadedFile[], intent?: UploadIntent, readsKnown = false): void {
    if (files.length === 0) return;
    if (intent || areKnownByName(files) || store.getState().isBusy) {
      fileTalk.ask(files, intent);
      return;
    }
    // Nobody is asked before the chat can take the answer, and nobody waits long for a better proposal.
    store.setState({ isBusy: true });
    void reply(() => fileTalk.askKnowing(files, token, readsKnown), { isSilent: true });
  }

  return {
    store,
    open() {
      store.setState({ isOpen: true });
      // Without it people write.
      openVoice(user, talk).catch(() => {});
      opening ??= restore();
      void opening.then(() => learnNames(user, talk));
      return opening;
    },
    comeBack() {
      const { messages, isBusy } = store.getState();
      if (talk.isRestored() && !isBusy) tellWhatIsDue(token, talk, messages);
    },
    close() {
      store.getState().voice?.close();
      store.setState({ isOpen: false, voice: null });
    },
    send(message, heard) {
      const { isBusy, voice } = store.getState();
      if (isBusy || !message.trim()) return false;
      store.setState({ isBusy: true });
      say(newMessage('user', message.trim()));
      const { text: typed, isCut } = readMessage(message);
      const [isSilent, wantsVoice] = [userWantsSilentReply(typed), userWantsVoiceReply(typed)];
      if (isSilent || wantsVoice) voice?.setAutoSpeakEnabled(!isSilent);
      voice?.expectReply();
      const spoken = voice?.understand(wordsOf(typed), heard);
      const words = spoken?.words ?? wordsOf(typed);
      const note = isCut ? CHAT_TEXTS.onlyBeginning : '';
      const work = async () =>
        words ? answer(words, note, spoken, heard) : say(wishHeard(isSilent, store.getState()));
      void reply(work, { isSilent, isAskedFor: wantsVoice || heard !== undefined });
      return true;
    },
    handOver,
    hold: (files, intent) => hold(files, intent),
    drop(files) {
      const command = fileTalk.statementCommand();
      if (command && isBankStatement(files, true)) handOver('bank_statement', files, command);
      else hold(files, undefined, true);
    },
    fail: (error) => remark(assistantErrorMessage(error)),
    letGo() {
      store.setState({ held: null });
      void talk.save();
    },
    help: () => remark(generalHelpMessage(store.getState().names)),
    clear() {
      fileTalk.forget();
      talk.clear();
    },
  };
}

/** What a turn knows of its user, and of what was said before it. */
function optionsOf({ token, roles, context }: ChatUser, navigation: AssistantNavigation, { store, save }: Talk) {
  return async (earlier: readonly AssistantMessage[]): Promise<AssistantTurnOptions> => ({
    token,
    role: roles,
    showAllModules: await showsAllModules(),
    userId: context.userId,
    userEmail: context.email,
    userContext: context,
    conversationContext: buildAssistantContext(earlier),
    navigation,
    // While the turn still runs: a phone may stop before it ends.
    keepSession(session) {
      store.setState({ session });
      return save();
    },
  });
}

function readReply({ voice, messages }: ChatState, { isAskedFor, isSilent }: Telling): void {
  const newest = messages.at(-1);
  if (isSilent || newest?.role !== 'assistant') voice?.markReplyReady();
  else void voice?.speakReply(newest.text, { force: isAskedFor });
}

/** Nothing was said but how to reply. */
function wishHeard(isSilent: boolean, { voice }: ChatState): AssistantMessage {
  const canSpeak = voice?.store.getState().support.speechOutput;
  const aloud = canSpeak ? voiceOnlyRequestMessage() : CHAT_TEXTS.noVoice;
  return newMessage('assistant', isSilent ? CHAT_TEXTS.silent : aloud);
}

async function openVoice({ token, context }: ChatUser, { store, welcomeAnew }: Talk): Promise<void> {
  const { openAssistantVoice } = await voiceCode.load();
  const { isOpen, voice: earlier } = store.getState();
  if (!isOpen || earlier) return;
  const voice = openAssistantVoice(token, context);
  store.setState({ voice });
  await voice.ready;
  welcomeAnew();
}

async function learnNames({ token }: ChatUser, { store, welcomeAnew }: Talk): Promise<void> {
  const names = await readOwnNames(token);
  if (!store.getState().isOpen) return;
  store.setState({ names });
  welcomeAnew();
}
