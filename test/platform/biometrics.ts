export const reader = { ready: false, accepts: true };

export async function hasEnrolledBiometrics(): Promise<boolean> {
  return reader.ready;
}

export async function authenticateWithBiometrics(): Promise<boolean> {
  return reader.ready && reader.accepts;
}
