import { booksSame } from '@/assistant/money/draft-changes/moneyReadings';
import { type Open, WHAT_IS_RIGHT } from '@/assistant/money/talk/heldDrafts';
import type { JsonRecord } from '@/core/json/jsonRecord';

const wordsOf = (text: string): readonly string[] => text.toLowerCase().match(/[\p{L}\d]{3,}/gu) ?? [];
const hasFigures = (word: string) => /\d/.test(word);
const valuesOf = (draft: JsonRecord) => wordsOf(JSON.stringify(draft).replace(/"\w+":/g, ' '));

/**
 * Does a reply that has changed the draft take up what was said before? "790 iache" waits until 790 is spoken of again,
 * or gone, "ile nyingine" is any other. `isAsked` is what the reply was to put right: only what is still there waits on.
 */
function isTakenUp(text: string, reply: string, [before, now]: readonly [JsonRecord, JsonRecord], isAsked: boolean) {
  const said = wordsOf(text);
  const [held, kept] = [valuesOf(before), valuesOf(now)];
  const shown = said.filter((word) => held.includes(word));
  const figures = said.filter(hasFigures);
  const names = figures.length > 0 && !isAsked ? figures : shown;
  return (
    names.length === 0 ||
    shown.some((word) => !kept.includes(word)) ||
    (!isAsked && wordsOf(reply).some((word) => names.includes(word)))
  );
}

/** What changed nothing before, and isn't in the draft that a reply leaves either. */
export function stillUnheard<Draft extends JsonRecord>(before: Open<Draft>, now: Draft, reply: string) {
  const { draft, unheard = [], asked } = before;
  const isSame = booksSame(draft, now);
  const isAsked = (at: number) => asked === WHAT_IS_RIGHT && at === unheard.length - 1;
  return unheard.filter((text, at) => isSame || !isTakenUp(text, reply, [draft, now], isAsked(at)));
}

/** What was called wrong, and is as it was. */
export function stillWrong<Draft extends JsonRecord>(before: Open<Draft>, now: Draft, reply: string): string | null {
  const wrong = before.asked === WHAT_IS_RIGHT ? before.unheard?.at(-1) : undefined;
  return wrong !== undefined && stillUnheard(before, now, reply).includes(wrong) ? wrong : null;
}

/** What has changed nothing so far, once another reply was answered. */
export function unheardAfter<Draft extends JsonRecord>(
  before: Open<Draft>,
  next: Open<Draft>,
  reply: string,
): readonly string[] {
  if (next.asked === WHAT_IS_RIGHT) return next.unheard ?? [];
  const isAsked = [next.ways, next.namesakes].some((offered = []) => offered.length > 0);
  const isLost = before.isWaiting && !next.isWaiting && !isAsked && booksSame(before.draft, next.draft);
  const still = stillUnheard(before, next.draft, reply);
  return isLost ? [...still, reply] : still;
}
