import { groupedNumber } from '@/core/money/groupedMoney';
import type { Currency, CurrencyPlace } from '@/core/money/namedCurrency';
import { remembered } from '@/core/text/remembered';
import { wrapped } from '@/core/text/wrapped';
import { HARDLY_SEEN } from '@/platform/bothReadings';
import { UNREADABLE } from '@/platform/writtenOver';
import { withWholeWords } from '@/records/documents/photo-text/spoiledWords';
import { type FigureRole, roleAmong, rolesOfColumns } from './figureRoles';
import { currencyColumns, currencyPlacesOnPaper } from './headCurrency';
import { RATE, withWholeGroups } from './wholeGroups';

export interface PrintedFigure {
  /** With its cents. */
  readonly amount: number;
  readonly currency?: Currency;
  readonly role?: FigureRole;
  /** A label and its colon stand before it, whatever it says: "Penalty: 30,000". */
  readonly isNamed: boolean;
  /** Words stand before it on its line. */
  readonly isItem: boolean;
  /** Whoever read the picture isn't sure of it. */
  readonly isHardlySeen: boolean;
  /** On which it stands. */
  readonly line: number;
  /** With a minus: "- 138,240". */
  readonly isTakenOff?: true;
}

/** Numbers that reach somebody or name something, days, times, shares and measures. */
const NO_AMOUNTS: readonly RegExp[] = [
  new RegExp(
    wrapped`
      \b(?:
        tel|telephone|phone|simu|mobile|cell|fax|whatsapp|tin|vrn|vat\s*(?:reg|no)|account|acc|a\/c|akaunti|box|swift|
        lipa(?= (?:namba|no|number)\b)|till(?= n)|pay ?bill|merchant
      )\b[\s.]*(?:(?:no|number|namba|reg)\b[\s.]*)*[:#]?\s*\+?\d[\d\s()/-]*(?![,.]?\d)(?:(?<=-\s?)[a-z]\b)?
    `,
    'gi',
  ),
  /(?:\+\d{2,3}|\b255)[\s-]?\d{3}[\s-]?\d{3}[\s-]?\d{3}\b|(?<![\w,.])0\d{2,3}[\s-]?\d{3}[\s-]?\d{3,4}(?!\w|[,.]\d)/g,
  /\b20\d\d-\d\d-\d\d\b|\b\d{1,2}[/.-]\d{1,2}[/.-](?:20)?\d\d\b|\b\d{1,2}[\s./-]+[a-z]{3,9}[\s./-]+20\d\d\b/gi,
  // "19.0¢1.2026": a day all the same
  /\b\d{1,2}([/.-])[^\s/.-]{1,4}\1 ?20\d\d\b/g,
  // "Paid 14/10 3,000,000"
  /(?<![\d/.,-])\d{1,2}\/\d{1,2}(?![\d/])/g,
  // "32A: 261019 USD 6,775.00", "km 418,220"
  /\b\d{6}(?=\s*[A-Z]{3}\s*\d)|\bkm\W{0,3}\d[\d,]*(?![\w,.])/gi,
  // "Notes USD 100 USD 50 USD 20": what was counted stands below each.
  /^\W*(?:notes|noti|denominations?)(?:\W+(?:(?:usd|tzs|tshs?)\W*)?\d{1,3}(?:,000)?(?![\d,])){2,}/gi,
  // "A/C USD 4410 0029 18"
  /(?<![\w,.])\d{4} \d{4}(?: \d{1,4})*(?![\w,.])/g,
  // "Namba ya malipo 993 410 228 651", "Receipt no 118 842 301": nobody pays billions, and a number has no currency
  /(?:\b(?:no|number|namba(?: ya [a-z]+)?)\b\W*\d{1,3}|(?<![\w.,])\d{3} \d{3})(?: \d{3}){2,}(?![\w,]|\.\d)/gi,
  // "Total fees 2027 (tuition, meals) 2,900,000"
  /(?<![\w.,/$-]|\b(?:usd|tzs|tshs?)\W)20[2-4]\d(?=[^\S\n]+[a-z(][^\d\n]*\d{1,3},\d{3})/gi,
  // "From 034*++4389", "0713 *** 448"
  /\d*[^\S\n]?[*+•]{2,}[^\S\n]?\d+(?![\d,.])/g,
  // "If paid after 7 days"
  /(?<=\b(?:after|within|baada ya|ndani ya) (?:siku )?)\d{1,3}(?![\d,.])/gi,
  // "Three hundred and fifty kwacha 00 ngwee": what stands behind the whole ones
  /(?<![\w,.])\d{1,2}\s?(?:ngwee|cents?|senti|tambala|thebe)\b/gi,
  // "Instalment 1 of 3"
  /\b\d{1,2} (?:of|kati ya) \d{1,2}\b/gi,
  // "Equivalent for statistics TZS 6,500,000.00"
  /\bfor (?:statistic(?:s|al purposes)|information|reference)\b[^\d\n]*\d[\d,.]*/gi,
  // "FT26289USD1120"
  /\b(?!tzs|tsh|usd)[a-z]{2,}\d{4,}[a-z]+\d+\b/gi,
  // "CI261019.0811.K10021"
  /\b[a-z]+\d{4,}(?:\.\w+)+/gi,
];
/** "18%" */
export const SHARES = /\d[\d.,]*[^\S\n\f]?%/g;
/** "TZS 640,000.00 L" is money, with a speck behind it. */
const MEASURES = new RegExp(
  wrapped`
    \d{1,2}:\d\d(?::\d\d)?|
    (?<![\w.,]|\b(?:tzs|tshs?|usd)[.: ]{0,2})\d[\d.,]*\s{0,2}(?:
      k[ge]s?|km|cc|kwh|l|lts?|ltrs?|lit(?:re|er)s?|pcs|axles|boxes|bags|cartons|pallets|drums|mifuko|katoni|maboksi
    )\b|(?<![\w.,])\d{1,3}(?:\.\d+)?\s?t\b(?!\s*\d)
  `,
  'gi',
);

/** The line without the numbers that are no money. */
export function moneyPartOf(line: string): string {
  return NO_AMOUNTS.reduce((left, numbers) => left.replace(numbers, ' ; '), line);
}

const NUMBER = [
  // "1,550,00" has lost its end: no sign stands between the groups and before the cents, too.
  String.raw`\d{1,3}(?:,\d{3})+(?:\.\d{1,2})?`,
  String.raw`\d{1,3}(?:\.\d{3})+(?:,\d{1,2})?`,
  String.raw`\d{1,3}(?:[,.]\d{3})+`,
  String.raw`\d{1,3}(?:(?: \d{3}){2,}| 000)`,
  String.raw`\d+(?:[.,]\d{1,2})?`,
].join('|');
const EACH_FIGURE = new RegExp(
  String.raw`(?<![\w/*${UNREADABLE}]|\w-|[\d${UNREADABLE}][.,])(?:${NUMBER})(?![\w*${UNREADABLE}]|[/.,-][\w${UNREADABLE}]|[@§&][a-zA-Z])`,
  'g',
);
const LEAST_BARE = 100;
const MOST_BARE_DIGITS = 9;
/** ",425,600", "A,700,000", "1,50,000", "4, 00.00", "00,000", "310,00" and "#50,000": a digit was lost, and nobody knows the amount. */
const BROKEN =
  /(?<![\w,.])(?:,\d{3}|[a-z],\d{3},\d{3}|0\d?,\d{3}|\d{1,3}(?:,\d{3})*,\d{1,2}(?:,\d{3}|(?![\d,.]))|\d{1,3}(?:,\d{3})*,\d{4,5}(?![\d,])|\d{1,3}, \d{1,2}\.\d\d(?!\d)|#\d{1,3},\d{3})/;

/** "155," and "1,550,0" at the end of a line */
const CUT_AT_END = /(?<![\w,.])\d{1,3}(?:,\d{3})*,\d{0,2}\W*$/;

/** "612,50 USD", "K 350,00" beside the word for its cents, and all papers in French: there, two digits are cents. */
const CENTS_BEHIND_COMMA =
  /^(?![\s\S]*(?:\b(?:tzs|tshs?)\b|\d,\d{3}))(?=[\s\S]*\b(?:usd|cdf|fc)\b)[\s\S]*\d{3},\d\d(?!\d)|\d,\d\d\s*(?:usd|fc|cdf)\b|\bngwee\b[\s\S]*\d,\d\d(?![\d,])|\b(?:montant|facture|re[cç]u|p[ée]age|prix|taux|gasoil|esp[eè]ces|(?:total|net) [aà] payer)\b[\s\S]*\d,\d\d(?![\d,])/i;

/** "16/10/20" above "TZS 3,104", hardly seen: the same edge runs through both. */
const DAY_AT_EDGE = new RegExp(
  String.raw`(?:^|\s)\d{1,2}/\d{1,2}/20$[\s\S]*(?:tzs|tshs?)\W*\d[\d,]*${HARDLY_SEEN}$`,
  'im',
);

/** Whether the edge of a photo runs through a column of amounts: they still add up, to a thousandth of what was paid. */
export function isCutAtEdge(text: string): boolean {
  if (CENTS_BEHIND_COMMA.test(text)) return false;
  return DAY_AT_EDGE.test(text) || text.split('\n').filter((line) => CUT_AT_END.test(moneyPartOf(line))).length > 1;
}

/** ": 500,000.00", hardly seen: its beginning may be lost with the label. */
const WITHOUT_BEGINNING = new RegExp(String.raw`^\W*:\s*\d[\d,.]*${HARDLY_SEEN}`, 'm');

/** "LEDGER BAL 120,311,200,00": however badly it was read, it says nothing of the amount. */
const WHAT_IS_LEFT = /\b(?:bal(?:ance)?(?! due)|salio)\b.*$/i;

/**
 * "TSh + 5,000/=", "K 9,...": a smudge between the money and its figure was a digit, and a comma has digits behind it. What came in has
 * its sign in front of the money, or right at the figure.
 */
const SPOILED_AT_SIDE =
  /(?:\btzs|shs?)\b\.?[^\S\n]+[+*~^"'°][^\S\n]+\d{1,3},\d{3}|(?<!\w)(?:tzs|tshs?|usd|zmw|k)[^\S\n]?\d{1,3},(?![^\S\n]?\w)/i;

export function hasBrokenFigure(text: string): boolean {
  if (CENTS_BEHIND_COMMA.test(text)) return false;
  if (WITHOUT_BEGINNING.test(text) || SPOILED_AT_SIDE.test(text)) return true;
  return withWholeGroups(text)
    .split('\n')
    .map((line) => moneyPartOf(line.replace(WHAT_IS_LEFT, '')))
    .some((line) => line.includes(UNREADABLE) || BROKEN.test(line));
}

/** "460 L x 2,800 = 1,288,000": quantity and price were not paid. */
function multiplicationsIn(text: string) {
  const numbers = (text.match(/(?<![a-z]{2})\d(?:[\d.,]*\d)?/gi) ?? []).map((digits) => [
    groupedNumber(digits),
    // "460.000 L"
    Number(digits.replaceAll(',', '')),
  ]);
  const [factors, products] = [new Set<number>(), new Set<number>()];
  let counted = 0;
  const isProduct = (count = 0, price = 0, product = 0) =>
    Math.min(count, price) > 1 && Math.abs(count * price - product) <= Math.max(1, product * 0.0001);
  for (const [at, counts] of numbers.entries()) {
    const [next = [], [last = 0] = []] = numbers.slice(at + 1, at + 3);
    const [second = 0] = next;
    const count = counts.find((each) => isProduct(each, second, last));
    if (count !== undefined) {
      counted += count;
      // "Meter start 774,102, end 774,662, 560 litres": what lies between two readings was sold.
      const [start = 0, end = 0] = numbers.slice(Math.max(0, at - 2), at).map(([reading]) => reading);
      const readings = Math.abs(end - start - count) < 1 ? [start, end] : [];
      for (const factor of [...counts, second, ...readings]) factors.add(factor);
      products.add(last);
    }
    // "1,800,000 for 6 months (300,000 each)"
    const [first = 0] = counts;
    if (next.some((count) => isProduct(count, last, first))) {
      for (const factor of [...next, last]) factors.add(factor);
      products.add(first);
    }
  }
  // "Total 1,610 litres"
  return { factors, products, counted: products.size > 1 ? counted : undefined };
}

const COUNTS_NOTES = /^\W*(?:notes|noti|denominations?)\b/im;
/** Below counted notes, a row that ends with its sum: "Value 1,500 200 0 USD 1,700" */
const ROW_OF_SUM =
  /(?:\d[\d,]*(?:\.\d\d)?[^\S\n]+){2,}(?:(?:usd|tzs|tshs?)[^\S\n]*)?\d[\d,]*(?:\.\d\d)?(?=[^\S\n]*(?:\n|$))/gi;

function worthOfNotes(text: string): ReadonlySet<number> {
  if (!COUNTS_NOTES.test(text)) return new Set();
  return new Set(
    [...text.matchAll(ROW_OF_SUM)].flatMap(([row]) => {
      const figures = (row.match(/\d[\d,.]*/g) ?? []).map(groupedNumber);
      const [parts, sum] = [figures.slice(0, -1), figures.at(-1)];
      return parts.reduce((all, part) => all + part, 0) === sum ? parts : [];
    }),
  );
}

/** What notes are worth */
const NOTES = [10_000, 5000, 2000, 1000, 500];
const LEAST_NOTES = 3;
/** Below their heading, where a photo may have lost others */
const LEAST_BELOW_HEAD = 2;

/**
 * A bank's form has each note on a line of its own, the largest first or last, whether or not any were counted: none of them was
 * paid. What they add up to would stand there of goods.
 */
function withNotesAside(figures: readonly PrintedFigure[], least: number): readonly PrintedFigure[] {
  const printed = figures.filter(({ amount }) => NOTES.includes(amount));
  const notes = [1, -1].flatMap((step) =>
    printed.filter((_, at) => {
      const isRow = (first: number) => {
        const places = printed.slice(Math.max(0, first), first + least).map(({ amount }) => NOTES.indexOf(amount));
        return places.length === least && places.every((place, next) => place === (places[0] ?? 0) + next * step);
      };
      return printed
        .slice(0, least)
        .map((_, before) => at - before)
        .some((first) => first >= 0 && isRow(first));
    }),
  );
  const sum = notes.reduce((all, { amount }) => all + amount, 0);
  const areGoods = figures.some(({ amount }) => amount === sum);
  return areGoods ? figures : figures.map((each) => (notes.includes(each) ? { ...each, role: 'beside' } : each));
}

/** Wallets also say what else there is to buy: "Nunua GB 5 kwa Tsh10,000 tu leo", or "GB 5 kwa Tsh 3,000 tu" below a balance */
const OFFERS = new RegExp(
  wrapped`
    (?<=\b(?:salio|balance)\b[\s\S]*)\b(?:kwa|for)\s+(?:tzs|tshs?)\W*\d{1,2},?\d{3}\s+(?:tu|only)\b|
    \b(?:nunua|jishindie|jipatie|(?<!\b(?:you|we) )buy|win)\b[^.]{0,60}?(?:tzs|tshs?)\W*\d[\d,]*|
    (?:tzs|tshs?)\W*\d[\d,]* (?:tu|only)\W+(?:piga|dial)\W*\*
  `,
  'gi',
);

/** "1 USD = TZS 2,600", whose currencies are blank: what one is worth */
const WORTH_OF_ONE = /(?<![\d.,])1\s*=\s*(?=\d)/g;

/** "Weight (kg)" or "AXLE KG LIMIT" at the head of a table: below it, only what is called so is money. */
const WEIGHS = new RegExp(
  wrapped`
    ^(?!.*\b(?:amount|kiasi|price|rate|freight|bei|value|thamani|total|jumla)\b)[^\d\n]*(?:
      \b(?:weight|uzito)\b|\(kgs?\)|\bkgs?$|\bkgs?\W+(?:limit|max|allowed|actual|kikomo)|
      \b(?:axles?|ekseli)\b[^\d\n]*\b(?:kgs?|limit|load|actual|kikomo)\b
    )[^\d\n]*$
  `,
  'im',
);
/** A ticket of a weighbridge, and no bill for it */
export const ON_SCALES = new RegExp(
  wrapped`
    ^(?![\s\S]*\b(?:(?:amount|kiasi|price|bei|invoice|ankara)\b|(?:vat|tva)\b[^\n]*\d,\d{3}))[\s\S]*\b
    (?:weighbridge(?! agents)|weighing|gvw|gvm|axle (?:group|load|weight)s?)\b
  `,
  'i',
);
/** "GROSS KG 56,900", on a paper that names its money: the label says what is counted. "Per kg 3,000" is a price. */
const IN_KILOGRAMS = /(?<!\b(?:per|kwa|price|bei|rate|each)\W+|\/\s*)\b(?:kgs?|tonn?es?|km)\b\W*$/i;
const OF_MONEY: readonly (FigureRole | undefined)[] = ['fee', 'moved', 'amount', 'due', 'total', 'handed'];

const MILLION = 1_000_000;

/** In shillings: few papers are about less. */
export const LEAST_USUAL = 10_000;

/** "1,850,": a fold or a thumb hides what comes next. Behind a larger amount, it is the sentence that goes on. */
function goesOnUnseen(behind: string, amount: number): boolean {
  const rest = behind.replace(/^,/, '');
  return (
    // The "/=" between them is blank by now, as each currency is.
    rest.replace(/^ +/, '').startsWith(HARDLY_SEEN) ||
    (rest !== behind && amount < LEAST_USUAL && /^[^\S\n]*(?:\n|$)/.test(rest))
  );
}

/** "Siku 3", "2 nights" */
const COUNTS_DAYS = new RegExp(
  wrapped`
    \b(?:days|nights|siku|usiku|trips|safari|jours|nuits)\W{0,3}(?:[2-9]|[1-9]\d)(?![\d,/.-])|
    (?<![\d,/.-])(?:[2-9]|[1-9]\d)\s*(?:days|nights|siku|trips|safari|jours|nuits)\b
  `,
  'i',
);

const GROUPED = /(?<![\w,.])\d{1,3}(?:,\d{3})+(?:\.\d\d)?(?![\w,])/g;

/** "PAID TZ 350,000", stamped below "Total 1,350,000" */
const END_OF_STAMPED = /(?<=^\W*PAID\W+(?:(?:TZS?|TSHS?)\W*)?)\d{1,3}(?:,\d{3})+(?![\w,.])/gm;

/**
 * "448000000" is the 4,480,000.00 above it: a photo that reads an amount twice may lose its commas once, or of a stamp its
 * beginning.
 */
function asReadElsewhere(text: string): string {
  const amounts = text.match(GROUPED) ?? [];
  const byDigits = new Map(amounts.map((amount) => [amount.replace(/\D/g, ''), amount]));
  return text
    .replace(/(?<![\w,.-])\d{6,}(?![\w,.-])/g, (bare) => byDigits.get(bare) ?? bare)
    .replace(END_OF_STAMPED, (end) => {
      const [whole, another] = new Set(amounts.filter((amount) => amount.length > end.length && amount.endsWith(end)));
      return whole && !another ? whole : end;
    });
}

const NO_LABELS: readonly (FigureRole | undefined)[] = [undefined, 'beside', 'name'];

/** "Transaction cost,\n2 Ksh108.00", "Salio 4 TSh 96,240": what a photo has seen between them parts no label from its figure. */
function isSpeck(digits: string, from: number, text: string, currencies: readonly CurrencyPlace[]): boolean {
  const isAmountNext = currencies.some((place) => place.from === from + 2);
  if (!/^\d$/.test(digits) || !isAmountNext) return false;
  const [before = ''] = text.slice(0, from).split('\n').slice(-1);
  const said = roleAmong({ before, behind: '', isLast: false, isMoney: false, isFactor: false });
  return before === '' || !NO_LABELS.includes(said);
}

/** Each reader of a paper asks for them, also of its halves. */
const PAPERS_AT_HAND = 50;

/** The money of a paper in the order of its text, which is read as one: a line may break anywhere. */
export const figuresIn = remembered((printed): readonly PrintedFigure[] => {
  const lined = printed.replaceAll('\f', '\n');
  const whole = asReadElsewhere(withWholeGroups(withWholeWords(lined))).replace(OFFERS, ' ; ');
  const text = whole
    .split('\n')
    .map((line) => moneyPartOf(line).replace(SHARES, ' ; ').replace(MEASURES, ' ; '))
    .join('\n');
  const places = currencyPlacesOnPaper(text);
  const plain = places.reduce(
    (left, { from, to }) => left.slice(0, from) + ' '.repeat(to - from) + left.slice(to),
    text,
  );
  const found = [...plain.matchAll(EACH_FIGURE)].flatMap(({ 0: digits, index }) =>
    isSpeck(digits, index, plain, places) ? [] : { digits, from: index, to: index + digits.length },
  );
  const columns = rolesOfColumns(plain, found);
  const areWeights = WEIGHS.test(whole) || ON_SCALES.test(whole);
  // "Total (GVW) 24,540", above "Weighing TZS 20,000"
  const firstMoney = found.find(({ from, to }) => currencyBeside(text, places, from, to))?.from ?? 0;
  const { factors, products, counted: countedInAll } = multiplicationsIn(whole.replace(SHARES, ' ; '));
  const ofNotes = worthOfNotes(whole);
  const ofRates = new Set([
    ...[...plain.matchAll(WORTH_OF_ONE)].flatMap(({ 0: one, index }) => [index, index + one.length]),
    ...[...text.matchAll(RATE)].map(({ index }) => index),
  ]);
  for (const [at, { digits, from, to }] of found.entries()) {
    const next = found[at + 1];
    if (digits === '1' && next && isRateOfOne(places, plain.slice(to, next.from), from, next.to))
      for (const place of [from, next.from]) ofRates.add(place);
  }
  const inColumns = currenciesOfColumns(text, found);
  const money = found.filter(({ digits, from, to }) => /\D/.test(digits) || currencyBeside(text, places, from, to));
  const isOnly = money.length === 1 && !COUNTS_DAYS.test(whole);
  const figures = found.flatMap(({ digits, from, to }, at): PrintedFigure | readonly PrintedFigure[] => {
    const amount = groupedNumber(digits.replaceAll(' ', ''));
    const currency = currencyBeside(text, places, from, to) ?? inColumns.get(from);
    const isMoney = currency !== undefined || /\D/.test(digits);
    const next = found[at + 1];
    const [before, behind] = [plain.slice(found[at - 1]?.to ?? 0, from), plain.slice(to, next?.from)];
    const isFactor = factors.has(amount);
    const counted = products.has(amount) ? 'product' : isFactor ? 'beside' : undefined;
    const column = columns.get(from);
    const said = column ?? roleAmong({ before, behind, isLast: !next, isMoney, isFactor, isOnly });
    // "Currency USD, amount 1,500, rate 2,617.45" was paid in shillings.
    const isCountedOnly = column === 'unclear' || (said === 'amount' && isFactor);
    const isPart = ofRates.has(from) || amount === countedInAll || (!said && ofNotes.has(amount));
    const role = isPart ? 'beside' : ((isCountedOnly ? counted : undefined) ?? said ?? counted);
    const isAccount = /^\d+$/.test(digits) && digits.length > MOST_BARE_DIGITS;
    // "Pampu 381,654.6": no money has tenths.
    const isMeter = /,\d{3}\.[1-9]$/.test(digits);
    const mayBeBare = role && amount >= LEAST_BARE;
    const isWeight = areWeights && !currency && (!OF_MONEY.includes(role) || from < firstMoney);
    const isMeasured = !currency && places.length > 0 && IN_KILOGRAMS.test(before);
    const isOther = isAccount || isMeter || isWeight || isMeasured || (!isMoney && !mayBeBare) || /^0\d/.test(digits);
    const isNamed = /[a-z)]\s*:\s*$/i.test(before);
    const isItem = /[a-z]{3}[^\n]*$/i.test(before);
    const isHardlySeen = goesOnUnseen(plain.slice(to), amount);
    const line = plain.slice(0, from).split(/[\n\f]/).length;
    const isTakenOff = /\s[-–—−]\s*$/.test(before);
    return isOther || !(amount > 0)
      ? []
      : { amount, currency, role, isNamed, isItem, isHardlySeen, line, ...(isTakenOff && { isTakenOff }) };
  });
  return withNotesAside(
    figures.filter((figure) => !isShortFor(figure, figures)),
    COUNTS_NOTES.test(whole) ? LEAST_BELOW_HEAD : LEAST_NOTES,
  );
}, PAPERS_AT_HAND);

/** "They have got 3.2", below "3,200,000" */
function isShortFor({ amount, currency }: PrintedFigure, others: readonly PrintedFigure[]): boolean {
  return !currency && amount < 1000 && others.some((other) => other.amount === Math.round(amount * MILLION));
}

/** Between a currency and its sign or code */
const BESIDE = 5;

/** "1 USD" above "2.850,00 CDF": also where a photo has lost the "=" between them, or put it elsewhere */
function isRateOfOne(places: readonly CurrencyPlace[], between: string, from: number, to: number): boolean {
  const beside = places.filter((place) => place.to >= from - BESIDE && place.from <= to + BESIDE);
  return /^[\s=:@à]*$/.test(between) && new Set(beside.map(({ currency }) => currency)).size > 1;
}

/** "Permit 75.00 195,000", below "Service USD TZS" */
function currenciesOfColumns(text: string, found: readonly { readonly from: number }[]): ReadonlyMap<number, Currency> {
  const lines = text.split(/[\n\f]/);
  const head = lines.findIndex((line) => currencyColumns(line).length > 1);
  const columns = currencyColumns(lines[head] ?? '');
  let start = 0;
  return new Map(
    lines.flatMap((line, at) => {
      const own = found.filter(({ from }) => from >= start && from < start + line.length);
      start += line.length + 1;
      const isRow = head >= 0 && at > head && own.length === columns.length;
      return isRow ? own.flatMap(({ from }, place) => [[from, columns[place] ?? 'TZS'] as const]) : [];
    }),
  );
}

function currencyBeside(
  text: string,
  places: readonly CurrencyPlace[],
  from: number,
  to: number,
): Currency | undefined {
  // "170,000/=" says it of the figure in front of it.
  const before = places.findLast((place) => place.to <= from && !/[/=]/.test(text.charAt(place.from)));
  // Below the head of a column, a bare number may name or count something.
  const between = /^\d+$/.test(text.slice(from, to)) ? /^[^\S\n]*[.:()-]*[^\S\n]*$/ : /^[\s.:()-]*$/;
  const behind = places.find((place) => place.from >= to);
  const isBehind = behind && /^[ \t(]*$/.test(text.slice(to, behind.from));
  // "290,00 USD (812.000 CDF)"
  const isInBrackets = isBehind && before && /\d\s*$/.test(text.slice(0, before.from)) && text.charAt(from - 1) === '(';
  if (before && !isInBrackets && between.test(text.slice(before.to, from))) return before.currency;
  return isBehind && !/^[\s.:]*\d/.test(text.slice(behind.to)) ? behind.currency : undefined;
}
