/*
 * Signs accounts in and out, renews their tokens and guards the other endpoints. Signing in
 * creates a session id that goes into the token, and renewal carries the same id on. Signing out
 * adds that id to `endedSessions`, which `whoAsks` consults on each check, so it also ends tokens
 * renewed within the session.
 */
import { randomUUID } from 'node:crypto';
import { createMiddleware } from 'hono/factory';

import { type Call, type CallEnvironment, endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';
import type { Account } from '../records/accounts';
import { issueToken, readToken, type SessionClaims } from '../sessionTokens';

/** Sign-in, token renewal and sign-out. Everything else needs a valid token. */
export const sessionEndpoints = endpoints()
  .post('/login', async (call) => {
    const body = await readBody(call);
    // `||` also skips empty strings, so a blank `identifier` falls through to the e-mail address
    // or phone number.
    const name = textField(body, 'identifier') || textField(body, 'email') || textField(body, 'phone_number');
    if (!name) return refuseFields(call, { identifier: 'The phone number or e-mail address is required.' });
    // Only the typed name is lowered, so an account's e-mail address must be stored in lower case
    // to match.
    const account = call.var.side.records.accounts.find(
      ({ email, phone_number }) => phone_number === name || email === name.toLowerCase(),
    );
    if (!account || account.password !== body.password) {
      return refuse(call, 401, 'The phone number, e-mail address or password is wrong.');
    }
    // This comes after the password check, so only someone with the right password learns that the
    // login is disabled.
    if (account.status === 'inactive') return refuse(call, 403, 'This login is disabled.');
    return replyWithToken(call, account, randomUUID());
  })
  .post('/refresh', (call) => {
    const known = whoAsks(call, 'renewal');
    return known ? replyWithToken(call, known.account, known.claims.session) : refuseToken(call);
  })
  .post('/logout', (call) => {
    const known = whoAsks(call, 'renewal');
    // Signing out gives the same answer without a valid token; there is just no session to end.
    if (known) call.var.side.endedSessions.add(known.claims.session);
    return reply(call, null, 'Signed out.');
  });

/** Refuses requests without a valid token. */
export const requireToken = createMiddleware<CallEnvironment>(async (call, next) => {
  const known = whoAsks(call, 'request');
  if (!known) return refuseToken(call);
  // Later handlers read the signed-in account from `call.var.account`.
  call.set('account', known.account);
  return next();
});

/** The account as sent to the app, without its password. */
export function userRecord({ password, ...account }: Account) {
  return { ...account, name: `${account.first_name} ${account.last_name}` };
}

function whoAsks(call: Call, use: 'request' | 'renewal'): { account: Account; claims: SessionClaims } | null {
  const { side } = call.var;
  const token = call.req.header('authorization')?.replace(/^Bearer /, '') ?? '';
  const claims = readToken(token, side.name, use);
  // Without valid claims the id is compared with undefined and no account is found. The account is
  // looked up anew each time, so disabling it also stops tokens issued earlier.
  const account = side.records.accounts.find(({ id }) => id === claims?.sub);
  const isOpen = account?.status === 'active' && claims && !side.endedSessions.has(claims.session);
  return isOpen ? { account, claims } : null;
}

function replyWithToken(call: Call, account: Account, session: string) {
  return reply(call, { token: issueToken(account, call.var.side.name, session), user: userRecord(account) });
}

function refuseToken(call: Call) {
  return refuse(call, 401, 'Invalid or expired token.');
}
