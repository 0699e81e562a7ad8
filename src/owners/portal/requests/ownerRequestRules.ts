import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, firstPresentText } from '@/core/json/recordFields';
import { parseWholeAmountInput } from '@/core/money/amountTyping';
import { formatMoneyWhole } from '@/core/money/moneyText';

export interface OwnerRequestErrors {
  readonly amount?: string;
  readonly purpose?: string;
}

interface CheckedRequest {
  readonly amount: string;
  readonly purpose: string;
  /** Null until it has been loaded. */
  readonly availableToRequest: number | null;
  readonly isUnavailable: boolean;
}

const NO_AMOUNT = 'Enter an amount greater than zero.';
const NO_PURPOSE = 'Enter a purpose.';

/** The typed amount in whole shillings. Null if it isn't greater than zero. */
export function parseOwnerAmount(text: string): number | null {
  const amount = parseWholeAmountInput(text);
  return amount > 0 ? amount : null;
}

export function ownerRequestFieldErrors(request: CheckedRequest): OwnerRequestErrors {
  const amount = amountError(request);
  return { ...(amount && { amount }), ...(request.purpose.trim() === '' && { purpose: NO_PURPOSE }) };
}

function amountError({ amount, availableToRequest, isUnavailable }: CheckedRequest): string | undefined {
  const asked = parseOwnerAmount(amount);
  if (asked === null) return NO_AMOUNT;
  if (isUnavailable) return 'Available cash is not known, so a request cannot be reserved.';
  if (availableToRequest === null || asked <= availableToRequest) return undefined;
  return `Available to request is ${formatMoneyWhole(availableToRequest)}. Unpaid invoices are not cash.`;
}

/** Replaces technical messages of the server, such as "expected number". */
export function plainOwnerFieldMessage(field: string, message: string | undefined): string | undefined {
  const says = (...words: readonly string[]) => words.some((word) => message?.toLowerCase().includes(word));
  if (field === 'amount' && says('too small', 'expected number', '>0')) return NO_AMOUNT;
  if (field === 'purpose' && says('too small', 'expected string', '>=1')) return NO_PURPOSE;
  return message || undefined;
}

const NAME = fieldList('lookupName', 'lookup_name', 'lookup.accountName', 'lookup.name');
const THROTTLED = fieldList('lookupThrottled', 'lookup_throttled');
const MESSAGE = fieldList('field_message', 'lookupMessage', 'lookup_message');

/** What Selcom has answered about an account. */
export interface PayoutAccountLookup {
  /** Name of the account holder. Empty if Selcom returned none. */
  readonly name: string;
  /** The server's message. May be empty. */
  readonly message: string;
  /** The server accepts no more lookups for now. */
  readonly isThrottled: boolean;
  /** The bank or mobile network as the server names it. If empty, the chosen one stays. */
  readonly institutionCode: string;
  readonly institutionName: string;
}

export function readPayoutAccountLookup(reply: unknown): PayoutAccountLookup {
  const lookup: JsonRecord = isJsonRecord(reply) ? reply : {};
  const institution = isJsonRecord(lookup.institution) ? lookup.institution : {};
  return {
    name: firstPresentText(lookup, NAME),
    message: firstPresentText(lookup, MESSAGE),
    isThrottled: lookup.lookup_kind === 'throttled' || firstPresent(lookup, THROTTLED) === true,
    institutionCode: fieldText(institution.code),
    institutionName: fieldText(institution.name),
  };
}
