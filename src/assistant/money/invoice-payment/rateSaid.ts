import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { withoutDenied } from '@/assistant/reading/left-out/withoutDenied';
import { AS_TODAY, isAboutRate } from '@/core/money/aboutWorth';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import { hasQuestionWord } from '../../language/questionTests';
import { isDollarRate } from '../../lists/lastRate';
import type { InvoicePaymentDraft } from './paymentDraft';

const NAMES_AMOUNT = /(?<!\p{L})(?:kiasi|jumla|amount|total|lipa|pay)(?!\p{L})/iu;
/** "Ankara ni ya dola lakini wamelipa kwa shilingi, tumia …": why a rate is told, and nothing else */
const BESIDE_RATE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      ankara|invoice|dola|dollars?|usd|shilingi|shillings?|tzs|tshs?|rates?|kursi?|kiwango|exchange|moja|one|each|kila|per|
      (?:wa|a|i|tu)(?:me|li)(?:lipa|lipwa|badili\p{L}*|chenj\p{L}*|kubalian\p{L}*)|paid|pa(?:ys|id)|agreed|changed?|
      tumi[ae]|tutumie|use|using|wek[ae]|hesabu|count|lakini|ila|but|so|kwa ?hiyo|basi|sawa|ok|okay|na|and|
      ni|iwe|ya|za|kwa|at|in|on|to|for|the|a|is|was|it|they|we|their|[yzw]ao|[yzw]etu|leo|today|hiyo|hizo|hii|kama|about|
      siku hiyo|that day|hapo|tu
    )(?!\p{L})|[^\p{L}]+
  `,
  'giu',
);

/**
 * "Tumia 2,500", "ni sawa na dola 400", of shillings that pay an invoice in dollars: what a dollar was worth. So few shillings
 * were never paid, and so many dollars aren't on the slip.
 */
export function rateSaid(
  typed: string,
  { amount = 0, typedAmount, typedCurrency }: InvoicePaymentDraft,
): number | null {
  const isInShillings = typedAmount !== undefined && typedCurrency === 'tzs' && amount > 0;
  if (!isInShillings || hasQuestionWord(typed) || NAMES_AMOUNT.test(typed)) return null;
  const words = withoutDenied(typed);
  const said = readNamedAmounts(words).filter(({ value }) => value !== amount && value !== 1);
  const [figure, another] = said;
  if (!figure?.value || another || words.replace(BESIDE_RATE, '') !== '') return null;
  const ofAll = figure.currency === 'USD' ? amount / figure.value : 0;
  const rate = [figure.value, ofAll].find((each) => isDollarRate(each) && isAboutRate(each, 'USD', AS_TODAY));
  return rate ?? null;
}

/** "Nikaiweka petty cash Dar. rate 2600", "kwa 2,600, petty cash Dar": the rate, and what else is said */
export function rateApart(
  words: string,
  draft: InvoicePaymentDraft,
): { readonly rate: number; readonly rest: string } | null {
  if (!draft.amountUsd || hasQuestionWord(words) || NAMES_AMOUNT.test(words)) return null;
  const alone = rateSaid(words, draft);
  if (alone) return { rate: alone, rest: '' };
  const ends = [...words.matchAll(/\s+/g)].map(({ index }) => index);
  const splits = [
    ...ends.map((at) => [words.slice(at), words.slice(0, at)]),
    ...ends.toReversed().map((at) => [words.slice(0, at), words.slice(at)]),
  ];
  for (const [said = '', rest = ''] of splits) {
    const rate = /\d/.test(rest) ? null : rateSaid(said, draft);
    if (rate) return { rate, rest: rest.replace(/^[\s,;.]+|[\s,;.]+$/g, '') };
  }
  return null;
}

export const tellRateSaid = (rate: number) => `✓ Dola moja ni ${formatMoneyWithCents(rate, 'TZS')}.`;
