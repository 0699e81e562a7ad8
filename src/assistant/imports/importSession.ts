import { mapInSlices } from '@/core/actions/runInSlices';
import { newSubmissionId } from '@/core/http/submissionKey';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { memoizeByText } from '@/core/text/memoizeByText';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { type CostKind, readCostKind } from '@/records/expenses/costKind';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { pickBestSupplier, supplierDisplayName } from '@/records/matching/suppliers';
import { formatSystemTruckPlate, truckPlatesMatch } from '@/records/trucks/plates';

import { findNamedDays } from '../language/periodRanges';
import { escapeRegExp } from '../language/phrases';
import { loadBanks } from '../lists/moneyLists';
import { loadChargeDayWithdrawals } from './bankChargeRows';
import { type Books, compareWithBooks, loadBooks, loadRows } from './books';
import { reResolveRoutesInSession } from './expenseComparison';
import { expenseTypeName, findExpenseType } from './expenseTypes';
import { convertDollarsAtLastRate } from './importExchangeRates';
import type { ExpenseImportRow, ExpenseImportSession } from './importTypes';
import { readPayerAccounts, withPayer } from './linePayer';
import { withMonthlyCost } from './monthlyLines';
import { readLinePlate } from './routeResolution';
import { createStockOrderFinder } from './stockOrders';
import { findUnbookedReceipts } from './supplierReceipts';

type Rows = readonly JsonRecord[];

export interface SupplierMatch {
  readonly supplierId?: string;
  readonly supplierLabel?: string;
}

const LONGEST_HINT = 200;

interface BuildOptions {
  /** The message beside the file. It may name the supplier. */
  readonly words?: string;
  /** All lines of a statement belong to this supplier. */
  readonly supplier?: SupplierMatch;
  readonly onProgress?: (progress: string) => void;
}

/** Each line is compared with the names of all suppliers. */
const wordsOf = memoizeByText((name): readonly string[] =>
  normalizeAssistantText(name)
    .split(/[^\p{L}\d]+/u)
    .filter((word) => word.length > 1),
);

/** "Star Oil" isn't "Lake Oil": the first word of one name must be in the other. */
function isSameSupplier(one: string, other: string): boolean {
  const [a, b] = [wordsOf(one), wordsOf(other)];
  const begins = ([first]: readonly string[], words: readonly string[]) =>
    first !== undefined && words.some((word) => word.includes(first));
  return begins(a, b) || begins(b, a);
}

/** The only supplier whose full name, of two words or more, is in the title. */
export function findSupplierInTitle(suppliers: Rows, title: string): SupplierMatch {
  const words = ` ${wordsOf(title).join(' ')} `;
  const [found, another] = suppliers.filter((supplier) => {
    const name = wordsOf(supplierDisplayName(supplier));
    return name.length > 1 && words.includes(` ${name.join(' ')} `);
  });
  return found && !another ? { supplierId: fieldText(found.id), supplierLabel: supplierDisplayName(found) } : {};
}

/**
 * "Za kasumbalesa transit" has two words of a supplier's name. "Gharama za mpaka" (border costs) has one, and could
 * mean any border.
 */
export function findSupplierBySharedWords(suppliers: Rows, words: string): SupplierMatch {
  const said = wordsOf(words);
  const shared = (supplier: JsonRecord) =>
    wordsOf(supplierDisplayName(supplier)).filter((word) => said.includes(word)).length;
  const most = Math.max(0, ...suppliers.map(shared));
  const [found, another] = suppliers.filter((supplier) => shared(supplier) === most);
  const isNamed = most > 1 && found && !another;
  return isNamed ? { supplierId: fieldText(found.id), supplierLabel: supplierDisplayName(found) } : {};
}

/** "Rusumo border, October" on a document is a place, and not the supplier Rusumo Border Services. */
export function findSupplierInDocumentText(suppliers: Rows, text: string): SupplierMatch {
  return findSupplierBySharedWords(suppliers, text.replace(/\b(?:border|boarder)\b/gi, ' '));
}

/** Each table of a file may have another supplier in its heading. */
export function findSuppliersInHeadings(
  suppliers: Rows,
  found: readonly ExpenseFileRow[],
): ReadonlyMap<string, SupplierMatch> {
  const heads = new Set(found.flatMap(({ letterhead }) => letterhead ?? []));
  const supplierIn = (head: string) => {
    const whole = findSupplierInTitle(suppliers, head);
    return whole.supplierId ? whole : findSupplierInDocumentText(suppliers, head);
  };
  return new Map([...heads].map((head) => [head, supplierIn(head)]));
}

