import { costKindIn } from '@/records/expenses/costKind';

import { hasQuestionWord } from '../../language/questionTests';
import { namesStandingCost } from '../../reading/standingCosts';
import { namePlacesIn } from '../../reading/wordAccount';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import { bookedElsewhere, costsTruck, leadElsewhere } from '../bookedElsewhere';
import { type PartyNames, partyNames } from '../knownNames';
import { movesOrPays } from '../orderTests';
import type { SlipBatchItem } from './slipBatch';

/** "Mafuta 938", "posho ya Frank 810 DVD" */
const NAMES_TRUCK = /(?<![\d,.])\d{3}(?![\d,.])/;

/** "Mafuta ya 938" says what a paper was for, and orders nothing. */
export function namesTruckCost(words: string): boolean {
  const isOfTruck = NAMES_TRUCK.test(words) || costsTruck(words, []);
  return isOfTruck && isCostOnly(words);
}

/** "Gharama ya lori", "trip expenses" */
const COST_OF_TRUCK =
  /\b(?:gharama|matumizi|expenses?|costs?) (?:ya|za|of|for) (?:the )?(?:lori|gari|malori|magari|safari|trip|truck)\b|\b(?:truck|trip|route) (?:expenses?|costs?)\b/i;

/** "Hatujalipa bado" orders no payment. */
const NOT_PAID = /\bha\w*ja\w*lip\w*/gi;

function isCostOnly(words: string): boolean {
  const isCost = costKindIn(words) !== null || COST_OF_TRUCK.test(words);
  return isCost && !hasQuestionWord(words) && !movesOrPays(words.replace(NOT_PAID, ' '));
}

/** "Malipo ya ile order SO-0122" */
export async function tellOrder(turn: Turn): Promise<AssistantTurnResult | null> {
  const elsewhere = bookedElsewhere(turn.words, await partyNames(turn));
  return elsewhere === 'order-payments' ? leadElsewhere(elsewhere, turn) : null;
}

const NOBODY: ReadonlySet<string> = new Set();

/** Other money, and that of customers: "Cheque ya Pwani Clearing" pays for no border. */
const NO_COST =
  /\b(?:top-? ?up|salio|balance|float|withdraw\w*|transfer|monthly|kila mwezi|invoices?|ankara|che(?:que|ck|ki)|hundi|(?:wa)?teja|customers?|wame\w+)\b/i;

/** "Parking ya 103 DQC imelipwa petty cash", "fundi amebadilisha hose, weka kwenye gari": what a receipt was for. */
export function isTruckCost(said: string, { account = NOBODY, supplier = NOBODY }: Partial<PartyNames> = {}): boolean {
  // "Imelipwa fuel float" and "iringa garage" name somebody, and no cost.
  const names = [...namePlacesIn(said, account), ...namePlacesIn(said, supplier)];
  const words = names
    .filter(({ from, to }) => /\s/.test(said.slice(from, to)))
    .reduce((rest, { from, to }) => rest.slice(0, from) + ' '.repeat(to - from) + rest.slice(to), said);
  const isCost =
    costKindIn(words) !== null && !hasQuestionWord(words) && !NO_COST.test(words) && !namesStandingCost(words);
  return isCost && (costsTruck(words, []) || NAMES_TRUCK.test(words) || !movesOrPays(words));
}

/**
 * "Mafuta ya 938" says what a slip was for, and costs of trucks have a module of their own. Null for any other text. The
 * truck may stand on the slip, or in what was `said` beside it.
 */
export function tellTruckCost(slips: readonly SlipBatchItem[], turn: Turn, said = ''): AssistantTurnResult | null {
  const { words } = turn;
  const isKnown = slips.some(({ hints }) => hints.truckPlate) || NAMES_TRUCK.test(said);
  const isOfTruck = isKnown && isCostOnly(words);
  if (!isOfTruck && !namesTruckCost(words)) return null;
  const elsewhere = leadElsewhere('expenses', turn);
  return { ...elsewhere, message: `${elsewhere.message} Gharama za kila mwezi ninaweza: gusa "Monthly expense".` };
}
