import { parseApiError } from '@/core/http/errorSentences';
import { isInvoiceBatchCheckRequest } from '@/records/invoices/numbers/invoiceReferences';

import { canAccessModule } from '../actions/moduleAccess';
import { beginsWithCommand } from '../language/commandWords';
import { createPhraseRegex } from '../language/phrases';
import { isQuestionMessage } from '../language/questionChecks';
import { invoiceCreateConversation } from '../money/invoice/invoiceCreateConversation';
import { INVOICE_TEXTS } from '../money/invoice/scannedInvoice';
import { isCancelText } from '../reading/replyWords';
import type { Conversation } from '../turn/conversation';
import { withOpenDraft } from '../turn/draftSlots';
import type { AssistantSession } from '../turn/session';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { closedDraftNote, withClosedDraft } from '../turn/waitingAnswers';
import {
  countCheckedNumbers,
  creatableInvoiceNumbers,
  type InvoiceBatchCheckDraft,
  invoiceBatchCheckQueriesFromText,
  missingInvoiceQueries,
  postMissingSuggestions,
  readInvoiceCheckDraft,
  runInvoiceBatchCheck,
} from './invoiceBatchCheck';
import {
  findCreatedInvoiceNumber,
  isNextInvoiceRequest,
  isUnrelatedRequest,
  positionAfterRemoval,
} from './invoiceListReplies';
import { isPostInvoicesText, mentionsInvoicePosting } from './postRequest';

const ALL_POSTED = 'Invoice zote kwenye orodha zimepost kwenye mfumo.';
const WHICH =
  'Andika namba za invoice, mfano "Kagua invoice INV-1, INV-2". Kwa statement ya mteja, andika "Statement ya invoice KOPEL".';
const AFTER_ALL = ['Kuna invoice ngapi hazijalipwa?'];
/** Asks for a check, but not for unpaid invoices. */
const CHECKS =
  /^(?:kagua|check) (?:invoice|ankara)\b(?!.*(?:lipwa|paid\b))|\b(?:invoice|ankara) (?:zimepost|hazijapost|posted)\b/i;
const LISTING = createPhraseRegex(
  'kagua, angalia, check, zimepost, hazijapost, invoice, invoices, ankara, hizi, hizo, these, those, namba, number, no, ' +
    'na, and',
  'gi',
);

/** True for a list of numbers without other words, such as "INV-101, INV-102" or "Kagua INV-101 na INV-102". */
export function isInvoiceNumberList(text: string): boolean {
  const numbers = invoiceBatchCheckQueriesFromText(text);
  const rest = numbers.reduce((left, number) => left.replace(number, ''), text).replace(LISTING, '');
  return numbers.length >= 2 && !/[a-z\d]/i.test(rest);
}

function startsCheck(turn: Turn): boolean {
  const { typedText } = turn;
  if (isInvoiceNumberList(typedText)) return true;
  if (isQuestionMessage(typedText.split('\n')[0] ?? '') || invoiceCreateConversation.isStart(turn)) return false;
  const numbers = invoiceBatchCheckQueriesFromText(typedText);
  if (isInvoiceBatchCheckRequest(typedText)) return numbers.length > 0 || CHECKS.test(typedText);
  const hasLineForEach = typedText.split('\n').length >= numbers.length;
  return numbers.length >= 2 && !beginsWithCommand(typedText) && hasLineForEach;
}

async function startCheck(turn: Turn): Promise<AssistantTurnResult | null> {
  const { typedText, session, options } = turn;
  const { token, role, showAllModules } = options;
  if (!token) return null;
  if (!canAccessModule('invoices', role, showAllModules)) return { message: INVOICE_TEXTS.refusal, session };
  const numbers = invoiceBatchCheckQueriesFromText(typedText);
  if (numbers.length === 0) return { message: WHICH, session };
  try {
    const { message, draft } = await runInvoiceBatchCheck(token, numbers);
    const create = postMissingSuggestions(creatableInvoiceNumbers(draft.result).slice(0, 3));
    const post = draft.result.notPosted > 0 ? ['Post zisizokuwa'] : [];
    return {
      message: message + closedDraftNote(withClosedDraft(turn, 'work')),
      session: withOpenDraft(session, 'invoiceBatchCheckDraft', draft),
      suggestions: create.length > 0 ? [...post, ...create] : AFTER_ALL,
    };
  } catch (error) {
    return { message: parseApiError(error, 'Imeshindikana kukagua invoice.'), session, suggestions: [typedText] };
  }
}

