/*
 * Turns uploaded files into an import held in the session, and answers with a message and
 * suggestions. importExpenseFile takes costs of any kind: costsOfFiles reads the lines, the user's
 * words narrow and correct them, and photos are then put through one posting turn, while sheets
 * stop at a summary. importSupplierStatement first settles one supplier, and passes the upload to
 * importExpenseFile when several are found. The words are used up step by step, each step getting
 * what the one before left over.
 */
import { withRateSaid } from '@/assistant/imports/amounts/exchangedLines';
import { readList } from '@/assistant/imports/books/books';
import { withFeesWithin } from '@/assistant/imports/cost-kinds/feesApart';
import { paymentSaid } from '@/assistant/imports/debts/payOrders';
import { buildExpenseImportSession } from '@/assistant/imports/importSession';
import { chipsFor, holdImport } from '@/assistant/imports/importState';
import { formatDoubtsOfTotals, formatExpenseImportSummary } from '@/assistant/imports/importTexts';
import { handleExpenseImportTurn } from '@/assistant/imports/importTurn';
import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { tellPaidInPart } from '@/assistant/imports/payers/paidInPart';
import { withBillSaid } from '@/assistant/imports/split-join/billSaid';
import { branchOfStatement } from '@/assistant/imports/suppliers/branchOfStatement';
import {
  type NamedSupplier,
  supplierAbove,
  supplierNamed,
  suppliersInHeads,
} from '@/assistant/imports/suppliers/namedSuppliers';
import { supplierIn } from '@/assistant/imports/suppliers/statementWords';
import { startSupplierStatementImportFromFile, UnknownSupplier } from '@/assistant/imports/suppliers/supplierStatement';
import { POST_ALL } from '@/assistant/imports/whole-file/saidOfFile';
import { tellMisread } from '@/assistant/lists/misreadPlates';
import { withPapersHeld } from '@/assistant/money/slips/refused/heldPapers';
import { paragraphs } from '@/assistant/money/talk/moneyTexts';
import { createTurn } from '@/assistant/turn/turn';
import { NoCosts, type Upload, type UploadedFile, type UploadResult } from '@/assistant/uploads/upload';
import { heardBeside, withSaid } from './besideReceipt';
import { costsOfFiles, readCostLines } from './costsOfFiles';
import { tellMarked, withoutOthersLeft } from './markedOnPicture';
import { withOwnLeft } from './ownMoney';

const NO_LINES =
  'Hakuna expenses zilizosomeka kwenye file. Tumia Excel na columns: Date, Expense type, Qty, Unit price, Total, Truck ' +
  '(lori), Supplier.';
const NEXT = 'Sema "diesel expense" au "post zote" — nitakagua zote, kisha **ndio** moja tu kuchapisha zisizokuwa.';
const WHOSE = 'Ni statement ya supplier gani? Andika jina lake — mfano QIM, SELCOM.';

/** A file is one import; of several, the others wait for their own. */
function tellOthers(others: readonly UploadedFile[]): string {
  // Without others the join is empty, so nothing is added; otherwise the text brings its own blank
  // line, as the caller appends it directly.
  const names = others.map(({ name }) => name).join(', ');
  return names && `\n\nFaili huingizwa moja moja. Inasubiri: ${names}. Ukimaliza hii, sema "expense".`;
}

const tellWithoutCosts = (names: readonly string[]) =>
  names.length > 0 ? `⚠ Sijaona gharama kwenye ${names.join(', ')}.` : '';

