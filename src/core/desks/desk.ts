import { createStore, type StoreApi } from 'zustand/vanilla';

import { parseApiError } from '@/core/http/errorSentences';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { writeFailureTitle } from '@/core/http/unclearWrite';
import { showAlert } from '@/platform/dialogs';

import { createDeskReads, type DeskReads, type TellInLine } from './deskReads';

/** What the user reads of a press: a sentence, or for a dialog also its title. */
export type Words = string | readonly [title: string, sentence: string];

/** For when the server has no words of its own; a function finds all of them itself. */
type Failure = Words | ((error: unknown) => Words | undefined);

interface Busy {
  /** What is being worked on, each with the button that works. */
  readonly busy: ReadonlyMap<string, string>;
}

export type DeskState<State> = State & Busy;

/** What a screen shows, what its user has typed there, and what may be done with it. */
export interface Desk<State> {
  readonly store: StoreApi<DeskState<State>>;
  /** `readInto` fills the fields that come from the server, `useDesk` keeps them fresh. */
  readonly reads: DeskReads;
  /** Reads all of them now. */
  load(): Promise<void>;
  /**
   * Works on a press; another one on the same `subject` does nothing meanwhile. The user reads what `work` gives, or
   * why it failed. Then the desk reads again what has changed with it. True when it is done.
   */
  press(subject: string, work: () => Promise<Words | undefined>, failure: Failure, button?: string): Promise<boolean>;
}

/** A screen with a line for what became of the last press gives `tellInLine`; for all others, dialogs tell. */
export function createDesk<State extends object>(first: State, tellInLine?: TellInLine): Desk<State> {
  const store: Desk<State>['store'] = createStore(() => ({ ...first, busy: new Map() }));
  const reads = createDeskReads(tellInLine);

  function setBusy(change: (busy: Map<string, string>) => unknown): void {
    const busy = new Map(store.getState().busy);
    change(busy);
    store.setState((state) => ({ ...state, busy }));
  }

  async function workOn(work: () => Promise<Words | undefined>, failure: Failure): Promise<boolean> {
    const session = currentAuthSessionEpoch();
    const isOver = () => authSessionWasReplaced(session);
    let isDone = false;
    let words: Words | undefined;
    try {
      words = await work();
      isDone = true;
    } catch (error) {
      if (!isOver()) words = failureWords(error, failure);
    }
    if (isOver()) return isDone;
    const [title = '', sentence = ''] = typeof words === 'string' ? [words] : (words ?? []);
    const said = sentence || title;
    tellInLine?.(said, !isDone);
    await reads.old(said);
    // Whoever closes a dialog finds the page as it is now.
    if (!tellInLine && title && !isOver()) void showAlert(title, sentence);
    return isDone;
  }

  return {
    store,
    reads,
    load: reads.all,
    async press(subject, work, failure, button = subject) {
      if (store.getState().busy.has(subject)) return false;
      setBusy((busy) => busy.set(subject, button));
      const stopHearing = reads.hear();
      try {
        return await workOn(work, failure);
      } finally {
        stopHearing();
        setBusy((busy) => busy.delete(subject));
      }
    },
  };
}

function failureWords(error: unknown, failure: Failure): Words | undefined {
  if (typeof failure === 'function') return failure(error);
  if (typeof failure === 'string') return parseApiError(error, failure);
  return [writeFailureTitle(error, failure[0]), parseApiError(error, failure[1])];
}
