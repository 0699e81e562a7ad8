import { isSameData } from '@/core/json/isSameData';
import type { Currency } from '@/core/money/namedCurrency';
import { costKindIn } from '../expenses/costKind';
import { isBalanceLabel } from '../statements/balanceLabel';
import { readStatementRows } from '../statements/readStatement';
import { withDaysApart } from '../statements/wholeDays';
import { plateNamedIn } from '../trucks/plates';
import { withCardsAsRows } from './cardsAsRows';
import { withCodesExplained } from './codesExplained';
import { readDaysDown, withWeekdays } from './daysAcross';
import { heldApart, placesOfCosts } from './entries/standsApart';
import {
  type Column,
  type Columns,
  costColumns,
  countsLitres,
  detectColumns,
  foreignColumns,
  kindColumns,
  ownWidth,
  receivedColumn,
} from './expenseColumns';
import { type CostDoubt, IS_PAYMENT, SAYS_PAID_BY, SAYS_RETURNED, type StatedTotal } from './expenseFileRow';
import { headersIn } from './expenseHeaders';
import {
  amountOf,
  beginsWithPlate,
  countedInWords,
  currencyInWords,
  isNear,
  isTitle,
  plateInTitle,
  sectionIn,
  trucksIn,
  withoutDiscount,
  withVat,
  wordsOf,
} from './expenseRow';
import { amountColumns, areSameMoney, runningColumns } from './figureColumns';
import { extractUnitPrice } from './fuelWords';
import { currencyOfHead, currencyOfTable } from './headCurrency';
import { withJobsRead } from './jobRows';
import { readLitresDown } from './litresAcross';
import { readMonthsDown } from './monthsAcross';
import { dayOfPaper, dayOfRow } from './paperDay';
import { type ProvenCosts, provenCosts } from './provenCosts';
import { type Cell, cellAmount, cellQuantity, cellText, currencyIn, headingWords, saysSum } from './sheetCells';
import { type AboveDay, type DateOptions, dayOfYearHeaded, dayReader, latestDayIn, monthAbove } from './sheetDays';
import { settleRows } from './sheetFoot';
import { readOnBeside } from './tablesBeside';
import { readTrucksDown } from './trucksAcross';
import { lineCounters } from './twinCosts';
import { withFrontHeaded, withWholeHeadings } from './twoRowHeadings';
import type { SheetCell, SheetGrid, WorkbookSheet } from './workbookRows';
import { isBroken } from './wrappedName';

type Row = readonly SheetCell[];

/** A row that costs something. */
export interface TableLine {
  readonly rowIndex: number;
  /** Where the file counts its lines. */
  readonly ownNumber?: number;
  /** Its own; where days are written once, those below have none. */
  readonly day: string | null;
  /** That of a title above it. */
  readonly titleDay: string | null;
  /** "TYRES", above the lines of that kind. */
  readonly section: string;
  readonly truck: string;
  /** 0 for what isn't stated. */
  readonly qty: number;
  readonly unitPrice: number;
  readonly total: number;
  readonly currency?: Currency;
  readonly doubt?: CostDoubt;
  readonly totalBelow?: StatedTotal;
  /** Its words may say anything, whatever their columns. */
  readonly isBare?: boolean;
  readonly text: (column: Column) => string;
  /** What stands in each column, but for its own number. */
  readonly words: readonly string[];
}

export interface ExpenseTable {
  readonly sheetName: string;
  readonly columns: Columns;
  readonly headings: Row;
  /** What stands over the first table of its sheet. */
  readonly top: SheetGrid;
  /** What the foot of its sheet says of who has paid. */
  readonly paidBy: string;
  /** What stands over this one. */
  readonly title: string;
  /** Its headings come again, each time below a title. */
  readonly areTitled: boolean;
  /** That of the whole paper. */
  readonly paperDay: string | null;
  readonly lines: readonly TableLine[];
}

const BALANCE = /\b(?:balance|salio)\b/;
const OF_AMOUNTS = /\b(?:amount|kiasi|price|bei)\b/;
const LITRES = /\b(?:lita|lit(?:re|er)s?|lts?|ltrs?)\b|\d ?l\b/i;
const isOfLitres = (words: string) => LITRES.test(words) || costKindIn(words) === 'fuel';

