import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { wrapped } from '@/core/text/wrapped';
import type { Meaning } from '../meanings';
import { type Settling, saysAny, saysOnly } from './settling';

const ON_THE_ROAD: readonly Meaning[] = ['trucks', 'drivers', 'where', 'who', 'howLong', 'standing'];

const GOODS = '(?:diesel|dizeli|mafuta|fuel|(?:ma)?tairi|tyres?)';
const MONEY = '(?:pesa|hela|fedha|money|cash)';
const PUT = String.raw`(?:\p{L}*wek(?:a|ea|ewa|ewe|wa)|put)`;

/** "Tumeweka mafuta", "fuel did we put in the trucks", but not "tumeweka pesa ya mafuta" */
const GOODS_PUT_IN = new RegExp(
  wrapped`
    (?<!\p{L})${PUT}\s+(?:(?!${MONEY}\s)[\p{L}\d]+\s+){0,4}${GOODS}(?!\p{L})|
    (?<!\p{L}|${MONEY}\s+(?:[yz]a\s+|for\s+)?)${GOODS}\s+(?:(?!${MONEY}\s)[\p{L}\d]+\s+){0,3}${PUT}(?!\p{L})
  `,
  'iu',
);

const COST_OF_TRIP = new RegExp(
  wrapped`
    \b(?:gharama|matumizi)\b(?:(?!\bsafari\b)[^,.?])*\b(?:[yz]a|kwenye)\s+safari\b
    (?!\s+(?:gani|ipi|[iz]ipi|[yz]a\s+(?!jana|leo|juzi|wiki|mwezi|mwaka)|hi[iy]o?|t\s?\d))|
    (?<!\b(?:which|what)\s)\btrip costs?\b(?!\s+(?:us|the|most|more)\b)|\btrip expenses?\b
  `,
  'i',
);

const I_ENTERED =
  /\b(?:nili|nime)(?:[yz]o|cho)?(?:i|zi|ya)?(?:wek|andik|ingiz|rekodi|post)\w*|\bi (?:have )?(?:entered|recorded|posted|booked|wrote)\b/i;

