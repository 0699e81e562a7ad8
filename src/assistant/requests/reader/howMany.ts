import { MOST_LINES } from '@/assistant/answers/records/list-answers/linesTold';
import { wrapped } from '@/core/text/wrapped';
import type { Meaning } from '../meanings';
import { smallNumber } from './askedLimits';
import type { Figures } from './figures';

const ADDS_PLACE = /\S+\s+\S+.*\b(?:na|and|halafu|alafu|kisha|then)\s+(?:\S+\s+){0,2}$/is;

const RANKS: readonly Meaning[] = ['most', 'least', 'last', 'longest'];

const DECIDED: readonly Meaning[] = ['approved', 'unapproved', 'rejected', 'waiting'];

/** "Wateja watatu wa kuwafuatilia kwanza" */
const COME_FIRST = /\b(?:kwanza|first)\b/i;

/** "Lori 5 zilizotumia diesel nyingi": the number that is left says how many of them. */
function fewOf(words: string, left: string[], says: ReadonlySet<Meaning>): number | undefined {
  const [said, another] = left.filter((word) => smallNumber(word) !== undefined);
  const areTopmost = [...RANKS, 'debtors' as const].some((rank) => says.has(rank)) || COME_FIRST.test(words);
  // "Madereva watatu wa Kigali" are those that there are, and of "2 empty trucks", so many are needed.
  if (!said || another || !(areTopmost || /^[a-z]+$/.test(said) || says.has('free'))) return undefined;
  left.splice(left.indexOf(said), 1);
  return areTopmost ? smallNumber(said) : undefined;
}

/** "Miamala ya mwisho", "invoice za mwisho", "latest transactions", but not "pesa za mwisho" or "malipo ya mwisho" */
const LATEST_ONES = new RegExp(
  wrapped`
    \b(?:miamala|mizigo|magari|malori)\s+(?:y\w+\s+)?ya\s+mwisho\b(?!\s+wa\b)|
    (?<!\b(?:pesa|hela|fedha|dola|siku|wiki|bei)\s+(?:z\w+\s+)?)\bza\s+mwisho\b(?!\s+wa\b)|
    \b(?:last|latest|newest|most recent)\s+(?:[a-z]+\s+)?
    (?:transactions|movements|entries|lines|invoices|payments|orders|trips|loads|expenses|costs)\b
  `,
  'i',
);
const OF_ONE: readonly Meaning[] = ['when', 'each', 'count', 'amount', 'most', 'least'];

const LATELY = /\b(?:lately|recently|of late|(?:hivi|siku za) karibuni(?! (?:zaidi|kabisa)))\b/i;
/** What is still to be done is due soon, or has waited. */
const NOT_DONE: readonly Meaning[] = ['expiring', 'arrives', 'unpaid', 'owing', 'owed', 'debt', 'nothing', 'waiting'];

/** "What has the garage repaired lately?" asks for the latest repairs. */
export const asksOfLately = (words: string, says: ReadonlySet<Meaning>) =>
  LATELY.test(words) && says.size > 0 && ![...OF_ONE, ...NOT_DONE].some((said) => says.has(said));

/** Who asks for the latest ones wants to see some, and not only the very last. */
const latestOnes = (words: string, says: ReadonlySet<Meaning>) =>
  says.has('last') && !OF_ONE.some((said) => says.has(said)) && (LATEST_ONES.test(words) || LATELY.test(words))
    ? MOST_LINES
    : undefined;

export const isRanked = (says: ReadonlySet<Meaning>) => [...RANKS, ...DECIDED].some((said) => says.has(said));

/** How many of them are asked for, or which one in their order. A number that says so is taken from what is left. */
export function howMany(
  words: string,
  says: ReadonlySet<Meaning>,
  { few, inOrder }: Figures,
  left: string[],
): { readonly first?: number; readonly nth?: number } {
  const [place, another] = inOrder;
  const places = inOrder.map(({ nth }) => nth);
  // "Nani anadaiwa zaidi, halafu wa pili": both
  const addsPlace = place !== undefined && isRanked(says) && ADDS_PLACE.test(words.slice(0, place.from));
  // "Wa pili na wa tatu": of the first three, each has its place.
  if (addsPlace) return { first: Math.max(few?.count ?? 0, ...places) };
  if (another) return { first: few?.count ?? Math.max(...places) };
  return { first: few?.count ?? fewOf(words, left, says) ?? latestOnes(words, says), nth: place?.nth };
}
