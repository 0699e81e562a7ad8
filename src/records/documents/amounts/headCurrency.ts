import { type Currency, type CurrencyPlace, currenciesIn, currencyPlacesIn } from '@/core/money/namedCurrency';

import {
  type Cell,
  cellAmount,
  cellText,
  currencyIn,
  headingWords,
  saysSum,
} from '@/records/documents/sheets/sheetCells';

const LABELS_CURRENCY = /\b(?:in|kwa|currency|sarafu|amounts?)\W*$/i;
const EXCHANGE = /\b(?:rate|exchange|fx)\b/i;

/**
 * What the head says of all amounts: "Currency: ZMW", "Amounts in USD", "Mafuta ya Zambia (K)". "USD 2,500" may be a rate
 * or an account, and "Kwacha Mines" a customer.
 */
export function currencyOfHead(rows: readonly (readonly Cell[])[]): Currency | null {
  for (const row of rows) {
    const text = row.map(cellText).filter(Boolean).join(' ');
    // "USD   TZS" heads a column for each, and "ZMW (K)" names one currency twice.
    if (new Set(currencyColumns(text)).size > 1) continue;
    const named = currencyPlacesIn(text).find(({ from, to }) => {
      const [before, behind] = [text.slice(0, from), text.slice(to)];
      if (LABELS_CURRENCY.test(before) || (before.endsWith('(') && behind.startsWith(')'))) return true;
      const hasFigure = /^\W*(?!20\d\d\b)\d/.test(behind) || /(?<!\b20\d)\d\s*$/.test(before) || EXCHANGE.test(text);
      return !hasFigure && (!/\w/.test(behind) || /^[A-Z]{3}$/.test(text.slice(from, to)));
    });
    if (named) return named.currency;
  }
  return null;
}

/** "Item   ZMW   TZS": the currencies in which each line below ends. */
export function currencyColumns(headings: string): readonly Currency[] {
  const places = /\d/.test(headings) ? [] : currencyPlacesIn(headings);
  const isNextTo = (at: number) => !/\p{L}/u.test(headings.slice(places[at]?.to, places[at + 1]?.from));
  const first = places.findLastIndex((_, at) => !isNextTo(at)) + 1;
  return places.slice(first).map(({ currency }) => currency);
}

/** Who gets its taxes tells the money of a paper. */
const TAXES: readonly (readonly [RegExp, Currency])[] = [
  [/\b(?:URA|EFRIS|uganda revenue authority|republic of uganda)\b/i, 'UGX'],
  [/\b(?:ZRA|TPIN|NRFA|national road fund agency|zambia revenue authority|republic of zambia)\b/i, 'ZMW'],
  [/\b(?:KRA|eTIMS|kenya revenue authority|republic of kenya)\b/i, 'KES'],
  [/\b(?:RRA|rwanda revenue authority|republic of rwanda)\b/i, 'RWF'],
  [/\bOBR\b/, 'BIF'],
  [/\b(?:MRA|malawi revenue authority|republic of malawi)\b/i, 'MWK'],
];

export function currencyOfTaxes(text: string): Currency | undefined {
  const [currency, another] = TAXES.flatMap(([authority, own]) => (authority.test(text) ? own : []));
  return another ? undefined : currency;
}

const LONGEST_NUMBER = 20;
const IS_LETTERS = /^[A-Z]{1,2}$/;
const BARE_NUMBER = /^[ .:-]{0,2}(\d+)(?![\d,.]*\d)/;
const NAMES_NUMBER =
  /\b(?:no|nos|number|namba|note|receipt|risiti|re[cç]u|invoice|facture|voucher|card|ref|truck)\b[^\w\n]*$/i;
const WITH_GROUPS = /(?<![\d,.])\d{1,3}(?:,\d{3})+(?![\d,])/;

/**
 * Where a paper names its money. "DELIVERY NOTE MK 77120" has the letters of a number: those of an amount are written like the
 * other amounts. "Shs 350,000" are shillings of Uganda on a paper of its authorities.
 */
