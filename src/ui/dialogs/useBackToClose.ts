import { useEffect, useEffectEvent } from 'react';

import { useOnView } from '@/core/navigation/useOnView';
import { registerBackButtonHandler } from '@/platform/backButton';
import { getBrowserPage } from '@/platform/browserPage';

/** The close functions of open windows, drawers and panels. The latest comes last. */
const layers: (() => void)[] = [];

/** For windows, which alone hear of Escape and the phone's back button. A panel inside a window closes first. */
export function closeTopLayer(): void {
  layers.at(-1)?.();
}

/** The back button closes a drawer or panel before it leaves the page. On a hidden page, they stay open. */
export function useBackToClose(close: () => void, isOpen = true): void {
  useBackToCloseWindow(close, useOnView() && isOpen);
}

/** For windows, which stay visible when their page is hidden. */
export function useBackToCloseWindow(close: () => void, isOpen = true): void {
  const closeNow = useEffectEvent(close);
  useEffect(() => {
    if (!isOpen) return;
    const layer = () => closeNow();
    layers.push(layer);
    const stopListening = registerBackButtonHandler(() => {
      closeNow();
      return true;
    });
    const removeLayer = getBrowserPage()?.addLayer(layer);
    return () => {
      layers.splice(layers.indexOf(layer), 1);
      stopListening();
      removeLayer?.();
    };
  }, [isOpen]);
}
