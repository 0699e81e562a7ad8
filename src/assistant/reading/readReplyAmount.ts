import type { Currency } from '@/core/money/currencyMentions';
import { formatMoneyWhole } from '@/core/money/moneyText';

import { type MentionedAmount, readMentionedAmounts } from './mentionedAmounts';

const NOT = /\b(?:sio|siyo|si|not|badala ya|instead of)\s+(?:kiasi\s+(?:cha\s+)?)?$/i;
const FROM = /\b(?:kutoka|from)\s+$/i;
const INTO = /^\s+(?:kwenda|hadi|mpaka|to|iwe)\s+$/i;

/** Amounts without those that the reply replaces, such as 600000 in "sio 600000 ni 500000" (not 600000 but 500000). */
function meantAmounts(reply: string, unnamed?: Currency): readonly MentionedAmount[] {
  const amounts = readMentionedAmounts(reply, unnamed);
  return amounts.filter(({ from, to }, index) => {
    const [before, next] = [reply.slice(amounts[index - 1]?.to ?? 0, from), amounts[index + 1]];
    return !NOT.test(before) && !(next && FROM.test(before) && INTO.test(reply.slice(to, next.from)));
  });
}

/** Prefers clear amounts: in "cheque 445566 500000", the first number is a cheque number. */
function amountOf(amounts: readonly MentionedAmount[]): MentionedAmount | undefined {
  return amounts.find(({ isDoubtful }) => !isDoubtful) ?? amounts[0];
}

const isBooked = (currency: Currency | null) => currency === null || currency === 'TZS' || currency === 'USD';

/** The amount in a reply, in shillings or dollars. Null if there is none, if it's ambiguous or in another currency. */
export function readReplyAmount(reply: string, unnamed?: Currency): number | null {
  const amount = amountOf(meantAmounts(reply, unnamed));
  return amount && isBooked(amount.currency) ? amount.value : null;
}

/** "Laki" (100,000) is used for shillings. "Elfu mbili" (2,000) may also be dollars. */
const OF_SHILLINGS = /\b(?:laki|lakhi?|elfu|milioni|buku)\b/i;
const FEWEST_SHILLINGS = 10_000;

/**
 * The currency of the amount. In "benk CRDB USD kiasi 500000", USD belongs to the account, so the result is undefined.
 */
export function readAmountCurrency(reply: string): 'USD' | 'TZS' | undefined {
  const amount = amountOf(meantAmounts(reply));
  if (!amount) return undefined;
  const { currency, from, to, value } = amount;
  if (currency) return currency === 'USD' || currency === 'TZS' ? currency : undefined;
  return (value ?? 0) >= FEWEST_SHILLINGS && OF_SHILLINGS.test(reply.slice(from, to)) ? 'TZS' : undefined;
}

const AROUND_AMOUNT = /\b(?:kiasi|amount|cha|ni|iwe|kuwa|hadi|mpaka|to|tu|tafadhali|please)\b|[\s.!:=]/gi;

/** Whether the text is only an amount: "iwe TZS 500,000 tafadhali" (make it TZS 500,000 please). */
export function isOnlyAmount(words: string): boolean {
  const [amount, another] = readMentionedAmounts(words);
  const rest = amount && words.slice(0, amount.from) + words.slice(amount.to);
  return another === undefined && rest?.replace(AROUND_AMOUNT, '') === '';
}

const SMALLEST = 1000;
const ONE_AMOUNT = 'kila rekodi ina kiasi kimoja, kwa TZS';

export interface ReplyShillings {
  readonly amount?: number;
  /** Names the reply's other amounts, and says why they aren't in the draft. */
  readonly untaken?: string;
}

/** Reads the amount for a draft that takes only shillings. An amount in dollars clears the earlier amount. */
export function readReplyShillings(reply: string): ReplyShillings {
  const amounts = meantAmounts(reply);
  const meant = amountOf(amounts);
  if (!meant || (meant.value === null && meant.isDoubtful)) return {};
  const inShillings = (meant.currency ?? 'TZS') === 'TZS';
  if (meant.value === null) return { amount: undefined };
  const others = amounts.filter(
    ({ value, isDoubtful }) => value !== meant.value && !isDoubtful && (value ?? 0) >= SMALLEST,
  );
  const untaken = [...(inShillings ? [] : [meant]), ...others].map(({ value, currency }) =>
    formatMoneyWhole(value ?? 0, currency ?? undefined),
  );
  return {
    amount: inShillings ? (meant.value ?? undefined) : undefined,
    ...(untaken.length > 0 && { untaken: `${[...new Set(untaken)].join(', ')}: ${ONE_AMOUNT}` }),
  };
}
