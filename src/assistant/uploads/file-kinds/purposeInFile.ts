import { STANDING } from '@/assistant/imports/cost-kinds/monthlyLines';
import { supplierInTitle, supplierOnPaper } from '@/assistant/imports/suppliers/namedSuppliers';
import { loadList } from '@/assistant/lists/listCache';
import { loadBanks } from '@/assistant/lists/moneyLists';
import { loadSuppliersForAssistant } from '@/assistant/lists/supplierLists';
import { paysDue } from '@/assistant/money/booking/dues';
import { billsAround } from '@/assistant/money/booking/readDues';
import { dayPlacesIn, withoutDays } from '@/assistant/reading/amounts-days/readReplyDate';
import { PUT_ASIDE } from '@/assistant/reconciliation/booked-as/namedPayments';
import { hasOrder } from '@/assistant/reconciliation/booked-as/ownTransfers';
import { arePaidSuppliers } from '@/assistant/reconciliation/matching/sideByBooks';
import type { BankReconLine } from '@/assistant/reconciliation/reconciliationTypes';
import type { BankStatement } from '@/assistant/reconciliation/statement-file/statementFile';
import { withoutOwnFees } from '@/assistant/reconciliation/which-line/lineFacts';
import { searchInvoices } from '@/assistant/statements/invoice-search/invoiceSearch';
import { customersNamed, ownNumbers } from '@/assistant/statements/invoice-search/whoseInvoices';
import { SAYS_OPEN } from '@/assistant/statements/questions/heldAgainstBooks';
import type { UploadedFile, UploadIntent } from '@/assistant/uploads/upload';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { extractPdfTextLinesFromAsset } from '@/records/documents/documentText';
import { cellText } from '@/records/documents/sheets/sheetCells';
import { DAY_IN_LINE } from '@/records/documents/sheets/sheetDays';
import type { SheetCell } from '@/records/documents/sheets/workbookRows';
import { costKindIn } from '@/records/expenses/costKind';
import { readInvoiceParty } from '@/records/invoices/invoiceParties';
import { findInvoicesByNumberQueryStrict } from '@/records/invoices/numbers/invoiceNumberMatch';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import type { IsOwnNumber } from '@/records/invoices/numbers/ownNumber';
import { customerDisplayName } from '@/records/matching/customers';
import { textWords } from '@/records/matching/mentions';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { namesPhoneMoney } from '@/records/statements/phoneMoney';
import { printedFigure } from '@/records/statements/printedFigure';
import { firstSideIn } from '@/records/statements/tableHeadings';
import { isNumberIn, plainNumber } from '@/records/treasury/accountNumbers';
import { plateNamedIn } from '@/records/trucks/plates';
import { lazyCode } from '@/ui/lazy/lazyCode';
import { filledRowsOf, textLinesOf, textOfRow } from './textLines';

const statements = lazyCode(() => import('@/assistant/reconciliation/statement-file/statementFile'));
const numbers = lazyCode(() => import('@/assistant/reconciliation/statement-file/accountByNumber'));
const costs = lazyCode(() => import('@/records/documents/expenseFiles'));

/** Whose paper it is stands above its lines. */
const HEAD_LINES = 6;
/** A balance that closes once may do so by chance. */
const LEAST_PROVEN = 2;
const STATEMENT = /\b(?:statement|invoices?|ankara|ledger|ag(?:e)?ing|creditors?|vendor|remittance|taarifa)\b/i;
const FUEL = /\b(?:lit(?:re|er)s?|lita|li?trs?|lts?|diesel|fuel|mafuta)\b/i;

const spaced = (text: string) =>
  ` ${textWords(text)
    .map(({ word }) => word)
    .join(' ')} `;

/** A single word, such as "QIM", may be part of another name. */
function isNamedIn(head: string, name: string): boolean {
  const words = spaced(name);
  return words.trim().includes(' ') && head.includes(words);
}

/** "NURU PETROLEUM" heads the papers of all its stations. */
function hasStations(suppliers: readonly JsonRecord[], above: string): boolean {
  const named = suppliers.filter((supplier) =>
    isNamedIn(spaced(above), supplierDisplayName(supplier).split(' ').slice(0, -1).join(' ')),
  );
  return named.length > 1;
}

