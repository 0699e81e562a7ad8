import { createStore, type StoreApi } from 'zustand/vanilla';

import { pause } from '@/core/actions/abortableWait';
import { ApiRequestError } from '@/core/http/apiRequestError';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import type { RoleNames } from '@/core/roles/roles';
import { MODULE_SHOW_ALL_STORAGE_KEY } from '@/navigation/roles/moduleVisibility';
import { keyValueStore } from '@/platform/keyValueStore';
import { hasSeveralInvoiceLines } from '@/records/invoices/numbers/invoiceReferences';

import { assistantErrorMessage } from '../actions/askActions';
import { generalHelpMessage } from '../help/capabilities';
import { buildAssistantContext } from '../language/completion';
import { suggestAssistantFollowUps } from '../language/followUpChips';
import { shortenLongMessage } from '../language/longMessage';
import { parseInboundShareText } from '../language/sharedText';
import {
  stripVoiceControlPhrases,
  userWantsSilentReply,
  userWantsVoiceReply,
  voiceOnlyRequestMessage,
} from '../language/voiceWishes';
import { readYesOrNo } from '../reading/readYesOrNo';
import { isBankReconciliationCommand } from '../reconciliation/reconciliationCommands';
import { remindOfReports } from '../schedules/scheduleActions';
import { hasOpenDraftOrAction, updateSessionAfterReply } from '../turn/draftSlots';
import { type AssistantSession, emptyAssistantSession } from '../turn/session';
import {
  type AssistantNavigation,
  type AssistantTurnOptions,
  type AssistantTurnResult,
  createTurn,
  type Turn,
} from '../turn/turn';
import { turnCode } from '../turn/turnCode';
import type { AssistantUserContext } from '../turn/userContext';
import { hasFileBookingCommand } from '../uploads/fileBookingRequest';
import {
  buildPendingFiles,
  CHOOSE_UPLOAD_ACTION_MESSAGE,
  haveClearFileNames,
  isBankStatementUpload,
  needsFilePurpose,
  type PendingFiles,
  type UploadRequest,
} from '../uploads/pendingFiles';
import { unreadableFilesMessage } from '../uploads/unreadableFilesMessage';
import type { FileHints, UploadedFile, UploadIntent } from '../uploads/upload';
import { uploadCode } from '../uploads/uploadCode';
import { pendingWebUploadMessage } from '../uploads/uploadTexts';
import type { AssistantVoice, SpokenMessage } from '../voice/assistantVoice';
import { voiceCode } from '../voice/voiceCode';
import type { RecognizedSpeech } from '../voice/voiceSession';
import { type AssistantMessage, createChatMessage, createWelcomeMessage, WELCOME_MESSAGE_ID } from './chatMessage';
import type { ChatStorage } from './chatStorage';
import { CHAT_TEXTS, personalizedWelcomeMessage, welcomeSuggestions } from './chatTexts';
import { ADVICE_SUGGESTIONS, showDailyAdvice } from './dailyAdvice';

export interface ChatState {
  /** Empty until the saved messages are loaded. */
  readonly messages: readonly AssistantMessage[];
  readonly isBusy: boolean;
  /** Progress of an answer that takes long. */
  readonly progress: string;
  /** Files that wait until the user says what to do with them, or whose they are. */
  readonly held: PendingFiles | null;
  /** Null until the code for speech is loaded. */
  readonly voice: AssistantVoice | null;
}

export interface ChatUser {
  readonly token: string;
  readonly roles: RoleNames;
  readonly context: AssistantUserContext;
}

/** The chat of one user in one role. */
export interface Chat {
  readonly store: StoreApi<ChatState>;
  /** Loads the saved messages. Shows today's advice, once a day. */
  open(): Promise<void>;
  /** Call this when the user returns to the chat. It shows advice and planned reports that have become due. */
  comeBack(): void;
  /** Turns off speech, and stops advice and reminders. */
  close(): void;
  /** Call this when the user begins to write or speak. It loads the code that answers messages. */
  prepare(): void;
  /** Answers a typed or spoken message. Returns false if another one is still being answered. */
  send(words: string, heard?: RecognizedSpeech): boolean;
  /** Reads files for the chosen purpose. Returns false if a message or another file is still being processed. */
  handOver(intent: UploadIntent, files: readonly UploadedFile[], words: string): boolean;
  /** Asks what to do with these files. They replace earlier ones that are still waiting. */
  hold(files: readonly UploadedFile[], intent?: UploadIntent): void;
  /** Takes files that were dropped on the page. A bank statement is read at once. */
  drop(files: readonly UploadedFile[]): void;
  letGo(): void;
  /** Shows an error message in the chat. */
  fail(error: unknown): void;
  help(): void;
  clear(): void;
}

