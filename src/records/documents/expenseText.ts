import { type Currency, currencyPlacesIn } from '@/core/money/namedCurrency';
import { businessDay } from '@/core/time/businessTime';
import { costKindIn } from '../expenses/costKind';
import { isBalanceLabel } from '../statements/balanceLabel';
import { formatSystemTruckPlate, normTruckPlate } from '../trucks/plates';
import { withJobsJoined } from './entries/jobs';
import { PAPERS } from './entries/pieces';
import { heldApart, placesOfCosts } from './entries/standsApart';
import { mayBeRate } from './exchangedMoney';
import { detectColumns } from './expenseColumns';
import {
  type ExpenseFileRow,
  IS_PAYMENT,
  IS_PLANNED,
  SAYS_PAID_BY,
  SAYS_RETURNED,
  wholeFigures,
  withCredits,
} from './expenseFileRow';
import { sectionIn } from './expenseRow';
import type { AmountRow } from './expenseSums';
import { currencyOfHead, currencyOfTable, currencyPlacesInLine, withOwnCurrencies } from './headCurrency';
import { type TextLine, trucksOfTitles, withJobs } from './jobsInText';
import { dayOfPaper } from './paperDay';
import { moneyPartOf } from './printedFigures';
import { provenCostsInText } from './provenCosts';
import { readCreditNotes } from './reversals';
import { endInBalance } from './runningBalance';
import { cellAmount, saysSum } from './sheetCells';
import { DAY_AMONG_WORDS, DAY_IN_LINE, dayReader, MONTH_OF_YEAR, SHORT_DAY } from './sheetDays';
import { settleRows } from './sheetFoot';
import { withTwins } from './twinCosts';
import { costsInLine, inOrderOfPapers, isDayAlone, withTrucksGoingOn } from './writtenLines';

/** With the signs that make it a credit: "(250,000)", "-250,000", "250,000 CR". */
const AMOUNT =
  /\(?(?:-\s?)?(?:TZS|TSHS?|USD)?[.\s]*(?:\d{1,3}(?:[.,]\d{3})+(?:[.,]\d{1,2})?|\d+(?:\.\d+)?)(?!\d|\s?%)(?:k\b|\s?(?:elfu|laki)\b)?(?:\/[=-])?\)?(?:\s?CR\b)?/gi;
const CREDIT = /^\s*[(-]|\bCR$/i;
const QUANTITY = /(\d{1,3}(?:,\d{3})+|\d+(?:\.\d+)?)\s*(?:l|litr|litre|liters|qty|x)\b/i;
/** Of nothing else than fuel: "Oil 20 ltr" is a can. */
const LITRES_BEHIND = /(\d{1,3}(?:,\d{3})+|\d+)\s*(?:lts?|ltrs?)\b/i;
const UNITS = /\b(?:l|lts?|ltrs?|lita|lit(?:re|er)s?|usd|tzs|tshs?)\b/gi;
/** "Lita 100", also before a comma */
const LITRES = /\b(?:lita|lit(?:re|er)s?|lts?|ltrs?)\s+(\d{1,3}(?:,\d{3})+|\d+)(?!\d|[,.]\d)/i;
const ONLY_LITRES = /^(?:l|lita|litr|litre|liters)$/i;
/** "500TZS", "Oil 20 ltr" and "Clutch plate 430mm" are no plates. */
const NO_PLATE = String.raw`(?!(?:TZS|TSH|USD|LTRS?|LTS?|LITR|LAKI|DAYS?|PCS|KG|KM)\b)`;
const PLATE = new RegExp(
  String.raw`\b(?:T\d{2,3}${NO_PLATE}[A-Z]{2}|T?\d{2,3}${NO_PLATE}[A-Z]{3,4}|[A-Z]{1,3} ?\d{2,3} ?${NO_PLATE}[A-Z]{2,4})\b`,
  'gi',
);
/** Beside it, "GT881 Tyre" is the number of a bill, and what was bought. */
const OWN_PLATE = /\bT ?\d{3} ?[A-Z]{3}\b/gi;
/** "INV-3345", "Invoice No. 7741", "Serial 4226-81190" */
const REFERENCE = new RegExp(
  String.raw`(?<![\w-])(?!tzs|tsh|usd)[a-z]+[-/]?\d[\w/-]*|\b(?:${PAPERS}|cn|rcpt|receipt|risiti|file|faili)\b\.? ?(?:no\b\.? ?)?#?\d+(?:/\d+)*(?![\d.,])|(?<![\w.,/-])(?:\d{2,}/\d{3,}|\d{4,}-\d{4,})(?![\d/]|,\d)|(?<=\b(?:no|number|namba)\b[.:]? ?:? ?)\d+(?![\d.,])`,
  'gi',
);
/** "2. 17/10/2026": the lines are numbered. */
const COUNTER = /^\d{1,3}[.)]\s+/;
/** "1 18/10 T 816 DQV": the lines are counted, without a point behind the figure. */
function withoutCounts(lines: readonly string[]): readonly string[] {
  const counted = lines.flatMap((line, at) => (/^\d{1,3} \S/.test(line) ? at : []));
  const areCounts =
    counted.length > 1 && counted.every((at, place) => Number.parseInt(lines[at] ?? '', 10) === place + 1);
  return areCounts ? lines.map((line, at) => (counted.includes(at) ? line.replace(/^\d+ /, '') : line)) : lines;
}

