import type { Turn } from '../../turn/turn';
import { readMessage, readPart } from '../readMessage';
import type { ReadRequest } from '../readRequest';

/** "Wameshalipa kila kitu mpaka tarehe 10", "they have paid everything" */
const PAID_ALL =
  /\b(?:w?a(?:me(?:sha)?|li(?:sha)?|sha)(?:tu)?lipa|(?:they|he|she)(?:['’](?:ve|s)| have| has)?(?: already)? paid(?: us)?)\s+(?:kila kitu|(?:(?:invoices?|ankara|madeni)\s+)?(?:zote|yote|vyote)|everything|all (?:of it|their invoices))(?<until>(?:\s+(?:mpaka|hadi|until|up to|till)\s+.*?)?)(?=\s+(?:sasa|na|and|so|hebu|naomba|je|ni|is|maana)\b|[,.;?]|$)/i;
/** "Angalia kama ni kweli" */
const IS_IT_SO =
  /\b(?:kama (?:ni )?kweli|ni kweli|if (?:it|that)(?:['’]s| is) (?:true|so|right)|is (?:it|that) (?:true|so|right))\b/i;

/** Whoever says that he has paid all is right if nothing of his is open: what is open of those days tells it. */
export async function openOfClaim(turn: Turn): Promise<ReadRequest | null> {
  const claim = PAID_ALL.exec(turn.words);
  if (!claim || !IS_IT_SO.test(turn.words.replace(claim[0], ' '))) return null;
  const { names, periods } = await readMessage(turn);
  const [customer, another] = names.filter(({ meant }) => meant.every(({ kind }) => kind === 'customer'));
  const until = periods.filter(({ name }) => name.startsWith('hadi'));
  if (!customer || another || (claim.groups?.until && until.length !== 1)) return null;
  return { ...(await readPart(turn, 'invoice ambazo hazijalipwa')), names: [customer], periods: until };
}
