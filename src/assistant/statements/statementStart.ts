import { parseApiError } from '@/core/http/errorSentences';
import type { CustomerStatementLine } from '@/records/invoices/customer-statements/customerStatementLines';
import { parseCustomerInvoiceStatementText } from '@/records/invoices/customer-statements/customerStatementText';

import { canAccessModule } from '../actions/moduleAccess';
import { readVerb } from '../language/verbs';
import { INVOICE_TEXTS } from '../money/invoice/scannedInvoice';
import { withOpenDraft } from '../turn/draftSlots';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { closedDraftNote, withClosedDraft } from '../turn/waitingAnswers';
import { runCustomerInvoiceStatementCheck } from './customerStatementCheck';
import { extractCustomerQueryFromStatementCommand, mentionsCustomerStatement } from './statementCommands';
import { hasListBelow } from './statementRequest';
import { statementSuggestions } from './statementTurn';

interface PastedStatement {
  readonly customerQuery: string;
  readonly lines: readonly CustomerStatementLine[];
}

/** Finds a statement that was pasted below a request. */
export function readPastedStatement(turn: Turn): PastedStatement | null {
  if (!hasListBelow(turn)) return null;
  const customerQuery = extractCustomerQueryFromStatementCommand(turn.typedText);
  const lines = parseCustomerInvoiceStatementText(turn.typedText);
  return lines.length >= 2 ? { customerQuery, lines } : null;
}

export async function checkPastedStatement(
  { customerQuery, lines }: PastedStatement,
  turn: Turn,
): Promise<AssistantTurnResult> {
  const { session, options, typedText } = turn;
  const { token, role, showAllModules } = options;
  if (!token) return { message: INVOICE_TEXTS.signIn, session };
  if (!canAccessModule('invoices', role, showAllModules)) return { message: INVOICE_TEXTS.refusal, session };
  try {
    const { message, payments, draft } = await runCustomerInvoiceStatementCheck(token, customerQuery, lines);
    const opened = withOpenDraft(session, 'customerInvoiceStatementDraft', draft);
    const closed = closedDraftNote(withClosedDraft(turn, 'work'));
    return {
      message: [message, payments].filter(Boolean).join('\n\n') + closed,
      session: opened,
      suggestions: statementSuggestions(draft),
    };
  } catch (error) {
    const message = parseApiError(error, 'Imeshindikana kukagua statement ya mteja.');
    return { message, session, suggestions: [typedText] };
  }
}

export function askForCustomerStatement({ typedText, normalizedText, session }: Turn): AssistantTurnResult {
  const { conversationMemory: memory } = session;
  if (!mentionsCustomerStatement(typedText) && !mentionsCustomerStatement(normalizedText)) {
    const known = memory.lastCustomerLabel?.trim();
    return {
      message: [
        `Nimeelewa — unataka kuweka invoice ${known ? `za ${known}` : 'kutoka statement ya mteja'}.`,
        '',
        'Pakia statement (Excel/PDF/picha) — mfano **KOPEL.jpeg** — kisha sema tena **Post those invoice**, au:',
        '1) **Statement ya invoice KOPEL** (kukagua kwanza)',
        '2) **Tumekubaliana** (baada ya kukubaliana na mteja)',
        '3) **Post zisizokuwa** (kuweka zote zisizokuwa kwenye mfumo)',
      ].join('\n'),
      session,
      suggestions: [`Statement ya invoice ${known || 'KOPEL'}`],
    };
  }
  const named = extractCustomerQueryFromStatementCommand(typedText);
  // "Mteja amenitumia orodha" (the customer has sent me a list) doesn't name the customer.
  const customer = readVerb(named.split(' ')[0]?.toLowerCase() ?? '')?.by ? '' : named;
  if (!customer) {
    return {
      message: 'Andika mteja — mfano "Statement ya invoice KOPEL" kisha pakia faili au bandika orodha ya invoice.',
      session,
      suggestions: ['Statement ya invoice KOPEL'],
    };
  }
  return {
    message: [
      `Pakia statement ya invoice ya ${customer} (Excel/PDF/picha) hapa chini.`,
      'Au bandika orodha ya namba za invoice pamoja na amri.',
      '',
      'Baada ya kukagua: thibitisha na mteja ("Tumekubaliana"), kisha "Post zisizokuwa".',
    ].join('\n'),
    // The next file belongs to this customer.
    session: {
      ...session,
      conversationMemory: { ...memory, lastCustomerLabel: customer, lastTopic: 'customer_invoice_statement' },
    },
    suggestions: [],
  };
}
