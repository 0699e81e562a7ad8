import { refusalFor, tellerFor } from '@/assistant/answers/records/whoMayHear';
import { type Found, findAnswer } from '@/assistant/requests/question-frame/findAnswer';
import { readRequest } from '@/assistant/requests/readRequest';
import { askedAgain, topicOf } from '@/assistant/requests/talkBefore';
import type { Understood } from '@/assistant/requests/understand';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { Turn } from '@/assistant/turn/turn';
import { textWords } from '@/records/matching/mentions';

/** They point at some of what was shown, and say nothing of it: "ipi ya brake", "the one about the rent". */
const POINTS = new Set([
  ...['ipi', 'lipi', 'upi', 'yupi', 'zipi', 'yapi', 'which', 'one', 'ones', 'the', 'what'],
  ...['ile', 'lile', 'ule', 'yule', 'zile', 'yale', 'wale', 'hiyo', 'hilo', 'huyo', 'that', 'those'],
  ...['ya', 'wa', 'za', 'la', 'cha', 'of', 'for', 'about', 'with', 'yenye', 'zenye', 'lenye', 'mwenye', 'kuhusu'],
]);
const JOINS = new Set(['na', 'ni', 'je', 'and', 'is', 'are', 'basi', 'tu', 'only', 'pekee']);

/** Each row tells it. */
const TOLD = new Set([
  ...['saa', 'ngapi', 'lini', 'nani', 'kiasi', 'gani', 'how', 'much', 'when', 'who'],
  ...['gari', 'lori', 'truck', 'dereva', 'driver', 'mteja', 'customer'],
]);

const WAS = /^(?:i|li|zi|ya)likuw?a$/;
const MOST_SOUGHT = 2;
const SHORTEST_SOUGHT = 3;
/** As many as can be seen at once. */
const ON_SCREEN = 10;

async function countRows(found: Found | null, { options }: Turn): Promise<number> {
  if (!found || !('action' in found) || found.action.kind !== 'tell_records' || !options.token) return 0;
  const { about, ...asked } = found.action;
  if (refusalFor(about, options)) return 0;
  const told = await tellerFor(about, options)(options.token, { ...asked, asker: options.userId }).catch(() => null);
  return told?.behind?.rows.length ?? 0;
}

/**
 * "Ipi ya brake?", "ya engine", "brake" below the breakdowns: a word that stands in some of the rows that were shown
 * chooses these, whatever else it may be called by.
 */
export async function pickedByWord(turn: Turn, before: AskedBefore | undefined): Promise<Understood | null> {
  const words = textWords(turn.words).flatMap(({ word }) => (JOINS.has(word) || WAS.test(word) ? [] : word));
  const points = POINTS.has(words[0] ?? '');
  // "Kodi ya yard" says itself what it is about, but "kodi ya nyumba" below somebody's own costs is one of these.
  const isWhole = !points && words.some((word) => POINTS.has(word));
  const isOfSomebody = isWhole && before !== undefined && before.names.length > 0;
  const sought = words.filter((word) => !((points || isOfSomebody) && (POINTS.has(word) || TOLD.has(word))));
  const isPick = (!isWhole || isOfSomebody) && sought.length > 0 && sought.length <= MOST_SOUGHT;
  if (!before?.shown || !isPick || sought.some((word) => word.length < SHORTEST_SOUGHT || /\d/.test(word))) return null;
  const again = askedAgain({ ...readRequest(''), words: turn.words }, before);
  const list = topicOf(again);
  if (!list) return null;
  const picked = { ...again, search: [...(before.search ?? []), ...sought] };
  // "Ya engine ni gari ipi?"
  const { says } = readRequest(words.filter((word) => !sought.includes(word)).join(' '));
  const asking = { ...picked, says: new Set([...again.says, ...[...says].filter((said) => said !== 'that')]) };
  const read = findAnswer(asking, 'loosely', list) ? asking : picked;
  const found = findAnswer(read, 'loosely', list);
  const [some, all] = await Promise.all(
    [found, findAnswer(again, 'loosely', list)].map((each) => countRows(each, turn)),
  );
  const isSeen = points || (all ?? 0) <= ON_SCREEN;
  return found && some && all && some < all && isSeen ? { found, read, isCompleted: true } : null;
}
