import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { readSupplierStatementRowsFromAsset } from '@/records/documents/expenseFiles';
import { isPictureFile } from '@/records/documents/pickedFile';
import { isOcrNativeAvailable, recognizeTextFromImageUri } from '@/records/documents/pictureText';
import { buildCostDescription } from '@/records/documents/receiptCosts';
import { readCostKind } from '@/records/expenses/costKind';
import { formatSystemTruckPlate, truckPlatesMatch } from '@/records/trucks/plates';
import { loadTruckList } from '@/records/trucks/truckList';

import { collapseWhitespace } from '../language/phrases';

import { completeShortPlates } from '../lists/completePlates';
import { platesIn } from '../reading/readReplyPlate';
import { NoCostsError, type Upload, type UploadResult } from '../uploads/upload';
import { loadRows } from './books';
import { readLineNumber, readLinesToSkip } from './importCommands';
import {
  buildExpenseImportSession,
  findSupplierByName,
  findSuppliersInHeadings,
  type SupplierMatch,
} from './importSession';
import { expenseImportSuggestions, withExpenseImport } from './importState';
import { formatExpenseImportSummary, formatTotalMismatches } from './importTexts';
import { handleExpenseImportTurn } from './importTurn';
import type { ExpenseImportSession } from './importTypes';
import { convertToLineCommand, readExceptionText, splitLineCommands } from './lineCommand';
import { FIXED_COST_WORDS } from './monthlyLines';
import { POST_ALL_COMMAND, readFileCommands } from './readFileCommands';
import { startSupplierStatementImportFromFile, UnknownSupplier } from './supplierStatement';
import { readStatementSupplier } from './supplierStatementRequest';
import { withTypedShillings } from './withTypedShillings';

const NO_LINES =
  'Hakuna expenses zilizosomeka kwenye file. Tumia Excel na columns: Date, Expense type, Qty, Unit price, Total, Truck ' +
  '(lori), Supplier.';
const NEXT = 'Sema "diesel expense" au "post zote" — nitakagua zote, kisha **ndio** moja tu kuchapisha zisizokuwa.';
const WHOSE = 'Ni statement ya supplier gani? Andika jina lake — mfano QIM, SELCOM.';
const NO_READER = 'Kwa sasa siwezi kusoma maandishi kwenye picha. Jaribu tena baadaye, au pakia Excel/PDF.';

/** Files are imported one at a time. Tells the user to upload the others later. */
function othersOf({ files: [, ...others] }: Upload): string {
  const names = others.map(({ name }) => name).join(', ');
  return names && `\n\nNimesoma faili moja tu. Pakia nyingine moja moja: ${names}.`;
}

export async function importExpenseFile(upload: Upload): Promise<UploadResult> {
  const { files, words, session, options, onProgress } = upload;
  const [file] = files;
  const name = file.name || 'expenses.xlsx';
  const rows = await withTypedReceiptDetails(await readLines(upload), upload);
  if (rows.length === 0) throw new NoCostsError(NO_LINES);
  const open = await buildExpenseImportSession(options.token ?? '', name, rows, { words, onProgress });
  const isPhoto = files.every(({ kind }) => kind === 'image');
  const read = {
    said: `Uploaded expense file: ${name}`,
    // For a receipt, the review below already shows everything.
    message: `${isPhoto ? formatTotalMismatches(open) : `${formatExpenseImportSummary(open)}\n\n${NEXT}`}${othersOf(upload)}`,
    session: withExpenseImport(session, open),
    suggestions: expenseImportSuggestions(open),
  };
  const heard = await withHeard(upload, open, read);
  return isPhoto && !heard.isOrderDone ? reviewed(upload, open, read) : heard;
}

async function reviewed({ options }: Upload, open: ExpenseImportSession, read: UploadResult): Promise<UploadResult> {
  const { message, session } = await handleExpenseImportTurn(POST_ALL_COMMAND, open, options.token ?? '');
  if (!session) return read;
  return {
    ...read,
    message: [read.message.trim(), message].filter(Boolean).join('\n\n—\n\n'),
    session: withExpenseImport(read.session, session),
    suggestions: expenseImportSuggestions(session),
    isOrderDone: true,
  };
}

