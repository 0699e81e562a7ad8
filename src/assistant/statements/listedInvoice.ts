/*
 * Turns one line of a customer's list into the start of an invoice conversation.
 * findInvoiceLineToCreate picks the line from the typed text, and startInvoiceFromStatement takes
 * it from there. Typed facts are laid over the line first, then a trip is looked for. With a trip
 * the prepared draft goes on, and without one a draft with gaps does. Both end in
 * invoiceCreateConversation, which gets the session without its former invoice draft.
 */
import { parseApiError } from '@/core/http/errorSentences';
import { fieldText } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import type { CustomerStatementLine } from '@/records/invoices/customer-statements/customerStatementLines';

import { truckPlatesMatch } from '@/records/trucks/plates';

import { escapeRegExp } from '../language/phrases';
import { hasUnconfirmedSubmission } from '../money/confirmAndPost';
import { invoiceCreateConversation } from '../money/invoice/invoiceCreateConversation';
import { type InvoiceCreateDraft, startInvoiceCreateDraft } from '../money/invoice/invoiceDraft';
import { INVOICE_TEXTS } from '../money/invoice/scannedInvoice';
import { isInvoiceCreateStart } from '../money/invoice/typedInvoiceFacts';
import { missingPermissionMessage } from '../money/missingPermissionMessage';
import { readReplyDate } from '../reading/readReplyDate';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import type { CustomerStatementDraft } from './statementDraft';
import { buildInvoiceFromLine, buildStatementCustomer, loadInvoiceCompanyData } from './statementInvoice';

const ENDS_FIRST =
  'Hatuna uhakika kama invoice ya kwanza imerekodiwa. Andika "ndio" kuituma tena (haitarekodiwa mara mbili), au "ghairi", kisha uanze nyingine.';

function naming(number: string): RegExp {
  // The lookahead keeps a short number from matching the start of a longer one: HC-09 isn't found
  // in "invoice HC-098" or "invoice HC-09/2". The first group holds the noun, so that a
  // replacement can keep it.
  return new RegExp(`\\b(invoice|ankara)\\s+(?:(?:namba|number|no\\.?)\\s+)?${escapeRegExp(number)}(?![\\w/-])`, 'i');
}

/** "Post HC-0981 tu" (post only HC-0981) orders a single invoice. */
const POSTS_ONE = /^(?:post|posti|weka|unda|rekodi)\s+(\S*\d\S*?)(?:\s+(?:tu|pekee|peke yake|only|kwanza))*\W*$/i;

/** The line for which the user wants to create an invoice. */
export function findInvoiceLineToCreate(
  turn: Turn,
  { lines }: CustomerStatementDraft,
): CustomerStatementLine | undefined {
  // Without a match this is undefined, which equals no invoice number, so the search falls through
  // to the wording with "invoice" or "ankara".
  const only = POSTS_ONE.exec(turn.typedText)?.[1]?.toLowerCase();
  const alone = lines.find(({ invoiceNumber }) => invoiceNumber.toLowerCase() === only);
  if (alone) return alone;
  if (!isInvoiceCreateStart(turn.typedText)) return undefined;
  return lines.find(({ invoiceNumber }) => naming(invoiceNumber).test(turn.typedText));
}

/** If a number has several lines, the truck that the user has typed decides. */
function partNamed({ parts, ...line }: CustomerStatementLine, { truckPlate }: InvoiceCreateDraft) {
  if (!parts) return line;
  // Without a typed plate no part matches, and the line counts as undecided.
  const named = parts.filter(({ truckHint }) => truckPlate && truckHint && truckPlatesMatch(truckHint, truckPlate));
  // With no match or several, the values of the whole line are blanked, since they may belong to
  // another truck's part. What the user has typed can still fill them afterwards.
  const unknown = { amount: undefined, amountUsd: undefined, date: undefined, truckHint: undefined };
  return { ...line, ...(named.length === 1 ? named[0] : unknown) };
}

