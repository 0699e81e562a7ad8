import type { SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';

const CLAUSES = /[,;.]\s+|\s+(?:na|and)\s+/iu;

const PLACES: readonly RegExp[] = [
  /(?<!\p{L})(?:(?:ya|wa) kwanza|first)(?!\p{L})/iu,
  /(?<!\p{L})(?:(?:ya|wa) pili|second)(?!\p{L})/iu,
  /(?<!\p{L})(?:(?:ya|wa) tatu|third)(?!\p{L})/iu,
  /(?<!\p{L})(?:(?:ya|wa) nne|fourth)(?!\p{L})/iu,
];
const INTO_WORDS = ['ya kwanza', 'ya pili', 'ya tatu', 'ya nne'];
/** "1. T 919 DBP 2. T 879 DTL", "namba 1 ni T 919 DBP" */
const NUMBERED = /(?:^|[\s,;]+)(?:(?:namba|no\.?)\s*)?([1-4])(?:\s*[.):=-]|\s+ni)\s*(?=(?:(?:ni|ya)\s+)*t\s?\d{3})/giu;

/** Without "kwa" and "ile", which name nobody. */
const wordsOf = (text: string): readonly string[] => text.toLowerCase().match(/\p{L}{4,}/gu) ?? [];

/** Which of several slips a clause names: by its place, its amount, or a name that only its own paper has. */
function slipsNamedIn(clause: string, items: readonly SlipBatchItem[]): readonly number[] {
  const papers = items.map(({ hints }) => wordsOf(hints.rawText ?? ''));
  const amounts = readNamedAmounts(clause).map(({ value }) => value);
  const said = wordsOf(clause);
  return items.flatMap(({ hints }, place) => {
    const isOnlyHere = (word: string) => papers.every((paper, at) => paper.includes(word) === (at === place));
    const isNamed =
      PLACES[place]?.test(clause) || (hints.amount && amounts.includes(hints.amount)) || said.some(isOnlyHere);
    return isNamed ? place : [];
  });
}

/**
 * "Fungo yupo T 619 DKW na Kessy yupo T 491 DFG", "ya kwanza T 919 DBP, ya pili T 879 DTL": the truck of each slip, and what else
 * is said; no trucks where one of them is left open.
 */
export function truckOfEachSlip(words: string, items: readonly SlipBatchItem[]) {
  const clauses = words.replace(NUMBERED, (_, number) => `, ${INTO_WORDS[Number(number) - 1]} `).split(CLAUSES);
  const told = clauses.flatMap((clause) => {
    const [truck, another] = platesIn(clause);
    const [place, other] = truck && !another ? slipsNamedIn(clause, items) : [];
    return truck && place !== undefined && other === undefined ? [{ clause, truck, place }] : [];
  });
  const trucks = items.flatMap((_, at) => told.find(({ place }) => place === at)?.truck ?? []);
  const isOfEach = items.length > 1 && told.length === items.length && trucks.length === items.length;
  if (!isOfEach) return { trucks: [], rest: words };
  const rest = clauses.filter((clause) => !told.some((each) => each.clause === clause)).join(', ');
  return { trucks, rest };
}
