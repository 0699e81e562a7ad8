import { withLastRate } from '@/assistant/imports/amounts/exchangedLines';
import { type Books, layBooks, readBooks, readList } from '@/assistant/imports/books/books';
import { reResolveRoutesInSession } from '@/assistant/imports/books/expenseComparison';
import { readMileage } from '@/assistant/imports/books/mileageAsked';
import { expenseTypeName } from '@/assistant/imports/cost-kinds/expenseTypes';
import { withOfficeSaid, withOfficesOwn } from '@/assistant/imports/cost-kinds/officeCosts';
import { withOwnersNamed } from '@/assistant/imports/cost-kinds/ownersCosts';
import { ordersNotListed, withOrders } from '@/assistant/imports/cost-kinds/stockOrders';
import { companiesOf, companyIn, withStoreGoods } from '@/assistant/imports/cost-kinds/storeGoods';
import { costsOfFile, toldBesideCosts } from '@/assistant/imports/from-files/costsOfFile';
import { type FileOfLines, LONGEST_HINT, lineReader, truckWithPlate } from '@/assistant/imports/from-files/readLine';
import { withFileNumbers } from '@/assistant/imports/line-orders/fileNumbers';
import { fundsBeside, namesOtherFunds, paidAsBalanceProves, withOwnFunds } from '@/assistant/imports/payers/fundsSaid';
import { FUNDS, payersOf, withPayer, withPayerSaid } from '@/assistant/imports/payers/linePayer';
import { paidAsOthers } from '@/assistant/imports/payers/paidAsOthers';
import { paidAsColumnSays } from '@/assistant/imports/payers/payersInColumn';
import { paidFromTillOfSheet } from '@/assistant/imports/payers/tillOfTown';
import { discountsApart, withCreditNotes } from '@/assistant/imports/suppliers/creditNotes';
import { type NamedSupplier, supplierInTitle, suppliersInHeads } from '@/assistant/imports/suppliers/namedSuppliers';
import { notOnPaper } from '@/assistant/imports/suppliers/notOnPaper';
import { sellerOfFile, withoutPlaces, withSellerApart } from '@/assistant/imports/suppliers/sellerOfFile';
import { sellerFinder } from '@/assistant/imports/suppliers/sellerOfLine';
import { missingReceipts } from '@/assistant/imports/suppliers/supplierReceipts';
import { trucksSharing, withPlateInWords, withTruckOfTrailer } from '@/assistant/imports/trucks/likelyTruck';
import { newSubmissionId } from '@/core/http/submissionKey';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { toldTotals } from '@/records/documents/whole-file/toldTotals';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { loadBanks, loadOwners, loadRegistrationNames } from '../lists/moneyLists';
import { type ExpenseImportRow, type ExpenseImportSession, NOTHING_AWAITED, type Payer } from './importTypes';

type Rows = readonly JsonRecord[];

interface BuildOptions {
  /** What was said beside the file: it may name the supplier. */
  readonly words?: string;
  /** A statement's: all lines are theirs. */
  readonly supplier?: NamedSupplier;
  readonly onProgress?: (progress: string) => void;
}

/** The whole file is called after a supplier only where all of it is theirs. */
function sharedSupplier([first, ...others]: readonly ExpenseImportRow[]): NamedSupplier {
  const { supplierId, supplierLabel } = first ?? {};
  const isShared = supplierLabel && others.every((row) => row.supplierLabel === supplierLabel);
  return isShared ? { supplierId, supplierLabel } : {};
}

type GivenFile = Omit<FileOfLines, 'title' | 'sellers'> & {
  readonly found: readonly ExpenseFileRow[];
  readonly supplier: NamedSupplier | undefined;
  readonly suppliers: Rows;
  readonly payers: readonly Payer[];
};

/** Reads all lines, with what the whole file tells of who has sold and paid them. */
function readLines({ found, supplier, suppliers, payers, ...file }: GivenFile) {
  const { fileName, words, lines, books, trucks } = file;
  const title = fileName.replace(/\.\w+$/, '');
  const inHeads = suppliersInHeads(suppliers, found);
  const isTruck = (plate: string) => truckWithPlate(trucks, plate) !== undefined;
  const isPaidSo = paidAsColumnSays(words, lines, payers);
  const sellerNamedIn = sellerFinder(suppliers, lines);
  const isOfSeller = (line: ExpenseFileRow) => sellerNamedIn(line).supplierId !== undefined;
  const withPayers = lines.map((printed) => {
    const line = withTruckOfTrailer(withPlateInWords(withSellerApart(printed, suppliers), isTruck), trucks);
    const sharedBy = trucksSharing(line, isTruck);
    const ofSeveral = { ...line, doubt: 'several trucks' as const, sharedBy };
    return withPayer(sharedBy.length > 1 ? ofSeveral : line, payers, {
      words: isPaidSo(line) ? words : '',
      title,
      isOfSeller: isOfSeller(line),
    });
  });
  const titles = [title, ...inHeads.keys()];
  const seller = sellerOfFile({ suppliers, titles, words, lines, booked: books.expenses });
  const paid = seller.supplierId ? withoutPlaces(withPayers, isOfSeller) : withPayers;
  const sellers = {
    suppliers,
    ofStatement: supplier,
    inHeads,
    areOfSellers: lines.some(({ section = '' }) => supplierInTitle(suppliers, section).supplierId),
    // Where lines name their own, an empty one has none: what stands in another line isn't said of it.
    ofWhole: paid.some(({ file: line }) => line.supplierName.trim()) ? {} : seller,
    sellerNamedIn,
  };
  const rows = withFileNumbers(paid.map(lineReader({ ...file, title, sellers })));
  return { rows, heads: [...inHeads.keys()].join(' ').slice(0, LONGEST_HINT) };
}