/** Where most lines have a day without its year, wherever it stands, it goes in front of them in full. */
function withDaysInFront(printed: readonly string[]): readonly string[] {
  const lines = withoutCounts(printed);
  const days = lines.map((line) => (line.match(DAY_IN_LINE) ? '' : (DAY_AMONG_WORDS.exec(line)?.[0] ?? '')));
  const others = lines.filter((line, at) => !days[at] && line.match(OWN_PLATE));
  const found = days.filter(Boolean);
  if (found.length < 2 || found.length <= others.length) return lines;
  const readDay = dayReader(found);
  return lines.map((line, at) => {
    const day = days[at] ? readDay(days[at]) : null;
    return day ? `${day} ${line.replace(days[at] ?? '', ' ').trim()}` : line;
  });
}

/** "18 na 19/10/2026" */
const FIRST_DAY = /(?<![\d,.])\d{1,2}\s*(?:na|and|&|-|–|to|hadi)\s*(?=\d{1,2}[/.-]\d{1,2}[/.-]\d{2})/gi;

/** What is left of a number or between columns. */
const MARK = /(?<!\S)[^\p{L}\d\s]+(?!\S)/gu;
/** "Alipewa 150,000, amebaki na 60,000": what somebody was given for the way costs nothing yet. */
const IS_GIVEN =
  /^(?:(?:ali|nili|wali|tuli)pewa|(?:ame|nime|wame|ime|zime)baki|(?:ame|nime)rudisha|salio|chenji|advance (?:given|received|paid)|(?:cash )?given|remaining|paid\W+balance|(?:amount )?paid\W*$|balance\W*$|hi[zy]o .*(?:nirudishiwe|nilipwe))(?!\w)/i;
const TYRE_SIZE = /\b(?:\d{3}\/\d{2} ?)?(?:\d{1,2}(?:\.\d{2})?)? ?R ?\d{2}(?:\.5)?\b/g;
const PAGE = /\bpage\s*:?\s*\d/i;
const BALANCE =
  /^balance\b|\b(?:opening|closing) balance\b|\bbalance [bc]\/?[df]\b|\b(?:brought|carried) (?:forward|fwd|down)\b/i;

/** "T249DGQ-parking-15,000": dashes between the columns of a note. */
const DASHED = /\b(T ?\d{3} ?[A-Z]{3}) ?[-–] ?([a-z][a-z ]*?) ?[-–] ?(?=\d)/gi;

