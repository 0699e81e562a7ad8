/*
 * Turns a message that reports somebody's claim about a truck's papers and asks to check it into a
 * plain request for those papers, or null.
 */
import { PAPER_TYPES } from '@/assistant/answers/records/trucks-trips/papers';
import type { Turn } from '../../turn/turn';
import type { Meaning } from '../meanings';
import { readMessage } from '../readMessage';
import type { ReadRequest } from '../readRequest';

const THEY_SAY = /(?<!\p{L})(?:w?a(?:na|me)sema|(?:they|he|she|police) (?:says?|said|claims?))(?!\p{L})/iu;
const CHECK =
  /(?<!\p{L})(?:(?:hebu\s+)?(?:u|ni)?(?:angali|hakiki|cheki)\p{L}*|(?:ni\s+)?kweli|check|(?:is )?(?:that|it) true)(?!\p{L})/iu;

const isOfPapers = (said: Meaning) => said === 'papers' || PAPER_TYPES.includes(said);

/** "Traffic wamesimamisha gari, wanasema bima imeisha. T 619 DKW, angalia": the paper itself tells whether it is so. */
export async function paperOfClaim(turn: Turn): Promise<ReadRequest | null> {
  if (!THEY_SAY.test(turn.words) || !CHECK.test(turn.words)) return null;
  const read = await readMessage(turn);
  const papers = [...read.says].filter(isOfPapers);
  // With no plate or several, it isn't clear whose paper to check.
  if (read.plates.length !== 1 || papers.length === 0) return null;
  // Who said it and when would only narrow the request, so just the plate and the kinds of paper
  // still count.
  return { ...read, says: new Set(papers), names: [], periods: [], left: [], pointsBack: false };
}
