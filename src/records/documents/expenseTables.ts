/*
 * Turns one worksheet into expense tables whose lines are single costs. readExpenseTables
 * rearranges the grid, finds the headers and hands the rows of each table to linesOf. Rows are
 * read there from top to bottom, because titles set the truck, date, section and currency that
 * later lines inherit. withoutSums then drops or marks sums and splits rows with several costs,
 * and withTrucksAbove hands trucks down the remaining lines. The work is a generator that yields
 * between steps, so a caller gets the tables only by running it to its end.
 */
import { mapInSteps } from '@/core/actions/runInSlices';
import { isSameData } from '@/core/json/isSameData';
import type { Currency } from '@/core/money/currencyMentions';
import { readCostKind } from '../expenses/costKind';
import { isBalanceLabel } from '../statements/balanceLabel';
import { readStatementRows } from '../statements/readStatement';
import { readCellPlate } from '../trucks/plates';
import { replaceWeekdaysByDates, stackDayColumns } from './dayColumns';
import { findHeadingCurrency, findTotalsCurrency } from './documentCurrency';
import { findOnlyRowDate, readDocumentDate } from './documentDate';
import {
  countFirstTableColumns,
  detectColumns,
  type ExpenseColumn,
  type ExpenseColumns,
  findCostTypeColumns,
  findForeignCurrencyColumns,
  findSeparateCostColumns,
  findSupplierPaymentColumn,
  isQuantityInLitres,
} from './expenseColumns';
import { type CostDoubt, RECEIVED_PAYMENT_WORDS, RETURNED_MONEY_WORDS, type StatedTotal } from './expenseFileRow';
import { findTableHeaders } from './expenseHeaders';
import {
  addMissingVat,
  findForeignCurrencyForAmount,
  hasSeveralTrucks,
  isTitleRow,
  isWithinOnePercent,
  joinCellTexts,
  readQuantityAndPrice,
  readSectionTitle,
  readSignedCellAmount,
  readTitlePlate,
  startsWithPlate,
  subtractDiscount,
} from './expenseRow';
import { findAmountColumns, hasRunningBalanceColumn } from './figureColumns';
import { joinContinuedList } from './joinContinuedList';
import { findLineNumberColumns } from './markSeparateCosts';
import { findProvenCosts, type ProvenCosts } from './provenCosts';
import { resolveCostRows } from './resolveCostRows';
import {
  type Cell,
  cellQuantity,
  cellText,
  findOnlyCurrency,
  isTotalLabel,
  removeCurrencyFromHeading,
} from './sheetCells';
import { createDateReader, type DateOptions } from './sheetDates';
import { stackMonthColumns } from './stackMonthColumns';
import { stackTruckColumns } from './stackTruckColumns';
import { joinTwoRowHeadings } from './twoRowHeadings';
import type { SheetCell, SheetGrid, WorkbookSheet } from './workbookRows';

type Row = readonly SheetCell[];

export interface ExpenseTableLine {
  /**
   * Index in the rearranged rows of the whole sheet, not in sheet.rows and not counted from the
   * table's heading. Lines split from one row share it.
   */
  readonly rowIndex: number;
  /** The line's own date. Null if the date is only written on a line above. */
  readonly day: string | null;
  /** The date in a title above the line. */
  readonly titleDay: string | null;
  /** The title above lines of one kind, such as "TYRES". */
  readonly section: string;
  /**
   * Empty if neither the line nor a title names a truck.
   */
  readonly truck: string;
  /** Quantity and unit price are 0 if the file doesn't state them. */
  readonly qty: number;
  readonly unitPrice: number;
  /**
   * Negative for credits, such as money received or handed back.
   */
  readonly total: number;
  /**
   * Undefined if nothing names a currency. Sums then treat the line as shillings.
   */
  readonly currency?: Currency;
  readonly doubt?: CostDoubt;
  /**
   * Filled in by withoutSums. If a row is split into several lines, only the last one carries it.
   */
  readonly totalBelow?: StatedTotal;
  /**
   * Also finds litres, price and total if they are shifted from their headings in this row.
   */
  readonly readText: (column: ExpenseColumn) => string;
  /** The text of each column in lower case, without line numbers. */
  readonly lowerCaseTexts: readonly string[];
}

