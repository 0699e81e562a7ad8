import { tellOfEachCustomer } from '@/assistant/statements/invoice-search/eachCustomer';
import { CustomerNotFound } from '@/assistant/statements/invoice-search/statementCustomer';
import { customerOfInvoices, customersNamed, ownNumbers } from '@/assistant/statements/invoice-search/whoseInvoices';
import { saidOfInvoices } from '@/assistant/statements/listed-lines/linesSaid';
import { linesInBooks } from '@/assistant/statements/listed-lines/theirNumbers';
import { agreeTo, postStatement } from '@/assistant/statements/new-invoices/postStatement';
import { proposePayments } from '@/assistant/statements/payments/paymentsShown';
import { paymentsTold } from '@/assistant/statements/payments/paymentsTold';
import { tellOf } from '@/assistant/statements/questions/statementQuestions';
import { closedDraftNote, closing } from '@/assistant/turn/what-waits/waitingAnswers';
import { saysPutIn } from '@/assistant/uploads/line-orders/bookingOrders';
import { parseApiError } from '@/core/http/errorSentences';
import {
  readCustomerStatementSheets,
  type StatementSheet,
} from '@/records/documents/customer-papers/customerStatementFile';
import { isPictureFile, type PickedFileAsset } from '@/records/documents/pickedFile';
import { isOcrNativeAvailable } from '@/records/documents/pictureText';
import { currencyIn } from '@/records/documents/sheets/sheetCells';
import {
  type CustomerStatementLine,
  PAYMENTS,
  provenAlone,
} from '@/records/invoices/customer-statements/customerStatementLines';
import { paymentsAlone, paymentsOf, withLedgerPayments } from '@/records/invoices/customer-statements/paidOnStatement';
import { registrationPersonLabel } from '@/records/invoices/invoicePersons';
import { canAccessModule } from '../actions/moduleAccess';
import { loadList } from '../lists/listCache';
import { INVOICE_TEXTS } from '../money/invoice/scannedInvoice';
import { saysAllAccounts } from '../reconciliation/reconciliationCommands';
import { openDraft } from '../turn/draftSlots';
import { type AssistantTurnResult, createTurn, type Turn } from '../turn/turn';
import { tellOfLeft } from '../uploads/leftParts';
import type { Upload, UploadResult } from '../uploads/upload';
import { startCustomerInvoiceStatementFromFile } from './customerStatementCheck';
import { asksToPostAllOf } from './postRequest';
import { extractCustomerQueryFromStatementCommand } from './statementCommands';
import { type CustomerStatementDraft, isSettled, lacksOnlyPayments, numbersThatAre, unreadOf } from './statementDraft';
import { nextSteps } from './statementTurn';

const WHOSE = 'Ni mteja gani? Andika jina — mfano KOPEL, Velmora.';
const NO_READER =
  'Kisoma maandishi ya picha hakipatikani sasa hivi. Jaribu tena baadaye, au bandika orodha ya invoice: "Statement ya invoice KOPEL" na namba zake.';

/** Without "statement", "excel" and the like. */
function nameAlone(text: string): string {
  return extractCustomerQueryFromStatementCommand(`customer statement ${text}`);
}

/** "Kagua invoice za KOPEL" */
function lastNameIn(words: string): string {
  const name = /\b(?:za|ya|kwa|of|for)\s+(?!.*\b(?:za|ya|kwa|of|for)\s)(.+)$/i.exec(words)?.[1] ?? '';
  return nameAlone(name);
}

function nameInFileName(name: string): string {
  return nameAlone(name.replace(/\.\w+$/, '').replace(/[_-]+/g, ' '));
}

interface ChosenSheets {
  readonly lines: readonly CustomerStatementLine[];
  /** What stands above them. */
  readonly head: string;
  /** Empty where several are one list. */
  readonly name: string;
  /** The other sheets with invoices. */
  readonly others: readonly string[];
  /** The one after this, such as the next month's. */
  readonly next?: string;
  /** The numbers on all of them. */
  readonly listed: readonly string[];
  /** Our numbers that stand in these sheets, and in none of the lines. */
  readonly unread: readonly string[];
  /** Their rows with a truck of which nothing was read. */
  readonly unreadRows: readonly string[];
}

/** "Cancelled 2025" */
const NO_LONGER = /\b(?:cancel\w*|void\w*|deleted|old|draft|template|zilizofutwa|zamani)\b/i;
/** Keeps the lines of several sheets apart. */
const MOST_ROWS = 2_000_000;

