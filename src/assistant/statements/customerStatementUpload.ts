import { parseApiError } from '@/core/http/errorSentences';
import { readCustomerStatementSheets } from '@/records/documents/customerStatementFile';
import { isPictureFile, type PickedFileAsset } from '@/records/documents/pickedFile';
import { isOcrNativeAvailable } from '@/records/documents/pictureText';
import {
  type CustomerStatementLine,
  PAYMENT_TABLE_WORDS,
} from '@/records/invoices/customer-statements/customerStatementLines';
import {
  buildPaymentOnlyLines,
  type LedgerPayment,
  withLedgerPayments,
} from '@/records/invoices/customer-statements/statementPayments';

import { canAccessModule } from '../actions/moduleAccess';
import { INVOICE_TEXTS } from '../money/invoice/scannedInvoice';
import { mentionsAllAccounts } from '../reconciliation/reconciliationCommands';
import { withOpenDraft } from '../turn/draftSlots';
import { type AssistantTurnResult, createTurn, type Turn } from '../turn/turn';
import { closedDraftNote, withClosedDraft } from '../turn/waitingAnswers';
import { isOnlyBookingRequest } from '../uploads/fileBookingRequest';
import { offerUnreadParts } from '../uploads/unreadParts';
import type { Upload, UploadResult } from '../uploads/upload';
import { startCustomerInvoiceStatementFromFile } from './customerStatementCheck';
import { answerStatementAgreement, postCustomerStatement, proposePayments } from './customerStatementConversation';
import { isPostStatementRequest } from './postRequest';
import { extractCustomerQueryFromStatementCommand } from './statementCommands';
import { CustomerNotFound } from './statementCustomer';
import { createOwnNumberCheck, findCustomerByInvoices, findMentionedCustomers } from './statementCustomerSearch';
import type { CustomerStatementDraft } from './statementDraft';
import { answerAboutStatement } from './statementQuestions';
import { statementSuggestions } from './statementTurn';

const WHOSE = 'Ni mteja gani? Andika jina — mfano KOPEL, Velmora.';
const NO_READER =
  'Kwa sasa siwezi kusoma maandishi kwenye picha. Jaribu tena baadaye, au andika "Statement ya invoice KOPEL" kisha weka namba za invoice.';

/** Removes words such as "statement" and "excel" around a customer's name. */
function nameAlone(text: string): string {
  return extractCustomerQueryFromStatementCommand(`customer statement ${text}`);
}

/** "Kagua invoice za KOPEL" (check KOPEL's invoices) ends with the customer's name. */
function lastNameIn(words: string): string {
  const name = /\b(?:za|ya|kwa|of|for)\s+(?!.*\b(?:za|ya|kwa|of|for)\s)(.+)$/i.exec(words)?.[1] ?? '';
  return nameAlone(name);
}

function nameInFileName(name: string): string {
  return nameAlone(name.replace(/\.\w+$/, '').replace(/[_-]+/g, ' '));
}

interface ChosenSheets {
  readonly lines: readonly CustomerStatementLine[];
  /** Text above the lines. */
  readonly head: string;
  /** Names of the other sheets with invoices. */
  readonly others: readonly string[];
}

/** Sheets that no longer count, such as "Cancelled 2025". */
const NO_LONGER = /\b(?:cancel\w*|void\w*|deleted|old|draft|template|zilizofutwa|zamani)\b/i;
/** More rows than any sheet has, to keep the lines of several sheets apart. */
const MOST_ROWS = 2_000_000;

function paymentsOf(line: CustomerStatementLine): readonly LedgerPayment[] {
  const { rowIndex, invoiceNumber: number, date, paidOn = date, paidInto } = line;
  const paid = line.paid ?? line.amountUsd ?? line.amount ?? 0;
  const stated = line.payments ?? (paid > 0 ? [{ paid, paidOn, paidInto }] : []);
  return stated.map((payment) => ({ ...payment, number, rowIndex }));
}

