import { isJsonRecord } from '@/core/json/jsonRecord';
import { normalizeInvoiceNumberKey } from '@/records/invoices/numbers/invoiceNumberMatch';

import { beginsWithCommand } from '../language/commandWords';
import { isNonTransferAssistantCommand } from '../language/draftInterruption';
import { anywhere } from '../language/phrases';
import { hasQuestionWord } from '../language/questionTests';
import { isAssistantChitchat } from '../language/smallTalk';
import { invoiceCreate } from '../money/invoice/invoiceCreate';
import { readInvoiceDraft } from '../money/invoice/invoiceDraft';
import { readAnswer } from '../reading/readAnswer';
import { afterNo } from '../reading/replyWords';
import { isWork, openDrafts } from '../turn/draftSlots';
import type { EndedDraft, Turn } from '../turn/turn';

const NEXT = anywhere('endelea, next, ijayo');
const MOST_WORDS = 5;

/** "Safari za wiki ijayo ziko wapi?" (where are next week's trips?) doesn't ask for the next invoice. */
export function asksForNext(words: string): boolean {
  return NEXT.test(words) && words.split(/\s+/).length <= MOST_WORDS && !hasQuestionWord(words);
}

/** "Hapana, rudisha mstari 1" (no, bring back line 1) doesn't end the work: only the words after the "no" count. */
export function withoutHalfNo(turn: Turn, isOwn: (turn: Turn) => boolean): Turn {
  const words = afterNo(turn.words);
  const rest = { ...turn, words, text: afterNo(turn.text) || words };
  return words && readAnswer(words) === null && isOwn(rest) ? rest : turn;
}

/** True if the text is about an earlier draft or another request, not about the open list of invoices. */
export function speaksOfOtherWork(turn: Turn): boolean {
  const { words, text, session } = turn;
  const hasDraftBefore = session.pendingAction !== null || openDrafts(session).some((slot) => !isWork(slot));
  return (
    hasDraftBefore ||
    invoiceCreate.starts(turn) ||
    beginsWithCommand(words) ||
    hasQuestionWord(words) ||
    isNonTransferAssistantCommand(text) ||
    isAssistantChitchat(words)
  );
}

/** The number on the list whose invoice was just created. */
export function createdNumber({ slot, draft, outcome }: EndedDraft, numbers: readonly string[]): string | undefined {
  if (slot !== 'invoiceCreateDraft' || outcome === 'cancelled' || !isJsonRecord(draft)) return undefined;
  const { invoiceNumber, invoiceNumberOriginal } = readInvoiceDraft(draft);
  const created = [invoiceNumber, invoiceNumberOriginal].map(normalizeInvoiceNumberKey).filter(Boolean);
  return numbers.find((number) => created.includes(normalizeInvoiceNumberKey(number)));
}

/** The position in a list of missing numbers, after one was removed. */
export function placeWithout(place: number, missing: readonly string[], gone: string): number {
  const at = missing.indexOf(gone);
  return at >= 0 && at < place ? place - 1 : place;
}
