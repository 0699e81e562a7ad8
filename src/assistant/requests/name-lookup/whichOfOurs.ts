import type { KnownName } from '@/records/matching/mentions';

const SHORTEST = 3;

/** "HARBO LOGISTICS" is called by its whole name, or by either of its words. */
const calledBy = ({ words }: KnownName) => [words.join('\\s+'), ...words.filter((word) => word.length >= SHORTEST)];

/** "Nani aliagiza, QIM au HARBO?": which of our own companies it was, and neither of them as a supplier. */
export function withWhichOfOurs(words: string, known: readonly KnownName[]): string {
  const companies = known.filter(({ kind }) => kind === 'company').flatMap(calledBy);
  if (companies.length === 0 || !/\b(?:au|or)\b/i.test(words)) return words;
  const one = `(?:${companies.join('|')})`;
  const either = new RegExp(
    `(?:[\\s,]+(?:nani|who)\\b)?[\\s,]+(?:(?:[ywzl]a|kwa|of|by|for)\\s+)?${one}\\s+(?:au|or)\\s+(?:ni\\s+)?(?:[ywzl]a\\s+|of\\s+)?${one}[\\s?.!]*$`,
    'i',
  );
  return words.replace(either, ' ya kampuni gani?');
}