/** All tables of a sheet, one below the other. */
export function expenseTablesIn(sheet: WorkbookSheet, days?: DateOptions): readonly ExpenseTable[] {
  const { name } = sheet;
  const explained = withFrontHeaded(withWholeHeadings(withCodesExplained(withCardsAsRows(withDaysApart(sheet.rows)))));
  const rows = readMonthsDown(readTrucksDown(readOnBeside(readDaysDown(readLitresDown(withWeekdays(explained))))));
  const headers = headersIn(rows);
  const starts = headers.filter(({ columns }, index) => {
    const before = headers[index - 1];
    return !before || !isSameData(before.columns, columns);
  });
  // Above a list without headings stands its title, if anything.
  const [first] = starts;
  const isHeaded = first && Object.keys(detectColumns(rows[first.at] ?? [])).length > 0;
  const top = rows.slice(0, Math.max(0, (first?.at ?? 0) + (isHeaded ? 0 : 1)));
  const hasBalance = headers.some(({ at, columns }) => {
    const [headings = [], ...below] = rows.slice(at);
    // Litres alone run on a meter.
    if (columns.qty !== undefined && columns.total === undefined) return false;
    return (
      headings.some((cell) => BALANCE.test(headingWords(cell))) ||
      runningColumns(amountColumns(headings, below), below).length > 0
    );
  });
  const balance = hasBalance
    ? provenCosts(readStatementRows(rows), (at) => plateNamedIn(wordsOf(rows[at] ?? [])) !== '')
    : null;
  const isRepeated = new Set(headers.map((header) => header.at));
  const paidBy = rows
    .map(wordsOf)
    .filter((words) => SAYS_PAID_BY.test(words))
    .join(' ');
  const isAlone = (row: Row = []) => row.filter((cell) => cellText(cell)).length === 1 && sectionIn(row) !== '';
  const filled = rows.flatMap((row, at) => (wordsOf(row) ? { row, at } : []));
  const isBelowTitle = (at: number) => isAlone(rows[at]) || isAlone(filled.findLast((each) => each.at < at)?.row);
  // Without headings of its own, a block begins below the sum of the one before it.
  const beginAnew = filled.some(({ row }, place) => isAlone(row) && filled[place - 1]?.row.some(saysSum));
  const areTitled = (headers.length > 1 || beginAnew) && headers.every(({ at }) => isBelowTitle(at));
  return starts.map(({ at, columns }, index): ExpenseTable => {
    const end = starts[index + 1]?.at ?? rows.length;
    const above = index === 0 ? top : rows.slice(at - 2, at).filter((row) => isTitle(row) && !row.some(saysSum));
    const below = rows
      .slice(at + 1, end)
      .flatMap((row, offset) => (row.length > 0 ? { row, rowIndex: at + 1 + offset } : []));
    const paperDay = dayOfPaper(
      top,
      below.map(({ row }) => row),
      days,
    );
    const ofTable = below.filter(({ rowIndex }) => !isRepeated.has(rowIndex));
    const own = withWordsBelow(withJobsRead(ofTable, columns.total), columns);
    const table = {
      sheetName: name,
      columns,
      headings: rows[at] ?? [],
      top,
      paidBy,
      title: wordsOf(above.flat()),
      areTitled,
      paperDay,
    };
    return {
      ...table,
      lines: linesOf(
        table,
        balance,
        plateInTitle(wordsOf([...top.flat(), ...table.headings])) ? own : withTrucksBelow(own, columns),
        days,
      ),
    };
  });
}

/** "Tyres", above what was paid for them; "Rusumo Border Services" is whose sheet it is. */
const isKind = (words: string) => costKindIn(words) !== null && words.split(' ').length < 3;

interface NumberedRow {
  readonly row: Row;
  readonly rowIndex: number;
}

