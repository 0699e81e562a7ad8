import type { CompanyName } from '@/records/matching/mentions';
import type { AskedBefore } from '../turn/conversationMemory';
import type { Meaning } from './meanings';
import { isPlace } from './placeRoles';
import type { ReadRequest } from './readRequest';

export const NAMES_KIND: readonly Meaning[] = ['customers', 'suppliers', 'banks', 'owners', 'drivers'];

/** They all stand for one name. */
function isOneOf(meant: readonly CompanyName[], taken: CompanyName): boolean {
  return (
    meant.some(({ kind, name }) => kind === taken.kind && name === taken.name) &&
    !meant.some(({ kind, name }) => kind === taken.kind && name !== taken.name)
  );
}

/** Whom the answer took for one who has several roles, such as an owner who drives. */
export function toRemember(read: ReadRequest, taken: AskedBefore['names'] = []): AskedBefore {
  const asked = [...read.says].filter((meaning) => meaning !== 'that');
  const [number] = read.numbers;
  const ofNumber: readonly Meaning[] = number ? [/^so/i.test(number) ? 'orders' : 'invoices'] : [];
  return {
    says: asked.length > 0 ? asked : ofNumber,
    // "Bado iko Kasumulu?" is about the truck, and not the town.
    names: read.names.flatMap(({ meant, also = [] }) => {
      const [first, another] = meant;
      // "Gari za QIM" are those of our company, and not the supplier's.
      const one = taken.find((name) => isOneOf([...meant, ...also], name)) ?? (another ? undefined : first);
      return one && !(read.plates.length > 0 && isPlace(one.kind)) ? one : [];
    }),
    plates: read.plates,
    numbers: read.numbers,
    periods: read.periods,
    currency: read.currency,
    format: read.format,
    limit: read.limit,
    except: read.except,
    leftOut: read.leftOut,
    search: read.search,
  };
}

const HALF = /^(?:na|and)\s|\s(?:tu|pekee|peke yake|only)\W*$/i;
const LONGEST_HALF = 3;

/** "Matengenezo tu", "na suppliers?": without what was said before, such a text names half of what is asked. */
export function isHalf({ words, names, plates, periods }: ReadRequest): boolean {
  const isShort = words.trim().split(/\s+/).length <= LONGEST_HALF;
  return isShort && HALF.test(words.trim()) && names.length + plates.length + periods.length === 0;
}

/** Whom a message named that goes to the company's server: "deni lake?" still means them. */
export function spokenOf({ names, plates }: ReadRequest): AskedBefore | undefined {
  const one = names.flatMap(({ meant }) => (meant.length === 1 ? meant : []));
  if (one.length + plates.length !== 1) return undefined;
  return { says: [], names: one, plates, numbers: [], periods: [] };
}

/** Of a message that only goes on, whoever was spoken of before it is still meant. */
export function stillSpokenOf(read: ReadRequest, before: AskedBefore | undefined): AskedBefore | undefined {
  // Another one answers it, and "za HARBO tu?" still goes on with it.
  if (read.left.length === 0 && !read.pointsBack && read.says.size > 1) return toRemember(read);
  const goesOn = read.left.length === 0 && (read.pointsBack || isHalf(read)) && !read.says.has('who');
  if (!before || !goesOn || read.names.length + read.plates.length > 0) return spokenOf(read);
  return before.names.length + before.plates.length === 1
    ? { ...before, says: [], numbers: [], periods: [] }
    : undefined;
}

const ADDRESS = /^(?:na\s+)?(?:e-?mail|barua pepe)(\s+(?:yao|yake))?\W*$/i;
const NUMBER = /^(?:na\s+)?(?:namba|number)\W*$/i;
const PEOPLE: readonly string[] = [...NAMES_KIND, 'contact'];

/** "Na email yao?" and "namba?" ask how to reach whoever was told of. */
export function asksToReach(read: ReadRequest, before: AskedBefore | undefined): ReadRequest {
  const address = ADDRESS.exec(read.words.trim());
  const isOfPeople = before?.says.some((said) => PEOPLE.includes(said)) === true;
  const asks = address ? address[1] !== undefined || before?.says.includes('contact') : NUMBER.test(read.words.trim());
  if (!before || !asks || !(address?.[1] || isOfPeople)) return read;
  return { ...read, says: new Set(['contact']), isByMail: false, pointsBack: true };
}

/** "Namba yake?" asks about those to whom the answer before it came down, each in turn. */
export function aboutTold(read: ReadRequest, before: AskedBefore | undefined): readonly ReadRequest[] {
  const { told } = before ?? {};
  const isNamed = read.names.length + read.plates.length + read.numbers.length > 0;
  if (!told || isNamed || !read.pointsBack || read.left.length > 0) return [];
  const says = new Set([...read.says].filter((said) => said !== 'that'));
  const own = { ...read, says, pointsBack: false };
  const ofNames = told.names.map((name) => ({ ...own, names: [{ from: 0, to: 0, meant: [name] }] }));
  const ofPlates = told.plates.slice(0, 1).map((plate) => ({ ...own, plates: [plate] }));
  return [
    // Where "he" is going is where his truck goes.
    ...(says.has('where') ? [...ofPlates, ...ofNames] : [...ofNames, ...ofPlates]),
    ...told.numbers.slice(0, 1).map((number) => ({ ...own, numbers: [number] })),
  ];
}