function textLinesOf(text: string): readonly string[] {
  return (
    withOwnCurrencies(withTrucksGoingOn(withJobsJoined(text.split(/\r?\n|\f/))), true)
      // A dash in a column of its own stands for nothing, and makes no credit of the amount behind it.
      .map((line) => line.replace(/(?<=\s{2})[-–—](?=\s{2})/g, ' '))
      .flatMap((line) => costsInLine(inOrderOfPapers(line.replace(/\s+/g, ' ').trim())))
      .map((line) => line.replace(DASHED, '$1 $2 ').trim())
      .filter(Boolean)
  );
}

/** "K4,900.00" would be taken for a reference. */
function withoutCurrencies(line: string): string {
  return currencyPlacesInLine(line)
    .filter(({ currency }) => currency !== 'TZS')
    .reduceRight((left, { from, to }) => `${left.slice(0, from)} ${left.slice(to)}`, line);
}

/** The lines of a text as its costs count them. */
export function printedLines(text: string): readonly string[] {
  return withDaysInFront(textLinesOf(text));
}

function linesIn(text: string): readonly TextLine[] {
  const lines = printedLines(text);
  const withoutCounter = (line: string) => line.replace(COUNTER, '');
  const days = lines.map(
    (line) =>
      line.match(DAY_IN_LINE)?.[0] ?? SHORT_DAY.exec(withoutCounter(line))?.[0] ?? (isDayAlone(line) ? line : ''),
  );
  const readDay = dayReader(days);
  return lines.flatMap((line, rowIndex): TextLine | readonly TextLine[] => {
    if (PAGE.test(line)) return [];
    const day = readDay(days[rowIndex]);
    if (isDayAlone(line)) {
      return { text: line, rowIndex, day, plate: undefined, rest: '', document: undefined, others: [], amounts: [] };
    }
    // A tyre's size is no money.
    const undated = moneyPartOf(
      withoutCurrencies(
        withoutCounter(line)
          .replace(TYRE_SIZE, 'Tyre')
          .replace(FIRST_DAY, ' ')
          .replace(DAY_IN_LINE, ' ')
          .replace(MONTH_OF_YEAR, (month) => month.replace(/\d/g, ''))
          .replace(SHORT_DAY, ' '),
      ),
    );
    const plates = undated.match(OWN_PLATE) ? OWN_PLATE : PLATE;
    const bare = undated.replace(plates, ' ');
    const rest = bare.replace(REFERENCE, ' ');
    const [document, ...others] = (bare.match(REFERENCE) ?? []).filter((reference) => /\d{3}/.test(reference));
    const amounts = (rest.match(AMOUNT) ?? []).map((each) => {
      const amount = Math.abs(cellAmount(each));
      return CREDIT.test(each) ? -amount : amount;
    });
    return { text: line, rowIndex, day, plate: undated.match(plates)?.[0], rest, document, others, amounts };
  });
}

function wordsIn(rest: string): string {
  return rest
    .replace(AMOUNT, ' ')
    .replace(MARK, ' ')
    .replace(/\s+/g, ' ')
    .replace(/^\s*x | x\s*$|(?<=\b(\w+)) \1\b/gi, '')
    .replace(/[\s,;:]+$/, '')
    .trim();
}

/** Before a total with its VAT stand the VAT, and what it is without: neither is its price. */
function withoutVat(amounts: readonly number[]): readonly number[] {
  const [total = 0, vat = 0, price = 0, count = 0] = amounts.toReversed();
  const isNet = (net: number) => net > 0 && vat > 0 && vat < net && Math.abs(net + vat - total) < 1;
  if (isNet(price * count)) return [count, total / count, total];
  return isNet(price) ? [total] : amounts;
}

