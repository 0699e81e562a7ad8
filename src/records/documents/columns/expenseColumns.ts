import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import { IS_PLANNED, SAYS_RETURNED } from '@/records/documents/expenseFileRow';
import {
  type Cell,
  cellAmount,
  cellQuantity,
  cellText,
  currencyIn,
  headingWords,
  saysSum,
} from '@/records/documents/sheets/sheetCells';
import { dayReader, latestDayIn, readDay } from '@/records/documents/sheets/sheetDays';
import type { SheetGrid } from '@/records/documents/sheets/workbookRows';
import { printedFigure } from '@/records/statements/printedFigure';
import { plateNamedIn } from '@/records/trucks/plates';
import {
  ALSO,
  type Columns,
  detectColumns,
  HEADINGS,
  headingAt,
  IS_INCOME,
  kindOf,
  NO_AMOUNT,
  type Row,
} from './columnHeadings';
import { withDescription, withTypes } from './columnsOfWords';
import { otherSide } from './costColumns';
import { amountColumns, findColumnSum } from './figureColumns';
import { saysWhether, tellOutcomes } from './lineStatus';
import { columnOfAmounts, provenInstead, totalledColumns } from './totalledColumns';

/** The columns of a table: where no heading names the amount or the cost, what stands below the headings tells, and above them. */
export function columnsOfTable(row: Row, below: SheetGrid, above: SheetGrid = []): Columns {
  const headings = row.map((heading, at) => {
    const cells = below.map((line) => line[at]);
    const known = Object.keys(detectColumns([cellText(heading)]));
    // "Risiti: ndio, hapana" tells neither its number nor what was paid for.
    if (saysWhether(cells) && !known.includes('status')) return '';
    return tellOutcomes(cells, known.length > 0) ? 'status' : heading;
  });
  const detect = (row: Row) =>
    withTypes(
      withCodes(
        withTrucks(
          withCurrencies(
            withDays(
              withNamesOfBills(withoutCountOfDays(withoutCosts(detectColumns(row), below), below, above), below),
              row,
              below,
            ),
            below,
          ),
          row,
          below,
        ),
        row,
        below,
      ),
      headings,
      below,
    );
  const named = withFactors(detect(withoutWordsAsMoney(headings, below)), headings, below);
  const total = amountsBelow(named, headings, below);
  if (total === undefined) return withDescription(named, headings, below);
  // "Expenses" may head what was spent, or what it was.
  const { foreign, ...beside } = detect(headings.map((cell, at) => (at === total ? '' : cell)));
  return withDescription({ ...beside, total }, headings, below);
}

/** The column of amounts, where no heading tells it, or the file's own total proves another one. */
function amountsBelow(named: Columns, headings: Row, below: SheetGrid): number | undefined {
  const { description, type, document, ...others } = named;
  // "Invoice" may head the number of each, or what it is for: then "Credit" may stand beside it.
  const isNumber =
    document !== undefined &&
    totalledColumns([document], below).length === 0 &&
    otherSide(document, headings, below) === undefined;
  // "Bei, mmelipa, deni": without a count, the price is that of all.
  const isPriceOfAll = [named.qty, named.total, named.foreign].every((at) => at === undefined);
  const used = Object.values(isPriceOfAll ? { ...others, unitPrice: undefined } : others);
  const taken = [...used, ...(isNumber ? [document] : [])];
  const amounts = amountColumns(headings, below);
  // What litres are added to is a meter.
  const sum = named.qty === undefined ? null : findColumnSum(amounts, below);
  const meters = sum?.parts.includes(named.qty ?? -1) ? [sum.whole, ...sum.parts] : [];
  const left = amounts.filter((at) => !taken.includes(at) && !meters.includes(at));
  // "Alichukua, alitumia, alirudisha": what somebody was given is no cost.
  const { whole, parts = [] } = findColumnSum(amounts, below) ?? {};
  const given = parts.some((at) => SAYS_RETURNED.test(cellText(headings[at]))) ? whole : undefined;
  const isAmount = (at: number) => {
    const words = headingWords(headings[at]);
    return at !== given && ![NO_AMOUNT, IS_INCOME, SAYS_RETURNED].some((test) => test.test(words));
  };
  const stated = left.filter(isAmount);
  // "Budget, Actual": what was planned counts where nothing else tells the cost.
  const spent = stated.filter((at) => !IS_PLANNED.test(cellText(headings[at])));
  const costs = spent.length > 0 ? spent : stated;
  const headed = [named.total, named.foreign].filter((at) => at !== undefined);
  const isPriced = named.unitPrice !== undefined && named.qty !== undefined;
  if (isPriced) return undefined;
  if (headed.length > 0) return provenInstead(headed, costs, headings, below, headsAmounts);
  return columnOfAmounts(costs.length > 0 ? costs : left, below);
}

