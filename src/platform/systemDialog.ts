import { Alert } from 'react-native';

import type { PendingDialog } from './dialogs';

/**
 * Shows a dialog with the phone's own window. iOS needs this: while one window is open, a second one drawn by the app
 * doesn't appear, and nobody could answer its question.
 */
export function showSystemDialog(dialog: PendingDialog, scheme: 'light' | 'dark'): void {
  // iOS closes the app if a dialog has two cancel buttons.
  const cancel = dialog.choices.find((choice) => choice.tone === 'cancel');
  Alert.alert(
    dialog.title,
    dialog.message,
    dialog.choices.map((choice) => ({
      text: choice.label,
      style: choice === cancel ? 'cancel' : choice.tone === 'destructive' ? 'destructive' : 'default',
      onPress: () => dialog.answer(choice),
    })),
    { userInterfaceStyle: scheme },
  );
}
