import { type Currency, type CurrencyMention, findCurrencyMentions } from '@/core/money/currencyMentions';
import { parseGroupedNumber } from '@/core/money/groupedMoney';
import { groupThousands } from '@/core/money/moneyText';
import { UNCERTAIN_AMOUNT_MARK } from '@/platform/mergeOcrReadings';
import { correctMisreadLabels } from './correctMisreadLabels';
import { type FigureRole, findColumnFigureRoles, findFigureRole } from './figureRoles';

export interface PrintedFigure {
  /** Includes cents. */
  readonly amount: number;
  readonly currency?: Currency;
  readonly role?: FigureRole;
  /** A label with a colon stands before the amount, as in "Penalty: 30,000". */
  readonly hasLabel: boolean;
  /** Words stand before the amount on the same line. */
  readonly hasWordsBefore: boolean;
  /** OCR isn't sure of this amount. */
  readonly isUncertain: boolean;
}

/** Numbers that aren't amounts: phone numbers, accounts and dates. */
const NO_AMOUNTS: readonly RegExp[] = [
  /\b(?:tel|telephone|phone|simu|mobile|cell|fax|whatsapp|tin|vrn|vat\s*(?:reg|no)|account|acc|a\/c|akaunti|box|swift)\b[\s.]*(?:(?:no|number|namba|reg)\b[\s.]*)*[:#]?\s*\+?\d[\d\s()/-]*(?![,.]?\d)(?:(?<=-\s?)[a-z]\b)?/gi,
  /(?:\+|\b)255[\s-]?\d{3}[\s-]?\d{3}[\s-]?\d{3}\b|(?<![\w,.])0\d{2,3}[\s-]?\d{3}[\s-]?\d{3,4}(?!\w|[,.]\d)/g,
  /\b20\d\d-\d\d-\d\d\b|\b\d{1,2}[/.-]\d{1,2}[/.-](?:20)?\d\d\b|\b\d{1,2}[\s./-]+[a-z]{3,9}[\s./-]+20\d\d\b/gi,
  // A date with a misread character, as in "19.0¢1.2026".
  /\b\d{1,2}([/.-])[^\s/.-]{1,4}\1 ?20\d\d\b/g,
  // A date without a year, as in "Paid 14/10 3,000,000".
  /(?<![\d/.,-])\d{1,2}\/\d{1,2}(?![\d/])/g,
  // A date code before a currency, as in "32A: 261019 USD 6,775.00", or a mileage, as in "km 418,220".
  /\b\d{6}(?=\s*[A-Z]{3}\s*\d)|\bkm\W{0,3}\d[\d,]*(?![\w,.])/gi,
  // Values of banknotes, as in "Notes USD 100 USD 50 USD 20". How many were counted is on the lines below.
  /^\W*(?:notes|noti|denominations?)(?:\W+(?:(?:usd|tzs|tshs?)\W*)?\d{1,3}(?:,000)?(?![\d,])){2,}/gi,
  // An account number in groups, as in "A/C USD 4410 0029 18".
  /(?<![\w,.])\d{4} \d{4}(?: \d{1,4})*(?![\w,.])/g,
  // A reference such as "CI261019.0811.K10021".
  /\b[a-z]+\d{4,}(?:\.\w+)+/gi,
];
const SHARES = /\d[\d.,]*\s?%/g;
const MEASURES =
  /\d{1,2}:\d\d(?::\d\d)?|(?<![\w.,])\d[\d.,]*\s{0,2}(?:kgs?|km|cc|kwh|l|lts?|ltrs?|lit(?:re|er)s?|pcs|axles|boxes|bags|cartons|pallets|drums|mifuko|katoni|maboksi)\b|(?<![\w.,])\d{1,3}(?:\.\d+)?\s?t\b(?!\s*\d)/gi;

export function removeNonMoneyNumbers(line: string): string {
  return NO_AMOUNTS.reduce((left, numbers) => left.replace(numbers, ' ; '), line);
}

const NUMBER = [
  // The separators must match: "1,550,00" isn't an amount with cents, but one whose end is missing.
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
/** The spaces between the groups may include a line break. */
const GROUPS_BEHIND_CURRENCY = /(?<=\b(?:tzs|tshs?|sh)\W{0,2})\d{1,3}(?:(?:\s\d{3}){2,}|\s000)(?![\w,])/gi;
/** The code of a mobile wallet's menu may stand before the amount, as in "*165*S*42,000 RWF". */
const CODE_OF_MENU = /\*\d+\*[a-z]\*(?=\d)/gi;
/** Cents after a space, as in "187,600 00". They count only if several amounts are printed like this. */
const CENTS_APART = /(?<=\d,\d{3}) (?=\d\d$)/gm;
const GROUPS_APART =
  /(?<![\d.,])\d{1,3}(?:, ?\d{3})*, ?0\d\d(?![\w,])|(?<=[a-z$€£]\.? ?)\d{1,3}(?:, ?\d{3})+(?![\w,])/gi;

/** Repairs amounts that OCR has changed, such as "1000,000", "1,250000", "1, 250, 000" and "35O,OOO". */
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

/** Amounts with a missing digit, such as ",425,600", "1,50,000" or "310,00". */
const BROKEN =
  /(?<![\w,.])(?:,\d{3}|0\d?,\d{3}|\d{1,3}(?:,\d{3})*,\d{1,2}(?:,\d{3}|(?![\d,.]))|\d{1,3}(?:,\d{3})*,\d{4,5}(?![\d,]))/;

/** An amount that is cut off at the end of a line, such as "155," or "1,550,0". */
const CUT_AT_END = /(?<![\w,.])\d{1,3}(?:,\d{3})*,\d{0,2}\W*$/;

/** Two digits after a comma are cents in documents in French, and in amounts such as "612,50 USD". */
const CENTS_BEHIND_COMMA = /\d,\d\d\s*(?:usd|fc|cdf)\b|\bmontant\b[^\d\n]*\d+,\d\d(?![\d,])/i;

/** The digits before the photo's edge still add up, but the amounts are far too small. */
export function hasCutOffAmounts(text: string): boolean {
  if (CENTS_BEHIND_COMMA.test(text)) return false;
  return text.split('\n').filter((line) => CUT_AT_END.test(removeNonMoneyNumbers(line))).length > 1;
}

export function hasBrokenFigure(text: string): boolean {
  if (CENTS_BEHIND_COMMA.test(text)) return false;
  return withWholeGroups(text)
    .split('\n')
    .some((line) => BROKEN.test(removeNonMoneyNumbers(line)));
}

/** Finds multiplications, as in "460 L x 2,800 = 1,288,000". Only their result may have been paid. */
function multiplicationsIn(text: string) {
  const numbers = (text.match(/(?<![a-z]{2})\d(?:[\d.,]*\d)?/gi) ?? []).map((digits) => [
    parseGroupedNumber(digits),
    // The same digits with a decimal point, as in "460.000 L".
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
    // The result may also come first, as in "1,800,000 for 6 months (300,000 each)".
    const [first = 0] = counts;
    if (next.some((count) => isProduct(count, last, first))) {
      for (const factor of [...next, last]) factors.add(factor);
      products.add(first);
    }
  }
  // Several quantities may have a total too, as in "Total 1,610 litres".
  return { factors, products, counted: products.size > 1 ? counted : undefined };
}

const COUNTS_NOTES = /^\W*(?:notes|noti|denominations?)\b/im;
/** A row below counted banknotes that ends with its sum, as in "Value 1,500 200 0 USD 1,700". */
const ROW_OF_SUM =
  /(?:\d[\d,]*(?:\.\d\d)?[^\S\n]+){2,}(?:(?:usd|tzs|tshs?)[^\S\n]*)?\d[\d,]*(?:\.\d\d)?(?=[^\S\n]*(?:\n|$))/gi;

function worthOfNotes(text: string): ReadonlySet<number> {
  if (!COUNTS_NOTES.test(text)) return new Set();
  return new Set(
    [...text.matchAll(ROW_OF_SUM)].flatMap(([row]) => {
      const figures = (row.match(/\d[\d,.]*/g) ?? []).map(parseGroupedNumber);
      const [parts, sum] = [figures.slice(0, -1), figures.at(-1)];
      return parts.reduce((all, part) => all + part, 0) === sum ? parts : [];
    }),
  );
}

/**
 * Advertising in messages of mobile wallets, such as "Nunua GB 5 kwa Tsh10,000 tu leo" (buy 5 GB for only TSh 10,000
 * today).
 */
const OFFERS =
  /\b(?:nunua|jishindie|jipatie|buy|win)\b[^.]{0,60}?(?:tzs|tshs?)\W*\d[\d,]*|(?:tzs|tshs?)\W*\d[\d,]* (?:tu|only)\W+(?:piga|dial)\W*\*/gi;

/** A table heading such as "Weight (kg)". Below it, a number is money only if its label or currency says so. */
const WEIGHS =
  /^(?!.*\b(?:amount|kiasi|price|bei|value|thamani|total|jumla)\b)[^\d\n]*(?:\b(?:weight|uzito)\b|\(kgs?\))[^\d\n]*$/im;
export const WEIGHBRIDGE_DOCUMENT =
  /^(?![\s\S]*\b(?:(?:amount|kiasi|price|bei|invoice|ankara)\b|(?:vat|tva)\b[^\n]*\d,\d{3}))[\s\S]*\b(?:weighbridge(?! agents)|weighing|gvw|gvm|axle (?:group|load|weight)s?)\b/i;
const OF_MONEY: readonly (FigureRole | undefined)[] = ['fee', 'moved', 'amount', 'due', 'total'];

/** In shillings. Few documents are about smaller amounts. */
export const USUAL_MINIMUM_AMOUNT = 10_000;

/**
 * True if the end of an amount is hidden by a fold or a thumb, as in "1,850,". After a larger amount, the comma belongs
 * to the sentence.
 */
function goesOnUnseen(behind: string, amount: number): boolean {
  const rest = behind.replace(/^,/, '');
  return (
    // Skips the spaces that have replaced a currency or "/=".
    rest.replace(/^ +/, '').startsWith(UNCERTAIN_AMOUNT_MARK) ||
    (rest !== behind && amount < USUAL_MINIMUM_AMOUNT && /^[^\S\n]*(?:\n|$)/.test(rest))
  );
}

const GROUPED = /(?<![\w,.])\d{1,3}(?:,\d{3})+(?:\.\d\d)?(?![\w,])/g;

/** OCR may lose the commas of an amount that it reads twice: "448000000" is the "4,480,000.00" above it. */
function asReadElsewhere(text: string): string {
  const byDigits = new Map((text.match(GROUPED) ?? []).map((amount) => [amount.replace(/\D/g, ''), amount]));
  return text.replace(/(?<![\w,.-])\d{6,}(?![\w,.-])/g, (bare) => byDigits.get(bare) ?? bare);
}

/** In the order of the text. An amount and its label may be on different lines. */
export function readPrintedFigures(printed: string): readonly PrintedFigure[] {
  const whole = asReadElsewhere(withWholeGroups(correctMisreadLabels(printed))).replace(OFFERS, ' ; ');
  const text = whole
    .split('\n')
    .map((line) => removeNonMoneyNumbers(line).replace(SHARES, ' ; ').replace(MEASURES, ' ; '))
    .join('\n');
  const places = findCurrencyMentions(text);
  const plain = places.reduce(
    (left, { from, to }) => left.slice(0, from) + ' '.repeat(to - from) + left.slice(to),
    text,
  );
  const found = [...plain.matchAll(EACH_FIGURE)].map(({ 0: digits, index }) => {
    return { digits, from: index, to: index + digits.length };
  });
  const columns = findColumnFigureRoles(plain, found);
  const areWeights = WEIGHS.test(whole) || WEIGHBRIDGE_DOCUMENT.test(whole);
  const { factors, products, counted: countedInAll } = multiplicationsIn(whole.replace(SHARES, ' ; '));
  const ofNotes = worthOfNotes(whole);
  return found.flatMap(({ digits, from, to }, at): PrintedFigure | readonly PrintedFigure[] => {
    const amount = parseGroupedNumber(digits.replaceAll(' ', ''));
    const currency = currencyBeside(text, places, from, to);
    const isMoney = currency !== undefined || /\D/.test(digits);
    const next = found[at + 1];
    const [before, behind] = [plain.slice(found[at - 1]?.to ?? 0, from), plain.slice(to, next?.from)];
    const isFactor = factors.has(amount);
    const counted = products.has(amount) ? 'product' : isFactor ? 'beside' : undefined;
    const column = columns.get(from);
    const said = column ?? findFigureRole({ before, after: behind, isLast: !next, isMoney, isFactor });
    // "Currency USD, amount 1,500, rate 2,617.45" was paid in shillings, so 1,500 isn't the paid amount.
    const isCountedOnly = column === 'unclear' || (said === 'amount' && isFactor);
    const isPart = amount === countedInAll || (!said && ofNotes.has(amount));
    const role = isPart ? 'beside' : ((isCountedOnly ? counted : undefined) ?? said ?? counted);
    const mayBeBare = role && amount >= LEAST_BARE && digits.length <= MOST_BARE_DIGITS;
    const isWeight = areWeights && !currency && !OF_MONEY.includes(role);
    const isOther = isWeight || (!isMoney && !mayBeBare) || /^0\d/.test(digits);
    const isNamed = /[a-z)]\s*:\s*$/i.test(before);
    const isItem = /[a-z]{3}[^\n]*$/i.test(before);
    const isHardlySeen = goesOnUnseen(plain.slice(to), amount);
    return isOther || !(amount > 0)
      ? []
      : { amount, currency, role, hasLabel: isNamed, hasWordsBefore: isItem, isUncertain: isHardlySeen };
  });
}

function currencyBeside(
  text: string,
  places: readonly CurrencyMention[],
  from: number,
  to: number,
): Currency | undefined {
  // In "170,000/=", the currency sign belongs to the amount before it, not to the next one.
  const before = places.findLast((place) => place.to <= from && !/[/=]/.test(text.charAt(place.from)));
  // A whole number below a currency in a column heading may be a reference or a quantity.
  const between = /^\d+$/.test(text.slice(from, to)) ? /^[^\S\n]*[.:()-]*[^\S\n]*$/ : /^[\s.:()-]*$/;
  if (before && between.test(text.slice(before.to, from))) return before.currency;
  const behind = places.find((place) => place.from >= to);
  const isBehind = behind && /^[ \t(]*$/.test(text.slice(to, behind.from));
  return isBehind && !/^[\s.:]*\d/.test(text.slice(behind.to)) ? behind.currency : undefined;
}
