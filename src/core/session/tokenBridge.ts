/**
 * How the HTTP client, and whoever else works outside React, reaches the token of the session.
 * The server renews the token while the session stays the same, so read it at the moment of the
 * call and never keep it.
 */
type ReadToken = () => string | null;
type ApplyToken = (token: string) => Promise<void>;

let read: ReadToken | null = null;
let apply: ApplyToken = async () => {};

/** The session lends its two functions once; they hold for the life of the process. */
export function registerSessionTokenBridge(readToken: ReadToken, applyToken: ApplyToken): void {
  read = readToken;
  apply = applyToken;
}

/** The freshest token of the session, or null when nobody is signed in. */
export function readSessionAccessToken(): string | null {
  return read?.()?.trim() || null;
}

/** True once a session is kept and nobody is signed in; what runs without one brings its own token. */
export function isSignedOut(): boolean {
  return read !== null && readSessionAccessToken() === null;
}

/** Hands a renewed token to the session, which stores it; fails when it could not be stored. */
export async function applyRefreshedAccessToken(token: string): Promise<void> {
  await apply(token);
}
