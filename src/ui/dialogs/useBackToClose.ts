import { useEffect, useEffectEvent } from 'react';

import { onBackButton } from '@/platform/backButton';
import { browserPage } from '@/platform/browserPage';

/** The back button, the phone's and the browser's, closes a window, drawer or panel before it leaves the page. */
export function useBackToClose(close: () => void, isOpen = true): void {
  const closeNow = useEffectEvent(close);
  useEffect(() => {
    if (!isOpen) return;
    const stopListening = onBackButton(() => {
      closeNow();
      return true;
    });
    const removeLayer = browserPage()?.addLayer(() => closeNow());
    return () => {
      stopListening();
      removeLayer?.();
    };
  }, [isOpen]);
}