/** Applies what the message says about lines of its file: "weka za magari tu" (book only those of the trucks). */
async function withHeard(upload: Upload, open: ExpenseImportSession, read: UploadResult): Promise<UploadResult> {
  const { words, options } = upload;
  const orders = words ? (readFileCommands(words, open) ?? splitLineCommands(words, open)) : [];
  const isOfLines = orders.some((order) => readLineNumber(convertToLineCommand(order, open))?.rest);
  if (!isOfLines && readLinesToSkip(words).length === 0) {
    const unread = readExceptionText(words) && `Sikuelewa "${words}". Mfano: "mstari 3 ruka".`;
    return unread ? { ...read, message: `${read.message}\n\n${unread}` } : read;
  }
  const token = options.token ?? '';
  const heard = await handleExpenseImportTurn(words, open, token);
  return reviewed(upload, heard.session ?? open, read);
}

async function readLines({ files: [file] }: Upload): Promise<readonly ExpenseFileRow[]> {
  const isPicture = isPictureFile(file) || file.kind === 'image';
  if (!isPicture) return readSupplierStatementRowsFromAsset(file);
  const text = await recognizeTextFromImageUri(file.uri, file.file);
  if (!text && !isOcrNativeAvailable()) throw new Error(NO_READER);
  return readSupplierStatementRowsFromAsset({ ...file, name: 'statement.jpg' }, text);
}

/** The item in "hii risiti ya pancha ya jana" (this receipt for yesterday's puncture) is "pancha". */
function boughtIn(said: string): string {
  return collapseWhitespace(
    said.replace(/\d{1,3}(?:,\d{3})+|\d{4,}|\b\d+(?:\.\d+)?\s?(?:k|m|laki|elfu|milioni)\b/gi, ' '),
  )
    .replace(/\s*\b(?:pls|please|plz|tafadhali|naomba)\b/gi, '')
    .replace(
      /^(?:(?:weka|ingiza|andika|rekodi|ongeza|add|put|record|book|post|hii|hizi|hiyo|ni|risiti|receipt|slip|matumizi|gharama|this|is|the|ya|za|for|of)\s+)+/i,
      '',
    )
    .replace(/\s(?:tu(?:me|li)\w+|(?:i|zi)me\w+|paid|toka|kutoka|from|leo|jana|today|yesterday)\b.*$/i, '')
    .replace(/(?:\s+(?:ya|za|wa|kwa|for|of|to|hii|hizi|hiyo|this))+$/i, '');
}

const OF_TRUCK = /(?:\s+(?:ya|za|wa|la|kwa|kwenye|katika|of|for|on|to|the|lori|gari|truck))+\s*$/i;

/** False for plates that text recognition has misread, such as "T 160 DX)". */
async function isTruckOfCompany(plate: string, token: string): Promise<boolean> {
  const trucks = await loadTruckList(token).catch(() => []);
  const isIt = ({ registration_number }: (typeof trucks)[number]) =>
    formatSystemTruckPlate(registration_number) === plate;
  return trucks.length === 0 || trucks.some(isIt);
}

const ON_ACCOUNT_OF =
  /\b(?:i?(?:andikwe|andike|ingie|wekwe|katwe)|charge[d]?(?: it)?|book(?:ed)?(?: it)?|supplier(?: ni| is)?|on account|deni|kwa mkopo)\s+(?:(?:kwa|kwenye|ya|to|of|with|under|akaunti|account|supplier)\s+)*([^,;.]+)/i;

/** The supplier in "iandikwe kwa QIM" (put it on QIM's account). */
async function supplierSaid(words: string, token: string): Promise<string> {
  const name = ON_ACCOUNT_OF.exec(words)?.[1] ?? '';
  const found = name ? findSupplierByName(await loadRows(token, '/suppliers'), name) : {};
  return (found.supplierId && found.supplierLabel) || '';
}