export interface ExpenseTable {
  readonly sheetName: string;
  readonly columns: ExpenseColumns;
  readonly headings: Row;
  /** The rows above the first table of the sheet. */
  readonly rowsAboveTables: SheetGrid;
  /** The text above this table. */
  readonly title: string;
  /** The date of the whole document. */
  readonly documentDay: string | null;
  readonly lines: readonly ExpenseTableLine[];
}

const BALANCE = /\b(?:balance|salio)\b/;

/**
 * The order matters: slipOf takes the values as count, price and product.
 */
const FIGURES: readonly ExpenseColumn[] = ['qty', 'unitPrice', 'total'];

export function* readExpenseTables(sheet: WorkbookSheet, days?: DateOptions): Generator<void, readonly ExpenseTable[]> {
  const { name } = sheet;
  // The steps run from the inside out: two-row headings are joined first and month columns stacked
  // last. Everything below, including each rowIndex, refers to this result.
  const rows = stackMonthColumns(
    stackTruckColumns(joinContinuedList(stackDayColumns(replaceWeekdaysByDates(joinTwoRowHeadings(sheet.rows))))),
  );
  yield;
  const headers = findTableHeaders(rows);
  yield;
  // A heading repeated with the same columns continues its table. Headers at rows 4, 40 and 70, of
  // which only the last has other columns, give two tables, starting at 4 and 70.
  const starts = headers.filter(({ columns }, index) => {
    const before = headers[index - 1];
    return !before || !isSameData(before.columns, columns);
  });
  // If a list has no headings, the row directly above it may be its title.
  const [first] = starts;
  const isHeaded = first && Object.keys(detectColumns(rows[first.at] ?? [])).length > 0;
  // With headings in row 3, this takes rows 0 to 2. Without them, row 3 is included as a possible
  // title.
  const top = rows.slice(0, Math.max(0, (first?.at ?? 0) + (isHeaded ? 0 : 1)));
  // One header with a balance column is enough to switch on the balance for the whole sheet. The
  // column is known by its heading or by figures that behave like a running balance.
  const hasBalance = headers.some(({ at }) => {
    const [headings = [], ...below] = rows.slice(at);
    return (
      headings.some((cell) => BALANCE.test(removeCurrencyFromHeading(cell))) ||
      hasRunningBalanceColumn(findAmountColumns(headings, below), below)
    );
  });
  // Calculated once over all rows, so its methods must be asked with sheet-wide row indexes.
  const balance = hasBalance
    ? findProvenCosts(readStatementRows(rows), (at) => readCellPlate(joinCellTexts(rows[at] ?? [])) !== '')
    : null;
  const isRepeated = new Set(headers.map((header) => header.at));
  const tables: ExpenseTable[] = [];
  for (const [index, { at, columns }] of starts.entries()) {
    const end = starts[index + 1]?.at ?? rows.length;
    // A later table takes its title only from the two rows directly above its headings. The first
    // one uses all the text above it.
    const above = index === 0 ? top : rows.slice(at - 2, at).filter(isTitleRow);
    // Empty rows are left out, but the others keep their sheet-wide index. With headings at row 4
    // and row 5 empty, the first row here has rowIndex 6.
    const below = rows
      .slice(at + 1, end)
      .flatMap((row, offset) => (row.length > 0 ? { row, rowIndex: at + 1 + offset } : []));
    const paperDay = readDocumentDate(
      top,
      below.map(({ row }) => row),
      days,
    );
    const table = {
      sheetName: name,
      columns,
      headings: rows[at] ?? [],
      rowsAboveTables: top,
      title: joinCellTexts(above.flat()),
      documentDay: paperDay,
    };
    // Repeated headings inside the table are removed here, or they would be read as lines.
    const lines = yield* linesOf(
      table,
      balance,
      below.filter(({ rowIndex }) => !isRepeated.has(rowIndex)),
      days,
    );
    tables.push({ ...table, lines });
    yield;
  }
  return tables;
}

/**
 * Carries the raw row and a hint for withoutSums, which takes both off again before the line
 * leaves.
 */
interface Read extends ExpenseTableLine {
  readonly row: Row;
  readonly hasPriceOrNumber: boolean;
}

