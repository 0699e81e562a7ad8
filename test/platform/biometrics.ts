export const reader = { ready: false, accepts: true };

export async function biometricsReady(): Promise<boolean> {
  return reader.ready;
}

export async function checkBiometrics(): Promise<boolean> {
  return reader.ready && reader.accepts;
}
