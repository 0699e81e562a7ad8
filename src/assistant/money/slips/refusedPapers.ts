import { hasQuestionWord } from '../../language/questionTests';
import { isAnythingOpen } from '../../turn/draftSlots';
import { type AssistantTurnResult, createTurn, type Turn } from '../../turn/turn';
import { paragraphs } from '../talk/moneyTexts';
import { papersHeldIn, withPapersHeld } from './heldPapers';
import { tellNoPayments } from './noPayment';

export const NOTHING_BOOKED = 'Sijarekodi kitu.';

const ASKS = /\?\s*$/;

/**
 * "So did it go in?", "ok, let the boss approve it first", right below papers that prove no payment: they are told again.
 * Null where nothing of the kind was the last answer.
 */
export function tellRefusedAgain({ words, session, options }: Turn): AssistantTurnResult | null {
  const held = papersHeldIn(session);
  if (!held || session.heldPapers?.since || isAnythingOpen(session)) return null;
  const { items, said = '' } = held;
  const { message, suggestions, payments } = tellNoPayments(items, createTurn(said, session, options));
  if (payments.length > 0) return null;
  const isAsked = ASKS.test(words) || hasQuestionWord(words);
  return {
    message: isAsked ? paragraphs(message, NOTHING_BOOKED) : paragraphs(`Sawa. ${NOTHING_BOOKED}`, message),
    session: withPapersHeld(session, items, said),
    suggestions,
  };
}
