import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { extractPdfTextLinesFromAsset } from '@/records/documents/documentText';
import { cellText } from '@/records/documents/sheetCells';
import { DATE_IN_TEXT_PATTERN } from '@/records/documents/sheetDates';
import { readListWorkbook, type SheetCell } from '@/records/documents/workbookRows';
import { readCostKind } from '@/records/expenses/costKind';
import { findInvoicesByNumberQueryStrict } from '@/records/invoices/numbers/invoiceNumberMatch';
import { findInvoiceNumbers } from '@/records/invoices/numbers/invoiceReferences';
import { customerDisplayName } from '@/records/matching/customers';
import { findWordPositions } from '@/records/matching/mentions';
import { readCellFigure } from '@/records/statements/printedFigure';
import { readCellPlate } from '@/records/trucks/plates';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { findSupplierInDocumentText, findSupplierInTitle } from '../imports/importSession';
import { FIXED_COST_WORDS } from '../imports/monthlyLines';
import { loadList } from '../lists/listCache';
import { loadBanks } from '../lists/moneyLists';
import { loadSuppliersForAssistant } from '../lists/supplierLists';
import { findDateRanges, removeDates } from '../reading/readReplyDate';
import type { BankStatement } from '../reconciliation/statementFile';
import { searchInvoices } from '../statements/invoiceSearch';
import type { UploadedFile, UploadIntent } from './upload';

const statements = lazyCode(() => import('../reconciliation/statementFile'));
const numbers = lazyCode(() => import('../reconciliation/accountNumbers'));

/** How many lines at the top may name the supplier or customer. */
const HEAD_LINES = 6;
/** A single correct balance may be a coincidence. */
const LEAST_PROVEN = 2;
const STATEMENT = /\b(?:statement|invoices?|ankara|ledger|ag(?:e)?ing|creditors?|vendor|remittance|taarifa)\b/i;
const FUEL = /\b(?:lit(?:re|er)s?|lita|li?trs?|lts?|diesel|fuel|mafuta)\b/i;

const spaced = (text: string) =>
  ` ${findWordPositions(text)
    .map(({ word }) => word)
    .join(' ')} `;

/** A single word such as "QIM" may be part of another name. */
function isNamedIn(head: string, name: string): boolean {
  const words = spaced(name);
  return words.trim().includes(' ') && head.includes(words);
}

/** Finds an amount, a quantity or a number in a line. */
const FIGURE = /\d{3}/;
const LEAST_LINES = 2;
const LEAST_CELLS = 3;
const LEAST_AMOUNT = 100;
const AMOUNT_AT_END = /\d{1,3}(?:,\d{3})+(?:\.\d\d?)?(?:\s*\/[=-])?\s*$|\d\.\d\d\s*$|\d{3,}\s*$/;
/** Dates such as "20-OCT", "12Aug26" and "05.10". */
const SHORT_DAY =
  /(?<![\d.,/-])\d{1,2}(?:[/.-](?:0[1-9]|1[0-2])|[ -]?(?:jan|feb|mar|apr|may|jun|jul|aug|sep|oct|nov|dec)[a-z]*(?:\d\d)?)(?![\d.,/-])/i;

const hasDay = (line: string) =>
  findDateRanges(line).length > 0 || line.match(DATE_IN_TEXT_PATTERN) !== null || SHORT_DAY.test(line);
const withoutAnyDay = (line: string) => removeDates(line).replace(DATE_IN_TEXT_PATTERN, ' ').replace(SHORT_DAY, ' ');

/** True if the line has a date and another figure. */
const isDated = (line: string) => hasDay(line) && FIGURE.test(withoutAnyDay(line));

const AMOUNT = /\d{1,3}(?:,\d{3})+/;

/** True if the line has a date, or an amount for a truck, an invoice or a kind of cost. */
function isEntry(line: string): boolean {
  const isOfTruck = readCellPlate('', line) !== '';
  const isNamed = isOfTruck || findInvoiceNumbers(line).length > 0 || readCostKind(line) !== null;
  return isDated(line) || (isNamed && AMOUNT_AT_END.test(line)) || (isOfTruck && AMOUNT.test(line));
}

/** A document about one payment also names a supplier or customer, but isn't a statement. */
function isList({ kind }: UploadedFile, lines: readonly string[]): boolean {
  return kind === 'excel' || lines.filter(isEntry).length >= LEAST_LINES;
}

interface Lines {
  readonly all: readonly string[];
  /** Position of the first line with an amount, from 0. -1 if there is none. */
  readonly first: number;
}

/** True for a table's row with several cells and an amount. */
const isRow = (row: readonly SheetCell[]) =>
  row.filter((cell) => cellText(cell)).length >= LEAST_CELLS &&
  row.some((cell) => (readCellFigure(cell)?.size ?? 0) >= LEAST_AMOUNT);

async function linesOf(file: UploadedFile): Promise<Lines> {
  if (file.kind === 'pdf') {
    const all = await extractPdfTextLinesFromAsset(file);
    return { all, first: all.findIndex(isDated) };
  }
  const rows = (await readListWorkbook(file))
    .flatMap((sheet) => sheet.rows)
    .filter((row) => row.some((cell) => cellText(cell)));
  return { all: rows.map((row) => row.map(cellText).filter(Boolean).join(' ')), first: rows.findIndex(isRow) };
}

async function statementIn(file: UploadedFile): Promise<BankStatement | null> {
  const { readBankStatementFromAsset } = await statements.load();
  return readBankStatementFromAsset(file).catch(() => null);
}

/** True if the lines have a running balance. Lists of costs have none. */
export async function hasStatementBalances(file: UploadedFile): Promise<boolean> {
  return (await statementIn(file))?.proof.hasBalances === true;
}

