import { type Currency, findCurrencyMentions } from '@/core/money/currencyMentions';
import { businessDay } from '@/core/time/businessTime';
import { isBalanceLabel } from '../statements/balanceLabel';
import { formatSystemTruckPlate, normTruckPlate } from '../trucks/plates';
import { findHeadingCurrency, findTotalsCurrency } from './documentCurrency';
import { readDocumentDate } from './documentDate';
import { detectColumns } from './expenseColumns';
import {
  type ExpenseFileRow,
  PLANNED_COST_WORDS,
  RECEIVED_PAYMENT_WORDS,
  RETURNED_MONEY_WORDS,
  roundCostFigures,
  withCredits,
} from './expenseFileRow';
import type { AmountRow } from './expenseSums';
import { findReversedCosts } from './findReversedCosts';
import { markSeparateCosts } from './markSeparateCosts';
import { removeNonMoneyNumbers } from './printedFigures';
import { findProvenCostsInText } from './provenCosts';
import { resolveCostRows } from './resolveCostRows';
import { hasBalanceAtLineEnds } from './runningBalance';
import { cellAmount, findOnlyCurrency, isTotalLabel } from './sheetCells';
import { createDateReader, DATE_IN_TEXT_PATTERN, DATE_WITHOUT_YEAR_PATTERN } from './sheetDates';
import { isDateLine, normalizeNoteLine, splitCostsInLine } from './writtenLines';

/** An amount with the signs that make it a credit: "(250,000)", "-250,000" or "250,000 CR". */
const AMOUNT =
  /\(?(?:-\s?)?(?:TZS|TSHS?|USD)?[.\s]*(?:\d{1,3}(?:[.,]\d{3})+(?:[.,]\d{1,2})?|\d+(?:\.\d+)?)(?!\d)(?:k\b)?(?:\/[=-])?\)?(?:\s?CR\b)?/gi;
const CREDIT = /^\s*[(-]|\bCR$/i;
const QUANTITY = /(\d{1,3}(?:,\d{3})+|\d+(?:\.\d+)?)\s*(?:l|litr|litre|liters|qty|x)\b/i;
const UNITS = /\b(?:l|lts?|ltrs?|lita|lit(?:re|er)s?|usd|tzs|tshs?)\b/gi;
/** The unit may come first, as in "Lita 100" (100 litres). */
const LITRES = /\b(?:lita|lit(?:re|er)s?|lts?|ltrs?)\s+(\d{1,3}(?:,\d{3})+|\d+)(?![\d,.])/i;
const ONLY_LITRES = /^(?:l|lita|litr|litre|liters)$/i;
/** "500TZS" and "Oil 20 ltr" look like plates, but aren't. */
const NO_PLATE = String.raw`(?!(?:TZS|TSH|USD|LTRS?|LTS?|LITR|LAKI|DAYS?|PCS|KG|KM)\b)`;
const PLATE = new RegExp(
  String.raw`\b(?:T?\d{2,3}${NO_PLATE}[A-Z]{2,4}|[A-Z]{1,3} ?\d{2,3} ?${NO_PLATE}[A-Z]{2,4})\b`,
  'gi',
);
/** Beside a Tanzanian plate, "GT881 Tyre" is a bill number and an item. */
const OWN_PLATE = /\bT ?\d{3} ?[A-Z]{3}\b/gi;
/** A document number, such as "INV-3345" or "Invoice No. 7741". */
const REFERENCE =
  /(?<![\w-])(?!tzs|tsh|usd)[a-z]+[-/]?\d[\w/-]*|\b(?:inv|invoice|dn|cn|lpo|ref|rcpt|receipt|file|faili)\b\.? ?(?:no\b\.? ?)?#?\d+(?:\/\d+)*(?![\d.,])|(?<![\w.,/-])\d{2,}\/\d{3,}(?![\d/])|(?<=\b(?:no|number|namba)\b[.:]? ?:? ?)\d+(?![\d.,])/gi;
/** A line number, as in "2. 17/10/2026". */
const COUNTER = /^\d{1,3}[.)]\s+/;
/** A date after a document number, as in "E-2101 05.10 T 879 DTL". */
const DAY_BEHIND_NUMBER = /^(\S*\d\S*\s+)((?:0?[1-9]|[12]\d|3[01])[/.-](?:0[1-9]|1[0-2]))(?=\s+[^\d\s])/;

