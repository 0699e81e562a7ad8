import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { extractLitersFromText } from '@/records/documents/fuelWords';
import { type CostKind, costKindIn, isOnlyAtBorder } from '@/records/expenses/costKind';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { levenshtein } from '@/records/matching/editDistance';

type Rows = readonly JsonRecord[];

/** What a truck may also need while it stands in the yard. */
export const OF_WORKSHOP: ReadonlySet<CostKind> = new Set<CostKind>(['repair', 'spares', 'tyres', 'oil']);

const NAME = fieldList('type_name', 'name');

export function expenseTypeName(type: JsonRecord): string {
  return firstPresentText(type, NAME);
}

/** The name of an expense type in the form in which types are compared: "Tyre", "Tyres" and "tyres " are one. */
export function typeKey(name: string): string {
  return normalizeAssistantText(name)
    .replace(/([a-z]{2})ies\b/g, '$1y')
    .replace(/([a-z]{2}[^s\W])s\b/g, '$1');
}

/** The type of that name, else the one that shares the longest part of it; "L" or "Expense" is part of too many. */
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
  // "Toll Tunduma" is a "Road toll": the last word says what it is. Of two such types neither is meant for certain.
  const words = wanted.split(/\W+/).filter((word) => word.length > 3);
  const [only, another] = types.filter((type) =>
    words.includes(typeKey(expenseTypeName(type)).split(' ').at(-1) ?? ''),
  );
  return another ? undefined : (only ?? typeMisspelt(types, wanted));
}

const LEAST_LETTERS = 5;

/** "Parkng": of one type alone a letter is wrong. */
function typeMisspelt(types: Rows, wanted: string): JsonRecord | undefined {
  const [only, another] = types.filter((type) => levenshtein(typeKey(expenseTypeName(type)), wanted, 1) === 1);
  return another || wanted.length < LEAST_LETTERS ? undefined : only;
}

function typeOfKind(types: Rows, text: string): JsonRecord | undefined {
  const kind = costKindIn(text);
  const [only, another] = types.filter((type) => kind && costKindIn(expenseTypeName(type)) === kind);
  return another ? (kind === 'fuel' ? typeNamed(types, 'Diesel') : undefined) : only;
}

/** "Puncture & brake adjustment (repair)", "Repair: puncture": what the paper itself calls it. */
function typeApart(types: Rows, text: string): JsonRecord | undefined {
  const parts = text.split(/[():;]|\s[-–]\s/).map(typeKey);
  const [only, another] = types.filter((type) => parts.includes(typeKey(expenseTypeName(type))));
  // A "filter (diesel)" is no diesel.
  return another || parts.length < 2 || costKindIn(expenseTypeName(only ?? {})) === 'fuel' ? undefined : only;
}

/** Offices write "Mafuta" or "AGO" for what the company calls diesel, and a "diesel filter" is none. */
function typeIn(types: Rows, text: string): JsonRecord | undefined {
  const named = typeNamed(types, text);
  const [kind, own] = [text, named ? expenseTypeName(named) : ''].map(costKindIn);
  const isOther = kind && own && kind !== own && typeKey(text) !== typeKey(expenseTypeName(named ?? {}));
  return named && !isOther ? named : typeOfKind(types, text);
}

function isOfRepair(type: JsonRecord | undefined): boolean {
  const kind = type && costKindIn(expenseTypeName(type));
  return kind === 'repair' || kind === 'spares';
}

/** What is used up while somebody works. */
const OF_WORK = /\b(?:grisi|grease|oil)\b/i;

/** "Wheel bearing", without a word for any work, is one, though a garage has sold it. */
function isPartNamed(type: JsonRecord, text: string): boolean {
  return [expenseTypeName(type), text].every((each) => costKindIn(each) === 'spares') && !OF_WORK.test(text);
}

/** "Brake lining, 2 wheels": beside a part, the wheels only tell where it is. */
const isPartOfWork = (text: string, kind: CostKind | null) =>
  kind === 'tyres' && text.split(PARTS).some((part) => ['repair', 'spares'].includes(costKindIn(part) ?? ''));

const MOSTLY = 0.8;

