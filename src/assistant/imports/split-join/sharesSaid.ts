import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { LEAST_AMOUNT } from '@/assistant/uploads/which-line/spokenLine';
import { countWord } from '@/core/money/numberWords';

const CLAUSES = /[,;.:]\s+|\s+(?:na|and|halafu|then)\s+/i;
const THE_OTHERS = /(?<!\p{L})(?:wengine|mengine|(?:z|ny|l)ingine|others?|the rest)(?!\p{L})/iu;
/** "Iliyobaki ni ya 636" */
const WHAT_IS_LEFT = /(?<!\p{L})(?:(?:ili|zili|kili)(?:yo|zo|cho)baki|the rest|remaining|remainder)(?!\p{L})/iu;

/** "T 506 DAK", "506DAK", or "506" alone: of these trucks, no other one has these digits. */
function truckReader(trucks: readonly string[]) {
  const places = trucks.map((truck) => {
    const [, digits = truck, letters = ''] = /(\d{3})\s?([A-Z]{3})/i.exec(truck) ?? [];
    const isAlone = trucks.filter((each) => each.includes(digits)).length === 1;
    return new RegExp(
      String.raw`(?<![\d.,])(?:T\s?)?${digits}(?:\s?${letters}\b${isAlone ? String.raw`|(?![\d,.]*\d)` : ''})`,
      'i',
    );
  });
  return {
    trucksIn: (text: string) => trucks.filter((_, at) => places[at]?.test(text)),
    withoutTrucks: (text: string) => places.reduce((left, place) => left.replace(place, ' '), text),
  };
}

/**
 * "T 506 DAK 40,000 na T 636 DEX 20,000", "506 ni 40,000, iliyobaki ya 636": how much of a cost is each truck's. Null where
 * that isn't said of all of them, or doesn't come to the whole.
 */
export function sharesSaid(words: string, trucks: readonly string[], total: number): readonly number[] | null {
  const { trucksIn, withoutTrucks } = truckReader(trucks);
  const shares = new Map<string, number>();
  let amountOfOthers: number | undefined;
  for (const clause of words.split(CLAUSES)) {
    const [truck, another] = trucksIn(clause);
    const [amount, more] = readNamedAmounts(withoutTrucks(clause)).flatMap(({ value }) =>
      value && value >= LEAST_AMOUNT ? value : [],
    );
    if (another || more) return null;
    if (truck && amount) shares.set(truck, amount);
    else if (amount && THE_OTHERS.test(clause)) amountOfOthers = amount;
    else if (amount && amount !== total) return null;
  }
  const others = trucks.filter((truck) => !shares.has(truck));
  const left = total - [...shares.values()].reduce((sum, share) => sum + share, 0);
  const isLeftToOne = others.length === 1 && [WHAT_IS_LEFT, THE_OTHERS].some((test) => test.test(words));
  const ofOthers = amountOfOthers ?? (isLeftToOne ? left : 0);
  const all = trucks.map((truck) => shares.get(truck) ?? ofOthers);
  const isWhole = all.every((share) => share > 0) && all.reduce((sum, share) => sum + share, 0) === total;
  return shares.size > 0 && isWhole ? all : null;
}

/** How many pieces are each truck's: "moja T 948 DHV, nyingine T 976 DKF". Null where that isn't said of all of them. */
export function piecesSaid(words: string, trucks: readonly string[]): readonly number[] | null {
  const { trucksIn, withoutTrucks } = truckReader(trucks);
  const pieces = new Map<string, number>();
  for (const clause of words.split(CLAUSES)) {
    const [truck, another] = trucksIn(clause);
    const said = withoutTrucks(clause).split(/[^\p{L}\d,]+/u);
    const [count = THE_OTHERS.test(clause) ? 1 : undefined, more] = said.flatMap((word) => countWord(word) ?? []);
    if (truck && (another || more)) return null;
    if (truck && count) pieces.set(truck, count);
  }
  const all = trucks.flatMap((truck) => pieces.get(truck) ?? []);
  return all.length === trucks.length ? all : null;
}
