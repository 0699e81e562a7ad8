import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';

import { getAppDisplayName } from '@/core/environment/apiEnvironment';
import { getBrowserPage } from '@/platform/browserPage';

/** Shows the open module's name in the title of the browser tab. */
export function useBrowserTabTitle(moduleTitle: string | undefined): void {
  useFocusEffect(
    useCallback(() => {
      const name = getAppDisplayName();
      getBrowserPage()?.setTitle(moduleTitle ? `${moduleTitle} · ${name}` : name);
      return () => getBrowserPage()?.setTitle(name);
    }, [moduleTitle]),
  );
}
