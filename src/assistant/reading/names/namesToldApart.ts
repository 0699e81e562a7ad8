import { isOrderWord } from '@/assistant/money/order-frame/orderWords';
import { costKindIn } from '@/records/expenses/costKind';

const SHORTEST = 4;
const wordsOf = (text: string): readonly string[] =>
  (text.toLowerCase().match(/[\p{L}\d]+/gu) ?? []).filter((word) => word.length >= SHORTEST);

/** "Diesel" and "benki" say what somebody sells or keeps, and not who he is. */
const isOwnName = (word: string) => !isOrderWord(word) && costKindIn(word) === null;

/** Of several names, those of which a text has a word that none of the others has: "Makambako", of the stations of one firm. */
export function namesToldApart(names: readonly string[], text: string): readonly string[] {
  const said = wordsOf(text).filter(isOwnName);
  const having = said.map((word) => [...new Set(names)].filter((name) => wordsOf(name).includes(word)));
  return [...new Set(having.flatMap(([only, another]) => (only && !another ? [only] : [])))];
}
