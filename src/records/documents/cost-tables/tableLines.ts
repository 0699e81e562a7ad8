/*
 * Turns the rows of one cost table into lines with their day, truck, amount and doubt. After
 * gathering what holds for the whole table, linesOf reads the rows from top to bottom and hands
 * what one says of day, section and currency to the next, so they must come in the order of the
 * file. Trucks from titles and sums are kept apart by rowIndex and given to the lines only once
 * all rows are read, since a truck may also stand below its cost. Then sums and cash carried over
 * are taken out.
 */
import type { Currency } from '@/core/money/namedCurrency';
import { currencyOfHead, currencyOfTable } from '@/records/documents/amounts/headCurrency';
import { costColumns } from '@/records/documents/columns/costColumns';
import {
  amountOf,
  beginsWithPlate,
  isNear,
  isTitle,
  plateInTitle,
  sectionIn,
  trucksIn,
  withoutPlate,
  withVat,
  wordsOf,
} from '@/records/documents/columns/rowWords';
import { heldApart, placesOfCosts } from '@/records/documents/entries/standsApart';
import { type CostDoubt, IS_FLOAT, IS_PAYMENT, SAYS_RETURNED } from '@/records/documents/expenseFileRow';
import { dayOfRow } from '@/records/documents/sheets/paperDay';
import { cellAmount, cellText, saysSum } from '@/records/documents/sheets/sheetCells';
import { type AboveDay, type DateOptions, monthAbove } from '@/records/documents/sheets/sheetDays';
import { cashBefore, withoutCashAround } from '@/records/documents/sums/cashAround';
import { type Read, withoutSums } from '@/records/documents/sums/linesWithoutSums';
import type { ProvenCosts } from '@/records/documents/sums/provenCosts';
import { isBalanceLabel } from '@/records/statements/balanceLabel';
import { plateNamedIn } from '@/records/trucks/plates';
import type { ExpenseTable, TableLine } from './expenseTables';
import { amountElsewhere, rowsLackingAmount } from './lackingAmounts';
import { currencyOfRow, figuresOf, isOfPrice, type RowFigures } from './rowFigures';
import {
  cellIn,
  currencyHeaded,
  isKind,
  type NumberedRow,
  type Row,
  type TableFacts,
  tableFacts,
  truckSummed,
} from './tableFacts';
import { withDaysAsked, withTrucksAbove } from './trucksAbove';

/** What the rows above tell of those below them. */
interface Above {
  /**
   * The last day read and its month; a title that names a month starts afresh, without a day.
   */
  readonly day: AboveDay;
  /** That of the last title. */
  readonly titleDay: string | null;
  /**
   * Stays the same until a title without amounts names another one.
   */
  readonly section: string;
  readonly currency: Currency | null;
}

/** What a row is: a title, a cost or a balance. */
interface RowRead {
  readonly above: Above;
  /** Whose costs stand around it. */
  readonly truck?: string;
  readonly line?: Read;
  /**
   * The amount stated in a row that is a balance; such a row gives no line.
   */
  readonly balance?: number;
}

/** The section in which a table begins. */
function firstSection({ top, saidOfAll, title, areTitled }: TableFacts['table']): string {
  // Reversed, so that the title nearest to the table wins over one further up.
  const above = top.toReversed().map((row) => (isTitle(row) ? sectionIn(row) : ''));
  const nearest = above.find(Boolean) ?? '';
  // A title that is just the words of all rows on top says nothing of its own; these rows are then
  // looked at one by one.
  const ofTable = title === wordsOf(top.flat()) ? '' : sectionIn([title]);
  const isTitled = areTitled || saidOfAll.length < top.length;
  // Where nothing shows that the table has titles, only words for a kind of cost may name the
  // section.
  return ofTable || (isTitled ? nearest : ([title || nearest, nearest].find(isKind) ?? ''));
}

/** Where no column names the truck, a title does: that of the sheet, or one between the lines. */
function truckTitled({ columns, headings, top, title, sheetName }: TableFacts['table']): string {
  if (columns.truck !== undefined) return '';
  // The table's own title and the sheet's name are asked first, then the headings, then the rows
  // on top from the nearest upwards.
  const titles = [headings, ...top.toReversed()].map(wordsOf);
  return [title, sheetName, ...titles].map(plateInTitle).find(Boolean) ?? '';
}

/**
 * Reads a row that has no amount to count. One that is no title can still give a truck, a month or
 * a day, but leaves section and currency as they were.
 */
