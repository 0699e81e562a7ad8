import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';

import { getAppDisplayName } from '@/core/environment/apiEnvironment';
import { browserPage } from '@/platform/browserPage';

/** Names the open module on the browser's tab, while the module workspace is on view. */
export function useTabTitle(moduleTitle: string | undefined): void {
  useFocusEffect(
    useCallback(() => {
      const name = getAppDisplayName();
      browserPage()?.setTitle(moduleTitle ? `${moduleTitle} · ${name}` : name);
      return () => browserPage()?.setTitle(name);
    }, [moduleTitle]),
  );
}
