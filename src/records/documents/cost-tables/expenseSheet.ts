/*
 * Turns the sheets of a workbook into expense rows, with credits for money that came in. Each
 * sheet is split into tables, price lists are left out, and rowsOf makes the rows of each
 * remaining table. It first builds small readers from the headings and the head of the table, then
 * applies them line by line, carrying the day downwards, so lines must be kept in their order.
 * Once all tables are read they are compared with each other: repeated rows are marked, and sums
 * over several sheets are dropped. Doubtful lines are mostly kept, with a doubt that says why.
 */
import { businessDay } from '@/core/time/businessTime';
import { currencyOfHead } from '@/records/documents/amounts/headCurrency';
import { countsLitres, detectColumns } from '@/records/documents/columns/columnHeadings';
import { HOLDS_MONEY } from '@/records/documents/columns/columnsOfWords';
import { LABOUR } from '@/records/documents/columns/costColumns';
import {
  areOutcomes,
  isDenied,
  isNotThrough,
  isPostedStatusInFile,
  isRefusedInFile,
  saysFailedAside,
  saysNo,
  saysYes,
} from '@/records/documents/columns/lineStatus';
import { trucksIn, withoutPlate } from '@/records/documents/columns/rowWords';
import { withFiguresTaken } from '@/records/documents/entries/accountOfFigures';
import { CELL_BORDER } from '@/records/documents/entries/linePieces';
import {
  type Credit,
  type ExpenseFileRow,
  IS_PLANNED,
  wholeFigures,
  withCredits,
  withOddAsked,
} from '@/records/documents/expenseFileRow';
import { OF_MONTH } from '@/records/documents/layouts/monthsAcross';
import { OWN_FUNDS } from '@/records/documents/own-accounts/paidOnPaper';
import { fileTitle } from '@/records/documents/pickedFile';
import { dayOfPaper } from '@/records/documents/sheets/paperDay';
import { cellAmount, cellText, isNothing, normalizeHeader } from '@/records/documents/sheets/sheetCells';
import {
  areMonthsFirst,
  dayInFileName,
  inferExpenseMonthDateFromFileName,
  inferExpenseMonthFromFileName,
} from '@/records/documents/sheets/sheetDays';
import type { SheetCell, WorkbookSheet } from '@/records/documents/sheets/workbookRows';
import { isSummary } from '@/records/documents/sums/summaryTables';
import { withDayPaidBelow } from '@/records/documents/whole-file/paidLater';
import { readCreditNotes } from '@/records/documents/whole-file/reversals';
import { withTwins } from '@/records/documents/whole-file/twinCosts';
import { costKindIn } from '@/records/expenses/costKind';
import { settledColumns } from '@/records/invoices/customer-statements/settledColumns';
import { printedFigure } from '@/records/statements/printedFigure';
import { formatSystemTruckPlate, plateNamedIn } from '@/records/trucks/plates';
import { isDieselTable, readLabelledSupplier, readTransporterFromDieselSheet } from './dieselSheet';
import { type ExpenseTable, expenseTablesIn, type TableLine } from './expenseTables';
import { outOfThousands, saysThousands } from './inThousands';
import { rateOf } from './rateColumn';

/** What a line says of itself. */
type Named = Pick<ExpenseFileRow, 'description' | 'expenseTypeName' | 'routeHint' | 'supplierName'>;

function namesOfDiesel(table: ExpenseTable): (line: TableLine) => Named {
  const transporter = readTransporterFromDieselSheet(table.saidOfAll, table.sheetName);
  // Where titles part the table, each may name a supplier of its own. A supplier labelled in the
  // head comes before those titles, and a supplier in the line itself before both.
  const isOfAll = !table.areTitled || readLabelledSupplier(table.saidOfAll) !== '';
  return ({ text, section }) => {
    const place = text('route') || text('description');
    return {
      description: place ? `Diesel ${place}` : 'Diesel',
      expenseTypeName: 'Diesel',
      routeHint: place,
      supplierName: text('supplier') || (isOfAll || !section ? transporter : section),
    };
  };
}