/** Two figures before a total that make it, such as litres and their price. */
function factorsOf(total: number, before: readonly number[]): readonly [count: number, price: number] | null {
  for (const [at, price] of [...before.entries()].reverse()) {
    const count = before.slice(0, at).findLast((each) => Math.abs(each * price - total) <= total * 0.01);
    if (count !== undefined && price > 0) return [count, price];
  }
  return null;
}

/** The number of a file that stands in a column of its own. */
function bareNumberIn(rest: string, figures: readonly number[]): string | undefined {
  return (rest.match(/(?<![\w.,])\d{3,}(?![\w.,])/g) ?? []).find((digits) => !figures.includes(Number(digits)));
}

const WORDS_OF_TYPE = 4;

/** The first words of a description; of a list, only whole things: "Wheel" alone is none of the "wheel studs". */
function typeWordsIn(description: string): string {
  const words = description.split(' ');
  const first = words.slice(0, WORDS_OF_TYPE).join(' ');
  const isCut = words.length > WORDS_OF_TYPE && first.includes(', ');
  return isCut ? first.slice(0, first.lastIndexOf(', ')) : first;
}

/** What stands above a line, and holds for it. */
interface Heading {
  readonly currency: Currency | null;
  /** "Currency  Amount  In TZS" */
  readonly ofLastColumn: Currency | undefined;
  readonly isOfLitres: boolean;
}

/**
 * "Parking USD 10 26,000" tells twice what it cost, at last in shillings; so does "Toll ZMW 450 44,100", where the last
 * heading says "In TZS".
 */
function currencyOfLine(text: string, total: number, ofLastColumn: Currency | undefined): Currency | null {
  const places = currencyPlacesInLine(text);
  const [named, another] = places;
  if (ofLastColumn && named && !another && /^\W*\d[\d,.]*(?:\s+\d[\d,.]*){1,2}$/.test(text.slice(named.to)))
    return ofLastColumn;
  const isWorth = (dollars = '') => mayBeRate(total / cellAmount(dollars));
  const isChanged = places.some(
    ({ currency, from, to }) =>
      currency === 'USD' &&
      [/(\d[\d,.]*)\W{0,2}$/.exec(text.slice(0, from)), /^\W{0,2}(\d[\d,.]*)/.exec(text.slice(to))].some((beside) =>
        isWorth(beside?.[1]),
      ),
  );
  const isOne = places.every(({ currency }) => currency === named?.currency);
  return isChanged ? 'TZS' : named && isOne ? named.currency : null;
}

type Counted = Pick<TextLine, 'text' | 'rest' | 'amounts' | 'day'> & {
  readonly ownPlate: string | undefined;
  readonly total: number;
  readonly currency: Currency | null;
};

/**
 * What each line adds to a sum in shillings: beside costs in shillings it counts no dollars. "Total TZS 1,175,000 + USD 120"
 * states both.
 */
function countedInSum(lines: readonly Counted[]): readonly number[] {
  const areMixed = lines.some(({ currency, day, ownPlate }) => (day || ownPlate) && (currency ?? 'TZS') === 'TZS');
  return lines.map(({ text, rest, amounts, total, currency }) => {
    if (areMixed && saysSum(wordsIn(rest)) && currencyPlacesIn(text).length > 1) return Math.max(...amounts);
    return areMixed && currency && currency !== 'TZS' ? 0 : total;
  });
}

/** "(70,000/=)", alone below the costs of a truck, is what they come to. */
function isSumInBrackets(lines: readonly Pick<Counted, 'day' | 'ownPlate' | 'rest' | 'total'>[], at: number): boolean {
  const { day, ownPlate, rest = '', total = 0 } = lines[at] ?? {};
  if (total >= 0 || day || ownPlate || wordsIn(rest) !== '') return false;
  let left = -total;
  for (let above = at - 1; above >= 0 && left > 0; above -= 1) left -= Math.max(0, lines[above]?.total ?? 0);
  return left === 0;
}

