/*
 * Replaces two misspelt neighbouring words with the first two words of the only known name they
 * resemble.
 */
import { levenshtein } from '@/records/matching/editDistance';

const EACH_WORD = /\p{L}{4,}/gu;
/**
 * The known word's length sets the tolerance: "mpaka" allows one edit, so "mpka" fits; "clearing"
 * allows two.
 */
const nearness = (word: string) => (word.length >= 8 ? 2 : 1);
const isNear = (typed: string, word: string) => levenshtein(typed, word, nearness(word)) <= nearness(word);

/**
 * Corrects "Mpka clering agent" to Mpaka Clearing Agents. Two neighbouring words have to resemble one name, because a
 * single word could be anything.
 */
export function correctNameSpelling(words: string, names: ReadonlySet<string>): string {
  const typed = [...words.matchAll(EACH_WORD)].map(({ 0: word, index }) => ({
    word,
    from: index,
    to: index + word.length,
  }));
  const known = [...names].map((name) => name.split(' ')).filter((name) => name.length > 1);
  let meant = words;
  for (const [at, first] of typed.entries()) {
    const next = typed[at + 1];
    // A comma, digit or shorter word in between keeps two words from being paired.
    if (!next || !/^\s+$/.test(words.slice(first.to, next.from))) continue;
    const said = [first.word.toLowerCase(), next.word.toLowerCase()] as const;
    // A set, so that names with the same first two words count as one candidate.
    const alike = new Set(
      known.flatMap(([one = '', other = '']) =>
        one.length > 3 && other.length > 3 && isNear(said[0], one) && isNear(said[1], other) ? `${one} ${other}` : [],
      ),
    );
    const [name, another] = alike;
    // Two different candidates change nothing. If an overlapping pair was already replaced, the
    // original slice may be gone from `meant`, and this replaces nothing.
    if (name && !another && name !== said.join(' ')) meant = meant.replace(words.slice(first.from, next.to), name);
  }
  return meant;
}
