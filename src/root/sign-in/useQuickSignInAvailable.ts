import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';

import { useApiEnvironment } from '@/core/environment/useApiEnvironment';
import { canUseDeviceBiometrics, hasSavedQuickLogin } from '@/core/session/quickSignIn';
import { watchForegroundState } from '@/platform/appState';

/**
 * Whether a face or fingerprint can unlock a sign-in saved on this device. Checked again when the user returns to the
 * app or chooses another service, which has its own saved sign-in.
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
      const stopFollowing = watchForegroundState((state) => state === 'active' && ask());
      return () => {
        focused = false;
        stopFollowing();
      };
    }, [environment]),
  );
  return availableFor === environment;
}
