import { createListeners } from './listeners';

/** The queue of dialogs. Any code can ask a question, and the dialog host shows one dialog after another. */
export interface DialogChoice<T> {
  readonly label: string;
  readonly value: T;
  /**
   * The `cancel` choice also answers the system's back action and a press outside the dialog. Enter presses it if
   * another choice deletes something or sends money (`pays`).
   */
  readonly tone?: 'normal' | 'cancel' | 'destructive' | 'pays';
  /** Enter presses this choice. For dialogs that open without a press: the user may have meant Enter for the page. */
  readonly isForEnter?: true;
}

export interface PendingDialog {
  readonly id: number;
  readonly title: string;
  readonly message?: string;
  readonly choices: readonly DialogChoice<unknown>[];
  answer(choice: DialogChoice<unknown>): void;
}

let lastId = 0;
let queue: readonly PendingDialog[] = [];
const listeners = createListeners();

function setQueue(next: readonly PendingDialog[]): void {
  queue = next;
  listeners.tell();
}

/** Shows the choices in this order. Resolves with the value of the one that the user presses. */
export function showChoiceDialog<T>(
  title: string,
  message: string | undefined,
  choices: readonly DialogChoice<T>[],
): Promise<T> {
  return new Promise((resolve) => {
    lastId += 1;
    const id = lastId;
    const dialog: PendingDialog = {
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

/** Resolves when the user has closed the message. */
export function showAlert(title: string, message?: string): Promise<void> {
  return showChoiceDialog(title, message, [{ label: 'OK', value: undefined, tone: 'cancel' }]);
}

/** The dialog to show now: the oldest one without an answer. */
export function currentDialog(): PendingDialog | null {
  return queue[0] ?? null;
}

export const subscribeDialogs = listeners.add;
