import { type ExpenseImportSession, isRowAlreadyPosted } from '@/assistant/imports/importTypes';
import { payerPlacesIn } from '@/assistant/imports/payers/linePayer';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { isDollarRate } from '@/assistant/lists/lastRate';
import { areCalledAlike, type Rate } from '@/assistant/reading/amounts-days/foreignRate';
import { amountsInDigits, type NamedAmount, readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { matters } from '@/assistant/uploads/which-line/eachClause';
import { AS_TODAY, isAboutRate, isAboutWorth, isWorthMany } from '@/core/money/aboutWorth';
import { type Currency, currenciesIn, withoutCurrencies } from '@/core/money/namedCurrency';
import { wrapped } from '@/core/text/wrapped';
import { costKindIn } from '@/records/expenses/costKind';
import { OUR_MONEY } from './saidShillings';

/** It stands alone, and is no part of a plate or a number. */
export const FIGURE = /(?<![\w.,])\d[\d,]*(?:\.\d+)?(?![\w,]*\d)/g;
export const figuresAlone = (words: string): readonly number[] =>
  (words.match(FIGURE) ?? []).map((figure) => Number(figure.replaceAll(',', '')));

/** "Moja ni", "kwa kila", "tunahesabu", "walibadilisha kwa": one of a currency, or what is done with a rate */
const SAYS_WORTH = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      moja|one|kila|each|every|rate|kursi?|kiwango|exchange|worth|\p{L}*(?:badili|hesab|tumi|pig)\p{L}+|use[ds]?|using|
      count(?:ed)?|(?:ex)?changed?|convert\p{L}*
    )(?!\p{L})|(?<![\d.,])1\s*(?:=|ni\s|is\s)
  `,
  'iu',
);
/** Nothing else may stand beside a rate: "siku moja 2,650" is what a day has cost. */
const BESIDE_WORTH = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      ni|iwe|weka|wekeni|set|put|is|was|it|we|they|ya|za|kwa|at|for|of|to|per|the|a|[yzwl]etu|kwetu|ours?|[yzwl]a(?:ke|o)|their|its|huko|pale|hapo|
      hiyo|hizo|hii|zote|yote|all|leo|sasa|today|tu|na|and|kwenye|mpakani|there|malawi|zambia|kongo|congo|rwanda|burundi
    )(?!\p{L})
  `,
  'giu',
);

/** The only money of elsewhere that waits for its worth, or has that of a dollar */
function moneyOfLines({ rows }: ExpenseImportSession) {
  const left = rows.filter((row) => !row.isSkipped && !isRowAlreadyPosted(row));
  const paid = left.flatMap((row) => {
    const currency = row.dollars ? ('USD' as const) : row.file.currency;
    return currency ? { currency, total: row.dollars?.total ?? row.file.total } : [];
  });
  const [currency, another] = new Set(paid.map((each) => each.currency));
  const totals = paid.map(({ total }) => total);
  const sum = totals.reduce((all, total) => all + total, 0);
  return currency && !another ? { currency, least: Math.min(...totals), sum, isSeveral: totals.length > 1 } : null;
}

/** "Dereva alipata", "tulibadilisha mpakani": it tells how that came about, and nothing of the lines. */
const isBesideWorth = (besides: string, { payers = [] }: ExpenseImportSession) =>
  costKindIn(besides) === null && !matters(besides) && payerPlacesIn(besides, payers).length === 0;

const EXCHANGED = /(?<!\p{L})(?:\p{L}*(?:me|li|ka)badili\p{L}+|(?:ex)?changed|converted)(?!\p{L})/iu;
const AT_BORDER = /\b(?:at the border|mpakani|border(?:ni)?)\b/gi;
/** "Dereva alibadilisha, kwacha moja ni 1.5": how the money was changed, in a clause of its own. */
export const tellsExchange = (clause: string, open: ExpenseImportSession) =>
  EXCHANGED.test(clause) && !/\d/.test(clause) && isBesideWorth(clause.replace(AT_BORDER, ' '), open);

const isOurs = ({ currency }: NamedAmount, around: string) => currency === 'TZS' || OUR_MONEY.test(around);
/** "100", "1000": of so many a rate is told. */
const isRound = ({ value }: NamedAmount) => /^10+$/.test(`${value}`);
const EQUALS = /=|(?<!\p{L})(?:ni|sawa|kwa|unapata|tunapata|is|are|was|equals|for|to|gets?|gives?)(?!\p{L})/iu;

