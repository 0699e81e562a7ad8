import type { Meaning } from '@/assistant/requests/meanings';
import { isNearWord, textWords } from '@/records/matching/mentions';
import { isVerb, meaningAt, nearestWord } from './askedWords';

/** Words that say the same of an answer: some as they are written, and verbs in all their forms. */
export interface WordKind {
  readonly words: string;
  readonly forms?: RegExp;
}

/** A word that may be misspelt in one letter without being another one. */
const LONG = 6;

function isOfKind(word: string, { words, forms }: WordKind): boolean {
  const single = word.replace(/([a-z])\1+/g, '$1');
  const isAlike = (known: string) =>
    known === word || known === single || (known.length >= LONG && isNearWord(word, known));
  return words.split(', ').some(isAlike) || forms?.test(word) === true;
}

/**
 * Of which kinds the words of a message are, in whatever order and language they stand; null where it also says something
 * that is neither of them, nor among `beside`. What is told around them in verbs says nothing more.
 */
export function kindsOfWords<Kind extends string>(
  text: string,
  kinds: Readonly<Record<Kind, WordKind>>,
  beside: readonly string[],
): ReadonlySet<Kind> | null {
  const words = textWords(text).map(({ word }) => word);
  const said = new Set<Kind>();
  const isBeside = (says: Meaning | null) => says === null || says === 'that' || beside.includes(says);
  for (let at = 0; at < words.length; ) {
    const word = words[at] ?? '';
    const kind = (Object.keys(kinds) as Kind[]).find((each) => isOfKind(word, kinds[each]));
    const meant = kind ? null : (meaningAt(words.slice(at)) ?? meaningAt([nearestWord(word) ?? '']));
    if (kind) said.add(kind);
    else if (meant ? !isBeside(meant.says) : !isVerb(word)) return null;
    at += meant?.length ?? 1;
  }
  return said;
}