/** An unknown supplier keeps the name, but gets no id. */
export function findSupplierByName(suppliers: Rows, name: string): SupplierMatch {
  const label = name.trim();
  const found = label ? pickBestSupplier(suppliers, label) : null;
  if (!found || !isSameSupplier(label, supplierDisplayName(found))) return label ? { supplierLabel: label } : {};
  return { supplierId: fieldText(found.id), supplierLabel: supplierDisplayName(found) || label };
}

const sellsFuel = ({ supplier_type }: JsonRecord) => readCostKind(fieldText(supplier_type)) === 'fuel';

const OF_WORKSHOP: ReadonlySet<CostKind> = new Set<CostKind>(['repair', 'spares', 'tyres', 'oil']);

/**
 * "Kibaha" on a list of fuel is a place, and not Kibaha Tyre Centre. If only part of the name matches, the supplier
 * must sell this kind of cost.
 */
function sellerNamed(suppliers: Rows, name: string, kind: CostKind | null): SupplierMatch {
  const found = findSupplierByName(suppliers, name);
  const seller = suppliers.find(({ id }) => fieldText(id) === found.supplierId);
  const isWhole = normalizeAssistantText(name) === normalizeAssistantText(found.supplierLabel ?? '');
  if (!seller || isWhole || !kind || kind === 'oil' || !fieldText(seller.supplier_type)) return found;
  const isFuel = kind === 'fuel';
  // "Parking Rusumo" names a place, and not a border agent with that name.
  const sells = readCostKind(fieldText(seller.supplier_type));
  const isOther = sells !== null && sells !== kind && !(OF_WORKSHOP.has(sells) && OF_WORKSHOP.has(kind));
  if (isOther && !isFuel && !sellsFuel(seller) && wordsOf(name).length < 2) return { supplierLabel: name.trim() };
  if (sellsFuel(seller) === isFuel) return found;
  return findSupplierByName(
    suppliers.filter((supplier) => sellsFuel(supplier) === isFuel),
    name,
  );
}

/** "Moro" is short for "Morogoro". */
const isShortFor = (said = '', word = '') =>
  said !== '' && (said === word || (said.length > 3 && word.startsWith(said)));

/** Finds a truck by the end of its plate, as in "Gari … DMG" (truck … DMG). "DAR ES SALAAM" has none. */
function trucksInHead(letterhead: string, trucks: Rows): Pick<ExpenseImportRow, 'possibleTrucks'> {
  const ends = new Set(letterhead.match(/\b[A-Z]{3}\b(?! ES\b)/g));
  const possibleTrucks = trucks
    .map(({ registration_number: plate }) => formatSystemTruckPlate(plate))
    .filter((plate) => ends.has(plate.slice(-3)));
  return possibleTrucks.length === 1 ? { possibleTrucks } : {};
}

const TO_DRIVERS = 'allowance';

/**
 * "Garage Moro Diesel Clinic" is Morogoro Diesel Clinic. "Mizani" (weighbridge) alone needs a supplier of this kind of
 * cost.
 */
function sellerInWords(suppliers: Rows, text: string, kind: CostKind | null): SupplierMatch {
  const said = wordsOf(text);
  const [found, another] = suppliers.filter((supplier) => {
    const [first, second, ...others] = wordsOf(supplierDisplayName(supplier));
    const isBegun = said.some((word, at) => isShortFor(word, first) && second && isShortFor(said[at + 1], second));
    const isPart =
      said.length > 0 &&
      isShortFor(said[0], first) &&
      said.every((word) => [first, second, ...others].some((each) => isShortFor(word, each)));
    const sells = readCostKind(fieldText(supplier.supplier_type));
    return isBegun || (isPart && kind !== null && kind !== TO_DRIVERS && sells === kind);
  });
  return found && !another ? { supplierId: fieldText(found.id), supplierLabel: supplierDisplayName(found) } : {};
}

function nameOf({ truckHint, expenseDate, description, total, currency }: ExpenseFileRow): string {
  return `${truckHint} ${expenseDate} ${description} ${formatMoneyWithCents(total, currency)}`;
}