function* linesOf(
  { sheetName, columns, headings, rowsAboveTables, title }: Omit<ExpenseTable, 'lines'>,
  balance: ProvenCosts | null,
  rows: readonly { readonly row: Row; readonly rowIndex: number }[],
  days: DateOptions | undefined,
): Generator<void, readonly ExpenseTableLine[]> {
  // A column the table doesn't have gives index -1 and so an undefined cell, the same as a cell
  // beyond the end of the row.
  const cellOf = (row: Row, column: ExpenseColumn): Cell => row[columns[column] ?? -1];
  const readDay = createDateReader(
    rows.map(({ row }) => cellOf(row, 'date') ?? ''),
    days,
  );
  const grid = rows.map(({ row }) => row);
  const counters = findLineNumberColumns(headings, grid);
  const width = countFirstTableColumns(headings);
  // Line numbers become empty texts instead of being removed, so that each text keeps the index of
  // its column.
  const wordsIn = (row: Row) =>
    row.slice(0, width).map((cell, at) => (counters.includes(at) ? '' : cellText(cell).toLowerCase()));
  const kinds = findCostTypeColumns(columns, headings, grid);
  // A cost column whose heading names no currency counts as shillings.
  const inShillings = kinds.filter((at) => (findOnlyCurrency(cellText(headings[at])) ?? 'TZS') === 'TZS');
  /** Used for a line without a total. */
  const sumOfKinds = (row: Row) => {
    // Currencies aren't added together if shillings are present: 50,000 beside 20 USD gives
    // 50,000. Only if the shilling columns add up to 0 are all columns summed, so 20 USD alone
    // gives 20.
    const [own, all] = [inShillings, kinds].map((each) =>
      each.reduce((sum, at) => sum + readSignedCellAmount(row[at]), 0),
    );
    return own || all || 0;
  };
  const received = kinds.length > 0 ? undefined : findSupplierPaymentColumn(columns, headings, grid);
  // Columns of cost types are left out here because sumOfKinds already reads them.
  const foreign = findForeignCurrencyColumns(headings, columns).filter(({ at }) => !kinds.includes(at));
  const amounts = rows.flatMap(({ row }) => readSignedCellAmount(cellOf(row, 'total')) || []);
  // Amounts that all have a minus are costs. If only some have one, those are credits.
  const areBelowZero = amounts.length > 1 && amounts.every((amount) => amount < 0);
  const headed = (column: ExpenseColumn) => findOnlyCurrency(cellText(headings[columns[column] ?? -1]));
  // Only a starting value: a title between the lines can replace it for the lines below.
  let currencyOfTitle =
    headed('total') ?? findHeadingCurrency([[title], ...rowsAboveTables, [sheetName]]) ?? findTotalsCurrency(grid);
  // If no column names the truck, a title does: that of the sheet, or one between the lines.
  const titles = [headings, ...rowsAboveTables.toReversed()].map(joinCellTexts);
  const named = [title, sheetName, ...titles].map(readTitlePlate).find(Boolean) ?? '';
  // With a truck column, a plate in the title isn't given to lines whose truck cell is empty.
  let truckOfTitle = columns.truck === undefined ? named : '';
  let titleDay: string | null = null;
  const above = rowsAboveTables.toReversed().map((row) => (isTitleRow(row) ? readSectionTitle(row) : ''));
  // "Rusumo Border Services" is the name of a company, not a kind of cost.
  const isKind = (words: string) => readCostKind(words) !== null && words.split(' ').length < 3;
  // The starting section has to name a kind of cost. Titles found later between the lines aren't
  // held to that.
  let section = [[title, ...above].find(Boolean) ?? '', above.find(Boolean) ?? ''].find(isKind) ?? '';
  // In a fuel table, a price without litres means a truck that took no fuel. Elsewhere, it is the price of one piece.
  const least = isQuantityInLitres(columns, headings) ? 0 : 1;
  /** "T 103 DQC 215,000", without date or description, is the sum of that truck's lines. */
  const truckSummed = (row: Row) => {
    const [first = '', ...others] = row.map(cellText).filter(Boolean);
    const isAlone = columns.truck === undefined && others.length === 1 && readDay(cellOf(row, 'date')) === null;
    return isAlone ? readCellPlate(first) : '';
  };
  // If the table opens with such a sum, the trucks stand above their lines. Otherwise these rows
  // don't change the truck.
  const areTrucksAbove = truckSummed(rows[0]?.row ?? []) !== '';
  /** "Job card 772, 19/10/2026, T 938 DBQ" is the title of the lines below it, if no cost names its own truck. */
  const areTrucksTitled = !rows.some(
    ({ row }) => readSignedCellAmount(cellOf(row, 'total')) !== 0 && readCellPlate(joinCellTexts(row)),
  );
  const isTitleOfTruck = (row: Row) =>
    columns.truck === undefined && areTrucksTitled && readCellPlate(joinCellTexts(row)) !== '';
  /** By how many columns litres, price and total are shifted from their headings: -1, 0 or 1. */
  const slipOf = (row: Row): number => {
    // Example: the headings are in columns 3, 4 and 5, but 100, 3,000 and 300,000 stand in 4, 5
    // and 6. Nothing fits at 0, while 100 × 3,000 fits at 1, so the slip is 1. If one of the three
    // columns is missing, there is nothing to check and the slip is 0.
    const places = FIGURES.map((column) => columns[column] ?? -1);
    const makeTotal = (by: number) => {
      const [count = 0, price = 0, made = 0] = places.map((at) => readSignedCellAmount(row[at + by]));
      return count > 0 && price > 1 && isWithinOnePercent(made, count * price);
    };
    if (places.includes(-1) || makeTotal(0)) return 0;
    const litres = cellOf(row, 'qty');
    // A plate in the litres column is proof enough of a shift to the right. Without one, the
    // litres must be empty and the product must fit.
    if (readCellPlate(cellText(litres)) || (readSignedCellAmount(litres) === 0 && makeTotal(1))) return 1;
    return readSignedCellAmount(cellOf(row, 'total')) === 0 && makeTotal(-1) ? -1 : 0;
  };
  yield;
  // The callback changes truckOfTitle, titleDay, currencyOfTitle and section, so rows must be
  // handled in order. A skipped or reordered row would give lines the wrong title.
  const readRows = yield* mapInSteps(rows, ({ row, rowIndex }): Read | readonly Read[] => {
    const slip = slipOf(row);
    const cell = (column: ExpenseColumn): Cell => {
      // In a shifted row the truck column can hold something else, so the plate is looked for in
      // the whole row.
      if (slip !== 0 && column === 'truck') return readCellPlate('', joinCellTexts(row));
      return slip !== 0 && FIGURES.includes(column) ? row[(columns[column] ?? -1) + slip] : cellOf(row, column);
    };
    // Must come before the row's amount is read, since the summed row itself and the lines below
    // it belong to this truck.
    if (areTrucksAbove) truckOfTitle = truckSummed(row) || truckOfTitle;
    const inWords = readQuantityAndPrice(
      cellText(cell('description')) || cellText(cell('type')),
      readSignedCellAmount(cell('total')),
    );
    const price = readSignedCellAmount(cell('unitPrice')) || inWords.price;
    // Missing litres are calculated from the total and the price.
    const count = price > 1 && columns.qty !== undefined ? readSignedCellAmount(cell('total')) / price : 0;
    // A calculated quantity counts only if it is a whole number above 1: 300,000 at 3,000 gives
    // 100, but 301,000 gives 100.33 and is ignored.
    const qty = cellQuantity(cell('qty')) || inWords.qty || (count > 1 && Number.isInteger(count) ? count : 0);
    const stated = (kinds.length > 0 ? sumOfKinds(row) : readSignedCellAmount(cell('total'))) * (areBelowZero ? -1 : 1);
    const beside = foreign.find(({ at }) => readSignedCellAmount(row[at]) !== 0);
    const inForeign = beside ? readSignedCellAmount(row[beside.at]) : 0;
    // The first source that isn't 0 wins. A price of 85,000 without total or quantity gives
    // 85,000, or nothing in a table of litres, where least is 0. A payment in the received column
    // comes last and turns negative, as a credit.
    const gross = stated || inForeign || (qty || least) * price || -readSignedCellAmount(row[received ?? -1]);
    const before = subtractDiscount(gross, readSignedCellAmount(cell('discount')), row);
    // A row without an amount is a title or empty, unless the running balance shows that money
    // moved. It gives no line, but may change what later lines inherit.
    if (before === 0 && !balance?.amountAt(rowIndex)) {
      const isHeading =
        isTitleRow(row) || isTitleOfTruck(row) || (startsWithPlate(row) && readDay(cell('date')) === null);
      const named = columns.truck === undefined ? isHeading && joinCellTexts(row) : cellText(cell('truck'));
      // A row that names no truck keeps the previous one, so an empty row doesn't end a truck's
      // lines.
      truckOfTitle = readTitlePlate(named || '') || truckOfTitle;
      if (isTitleOfTruck(row)) titleDay = findOnlyRowDate(row, days) ?? titleDay;
      if (isTitleRow(row)) {
        currencyOfTitle = findHeadingCurrency([row]) ?? currencyOfTitle;
        titleDay = findOnlyRowDate(row, days) ?? titleDay;
        section = readSectionTitle(row) || section;
      }
      return [];
    }
    const [net, vat] = [(qty || 1) * price, readSignedCellAmount(cell('vat'))];
    const moved = balance?.amountAt(rowIndex) ?? null;
    const isReturned = moved !== null && balance?.settles(rowIndex) && RETURNED_MONEY_WORDS.test(joinCellTexts(row));
    const isPaid =
      moved === null &&
      !readCellPlate(joinCellTexts(row)) &&
      row.some((each) => RECEIVED_PAYMENT_WORDS.test(cellText(each)));
    // Credits are made negative whatever sign the file uses. For other rows, the amount proven by
    // the balance goes before the printed one, and null means there is none.
    const proven = isReturned ? -Math.abs(moved) : isPaid ? -Math.abs(before) : moved;
    const isUnread = /\d/.test(cellText(cell('date'))) && readDay(cell('date')) === null;
    const isFill = qty !== 0 && readCellPlate(cellText(cell('truck'))) !== '';
    const isBalance = row.some((each) => isBalanceLabel(cellText(each)) && !isTotalLabel(each));
    // Balance rows aren't costs. A row with a quantity and a plate is a fill, though, and stays
    // even if the balance didn't move.
    if (!isFill && (isBalance || balance?.movedNothing(rowIndex))) return [];
    const total = proven ?? addMissingVat(before, net, vat);
    const isOfPrice = isWithinOnePercent(before, net);
    // Example: 10 × 1,000 is 10,000, and with VAT of 1,800 it matches a total of 11,800. The price
    // is then net while the total isn't, so the price is dropped below.
    const hasVat = total !== before || (vat !== 0 && isWithinOnePercent(before, net + vat));
    // Goes from the closest evidence to the most distant. The currency of the price counts only if
    // price times quantity makes the total, because a price in dollars can stand beside a total in
    // shillings.
    const currency =
      (beside && (stated === 0 || stated === inForeign) ? beside.currency : null) ??
      findOnlyCurrency(cellText(cell('total'))) ??
      findOnlyCurrency(cellText(cell('currency'))) ??
      (isOfPrice ? (findOnlyCurrency(cellText(cell('unitPrice'))) ?? headed('unitPrice')) : null) ??
      findForeignCurrencyForAmount(row.filter((_, at) => at !== columns.total).map(cellText), before) ??
      currencyOfTitle;
    return {
      rowIndex,
      // Without a date column, the date may stand in the description.
      day: readDay(cell('date')) ?? (columns.date === undefined ? findOnlyRowDate([cell('description')], days) : null),
      titleDay,
      section,
      truck: cellText(cell('truck')) || truckOfTitle || readCellPlate('', joinCellTexts(row)),
      qty,
      // A price without VAT, before a discount or in another currency doesn't fit this total.
      unitPrice: hasVat || before !== gross || (!isOfPrice && headed('unitPrice')) ? 0 : price,
      total,
      currency: currency ?? undefined,
      doubt:
        balance?.settles(rowIndex) && !isReturned
          ? 'left over'
          : hasSeveralTrucks(cell('truck'))
            ? 'several trucks'
            : isUnread
              ? 'no day'
              : undefined,
      readText: (column) => cellText(cell(column)),
      lowerCaseTexts: wordsIn(row),
      row,
      hasPriceOrNumber: price !== 0 || cellText(cell('document')) !== '',
    };
  });
  const costs = findSeparateCostColumns(columns, headings, grid);
  yield;
  // Sums go first, so that a plate in a sum row can't be handed down to the lines below it.
  return withTrucksAbove(withoutSums(readRows.flat(), columns, headings, costs), columns);
}

