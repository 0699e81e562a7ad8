import { businessDay } from '@/core/time/businessTime';
import type { Turn } from '../../turn/turn';
import { readMessage, readPart } from '../readMessage';
import type { ReadRequest } from '../readRequest';
import { asksTwice } from './asksTwice';

/** "Imetumikaje?", "nionyeshe ilivyotumika", "imetumika kwenye nini?" */
const HOW_USED =
  /\b(?:i|zi)(?:li|me)(?:vyo)?tumika(?:je|aje)?\b|\bhow (?:was|were|has|have) (?:it|they|that|the money)(?: been)? (?:used|spent)\b/i;
/** "Tuliiongezea 5m tarehe 23" */
const FILLED =
  /\btu(?:li|me)(?:sha)?(?:i|zi|ya)?(?:ongez|wek|jaz|ingiz|tumi)\p{L}*|\bwe (?:topped (?:it )?up|added|put|filled)\b/iu;

/** How an account was used, what went out of it tells: after it was filled, all that went out since. */
export async function spentFromAccount(turn: Turn): Promise<ReadRequest | null> {
  if (!HOW_USED.test(turn.words) || asksTwice(turn.words)) return null;
  const { names, periods, plates, numbers } = await readMessage(turn);
  const [account, another] = names;
  if (!account?.meant.every(({ kind }) => kind === 'bank') || another || plates.length + numbers.length > 0)
    return null;
  const [day] = periods;
  const since = day && { from: day.from, to: businessDay(), name: `tangu ${day.from}` };
  const moves = await readPart(turn, 'miamala iliyotoka');
  return { ...moves, names: [account], periods: since && FILLED.test(turn.words) ? [since] : periods };
}
