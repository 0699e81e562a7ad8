import { entryText, type FileEntry } from './fileEntries';
import { isBesideNames } from './linesAskedFor';

const ASKS_TIMES = /\b(?:mara\s+ngapi|how\s+(?:many\s+times|often))\b/i;

const wordsIn = (text: string): readonly string[] => text.toLowerCase().match(/[\p{L}\d]+/gu) ?? [];

/** "Hela ya Mpaka imetoka mara ngapi?": of whoever a line names, the lines tell. What came back wasn't paid. */
export function tellTimes(question: string, title: string, entries: readonly FileEntry[]): string | null {
  if (!ASKS_TIMES.test(question)) return null;
  const [asked = ''] = question.split(/(?<=\p{L}{2})[?.,;]\s/u);
  const read = entries.map((entry) => ({ entry, own: wordsIn(`${entry.name} ${entry.words ?? ''}`) }));
  const names = wordsIn(asked).filter(
    (word) => word.length > 2 && !isBesideNames(word) && read.some(({ own }) => own.includes(word)),
  );
  const named = read.flatMap(({ entry, own }) => (names.every((name) => own.includes(name)) ? entry : []));
  if (names.length === 0 || named.length === 0) return null;
  const back = named.filter(({ isUndone }) => isUndone).length;
  const ofBack = back > 0 ? `, na ${back === 1 ? 'nyingine ilirudi' : `nyingine ${back} zilirudi`}` : '';
  return withLines(`Mara ${named.length - back}${ofBack}, kwenye ${title}:`, named);
}

/** Without a sum: what came back is none. */
const withLines = (head: string, entries: readonly FileEntry[]) =>
  [head, ...entries.map((entry) => `• ${entryText(entry)}`)].join('\n');

/** As people call it; lines that came back are found by these words. */
export const CAME_BACK = 'iliyorudi zilizorudi iliyorudishwa zilizorudishwa returned reversed';
const SAYS_BACK = new RegExp(String.raw`\b(?:${CAME_BACK.replace(/ /g, '|')}|(?:i|zi)(?:li|me)rudi(?:shwa)?)\b`, 'i');
const SUMS = /\b(?:ngapi|jumla|total|how (?:much|many))\b/i;

/** "Hiyo iliyorudi ilikuwa ya nani?", "why was the 5,000,000 returned?" */
export function tellReturned(question: string, title: string, entries: readonly FileEntry[]): string | null {
  const back = entries.filter(({ isUndone }) => isUndone);
  const isAsked =
    SAYS_BACK.test(question) && !SUMS.test(question) && !/\b(?:safari|trips?|gari|malori|trucks?)\b/i.test(question);
  return isAsked && back.length > 0 ? withLines(`Zilizorudi, kwenye ${title}:`, back) : null;
}
