import { mapInSteps } from '@/core/actions/runInSlices';
import { businessDay } from '@/core/time/businessTime';

import { readCostKind } from '../expenses/costKind';
import { formatSystemTruckPlate, readCellPlate } from '../trucks/plates';
import { convertThousandsToShillings, hasAmountsInThousands } from './amountsInThousands';
import { isDieselTable, readLabelledSupplier, readTransporterFromDieselSheet } from './dieselSheet';
import { findHeadingCurrency } from './documentCurrency';
import { readDocumentDate } from './documentDate';
import { isQuantityInLitres } from './expenseColumns';
import { type ExpenseFileRow, PLANNED_COST_WORDS, roundCostFigures, withCredits } from './expenseFileRow';
import { removePlates } from './expenseRow';
import { type ExpenseTable, type ExpenseTableLine, readExpenseTables } from './expenseTables';
import { findReversedCosts } from './findReversedCosts';
import { isPostedStatusInFile, mentionsRefusedCost } from './lineStatus';
import { markSeparateCosts } from './markSeparateCosts';
import { cellText, normalizeHeader } from './sheetCells';
import {
  hasMonthFirstDates,
  inferExpenseMonthDateFromFileName,
  inferExpenseMonthFromFileName,
  readFileNameDate,
} from './sheetDates';
import { MONTHLY_DATE_COLUMN } from './stackMonthColumns';
import { isSummaryTable } from './summaryTables';
import type { WorkbookSheet } from './workbookRows';

type Named = Pick<ExpenseFileRow, 'description' | 'expenseTypeName' | 'routeHint' | 'supplierName'>;

function namesOfDiesel(table: ExpenseTable): (line: ExpenseTableLine) => Named {
  const transporter = readTransporterFromDieselSheet(table.rowsAboveTables, table.sheetName);
  return ({ readText }) => {
    const place = readText('route') || readText('description');
    return {
      description: place ? `Diesel ${place}` : 'Diesel',
      expenseTypeName: 'Diesel',
      routeHint: place,
      supplierName: readText('supplier') || transporter,
    };
  };
}

function namesOfExpenses(table: ExpenseTable): (line: ExpenseTableLine, position: number) => Named {
  const isOfFuel = isQuantityInLitres(table.columns, table.headings);
  const supplier = readLabelledSupplier(table.rowsAboveTables);
  return ({ readText, section }, position) => {
    const [description, type] = [readText('description'), readText('type')];
    // A quantity such as "200 Ltrs" means diesel, whatever its heading says.
    const unnamed =
      isOfFuel || /\d\s*(?:l|lita|li?te?rs?|li?tres?|lts?)\b/i.test(readText('qty')) ? 'Diesel' : 'Expense';
    // Office costs such as "LUKU" (electricity) may stand in the truck column.
    const beside = readCellPlate(readText('truck')) ? removePlates(readText('truck')) : readText('truck');
    const inPlaceOfTruck = /\p{L}{3}/u.test(beside) ? beside : '';
    const named =
      description ||
      type ||
      inPlaceOfTruck ||
      section ||
      readText('route') ||
      readText('supplier') ||
      readText('document');
    return {
      description: named || (unnamed === 'Diesel' ? unnamed : `Expense row ${position + 1}`),
      expenseTypeName: type || description || (readCostKind(inPlaceOfTruck) ? inPlaceOfTruck : unnamed),
      routeHint: readText('route') || (table.columns.route === undefined ? description : ''),
      supplierName: readText('supplier') || supplier,
    };
  };
}

function trailerOf(truck: string): Pick<ExpenseFileRow, 'trailerHint'> {
  const trailer = readCellPlate(truck.split('/')[1] ?? '');
  return trailer ? { trailerHint: trailer } : {};
}

/** Words for summaries, such as "Fuel summary by truck". They list sums, not single costs. */
const SUMS_UP = /\b(?:summary|muhtasari|recap|consolidated)\b/i;

const PAID_FROM =
  /\b(?:paid (?:by|from|with|via)|imelipwa (?:na|kutoka)|source(?: of funds)?|chanzo|till|petty cash)\b/;
const HOLDS_MONEY = /\b(?:petty cash|cash|float|till)\b/i;

/** Finds what paid for a line, such as "Cash Tunduma", by the heading or the words. */
function paidFromOf({ headings, columns }: ExpenseTable): (line: ExpenseTableLine) => string {
  const headed = headings.findIndex(
    (cell) => PAID_FROM.test(normalizeHeader(cell)) && cell !== headings[columns.total ?? -1],
  );
  const others = [columns.description, columns.type, columns.supplier];
  return ({ lowerCaseTexts }) =>
    lowerCaseTexts[headed] ?? lowerCaseTexts.find((text, at) => !others.includes(at) && HOLDS_MONEY.test(text)) ?? '';
}

