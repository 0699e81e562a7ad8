/**
 * Gives the HTTP client and other code outside React access to the session's token. Read it for each call and never
 * store it, because the server renews it.
 */
type ReadToken = () => string | null;
type ApplyToken = (token: string) => Promise<void>;

let read: ReadToken | null = null;
let apply: ApplyToken = async () => {};

/** The session calls this once. Its two functions are then used as long as the app is running. */
export function registerSessionTokenBridge(readToken: ReadToken, applyToken: ApplyToken): void {
  read = readToken;
  apply = applyToken;
}

/** The newest token of the session, or null if nobody is signed in. */
export function readSessionAccessToken(): string | null {
  return read?.()?.trim() || null;
}

/** True if nobody is signed in. False in code that runs without a session and has its own token. */
export function isSignedOut(): boolean {
  return read !== null && readSessionAccessToken() === null;
}

/** Gives a renewed token to the session, which stores it. Throws if the token can't be stored. */
export async function applyRefreshedAccessToken(token: string): Promise<void> {
  await apply(token);
}