/** Behind a day stands an amount, a quantity or a number. */
const FIGURE = /\d{3}/;
const LEAST_LINES = 2;
/** The words of an entry may go on below it. */
const MOST_APART = 2;
const LEAST_CELLS = 3;
const LEAST_AMOUNT = 100;
const AMOUNT_AT_END = /\d{1,3}(?:,\d{3})+(?:\.\d\d?)?(?:\s*\/[=-])?\s*$|\d\.\d\d\s*$|\d{3,}\s*$/;
/** "20-OCT", "12Aug26", "05.10" */
const SHORT_DAY =
  /(?<![\d.,/-])\d{1,2}(?:[/.-](?:0[1-9]|1[0-2])|[ -]?(?:jan|feb|mar|apr|may|jun|jul|aug|sep|oct|nov|dec)[a-z]*(?:\d\d)?)(?![\d.,/-])/i;

const hasDay = (line: string) =>
  dayPlacesIn(line).length > 0 || line.match(DAY_IN_LINE) !== null || SHORT_DAY.test(line);
const withoutAnyDay = (line: string) => withoutDays(line).replace(DAY_IN_LINE, ' ').replace(SHORT_DAY, ' ');

/** With a figure beside its day. */
const isDated = (line: string) => hasDay(line) && FIGURE.test(withoutAnyDay(line));

const AMOUNT = /\d{1,3}(?:,\d{3})+/;
const PLATES = /\bT ?\d{3} ?[A-Z]{3}\b/gi;

/** "2. Charles Tarimo    0713 000 222    70,000" */
const NUMBERED = /^\s*\d{1,2}[.)]\s+\p{L}/u;

/** The same of a truck, an invoice or a cost, or of whoever stands in a numbered list. */
function isEntry(line: string): boolean {
  const isOfTruck = plateNamedIn('', line) !== '';
  const isNamed = isOfTruck || invoiceNumbersIn(line).length > 0 || costKindIn(line) !== null || NUMBERED.test(line);
  const hasFigure = isOfTruck && (AMOUNT.test(line) || FIGURE.test(line.replace(PLATES, ' ')));
  return isDated(line) || (isNamed && AMOUNT_AT_END.test(line)) || hasFigure;
}

/** A paper about one payment names its parties, too, and is the statement of none of them. */
function isList({ kind }: UploadedFile, lines: readonly string[]): boolean {
  return kind === 'excel' || lines.filter(isEntry).length >= LEAST_LINES;
}

/** "FUEL ORDER FORM No. 0442   Date: 29/12/2026" is no entry: the next ones stand further below. */
function firstEntryIn(lines: readonly string[]): number {
  const goesOn = (at: number) => lines.slice(at + 1, at + 1 + MOST_APART).some(isEntry);
  const first = lines.findIndex((line, at) => isEntry(line) && goesOn(at));
  return first < 0 ? lines.findIndex(isDated) : first;
}

interface Lines {
  readonly all: readonly string[];
  /** The place of the first line that has an amount. */
  readonly first: number;
}

/** As a table has its lines. */
const isRow = (row: readonly SheetCell[]) =>
  row.filter((cell) => cellText(cell)).length >= LEAST_CELLS &&
  row.some((cell) => (printedFigure(cell)?.size ?? 0) >= LEAST_AMOUNT);

async function linesOf(file: UploadedFile): Promise<Lines> {
  if (file.kind === 'pdf') {
    const all = await extractPdfTextLinesFromAsset(file);
    return { all, first: firstEntryIn(all) };
  }
  const rows = await filledRowsOf(file);
  return { all: rows.map(textOfRow), first: rows.findIndex(isRow) };
}

async function statementIn(file: UploadedFile): Promise<BankStatement | null> {
  const { readBankStatementFromAsset } = await statements.load();
  return readBankStatementFromAsset(file).catch(() => null);
}

/** Lists of costs have no balance behind their lines. */
export async function hasBalances(file: UploadedFile): Promise<boolean> {
  return (await statementIn(file))?.proof.hasBalances === true;
}

const endOf = (line: string) => printedFigure(line.trim().split(/\s+/).at(-1) ?? '')?.size ?? 0;

