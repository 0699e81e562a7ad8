import { wrapped } from '@/core/text/wrapped';
import type { Mention, NameKind } from '@/records/matching/mentions';
import { isInRecords } from '../../answers/reading/bothLanguages';
import type { Meaning } from '../meanings';
import { isPlace } from './placeRoles';

/** "Bei ya kupeleka mzigo Kigali", "nauli ya Lusaka", "our rate to Mwanza", "what do we charge for a load to Lusaka?" */
const IS_PRICE = new RegExp(
  wrapped`
    (?<!\p{L})(?:bei|nauli|price|rates?|freight|tariff|huwa?toz\p{L}*|tu(?:na|ta)(?:m|wa|i)?(?:toz|lipish|cha(?:ji|rge?))\p{L}*)(?!\p{L})|
    \bwe (?:\w+ )?(?:charge|bill)\b
  `,
  'iu',
);
/** "Tumechaji ngapi kwa safari?" */
const PER_TRIP =
  /(?<!\p{L})(?:tu(?:li|me)\p{L}*(?:toz|chaj|charg|lipish)\p{L}*|we charged?|did we charge)(?!\p{L}).*\b(?:kwa (?:kila )?(?:safari|trip)|(?:per|a|each) (?:trip|load))\b/iu;

export const asksPriceOfRoad = (words: string) => IS_PRICE.test(words);

/** What may stand beside a price of the road, and says nothing more of it. */
const BESIDE: readonly Meaning[] = [
  ...(['amount', 'fees', 'exchanged', 'expenses', 'trips', 'goingTo', 'comingFrom', 'atBorder', 'customers'] as const),
  ...(['cargo', 'took', 'paidOut', 'money', 'began', 'trucks', 'returning'] as const),
];
const ASKED: readonly Meaning[] = ['income', 'average', 'count', 'which', 'last', 'ways', 'each', 'most', 'least'];

const JOINED = /^\s*(?:,|na|and|au|or)\s*$/i;

const areSeveralRoads = (names: readonly Mention[], words: string) =>
  names.some((name, at) => at > 0 && isOfPlace(name) && JOINED.test(words.slice(names[at - 1]?.to, name.from)));

/** "Dar mpaka Arusha" begins in Dar, and "nauli ya Lusaka" is that of the road there. */
function asRoad(names: readonly Mention[], words: string): readonly Mention[] {
  const places = names.filter(isOfPlace);
  const [first, second, another] = places;
  const isOneRoad = first && second && !another && !JOINED.test(words.slice(first.to, second.from));
  const has = (kind: NameKind) => places.some(({ meant }) => meant.some((name) => name.kind === kind));
  if (has('origin')) return names;
  return names.map((mention) => {
    if (!places.includes(mention)) return mention;
    const kind = isOneRoad && mention === first ? 'origin' : 'destination';
    return { ...mention, meant: mention.meant.map((name) => (isPlace(name.kind) ? { ...name, kind } : name)) };
  });
}

const isOfPlace = ({ meant }: Mention) => meant.some(({ kind }) => isPlace(kind));

/**
 * What carrying a load costs the customer is written nowhere: the invoices of that road tell it, on average. Gives the names
 * with the ends of the road.
 */
export function settlePriceOfRoad(words: string, says: Set<Meaning>, all: readonly Mention[]): readonly Mention[] {
  // "Kupeleka saruji Bujumbura tunatoza ngapi?": the goods name no customer.
  const names = all.filter(({ from, to }) => !isInRecords(words.slice(from, to).toLowerCase()));
  const isOnlyOfRoad =
    names.some(isOfPlace) &&
    names.every((name) => isOfPlace(name) || name.meant.some(({ kind }) => kind === 'customer'));
  if (!isOnlyOfRoad || !(IS_PRICE.test(words) || PER_TRIP.test(words))) return all;
  if (![...says].every((said) => BESIDE.includes(said) || ASKED.includes(said))) return all;
  for (const said of BESIDE) says.delete(said);
  says.add('trips').add('income').add('average');
  // "Bei ya Lusaka na Ndola": each road has its own, and one average tells neither.
  if (areSeveralRoads(names, words)) says.add('compare');
  return asRoad(names, words);
}