function namesOfExpenses(table: ExpenseTable): (line: TableLine, position: number) => Named {
  const isOfFuel = countsLitres(table.columns, table.headings);
  const supplier = readLabelledSupplier(table.saidOfAll);
  const work = table.headings.flatMap((cell, at) => (LABOUR.test(normalizeHeader(cell)) ? at : []));
  // "Merchant" tells how it was paid, where another column tells what for.
  const areKinds = table.columns.description === undefined || table.lines.some(({ text }) => costKindIn(text('type')));
  // Columns that were not found add undefined to the set, which equals no index, so it does no
  // harm.
  const known = new Set(Object.values(table.columns));
  // "Jina | Siku | Jumla": who got it is all that a line says.
  const nameBeside = (words: readonly string[]) =>
    (words.find((cell, at) => !known.has(at) && /\p{L}{3}/u.test(cell)) ?? '').replace(/(?<!\p{L})\p{L}/gu, (letter) =>
      letter.toUpperCase(),
    );
  return ({ text, section, words }, position) => {
    const described = isNothing(text('description')) ? '' : text('description');
    // The type is ignored where its column doesn't tell kinds of cost and the line has a
    // description: "Cash" beside "Lunch" would name a cost wrongly.
    const type = areKinds || !described ? text('type') : '';
    // Without a description of its own, such a type becomes the description, and so may also serve
    // as the route hint below.
    const description = described || (areKinds ? '' : type);
    // "200 Ltrs", under whichever heading.
    const unnamed = isOfFuel || /\d\s*(?:l|lita|li?te?rs?|li?tres?|lts?)\b/i.test(text('qty')) ? 'Diesel' : 'Expense';
    // "LUKU", where others have their truck.
    const beside = plateNamedIn(text('truck')) ? withoutPlate(text('truck')) : text('truck');
    // "Parts, Labour, Total" beside the number of a job: what it was for is the work.
    const isOfJob = work.length > 0 && !(type || description);
    // A labour column makes it a repair in two cases: the line has neither type nor description,
    // or it names spares and has an amount for labour, as with parts of 70,000 and labour of
    // 25,000.
    const isOfWork =
      isOfJob || (costKindIn(type || description) === 'spares' && work.some((at) => cellAmount(words[at]) > 0));
    const inPlaceOfTruck = /\p{L}{3}/u.test(beside) ? beside : '';
    // The first that isn't empty wins, from what was bought down to whoever is named in an unknown
    // column. The order matters: a supplier or a document number tells less of a cost than its
    // section or route.
    const named =
      description ||
      type ||
      inPlaceOfTruck ||
      section ||
      text('route') ||
      text('supplier') ||
      text('document') ||
      nameBeside(words);
    // Position counts from zero, so the third line without any name becomes "Expense row 3". Fuel
    // without a name stays "Diesel".
    return {
      description: named || (unnamed === 'Diesel' ? unnamed : `Expense row ${position + 1}`),
      expenseTypeName:
        (isOfWork ? 'Repair' : type || description) || (costKindIn(inPlaceOfTruck) ? inPlaceOfTruck : unnamed),
      routeHint: text('route') || (table.columns.route === undefined ? description : ''),
      supplierName: text('supplier') || supplier,
    };
  };
}

function trailerOf(truck: string): Pick<ExpenseFileRow, 'trailerHint'> {
  // In "T 105 DYL / T 619 DKW" the second plate is the trailer. What follows the slash is dropped
  // if no plate is found in it.
  const trailer = plateNamedIn(truck.split('/')[1] ?? '');
  return trailer ? { trailerHint: trailer } : {};
}

/** "Fuel summary by truck": no fills, but what they come to. */
const SUMS_UP = /\b(?:summary|muhtasari|recap|consolidated)\b/i;

/**
 * Enough by itself, anywhere in a heading. PAID has to be the whole heading, and counts only if
 * some cell below it says whose money it was.
 */
const PAID_FROM =
  /\b(?:paid (?:by|from|with|via)|imelipwa (?:na|kutoka)|source(?: of funds)?|chanzo|till|petty cash)\b/;
