import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { fetchCurrentUser } from '@/core/session/accountCalls';
import { mapUserFromApi } from '@/core/session/sessionUser';

import { accountBody, type Gender, isEmailAddress, lacksGender } from './accountRules';

export interface EmailEntry {
  readonly email: string;
  /** The address that the form was opened with. */
  readonly emailBefore: string;
  readonly gender: Gender | null;
}

/** What became of a save: what the user reads, or which field can't go out as it is. */
export type EmailSaved =
  | { readonly status: 'saved'; readonly sentence: string }
  | { readonly status: 'refused'; readonly field: 'email' | 'gender' | 'account'; readonly sentence: string };

const refused = (field: 'email' | 'gender' | 'account', sentence: string): EmailSaved => ({
  status: 'refused',
  field,
  sentence,
});
const INVALID = refused('email', 'Enter a valid email address.');
const INCOMPLETE = refused('account', 'Missing account details. Open Profile again or sign in.');

/** Truck owners keep an address, and the server changes nothing else for them. */
export async function saveEmail(token: string, isOwner: boolean, entry: EmailEntry): Promise<EmailSaved> {
  const email = entry.email.trim();
  if (email ? !isEmailAddress(email) : isOwner) return INVALID;
  if (isOwner) {
    await mutateAuthedResource('POST', '/auth/email', token, { email });
    return { status: 'saved', sentence: 'Your email was updated.' };
  }

  // The whole account goes out: an administrator may have corrected the rest of it meanwhile.
  const now = mapUserFromApi(await fetchCurrentUser(token));
  if (!now?.id || !now.role_id) return INCOMPLETE;
  if (lacksGender(now.gender) && !entry.gender) {
    return refused('gender', 'Choose Male or Female — required by the server to save your profile.');
  }
  const isTyped = email !== entry.emailBefore.trim();
  const body = accountBody(now, isTyped ? email : now.email, entry.gender);
  await mutateAuthedResource('PUT', apiPath`/users/${now.id}`, token, body);
  return { status: 'saved', sentence: 'Your profile was updated.' };
}
