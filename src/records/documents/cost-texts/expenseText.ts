import { wrapped } from '@/core/text/wrapped';
import { currencyPlacesInLine, withOwnCurrencies } from '@/records/documents/amounts/headCurrency';
import { moneyPartOf } from '@/records/documents/amounts/printedFigures';
import { withJobsJoined } from '@/records/documents/entries/jobs';
import { PAPERS } from '@/records/documents/entries/linePieces';
import { isLitrePrice } from '@/records/documents/fuelWords';
import { cellAmount } from '@/records/documents/sheets/sheetCells';
import {
  DAY_AMONG_WORDS,
  DAY_IN_LINE,
  dayReader,
  MONTH_OF_YEAR,
  MONTH_STARTS,
  SHORT_DAY,
} from '@/records/documents/sheets/sheetDays';
import type { TextLine } from './jobsInText';
import {
  asListIsWritten,
  costsInLine,
  inOrderOfPapers,
  isDayAlone,
  withNumberedWhole,
  withTrucksGoingOn,
} from './writtenLines';

/** "Battery 200 Ah", "Bulb 24V": behind such a figure, it says which thing it is. */
export const SIZE_BEHIND = String.raw`\s?(?:ah|amps?|v|volts?|watts?|mm|kva|hp)\b`;

/** With the signs that make it a credit: "(250,000)", "-250,000", "250,000 CR". */
const AMOUNT = new RegExp(
  String.raw`\(?(?:-\s?)?(?:TZS|TSHS?|USD)?[.\s]*(?:\d{1,3}(?:[.,]\d{3})+(?:[.,]\d{1,2})?|\d+(?:\.\d+)?)(?!\d|\s?%|${SIZE_BEHIND})(?:k\b|\s?(?:elfu|laki)\b)?(?:\/[=-])?\)?(?:\s?CR\b)?`,
  'gi',
);
const CREDIT = /^\s*[(-]|\bCR$/i;
/** "500TZS", "Oil 20 ltr", "Clutch plate 430mm" and "Breakdown 24hrs" are no plates. */
const NO_PLATE = String.raw`(?!(?:TZS|TSH|USD|LTRS?|LTS?|LITR|LAKI|DAYS?|PCS|KG|KM)\b)`;
const PLATE = new RegExp(
  String.raw`\b(?:T\d{2,3}${NO_PLATE}[A-Z]{2}|T\d{2,3}${NO_PLATE}[A-Z]{3,4}|\d{3}${NO_PLATE}[A-Z]{3}|[A-Z]{1,3} ?\d{2,3} ?${NO_PLATE}[A-Z]{2,4})\b`,
  'gi',
);
/** Beside it, "GT881 Tyre" is the number of a bill, and what was bought. */
const OWN_PLATE = /\bT ?\d{3} ?[A-Z]{3}\b/gi;
/** "INV-3345", "Invoice No. 7741", "Serial 4226-81190" */
const REFERENCE = new RegExp(
  wrapped`
    (?<![\w-])(?!tzs|tsh|usd)[a-z]+[-/]?\d[\w/-]*|
    \b(?:${PAPERS}|cn|rcpt|receipt|risiti|file|faili)\b\.? ?(?:no\b\.? ?)?#?\d+(?:/\d+)*(?![\d.,])|
    (?<![\w.,/-])(?:\d{2,}/\d{3,}|\d{4,}-\d{4,})(?![\d/]|,\d)|(?<=\b(?:no|number|namba)\b[.:]? ?:? ?)\d+(?![\d.,])
  `,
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

/** "18 na 19/10/2026", "25 - 29 Dec 2026", "25 Dec to 3 Jan 2027" */
const FIRST_DAY = new RegExp(
  String.raw`(?<![\d,.])\d{1,2}(?:[/.-]\d{1,2}|\s?(?:${MONTH_STARTS})[a-z]*)?\s*(?:na|and|&|-|–|to|hadi|mpaka)\s*(?!\d{4})(?=${DAY_IN_LINE.source})`,
  'gi',
);

/** What is left of a number or between columns. */
const MARK = /(?<!\S)[^\p{L}\d\s]+(?!\S)/gu;
const TYRE_SIZE = /\b(?:\d{3}\/\d{2} ?)?(?:\d{1,2}(?:\.\d{2})?)? ?R ?\d{2}(?:\.5)?\b/g;
const PAGE = /\bpage\s*:?\s*\d/i;
/** "T249DGQ-parking-15,000": dashes between the columns of a note. */
const DASHED = /\b(T ?\d{3} ?[A-Z]{3}) ?[-–] ?([a-z][a-z ]*?) ?[-–] ?(?=\d)/gi;

const LITRES_LAST = /^\D*(?:lita|lit(?:re|er)s?|lts?|ltrs?)\W*$/i;
const AMOUNT_AND_COUNT = /(?<![\d.,])(\d{1,3}(?:,\d{3})+(?:\.\d\d)?)(\s+)(\d{1,3}(?:,\d{3})+|\d+(?:\.\d+)?)(?=\W*$)/;

/** "927,000 300", below "TZS Litres": what a line has cost stands at its end, as elsewhere. */
export function withLitresInFront(lines: readonly string[]): readonly string[] {
  const heading = lines.findIndex((line) => LITRES_LAST.test(line));
  return lines.map((line, at) =>
    heading < 0 || at < heading
      ? line
      : line.replace(AMOUNT_AND_COUNT, (both, amount: string, blanks: string, count: string) =>
          isLitrePrice(cellAmount(amount) / cellAmount(count)) ? `${count}${blanks}${amount}` : both,
        ),
  );
}

export function textLinesOf(text: string): readonly string[] {
  const printed = withLitresInFront(text.split(/\r?\n|\f/));
  const lines = withOwnCurrencies(withTrucksGoingOn(withNumberedWhole(withJobsJoined(printed))), true)
    // A dash in a column of its own stands for nothing, and makes no credit of the amount behind it.
    .map((line) => line.replace(/(?<=\s{2})[-–—](?=\s{2})/g, ' '));
  return asListIsWritten(lines)
    .flatMap((line) => costsInLine(inOrderOfPapers(line.replace(/\s+/g, ' ').trim())))
    .map((line) => line.replace(DASHED, '$1 $2 ').trim())
    .filter(Boolean);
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

/** "Due date: 27/01/2027", "valid until …": nothing was bought on that day. */
const OF_LATER = /\b(?:due|expir\w*|valid|until|kabla)\b[^\d]*$/i;

function dayOfLine(line: string): string | undefined {
  return [...line.matchAll(DAY_IN_LINE)].find(({ index }) => !OF_LATER.test(line.slice(0, index)))?.[0];
}

export function linesIn(text: string): readonly TextLine[] {
  const lines = printedLines(text);
  const withoutCounter = (line: string) => line.replace(COUNTER, '');
  const days = lines.map(
    (line) => dayOfLine(line) ?? SHORT_DAY.exec(withoutCounter(line))?.[0] ?? (isDayAlone(line) ? line : ''),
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

export function wordsIn(rest: string): string {
  return rest
    .replace(AMOUNT, ' ')
    .replace(MARK, ' ')
    .replace(/\s+/g, ' ')
    .replace(/^\s*x | x\s*$|(?<=\b(\w+)) \1\b/gi, '')
    .replace(/[\s,;:]+$/, '')
    .trim();
}
