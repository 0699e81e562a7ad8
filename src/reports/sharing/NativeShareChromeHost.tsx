import { useEffect } from 'react';

import { onForegroundChange } from '@/platform/appState';
import { deviceInfo } from '@/platform/deviceInfo';
import { restoreNativeChrome } from './nativeChrome';

/** Puts the screen back in order whenever the user returns to the app. Mounted once, at the root. */
export function NativeShareChromeHost() {
  useEffect(() => {
    // In a browser this would take the cursor out of a field each time the user looks at another tab.
    if (deviceInfo().os === 'web') return;
    return onForegroundChange((state) => {
      if (state === 'active') restoreNativeChrome();
    });
  }, []);
  return null;
}
