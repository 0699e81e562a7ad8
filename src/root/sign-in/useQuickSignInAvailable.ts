import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';

import { useApiEnvironment } from '@/core/environment/useApiEnvironment';
import { canUseDeviceBiometrics, hasSavedQuickLogin } from '@/core/session/quickSignIn';
import { onForegroundChange } from '@/platform/appState';

/**
 * Whether saved credentials wait behind a face or fingerprint check. Asked again when the user comes back from
 * the phone's settings, and for the other service, which keeps credentials of its own.
 */
export function useQuickSignInAvailable(): boolean {
  const environment = useApiEnvironment();
  const [availableFor, setAvailableFor] = useState<typeof environment | null>(null);

  useFocusEffect(
    useCallback(() => {
      let focused = true;
      const ask = async () => {
        const available = (await hasSavedQuickLogin()) && (await canUseDeviceBiometrics());
        if (focused) setAvailableFor(available ? environment : null);
      };
      ask();
      const stopFollowing = onForegroundChange((state) => state === 'active' && ask());
      return () => {
        focused = false;
        stopFollowing();
      };
    }, [environment]),
  );
  return availableFor === environment;
}
