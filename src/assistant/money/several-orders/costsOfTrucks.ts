/*
 * Splits one message about road costs into orders that can each be read alone. Plates and the
 * account are cut out of the words first, and what remains is either one cost for several trucks
 * or several costs for one truck. The plate and the payer are then put back behind each order, so
 * none depends on its neighbours.
 */
import { tidy } from '@/assistant/language/phrases';
import type { PartyNames } from '@/assistant/money/names/knownNames';
import { piecesIn } from '@/assistant/money/names/namedParties';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { namesStandingCost } from '@/assistant/reading/costs/standingCosts';
import { platePlacesIn } from '@/assistant/reading/names/readReplyPlate';
import { costKindIn } from '@/records/expenses/costKind';

/**
 * A comma before three digits belongs to an amount: "40,000" stays whole, while "40,000, escort
 * 150,000" is split.
 */
const JOINT = /\s*(?:,(?!\d{3})|[;+&\n])\s*(?:(?:na|and)\s+)?|\s+(?:na|and)\s+/i;
const JOINS =
  /(?:(?<=\s|^)(?:[yzlwk]a|na|and|kwa|kwenye|kutoka|toka|from|of|for|gari|magari|lori|truck|trucks)[\s,]+)+$/i;
const EACH = /[\s,]*(?<!\p{L})(?:kwa\s+)?(?:kila\s+(?:mmoja|moja|gari|lori)|each|apiece|per truck)(?!\p{L})/iu;

const LONE_COMMA = /\s*,(?=\s|$)/g;

const amountsIn = (words: string) => readNamedAmounts(words).filter(({ isDoubtful }) => !isDoubtful);

/** What an account has paid on the road, each cost of each truck as if it were ordered alone; null where it is only one. */
export function costsOfTrucks(words: string, names: PartyNames): readonly string[] | null {
  const trucks = platePlacesIn(words);
  const [account, another] = piecesIn(words, names).filter(({ party }) => party?.sorts.includes('account'));
  if (trucks.length === 0 || !account || another || namesStandingCost(words)) return null;
  let rest = words;
  // Cut from the back to the front, since each cut changes the length and would shift the
  // positions of what stands behind it.
  for (const { from, to } of [...trucks, account].toSorted((a, b) => b.from - a.from)) {
    rest = `${rest.slice(0, from).replace(JOINS, '')} ${rest.slice(to)}`;
  }
  const payer = `kutoka ${words.slice(account.from, account.to)}`;
  const plates = trucks.map(({ from, to }) => words.slice(from, to));
  // "Posho T 810 DVD na T 816 DQV 100,000 kila mmoja"
  if (plates.length > 1) {
    const isEach = EACH.test(rest) && amountsIn(rest).length === 1 && costKindIn(rest) !== null;
    return isEach
      ? plates.map((plate) => tidy(`${rest.replace(EACH, '').replace(LONE_COMMA, ' ')} ${plate} ${payer}`))
      : null;
  }
  // "Parking T 879 DTL 40,000 na escort 150,000"
  const costs = rest
    .split(JOINT)
    .map((cost) => tidy(cost.replace(/^\s*[:–-]/, '')))
    .filter(Boolean);
  const isCost = (cost: string) => costKindIn(cost) !== null && amountsIn(cost).length === 1;
  // All or nothing: a part without a cost kind, or without exactly one clear amount, gives null
  // for the whole message instead of dropping that part.
  return costs.length > 1 && costs.every(isCost) ? costs.map((cost) => `${cost} ${plates[0]} ${payer}`) : null;
}
