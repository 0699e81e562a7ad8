import { LOADING, type Loaded } from '@/core/actions/loaded';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { validateDestinationDraft } from '@/records/payouts/destinationRules';
import type { PayoutChannel } from '@/records/payouts/institutions';
import { EMPTY_PAYOUT_ACCOUNT, type PayoutAccountDraft } from '@/records/payouts/payoutAccountDraft';
import type { PayoutDestination } from '@/records/payouts/payoutDestination';

import type { OwnerPayoutAvailability } from '../ownerPortalRecords';
import type { OwnerRequestDetails, OwnerRequestsReply, OwnerRequestTab } from './ownerRequest';
import { type OwnerRequestErrors, ownerRequestFieldErrors, parseOwnerAmount } from './ownerRequestRules';

/** What the requested money is for. */
export const OWNER_REQUEST_KINDS = [
  { id: 'personal_expense', label: 'Personal expense' },
  { id: 'withdrawal', label: 'Owner withdrawal' },
] as const;

/** How the owner wants to receive the money. */
export const OWNER_PAYOUT_METHODS = [
  { id: 'bank', label: 'Bank' },
  { id: 'mobile_money', label: 'Mobile Money' },
  { id: 'later', label: 'I’ll add payout details later' },
  { id: 'internal', label: 'Keep on owner ledger' },
] as const;

export type OwnerPayoutMethod = (typeof OWNER_PAYOUT_METHODS)[number]['id'];

export interface OwnerRequestDraft {
  readonly kind: (typeof OWNER_REQUEST_KINDS)[number]['id'];
  readonly amount: string;
  readonly purpose: string;
  readonly attachment: string;
  /** For reference only. Empty if no truck is chosen. */
  readonly truckId: string;
  /** Null until chosen. With "account", `PayoutAccountDraft.channel` says whether it is a bank or mobile money. */
  readonly through: 'account' | Exclude<OwnerPayoutMethod, PayoutChannel> | null;
}

export const EMPTY_OWNER_REQUEST_DRAFT: OwnerRequestDraft = {
  kind: 'withdrawal',
  amount: '',
  purpose: '',
  attachment: '',
  truckId: '',
  through: null,
};

export interface OwnerPayoutState {
  readonly requests: Loaded<OwnerRequestsReply>;
  readonly availability: Loaded<OwnerPayoutAvailability | null>;
  readonly favourites: Loaded<readonly PayoutDestination[]>;
  readonly tab: OwnerRequestTab;
  /** Id of the request that was saved last on this page. May be empty. */
  readonly savedId: string;
  /** Id of the request whose details are open. May be empty. */
  readonly openId: string;
  readonly details: Loaded<OwnerRequestDetails | null>;
  readonly formStep: 'closed' | 'open' | 'review';
  readonly form: OwnerRequestDraft;
  readonly errors: OwnerRequestErrors;
  /** The account in the open form, or the one that is being added to the request `addingTo`. */
  readonly account: PayoutAccountDraft;
  /** Id of the request that an account is being added to. May be empty. */
  readonly addingTo: string;
  /** The favourite that is being edited. Saving renames it, or adds another one if the account was changed. */
  readonly editing: PayoutDestination | null;
  /** Why names can't be looked up until the panel is opened again. Empty if they can. */
  readonly lookupPause: string;
  readonly line: { readonly text: string; readonly isError: boolean };
}

export const EMPTY_PANEL_MESSAGE = { text: '', isError: false };

export const INITIAL_OWNER_PAYOUT_STATE: OwnerPayoutState = {
  requests: LOADING,
  availability: LOADING,
  favourites: LOADING,
  tab: 'pending',
  savedId: '',
  openId: '',
  details: LOADING,
  formStep: 'closed',
  form: EMPTY_OWNER_REQUEST_DRAFT,
  errors: {},
  account: EMPTY_PAYOUT_ACCOUNT,
  addingTo: '',
  editing: null,
  lookupPause: '',
  line: EMPTY_PANEL_MESSAGE,
};