const LONGEST_BESIDE = 80;

/** The texts of a line under unknown headings. A "yes" is replaced by its heading. */
function besideOf({ columns, headings }: ExpenseTable): (line: ExpenseTableLine) => string {
  const known = new Set(Object.values({ ...columns, status: undefined }));
  return ({ lowerCaseTexts }) =>
    lowerCaseTexts
      .map((text, at) => (/^(?:yes|ndi?yo|y|✓)$/i.test(text) ? cellText(headings[at]).toLowerCase() : text))
      .filter((text, at) => !known.has(at) && /\p{L}{3}/u.test(text))
      .join(' ')
      .slice(0, LONGEST_BESIDE);
}

function rowsOf(table: ExpenseTable, fileName: string, dayOfAll: string | null): readonly ExpenseFileRow[] {
  const isDiesel = isDieselTable(table);
  const [paidFrom, beside] = [paidFromOf(table), besideOf(table)];
  const [ofDiesel, ofExpenses] = [namesOfDiesel(table), namesOfExpenses(table)];
  // Fuel tables may also list other costs, such as "posho" (allowance).
  const isFuel = ({ readText }: ExpenseTableLine) => isDiesel && (readCostKind(readText('type')) ?? 'fuel') === 'fuel';
  const namesOf = (line: ExpenseTableLine, position: number) =>
    isFuel(line) ? ofDiesel(line) : ofExpenses(line, position);
  // A line without a date gets the date above it, and the first lines get that of the file.
  const ofFile = isDiesel && inferExpenseMonthFromFileName(fileName) !== undefined;
  const dayOfFile = ofFile
    ? inferExpenseMonthDateFromFileName(fileName)
    : (table.documentDay ?? dayOfAll ?? readFileNameDate(fileName));
  let day = dayOfFile ?? businessDay();
  let isDated = dayOfFile !== null;
  let titleDay: string | null = null;
  // The name of a sheet may be that of its supplier.
  const named = /^sheet ?\d+$/i.test(table.sheetName) ? '' : table.sheetName;
  const letterhead = [...table.rowsAboveTables.flat().map(cellText), named].filter(Boolean).join(' ');
  const isPlanned = PLANNED_COST_WORDS.test(`${letterhead} ${fileName.replaceAll('_', ' ')}`);
  const isOfMonth = SUMS_UP.test(`${letterhead} ${fileName}`);
  // A heading may name the kind of all costs, as in "Escort from - to".
  const headed = [table.columns.total, table.columns.route].map((at) => cellText(table.headings[at ?? -1]));
  const kindOfAll = headed.find((heading) => readCostKind(heading)) ?? '';
  const isOfMonths = table.headings.includes(MONTHLY_DATE_COLUMN);
  const currencyOfFile = findHeadingCurrency([[fileName.replace(/\.\w+$/, '').replaceAll('_', ' ')]]);
  const isInThousands = hasAmountsInThousands([...table.rowsAboveTables, table.headings].flat());
  const lines = isInThousands ? table.lines.map(convertThousandsToShillings) : table.lines;
  const dated = lines.map((line) => {
    if (line.titleDay !== titleDay) day = line.titleDay ?? day;
    titleDay = line.titleDay;
    day = line.day ?? day;
    isDated ||= (line.day ?? line.titleDay) !== null;
    return { ...line, day, isUndated: !isDated };
  });
  const reversed = findReversedCosts(
    dated.map(({ readText, ...line }) => ({
      ...line,
      plate: readCellPlate(line.truck),
      words: `${readText('description')} ${readText('type')} ${readText('status')}`,
      document: readText('document'),
    })),
  );
  const areTicked = dated.some(({ readText }) => readText('status') === '');
  const namesCost = [table.columns.description, table.columns.type];
  const said = new Map(dated.map(({ rowIndex, lowerCaseTexts }) => [rowIndex, lowerCaseTexts]));
  const rows = dated.flatMap((line, position): ExpenseFileRow | readonly ExpenseFileRow[] => {
    if (line.total <= 0) return [];
    const { currency = currencyOfFile ?? 'TZS', totalBelow } = line;
    // A "yes" in this column only says that there is a receipt.
    const documentNumber = /\d/.test(line.readText('document')) ? line.readText('document') : '';
    return {
      rowIndex: line.rowIndex,
      expenseDate: line.day,
      ...(line.isUndated && { isUndated: true }),
      ...namesOf(line, position),
      ...(paidFrom(line) && { paidFrom: paidFrom(line) }),
      ...(beside(line) && { beside: beside(line) }),
      ...roundCostFigures(line, currency),
      ...(currency !== 'TZS' && { currency }),
      ...(documentNumber && { documentNumber }),
      ...((line.section || kindOfAll) && { section: line.section || kindOfAll }),
      ...(letterhead && { letterhead }),
      ...(line.doubt && { doubt: line.doubt }),
      ...(isPlanned && { doubt: 'planned' as const }),
      ...((isOfMonths || (line.isUndated && isOfMonth && line.qty !== 1)) && { doubt: 'summary' as const }),
      ...(line.lowerCaseTexts.some((text, at) => mentionsRefusedCost(text, namesCost.includes(at))) && {
        doubt: 'refused' as const,
      }),
      ...(reversed.has(position) && { isReversed: true }),
      ...(totalBelow && { totalBelow }),
      truckHint: formatSystemTruckPlate(readCellPlate(line.truck) || line.truck),
      ...trailerOf(line.truck),
      ...(isPostedStatusInFile(line.readText('status'), areTicked) && { fileMarkedPosted: true }),
    };
  });
  const credits = dated.flatMap(({ total, day, readText, currency, lowerCaseTexts: cells }) => {
    if (total >= 0) return [];
    const isTakenBack = [...reversed].some((at) => Math.abs((dated[at]?.total ?? 0) + total) < 1);
    const named = readText('description') || readText('type') || readText('document');
    const words = named || (cells.find((cell) => /\p{L}{3}/u.test(cell)) ?? '');
    return isTakenBack ? [] : { text: `${day} ${words}`.trim(), total: -total, currency };
  });
  return withCredits(markSeparateCosts(rows, said), credits);
}