/** A line of text is a cost when it has an amount: the last one is its total, the one before it the price. */
function costOf(
  { text, rowIndex, plate, rest, document, others, amounts }: TextLine,
  expenseDate: string,
  { currency: ofAll, ofLastColumn, isOfLitres }: Heading,
): readonly ExpenseFileRow[] {
  const last = amounts.at(-1);
  const description = wordsIn(rest);
  if (last === undefined || last < 0 || saysSum(description.replace(UNITS, ' ').trim())) return [];
  const currency = currencyOfLine(text, last, ofLastColumn) ?? ofAll;
  const litres = cellAmount(LITRES.exec(rest)?.[1]);
  const ofLitres = litres > 1 && litres < last ? ([litres, last / litres] as const) : null;
  const factors = factorsOf(last, amounts.slice(0, -1)) ?? ofLitres;
  const [counted, price] = factors ?? [1, amounts.at(-2) ?? last];
  // "Engine oil 5L" beside 1 x 85,000 is one can.
  const inWords = QUANTITY.exec(rest) ?? (costKindIn(description) === null ? LITRES_BEHIND.exec(rest) : null);
  const qty = (factors ? counted : cellAmount(inWords?.[1] ?? counted)) || 1;
  // Of a single thing, another figure is the number of a paper, and no price. "200 L  240.00" tells none.
  const isPriced = price > 0 && (qty > 1 || Math.abs(price - last) <= last * 0.01);
  const unitPrice = price === qty ? last / qty : isPriced ? price : last;
  const total = last > 0 ? last : unitPrice * qty;
  if (total <= 0) return [];
  const isFuel = ONLY_LITRES.test(description) || (isOfLitres && qty > 1 && !description);
  const documentNumber = document ?? bareNumberIn(rest, [qty, unitPrice, total]);
  return [
    {
      rowIndex,
      expenseDate,
      description: isFuel ? 'Diesel' : description || `Statement line ${rowIndex + 1}`,
      expenseTypeName: isFuel ? 'Diesel' : typeWordsIn(description) || 'Expense',
      ...wholeFigures({ qty, unitPrice, total }, currency ?? 'TZS'),
      routeHint: '',
      truckHint: formatSystemTruckPlate(plate),
      supplierName: '',
      ...(currency && currency !== 'TZS' && { currency }),
      ...(documentNumber && { documentNumber }),
      ...(others.length > 0 && { beside: others.join(' ') }),
    },
  ];
}

/** "09.10 D70414": a statement is read by its days. */
function withWholeDays(texts: readonly string[], lines: readonly TextLine[]): readonly string[] {
  const days = new Map(lines.map(({ rowIndex, day }) => [rowIndex, day]));
  return texts.map((text, at) =>
    text.match(DAY_IN_LINE) ? text : text.replace(SHORT_DAY, `${days.get(at) ?? '$&'} `),
  );
}

