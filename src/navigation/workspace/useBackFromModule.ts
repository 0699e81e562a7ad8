import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffectEvent } from 'react';

import { onBackButton } from '@/platform/backButton';

/** Android's back button first closes the module, and only then leaves the screen. */
export function useBackFromModule(showsModule: boolean, goBack: () => void): void {
  const press = useEffectEvent(() => {
    if (showsModule) goBack();
    return showsModule;
  });
  useFocusEffect(useCallback(() => onBackButton(() => press()), []));
}