/** It heads a yes, an amount, or whoever has paid. */
const PAID = /^(?:(?:i|zi|ya)?(?:li|me)lipwa|(?:a|m)li[yo]*lip[aw]+|mlipaji|paid|payer|malipo|payment)$/;
const SAYS_WHOSE = /\b(?:petty|cash|float|till|driver|dereva|mkopo|deni|credit)\b/i;

/** "Cash Tunduma", under whichever heading. */
function paidFromOf({ headings, columns, lines }: ExpenseTable): (line: TableLine) => string {
  const namesPayers = (at: number) => lines.some(({ words }) => SAYS_WHOSE.test(words[at] ?? ''));
  const headed = headings.findIndex((cell, at) => {
    const heading = normalizeHeader(cell);
    // The column of amounts is left out, because "Paid" may well head the amounts themselves.
    return at !== columns.total && (PAID_FROM.test(heading) || (PAID.test(heading) && namesPayers(at)));
  });
  const others = [columns.description, columns.type, columns.supplier];
  // "Bado", where others say "Amelipwa"
  const tellsPaid = (at: number) => lines.some(({ words }) => /lipwa$/.test(words[at] ?? '') && saysYes(words[at]));
  // A headed column decides even where its cell is empty, since an empty text doesn't pass on to
  // the next choice. If no column is headed, the index is -1, which gives undefined, and the cells
  // are searched: first for a "no" in a column where others were paid, then for a source of money.
  // Description, type and supplier count there only if they name own funds.
  return ({ words }) =>
    words[headed] ??
    (words.some((text, at) => saysNo(text) && tellsPaid(at)) ? 'unpaid' : undefined) ??
    words.find((text, at) => OWN_FUNDS.test(text) || (!others.includes(at) && HOLDS_MONEY.test(text))) ??
    '';
}

const FEE = /^(?:\w+ )?(?:fees?|ada|makato|tozo|commission)$/;
/** What was taken to pay a cost is a small part of it. */
const LEAST_TIMES = 5;

/** In a column of its own, unless another amount shows that the cost has it already. */
function feeOf({ headings, columns }: ExpenseTable): (line: TableLine) => number {
  // A fee in the column of amounts is the cost itself, not something taken on top of it.
  const headed = headings.findIndex((cell, at) => at !== columns.total && FEE.test(normalizeHeader(cell)));
  return ({ words, total }) => {
    const fee = Math.abs(cellAmount(words[headed]));
    const others = words.flatMap((cell, at) =>
      at === headed || at === columns.total ? [] : (printedFigure(cell)?.size ?? []),
    );
    // The other figures count one by one and added up, as the total may be made of several parts
    // and the fee.
    const parts = [...others, others.reduce((sum, part) => sum + part, 0)];
    // With 100,000 and a fee of 2,000 beside a total of 102,000, the fee is in the total already
    // and would be counted twice. The margin allows for a cent of rounding.
    const isWithin = parts.some((part) => Math.abs(part + fee - total) < 0.011);
    // The fee has to be less than a fifth of the total: 2,000 beside 10,000 is no fee, beside
    // 10,001 it is.
    return headed >= 0 && fee * LEAST_TIMES < total && !isWithin ? fee : 0;
  };
}

const LONGEST_BESIDE = 80;

/** A word, or the number of an order */
const TELLS = /\p{L}{3}|\p{L}{2}\W?\d{3}/u;

/** The texts of a line under headings that nobody knows; a "yes" says what its heading does. */
function besideOf({ columns, headings }: ExpenseTable): (line: TableLine) => string {
  // Setting status to undefined takes its column out of the known ones, so words written there are
  // kept too.
  const known = new Set(Object.values({ ...columns, status: undefined }));
  return ({ words }) =>
    words
      .map((text, at) => (/^(?:yes|ndi?yo|y|✓)$/i.test(text) ? cellText(headings[at]).toLowerCase() : text))
      .filter((text, at) => !known.has(at) && TELLS.test(text))
      .join(' ')
      .slice(0, LONGEST_BESIDE);
}

/** "Quotation", in whichever column; "Quotation 551" may be what the work was ordered by. */
const saysPlanned = (text: string) => IS_PLANNED.test(text) && !/\d/.test(text);