export async function importExpenseFile(upload: Upload): Promise<UploadResult> {
  const { files, session, options, onProgress } = upload;
  const { lines, slips, misread, left, withoutCosts, others, names, title } = await costsOfFiles(upload);
  // The same test by which costsOfFiles takes all files or just the first. Three photos are read
  // together and leave no others; two photos and a PDF have the first read and two waiting.
  const isPhoto = files.every(({ kind }) => kind === 'image');
  const token = options.token ?? '';
  const rows = isPhoto ? await withSaid(lines, upload.words, token) : lines;
  // When one row is left of several, "hiyo ya Ulinzi tu, nyingine achana nazo" becomes "hiyo ya
  // Ulinzi tu", so the steps below don't take the dropped payments for an order about the one
  // kept.
  const words = rows.length === 1 && lines.length > 1 ? withoutOthersLeft(upload.words) : upload.words;
  if (rows.length === 0) throw new NoCosts(NO_LINES);
  const imported = await buildExpenseImportSession(token, title, rows, { words, onProgress });
  const built = upload.isOwnMoney ? withOwnLeft(imported) : imported;
  // The bill comes before the rate, and heardBeside last: each gets the `rest` of the one before,
  // so no words are applied twice.
  const asOne = withBillSaid(built, words);
  const rated = withRateSaid(asOne.open, asOne.rest);
  const open = isPhoto ? await heardBeside(rated.open, rated.rest, createTurn('', session, options)) : rated.open;
  // `wordsLeft` depends on identity: withBillSaid has to return the very session it was given
  // where it changes nothing.
  const result: UploadResult = {
    said: `Uploaded expense file: ${names || title}`,
    // Of a receipt, what a yes books says all.
    message: `${isPhoto ? paragraphs(tellMisread(misread, words), left, tellWithoutCosts(withoutCosts), tellMarked(lines, rows), tellPaidInPart(words, open.rows), formatDoubtsOfTotals(open)) : `${formatExpenseImportSummary(open)}\n\n${NEXT}`}${tellOthers(others)}`,
    session: holdImport(withPapersHeld(session, slips, words), open),
    suggestions: chipsFor(open),
    ...(asOne.open !== built && { wordsLeft: asOne.rest }),
    ...(others.length > 0 && { waiting: others }),
  };
  // A sheet waits for the user's next word, which NEXT suggests; photos go on at once.
  return isPhoto ? reviewed(upload, open, result) : result;
}

/** With all that it holds summed up below what was read. */
async function reviewed({ options }: Upload, open: ExpenseImportSession, read: UploadResult): Promise<UploadResult> {
  // If the turn leaves no session, the result stands as first read. Otherwise the new import is
  // held on top of `read.session`, which keeps the papers held there.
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

/** Whose statement it is, the words, its letterhead or the file's name tell; else their user is asked. */
export async function importSupplierStatement(upload: Upload): Promise<UploadResult> {
  const { files, words, name: answer, session, options } = upload;
  const [file] = files;
  // "QIM_oct-2.xlsx" is searched as "QIM oct 2".
  const ofFile = supplierIn(file.name.replace(/\.[a-z\d]+$/i, '').replace(/[_-]/g, ' '));
  const rows = withFeesWithin(await readCostLines(file));
  const token = options.token ?? '';
  const suppliers = await readList(token, '/suppliers');
  // An answer to WHOSE counts as it is, but a name in the words must be among the suppliers to
  // count as typed. Otherwise it is only the last resort below.
  const said = supplierIn(words);
  // "Agents wa Tunduma" may be nobody's name.
  const typed = supplierIn(answer ?? '') || (supplierNamed(suppliers, said).supplierId ? said : '');
  // Only suppliers with both an id and a label count, each label once, so ten lines of one seller
  // still make one name.
  const labelsOf = (named: readonly NamedSupplier[]) =>
    new Set(named.flatMap(({ supplierId, supplierLabel }) => (supplierId && supplierLabel) || []));
  const inHeads = typed ? [] : [...suppliersInHeads(suppliers, rows).values()];
  const ofLines = labelsOf(
    rows.map((row) => (row.supplierName ? supplierNamed(suppliers, row.supplierName) : supplierAbove(suppliers, row))),
  );
  // Names in the heads go before those of the lines, which count only if no head gave one. A typed
  // name skips both, and so keeps the file whole.
  const [inHead, another] = typed ? [] : ([labelsOf(inHeads), ofLines].find(({ size }) => size > 0) ?? []);
  // With several, each line is of the one above it.
  if (another) return importExpenseFile(upload);
  const heads = new Set(rows.map(({ letterhead = '' }) => letterhead));
  // A function, so that the lookup runs only when neither a typed name nor one on the paper has
  // settled it.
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
    // Only an unknown supplier becomes a question; other failures go up to the caller.
    if (!(error instanceof UnknownSupplier)) throw error;
    return { said: bubble, message: typed ? error.message : WHOSE, session, asksForName: true };
  }
}
