import { parseApiError } from '@/core/http/errorSentences';
import { readCustomerStatementSheets } from '@/records/documents/customerStatementFile';
import { isPictureFile, type PickedFileAsset } from '@/records/documents/pickedFile';
import { isOcrNativeAvailable } from '@/records/documents/pictureText';
import { type CustomerStatementLine, PAYMENTS } from '@/records/invoices/customer-statements/customerStatementLines';
import {
  type LedgerPayment,
  paymentsAlone,
  withLedgerPayments,
} from '@/records/invoices/customer-statements/paidOnStatement';

import { canAccessModule } from '../actions/moduleAccess';
import { INVOICE_TEXTS } from '../money/invoice/scannedInvoice';
import { saysAllAccounts } from '../reconciliation/reconciliationCommands';
import { openDraft } from '../turn/draftSlots';
import { type AssistantTurnResult, createTurn, type Turn } from '../turn/turn';
import { closedDraftNote, closing } from '../turn/waitingAnswers';
import { tellOfLeft } from '../uploads/leftParts';
import { saysPutIn } from '../uploads/saysPutIn';
import type { Upload, UploadResult } from '../uploads/upload';
import { agreeTo, postStatement, proposePayments } from './customerStatement';
import { startCustomerInvoiceStatementFromFile } from './customerStatementCheck';
import { asksToPostAllOf } from './postRequest';
import { extractCustomerQueryFromStatementCommand } from './statementCommands';
import { CustomerNotFound } from './statementCustomer';
import type { CustomerStatementDraft } from './statementDraft';
import { tellOf } from './statementQuestions';
import { nextSteps } from './statementTurn';
import { customerOfInvoices, customersNamed, ownNumbers } from './whoseInvoices';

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
  /** The other sheets with invoices. */
  readonly others: readonly string[];
}

/** "Cancelled 2025" */
const NO_LONGER = /\b(?:cancel\w*|void\w*|deleted|old|draft|template|zilizofutwa|zamani)\b/i;
/** Keeps the lines of several sheets apart. */
const MOST_ROWS = 2_000_000;

/** On a sheet of payments, each line is one. */
function paymentsOf(line: CustomerStatementLine): readonly LedgerPayment[] {
  const { rowIndex, invoiceNumber: number, date, paidOn = date, paidInto } = line;
  const paid = line.paid ?? line.amountUsd ?? line.amount ?? 0;
  const stated = line.payments ?? (paid > 0 ? [{ paid, paidOn, paidInto }] : []);
  return stated.map((payment) => ({ ...payment, number, rowIndex }));
}

/** Of a workbook one sheet at once, the first that has invoices: others may be of another month, or cancelled. */
async function readSheets(file: PickedFileAsset, token: string, said: string, sheet?: string): Promise<ChosenSheets> {
  const read = await readCustomerStatementSheets(file, await ownNumbers(token));
  const isValid = ({ name }: (typeof read)[number]) =>
    !NO_LONGER.test(name) || said.toLowerCase().includes(name.toLowerCase());
  const sheets = read.some(isValid) ? read.filter(isValid) : read;
  const [first] = sheets;
  const areAll = sheets.length > 1 && saysAllAccounts(sheet ?? said);
  if (areAll) {
    const lines = sheets.flatMap((each, at) =>
      each.lines.map(({ totalBelow: _, ...line }) => ({ ...line, rowIndex: line.rowIndex + at * MOST_ROWS })),
    );
    return { lines, head: sheets.map(({ head }) => head).join(' · '), others: [] };
  }
  const chosen = read.find(({ name }) => name === sheet) ?? first;
  const isOfPayments = ({ name, head }: (typeof read)[number]) => PAYMENTS.test(`${name} ${head}`);
  const paid = chosen && !sheet && !isOfPayments(chosen) ? sheets.filter(isOfPayments) : [];
  const payments = paid.flatMap((each, at) =>
    each.lines.flatMap((line) => paymentsOf({ ...line, rowIndex: line.rowIndex + (at + 1) * MOST_ROWS })),
  );
  const others = read.flatMap((each) => (each === chosen || paid.includes(each) ? [] : each.name));
  const invoices = chosen?.lines ?? [];
  return {
    lines: [...withLedgerPayments(invoices, payments), ...paymentsAlone(invoices, payments)],
    head: [chosen, ...paid].flatMap((each) => each?.head || []).join(' · '),
    others,
  };
}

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
export async function handOverCustomerStatement(upload: Upload): Promise<UploadResult> {
  const { words, name = '', part, session, options, onProgress } = upload;
  const [file] = upload.files;
  const { token, role, showAllModules } = options;
  const waiting = { said: `Uploaded customer invoice statement: ${file.name}`, session };
  if (!token) return { ...waiting, message: INVOICE_TEXTS.signIn };
  if (!canAccessModule('invoices', role, showAllModules)) return { ...waiting, message: INVOICE_TEXTS.refusal };

  const { lines, head, others } = await readSheets(file, token, `${name} ${words}`, part);
  if (lines.length === 0 && isPictureFile(file) && !isOcrNativeAvailable()) return { ...waiting, message: NO_READER };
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
      onProgress: (done, all) => onProgress?.(`Ninakagua invoice ${done} kati ya ${all}…`),
    });
  const first = await checkFor([...new Set(names)], check);
  const ofInvoices = typeof first === 'string' && !name ? await customerOfInvoices(token, lines) : '';
  const checked = ofInvoices ? await checkFor([ofInvoices], check) : first;
  if (typeof checked === 'string') {
    const isNamed = [name, ...typed].some(Boolean);
    const message = isNamed && checked ? `${checked} Ni mteja gani?` : WHOSE;
    return { ...waiting, message, asksForName: true };
  }
  const { draft, message, payments } = checked;
  const turn = createTurn(words, session, options);
  const note = closedDraftNote(closing(turn, 'work'));
  const opened = openDraft(session, 'customerInvoiceStatementDraft', draft);
  const inSession = { ...turn, session: opened };
  const done = await postAtOnce(draft, inSession);
  const next = done ?? (await proposePayments(draft, inSession));
  const { note: more, chips, left } = tellOfLeft({ are: 'Karatasi', name: draft.customerLabel, parts: others });
  return {
    said: `Customer invoice statement upload: ${file.name} · ${draft.customerLabel}`,
    session: opened,
    ...next,
    suggestions: [...chips, ...(next?.suggestions ?? nextSteps(draft))],
    message: [message, tellOf(draft, words), next?.message ?? payments, more].filter(Boolean).join('\n\n') + note,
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
  if (!turn.options.token || draft.result.notPosted === 0) return null;
  if (!asksToPostAllOf(draft, turn)) return ordersPosting(turn.words) ? agreeTo(draft, turn) : null;
  const agreed = { ...draft, agreedToPost: true };
  try {
    return await postStatement(agreed, turn);
  } catch (error) {
    const session = { ...turn.session, customerInvoiceStatementDraft: agreed };
    return { message: parseApiError(error, 'Imeshindikana kuweka invoice kutoka statement.'), session };
  }
}
