import { useEffect, useEffectEvent } from 'react';

import { onBackButton } from '@/platform/backButton';
import { browserPage } from '@/platform/browserPage';

/** What is open, the latest last. */
const layers: (() => void)[] = [];

/** For a window, which alone hears of Escape and of the phone's back button: a panel in it closes before it. */
export function closeLatestLayer(): void {
  layers.at(-1)?.();
}

/** The back button, the phone's and the browser's, closes a window, drawer or panel before it leaves the page. */
export function useBackToClose(close: () => void, isOpen = true): void {
  const closeNow = useEffectEvent(close);
  useEffect(() => {
    if (!isOpen) return;
    const layer = () => closeNow();
    layers.push(layer);
    const stopListening = onBackButton(() => {
      closeNow();
      return true;
    });
    const removeLayer = browserPage()?.addLayer(layer);
    return () => {
      layers.splice(layers.indexOf(layer), 1);
      stopListening();
      removeLayer?.();
    };
  }, [isOpen]);
}
