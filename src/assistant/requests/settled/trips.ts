import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { wrapped } from '@/core/text/wrapped';
import { PLACE_NAMES } from '../../answers/logistics/places';
import type { Meaning } from '../meanings';
import { ASKS, KINDS_OF_PAPER, type Settling, saysAny, saysOnly } from './settling';

const TOWN = `(?:dar|${PLACE_NAMES.join('|')})`;
/** "Zilizopita Morogoro", "wamepita wangapi Tunduma?", but "wiki iliyopita" */
const PASSED_TOWN = new RegExp(
  wrapped`
    \b\w+(?:li|me|mesha)(?:[yz]o|lo)?pita\s+${TOWN}\b|
    ^(?=.*\b${TOWN}\b).*\b(?:w?a|i|zi|ya|li|tu)(?:li|me|mesha)pita\b(?!\s+(?:muda|siku|tarehe)\b)
  `,
  'i',
);

const WAS_SEEN = new RegExp(
  wrapped`
    onekana\b|\b(?:u|m|tu|wa|a|ni)(?:li|me|mesha)(?:mw|mu|li|i|zi|ya|wa)ona\b|\b(?:seen|spotted|tracked)\b|
    \b(?:taarifa|position|location|update|report)\b.*\b(?:lini|when|tarehe)\b|
    \b(?:when|lini)\b.*\b(?:position|location|update|report)(?:ed)?\b
  `,
  'i',
);
/** Nothing else than where it is, and since when that is known. */
const OF_SEEING: readonly Meaning[] = [
  ...(['trucks', 'drivers', 'trips', 'where', 'when', 'last', 'report', 'received', 'seen', 'that'] as const),
  ...ASKS,
];

const THAT_TRIP =
  '\\b(?:(?:that|this|the|its|his) (?:trip|load)|(?:hii|hiyo|ile) safari|safari (?:hii|hiyo|yake|ya t\\s?\\d{3})|safari (?:yake )?ya sasa|(?:current|present) trip|(?:huu|huo|ule) mzigo|mzigo (?:huu|huo|wake|uliopo|wa sasa)|load on)\\b';
const PAYS_FOR_TRIP = new RegExp(
  `(?:lip|\\bpa(?:id|y)\\b).*${THAT_TRIP}|\\b(?:mteja|customer|mwenye)\\b.*${THAT_TRIP}.*(?:lip|\\bpa(?:id|y)\\b)`,
  'i',
);

/** "The trip that T 103 DQC is on now", "safari aliyo nayo", "safari ya T 160 DXJ iliyopo", "safari anayoifanya" */
const PRESENT_TRIP = new RegExp(
  [
    String.raw`\b(?:safari|trip)\s+(?:(?:\w+\s+){0,2}|ya\s+t\s?\d{3}\s?[a-z]{3}\s+)(?:ya sasa|inayoendelea|[a-z]+yo ?nayo|[a-z]+yopo)\b`,
    String.raw`\b(?:safari|trip)\s+\w+nayoi?fanya\b`,
    String.raw`\bsafari amba\w+\b.*\bnayo\b`,
    String.raw`\b(?:trip|journey)\b.*(?:\bis|['’]s) (?:now |currently )?(?:on|doing)\b`,
    String.raw`\b(?:present|ongoing) (?:trip|journey)\b`,
  ].join('|'),
  'i',
);

const PRICE_FOR_CUSTOMER = new RegExp(
  wrapped`
    \b(?:price|rate|charg(?:e|ed|ing)|bill(?:ed|ing)?)\b.*\b(?:customer|client)\b|
    \b(?:bei|nauli)\b.*\b(?:mteja|customer)\b|\b\w*(?:toz|lipish)\w+\s+(?:mteja|customer)\b|
    \b(?:mteja|customer)\s+\w*(?:toz|lipish)\w+|\b(?:customer|client)\s+(?:is\s+)?pay(?:s|ing)?\b
  `,
  'i',
);

const PRICE_FOR_THAT_TRIP = new RegExp(`(?:${PRICE_FOR_CUSTOMER.source}).*\\bthat trip\\b`, 'i');

const ON_ROAD: readonly Meaning[] = [
  ...(['thisTrip', 'trips', 'trucks', 'drivers', 'customers', 'cargo', 'underWay', 'which', 'who', 'that'] as const),
  ...(['when', 'began', 'wentOut', 'goingTo', 'comingFrom', 'where', 'arrived', 'offloading', 'returning'] as const),
];
const OF_PRESENT_TRIP: readonly Meaning[] = [
  'when',
  'began',
  'wentOut',
  'goingTo',
  'comingFrom',
  'where',
  'drivers',
  'customers',
  'cargo',
];