function headsAmounts(heading: Cell): boolean {
  const { total, foreign } = detectColumns([cellText(heading)]);
  return total !== undefined || foreign !== undefined;
}

const isFee = (heading: Cell) => /\b(?:fees?|ada|malipo)\b/.test(headingWords(heading));

/** "Gharama" may head what it was, beside "Kiasi": an amount has figures below it. */
function withoutWordsAsMoney(headings: Row, below: SheetGrid): Row {
  // A sum may stand below words, in the last column.
  const hasFigures = (at: number) => {
    const cells = below.flatMap((row) => (cellText(row[at]) ? row[at] : []));
    const figures = cells.filter((cell) => (printedFigure(cell)?.size ?? 0) > 0);
    return figures.length > 0 && (figures.length > 1 || cells.length < 3);
  };
  const headsMoney = headings.map(
    (cell, at) => (kindOf(headingAt(cell, at), HEADINGS) ?? kindOf(headingAt(cell, at), ALSO)) === 'total',
  );
  // Under "Paid" may stand "Yes".
  const isOther = headings.some((_, at) => hasFigures(at) && (headsMoney[at] || isFee(headings[at])));
  return headings.map((cell, at) => (isOther && headsMoney[at] && !hasFigures(at) ? '' : cell));
}

const DAYS_LISTED_LATE = 7;

/**
 * "Siku" may head how many days each trip took: 3, 2. They are added up, or paid at a rate that stands beside them, or at the same
 * one. Nor does a list of a later day have those of its month in any order.
 */
function withoutCountOfDays({ date, ...columns }: Columns, below: SheetGrid, above: SheetGrid): Columns {
  const daysIn = (row: Row) => cellAmount(row[date ?? -1]);
  const isAtRate = (row: Row, rate: number) =>
    daysIn(row) < 100 && rate > 99 && row.some((total) => Math.abs(daysIn(row) * rate - cellAmount(total)) < 1);
  const counted = below.filter((row) => daysIn(row) > 1);
  const [first = []] = counted;
  // A sum below them has no rate.
  const haveRates =
    counted.length > 0 &&
    counted.filter((row) => row.some((rate) => isAtRate(row, cellAmount(rate)))).length * 2 >= counted.length;
  const haveOneRate =
    new Set(counted.map(daysIn)).size > 1 &&
    first.some((total) => counted.every((row) => isAtRate(row, cellAmount(total) / daysIn(first))));
  const areAddedUp =
    date !== undefined && counted.every((row) => daysIn(row) < 100) && totalledColumns([date], below).length > 0;
  const days = below.flatMap((row) => daysIn(row) || []);
  const ofList = Number(latestDayIn(above.flat())?.slice(-2) ?? 0);
  const areInNoOrder =
    days.some((day, at) => day < (days[at - 1] ?? day)) && days.some((day, at) => day > (days[at - 1] ?? day));
  const areOfOther = areInNoOrder && days.every((day) => day + DAYS_LISTED_LATE < ofList);
  const areCounts = areAddedUp || haveRates || haveOneRate || areOfOther;
  return areCounts || date === undefined ? columns : { ...columns, date };
}

const MOST_DAYS_OFF = 366;

/** As a workbook stores a day of about now: no other column holds nothing but such figures. */
function isStoredDay(cell: Cell): boolean {
  const day = typeof cell === 'number' && Number.isInteger(cell) ? (readDay(cell) ?? '') : '';
  const today = businessDay();
  return day >= addCalendarDays(today, -MOST_DAYS_OFF) && day <= addCalendarDays(today, MOST_DAYS_OFF);
}