function withDaysInFront(lines: readonly string[]): readonly string[] {
  const found = lines.filter((line) => DAY_BEHIND_NUMBER.test(line)).length;
  const others = lines.filter((line) => /\d{3}/.test(line) && !DAY_BEHIND_NUMBER.test(line)).length;
  return found > 1 && found > others ? lines.map((line) => line.replace(DAY_BEHIND_NUMBER, '$2 $1')) : lines;
}

/** Punctuation that remains when numbers are removed, or that separates columns. */
const MARK = /(?<!\S)[^\p{L}\d\s]+(?!\S)/gu;
/** Advances aren't costs, as in "Alipewa 150,000, amebaki na 60,000" (he got 150,000 and has 60,000 left). */
const IS_GIVEN =
  /^(?:(?:ali|nili|wali|tuli)pewa|(?:ame|nime|wame|ime|zime)baki|(?:ame|nime)rudisha|salio|chenji|advance (?:given|received|paid)|(?:cash )?given|remaining|paid\W+balance|(?:amount )?paid\W*$|balance\W*$|hi[zy]o .*(?:nirudishiwe|nilipwe))(?!\w)/i;
const TYRE_SIZE = /\b(?:\d{3}\/\d{2} ?)?(?:\d{1,2}(?:\.\d{2})?)? ?R ?\d{2}(?:\.5)?\b/g;
const SAYS_PAID_BY = /^\W*(?:paid (?:by|from|with|via)|imelipwa (?:na|kutoka))\b/i;
const PAGE = /\bpage\s*:?\s*\d/i;
const BALANCE =
  /^balance\b|\b(?:opening|closing) balance\b|\bbalance [bc]\/?[df]\b|\b(?:brought|carried) (?:forward|fwd|down)\b/i;

interface Line {
  readonly text: string;
  readonly rowIndex: number;
  readonly day: string | null;
  /** The date is invalid, as in "18/16/2026". */
  readonly isUnread: boolean;
  readonly plate: string | undefined;
  /** The text without date, plate and document numbers, because their digits aren't amounts. */
  readonly rest: string;
  readonly document: string | undefined;
  readonly amounts: readonly number[];
}

/** Notes may have dashes between their columns, as in "T249DGQ-parking-15,000". */
const DASHED = /\b(T ?\d{3} ?[A-Z]{3}) ?[-–] ?([a-z][a-z ]*?) ?[-–] ?(?=\d)/gi;

function textLinesOf(text: string): readonly string[] {
  return (
    text
      .split(/\r?\n/)
      // A dash alone in a column means "nothing". It doesn't make the next amount negative.
      .map((line) => line.replace(/(?<=\s{2})[-–—](?=\s{2})/g, ' '))
      .flatMap((line) => splitCostsInLine(normalizeNoteLine(line.replace(/\s+/g, ' ').trim())))
      .map((line) => line.replace(DASHED, '$1 $2 ').trim())
      .filter(Boolean)
  );
}

/** Removes foreign currencies. Otherwise, "K4,900.00" would look like a document number. */
function withoutCurrencies(line: string): string {
  return findCurrencyMentions(line)
    .filter(({ currency }) => currency !== 'TZS')
    .reduceRight((left, { from, to }) => `${left.slice(0, from)} ${left.slice(to)}`, line);
}

