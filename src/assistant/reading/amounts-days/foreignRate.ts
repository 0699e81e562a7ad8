import { isDollarRate } from '@/assistant/lists/lastRate';
import { type Currency, currenciesIn, currencyPlacesIn, withoutCurrencies } from '@/core/money/namedCurrency';
import { wrapped } from '@/core/text/wrapped';
import type { NamedAmount } from './namedAmounts';

/** What one of a currency is worth in shillings. */
export interface Rate {
  readonly currency: Currency;
  readonly rate: number;
}

const AROUND = new RegExp(
  wrapped`
    \b(?:
      rate|kurs|kursi|kiwango|exchange|moja|one|ni|iwe|tumia|piga|use|times|mara|zote|yote|all|each|kila|the|for|tu|kongo|congo|is|are|was|were|(?:i|zi)likuwa|ya|kwa|at|per|shilingi|kwacha|hiyo|hizo|
      (?:tu|ni|wa|a)(?:me|li)(?:badili|pat)\w*|(?:we |they )?(?:changed|exchanged|got)
    )\b|(?<![\d.,])1(?![\d.,])|[^\p{L}\d.,]+
  `,
  'giu',
);

/** Is there nothing beside these amounts but what tells of a rate: "tulibadilisha kwa 2,600"? */
export function saysOnlyRate(words: string, amounts: readonly Pick<NamedAmount, 'from' | 'to'>[]): boolean {
  const rest = amounts.reduceRight((left, { from, to }) => `${left.slice(0, from)} ${left.slice(to)}`, words);
  return !/[\p{L}\d]/u.test(withoutCurrencies(rest).replace(AROUND, ' '));
}

/** "Tunahesabu 112 kwa kwacha moja": so much for one of them, whatever else is said. */
const FOR_ONE =
  /(?<![\d.,])(\d[\d,]*(?:\.\d+)?)\s+(?:(?:tzs|tshs?|sh|shilingi)\s+)?(?:(?:kwa|kila|for|to|per|a|one|each)\s+)+\p{L}+(?:\s+(?:moja|1))?(?![\s\d]*\d)/iu;

/** "Kwacha 1 tunahesabu sh 100" */
const ONE_IS =
  /(?:\p{L}+\s+(?:moja|1)|(?<!\d[\d,.]*)(?:1|one)\s+\p{L}+)\s+[^\d,;.]*?(?<!\d)(\d[\d,]*(?:\.\d+)?)(?![\s\d]*\d)/iu;

/** "Rate 108", "at 20.5", "@ 112", "use 1.8" */
const SAYS_RATE =
  /(?:(?<!\p{L})(?:rate|kursi?|kiwango|exchange|at|use|tumia|piga|times|mara)(?!\p{L})|@)\s*\D{0,12}\d/iu;

/** Several countries call theirs so: "faranga" and "kwacha" mean the one that waits. */
const SHARED_NAMES: readonly (readonly [name: RegExp, ...currencies: Currency[]])[] = [
  [/\b(?:faranga|franka|francs?)\b/i, 'CDF', 'RWF', 'BIF'],
  [/\bkwachas?\b/i, 'ZMW', 'MWK'],
];
/** "1 MK = 1.5 TZS", as receipts there print it */
const FRANCS_OF_CONGO = /(?<!\p{L})fc(?!\p{L})/giu;
const PRINTED: Readonly<Partial<Record<Currency, RegExp>>> = {
  CDF: FRANCS_OF_CONGO,
  MWK: /(?<!\p{L})mk(?!\p{L})/giu,
  ZMW: /(?<!\p{L})z?k(?!\p{L})/giu,
};

/** "Kwacha" is that of Malawi, too. */
export const areCalledAlike = (one: Currency, other: Currency | undefined) =>
  one === other || SHARED_NAMES.some(([, ...all]) => [one, other].every((each) => all.some((name) => name === each)));