/**
 * Adds what the message says to a photographed receipt: "posho ya Frank 810 DVD" (Frank's allowance, truck 810 DVD).
 */
export async function withTypedReceiptDetails(
  rows: readonly ExpenseFileRow[],
  { files, words, options }: Pick<Upload, 'files' | 'words' | 'options'>,
) {
  const [row, another] = rows;
  if (!row || another || files[0].kind !== 'image' || !words) return rows;
  const said = await completeShortPlates(words, options.token);
  const [plate = ''] = platesIn(said);
  const names = (text: string) => readCostKind(text) !== null || FIXED_COST_WORDS.test(text);
  // In "tairi 2 za T 742 DZG" (2 tyres for T 742 DZG), the plate isn't part of the item.
  const [before = '', ...behind] = plate ? said.split(plate) : [said];
  const about = [before.replace(OF_TRUCK, ''), ...behind].join(' ');
  const part = about.split(/[,;.]\s+/).find(names) ?? about;
  // In "risiti imefifia: diesel" (the receipt has faded: diesel), only "diesel" is the item.
  const bought = boughtIn(names(part.split(/:\s/)[0] ?? '') ? part : part.replace(/^[^:]*:\s+/, ''));
  const isNamed = names(words);
  const truck = formatSystemTruckPlate(plate);
  const isPrinted = row.truckHint !== '' && (await isTruckOfCompany(row.truckHint, options.token ?? ''));
  const isOther = plate !== '' && isPrinted && !truckPlatesMatch(truck, row.truckHint);
  const supplierName = await supplierSaid(words, options.token ?? '');
  return [
    {
      ...withTypedShillings(row, words),
      ...(isOther
        ? { truckHint: '', truckChoices: [truck, row.truckHint] }
        : { truckHint: (isPrinted && row.truckHint) || truck || row.truckHint }),
      // A receipt doesn't say on whose account the cost goes.
      ...(supplierName && { supplierName, letterhead: '' }),
      ...(isNamed && { description: buildCostDescription(bought, row.documentNumber), expenseTypeName: bought }),
    },
  ];
}

/** The supplier's name is in the message, the letterhead, the lines or the file's name. Otherwise we ask for it. */
export async function importSupplierStatement(upload: Upload): Promise<UploadResult> {
  const { files, words, name: answer, session, options } = upload;
  const [file] = files;
  const ofFile = readStatementSupplier(file.name.replace(/\.[a-z\d]+$/i, '').replace(/[_-]/g, ' '));
  const rows = await readLines(upload);
  const token = options.token ?? '';
  const suppliers = await loadRows(token, '/suppliers');
  const said = readStatementSupplier(words);
  // "Agents wa Tunduma" (the agents in Tunduma) may not be a supplier.
  const typed = readStatementSupplier(answer ?? '') || (findSupplierByName(suppliers, said).supplierId ? said : '');
  const labelsOf = (named: readonly SupplierMatch[]) =>
    new Set(named.flatMap(({ supplierId, supplierLabel }) => (supplierId && supplierLabel) || []));
  const inHeads = typed ? [] : [...findSuppliersInHeadings(suppliers, rows).values()];
  const ofLines = labelsOf(rows.map(({ supplierName }) => findSupplierByName(suppliers, supplierName)));
  const [inHead, another] = typed ? [] : ([labelsOf(inHeads), ofLines].find(({ size }) => size > 0) ?? []);
  // If the file names several suppliers, each line belongs to its own.
  if (another) return importExpenseFile(upload);
  const supplier = typed || inHead || ofFile || said;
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
    const read = {
      said: bubble,
      message,
      session: withExpenseImport(session, open),
      suggestions: expenseImportSuggestions(open),
    };
    return withHeard(upload, open, read);
  } catch (error) {
    if (!(error instanceof UnknownSupplier)) throw error;
    return { said: bubble, message: typed ? error.message : WHOSE, session, asksForName: true };
  }
}