/**
 * Takes only lines below nothing: -5,000,000 becomes a credit of 5,000,000, with its day in front
 * of the text. Any other line gives an empty list.
 */
function creditOf({ total, day, text, currency, words }: TableLine): readonly Credit[] {
  const named = text('description') || text('type') || text('document');
  const said = named || (words.find((cell) => /\p{L}{3}/u.test(cell)) ?? '');
  return total < 0 ? [{ text: `${day ?? ''} ${said}`.trim(), total: -total, currency }] : [];
}

function rowsOf(table: ExpenseTable, fileName: string, dayOfAll: string | null): readonly ExpenseFileRow[] {
  const isDiesel = isDieselTable(table);
  const [feeIn, rateIn] = [feeOf(table), rateOf(table)];
  const [paidFrom, beside] = [paidFromOf(table), besideOf(table)];
  const [ofDiesel, ofExpenses] = [namesOfDiesel(table), namesOfExpenses(table)];
  // "Posho" may have a column beside the diesel.
  const isFuel = ({ text, isBare }: TableLine) =>
    isDiesel && !isBare && (costKindIn(text('type')) ?? 'fuel') === 'fuel';
  const namesOf = (line: TableLine, position: number) => (isFuel(line) ? ofDiesel(line) : ofExpenses(line, position));
  // Written once, a day also stands for the lines below it.
  const ofFile = isDiesel && inferExpenseMonthFromFileName(fileName) !== undefined;
  // From the nearest source to the farthest: the paper itself, the name of its sheet, the day of
  // the whole workbook, the name of the file. Diesel files named for a month skip all of these and
  // take the day from that name.
  const dayOfFile = ofFile
    ? inferExpenseMonthDateFromFileName(fileName)
    : (table.paperDay ?? dayInFileName(table.sheetName) ?? dayOfAll ?? dayInFileName(fileName));
  // Today stands in where no day is known, so that each row has one. isDated remembers that it was
  // made up, and the rows are marked undated until a line or title brings a real day.
  let day = dayOfFile ?? businessDay();
  let isDated = dayOfFile !== null;
  let titleDay: string | null = null;
  // Each sheet may be named for its supplier, or once more for its till.
  const head = table.saidOfAll.flatMap((row) => row.map(cellText).filter(Boolean)).join(' ');
  // "Sheet1" tells nothing, and a name that the head already has would only stand twice in the
  // letterhead.
  const isNamed = /^sheet ?\d+$/i.test(table.sheetName) || head.toLowerCase().includes(table.sheetName.toLowerCase());
  const letterhead = [head, isNamed ? '' : table.sheetName, table.paidBy].filter(Boolean).join(' ');
  // A row above the table that has its own words over the amounts is speaking of several columns.
  // A word for plans elsewhere in it is then about another column and must not make these costs
  // planned.
  const isOfOtherColumn = (row: readonly SheetCell[]) => {
    const own = cellText(row[table.columns.total ?? -1]);
    return own !== '' && !IS_PLANNED.test(own);
  };
  // "Makadirio" may head the column beside what was paid.
  const planned = [...table.top.filter((row) => !isOfOtherColumn(row)).flat(), table.sheetName, table.paidBy];
  const isPlanned = IS_PLANNED.test([...planned, fileTitle(fileName)].map(cellText).join(' '));
  const isOfMonth = SUMS_UP.test(`${letterhead} ${fileName}`);
  // "Escort from - to" heads the ways of escorts.
  const headed = [table.columns.total, table.columns.route].map((at) => normalizeHeader(table.headings[at ?? -1]));
  // Stands in as the section of lines that have none.
  const kindOfAll = headed.find((heading) => costKindIn(heading)) ?? '';
  const isOfMonths = table.headings.includes(OF_MONTH);
  const currencyOfFile = currencyOfHead([[fileTitle(fileName)]]);
  const isInThousands = saysThousands([...table.top, table.headings].flat());
  // Has to come before all that compares or adds up totals, or amounts of one table would differ
  // by a factor of a thousand.
  const lines = isInThousands ? table.lines.map(outOfThousands) : table.lines;
  // Works from top to bottom and changes day, titleDay and isDated on its way, so lines can't be
  // filtered or sorted before it.
  const dated = lines.map((line) => {
    // A title gives its day only where it changes. Under a title of 4 March, a line dated 5 March
    // also dates the lines below it, until the next title.
    if (line.titleDay !== titleDay) day = line.titleDay ?? day;
    titleDay = line.titleDay;
    day = line.day ?? day;
    isDated ||= (line.day ?? line.titleDay) !== null;
    // Undated are lines before the first known day, and those doubted for having none, even though
    // a day is carried down to them.
    return { ...line, day, isUndated: !isDated || (line.doubt === 'no day' && line.day === null) };
  });
  // Its answers go by the position of a line in dated. The rows below look them up by the same
  // position, so both must go through the same list.
  const { reversed, lowered, areOfCosts } = readCreditNotes(
    dated.map(({ text, ...line }) => ({
      ...line,
      plate: plateNamedIn(line.truck),
      hasOwnTruck: plateNamedIn('', line.words.join(' ')) !== '',
      words: `${text('description')} ${text('type')} ${text('status')}`,
      document: text('document'),
    })),
  );
  // One empty status is enough to read the column as ticks, where a mark means something because
  // others lack it.
  const areTicked = dated.some(({ text }) => text('status') === '');
  const statuses = dated.map(({ text }) => text('status'));
  // Where statuses tell how payments ended, they can refuse a line but never mark it as posted.
  const arePayments = areOutcomes(dated.map(({ text }) => ({ status: text('status'), date: text('date') })));
  const namesCost = [table.columns.description, table.columns.type];
  const said = new Map(dated.map(({ rowIndex, words }) => [rowIndex, words]));
  const { owed, paid } = settledColumns(
    table.headings,
    lines.map(({ words }) => words),
    lines.map(({ total }) => total),
  );
  const paidAt = paid.find((at) => at !== table.columns.total);
  // What is owed comes first: 180,000 with 80,000 owed means 100,000 paid. Otherwise the paid
  // column is read as it stands.
  const paidOf = ({ total, words }: TableLine) =>
    owed === undefined ? cellAmount(words[paidAt ?? -1]) : total - cellAmount(words[owed]);
  // Something must have been paid, and nowhere more than the line's total. A single payment above
  // its total shows that the column means something else, and then no line is called unpaid
  // because of it.
  const isSettled =
    !isInThousands &&
    (owed ?? paidAt) !== undefined &&
    lines.some((line) => paidOf(line) > 0) &&
    lines.every((line) => paidOf(line) <= line.total);
  // Whatever is said of those that were paid, this one wasn't.
  const payer = (line: TableLine) => paidFrom(line) || (isSettled && paidOf(line) === 0 ? 'unpaid' : '');
  const rows = dated.flatMap((line, position): ExpenseFileRow | readonly ExpenseFileRow[] => {
    // Less than nothing is a credit, and nothing may be what nobody has written yet.
    if (line.total < 0 || (line.total === 0 && line.doubt !== 'amount')) return [];
    const { currency = currencyOfFile ?? 'TZS', totalBelow } = line;
    // "Receipt: yes" tells none.
    const documentNumber = /\d/.test(line.text('document')) ? line.text('document') : '';
    // Fields are added only where they apply, and where two set the same field the later one wins.
    // So the order ranks the doubts: the line's own, then planned, then summary, and refused over
    // all. In the same way a proven fee replaces one read from a column.
    return {
      rowIndex: line.rowIndex,
      ...(line.ownNumber && { ownNumber: line.ownNumber }),
      expenseDate: line.day,
      ...(line.isUndated && { isUndated: true }),
      ...namesOf(line, position),
      ...(payer(line) && { paidFrom: payer(line) }),
      ...(beside(line) && { beside: beside(line) }),
      ...(currency === 'TZS' && feeIn(line) > 0 && { bankFee: feeIn(line) }),
      ...(currency === 'TZS' && line.fee > 0 && { bankFee: line.fee, isFeeProven: true as const }),
      ...wholeFigures(line, currency),
      ...(currency !== 'TZS' && { currency }),
      ...(rateIn(line) && { rate: rateIn(line) }),
      ...(documentNumber && { documentNumber }),
      ...((isSettled || (owed !== undefined && !isInThousands)) && { owedOnPaper: line.total - paidOf(line) }),
      ...((line.section || kindOfAll) && { section: line.section || kindOfAll }),
      ...(letterhead && { letterhead }),
      ...(line.doubt && { doubt: line.doubt }),
      ...(line.isTakenOff && { isTakenOff: true, balances: line.balances }),
      ...(line.doubt === 'several trucks' && { sharedBy: trucksIn(line.truck) }),
      ...((isPlanned || line.words.some((text, at) => !namesCost.includes(at) && saysPlanned(text))) && {
        doubt: 'planned' as const,
      }),
      ...((isOfMonths || (line.isUndated && isOfMonth && line.qty !== 1)) && { doubt: 'summary' as const }),
      ...((line.words.some(
        (text, at) =>
          isRefusedInFile(text, namesCost.includes(at)) ||
          isDenied(table.headings[at] ?? '', text) ||
          (namesCost.includes(at) && saysFailedAside(text)),
      ) ||
        (arePayments && isNotThrough(line.text('status'), statuses))) && { doubt: 'refused' as const }),
      ...(reversed.has(position) && { isReversed: true }),
      ...(lowered.has(position) && { takenBack: lowered.get(position) }),
      ...(totalBelow && { totalBelow }),
      truckHint: formatSystemTruckPlate(plateNamedIn(line.truck) || line.truck),
      ...(line.isTruckAbove && { isTruckAbove: true }),
      ...(line.mayLackTruck && { mayLackTruck: true }),
      ...trailerOf(line.truck),
      ...(!arePayments && isPostedStatusInFile(line.text('status'), areTicked) && { fileMarkedPosted: true }),
    };
  });
  // Lines below nothing gave no row above. Those that areOfCosts claims are no money that came in,
  // and the rest become credits.
  const credits = dated.flatMap((line) => (areOfCosts(line.total) ? [] : creditOf(line)));
  return withCredits(withTwins(rows, said), credits);
}

