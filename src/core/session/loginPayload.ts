import { unwrapLaravelApiData } from '@/core/http/envelope';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

/** How the app tells the server who is signing in. */
export type LoginIdentifier =
  | { readonly email: string; readonly identifier: string }
  | { readonly phone_number: string; readonly identifier: string };

/** What the server returns for a sign-in and for a token refresh. */
export interface LoginPayload {
  readonly token: string | null;
  readonly user: JsonRecord | null;
}

export function normalizeLoginIdentifier(text: string): LoginIdentifier {
  const typed = text.trim();
  if (typed.includes('@')) return { email: typed.toLowerCase(), identifier: typed.toLowerCase() };
  const phone = localPhoneNumber(typed);
  return { phone_number: phone, identifier: phone };
}

/** The phone number as it is dialled within Tanzania. Any other text stays as it was typed. */
function localPhoneNumber(typed: string): string {
  const digits = typed.replace(/\D/g, '');
  if (/^255\d{9}$/.test(digits)) return `0${digits.slice(3)}`;
  if (/^0\d{9}$/.test(digits)) return digits;
  return /^7\d{8}$/.test(digits) ? `0${digits}` : typed;
}

export function extractLoginPayload(body: unknown): LoginPayload {
  const payload = unwrapLaravelApiData(body);
  if (!isJsonRecord(payload)) return { token: null, user: null };
  const token = [payload.token, payload.access_token].find((value) => typeof value === 'string' && value !== '');
  return { token: typeof token === 'string' ? token : null, user: isJsonRecord(payload.user) ? payload.user : null };
}
