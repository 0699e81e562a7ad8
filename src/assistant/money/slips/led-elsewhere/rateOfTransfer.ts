import { hasQuestionWord } from '@/assistant/language/questionTests';
import { tellNoPayments } from '@/assistant/money/slips/on-papers/noPayment';
import { rateOfChange } from '@/assistant/money/slips/said-beside/rateOfSlips';
import type { SlipBatchDraft, SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import { paragraphs } from '@/assistant/money/talk/moneyTexts';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { formatMoneyWithCents } from '@/core/money/moneyText';

/** "Kwa TZS 2,600 kwa dola, USD 5,000 ni TZS 13,000,000", where the words beside dollars say at how much they were changed */
export function changedAt(items: readonly SlipBatchItem[], words: string): string {
  const { amount = 0 } = items[0]?.hints ?? {};
  const rate = hasQuestionWord(words) ? undefined : rateOfChange(items, words);
  if (!rate) return '';
  const sums = [formatMoneyWithCents(amount, 'USD'), formatMoneyWithCents(Math.round(amount * rate), 'TZS')];
  return `Kwa ${formatMoneyWithCents(rate, 'TZS')} kwa dola, ${sums.join(' ni ')}.`;
}

/**
 * "Rate ni 2,580", below dollars that were changed between the company's own accounts: the transfer has a module of its own, and
 * its user hears what came in, to write it down there.
 */
export function tellChangedAt({ items }: SlipBatchDraft, turn: Turn): AssistantTurnResult | null {
  const isBetweenOwn = items.every(({ from, into }) => from && into);
  const changed = isBetweenOwn ? changedAt(items, turn.words) : '';
  if (!changed) return null;
  const { message, suggestions } = tellNoPayments(items, turn);
  return { message: paragraphs(message, changed), suggestions, session: turn.session };
}