/** True if money came in and went out. Lists of costs or invoices have only one side. */
function hasBothSides({ lines }: BankStatement): boolean {
  return lines.some(({ credit }) => credit > 0) && lines.some(({ debit }) => debit > 0);
}

const MOST_SEARCHED = 3;

/** True if the file lists the company's own invoices. */
async function listsOwnInvoices(lines: readonly string[], token: string): Promise<boolean> {
  const found = lines.map(findInvoiceNumbers).filter(({ length }) => length > 0);
  const queries = [...new Set(found.flat())].slice(0, MOST_SEARCHED);
  if (found.length < LEAST_LINES || found.length * 3 < lines.length) return false;
  const rows = await searchInvoices(queries, token);
  return queries.some((query) => findInvoicesByNumberQueryStrict(rows, query).length > 0);
}

/** Customers send lists of invoices, and of what they have paid for trucks on the road. */
function purposeOfCustomer(lines: readonly string[]): UploadIntent | null {
  const areNumbered = lines.filter((line) => findInvoiceNumbers(line).length > 0).length >= LEAST_LINES;
  const isOfTrucks = lines.some((line) => readCellPlate('', line));
  if (isOfTrucks && lines.some((line) => FUEL.test(line) || readCostKind(line) !== null)) return 'customer_expense';
  if (areNumbered) return 'customer_invoice_statement';
  return lines.slice(0, HEAD_LINES).some((line) => STATEMENT.test(line)) ? 'customer_invoice_statement' : null;
}

const PLATES = /\bT ?\d{3} ?[A-Z]{3}\b/gi;
const OF_TRIP = /\b(?:imprest|retire\w*|driver|dereva|trip|safari)\b/i;
const COSTS = /\b(?:expenses?|expenditures?|costs?|gharama|matumizi|manunuzi)\b/i;

const namesKind = (line: string) =>
  FIXED_COST_WORDS.test(line) || line.split(/[^\p{L}]+/u).some((word) => readCostKind(word) !== null);

/** In a PDF, fuel alone isn't enough, because a customer may have paid for it. */
function listsTruckCosts(file: UploadedFile, lines: readonly string[]): boolean {
  const { kind } = file;
  const entries = lines.filter((line) => FIGURE.test(line.replace(PLATES, ' ').replace(SHORT_DAY, ' ')));
  const named = entries.filter(namesKind);
  const isOwn = kind === 'excel' || named.some((line) => readCostKind(line) !== 'fuel');
  const hasTrucks = lines.some((line) => readCellPlate('', line));
  const areHeaded = [nameOf(file), ...lines].some((line) => !entries.includes(line) && namesKind(line));
  return isOwn && hasTrucks && entries.length >= LEAST_LINES && (areHeaded || named.length * 3 >= entries.length);
}

/** True for statements of a toll card or a driver's cash. They have a balance, but aren't bank statements. */
function areOfTrucks(lines: readonly string[], above: string): boolean {
  const entries = lines.filter(isDated);
  const ofTrucks = entries.filter((line) => readCellPlate('', line));
  return ofTrucks.length * 2 > entries.length || (OF_TRIP.test(above) && readCellPlate('', above) !== '');
}

/**
 * What a list is for. The company's accounts and invoices decide first, then the name above the lines, then balances
 * and costs.
 */
export async function detectFilePurpose(file: UploadedFile, token: string): Promise<UploadIntent | null> {
  const [{ all: lines, first }, accounts, suppliers, customers, statement, { findAccountByNumber }] = await Promise.all(
    [
      linesOf(file),
      loadBanks(token),
      loadSuppliersForAssistant(token),
      loadList(token, '/customers')(),
      statementIn(file),
      numbers.load(),
    ],
  );
  if (!isList(file, lines)) return null;
  const isMoving = statement !== null && (statement.proof.hasBalances || hasBothSides(statement));
  if (isMoving && findAccountByNumber(statement, accounts)) return 'bank_statement';
  // Selcom isn't a bank, so only its name shows that this is a statement.
  if (statement && lines.slice(0, Math.max(first, 1)).some((line) => /\bselcom\b/i.test(line))) return 'bank_statement';
  if (await listsOwnInvoices(lines, token)) {
    // A list of fuel also names the invoice from which it is deducted.
    const isOfFuel = lines.some((line) => readCellPlate('', line)) && lines.some((line) => FUEL.test(line));
    return isOfFuel ? 'customer_expense' : 'customer_invoice_statement';
  }
  // The name may be on the same line as the first entry.
  const end = first < 0 ? HEAD_LINES : Math.min(Math.max(first, 1), HEAD_LINES);
  const above = [...lines.slice(0, end), nameOf(file)].join(' · ');
  const isOfCustomer = (customer: JsonRecord) => isNamedIn(spaced(above), customerDisplayName(customer));
  if (findSupplierInTitle(suppliers, above).supplierId) return 'supplier_statement';
  if (customers.some(isOfCustomer)) return purposeOfCustomer(lines);
  if (findSupplierInDocumentText(suppliers, above).supplierId) return 'supplier_statement';
  const { breaks = [], proven = 0 } = statement?.proof ?? {};
  if (areOfTrucks(lines, above) && listsTruckCosts(file, lines)) return 'expense';
  if (isMoving && breaks.length === 0 && proven >= LEAST_PROVEN) return 'bank_statement';
  if (file.kind === 'excel' && (COSTS.test(above) || FUEL.test(above))) return 'expense';
  if (isMoving && !statement.proof.hasBalances) return 'bank_statement';
  return listsTruckCosts(file, lines) ? 'expense' : null;
}

const nameOf = ({ name }: UploadedFile) =>
  fieldText(name)
    .replace(/\.\w+$/, '')
    .replace(/[_-]/g, ' ');
