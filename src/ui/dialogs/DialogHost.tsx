import { useEffect, useSyncExternalStore } from 'react';

import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { deviceInfo } from '@/platform/deviceInfo';
import { currentDialog, type OpenDialog, subscribeDialogs } from '@/platform/dialogs';
import { showSystemDialog } from '@/platform/systemDialog';

import { DialogWindow } from './DialogWindow';

/** Draws the dialogs that wait in the queue, one after another. Mounted once, at the root. */
export function DialogHost() {
  const dialog = useSyncExternalStore(subscribeDialogs, currentDialog, currentDialog);
  if (!dialog) return null;
  const Dialog = deviceInfo().os === 'ios' ? SystemDialog : DialogWindow;
  return <Dialog key={dialog.id} dialog={dialog} />;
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
