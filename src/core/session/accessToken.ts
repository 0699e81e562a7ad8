import { fieldText, type JsonRecord, parseJsonRecord } from '@/core/json/jsonRecord';

/** What the app reads from its token. It may only decide what is shown, because the app doesn't check the signature. */
export interface AccessTokenClaims {
  readonly userId?: string;
  readonly roleName?: string;
}

/** How long a request waits for a running token refresh, and how long the refresh itself may take. */
export const SESSION_REFRESH_WAIT_MS = 8_000;
export const SESSION_REFRESH_NETWORK_MS = 12_000;

const REFRESH_MARGIN_MS = 20_000;
const AUTHORIZATION = 'Authorization';
const AUTHORIZATION_SPELLINGS = [AUTHORIZATION, 'authorization', 'AUTHORIZATION'] as const;

function tokenPayload(token: string | null | undefined): JsonRecord | null {
  const encoded = token?.split('.')[1];
  if (!encoded) return null;
  try {
    const base64 = encoded.replaceAll('-', '+').replaceAll('_', '/');
    const bytes = atob(base64.padEnd(Math.ceil(base64.length / 4) * 4, '='));
    // The payload is UTF-8. Without this step, names with accents would be garbled.
    return parseJsonRecord(new TextDecoder().decode(Uint8Array.from(bytes, (byte) => byte.charCodeAt(0))));
  } catch {
    return null;
  }
}

export function readAccessTokenClaims(token: string | null | undefined): AccessTokenClaims {
  const payload = tokenPayload(token);
  if (!payload) return {};
  return {
    userId: fieldText(payload.sub ?? payload.id) || undefined,
    roleName: fieldText(payload.roleName ?? payload.role_name ?? payload.role) || undefined,
  };
}

/** When the token expires, in seconds since 1970; 0 if unknown. */
export function jwtExpSeconds(token: string | null | undefined): number {
  return secondsIn(tokenPayload(token)?.exp);
}

/** When the token was issued, in seconds since 1970; 0 if unknown. */
export function jwtIssuedSeconds(token: string): number {
  return secondsIn(tokenPayload(token)?.iat);
}

function secondsIn(claim: unknown): number {
  const seconds = Number(claim);
  return Number.isFinite(seconds) && seconds > 0 ? seconds : 0;
}

export function accessTokenNeedsRefresh(
  expirySeconds: number,
  now = Date.now(),
  marginMs = REFRESH_MARGIN_MS,
): boolean {
  return Number.isFinite(expirySeconds) && expirySeconds > 0 && expirySeconds * 1000 <= now + marginMs;
}

type TokenCandidate = string | null | undefined;

/** The token that is valid longest. If several are equal, the session's own token comes first, then the stored one. */
export function pickSessionAccessToken(
  bridged: TokenCandidate,
  stored: TokenCandidate,
  requested: TokenCandidate,
): string | null {
  let freshest: string | null = null;
  for (const candidate of [bridged, stored, requested]) {
    const token = candidate?.trim();
    if (!token) continue;
    if (freshest === null || jwtExpSeconds(token) > jwtExpSeconds(freshest)) freshest = token;
  }
  return freshest;
}

export function accessTokenFromAuthorizationHeader(value: unknown): string | null {
  return fieldText(value).replace(/^bearer(\s+|$)/i, '') || null;
}

export function readAuthorizationHeader(headers: Readonly<Record<string, string>> | undefined): string | null {
  const spelling = AUTHORIZATION_SPELLINGS.find((name) => headers?.[name] !== undefined);
  return spelling ? accessTokenFromAuthorizationHeader(headers?.[spelling]) : null;
}

export function buildAuthorizationHeader(token: string): Record<string, string> {
  return { [AUTHORIZATION]: `Bearer ${token}` };
}

/** Replaces the token, however the header's name is spelled, so that a request never has two tokens. */
export function setAuthorizationHeader(
  headers: Record<string, string> | undefined,
  token: string,
): Record<string, string> {
  const target = headers ?? {};
  for (const name of AUTHORIZATION_SPELLINGS) delete target[name];
  return Object.assign(target, buildAuthorizationHeader(token));
}
