import { invoiceNumbersIn } from '@/records/invoices/invoiceReferences';

import { anywhere } from '../language/phrases';
import { asksForRecords, hasQuestionWord } from '../language/questionTests';
import { invoiceCreate } from '../money/invoice/invoiceCreate';
import type { AssistantSession } from '../turn/session';
import { createTurn, type Turn } from '../turn/turn';
import { isInvoiceBatchPostMissingRequest } from './statementCommands';

const VERB = '(?:post|weka|kuweka|save|create|unda|fanya|apost|tupost|ingiza|register)';
const THEM = '(?:invoices?|ankara|hizi|hizo|those|these|zote|all|missing|zisizokuwa|pamoja)';
/** A word for it, with nothing else between it and the invoices: "fanya utafiti kuhusu invoice" posts none. */
const POSTS = new RegExp(`\\b(?:${VERB}\\s+${THEM}|${THEM}\\s+${VERB}|kuzipost)\\b`, 'i');
const OTHERWISE = anywhere("not, don't, dont, never, sio, siyo, lipa, malipo, pay, payment, payments");

/**
 * Missing invoices are created only on a word for it: "kagua invoice za KOPEL" checks. Whoever names an invoice, or
 * wants a single one, means that one.
 */
export function asksToPostInvoices(turn: Turn): boolean {
  const { words, text } = turn;
  return (
    (isInvoiceBatchPostMissingRequest(words) || isInvoiceBatchPostMissingRequest(text)) &&
    POSTS.test(words) &&
    !OTHERWISE.test(words) &&
    !hasQuestionWord(words) &&
    !asksForRecords(turn) &&
    !invoiceCreate.starts(turn) &&
    invoiceNumbersIn(words).length === 0
  );
}

/** The same for a text alone. */
export function textAsksToPost(text: string, session: AssistantSession): boolean {
  return asksToPostInvoices(createTurn(text, session, { token: null, role: '', showAllModules: false }));
}