/** Removes rows that sum up others, and marks those that may do so. */
function withoutSums(
  read: readonly Read[],
  columns: ExpenseColumns,
  headings: Row,
  costs: readonly number[],
): readonly ExpenseTableLine[] {
  const width = Math.max(...Object.values(columns).flatMap((at) => (at === undefined ? [] : at + 1)));
  // A sum in shillings doesn't include lines in dollars.
  const areMixed = read.some(({ currency = 'TZS' }) => currency === 'TZS');
  // One shilling line makes a line of 20 USD count as 0. If all lines are in dollars, they count
  // in full and their sums can still be found.
  const counted = ({ total, currency = 'TZS' }: Read) => (areMixed && currency !== 'TZS' ? 0 : total);
  const settled = resolveCostRows(
    read.map((each, at) => {
      // A line with the same day and truck as the one above counts as merged, since its date may
      // have been inherited. The first line has none above it and counts as own.
      const { day, truck, qty, row, hasPriceOrNumber } = each;
      const above = read[at - 1];
      const isAsAbove = day === above?.day && truck === above?.truck;
      const ownDay = isAsAbove ? 'merged' : 'own';
      return {
        total: counted(each),
        qty,
        hasPriceOrNumber,
        dateSource: day === null ? 'none' : ownDay,
        cells: row.slice(0, width),
      };
    }),
  );
  // Each day may have a column of its own, such as "16/12" and "17/12".
  const dayHeaded = createDateReader(headings);
  let section = '';
  return read.flatMap(({ row, hasPriceOrNumber, ...line }, at): ExpenseTableLine | readonly ExpenseTableLine[] => {
    // The results match the lines by index. An empty one means the row is removed, and its title
    // becomes the section of the lines that follow.
    const cost = settled[at];
    if (!cost) {
      section = readSectionTitle(row);
      return [];
    }
    const { is, total, isShared, totalBelow } = cost;
    // A shared total replaces the line's own, so the unit price no longer fits and is set to 0.
    const whole = {
      ...line,
      section: section || line.section,
      total: isShared ? total : line.total,
      ...(isShared && { unitPrice: 0 }),
      doubt: is === 'open' ? 'sum' : line.doubt,
      totalBelow,
    };
    const parts = isShared ? [] : costs.filter((column) => readSignedCellAmount(row[column]) > 0);
    // Litres, price and filling station belong to the diesel, not to the allowance beside it.
    const counted = parts.find(
      (column) => line.qty > 0 && isWithinOnePercent(readSignedCellAmount(row[column]), line.qty * line.unitPrice),
    );
    // A row with 300,000 for diesel and 50,000 for an allowance gives two lines. Columns that are
    // empty or negative give none, and without any positive one the line stays whole.
    return parts.length === 0
      ? whole
      : parts.map((column, place) => {
          const headed = dayHeaded(headings[column] ?? '');
          const total = readSignedCellAmount(row[column]);
          const isCounted = column === counted;
          return {
            ...whole,
            ...(!isCounted && { qty: 0, unitPrice: 0 }),
            ...{ total, day: headed ?? line.day },
            currency: findOnlyCurrency(cellText(headings[column])) ?? line.currency,
            totalBelow: place === parts.length - 1 ? totalBelow : undefined,
            // The column's heading serves as the type of cost, unless it is a date. In that case
            // the row's own type is kept.
            readText: (each) => {
              if (each === 'supplier' && counted !== undefined && !isCounted) return '';
              return each === 'type' && !headed ? cellText(headings[column]) : line.readText(each);
            },
          };
        });
  });
}