/** Describes a cost that the file has cancelled, and warns if the books still have it. */
function reversedText(file: ExpenseFileRow, { expenses }: Books): string {
  const isBooked = expenses.some(
    ({ day, truck, total }) =>
      day === file.expenseDate && Math.abs(total - file.total) <= 1 && truckPlatesMatch(truck, file.truckHint),
  );
  return nameOf(file) + (isBooked ? ' (⚠ gharama hii bado ipo kwenye vitabu: iondoe kwenye Expenses)' : '');
}

/** "Matumizi ya jana" (yesterday's expenses) dates a file that has no dates. */
function withDaySaid(found: readonly ExpenseFileRow[], words: string): readonly ExpenseFileRow[] {
  const [day, another] = findNamedDays(words);
  return day && !another ? found.map(({ isUndated: _, ...row }) => ({ ...row, expenseDate: day })) : found;
}

/** Finds each line's type, supplier and trip, and compares it with the books. */
export async function buildExpenseImportSession(
  token: string,
  fileName: string,
  found: readonly ExpenseFileRow[],
  { supplier, words = '', onProgress }: BuildOptions = {},
): Promise<ExpenseImportSession> {
  const isFileUndated = found.every(({ isUndated }) => isUndated);
  const own = (isFileUndated ? withDaySaid(found, words) : found).filter(({ repeatedIn }) => repeatedIn === undefined);
  const lines = own.filter(({ isReversed }) => !isReversed);
  const totals = own.flatMap(({ totalBelow, currency }) => (totalBelow && !currency ? totalBelow : []));
  // Of the correct totals, only the last one is shown.
  const last = totals.filter(({ stated, read }, at) => at === totals.length - 1 || Math.abs(stated - read) >= 1);
  // If each table has a total, their sum is compared with all lines.
  const [all, stated] = [own, totals.map((total) => ({ total: total.stated }))].map((each) =>
    each.reduce((sum, { total }) => sum + total, 0),
  );
  const told = totals.length > 1 && all && all === stated ? [{ stated, read: all }] : last;
  const repeatedSheets = [...new Set(found.flatMap(({ repeatedIn }) => repeatedIn ?? []))];
  const files = own.map((file) => ({ file }));
  const [books, types, suppliers, orderOf, accounts, trucks, withdrawals] = await Promise.all([
    loadBooks(token, files, { supplierId: supplier?.supplierId, onProgress }),
    loadRows(token, '/expense-types'),
    loadRows(token, '/suppliers'),
    createStockOrderFinder(token, lines),
    loadBanks(token).catch(() => []),
    loadRows(token, '/trucks').catch(() => []),
    loadChargeDayWithdrawals(lines, () => loadRows(token, '/cash-withdraw')),
  ]);
  const reversed = own.filter(({ isReversed }) => isReversed).map((file) => reversedText(file, books));
  const credits = own.flatMap(({ credits: ofTable = [] }) =>
    ofTable.map(({ text, total, currency }) => `${text} ${formatMoneyWithCents(total, currency)}`),
  );
  const named = new Map<string, SupplierMatch>();
  const supplierOf = ({ supplierName, expenseTypeName, description }: ExpenseFileRow) => {
    const kind = readCostKind(expenseTypeName) ?? readCostKind(description);
    const key = `${kind} ${supplierName}`;
    const known = named.get(key) ?? sellerNamed(suppliers, supplierName, kind);
    named.set(key, known);
    return known;
  };
  const inHeads = findSuppliersInHeadings(suppliers, found);
  const title = fileName.replace(/\.\w+$/, '');
  const titles = [title, ...inHeads.keys()];
  const payers = readPayerAccounts(accounts);
  const isTruck = memoizeByText((plate) => trucks.some((truck) => truckPlatesMatch(truck.registration_number, plate)));
  const paid = await mapInSlices(lines, (line) => {
    const isOfSeveral = line.trailerHint !== undefined && isTruck(line.trailerHint);
    return withPayer(isOfSeveral ? { ...line, doubt: 'several trucks' } : line, payers, { words, title });
  });
  const ofLine = paid.find(({ file }) => file.supplierName.trim())?.file;
  const inTitle = findSupplierInTitle(suppliers, titles.join(' · '));
  const firstNamed = ofLine
    ? supplierOf(ofLine)
    : inTitle.supplierId
      ? inTitle
      : findSupplierInDocumentText(suppliers, words);

  // A driver's allowance isn't owed to the fuel station that another line names.
  const isOfOther = (kind: CostKind | null) => kind === 'allowance' && ofLine !== undefined;
  const saysKind = lines.some(({ expenseTypeName, description, section = '' }) =>
    [expenseTypeName, description, section].some(readCostKind),
  );
  const rows = await mapInSlices(paid, ({ file: { letterhead = '', ...line }, paidBy }): ExpenseImportRow => {
    const inHead = inHeads.get(letterhead);
    const kind = readCostKind(line.expenseTypeName) ?? readCostKind(line.description);
    const beside = /\(([^)]+)\)/.exec(line.expenseTypeName)?.[1] ?? line.description;
    const ofWords = line.supplierName.trim() ? {} : sellerInWords(suppliers, beside, kind);
    const inWords = ofWords.supplierId ? ofWords : sellerInWords(suppliers, line.beside ?? '', kind);
    // On a supplier's own document, "Station" is a place, and not another supplier.
    const ofPaper = supplier ?? (inHead?.supplierId ? inHead : undefined);
    const ofLine = line.supplierName.trim() ? supplierOf(line) : inWords;
    const isKnown = ofLine.supplierLabel || paidBy || line.isOwnPaper || isOfOther(kind);
    const own = ofPaper ?? (isKnown ? ofLine : firstNamed);
    const sells = fieldText(suppliers.find(({ id }) => id === own.supplierId)?.supplier_type);
    // If no line says what it is for, the file's name may: "parking oct.csv". The name "Morogoro Diesel Clinic" doesn't
    // mean diesel.
    const head = letterhead.replace(new RegExp(escapeRegExp(own.supplierLabel || '-'), 'gi'), ' ');
    const ofFile = saysKind && line.expenseTypeName !== 'Expense' ? [] : [fileName, head, words];
    const driverHint = readLinePlate(line) ? undefined : `${line.description} ${letterhead}`.slice(0, LONGEST_HINT);
    const type = findExpenseType(types, [line.expenseTypeName, line.description, line.section, ...ofFile], sells);
    // "Mizani" (weighbridge) beside "Toll" says who was paid, and not what for.
    const isOnlySeller = ofWords.supplierId !== undefined && beside === line.description;
    const description = isOnlySeller ? line.expenseTypeName : line.description;
    const row: ExpenseImportRow = {
      file: {
        ...{ ...line, description, driverHint },
        ...(supplier && { supplierName: supplier.supplierLabel ?? '' }),
        // With several tables, the user may name one by its heading: "sheet ya Dar" (the sheet of Dar).
        ...(inHeads.size > 1 && { letterhead }),
      },
      status: 'not_posted',
      truckLabel: formatSystemTruckPlate(line.truckHint) || undefined,
      expenseTypeId: fieldText(type?.id) || undefined,
      expenseTypeLabel: type ? expenseTypeName(type) : line.expenseTypeName,
      order: readLinePlate(line) ? undefined : orderOf(line),
      ...(paidBy && { paidBy }),
      ...(line.truckChoices && { possibleTrucks: line.truckChoices }),
      ...(trucks.length > 0 && !isTruck(readLinePlate(line)) && { unknownPlate: readLinePlate(line) }),
      ...(!line.truckChoices && !readLinePlate(line) && trucksInHead(letterhead, trucks)),
      ...(line.doubt === 'refused' && { isSkipped: true as const }),
      ...own,
    };
    const heads = [letterhead, title, words];
    return withMonthlyCost(row, { names: books.monthlyNames, trucks, heads, isFileUndated });
  });
  const open: ExpenseImportSession = {
    postingId: newSubmissionId(),
    fileName,
    rows,
    repeatedSheets,
    reversed,
    credits,
    missingCredits: await findUnbookedReceipts(token, supplier?.supplierId, credits),
    totals: told,
    systemExpenses: [],
    routesCatalog: [],
    payers,
    withdrawals,
    days: [],
    booksReadAt: 0,
    booksAreWhole: false,
    ...(supplier ?? firstNamed),
    ...(supplier && { isStatement: true }),
    index: 0,
    posted: 0,
    skipped: rows.filter(({ isSkipped }) => isSkipped).length,
    oneByOneMode: false,
    awaitingBulkConfirm: false,
    awaitingRouteConfirm: false,
    awaitingConfirm: false,
  };
  return convertDollarsAtLastRate(await compareWithBooks(open, books, reResolveRoutesInSession), token);
}