/** Under whichever heading, what holds nothing but days tells them. */
function withDays(columns: Columns, headings: Row, below: SheetGrid): Columns {
  if (columns.date !== undefined) return columns;
  // Sums and signatures have no day.
  const lines = below.filter((row) => !row.some(saysSum) && row.filter((cell) => cellText(cell)).length > 1);
  const date = headings.findIndex((heading, at) => {
    const cells = lines.map((row) => row[at]).filter((cell) => cellText(cell));
    const readDay = dayReader(cells);
    const areStored = cells.length > 1 && cells.every(isStoredDay);
    // "1", "2", "3" number the lines.
    const mayBeDay = (cell: Cell) => areStored || (printedFigure(cell) === null && !/^\d{1,2}$/.test(cellText(cell)));
    const days = cells.map((cell) => (mayBeDay(cell) ? readDay(cell) : null));
    // Until then something is valid: nobody has paid on that day.
    const areDays = !days.includes(null) && days.some((day) => day !== null && day <= businessDay());
    return cellText(heading) !== '' && areDays && !Object.values(columns).includes(at);
  });
  return date < 0 ? columns : { ...columns, date };
}

/** Nor does it take a heading for what holds nothing but currencies. */
function withCurrencies(columns: Columns, below: SheetGrid): Columns {
  if (columns.currency !== undefined) return columns;
  const width = Math.max(0, ...below.map((row) => row.length));
  const currency = Array.from({ length: width }, (_, at) => at).find((at) => {
    const cells = below.flatMap((row) => cellText(row[at]) || []);
    return cells.length > 0 && cells.every((cell) => currencyIn(cell) !== null && headingWords(cell) === '');
  });
  return currency === undefined ? columns : { ...columns, currency };
}

/** Under "Garage" may stand its name, or what it cost. */
function withoutCosts({ supplier, ...columns }: Columns, below: SheetGrid): Columns {
  const isNamed = supplier !== undefined && below.some((row) => /[a-z]{3}/i.test(cellText(row[supplier])));
  return isNamed ? { ...columns, supplier } : columns;
}

/** Under "Bill" may stand its number, or "Rent office": then "Remarks" beside it only tell of some lines. */
function withNamesOfBills({ document, ...columns }: Columns, below: SheetGrid): Columns {
  if (document === undefined) return columns;
  const lines = below.filter((row) => !row.some(saysSum) && row.filter((cell) => cellText(cell)).length > 1);
  const namedIn = (at = -1) => lines.filter((row) => /^\P{N}*\p{L}{3}\P{N}*$/u.test(cellText(row[at]))).length;
  if (namedIn(document) * 2 <= lines.length) return { ...columns, document };
  const isTold = [columns.description, columns.type].some((at) => namedIn(at) * 2 > lines.length);
  return isTold ? columns : { ...columns, description: document };
}

const TRIED_ROWS = 60;
const LEAST_PRODUCT = 100;

