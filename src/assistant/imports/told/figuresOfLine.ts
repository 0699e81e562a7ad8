import { inShillingsSaid, worthInOtherMoney } from '@/assistant/imports/amounts/saidShillings';
import { isNear, isPriceOfLitre } from '@/assistant/imports/line-orders/readRowEdit';
import { roundedToCents } from '@/core/money/amounts';
import { currenciesIn } from '@/core/money/namedCurrency';
import { wrapped } from '@/core/text/wrapped';
import type { Fact, Place } from '../../uploads/told/fact';
import { type ExpenseImportRow, writtenCurrency, writtenFigures } from '../importTypes';
import { isAmountOf, isOfLine, kindOfLine } from './partsOfLine';

type Figure = Extract<Fact, { is: 'figure' }>;

const ORDERS = { litres: 'lita', price: 'bei', total: 'jumla' } as const;

const digitsOf = (value: number) => [...`${value}`].toSorted().join('');
/** "254,000", of a line that has 245,000: the same digits were read in another order. */
const isLike = (one: number, other: number) => one !== other && digitsOf(one) === digitsOf(other);

/** "Walitoa punguzo la 12,000", "less 12,000", "wamezidisha mia": by so much an amount became less, or was too high. */
const LESS_BEFORE =
  /(?<!\p{L})(?<!(?:baada ya|after|after the)\s+)(?:\p{L}*(?:pungu|zidi)\p{L}+|disc\p{L}*|less|minus|off|reduced by)(?:\s+(?:la|ya|of|ni|is|kwa|by|tzs|tsh|sh))*\s*$/iu;
const LESS_BEHIND = /^\s*(?:(?:tzs|tsh|sh)\s+)?(?:off|less|discount|punguzo)(?!\p{L})/iu;

export const isLess = ({ from, to }: Place, words: string) =>
  LESS_BEFORE.test(words.slice(0, from)) || LESS_BEHIND.test(words.slice(to));

/** "Ikashuka hadi 140,000, hiyo ndo bei yenyewe": words for what something has cost. */
const OF_AMOUNT =
  /(?<!\p{L})(?:bei|price|jumla|total|kiasi|amount|gharama|cost|thamani|\p{L}*pungu\p{L}*|disc\p{L}*|\p{L}*uzi(?:a|wa)|charged)(?!\p{L})/iu;

/** "Amekaa siku 3, kwa hiyo ni 240,000" */
const SO_IT_IS = /(?<!\p{L})(?:kwa ?hiyo|hivyo|so|thus|therefore)(?!\p{L})[^\d,;.]{0,20}$/iu;

/** "Mpe 70,000", "DVD iwe 150 basi", "hiyo ifanye 150 tu", "make the repair of T 810 DVD 150 then" */
const BECOMES = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:(?:i|zi|li|ya|u)(?:we|fanye|wekwe|andikwe)|wek[ae]|be|becomes?)\s+|
      (?:make|fanya|(?:m|wa)p(?:e|eni|atie)|give)\s+(?:T \d{3} [A-Z]{3}\s+|\p{L}+\s+){0,4}
    )(?:(?:tzs|tsh|sh|usd|dola)\s+)?$
  `,
  'iu',
);

/** "We agreed 450,000", "risiti ni 320,000", "wamesema 160", "they charged 160" */
const PROVEN_BEFORE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:tu|wa|a|ni)(?:li|me|na)(?:tu|ni)?(?:kubali\p{L}*|patana|sema|taka|chaji|toza|lipisha)|agreed(?: on)?|
      (?:they|he|she|who|fundi|garage|gereji)(?:['’]ve| have| has)?\s+(?:said|say|says|charged?|charges|wanted|wants?|accepted|took)|
      receipts? (?:for|of|says?)|risiti (?:[zy]a|ni|inasema)
    )\s+(?:(?:ni|it(?:['’]s| is| was)|tzs|tsh|sh|usd|dola)\s+)*$
  `,
  'iu',
);
/** "Was 50,000 only", "50,000 tu": so much it cost, unless that is what was paid of it. */
const ONLY_BEHIND = /^\s*(?:tu|only)(?!\p{L})/iu;
const ONLY_BEFORE = /(?<!\p{L})(?:was|were|is|are|only)\s+only\s+(?:(?:tzs|tsh|sh)\s+)?$/iu;
/** "Parking ya Tunduma ni 20,000, risiti ninayo" */
const IS_SO_MUCH = /(?<!\p{L})(?:ni|ilikuwa|is|was)\s+(?:(?:tzs|tsh|sh)\s+)?$/iu;
const isAllOfIt = ({ from, to }: Place, words: string) =>
  [PROVEN_BEFORE, ONLY_BEFORE, IS_SO_MUCH].some((before) => before.test(words.slice(0, from))) ||
  ONLY_BEHIND.test(words.slice(to));