const COST = '(?:gharama|matumizi|expenses?|costs?)';
/** "Tuliingiza gharama gani?", "gharama kubwa iliyoingizwa jana", "costs we entered": they were written down. */
const COSTS_ENTERED = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:ni|tu|u|a|wa|m)(?:li|me(?:sha)?)(?:ingiz|andik|rekodi|post|wek)\p{L}*\s+${COST}|
      (?:we|i|did)\s+(?:enter|record|post|book)(?:ed)?\s+(?:(?:as|in|for|any)\s+)*${COST}|
      ${COST}\s+(?:(?!na\s|and\s)[\p{L}\d]+\s+){0,4}?(?:
        (?:i|zi|ya|ni|tu|wa|a)(?:li|me(?:sha)?)(?:[yz]o|cho)?(?:i|zi)?(?:ingiz|andik|rekodi|post|wek)\p{L}*|
        (?:(?:we|i|were|was)\s+)?(?:entered|recorded|posted|booked)
      )
    )(?!\p{L})
  `,
  'iu',
);

const FOR_WHOM = new RegExp(
  wrapped`
    \b(?:nani|who)\b.*\b(?:
      (?:a|wa)(?:li|me|mesha|na)(?:nunuliwa|wekewa|fungiwa|badilishiwa|tengenezewa)|
      tu(?:li|me)(?:m|wa)(?:nunulia|wekea|fungia)|got\s+(?:new\s+)?(?:ty?res?|tires?|spares?|parts|fuel|diesel)
    )\b
  `,
  'i',
);

/** What is given for a trip. */
const GIVEN: readonly Meaning[] = ['diesel', 'allowance'];
/** But "bei ya diesel huwa ngapi?" asks for a price. */
const MOSTLY =
  /^(?!.*\b(?:bei|prices?|lita moja|(?:a|per) lit(?:re|er))\b).*\b(?:huwa|hupewa|hutumia|huwekewa|kawaida|usually|normally|typically)\b/iu;

/** What something costs or brings in. */
export const OF_COSTS: readonly Settling[] = [
  // "Diesel ya ziada ya Hamisi ilikuwa lita ngapi?": what he has asked for
  {
    written: /\b(?:mafuta|diesel|dizeli)\s+ya\s+ziada\b|\bextra (?:fuel|diesel)\b/i,
    isSo: (says) => says.has('diesel'),
    adds: 'requests',
  },
  // "Gharama gani imepanda sana mwezi huu?": of which kind
  {
    written: /\b(?:gharama|matumizi)\s+(?:gani|ipi|zipi|yapi)\b|\bwhich (?:costs?|expenses?)\b/i,
    isSo: (says) => says.has('changed') && says.has('expenses'),
    drops: 'which',
    adds: 'kinds',
  },
  // "Average price per litre"
  {
    written: /\b(?:lita|litres?|liters?)\b/i,
    isSo: (says) => says.has('perUnit') && !saysAny(says, COST_TYPES),
    adds: 'diesel',
  },
  // "What will it cost?" is still to come.
  ...(['adds', 'drops'] as const).map(
    (change): Settling => ({
      written: /\bwill\b.*\bcosts?\b/i,
      isSo: (says) => says.has('expenses'),
      [change]: change === 'adds' ? 'willCost' : 'expenses',
    }),
  ),
  // "How many trips did we make?" asks for no money.
  // "How much did T 229 DFC make in September?"
  {
    written: /\bhow much (?:money )?(?:did|has|have|does|do)\s[^,.?]{1,40}?\s(?:make|made)\b/i,
    isSo: (says) => !says.has('payments'),
    adds: 'income',
  },
  // "Ukitoa gharama, inabaki na ngapi?", "… safari inabakiza shilingi ngapi?"
  ...(['balance', 'owed'] as const).map(
    (drops): Settling => ({
      written: /\b(?:\w*baki\w*|left|remains?|remaining|\w*acha)\b/i,
      isSo: (says) => says.has('without') && says.has('expenses') && says.has(drops),
      drops,
      adds: 'profit',
    }),
  ),
  // "What took the most money this month?", "nini kimekula hela nyingi?"
  ...(
    [
      ['took', 'expenses'],
      ['which', 'kinds'],
    ] as const
  ).map(
    ([drops, adds]): Settling => ({
      written: /^\W*(?:(?:na|and|so|je)\s+)*(?:ni\s+)?(?:what|nini|kitu gani)\b|\b(?:nini|kitu gani)\W*$/i,
      isSo: (says) =>
        says.has('most') &&
        saysOnly(says, ['which', 'most', 'money', 'took', 'expenses']) &&
        says.has(drops) &&
        saysAny(says, ['took', 'expenses']),
      drops,
      adds,
    }),
  ),
  // "What do we spend the most on?", "tunatumia zaidi kwenye nini?"
  {
    written:
      /\bwhat\b[^,.?]*\bspen[dt]\w*\b[^,.?]*\bmost\b[^,.?]*\bon\b|\b(?:zaidi|sana|nyingi)\s+(?:kwenye|kwa|katika)\s+(?:nini|vitu gani|kitu gani(?!\s+kimoja))\b/i,
    isSo: (says) => says.has('expenses') && says.has('most'),
    adds: 'kinds',
  },
  // "Aina gani ya gharama za safari iko juu?" ranks what was paid for, and no trips.
  {
    written: /^(?!.*\b(?:safari (?:gani|ipi|zipi)|which trips?)\b)/i,
    isSo: (says) => says.has('expenses') && says.has('kinds') && saysAny(says, ['most', 'least']),
    drops: 'trips',
  },
  // "Faida ukitoa gharama" is the profit, and so is what these leave of invoices or income.
  ...(['without', 'expenses'] as const).map(
    (drops): Settling => ({
      written:
        /\b(?:(?:[ut]u?ki|ku)?(?:toa|ondoa)|(?<=\S\s+)bila|minus|less)\s+(?:\w+\s+)?(?:gharama|matumizi|costs?|expenses)\b/i,
      isSo: (says) => says.has('profit') || (drops === 'without' && saysAny(says, ['invoices', 'income'])),
      drops,
    }),
  ),
  // "Gharama za kila siku za wiki hii"
  {
    written: /\b[zy]a kila siku\b|\b(?:costs?|expenses|spending|payments|income) (?:for )?(?:every|each) day\b/i,
    isSo: (says) => saysAny(says, ['expenses', 'income', 'received', 'payments', ...COST_TYPES]),
    adds: 'days',
  },
  // "Parking fees", but "bank fees"
  { written: /./, isSo: (says) => says.has('fees') && saysAny(says, COST_TYPES), drops: 'fees' },
  // "Bili za kila mwezi", "bili za bima" are no invoices of customers.
  {
    written: /\bbil(?:i|ls?)\b/i,
    isSo: (says) => says.has('invoices') && saysAny(says, ['monthly', 'insurance', 'rent', 'office', ...COST_TYPES]),
    drops: 'invoices',
  },
  // "Matairi njiani tumetumia ngapi?": trips cost it, and no truck is asked for.
  // So do "what did we spend on the road?" and "tulitumia kiasi gani barabarani".
  {
    written: /(?<!\b\p{L}+li(?:o|ye|[yz]o|lo)(?:[kp]o)?\s+|\b(?:are|is|still) )\b(?:njiani|barabarani|on the road)\b/iu,
    isSo: (says) =>
      saysAny(says, ['expenses', ...COST_TYPES]) && !saysAny(says, ['trucks', 'trips', 'drivers', 'where']),
    drops: 'underWay',
  },
  // "Nani alihudumia?" asks for whoever was paid for it.
  {
    written: /^\W*(?:na\s+)?(?:nani|who)\s+(?:\p{L}*hudumia|served|handled)(?!\p{L})/iu,
    isSo: (says) => says.has('who'),
    drops: 'who',
    adds: 'suppliers',
  },
  // "Border clearance niliyoweka jana": who has entered a cost asks for that, and for no money that came in.
  ...(['received', 'made', 'income'] as const).map(
    (drops): Settling => ({
      written: I_ENTERED,
      isSo: (says) =>
        says.has(drops) &&
        saysAny(says, ['atBorder', 'expenses', ...COST_TYPES]) &&
        !saysAny(says, ['banks', 'money', 'invoices', 'orders', 'suppliers', 'requests']),
      drops,
      adds: 'expenses',
    }),
  ),
  ...(['received', 'made', 'income'] as const).map(
    (drops): Settling => ({ written: COSTS_ENTERED, isSo: (says) => says.has('expenses'), drops }),
  ),
  // "Magari gani yalinunuliwa matairi safarini?"
  {
    written: /\b(?:tu|ya|zi|li|i)(?:me|li)(?:tumi|lip|nunu)\w+\s+(?:\w+\s+)?(?:njiani|barabarani|safarini)\b/i,
    isSo: (says) => saysAny(says, COST_TYPES),
    drops: 'underWay',
  },
  // "Safari moja inaingiza kiasi gani?"
  {
    written: /\bsafari moja\b|\bone trip\b|(?<!\bon )\ba (?:single )?trip\b/i,
    isSo: (says) => saysAny(says, ['income', 'expenses', ...COST_TYPES]) && says.has('trips'),
    adds: 'average',
  },
  // "Gharama kubwa ya safari jana ni ipi?" asks for a cost, "safari gani ilikuwa na gharama kubwa?" for a trip.
  { written: COST_OF_TRIP, isSo: (says) => saysAny(says, ['most', 'least']), drops: 'trips' },
  ...(['trips', 'trucks'] as const).map(
    (drops): Settling => ({
      written: /\b(?:gharama moja|kitu (?:gani )?kimoja|single)\b/i,
      isSo: (says) => says.has('expenses') && saysAny(says, ['most', 'least']),
      drops,
    }),
  ),
  // "Malipo ya diesel ya mwezi uliopita" are what it cost.
  {
    written: /\b(?:malipo|payments?)\s+(?:ya|for)\b/i,
    isSo: (says) => says.has('payments') && !says.has('requests') && saysAny(says, COST_TYPES),
    drops: 'payments',
    adds: 'expenses',
  },
  // "How many days has T 103 DQC spent at Tunduma?"
  {
    written: /\bdays\b.*\bspent\b|\bspent\b.*\bdays\b|tumia\s+(?:siku|muda|wiki|saa|masaa)\b/i,
    isSo: (says) => says.has('expenses') && !says.has('amount'),
    drops: 'expenses',
    adds: 'howLong',
  },
  // "Lita moja ya mafuta ilikuwa wastani wa shilingi ngapi?" asks for a price.
  {
    written:
      /\blita (?:moja|ya (?:ma)?(?:futa|di[sz]eli?|diesel))\b|\ba lit(?:re|er)\b|\b(?:bei|price)\b.*\blit(?:a|re|er)s?\b|\blit(?:a|re|er)s?\b.*\b(?:bei|price)\b/i,
    isSo: (says) => says.has('average') && says.has('diesel') && !says.has('trips'),
    adds: 'perUnit',
  },
  // "Average price?" below the diesel of a month: that of a litre, and not of a purchase.
  {
    written: /\b(?:bei|prices?)\b/i,
    isSo: (says) => says.has('average') && says.has('diesel') && !says.has('trips'),
    adds: 'perUnit',
  },
  {
    written: /\blita moja\b|\b(?:one|a single) lit(?:re|er)\b/i,
    isSo: (says) => says.has('diesel') && saysAny(says, ['count', 'amount', 'expenses']) && !says.has('trips'),
    adds: 'perUnit',
  },
  // "Mafuta yake yalitoka sheli gani?": who sold it is asked for.
  {
    written: /./,
    isSo: (says) => says.has('wentOut') && says.has('suppliers') && saysAny(says, COST_TYPES),
    drops: 'wentOut',
  },
  // "Gharama zake tangu ianze safari hii" are all of that trip.
  ...(['began', 'wentOut'] as const).map(
    (drops): Settling => ({
      written: /\b(?:tangu|toka|since)\b/i,
      isSo: (says) => says.has('thisTrip') && saysAny(says, ['expenses', ...COST_TYPES]),
      drops,
    }),
  ),
  // "Amewekewa lita ngapi?": what is put into a truck is no money.
  ...(['topUps', 'received'] as const).map(
    (drops): Settling => ({
      written: /wekew(?:a|e)\b/i,
      isSo: (says) =>
        says.has('diesel') && saysAny(says, ['count', 'amount']) && !saysAny(says, ['suppliers', 'money']),
      drops,
    }),
  ),
  // "T 355 DNJ iliwekewa diesel ya kiasi gani cha pesa?", "jana tumeweka mafuta ya shilingi ngapi": it cost that.
  ...(['topUps', 'received'] as const).map(
    (drops): Settling => ({
      written: GOODS_PUT_IN,
      isSo: (says) => says.has(drops) && saysAny(says, COST_TYPES),
      drops,
    }),
  ),
  // "What is left to pay for the diesel?", "… on them?"
  {
    written: /\bleft to pay\b|\bstill to pay\b|\bbaki\w* kulipwa\b/i,
    isSo: (says) => says.has('balance') && !saysAny(says, ['money', 'cash', 'banks']),
    drops: 'balance',
    adds: 'unpaid',
  },
  // "How much went out in allowances?"
  {
    written: /\b(?:went out|(?:i|zi)li(?:to|ondo)ka)\b/i,
    isSo: (says) => says.has('wentOut') && saysAny(says, ['amount', 'count']) && saysAny(says, COST_TYPES),
    drops: 'wentOut',
    adds: 'paidOut',
  },
  // "Nipe mapato, gharama za safari na za mwezi": they are one kind of costs, and no trips.
  {
    written: /\bgharama za safari\b(?!\s+(?:ya|za|hii|hiyo)\b)|\btrip (?:costs|expenses)\b/i,
    isSo: (says) => says.has('expenses') && saysAny(says, ['income', 'profit']),
    drops: 'trips',
  },
  // "Deposit ya matairi": they were sold.
  {
    written: /\bdeposits?\b/i,
    isSo: (says) => says.has('received') && saysAny(says, COST_TYPES),
    drops: 'received',
    adds: 'income',
  },
  // Border clearance is paid for, the highest for some truck; trucks only wait there.
  {
    written: /\bclearance\b/i,
    isSo: (says) => says.has('atBorder') && (saysAny(says, ['most', 'least']) || !saysAny(says, ON_THE_ROAD)),
    adds: 'expenses',
  },
  // "Safari ya Kigali hutumia mafuta kiasi gani?" asks what one mostly takes.
  { written: /\bhutumia\b/i, isSo: (says) => says.has('expenses') && says.has('trips'), adds: 'average' },
  // "Mbeya huwa tunatoa lita ngapi?", "posho ya dereva anayeenda Lubumbashi ni ngapi kawaida?": what a trip mostly gets.
  ...(['average', 'trips'] as const).map(
    (adds): Settling => ({ written: MOSTLY, isSo: (says) => saysAny(says, GIVEN) && !says.has('perUnit'), adds }),
  ),
  ...(['drivers', 'trucks'] as const).map(
    (drops): Settling => ({
      written: MOSTLY,
      isSo: (says) => saysAny(says, GIVEN) && says.has('average') && says.has('trips'),
      drops,
    }),
  ),
  // "Our three most expensive trips" cost most, but trucks have a value, too.
  {
    written: /\b(?:expensive|ghali|bei juu|costl(?:y|ier|iest)|dear(?:er|est)?)\b/i,
    isSo: (says) =>
      !says.has('expenses') && (saysAny(says, ['trips', 'thisTrip']) || (says.has('trucks') && !says.has('amount'))),
    adds: 'expenses',
  },
  // "Trips that left yesterday, which cost most?"
  {
    written: /\b(?:safari|trips?)\b/i,
    isSo: (says) => says.has('wentOut') && says.has('trips') && says.has('expenses'),
    drops: 'wentOut',
    adds: 'began',
  },
  // "Gharama mpya za jana": only trips begin.
  {
    written: /^(?!.*\b(?:safari|trips?|journeys?)\b)/i,
    isSo: (says) => says.has('began') && says.has('expenses'),
    drops: 'began',
  },
  // "Who got new tyres?": whatever is bought is new.
  {
    written: /\bnew\s+(?:ty?res?|tires?|spares?|batter\w+|parts)\b/i,
    isSo: (says) => says.has('began') && saysAny(says, COST_TYPES),
    drops: 'began',
  },
  // "Supplier mpya wa matairi"
  {
    written: /^(?!.*\b(?:safari|trips?|journeys?)\b)/i,
    isSo: (says) => says.has('began') && saysAny(says, COST_TYPES),
    adds: 'other',
  },
  // "Bima za magari au service contract, ipi kubwa?" holds two kinds of costs against each other, and no trucks.
  {
    written: /\b(?:truck|vehicle|lorry) insurances?\b|\bbima za (?:ma)?(?:gari|lori)\b(?!\s+(?:gani|[iy]a?pi))/i,
    isSo: (says) => says.has('insurance') && says.has('serviced'),
    drops: 'trucks',
  },
  // "Nani alinunuliwa matairi?": it was bought for a truck, and not from whom is asked.
  {
    written: FOR_WHOM,
    isSo: (says) => says.has('who') && saysAny(says, ['diesel', 'tyres', 'spares', 'repair']),
    drops: 'who',
    adds: 'trucks',
  },
  // "Mafuta tuliyowauzia" of a supplier were a cost here.
  { written: /uzia\b/i, isSo: (says) => saysAny(says, COST_TYPES), drops: 'income' },
  // "Per trip on average" shares, and lists nothing.
  { written: /./, isSo: (says) => says.has('average'), drops: 'each' },
];
