/*
 * Decides whether a payout account can be accepted and builds the texts that describe it. A typed
 * account passes through the institution lookup, the channel check, the number rules of that
 * channel and the holder check, and the first failure ends the chain. Numbers are reduced to
 * digits first, so spaces and dashes don't matter. The remaining functions work on accounts
 * already known: they mask numbers, compose labels and turn the state of a holder lookup into a
 * message.
 */
import { joinFilled } from '@/core/json/recordFields';

import { findInstitution, type PayableInstitution, type PayoutChannel } from './institutions';

/** An account number as the server stores it, and what is wrong with it. */
interface NormalizedAccount {
  readonly value: string;
  readonly error: string | null;
}

/**
 * The institution's own channel picks the rules, so a caller has to make sure that it is the
 * channel the user chose. The value is returned even when there is an error.
 */
export function normalizeDestinationAccount(
  institution: PayableInstitution,
  account: string | null | undefined,
): NormalizedAccount {
  const digits = digitsOf(account);
  return institution.channel === 'bank' ? bankAccount(institution, digits) : mobileNumber(institution, digits);
}

function bankAccount({ name, accountLabel, accountExample }: PayableInstitution, value: string): NormalizedAccount {
  if (!value) return { value, error: `${accountLabel} is required. Example ${accountExample}.` };
  // The length is taken from the text, never from a number, so leading zeros count: 00123456 has
  // eight digits and fits.
  const fits = value.length >= 8 && value.length <= 18;
  return { value, error: fits ? null : `${name} account numbers are 8–18 digits. Leading zeros are kept.` };
}

function mobileNumber({ accountLabel, accountExample }: PayableInstitution, digits: string): NormalizedAccount {
  const isLocal = /^(0\d{9}|\d{9})$/.test(digits);
  // Both local forms share their last nine digits: 0712345678 and 712345678 each become
  // 255712345678. Anything else goes on unchanged, so a number that already has the prefix 255
  // isn't given a second one.
  const value = isLocal ? `255${digits.slice(-9)}` : digits;
  // Tests the result and not the input, so a local number can still fail here: 0212345678 becomes
  // 255212345678, where a 6 or 7 must follow the prefix.
  if (/^255[67]\d{8}$/.test(value)) return { value, error: null };
  return {
    value,
    error: `${accountLabel} must be a Tanzania mobile number. Example ${accountExample}. The HARBO login phone is not used.`,
  };
}

function digitsOf(text: string | null | undefined): string {
  return (text ?? '').replace(/\D/g, '');
}

export function maskDestinationAccount(account: string | null | undefined): string {
  const digits = digitsOf(account);
  // With fewer than six digits the two visible ends would overlap: 12345 would show 123 and 345.
  // There are four dots whatever the length.
  return digits.length < 6 ? '••••' : `${digits.slice(0, 3)}••••${digits.slice(-3)}`;
}

/** Two payouts with the same fingerprint go to the same account. */
export function destinationFingerprint(
  channel: string | null | undefined,
  institutionCode: string | null | undefined,
  account: string | null | undefined,
  amount?: string | number | null,
): string {
  // Missing parts stay as empty places, so the others keep their position: bank, nmb and 12345678
  // without an amount give "bank|NMB|12345678|". The account is used as passed, so 0712345678 and
  // 255712345678 differ unless they are normalized before.
  return [channel ?? '', institutionCode?.toUpperCase() ?? '', account ?? '', amount ?? ''].join('|');
}

export function institutionDisplayName(code: string | null | undefined, storedName?: string): string {
  // The catalogue's name wins over the stored one. A stored name of only spaces counts as missing.
  return findInstitution(code)?.name ?? (storedName?.trim() || 'Saved destination');
}

interface DestinationLabelParts {
  readonly nickname?: string;
  readonly holder?: string;
  readonly institutionCode?: string;
  readonly institutionName?: string;
  readonly accountMasked?: string;
}

/** Such as "Yard · Depot Traders · NMB Bank · 123••••678". */
export function destinationPublicLabel(parts: DestinationLabelParts): string {
  const institution = institutionDisplayName(parts.institutionCode, parts.institutionName);
  const nickname = parts.nickname?.trim();
  // A nickname that equals the institution's name is left out, or the label would say the same
  // thing twice.
  return joinFilled(
    [nickname !== institution && nickname, parts.holder?.trim(), institution, parts.accountMasked?.trim()],
    ' · ',
  );
}

/** Banks need the account holder's name. Mobile networks know it from the number. */
export function holderNameRequired(channel: string): boolean {
  return channel === 'bank';
}

export type DestinationField = 'institution' | 'account' | 'holder';

type DestinationCheck =
  | { readonly ok: true; readonly institution: PayableInstitution; readonly account: string }
  | { readonly ok: false; readonly field: DestinationField; readonly message: string };

/** The first error in a new payout account, or its institution and number. */
export function validateDestinationDraft(
  channel: PayoutChannel,
  institutionCode: string,
  account: string,
  holder: string,
): DestinationCheck {
  const isBank = channel === 'bank';
  const institution = findInstitution(institutionCode);
  if (!institution) {
    return refused('institution', isBank ? 'Choose a supported bank.' : 'Choose a supported mobile network.');
  }
  // The code exists but belongs to the other channel, such as NMB under mobile money. Without this
  // step the number would be checked by the rules for banks.
  if (institution.channel !== channel) {
    return refused(
      'institution',
      isBank ? 'Choose a bank for Bank account.' : 'Choose a mobile network for Mobile Money.',
    );
  }
  const { value, error } = normalizeDestinationAccount(institution, account);
  if (error) return refused('account', error);
  if (holderNameRequired(channel) && !holder.trim()) {
    return refused('holder', 'Account holder name is required for bank destinations.');
  }
  // The account returned is the normalized number, not the typed text. Callers should save this
  // one.
  return { ok: true, institution, account: value };
}

function refused(field: DestinationField, message: string): DestinationCheck {
  return { ok: false, field, message };
}

/** What Selcom says about who holds an account. */
export interface DestinationLookup {
  /** "loading", "no_match", "error" or "found". Anything else: not looked up yet. */
  readonly state: string;
  readonly accountName?: string;
  readonly confirmed?: boolean;
}

export function lookupNotVerified({
  state,
  confirmed = false,
}: Pick<DestinationLookup, 'state' | 'confirmed'>): boolean {
  // A found name isn't enough: the user must also have confirmed it. A missing confirmation counts
  // as none.
  return state !== 'found' || !confirmed;
}

export function lookupPublicLabel(lookup: DestinationLookup): { readonly verified: boolean; readonly label: string } {
  const { state, accountName } = lookup;
  if (state === 'found' && accountName) {
    return lookupNotVerified(lookup)
      ? { verified: false, label: `Selcom returned ${accountName}. Confirm this is the intended recipient.` }
      : { verified: true, label: `Verified recipient: ${accountName}` };
  }
  // A lookup that was found but has no name also ends here and gets the general text, since the
  // table has no entry for "found".
  return { verified: false, label: UNVERIFIED[state] ?? 'Recipient is not verified.' };
}

/**
 * Declared below its reader, which works because the table is read only when the function is
 * called, after the module has loaded.
 */
const UNVERIFIED: Readonly<Record<string, string>> = {
  loading: 'Looking up the account with Selcom…',
  no_match: 'Selcom did not return an account holder. This is not verified.',
  error: 'Account lookup failed. This is not verified.',
};
