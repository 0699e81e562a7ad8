import { createStore, type StoreApi } from 'zustand/vanilla';

import type { OwnNames } from '../help/ownNames';
import { YES_OR_NO } from '../language/followUpChips';
import { afterReply, waitingIn } from '../turn/draftSlots';
import { type AssistantSession, emptyAssistantSession } from '../turn/session';
import type { AssistantTurnResult } from '../turn/turn';
import type { AssistantUserContext } from '../turn/userContext';
import type { HeldFiles } from '../uploads/heldFiles';
import type { AssistantVoice } from '../voice/assistantVoice';
import { type AssistantMessage, newMessage, WELCOME_ID, welcomeMessage } from './chatMessage';
import type { ChatStorage, StoredChat } from './chatStorage';
import { CHAT_TEXTS, filesAreGone, personalizedWelcomeMessage, welcomeChips } from './chatTexts';

export interface ChatState {
  /** None until the device has been asked for the earlier ones. */
  readonly messages: readonly AssistantMessage[];
  /** What the next message may go on with. */
  readonly session: AssistantSession;
  /** Only then anything is said without being asked. */
  readonly isOpen: boolean;
  readonly isBusy: boolean;
  /** How far a long answer has come. */
  readonly progress: string;
  /** Files of which the user hasn't said yet what they are for, or whose they are. */
  readonly held: HeldFiles | null;
  /** Null until its code is here. */
  readonly voice: AssistantVoice | null;
  /** Whom examples name; nobody until the records were read. */
  readonly names: OwnNames;
}

/** What was said, and what is open from it: the device keeps both. */
export interface Talk {
  readonly store: StoreApi<ChatState>;
  /** Brings back what was said before this visit, and returns it; null where the device couldn't read it. */
  restore(): Promise<readonly AssistantMessage[] | null>;
  isRestored(): boolean;
  say(message: AssistantMessage): void;
  /** Beside the talk: a yes after it brings back first what waits for one. */
  remark(text: string): void;
  /** Who reads a reply may close the app at once: it is kept, with what it has changed, before it shows. */
  tell(result: AssistantTurnResult, greeting?: string): Promise<void>;
  /** Never fails. */
  save(): Promise<void>;
  /** Greets with what is known by now. */
  welcomeAnew(): void;
  clear(): void;
}

export function createTalk(context: AssistantUserContext, storage: ChatStorage): Talk {
  const store = createStore<ChatState>(() => ({
    messages: [],
    session: emptyAssistantSession(),
    isOpen: false,
    isBusy: false,
    progress: '',
    held: null,
    voice: null,
    names: {},
  }));
  /** What the device couldn't read stays as it is there. */
  let isRestored = false;

  const welcome = () => welcomeFor(context, store.getState());

  function change(next: (messages: readonly AssistantMessage[]) => readonly AssistantMessage[]): void {
    store.setState(({ messages }) => ({ messages: next(messages) }));
  }

  async function save(messages = store.getState().messages): Promise<void> {
    const { session, held } = store.getState();
    if (isRestored) await storage.save({ messages, session, held: held?.files.map(({ name }) => name) });
  }

  function say(message: AssistantMessage): void {
    change((messages) => [...messages, message]);
    void save();
  }

  return {
    store,
    async restore() {
      try {
        const stored = await storage.load();
        store.setState({ session: stored.session });
        isRestored = true;
        const earlier = stored.messages.length > 0 ? [...stored.messages, ...cutOff(stored)] : [welcome()];
        // Somebody may have written already.
        change((messages) => [...earlier, ...messages]);
        return earlier;
      } catch {
        change((messages) => [welcome(), ...messages]);
        return null;
      }
    },
    isRestored: () => isRestored,
    say,
    remark(text) {
      store.setState(({ session }) => ({ session: afterReply(session, session) }));
      say(newMessage('assistant', text));
    },
    async tell({ message, suggestions }, greeting = '') {
      const told = newMessage('assistant', greeting ? `${greeting}\n\n${message}` : message, suggestions);
      await save([...store.getState().messages, told]);
      change((messages) => [...messages, told]);
    },
    save: () => save(),
    welcomeAnew: () => change((messages) => messages.map((each) => (each.id === WELCOME_ID ? welcome() : each))),
    clear() {
      store.setState({ messages: [welcome()], session: emptyAssistantSession(), held: null });
      void storage.clear();
    },
  };
}

function welcomeFor(context: AssistantUserContext, { voice, names }: ChatState): AssistantMessage {
  const listens = voice?.store.getState().support.speechInput ? { isEnrolled: voice.isEnrolled() } : undefined;
  return welcomeMessage(
    personalizedWelcomeMessage(context, { voice: listens, names }),
    welcomeChips(context, { voice: listens }),
  );
}

/** What was under way when the app was closed. */
function cutOff({ messages, session, held = [] }: StoredChat): readonly AssistantMessage[] {
  const files = held.length > 0 ? [newMessage('assistant', filesAreGone(held))] : [];
  if (messages.at(-1)?.role !== 'user') return files;
  // The same yes: what is in the books already isn't booked again.
  const waits = waitingIn(session) !== null;
  return [...files, newMessage('assistant', waits ? CHAT_TEXTS.cutOffYes : CHAT_TEXTS.cutOff, waits ? YES_OR_NO : [])];
}