/** If most amounts are smaller, they aren't in shillings. A single toll or copy may cost so little. */
const LEAST_SHILLINGS = 2000;

/** Marks amounts that are too small for shillings. They may be litres, thousands or another currency. */
function withDoubts(rows: readonly ExpenseFileRow[]): readonly ExpenseFileRow[] {
  const isSmall = ({ total }: ExpenseFileRow) => total < LEAST_SHILLINGS;
  if (rows.filter(isSmall).length * 2 <= rows.length) return rows;
  return rows.map((row) => (row.currency || row.doubt || !isSmall(row) ? row : { ...row, doubt: 'too small' }));
}

function isSameLine(one: ExpenseFileRow, other: ExpenseFileRow): boolean {
  const isOfOne = !one.supplierName || !other.supplierName || one.supplierName === other.supplierName;
  const facts = ['truckHint', 'expenseDate', 'qty', 'total'] as const;
  return isOfOne && facts.every((fact) => one[fact] === other[fact]);
}

/** True if a longer table has all of these lines too, such as one for all trucks. */
function isCopy(rows: readonly ExpenseFileRow[], others: readonly ExpenseFileRow[]): boolean {
  if (rows.length === 0 || rows.length >= others.length) return false;
  const left = [...others];
  return rows.every((row) => {
    const at = left.findIndex((other) => isSameLine(row, other));
    if (at >= 0) left.splice(at, 1);
    return at >= 0;
  });
}

const TITLE_ROWS = 5;

/** Lines that only repeat or sum up other sheets have `repeatedIn`. */
export function* parseWorkbookExpenseRows(
  workbook: readonly WorkbookSheet[],
  fileName: string,
): Generator<void, readonly ExpenseFileRow[]> {
  const days = {
    hintMonth: inferExpenseMonthFromFileName(fileName),
    // A sheet with only the first days of a month doesn't show which number is the month.
    isMonthFirst: hasMonthFirstDates(workbook.flatMap(({ rows }) => rows.flat())),
  };
  const tables: ExpenseTable[] = [];
  for (const sheet of workbook) tables.push(...(yield* readExpenseTables(sheet, days)));
  // A title sheet without any costs may have the date of all sheets.
  const isRead = ({ name }: WorkbookSheet) => tables.some(({ sheetName }) => sheetName === name);
  const titles = workbook
    .filter((sheet) => !isRead(sheet))
    .map(({ rows }) => readDocumentDate(rows.slice(0, TITLE_ROWS), []));
  const [day = null, another] = new Set(
    [...tables.map(({ documentDay }) => documentDay), ...titles].flatMap((each) => each ?? []),
  );
  const rowsOfEach = yield* mapInSteps(tables, (table) => withDoubts(rowsOf(table, fileName, another ? null : day)));
  return tables.flatMap((table, at) => {
    const rows = rowsOfEach[at] ?? [];
    const isRepeated = isSummaryTable(table, tables) || rowsOfEach.some((others) => isCopy(rows, others));
    return isRepeated ? rows.map((row) => ({ ...row, repeatedIn: table.sheetName })) : rows;
  });
}