/** "Air hose, and below it: fitted at Ilula": what wrapped onto the next row is no title of those that follow. */
function withWordsBelow(rows: readonly NumberedRow[], { description, total = -1 }: Columns): readonly NumberedRow[] {
  if (description === undefined) return rows;
  const width = Math.max(0, ...rows.map(({ row }) => cellText(row[description]).length));
  const joined: NumberedRow[] = [];
  for (const each of rows) {
    const [above, words] = [joined.at(-1), cellText(each.row[description])];
    const begun = cellText(above?.row[description]);
    const isAlone = words !== '' && words === wordsOf(each.row) && !/\d/.test(words) && !saysSum(words);
    const goesOn = isAlone && begun !== '' && !isKind(words) && isBroken(begun, words, width);
    if (above && goesOn && amountOf(above.row[total]) !== 0)
      joined[joined.length - 1] = { ...above, row: above.row.with(description, `${begun} ${words}`) };
    else joined.push(each);
  }
  return joined;
}

/** The words of a cost go on in the row of its truck. */
function withTrucksBelow(rows: readonly NumberedRow[], { truck, total = -1 }: Columns): readonly NumberedRow[] {
  const costs = new Set(
    placesOfCosts(rows.map(({ row }) => ({ amount: amountOf(row[total]), saysSum: row.some(saysSum) }))),
  );
  const trucks = rows.map(({ row }, at) => (plateNamedIn('', wordsOf(row)) ? at : undefined));
  if (truck !== undefined || trucks.some((at) => at !== undefined && costs.has(at))) return rows;
  const truckOf = heldApart([...costs], trucks);
  const below = new Map([...costs].map((at) => [at, truckOf(at) ?? at] as const).filter(([at, place]) => place > at));
  const joined = new Set(below.values());
  return rows.flatMap((each, at) => {
    const goesOn = rows[below.get(at) ?? -1]?.row ?? [];
    const row = each.row.map((cell, column) =>
      cellText(goesOn[column]) ? `${cellText(cell)} ${cellText(goesOn[column])}`.trim() : cell,
    );
    return joined.has(at) ? [] : { ...each, row };
  });
}

interface Read extends TableLine {
  readonly row: Row;
  readonly hasOwnFacts: boolean;
}

