import { isCommonWord } from '@/assistant/requests/said-with/askedWords';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import { textWords } from '@/records/matching/mentions';

/** "Na Mpaka?", "Ulinzi vs last month?": what a follow-up begins with */
const BEGINS =
  /^(\W*(?:(?:na|and|vipi|je|what about|how about|just|only)\s+)*(?:(?:[ywzl]a|hao|wale|of|for)\s+)?)(\p{L}{4,})(?=['’]s\b|\W|$)/iu;
const LONGEST = 7;

/**
 * "Mpaka vs last month?" below the agents means Mpaka Clearing Agents, though the word is also one for the border: in the
 * midst of a list, a word is the one line that begins with it.
 */
export function withLineNamed(words: string, before: AskedBefore | undefined): string {
  const [said = '', lead = '', word = ''] = BEGINS.exec(words) ?? [];
  if (!before?.shown || !isCommonWord(word.toLowerCase()) || textWords(words).length > LONGEST) return words;
  const isCalledSo = (line: string) => {
    const [first, ...more] = textWords(line);
    return first?.word === word.toLowerCase() && more.length > 0;
  };
  const [line, another] = new Set(before.shown.lines.filter(isCalledSo));
  return line && !another ? lead + line + words.slice(said.length) : words;
}
