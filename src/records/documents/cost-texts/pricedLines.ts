import type { Currency } from '@/core/money/namedCurrency';
import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';
import { currencyOfHead, currencyOfTable } from '@/records/documents/amounts/headCurrency';
import { detectColumns } from '@/records/documents/columns/columnHeadings';
import { sectionIn } from '@/records/documents/columns/rowWords';
import { endInBalance } from '@/records/documents/columns/runningBalance';
import { heldApart, placesOfCosts } from '@/records/documents/entries/standsApart';
import { IS_PAYMENT, SAYS_RETURNED } from '@/records/documents/expenseFileRow';
import { dayOfPaper } from '@/records/documents/sheets/paperDay';
import { saysSum } from '@/records/documents/sheets/sheetCells';
import { DAY_IN_LINE, SHORT_DAY } from '@/records/documents/sheets/sheetDays';
import { type ProvenCosts, provenCostsInText } from '@/records/documents/sums/provenCosts';
import { isBalanceLabel } from '@/records/statements/balanceLabel';
import { normTruckPlate } from '@/records/trucks/plates';
import { withoutVat } from './costOfTextLine';
import { wordsIn } from './expenseText';
import { type TextLine, trucksOfTitles } from './jobsInText';
import { isDayAlone } from './writtenLines';

type Lines = readonly TextLine[];

/** "Alipewa 150,000, amebaki na 60,000": what somebody was given for the way costs nothing yet. */
const IS_GIVEN = new RegExp(
  wrapped`
    ^(?:
      (?:ali|nili|wali|tuli)pewa|(?:ame|nime|wame|ime|zime)baki|(?:ame|nime)rudisha|salio|chenji|
      advance (?:given|received|paid)|(?:cash )?given|remaining|paid\W+balance|(?:amount )?paid\W*$|balance\W*$|
      hi[zy]o .*(?:nirudishiwe|nilipwe)
    )(?!\w)
  `,
  'i',
);
const BALANCE =
  /^balance\b|\b(?:opening|closing) balance\b|\bbalance [bc]\/?[df]\b|\b(?:brought|carried) (?:forward|fwd|down)\b/i;

/** What stands above the first cost: addresses, telephones and accounts. */
export interface HeadOfText {
  /** The line with which the costs begin */
  readonly first: number;
  readonly texts: readonly string[];
  /** "Date  Truck  Litres  Amount" */
  readonly columns: string;
}

export function headOf(lines: Lines, texts: readonly string[]): HeadOfText {
  const heading = lines.findIndex(
    ({ text }) =>
      !/\d/.test(text) && Object.values(detectColumns(text.split(' '))).filter((at) => at !== undefined).length > 2,
  );
  const dated = lines.findIndex(
    ({ text, day, plate, amounts, isTitle }) =>
      isTitle || isDayAlone(text) || (amounts.length > 0 && (day !== null || plate)),
  );
  const first = lines[heading < 0 ? dated : heading + 1]?.rowIndex ?? 0;
  return { first, texts: texts.slice(0, first), columns: lines[heading]?.text ?? '' };
}

/** What holds for a line because it stands above it. */
interface FromAbove {
  readonly currency: Currency | null;
  /** "NURU PETROLEUM ISAKA", above the lines of that supplier */
  readonly section: string;
  readonly expenseDate: string;
  readonly isUndated: boolean;
}

const inRows = (printed: readonly string[]) => printed.map((line) => [line]);

function fromAbove(lines: Lines, texts: readonly string[], head: HeadOfText): readonly FromAbove[] {
  const day = dayOfPaper(inRows(head.texts), []);
  let held: FromAbove = {
    currency: currencyOfTable(inRows(head.texts), inRows(texts)),
    section: '',
    expenseDate: day ?? businessDay(),
    isUndated: day === null,
  };
  return lines.map((line) => {
    // Of the days above the lines, only that of the paper is theirs.
    if (line.rowIndex < head.first) return held;
    // "Disbursements in USD", above the lines for which it holds.
    if (line.amounts.length === 0) {
      const currency = currencyOfHead([[line.text]]) ?? held.currency;
      held = { ...held, currency, section: sectionIn([line.text]) || held.section };
    }
    // Written once, a day also stands for the lines below it.
    if (line.day !== null) held = { ...held, expenseDate: line.day, isUndated: false };
    return held;
  });
}

