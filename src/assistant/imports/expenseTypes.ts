import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { mentionsBorderAsPlace, readCostKind } from '@/records/expenses/costKind';
import { levenshtein } from '@/records/matching/editDistance';

import { typeKey } from './typeNames';

type Rows = readonly JsonRecord[];

const NAME = fieldList('type_name', 'name');

export function expenseTypeName(type: JsonRecord): string {
  return firstPresentText(type, NAME);
}

/**
 * The type with this name, or the one that shares the longest part of it. "L" or "Expense" would be part of too many.
 */
function typeNamed(types: Rows, name: string): JsonRecord | undefined {
  const wanted = typeKey(name);
  let [best, bestScore]: [JsonRecord | undefined, number] = [undefined, 0];
  for (const type of types) {
    const typeName = typeKey(expenseTypeName(type));
    const isPart = wanted.length > 2 && wanted !== 'expense' && typeName.includes(wanted);
    const shares = typeName !== '' && (typeName === wanted || isPart || wanted.includes(typeName));
    const score = typeName === wanted ? 100 : 60 + Math.min(typeName.length, wanted.length);
    if (shares && score > bestScore) [best, bestScore] = [type, score];
  }
  if (best) return best;
  // "Toll Tunduma" is a "Road toll", because the last word of a type counts. If two types match, neither is chosen.
  const words = wanted.split(/\W+/).filter((word) => word.length > 3);
  const [only, another] = types.filter((type) =>
    words.includes(typeKey(expenseTypeName(type)).split(' ').at(-1) ?? ''),
  );
  return another ? undefined : (only ?? typeMisspelt(types, wanted));
}

const LEAST_LETTERS = 5;

/** Finds the type although one letter is wrong, as in "Parkng". */
function typeMisspelt(types: Rows, wanted: string): JsonRecord | undefined {
  const [only, another] = types.filter((type) => levenshtein(typeKey(expenseTypeName(type)), wanted, 1) === 1);
  return another || wanted.length < LEAST_LETTERS ? undefined : only;
}

function typeOfKind(types: Rows, text: string): JsonRecord | undefined {
  const kind = readCostKind(text);
  const [only, another] = types.filter((type) => kind && readCostKind(expenseTypeName(type)) === kind);
  return another ? (kind === 'fuel' ? typeNamed(types, 'Diesel') : undefined) : only;
}

/** Offices write "mafuta" (fuel) or "AGO" for diesel. A "diesel filter" is a spare part. */
function typeIn(types: Rows, text: string): JsonRecord | undefined {
  const named = typeNamed(types, text);
  const [kind, own] = [text, named ? expenseTypeName(named) : ''].map(readCostKind);
  const isOther = kind && own && kind !== own && typeKey(text) !== typeKey(expenseTypeName(named ?? {}));
  return named && !isOther ? named : typeOfKind(types, text);
}

function isOfRepair(type: JsonRecord | undefined): boolean {
  const kind = type && readCostKind(expenseTypeName(type));
  return kind === 'repair' || kind === 'spares';
}

const SAYS_PART = /\b(?:(?:new|spare) parts?|spares?|spea|vipuri|kipuri)\b/i;

/** "Wheel bearing, new part" is a spare part, even if a garage has sold it. */
function isPartNamed(type: JsonRecord, text: string): boolean {
  return readCostKind(expenseTypeName(type)) === 'spares' && SAYS_PART.test(text);
}

/** Finds a type in the texts, the most reliable one first. Otherwise uses what the supplier sells. */
export function findExpenseType(
  types: Rows,
  texts: readonly (string | undefined)[],
  sells = '',
): JsonRecord | undefined {
  const ofSeller = typeOfKind(types, sells);
  for (const text of texts) {
    const found = text && typeIn(types, text);
    if (!found) continue;
    if (ofSeller && mentionsBorderAsPlace(text)) return ofSeller;
    // "Clutch adjust" is a repair if a garage bills it, and a spare part if a shop does.
    const isWorkOrPart = [found, ofSeller].every((type) => isOfRepair(type));
    const isSaid = typeKey(text) === typeKey(expenseTypeName(found)) || isPartNamed(found, text);
    return isWorkOrPart && !isSaid ? ofSeller : found;
  }
  // A fuel station's lubricant isn't diesel. A garage's grease belongs to the repair.
  return texts.some((text) => text && readCostKind(text)) && !isOfRepair(ofSeller) ? undefined : ofSeller;
}
