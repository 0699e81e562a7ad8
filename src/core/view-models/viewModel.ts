import { createStore, type StoreApi } from 'zustand/vanilla';

import { parseApiError } from '@/core/http/errorSentences';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { writeFailureTitle } from '@/core/http/unconfirmedWrite';
import { showAlert } from '@/platform/dialogs';

import { createViewModelReads, type ShowInlineMessage, type ViewModelReads } from './viewModelReads';

/** Tells the user how an action ended: a sentence, or a title and a sentence for a dialog. */
export type ActionMessage = string | readonly [title: string, sentence: string];

/** Used if the server gives no reason. A function returns the whole text itself. */
type Failure = ActionMessage | ((error: unknown) => ActionMessage | undefined);

interface Busy {
  /** The keys of the running actions, each with the button that was pressed. */
  readonly busy: ReadonlyMap<string, string>;
}

export type ViewModelState<State> = State & Busy;

/** The state of one screen, with what its user has typed, and the actions on it. */
export interface ViewModel<State> {
  readonly store: StoreApi<ViewModelState<State>>;
  /** `autoLoadField` adds the fields that come from the server, `useAutoReload` keeps them up to date. */
  readonly reads: ViewModelReads;
  load(): Promise<void>;
  /**
   * Runs the action of a button, unless another one with the same `busyKey` is running. Then shows the message that
   * `work` returns, or why it failed, and reloads what has changed. Returns true after a success.
   */
  runAction(
    busyKey: string,
    work: () => Promise<ActionMessage | undefined>,
    failure: Failure,
    button?: string,
  ): Promise<boolean>;
}

/**
 * Pass `showInlineMessage` if the screen has a line for the result of the last press. Otherwise dialogs show the
 * results.
 */
export function createViewModel<State extends object>(
  initialState: State,
  showInlineMessage?: ShowInlineMessage,
): ViewModel<State> {
  const store: ViewModel<State>['store'] = createStore(() => ({ ...initialState, busy: new Map() }));
  const reads = createViewModelReads(showInlineMessage);

  function setBusy(change: (busy: Map<string, string>) => unknown): void {
    const busy = new Map(store.getState().busy);
    change(busy);
    store.setState((state) => ({ ...state, busy }));
  }

  async function performWork(work: () => Promise<ActionMessage | undefined>, failure: Failure): Promise<boolean> {
    const session = currentAuthSessionEpoch();
    const isSessionReplaced = () => authSessionWasReplaced(session);
    let hasSucceeded = false;
    let message: ActionMessage | undefined;
    try {
      message = await work();
      hasSucceeded = true;
    } catch (error) {
      if (!isSessionReplaced()) message = failureMessage(error, failure);
    }
    if (isSessionReplaced()) return hasSucceeded;
    const [title = '', sentence = ''] = typeof message === 'string' ? [message] : (message ?? []);
    const text = sentence || title;
    showInlineMessage?.(text, !hasSucceeded);
    await reads.reloadStale(text);
    // The dialog opens after the reload, over an up-to-date page.
    if (!showInlineMessage && title && !isSessionReplaced()) void showAlert(title, sentence);
    return hasSucceeded;
  }

  return {
    store,
    reads,
    load: reads.reloadAll,
    async runAction(busyKey, work, failure, button = busyKey) {
      if (store.getState().busy.has(busyKey)) return false;
      setBusy((busy) => busy.set(busyKey, button));
      const stopTracking = reads.trackWrites();
      try {
        return await performWork(work, failure);
      } finally {
        stopTracking();
        setBusy((busy) => busy.delete(busyKey));
      }
    },
  };
}

function failureMessage(error: unknown, failure: Failure): ActionMessage | undefined {
  if (typeof failure === 'function') return failure(error);
  if (typeof failure === 'string') return parseApiError(error, failure);
  return [writeFailureTitle(error, failure[0]), parseApiError(error, failure[1])];
}