function linesOf(
  { sheetName, columns, headings, top, title, areTitled }: Omit<ExpenseTable, 'lines'>,
  balance: ProvenCosts | null,
  rows: readonly NumberedRow[],
  days: DateOptions | undefined,
): readonly TableLine[] {
  const cellOf = (row: Row, column: Column): Cell => row[columns[column] ?? -1];
  let aboveDay: AboveDay = { month: monthAbove([...top.flat(), title]) };
  const readDay = dayReader(
    rows.map(({ row }) => cellOf(row, 'date') ?? ''),
    { ...days, near: dayOfYearHeaded(headings[columns.date ?? -1]) ?? latestDayIn([...top.flat(), title]) },
  );
  const dayIn = (row: Row) => readDay(cellOf(row, 'date'), aboveDay);
  const grid = rows.map(({ row }) => row);
  const counters = lineCounters(headings, grid);
  const width = ownWidth(headings);
  const wordsIn = (row: Row) =>
    row.slice(0, width).map((cell, at) => (counters.includes(at) ? '' : cellText(cell).toLowerCase()));
  const kinds = kindColumns(columns, headings, grid);
  const inShillings = kinds.filter((at) => (currencyIn(cellText(headings[at])) ?? 'TZS') === 'TZS');
  /** Without a total, a line costs what stands under its kinds. */
  const sumOfKinds = (row: Row) => {
    const [own, all] = [inShillings, kinds].map((each) => each.reduce((sum, at) => sum + amountOf(row[at]), 0));
    return own || all || 0;
  };
  const received = kinds.length > 0 ? undefined : receivedColumn(columns, headings, grid);
  const foreign = foreignColumns(headings, columns).filter(({ at }) => !kinds.includes(at));
  const amounts = rows.flatMap(({ row }) => amountOf(cellOf(row, 'total')) || []);
  // Taken from an account, all costs have a minus; a few are credits.
  const areBelowZero = amounts.length > 1 && amounts.every((amount) => amount < 0);
  const headed = (column: Column) => currencyIn(cellText(headings[columns[column] ?? -1]));
  const haveOwnAmounts = headings.some((cell, at) => at !== columns.total && OF_AMOUNTS.test(headingWords(cell)));
  /** "ZMW", of the amount beside that "in TZS"; and "FC" beside shillings has signed. */
  const isOfOthers = (currency: string) => headed('total') !== null && (haveOwnAmounts || /^[A-Z]{2}$/.test(currency));
  let currencyOfTitle = headed('total') ?? currencyOfTable([[title], ...top, [sheetName]], grid);
  const movedAt = (rowIndex: number) => Math.abs(balance?.amountAt(rowIndex) ?? 0);
  const besideIn = (row: Row) => foreign.find(({ at }) => amountOf(row[at]) !== 0);
  const ofBoth = rows.flatMap(({ row, rowIndex }) => {
    const [inOther, moved] = [Math.abs(amountOf(row[besideIn(row)?.at ?? -1])), movedAt(rowIndex)];
    return inOther > 0 && moved > 0 && amountOf(cellOf(row, 'total')) !== 0 ? [[inOther, moved] as const] : [];
  });
  /** Of an amount in two currencies, the one counts in which the account runs. */
  const runsInForeign = ofBoth.length > 0 && ofBoth.every(([inOther, moved]) => isNear(inOther, moved));
  // Where no column names the truck, a title does: that of the sheet, or one between the lines.
  const titles = [headings, ...top.toReversed()].map(wordsOf);
  const named = [title, sheetName, ...titles].map(plateInTitle).find(Boolean) ?? '';
  const trucksApart: string[] = [];
  if (columns.truck === undefined && named) trucksApart[(rows[0]?.rowIndex ?? 1) - 1] = named;
  let titleDay: string | null = null;
  const above = top.toReversed().map((row) => (isTitle(row) ? sectionIn(row) : ''));
  const ofTable = title === wordsOf(top.flat()) ? '' : sectionIn([title]);
  const nearest = above.find(Boolean) ?? '';
  let section = ofTable || (areTitled ? nearest : ([title || nearest, nearest].find(isKind) ?? ''));
  // A price alone is a truck without fuel; elsewhere it is that of one thing.
  const least = countsLitres(columns, headings) ? 0 : 1;
  /** "T 103 DQC 215,000", without a day or a word: what its lines come to, below it where the first row is one. */
  const truckSummed = (row: Row) => {
    const [first = '', ...others] = row.map(cellText).filter(Boolean);
    const isAlone = columns.truck === undefined && others.length === 1 && dayIn(row) === null;
    return isAlone ? plateNamedIn(first) : '';
  };
  /** "TZS 3,100 per litre", above lines that may only tell how many */
  const pricing = top.map(wordsOf).find((words) => extractUnitPrice(words)) ?? '';
  const priceAbove = extractUnitPrice(pricing) ?? 0;
  const isOfLitresOnly = columns.unitPrice === undefined && columns.total === undefined && kinds.length === 0;
  const priceOfAll = isOfLitresOnly ? priceAbove : 0;
  const areTrucksAbove = truckSummed(rows[0]?.row ?? []) !== '';
  /** "Job card 772, 19/10/2026, T 938 DBQ" stands above what was done, where no cost names its own truck. */
  const areTrucksTitled = !rows.some(({ row }) => amountOf(cellOf(row, 'total')) !== 0 && plateNamedIn(wordsOf(row)));
  const isTitleOfTruck = (row: Row) =>
    columns.truck === undefined && areTrucksTitled && plateNamedIn(wordsOf(row)) !== '';
  /** A balance in dollars or litres proves no shillings. */
  const isBalanceOfOther = areSameMoney(
    rows.map(({ row, rowIndex }) => [movedAt(rowIndex), Math.abs(amountOf(cellOf(row, 'total')))]),
  );
  const balances: number[] = [];
  const read = rows.flatMap(({ row, rowIndex }): Read | readonly Read[] => {
    const cell = (column: Column) => cellOf(row, column);
    const summed = areTrucksAbove ? truckSummed(row) : '';
    if (summed) trucksApart[rowIndex] = summed;
    const named = countedInWords(cellText(cell('description')) || cellText(cell('type')), amountOf(cell('total')));
    // "Lita 200" and "@ 3,100", each in a column of its own.
    const isBare = named.qty === 0 && columns.qty === undefined && columns.unitPrice === undefined;
    const words = wordsOf(row);
    const inWords = isBare && isOfLitres(words) ? countedInWords(words, amountOf(cell('total'))) : named;
    const price = amountOf(cell('unitPrice')) || inWords.price || priceOfAll;
    // Left out, the litres follow from the others.
    const count = price > 1 && columns.qty !== undefined ? amountOf(cell('total')) / price : 0;
    const qty = cellQuantity(cell('qty')) || inWords.qty || (count > 1 && Number.isInteger(count) ? count : 0);
    const beside = besideIn(row);
    const inColumns = kinds.length > 0 ? sumOfKinds(row) : amountOf(cell('total'));
    const stated = beside && runsInForeign ? 0 : inColumns * (areBelowZero ? -1 : 1);
    const inForeign = beside ? amountOf(row[beside.at]) : 0;
    const gross = stated || inForeign || (qty || least) * price || -amountOf(row[received ?? -1]);
    const before = withoutDiscount(gross, amountOf(cell('discount')), row);
    if (before === 0 && !balance?.amountAt(rowIndex)) {
      const month = monthAbove(row);
      aboveDay = month ? { month } : aboveDay;
      const isHeading = isTitle(row) || isTitleOfTruck(row) || (beginsWithPlate(row) && dayIn(row) === null);
      const named = columns.truck === undefined ? isHeading && wordsOf(row) : cellText(cell('truck'));
      const truck = plateInTitle(named || '');
      if (truck) trucksApart[rowIndex] = truck;
      if (isTitleOfTruck(row)) titleDay = dayOfRow(row, days) ?? titleDay;
      // "21/12/2026, T 103 DQC, Job 4471", above what was done
      if (truck && columns.truck !== undefined) titleDay = dayIn(row) ?? titleDay;
      if (isTitle(row)) {
        currencyOfTitle = currencyOfHead([row]) ?? currencyOfTitle;
        titleDay = dayOfRow(row, days) ?? titleDay;
        // "Balance brought forward 1,335,000" is no title.
        section = (row.some((cell) => amountOf(cell) !== 0) ? '' : sectionIn(row)) || section;
      }
      return [];
    }
    const [net, vat] = [(qty || 1) * price, amountOf(cell('vat'))];
    const inBalance = balance?.amountAt(rowIndex) ?? null;
    const moved = inBalance && stated && isBalanceOfOther ? Math.sign(inBalance) * Math.abs(before) : inBalance;
    const isReturned = moved !== null && balance?.settles(rowIndex) && SAYS_RETURNED.test(wordsOf(row));
    const isPaid = moved === null && !plateNamedIn(wordsOf(row)) && row.some((each) => IS_PAYMENT.test(cellText(each)));
    const proven = isReturned ? -Math.abs(moved) : isPaid ? -Math.abs(before) : moved;
    const ownDay = dayIn(row);
    aboveDay = ownDay ? { ...aboveDay, day: ownDay } : aboveDay;
    const isUnread = /[\d?]/.test(cellText(cell('date'))) && ownDay === null;
    const isFill = qty !== 0 && plateNamedIn(cellText(cell('truck'))) !== '';
    const isBalance = row.some((each) => isBalanceLabel(cellText(each)) && !saysSum(each));
    if (!isFill && (isBalance || balance?.movedNothing(rowIndex))) {
      balances.push(before);
      return [];
    }
    const total = proven ?? withVat(before, net, vat);
    const isOfPrice = isNear(before, net);
    const hasVat = total !== before || (vat !== 0 && isNear(before, net + vat));
    const currency =
      (beside && (stated === 0 || stated === inForeign) ? beside.currency : null) ??
      currencyIn(cellText(cell('total'))) ??
      (isOfOthers(cellText(cell('currency'))) ? null : currencyIn(cellText(cell('currency')))) ??
      (isOfPrice ? (currencyIn(cellText(cell('unitPrice'))) ?? headed('unitPrice')) : null) ??
      currencyInWords(row.filter((_, at) => at !== columns.total).map(cellText), before) ??
      (qty > 1 && priceAbove > 0 && isNear(before, qty * priceAbove) ? currencyIn(pricing) : null) ??
      currencyOfTitle;
    const ownNumber = cellAmount(row[counters[0] ?? -1]);
    return {
      rowIndex,
      ...(ownNumber > 0 && { ownNumber }),
      // Without a column for it, it may stand among the words.
      day: ownDay ?? (columns.date === undefined ? dayOfRow([cell('description')], days) : null),
      titleDay,
      section,
      truck: cellText(cell('truck')),
      qty,
      // A price without VAT, before a discount or in another currency is none of this total.
      unitPrice: hasVat || before !== gross || (!isOfPrice && headed('unitPrice')) ? 0 : price,
      total,
      currency: currency ?? undefined,
      doubt:
        balance?.settles(rowIndex) && !isReturned
          ? 'left over'
          : trucksIn(cell('truck')).length > 1
            ? 'several trucks'
            : isUnread
              ? 'no day'
              : undefined,
      text: (column) => cellText(cell(column)),
      words: wordsIn(row),
      row,
      hasOwnFacts: price !== 0 || cellText(cell('document')) !== '',
    };
  });
  const costsRead = placesOfCosts(read.map(({ row, total }) => ({ amount: total, saysSum: row.some(saysSum) })));
  const truckOf = heldApart(
    costsRead.flatMap((at) => read[at]?.rowIndex ?? []).filter((rowIndex) => !trucksApart[rowIndex]),
    trucksApart,
  );
  const withTrucks = read.map((line) => ({
    ...line,
    truck: line.truck || trucksApart[line.rowIndex] || truckOf(line.rowIndex) || plateNamedIn('', wordsOf(line.row)),
  }));
  const costs = costColumns(columns, headings, grid);
  const amountsAbove = top.flat().map(amountOf);
  return withTrucksAbove(withoutSums(withTrucks, columns, headings, costs, [amountsAbove, balances]), columns);
}