function isSameLine(one: ExpenseFileRow, other: ExpenseFileRow): boolean {
  // A supplier missing on either side doesn't part two lines, as a sheet for one supplier may not
  // repeat the name.
  const isOfOne = !one.supplierName || !other.supplierName || one.supplierName === other.supplierName;
  const facts = ['truckHint', 'expenseDate', 'qty', 'total'] as const;
  return isOfOne && facts.every((fact) => one[fact] === other[fact]);
}

/** Do all of these lines stand in a longer table, too, as those of one truck among those of all? */
function isCopy(rows: readonly ExpenseFileRow[], others: readonly ExpenseFileRow[]): boolean {
  // Has to be shorter, not just as long: a table would otherwise be a copy of itself, and two
  // equal tables would each be hidden by the other.
  if (rows.length === 0 || rows.length >= others.length) return false;
  const left = [...others];
  return rows.every((row) => {
    const at = left.findIndex((other) => isSameLine(row, other));
    // A line found is used up. Two tolls of 10,000 need two such lines in the longer table, not
    // one that matches twice.
    if (at >= 0) left.splice(at, 1);
    return at >= 0;
  });
}

/**
 * Looks at the day written for the line, not at one that rowsOf carries down to it.
 */
const hasOwnTruck = ({ truck, day }: TableLine) => truck !== '' && day !== null;