/** "Nights", "Ngapi", "@": two figures that make a third one are how many there were and what one cost, and that is the total. */
function withFactors(columns: Columns, headings: Row, below: SheetGrid): Columns {
  const { qty, unitPrice, total, ...others } = columns;
  const lines = below
    .filter((row) => !row.some(saysSum))
    .slice(0, TRIED_ROWS)
    .map((row) => headings.map((_, at) => cellQuantity(row[at])));
  const taken = Object.values(others);
  const figures = headings.flatMap((_, at) => (taken.includes(at) || !lines.some((line) => line[at]) ? [] : at));
  const makes = (one: number, other: number, whole: number) => {
    const full = lines.filter((line) => [one, other, whole].every((at) => (line[at] ?? 0) > 0));
    const proven = full.filter((line) => {
      const product = (line[one] ?? 0) * (line[other] ?? 0);
      const wholes = [product, product - (line[others.discount ?? -1] ?? 0)];
      return product >= LEAST_PRODUCT && wholes.some((each) => Math.abs(each - (line[whole] ?? 0)) < 1);
    });
    // One line may do so by chance.
    const isHeaded = whole === total && [one, other].includes(unitPrice ?? -1);
    const isTelling = proven.some((line) => line[one] !== 1 && line[other] !== 1);
    return proven.length * 10 > full.length * 6 && (isHeaded || (isTelling && proven.length > 1));
  };
  if (qty !== undefined && unitPrice !== undefined && total !== undefined && makes(qty, unitPrice, total))
    return columns;
  // What only makes another amount is no total.
  const isWhole = (at: number, factors: readonly number[]) =>
    total === undefined || at === total || factors.includes(total);
  const wholes = columns.foreign === undefined ? figures : [...figures, columns.foreign];
  const products = figures.flatMap((one, place) =>
    figures
      .slice(place + 1)
      .flatMap((other) =>
        wholes.flatMap((whole) =>
          whole !== one && whole !== other && isWhole(whole, [one, other]) && makes(one, other, whole)
            ? [{ factors: [one, other], whole }]
            : [],
        ),
      ),
  );
  const found = products.find(({ whole }) => whole === total) ?? products[0];
  if (!found) return columns;
  const likeness = (at: number) => (at === unitPrice ? 1 : at === qty ? -1 : 0);
  const sumOf = (at: number) => lines.reduce((sum, line) => sum + (line[at] ?? 0), 0);
  const [price, count] = found.factors.toSorted((a, b) => likeness(b) - likeness(a) || sumOf(b) - sumOf(a));
  // "Cur, Amount, Rate, TZS": money that was changed is no count of things.
  const isChanged =
    others.currency !== undefined && found.factors.some((at) => /\bamount\b/.test(headingWords(headings[at])));
  if (isChanged) return { ...others, total: found.whole };
  const sum = found.whole === columns.foreign ? {} : { total: found.whole };
  return { ...others, qty: count, unitPrice: price, ...sum };
}

/** "T 816 DQV", "DQV", "945 DUC" */
const PLATE_PART = /^(?:T ?)?(?:\d{3} ?)?[A-Z]{3}(?: ?\d{3})?$/;
const NO_PLATE_PART = /^(?:TZS|USD|TSH|AGO|PMS|DAR|OIL|FEE)$/;

/** Whatever its heading says, a column of plates, or of parts of them, tells the trucks. */
function withTrucks(columns: Columns, headings: Row, below: SheetGrid): Columns {
  if (columns.truck !== undefined) return columns;
  const truck = headings.findIndex((heading, at) => {
    const cells = below.map((row) => cellText(row[at])).filter(Boolean);
    const plates = cells.filter((cell) => PLATE_PART.test(cell) && !NO_PLATE_PART.test(cell));
    return cellText(heading) !== '' && plates.length > 1 && plates.length * 2 > cells.length;
  });
  return truck < 0 || Object.values(columns).includes(truck) ? columns : { ...columns, truck };
}

/** "A-552", "CL-2", "F-2201" */
const CODE = /^[A-Z]{1,5}[-/ ]?\d{1,8}(?:[-/]\d+)*$/i;

/** "1183" beside "R-208" and "CN-17" */
const CODE_OR_NUMBER = /^(?:[A-Z]{1,5}[-/ ]?)?\d{2,8}$/i;

/** Under "Coupon", "Claim" or "Job": where each line has a code of its own, people name it by that. */
function withCodes(columns: Columns, headings: Row, below: SheetGrid): Columns {
  if (columns.document !== undefined) return columns;
  const taken = Object.values(columns);
  const document = headings.findIndex((heading, at) => {
    const cells = below.map((row) => cellText(row[at])).filter((text) => text && !saysSum(text));
    const isCode = (text: string) => CODE.test(text) && !plateNamedIn(text);
    const areNumbered = cells.some(isCode) && cells.every((text) => CODE_OR_NUMBER.test(text) && !plateNamedIn(text));
    const areCodes = cells.length > 1 && (cells.every(isCode) || areNumbered);
    // One may stand there twice.
    const areOwn = new Set(cells).size * 2 > cells.length;
    return cellText(heading) !== '' && areCodes && areOwn && !taken.includes(at);
  });
  return document < 0 ? columns : { ...columns, document };
}