function linesIn(text: string): readonly Line[] {
  const lines = withDaysInFront(textLinesOf(text));
  const withoutCounter = (line: string) => line.replace(COUNTER, '');
  const days = lines.map(
    (line) =>
      line.match(DATE_IN_TEXT_PATTERN)?.[0] ??
      DATE_WITHOUT_YEAR_PATTERN.exec(withoutCounter(line))?.[0] ??
      (isDateLine(line) ? line : ''),
  );
  const readDay = createDateReader(days);
  return lines.flatMap((line, rowIndex): Line | readonly Line[] => {
    if (PAGE.test(line)) return [];
    const day = readDay(days[rowIndex]);
    const isUnread = day === null && line.match(DATE_IN_TEXT_PATTERN) !== null;
    if (isDateLine(line)) {
      return { text: line, rowIndex, day, isUnread, plate: undefined, rest: '', document: undefined, amounts: [] };
    }
    const undated = removeNonMoneyNumbers(
      withoutCurrencies(
        withoutCounter(line)
          .replace(TYRE_SIZE, 'Tyre')
          .replace(DATE_IN_TEXT_PATTERN, ' ')
          .replace(DATE_WITHOUT_YEAR_PATTERN, ' '),
      ),
    );
    const plates = undated.match(OWN_PLATE) ? OWN_PLATE : PLATE;
    const bare = undated.replace(plates, ' ');
    const rest = bare.replace(REFERENCE, ' ');
    const document = (bare.match(REFERENCE) ?? []).find((reference) => /\d{3}/.test(reference));
    const amounts = (rest.match(AMOUNT) ?? []).map((each) => {
      const amount = Math.abs(cellAmount(each));
      return CREDIT.test(each) ? -amount : amount;
    });
    return { text: line, rowIndex, day, isUnread, plate: undated.match(plates)?.[0], rest, document, amounts };
  });
}

function wordsIn(rest: string): string {
  return rest
    .replace(AMOUNT, ' ')
    .replace(MARK, ' ')
    .replace(/\s+/g, ' ')
    .replace(/^\s*x | x\s*$|(?<=\b(\w+)) \1\b/gi, '')
    .trim();
}

/** Removes the VAT and the net amount before a total, because neither is the price. */
function withoutVat(amounts: readonly number[]): readonly number[] {
  const [total = 0, vat = 0, price = 0, count = 0] = amounts.toReversed();
  const isNet = (net: number) => net > 0 && vat > 0 && vat < net && Math.abs(net + vat - total) < 1;
  if (isNet(price * count)) return [count, total / count, total];
  return isNet(price) ? [total] : amounts;
}

/** Finds two figures before the total whose product it is, such as litres and their price. */
function factorsOf(total: number, before: readonly number[]): readonly [count: number, price: number] | null {
  for (const [at, price] of [...before.entries()].reverse()) {
    const count = before.slice(0, at).findLast((each) => Math.abs(each * price - total) <= total * 0.01);
    if (count !== undefined && price > 0) return [count, price];
  }
  return null;
}

/** A document number without a label, in a column of its own. */
function bareNumberIn(rest: string, figures: readonly number[]): string | undefined {
  return (rest.match(/(?<![\w.,])\d{3,}(?![\w.,])/g) ?? []).find((digits) => !figures.includes(Number(digits)));
}

interface Heading {
  readonly currency: Currency | null;
  readonly isOfLitres: boolean;
}

/** The last amount is the total, and the one before it the price. */
function costOf(
  { text, rowIndex, plate, rest, document, amounts }: Line,
  expenseDate: string,
  { currency: ofAll, isOfLitres }: Heading,
): readonly ExpenseFileRow[] {
  const last = amounts.at(-1);
  const description = wordsIn(rest);
  if (last === undefined || last < 0 || isTotalLabel(description.replace(UNITS, ' ').trim())) return [];
  const currency = findOnlyCurrency(text) ?? ofAll;
  const litres = cellAmount(LITRES.exec(rest)?.[1]);
  const ofLitres = litres > 1 && litres < last ? ([litres, last / litres] as const) : null;
  const factors = factorsOf(last, amounts.slice(0, -1)) ?? ofLitres;
  const [counted, price] = factors ?? [1, amounts.at(-2) ?? last];
  // "Engine oil 5L" beside "1 x 85,000" is one can, not five.
  const qty = (factors ? counted : cellAmount(QUANTITY.exec(rest)?.[1] ?? counted)) || 1;
  // For a single item, another figure is a document number, not a price.
  const isPriced = price > 0 && (qty > 1 || Math.abs(price - last) <= last * 0.01);
  const unitPrice = isPriced ? price : last;
  const total = last > 0 ? last : unitPrice * qty;
  if (total <= 0) return [];
  const isFuel = ONLY_LITRES.test(description) || (isOfLitres && qty > 1 && !description);
  const documentNumber = document ?? bareNumberIn(rest, [qty, unitPrice, total]);
  return [
    {
      rowIndex,
      expenseDate,
      description: description || (isFuel ? 'Diesel' : `Statement line ${rowIndex + 1}`),
      expenseTypeName: isFuel ? 'Diesel' : description.split(' ').slice(0, 4).join(' ') || 'Expense',
      ...roundCostFigures({ qty, unitPrice, total }, currency ?? 'TZS'),
      routeHint: '',
      truckHint: formatSystemTruckPlate(plate),
      supplierName: '',
      ...(currency && currency !== 'TZS' && { currency }),
      ...(documentNumber && { documentNumber }),
    },
  ];
}

