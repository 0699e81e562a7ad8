import { dayPlacesIn, readReplyDate, withoutDays } from '@/assistant/reading/amounts-days/readReplyDate';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import type { Meaning } from '@/assistant/requests/meanings';
import { readRequest } from '@/assistant/requests/readRequest';
import { asksOfLines } from '@/assistant/uploads/which-line/eachClause';
import { countWord } from '@/core/money/numberWords';
import { wrapped } from '@/core/text/wrapped';
import { costKindIn } from '@/records/expenses/costKind';
import { truckPlatesMatch } from '@/records/trucks/plates';
import { wantsToHear } from './comparedWithBooks';
import type { FileEntry } from './fileEntries';
import { ASKS_SUM, isBesideNames, linesAskedFor, ordersSum } from './linesAskedFor';

/** What such a question may say without choosing other lines. */
const OF_SUM: readonly Meaning[] = [
  ...(['amount', 'count', 'which', 'that', 'money', 'diesel', 'expenses', 'withdrawals', 'wentOut'] as const),
  ...(['trucks', 'took', 'statement', 'report', 'file', 'invoices'] as const),
];
const IN_LITRES = /\b(?:lita|lit(?:re|er)s?|ltrs?)\b/i;

/** "Wamejaza mara ngapi?", "how many fills?" */
const COUNTS_TIMES = /\b(?:mara\s+ngapi|fills?|times)\b/i;

/** "Before I book anything, …", "I don't need the money now, …": only the clause that asks chooses lines. */
function clauseThatAsks(words: string): string {
  const clauses = words.split(/[,;]\s+/);
  const asking = clauses.filter((clause) => ASKS_SUM.test(clause) || wantsToHear(clause));
  const [only = words, another] = asking;
  const isNamedBefore = clauses.some((clause) => !asking.includes(clause) && platesIn(clause).length > 0);
  return another || isNamedBefore ? words : only;
}

/** The lines of the day that a question names; a bare "tarehe 28" is that of the list. */
export function linesOfDay(words: string, entries: readonly FileEntry[]): readonly FileEntry[] {
  if (dayPlacesIn(words).length !== 1) return entries;
  const day = readReplyDate(words) ?? '';
  const ofDay = entries.filter((entry) => entry.day === day);
  return ofDay.length > 0 ? ofDay : entries.filter((entry) => day !== '' && entry.day?.slice(8) === day.slice(8));
}

/** "Hizi nne", "zote tano", "all four" */
const COUNTED =
  /(?<!\p{L})(?:hizi|hizo|zote|haya|hayo|yote|these|those|all)(?:\s+(?:zote|yote|the|of them))?\s+(\p{L}+|\d+)/giu;
const ALL_OF_THIS = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      all (?:of )?(?:this|it|these|them|that)|the whole (?:thing|lot|list|file|sheet)|
      (?:hi[iz]i|hizo|hiyo|haya|hayo)\s+(?:yote|zote)|(?:yote|zote)\s+(?:hi[iz]i|hizo|hiyo|haya|hayo)
    )(?!\p{L})
  `,
  'iu',
);
const TOGETHER = /(?<!\p{L})(?:whole|altogether|kwa pamoja|kwa ujumla)(?!\p{L})/iu;
const LEAST_LETTERS = 4;

const titleWords = (title: string) =>
  (title.toLowerCase().match(/\p{L}+/gu) ?? []).filter((word) => word.length >= LEAST_LETTERS);
/** "The whole trip cash", of "Ndola trip cash.xlsx": what the file is called chooses none of its lines. */
const withoutTitle = (words: string, title: string) =>
  titleWords(title).reduce(
    (said, word) => said.replace(new RegExp(`(?<!\\p{L})${word}s?(?!\\p{L})`, 'giu'), ' '),
    words,
  );

/** Does a question mean all lines of the open file, whatever was spoken of since? */
export function meansAllLines(words: string, { title, entries }: Listed): boolean {
  const counts = [...words.matchAll(COUNTED)].map(([, count = '']) => countWord(count) ?? Number(count));
  const isCounted = [entries, entries.filter(({ isLeftOut }) => !isLeftOut)].some(
    ({ length }) => length > 1 && counts.includes(length),
  );
  const isCalled = TOGETHER.test(words) && withoutTitle(words, title) !== words;
  return isCounted || isCalled || ALL_OF_THIS.test(words);
}

interface Listed {
  readonly title: string;
  readonly entries: readonly FileEntry[];
}

/**
 * The lines of a truck, a day or a kind of cost, all that have litres, or just all, where somebody wants to hear what they come
 * to, in whatever words. None where anything else is said that may choose others.
 */
export function linesSummedUp(words: string, { title, entries }: Listed, isOfAll: boolean): readonly FileEntry[] {
  const said = clauseThatAsks(words);
  const isWhole = meansAllLines(said, { title, entries });
  const asked = isWhole
    ? withoutTitle(
        [COUNTED, ALL_OF_THIS, TOGETHER].reduce((left, all) => left.replace(all, ' '), said),
        title,
      )
    : said;
  const days = dayPlacesIn(asked).length;
  const undated = days === 1 ? withoutDays(asked) : asked;
  if (!ASKS_SUM.test(said) || !(asksOfLines(said) || wantsToHear(said) || ordersSum(undated))) return [];
  const plates = platesIn(asked);
  const rest = plates.reduce((said, plate) => said.replace(plate, ' '), undated);
  if (days > 1 || /\d/.test(rest)) return [];
  const dated = linesOfDay(asked, entries);
  const named = linesAskedFor(undated, dated);
  if (named.length > 0) return named;
  const { says, left, names, periods } = readRequest(rest);
  const text = [title, ...entries.map(({ name, words: more = '' }) => `${name} ${more}`)].join(' ').toLowerCase();
  const isKnown = (word: string) => isBesideNames(word) || text.includes(word);
  const mayBeOwed = plates.length > 0;
  const isOfSum = [...says].every(
    (each) => OF_SUM.includes(each) || (mayBeOwed && (each === 'owing' || each === 'owed')),
  );
  const isChosen = isOfAll || plates.length + days > 0 || IN_LITRES.test(rest) || COUNTS_TIMES.test(rest);
  if (names.length + periods.length > 0 || !isOfSum || !left.every(isKnown) || !isChosen) return [];
  const isFuel = ({ name, words: more = '', litres }: FileEntry) =>
    litres !== undefined || costKindIn(`${name} ${more}`) === 'fuel';
  const isOfTruck = ({ truck = '' }: FileEntry) => plates.some((plate) => truckPlatesMatch(plate, truck));
  return dated.filter((entry) => (!says.has('diesel') || isFuel(entry)) && (plates.length === 0 || isOfTruck(entry)));
}
