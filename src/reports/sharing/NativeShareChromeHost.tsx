import { useEffect } from 'react';

import { onForegroundChange } from '@/platform/appState';
import { deviceInfo } from '@/platform/deviceInfo';
import { restoreNativeChrome } from './nativeChrome';

/** Closes the keyboard and restores the layout whenever the user returns to the app. Mounted once, at the root. */
export function NativeShareChromeHost() {
  useEffect(() => {
    // In a browser, this would remove the focus from a field each time the user switches tabs.
    if (deviceInfo().os === 'web') return;
    return onForegroundChange((state) => {
      if (state === 'active') restoreNativeChrome();
    });
  }, []);
  return null;
}
