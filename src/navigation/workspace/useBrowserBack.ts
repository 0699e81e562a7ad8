import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffectEvent } from 'react';

import { getBrowserPage } from '@/platform/browserPage';

/** Lets the browser's back button close something inside a tab, such as an open record. */
export function useBrowserBack(isOpen: boolean, goBack: () => void): void {
  const back = useEffectEvent(goBack);
  useFocusEffect(
    useCallback(() => {
      if (!isOpen) return;
      let removeLayer: (() => void) | undefined;
      // Wait until the tab has added its own step to the browser's history.
      const timer = setTimeout(() => {
        removeLayer = getBrowserPage()?.addLayer(() => back());
      });
      return () => {
        clearTimeout(timer);
        removeLayer?.();
      };
    }, [isOpen]),
  );
}