/** Nobody adds up balances: a last column with its total below it has amounts, whichever of them lead on by chance. */
function areAddedUp(lines: readonly string[]): boolean {
  let ends: readonly number[] = [];
  for (const line of lines) {
    const end = endOf(line);
    const sum = ends.reduce((all, each) => all + each, 0);
    if (ends.length >= LEAST_LINES && !hasDay(line) && Math.abs(sum - end) < 0.01) return true;
    ends = end > 0 ? [...ends, end] : [];
  }
  return false;
}

/** "Invoice amount 3,900, paid now 3,900": where it tells of few lines whether money came or went, the last column is no balance. */
const tellsSides = ({ lines }: BankStatement) =>
  lines.filter(({ unclear }) => unclear !== undefined).length * 2 <= lines.length;
const provesBalances = (statement: BankStatement) => statement.proof.hasBalances && tellsSides(statement);

/** Money came in and went out: a list of costs or invoices has one side, or takes off beside each invoice what wasn't paid. */
function hasBothSides({ lines }: BankStatement): boolean {
  const areInvoices = lines.every(({ narration }) => invoiceNumbersIn(narration).length > 0);
  const moved = areInvoices ? withoutOwnFees(lines) : lines;
  return moved.some(({ credit }) => credit > 0) && moved.some(({ debit }) => debit > 0);
}

/** A driver's wallet in kwacha: the company has no such account, so its lines are what was spent on the road. */
function isForeign({ metadata }: BankStatement, accounts: readonly JsonRecord[]): boolean {
  const currency = metadata.currency?.toUpperCase();
  const isOwn = accounts.some((account) => fieldText(account.currency).toUpperCase() === currency);
  return currency !== undefined && currency !== 'TZS' && currency !== 'USD' && !isOwn;
}

const MOST_SEARCHED = 5;

/** Whose our invoices are that a list names, where it is one of invoices: of the first ones, as the books have them. */
async function partiesBilled(lines: readonly string[], isOwn: IsOwnNumber, token: string): Promise<readonly string[]> {
  const found = lines.map((line) => invoiceNumbersIn(line).filter(isOwn)).filter(({ length }) => length > 0);
  // What stands above and below the lines of an advice may be longer than they are.
  if (found.length < LEAST_LINES || found.length * 3 < lines.filter(isEntry).length) return [];
  const queries = [...new Set(found.flat())].slice(0, MOST_SEARCHED);
  const rows = await searchInvoices(queries, token);
  const invoices = queries.flatMap((query) => findInvoicesByNumberQueryStrict(rows, query).slice(0, 1));
  return [...new Set(invoices.map(({ row }) => readInvoiceParty(row)))];
}

/**
 * Our invoices on their own days are what was billed. So are those on the one side of a book that has paid others on the other.
 * What came into an account has neither.
 */
function listsBilled({ lines }: BankStatement, isOwn: IsOwnNumber): boolean {
  const numbersOf = (moved: readonly BankReconLine[]) => moved.flatMap(({ narration }) => invoiceNumbersIn(narration));
  const isBilled = ({ date, narration }: BankReconLine) =>
    invoiceNumbersIn(narration).some((number) => isOwn.isBilled?.(number, date));
  const [out, into] = [lines.filter(({ debit }) => debit > 0), lines.filter(({ credit }) => credit > 0)].map(numbersOf);
  const hasOthers = (some: readonly string[] = [], others: readonly string[] = []) =>
    some.some((number) => !others.includes(number));
  return lines.filter(isBilled).length >= LEAST_LINES || (hasOthers(out, into) && hasOthers(into, out));
}

/** A customer sends lists of invoices, and of what it has paid for the trucks on their way. */
function purposeOfCustomer(lines: readonly string[]): UploadIntent | null {
  const areNumbered = lines.filter((line) => invoiceNumbersIn(line).length > 0).length >= LEAST_LINES;
  const isOfTrucks = lines.some((line) => plateNamedIn('', line));
  if (isOfTrucks && lines.some((line) => FUEL.test(line) || costKindIn(line) !== null)) return 'customer_expense';
  if (areNumbered) return 'customer_invoice_statement';
  return lines.slice(0, HEAD_LINES).some((line) => STATEMENT.test(line)) ? 'customer_invoice_statement' : null;
}

