import { findInvoiceNumbers } from '@/records/invoices/numbers/invoiceReferences';

import { createPhraseRegex } from '../language/phrases';
import { isQuestionMessage, isRecordViewRequest } from '../language/questionChecks';
import { invoiceCreateConversation } from '../money/invoice/invoiceCreateConversation';
import { ANY_MONTH_PATTERN } from '../reading/readReplyDate';
import { platesIn } from '../reading/readReplyPlate';
import type { AssistantSession } from '../turn/session';
import { createTurn, type Turn } from '../turn/turn';
import { isInvoiceBatchPostMissingRequest } from './statementCommands';
import type { CustomerStatementDraft } from './statementDraft';

const VERB = '(?:post|weka|kuweka|save|create|unda|fanya|apost|tupost|ingiza|register)';
const THEM =
  '(?:invoices?|ankara|hizi|hizo|hiyo iliyobaki|iliyobaki|zilizobaki|those|these|zote|all|missing|zisizokuwa|pamoja)';
/** "Fanya utafiti kuhusu invoice" (do research about invoices) posts nothing: the verb must be next to the invoices. */
const POSTS = new RegExp(`\\b(?:${VERB}\\s+${THEM}|${THEM}\\s+${VERB}|kuzipost)\\b`, 'i');
const OTHERWISE = createPhraseRegex("not, don't, dont, never, sio, siyo, lipa, malipo, pay, payment, payments");

const WHOSE = /\b(?:za|of)\s+(?:(?:mteja|customer)\s+)?([a-z][\w&-]*)/i;
const THIS_ONE = createPhraseRegex(
  'statement, taarifa, orodha, list, faili, file, picha, excel, pdf, mteja, customer, huyu, hii, hizi, hizo, the, this, ' +
    'these, those, them, kwenye, invoice, ankara, leo, sasa',
);

/** The user wants only some invoices, or wants them later: "zote isipokuwa ya mwisho" (all except the last). */
const SOME = [
  createPhraseRegex(
    'isipokuwa, kasoro, ila, lakini, except, but, bila, without, mwisho, last, za kwanza, ya kwanza, first',
  ),
  createPhraseRegex('kesho, tomorrow, baadaye, later, subiri, wait'),
  new RegExp(String.raw`\b(?:${ANY_MONTH_PATTERN})\b|\d[/.-]\d`, 'i'),
  /\b(?:invoices?|ankara) (?:mbili|tatu|nne|tano|two|three|\d)\b/i,
];

function meansSome(words: string): boolean {
  return platesIn(words).length > 0 || SOME.some((limit) => limit.test(words));
}

function speaksOfCreating(turn: Turn): boolean {
  const { typedText, normalizedText } = turn;
  return (
    (isInvoiceBatchPostMissingRequest(typedText) || isInvoiceBatchPostMissingRequest(normalizedText)) &&
    POSTS.test(typedText) &&
    !OTHERWISE.test(typedText) &&
    !isQuestionMessage(typedText) &&
    !isRecordViewRequest(turn) &&
    !invoiceCreateConversation.isStart(turn)
  );
}

/** True if the text wants to create invoices, even if only some. With a number, it's about a single one. */
export function mentionsInvoicePosting(turn: Turn): boolean {
  return speaksOfCreating(turn) && findInvoiceNumbers(turn.typedText).length === 0;
}

/** True only if the user clearly wants all missing invoices. */
function asksToPostInvoices(turn: Turn): boolean {
  return mentionsInvoicePosting(turn) && !meansSome(turn.typedText);
}

/** "Post zote za DELTA" (post all of DELTA's) doesn't count while KOPEL's statement is open. */
export function isPostStatementRequest({ customerLabel, customerQuery }: CustomerStatementDraft, turn: Turn): boolean {
  const whose = WHOSE.exec(turn.typedText)?.[1]?.toLowerCase();
  const isOwn = !whose || `${customerLabel} ${customerQuery}`.toLowerCase().includes(whose) || THIS_ONE.test(whose);
  return isOwn && asksToPostInvoices(turn);
}

function turnOf(text: string, session: AssistantSession): Turn {
  return createTurn(text, session, { token: null, role: '', showAllModules: false });
}

/** The same check for a text without a `Turn`. */
export function isPostInvoicesText(text: string, session: AssistantSession): boolean {
  return asksToPostInvoices(turnOf(text, session));
}

/** "Post zote isipokuwa NF-72" (post all except NF-72) */
export function isPostSomeInvoicesText(text: string, session: AssistantSession): boolean {
  return meansSome(text) && speaksOfCreating(turnOf(text, session));
}