/**
 * A truck that is written once also applies to the lines below it, unless a plate occurs twice in a row. If the
 * description comes before the truck, this is only so for lines without a date.
 */
function withTrucksAbove(
  lines: readonly ExpenseTableLine[],
  { truck, date, description, type }: ExpenseColumns,
): readonly ExpenseTableLine[] {
  // A plate on two lines in a row shows that the file repeats it where it applies, so an empty
  // cell then really means no truck.
  const isWrittenOnce = lines.every((line, at) => !line.truck || line.truck !== lines[at - 1]?.truck);
  if (truck === undefined || !lines[0]?.truck || !isWrittenOnce) return lines;
  // If there is neither a description nor a type, both fall back to the truck's own column and the
  // truck counts as in front.
  const isInFront = Math.min(description ?? truck, type ?? truck) >= truck;
  let last = '';
  return lines.map((line) => {
    const isOfOffice = line.lowerCaseTexts.some((text) => /\b(?:ofisi|office)\b/.test(text));
    const isBelow = !isOfOffice && (isInFront || (date !== undefined && line.day === null));
    // A line that doesn't inherit also clears the truck. After an office cost, lines without a
    // plate stay without one until the next plate is written.
    last = line.truck || (isBelow ? last : '');
    return { ...line, truck: last };
  });
}