function isOwn(turn: Turn): boolean {
  return isCancelText(turn.typedText) || mentionsInvoicePosting(turn) || isNextInvoiceRequest(turn.typedText);
}

function showNext(draft: InvoiceBatchCheckDraft, session: AssistantSession): AssistantTurnResult {
  const missing = missingInvoiceQueries(draft.result);
  const vuzazo = draft.missingVuzazo < missing.length ? draft.missingVuzazo : 0;
  const current = missing[vuzazo];
  const hasMore = missing.length - vuzazo > 1;
  return {
    message: [
      `📌 Invoice ${vuzazo + 1}/${missing.length} haijapost: ${current}`,
      '',
      'Chaguo:',
      `• Pakia picha ya invoice ${current} (kitufe 📄)`,
      `• Andika "Unda invoice ${current}" (+ lori / route ikiwa unajua)`,
      '',
      hasMore ? 'Baada ya kuipost, sema "endelea" kwa invoice inayofuata.' : 'Hii ndiyo ya mwisho kwenye orodha.',
    ].join('\n'),
    session: {
      ...session,
      invoiceBatchCheckDraft: { ...draft, missingVuzazo: Math.min(vuzazo + 1, missing.length - 1) },
    },
    suggestions: [`Unda invoice ${current}`, 'Pakia invoice', ...(hasMore ? ['endelea'] : [])],
  };
}

export function handleInvoiceBatchCheckTurn(words: string, session: AssistantSession): AssistantTurnResult | null {
  const draft = readInvoiceCheckDraft(session);
  if (!draft) return null;
  const closed = { ...session, invoiceBatchCheckDraft: null };
  if (isCancelText(words)) return { message: 'Ukaguzi wa invoice umeghairiwa.', session: closed };
  const missing = missingInvoiceQueries(draft.result);
  if (missing.length === 0) return { message: ALL_POSTED, session: closed, suggestions: AFTER_ALL };
  if (isNextInvoiceRequest(words) || isPostInvoicesText(words, session)) return showNext(draft, session);
  return {
    message: `Bado invoice ${missing.length} hazijapost.\nSema "Post zisizokuwa" kuanza, au "Unda invoice INV-xxx" kwa moja.`,
    session,
    suggestions: postMissingSuggestions(missing),
  };
}

export const invoiceCheckConversation: Conversation<unknown> = {
  slot: 'invoiceBatchCheckDraft',
  isStart: startsCheck,
  belongsToDraft: (_, turn) => isOwn(turn),
  async answer(turn) {
    if (startsCheck(turn)) return startCheck(turn);
    if (!isOwn(turn) && isUnrelatedRequest(turn)) return null;
    // Orders such as "weka zote" (enter all) are about the missing invoices.
    const said = mentionsInvoicePosting(turn) ? 'post zisizokuwa' : turn.typedText;
    return handleInvoiceBatchCheckTurn(said, turn.session);
  },
  async goesOn(ended, { session }) {
    const draft = readInvoiceCheckDraft(session);
    const rows = draft?.result.rows ?? [];
    const created = findCreatedInvoiceNumber(ended, creatableInvoiceNumbers(countCheckedNumbers(rows)));
    if (!draft || !created) return { message: '', session };
    const result = countCheckedNumbers(rows.map((row) => (row.query === created ? { ...row, status: 'posted' } : row)));
    const missingVuzazo = positionAfterRemoval(draft.missingVuzazo, missingInvoiceQueries(draft.result), created);
    if (result.notPosted === 0) return { message: ALL_POSTED, session: { ...session, invoiceBatchCheckDraft: null } };
    return {
      message: `Bado invoice ${result.notPosted} hazijapost. Sema "endelea" kwa invoice inayofuata.`,
      session: { ...session, invoiceBatchCheckDraft: { ...draft, result, missingVuzazo } },
      suggestions: ['endelea', 'Ghairi'],
    };
  },
};