/** "Lita 140 si 150, lakini hela ni ile ile" */
const MONEY_STAYS = new RegExp(
  wrapped`
    (?<!\p{L})(?:hela|pesa|fedha|jumla|kiasi|malipo|money|total|amount|sum)\s+
    (?:(?:ni|ndi[yo]*o|is|was|stays?|remains?|yake|yote)\s+)*
    (?:i?le\s?ile|hiyo\s?hiyo|(?:ha|i)\p{L}*(?:badili|baki)\p{L}*|(?:the )?same|unchanged)|
    (?<!\p{L})same (?:money|total|amount|sum)
  `,
  'iu',
);

const THOUSAND = 1000;
/** In shillings, nothing that is counted costs less. */
const LEAST_PRICE = 100;

/** "Lita za T 671 DXT ni 3,050 kila moja": as many litres as no line has, and about what one costs. */
export function withPriceOfLitre(fact: Fact, rows: readonly ExpenseImportRow[]): Fact {
  const isPrice =
    fact.is === 'figure' &&
    fact.measure === 'litres' &&
    rows.some((row) => isPriceOfLitre(fact.value, writtenFigures(row))) &&
    !rows.some(({ file }) => isNear(fact.value, file.qty));
  return isPrice ? { ...fact, measure: 'price' } : fact;
}

export const MOST_COUNTED = 100;
/** "Ilipata pancha mbili", of a line that counts nothing, but not "hiyo 85 sio 58" */
export const isCount = (fact: Fact, { file }: ExpenseImportRow) =>
  fact.is === 'figure' &&
  Number.isInteger(fact.value) &&
  fact.value < MOST_COUNTED &&
  fact.measure === undefined &&
  !fact.isDenied &&
  file.qty === 1 &&
  !isNear(fact.value * THOUSAND, file.total);

/** "Lita 400 kwa 3,100 ni 1,240,000": what so many cost at their price proves itself, if nothing else is said. */
function provenTotal(figures: readonly Figure[], qty: number): number | undefined {
  const said = figures.flatMap(({ value, isDenied }) => (isDenied || value === qty ? [] : value));
  const [least = 0, most = 0] = said.toSorted((one, other) => one - other);
  return said.length === 2 && qty > 1 && least * qty === most ? most : undefined;
}

const COUNTS_DAYS = /(?<!\p{L})(?:siku|usiku|days?|nights?|nuits?|jours?)(?!\p{L})/iu;

/** "It was 3 days not 5, so 90,000": how many there were, and what they come to */
function countWithTotal(figures: readonly Figure[], qty: number): string | undefined {
  const said = figures.flatMap(({ value, isDenied }) => (isDenied || value === qty ? [] : value));
  const [count = 0, total = 0, another] = said.toSorted((one, other) => one - other);
  const isClear = another === undefined && count > 0 && count < MOST_COUNTED && total >= count * LEAST_PRICE;
  return isClear ? `lita ${count} bei ${roundedToCents(total / count)} jumla ${total}` : undefined;
}

/** No shilling is worth more than that part of any money in which papers here are. */
const LEAST_TIMES = 20;

