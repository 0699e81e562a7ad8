import { wrapped } from '@/core/text/wrapped';
import { type ExpenseFileRow, wholeFigures } from '@/records/documents/expenseFileRow';
import { moneyPartOf } from '@/records/documents/printedFigures';
import { noteOfCost } from '@/records/documents/receiptCosts';
import { costKindIn } from '@/records/expenses/costKind';
import { formatSystemTruckPlate, truckPlatesMatch } from '@/records/trucks/plates';
import { readTruckList } from '@/records/trucks/truckList';

import { tidy } from '../language/phrases';

import { tellMisread } from '../lists/misreadPlates';
import { withWholePlates } from '../lists/wholePlates';
import { withPapersHeld } from '../money/slips/heldPapers';
import { paragraphs } from '../money/talk/moneyTexts';
import { readNamedAmounts } from '../reading/namedAmounts';
import { platesIn } from '../reading/readReplyPlate';
import { createTurn } from '../turn/turn';
import { NoCosts, type Upload, type UploadedFile, type UploadResult } from '../uploads/upload';
import { withBillSaid } from './billSaid';
import { readList } from './books';
import { branchOfStatement } from './branchOfStatement';
import { costsOfFiles, readCostLines } from './costsOfFiles';
import { withRateSaid } from './dollarLines';
import { buildExpenseImportSession } from './importSession';
import { chipsFor, holdImport } from './importState';
import { formatDoubtsOfTotals, formatExpenseImportSummary } from './importTexts';
import { carryOut, handleExpenseImportTurn } from './importTurn';
import type { ExpenseImportSession } from './importTypes';
import { readLineNumber } from './importWords';
import { commandIn, ordersIn } from './lineCommand';
import { onlyMarked, tellMarked } from './markedOnPicture';
import { STANDING } from './monthlyLines';
import { type NamedSupplier, supplierAbove, supplierNamed, suppliersInHeads } from './namedSuppliers';
import { saysPart, tellPaidInPart } from './paidInPart';
import { paymentSaid } from './payOrders';
import { POST_ALL, saidOfFile } from './saidOfFile';
import { inCurrencySaid, inShillingsSaid } from './saidShillings';
import { supplierIn } from './statementWords';
import { startSupplierStatementImportFromFile, UnknownSupplier } from './supplierStatement';
import { ordersTold } from './told/told';

const NO_LINES =
  'Hakuna expenses zilizosomeka kwenye file. Tumia Excel na columns: Date, Expense type, Qty, Unit price, Total, Truck ' +
  '(lori), Supplier.';
const NEXT = 'Sema "diesel expense" au "post zote" — nitakagua zote, kisha **ndio** moja tu kuchapisha zisizokuwa.';
const WHOSE = 'Ni statement ya supplier gani? Andika jina lake — mfano QIM, SELCOM.';

/** A file is one import; of several, the others wait for their own. */
function tellOthers(others: readonly UploadedFile[]): string {
  const names = others.map(({ name }) => name).join(', ');
  return names && `\n\nFaili huingizwa moja moja. Inasubiri: ${names}. Ukimaliza hii, sema "expense".`;
}

const tellWithoutCosts = (names: readonly string[]) =>
  names.length > 0 ? `⚠ Sijaona gharama kwenye ${names.join(', ')}.` : '';

