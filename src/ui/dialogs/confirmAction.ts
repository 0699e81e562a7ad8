import { showAlert, showChoiceDialog } from '@/platform/dialogs';

export interface ConfirmOptions {
  readonly confirmText?: string;
  readonly destructive?: boolean;
  /** Confirming pays or sends money. */
  readonly pays?: boolean;
}

/** Returns false if the dialog is closed in any other way. */
export function confirmAction(title: string, message: string, options: ConfirmOptions = {}): Promise<boolean> {
  const { confirmText = 'OK', destructive = false, pays = false } = options;
  return showChoiceDialog(title, message, [
    { label: 'Cancel', value: false, tone: 'cancel' },
    { label: confirmText, value: true, tone: destructive ? 'destructive' : pays ? 'pays' : 'normal' },
  ]);
}

const MOVEMENT = 'The amount and the notes that you typed';

const HALF_TYPED = {
  allocation: 'The customer, places and driver that you entered',
  comment: 'The comment that you typed',
  document: 'The file and the details that you chose',
  form: 'What you typed and chose',
  expense: 'Entered amounts, description and selected payee',
  invoice: 'The numbers and amounts that you typed',
  payment: 'The payment details that you entered',
  move: 'The route that you chose and the reason',
  renewals: 'The numbers and dates that you entered',
  request: 'The amount, purpose and account that you entered',
  group: 'The trucks, employees and shares that you chose',
  deposit: MOVEMENT,
  withdrawal: MOVEMENT,
  transfer: MOVEMENT,
  task: 'The text and dates that you entered',
  template: 'The route, stages and amounts that you typed',
};

/** Asks before a draft is discarded. */
export function confirmDiscard(what: keyof typeof HALF_TYPED): Promise<boolean> {
  return showChoiceDialog(`Discard unsaved ${what}?`, `${HALF_TYPED[what]} will be lost.`, [
    { label: 'Keep editing', value: false, tone: 'cancel' },
    { label: 'Discard', value: true, tone: 'destructive' },
  ]);
}

/**
 * Tells the user why a window can't be closed while its form is being sent: the server may refuse it. Always returns
 * false, for `useBeforeClose`.
 */
export async function refuseCloseWhileSending(): Promise<false> {
  await showAlert(
    'Still being sent',
    'The form stays open until the answer arrives, so that nothing you typed is lost. Wait a moment.',
  );
  return false;
}
