import { createStore, type StoreApi } from 'zustand/vanilla';

import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import type { RoleNames } from '@/core/roles/roles';
import { MODULE_SHOW_ALL_STORAGE_KEY } from '@/navigation/roles/moduleVisibility';
import { keyValueStore } from '@/platform/keyValueStore';

import { assistantErrorMessage } from '../actions/askActions';
import { generalHelpMessage } from '../help/capabilities';
import { buildAssistantContext } from '../language/completion';
import { suggestAssistantFollowUps } from '../language/followUpChips';
import { parseInboundShareText } from '../language/sharedText';
import { stripVoiceControlPhrases } from '../language/voiceWishes';
import { remindOfReports } from '../schedules/scheduleActions';
import { isAnythingOpen } from '../turn/draftSlots';
import { runAssistantTurn } from '../turn/runAssistantTurn';
import { type AssistantSession, emptyAssistantSession } from '../turn/session';
import type { AssistantNavigation } from '../turn/turn';
import type { AssistantUserContext } from '../turn/userContext';
import { ADVICE_CHIPS, tellAdviceOfDay } from './adviceOfDay';
import { type AssistantMessage, newMessage, welcomeMessage } from './chatMessage';
import type { ChatStorage } from './chatStorage';
import { CHAT_TEXTS, personalizedWelcomeMessage, welcomeChips } from './chatTexts';

export interface ChatState {
  /** None until the device has been asked for the earlier ones. */
  readonly messages: readonly AssistantMessage[];
  readonly isBusy: boolean;
}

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
  /** Nothing more is said without being asked. */
  close(): void;
  /** Answers a message; false when another one is being answered. */
  send(words: string): boolean;
  help(): void;
  clear(): void;
}

/** What the user says, without wishes about the voice and the head of a forwarded message. */
function wordsOf(typed: string): string {
  const words = stripVoiceControlPhrases(typed);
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
  const store = createStore<ChatState>(() => ({ messages: [], isBusy: false }));
  const welcome = () => welcomeMessage(personalizedWelcomeMessage(context), welcomeChips(context));
  let session: AssistantSession = emptyAssistantSession();
  /** What the device couldn't read stays as it is there. */
  let mayWrite = false;
  let opening: Promise<void> | undefined;
  let isOpen = false;

  function change(next: (messages: readonly AssistantMessage[]) => readonly AssistantMessage[]): void {
    store.setState(({ messages }) => ({ messages: next(messages) }));
  }

  function say(message: AssistantMessage): void {
    change((messages) => [...messages, message]);
    keep();
  }

  function keep(): void {
    if (mayWrite) void storage.save({ messages: store.getState().messages, session });
  }

  /** Below what was said before this visit: nobody's talk is interrupted, and no question that waits for an answer. */
  function advise(text: string, chips: readonly string[], earlier: readonly AssistantMessage[]): boolean {
    const { messages } = store.getState();
    const isThere = earlier.every((message, place) => messages[place] === message);
    if (!isOpen || !isThere || isAnythingOpen(session)) return false;
    const advice = newMessage('assistant', text, chips);
    change(() => [...earlier, advice, ...messages.slice(earlier.length)]);
    keep();
    return true;
  }

  /** While a turn still runs: a phone may stop before it ends. */
  async function keepSession(next: AssistantSession): Promise<void> {
    session = next;
    if (mayWrite) await storage.save({ messages: store.getState().messages, session });
  }

  async function answer(words: string): Promise<void> {
    const epoch = currentAuthSessionEpoch();
    // A message may come before the device has told what is open.
    await opening;
    try {
      const result = await runAssistantTurn(words, session, {
        token,
        role: roles,
        showAllModules: await showsAllModules(),
        userId: context.userId,
        userEmail: context.email,
        userContext: context,
        conversationContext: buildAssistantContext(store.getState().messages.slice(0, -1)),
        navigation,
        keepSession,
      });
      session = result.session;
      say(
        newMessage('assistant', result.message, result.suggestions ?? suggestAssistantFollowUps(words, result.message)),
      );
    } catch (error) {
      // Whoever has signed out reads no failure.
      if (!authSessionWasReplaced(epoch)) say(newMessage('assistant', assistantErrorMessage(error)));
    } finally {
      store.setState({ isBusy: false });
    }
  }

  async function restore(): Promise<void> {
    try {
      const stored = await storage.load();
      session = stored.session;
      mayWrite = true;
      const earlier = stored.messages.length > 0 ? stored.messages : [welcome()];
      // Somebody may have written already.
      change((messages) => [...earlier, ...messages]);
      void tellAdviceOfDay(token, (advice) => advise(advice, ADVICE_CHIPS, earlier));
      void remindOfReports((text, chips) => advise(text, chips, earlier));
    } catch {
      change((messages) => [welcome(), ...messages]);
    }
  }

  return {
    store,
    open() {
      isOpen = true;
      opening ??= restore();
      return opening;
    },
    close() {
      isOpen = false;
    },
    send(typed) {
      if (store.getState().isBusy || !typed.trim()) return false;
      store.setState({ isBusy: true });
      say(newMessage('user', typed.trim()));
      const words = wordsOf(typed);
      if (words) void answer(words);
      else {
        say(newMessage('assistant', CHAT_TEXTS.noVoiceYet));
        store.setState({ isBusy: false });
      }
      return true;
    },
    help: () => say(newMessage('assistant', generalHelpMessage())),
    clear() {
      session = emptyAssistantSession();
      change(() => [welcome()]);
      void storage.clear();
    },
  };
}