/** A wallet's own words for what it does: whoever lists his costs has others. */
const OF_WALLET =
  /\b(?:send money|funds received|pay (?:merchant|bill)|buy (?:goods|bundle)|transaction cost|(?:ku|ume|ame)(?:tuma|pokea)|ume(?:lipa|toa)|kurudishiwa|imepokelewa|lipa namba|mi?[wu]?amala)\b/i;

/** "27/12/2026 Tuma Deogratias Maro 70000": what the wallet did stands first, and who got it behind it. */
const DONE_BY_WALLET =
  /^\S*\d[/.-]\S+(?:\s\d\d?:\d\d\S*)?(?:\s[\w-]*\d[\w-]*)?\s(?:tuma|toa|lipa|pokea|weka|send|receive|cash ?out|cash ?in)\s/i;
const isOfWallet = (line: string) => OF_WALLET.test(line) || DONE_BY_WALLET.test(line);

/** The money on somebody's phone: where it is none of the company's accounts, its lines are what he has spent for it. */
export async function isOfPhone(file: UploadedFile): Promise<boolean> {
  const lines = await textLinesOf(file).catch(() => []);
  return (
    namesPhoneMoney([nameOf(file), ...lines.slice(0, HEAD_LINES)]) || lines.filter(isOfWallet).length >= LEAST_LINES
  );
}

/** "Invoice, Paid, Balance", above the lines: what is owed to somebody, and no bank's. */
const HEADS_BILLS =
  /\b(?:invoices?|invoiced|bills?|billed|charged|ankara|factures?|facturé)\b.*\b(?:paid|payments?|received|receipts?|settled|malipo|\w*lipwa|payé|réglé|versé)(?!\p{L})/iu;

const HEADS_INVOICES = /^(?!.*\d)\W*(?:(?:na|no|s\/n)\W+)?(?:inv|invoices?|ankara)\b/i;

const OF_TRIP = /\b(?:imprest|retire\w*|driver|dereva|trip|safari)\b/i;
/** What somebody has spent of the cash in his hands has a balance as an account has, and is none. */
const OF_IMPREST = /\b(?:imprest|retirement|masurufu|marejesho ya (?:fedha|pesa))\b/i;
/** "Daftari la cash", "CASHIER DAILY SHEET", "Tunduma office cash" */
const OF_TILL =
  /\b(?:petty cash|cash ?book|cashier|office cash|(?:daftari|kitabu) (?:la|cha) (?:cash|keshi|taslimu|pesa|fedha))\b/i;

/** A till's own book has what came in beside what went out, and its balance bears out both: whichever trucks it was for. */
const isBookOfTill = (statement: BankStatement, above: string) =>
  OF_TILL.test(above) &&
  !OF_IMPREST.test(above) &&
  statement.proof.hasBalances &&
  statement.proof.breaks.length === 0 &&
  hasBothSides(statement);

const namesKind = (line: string) =>
  STANDING.test(line) || line.split(/[^\p{L}]+/u).some((word) => costKindIn(word) !== null);

/** Lines of trucks that say what was paid for. On paper, fuel alone may as well be what a customer has given. */
function listsTruckCosts(file: UploadedFile, lines: readonly string[]): boolean {
  const { kind } = file;
  const entries = lines.filter((line) => FIGURE.test(line.replace(PLATES, ' ').replace(SHORT_DAY, ' ')));
  const named = entries.filter(namesKind);
  const isOwn = kind === 'excel' || named.some((line) => costKindIn(line) !== 'fuel');
  const hasTrucks = lines.some((line) => plateNamedIn('', line));
  const areHeaded = [nameOf(file), ...lines].some((line) => !entries.includes(line) && namesKind(line));
  return isOwn && hasTrucks && entries.length >= LEAST_LINES && (areHeaded || named.length * 3 >= entries.length);
}

/** "Safari ya T 103 DQC, Kopa Ridge": what the company has spent on it, whosever load it was */
const isOfOneTrip = (above: string) => OF_TRIP.test(above) && plateNamedIn('', above) !== '';

