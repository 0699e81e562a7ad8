import { askChoice } from '@/platform/dialogs';

export interface ConfirmOptions {
  readonly confirmText?: string;
  readonly destructive?: boolean;
}

/** Asks before something is done; leaving the question in any way is a no. */
export function confirmAction(title: string, message: string, options: ConfirmOptions = {}): Promise<boolean> {
  const { confirmText = 'OK', destructive = false } = options;
  return askChoice(title, message, [
    { label: 'Cancel', value: false, tone: 'cancel' },
    { label: confirmText, value: true, tone: destructive ? 'destructive' : 'normal' },
  ]);
}