export async function importExpenseFile(upload: Upload): Promise<UploadResult> {
  const { files, words, session, options, onProgress } = upload;
  const { lines, slips, misread, withoutCosts, others, names, title } = await costsOfFiles(upload);
  const rows = await withSaid(lines, upload);
  if (rows.length === 0) throw new NoCosts(NO_LINES);
  const built = await buildExpenseImportSession(options.token ?? '', title, rows, { words, onProgress });
  const asOne = withBillSaid(built, words);
  const { open, rest } = withRateSaid(asOne.open, asOne.rest);
  const isPhoto = files.every(({ kind }) => kind === 'image');
  const result: UploadResult = {
    said: `Uploaded expense file: ${names || title}`,
    // Of a receipt, what a yes books says all.
    message: `${isPhoto ? paragraphs(tellMisread(misread), tellWithoutCosts(withoutCosts), tellMarked(lines, rows), tellPaidInPart(words, open.rows), formatDoubtsOfTotals(open)) : `${formatExpenseImportSummary(open)}\n\n${NEXT}`}${tellOthers(others)}`,
    session: holdImport(withPapersHeld(session, slips, words), open),
    suggestions: chipsFor(open),
    ...(others.length > 0 && { waiting: others }),
  };
  // Where the words beside it contradict a receipt, they can't settle which is right.
  const isAsked = rows.some(
    ({ truckChoices, doubt }, at) => truckChoices || (doubt === 'amount' && lines[at]?.doubt !== 'amount'),
  );
  if (!isPhoto) return result;
  const heard = isAsked ? result : await withHeard({ ...upload, words: rest }, open, result);
  return heard.isOrderDone ? heard : reviewed(upload, open, result);
}

/** With all that it holds summed up below what was read. */
async function reviewed({ options }: Upload, open: ExpenseImportSession, read: UploadResult): Promise<UploadResult> {
  const { message, session } = await handleExpenseImportTurn(POST_ALL, open, options.token ?? '');
  if (!session) return read;
  return {
    ...read,
    message: [read.message.trim(), message].filter(Boolean).join('\n\n—\n\n'),
    session: holdImport(read.session, session),
    suggestions: chipsFor(session),
    isOrderDone: true,
    payment: paymentSaid(session),
  };
}

/** What is said of lines beside their photos is heard as it is below them, and all is summed up. */
async function withHeard(upload: Upload, open: ExpenseImportSession, read: UploadResult): Promise<UploadResult> {
  const { words, options } = upload;
  if (!words) return read;
  const token = options.token ?? '';
  const told = await ordersTold(createTurn(words, read.session, options), open);
  // "Hiyo puncture ni repair", of several
  const orders = told ?? saidOfFile(words, open) ?? ordersIn(words, open);
  if (!told && !orders.some((order) => readLineNumber(commandIn(order, open))?.rest)) return read;
  const heard = told ? await carryOut(told, open, token) : await handleExpenseImportTurn(words, open, token);
  return reviewed(upload, heard.session ?? open, read);
}

/** "Hii risiti ya pancha ya jana, imetoka petty cash" is about a "pancha". */
function boughtIn(said: string): string {
  return tidy(
    said.replace(/\b(?:tzs|tshs?)\b|\d{1,3}(?:,\d{3})+|\d{4,}|\b\d+(?:\.\d+)?\s?(?:k|m|laki|elfu|milioni)\b/gi, ' '),
  )
    .replace(/\s*\b(?:pls|please|plz|tafadhali|naomba)\b/gi, '')
    .replace(
      /^(?:(?:weka|ingiza|andika|rekodi|ongeza|add|put|record|book|post|hii|hizi|hiyo|ni|risiti|receipt|slip|matumizi|gharama|monthly|expenses?|lip(?:a|ia)|malipo|pay(?:ment)?|this|is|the|ya|za|for|of)\s+)+/i,
      '',
    )
    .replace(
      /\s(?:tu(?:me|li)\w+|(?:i|zi)me\w+|paid|toa|toka|kutoka|from|salio|balance|petty|leo|jana|today|yesterday)\b.*$/i,
      '',
    )
    .replace(/(?:\s+(?:ya|za|wa|kwa|for|of|to|hii|hizi|hiyo|this))+$/i, '');
}

/** "Jumla yote kama Repair, usigawanye" */
const HOW_TO_RECORD = /^.*\b(?:kama|as|iwe|under)\s+(?=\S+$)/i;

/** "Spare" and "Repair" only say of which kind it is: what was bought, the paper knows. */
function thingBought(said: string, { description }: ExpenseFileRow): string {
  const [printed = ''] = description.split(/ · |^Receipt\b.*/);
  return /\s/.test(said) || !/\p{L}{3}/u.test(printed) ? said : printed;
}

