import { jwtIssuedSeconds } from './accessToken';

/** By how much this device's clock is ahead of the server's, in milliseconds. */
let lead = 0;

/** A token that has just come tells the server's time: devices may be hours off. */
export function setServerClock(newToken: string): void {
  const issued = jwtIssuedSeconds(newToken);
  if (issued > 0) lead = Date.now() - issued * 1000;
}

/** The time by which the server judges a token, in milliseconds since 1970. */
export function serverNow(): number {
  return Date.now() - lead;
}