/** Ignores the trip number in a title above dated lines, such as "Matumizi ya safari 1267" (costs of trip 1267). */
function withoutNumbersOfTitle(lines: readonly Line[]): readonly Line[] {
  const dated = lines.flatMap(({ day, amounts }, at) => (day && amounts.length > 0 ? at : []));
  const isTitle = ({ plate, rest }: Line, at: number) =>
    dated.length > 1 && at < (dated[0] ?? 0) && plate && !/\d[,.]\d{3}/.test(rest);
  return lines.map((line, at) => (isTitle(line, at) ? { ...line, amounts: [] } : line));
}

export function parseExpenseRowsFromPlainText(text: string): readonly ExpenseFileRow[] {
  const lines = withoutNumbersOfTitle(linesIn(text));
  const hasBalance = hasBalanceAtLineEnds(lines.map(({ amounts }) => amounts));
  const texts = textLinesOf(text);
  const costs = new Set(lines.flatMap(({ plate, rowIndex }) => (plate ? rowIndex : [])));
  const balance = hasBalance ? findProvenCostsInText(texts, (at) => costs.has(at)) : null;
  // Skips the addresses, phone numbers and accounts above the first cost.
  const heading = lines.findIndex(
    ({ text }) =>
      !/\d/.test(text) && Object.values(detectColumns(text.split(' '))).filter((at) => at !== undefined).length > 2,
  );
  const dated = lines.findIndex(
    ({ text, day, plate, amounts }) => isDateLine(text) || (amounts.length > 0 && (day !== null || plate)),
  );
  const first = lines[heading < 0 ? dated : heading + 1]?.rowIndex ?? 0;
  const head = texts.slice(0, first);
  const isOfLitres = head.some((line) => /\b(?:lita|lit(?:re|er)s?|lts?|ltrs?)\b/i.test(line));
  let currency = findHeadingCurrency(head.map((line) => [line])) ?? findTotalsCurrency(texts.map((line) => [line]));
  // A line without a date gets the date above it.
  let expenseDate = businessDay();
  const dayOfHead = readDocumentDate(
    head.map((line) => [line]),
    [],
  );
  expenseDate = dayOfHead ?? expenseDate;
  let isDated = dayOfHead !== null;
  // If no cost names its truck, a title above them does.
  const haveTrucks = lines.some(({ plate, amounts }) => plate && amounts.length > 0);
  const plates = new Set(lines.flatMap(({ plate }) => normTruckPlate(plate) || []));
  // The only truck of a document may also be named below the costs.
  let truckOfTitle = plates.size === 1 ? lines.find(({ plate }) => plate)?.plate : undefined;
  const lastTotal = lines.findLastIndex(({ rest, amounts }) => amounts.length > 0 && isTotalLabel(wordsIn(rest)));
  /** The numbers below the total are those of accounts and phones. */
  const isFoot = ({ rowIndex, day, plate, rest }: Line) =>
    lastTotal >= 0 && rowIndex > (lines[lastTotal]?.rowIndex ?? 0) && !day && !plate && !/\d[,.]\d{3}/.test(rest);
  const read = lines.flatMap((printed) => {
    // A line such as "Disbursements in USD" gives the currency of the lines below it.
    if (printed.rowIndex >= first && printed.amounts.length === 0)
      currency = findHeadingCurrency([[printed.text]]) ?? currency;
    if (isFoot(printed)) return [];
    truckOfTitle = printed.plate ?? truckOfTitle;
    const line = { ...printed, ownPlate: printed.plate, plate: haveTrucks ? printed.plate : truckOfTitle };
    expenseDate = line.day ?? expenseDate;
    isDated ||= line.day !== null;
    const words = wordsIn(line.rest);
    const isGiven = !line.ownPlate && (RECEIVED_PAYMENT_WORDS.test(words) || (!line.day && IS_GIVEN.test(words)));
    const isBalance = BALANCE.test(line.text) || (isBalanceLabel(words) && !isTotalLabel(words));
    if (line.rowIndex < first || isBalance || isGiven) return [];
    const isBare = line.amounts.length < 2 || !(line.day && line.plate);
    if (isBare && balance?.movedNothing(line.rowIndex)) return [];
    const moved = balance?.amountAt(line.rowIndex) ?? null;
    const isLast = balance?.settles(line.rowIndex) === true;
    const proven = moved !== null && isLast && RETURNED_MONEY_WORDS.test(line.text) ? -Math.abs(moved) : moved;
    const at =
      proven === null ? -1 : line.amounts.findLastIndex((amount) => Math.abs(amount) === Math.abs(proven ?? 0));
    const end = at >= 0 ? at + 1 : -1;
    const amounts = withoutVat(hasBalance && line.amounts.length > 1 ? line.amounts.slice(0, end) : line.amounts);
    const total = proven ?? amounts.at(-1);
    const isUndated = !isDated;
    return total === undefined
      ? []
      : { ...line, amounts, total, expenseDate, currency, isUndated, isLast, isProven: proven !== null };
  });
  const rows = read.map(({ total, day, amounts, isProven, rest, ownPlate = '' }): AmountRow => {
    const cells = [`${wordsIn(rest)} ${ownPlate}`];
    return { total, qty: 0, dateSource: day ? 'own' : 'none', hasPriceOrNumber: isProven || amounts.length > 1, cells };
  });
  const settled = resolveCostRows(rows);
  const reversed = findReversedCosts(
    read.map(({ total, expenseDate: day, plate, rest, text }) => {
      return { total, day, plate: normTruckPlate(plate), qty: cellAmount(QUANTITY.exec(rest)?.[1]), words: text };
    }),
  );
  const isPlanned = PLANNED_COST_WORDS.test(texts.slice(0, (read[0]?.rowIndex ?? first) + 1).join(' '));
  const costsRead = read.flatMap((line, at): readonly ExpenseFileRow[] => {
    const row = settled[at];
    if (!row || line.total < 0) return [];
    const { is, total, isShared, totalBelow } = row;
    const marks = {
      ...(line.isUndated && { isUndated: true as const }),
      ...(line.isUnread && { doubt: 'no day' as const }),
      ...(line.isLast && { doubt: 'left over' as const }),
      ...(isPlanned && { doubt: 'planned' as const }),
      ...(is === 'open' && { doubt: 'sum' as const }),
      ...(reversed.has(at) && { isReversed: true as const }),
      ...(totalBelow && { totalBelow }),
    };
    return costOf(line, line.expenseDate, { currency: line.currency, isOfLitres }).map((cost) => ({
      ...cost,
      ...(isShared && roundCostFigures({ qty: cost.qty, unitPrice: 0, total }, cost.currency)),
      ...marks,
    }));
  });
  const credits = read.flatMap(({ total, expenseDate: day, rest }) => {
    const isTakenBack = [...reversed].some((at) => Math.abs((read[at]?.total ?? 0) + total) < 1);
    return total < 0 && !isTakenBack ? { text: `${day} ${wordsIn(rest)}`.trim(), total: -total } : [];
  });
  const said = new Map(lines.map(({ rowIndex, rest, document = '' }) => [rowIndex, [rest.toLowerCase(), document]]));
  // If the document has no header of its own, all text above the first cost counts.
  const above = first > 0 ? head : texts.slice(0, costsRead[0]?.rowIndex);
  const letterhead = [...above, ...texts.slice(above.length).filter((line) => SAYS_PAID_BY.test(line))].join(' ');
  return withCredits(
    markSeparateCosts(letterhead ? costsRead.map((cost) => ({ ...cost, letterhead })) : costsRead, said),
    credits,
  );
}
