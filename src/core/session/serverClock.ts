import { jwtIssuedSeconds } from './accessToken';

/** An answer may take this long. A larger difference means that the device's clock has changed. */
const SLOW_ANSWER_MS = 60_000;

/** How far this device's clock is ahead of the server's clock, in milliseconds. */
let lead = 0;
/** The current time is certainly later than this, whatever the device's clock says. */
let latest = 0;
let isHeard = false;

/**
 * Each answer contains the server's time. A device's clock may be days off, and may change while the app is running.
 */
export function updateServerClock(at: number): void {
  if (!(at > 0)) return;
  const heard = Date.now() - at;
  if (heard < lead || heard > lead + SLOW_ANSWER_MS) lead = heard;
  latest = Math.max(latest, at);
  isHeard = true;
}

/** Takes the server's time from a token that was issued just now. */
export function setServerClockFromToken(newToken: string): void {
  updateServerClock(jwtIssuedSeconds(newToken) * 1000);
}

/** A stored token only shows that the current time is later than the time when it was issued. */
export function setEarliestServerTime(keptToken: string): void {
  latest = Math.max(latest, jwtIssuedSeconds(keptToken) * 1000);
}

/** False until the server's time is known. Until then, the device's clock counts. */
export function isServerTimeKnown(): boolean {
  return isHeard;
}

/** The time on the server's clock, in milliseconds since 1970. It decides when a token expires and which day it is. */
export function serverNow(): number {
  return Math.max(Date.now() - lead, latest);
}
