import { type CostKind, costKindIn } from '@/records/expenses/costKind';
import { levenshtein } from '@/records/matching/editDistance';

import { isInHaste } from '../../language/spelling';
import { isOrdinaryWord } from '../../reading/ordinaryWords';

/** By which costs are called most. */
const NAMES = (
  'diesel mafuta parking maegesho escort ulinzi tolls mizani ushuru tairi tyres puncture pancha spares vipuri border ' +
  'clearance mpakani posho allowance repair matengenezo'
).split(' ');
const SHORTEST = 4;
/** In a shorter word, another letter makes another word. */
const LONG = 7;
const consonantsOf = (word: string) => word.replace(/(?!^)[aeiou]/g, '');

const isNearly = (typed: string, name: string) =>
  isInHaste(typed, name) ||
  (typed.length < name.length && consonantsOf(typed) === consonantsOf(name)) ||
  (typed.length >= LONG && typed[0] === name[0] && levenshtein(typed, name, 1) === 1);

/** The kind of cost that a word names as it was typed: "parkng", "packing", "mafta", "brder". */
export function kindMisspelt(typed: string): CostKind | null {
  const word = typed.toLowerCase();
  if (word.length < SHORTEST || isOrdinaryWord(word)) return null;
  const [kind = null, another] = new Set(NAMES.filter((name) => isNearly(word, name)).map(costKindIn));
  return another === undefined ? kind : null;
}
