import type { KnownName } from '@/records/matching/mentions';

const SHORTEST = 3;

/** "HARBO LOGISTICS" is called by its whole name, or by either of its words. */
const calledBy = ({ words }: KnownName) => [words.join('\\s+'), ...words.filter((word) => word.length >= SHORTEST)];

/** "HARBO CARRIERS na QIM": beside one of our companies, another is called by its first word, and no supplier is. */
function withOursWhole(words: string, companies: readonly KnownName[]): string {
  const joint = '\\s*(?:,|\\s(?:na|and|au|or|vs|against|kuliko|than)\\s)\\s*';
  return companies.reduce((text, { words: [first = '', ...rest] }) => {
    const others = companies.filter((other) => other.words[0] !== first).map((other) => other.words.join('\\s+'));
    const isOnlyOne = others.length === companies.length - 1;
    if (!isOnlyOne || rest.length === 0 || others.length === 0) return text;
    const other = `(?:${others.join('|')})`;
    const alone = `(?<!\\p{L})${first}(?!\\p{L}|\\s+${rest.join('\\s+')})`;
    const beside = new RegExp(`(?<=${other}${joint})${alone}|${alone}(?=${joint}${other})`, 'giu');
    return text.replace(beside, [first, ...rest].join(' '));
  }, words);
}

/** "Nani aliagiza, QIM au HARBO?": which of our own companies it was, and neither of them as a supplier. */
export function withWhichOfOurs(typed: string, known: readonly KnownName[]): string {
  const ours = known.filter(({ kind }) => kind === 'company');
  const words = withOursWhole(typed, ours);
  const companies = ours.flatMap(calledBy);
  if (companies.length === 0 || !/\b(?:au|or)\b/i.test(words)) return words;
  const one = `(?:${companies.join('|')})`;
  const either = new RegExp(
    `(?:[\\s,]+(?:nani|who)\\b)?[\\s,]+(?:(?:[ywzl]a|kwa|of|by|for)\\s+)?${one}\\s+(?:au|or)\\s+(?:ni\\s+)?(?:[ywzl]a\\s+|of\\s+)?${one}[\\s?.!]*$`,
    'i',
  );
  return words.replace(either, ' ya kampuni gani?');
}