/** A cost is worth so many times its rate. */
const LEAST_TIMES = 100;
/** "Tani 1.5", "1.5%" */
const IS_MEASURE =
  /%|(?<!\p{L})(?:tani|tonn?e?s?|(?:ma)?saa|hours?|hrs?|km|kilo\p{L}*|kg|lita|lit(?:re|er)s?|siku|days?)(?!\p{L})/iu;

/** "Sio 56,000, ni 65,000" puts an amount right. */
const DENIES = /(?<!\p{L})(?:si|sio|siyo|not|badala|instead)(?!\p{L})/iu;

/** "Faranga 1000 ni kama 1,150 ya kwetu", "tulipata 100 kwa 11,800": what so many are worth, where their sizes prove that. */
function worthOfSome(words: string, currency: Currency, open: ExpenseImportSession): Rate | null {
  const [one, other, another] = readNamedAmounts(words, currency);
  if (!one?.value || !other?.value || another || DENIES.test(words)) return null;
  const between = words.slice(one.to, other.from);
  const equals = EQUALS.exec(between);
  const [before, behind] = [words.slice(0, one.to + (equals?.index ?? 0)), words.slice(other.from)];
  const isTurned = isOurs(one, before) || (!isOurs(other, behind) && isRound(other) && !isRound(one));
  const rate = isTurned ? one.value / other.value : other.value / one.value;
  const besides = `${words.slice(0, one.from)} ${between} ${words.slice(other.to)}`;
  return equals && isAboutRate(rate, currency, AS_TODAY) && isBesideWorth(besides, open) ? { currency, rate } : null;
}

const OF_SINGLE_LINE = /(?<!\p{L})(?:mstari|mistari|lines?|kila|each|every|per)(?!\p{L})/iu;

/** "Alitoa shilingi 180,000 kupata hizo kwacha", above several lines: what all of them were worth together. */
function worthOfAll(words: string, currency: Currency, sum: number): Rate | null {
  const [said, another] = readNamedAmounts(words);
  const isOfAll = said?.value && !another && isOurs(said, words) && !OF_SINGLE_LINE.test(words);
  return isOfAll && isAboutWorth(said.value, sum, currency, AS_TODAY) ? { currency, rate: said.value / sum } : null;
}

/**
 * "Moja ni 1.5 ya kwetu", "2650 kwa moja", "rate kama 118 hivi": in whatever order, what money of elsewhere is worth, where the
 * lines have only one.
 */
export function worthSaid(typed: string, open: ExpenseImportSession): Rate | null {
  const { currency, least = 0, sum = 0, isSeveral } = moneyOfLines(open) ?? {};
  const named = currenciesIn(typed);
  const isOfOther = named.some((each) => each !== 'TZS' && !areCalledAlike(each, currency));
  if (!currency || isOfOther || hasQuestionWord(typed)) return null;
  const ofSome = worthOfSome(typed, currency, open);
  if (ofSome) return ofSome;
  const ofAll = isSeveral ? worthOfAll(typed, currency, sum) : null;
  if (ofAll) return ofAll;
  const words = amountsInDigits(typed).replace(/(?<=\d)\s*TZS\b/g, '');
  const [rate = 0, another] = figuresAlone(words).filter((figure) => figure !== 1);
  // "Kwacha yao ni shilingi 1.5"
  const saysRate = SAYS_WORTH.test(words) || (named.length > 1 && named.includes('TZS'));
  const isLikely = currency === 'USD' ? isDollarRate(rate) : rate > 0 && rate < least;
  if (another !== undefined || !isLikely) return null;
  const besides = withoutCurrencies(words).replace(FIGURE, ' ');
  // So much can be nothing else, and no cost is "1.45": beside lines that wait, nothing has to say what it is.
  const isFraction = !Number.isInteger(rate) && rate * LEAST_TIMES < least && !IS_MEASURE.test(words);
  const isProven = currency !== 'USD' && (isWorthMany(currency) || isFraction) && isAboutRate(rate, currency, AS_TODAY);
  const saysIt = saysRate || named.length > 0 || isFraction;
  if (isProven && saysIt && isBesideWorth(besides, open)) return { currency, rate };
  const others = besides.replace(new RegExp(SAYS_WORTH, 'giu'), ' ').replace(BESIDE_WORTH, ' ');
  return saysRate && !/[\p{L}\d]/u.test(others) ? { currency, rate } : null;
}
