import { createStore, type StoreApi } from 'zustand/vanilla';

import { parseApiError } from '@/core/http/errorSentences';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { writeFailureTitle } from '@/core/http/unclearWrite';
import { showAlert } from '@/platform/dialogs';

import { createViewModelReads, type TellInLine, type ViewModelReads } from './viewModelReads';

/** What the user is told after a press: a sentence, or a title and a sentence for a dialog. */
export type Words = string | readonly [title: string, sentence: string];

/** Used if the server gives no reason. A function returns the whole text itself. */
type Failure = Words | ((error: unknown) => Words | undefined);

interface Busy {
  /** The subjects that are being worked on, each with the button that was pressed. */
  readonly busy: ReadonlyMap<string, string>;
}

export type ViewModelState<State> = State & Busy;

/** The state of one screen, with what its user has typed, and the actions on it. */
export interface ViewModel<State> {
  readonly store: StoreApi<ViewModelState<State>>;
  /** `readInto` adds the fields that come from the server, `useViewModel` keeps them up to date. */
  readonly reads: ViewModelReads;
  load(): Promise<void>;
  /**
   * Runs the action of a button, unless another one on the same `subject` is running. Then tells the user what `work`
   * returned, or why it failed, and reloads what has changed. Returns true after a success.
   */
  press(subject: string, work: () => Promise<Words | undefined>, failure: Failure, button?: string): Promise<boolean>;
}

/** Pass `tellInLine` if the screen has a line for the result of the last press. Otherwise dialogs show the results. */
export function createViewModel<State extends object>(first: State, tellInLine?: TellInLine): ViewModel<State> {
  const store: ViewModel<State>['store'] = createStore(() => ({ ...first, busy: new Map() }));
  const reads = createViewModelReads(tellInLine);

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
    // The dialog opens after the reload, over an up-to-date page.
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
