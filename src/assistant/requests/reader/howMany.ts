import { smallNumber } from '../askedLimits';
import type { Meaning } from '../meanings';
import type { Figures } from './figures';

const ADDS_PLACE = /\S+\s+\S+.*\b(?:na|and|halafu|alafu|kisha|then)\s+(?:\S+\s+){0,2}$/is;

const RANKS: readonly Meaning[] = ['most', 'least', 'last', 'longest'];

const DECIDED: readonly Meaning[] = ['approved', 'unapproved', 'rejected', 'waiting'];

/** "Lori 5 zilizotumia diesel nyingi": the number that is left says how many of them. */
function fewOf(left: string[], says: ReadonlySet<Meaning>): number | undefined {
  const [said, another] = left.filter((word) => smallNumber(word) !== undefined);
  const areTopmost = [...RANKS, 'debtors' as const].some((rank) => says.has(rank));
  // "Madereva watatu wa Kigali" are those that there are.
  if (!said || another || !(areTopmost || /^[a-z]+$/.test(said))) return undefined;
  left.splice(left.indexOf(said), 1);
  return areTopmost ? smallNumber(said) : undefined;
}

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
  return { first: few?.count ?? fewOf(left, says), nth: place?.nth };
}