/** The costs in the text of a paper. */
export function parseExpenseRowsFromPlainText(text: string): readonly ExpenseFileRow[] {
  const lines = withJobs(linesIn(text));
  const hasBalance = endInBalance(lines.map(({ amounts }) => amounts));
  const texts = textLinesOf(text);
  const costs = new Set(lines.flatMap(({ plate, rowIndex }) => (plate ? rowIndex : [])));
  const balance = hasBalance ? provenCostsInText(withWholeDays(texts, lines), (at) => costs.has(at)) : null;
  // Above the first cost stand addresses, telephones and accounts.
  const heading = lines.findIndex(
    ({ text }) =>
      !/\d/.test(text) && Object.values(detectColumns(text.split(' '))).filter((at) => at !== undefined).length > 2,
  );
  const headings = lines[heading]?.text ?? '';
  const ofLastColumn = currencyPlacesIn(headings).find(({ to }) => !/\w/.test(headings.slice(to)))?.currency;
  const dated = lines.findIndex(
    ({ text, day, plate, amounts, isTitle }) =>
      isTitle || isDayAlone(text) || (amounts.length > 0 && (day !== null || plate)),
  );
  const first = lines[heading < 0 ? dated : heading + 1]?.rowIndex ?? 0;
  const head = texts.slice(0, first);
  const isOfLitres = head.some((line) => /\b(?:lita|lit(?:re|er)s?|lts?|ltrs?)\b/i.test(line));
  const inRows = (printed: readonly string[]) => printed.map((line) => [line]);
  let currency = currencyOfTable(inRows(head), inRows(texts));
  // Written once, a day also stands for the lines below it.
  let expenseDate = businessDay();
  const dayOfHead = dayOfPaper(inRows(head), []);
  expenseDate = dayOfHead ?? expenseDate;
  let isDated = dayOfHead !== null;
  // "NURU PETROLEUM ISAKA", above the lines of that supplier.
  let section = '';
  // Where no line names its truck, a title above them does.
  const haveTrucks = lines.some(({ plate, amounts }) => plate && amounts.length > 0);
  const plates = new Set(lines.flatMap(({ plate }) => normTruckPlate(plate) || []));
  // The only one may also stand below them.
  const onlyTruck = plates.size === 1 ? lines.find(({ plate }) => plate)?.plate : undefined;
  const truckAt = heldApart(
    placesOfCosts(
      lines.map(({ rowIndex, amounts, rest }) => {
        return { amount: rowIndex < first ? 0 : (amounts.at(-1) ?? 0), saysSum: saysSum(wordsIn(rest)) };
      }),
    ),
    lines.map(({ plate }) => plate),
  );
  const titled = trucksOfTitles(lines);
  const lastTotal = lines.findLastIndex(({ rest, amounts }) => amounts.length > 0 && saysSum(wordsIn(rest)));
  /** Below the total stand numbers of accounts and telephones. */
  const isFoot = ({ rowIndex, day, plate, rest }: TextLine) =>
    lastTotal >= 0 && rowIndex > (lines[lastTotal]?.rowIndex ?? 0) && !day && !plate && !/\d[,.]\d{3}/.test(rest);
  const isBalance = ({ text, rest }: TextLine) =>
    BALANCE.test(text) || (isBalanceLabel(wordsIn(rest)) && !saysSum(wordsIn(rest)));
  const printedCosts = lines.flatMap((printed, at) => {
    // "Disbursements in USD", above the lines for which it holds.
    if (printed.rowIndex >= first && printed.amounts.length === 0) {
      currency = currencyOfHead([[printed.text]]) ?? currency;
      section = sectionIn([printed.text]) || section;
    }
    if (isFoot(printed)) return [];
    const plate = haveTrucks ? (printed.plate ?? titled[at]) : (onlyTruck ?? truckAt(at));
    const line = { ...printed, ownPlate: printed.plate, plate };
    // Of the days above the lines, only `dayOfHead` is theirs.
    const day = line.rowIndex < first ? null : line.day;
    expenseDate = day ?? expenseDate;
    isDated ||= day !== null;
    const words = wordsIn(line.rest);
    const isGiven = !line.ownPlate && (IS_PAYMENT.test(words) || (!line.day && IS_GIVEN.test(words)));
    if (line.rowIndex < first || isBalance(line) || isGiven) return [];
    const isBare = line.amounts.length < 2 || !(line.day && line.plate);
    if (isBare && balance?.movedNothing(line.rowIndex)) return [];
    const moved = balance?.amountAt(line.rowIndex) ?? null;
    const isLast = balance?.settles(line.rowIndex) === true;
    const proven = moved !== null && isLast && SAYS_RETURNED.test(line.text) ? -Math.abs(moved) : moved;
    const place =
      proven === null ? -1 : line.amounts.findLastIndex((amount) => Math.abs(amount) === Math.abs(proven ?? 0));
    const end = place >= 0 ? place + 1 : -1;
    const amounts = withoutVat(hasBalance && line.amounts.length > 1 ? line.amounts.slice(0, end) : line.amounts);
    const total = proven ?? amounts.at(-1);
    const isUndated = !isDated;
    return total === undefined
      ? []
      : { ...line, amounts, total, expenseDate, currency, section, isUndated, isLast, isProven: proven !== null };
  });
  const read = printedCosts.filter((_, at) => !isSumInBrackets(printedCosts, at));
  const counted = countedInSum(
    read.map((line) => ({ ...line, currency: currencyOfLine(line.text, line.total, ofLastColumn) ?? line.currency })),
  );
  const rows = read.map(({ day, amounts, isProven, rest, document, plate = '', ownPlate = '' }, at): AmountRow => {
    return {
      ...{ total: counted[at] ?? 0, qty: 0, truck: plate, day: day ? 'own' : 'none' },
      ...{ hasOwnFacts: isProven || amounts.length > 1, isNumbered: document !== undefined },
      cells: [`${wordsIn(rest)} ${ownPlate}`],
    };
  });
  const amountsAbove = lines.flatMap(({ rowIndex, amounts }) => (rowIndex < first ? amounts : []));
  const balances = lines.flatMap((line) => (isBalance(line) ? (line.amounts.at(-1) ?? []) : []));
  const settled = settleRows(rows, amountsAbove, balances);
  const { reversed, lowered, areOfCosts } = readCreditNotes(
    read.map(({ total, expenseDate: day, plate, ownPlate, rest, document, text: words }) => {
      const truck = { plate: normTruckPlate(plate), hasOwnTruck: ownPlate !== undefined };
      return { ...truck, total, day, qty: cellAmount(QUANTITY.exec(rest)?.[1]), words, document };
    }),
  );
  // Its lines have days, and nobody can read them.
  const isUnread = detectColumns(headings.split(' ')).date !== undefined;
  const isPlanned = IS_PLANNED.test(texts.slice(0, (read[0]?.rowIndex ?? first) + 1).join(' '));
  const costsRead = read.flatMap((line, at): readonly ExpenseFileRow[] => {
    const row = settled[at];
    if (!row || line.total < 0) return [];
    const { is, total, isShared, totalBelow, isUnproven } = row;
    const marks = {
      ...(line.section && { section: line.section }),
      ...(isUnproven && { doubt: 'total' as const }),
      ...(line.isUndated && { isUndated: true as const }),
      ...(line.isUndated && isUnread && { doubt: 'no day' as const }),
      ...(line.isLast && { doubt: 'left over' as const }),
      ...(isPlanned && { doubt: 'planned' as const }),
      ...(is !== 'cost' && { doubt: 'sum' as const }),
      ...(reversed.has(at) && { isReversed: true as const }),
      ...(lowered.has(at) && { takenBack: lowered.get(at) }),
      ...(totalBelow && { totalBelow }),
    };
    return costOf(line, line.expenseDate, { currency: line.currency, ofLastColumn, isOfLitres }).map((cost) => ({
      ...cost,
      ...(isShared && wholeFigures({ qty: cost.qty, unitPrice: 0, total }, cost.currency)),
      ...marks,
    }));
  });
  const credits = read.flatMap(({ total, expenseDate: day, rest }) => {
    return total < 0 && !areOfCosts(total) ? { text: `${day} ${wordsIn(rest)}`.trim(), total: -total } : [];
  });
  const said = new Map(lines.map(({ rowIndex, rest, document = '' }) => [rowIndex, [rest.toLowerCase(), document]]));
  // Its day and its truck may stand away from all amounts.
  const above = first > 0 ? head : texts.slice(0, costsRead[0]?.rowIndex);
  const letterhead = [...above, ...texts.slice(above.length).filter((line) => SAYS_PAID_BY.test(line))].join(' ');
  return withCredits(
    withTwins(letterhead ? costsRead.map((cost) => ({ ...cost, letterhead })) : costsRead, said),
    credits,
  );
}
