import { type DestinationField, validateDestinationDraft } from './destinationRules';
import type { PayoutChannel } from './institutions';

/** A new payout account while it is typed. */
export interface PayableInstitutionDraft {
  /** Both empty while no institution is chosen. */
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

/** The entry as it can be saved, or the first thing that is wrong with it. */
export function checkedDestinationDraft(channel: PayoutChannel, typed: PayableInstitutionDraft): CheckedDraft {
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

/** The body that saves a checked entry. Saving never claims that the account was verified. */
export function newDestinationBody({ nickname, institutionCode, account, holder }: PayableInstitutionDraft) {
  return {
    nickname,
    institution_code: institutionCode,
    account_or_msisdn: account,
    ...(holder && { account_holder_name: holder }),
    lookup_verified: false,
  };
}