/** The truck of each line: its own, or that of a title above it; where no line names one, the text may have a single truck. */
function trucksOf(lines: Lines, first: number): readonly (string | undefined)[] {
  if (lines.some(({ plate, amounts }) => plate && amounts.length > 0)) {
    const titled = trucksOfTitles(lines);
    return lines.map(({ plate }, at) => plate ?? titled[at]);
  }
  const plates = new Set(lines.flatMap(({ plate }) => normTruckPlate(plate) || []));
  // The only one may also stand below them.
  const only = plates.size === 1 ? lines.find(({ plate }) => plate)?.plate : undefined;
  const truckAt = heldApart(
    placesOfCosts(
      lines.map(({ rowIndex, amounts, rest }) => {
        return { amount: rowIndex < first ? 0 : (amounts.at(-1) ?? 0), saysSum: saysSum(wordsIn(rest)) };
      }),
    ),
    lines.map(({ plate }) => plate),
  );
  return lines.map((_, at) => only ?? truckAt(at));
}

/** "09.10 D70414": a statement is read by its days. */
function withWholeDays(texts: readonly string[], lines: Lines): readonly string[] {
  const days = new Map(lines.map(({ rowIndex, day }) => [rowIndex, day]));
  return texts.map((text, at) =>
    text.match(DAY_IN_LINE) ? text : text.replace(SHORT_DAY, `${days.get(at) ?? '$&'} `),
  );
}

/** Lines that end in a balance prove by it what each of them costs. */
function provenByBalance(lines: Lines, texts: readonly string[]): ProvenCosts | null {
  const costs = new Set(lines.flatMap(({ plate, rowIndex }) => (plate ? rowIndex : [])));
  return provenCostsInText(withWholeDays(texts, lines), (at) => costs.has(at));
}

/** What a line costs: the amount by which its balance moves, else its last one. */
function amountsOf(line: TextLine, hasBalance: boolean, balance: ProvenCosts | null) {
  const moved = balance?.amountAt(line.rowIndex) ?? null;
  const isLast = balance?.settles(line.rowIndex) === true;
  const proven = moved !== null && isLast && SAYS_RETURNED.test(line.text) ? -Math.abs(moved) : moved;
  const place = proven === null ? -1 : line.amounts.findLastIndex((each) => Math.abs(each) === Math.abs(proven));
  const end = place >= 0 ? place + 1 : -1;
  const amounts = withoutVat(hasBalance && line.amounts.length > 1 ? line.amounts.slice(0, end) : line.amounts);
  const isTakenOff = balance?.isTakenOff(line.rowIndex) === true;
  return { amounts, total: proven ?? amounts.at(-1), isLast, isProven: proven !== null, isTakenOff };
}

export const isBalance = ({ text, rest }: TextLine) =>
  BALANCE.test(text) || (isBalanceLabel(wordsIn(rest)) && !saysSum(wordsIn(rest)));

/** Below the total stand numbers of accounts and telephones. */
function footFinder(lines: Lines): (line: TextLine) => boolean {
  const total = lines.findLast(({ rest, amounts }) => amounts.length > 0 && saysSum(wordsIn(rest)));
  return ({ rowIndex, day, plate, rest }) =>
    total !== undefined && rowIndex > total.rowIndex && !day && !plate && !/\d[,.]\d{3}/.test(rest);
}

const isGiven = ({ plate, day, rest }: TextLine) =>
  !plate && (IS_PAYMENT.test(wordsIn(rest)) || (!day && IS_GIVEN.test(wordsIn(rest))));

export interface PricedLine extends TextLine, FromAbove {
  readonly ownPlate: string | undefined;
  /** Below 0, it gives money back. */
  readonly total: number;
  /** With it, the balance is settled. */
  readonly isLast: boolean;
  readonly isProven: boolean;
  readonly isTakenOff: boolean;
}

/** The lines that have an amount, with what stands above them; sums are among them. */
export function pricedLines(lines: Lines, texts: readonly string[], head: HeadOfText): readonly PricedLine[] {
  const hasBalance = endInBalance(lines.map(({ amounts }) => amounts));
  const balance = hasBalance ? provenByBalance(lines, texts) : null;
  const held = fromAbove(lines, texts, head);
  const trucks = trucksOf(lines, head.first);
  const isFoot = footFinder(lines);
  return lines.flatMap((line, at) => {
    const above = held[at];
    if (!above || line.rowIndex < head.first || isFoot(line) || isBalance(line) || isGiven(line)) return [];
    const plate = trucks[at];
    const isBare = line.amounts.length < 2 || !(line.day && plate);
    if (isBare && balance?.movedNothing(line.rowIndex)) return [];
    const { total, ...priced } = amountsOf(line, hasBalance, balance);
    return total === undefined ? [] : { ...line, ...above, ownPlate: line.plate, plate, ...priced, total };
  });
}
