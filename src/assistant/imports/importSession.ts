import { newSubmissionId } from '@/core/http/submissionKey';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { isLitrePrice } from '@/records/documents/fuelWords';
import { isPictureFile } from '@/records/documents/pickedFile';
import { toldTotals } from '@/records/documents/toldTotals';
import { costKindIn } from '@/records/expenses/costKind';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { formatSystemTruckPlate, truckPlatesMatch } from '@/records/trucks/plates';

import { literally } from '../language/phrases';
import { loadBanks } from '../lists/moneyLists';
import { withDaysSaid } from '../reading/paidFor';
import { dayPlacesIn, readReplyDate } from '../reading/readReplyDate';
import { isPaidFromFunds } from '../reading/supplierFunds';
import { type Books, layBooks, readBooks, readList } from './books';
import { withCreditNotes } from './creditNotes';
import { withLastRate } from './dollarLines';
import { groupedBy, reResolveRoutesInSession } from './expenseComparison';
import { expenseTypeName, findExpenseType } from './expenseTypes';
import { withFileNumbers } from './fileNumbers';
import { fundsBeside, namesOtherFunds, withOwnFunds } from './fundsSaid';
import type { ExpenseImportRow, ExpenseImportSession } from './importTypes';
import { withPlateInWords, withTruckOfTrailer } from './likelyTruck';
import { FUNDS, payersOf, withPayer, withPayerSaid } from './linePayer';
import { withMonth } from './monthlyLines';
import { isMovedMoney } from './movedMoney';
import {
  type NamedSupplier,
  sellerInWords,
  sellerNamed,
  supplierAbove,
  supplierInTitle,
  supplierInWords,
  supplierOnPaper,
  suppliersInHeads,
  unknownSeller,
} from './namedSuppliers';
import { notOnPaper } from './notOnPaper';
import { plateOfLine } from './routeResolution';
import { sellerOfFile, withoutPlaces, withSellerApart } from './sellerOfFile';
import { orderFinder } from './stockOrders';
import { missingReceipts } from './supplierReceipts';
import { withdrawalsOf } from './tillCharges';

type Rows = readonly JsonRecord[];

const LONGEST_HINT = 200;

interface BuildOptions {
  /** What was said beside the file: it may name the supplier. */
  readonly words?: string;
  /** A statement's: all lines are theirs. */
  readonly supplier?: NamedSupplier;
  readonly onProgress?: (progress: string) => void;
}

/** "Gari … DMG": the end of a plate whose beginning can't be read. "Dar es Salaam" is none. */
function trucksInHead(letterhead: string, trucks: Rows): Pick<ExpenseImportRow, 'possibleTrucks'> {
  const ends = new Set(letterhead.match(/\b[A-Z]{3}\b(?! ES\b)/g));
  const possibleTrucks = trucks
    .map(({ registration_number: plate }) => formatSystemTruckPlate(plate))
    .filter((plate) => ends.has(plate.slice(-3)));
  return possibleTrucks.length === 1 ? { possibleTrucks } : {};
}

function nameOf({ truckHint, expenseDate, description, total, currency }: ExpenseFileRow): string {
  return `${truckHint} ${expenseDate} ${description} ${formatMoneyWithCents(total, currency)}`;
}

/** A cost that its file takes back may be in the books since before. */
function reversedText(file: ExpenseFileRow, { expenses }: Books): string {
  const isBooked = expenses.some(
    ({ day, truck, total }) =>
      day === file.expenseDate && Math.abs(total - file.total) <= 1 && truckPlatesMatch(truck, file.truckHint),
  );
  return nameOf(file) + (isBooked ? ' (⚠ vitabu bado vina gharama hii: iondoe kwenye Expenses)' : '');
}

/** "Matumizi ya jana", beside a file that has no day. */
function withDaySaid(found: readonly ExpenseFileRow[], words: string): readonly ExpenseFileRow[] {
  const day =
    found.every(({ isUndated }) => isUndated) && dayPlacesIn(words).length === 1 ? readReplyDate(words) : null;
  const ofDay = ({ isUndated: _, doubt, ...row }: ExpenseFileRow) => ({
    ...row,
    ...(doubt && doubt !== 'no day' && { doubt }),
    expenseDate: day ?? row.expenseDate,
  });
  return day ? found.map(ofDay) : found;
}

