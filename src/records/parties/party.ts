/*
 * Reads the type and status of customer and supplier records and checks the contact details typed
 * for them. Records are read leniently, since a status may come as a word, a number or a boolean
 * under several names. The draft check collects all errors at once, keyed by field, so an empty
 * result means that nothing was refused.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';

/** Contact details of a customer or supplier. Companies also have a contact person. */
export interface PartyDraft {
  readonly phone_number: string;
  readonly email: string;
  readonly location: string;
  readonly contact_person_name: string;
  readonly contact_person_phone: string;
}

const EMAIL = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;

export function normalizePartyType(type: unknown): 'company' | 'individual' {
  return fieldText(type).toLowerCase() === 'company' ? 'company' : 'individual';
}

/** Active, unless the record says otherwise. */
export function isPartyActive(party: JsonRecord): boolean {
  return readPartyActive(party) ?? true;
}

/** Null if the record has no status. */
export function readPartyActive({ status, is_active, active }: JsonRecord): boolean | null {
  // Only null and undefined turn into an empty text here, so 0 and false survive as words. The
  // order sets the priority: { status: '', is_active: 0 } gives '', '0', '' and the record counts
  // as inactive.
  const words = [status, is_active, active].map((value) =>
    String(value ?? '')
      .trim()
      .toLowerCase(),
  );
  const word = words.find((each) => each !== '');
  // The words 0 and false must match exactly, while inactive and disabled may stand anywhere in a
  // longer text. Any other word means active.
  return word === undefined ? null : !['0', 'false'].includes(word) && !/inactive|disabled/.test(word);
}

/** An error message for each field that is missing or wrong. */
export function validatePartyDraft(
  draft: PartyDraft,
  isCompany: boolean,
  phoneLength = 'Phone must be 10–13 characters.',
): Readonly<Record<string, string>> {
  const isMissing = (name: keyof PartyDraft) => draft[name].trim() === '';
  const isNoPhone = (name: keyof PartyDraft) => {
    // This counts characters, not digits. +255712345678 has 13 and just fits; with spaces between
    // its groups it would be too long.
    const { length } = draft[name].trim();
    return length < 10 || length > 13;
  };
  // A check that passes yields false, which is dropped below. An empty email passes because that
  // field is optional.
  const checks: Readonly<Partial<Record<keyof PartyDraft, string | false>>> = {
    phone_number: isMissing('phone_number') ? 'Phone number is required.' : isNoPhone('phone_number') && phoneLength,
    email: !isMissing('email') && !EMAIL.test(draft.email.trim()) && 'Email format is invalid.',
    location: isMissing('location') && 'Location is required.',
    contact_person_name: isCompany && isMissing('contact_person_name') && 'Contact name is required for company.',
    contact_person_phone:
      isCompany &&
      (isMissing('contact_person_phone')
        ? 'Contact phone is required for company.'
        : isNoPhone('contact_person_phone') && 'Contact phone must be 10–13 characters.'),
  };
  return Object.fromEntries(Object.entries(checks).flatMap(([field, message]) => (message ? [[field, message]] : [])));
}
