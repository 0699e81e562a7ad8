import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { fetchCurrentUser } from '@/core/session/accountCalls';
import { mapUserFromApi } from '@/core/session/sessionUser';

import { buildUserAccountBody, type Gender, isEmailAddress, isGenderMissing } from './accountRules';

export interface EmailDraft {
  readonly email: string;
  /** The address when the form was opened. */
  readonly emailBefore: string;
  readonly gender: Gender | null;
}

/** Result of a save: a message for the user, or the field that has to be corrected. */
export type EmailSaveResult =
  | { readonly status: 'saved'; readonly sentence: string }
  | { readonly status: 'refused'; readonly field: 'email' | 'gender' | 'account'; readonly sentence: string };

const refused = (field: 'email' | 'gender' | 'account', sentence: string): EmailSaveResult => ({
  status: 'refused',
  field,
  sentence,
});
const INVALID = refused('email', 'Enter a valid email address.');
const INCOMPLETE = refused('account', 'Missing account details. Open Profile again or sign in.');

/** Truck owners must have an email address, and the server lets them change nothing else. */
export async function saveEmail(token: string, isOwner: boolean, entry: EmailDraft): Promise<EmailSaveResult> {
  const email = entry.email.trim();
  if (email ? !isEmailAddress(email) : isOwner) return INVALID;
  if (isOwner) {
    await mutateAuthedResource('POST', '/auth/email', token, { email });
    return { status: 'saved', sentence: 'Your email was updated.' };
  }

  // Sends the whole account, so this first loads what an administrator may have corrected in the meantime.
  const now = mapUserFromApi(await fetchCurrentUser(token));
  if (!now?.id || !now.role_id) return INCOMPLETE;
  if (isGenderMissing(now.gender) && !entry.gender) {
    return refused('gender', 'Choose Male or Female — required by the server to save your profile.');
  }
  const isTyped = email !== entry.emailBefore.trim();
  const body = buildUserAccountBody(now, isTyped ? email : now.email, entry.gender);
  await mutateAuthedResource('PUT', apiPath`/users/${now.id}`, token, body);
  return { status: 'saved', sentence: 'Your profile was updated.' };
}
