import { hasQuestionWord } from '@/assistant/language/questionTests';
import { answerFramed, type MoneyStage } from '@/assistant/money/orders/framedOrders';
import { hasMoney } from '@/assistant/money/orders/orderTests';
import { readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { besideDrafts, hasClosableDraft } from '@/assistant/turn/draftSlots';
import type { Turn } from '@/assistant/turn/turn';

const FIRST = /^\W*(?:(?:kwanza|kidogo|first|a (?:bit|minute|moment))\W+)*/i;

/** "Subiri kwanza. Zuberi anachukua 500,000 petty cash Dar": whoever lets a draft wait for a whole order of its own, and which. */
export async function orderWantedFirst(turn: Turn, stages: readonly MoneyStage[]): Promise<string | null> {
  const { says, rest } = readOpening(turn.words);
  const order = rest.replace(FIRST, '');
  if (says !== 'wait' || !hasClosableDraft(turn.session) || !hasMoney(order) || hasQuestionWord(order)) return null;
  const alone = { ...turn, words: order, text: order, message: {}, session: besideDrafts(turn.session).session };
  return (await answerFramed(alone, stages, { isWhole: true })) ? order : null;
}
