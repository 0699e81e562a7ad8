import { isJsonRecord } from '@/core/json/jsonRecord';
import { normalizeInvoiceNumberKey } from '@/records/invoices/numbers/invoiceNumberMatch';

import { beginsWithCommand } from '../language/commandWords';
import { isNonTransferAssistantCommand } from '../language/draftInterruption';
import { createPhraseRegex } from '../language/phrases';
import { isQuestionMessage } from '../language/questionChecks';
import { isAssistantChitchat } from '../language/smallTalk';
import { invoiceCreateConversation } from '../money/invoice/invoiceCreateConversation';
import { readInvoiceDraft } from '../money/invoice/invoiceDraft';
import { readYesOrNo } from '../reading/readYesOrNo';
import { readTextAfterNo } from '../reading/replyWords';
import { findOpenDraftSlots, isParentDraftSlot } from '../turn/draftSlots';
import type { EndedDraft, Turn } from '../turn/turn';

const NEXT = createPhraseRegex('endelea, next, ijayo');
const MOST_WORDS = 5;

/** "Safari za wiki ijayo ziko wapi?" (where are next week's trips?) doesn't ask for the next invoice. */
export function isNextInvoiceRequest(words: string): boolean {
  return NEXT.test(words) && words.split(/\s+/).length <= MOST_WORDS && !isQuestionMessage(words);
}

/** "Hapana, rudisha mstari 1" (no, bring back line 1) doesn't end the work: only the words after the "no" count. */
export function removeNoBeforeCommand(turn: Turn, isOwn: (turn: Turn) => boolean): Turn {
  const words = readTextAfterNo(turn.typedText);
  const rest = { ...turn, typedText: words, normalizedText: readTextAfterNo(turn.normalizedText) || words };
  return words && readYesOrNo(words) === null && isOwn(rest) ? rest : turn;
}

/** True if the text is about an earlier draft or another request, not about the open list of invoices. */
export function isUnrelatedRequest(turn: Turn): boolean {
  const { typedText, normalizedText, session } = turn;
  const hasDraftBefore =
    session.pendingAction !== null || findOpenDraftSlots(session).some((slot) => !isParentDraftSlot(slot));
  return (
    hasDraftBefore ||
    invoiceCreateConversation.isStart(turn) ||
    beginsWithCommand(typedText) ||
    isQuestionMessage(typedText) ||
    isNonTransferAssistantCommand(normalizedText) ||
    isAssistantChitchat(typedText)
  );
}

/** The number on the list whose invoice was just created. */
export function findCreatedInvoiceNumber(
  { slot, draft, outcome }: EndedDraft,
  numbers: readonly string[],
): string | undefined {
  if (slot !== 'invoiceCreateDraft' || outcome === 'cancelled' || !isJsonRecord(draft)) return undefined;
  const { invoiceNumber, invoiceNumberOriginal } = readInvoiceDraft(draft);
  const created = [invoiceNumber, invoiceNumberOriginal].map(normalizeInvoiceNumberKey).filter(Boolean);
  return numbers.find((number) => created.includes(normalizeInvoiceNumberKey(number)));
}

/** The position in a list of missing numbers, after one was removed. */
export function positionAfterRemoval(place: number, missing: readonly string[], gone: string): number {
  const at = missing.indexOf(gone);
  return at >= 0 && at < place ? place - 1 : place;
}
