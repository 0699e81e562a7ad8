import type { JsonRecord } from '@/core/json/jsonRecord';

import { booksSame } from '../moneyReadings';
import type { Open } from './heldDrafts';

const wordsOf = (text: string): readonly string[] => text.toLowerCase().match(/[\p{L}\d]{3,}/gu) ?? [];
const hasFigures = (word: string) => /\d/.test(word);

/**
 * Does a reply that has changed the draft take up what was said before? "790 iache" waits until 790 is spoken of again,
 * "ile nyingine" is any other.
 */
function isTakenUp(text: string, reply: string, draft: JsonRecord): boolean {
  const said = wordsOf(text);
  const values = wordsOf(JSON.stringify(draft).replace(/"\w+":/g, ' '));
  const figures = said.filter(hasFigures);
  const names = figures.length > 0 ? figures : said.filter((word) => values.includes(word));
  return names.length === 0 || wordsOf(reply).some((word) => names.includes(word));
}

/** What changed nothing before, and isn't in the draft that a reply leaves either. */
export function stillUnheard<Draft extends JsonRecord>(before: Open<Draft>, now: Draft, reply: string) {
  const isSame = booksSame(before.draft, now);
  return (before.unheard ?? []).filter((text) => isSame || !isTakenUp(text, reply, before.draft));
}

/** What has changed nothing so far, once another reply was answered. */
export function unheardAfter<Draft extends JsonRecord>(
  before: Open<Draft>,
  next: Open<Draft>,
  reply: string,
): readonly string[] {
  const isAsked = [next.ways, next.namesakes].some((offered = []) => offered.length > 0) || Boolean(next.unplaced);
  const isLost = before.isWaiting && !next.isWaiting && !isAsked && booksSame(before.draft, next.draft);
  const still = stillUnheard(before, next.draft, reply);
  return isLost ? [...still, reply] : still;
}
