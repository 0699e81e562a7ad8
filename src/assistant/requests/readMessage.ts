import { textWords } from '@/records/matching/mentions';

import { ORDERED_BY } from '../language/commandWords';
import { companyNames, itemNames, jobNames, placeNames, staffNames } from '../lists/companyNames';
import { withWholePlates } from '../lists/wholePlates';
import { oncePerMessage } from '../turn/oncePerMessage';
import type { Turn } from '../turn/turn';
import { type Meaning, meaningAt } from './askedWords';
import { isPlace } from './placeRoles';
import { type ReadRequest, readRequest } from './readRequest';

/** "Na wa nane?" behind a month is another one. */
const NEXT_MONTH = /^(?<first>\W*(?:na|vipi|je)\s+)(?=wa\s+(?:kwanza|pili|tatu|nne|tano|sita|saba|nane|tisa|kumi)\b)/i;

/** Names that mean something only beside these words. */
const MORE_NAMES: readonly (readonly [typeof placeNames, ...Meaning[]])[] = [
  [
    placeNames,
    'trips',
    'trucks',
    'drivers',
    'where',
    'who',
    'which',
    'count',
    'underWay',
    'atBorder',
    'arrived',
    'loading',
    'offloading',
  ],
  [itemNames, 'stock'],
  [staffNames, 'staff', 'salaries', 'contact', 'call', 'joined', 'loans'],
  [jobNames, 'staff', 'count', 'who', 'which'],
];

/** The message, read with the names of the company's own records. */
const readOnce = oncePerMessage(async (turn, asked): Promise<ReadRequest> => {
  // "Asha amri — toa …" only says who orders it.
  const { lastAsked } = turn.session.conversationMemory;
  const said = asked.replace(ORDERED_BY, '').replace(NEXT_MONTH, lastAsked?.periods.length ? '$<first>mwezi ' : '$&');
  const words = await withWholePlates(said, turn.options.token);
  const alone = readRequest(words);
  // "Na Morogoro?" goes on with where something is.
  const wasOfPlace = lastAsked?.names.some(({ kind }) => isPlace(kind));
  const isOfPlace = alone.plates.length > 0 || wasOfPlace === true;
  const isAsked = ([names, ...meanings]: (typeof MORE_NAMES)[number]) =>
    meanings.some((meaning) => alone.says.has(meaning)) || (names === placeNames && isOfPlace);
  const more = await Promise.all(MORE_NAMES.filter(isAsked).map(([names]) => names(turn)));
  return withOpenAsState(readRequest(words, [...(await companyNames(turn)), ...more.flat()]));
});

/** "Trips that are open" tells how they stand; only with the verb first shall something be opened. */
function withOpenAsState(read: ReadRequest): ReadRequest {
  const words = textWords(read.words).map(({ word }) => word);
  const first = words.map((_, at) => meaningAt(words.slice(at))).find((meant) => meant?.says !== null);
  if (!read.says.has('open') || first?.says === 'open') return read;
  return { ...read, says: new Set([...read.says].map((said) => (said === 'open' ? 'isOpen' : said))) };
}

export const readMessage = (turn: Turn): Promise<ReadRequest> => readOnce(turn, turn.words);

/** The one customer of whom a message speaks. */
export function customerIn({ names }: ReadRequest): string | undefined {
  const customers = names.flatMap(({ meant }) => (meant.every(({ kind }) => kind === 'customer') ? meant : []));
  return customers.length === 1 ? customers[0]?.name : undefined;
}