const OF_TRUCK = /(?:\s+(?:ya|za|wa|la|kwa|kwenye|katika|of|for|on|to|the|lori|gari|truck))+\s*$/i;

/** A photo makes a plate of nobody's: "T 160 DX)" is the truck that the words name. */
async function isTruckOfCompany(plate: string, token: string): Promise<boolean> {
  const trucks = await readTruckList(token).catch(() => []);
  const isIt = ({ registration_number }: (typeof trucks)[number]) =>
    formatSystemTruckPlate(registration_number) === plate;
  return trucks.length === 0 || trucks.some(isIt);
}

const ON_ACCOUNT_OF = new RegExp(
  wrapped`
    \b(?:
      i?(?:andikwe|andike|ingie|wekwe|katwe)|charge[d]?(?: it)?|book(?:ed)?(?: it)?|supplier(?: ni| is)?|on account|
      deni|kwa mkopo
    )\s+(?:(?:kwa|kwenye|ya|to|of|with|under|akaunti|account|supplier)\s+)*([^,;.]+)
  `,
  'i',
);

/** "Iandikwe kwa QIM" */
async function supplierSaid(words: string, token: string): Promise<string> {
  const name = ON_ACCOUNT_OF.exec(words)?.[1] ?? '';
  const found = name ? supplierNamed(await readList(token, '/suppliers'), name) : {};
  return (found.supplierId && found.supplierLabel) || '';
}

const EACH = /\b(?:each|kila|per)\b|@/i;

/** "Alternator 350k", beside a receipt of 305,000: its user says which of them was paid. */
function withAmountSaid(row: ExpenseFileRow, words: string): ExpenseFileRow {
  const [said, another] = readNamedAmounts(moneyPartOf(words)).flatMap(({ value, isDoubtful }) =>
    isDoubtful ? [] : (value ?? []),
  );
  const { total, unitPrice, qty, currency, amounts = [] } = row;
  // What could hardly be read, or not at all, is what its user says it is.
  const isPossible = total === 0 && amounts.length === 0 ? said !== undefined : [total, ...amounts].includes(said ?? 0);
  if (said && !another && !currency && !saysPart(words) && row.doubt === 'amount' && isPossible) {
    const figures = wholeFigures({ qty, unitPrice: said / qty, total: said });
    return { ...row, ...figures, doubt: undefined, amounts: undefined };
  }
  // "850,000 kila moja"
  const isOfEach = said !== undefined && EACH.test(words) && total % said === 0;
  const isKnown =
    !said || another || saysPart(words) || currency || isOfEach || [total, unitPrice, ...amounts].includes(said);
  return isKnown ? row : { ...row, doubt: 'amount', amounts: [total, said].filter(Boolean) };
}

/** The truck that words name, where its paper has none of the company's; of two of them, the user is asked. */
async function withTruckSaid(row: ExpenseFileRow, truck: string, token: string): Promise<ExpenseFileRow> {
  const isPrinted = row.truckHint !== '' && (await isTruckOfCompany(row.truckHint, token));
  if (!truck) return row;
  return isPrinted && !truckPlatesMatch(truck, row.truckHint)
    ? { ...row, truckHint: '', truckChoices: [truck, row.truckHint] }
    : { ...row, truckHint: isPrinted ? row.truckHint : truck };
}

