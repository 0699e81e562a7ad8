import { createListeners } from './listeners';

/**
 * The queue of dialogs. Anybody may ask a question from anywhere; the dialog host draws
 * them one after another, on phones and in the browser alike.
 */
export interface DialogChoice<T> {
  readonly label: string;
  readonly value: T;
  /**
   * A cancel choice also answers the system's back action and a press beside the dialog. Enter chooses it where another
   * one deletes, or `pays` and sends money.
   */
  readonly tone?: 'normal' | 'cancel' | 'destructive' | 'pays';
  /** Enter chooses it. For dialogs that come unasked, where the key may have been meant for the page. */
  readonly isForEnter?: true;
}

export interface OpenDialog {
  readonly id: number;
  readonly title: string;
  readonly message?: string;
  readonly choices: readonly DialogChoice<unknown>[];
  answer(choice: DialogChoice<unknown>): void;
}

let lastId = 0;
let queue: readonly OpenDialog[] = [];
const listeners = createListeners();

function setQueue(next: readonly OpenDialog[]): void {
  queue = next;
  listeners.tell();
}

/** Shows a dialog with any number of choices, in their order, and yields the value of the one pressed. */
export function askChoice<T>(
  title: string,
  message: string | undefined,
  choices: readonly DialogChoice<T>[],
): Promise<T> {
  return new Promise((resolve) => {
    lastId += 1;
    const id = lastId;
    const dialog: OpenDialog = {
      id,
      title,
      message,
      choices,
      answer(choice) {
        if (!queue.some((open) => open.id === id)) return;
        setQueue(queue.filter((open) => open.id !== id));
        resolve(choice.value as T);
      },
    };
    setQueue([...queue, dialog]);
  });
}

/** Tells something; ends when the user has closed it. */
export function showAlert(title: string, message?: string): Promise<void> {
  return askChoice(title, message, [{ label: 'OK', value: undefined, tone: 'cancel' }]);
}

/** The dialog to draw now: the oldest that nobody has answered. */
export function currentDialog(): OpenDialog | null {
  return queue[0] ?? null;
}

export const subscribeDialogs = listeners.add;
