import type { BiometricPrompt } from './biometrics';

export async function hasEnrolledBiometrics(): Promise<boolean> {
  return false;
}

export async function authenticateWithBiometrics(_prompt: BiometricPrompt): Promise<boolean> {
  return false;
}
