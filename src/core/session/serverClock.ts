import { jwtIssuedSeconds } from './accessToken';

/** An answer may take so long: only what goes beyond it is the device's clock. */
const SLOW_ANSWER_MS = 60_000;

/** By how much this device's clock is ahead of the server's, in milliseconds. */
let lead = 0;
/** It is later than this, whatever the device's clock says. */
let latest = 0;
let isHeard = false;

/** Each answer tells the server's time: the clock of a device may be days off, and be set while the app runs. */
export function hearServerTime(at: number): void {
  if (!(at > 0)) return;
  const heard = Date.now() - at;
  if (heard < lead || heard > lead + SLOW_ANSWER_MS) lead = heard;
  latest = Math.max(latest, at);
  isHeard = true;
}

/** The same of a token that has just come. */
export function setServerClock(newToken: string): void {
  hearServerTime(jwtIssuedSeconds(newToken) * 1000);
}

/** A token that the device has kept says only that it is later by now. */
export function expectServerAfter(keptToken: string): void {
  latest = Math.max(latest, jwtIssuedSeconds(keptToken) * 1000);
}

/** Until then the device's clock counts. */
export function isServerClockHeard(): boolean {
  return isHeard;
}

/** The time by which the server judges a token, and the company its days, in milliseconds since 1970. */
export function serverNow(): number {
  return Math.max(Date.now() - lead, latest);
}