/** "Rates", beside a sheet of jobs that each have their day and truck: what things cost there, and nothing that was bought. */
function listsPrices({ sheetName, columns, lines }: ExpenseTable, tables: readonly ExpenseTable[]): boolean {
  // Read as if it were a heading, without its plural: "Rates" becomes "Rate", which is known as a
  // unit price.
  const named = detectColumns([sheetName.replace(/s$/i, '')]);
  // A table without a column of totals is judged by its own headings, any other by the name of its
  // sheet.
  const arePrices = (columns.total === undefined ? columns : named).unitPrice !== undefined;
  const isOfNobody = lines.every(({ truck, day, qty }) => truck === '' && day === null && qty === 0);
  // The length is checked because a table without lines would pass the test for every line.
  const areOthersWhole = tables.some((other) => other.lines.length > 0 && other.lines.every(hasOwnTruck));
  return arePrices && isOfNobody && areOthersWhole;
}

/** "Total, both companies", below the last of several sheets: as much as all lines above it. */
function withoutSumsOfSheets(rows: readonly ExpenseFileRow[]): readonly ExpenseFileRow[] {
  // Earlier sums, repeated rows and foreign currencies stay out, as any of them would spoil the
  // comparison.
  const isCost = ({ doubt, repeatedIn, currency }: ExpenseFileRow) => doubt !== 'sum' && !repeatedIn && !currency;
  return rows.filter((row, at) => {
    const above = rows.slice(0, at).filter(isCost);
    const sum = above.reduce((all, { total }) => all + total, 0);
    // 50,000 + 38,000 + 32,000 + 45,000 = 165,000 drops a sum of 165,000. One that differs by 1 or
    // more stays with its doubt, and so does one with fewer than two costs above it.
    return row.doubt !== 'sum' || above.length < 2 || Math.abs(sum - row.total) >= 1;
  });
}

