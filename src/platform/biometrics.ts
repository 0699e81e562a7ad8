import * as LocalAuthentication from 'expo-local-authentication';

export interface BiometricPrompt {
  readonly prompt: string;
  readonly cancelLabel: string;
}

/** True if the device has a face or fingerprint reader, and the user has set it up. */
export async function hasEnrolledBiometrics(): Promise<boolean> {
  return (await LocalAuthentication.hasHardwareAsync()) && (await LocalAuthentication.isEnrolledAsync());
}

/** The device's passcode is the fallback. True only on success. */
export async function authenticateWithBiometrics({ prompt, cancelLabel }: BiometricPrompt): Promise<boolean> {
  const result = await LocalAuthentication.authenticateAsync({
    promptMessage: prompt,
    cancelLabel,
    disableDeviceFallback: false,
  });
  return result.success;
}