/** How long to look for records that match a file, before the user is asked about it. */
const KNOWN_MS = 3000;

/** Options for reading a reply aloud. */
interface Telling {
  /** Reads the reply aloud even if the voice is switched off. */
  readonly isAskedFor?: boolean;
  readonly isSilent?: boolean;
}

/** The request in a message, without wishes about reading aloud and without the first line of a forwarded message. */
function wordsOf(typed: string): string {
  // Line breaks only matter in lists of invoices and in tables.
  const lines = hasSeveralInvoiceLines(typed) || typed.includes('\t') ? typed.trim().split('\n') : [typed];
  // Keep the tabs between the cells of a copied table.
  const words = lines.map((line) => (line.includes('\t') ? line : stripVoiceControlPhrases(line))).join('\n');
  const { kind, cleaned } = parseInboundShareText(words);
  return kind === 'command' ? cleaned : words;
}

async function showsAllModules(): Promise<boolean> {
  const stored = await keyValueStore.get(MODULE_SHOW_ALL_STORAGE_KEY).catch(() => null);
  return stored === '1' || stored === 'true';
}

export function createChat(
  { token, roles, context }: ChatUser,
  storage: ChatStorage,
  navigation: AssistantNavigation,
): Chat {
  const store = createStore<ChatState>(() => ({
    messages: [],
    isBusy: false,
    progress: '',
    held: null,
    voice: null,
  }));
  function welcome(): AssistantMessage {
    const { voice } = store.getState();
    const listens = voice?.store.getState().support.speechInput ? { isEnrolled: voice.isEnrolled() } : undefined;
    return createWelcomeMessage(
      personalizedWelcomeMessage(context, { voice: listens }),
      welcomeSuggestions(context, { voice: listens }),
    );
  }
  let session: AssistantSession = emptyAssistantSession();
  /** False if the saved chat couldn't be loaded, so that it isn't overwritten. */
  let mayWrite = false;
  let opening: Promise<void> | undefined;
  let isOpen = false;
  /** Whether the newest reply asks about the waiting files. */
  let asksAboutFiles = false;
  /** The files that were read just before. The next message may be about them. */
  let justRead: PendingFiles | null = null;
  /** The message with which the user asked to reconcile a bank statement. */
  let bankCommand = '';

  function change(next: (messages: readonly AssistantMessage[]) => readonly AssistantMessage[]): void {
    store.setState(({ messages }) => ({ messages: next(messages) }));
  }

  function say(message: AssistantMessage): void {
    change((messages) => [...messages, message]);
    keep();
  }

  /**
   * Adds a message that doesn't belong to the open draft. After it, a "ndio" (yes) only shows the draft's summary
   * again.
   */
  function remark(text: string): void {
    session = updateSessionAfterReply(session, session);
    say(createChatMessage('assistant', text));
  }

  function keep(): void {
    if (mayWrite) void storage.save({ messages: store.getState().messages, session });
  }

  /**
   * Adds advice below the messages of earlier visits. Does nothing while a question waits for an answer. False if
   * nothing was added.
   */
  function advise(text: string, chips: readonly string[], earlier: readonly AssistantMessage[]): boolean {
    const { messages } = store.getState();
    const isThere = earlier.every(({ id }, place) => messages[place]?.id === id);
    if (!isOpen || !isThere || hasOpenDraftOrAction(session)) return false;
    const advice = createChatMessage('assistant', text, chips);
    // The advice is the last message now, so the earlier answer can't be exported any more.
    if (messages.length === earlier.length) session = { ...session, handsOut: null };
    change(() => [...messages.slice(0, earlier.length), advice, ...messages.slice(earlier.length)]);
    keep();
    return true;
  }

  /** Saves the session before the answer is complete, because phones may close the app at any time. */
  async function saveSession(next: AssistantSession): Promise<void> {
    session = next;
    if (mayWrite) await storage.save({ messages: store.getState().messages, session });
  }

  async function turnOptions(earlier: readonly AssistantMessage[]): Promise<AssistantTurnOptions> {
    return {
      token,
      role: roles,
      showAllModules: await showsAllModules(),
      userId: context.userId,
      userEmail: context.email,
      userContext: context,
      conversationContext: buildAssistantContext(earlier),
      navigation,
      saveSession,
    };
  }

  /** Runs `work`, and shows an error message if it fails. */
  async function reply(work: () => Promise<void>, telling: Telling = {}): Promise<void> {
    const epoch = currentAuthSessionEpoch();
    // Wait until the saved session is loaded, because the message may belong to an open draft.
    await opening;
    try {
      await work();
    } catch (error) {
      // Show no error if the user has signed out meanwhile.
      if (!authSessionWasReplaced(epoch)) remark(assistantErrorMessage(error));
    } finally {
      store.setState({ isBusy: false, progress: '' });
      readReply(telling);
    }
  }

  function readReply({ isAskedFor, isSilent }: Telling): void {
    const { voice, messages } = store.getState();
    const newest = messages.at(-1);
    if (isSilent || newest?.role !== 'assistant') voice?.markReplyReady();
    else void voice?.speakReply(newest.text, { force: isAskedFor });
  }

  /**
   * Saves the reply and the session before showing the reply, because the user may close the app as soon as they have
   * read it.
   */
  async function tell({ message, suggestions }: AssistantTurnResult, words: string, greeting = ''): Promise<void> {
    const proposed = suggestions ?? suggestAssistantFollowUps(words, message);
    // Offer "ndio" (yes) and "ghairi" (cancel) only if something waits for them.
    const chips = hasOpenDraftOrAction(session) ? proposed : proposed.filter((chip) => readYesOrNo(chip) === null);
    const told = createChatMessage('assistant', greeting ? `${greeting}\n\n${message}` : message, chips);
    if (mayWrite) await storage.save({ messages: [...store.getState().messages, told], session });
    change((messages) => [...messages, told]);
  }

  /** Checks whether a message is about the waiting files, and acts on it. Returns false for other messages. */
  async function isAboutFiles(turn: Turn, held: PendingFiles): Promise<boolean> {
    const { files } = held;
    const { readReplyAboutFiles } = await uploadCode.load();
    const isAsked = asksAboutFiles;
    asksAboutFiles = false;
    const said = await readReplyAboutFiles(turn, held, isAsked);
    if (said === 'let go') {
      store.setState({ held: null });
      remark(`Sawa, nimeiacha: ${files.map(({ name }) => name).join(', ')}.`);
    } else if (said === 'not told') {
      asksAboutFiles = true;
      remark(CHOOSE_UPLOAD_ACTION_MESSAGE);
    } else if (said) await read({ ...said, files });
    return said !== null;
  }

  /** Handles what a message says about files, and returns the rest of it. Null if nothing is left to answer. */
  async function besideFiles(turn: Turn): Promise<string | null> {
    const { typedText } = turn;
    const { held } = store.getState();
    if (!held && !justRead) return typedText;
    const { readUploadCorrection, isFileDescription, completePictureQuestion, BOOK_ALL_LINES_COMMAND } =
      await uploadCode.load();
    const ofRead = justRead && (await readUploadCorrection(turn, justRead));
    const { files } = justRead ?? {};
    const isDescribed = justRead !== null && isFileDescription(turn, justRead);
    justRead = null;
    if (ofRead && files) {
      await read({ ...ofRead, files });
      return null;
    }
    const order = isDescribed && hasFileBookingCommand(typedText) ? BOOK_ALL_LINES_COMMAND : '';
    if (isDescribed && files && !order) {
      await tell(readAlready(files, lastChips()), typedText);
      return null;
    }
    const ofPicture = held && asksAboutFiles ? await completePictureQuestion(turn, held) : null;
    if (ofPicture) asksAboutFiles = false;
    else if (held && (await isAboutFiles(turn, held))) return null;
    return ofPicture ?? (order || typedText);
  }

  async function answer(words: string, note: string, spoken?: SpokenMessage, heard?: RecognizedSpeech): Promise<void> {
    const { runAssistantTurn } = await turnCode.load();
    const options = await turnOptions(store.getState().messages.slice(0, -1));
    const left = await besideFiles(createTurn(words, session, options));
    if (left === null) return;
    const result = await runAssistantTurn(left, session, { ...options, ...spoken?.options });
    session = result.session;
    void store.getState().voice?.learn(result, heard);
    if (isBankReconciliationCommand(words) || /pakia bank statement/i.test(result.message)) bankCommand = words;
    await tell(result, words, [spoken?.greeting, note].filter(Boolean).join('\n\n'));
  }

  /** The chips of the last reply. */
  function lastChips(): readonly string[] {
    return store.getState().messages.findLast(({ role }) => role === 'assistant')?.suggestions ?? [];
  }

  function readAlready(files: readonly UploadedFile[], suggestions: readonly string[]): AssistantTurnResult {
    const names = files.map(({ name }) => name).join(', ');
    // After this reply, a "ndio" (yes) shows the waiting summary again.
    session = { ...session, isSummaryPast: true };
    return { message: `Nimeshasoma ${names}. Matokeo yako hapo juu.`, session, suggestions };
  }

  /** Answers a message that only asked to read replies aloud, or to stop that. */
  function confirmWish({ isSilent }: Telling): void {
    const canSpeak = store.getState().voice?.store.getState().support.speechOutput;
    const aloud = canSpeak ? voiceOnlyRequestMessage() : CHAT_TEXTS.noVoice;
    say(createChatMessage('assistant', isSilent ? CHAT_TEXTS.silent : aloud));
  }

  async function read({ intent, files, words, name, part, isOrdered }: UploadRequest): Promise<void> {
    justRead = null;
    const complaint = unreadableFilesMessage(intent, files);
    const [first, ...others] = files;
    if (complaint || !first) return remark(complaint ?? '');
    const { runUpload } = await uploadCode.load();
    const result = await runUpload(intent, {
      files: [first, ...others],
      words,
      name,
      part,
      isOrdered,
      session,
      options: await turnOptions(store.getState().messages),
      onProgress: (progress) => store.setState({ progress }),
    }).catch((error) => {
      // If a file can't be read, another name doesn't help, so the file is dropped. After a connection error, it stays
      // for a retry.
      if (name && !(error instanceof ApiRequestError)) store.setState({ held: null });
      throw error;
    });
    session = result.session;
    asksAboutFiles = result.asksForName === true;
    if (intent === 'bank_statement') bankCommand = '';
    const { held } = store.getState();
    const another = held && !needsFilePurpose(held) && held.files !== files ? held : null;
    const { asksForName: awaitsName, left } = result;
    store.setState({ held: awaitsName || left ? { files, suggested: intent, awaitsName, left } : another });
    if (!(name ?? part)) say(createChatMessage('user', result.said));
    await tell(result, words);
  }

  async function restore(): Promise<void> {
    try {
      const stored = await storage.load();
      session = stored.session;
      mayWrite = true;
      const earlier = stored.messages.length > 0 ? stored.messages : [welcome()];
      // The user may already have written a message while the saved ones were loading.
      change((messages) => [...earlier, ...messages]);
      tellWhatIsDue(earlier);
    } catch {
      change((messages) => [welcome(), ...messages]);
    }
  }

  /** Shows today's advice once a day, and planned reports when they are due. */
  function tellWhatIsDue(earlier: readonly AssistantMessage[]): void {
    void showDailyAdvice(token, (advice) => {
      const isTold = advise(advice, ADVICE_SUGGESTIONS, earlier);
      if (isTold) readAdvice(advice);
      return isTold;
    });
    void remindOfReports((text, chips) => advise(text, chips, earlier));
  }

  /** Reads the beginning of the advice aloud, unless the microphone is open or a message is being answered. */
  function readAdvice(advice: string): void {
    const { voice, isBusy } = store.getState();
    const beginning = advice
      .split('\n')
      .filter((line) => line.trim())
      .slice(0, 2);
    if (!isBusy && voice?.store.getState().phase === 'idle') void voice.speakReply(beginning.join(' '));
  }

  async function openVoice(): Promise<void> {
    const { createAssistantVoice } = await voiceCode.load();
    if (!isOpen || store.getState().voice) return;
    const voice = createAssistantVoice(token, context);
    store.setState({ voice });
    await voice.ready;
    change((messages) => (messages.length === 1 && messages[0]?.id === WELCOME_MESSAGE_ID ? [welcome()] : messages));
  }

  function handOver(intent: UploadIntent, files: readonly UploadedFile[], words: string): boolean {
    if (store.getState().isBusy || files.length === 0) return false;
    store.setState({ isBusy: true });
    store.getState().voice?.expectReply();
    if (words.trim()) say(createChatMessage('user', words.trim()));
    void reply(() => read({ intent, files, words: wordsOf(shortenLongMessage(words).text) }));
    return true;
  }

  /** With `readsKnown`, a file with a clear purpose is read without a question, unless a draft is open. */
  function hold(files: readonly UploadedFile[], intent?: UploadIntent, readsKnown = false): void {
    const held = buildPendingFiles(files, intent);
    if (!held) return;
    // Load the code that reads files now, because the connection may be gone when the user has chosen a purpose.
    uploadCode.load().catch(() => {});
    const ask = (known?: FileHints) => {
      store.setState({ held: known ? buildPendingFiles(files, intent, known) : held });
      asksAboutFiles = true;
      remark(pendingWebUploadMessage(files, known));
    };
    if (intent || haveClearFileNames(files) || store.getState().isBusy) {
      ask();
      return;
    }
    // While the chat is busy, it can't take an answer yet. So the question comes after a few seconds at most.
    store.setState({ isBusy: true });
    const findOut = async () => {
      const { loadFileHints } = await uploadCode.load();
      const inTime = pause(KNOWN_MS).then(() => undefined);
      const known = await Promise.race([loadFileHints(files, token), inTime]);
      if (!readsKnown || !known?.holds || hasOpenDraftOrAction(session)) return ask(known);
      await read({ intent: known.holds, files, words: '' });
      // If the file still waits for a name, it is in `held` already.
      justRead = store.getState().held ? null : buildPendingFiles(files, known.holds, known);
    };
    void reply(findOut, { isSilent: true });
  }

  return {
    store,
    open() {
      isOpen = true;
      // If the code for speech can't be loaded, users can still write.
      openVoice().catch(() => {});
      opening ??= restore();
      return opening;
    },
    comeBack() {
      const { messages, isBusy } = store.getState();
      if (mayWrite && !isBusy) tellWhatIsDue(messages);
    },
    close() {
      isOpen = false;
      store.getState().voice?.close();
      store.setState({ voice: null });
    },
    prepare() {
      // If this fails, the answer to the message shows the error.
      turnCode.load().catch(() => {});
    },
    send(message, heard) {
      const { isBusy, voice } = store.getState();
      if (isBusy || !message.trim()) return false;
      store.setState({ isBusy: true });
      say(createChatMessage('user', message.trim()));
      const { text: typed, isCut } = shortenLongMessage(message);
      const [isSilent, wantsVoice] = [userWantsSilentReply(typed), userWantsVoiceReply(typed)];
      if (isSilent || wantsVoice) voice?.setAutoSpeakEnabled(!isSilent);
      voice?.expectReply();
      const spoken = voice?.understand(wordsOf(typed), heard);
      const words = spoken?.words ?? wordsOf(typed);
      const telling = { isSilent, isAskedFor: wantsVoice || heard !== undefined };
      const note = isCut ? CHAT_TEXTS.onlyBeginning : '';
      void reply(async () => (words ? answer(words, note, spoken, heard) : confirmWish(telling)), telling);
      return true;
    },
    handOver,
    hold: (files, intent) => hold(files, intent),
    drop(files) {
      if (isBankStatementUpload(files, bankCommand !== '')) {
        handOver('bank_statement', files, bankCommand || 'bank reconciliation');
      } else hold(files, undefined, true);
    },
    fail: (error) => remark(assistantErrorMessage(error)),
    letGo: () => store.setState({ held: null }),
    help: () => remark(generalHelpMessage()),
    clear() {
      session = emptyAssistantSession();
      justRead = null;
      store.setState({ held: null });
      change(() => [welcome()]);
      void storage.clear();
    },
  };
}
