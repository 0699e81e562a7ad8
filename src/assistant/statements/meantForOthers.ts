import { isAssistantChitchat } from '@/assistant/language/beside-requests/smallTalk';
import { beginsWithCommand } from '@/assistant/language/commandWords';
import { isNonTransferAssistantCommand } from '@/assistant/language/draftInterruption';
import { anywhere } from '@/assistant/language/phrases';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { invoiceCreate } from '@/assistant/money/invoice/invoiceCreate';
import { readInvoiceDraft } from '@/assistant/money/invoice/invoiceDraft';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { afterNo } from '@/assistant/reading/yes-no/replyWords';
import { isWork, openDrafts } from '@/assistant/turn/draftSlots';
import type { EndedDraft, Turn } from '@/assistant/turn/turn';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { normalizeInvoiceNumberKey } from '@/records/invoices/numbers/invoiceNumberMatch';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';

const NEXT = anywhere('endelea, next, ijayo');
const MOST_WORDS = 5;

/** "Safari za wiki ijayo ziko wapi?" is for somebody else. */
export function asksForNext(words: string): boolean {
  return NEXT.test(words) && words.split(/\s+/).length <= MOST_WORDS && !hasQuestionWord(words);
}

/** "Hapana, rudisha mstari 1" takes back what was said last, and ends no work: what follows the no counts. */
export function withoutHalfNo(turn: Turn, isOwn: (turn: Turn) => boolean): Turn {
  const words = afterNo(turn.words);
  const rest = { ...turn, words, text: afterNo(turn.text) || words };
  return words && readAnswer(words) === null && isOwn(rest) ? rest : turn;
}

const WE_PAID = new RegExp(
  wrapped`
    \b(?:ni|tu)(?:me|li)(?:toa|lip(?:a|ia)|tuma|nunua|hamisha|chukua|(?:m|wa)(?:pa|lipa|tumia))\b|
    \b(?:i|we)(?:'ve| have| just)* (?:paid|took|gave|withdrew|bought|sent)\b
  `,
  'i',
);

const TAKES_MONEY = /\b(?:toa|ondoa|chukua|withdraw|take)\b.*\b(?:petty|float|cash|operations|collections)\b/i;

/** "Nimetoa elfu 30 petty cash kwa usafi", "toa 45,000 petty cash": what we spend is no word about what a customer owes or has paid. */
export function tellsOwnPayment(words: string): boolean {
  const isOrder = TAKES_MONEY.test(words) && invoiceNumbersIn(words).length === 0;
  return (isOrder || WE_PAID.test(words)) && readNamedAmounts(words).length > 0;
}

/** Is the text for somebody else than the list of invoices that lies open: a draft before it, or another request? */
export function isForOthers(turn: Turn): boolean {
  const { words, text, session } = turn;
  const hasDraftBefore = session.pendingAction !== null || openDrafts(session).some((slot) => !isWork(slot));
  return (
    hasDraftBefore ||
    invoiceCreate.starts(turn) ||
    tellsOwnPayment(words) ||
    beginsWithCommand(words) ||
    hasQuestionWord(words) ||
    isNonTransferAssistantCommand(text) ||
    isAssistantChitchat(words)
  );
}

/** The number on the list for which an invoice was created just now. */
export function createdNumber({ slot, draft, outcome }: EndedDraft, numbers: readonly string[]): string | undefined {
  if (slot !== 'invoiceCreateDraft' || outcome === 'cancelled' || !isJsonRecord(draft)) return undefined;
  const { invoiceNumber, invoiceNumberOriginal } = readInvoiceDraft(draft);
  const created = [invoiceNumber, invoiceNumberOriginal].map(normalizeInvoiceNumberKey).filter(Boolean);
  return numbers.find((number) => created.includes(normalizeInvoiceNumberKey(number)));
}

/** The place in a list of missing numbers, after one of them has left it. */
export function placeWithout(place: number, missing: readonly string[], gone: string): number {
  const at = missing.indexOf(gone);
  return at >= 0 && at < place ? place - 1 : place;
}