const OF_MONEY: readonly Meaning[] = ['expenses', 'income', 'profit', ...COST_TYPES];
/** How long something else has lasted. */
const NOT_ON_ROAD: readonly Meaning[] = [
  ...([
    'atBorder',
    'offloading',
    'loading',
    'standing',
    'notPosted',
    'arrived',
    'invoices',
    'papers',
    'staff',
  ] as const),
  ...OF_MONEY,
];

/** But "sasa nipe safari zake" only goes on. */
export const IS_NOW =
  /\b(?:sasa hi[vz]i|sahi[vz]i|kwa sasa|saa hi[iz]i?|muda huu|right now|currently|at the moment|at present)\b|(?<!\b(?:hadi|mpaka|until|till|up to|by)\s+)\b(?:sasa|now)\W*$/i;

const TRUCKS_OF_CUSTOMER = String.raw`\b(?:mteja|wateja|customers?|clients?)\b.*\b(?:(?:ma)?(?:gari|lori)|trucks?|lorr(?:y|ies))\b`;

/** Trips, and where they are. */
export const OF_TRIPS: readonly Settling[] = [
  // "When will it get there?" asks for what is still to come.
  { written: /\bwill\b/i, isSo: (says) => says.has('arrived'), drops: 'arrived', adds: 'arrives' },
  // "Gari mbili ziko Ndola, ni za wateja gani?": whose loads they carry, and nobody who has his office there.
  {
    written:
      /\b(?:gari|magari|lori|malori|trucks?)\b[^.?]*\b(?:(?:zi|ya|i|li)(?:li(?:yo|zo|lo))?[kp]o|are (?:in|at))\b/i,
    isSo: (says) => says.has('trucks') && says.has('customers') && saysAny(says, ['which', 'who']),
    adds: 'trips',
  },
  // "Top five routes by trips", "njia gani tunaenda zaidi?": how often each way was gone, and none of its trips.
  {
    written: /\b(?:routes|destinations|njia|wh(?:ich|at) route|route (?:gani|ipi))\b/i,
    isSo: (says) => saysAny(says, ['most', 'least']) && saysOnly(says, ['trips', 'ways', 'most', 'least', ...ASKS]),
    adds: 'ways',
  },
  {
    written: /\b(?:routes?|destinations|njia)\b/i,
    isSo: (says) => says.has('ways') && saysOnly(says, ['trips', 'ways', 'most', 'least', ...ASKS]),
    adds: 'trips',
  },
  // "Mara ya mwisho kuonekana", "position iliwekwa lini?": the day of its last position, and not of its last trip
  { written: WAS_SEEN, isSo: (says) => saysAny(says, ['when', 'last']) && saysOnly(says, OF_SEEING), adds: 'seen' },
  ...(['last', 'received', 'report'] as const).map(
    (drops): Settling => ({ written: WAS_SEEN, isSo: (says) => says.has('seen'), drops }),
  ),
  // "Nipe update ya mwisho", "position ya mwisho ni ya lini?": its day tells the place along.
  { written: /\bupdate\b/i, isSo: (says) => says.has('seen'), adds: 'when' },
  {
    written: WAS_SEEN,
    isSo: (says) => says.has('seen') && says.has('when'),
    drops: 'where',
  },
  // "What date did T 928 DVC leave?" asks for no holiday.
  {
    written: /\b(?:did|does|do|will)\b.*(?<!\b(?:for|on|annual|sick) )\bleaves?\b/i,
    isSo: (says) =>
      says.has('leave') && saysOnly(says, ['leave', 'when', 'trucks', 'drivers', 'thisTrip', 'that', ...ASKS]),
    drops: 'leave',
    adds: 'wentOut',
  },
  // "Which trucks left yesterday?": trucks, and no money
  {
    written: /\b(?:trucks?|lorr(?:y|ies)) left\b/i,
    isSo: (says) => says.has('wentOut') && !says.has('trucks'),
    adds: 'trucks',
  },
  // "Which trucks have left Kigali?" asks for nothing that remains.
  {
    written: new RegExp(String.raw`\bleft\s+${TOWN}\b`, 'i'),
    isSo: (says) => says.has('balance') && saysAny(says, ['trucks', 'trips', 'drivers']),
    drops: 'balance',
    adds: 'wentOut',
  },
  // "Limepakia mzigo wa nani?" asks whose it is, and not whether it was loaded.
  {
    written: /paki\p{L}* (?:mzigo|mizigo) [wy]a (?:nani|mteja)(?!\p{L})/iu,
    isSo: (says) => says.has('loaded') && says.has('customers'),
    drops: 'loaded',
  },
  // "Where did we send T 125 DEF this time?"
  {
    written: /\b(?:send|sent)\b|\btu(?:li|me)(?:i|li|zi|ya)?(?:tuma|peleka)\b/i,
    isSo: (says) =>
      says.has('where') && says.has('paidOut') && saysOnly(says, ['where', 'paidOut', 'trucks', 'drivers']),
    drops: 'paidOut',
    adds: 'goingTo',
  },
  // "Safari zilizoisha" ended some day, and papers that have run out are so now.
  {
    written: /./,
    isSo: (says) =>
      says.has('expired') &&
      says.has('trips') &&
      !saysAny(says, ['papers', 'licences', 'contracts', ...KINDS_OF_PAPER]),
    drops: 'expired',
    adds: 'closed',
  },
  { written: PRESENT_TRIP, isSo: (says) => says.has('trips'), drops: 'trips', adds: 'thisTrip' },
  // "Safari za sasa za T 381 DZB zimegharimu ngapi?"
  {
    written: /\b(?:safari|trips?)\s+(?:\w+\s+)?(?:(?:[yz]a|\w+[yz]o[kp]o)\s+)?sasa\b/i,
    isSo: (says) => says.has('trips') && saysAny(says, OF_MONEY),
    drops: 'trips',
    adds: 'thisTrip',
  },
  // "Siku ngapi tangu safari ianze?", "how long has it been on the trip?": on the whole road, and not where it stands.
  ...(['began', 'wentOut', 'trips'] as const).map(
    (drops): Settling => ({
      written:
        /\b(?:tangu|toka|since)\b(?!\s+lini)|\b(?:on (?:the|its|this|that|his) (?:\w+ )?(?:trip|road|journey)|kwenye (?:hii |hiyo )?safari)\b/i,
      isSo: (says) => says.has('howLong') && says.has(drops) && !saysAny(says, NOT_ON_ROAD),
      drops,
      adds: 'underWay',
    }),
  ),
  // "Safari ipi imechukua siku nyingi zaidi mpaka sasa?": it goes on.
  {
    written: /\b(?:mpaka|hadi) sasa\b|\bso far\b|\b(?:until|till|up to) now\b/i,
    isSo: (says) => says.has('took') && says.has('trips') && saysAny(says, ['longest', 'howLong']),
    drops: 'took',
    adds: 'underWay',
  },
  // "Faida ya safari inayoendelea"
  { written: /./, isSo: (says) => says.has('thisTrip') && says.has('profit'), drops: 'underWay' },
  // "The diesel of T 636 DEX on the trip it is doing now"
  {
    written: /^(?=.*\bt\s?\d{3}\s?[a-z]{3}\b).*\btrip(?: \w+){0,6} (?:now|at the moment|currently)\b/i,
    isSo: (says) => says.has('trips') && saysAny(says, OF_MONEY),
    drops: 'trips',
    adds: 'thisTrip',
  },
  // "What's the customer paying for that trip?": of the one that was spoken of, and of no others.
  { written: PRICE_FOR_THAT_TRIP, isSo: (says) => says.has('trips'), drops: 'trips', adds: 'thisTrip' },
  { written: PRICE_FOR_THAT_TRIP, isSo: (says) => says.has('thisTrip'), adds: 'that' },
  // "The price to the customer for this trip", "bei anayotozwa mteja kwa safari hii": his invoice tells it.
  ...(['fees', 'expenses', 'income', 'underWay', 'customers'] as const).map(
    (drops): Settling => ({
      written: PRICE_FOR_CUSTOMER,
      isSo: (says) => says.has('thisTrip') && (says.has('customers') || says.has('invoices')),
      drops,
      adds: 'invoices',
    }),
  ),
  // "Safari zipi hatujawatumia invoice?"
  ...(['invoices', 'notArrived'] as const).map(
    (drops): Settling => ({
      written: /\bhatuja(?:m|wa)tumia\s+(?:invoices?|ankara|bili)\b/i,
      isSo: (says) => says.has('trips') && says.has(drops),
      drops,
      adds: 'noInvoice',
    }),
  ),
  // "Oda ya brake pads ilikuja lini?" has come in.
  {
    written: /\b(?:i|zi)(?:li|me)(?:sha)?kuja\b|\b(?:come|came)\b/i,
    isSo: (says) => saysAny(says, ['orders', 'stock']) && says.has('goingTo'),
    drops: 'goingTo',
    adds: 'when',
  },
  // "Who is bringing his cargo?" earns nothing.
  {
    written: /\bbring\w*\s+(?:\w+\s+)?(?:cargo|goods|load)\b/i,
    isSo: (says) => says.has('income') && says.has('who'),
    drops: 'income',
    adds: 'drivers',
  },
  // "Which truck has been longest on its current trip?"
  {
    written: /./,
    isSo: (says) => says.has('thisTrip') && saysAny(says, ['longest', 'howLong']),
    drops: 'thisTrip',
    adds: 'underWay',
  },
  // "Which truck has been out the longest?"
  {
    written: /\b(?:been|is|are|was|were|[wy]\w*ko)\s+(?:out|away|on the road|nje)\b(?!\s+(?:of|ya)\b)/i,
    isSo: (says) => saysAny(says, ['trucks', 'drivers']) && saysAny(says, ['longest', 'howLong']),
    adds: 'underWay',
  },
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
  // "Zimeshapita mpaka wa Kasumbalesa", "got through the border"
  {
    written:
      /(?:me|mesha|li)(?:[yzl]o)?pita\s+(?:mpaka|boda|border)\b|\b(?:got|gone|went|been)\s+(?:through|past|over)\b.*\bborder\b|\bpast the\b.*\bborder\b/i,
    isSo: (says) => says.has('atBorder'),
    drops: 'atBorder',
    adds: 'crossed',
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
  // "Which customer has the most trucks right now?": those that carry something for him
  ...([true, false] as const).map(
    (isNow): Settling => ({
      written: isNow
        ? new RegExp(`${TRUCKS_OF_CUSTOMER}.*(?:${IS_NOW.source})`, 'i')
        : new RegExp(TRUCKS_OF_CUSTOMER, 'i'),
      isSo: (says) =>
        says.has('trucks') &&
        saysAny(says, ['most', 'least']) &&
        saysOnly(says, ['trucks', 'customers', 'most', 'least', ...ASKS]),
      drops: 'trucks',
      adds: isNow ? 'underWay' : 'trips',
    }),
  ),
  // "T 403 DGH iko kwenye trip gani?", "T 938 DBQ inarudi na mzigo?": what it does now
  ...(['trips', 'returning'] as const).map(
    (said): Settling => ({
      written:
        said === 'trips'
          ? /\b(?:i|li|yu)[kp]o\s+(?:kwenye\s+|katika\s+)?(?:safari|trip)\b|\b(?:which|what) trip is\b/i
          : /^(?=.*\bt\s?\d{3}\s?[a-z]{3}\b).*(?:\b(?:i|li)na(?:yo|lo)?rudi\b|\bcoming back\b)/i,
      isSo: (says) => says.has(said) && !saysAny(says, [...OF_MONEY, 'when', 'last', 'closed', 'count']),
      adds: 'isOpen',
    }),
  ),
  // "Sasa hivi ipo safari?", "iko safari gani kwa sasa?"
  {
    written: IS_NOW,
    isSo: (says) =>
      says.has('trips') && !saysAny(says, [...OF_MONEY, 'when', 'last', 'closed', 'thisTrip', 'underWay', 'where']),
    adds: 'isOpen',
  },
  // "Do they have anything to carry back?"
  {
    written: /\b(?:carry|bring|haul|load|take|cargo|goods)\b[^,.]*\bback\b|\bback-?(?:load|haul)\b/i,
    isSo: (says) => says.has('trips') && !saysAny(says, OF_MONEY),
    adds: 'returning',
  },
  // "Tunatoza kiasi gani kila sehemu?" asks of each place, and of nothing that was paid in part.
  {
    written: /\bkila sehemu\b|\bsehemu (?:gani|hii|hiyo|hizo|zote|ile|zile)\b/i,
    isSo: (says) => says.has('half'),
    drops: 'half',
  },
  // "Nani amebaki Chalinze?", "who is left at the border?"
  {
    written: /\b(?:a|wa|ya|zi|ka)(?:me(?:sha)?|na)?baki\s+(?!na\b)\p{L}|\bleft (?:in|at)\b/iu,
    isSo: (says) =>
      saysAny(says, ['who', 'trucks', 'drivers']) &&
      saysOnly(says, ['who', 'which', 'trucks', 'drivers', 'balance', 'atBorder', 'count', 'that']),
    drops: 'balance',
    adds: 'trips',
  },
  // "Gari imefikia wapi?", but "deni limefikia wapi?"
  {
    written:
      /(?:\b[a-z]\s?\d{3}\s?[a-z]{3}\b|\b(?:(?:ma)?gari|(?:ma)?lori|trucks?|mi?zigo|safari|trips?|(?:ma)?dereva)\b).*\b\w*mefikia wapi\b/i,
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
  // "Magari ya Nyota yameshusha au bado?" asks how far each of them is, and chooses none.
  ...(
    [
      ['offloaded', 'shush|offloaded|unloaded'],
      ['loaded', 'pakia|loaded'],
      ['arrived', 'fika|ingia|arrived|reached'],
      ['atBorder', 'vuka|crossed'],
      ['crossed', 'vuka|crossed'],
    ] as const
  ).map(
    ([drops, done]): Settling => ({
      written: new RegExp(
        String.raw`^(?!.*\b[a-z]\s?\d{3}\s?[a-z]{3}\b).*(?:${done})\p{L}*(?:\s+\p{L}+){0,2}\s+(?:au|ama|or)\s+(?:bado|la|hapana|not)\b`,
        'iu',
      ),
      isSo: (says) => says.has(drops) && saysAny(says, ['trips', 'trucks', 'drivers', 'cargo']),
      drops,
      adds: 'underWay',
    }),
  ),
  // "Ngapi bado zipo njiani?": what still does something owes nothing.
  {
    written: /^(?!.*(?:lip|\bpa(?:y|id)|\bden)).*\bbado\b/iu,
    isSo: (says) => saysAny(says, ['underWay', 'where', 'atBorder', 'loading', 'offloading', 'standing']),
    drops: 'unpaid',
  },
  // "Gari hukaa Kasumbalesa siku ngapi kwa kawaida?"
  {
    written: /\b(?:kwa kawaida|kawaida huwa|usually|normally|typically|hukaa)\b/i,
    isSo: (says) => says.has('howLong') && !says.has('when'),
    adds: 'average',
  },
  // "Mbona safari za Ndola zinachukua muda? Kawaida ni siku ngapi?" asks how long they mostly take.
  ...(['why', 'longest', 'late', 'most'] as const).map(
    (drops): Settling => ({
      written: /[.?!]\s.*\b(?:kawaida|huwa|usually|normally|on average|wastani)\b/i,
      isSo: (says) => says.has('howLong') && says.has('average') && says.has('trips'),
      drops,
    }),
  ),
  // "Limeshushwa au bado limepaki?"
  {
    written: /\b(?:au|ama|or)\s+(?:bado|still)\s+\p{L}*(?:paki|simama|kaa|lala|parked|standing)/iu,
    isSo: (says) => says.has('standing'),
    drops: 'standing',
    adds: 'underWay',
  },
  // "Lililofika limeshashusha?": of what has arrived, it is asked, but "zilizofika na zilizoshusha" are both.
  {
    written:
      /^(?=.*(?:fika\b.*shush|\barrived\b.*\b(?:off|un)loaded))(?:.*\b[a-z]\s?\d{3}\s?[a-z]{3}\b|(?!.*\s(?:na|au|ama|and|or)\s))/i,
    isSo: (says) => says.has('offloaded'),
    drops: 'arrived',
  },
  // "Zinasubiri kushusha" have arrived, and don't do it yet.
  {
    written:
      /\b(?:\w*(?:subiri|ngoja|ngojea)|ha(?:zi|i|ya|li)jaanza|wait|waits|waiting|about)\s+(?:for\s+|to\s+(?:be\s+)?)?(?:ku)?(?:shush|paku|offload|unload)\w*/i,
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
  // "Safari yake ya sasa ilianza lini?" asks of a trip, and of no cost.
  {
    written: /./,
    isSo: (says) => says.has('thisTrip') && saysOnly(says, ON_ROAD) && saysAny(says, OF_PRESENT_TRIP),
    drops: 'thisTrip',
    adds: 'underWay',
  },
  // "Gharama za trip iliyopo njiani", "faida ya safari ambayo haijaisha"
  ...(['underWay', 'isOpen', 'trips'] as const).map(
    (drops): Settling => ({
      written: /\b(?:safari|trips?)\b/i,
      isSo: (says) => saysAny(says, OF_MONEY) && saysAny(says, ['underWay', 'isOpen', 'thisTrip']) && says.has(drops),
      drops,
      adds: 'thisTrip',
    }),
  ),
];
