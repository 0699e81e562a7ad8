import { useEffect, useSyncExternalStore } from 'react';

import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { getDeviceInfo } from '@/platform/deviceInfo';
import { currentDialog, type PendingDialog, subscribeDialogs } from '@/platform/dialogs';
import { showSystemDialog } from '@/platform/systemDialog';

import { DialogWindow } from './DialogWindow';
import { getOpenedWindowCount, subscribeOpenedWindows } from './openedWindows';

/** Shows the queued dialogs one after another. */
export function DialogHost() {
  const dialog = useSyncExternalStore(subscribeDialogs, currentDialog, currentDialog);
  const windows = useSyncExternalStore(subscribeOpenedWindows, getOpenedWindowCount, getOpenedWindowCount);
  if (!dialog) return null;
  const Dialog = getDeviceInfo().os === 'ios' ? SystemDialog : DialogWindow;
  // When another window opens, the new key puts the dialog above it again.
  return <Dialog key={`${dialog.id} ${windows}`} dialog={dialog} />;
}

const shown = new WeakSet<PendingDialog>();

function SystemDialog({ dialog }: { readonly dialog: PendingDialog }) {
  const { scheme } = usePremiumTheme().palette;
  useEffect(() => {
    // The system's dialog stays when this component is mounted again or the colours change.
    if (shown.has(dialog)) return;
    shown.add(dialog);
    showSystemDialog(dialog, scheme);
  }, [dialog, scheme]);
  return null;
}
