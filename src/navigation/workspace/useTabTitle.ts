import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';

import { getAppDisplayName } from '@/core/environment/apiEnvironment';
import { browserPage } from '@/platform/browserPage';

/** Shows the open module's name in the title of the browser tab. */
export function useTabTitle(moduleTitle: string | undefined): void {
  useFocusEffect(
    useCallback(() => {
      const name = getAppDisplayName();
      browserPage()?.setTitle(moduleTitle ? `${moduleTitle} · ${name}` : name);
      return () => browserPage()?.setTitle(name);
    }, [moduleTitle]),
  );
}
