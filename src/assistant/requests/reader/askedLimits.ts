import { oneOf } from '@/assistant/language/phrases';
import { type NamedAmount, readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import type { AmountLimit } from '@/assistant/requests/assistantAction';
import { IS_OVER, IS_UNDER, LIMITS, OR_MORE } from '@/assistant/requests/said-with/limitWords';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { countWord } from '@/core/money/numberWords';
import { wrapped } from '@/core/text/wrapped';

interface Place {
  readonly from: number;
  readonly to: number;
}

/** "Safari zaidi ya tatu", "more than 3 trips" */
const COUNT_LIMIT = new RegExp(
  `\\b(?:(${IS_OVER})|${IS_UNDER})\\s+(\\d{1,3}|[a-z]+)\\b(?![.,]\\d|\\s*(?:days?|weeks?|months?|%))`,
  'dgi',
);
/** "Gari tatu au zaidi", "5 or more trips" */
const AT_LEAST = /\b(\d{1,3}|[a-z]+)\s+(?:au zaidi|or more)\b/gi;
const MOST_COUNTED = 1000;
const LITRES_BEFORE = /\b(?:lita|litres?|liters?)\s*$/i;
const LITRES_BEHIND = /^\s*(?:lita|litres?|liters?)\b/i;

const BETWEEN = /\b(?:kati ya|baina ya|kuanzia|between)\s*$/i;
const AND = /^\s*(?:na|and|hadi|mpaka|to|-)\s*$/i;

/** "Kati ya dola 3000 na 5000": both ends are within it. */
function rangeIn(words: string, amounts: readonly NamedAmount[]): (Place & { limit: AmountLimit }) | null {
  for (const [at, low] of amounts.entries()) {
    const high = amounts[at + 1];
    const start = BETWEEN.exec(words.slice(0, low.from))?.index;
    if (!high?.value || !low.value || start === undefined || !AND.test(words.slice(low.to, high.from))) continue;
    if (low.currency && high.currency && low.currency !== high.currency) continue;
    const currency = [low, high].some((end) => end.currency === 'USD') ? ('USD' as const) : undefined;
    const [from, to] = [low.value, high.value].map((value) => formatMoneyWhole(value, currency));
    const name = `${from} hadi ${to}`;
    const limit = { over: low.value - 1, under: high.value + 1, currency, name };
    return { from: start, to: high.to, limit };
  }
  return null;
}

type Bound = Pick<AmountLimit, 'over' | 'under'>;

/** What is said of an amount before or behind it: those above it, below it, or from it on. */
function boundAround(
  words: string,
  { from, to }: Place,
  value: number,
): (Place & { bound: Bound; called: string }) | null {
  const before = words.slice(0, from);
  const said = LIMITS.find((each) => each.before.test(before));
  const start = said?.before.exec(before)?.index;
  if (said && start !== undefined) return { from: start, to, bound: said.bound(value), called: said.called };
  const orMore = OR_MORE.exec(words.slice(to))?.[0];
  return orMore ? { from, to: to + orMore.length, bound: { over: value - 1 }, called: 'kuanzia' } : null;
}

/** "Zaidi ya dola 5000": which records are meant, and no money to be moved. */
export function amountLimitIn(words: string, amounts: readonly NamedAmount[]): (Place & { limit: AmountLimit }) | null {
  const range = rangeIn(words, amounts);
  if (range) return range;
  for (const amount of amounts) {
    const { value, currency } = amount;
    const found = value === null ? null : boundAround(words, amount, value);
    const inBooks = currency === 'USD' || currency === 'TZS' ? currency : undefined;
    if (value === null || !found || (currency && !inBooks) || (!currency && value < MOST_COUNTED)) continue;
    const { from, to, bound, called } = found;
    // "Lita zaidi ya laki moja"
    if (LITRES_BEFORE.test(words.slice(0, from)) || LITRES_BEHIND.test(words.slice(to))) continue;
    const name = `${called} ${formatMoneyWhole(value, inBooks)}`;
    return { from, to, limit: { ...bound, ...(inBooks === 'USD' && { currency: inBooks }), name } };
  }
  return null;
}

/** Nobody here owes or holds as many dollars: so much is said of shillings. */
const MOST_DOLLARS = 500_000;

/**
 * "Invoice za dola zaidi ya 5000": what else is in dollars says so of the limit, too. "Invoices in dollars above 3 million"
 * are worth that in shillings.
 */
export function inSameMoney(
  limit: AmountLimit | undefined,
  currency: AmountLimit['currency'],
): AmountLimit | undefined {
  const isOfShillings = limit && Math.max(limit.over ?? 0, limit.under ?? 0) >= MOST_DOLLARS - 1;
  return limit && !limit.isCount && !limit.currency && !isOfShillings && currency === 'USD'
    ? { ...limit, currency, name: limit.name.replaceAll('TZS', 'USD') }
    : limit;
}

/** "Wenye invoice zaidi ya 10": so many records, and no money. */
export function countLimitIn(
  words: string,
  isTaken: (place: Place) => boolean,
): (Place & { limit: AmountLimit }) | null {
  for (const found of words.matchAll(COUNT_LIMIT)) {
    const [, over, said = ''] = found;
    const place = { from: found.index, to: found.index + found[0].length };
    const count = countWord(said);
    const [numberFrom, numberTo] = found.indices?.[2] ?? [0, 0];
    if (!count || isTaken({ from: numberFrom, to: numberTo })) continue;
    const name = `${over ? 'zaidi ya' : 'chini ya'} ${count}`;
    return { ...place, limit: { ...(over ? { over: count } : { under: count }), isCount: true, name } };
  }
  for (const { 0: text, 1: said = '', index } of words.matchAll(AT_LEAST)) {
    const place = { from: index, to: index + text.length };
    const count = countWord(said);
    if (count && !isTaken(place)) return { ...place, limit: { over: count - 1, isCount: true, name: text } };
  }
  return null;
}

/** "Gharama zilizozidi milioni tatu" asks for records, and books nothing. */
export function limitsAmount(words: string): boolean {
  return amountLimitIn(words, readNamedAmounts(words)) !== null;
}

/** The digits of a truck are no money. */
const namesAmount = (words: string) =>
  readNamedAmounts(words).some(({ value, currency }) => currency || value === null || value >= MOST_COUNTED);

/** "The last transfer to fuel float" is one that was made. */
const WAS_LAST = /^\W*(?:the\s+)?(?:last|latest)\b|\b[yl]a mwisho\b(?!\s+wa\b)/i;

/** "Monthly expenses ambazo hazijalipwa", "topup kubwa oktoba": which records are meant, and no new one. */
export function choosesRecords(words: string): boolean {
  // An amount, and the number of an invoice, tell what was paid. "550 dmw unpaid expenses" asks, and "… zilipe" pays.
  const paysThem = /\b(?:u?(?:i|zi|ya)?lip[ae]|pay|settle)\b/i.test(words);
  const isState =
    (!paysThem && WAS_LAST.test(words)) ||
    /\b(?:ambazo|ambayo|zisizo\w*|zilizo\w*|zinazo\w*|ha(?:i|zi|ya|tu)jalipw?a|unpaid|not (?:yet )?(?:been )?paid|(?:that|which) (?:are|have)|kubwa|biggest|largest)\b/i.test(
      words,
    );
  const tellsWhat = paysThem ? /\d/.test(words) : namesAmount(words) || invoiceRefsIn(words).length > 0;
  return isState && !tellsWhat && !/^\W*(?:lip|rekodi|record|pay|tum|wek|ongez)/i.test(words);
}

const FIRST =
  /^\W*(?:na\s+)?(?:(?:ile|yule|lile)\s+)?(?:[ywzl]a\s+(?:kwanza|juu)|(?:and\s+)?the\s+(?:first|top)(?:\s+one)?)\b/i;
const ORDINALS = [
  ['pili', 'mbili', 'second', '2nd', 'two'],
  ['tatu', 'third', '3rd', 'three'],
  ['nne', 'fourth', '4th', 'four'],
  ['tano', 'fifth', '5th', 'five'],
] as const;
/** "Wa pili", "nani yuko namba mbili?", "the third one" */
const IN_ORDER = new RegExp(
  wrapped`
    \b(?:
      (?:[wylz]a|(?:\w+shika\s+)?nafasi\s+ya|(?:\w+shika|yuko|yupo|ni)\s+namba)\s+(pili|mbili|tatu|nne|tano)|
      (?:the\s+)?(second|third|fourth|fifth|2nd|3rd|4th|5th|(?<=\bnumber\s)(?:two|three|four|five))(?:\s+one)?
    )\b
  `,
  'gi',
);

/** "Wa pili?", "wa pili na wa tatu": those in these places. */
export function placesInOrder(words: string, isTaken: (place: Place) => boolean): readonly (Place & { nth: number })[] {
  const [first] = FIRST.exec(words) ?? [];
  const places = [...words.matchAll(IN_ORDER)].map(({ 0: text, 1: swahili, 2: english, index }) => {
    const said = (swahili ?? english ?? '').toLowerCase();
    const nth = ORDINALS.findIndex((names) => names.some((name) => name === said)) + 2;
    return { from: index, to: index + text.length, nth };
  });
  return [...(first ? [{ from: 0, to: first.length, nth: 1 }] : []), ...places].filter((place) => !isTaken(place));
}

const MOST_FEW = 50;
const FEW = '(\\d{1,2}|[a-z]+)';
const RANKED = oneOf(
  'kubwa, ndogo, bora, best, mwisho, zamani, karibuni, juu, wakubwa, wadogo, top, last, first, biggest, largest, highest, smallest, lowest, latest, newest, oldest, recent',
);
const NEXT = '(?:next|wanaofuata|zinazofuata|yanayofuata)';
const NO_DAYS = '(?!\\s*(?:days?|weeks?|months?|[/.-]\\d))';
const COUNTED = [
  // "The next two", "watatu wanaofuata"
  new RegExp(`\\b(${NEXT}\\s+${FEW})\\b${NO_DAYS}`, 'gid'),
  new RegExp(`\\b(${FEW}\\s+${NEXT})\\b`, 'gid'),
  // "Watatu wa kwanza" says no more than how many.
  /\b((?:\d{1,2}|[a-z]+)\s+[zyw]a\s+kwanza)\b/dgi,
  new RegExp(`\\b${RANKED}\\s+(?:zaidi\\s+|kabisa\\s+)?${FEW}\\b${NO_DAYS}`, 'gid'),
  new RegExp(`\\b${FEW}\\s+(?:[zyw]a\\s+|zilizo\\s+)?${RANKED}\\b(?!\\s+\\d)`, 'gid'),
];

/** Undefined for what counts no few. */
export function smallNumber(word: string): number | undefined {
  const count = countWord(word) ?? 0;
  return count > 1 && count <= MOST_FEW ? count : undefined;
}

/** "Invoice kubwa tano", "last 5 payments": so many of them. */
export function firstFewIn(words: string, isTaken: (place: Place) => boolean): (Place & { count: number }) | null {
  for (const form of COUNTED) {
    for (const found of words.matchAll(form)) {
      const [from, to] = found.indices?.[1] ?? [0, 0];
      const count = found[1]?.split(/\s+/).map(smallNumber).find(Boolean);
      if (count && !isTaken({ from, to })) return { from, to, count };
    }
  }
  return null;
}