const SHILLING = '(?:tzs|tshs?|sh|shilingi|shillings?)';
/** "1 TZS ni 1.12 CDF", "shilingi moja ni faranga 1.12" */
const ONE_SHILLING = new RegExp(
  String.raw`(?<![\p{L}\d.,])(?:(?:1|one)\s*${SHILLING}|${SHILLING}\s*(?:1(?!\d|[.,]\d)|moja|one))(?!\p{L})`,
  'iu',
);
/** "Faranga piga shilingi moja", "CDF=1": as much as a shilling, which only few are. */
const AS_MUCH = new RegExp(
  String.raw`(?:=\s*|(?<!\p{L})(?:ni|iwe|is|are|at|kwa|piga|tumia|use|${SHILLING})\s+)(?:1|moja|one)(?![\p{L}\d]|[.,]\d)|(?<![\d.,])1\W*$`,
  'iu',
);
const NEAR_SHILLING: readonly Currency[] = ['CDF', 'RWF', 'BIF', 'UGX'];
const DIVIDES = /(?<!\p{L})(?:(?:i|zi|tuna|una)?gawa(?:nya|nye)?|divided?)(?!\p{L})/iu;
/** "Zigawanye kwa malori 2" is no rate. */
const BESIDE_DIVIDING = /(?<!\p{L})(?:z[ai]|the|by|with|please|tafadhali|kwa)(?!\p{L})/giu;

/** So many of another currency make one shilling: "za faranga gawanya kwa 1.12". */
function ratePerShilling(words: string, currency: Currency): Rate | null {
  const rest = withoutCurrencies(words.replace(ONE_SHILLING, ' '));
  const besides = rest.replace(DIVIDES, ' ').replace(AROUND, ' ').replace(BESIDE_DIVIDING, ' ');
  const isTurned = ONE_SHILLING.test(words) || (DIVIDES.test(words) && !/\p{L}/u.test(besides));
  const [figure, another] = (rest.match(/\d[\d,]*(?:\.\d+)?/g) ?? []).map((each) => Number(each.replaceAll(',', '')));
  return isTurned && figure && another === undefined ? { currency, rate: 1 / figure } : null;
}

const JOINED = /\s+(?:na|and|&|[yz]a|for)\s*$/iu;

/** "Kwacha 110 na dola 2600": each currency with the figure behind it, where all have one; else the text as it is. */
export function ratesApart(typed: string): readonly string[] {
  const words = typed.replace(FRANCS_OF_CONGO, 'CDF');
  const places = currencyPlacesIn(words).filter(({ currency }) => currency !== 'TZS');
  const parts = places.map(({ from }, at) => words.slice(at === 0 ? 0 : from, places[at + 1]?.from));
  const areRates = parts.every((part, at) => {
    const [figure, another] = part.replace(/(?<=\p{L}\s+)1\s+(?=[^\d]*\d)/u, '').match(/\d[\d,]*(?:\.\d+)?/g) ?? [];
    const isBehind = /\d/.test(part.slice(at === 0 ? places[0]?.to : 0));
    // "Faranga 1,450 kwa dola 1" tells of one dollar.
    return (
      figure !== undefined && another === undefined && isBehind && !(places[at]?.currency === 'USD' && figure === '1')
    );
  });
  const areSeveral = new Set(places.map(({ currency }) => currency)).size === places.length && places.length > 1;
  return areSeveral && areRates ? parts.map((part) => part.replace(JOINED, '').trim()) : [typed];
}

/** "Kwacha moja ni shilingi 100": its name and a figure, and nothing else. Where one currency waits, "rate 108" is of that. */
export function readForeignRate(typed: string, waiting: readonly Currency[] = []): Rate | null {
  const [only, ...more] = new Set(waiting);
  const words = waiting.reduce((left, each) => left.replace(PRINTED[each] ?? /(?!)/, each), typed);
  const [named, another] = currenciesIn(words).filter((each) => each !== 'TZS' && each !== 'USD');
  const isOfOnly = more.length === 0 && !currenciesIn(words).includes('USD') && SAYS_RATE.test(words);
  const isShared =
    more.length === 0 &&
    SHARED_NAMES.some(
      ([name, ...all]) => name.test(words) && [named, only].every((each) => all.some((one) => one === each)),
    );
  const currency = (isShared ? only : named) ?? (isOfOnly ? only : undefined);
  const turned = currency && !another && currency !== 'USD' ? ratePerShilling(words, currency) : null;
  if (turned) return turned;
  const ofOne = [FOR_ONE, ONE_IS]
    .map((form) => form.exec(words))
    .find((found) => found && currenciesIn(found[0]).some((each) => each === currency));
  const besides = withoutCurrencies(words).replace(AROUND, ' ').trim();
  const isAsMuch = besides === '' && AS_MUCH.test(words) && NEAR_SHILLING.some((each) => each === currency);
  const figure = isAsMuch ? '1' : ofOne ? (ofOne[1] ?? '') : besides;
  const rate = /^\d[\d,]*(?:\.\d+)?$/.test(figure) ? Number(figure.replaceAll(',', '')) : 0;
  const isRate = currency === 'USD' ? isDollarRate(rate) : rate > 0;
  return currency && !another && isRate ? { currency, rate } : null;
}