/** A toll card, or money that a driver was given, has a balance, too, and is no account. */
function areOfTrucks(lines: readonly string[], above: string, statement: BankStatement | null): boolean {
  const areMostly = (entries: readonly string[]) =>
    entries.filter((line) => plateNamedIn('', line)).length * 2 > entries.length;
  // What came in beside them was given for them, unless it is an account's own book.
  const listed = statement && !provesBalances(statement) ? statement.lines : [];
  const spent = listed.flatMap(({ debit, narration }) => (debit > 0 ? narration : []));
  return areMostly(lines.filter(isDated)) || areMostly(spent) || isOfOneTrip(above);
}

/** "Paid in | Withdrawn" heads an account, though nothing came in, and what was sent to suppliers is no cost of a truck. */
function listsPayments(
  { lines: moved }: BankStatement,
  lines: readonly string[],
  first: number,
  suppliers: readonly JsonRecord[],
): boolean {
  const above = lines.slice(0, first);
  const hasBothHeads = above.some((line) => !/\d/.test(line) && firstSideIn(line) !== 0);
  if (arePaidSuppliers(moved, suppliers)) return !above.some((line) => SAYS_OPEN.test(line));
  const areSent = moved.every(({ debit }) => debit > 0);
  const ofSuppliers = areSent
    ? moved.filter(({ narration }) => supplierOnPaper(suppliers, narration).supplierId !== undefined)
    : [];
  // An order is paid, and a deposit made, whichever truck another line names.
  const arePayments = ofSuppliers.filter((line) => hasOrder(line) || PUT_ASIDE.test(line.narration)).length > 1;
  return arePayments || ((hasBothHeads || ofSuppliers.length > 0) && !lines.some((line) => plateNamedIn('', line)));
}

/** A bank's report of one order names each supplier whom it has paid, and a slip names one. */
function paysSeveral(statement: BankStatement | null, suppliers: readonly JsonRecord[]): boolean {
  const paid = statement?.lines.flatMap(({ narration }) => supplierOnPaper(suppliers, narration).supplierId ?? []);
  return new Set(paid).size >= LEAST_LINES;
}

function firstMoved(statement: BankStatement | null, lines: readonly string[]): number {
  const name = statement?.lines[0]?.narration ?? '';
  return name ? lines.findIndex((line) => line.replace(/\s+/g, ' ').includes(name)) : -1;
}

/** What the office pays each month, by name and amount: whatever heads its columns, nobody else has sent it. */
async function listsOfficeBills(lines: readonly string[], token: string): Promise<boolean> {
  if (lines.some((line) => plateNamedIn('', line))) return false;
  const bills = await billsAround(token, [businessDay()]).catch(() => []);
  const named = lines.filter((words) => {
    const amounts = words.split(/\s+/).flatMap((word) => printedFigure(word)?.size ?? []);
    return bills.some((bill) =>
      amounts.some((amount) => paysDue({ accountId: '', day: `${bill.since}-01`.slice(0, 10), amount, words }, bill)),
    );
  });
  return named.length >= LEAST_LINES;
}

/** Lines with a day or truck and an amount, whatever names them. On paper, fuel alone may as well be what a customer has given. */
async function readsAsCosts(file: UploadedFile, isPaidByUs: boolean): Promise<boolean> {
  const { readSupplierStatementRowsFromAsset } = await costs.load();
  const rows = await readSupplierStatementRowsFromAsset(file).catch(() => []);
  const told = rows.filter(({ truckHint, isUndated, doubt }) => truckHint || !(isUndated || doubt === 'no day'));
  const isOwn =
    file.kind === 'excel' || isPaidByUs || told.some(({ description }) => costKindIn(description) !== 'fuel');
  return isOwn && told.length >= LEAST_LINES;
}

/**
 * What a list is for: by the account of the company that it is of, the company's invoices that it lists, or who stands
 * above its lines; else by its running balance, its two sides or the costs in it. Null where nothing tells.
 */
