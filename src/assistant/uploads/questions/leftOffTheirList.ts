import { hasQuestionWord } from '@/assistant/language/questionTests';
import type { Meaning } from '@/assistant/requests/meanings';
import { readRequest } from '@/assistant/requests/readRequest';
import { wrapped } from '@/core/text/wrapped';
import { wantsToHear } from './comparedWithBooks';

/** "Wameisahau", "hawajaandika", "wao hawana", "what did they forget", "that they left out" */
const THEY_LACK = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:wa|a)(?:me|li)(?:i|zi|ya)?(?:sahau|acha|ruka)\p{L}*|
      hawaja(?:i|zi|ya)?(?:wek|andik|ingi|rekod|orodhesh|taj|onyesh|jumuish)\p{L}*|(?:wao|wenyewe) hawana|hawana (?:wao|kwao)|
      (?:did )?they (?:have |had )?(?:lack\p{L}*|left out|leave out|missed|miss|forg[eo]t\p{L}*|skip\p{L}*|omit\p{L}*)|
      (?:do )?they (?:have not|haven['’]?t|don['’]?t|did not|didn['’]?t|do not|not) (?:have|list\p{L}*|show\p{L}*|includ\p{L}*|writ\p{L}*|put)
    )(?!\p{L})
  `,
  'iu',
);
const MISSING = String.raw`ha(?:i|zi)(?:po|mo|onekani)|(?:i|zi|li|ya)(?:na|me|li)(?:yo|zo|lo)?koseka\p{L}*|missing|left out|forgotten|omitted|absent`;
const IS_MISSING = new RegExp(String.raw`(?<!\p{L})(?:${MISSING})(?!\p{L})`, 'iu');
/** "Haipo kwenye orodha yao", "missing on this list", "isn't on their list" */
const IS_OFF_LIST = new RegExp(
  wrapped`
    (?<!\p{L})(?:${MISSING}|not|isn['’]?t|aren['’]?t)\s+(?:kwenye|katika|on|from|in)\s+
    (?:(?:hii|hiyo|this|their|the|that)\s+)?(?:orodha|list|statement)(?!\p{L})
  `,
  'iu',
);
const OUR_BOOKS = /(?<!\p{L})(?:kwetu|vi?tabu\p{L}*|mfumo\p{L}*|books?|system)(?!\p{L})/iu;

/** "Gari gani hazipo?" asks for none of their lines. */
const OF_OTHERS: readonly Meaning[] = ['trucks', 'drivers', 'suppliers', 'staff', 'diesel'];

/**
 * Does a question ask what the books have, and the list of somebody else lacks? Where the books have all of that list, nothing
 * else can be missing.
 */
export function asksWhatTheyLack(words: string, areAllInBooks: boolean): boolean {
  if (!hasQuestionWord(words) && !words.includes('?') && !wantsToHear(words)) return false;
  const { plates, numbers, says } = readRequest(words);
  if (plates.length + numbers.length > 0 || OF_OTHERS.some((meaning) => says.has(meaning))) return false;
  const isMissing = areAllInBooks && IS_MISSING.test(words) && !OUR_BOOKS.test(words);
  return THEY_LACK.test(words) || IS_OFF_LIST.test(words) || isMissing;
}
