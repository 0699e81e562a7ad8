import { useEffect, useSyncExternalStore } from 'react';

import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { deviceInfo } from '@/platform/deviceInfo';
import { currentDialog, type OpenDialog, subscribeDialogs } from '@/platform/dialogs';
import { showSystemDialog } from '@/platform/systemDialog';

import { DialogWindow } from './DialogWindow';
import { openedWindows, subscribeOpenedWindows } from './openedWindows';

/** Draws the dialogs that wait in the queue, one after another. Mounted once, at the root. */
export function DialogHost() {
  const dialog = useSyncExternalStore(subscribeDialogs, currentDialog, currentDialog);
  const windows = useSyncExternalStore(subscribeOpenedWindows, openedWindows, openedWindows);
  if (!dialog) return null;
  const Dialog = deviceInfo().os === 'ios' ? SystemDialog : DialogWindow;
  // Drawn anew above a window that opens after it, or nobody would see it, nor any that waits behind it.
  return <Dialog key={`${dialog.id} ${windows}`} dialog={dialog} />;
}

const shown = new WeakSet<OpenDialog>();

function SystemDialog({ dialog }: { readonly dialog: OpenDialog }) {
  const { scheme } = usePremiumTheme().palette;
  useEffect(() => {
    // The system keeps its dialog when this host is mounted anew or the colours change.
    if (shown.has(dialog)) return;
    shown.add(dialog);
    showSystemDialog(dialog, scheme);
  }, [dialog, scheme]);
  return null;
}