export function currencyPlacesOnPaper(text: string): readonly CurrencyPlace[] {
  const all = currencyPlacesIn(text);
  const isGrouped = WITH_GROUPS.test(text);
  const lettersAt = ({ from, to }: CurrencyPlace) => IS_LETTERS.exec(text.slice(from, to))?.[0];
  const bareBehind = ({ to }: CurrencyPlace) => BARE_NUMBER.exec(text.slice(to, to + LONGEST_NUMBER))?.[1];
  const ofMoney = new Set(all.flatMap((place) => (bareBehind(place) ? [] : (lettersAt(place) ?? []))));
  const places = all.filter((place) => {
    const [letters, digits = ''] = [lettersAt(place), bareBehind(place)];
    const isNumber = NAMES_NUMBER.test(text.slice(0, place.from)) || (isGrouped && digits.length > 3);
    return !(letters && digits && !ofMoney.has(letters) && isNumber);
  });
  const ofState = currencyOfTaxes(text);
  const isPlain = ({ from, to }: CurrencyPlace) => /^(?:shs?|shillings?|shilingi)$/i.test(text.slice(from, to));
  const isOfState = (place: CurrencyPlace) =>
    ofState && (place.isShared || ((ofState === 'KES' || ofState === 'UGX') && isPlain(place)));
  return places.map((place) => (isOfState(place) && ofState ? { ...place, currency: ofState } : place));
}

/** Its lines, which are read one by one, say "MWK" where only the paper as a whole tells whose "K" it is. */
export function withOwnCodes(lines: readonly string[]): readonly string[] {
  const all = currencyPlacesOnPaper(lines.join('\n'));
  let start = 0;
  return lines.map((line) => {
    const [first, end] = [start, start + line.length];
    start = end + 1;
    const alone = currencyPlacesIn(line);
    const unsaid = all.filter(
      ({ from, to, currency }) =>
        from >= first && to <= end && alone.some((own) => own.from === from - first && own.currency !== currency),
    );
    return unsaid.reduceRight(
      (left, { from, to, currency }) => left.slice(0, from - first) + currency + left.slice(to - first),
      line,
    );
  });
}

/** "K 30,000", where nothing tells whose kwacha it is */
export const isOwnerUnknown = (text: string) =>
  currencyOfTaxes(text) === undefined && currencyPlacesOnPaper(text).some(({ isShared }) => isShared);

