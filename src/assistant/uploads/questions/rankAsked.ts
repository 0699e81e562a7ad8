import type { Meaning } from '@/assistant/requests/meanings';
import { readRequest } from '@/assistant/requests/readRequest';
import { asksOfLines } from '@/assistant/uploads/which-line/eachClause';
import { wantsToHear } from './comparedWithBooks';
import { entryText, type FileEntry, summedUp } from './fileEntries';
import { isBesideNames } from './linesAskedFor';

/** "Gari gani linachukua mafuta mengi?", "which truck takes the most?" */
const TAKES: readonly Meaning[] = ['trucks', 'who', 'took', 'lasts', 'expenses'];
/** What such a question may say besides: income, debts and people are matters of the books. */
const OF_FILE: readonly Meaning[] = [
  ...TAKES,
  ...(['most', 'least', 'which', 'that', 'others', 'days', 'when'] as const),
  ...(['diesel', 'money', 'amount', 'wentOut', 'paidOut', 'statement', 'report', 'file', 'invoices'] as const),
];
/** "Which one of these costs …", "gharama kubwa kuliko zote" */
const ONE_COST = /(?<!\p{L})(?:costs?|gharama|matumizi|lines?|mistari|mstari)(?!\p{L})/iu;

interface Ranked {
  readonly title: string;
  readonly entries: readonly FileEntry[];
}

function groupedBy(entries: readonly FileEntry[], key: 'truck' | 'day'): readonly (readonly [string, FileEntry[]])[] {
  const groups = new Map<string, FileEntry[]>();
  for (const entry of entries) {
    const name = entry[key];
    if (name) groups.set(name, [...(groups.get(name) ?? []), entry]);
  }
  return [...groups];
}

/** "Before I approve the file I want to see …" only tells why somebody asks. */
const ASKS_BEFORE =
  /^\W*(?:before\s+(?:i|we)|kabla)\s+\p{L}+\s+(?:(?:the|this|these|it|them|hii|hizi|hiyo)\s+)*(?:(?:file|list|faili|orodha)(?!\p{L}))?/iu;

/** Does a question rank what an open file has, and nothing else? */
function ranksFile(words: string): boolean {
  const { says, left, names, periods, plates, numbers } = readRequest(words.replace(ASKS_BEFORE, ''));
  const isRank = says.has('most') || says.has('least');
  const isOther = names.length + periods.length + plates.length + numbers.length > 0;
  const isOfFile = [...says].every((each) => OF_FILE.includes(each)) && left.every(isBesideNames);
  return isRank && !isOther && isOfFile && (asksOfLines(words) || wantsToHear(words));
}

/** "Gari gani imekula pesa nyingi?", "which is the smallest?": the truck, the day or the line, as the open file has it. */
export function tellRanked(words: string, { title, entries }: Ranked): string | null {
  const isOneMoney = new Set(entries.map(({ currency, shillings }) => (shillings ? 'TZS' : currency))).size === 1;
  if (!isOneMoney || !ranksFile(words)) return null;
  const { says } = readRequest(words);
  const isInLitres = says.has('diesel') && entries.some(({ litres }) => litres !== undefined);
  const sizeOf = (group: readonly FileEntry[]) =>
    group.reduce((sum, { amount = 0, shillings = amount, litres = 0 }) => sum + (isInLitres ? litres : shillings), 0);
  const isOfTrucks = says.has('trucks') || says.has('who') || !ONE_COST.test(words);
  const takes = isOfTrucks && TAKES.some((each) => says.has(each));
  const key = says.has('days') || says.has('when') ? 'day' : takes ? 'truck' : null;
  const groups = key ? groupedBy(entries, key) : entries.map((entry) => ['', [entry]] as const);
  const ranked = groups.toSorted(([, one], [, other]) => sizeOf(other) - sizeOf(one));
  const [name = '', found = []] = (says.has('least') ? ranked.at(-1) : ranked[0]) ?? [];
  const [only] = found;
  if (name) return summedUp(`Kwenye ${title}, ${name}`, found);
  return only ? `Kwenye ${title}: ${entryText(only)}` : null;
}
