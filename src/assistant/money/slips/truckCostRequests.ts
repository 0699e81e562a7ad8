import { readCostKind } from '@/records/expenses/costKind';

import { isQuestionMessage } from '../../language/questionChecks';
import { findNameRanges } from '../../reading/findUnexplainedWords';
import { mentionsFixedCost } from '../../reading/fixedCosts';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import { isPaymentCommand } from '../commandChecks';
import { loadPartyNames, type PartyNames } from '../knownNames';
import { findUnsupportedPaymentModule, isAboutTruck, referToModule } from '../unsupportedPayments';
import type { SlipBatchItem } from './slipBatch';

/** Three digits of a plate, as in "mafuta 938" (fuel 938). */
const NAMES_TRUCK = /(?<![\d,.])\d{3}(?![\d,.])/;

/**
 * Whether a text only tells which truck cost was paid, as in "mafuta ya 938" (fuel for truck 938), and orders nothing.
 */
export function mentionsOnlyTruckCost(words: string): boolean {
  const isOfTruck = NAMES_TRUCK.test(words) || isAboutTruck(words, []);
  return isOfTruck && isCostOnly(words);
}

const COST_OF_TRUCK =
  /\b(?:gharama|matumizi|expenses?|costs?) (?:ya|za|of|for) (?:the )?(?:lori|gari|malori|magari|safari|trip|truck)\b|\b(?:truck|trip|route) (?:expenses?|costs?)\b/i;

/** "Hatujalipa bado" (we haven't paid yet) orders no payment. */
const NOT_PAID = /\bha\w*ja\w*lip\w*/gi;

function isCostOnly(words: string): boolean {
  const isCost = readCostKind(words) !== null || COST_OF_TRUCK.test(words);
  return isCost && !isQuestionMessage(words) && !isPaymentCommand(words.replace(NOT_PAID, ' '));
}

/** Leads to order payments if the text is about one: "malipo ya ile order SO-0122" (the payment of order SO-0122). */
export async function referToOrderPayments(turn: Turn): Promise<AssistantTurnResult | null> {
  const elsewhere = findUnsupportedPaymentModule(turn.typedText, await loadPartyNames(turn));
  return elsewhere === 'order-payments' ? referToModule(elsewhere, turn) : null;
}

const NOBODY: ReadonlySet<string> = new Set();

/** Other kinds of money, and customers' payments, aren't truck costs. */
const NO_COST =
  /\b(?:top-? ?up|salio|balance|float|withdraw\w*|transfer|monthly|kila mwezi|invoices?|ankara|che(?:que|ck|ki)|hundi|(?:wa)?teja|customers?|wame\w+)\b/i;

/** Whether a text tells which truck cost a receipt is for, as in "parking ya 103 DQC" (parking of truck 103 DQC). */
export function isTruckCost(said: string, { account = NOBODY, supplier = NOBODY }: Partial<PartyNames> = {}): boolean {
  // Names such as "fuel float" and "Iringa garage" aren't costs.
  const names = [...findNameRanges(said, account), ...findNameRanges(said, supplier)];
  const words = names
    .filter(({ from, to }) => /\s/.test(said.slice(from, to)))
    .reduce((rest, { from, to }) => rest.slice(0, from) + ' '.repeat(to - from) + rest.slice(to), said);
  const isCost =
    readCostKind(words) !== null && !isQuestionMessage(words) && !NO_COST.test(words) && !mentionsFixedCost(words);
  return isCost && (isAboutTruck(words, []) || NAMES_TRUCK.test(words) || !isPaymentCommand(words));
}

/**
 * Leads to the module for truck costs if the text only says which cost the slips are for. The truck may be on a slip or
 * in `said`, which the user wrote with the slips.
 */
export function referToTruckCosts(slips: readonly SlipBatchItem[], turn: Turn, said = ''): AssistantTurnResult | null {
  const { typedText } = turn;
  const isKnown = slips.some(({ hints }) => hints.truckPlate) || NAMES_TRUCK.test(said);
  const isOfTruck = isKnown && isCostOnly(typedText);
  if (!isOfTruck && !mentionsOnlyTruckCost(typedText)) return null;
  const elsewhere = referToModule('expenses', turn);
  return {
    ...elsewhere,
    message: `${elsewhere.message} Gharama za kila mwezi naweza kuzirekodi: bonyeza "Monthly expense".`,
  };
}