function readTitle(row: Row, before: Above, facts: TableFacts): RowRead {
  const { table, days, dayIn, areTrucksTitled } = facts;
  const hasTrucks = table.columns.truck !== undefined;
  const month = monthAbove(row);
  const day = month ? { month } : before.day;
  const isOfTruck = !hasTrucks && areTrucksTitled && plateNamedIn(wordsOf(row)) !== '';
  const isHeading = isTitle(row) || isOfTruck || (beginsWithPlate(row) && dayIn(row, day) === null);
  // With a truck column, only its cell names the truck. Without one, the words of a heading do,
  // and a plate in another row without an amount is passed over.
  const named = hasTrucks ? cellText(cellIn(facts, row, 'truck')) : isHeading ? wordsOf(row) : '';
  const truck = plateInTitle(named);
  const titleDay =
    (isTitle(row) || isOfTruck ? dayOfRow(row, days) : null) ??
    // "21/12/2026, T 103 DQC, Job 4471", above what was done
    (truck && hasTrucks ? dayIn(row, day) : null) ??
    before.titleDay;
  if (!isTitle(row)) return { above: { ...before, day, titleDay }, truck };
  // "Balance brought forward 1,335,000" is no title.
  const section = (row.some((cell) => amountOf(cell) !== 0) ? '' : sectionIn(row)) || before.section;
  return { above: { day, titleDay, section, currency: currencyOfHead([row]) ?? before.currency }, truck };
}

/** What a running balance, or a word for money that came back, says of the amount. */
function provenIn({ row, rowIndex }: NumberedRow, { stated, before }: RowFigures, facts: TableFacts) {
  const { balance, isBalanceOfOther } = facts;
  const inBalance = balance?.amountAt(rowIndex) ?? null;
  // A balance in dollars or litres proves only the direction: where it moved by -40 beside a
  // stated 104,000, the result is -104,000.
  const moved = inBalance && stated && isBalanceOfOther ? Math.sign(inBalance) * Math.abs(before) : inBalance;
  const settles = balance?.settles(rowIndex) === true;
  // A known movement goes before the words of the row. They only turn it negative where the row
  // settles the account and says that money was returned.
  if (moved !== null) {
    const isReturned = settles && SAYS_RETURNED.test(wordsOf(row));
    return { proven: isReturned ? -Math.abs(moved) : moved, isLeftOver: settles && !isReturned };
  }
  // Without a movement, money received becomes negative. Words for a payment count only in a row
  // without a plate, while a column of sides counts in both.
  const isPaid =
    facts.cameIn(row) ||
    (!plateNamedIn(wordsOf(row)) &&
      row.some((each) => [IS_PAYMENT, IS_FLOAT].some((said) => said.test(cellText(each)))));
  return { proven: isPaid ? -Math.abs(before) : null, isLeftOver: settles };
}

/**
 * Gives one doubt at most, so the order matters: a row that is left over is not also asked about
 * its balance, trucks or day.
 */
function doubtOf(
  { row, rowIndex }: NumberedRow,
  ownDay: string | null,
  isLeftOver: boolean,
  facts: TableFacts,
): CostDoubt | undefined {
  if (isLeftOver) return 'left over';
  if (facts.balance?.disproves(rowIndex)) return 'balance';
  if (trucksIn(cellIn(facts, row, 'truck')).length > 1) return 'several trucks';
  // "Not yet", under "Date paid"; "do" is the day above.
  const isUnread = /[\d?]|^(?!ditto)\p{L}{3}/iu.test(cellText(cellIn(facts, row, 'date'))) && ownDay === null;
  return isUnread ? 'no day' : undefined;
}

/**
 * A label up to this length is a balance only in a row without other words of three letters or
 * more.
 */
const CODE_LENGTH = 2;

/** "Balance", or a row by which nothing was owed more or less. */
function isBalance({ row, rowIndex }: NumberedRow, { qty }: RowFigures, facts: TableFacts): boolean {
  // A quantity beside a plate is something that truck got: the row stays a cost even where the
  // balance did not move.
  const isFill = qty !== 0 && plateNamedIn(cellText(cellIn(facts, row, 'truck'))) !== '';
  const texts = row.map(cellText);
  // "CD" is the country, beside what was paid there.
  const saysMore = texts.some((text) => /\p{L}{3}/u.test(withoutPlate(text)) && !isBalanceLabel(text));
  const isCalledSo = texts.some(
    (text) => isBalanceLabel(text) && !saysSum(text) && (text.length > CODE_LENGTH || !saysMore),
  );
  return !isFill && (isCalledSo || facts.balance?.movedNothing(rowIndex) === true);
}

/**
 * Puts a line together from its figures, what the balance proves and what stands above it. A
 * proven total replaces the stated one, and any total that differs from the stated amount leaves
 * the line without a unit price.
 */