/** "Kwa shilingi ni 273,600", "in shillings it was 273,600", of a line in dollars */
function saysShillings({ value }: Figure, words: string, row: ExpenseImportRow): boolean {
  const [named, another] = currenciesIn(words);
  const isOfOther = writtenCurrency(row) !== undefined;
  return isOfOther && named === 'TZS' && !another && value > writtenFigures(row).total * LEAST_TIMES;
}

/**
 * What figures change in a line: "660 → 600 litres" says the old one and the new one, "punguza lita 60, ibaki 600" also what
 * lies between. Null where one of them is nothing that anybody can tell.
 */
export function figuresTold(
  facts: readonly Fact[],
  words: string,
  row: ExpenseImportRow,
): { readonly order?: string } | null {
  const { qty, unitPrice, total } = writtenFigures(row);
  // "65,000, sio 56,000" is still in the money of the paper.
  const isDenied = facts.some((fact) => fact.is === 'figure' && fact.isDenied);
  const worth = isDenied ? row.file : inShillingsSaid(row.file, words, true);
  if (worth !== row.file) return { order: `jumla ${worth.total} TZS` };
  const inOther = isDenied ? null : worthInOtherMoney(row.file, words);
  if (inOther) return { order: `jumla ${inOther}` };
  const measures = { litres: qty, price: unitPrice, total };
  const days = facts.flatMap((fact) => (fact.is === 'day' ? [fact.day, row.file.expenseDate] : []));
  // "Tarehe 22 sio 28", "22 mwezi wa kumi na mbili"
  const isOfDay = (value: number) => days.some((day) => day.split('-').map(Number).includes(value));
  // "Hiyo 85 sio 58" speaks of thousands, and so does "pia 420", of a line without its amount: nothing costs TZS 420.
  const isOfShillings = writtenCurrency(row) === undefined;
  const inFull = (value: number) =>
    value < THOUSAND && (isNear(value * THOUSAND, total) || (total === 0 && isOfShillings)) ? value * THOUSAND : value;
  // "3 days not 5", of a line that has counted them
  const countsTime = qty > 1 && (kindOfLine(row) === 'parking' || COUNTS_DAYS.test(row.file.description));
  const all = facts
    .filter((fact): fact is Figure => fact.is === 'figure' && (countsTime || fact.measure !== 'time'))
    .filter(({ value }) => !isOfDay(value))
    .map((figure): Figure => (figure.measure === 'time' ? { ...figure, measure: 'litres' } : figure));
  // "Kajaza 350 tu, andika 350" says it twice.
  const isAgain = (figure: Figure) =>
    all.some(
      (other) =>
        other !== figure &&
        other.value === figure.value &&
        other.isDenied === figure.isDenied &&
        (figure.measure === undefined ? other.measure !== undefined || other.from < figure.from : false),
    );
  // "150, moja tu", of a single thing
  const isOne = ({ value, measure }: Figure) => value === 1 && qty === 1 && !measure && all.length > 1;
  const figures = all.filter((figure) => !isAgain(figure) && !isOne(figure));
  const isRecounted = countsTime || figures.some(({ value, isDenied: isOld }) => isOld && value === qty && qty > 1);
  const recounted = isRecounted ? countWithTotal(figures, qty) : undefined;
  if (recounted) return { order: recounted };
  const proven = provenTotal(figures, qty);
  if (proven && proven !== total) return { order: `jumla ${proven}` };
  const fieldOf = ({ value }: Figure) =>
    value === qty && qty > 1
      ? 'litres'
      : value === unitPrice && (qty > 1 || total === 0)
        ? 'price'
        : isAmountOf(value, row)
          ? 'total'
          : undefined;
  const old = figures.flatMap((figure) => fieldOf(figure) ?? []);
  const others = figures.filter((figure) => fieldOf(figure) === undefined && !isOfLine(figure, row, -1));
  const unknown = others.length > 1 ? others.filter((figure) => !isLess(figure, words)) : others;
  // "1,123,280, petty cash Dar" also clears up an amount that could hardly be read.
  const isCleared = row.file.doubt === 'amount' && figures.some(({ value }) => value === total) && !isDenied;
  if (others.length === 0) return isCleared ? { order: `jumla ${total}` } : {};
  // "671 kajaza 180", of a line that has its price and lacks how many: no total is less than the price of one.
  const lacksCount = row.file.doubt === 'amount' && total === 0 && unitPrice > 1;
  const [bare] = unknown;
  const isCountTold = bare && unknown.length === 1 && !bare.isDenied && (bare.measure ?? 'litres') === 'litres';
  if (lacksCount && isCountTold && bare.value < unitPrice) {
    return { order: `${ORDERS.litres} ${bare.value}` };
  }
  // "T 619 DKW bei 3,060", of a line that has its litres and lacks what they cost
  const lacksPrice = row.file.doubt === 'amount' && total === 0 && qty > 1 && isOfShillings;
  const isPriceTold = bare?.measure === 'price' || (!bare?.measure && (bare?.value ?? 0) < qty * LEAST_PRICE);
  if (lacksPrice && bare && unknown.length === 1 && !bare.isDenied && bare.value >= LEAST_PRICE && isPriceTold) {
    return { order: `${ORDERS.price} ${bare.value}` };
  }
  const isMisread = unknown.some(({ value }) => isLike(value, total));
  const isOfPayment = facts.some(({ is }) => is === 'paid' || is === 'owed' || is === 'party');
  const tellsAmount =
    OF_AMOUNT.test(words) ||
    (!isOfPayment && unknown.every((figure) => isAllOfIt(figure, words))) ||
    unknown.every(({ from }) => [SO_IT_IS, BECOMES].some((before) => before.test(words.slice(0, from))));
  const isWorth =
    bare !== undefined && !isOfPayment && saysShillings(bare, words, row) && isNear(bare.value, row.file.total);
  const isAmountAsked = row.file.doubt === 'amount' || row.file.doubt === 'beyond usual';
  const isAmount =
    isAmountAsked || isWorth || (tellsAmount && unknown.every(({ value }) => isNear(inFull(value), total)));
  const measure =
    unknown.find((figure) => figure.measure)?.measure ??
    (old.length === 1 ? old[0] : isMisread || isAmount ? 'total' : undefined);
  if (!measure || measure === 'rate' || measure === 'time') return null;
  // "Bei ni 1,240,000", of 400 litres
  const field = measure === 'price' && isAmount && !isNear(unitPrice, total) ? 'total' : measure;
  const isBetween = ({ value }: Figure, at: number) =>
    unknown.some((other, place) => place > at && Math.abs(measures[field] - other.value) === value);
  const [only, another] = unknown.length > 1 ? unknown.filter((figure, at) => !isBetween(figure, at)) : unknown;
  // A bare figure beside an amount that stays says something else.
  const isChanged =
    isMisread || isAmount || unknown.some((figure) => figure.measure) || figures.some(({ isDenied }) => isDenied);
  // "Dereva aliuza lita 50", of 400
  const isLikely = old.length > 0 || field === 'total' || isNear(only?.value ?? 0, measures[field]);
  const isNew = only !== undefined && !another && !only.isDenied && !isLess(only, words) && isChanged && isLikely;
  if (!isNew) return null;
  // As many litres cost as much as before, and each of them more.
  if (field === 'litres' && MONEY_STAYS.test(words))
    return { order: `lita ${only.value} bei ${roundedToCents(total / only.value)} jumla ${total}` };
  const { currency } = row.file;
  // "Ni faranga 65,000" puts the amount of a line right that still waits for its shillings.
  const isOfPaper = currency && field === 'total' && (isDenied || currenciesIn(words).includes(currency));
  const money = isOfPaper ? ` ${currency}` : saysShillings(only, words, row) ? ' TZS' : '';
  return { order: `${ORDERS[field]} ${field === 'total' ? inFull(only.value) : only.value}${money}` };
}

/** "Ile laki mbili ilitoka petty cash", of 385,000: it puts no figure of the line right, so it is what was paid of it. */
export const isPaidOfIt = (facts: readonly Fact[], words: string, row: ExpenseImportRow) =>
  !OF_AMOUNT.test(words) && figuresTold(facts, words, row) === null;
