import { formatMoneyWhole } from '@/core/money/moneyText';
import type { Currency } from '@/core/money/namedCurrency';

import { type NamedAmount, readNamedAmounts } from './namedAmounts';

const NOT = /\b(?:sio|siyo|si|not|badala ya|instead of)\s+(?:kiasi\s+(?:cha\s+)?)?$/i;
const FROM = /\b(?:kutoka|from)\s+$/i;
const INTO = /^\s+(?:kwenda|hadi|mpaka|to|iwe)\s+$/i;

/** "Sio 600000 ni 500000", "kutoka 600000 kwenda 500000": without what it is no more. */
function meantAmounts(reply: string, unnamed?: Currency): readonly NamedAmount[] {
  const amounts = readNamedAmounts(reply, unnamed);
  return amounts.filter(({ from, to }, index) => {
    const [before, next] = [reply.slice(amounts[index - 1]?.to ?? 0, from), amounts[index + 1]];
    return !NOT.test(before) && !(next && FROM.test(before) && INTO.test(reply.slice(to, next.from)));
  });
}

/** "Cheque 445566 500000": the first number is the amount only where there is no other. */
function amountOf(amounts: readonly NamedAmount[]): NamedAmount | undefined {
  return amounts.find(({ isDoubtful }) => !isDoubtful) ?? amounts[0];
}

const isBooked = (currency: Currency | null) => currency === null || currency === 'TZS' || currency === 'USD';

/** The amount of a reply, in shillings or dollars; null also where it can't be read in one way. */
export function readReplyAmount(reply: string, unnamed?: Currency): number | null {
  const amount = amountOf(meantAmounts(reply, unnamed));
  return amount && isBooked(amount.currency) ? amount.value : null;
}

/** "Laki tano" is said of shillings; "elfu mbili" may be dollars, too. */
const OF_SHILLINGS = /\b(?:laki|lakhi?|elfu|milioni|buku)\b/i;
const FEWEST_SHILLINGS = 10_000;

/** In which currency the money itself is named: "benk CRDB USD kiasi 500000" says nothing of it. */
export function amountCurrencyIn(reply: string): 'USD' | 'TZS' | undefined {
  const amount = amountOf(meantAmounts(reply));
  if (!amount) return undefined;
  const { currency, from, to, value } = amount;
  if (currency) return currency === 'USD' || currency === 'TZS' ? currency : undefined;
  return (value ?? 0) >= FEWEST_SHILLINGS && OF_SHILLINGS.test(reply.slice(from, to)) ? 'TZS' : undefined;
}

const AROUND_AMOUNT = /\b(?:kiasi|amount|cha|ni|iwe|kuwa|hadi|mpaka|to|tu|tafadhali|please)\b|[\s.!:=]/gi;

/** "Iwe TZS 500,000 tafadhali" */
export function isOnlyAmount(words: string): boolean {
  const [amount, another] = readNamedAmounts(words);
  const rest = amount && words.slice(0, amount.from) + words.slice(amount.to);
  return another === undefined && rest?.replace(AROUND_AMOUNT, '') === '';
}

const SMALLEST = 1000;
const ONE_AMOUNT = 'kila rekodi ina kiasi kimoja, kwa TZS';

export interface ReadShillings {
  readonly amount?: number;
  /** Other amounts of the reply: the answer says that they aren't in the draft, and why. */
  readonly untaken?: string;
}

/** For a draft that is booked in shillings alone: of dollars, not even an earlier amount stays in their place. */
export function readShillings(reply: string): ReadShillings {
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
