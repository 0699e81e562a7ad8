import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { checkAgain, differencesBelow } from '@/assistant/statements/customerStatementCheck';
import { formatCustomerInvoiceStatementReport } from '@/assistant/statements/customerStatementReport';
import type { SaidOfInvoices } from '@/assistant/statements/listed-lines/linesSaid';
import { entriesIn, tripsToNumber } from '@/assistant/statements/listed-lines/listedLines';
import type { numberCorrected } from '@/assistant/statements/listed-lines/numberCorrected';
import { proposePayments, withPayments } from '@/assistant/statements/payments/paymentsShown';
import { saysAgreed } from '@/assistant/statements/statementCommands';
import { type CustomerStatementDraft, openStatement, unreadOf } from '@/assistant/statements/statementDraft';
import { agree, handleCustomerInvoiceStatementTurn, nextSteps } from '@/assistant/statements/statementTurn';
import { noteInTrail } from '@/assistant/turn/finishTurn';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { tellOfLeft } from '@/assistant/uploads/leftParts';
import { ordersFile } from '@/assistant/uploads/line-orders/bookingOrders';
import { mayChangeLine } from '@/assistant/uploads/line-orders/unheard';
import { askForRate } from './dollarRate';
import { withNextNumbers } from './nextNumbers';
import { type BulkPost, executeCustomerStatementBulkPost } from './statementBulkPost';

/** The reply after a bulk post, here or right after an upload. */
function afterBulkPost(
  { message, draft, created }: BulkPost,
  turn: Turn,
  before: CustomerStatementDraft,
): AssistantTurnResult {
  const session = { ...turn.session, customerInvoiceStatementDraft: draft };
  const written = `Invoice ${created.join(', ')}`;
  return {
    message,
    session: created.length > 0 ? noteInTrail(session, written, 'invoice_create', 'executed', turn.options) : session,
    suggestions: draft
      ? nextSteps(draft)
      : [...tellOfLeft(unreadOf(before)).chips, 'Fungua invoice hazijalipwa', 'Kuna invoice ngapi hazijalipwa?'],
  };
}

/** Creates the missing invoices of a statement. What was paid on it has a summary and a yes of its own. */
export async function postStatement(draft: CustomerStatementDraft, turn: Turn): Promise<AssistantTurnResult> {
  const { token, role, showAllModules } = turn.options;
  const posted = await executeCustomerStatementBulkPost(token ?? '', draft, { role, showAllModules });
  const result = afterBulkPost(posted, turn, draft);
  return draft.agreedToPost || posted.areHeldUp ? withPayments(result, turn) : result;
}

export async function lookAgain(
  draft: CustomerStatementDraft,
  { session, options }: Turn,
): Promise<AssistantTurnResult> {
  const now = (await checkAgain(options.token ?? '', draft)).draft;
  return {
    message: formatCustomerInvoiceStatementReport(now.customerLabel, now.result, now.lines) + differencesBelow(now),
    session: { ...session, customerInvoiceStatementDraft: now },
    suggestions: nextSteps(now),
  };
}

/** With what a dollar is worth, so that the next yes can create the invoices. */
export async function agreeTo(draft: CustomerStatementDraft, turn: Turn): Promise<AssistantTurnResult> {
  const { words, session: before } = turn;
  const isSaid = saysAgreed(words) && readAnswer(words) === null;
  const result = (isSaid && handleCustomerInvoiceStatementTurn(words, before)) || agree(draft, before);
  const agreed = openStatement(result.session);
  if (!agreed?.agreedToPost) return result;
  const question = await askForRate(turn.options.token ?? '', agreed);
  if (!question) return result;
  return {
    ...result,
    message: `${result.message}\n\n${question.message}`,
    session: { ...result.session, customerInvoiceStatementDraft: question.draft },
    suggestions: nextSteps(question.draft),
  };
}

/** What the next yes will do with the statement. */
export function sumUp(draft: CustomerStatementDraft, { session, ...turn }: Turn): Promise<AssistantTurnResult> {
  const held = { ...turn, words: '', session: { ...session, customerInvoiceStatementDraft: draft } };
  return draft.agreedToPost ? agreeTo(draft, held) : postStatement(draft, held);
}

export async function sumUpChanged(draft: CustomerStatementDraft, turn: Turn): Promise<AssistantTurnResult> {
  const next = await sumUp(draft, turn);
  return { ...next, message: `✓ Imebadilishwa.\n\n${next.message}` };
}

/** What was said of the list's invoices, above what they come to now; where some wasn't understood, a yes books nothing. */
export async function sumUpSaid({ draft, told, isAllHeard }: SaidOfInvoices, turn: Turn): Promise<AssistantTurnResult> {
  const now = { ...draft, askedRate: undefined, asks: undefined, awaitingConfirmation: false };
  if (!isAllHeard) {
    const unsure = { ...now, agreedToPost: false };
    const message = `${told}\n\nSijaweka invoice yoyote. Sema tena kwa namba ya invoice, mfano "HC-0100 ni USD 900".`;
    // A line of which it was said waits by itself.
    const isOfLine = entriesIn(draft).some(({ entry }) => entry.unheard !== undefined);
    return {
      message,
      session: { ...turn.session, customerInvoiceStatementDraft: unsure },
      suggestions: nextSteps(unsure),
      unheard: isOfLine || !mayChangeLine(turn.words) ? undefined : turn.words,
    };
  }
  const session = { ...turn.session, customerInvoiceStatementDraft: now };
  const next = (await proposePayments(now, { ...turn, words: '', session })) ?? (await sumUp(now, turn));
  return { ...next, message: `${told}\n\n${next.message}` };
}

/** "Namba 3 ndo hawajapata invoice, itengeneze": the only trip without a number gets the next one at once. */
export async function withInvoiceOrdered(said: SaidOfInvoices, { words, options }: Turn): Promise<SaidOfInvoices> {
  const isOrdered = said.isAllHeard && tripsToNumber(said.draft).length === 1 && ordersFile(words);
  return (isOrdered && (await withNextNumbers(said.draft, options.token ?? ''))) || said;
}

/** With the right number, the books may have the invoice, and lack only what was paid on it. */
export async function sumUpNumbered(
  { draft, told }: NonNullable<ReturnType<typeof numberCorrected>>,
  turn: Turn,
): Promise<AssistantTurnResult> {
  const now = (await checkAgain(turn.options.token ?? '', draft)).draft;
  const session = { ...turn.session, customerInvoiceStatementDraft: now };
  return sumUpSaid({ draft: now, told, isAllHeard: true }, { ...turn, session });
}