export function getPayoutAvailability({
  availability,
  requests,
}: Pick<OwnerPayoutState, 'availability' | 'requests'>): OwnerPayoutAvailability | null {
  return availability.value ?? requests.value?.availability ?? null;
}

export function isPayoutChannel(through: OwnerPayoutMethod): through is PayoutChannel {
  return through === 'bank' || through === 'mobile_money';
}

/** How the owner wants to receive the money. Null until chosen. */
export function getSelectedPayoutMethod({
  form,
  account,
}: Pick<OwnerPayoutState, 'form' | 'account'>): OwnerPayoutMethod | null {
  return form.through === 'account' ? account.channel : form.through;
}

const NO_CHANNEL = 'Choose where the money should be received, or choose I’ll add payout details later.';
const UNCONFIRMED =
  'Select Bank or Mobile Money, look up the account, and confirm the returned account-holder name. The login phone is not filled in.';

interface FormProblems {
  readonly errors: OwnerRequestErrors;
  /** What is wrong with the account or the way to receive the money. May be empty. */
  readonly line: string;
  /** What is wrong with the account number. May be empty. */
  readonly account: string;
}

/** What has to be corrected before the form can be sent. Null if nothing has to. */
export function validateOwnerRequest(state: OwnerPayoutState): FormProblems | null {
  const { form, account } = state;
  const available = getPayoutAvailability(state);
  const errors = ownerRequestFieldErrors({
    ...form,
    availableToRequest: available && (available.availableToRequest ?? 0),
    isUnavailable: available !== null && (available.isUnavailable || Number.isNaN(available.availableToRequest)),
  });
  const hasErrors = Object.keys(errors).length > 0;
  if (form.through === null) return { errors, line: NO_CHANNEL, account: '' };
  if (form.through !== 'account') return hasErrors ? { errors, line: '', account: '' } : null;
  const problem = validatePayoutAccount(account);
  const holder = account.draft.holder.trim();
  const isFound = problem === '' && holder !== '';
  if (isFound && account.isConfirmed) return hasErrors ? { errors, line: '', account: '' } : null;
  if (isFound) return { errors, line: `First confirm that ${holder} should receive the money.`, account: '' };
  return { errors, line: UNCONFIRMED, account: account.draft.account.trim() ? problem : '' };
}

/** What is wrong with the account number. Doesn't check for the holder's name. */
export function validatePayoutAccount({ channel, draft }: PayoutAccountDraft): string {
  const check = validateDestinationDraft(channel, draft.institutionCode, draft.account, draft.holder || '-');
  return check.ok ? '' : check.message;
}

/** The account in the format that the server expects. */
export function buildOwnerDestinationBody({ channel, draft, isConfirmed }: PayoutAccountDraft) {
  const check = validateDestinationDraft(channel, draft.institutionCode, draft.account, draft.holder);
  return {
    institution_code: draft.institutionCode,
    account: check.ok ? check.account : draft.account.trim(),
    lookup_name: draft.holder.trim(),
    lookup_state: 'found',
    confirm_recipient: isConfirmed,
  };
}

export function buildOwnerRequestBody({ form, account }: Pick<OwnerPayoutState, 'form' | 'account'>): JsonRecord {
  return {
    kind: form.kind,
    amount: parseOwnerAmount(form.amount),
    purpose: form.purpose.trim(),
    attachment_name: form.attachment.trim() || null,
    payout_channel: getSelectedPayoutMethod({ form, account }),
    truck_id: form.truckId || null,
    destination: form.through === 'account' ? buildOwnerDestinationBody(account) : null,
  };
}

/** Which of the four steps of a new request the owner has reached. */
export function formStepNumber({ formStep, form }: Pick<OwnerPayoutState, 'formStep' | 'form'>): number {
  if (formStep === 'review') return 4;
  if (parseOwnerAmount(form.amount) === null || !form.purpose.trim()) return 1;
  return form.through ? 3 : 2;
}