/** Nobody books a cost of a day that nobody knows, or that is yet to come; what a photo lacks is shown with its summary. */
function withDayAsked(row: ExpenseImportRow, fileName: string): ExpenseImportRow {
  const { file, monthly } = row;
  const isUnknown = file.isUndated && !monthly && !isPictureFile({ uri: '', name: fileName });
  const isOpen = file.doubt === undefined && (isUnknown || file.expenseDate > businessDay());
  return isOpen ? { ...row, file: { ...file, doubt: 'no day' } } : row;
}

/** The whole file is called after a supplier only where all of it is theirs. */
function sharedSupplier([first, ...others]: readonly ExpenseImportRow[]): NamedSupplier {
  const { supplierId, supplierLabel } = first ?? {};
  const isShared = supplierLabel && others.every((row) => row.supplierLabel === supplierLabel);
  return isShared ? { supplierId, supplierLabel } : {};
}

/** Finds type, supplier and trip of each line, and what the books hold of them already. */
export async function buildExpenseImportSession(
  token: string,
  fileName: string,
  found: readonly ExpenseFileRow[],
  { supplier, words = '', onProgress }: BuildOptions = {},
): Promise<ExpenseImportSession> {
  const own = withDaySaid(found, words).filter(({ repeatedIn }) => repeatedIn === undefined);
  const suppliers = await readList(token, '/suppliers');
  const others = suppliers.filter(({ id }) => fieldText(id) !== supplier?.supplierId);
  const otherIn = (text: string) => supplierInWords(others, text).supplierLabel;
  const moved = supplier ? own.filter((line) => isMovedMoney(line, otherIn)) : [];
  const lines = own.filter((line) => !line.isReversed && !moved.includes(line));
  const repeatedSheets = [...new Set(found.flatMap(({ repeatedIn }) => repeatedIn ?? []))];
  const files = own.map((file) => ({ file }));
  const [books, types, orderOf, accounts, trucks, withdrawals] = await Promise.all([
    readBooks(token, files, { supplierId: supplier?.supplierId, onProgress }),
    readList(token, '/expense-types'),
    orderFinder(token, lines),
    loadBanks(token).catch(() => []),
    readList(token, '/trucks').catch(() => []),
    withdrawalsOf(lines, () => readList(token, '/cash-withdraw')),
  ]);
  const reversed = own.filter(({ isReversed }) => isReversed).map((file) => reversedText(file, books));
  const sumOfLines = lines.reduce((sum, { total }) => sum + total, 0);
  const credits = own.flatMap(({ credits: ofTable = [] }) =>
    ofTable.flatMap(({ text, total, currency }) =>
      // "Fuel taken", where the deposit is reckoned up, is all that the lines come to.
      total === sumOfLines && costKindIn(text) ? [] : `${text} ${formatMoneyWithCents(total, currency)}`,
    ),
  );
  const named = new Map<string, NamedSupplier>();
  const supplierOf = ({ supplierName, expenseTypeName, description }: ExpenseFileRow) => {
    const kind = costKindIn(expenseTypeName) ?? costKindIn(description);
    const key = `${kind} ${supplierName}`;
    const known = named.get(key) ?? sellerNamed(suppliers, supplierName, kind);
    named.set(key, known);
    return known;
  };
  const inHeads = suppliersInHeads(suppliers, found);
  const areOfSellers = lines.some(({ section = '' }) => supplierInTitle(suppliers, section).supplierId);
  const title = fileName.replace(/\.\w+$/, '');
  const titles = [title, ...inHeads.keys()];
  const payers = payersOf(accounts, suppliers);
  const truckOf = (plate: string) =>
    plate ? trucks.find((truck) => truckPlatesMatch(truck.registration_number, plate)) : undefined;
  const isTruck = (plate: string) => truckOf(plate) !== undefined;
  const withPayers = lines.map((printed) => {
    const line = withTruckOfTrailer(withPlateInWords(withSellerApart(printed, suppliers), isTruck), trucks);
    const { truckHint, trailerHint = '' } = line;
    const ofSeveral = { ...line, doubt: 'several trucks' as const, sharedBy: [truckHint, trailerHint] };
    return withPayer(isTruck(trailerHint) ? ofSeveral : line, payers, { words, title });
  });
  const seller = sellerOfFile({ suppliers, titles, words, lines, booked: books.expenses });
  const isOfSeller = (line: ExpenseFileRow) => supplierOf(line).supplierId !== undefined;
  const paid = seller.supplierId ? withoutPlaces(withPayers, isOfSeller) : withPayers;
  // Where lines name their own, an empty one has none: what stands in another line isn't said of it.
  const ofWhole = paid.some(({ file }) => file.supplierName.trim()) ? {} : seller;

  const ofSuppliers = groupedBy(
    books.expenses.filter(({ supplierName, isMonthly }) => supplierName && !isMonthly),
    ({ supplierName }) => supplierName,
  );
  const saysKind = lines.some(({ expenseTypeName, description, section = '' }) =>
    [expenseTypeName, description, section].some(costKindIn),
  );
  const withTypes = paid.map(({ file: { letterhead = '', ...line }, paidBy }): ExpenseImportRow => {
    const inHead = inHeads.get(letterhead);
    const kind = costKindIn(line.expenseTypeName) ?? costKindIn(line.description);
    const beside = /\(([^)]+)\)/.exec(line.expenseTypeName)?.[1] ?? line.description;
    // "Mizani", where nothing else tells the kind, is the kind: so is the heading of a column of costs.
    const ofBeside = sellerInWords(suppliers, beside, beside === line.expenseTypeName ? null : kind);
    const ofWords = line.supplierName.trim() ? {} : ofBeside;
    const inWords = ofWords.supplierId ? ofWords : sellerInWords(suppliers, line.beside ?? '', kind);
    const ofSection = supplierAbove(suppliers, { ...line, letterhead });
    // On a supplier's own paper, "Station" only says where; above the first of several, its name is only that one's.
    const isOfOther = areOfSellers && line.section && !ofSection.supplierId;
    const ofPaper = supplier ?? (isOfOther ? [] : [ofSection, inHead]).find((each) => each?.supplierId);
    const ofTitle = isOfOther && !inWords.supplierId ? unknownSeller(line.section ?? '') : inWords;
    const ofLine = line.supplierName.trim() ? supplierOf(line) : ofSection.supplierId ? ofSection : ofTitle;
    const isKnown = ofLine.supplierLabel || isOfOther || (paidBy && !paidBy.isFunds) || line.isOwnPaper;
    const own = ofPaper ?? (isKnown ? ofLine : ofWhole);
    const sells = fieldText(suppliers.find(({ id }) => id === own.supplierId)?.supplier_type);
    // Where no line says what it is for, the file does: "parking oct.csv".
    // "Morogoro Diesel Clinic" sells no diesel.
    const head = letterhead.replace(new RegExp(literally(own.supplierLabel || '-'), 'gi'), ' ');
    const isUnnamed = line.expenseTypeName === 'Expense';
    // "Mafuta ya T 103 DQC", beside slips that only say who got the money
    const ofFile = isUnnamed ? [words, fileName, head] : saysKind ? [] : [fileName, head, words];
    const texts = [line.expenseTypeName, line.description, line.section, ...ofFile];
    // Litres at their price are fuel, where fuel is sold: a "service station" repairs nothing, and "Pump 2 AGO" is no part.
    const isOil = [line.expenseTypeName, line.description].some((text) => costKindIn(text) === 'oil');
    const isFill =
      costKindIn(sells) === 'fuel' && !isOil && line.qty > 1 && isLitrePrice(line.unitPrice, line.currency);
    const driverHint = plateOfLine(line) ? undefined : `${line.description} ${letterhead}`.slice(0, LONGEST_HINT);
    const booked = ofSuppliers.get(own.supplierLabel ?? '')?.map(({ typeName }) => typeName);
    const type = findExpenseType(types, isFill ? texts.filter((text = '') => costKindIn(text) === 'fuel') : texts, {
      sells,
      booked,
    });
    // "Mizani" beside "Toll" says who was paid, and not for what.
    const isOnlySeller =
      ofWords.supplierId !== undefined &&
      beside === line.description &&
      !line.description.startsWith(line.expenseTypeName);
    const description = isOnlySeller ? line.expenseTypeName : line.description;
    // "Kwenye salio lao pale Kibaha" on a receipt of Nuru
    const isFunds = paidBy ? paidBy.isFunds : isPaidFromFunds(words);
    const ofFunds = isFunds ? supplierOnPaper(suppliers, words).supplierId : undefined;
    const isOfOtherFunds = ofFunds !== undefined && ofFunds !== own.supplierId;
    const row: ExpenseImportRow = {
      file: {
        ...{ ...(lines.length === 1 ? withDaysSaid(line, words) : line), description, driverHint },
        ...(supplier && { supplierName: supplier.supplierLabel ?? '' }),
        // "Sheet ya Dar" may be said of some of them.
        ...(inHeads.size > 1 && { letterhead }),
      },
      status: 'not_posted',
      truckLabel: formatSystemTruckPlate(line.truckHint) || undefined,
      truckId: fieldText(truckOf(plateOfLine(line))?.id) || undefined,
      expenseTypeId: fieldText(type?.id) || undefined,
      expenseTypeLabel: type ? expenseTypeName(type) : line.expenseTypeName,
      order: plateOfLine(line) ? undefined : orderOf(line),
      paidBy: isOfOtherFunds ? { ...FUNDS, isOfOther: true } : paidBy,
      ...(line.truckChoices && { possibleTrucks: line.truckChoices }),
      ...(trucks.length > 0 && !isTruck(plateOfLine(line)) && { unknownPlate: plateOfLine(line) }),
      ...(!line.truckChoices && !plateOfLine(line) && trucksInHead(letterhead, trucks)),
      ...(line.doubt === 'refused' && { isSkipped: true as const }),
      ...own,
    };
    const said = lines.length === 1 ? words : '';
    const ofMonth = withMonth(row, { names: books.monthlyNames, trucks, heads: [letterhead, title, words], said });
    return withDayAsked(ofMonth, fileName);
  });
  const read = withFileNumbers(withTypes);
  const said = withOwnFunds(words, { rows: read, payers });
  const isOfOther = said === words && namesOtherFunds(words, suppliers.map(supplierDisplayName), payers);
  const unknown = isOfOther ? { ...FUNDS, isOfOther } : undefined;
  const rows = read.map((row) =>
    said === words ? { ...row, paidBy: row.paidBy ?? unknown } : withPayerSaid(row, said, payers),
  );
  const open: ExpenseImportSession = {
    postingId: newSubmissionId(),
    fileName,
    heads: [...inHeads.keys()].join(' ').slice(0, LONGEST_HINT),
    rows,
    repeatedSheets,
    reversed,
    credits,
    moved: moved.map(({ expenseDate, description, total, currency }) =>
      [expenseDate, description, formatMoneyWithCents(total, currency)].join(' '),
    ),
    missingCredits: await missingReceipts(token, supplier?.supplierId, credits),
    totals: toldTotals(own, lines),
    systemExpenses: [],
    routesCatalog: [],
    payers,
    withdrawals,
    days: [],
    booksReadAt: 0,
    booksAreWhole: false,
    ...(supplier ?? sharedSupplier(rows)),
    ...(supplier && { isStatement: true }),
    index: 0,
    posted: 0,
    skipped: rows.filter(({ isSkipped }) => isSkipped).length,
    oneByOneMode: false,
    awaitingBulkConfirm: false,
    awaitingRouteConfirm: false,
    awaitingConfirm: false,
  };
  const withFunds = { ...open, funds: await fundsBeside(token, open) };
  const compare = (changed: ExpenseImportSession) => layBooks(changed, books, reResolveRoutesInSession);
  const laid = withCreditNotes(compare(withFunds), compare);
  return withLastRate(supplier ? { ...laid, notOnPaper: notOnPaper(laid, books.expenses) } : laid, token);
}