/** "OTZS ORWF OUSD": photos see an empty box as a letter of what stands beside it. */
const BOX_AT_CODE = /(?<!\p{L})[A-Z\d](?=[A-Z]{3}(?!\p{L}))/gu;
const BETWEEN_OFFERED = /^[^\p{L}\d=]*(?:(?:au|or|ou)\W+)?$/iu;
/** Strokes alone part the columns of a table. */
const OFFERS_ANOTHER = /[/[(☐□\p{L}]/u;

/**
 * "Amount (TZS / ZMW / USD)", "Currency: [ ] TZS [ ] USD": what a form offers, and nobody has chosen, names no money. Blanks alone
 * stand between columns, and a rate has two currencies, too.
 */
export function withoutOffered(text: string): string {
  return text.replace(/[^\n\f]+/g, (line) => {
    const boxed = line.replace(BOX_AT_CODE, '/');
    const places = EXCHANGE.test(line) ? [] : currencyPlacesIn(boxed);
    const [first, ...others] = places;
    const last = others.at(-1);
    const between = others.map(({ from }, at) => boxed.slice(places[at]?.to, from));
    const isOffer = between.every((gap) => BETWEEN_OFFERED.test(gap)) && OFFERS_ANOTHER.test(between.join(''));
    // No amount is in three of them: a photo has put it beside the form's.
    const isOfFigure = !others[1] && /\d\s*$/.test(line.slice(0, first?.from));
    return first && last && isOffer && !isOfFigure ? line.slice(0, first.from) + line.slice(last.to) : line;
  });
}

export function currenciesOnPaper(text: string): readonly Currency[] {
  return [...new Set(currencyPlacesOnPaper(text).map(({ currency }) => currency))];
}

const FIGURES_AT_END = /(?:(?<=\s)(?:[–—-]|\d[\d,.]*)(?:\s+|$))+$/;
/** A counter, a day, a truck or an invoice: what is summed up below has none. */
const BEGINS_LINE = /^\W*[a-z]{0,3}[-/ ]?\d/i;
/** Nothing costs so few shillings. */
export const LEAST_SHILLINGS = 2000;

const DIGITS_BEHIND = /^\d{3,}(?![\d.,])/;

/**
 * Where a line of costs names currencies. "MK5512", before figures that are no multiple of it, is the number of a paper, and
 * no kwacha.
 */
export function currencyPlacesInLine(line: string): readonly CurrencyPlace[] {
  return currencyPlacesIn(line).filter(({ from, to }) => {
    const digits = /^[A-Z]+$/.test(line.slice(from, to)) ? DIGITS_BEHIND.exec(line.slice(to))?.[0] : undefined;
    const figures = figuresAtEnd(line).flatMap((figure) => cellAmount(figure) || []);
    return !digits || figures.length === 0 || figures.some((figure) => figure % Number(digits) === 0);
  });
}

const figuresAtEnd = (line: string) => FIGURES_AT_END.exec(line)?.[0].trim().split(/\s+/) ?? [];

/**
 * "Road tax 120", below "TZS USD", where no place tells the column: shillings are the larger amounts. What the others come to
 * stands in the total of their column, else they are too small for shillings.
 */
function withCurrenciesBySize(lines: readonly string[], columns: readonly Currency[]): readonly string[] | null {
  const [other, another] = columns.filter((currency) => currency !== 'TZS');
  if (!other || another) return null;
  const isCost = (line: string) => BEGINS_LINE.test(line) && figuresAtEnd(line).length === 1;
  const amountIn = (line: string) => cellAmount(figuresAtEnd(line)[0]);
  const totals = lines.map(figuresAtEnd).find((figures) => figures.length === columns.length) ?? [];
  const stated = cellAmount(totals[columns.indexOf(other)]);
  const amounts = lines
    .filter(isCost)
    .map(amountIn)
    .toSorted((one, next) => one - next);
  const sumTo = (at: number) => amounts.slice(0, at + 1).reduce((sum, amount) => sum + amount, 0);
  const most = amounts.find((_, at) => Math.abs(sumTo(at) - stated) < 1) ?? LEAST_SHILLINGS - 1;
  return lines.map((line) =>
    isCost(line) && amountIn(line) <= most ? line.replace(/(?=\S+\s*$)/, `${other} `) : line,
  );
}

const MOST_TITLE_WORDS = 4;

/** "Billed in USD" and "Billed in TZS", alone above lines of their own: each amount gets the currency of its title. */
export function withCurrenciesOfTitles(lines: readonly string[]): readonly string[] {
  const titles = lines.map((line) => {
    const [named, another] = currenciesIn(line);
    return /\d/.test(line) || another || line.trim().split(/\s+/).length > MOST_TITLE_WORDS ? undefined : named;
  });
  if (new Set(titles.filter(Boolean)).size < 2) return lines;
  let above: Currency | undefined;
  return lines.map((line, at) => {
    above = titles[at] ?? above;
    const isOpen = above && currenciesIn(line).length === 0 && /\d/.test(figuresAtEnd(line).at(-1) ?? '');
    return isOpen ? line.replace(/(?=\S+\s*$)/, `${above} `) : line;
  });
}

/**
 * "Toll 450 49,500" and "Parking - 15,000", below "Item ZMW TZS": each amount gets the currency of its own column, where
 * every line has all of them. `isOneEnough` where they are the same money: the one in shillings stays, else the last.
 */
export function withOwnCurrencies(lines: readonly string[], isOneEnough = false): readonly string[] {
  const heads = lines.findIndex((line) => currencyColumns(line).length > 1);
  const columns = currencyColumns(lines[heads] ?? '');
  const below = lines.slice(heads + 1);
  const counts = new Set(below.filter((line) => BEGINS_LINE.test(line)).map((line) => figuresAtEnd(line).length));
  const [count = 0, another] = counts;
  const rows = count < columns.length ? withCurrenciesBySize(below, columns) : below;
  if (heads < 0 || another !== undefined || count < 1 || !rows) return lines;
  const named = rows.map((line) => {
    const own = figuresAtEnd(line).slice(-columns.length);
    if (own.length < columns.length) return line;
    const money = own.flatMap((figure, at) => (/\d/.test(figure) ? `${columns[at]} ${figure}` : []));
    const one = money.find((each) => each.startsWith('TZS')) ?? money.at(-1) ?? '';
    const words = line.trim().split(/\s+/).slice(0, -columns.length);
    return [...words, ...(isOneEnough ? [one] : money)].join(' ').trim();
  });
  return [...lines.slice(0, heads + 1), ...named];
}

const OF_ALL =
  /\b(?:charges?|amounts?|prices?|rates|figures|payable|invoiced|billed|bei|gharama)\b[^\d\n]*\b(?:in|kwa)\W*$/i;

/** "All charges are in United States dollars", below a paper that also names accounts in shillings */
export function currencySaid(text: string): Currency | undefined {
  return currencyPlacesIn(text).find(({ from }) => OF_ALL.test(text.slice(0, from)))?.currency;
}

const COUNTS_MONEY = /\b(?:qty|rate|price|amount|total|idadi|bei|kiasi|jumla)\b/i;

/** "(TZS)": a photo has parted it from the "Amount" above it. Far from the margin, "ZMW" heads its column. */
const CURRENCY_ALONE = /^\W*\([a-z]{3,4}\)\W*$|^\s{12,}[a-z]{3}\s*$/i;

/** "Service Qty Rate TZS": what the figures below it are in, whatever currency a note on the paper names */
export function currencyOfFigures(text: string): Currency | undefined {
  const heads = text.split(/[\n\f]/).filter((line) => COUNTS_MONEY.test(line) || CURRENCY_ALONE.test(line));
  return heads.map(currencyColumns).find(({ length }) => length === 1)?.[0];
}

const SAYS_OWED = /^(?:(?:total|invoice|amount|balance|we) )*(?:due|payable|total|owe|to (?:pay|be paid)|a payer)$/;

/** Null where it names none, or where each of its figures may have another. */
function currencyOfSum(text: string): Currency | null {
  const [named = null, another] = currenciesIn(text);
  // "Total 5,000,000, USD 300" has a column for each, and "Total USD 5,000 300" one for all.
  const isOne = (text.match(/\d[\d,.]*/g) ?? []).length < 2 || currencyIn(text.replace(/\d.*/, '')) !== null;
  return another || !isOne ? null : named;
}

/** "TOTAL USD 620.00", "Amount due: K4,900.00": what the only sum is in, the lines above it are in, too. */
function currencyOfSums(rows: readonly (readonly Cell[])[]): Currency | null {
  const texts = rows.map((row) => row.map(cellText).filter(Boolean).join(' '));
  const ofAll = texts.find((text) => !/\d/.test(text) && currencySaid(text));
  if (ofAll) return currencySaid(ofAll) ?? null;
  const named = texts.flatMap((text) => {
    const words = headingWords(text).replace(/\d+/g, '').trim();
    const currency = saysSum(words) || SAYS_OWED.test(words) ? currencyOfSum(text) : undefined;
    const isPart = currency === null && words.startsWith('sub');
    return currency === undefined || isPart ? [] : currency;
  });
  const [currency = null, another] = new Set(named);
  return another === undefined ? currency : null;
}

/**
 * What the amounts of a table are in, where neither they nor their heading say it: what stands above them does, or the
 * name of their sheet, else what is said below them. Null where nobody says it.
 */
export function currencyOfTable(
  above: readonly (readonly Cell[])[],
  below: readonly (readonly Cell[])[],
): Currency | null {
  return currencyOfHead(above) ?? currencyOfSums(below);
}
