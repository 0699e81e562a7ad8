import { hasQuestionWord } from '@/assistant/language/questionTests';
import { partyNames } from '@/assistant/money/names/knownNames';
import { amountsOf } from '@/assistant/money/slips/on-papers/slipTwins';
import {
  readSlipBatch,
  type SlipBatchDraft,
  type SlipBatchItem,
  startSlipBatchDraft,
} from '@/assistant/money/slips/slipBatch';
import { chosenAnew, type SlipBatchAction } from '@/assistant/money/slips/slipFlows';
import { hasFacts } from '@/assistant/money/talk/clauses/clauseFacts';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { type NamedAmount, readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { namePlacesIn } from '@/assistant/reading/words-left/wordAccount';
import type { AssistantSession } from '@/assistant/turn/session';
import type { Turn } from '@/assistant/turn/turn';

/**
 * The session with the papers that were handed over last, where nothing of them waits for an answer: they were refused, or
 * taken for something else. Whoever then says what they are needn't hand them over again.
 */
export function withPapersHeld(
  session: AssistantSession,
  items: readonly SlipBatchItem[],
  said: string,
  which?: SlipBatchDraft['which'],
): AssistantSession {
  return { ...session, heldPapers: items.length > 0 ? { ...startSlipBatchDraft(items), said, which } : null };
}

export function papersHeldIn({ heldPapers }: AssistantSession): SlipBatchDraft | null {
  return heldPapers && readSlipBatch(heldPapers);
}

/** "Na ile 45,000 ya chai": money that stands on none of the papers. Where nobody could read theirs, it may be what they say. */
export function sumsOfOthers({ items }: SlipBatchDraft, words: string): readonly NamedAmount[] {
  const paid = items.flatMap(({ hints }) => amountsOf(hints));
  const isOther = ({ value, isDoubtful }: NamedAmount) => !isDoubtful && !paid.includes(value ?? 0);
  return paid.length > 0 ? readNamedAmounts(words).filter(isOther) : [];
}

const THOUSANDS = 1000;

interface SaidOfPapers {
  /** Without what only led to it, such as "nimebonyeza kimakosa" and "sijui kama unaona" */
  readonly said: string;
  /** What they are, where a clause says so. */
  readonly action?: SlipBatchAction;
}

export async function saidOfPapers({ items }: SlipBatchDraft, turn: Turn): Promise<SaidOfPapers> {
  const { supplier } = await partyNames(turn);
  const clauses = clausesOf(turn.words).filter((clause) => !hasQuestionWord(clause));
  const choice = clauses.findIndex((clause) => chosenAnew(clause) !== null);
  const action = chosenAnew(clauses[choice] ?? '')?.action;
  const facts = await Promise.all(clauses.map((clause) => hasFacts(clause, {}, turn)));
  const paid = items.flatMap(({ hints }) => amountsOf(hints)).flatMap((amount) => [amount, amount / THOUSANDS]);
  /** "Weka 420 bila ada ya kutuma" */
  const isTheirs = (clause: string) => {
    const sums = readNamedAmounts(clause).flatMap(({ value }) => value ?? []);
    return sums.length > 0 && sums.every((sum) => paid.includes(sum));
  };
  const said = clauses.filter((clause, at) => at === choice || (!isTheirs(clause) && (at > choice || facts[at])));
  const isSupplier = (clause: string) =>
    namePlacesIn(clause, supplier).some(({ from, to }) => from === 0 && to === clause.length);
  // Alone between commas, it is who was paid.
  const labelled = said.map((clause) =>
    action === 'monthly_expense' && isSupplier(clause) ? `supplier ${clause}` : clause,
  );
  return { said: labelled.join(', '), action };
}