function lineOf(
  numbered: NumberedRow,
  figures: RowFigures,
  ownDay: string | null,
  above: Above,
  facts: TableFacts,
): Read {
  const { row, rowIndex } = numbered;
  const { table, days, counters, width } = facts;
  const { qty, price, gross, before } = figures;
  // Without a quantity it is one thing: a price of 85,000 makes a net of 85,000, not of 0.
  const [net, vat] = [(qty || 1) * price, amountOf(cellIn(facts, row, 'vat'))];
  const { proven, isLeftOver } = provenIn(numbered, figures, facts);
  const total = proven ?? withVat(before, net, vat);
  // With a price of 100,000, VAT of 18,000 and 118,000 stated, the price is without its VAT, so
  // unitPrice becomes 0.
  const hasVat = total !== before || (vat !== 0 && isNear(before, net + vat));
  const isOtherPrice = !isOfPrice(figures) && currencyHeaded(facts, 'unitPrice') !== null;
  const discount = Math.abs(amountOf(cellIn(facts, row, 'discount')));
  // Likewise 2 x 50,000 less a discount of 10,000, stated as 90,000: the price is not what each
  // one cost.
  const isLess = before !== gross || (discount > 0 && isNear(before, net - discount));
  const ownNumber = cellAmount(row[counters[0] ?? -1]);
  return {
    rowIndex,
    ...(ownNumber > 0 && { ownNumber }),
    // Without a column for it, it may stand among the words.
    day: ownDay ?? (table.columns.date === undefined ? dayOfRow([cellIn(facts, row, 'description')], days) : null),
    titleDay: above.titleDay,
    section: above.section,
    truck: cellText(cellIn(facts, row, 'truck')),
    qty,
    // A price without VAT, before a discount or in another currency is none of this total.
    unitPrice: hasVat || isLess || isOtherPrice ? 0 : price,
    total,
    currency: currencyOfRow(row, figures, facts, above.currency) ?? undefined,
    doubt: doubtOf(numbered, ownDay, isLeftOver, facts),
    ...(facts.balance?.isTakenOff(rowIndex) && { isTakenOff: true, balances: facts.balance.balancesAt(rowIndex) }),
    fee: facts.balance?.feeAt(rowIndex) ?? 0,
    // Reads a cell by the name of its column, so that later steps such as withTrucksAbove need not
    // know where the columns stand.
    text: (column) => cellText(cellIn(facts, row, column)),
    words: row.slice(0, width).map((cell, at) => (counters.includes(at) ? '' : cellText(cell).toLowerCase())),
    row,
    hasOwnFacts: price !== 0 || cellText(cellIn(facts, row, 'document')) !== '',
  };
}

/**
 * The order decides what a row is: one known to lack its amount is a cost, one without amount or
 * movement is a title, and isBalance tells the rest apart. Asked later, the first kind could pass
 * for a title.
 */
function readRow(numbered: NumberedRow, before: Above, facts: TableFacts, lacksAmount: boolean): RowRead {
  const { row, rowIndex } = numbered;
  const figures = figuresOf(row, facts);
  if (lacksAmount) {
    const line = lineOf(numbered, figures, facts.dayIn(row, before.day), before, facts);
    const elsewhere = amountElsewhere(row, facts);
    // Where no other cell has the amount, the line stays with a total of 0 and a doubt, by which
    // withTrucks still counts it as a cost.
    const own = elsewhere ? { ...elsewhere, qty: 1, unitPrice: 0 } : { total: 0, doubt: 'amount' as const };
    return { above: before, line: { ...line, ...own } };
  }
  const summed = facts.areTrucksSummed ? truckSummed(facts, row, before.day) : '';
  // An amount of 0 is not enough for a title: where the balance moved, the row goes on to be read
  // as a cost or a balance.
  if (figures.before === 0 && !facts.balance?.amountAt(rowIndex)) {
    const title = readTitle(row, before, facts);
    return { ...title, truck: title.truck || summed };
  }
  const ownDay = facts.dayIn(row, before.day);
  // A day that was read holds for the rows below, too; the month above is kept beside it.
  const above = ownDay ? { ...before, day: { ...before.day, day: ownDay } } : before;
  return isBalance(numbered, figures, facts)
    ? { above, truck: summed, balance: figures.before }
    : { above, truck: summed, line: lineOf(numbered, figures, ownDay, above, facts) };
}

/**
 * "Clutch plate and pressure", and below it "bearing, T 476 DMU": above a line that has another truck, the second half of its
 * words is no title. Gives the trucks by their rows as if each stood in its own line.
 */