const TITLE_ROWS = 5;

/** The lines of all sheets. Those that sum up or repeat others say so. */
export function parseWorkbookExpenseRows(
  workbook: readonly WorkbookSheet[],
  fileName: string,
): readonly ExpenseFileRow[] {
  const days = {
    hintMonth: inferExpenseMonthFromFileName(fileName),
    // A sheet with only the first days of a month can't tell by itself.
    isMonthFirst: areMonthsFirst(workbook.flatMap(({ rows }) => rows.flat())),
  };
  const found = workbook.flatMap((sheet) => expenseTablesIn(sheet, days));
  // Compared with all tables found, as it takes the sheet of jobs to show that another one lists
  // prices.
  const tables = found.filter((table) => !listsPrices(table, found));
  // The first sheet may tell the day of all, without any lines of its own.
  const isRead = ({ name }: WorkbookSheet) => tables.some(({ sheetName }) => sheetName === name);
  const titles = workbook
    .filter((sheet) => !isRead(sheet))
    .map(({ rows }) => dayOfPaper(rows.slice(0, TITLE_ROWS), []));
  // The set leaves out days told twice. One day in the whole workbook may date tables that have
  // none, but with a second, different one nobody can say which holds, and null is passed on
  // instead.
  const [day = null, another] = new Set(
    [...tables.map(({ paperDay }) => paperDay), ...titles].flatMap((each) => each ?? []),
  );
  const sheetOf = ({ sheetName }: ExpenseTable) => workbook.find(({ name }) => name === sheetName)?.rows ?? [];
  const rowsOfEach = tables.map((table) => {
    const sheet = sheetOf(table);
    // From the inside out: the rows are made first, then completed from the sheet they stand in.
    const rows = withDayPaidBelow(withOddAsked(rowsOf(table, fileName, another ? null : day)), sheet);
    return withFiguresTaken(
      rows,
      sheet.map((row) => row.join(CELL_BORDER)),
      true,
    );
  });
  const listed = tables.flatMap((table, at) => {
    const rows = rowsOfEach[at] ?? [];
    // Repeated rows are marked, not removed. A summary, or a table whose lines all stand in a
    // longer one, keeps its rows with the name of its sheet in repeatedIn.
    const isRepeated = isSummary(table, tables) || rowsOfEach.some((others) => isCopy(rows, others));
    return isRepeated ? rows.map((row) => ({ ...row, repeatedIn: table.sheetName })) : rows;
  });
  // A sheet of what was received has no cost that could tell of it.
  const received = tables.flatMap(({ lines }, at) => (rowsOfEach[at]?.length === 0 ? lines.flatMap(creditOf) : []));
  // A single table has no other sheets to sum up, so its rows stay as they are. Credits are added
  // last, once it is settled which rows remain.
  return withCredits(tables.length > 1 ? withoutSumsOfSheets(listed) : listed, received);
}