const SAYS_TOTAL = /^(?:sub\W*)?(?:jumla|totals?)\b(?: (?:ya|for|of)\b)?/i;

/** "Mkuki Energies", below what was bought there, or "TYRES" with what the lines below it come to */
function sectionsOfSums(read: readonly Read[], isSum: (at: number) => boolean): (at: number) => string {
  const sums = read.flatMap(({ row }, at) => (isSum(at) ? { at, words: sectionIn(row) } : []));
  return (at) => {
    const above = sums.findLast((sum) => sum.at < at)?.words ?? '';
    const below = sums.find((sum) => sum.at > at)?.words ?? '';
    const name = SAYS_TOTAL.test(below) ? sectionIn([below.replace(SAYS_TOTAL, '').trim()]) : '';
    return name.includes(' ') ? name : SAYS_TOTAL.test(above) ? '' : above;
  };
}

/** Leaves out what sums up others, and says which lines may do so. */
function withoutSums(
  read: readonly Read[],
  columns: Columns,
  headings: Row,
  costs: readonly number[],
  [above, balances]: readonly [readonly number[], readonly number[]],
): readonly TableLine[] {
  const width = Math.max(...Object.values(columns).flatMap((at) => (at === undefined ? [] : at + 1)));
  // A sum in shillings counts no dollars.
  const areMixed = read.some(({ currency = 'TZS' }) => currency === 'TZS');
  const counted = ({ total, currency = 'TZS' }: Read) => (areMixed && currency !== 'TZS' ? 0 : total);
  const settled = settleRows(
    read.map((each, at) => {
      const { day, truck, qty, row, hasOwnFacts, text } = each;
      const above = read[at - 1];
      const isAsAbove = day === above?.day && truck === above?.truck;
      const ownDay = isAsAbove ? 'merged' : 'own';
      return {
        total: counted(each),
        qty,
        truck,
        hasOwnFacts,
        isNumbered: text('document') !== '',
        day: day === null ? 'none' : ownDay,
        // "Jumla T 619 DKW" sums up the lines below that truck's title.
        cells: day === null || columns.truck !== undefined ? row.slice(0, width) : [...row.slice(0, width), truck],
      };
    }),
    above,
    balances,
  );
  // "16/12", "17/12": a column for each day.
  const dayHeaded = dayReader(headings);
  const sectionAt = sectionsOfSums(read, (at) => !settled[at]);
  return read.flatMap(({ row, hasOwnFacts, ...line }, at): TableLine | readonly TableLine[] => {
    const cost = settled[at];
    if (!cost) return [];
    const { is, total, isShared, totalBelow, isUnproven } = cost;
    const whole = {
      ...line,
      section: line.section || sectionAt(at),
      total: isShared ? total : line.total,
      ...(isShared && { unitPrice: 0 }),
      doubt: is !== 'cost' ? 'sum' : (line.doubt ?? (isUnproven ? 'total' : undefined)),
      totalBelow,
      ...(is === 'bare' && {
        isBare: true,
        text: (column: Column) => (column === 'description' ? wordsOf(row.filter((cell) => amountOf(cell) === 0)) : ''),
      }),
    };
    const parts = isShared || is === 'bare' ? [] : costs.filter((column) => amountOf(row[column]) > 0);
    // The litres, their price and the station are those of the diesel, not of the allowance beside it.
    const counted = parts.find((column) => line.qty > 0 && isNear(amountOf(row[column]), line.qty * line.unitPrice));
    return parts.length === 0
      ? whole
      : parts.map((column, place) => {
          const headed = dayHeaded(headings[column] ?? '');
          const total = amountOf(row[column]);
          const isCounted = column === counted;
          return {
            ...whole,
            ...(!isCounted && { qty: 0, unitPrice: 0 }),
            ...{ total, day: headed ?? line.day },
            currency: currencyIn(cellText(headings[column])) ?? line.currency,
            totalBelow: place === parts.length - 1 ? totalBelow : undefined,
            text: (each) => {
              if (each === 'supplier' && counted !== undefined && !isCounted) return '';
              const [kind, said] = [headed ? '' : cellText(headings[column]), line.text(each)];
              if (each === 'type') return kind || said;
              // "Driver signed" beside it doesn't say what it was for.
              const isRemark = each === 'description' && said && costKindIn(said) === null;
              return isRemark ? `${kind} ${said}`.trim() : said;
            },
          };
        });
  });
}

