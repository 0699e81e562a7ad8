import { PLACE_NAMES } from '../../answers/logistics/places';
import { type Settling, saysAny, saysOnly } from './settling';

const PASSED_TOWN = new RegExp(
  String.raw`\b\w+(?:li|me|mesha)(?:[yz]o|lo)?pita\s+(?:dar|${PLACE_NAMES.join('|')})\b`,
  'i',
);

const THAT_TRIP =
  '\\b(?:(?:that|this|the|its|his) (?:trip|load)|(?:hii|hiyo|ile) safari|safari (?:hii|hiyo|yake|ya t\\s?\\d{3})|(?:huu|huo|ule) mzigo|mzigo (?:huu|huo|wake))\\b';
const PAYS_FOR_TRIP = new RegExp(
  `(?:lip|\\bpa(?:id|y)\\b).*${THAT_TRIP}|\\b(?:mteja|customer|mwenye)\\b.*${THAT_TRIP}.*(?:lip|\\bpa(?:id|y)\\b)`,
  'i',
);

/** Trips, and where they are. */
export const OF_TRIPS: readonly Settling[] = [
  // "Has Safina paid for the trip of T 619 DKW?" asks how its invoice stands.
  ...(['received', 'paid', 'trips', 'customers', 'that'] as const).map(
    (drops): Settling => ({
      written: PAYS_FOR_TRIP,
      isSo: (says) =>
        saysOnly(says, ['received', 'paid', 'trips', 'customers', 'invoices', 'thisTrip', 'that']) && says.has(drops),
      drops,
      adds: 'thisTrip',
    }),
  ),
  {
    written: PAYS_FOR_TRIP,
    isSo: (says) => saysOnly(says, ['thisTrip']),
    adds: 'invoices',
  },
  // "Zilizopita Morogoro" have left it behind.
  { written: PASSED_TOWN, isSo: () => true, adds: 'passed' },
  // "Lori lina safari?" asks for one that is under way.
  {
    written: /\b(?:i|li|a|zi|ya)na\s+(?:safari|trip)\b|\b(?:has|have)\s+(?:a|any)\s+trips?\b/i,
    isSo: (says) =>
      says.has('trips') && !saysAny(says, ['when', 'last', 'count', 'closed', 'noInvoice', 'most', 'least']),
    adds: 'isOpen',
  },
  // "Gari imefikia wapi?", but "deni limefikia wapi?"
  {
    written: /(?:\b[a-z]\s?\d{3}\s?[a-z]{3}\b|\b(?:gari|lori|truck|mzigo|safari|trip|dereva)\b).*\b\w*mefikia wapi\b/i,
    isSo: (says) => says.has('amount'),
    drops: 'amount',
    adds: 'where',
  },
  // "Gari zipi zimepitiliza siku kwenye safari?"
  {
    written: /pit(?:a|iliza) (?:tarehe|muda|siku)\b/i,
    isSo: (says) => says.has('expired') && says.has('trips'),
    drops: 'expired',
    adds: 'late',
  },
  // "Zinasubiri kushusha" have arrived, and don't do it yet.
  {
    written:
      /\b(?:\w*(?:subiri|ngoja|ngojea)|ha(?:zi|i|ya|li)jaanza|waiting|about)\s+(?:to\s+(?:be\s+)?)?(?:ku)?(?:shush|offload|unload)\w*/i,
    isSo: (says) => says.has('offloading') || says.has('offloaded'),
    drops: 'offloading',
    adds: 'notOffloaded',
  },
  // "Yanayosubiri kupangiwa kazi" have no customer yet.
  {
    written: /\w*(?:subiri|ngoja|ngojea)\s+kupangiwa\b|\bwaiting (?:for (?:an )?|to be )allocat/i,
    isSo: (says) => says.has('allocated'),
    drops: 'waiting',
    adds: 'noCustomer',
  },
  // "Gari ipi imekaa border sana?" asks for the longest stay.
  {
    written: /\b\w*(?:kaa|kwama|lala|simama)\b.*\b(?:sana|zaidi)\b/i,
    isSo: (says) => says.has('most') && saysAny(says, ['atBorder', 'standing', 'where', 'trucks']),
    drops: 'most',
    adds: 'longest',
  },
  // "T 636 DEX imerudi?" asks for its last trip home.
  {
    written: /\b(?:i|li|a|ka)(?:me|mesha)?rudi\b/i,
    isSo: (says) => says.has('returning') && !saysAny(says, ['leave', 'staff', 'when']),
    adds: 'last',
  },
  // "Zilizorudi jana" are over since that day.
  {
    written: /(?:li|me|mesha)(?:yo|zo|lo)rudi\b|\b(?:zi|ya|wa)(?:li|me|mesha)rudi\b/i,
    isSo: (says) => says.has('returning'),
    adds: 'closed',
  },
  // "Gharama za trip iliyopo njiani"
  ...(['underWay', 'trips'] as const).map(
    (drops): Settling => ({
      written: /\b(?:safari|trip)\b/i,
      isSo: (says) => says.has('expenses') && saysAny(says, ['underWay', 'thisTrip']),
      drops,
      adds: 'thisTrip',
    }),
  ),
];
