import { Alert } from 'react-native';

import type { OpenDialog } from './dialogs';

/**
 * Shows a dialog with the phone system's own means. On iOS it has to be this one: a window that the app
 * draws does not appear while another is open, and the question would wait for ever.
 */
export function showSystemDialog(dialog: OpenDialog, scheme: 'light' | 'dark'): void {
  // iOS ends an app that gives one dialog two cancel buttons.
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
