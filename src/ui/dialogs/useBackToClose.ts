import { useEffect, useEffectEvent } from 'react';

import { browserPage } from '@/platform/browserPage';

/** The browser's back button closes a window, drawer or panel before it leaves the page. */
export function useBackToClose(close: () => void, isOpen = true): void {
  const closeNow = useEffectEvent(close);
  useEffect(() => {
    if (!isOpen) return;
    let remove = () => {};
    let isMounted = true;
    const add = () => {
      remove =
        browserPage()?.addLayer(() => {
          closeNow();
          // A question that must be answered is still there.
          setTimeout(() => isMounted && add());
        }) ?? (() => {});
    };
    add();
    return () => {
      isMounted = false;
      remove();
    };
  }, [isOpen]);
}
