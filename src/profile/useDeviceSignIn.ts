import { useState } from 'react';

import { canUseDeviceBiometrics, hasSavedQuickLogin } from '@/core/session/quickSignIn';

export interface DeviceSignIn {
  /** Face or finger can be used on this device. */
  readonly isPossible: boolean;
  /** This device keeps a sign-in for them. */
  readonly isSaved: boolean;
}

/** How this device signs its user in; null until it was read. */
export function useDeviceSignIn(): readonly [DeviceSignIn | null, read: () => Promise<void>] {
  const [state, setState] = useState<DeviceSignIn | null>(null);
  const read = async () => {
    const [isPossible, isSaved] = await Promise.all([canUseDeviceBiometrics(), hasSavedQuickLogin()]);
    setState({ isPossible, isSaved });
  };
  return [state, read];
}
