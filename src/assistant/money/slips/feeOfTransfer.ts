/*
 * Turns a reply about the bank's charge on a single transfer slip into a typed order, which the
 * shared order flow then drafts. Any condition that fails gives null before an order is made. The
 * answer joins the text on the transfer itself with the fee's draft.
 */
import { hasQuestionWord } from '../../language/questionTests';
import { readNamedAmounts } from '../../reading/namedAmounts';
import { withoutDenied } from '../../reading/withoutDenied';
import { onlyOpenWork } from '../../turn/draftSlots';
import { type AssistantTurnResult, createTurn, type Turn } from '../../turn/turn';
import { paragraphs } from '../talk/moneyTexts';
import { withPapersHeld } from './heldPapers';
import { tellNoPayments } from './noPayment';
import type { SlipBatchDraft } from './slipBatch';
import type { SlipDrafts } from './slipDrafts';
import { factsToOrder } from './slipPurpose';

/**
 * The letter guards keep "ada" from matching inside "baada".
 */
const FEE = /(?<!\p{L})(?:makato|tozo|ada|gharama za benki|fees?|charges?|commission|kamisheni)(?!\p{L})/iu;
const LEAVES_OUT = /(?<!\p{L})(?:bila|without|usi(?:wek|andik|ongez)\p{L}+|don['’]?t|acha|leave out|ignore)(?!\p{L})/iu;

/**
 * "Weka na makato", below a transfer between the company's own accounts: that has a module of its own, but what the bank took for
 * it is money that has left one of them, and can be booked here.
 */
export async function bookFeeOfTransfer(
  drafts: SlipDrafts,
  { items }: SlipBatchDraft,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const [slip, another] = items;
  const { charges = 0, amount = 0 } = slip?.hints ?? {};
  const said = withoutDenied(words);
  const sums = readNamedAmounts(said).flatMap(({ value, isDoubtful }) => (isDoubtful ? [] : (value ?? 0)));
  // With a charge of 500 on 10000, the reply may name 500, 10000 or 10500; 700 stops the order. No
  // sums at all also pass, so isFee must then come from a word.
  const isTheirs = sums.every((sum) => [charges, amount, amount + charges].includes(sum));
  const isFee = FEE.test(said) || sums.includes(charges);
  const isOrdered = isFee && isTheirs && !LEAVES_OUT.test(words) && !hasQuestionWord(words);
  if (!slip?.from || !slip.into || another || !charges || !isOrdered) return null;
  // Without `into`, the order gets only the side that paid, as the fee never reached the other
  // account.
  const order = `toa ${charges}${factsToOrder({ ...slip, into: undefined })}, bank charges`;
  const fee = await drafts.order(createTurn(order, onlyOpenWork(session), options));
  if (!fee) return null;
  const { message } = tellNoPayments(items, turn);
  return { ...fee, session: withPapersHeld(fee.session, items, words), message: paragraphs(message, fee.message) };
}
