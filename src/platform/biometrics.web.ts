import type { BiometricPrompt } from './biometrics';

export async function biometricsReady(): Promise<boolean> {
  return false;
}

export async function checkBiometrics(_prompt: BiometricPrompt): Promise<boolean> {
  return false;
}
