import { readAwaitingPayment } from '@/assistant/answers/records/costs-invoices/payRequests';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { isInFull, isSamePayee } from '@/assistant/money/slips/on-papers/namesOnSlips';
import { tellNoPayments } from '@/assistant/money/slips/on-papers/noPayment';
import { withPapersHeld } from '@/assistant/money/slips/refused/heldPapers';
import { NOTHING_BOOKED } from '@/assistant/money/slips/refused/refusedPapers';
import type { SlipBatchDraft, SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import { paragraphs } from '@/assistant/money/talk/moneyTexts';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { accountSaidToPay } from './ordersPaid';

/** "Hospital bill PR-0013", as photos show it */
const EACH_NUMBER = /\bPR[- ]?([\dO]{3,})\b/gi;
const numbersIn = (text: string) =>
  [...text.matchAll(EACH_NUMBER)].map(([, digits = '']) => `PR-${digits.toUpperCase().replaceAll('O', '0')}`);

/** "Ile request yake", "ombi la Godfrey" */
const NAMES_REQUEST = /(?<!\p{L})(?:requests?|ma?ombi)(?!\p{L})/iu;
/** As much goes to suppliers for other things, too. */
const OF_SUPPLIERS = /^supplier_/;

/** Somebody got as much as he has asked for. */
function isPaidTo({ payee, category, currency, outstanding_amount }: JsonRecord, slip: SlipBatchItem, words: string) {
  const { beneficiary, amount, rawText = '', currency: paidIn = 'TZS' } = slip.hints;
  const name = fieldText(payee);
  const isTheirs = isInFull(name) && (isSamePayee(name, beneficiary) || isSamePayee(name, rawText));
  const isAsMuch = amountValue(outstanding_amount) === amount && (fieldText(currency) || 'TZS') === paidIn;
  return isTheirs && isAsMuch && (!OF_SUPPLIERS.test(fieldText(category)) || NAMES_REQUEST.test(words));
}

/**
 * An approved request that waits for its payment, where a slip has paid it: by its number, or else by who got how much.
 * Recorded as anything else, it would be paid once more.
 */
export async function withRequestPaid(slip: SlipBatchItem, words: string, token: string): Promise<SlipBatchItem> {
  const { isReceived, isUnpaid, isFailed, isWaiting, beneficiary, rawText = '' } = slip.hints;
  const numbers = [rawText, words].flatMap(numbersIn);
  const isPaidOut = !(isReceived || isUnpaid || isFailed || isWaiting || slip.into || slip.invoices?.length);
  const mayBeAsked = numbers.length > 0 || beneficiary !== undefined || NAMES_REQUEST.test(words);
  if (!isPaidOut || !mayBeAsked) return slip;
  const awaiting = await readAwaitingPayment(token).catch(() => []);
  const named = awaiting.filter(({ display_reference }) => numbers.includes(fieldText(display_reference)));
  const [request, another] = numbers.length > 0 ? named : awaiting.filter((row) => isPaidTo(row, slip, words));
  if (!request || another) return slip;
  const { display_reference, payee, purpose } = request;
  return { ...slip, request: joinFilled([display_reference, payee, purpose].map(fieldText), ' · ') };
}

/** "Harbo operations", below slips that have paid requests: they are told again, with the account. */
export async function tellWhoPaidRequest(
  { items, said = '' }: SlipBatchDraft,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  const isOther = items.length === 0 || !items.every(({ request }) => request) || hasQuestionWord(turn.words);
  const from = isOther ? undefined : await accountSaidToPay(turn);
  if (!from) return null;
  const paid = items.map((slip) => ({ ...slip, from }));
  const { message, suggestions } = tellNoPayments(paid, turn);
  return {
    message: paragraphs(message, NOTHING_BOOKED),
    session: withPapersHeld(turn.session, paid, said),
    suggestions,
  };
}
