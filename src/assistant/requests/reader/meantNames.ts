import { takesBackName } from '@/assistant/requests/left-out/takenBack';
import type { Mention, NameKind } from '@/records/matching/mentions';
import type { Meaning } from '../meanings';
import type { Place } from './places';

export const WITH = '\\s(?:pamoja na|(?:i|zi|wa|ya)kiw[ae]mo|including|hata|even)\\s+(?:(?:[ywzl]a|of|the)\\s+)*$';

/** "Account zote pamoja na petty cash" */
const ALL_WITH = new RegExp(`\\b(?:[wzy]ote|vyote|all|every)\\b[^,.;:?!]*${WITH}`, 'i');

const AND = '(?:na|and|plus|pamoja na|&)';
const THE_BANKS = '(?:[wzy]ote|(?:ma)?benki|banks?|(?:bank )?accounts?|akaunti)';
/** "Banks and petty cash", "benki zote na petty cash" */
const BANKS_AND = new RegExp(`\\b${THE_BANKS}(?:\\s*,|\\s+${AND})\\s+(?:the\\s+)?$`, 'i');
/** "Petty cash and banks", but "petty cash na benki ya Pwani" */
const AND_BANKS = new RegExp(
  `^(?:\\s*,|\\s+${AND})\\s+(?:(?:all|the|our)\\s+)*${THE_BANKS}\\b(?!\\s+(?:ya|of)\\b)`,
  'i',
);

const BUT_NOT = /\b(?:ila|lakini|but|zote|wote|yote|all)\b.*\b(?:si|sio|siyo|not)\b/i;

const NOT_OF = /\b(?:si|sio|siyo|not)\s+(?:(?:[ywzl]a|kwa|of|for)\s+)?$/i;

const NEITHER = /^\s*(?:,\s*)?(?:wala|au|or|nor|na)\s+(?:(?:[ywzl]a|kwa|of|for)\s+)?$/i;

/** "Tunduma cash": of all that are called so, that is the petty cash there. */
export function withCashMeant(mention: Mention, words: string): Mention {
  const called = [...mention.meant, ...(mention.also ?? [])];
  const cash = called.filter(({ kind, name }) => kind === 'bank' && /\bcash\b/i.test(name));
  const isMeant = cash.length > 0 && cash.length < called.length && /\bcash\b/i.test(words);
  return isMeant ? { ...mention, meant: cash } : mention;
}

/** "Engine oil 20 l" is an oil, "Oil filter" is a filter. */
const headOf = (item: string) =>
  item
    .toLowerCase()
    .split(/[\s,]+/)
    .findLast((word) => /^\p{L}{3,}$/u.test(word) && word !== 'set');

/** "Oil tuliyonunua": of all items with that word in their names, the one that is it. */
export function withItemMeant(mention: Mention, words: string): Mention {
  const typed = words.slice(mention.from, mention.to).toLowerCase();
  const meant = mention.meant.filter(({ kind, name }) => kind === 'item' && headOf(name) === typed);
  return meant.length > 0 && areAll([mention], 'item') ? { ...mention, meant } : mention;
}

export const areAll = (names: readonly Mention[], kind: NameKind) =>
  names.every(({ meant }) => meant.every((each) => each.kind === kind));

/** "Sio QIM wala Logistics", "sio la Twiga, la Mlima" */
function notMeantOf<Each extends Place>(names: readonly Each[], words: string): readonly Each[] {
  const isTakenBack = ({ to }: Each) => names.some(({ from }) => from > to && takesBackName(words.slice(to, from)));
  const notMeant: Each[] = [];
  for (const each of [...names].sort((a, b) => a.from - b.from)) {
    const before = notMeant.at(-1);
    const isNeither = before !== undefined && NEITHER.test(words.slice(before.to, each.from));
    if (isNeither || NOT_OF.test(words.slice(0, each.from)) || isTakenBack(each)) notMeant.push(each);
  }
  return notMeant;
}

/** "Sio T 402 DAB, T 381 DZB" means the other truck, and "magari yote, sio T 402 DAB" all but this one. */
export function partedPlates<Plate extends Place>(
  plates: readonly Plate[],
  words: string,
): { readonly meant: readonly Plate[]; readonly leftOut: readonly Plate[] } {
  const notMeant = notMeantOf(plates, words);
  const meant = plates.filter((plate) => !notMeant.includes(plate));
  if (meant.length > 0) return { meant, leftOut: [] };
  return BUT_NOT.test(words) ? { meant, leftOut: plates } : { meant: plates, leftOut: [] };
}

/** Who speaks of what he was paid may be a supplier. */
const TELLS_OF_TRUCK =
  /(?<!\p{L})fundi\s+(?:a|ka)\p{L}*(?:sema|niambia|tuambia)\s+(?!.*lip)(?:\p{L}+\s+){0,2}(?:ma)?(?:gari|lori)(?!\p{L})/iu;

/**
 * "Fundi gani alitengeneza T 133 DPA?" asks for whoever mended it, and "fundi anasema kuna gari mbili zinahitaji …" tells
 * of him: neither is Fundi Truck Spares.
 */
const isMender =
  (words: string) =>
  ({ from, to }: Mention) =>
    /^(?:ma)?fundi$/i.test(words.slice(from, to)) && (/tengenez/i.test(words) || TELLS_OF_TRUCK.test(words));

const OF = /^\s+(?:wa|of|from)\s+$/i;

/** "Fundi wa Gurudumu" works there. */
const worksFor =
  (names: readonly Mention[], words: string) =>
  ({ from, to }: Mention) =>
    /^(?:ma)?fundi$/i.test(words.slice(from, to)) && names.some((other) => OF.test(words.slice(to, other.from)));

/** Parts the names of a message into those that it is about and those that it leaves out. */
export function partedNames(
  named: readonly Mention[],
  words: string,
  choosesOthers: boolean,
): { readonly meant: readonly Mention[]; readonly leftOut: readonly Mention[] } {
  const names = named.filter((each) => !isMender(words)(each) && !worksFor(named, words)(each));
  const notMeant = notMeantOf(names, words);
  // "Invoice zote, ila sio za Kopa Ridge", "invoice za Oktoba sio za Kopa": but "HL-0382 sio ya Kopa?" asks whether it is.
  const isAllOut = notMeant.length > 0 && notMeant.length === names.length;
  const isButThese = isAllOut && (choosesOthers || BUT_NOT.test(words));
  return {
    meant: isAllOut && !isButThese ? names : names.filter((each) => !notMeant.includes(each)),
    leftOut: isButThese ? notMeant : [],
  };
}

/** "Account zote pamoja na petty cash", "benki zote na petty cash": whoever is one of all chooses nothing. */
export function areAmongAll(names: readonly Mention[], words: string, says: ReadonlySet<Meaning>): boolean {
  const areBanks = says.has('banks') && areAll(names, 'bank');
  const isBeside = ({ from, to }: Mention) =>
    ALL_WITH.test(words.slice(0, from)) ||
    (areBanks && (BANKS_AND.test(words.slice(0, from)) || AND_BANKS.test(words.slice(to))));
  return names.length > 0 && names.every(isBeside);
}
