import { createHmac, timingSafeEqual } from 'node:crypto';

import type { Account } from './records/accounts';
import type { ServiceName } from './records/seed';

export interface SessionClaims {
  /** The id of the user account. */
  readonly sub: string;
  readonly roleName: string;
  readonly service: ServiceName;
  /** The session's id. It stays the same when the token is renewed. */
  readonly session: string;
  /** Issue time in seconds since 1970. */
  readonly iat: number;
  readonly exp: number;
}

const TOKEN_SECONDS = 60 * 60;
/** An expired token can be renewed for this long, so that users stay signed in after a weekend. */
const RENEWAL_SECONDS = 14 * 24 * 60 * 60;

// A fixed key keeps users signed in after a restart. It protects only invented records.
const SIGNING_KEY = 'synthetic records';

export function issueToken(account: Account, service: ServiceName, session: string): string {
  const now = Math.floor(Date.now() / 1000);
  const claims: SessionClaims = {
    sub: account.id,
    roleName: account.role_name,
    service,
    session,
    iat: now,
    exp: now + TOKEN_SECONDS,
  };
  const content = `${encode({ alg: 'HS256', typ: 'JWT' })}.${encode(claims)}`;
  return `${content}.${sign(content)}`;
}

/** The contents of a valid token, or null. Expired tokens are accepted only for a renewal. */
export function readToken(token: string, service: ServiceName, use: 'request' | 'renewal'): SessionClaims | null {
  const [header, payload, signature] = token.split('.');
  if (!header || !payload || !signature) return null;
  const expected = Buffer.from(sign(`${header}.${payload}`));
  const given = Buffer.from(signature);
  if (expected.length !== given.length || !timingSafeEqual(expected, given)) return null;

  const claims: SessionClaims = JSON.parse(Buffer.from(payload, 'base64url').toString());
  const end = use === 'renewal' ? claims.iat + RENEWAL_SECONDS : claims.exp;
  return claims.service === service && Date.now() < end * 1000 ? claims : null;
}

function encode(value: unknown): string {
  return Buffer.from(JSON.stringify(value)).toString('base64url');
}

function sign(content: string): string {
  return createHmac('sha256', SIGNING_KEY).update(content).digest('base64url');
}
