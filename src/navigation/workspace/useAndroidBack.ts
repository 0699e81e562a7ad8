import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffectEvent } from 'react';

import { registerBackButtonHandler } from '@/platform/backButton';

/** Android's back button first closes the module, and only then leaves the screen. */
export function useAndroidBack(showsModule: boolean, goBack: () => void): void {
  const press = useEffectEvent(() => {
    if (showsModule) goBack();
    return showsModule;
  });
  useFocusEffect(useCallback(() => registerBackButtonHandler(() => press()), []));
}