/** "Posho ya Frank 810 DVD", beside a receipt that names neither the truck nor what was bought. */
export async function withSaid(
  read: readonly ExpenseFileRow[],
  { files, words, options }: Pick<Upload, 'files' | 'words' | 'options'>,
) {
  if (files[0].kind !== 'image' || !words) return read;
  const rows = onlyMarked(read, words);
  const [row, another] = rows;
  if (!row) return rows;
  const said = await withWholePlates(words, options.token);
  const [plate = '', second] = platesIn(said);
  const token = options.token ?? '';
  const truck = formatSystemTruckPlate(plate);
  if (another) {
    // A list may have each of them, and the words mean one.
    const isOfOne = new Set(rows.map(({ truckHint }) => truckHint)).size === 1;
    const isOpen = ({ truckHint }: ExpenseFileRow) => isOfOne || truckHint === '';
    return Promise.all(rows.map((each) => (isOpen(each) && !second ? withTruckSaid(each, truck, token) : each)));
  }
  const names = (text: string) => costKindIn(text) !== null || STANDING.test(text);
  // "Tairi 2 za T 742 DZG kabla hajaondoka"
  const [before = '', ...behind] = plate ? said.split(plate) : [said];
  const about = [before.replace(OF_TRUCK, ''), ...behind].join(' ');
  const part = about.split(/[,;.]\s+/).find(names) ?? about;
  // "Risiti imefifia: diesel" says something of the photo before.
  const bought = boughtIn(names(part.split(/:\s/)[0] ?? '') ? part : part.replace(/^[^:]*:\s+/, '')).replace(
    HOW_TO_RECORD,
    '',
  );
  const isNamed = names(words);
  // "Injector job", beside a garage's bill for its work
  const isWork = costKindIn(row.expenseTypeName) === 'repair' && costKindIn(bought) === 'spares';
  const supplierName = await supplierSaid(words, token);
  return [
    {
      // "402 DAB" is no amount.
      ...withAmountSaid(inShillingsSaid(inCurrencySaid(await withTruckSaid(row, truck, token), words), words), said),
      // On whose account it goes, the paper doesn't know.
      ...(supplierName && { supplierName, letterhead: '' }),
      ...(isNamed && {
        description: noteOfCost(thingBought(bought, row), row.documentNumber),
        expenseTypeName: isWork ? row.expenseTypeName : bought,
      }),
    },
  ];
}

/** Whose statement it is, the words, its letterhead or the file's name tell; else their user is asked. */
export async function importSupplierStatement(upload: Upload): Promise<UploadResult> {
  const { files, words, name: answer, session, options } = upload;
  const [file] = files;
  const ofFile = supplierIn(file.name.replace(/\.[a-z\d]+$/i, '').replace(/[_-]/g, ' '));
  const rows = await readCostLines(file);
  const token = options.token ?? '';
  const suppliers = await readList(token, '/suppliers');
  const said = supplierIn(words);
  // "Agents wa Tunduma" may be nobody's name.
  const typed = supplierIn(answer ?? '') || (supplierNamed(suppliers, said).supplierId ? said : '');
  const labelsOf = (named: readonly NamedSupplier[]) =>
    new Set(named.flatMap(({ supplierId, supplierLabel }) => (supplierId && supplierLabel) || []));
  const inHeads = typed ? [] : [...suppliersInHeads(suppliers, rows).values()];
  const ofLines = labelsOf(
    rows.map((row) => (row.supplierName ? supplierNamed(suppliers, row.supplierName) : supplierAbove(suppliers, row))),
  );
  const [inHead, another] = typed ? [] : ([labelsOf(inHeads), ofLines].find(({ size }) => size > 0) ?? []);
  // With several, each line is of the one above it.
  if (another) return importExpenseFile(upload);
  const heads = new Set(rows.map(({ letterhead = '' }) => letterhead));
  const branch = () => branchOfStatement(token, suppliers, rows, [words, file.name, ...heads].join(' '));
  const supplier = typed || inHead || (await branch()) || ofFile || said;
  const bubble = `Supplier statement upload: ${[file.name, supplier].filter(Boolean).join(' · ')}`;
  if (supplier.length < 2) return { said: bubble, message: WHOSE, session, asksForName: true };
  try {
    const { message, session: open } = await startSupplierStatementImportFromFile(
      token,
      supplier,
      file.name,
      rows,
      upload,
    );
    return { said: bubble, message, session: holdImport(session, open), suggestions: chipsFor(open) };
  } catch (error) {
    if (!(error instanceof UnknownSupplier)) throw error;
    return { said: bubble, message: typed ? error.message : WHOSE, session, asksForName: true };
  }
}