export async function purposeInFile(file: UploadedFile, token: string): Promise<UploadIntent | null> {
  const [{ all: lines, first: dated }, accounts, suppliers, customers, read, { accountIn }] = await Promise.all([
    linesOf(file),
    // A role may see only some of them.
    loadBanks(token).catch(() => []),
    loadSuppliersForAssistant(token).catch(() => []),
    loadList(token, '/customers')().catch(() => []),
    statementIn(file),
    numbers.load(),
  ]);
  const statement = read?.proof.hasBalances && areAddedUp(lines) ? null : read;
  const isMoving =
    statement !== null && tellsSides(statement) && (provesBalances(statement) || hasBothSides(statement));
  if (isMoving && isForeign(statement, accounts)) return 'expense';
  if (isMoving && lines.filter(isOfWallet).length >= LEAST_LINES) return 'bank_statement';
  const { breaks = [], proven = 0 } = statement?.proof ?? {};
  const isProven = isMoving && breaks.length === 0 && proven >= LEAST_PROVEN;
  // An account of one day may have it above all lines, as no list of costs has.
  if (!isProven && !isList(file, lines) && !paysSeveral(statement, suppliers)) return null;
  const first = dated < 0 ? firstMoved(statement, lines) : dated;
  const isBetweenOwn = (line: string) =>
    accounts.filter(({ account_number }) => isNumberIn(line, plainNumber(account_number))).length > 1;
  if (lines.filter(isBetweenOwn).length >= LEAST_LINES) return 'bank_statement';
  // The first line may have its day beside the name.
  const end = first < 0 ? HEAD_LINES : Math.min(Math.max(first, 1), HEAD_LINES);
  const above = [...lines.slice(0, end), nameOf(file)].join(' · ');
  const isOwn = await ownNumbers(token);
  const [owner, ...others] = await partiesBilled(lines, isOwn, token);
  // An account whose money came and went has several customers, and a customer's book has one.
  const isOfOne = others.length === 0 || !isMoving;
  const areBilled = owner !== undefined && isOfOne && statement !== null && listsBilled(statement, isOwn);
  // A customer's book names the account that it pays into.
  if (isMoving && !areBilled && (accountIn(statement, accounts) ?? isBookOfTill(statement, above)))
    return 'bank_statement';
  // Nothing but the name tells of that account: it is none of the banks.
  if (statement && lines.slice(0, Math.max(first, 1)).some((line) => /\bselcom\b/i.test(line))) return 'bank_statement';
  const marks = lines.slice(0, end);
  const isOfAccount = accountIn(statement ?? { metadata: {}, marks }, accounts) !== null;
  // What several customers have paid came in at a bank, whether it is named or not.
  if (others.length > 0 && statement && !areBilled) return 'bank_statement';
  if (owner !== undefined) {
    // Fuel that a customer gave names the invoice that it is taken off.
    const isOfFuel = lines.some((line) => plateNamedIn('', line)) && lines.some((line) => FUEL.test(line));
    return isOfFuel ? 'customer_expense' : 'customer_invoice_statement';
  }
  const isOfCustomer = (customer: JsonRecord) => isNamedIn(spaced(above), customerDisplayName(customer));
  if (supplierInTitle(suppliers, above).supplierId) return 'supplier_statement';
  if (!isOfOneTrip(above) && customers.some(isOfCustomer)) return purposeOfCustomer(lines);
  // "twiga malipo.xlsx", where a column has the last digits of invoices
  const areInvoices = lines.slice(0, end + 1).some((line) => HEADS_INVOICES.test(line));
  if (areInvoices && (await customersNamed(token, [above])).length === 1) return 'customer_invoice_statement';
  if (supplierOnPaper(suppliers, above).supplierId || hasStations(suppliers, above)) return 'supplier_statement';
  // Above them may stand the account that has paid.
  if (!isMoving && (await listsOfficeBills(lines, token))) return 'expense';
  if (isOfAccount && statement && !lines.some((line) => plateNamedIn('', line))) return 'bank_statement';
  if (OF_IMPREST.test(above)) return 'expense';
  if (areOfTrucks(lines, above, statement) && listsTruckCosts(file, lines)) return 'expense';
  if (lines.slice(0, Math.max(first, 1)).some((line) => HEADS_BILLS.test(line))) return 'supplier_statement';
  if (isProven) return 'bank_statement';
  if (statement && listsPayments(statement, lines, Math.max(first, 1), suppliers)) return 'bank_statement';
  return listsTruckCosts(file, lines) || (await readsAsCosts(file, isOfAccount)) ? 'expense' : null;
}

const nameOf = ({ name }: UploadedFile) =>
  fieldText(name)
    .replace(/\.\w+$/, '')
    .replace(/[_-]/g, ' ');