function withTrucksWrapped(lines: readonly Read[], trucksApart: readonly string[]): readonly string[] {
  const trucks = [...trucksApart];
  let truckBelow = '';
  // From the bottom up, because a line has to know the truck of the line below it, even one that
  // has just been moved there.
  for (const { rowIndex, truck, row } of lines.toReversed()) {
    const wrapped = trucks[rowIndex + 1];
    const own = plateNamedIn(truck || trucks[rowIndex] || '', wordsOf(row));
    const isOfLine = !own && wrapped && truckBelow && truckBelow !== wrapped;
    // With a cost in row 5, "bearing, T 476 DMU" in row 6 and a cost of T 103 DQC in row 7, the
    // plate moves to row 5. Row 6 is emptied, or it would still stand as a title above row 7.
    if (isOfLine) [trucks[rowIndex], trucks[rowIndex + 1]] = [wrapped, ''];
    truckBelow = isOfLine ? wrapped : own;
  }
  return trucks;
}

/** Each line with its truck, or with that of the title or the sum around it. */
function withTrucks(lines: readonly Read[], printedApart: readonly string[]): readonly Read[] {
  const trucksApart = withTrucksWrapped(lines, printedApart);
  const costs = placesOfCosts(
    lines.map(({ row, total, doubt }) => ({
      amount: doubt === 'amount' ? 1 : total,
      saysSum: row.some(saysSum),
    })),
  );
  // placesOfCosts gives places among the lines, while trucks are kept by rowIndex, hence the
  // lookup. A row that already has a truck asks for none around it.
  const truckOf = heldApart(
    costs.flatMap((at) => lines[at]?.rowIndex ?? []).filter((rowIndex) => !trucksApart[rowIndex]),
    trucksApart,
  );
  // The line's own cell goes first, then a truck found for its row, then the one around it, and
  // last a plate anywhere in its words.
  return lines.map((line) => ({
    ...line,
    truck: line.truck || trucksApart[line.rowIndex] || truckOf(line.rowIndex) || plateNamedIn('', wordsOf(line.row)),
  }));
}

/** What the rows of a table cost. */
export function linesOf(
  table: Omit<ExpenseTable, 'lines'>,
  balance: ProvenCosts | null,
  rows: readonly NumberedRow[],
  days: DateOptions | undefined,
): readonly TableLine[] {
  const { columns, headings, top, title, sheetName } = table;
  const grid = rows.map(({ row }) => row);
  const day = { month: monthAbove([...top.flat(), title]) };
  const facts = tableFacts(table, rows, balance, days, day);
  const currency = currencyHeaded(facts, 'total') ?? currencyOfTable([[title], ...top, [sheetName]], grid);
  let above: Above = { day, titleDay: null, section: firstSection(table), currency };
  const trucksApart: string[] = [];
  const named = truckTitled(table);
  // Stored as if this title stood right above the first row: where that has rowIndex 7, it goes to
  // 6.
  if (named) trucksApart[(rows[0]?.rowIndex ?? 1) - 1] = named;
  const [lines, balances]: [Read[], number[]] = [[], []];
  const lacking = rowsLackingAmount(rows, facts);
  for (const row of rows) {
    const read = readRow(row, above, facts, lacking.has(row.rowIndex));
    above = read.above;
    if (read.truck) trucksApart[row.rowIndex] = read.truck;
    if (read.line) lines.push(read.line);
    if (read.balance !== undefined) balances.push(read.balance);
  }
  const costs = costColumns(columns, headings, grid);
  const amountsAbove = top.flat().map(amountOf);
  // Trucks are given out before lines are split up or removed, while each still has its neighbours
  // from the file.
  const ofTrucks = withTrucks(lines, trucksApart);
  // Lines that lacked their amount stay out of the search for sums and cash, and are put back
  // afterwards.
  const [open, stated] = [true, false].map((isOpen) =>
    ofTrucks.filter(({ rowIndex }) => lacking.has(rowIndex) === isOpen),
  ) as [Read[], Read[]];
  const before = cashBefore(stated, balances);
  // Cash from before is the first stated line and no cost. It is left out here, and its total is
  // handed on with the amounts that stand above the table.
  const counted = before ? stated.slice(1) : stated;
  const over = before ? [...amountsAbove, before.total] : amountsAbove;
  const read = withoutSums(counted, columns, headings, costs, [over, balances]);
  // Sorted back into the order of the file, which the last two steps need, as they compare a line
  // with the one before it.
  const inOrder = [...withoutCashAround(read), ...open].toSorted((one, other) => one.rowIndex - other.rowIndex);
  return withDaysAsked(withTrucksAbove(inOrder, columns), columns);
}
