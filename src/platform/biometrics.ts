import * as LocalAuthentication from 'expo-local-authentication';

export interface BiometricPrompt {
  readonly prompt: string;
  readonly cancelLabel: string;
}

/** True when the device has a face or fingerprint reader and somebody is enrolled. */
export async function biometricsReady(): Promise<boolean> {
  return (await LocalAuthentication.hasHardwareAsync()) && (await LocalAuthentication.isEnrolledAsync());
}

/** Asks for a face or fingerprint, with the device's passcode as fallback; true only on success. */
export async function checkBiometrics({ prompt, cancelLabel }: BiometricPrompt): Promise<boolean> {
  const result = await LocalAuthentication.authenticateAsync({
    promptMessage: prompt,
    cancelLabel,
    disableDeviceFallback: false,
  });
  return result.success;
}