/** Where so many lines have their own truck for each without one, none stands for others. */
const OWN_TRUCKS = 4;

/**
 * A truck that is written once stands for the lines below it, up to the next one. Where a plate comes twice in a row, each
 * line has its own, and one without is of no truck; so is one with a text in front of the empty cell, unless its day stands
 * above, too. Where a truck comes again, a line with its own day is also of no other; so is one with its own voucher, where
 * nearly all lines have their truck.
 */
function withTrucksAbove(
  lines: readonly TableLine[],
  { truck, date, description, type }: Columns,
): readonly TableLine[] {
  const isWrittenOnce = lines.every((line, at) => !line.truck || line.truck !== lines[at - 1]?.truck);
  if (truck === undefined || !lines[0]?.truck || !isWrittenOnce) return lines;
  const isInFront = Math.min(description ?? truck, type ?? truck) >= truck;
  const named = lines.flatMap((line) => line.truck || []);
  const comesAgain = new Set(named).size < named.length && date !== undefined && date < truck;
  const areOwn = named.length >= (lines.length - named.length) * OWN_TRUCKS;
  let last = '';
  return lines.map((line) => {
    const isOfOffice = line.words.some((text) => /\b(?:ofisi(?:ni)?|office)\b/.test(text));
    const isAlone = isOfOffice || (areOwn && line.day !== null && line.text('document') !== '');
    const isBelow =
      !isAlone && ((isInFront && !(comesAgain && line.day !== null)) || (date !== undefined && line.day === null));
    // "STORE SO-0119" stands for what was ordered with it, and for no line of another day.
    last = line.truck || (isBelow && (line.day === null || plateNamedIn(last)) ? last : '');
    return { ...line, truck: last };
  });
}
