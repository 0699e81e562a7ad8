import { isTown } from '@/assistant/answers/logistics/places';
import type { Books } from '@/assistant/imports/books/books';
import { groupedBy } from '@/assistant/imports/books/expenseComparison';
import { expenseTypeName, findExpenseType } from '@/assistant/imports/cost-kinds/expenseTypes';
import { withMonth } from '@/assistant/imports/cost-kinds/monthlyLines';
import type { ExpenseImportRow, LinePayer } from '@/assistant/imports/importTypes';
import { FUNDS, IS_DEBT } from '@/assistant/imports/payers/linePayer';
import { type NamedSupplier, supplierOnPaper } from '@/assistant/imports/suppliers/namedSuppliers';
import { withPaidOnPaper } from '@/assistant/imports/suppliers/otherRest';
import { type SellersOfFile, sellerOfLine } from '@/assistant/imports/suppliers/sellerOfLine';
import { namesPerson, plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { literally } from '@/assistant/language/phrases';
import { withDebtSaid } from '@/assistant/reading/costs/paidFor';
import { isPaidFromFunds } from '@/assistant/reading/costs/supplierFunds';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { extractLitersFromText, isLitrePrice } from '@/records/documents/fuelWords';
import { isOfFunds } from '@/records/documents/own-accounts/paidOnPaper';
import { isPictureFile } from '@/records/documents/pickedFile';
import { costKindIn } from '@/records/expenses/costKind';
import { formatSystemTruckPlate, truckPlatesMatch } from '@/records/trucks/plates';

type Rows = readonly JsonRecord[];

export const LONGEST_HINT = 200;

/** It says what was bought, and no known word tells what that is. */
const isUnknownThing = (text: string) => costKindIn(text) === null && /\p{L}{3}/u.test(text) && text !== 'Expense';

/** What each line of a file is read with. */
export interface FileOfLines {
  readonly fileName: string;
  readonly title: string;
  /** Said beside it */
  readonly words: string;
  readonly lines: readonly ExpenseFileRow[];
  readonly sellers: SellersOfFile;
  readonly books: Books;
  readonly types: Rows;
  readonly trucks: Rows;
}

/** "T 876 D", at the edge of a torn receipt */
const BEGUN = /(?<![\p{L}\d])T ?(\d{3}) ?([A-Z]{0,2})(?![\p{L}\d]| [A-Z\d])/gu;

/**
 * "Gari … DMG", "T 876 D": the end or the beginning of a plate of which the rest can't be read; "PETTY CASH DAR" has none. Else the
 * truck of a driver who is named.
 */
function trucksHinted(
  { description, beside = '' }: ExpenseFileRow,
  letterhead: string,
  trucks: Rows,
): readonly string[] {
  const ends = new Set(letterhead.match(/\b[A-Z]{3}\b/g)?.filter((letters) => !isTown(letters)));
  const isNamed = namesPerson(`${description} ${beside} ${letterhead}`);
  const platesOf = (own: Rows) => own.map(({ registration_number: plate }) => formatSystemTruckPlate(plate));
  const [ended, another] = platesOf(trucks).filter((plate) => ends.has(plate.slice(-3)));
  if (ended && !another) return [ended];
  const begun = [...letterhead.matchAll(BEGUN)].map(([, digits, letters]) => `T ${digits} ${letters}`);
  const torn = platesOf(trucks).filter((plate) => begun.some((part) => plate.startsWith(part)));
  return torn.length > 0 ? torn : platesOf(trucks.filter(({ driver_name }) => isNamed(driver_name)));
}

/** Nobody books a cost of a day that nobody knows, or that is yet to come; what a single paper lacks is shown with its summary. */
function withDayAsked(row: ExpenseImportRow, isPaper: boolean): ExpenseImportRow {
  const { file, monthly } = row;
  const isUnknown = file.isUndated && !monthly && !isPaper;
  const isOpen = file.doubt === undefined && (isUnknown || file.expenseDate > businessDay());
  return isOpen ? { ...row, file: { ...file, doubt: 'no day' } } : row;
}

export const truckWithPlate = (trucks: Rows, plate: string): JsonRecord | undefined =>
  plate ? trucks.find((truck) => truckPlatesMatch(truck.registration_number, plate)) : undefined;

/**
 * "Posho ya Salum Kapinga", below the line of another truck, is of the one that he drives, and sums up nothing, whatever the
 * lines above it come to.
 */
function withOwnDriver(line: ExpenseFileRow, trucks: Rows): ExpenseFileRow {
  const isNamed = namesPerson(line.description);
  const isOfDriver =
    (line.isTruckAbove || !plateOfLine(line)) &&
    costKindIn(`${line.expenseTypeName} ${line.description}`) !== null &&
    trucks.some(({ driver_name }) => isNamed(driver_name));
  if (!isOfDriver) return line;
  return { ...line, truckHint: '', ...(line.doubt === 'sum' && { doubt: undefined }) };
}

/** The company's truck of a line, or what its plate may be. */
function truckOfLine(line: ExpenseFileRow, letterhead: string, trucks: Rows): Partial<ExpenseImportRow> {
  const plate = plateOfLine(line);
  const truck = truckWithPlate(trucks, plate);
  const possibleTrucks = line.truckChoices ?? (plate ? [] : trucksHinted(line, letterhead, trucks));
  return {
    truckLabel: formatSystemTruckPlate(line.truckHint) || undefined,
    truckId: fieldText(truck?.id) || undefined,
    ...(possibleTrucks.length > 0 && { possibleTrucks }),
    ...(trucks.length > 0 && !truck && { unknownPlate: plate }),
  };
}

/** "Kwenye salio lao pale Kibaha" on a receipt of Nuru: another's funds don't pay it. */
function payerOfLine(
  paidBy: LinePayer | undefined,
  { seller: { supplierId, supplierLabel }, isOfPaper }: ReturnType<typeof sellerOfLine>,
  { words, sellers }: FileOfLines,
  { paidFrom = '', isTakenOff }: ExpenseFileRow,
): LinePayer | undefined {
  // On credit, from nobody that anybody knows: its user is asked from whom.
  if (paidBy?.isOwed && !supplierLabel && IS_DEBT.test(paidFrom)) return undefined;
  // "Paid by: Kasumbalesa Transit Desk", who has sold it, too: out of what lies with them.
  const isNamed = supplierId && supplierOnPaper(sellers.suppliers, paidFrom).supplierId === supplierId;
  const isOwnFunds = !paidBy && supplierId && (isNamed || isOfFunds(paidFrom) || (isOfPaper && isTakenOff));
  if (isOwnFunds) return FUNDS;
  const isFunds = paidBy ? paidBy.isFunds : isPaidFromFunds(words);
  const ofFunds = isFunds ? supplierOnPaper(sellers.suppliers, words).supplierId : undefined;
  return ofFunds !== undefined && ofFunds !== supplierId ? { ...FUNDS, isOfOther: true } : paidBy;
}

/** "Posho na matumizi" */
const OF_COSTS = /(?<!\p{L})(?:matumizi|gharama|expenses?|costs?|marejesho)(?!\p{L})/iu;

/** Of nothing else does a truck take as many litres at once. */
const LEAST_FILL = 50;

const sellsFuel = (sells: string) => costKindIn(sells) === 'fuel';

/**
 * Litres at their price are fuel, whatever else a line names: "PUMP 200 LTS @3,090" is no part. Where fuel is sold, nobody
 * has to call them litres.
 */
function isFill({ expenseTypeName, description, qty, unitPrice, currency }: ExpenseFileRow, sells: string): boolean {
  const texts = [expenseTypeName, description];
  const isCalledLitres = qty >= LEAST_FILL && texts.some((text) => extractLitersFromText(text) === Math.round(qty));
  const isOil = texts.some((text) => costKindIn(text) === 'oil');
  return !isOil && qty > 1 && isLitrePrice(unitPrice, currency) && (sellsFuel(sells) || isCalledLitres);
}

/** Reads the lines of a file one by one: whose each is, for what and for which truck, and what has paid it. */
export function lineReader(file: FileOfLines): (line: Pick<ExpenseImportRow, 'file' | 'paidBy'>) => ExpenseImportRow {
  const { fileName, title, words, lines, sellers, books, types, trucks } = file;
  const saysKind = lines.some(({ expenseTypeName, description, section = '' }) =>
    [expenseTypeName, description, section].some(costKindIn),
  );
  const isAllowance = ({ expenseTypeName, description }: ExpenseFileRow) =>
    [expenseTypeName, description].some((text) => costKindIn(text) === 'allowance');
  // Each driver got his: what one of them has spent of it is none.
  const hasOwnTrucks = lines.length > 1 && new Set(lines.map(plateOfLine).filter(Boolean)).size === lines.length;
  // Beside lines that are called diesel, "Decarb 1 pc" is something else that the station has sold.
  const isFuelNamed = lines.some(({ expenseTypeName }) => costKindIn(expenseTypeName) === 'fuel');
  const bookedOf = groupedBy(
    books.expenses.filter(({ supplierName, isMonthly }) => supplierName && !isMonthly),
    ({ supplierName }) => supplierName,
  );
  const isAlone = lines.length === 1;
  const isPaper = isPictureFile({ uri: '', name: fileName }) || (isAlone && /\.pdf$/i.test(fileName));
  /** What stands above lines with their own trucks names none for the others. */
  const titles = new Set(lines.flatMap((line) => (plateOfLine(line) ? (line.letterhead ?? '') : [])));

  const typeOf = (line: ExpenseFileRow, letterhead: string, { supplierId, supplierLabel = '' }: NamedSupplier) => {
    const sells = fieldText(sellers.suppliers.find(({ id }) => id === supplierId)?.supplier_type);
    // "Morogoro Diesel Clinic" sells no diesel.
    const head = letterhead.replace(new RegExp(literally(supplierLabel || '-'), 'gi'), ' ');
    // Where no line says what it is for, the file does: "parking oct.csv", or whoever hands it over: "mafuta ya T 103 DQC".
    const isUnnamed = line.expenseTypeName === 'Expense';
    const ofFile = isUnnamed ? [words, fileName, head] : saysKind ? [] : [fileName, head, words];
    // "Export cargo handling, gate and yard charge": what most of the money went to isn't called by the rest.
    const ofWhole = line.items ? [] : [line.description];
    // "Kusubiri border", below "Posho za madereva", only says why, unless others call themselves allowances.
    const isOfAllowances = costKindIn(head) === 'allowance' && !OF_COSTS.test(head);
    const areAllowances = !supplierLabel && isOfAllowances && hasOwnTrucks && !lines.some(isAllowance);
    const texts = [areAllowances ? head : '', line.expenseTypeName, ...ofWhole, line.section, ...ofFile];
    const booked = bookedOf.get(supplierLabel)?.map(({ typeName }) => typeName);
    const bill = line.items?.map(({ name }) => name).join(', ');
    if (!isFill(line, sells)) {
      const isOther = sellsFuel(sells) && isFuelNamed && [line.expenseTypeName, line.description].every(isUnknownThing);
      return isOther ? undefined : findExpenseType(types, texts, { sells, booked, bill });
    }
    const ofFuel = texts.filter((text = '') => costKindIn(text) === 'fuel');
    return findExpenseType(types, ofFuel, sellsFuel(sells) ? { sells, booked } : { sells: 'Diesel' });
  };

  return ({ file: asRead, paidBy }) => {
    const read = withOwnDriver(asRead, trucks);
    const { letterhead = '', ...line } = read;
    const sold = sellerOfLine(read, paidBy, sellers);
    const { seller, isOnlySeller } = sold;
    const type = typeOf(line, letterhead, seller);
    const hasTruck = plateOfLine(line) !== '';
    const row: ExpenseImportRow = {
      file: {
        ...withPaidOnPaper(isAlone ? withDebtSaid(line, words) : line, hasTruck || seller.supplierLabel !== undefined),
        description: isOnlySeller ? line.expenseTypeName : line.description,
        // "Jina la dereva" may head a column of its own.
        driverHint: hasTruck
          ? undefined
          : `${line.description} ${line.beside ?? ''} ${letterhead}`.slice(0, LONGEST_HINT),
        ...(sellers.ofStatement && { supplierName: sellers.ofStatement.supplierLabel ?? '' }),
        // "Sheet ya Dar" may be said of some of them.
        ...(sellers.inHeads.size > 1 && { letterhead }),
      },
      status: 'not_posted',
      expenseTypeId: fieldText(type?.id) || undefined,
      expenseTypeLabel: type ? expenseTypeName(type) : line.expenseTypeName,
      paidBy: payerOfLine(paidBy, sold, file, line),
      ...truckOfLine(line, titles.has(letterhead) ? '' : letterhead, trucks),
      ...(line.doubt === 'refused' && { isSkipped: true as const }),
      ...seller,
    };
    // "bima_salama_dec.csv"
    const heads = [letterhead, title.replace(/_/g, ' '), words];
    const known = { names: books.monthlyNames, trucks, heads, said: isAlone ? words : '' };
    return withDayAsked(withMonth(row, known), isPaper);
  };
}