/** "Kutoka salio lao", beside the file: of its own seller, or of another one. */
function withFundsSaid(
  rows: readonly ExpenseImportRow[],
  { words, suppliers, payers }: Pick<GivenFile, 'words' | 'suppliers' | 'payers'>,
): readonly ExpenseImportRow[] {
  const said = withOwnFunds(words, { rows, payers });
  if (said !== words) return rows.map((row) => withPayerSaid(row, said, payers));
  const isOfOther = namesOtherFunds(words, suppliers.map(supplierDisplayName), payers);
  return isOfOther ? rows.map((row) => ({ ...row, paidBy: row.paidBy ?? { ...FUNDS, isOfOther } })) : rows;
}

/** Nothing of it has been asked or booked yet. */
const NOT_BEGUN = {
  systemExpenses: [],
  routesCatalog: [],
  days: [],
  booksReadAt: 0,
  booksAreWhole: false,
  index: 0,
  posted: 0,
  oneByOneMode: false,
  ...NOTHING_AWAITED,
};

/** Holds the lines against the books, with what else the reply tells of them. */
async function heldAgainst(books: Books, open: ExpenseImportSession, token: string): Promise<ExpenseImportSession> {
  const compare = (changed: ExpenseImportSession) => layBooks(changed, books, reResolveRoutesInSession);
  const funds = await fundsBeside(token, open);
  const paid = { ...open, funds, rows: paidAsBalanceProves(open.rows, funds) };
  const compared = compare(paid);
  const told = open.isStatement ? compared : paidAsOthers(compared);
  const laid = withCreditNotes(told === compared ? compared : compare(told), compare);
  if (!open.isStatement) return withLastRate(laid, token);
  const ofOrders = await ordersNotListed(laid, token);
  return withLastRate({ ...laid, ...(ofOrders ?? { notOnPaper: notOnPaper(laid, books.expenses) }) }, token);
}

/** Finds type, supplier and trip of each line, and what the books hold of them already. */
export async function buildExpenseImportSession(
  token: string,
  fileName: string,
  found: readonly ExpenseFileRow[],
  { supplier, words = '', onProgress }: BuildOptions = {},
): Promise<ExpenseImportSession> {
  const suppliers = await readList(token, '/suppliers');
  const given = costsOfFile(found, { words, supplier, suppliers });
  const { listed, costs: lines, repeatedSheets } = given;
  const files = listed.map((file) => ({ file }));
  const [books, types, accounts, trucks, mileage, companies, owners] = await Promise.all([
    readBooks(token, files, { supplierId: supplier?.supplierId, onProgress }),
    readList(token, '/expense-types'),
    loadBanks(token).catch(() => []),
    readList(token, '/trucks').catch(() => []),
    readMileage(token, lines),
    loadRegistrationNames(token).then(companiesOf, () => []),
    loadOwners(token).then(
      (list) => list.owners,
      () => [],
    ),
  ]);
  const payers = payersOf(accounts, suppliers);
  const file = { fileName, words, found, lines, supplier, suppliers, payers, books, types, trucks };
  const read = readLines(file);
  const papers = [...new Set(lines.map(({ letterhead = '' }) => letterhead))];
  const madeOutTo = companyIn([...papers, words].join(' · '), companies);
  const ordered = withOwnersNamed(
    withStoreGoods(await withOrders(read.rows, lines, token), lines, { words, madeOutTo }),
    lines,
    { title: `${fileName} ${words}`, owners },
  );
  const paid = paidFromTillOfSheet(withFundsSaid(ordered, file), {
    payers,
    title: `${fileName} ${words}`,
    heads: read.heads,
  });
  const rows = withOfficesOwn(withOfficeSaid(paid, words, payers), {
    title: `${fileName} ${read.heads}`,
    drivers: trucks.map(({ driver_name }) => fieldText(driver_name)),
    payers,
  });
  const told = toldBesideCosts(given, books);
  const open: ExpenseImportSession = {
    ...NOT_BEGUN,
    ...told,
    postingId: newSubmissionId(),
    fileName,
    heads: read.heads,
    rows,
    repeatedSheets,
    missingCredits: await missingReceipts(
      token,
      supplier?.supplierId,
      discountsApart(told.credits).received,
      lines.length > 0 && lines.every(({ isTakenOff }) => isTakenOff),
    ),
    totals: toldTotals(listed, lines),
    payers,
    companies,
    madeOutTo,
    types: types.map(expenseTypeName),
    mileage,
    ...(supplier ?? sharedSupplier(rows)),
    ...(supplier && { isStatement: true }),
    skipped: rows.filter(({ isSkipped }) => isSkipped).length,
  };
  return heldAgainst(books, open, token);
}
