import {
  changesAmount,
  withoutApproval,
  withoutChangeWord,
  withoutNoBeforeNot,
  withoutReport,
} from '@/assistant/money/draft-changes/corrections';
import { withShareAsAmount } from '@/assistant/money/draft-changes/shareOfAmount';
import { knownNames } from '@/assistant/money/names/knownNames';
import { namePlacesIn } from '@/assistant/reading/words-left/wordAccount';
import { readAnswer, readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { afterNo } from '@/assistant/reading/yes-no/replyWords';
import type { JsonRecord } from '@/core/json/jsonRecord';
import type { Turn } from '../../turn/turn';

/** "Cancel that and do 350,000 instead" */
const CANCELS_FIRST =
  /^\s*(?:futa|ghairi|acha|cancel|forget|scratch)\s+(?:(?:hiyo|hii|hilo|that|it|this)\s*)?(?:[,.;–—-]\s*|(?:and|na|badala yake)\s+)+(?=\D{0,20}\d)/iu;

/** "It isn't for tyres, …" */
const IT_IS_NOT =
  /(?<!\p{L})(?:it|this|that)(?:\s+(?:is|was)\s+not|\s+(?:is|was)n['’]?t|['’]s\s+not)(?:\s+for)?(?=\s+\p{L})/iu;

/** What a reply says to the open draft, without the yes or no before it. */
export function restOf(turn: Turn): string {
  const words = withoutNoBeforeNot(turn.words.replace(IT_IS_NOT, 'not'));
  const anew = words.replace(CANCELS_FIRST, '').replace(/\s+(?:instead|badala yake)\W*$/i, '');
  if (CANCELS_FIRST.test(words) && changesAmount(anew)) return withoutChangeWord(anew);
  return withoutApproval(withoutReport((readAnswer(words) === 'no' ? afterNo(words) : readOpening(words).rest).trim()));
}

/** "Nusu nmb": somebody, or an account, stands beside the share. */
export async function shareBeside(reply: string, draft: JsonRecord, turn: Turn): Promise<readonly string[]> {
  const meant = withShareAsAmount(draft, reply);
  return meant !== null && namePlacesIn(reply, await knownNames(turn)).length > 0 ? [meant] : [];
}
