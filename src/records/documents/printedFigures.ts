import { groupedNumber } from '@/core/money/groupedMoney';
import { groupThousands } from '@/core/money/moneyText';
import { type Currency, type CurrencyPlace, currencyPlacesIn } from '@/core/money/namedCurrency';
import { HARDLY_SEEN } from '@/platform/bothReadings';

import { type FigureRole, roleAmong, rolesOfColumns } from './figureRoles';
import { withWholeWords } from './spoiledWords';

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
}

/** Numbers that reach somebody or name something, days, times, shares and measures. */
const NO_AMOUNTS: readonly RegExp[] = [
  /\b(?:tel|telephone|phone|simu|mobile|cell|fax|whatsapp|tin|vrn|vat\s*(?:reg|no)|account|acc|a\/c|akaunti|box|swift)\b[\s.]*(?:(?:no|number|namba|reg)\b[\s.]*)*[:#]?\s*\+?\d[\d\s()/-]*(?![,.]?\d)(?:(?<=-\s?)[a-z]\b)?/gi,
  /(?:\+|\b)255[\s-]?\d{3}[\s-]?\d{3}[\s-]?\d{3}\b|(?<![\w,.])0\d{2,3}[\s-]?\d{3}[\s-]?\d{3,4}(?!\w|[,.]\d)/g,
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
  // "CI261019.0811.K10021"
  /\b[a-z]+\d{4,}(?:\.\w+)+/gi,
];
const SHARES = /\d[\d.,]*\s?%/g;
const MEASURES =
  /\d{1,2}:\d\d(?::\d\d)?|(?<![\w.,])\d[\d.,]*\s{0,2}(?:kgs?|km|cc|kwh|l|lts?|ltrs?|lit(?:re|er)s?|pcs|axles|boxes|bags|cartons|pallets|drums|mifuko|katoni|maboksi)\b|(?<![\w.,])\d{1,3}(?:\.\d+)?\s?t\b(?!\s*\d)/gi;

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
const EACH_FIGURE = new RegExp(String.raw`(?<![\w/*]|\w-|\d[.,])(?:${NUMBER})(?![\w*]|[/.,-]\w)`, 'g');
const LEAST_BARE = 100;
const MOST_BARE_DIGITS = 9;
const GROUPS_OF_PHOTO = /(?<![\d.,])\d{1,6}(?:,[\dO]{3,6})+(?:\.[\dO]{2})?(?![\w,])/gi;
/** Blanks between them may be the end of a line. */
const GROUPS_BEHIND_CURRENCY = /(?<=\b(?:tzs|tshs?|sh)\W{0,2})\d{1,3}(?:(?:\s\d{3}){2,}|\s000)(?![\w,])/gi;
/** "*165*S*42,000 RWF": the code of a wallet's menu stands before what it did. */
const CODE_OF_MENU = /\*\d+\*[a-z]\*(?=\d)/gi;
/** "187,600 00", where all amounts are so */
const CENTS_APART = /(?<=\d,\d{3}) (?=\d\d$)/gm;
const GROUPS_APART =
  /(?<![\d.,])\d{1,3}(?:, ?\d{3})*, ?0\d\d(?![\w,])|(?<=[a-z$€£]\.? ?)\d{1,3}(?:, ?\d{3})+(?![\w,])/gi;

/** Photos lose commas, and win blanks and letters: "1000,000", "1,250000", "1, 250, 000" and "35O,OOO". */
function withWholeGroups(text: string): string {
  const hasCentsApart = (text.match(CENTS_APART) ?? []).length > 2;
  return (hasCentsApart ? text.replace(CENTS_APART, '.') : text)
    .replace(CODE_OF_MENU, ' ')
    .replace(/(?<=\d,\d{3}) (?=000(?![\w,]))/g, ',')
    .replace(GROUPS_BEHIND_CURRENCY, (groups) => groupThousands(groups.replace(/\s/g, '')))
    .replace(GROUPS_APART, (groups) => groups.replaceAll(' ', ''))
    .replace(GROUPS_OF_PHOTO, (groups) => {
      const [whole = '', cents] = groups.replace(/o/gi, '0').split('.');
      const [first = '', ...others] = whole.split(',');
      const isWhole = others.every((group) => group.length % 3 === 0);
      return isWhole ? [groupThousands(first + others.join('')), cents].filter(Boolean).join('.') : groups;
    });
}

/** ",425,600", "1,50,000", "00,000" and "310,00": a digit was lost, and nobody knows the amount. */
const BROKEN =
  /(?<![\w,.])(?:,\d{3}|0\d?,\d{3}|\d{1,3}(?:,\d{3})*,\d{1,2}(?:,\d{3}|(?![\d,.]))|\d{1,3}(?:,\d{3})*,\d{4,5}(?![\d,]))/;

/** "155," and "1,550,0" at the end of a line */
const CUT_AT_END = /(?<![\w,.])\d{1,3}(?:,\d{3})*,\d{0,2}\W*$/;

/** "612,50 USD", and all papers in French: there, two digits are cents. */
const CENTS_BEHIND_COMMA = /\d,\d\d\s*(?:usd|fc|cdf)\b|\bmontant\b[^\d\n]*\d+,\d\d(?![\d,])/i;

/** Whether the edge of a photo runs through a column of amounts: they still add up, to a thousandth of what was paid. */
export function isCutAtEdge(text: string): boolean {
  if (CENTS_BEHIND_COMMA.test(text)) return false;
  return text.split('\n').filter((line) => CUT_AT_END.test(moneyPartOf(line))).length > 1;
}

export function hasBrokenFigure(text: string): boolean {
  if (CENTS_BEHIND_COMMA.test(text)) return false;
  return withWholeGroups(text)
    .split('\n')
    .some((line) => BROKEN.test(moneyPartOf(line)));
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
      for (const factor of [...counts, second]) factors.add(factor);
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

/** Wallets also say what else there is to buy: "Nunua GB 5 kwa Tsh10,000 tu leo" */
const OFFERS =
  /\b(?:nunua|jishindie|jipatie|buy|win)\b[^.]{0,60}?(?:tzs|tshs?)\W*\d[\d,]*|(?:tzs|tshs?)\W*\d[\d,]* (?:tu|only)\W+(?:piga|dial)\W*\*/gi;

/** "Weight (kg)" at the head of a table: below it, only what is called so is money. */
const WEIGHS =
  /^(?!.*\b(?:amount|kiasi|price|bei|value|thamani|total|jumla)\b)[^\d\n]*(?:\b(?:weight|uzito)\b|\(kgs?\))[^\d\n]*$/im;
/** A ticket of a weighbridge, and no bill for it */
export const ON_SCALES =
  /^(?![\s\S]*\b(?:(?:amount|kiasi|price|bei|invoice|ankara)\b|(?:vat|tva)\b[^\n]*\d,\d{3}))[\s\S]*\b(?:weighbridge(?! agents)|weighing|gvw|gvm|axle (?:group|load|weight)s?)\b/i;
const OF_MONEY: readonly (FigureRole | undefined)[] = ['fee', 'moved', 'amount', 'due', 'total'];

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

const GROUPED = /(?<![\w,.])\d{1,3}(?:,\d{3})+(?:\.\d\d)?(?![\w,])/g;

/** "448000000" is the 4,480,000.00 above it: a photo that reads an amount twice may lose its commas once. */
function asReadElsewhere(text: string): string {
  const byDigits = new Map((text.match(GROUPED) ?? []).map((amount) => [amount.replace(/\D/g, ''), amount]));
  return text.replace(/(?<![\w,.-])\d{6,}(?![\w,.-])/g, (bare) => byDigits.get(bare) ?? bare);
}

/** The money of a paper in the order of its text, which is read as one: a line may break anywhere. */
export function figuresIn(printed: string): readonly PrintedFigure[] {
  const whole = asReadElsewhere(withWholeGroups(withWholeWords(printed))).replace(OFFERS, ' ; ');
  const text = whole
    .split('\n')
    .map((line) => moneyPartOf(line).replace(SHARES, ' ; ').replace(MEASURES, ' ; '))
    .join('\n');
  const places = currencyPlacesIn(text);
  const plain = places.reduce(
    (left, { from, to }) => left.slice(0, from) + ' '.repeat(to - from) + left.slice(to),
    text,
  );
  const found = [...plain.matchAll(EACH_FIGURE)].map(({ 0: digits, index }) => {
    return { digits, from: index, to: index + digits.length };
  });
  const columns = rolesOfColumns(plain, found);
  const areWeights = WEIGHS.test(whole) || ON_SCALES.test(whole);
  const { factors, products, counted: countedInAll } = multiplicationsIn(whole.replace(SHARES, ' ; '));
  const ofNotes = worthOfNotes(whole);
  return found.flatMap(({ digits, from, to }, at): PrintedFigure | readonly PrintedFigure[] => {
    const amount = groupedNumber(digits.replaceAll(' ', ''));
    const currency = currencyBeside(text, places, from, to);
    const isMoney = currency !== undefined || /\D/.test(digits);
    const next = found[at + 1];
    const [before, behind] = [plain.slice(found[at - 1]?.to ?? 0, from), plain.slice(to, next?.from)];
    const isFactor = factors.has(amount);
    const counted = products.has(amount) ? 'product' : isFactor ? 'beside' : undefined;
    const column = columns.get(from);
    const said = column ?? roleAmong({ before, behind, isLast: !next, isMoney, isFactor });
    // "Currency USD, amount 1,500, rate 2,617.45" was paid in shillings.
    const isCountedOnly = column === 'unclear' || (said === 'amount' && isFactor);
    const isPart = amount === countedInAll || (!said && ofNotes.has(amount));
    const role = isPart ? 'beside' : ((isCountedOnly ? counted : undefined) ?? said ?? counted);
    const mayBeBare = role && amount >= LEAST_BARE && digits.length <= MOST_BARE_DIGITS;
    const isWeight = areWeights && !currency && !OF_MONEY.includes(role);
    const isOther = isWeight || (!isMoney && !mayBeBare) || /^0\d/.test(digits);
    const isNamed = /[a-z)]\s*:\s*$/i.test(before);
    const isItem = /[a-z]{3}[^\n]*$/i.test(before);
    const isHardlySeen = goesOnUnseen(plain.slice(to), amount);
    return isOther || !(amount > 0) ? [] : { amount, currency, role, isNamed, isItem, isHardlySeen };
  });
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
  if (before && between.test(text.slice(before.to, from))) return before.currency;
  const behind = places.find((place) => place.from >= to);
  const isBehind = behind && /^[ \t(]*$/.test(text.slice(to, behind.from));
  return isBehind && !/^[\s.:]*\d/.test(text.slice(behind.to)) ? behind.currency : undefined;
}
