import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffectEvent } from 'react';

import { browserPage } from '@/platform/browserPage';

/** The browser's back button leads from what is open inside a tab to what lies under it. */
export function useBrowserBack(isOpen: boolean, goBack: () => void): void {
  const back = useEffectEvent(goBack);
  useFocusEffect(
    useCallback(() => {
      if (!isOpen) return;
      let removeLayer: (() => void) | undefined;
      // The tab notes its own step in the history first.
      const timer = setTimeout(() => {
        removeLayer = browserPage()?.addLayer(() => back());
      });
      return () => {
        clearTimeout(timer);
        removeLayer?.();
      };
    }, [isOpen]),
  );
}
