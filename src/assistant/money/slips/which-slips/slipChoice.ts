import { beginsWithCommand } from '@/assistant/language/commandWords';
import { atStart } from '@/assistant/language/phrases';
import { asksForRecords, hasQuestionWord } from '@/assistant/language/questionTests';
import { movesOrPays } from '@/assistant/money/orders/orderTests';
import { amountsOf, areOthers } from '@/assistant/money/slips/on-papers/slipTwins';
import {
  readSlipBatch,
  type SlipBatchDraft,
  type SlipBatchItem,
  sumSlipBatchAmounts,
} from '@/assistant/money/slips/slipBatch';
import type { SlipDrafts } from '@/assistant/money/slips/slipDrafts';
import {
  namedLoosely,
  parseSlipBatchAction,
  SLIP_ACTIONS,
  type SlipBatchAction,
  slipFlows,
} from '@/assistant/money/slips/slipFlows';
import { type NamedAmount, readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { readReplyAmount } from '@/assistant/reading/amounts-days/readReplyAmount';
import type { AssistantSession } from '@/assistant/turn/session';
import type { Turn } from '@/assistant/turn/turn';
import { meansAll } from './meantSlips';

export const CHANGES = atStart(
  'kiasi, amount, jumla, total, tarehe, date, maelezo, narration, description, note, kumbuka',
);

/** Where a shadow on the photo leaves only a part of whom a slip has paid: "MIZANI", as wallets write names */
const IN_CAPITALS = /\b[A-Z]{4,}\b/g;

export function openBatch({ slipBatchDraft }: AssistantSession): SlipBatchDraft | null {
  const batch = slipBatchDraft && readSlipBatch(slipBatchDraft);
  return batch?.awaitingActionChoice ? batch : null;
}

/** The kind of an order for the money of the slips: "topup Gurudumu kutoka NMB". With other money, for others, it is its own. */
function orderedIn(drafts: SlipDrafts, turn: Turn, slips: readonly SlipBatchItem[]): SlipBatchAction | null {
  const printed = slips.flatMap(({ hints }) => [...amountsOf(hints), hints.charges ?? 0]);
  const theirs = [sumSlipBatchAmounts(slips), ...printed].filter(Boolean);
  const isOther = ({ value, isDoubtful }: NamedAmount) =>
    theirs.length > 0 && !isDoubtful && !theirs.includes(value ?? 0);
  const isForPayee = slips.some(({ hints }) => {
    const payee = hints.beneficiary ?? (hints.amountNeedsReview && hints.rawText?.match(IN_CAPITALS)?.join(' '));
    return payee && !areOthers(payee, turn.words);
  });
  if ((!isForPayee && readNamedAmounts(turn.words).some(isOther)) || asksForRecords(turn)) return null;
  const slot = drafts.takers().find((taker) => taker.starts(turn))?.slot;
  return SLIP_ACTIONS.find((action) => slipFlows[action].slot === slot) ?? namedLoosely(turn.words);
}

/** What a reply chooses; nothing while it asks something. */
export function choiceIn(
  drafts: SlipDrafts,
  turn: Turn,
  slips = openBatch(turn.session)?.items ?? [],
): SlipBatchAction | null {
  return hasQuestionWord(turn.words) ? null : (parseSlipBatchAction(turn.words) ?? orderedIn(drafts, turn, slips));
}

/** Does a reply change the total, the day or the note? A text without such a word may be meant for anybody. */
export function changes({ words }: Turn): boolean {
  return CHANGES.test(words) || (readReplyAmount(words) !== null && !beginsWithCommand(words));
}

/** Which of several payments is meant: a question, or an order of its own, is no answer to that. */
export function answersWhich({ which }: SlipBatchDraft, { words }: Turn): boolean {
  const isOther = hasQuestionWord(words) || beginsWithCommand(words) || movesOrPays(words);
  return which === 'asked' && (meansAll(words) || !isOther);
}