/** What the books have nearly all costs of a supplier as. */
function usualType(types: Rows, booked: readonly string[]): JsonRecord | undefined {
  const named = booked.filter(Boolean);
  return types.find((type) => {
    const count = named.filter((name) => name === expenseTypeName(type)).length;
    return count > 1 && count >= named.length * MOSTLY;
  });
}

/** These sell one service, whatever it is made of: no parts, and nobody's repairs. */
const OF_SERVICE: ReadonlySet<CostKind | null> = new Set<CostKind>(['border', 'toll', 'escort']);
/** Paid for a driver or his truck by whoever is there. */
const ON_BEHALF: ReadonlySet<CostKind | null> = new Set<CostKind>(['allowance', 'parking', 'escort', 'tyres']);
const PARTS = /\s(?:and|na|&)\s|[,+]/i;

/** An agent may pay the weighbridge, too; of "storage and re-weighing", his own work, it is only a part. */
const isOnBehalf = (text: string, kind: CostKind | null) =>
  ON_BEHALF.has(kind) || (kind === 'toll' && text.split(PARTS).every((part) => costKindIn(part) === kind));

const OF_DRIVER = /\b(?:drivers?|(?:ma)?dereva)\b/i;

/** The "night halt allowance" on an escort's bill is that of his own people. */
const isForEscort = (text: string, kind: CostKind | null, trade: CostKind | null) =>
  trade === 'escort' && kind === 'allowance' && !OF_DRIVER.test(text);

/** "Transit bond, border parking, agency fee": of several things none names the whole bill, where one of them is its seller's own trade. */
function isMoreOfTrade(text: string, trade: CostKind | null): boolean {
  const kinds = new Set(text.split(PARTS).flatMap((part) => (isOnlyAtBorder(part) ? [] : (costKindIn(part) ?? []))));
  return trade !== null && kinds.size > 1 && kinds.has(trade);
}

/** What is known of whom a cost is owed to. */
interface Seller {
  readonly sells?: string;
  /** The types of his costs in the books. */
  readonly booked?: readonly string[];
  /** All that his bill lists, where the cost is the whole bill. */
  readonly bill?: string;
}

/** The type of a cost by what is said of it, the likeliest text first; else by what its supplier sells. */
export function findExpenseType(
  types: Rows,
  texts: readonly (string | undefined)[],
  { sells = '', booked = [], bill = '' }: Seller = {},
): JsonRecord | undefined {
  const usual = usualType(types, booked);
  const ofSeller = usual ?? typeOfKind(types, sells);
  const trade = costKindIn(expenseTypeName(ofSeller ?? {}));
  const isOfService = OF_SERVICE.has(trade);
  for (const text of texts) {
    const called = text && typeApart(types, text);
    if (called) return called;
    const found = text && typeIn(types, text);
    if (!found) continue;
    const kind = costKindIn(expenseTypeName(found));
    const listed = isOfService && bill ? bill : text;
    const isOfTrade = isOnlyAtBorder(text) || isMoreOfTrade(listed, trade) || isForEscort(text, kind, trade);
    if (ofSeller && isOfTrade) return ofSeller;
    // "Bleeding fuel system" fills no tank.
    const isFill = kind === 'fuel' && extractLitersFromText(text) !== undefined;
    // "Seal and exit papers" of a border agent are no spare parts.
    if (isOfService && !isFill && !isOnBehalf(text, kind) && typeNamed(types, text) !== found) return ofSeller;
    // "Clutch adjust" is a garage's work, and a part where parts are sold.
    const isWorkOrPart =
      isOfRepair(ofSeller) && (isOfRepair(found) || isPartOfWork(text, kind) || (kind === 'fuel' && !isFill));
    const isSaid = typeKey(text) === typeKey(expenseTypeName(found)) || (!usual && isPartNamed(found, text));
    return isWorkOrPart && !isSaid ? ofSeller : found;
  }
  // A lubricant is no diesel, whoever sells it; a garage's grease is a part of its work.
  const kinds = texts.flatMap((text) => (text && costKindIn(text)) || []);
  if (isOfRepair(ofSeller) || kinds.length === 0) return ofSeller;
  return kinds[0] === 'oil' ? typeOfKind(types, 'spares') : undefined;
}