/** Reads the first sheet with invoices, and all sheets of payments. Other sheets may be for another month. */
async function readSheets(file: PickedFileAsset, token: string, said: string, sheet?: string): Promise<ChosenSheets> {
  const read = await readCustomerStatementSheets(file, await createOwnNumberCheck(token));
  const isValid = ({ name }: (typeof read)[number]) =>
    !NO_LONGER.test(name) || said.toLowerCase().includes(name.toLowerCase());
  const sheets = read.some(isValid) ? read.filter(isValid) : read;
  const [first] = sheets;
  const areAll = sheets.length > 1 && mentionsAllAccounts(sheet ?? said);
  if (areAll) {
    const lines = sheets.flatMap((each, at) =>
      each.lines.map(({ totalBelow: _, ...line }) => ({ ...line, rowIndex: line.rowIndex + at * MOST_ROWS })),
    );
    return { lines, head: sheets.map(({ head }) => head).join(' · '), others: [] };
  }
  const chosen = read.find(({ name }) => name === sheet) ?? first;
  const isOfPayments = ({ name, head }: (typeof read)[number]) => PAYMENT_TABLE_WORDS.test(`${name} ${head}`);
  const paid = chosen && !sheet && !isOfPayments(chosen) ? sheets.filter(isOfPayments) : [];
  const payments = paid.flatMap((each, at) =>
    each.lines.flatMap((line) => paymentsOf({ ...line, rowIndex: line.rowIndex + (at + 1) * MOST_ROWS })),
  );
  const others = read.flatMap((each) => (each === chosen || paid.includes(each) ? [] : each.name));
  const invoices = chosen?.lines ?? [];
  return {
    lines: [...withLedgerPayments(invoices, payments), ...buildPaymentOnlyLines(invoices, payments)],
    head: [chosen, ...paid].flatMap((each) => each?.head || []).join(' · '),
    others,
  };
}

/** Checks the statement for the first name that belongs to a customer. If none does, returns an error text. */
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

/** Also creates the missing invoices, if the message with the file asks for it. */
export async function handleCustomerStatementUpload(upload: Upload): Promise<UploadResult> {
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
  // The message with the file may be nothing but the customer's name.
  const named = await findMentionedCustomers(token, [`${name}. ${words}`, head]);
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
  const ofInvoices = typeof first === 'string' && !name ? await findCustomerByInvoices(token, lines) : '';
  const checked = ofInvoices ? await checkFor([ofInvoices], check) : first;
  if (typeof checked === 'string') {
    const isNamed = [name, ...typed].some(Boolean);
    const message = isNamed && checked ? `${checked} Ni mteja gani?` : WHOSE;
    return { ...waiting, message, asksForName: true };
  }
  const { draft, message, payments } = checked;
  const turn = createTurn(words, session, options);
  const note = closedDraftNote(withClosedDraft(turn, 'work'));
  const opened = withOpenDraft(session, 'customerInvoiceStatementDraft', draft);
  const inSession = { ...turn, session: opened };
  const done = await postAtOnce(draft, inSession);
  const next = done ?? (await proposePayments(draft, inSession));
  const { note: more, chips, left } = offerUnreadParts({ are: 'Karatasi', name: draft.customerLabel, parts: others });
  return {
    said: `Customer invoice statement upload: ${file.name} · ${draft.customerLabel}`,
    session: opened,
    ...next,
    suggestions: [...chips, ...(next?.suggestions ?? statementSuggestions(draft))],
    message:
      [message, answerAboutStatement(draft, words), next?.message ?? payments, more].filter(Boolean).join('\n\n') +
      note,
    left,
    ...(next && { isOrderDone: true }),
  };
}

/**
 * "Nyota wametuma statement yao, tengeneza ambazo hazipo" (Nyota have sent their statement, create the missing ones)
 * orders to post.
 */
function ordersPosting(words: string): boolean {
  return words.split(/[,.;]\s+/).some((part) => isOnlyBookingRequest(part));
}

/** If the order to post comes with the file, the customer has already agreed. */
async function postAtOnce(draft: CustomerStatementDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  if (!turn.options.token || draft.result.notPosted === 0) return null;
  if (!isPostStatementRequest(draft, turn))
    return ordersPosting(turn.typedText) ? answerStatementAgreement(draft, turn) : null;
  const agreed = { ...draft, agreedToPost: true };
  try {
    return await postCustomerStatement(agreed, turn);
  } catch (error) {
    const session = { ...turn.session, customerInvoiceStatementDraft: agreed };
    return { message: parseApiError(error, 'Imeshindikana kuweka invoice kutoka statement.'), session };
  }
}