/** What the user has typed counts more than the statement. */
function completed(line: CustomerStatementLine, typed: InvoiceCreateDraft, words: string): CustomerStatementLine {
  const { amount, amountTzs, invoiceType, truckPlate, invoicePersonLabel } = typed;
  // Typed dollars that equal the line's dollars keep its shillings. For a line of USD 1,000 and
  // TZS 2,600,000, typing 1,000 dollars keeps the 2,600,000, but typing 900 leaves the shillings
  // open unless they are typed too.
  const stated = invoiceType === 'usd' && amount === line.amountUsd ? line.amount : undefined;
  const money = invoiceType === 'usd' ? { amountUsd: amount, amount: amountTzs ?? stated } : { amount };
  // The order of the spreads matters: a typed amount first clears the line's dollars, and only
  // typed dollars put them back. A typed shilling amount so never stands beside old dollars.
  return {
    ...line,
    ...(amount !== undefined && { amountUsd: undefined, ...money, sharesAmount: undefined, otherCurrency: undefined }),
    date: readReplyDate(words) ?? line.date,
    truckHint: truckPlate ?? line.truckHint,
    registrationNameHint: invoicePersonLabel ?? line.registrationNameHint,
  };
}

/** For a line whose trip wasn't found. The chat then asks for what is missing. */
function toAskAbout(line: CustomerStatementLine, typed: InvoiceCreateDraft, customer: string): InvoiceCreateDraft {
  const { amount, amountUsd, sharesAmount } = line;
  // In a dollar draft `amount` holds the dollars and the shillings move to `amountTzs`; on the
  // line, `amount` is the shillings.
  const money = amountUsd
    ? { invoiceType: 'usd' as const, amount: amountUsd, amountTzs: amount }
    : { invoiceType: 'tzs' as const, amount };
  // The line's fields override the typed ones, but lose nothing typed for day, truck or person,
  // because `completed` has already put those into the line. The customer serves as the route
  // search only when no truck is known.
  return {
    ...typed,
    ...(!sharesAmount && money),
    invoiceNumber: line.invoiceNumber,
    invoiceDate: line.date ?? businessDay(),
    truckPlate: line.truckHint,
    routeQuery: line.truckHint ? undefined : customer,
    invoicePersonLabel: line.registrationNameHint,
    // Shown next to the customer of the trip.
    scannedCustomerLabel: customer,
    fromScan: true,
  };
}

/** Starts a new invoice with the values of its line in the statement. */
export async function startInvoiceFromStatement(
  line: CustomerStatementLine,
  statement: CustomerStatementDraft,
  turn: Turn,
): Promise<AssistantTurnResult> {
  const { session, options } = turn;
  // The short order is reworded so that `naming` finds the number below and can replace it.
  const words = POSTS_ONE.test(turn.typedText) ? `Unda invoice ${line.invoiceNumber}` : turn.typedText;
  const refusal = missingPermissionMessage(turn, ['invoices'], INVOICE_TEXTS);
  if (refusal) return { message: refusal, session };
  // This comes before any new draft, because going on sets the session's invoice draft to null and
  // an unconfirmed posting would be lost with it.
  if (hasUnconfirmedSubmission(fieldText(session.invoiceCreateDraft?.postingId))) {
    return { message: ENDS_FIRST, session, suggestions: ['ndio', 'ghairi'] };
  }
  // Customers use numbers such as "2026-JUNE001", which would be read as a date.
  const plain = words.replace(naming(line.invoiceNumber), '$1 INV-1');
  const typed = startInvoiceCreateDraft(plain);
  // The part is chosen first. The other way round, its values or the blanks would overwrite what
  // the user has typed.
  const known = completed(partNamed(line, typed), typed, plain);
  try {
    // A route that the user names needs no search: it stays in the draft through `typed`, and no
    // company data is loaded.
    const isRouteNamed = typed.routeId || typed.routeNumber;
    const found = isRouteNamed
      ? null
      : buildInvoiceFromLine(
          known,
          buildStatementCustomer(statement),
          await loadInvoiceCompanyData(options.token ?? ''),
          { mayLackShillings: true },
        );
    const draft =
      found && 'draft' in found
        ? { ...found.draft, fromScan: found.draft.invoiceType === 'usd' && !found.draft.amountTzs }
        : toAskAbout(known, typed, statement.customerLabel);
    // The await keeps a rejection inside this try, so that it becomes a message with the same
    // words offered again.
    return await invoiceCreateConversation.goOn(draft, { ...turn, session: { ...session, invoiceCreateDraft: null } });
  } catch (error) {
    return { message: parseApiError(error, INVOICE_TEXTS.failed), session, suggestions: [words] };
  }
}
