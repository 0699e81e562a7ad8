import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import type { Meaning } from '../meanings';
import { ASKS, KINDS_OF_PAPER, type Settling, saysAny, saysOnly } from './settling';

/** Where, or when, diesel is the cheapest. */
const isOfStations = (says: ReadonlySet<Meaning>) =>
  says.has('diesel') && saysAny(says, ['most', 'least']) && !says.has('trucks');

/** What is bought, what it costs apiece, and what lies in the store. */
export const OF_STORE: readonly Settling[] = [
  // "Imepakia mali ya mteja gani?": nothing in the store is a customer's.
  {
    written: /\bmali\b/i,
    isSo: (says) => says.has('stock') && saysAny(says, ['loaded', 'loading', 'trips', 'customers']),
    drops: 'stock',
    adds: 'trips',
  },
  // "Magari yapi ni mali ya Esther Swai?"
  { written: /\bni mali ya\b/i, isSo: (says) => says.has('stock'), drops: 'stock', adds: 'owners' },
  // "Vitu gani vinakaribia kuisha?": papers end, and of things there are few left.
  ...[
    /\b[kv]i\p{L}*\s?karib(?:ia|u) ku?w?isha\b/iu,
    /\b(?:sto(?:ck|re|o|u)|spea|vipuri|(?:ma)?tairi|tyres?)\b.*karib(?:ia|u) ku?w?isha\b|karib(?:ia|u) ku?w?isha\b.*\bsto(?:ck|re|o|u)\b/i,
  ].map(
    (written): Settling => ({
      written,
      isSo: (says) => says.has('expiring') && !saysAny(says, ['papers', ...KINDS_OF_PAPER]),
      drops: 'expiring',
      adds: 'least',
    }),
  ),
  // How many are left, whatever they are worth.
  {
    written: /\b\w*karib(?:ia|u) ku?w?isha\b|\b(?:run|running) (?:out|low)\b/i,
    isSo: (says) => says.has('least'),
    adds: 'balance',
  },
  // "Gharama za matairi, bila oda za stoo": the costs of trips hold neither these nor salaries.
  ...(['without', 'orders', 'stock', 'salaries'] as const).map(
    (drops): Settling => ({
      written:
        /\b(?:bila|without|except|isipokuwa|ukitoa|sio|not)\s+(?:za\s+)?(?:oda|order|orders|agizo|maagizo|mishahara|salaries)\b/i,
      isSo: (says) => says.has('expenses') || saysAny(says, COST_TYPES),
      drops,
    }),
  ),
  // "Stoo tunadaiwa ngapi?": for what lies there, its orders aren't paid.
  { written: /dai|\bow/i, isSo: (says) => says.has('stock') && says.has('owing'), drops: 'stock', adds: 'orders' },
  // "Tulinunua nini stoo?"
  {
    written: /nunu[al]|\b(?:buy|bought)\b/i,
    isSo: (says) => says.has('stock') && says.has('expenses'),
    drops: 'stock',
    adds: 'orders',
  },
  {
    written: /nunu[al]|\b(?:buy|bought)\b/i,
    isSo: (says) => says.has('orders') && says.has('expenses'),
    drops: 'expenses',
  },
  // "Kitu gani kinakaribia kuisha?": money is no thing.
  {
    written: /(?<!\p{L})(?:kitu|vitu|kipi)(?!\p{L})|\bthings?\b/iu,
    isSo: (says) => says.has('balance') && says.has('least') && saysOnly(says, ['balance', 'least', 'others', ...ASKS]),
    adds: 'stock',
  },
  // "Tulinunua wapi brake pads?" asks from whom.
  {
    written: /nunu[al]|\b(?:buy|bought)\b/i,
    isSo: (says) => says.has('orders') && says.has('where'),
    drops: 'where',
    adds: 'suppliers',
  },
  // "Order tulizochukua kwao" are those that were made.
  {
    written: /\btu(?:li|me)\p{L}*chuku\p{L}*|\bwe (?:took|have taken)\b/iu,
    isSo: (says) => says.has('orders') && says.has('took'),
    drops: 'took',
  },
  // "Tulinunua nini?" asks for orders, "tulinunua mafuta ya ngapi?" for a cost.
  {
    written: /nunu[al]|\b(?:buy|bought|purchased?|purchases)\b/i,
    isSo: (says) => says.has('which') && says.has('expenses') && saysOnly(says, ['expenses', 'which', 'most', 'last']),
    drops: 'expenses',
    adds: 'orders',
  },
  // "Tuna matairi mangapi?" counts what lies in the store.
  {
    written:
      /\b(?:tuna|tunazo|tunayo|do we have|have we got)\b|\b(?:zi|ya|i|vi)[kp]o\s+\w*ngapi\b|\w*ngapi\s+(?:zi|ya|vi)[kp]o\b/i,
    isSo: (says) =>
      saysAny(says, ['tyres', 'spares']) && saysOnly(says, ['tyres', 'spares', 'count', 'which', 'balance']),
    adds: 'stock',
  },
  // "Nataka kuagiza battery, angalia store zimebaki ngapi": what shall be ordered isn't yet.
  {
    written: /\b(?:\w*taka|\w*hitaji|want(?:s|ed)? to|need to|going to)\s+(?:ku(?:agiza|nunua)|order|buy)\b/i,
    isSo: (says) => says.has('stock') && says.has('balance'),
    drops: 'orders',
  },
  // "Bei ya tairi" is that of one in the store.
  {
    written: /\b(?:bei|price) (?:ya|za|of) (?:\w+ )?(?:tairi|matairi|tyres?|spea|vipuri|spares?)\b/i,
    isSo: (says) => (says.has('tyres') || says.has('spares')) && !saysAny(says, ['trucks', 'expenses', 'orders']),
    adds: 'stock',
  },
  // "Bei ya diesel" is that of a litre.
  ...(['adds', 'drops'] as const).map(
    (change): Settling => ({
      written:
        /\b(?:bei|price) (?:ya|za|of) (?:an? )?(?:diesel|dizeli|mafuta|fuel|lita|lit(?:re|er))\b|\b(?:diesel|fuel) price\b/i,
      isSo: (says) => says.has('diesel') && !saysAny(says, ['most', 'least']),
      [change]: change === 'adds' ? 'perUnit' : 'amount',
    }),
  ),
  // Who sells at the lowest price isn't the one who has got least.
  {
    written: /\b(?:rahisi|nafuu|cheap\w*|bei (?:ya )?(?:chini|ndogo|kubwa|juu))\b/i,
    isSo: (says) => says.has('suppliers') && saysAny(says, COST_TYPES) && !isOfStations(says),
    adds: 'other',
  },
  // The lowest price is no smallest sum.
  {
    written: /\b(?:bei|prices?)\b/i,
    isSo: (says) =>
      saysAny(says, ['most', 'least']) &&
      saysAny(says, COST_TYPES) &&
      !saysAny(says, ['stock', 'perUnit']) &&
      !isOfStations(says),
    adds: 'other',
  },
  // "Mafuta wapi bei rahisi?": a litre is the same everywhere.
  { written: /\b(?:bei|rahisi|nafuu|ghali|prices?|cheap\w*|expensive)\b/i, isSo: isOfStations, adds: 'perUnit' },
];