/** "HARBO CARRIERS", "QIM"; "USD", "TZS account": one list, with a sheet for each company that the invoices are from, or for each currency. */
async function areOneList(sheets: readonly StatementSheet[], token: string): Promise<boolean> {
  const currencies = new Set(sheets.map(({ name }) => currencyIn(name)));
  if (!currencies.has(null) && currencies.size === sheets.length) return true;
  const issuers = (await loadList(token, '/registration-names')()).map((person) =>
    registrationPersonLabel(person).toLowerCase(),
  );
  return sheets.every(({ name }) => issuers.some((issuer) => issuer.startsWith(name.trim().toLowerCase())));
}

/** Of a workbook one sheet at once, the first that has invoices: others may be of another month, or cancelled. */
async function readSheets(file: PickedFileAsset, token: string, said: string, sheet?: string): Promise<ChosenSheets> {
  const read = await readCustomerStatementSheets(file, await ownNumbers(token));
  const isValid = ({ name }: (typeof read)[number]) =>
    !NO_LONGER.test(name) || said.toLowerCase().includes(name.toLowerCase());
  const sheets = read.some(isValid) ? read.filter(isValid) : read;
  const [first] = sheets;
  const listed = read.flatMap((each) => each.lines.map(({ invoiceNumber }) => invoiceNumber));
  const areAll = sheets.length > 1 && (saysAllAccounts(sheet ?? said) || (!sheet && (await areOneList(sheets, token))));
  if (areAll) {
    const lines = sheets.flatMap((each, at) =>
      provenAlone(each.lines).map(({ place: _, ...line }) => ({ ...line, rowIndex: line.rowIndex + at * MOST_ROWS })),
    );
    const head = sheets.map((each) => each.head).join(' · ');
    return {
      lines,
      head,
      name: '',
      others: [],
      listed,
      unread: sheets.flatMap((each) => each.unread),
      unreadRows: sheets.flatMap((each) => each.unreadRows),
    };
  }
  const chosen = read.find(({ name }) => name === sheet) ?? first;
  const isOfPayments = (each: (typeof read)[number]) =>
    PAYMENTS.test(each.name) || each.lines.every(({ paid }) => paid);
  const paid = chosen && !sheet && !isOfPayments(chosen) ? sheets.filter(isOfPayments) : [];
  const payments = paid.flatMap((each, at) =>
    each.lines.flatMap((line) => paymentsOf({ ...line, rowIndex: line.rowIndex + (at + 1) * MOST_ROWS })),
  );
  const others = read.flatMap((each) => (each === chosen || paid.includes(each) ? [] : each.name));
  const invoices = chosen?.lines ?? [];
  return {
    lines: [...withLedgerPayments(invoices, payments), ...paymentsAlone(invoices, payments)],
    head: [chosen, ...paid].flatMap((each) => each?.head || []).join(' · '),
    name: chosen?.name ?? '',
    others,
    next: chosen && sheets.slice(sheets.indexOf(chosen) + 1).find(({ name }) => others.includes(name))?.name,
    listed,
    unread: chosen?.unread ?? [],
    unreadRows: chosen?.unreadRows ?? [],
  };
}

/** Their own numbers say nothing in our books, but their trucks, days and amounts do. */
const customerInBooks = async (token: string, lines: readonly CustomerStatementLine[]) =>
  (await customerOfInvoices(token, lines)) || customerOfInvoices(token, await linesInBooks(lines, token));

/** The check for the first of the names that a customer has; else why there is none, for the first one. */
async function checkFor(
  names: readonly string[],
  check: (name: string) => ReturnType<typeof startCustomerInvoiceStatementFromFile>,
) {
  let refusal = '';
  for (const name of names) {
    try {
      return await check(name);
    } catch (error) {
      if (!(error instanceof CustomerNotFound)) throw error;
      refusal ||= error.message;
    }
  }
  return refusal;
}

