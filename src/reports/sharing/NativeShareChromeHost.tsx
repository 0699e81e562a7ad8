import { useEffect } from 'react';

import { watchForegroundState } from '@/platform/appState';
import { getDeviceInfo } from '@/platform/deviceInfo';
import { restoreNativeChrome } from './nativeChrome';

/** Closes the keyboard and restores the layout whenever the user returns to the app. Mounted once, at the root. */
export function NativeShareChromeHost() {
  useEffect(() => {
    // In a browser, this would remove the focus from a field each time the user switches tabs.
    if (getDeviceInfo().os === 'web') return;
    return watchForegroundState((state) => {
      if (state === 'active') restoreNativeChrome();
    });
  }, []);
  return null;
}
