import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';

import { anywhere } from '../language/phrases';
import { asksForRecords, hasQuestionWord } from '../language/questionTests';
import { invoiceCreate } from '../money/invoice/invoiceCreate';
import { MONTHS } from '../reading/readReplyDate';
import { platesIn } from '../reading/readReplyPlate';
import type { AssistantSession } from '../turn/session';
import { createTurn, type Turn } from '../turn/turn';
import { isInvoiceBatchPostMissingRequest } from './statementCommands';
import type { CustomerStatementDraft } from './statementDraft';

const VERB = '(?:post|weka|kuweka|save|create|unda|fanya|apost|tupost|ingiza|register)';
const THEM =
  '(?:invoices?|ankara|hizi|hizo|hiyo iliyobaki|iliyobaki|zilizobaki|those|these|zote|all|missing|zisizokuwa|pamoja)';
/** A word for it, with nothing else between it and the invoices: "fanya utafiti kuhusu invoice" posts none. */
const POSTS = new RegExp(`\\b(?:${VERB}\\s+${THEM}|${THEM}\\s+${VERB}|kuzipost)\\b`, 'i');
const OTHERWISE = anywhere("not, don't, dont, never, sio, siyo, lipa, malipo, pay, payment, payments");

const WHOSE = /\b(?:za|of)\s+(?:(?:mteja|customer)\s+)?([a-z][\w&-]*)/i;
const THIS_ONE = anywhere(
  'statement, taarifa, orodha, list, faili, file, picha, excel, pdf, mteja, customer, huyu, hii, hizi, hizo, the, this, ' +
    'these, those, them, kwenye, invoice, ankara, leo, sasa',
);

/** Wants some of them, or later: "zote isipokuwa ya mwisho", "zote za machi", "invoice mbili". */
const SOME = [
  anywhere('isipokuwa, kasoro, ila, lakini, except, but, bila, without, mwisho, last, za kwanza, ya kwanza, first'),
  anywhere('kesho, tomorrow, baadaye, later, subiri, wait'),
  new RegExp(String.raw`\b(?:${MONTHS})\b|\d[/.-]\d`, 'i'),
  /\b(?:invoices?|ankara) (?:mbili|tatu|nne|tano|two|three|\d)\b/i,
];

function meansSome(words: string): boolean {
  return platesIn(words).length > 0 || SOME.some((limit) => limit.test(words));
}

function speaksOfCreating(turn: Turn): boolean {
  const { words, text } = turn;
  return (
    (isInvoiceBatchPostMissingRequest(words) || isInvoiceBatchPostMissingRequest(text)) &&
    POSTS.test(words) &&
    !OTHERWISE.test(words) &&
    !hasQuestionWord(words) &&
    !asksForRecords(turn) &&
    !invoiceCreate.starts(turn)
  );
}

/** Speaks of creating invoices, be it only some. Whoever names an invoice, or wants a single one, means that one. */
export function speaksOfPosting(turn: Turn): boolean {
  return speaksOfCreating(turn) && invoiceNumbersIn(turn.words).length === 0;
}

/** Missing invoices are created only on a word for it, which holds for all of them: "kagua invoice za KOPEL" checks. */
function asksToPostInvoices(turn: Turn): boolean {
  return speaksOfPosting(turn) && !meansSome(turn.words);
}

/** Not with "post zote za DELTA" while the statement of KOPEL lies open. */
export function asksToPostAllOf({ customerLabel, customerQuery }: CustomerStatementDraft, turn: Turn): boolean {
  const whose = WHOSE.exec(turn.words)?.[1]?.toLowerCase();
  const isOwn = !whose || `${customerLabel} ${customerQuery}`.toLowerCase().includes(whose) || THIS_ONE.test(whose);
  return isOwn && asksToPostInvoices(turn);
}

function turnOf(text: string, session: AssistantSession): Turn {
  return createTurn(text, session, { token: null, role: '', showAllModules: false });
}

/** The same for a text alone. */
export function textAsksToPost(text: string, session: AssistantSession): boolean {
  return asksToPostInvoices(turnOf(text, session));
}

/** "Post zote isipokuwa NF-72" */
export function textAsksToPostSome(text: string, session: AssistantSession): boolean {
  return meansSome(text) && speaksOfCreating(turnOf(text, session));
}