/** Checks the statement in a file, and creates what is missing when the words beside it ask for that. */
export async function handOverCustomerStatement(
  upload: Upload,
  /** Sheets of the same file that this very reply has told of. */
  told: readonly string[] = [],
): Promise<UploadResult> {
  const { words, name = '', part, session, options, onProgress } = upload;
  const [file] = upload.files;
  const { token, role, showAllModules } = options;
  const waiting = { said: `Uploaded customer invoice statement: ${file.name}`, session };
  if (!token) return { ...waiting, message: INVOICE_TEXTS.signIn };
  if (!canAccessModule('invoices', role, showAllModules)) return { ...waiting, message: INVOICE_TEXTS.refusal };

  const {
    lines,
    head,
    name: sheet,
    others,
    next: following,
    listed,
    unread,
    unreadRows,
  } = await readSheets(file, token, `${name} ${words}`, part);
  if (lines.length === 0 && isPictureFile(file) && !isOcrNativeAvailable()) return { ...waiting, message: NO_READER };
  const ofEach = lines.length > 1 ? await tellOfEachCustomer(file, head, lines, token) : null;
  if (ofEach) return { ...waiting, ...ofEach, isOrderDone: true };
  const typed = [name, words].flatMap((text) => [extractCustomerQueryFromStatementCommand(text), lastNameIn(text)]);
  const { lastTopic, lastCustomerLabel = '' } = session.conversationMemory;
  const spokenOf = lastTopic === 'customer_invoice_statement' ? lastCustomerLabel : '';
  // What stands beside the file may be nothing but the name.
  const named = await customersNamed(token, [`${name}. ${words}`, head]);
  const names = [...named, ...typed, name, nameInFileName(file.name), nameAlone(words), spokenOf].filter(
    (each) => each.length > 1,
  );
  const check = (customer: string) =>
    startCustomerInvoiceStatementFromFile(token, customer, file.name, lines, {
      words: `${name} ${words}`,
      head,
      listed,
      unread,
      unreadRows,
      onProgress: (done, all) => onProgress?.(`Ninakagua invoice ${done} kati ya ${all}…`),
    });
  const first = await checkFor([...new Set(names)], check);
  const ofInvoices = typeof first === 'string' && !name ? await customerInBooks(token, lines) : '';
  const checked = ofInvoices ? await checkFor([ofInvoices], check) : first;
  if (typeof checked === 'string') {
    const isNamed = [name, ...typed].some(Boolean);
    const message = isNamed && checked ? `${checked} Ni mteja gani?` : WHOSE;
    return { ...waiting, message, asksForName: true };
  }
  const { message, payments } = checked;
  // With nothing left to do on this sheet, what is said next is about the one that follows.
  if (following && isSettled(checked.draft)) {
    const next = { ...upload, name: checked.draft.customerLabel, part: following };
    const after = await handOverCustomerStatement(next, [...told, sheet]);
    return { ...after, message: [message, `📄 Karatasi ${following}:`, after.message].join('\n\n') };
  }
  const turn = createTurn(words, session, options);
  // "Wamelipa jana" is the day of no invoice.
  const said = lacksOnlyPayments(checked.draft) ? null : saidOfInvoices(words, checked.draft);
  // Where the payments went holds also while invoices are missing, which come first.
  const open = (said ?? checked).draft;
  const placed = lacksOnlyPayments(open) ? null : await paymentsTold(words, open, token);
  const draft = { ...(placed?.draft ?? open), unreadSheets: others.filter((each) => !told.includes(each)) };
  const note = closedDraftNote(closing(turn, 'work'));
  // A yes right below the report says that the customer agrees.
  const asked = { ...draft, awaitingConfirmation: numbersThatAre(draft, 'not_posted').length > 0 };
  const opened = openDraft(session, 'customerInvoiceStatementDraft', asked);
  const inSession = { ...turn, session: opened };
  const done = await postAtOnce(draft, inSession);
  const next = done ?? (await proposePayments(draft, inSession));
  const { note: more, chips, left } = tellOfLeft(unreadOf(draft));
  return {
    said: `Customer invoice statement upload: ${file.name} · ${draft.customerLabel}`,
    session: opened,
    ...next,
    suggestions: [...chips, ...(next?.suggestions ?? nextSteps(draft))],
    message:
      [message, said?.told, tellOf(draft, words), next?.message ?? payments, more].filter(Boolean).join('\n\n') + note,
    left,
    ...(next && { isOrderDone: true }),
  };
}

/** "Nyota wametuma statement yao, tengeneza ambazo hazipo na weka malipo" */
function ordersPosting(words: string): boolean {
  return words.split(/[,.;]\s+/).some((part) => saysPutIn(part));
}

/** Whoever hands a statement over with the word to post it has agreed with the customer. */
async function postAtOnce(draft: CustomerStatementDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  if (!turn.options.token || numbersThatAre(draft, 'not_posted').length === 0) return null;
  if (!asksToPostAllOf(draft, turn)) return ordersPosting(turn.words) ? agreeTo(draft, turn) : null;
  const agreed = { ...draft, agreedToPost: true };
  try {
    return await postStatement(agreed, turn);
  } catch (error) {
    const session = { ...turn.session, customerInvoiceStatementDraft: agreed };
    return { message: parseApiError(error, 'Imeshindikana kuweka invoice kutoka statement.'), session };
  }
}
