import { useState } from 'react';

import { canUseDeviceBiometrics, hasSavedQuickLogin } from '@/core/session/quickSignIn';

export interface BiometricLoginStatus {
  /** This device can check a face or fingerprint. */
  readonly isPossible: boolean;
  /** A sign-in with face or fingerprint is saved on this device. */
  readonly isSaved: boolean;
}

/** Null while loading. */
export function useBiometricLoginStatus(): readonly [BiometricLoginStatus | null, read: () => Promise<void>] {
  const [state, setState] = useState<BiometricLoginStatus | null>(null);
  const read = async () => {
    const [isPossible, isSaved] = await Promise.all([canUseDeviceBiometrics(), hasSavedQuickLogin()]);
    setState({ isPossible, isSaved });
  };
  return [state, read];
}
