import { type DestinationField, validateDestinationDraft } from './destinationRules';
import type { PayoutChannel } from './institutions';

/** A new payout account while the user types it. */
export interface PayableInstitutionDraft {
  /** Code and name are empty until an institution is chosen. */
  readonly institutionCode: string;
  readonly institutionName: string;
  readonly account: string;
  readonly holder: string;
  readonly nickname: string;
}

export function emptyPayableInstitutionDraft(): PayableInstitutionDraft {
  return { institutionCode: '', institutionName: '', account: '', holder: '', nickname: '' };
}

type CheckedDraft =
  | { readonly ok: true; readonly draft: PayableInstitutionDraft }
  | { readonly ok: false; readonly field: DestinationField; readonly message: string };

/** The draft as it can be saved, or its first error. */
export function prepareDestinationDraft(channel: PayoutChannel, typed: PayableInstitutionDraft): CheckedDraft {
  const check = validateDestinationDraft(channel, typed.institutionCode, typed.account, typed.holder);
  if (!check.ok) return check;
  const { code, name } = check.institution;
  const draft = {
    institutionCode: code,
    institutionName: name,
    account: check.account,
    holder: typed.holder.trim(),
    nickname: typed.nickname.trim() || `${name} favourite`,
  };
  return { ok: true, draft };
}

/** The request that saves a checked draft. It never claims that the account was verified. */
export function buildDestinationBody({ nickname, institutionCode, account, holder }: PayableInstitutionDraft) {
  return {
    nickname,
    institution_code: institutionCode,
    account_or_msisdn: account,
    ...(holder && { account_holder_name: holder }),
    lookup_verified: false,
  };
}
