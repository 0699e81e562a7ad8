import { PLACE_NAMES } from '../answers/logistics/places';
import { COST_TYPES } from '../answers/records/expenses';
import type { Meaning } from './meanings';

/** A word that means something else beside others. */
interface Settling {
  readonly written: RegExp;
  /** Among what else the message says. */
  readonly isSo: (says: ReadonlySet<Meaning>) => boolean;
  readonly drops?: Meaning;
  readonly adds?: Meaning;
}

const ASKS: readonly Meaning[] = ['which', 'who', 'count', 'amount'];
/** Each of them tells how much of it is paid. */
export const PAYABLE: readonly Meaning[] = [
  ...(['invoices', 'orders', 'monthly', 'serviced', 'expenses', 'rent', 'office'] as const),
  ...COST_TYPES,
];
/** Of these, the worst is the one with the most. */
const BAD: readonly Meaning[] = [
  ...(['owed', 'owing', 'debt', 'debtors', 'unpaid', 'late', 'standing', 'expenses', 'loss', 'broken'] as const),
  ...COST_TYPES,
];
const KINDS_OF_PAPER: readonly Meaning[] = ['comesa', 'latra', 'insurance', 'inspection', 'nssf', 'escort'];
const ON_THE_ROAD: readonly Meaning[] = ['trucks', 'drivers', 'where', 'who', 'howLong', 'standing'];

const saysAny = (says: ReadonlySet<Meaning>, words: readonly Meaning[]) => words.some((word) => says.has(word));
const saysOnly = (says: ReadonlySet<Meaning>, words: readonly Meaning[]) =>
  [...says].every((said) => words.includes(said));

const OF_MONEY: readonly Meaning[] = ['money', 'cash', 'banks', 'that', ...ASKS];

/** Which of those who sell diesel is the cheapest. */
const isOfStations = (says: ReadonlySet<Meaning>) =>
  says.has('diesel') &&
  saysAny(says, ['where', 'suppliers']) &&
  saysAny(says, ['most', 'least']) &&
  !says.has('trucks');

/** They ask for advice, for the news, or for whoever wrote something down: no list tells of it. */
const OF_NO_RECORD: readonly RegExp[] = [
  // "Tunahitaji madereva wangapi zaidi?"
  /\btunahitaji\b.*\w*ngapi\b|\bdo we need\b/i,
  // "What is the best truck to buy?", "tairi gani ni nzuri?"
  /\b(?:best|good|bora|nzuri)\b.*\b(?:to buy|to use|kununua|kutumia)\b|\b(?:tairi|mafuta|diesel|spea) (?:gani|ipi|zipi)\s+(?:ni\s+|yaliyo\s+)?(?:nzuri|bora|mazuri)\b/i,
  // "Nani aliingiza expense ya jana?"
  /\b(?:nani|who)\s+(?:(?:ali|ame|ka)(?:yeingiza|ingiza|andika|rekodi|post|weka|idhinisha)|entered|recorded|approved|posted)\b/i,
  // "Faida ya kuwa na malori mengi": what is good about it
  /\b(?:faida|hasara)\s+(?:ya|za)\s+ku[a-z]+/i,
  // "Dereva anaweza kufanya nini?", "nikubali?", "how do I …": whoever asks so wants advice.
  /\b(?:(?:a|ni|tu|wa|u)na?weza\s+ku\w+\s+nini|(?:ni|tu)(?:m|wa)?(?:fanyeje|fanye nini|seme nini|jibuje|mjibuje)|should (?:i|we)|how (?:do|can|should) (?:i|we|you)|what (?:should|would|can) (?:i|we|you|he|she|they))\b|\b(?:ni|tu)(?:m|wa)?(?:kubali|kubalie|katae|katalie)\b/i,
  // "Unanishauri nini kuhusu wateja wasiolipa?"
  /\bu(?:na|nge)(?:ni|tu)shauri\b.*\bkuhusu\b/i,
  // "Congo wanatumia hela gani?"
  /\bwa?na?tumia\s+(?:hela|pesa|fedha|sarafu)\s+(?:gani|ipi)\b|\bhutumia\s+(?:hela|pesa|fedha|sarafu)\s+(?:gani|ipi)\b|\bcurrency\b/i,
  // "GPS inafanyaje kazi?", "how does a letter of credit work?"
  /\b[a-z]+fanyaje kazi\b|\bhow (?:does|do|did) .*\bworks?\b|\b(?:inafanya|hufanya) kazi (?:vipi|je|namna gani)\b/i,
  // "What is a good profit margin?"
  /\ban?\s+(?:good|fair|normal|reasonable|healthy)\b/i,
  // "Mpaka uko wazi?"
  /\bmpaka(?:ni)?\b.*\b(?:u(?:ko|po|takuwa|nakuwa)\s+wazi|u(?:me|na|ta|li)(?:sha)?fung\w+)\b|\bborder (?:is )?(?:open|closed)\b/i,
];

const PAID_AND_NOT =
  /\b\w*lipwa\s+(?:na|au|and|or)\s+(?:zile\s+)?(?:ambazo\s+)?(?:(?:zisizo|hazija|haija)\w*lipwa|bado)\b|\b(?:zisizo|(?:ambazo\s+)?hazija)\w*lipwa\s+(?:na|au|and|or)\s+(?:zile\s+)?(?:zilizo|zime)\w*lipwa\b|\bpaid (?:and|or) (?:unpaid|open)\b|\b(?:unpaid|open) (?:and|or) paid\b/i;

const PAPERS = '(?:vibali|kibali|hati|nyaraka|papers|documents|docs|permits?)';
const A_KIND = '(?:ma)?(?:bima|insurances?|comesa|latra|inspections?)';
const PAPERS_AND_A_KIND = new RegExp(
  `\\b(?:${PAPERS}\\s+(?:\\w+\\s+)?(?:na|au|ama|and|or)\\s+${A_KIND}|${A_KIND}\\s+(?:\\w+\\s+)?(?:na|au|ama|and|or)\\s+${PAPERS})\\b(?!\\s+(?:[zy]a|of)\\b)`,
  'i',
);

/** "Cash in today", and no "cash in the bank". */
const movedBy = (way: string) =>
  new RegExp(
    String.raw`\b(?:cash|money)\s+${way}(?=\W*$|\s+(?:so far|today|yesterday|this|last|for|from|since|on|leo|jana|wiki|mwezi)\b)`,
    'i',
  );

const PASSED_TOWN = new RegExp(
  String.raw`\b\w+(?:li|me|mesha)(?:[yz]o|lo)?pita\s+(?:dar|${PLACE_NAMES.join('|')})\b`,
  'i',
);

const SETTLED: readonly Settling[] = [
  ...(['cash', 'money'] as const).flatMap((drops): readonly Settling[] => [
    { written: movedBy('in'), isSo: (says) => says.has(drops), drops, adds: 'received' },
    { written: movedBy('out'), isSo: (says) => says.has(drops), drops, adds: 'wentOut' },
    // "Money in QIM collections this month" came in then.
    {
      written:
        /^\W*(?:cash|money) in (?!(?:the|our|all|my|each|hand|banks?)\b).*\b(?:today|yesterday|this|last) ?(?:week|month|year)?\W*$/i,
      isSo: (says) => saysOnly(says, [drops, 'banks']),
      drops,
      adds: 'received',
    },
  ]),
  // "Tuliwatolea wamiliki shilingi ngapi?", but "tuliwatolea invoice"
  {
    written: /\btu(?:li|me(?:sha)?)(?:m|wa)tole(?:a|sha)\b/i,
    isSo: (says) => says.has('made') && !saysAny(says, ['invoices', 'orders', 'noInvoice']),
    drops: 'made',
    adds: 'paidOut',
  },
  // "Leo tumetoa shilingi ngapi?" is money that went out, and "tulipokea na kulipa ngapi?" asks for both ways.
  {
    written: /\btu(?:me|li)toa\s+(?:(?:shilingi|pesa|hela|fedha|dola)\b|\w*ngapi\b|kiasi\b)/i,
    isSo: (says) => saysOnly(says, ['made', 'received', ...OF_MONEY]),
    drops: 'made',
    adds: 'wentOut',
  },
  {
    written: /./,
    isSo: (says) => says.has('received') && says.has('paidOut') && saysOnly(says, ['received', 'paidOut', ...OF_MONEY]),
    drops: 'paidOut',
    adds: 'wentOut',
  },
  // "How many trips did we make?" asks for no money.
  // "How much did T 229 DFC make in September?"
  {
    written: /\bhow much (?:money )?(?:did|has|have|does|do)\s[^,.?]{1,40}?\s(?:make|made)\b/i,
    isSo: (says) => !says.has('payments'),
    adds: 'income',
  },
  // "Magari yaliyo gereji": they stand there, and cost nothing yet.
  {
    written: /\b(?:ya|li|i|zi)(?:li(?:yo|zo|lo|o)(?:ko|po)?|ko|po)\s+(?:kwenye\s+)?(?:gereji|garage|workshop)\b/i,
    isSo: (says) => says.has('repair') && !says.has('amount'),
    drops: 'repair',
    adds: 'broken',
  },
  // "Garage ipi imekula hela nyingi?" holds those who mend against each other, and not what was mended.
  {
    written: /\b(?:garage|gereji|fundi|workshop) (?:gani|ipi|zipi|yupi)\b|\bwhich (?:garages?|workshops?)\b/i,
    isSo: (says) => says.has('repair'),
    adds: 'suppliers',
  },
  // "Vitu gani vinakaribia kuisha?": papers end, and of things there are few left.
  ...[
    /\b[kv]i\p{L}*karibia kuisha\b/iu,
    /\b(?:sto(?:ck|re|o|u)|spea|vipuri|(?:ma)?tairi|tyres?)\b.*karibia kuisha\b|karibia kuisha\b.*\bsto(?:ck|re|o|u)\b/i,
  ].map(
    (written): Settling => ({
      written,
      isSo: (says) => says.has('expiring') && !saysAny(says, ['papers', ...KINDS_OF_PAPER]),
      drops: 'expiring',
      adds: 'least',
    }),
  ),
  // "Hati zinazokaribia?"
  {
    written: /\b(?:zi|i|ya|li)na[zyl]okaribia\W*$/i,
    isSo: (says) => saysOnly(says, ['papers', 'trucks', 'trailers', 'that', ...KINDS_OF_PAPER, ...ASKS]),
    adds: 'expiring',
  },
  // How many are left, whatever they are worth.
  {
    written: /\b\w*karibia kuisha\b|\b(?:run|running) (?:out|low)\b/i,
    isSo: (says) => says.has('least'),
    adds: 'balance',
  },
  // "Zilizopita Morogoro" have left it behind.
  { written: PASSED_TOWN, isSo: () => true, adds: 'passed' },
  // "How many litres did we take there?"
  { written: /\b(?:we|they|he|it) take\b/i, isSo: (says) => says.has('diesel') && says.has('lasts'), drops: 'lasts' },
  // "Which truck has been longest on its current trip?"
  {
    written: /./,
    isSo: (says) => says.has('thisTrip') && saysAny(says, ['longest', 'howLong']),
    drops: 'thisTrip',
    adds: 'underWay',
  },
  // "Ambazo tarehe bado haijafika": a day comes by itself.
  {
    written: /\b(?:tarehe|siku|muda|wakati)\s+(?:\w+\s+)?ha\w+jafika\b/i,
    isSo: (says) => says.has('notArrived'),
    drops: 'notArrived',
    adds: 'other',
  },
  // "Hela ya invoice haijaingia": no truck is awaited.
  {
    written: /\bha\p{L}+jaingia\b/iu,
    isSo: (says) => says.has('notArrived') && saysAny(says, ['money', 'payments', 'cash']),
    drops: 'notArrived',
    adds: 'owed',
  },
  // "Faida ukitoa gharama" is the profit, and so is what these leave of invoices or income.
  ...(['without', 'expenses'] as const).map(
    (drops): Settling => ({
      written: /\b(?:(?:[ut]u?ki|ku)?(?:toa|ondoa)|minus|less)\s+(?:\w+\s+)?(?:gharama|matumizi|costs?|expenses)\b/i,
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
  // "Due this week": no invoice tells until when it shall be paid.
  {
    written: /\bdue\s+(?:by|on|before|in|this|next|today|tomorrow|wiki|mwezi|leo|kesho)\b/i,
    isSo: (says) => says.has('unpaid'),
    adds: 'other',
  },
  // "Hayana bima halali" asks for what is over, and who has a valid one, no list tells.
  {
    written: /\b(?:valid|hai|halali)\b/i,
    isSo: (says) => says.has('expired') && says.has('expiring'),
    drops: 'expiring',
  },
  {
    written:
      /^(?!.*\b[a-z]\s?\d{3}).*\b(?:with|have|[yzwl]enye|(?:zi|ya|i|li)na)\s+(?:\w+\s+){0,2}(?:valid|hai|halali)\b/i,
    isSo: (says) => says.has('expiring') && saysAny(says, ['papers', ...KINDS_OF_PAPER]),
    adds: 'other',
  },
  // "Half a month" is no part that was paid.
  {
    written: /\b(?:nusu (?:ya )?|half (?:of )?(?:an? |the )?)(?:mwezi|mwaka|month|year)\b/i,
    isSo: (says) => says.has('half'),
    drops: 'half',
    adds: 'other',
  },
  // "Available balance"
  { written: /./, isSo: (says) => says.has('free') && says.has('balance'), drops: 'free' },
  // "How much do we have available with them?"
  ...(['adds', 'drops'] as const).map(
    (change): Settling => ({
      written: /\bhow much\b.*\bavailable\b|\bavailable with\b/i,
      isSo: (says) => says.has('free') && saysOnly(says, ['free', 'balance', 'money', 'that', ...ASKS]),
      [change]: change === 'adds' ? 'balance' : 'free',
    }),
  ),
  // "Tumeingiza malipo ya invoice ngapi?" asks for payments, and "transfers made today" for transfers.
  {
    written: /./,
    isSo: (says) =>
      says.has('payments') && says.has('invoices') && !saysAny(says, ['open', 'unpaid', 'owing', 'paidOut', 'owed']),
    drops: 'made',
    adds: 'received',
  },
  { written: /./, isSo: (says) => says.has('transfers') && says.has('made'), drops: 'made' },
  // "Matumizi yake yalifika wapi?", "tuna salio kubwa wapi?"
  {
    written: /fika wapi\b/i,
    isSo: (says) => says.has('where') && saysAny(says, ['expenses', 'personal', 'debt', 'income', 'salaries']),
    drops: 'where',
    adds: 'amount',
  },
  { written: /./, isSo: (says) => says.has('balance') && says.has('suppliers') && says.has('most'), drops: 'where' },
  // "Amebeba mzigo wa nani?" asks for the customer.
  {
    written:
      /\b(?:mzigo|mizigo|cargo|load)\b[^,.?]*\s(?:[wy]a|of)\s+(?:nani|who)\b|\bwhose\s+(?:cargo|load)\b|\w*bebea\s+(?:mzigo\s+)?nani\b/i,
    isSo: (says) => says.has('who'),
    drops: 'who',
    adds: 'customers',
  },
  // "T 764 DHM ni ya nani?", "mwenye T 617 DAR nani", "inamilikiwa na nani?"
  {
    written:
      /\bmwenye\s+(?:gari\s+|lori\s+)?(?:hii\s+)?[a-z]\s?\d{3}\s?[a-z]{3}\b|(?:\b[a-z]\s?\d{3}\s?[a-z]{3}|\b(?:gari|lori|truck)\b.*)\s+(?:hii\s+)?(?:ni\s+)?[yl]a\s+nani\b/i,
    isSo: (says) => says.has('who') && saysOnly(says, ['who', 'trucks', 'drivers', 'that']),
    drops: 'who',
    adds: 'owners',
  },
  { written: /mili?kiwa\b/i, isSo: (says) => says.has('owners') && says.has('who'), drops: 'who' },
  // "Lori lina safari?" asks for one that is under way.
  {
    written: /\b(?:i|li|a|zi|ya)na\s+(?:safari|trip)\b|\b(?:has|have)\s+(?:a|any)\s+trips?\b/i,
    isSo: (says) =>
      says.has('trips') && !saysAny(says, ['when', 'last', 'count', 'closed', 'noInvoice', 'most', 'least']),
    adds: 'isOpen',
  },
  // "Nani ana invoice za zamani?": whoever asks so wants them paid.
  {
    written: /./,
    isSo: (says) => says.has('invoices') && says.has('longest') && !saysAny(says, ['paid', 'received', 'closed']),
    adds: 'unpaid',
  },
  // "Gari imefikia wapi?", but "deni limefikia wapi?"
  {
    written: /(?:\b[a-z]\s?\d{3}\s?[a-z]{3}\b|\b(?:gari|lori|truck|mzigo|safari|trip|dereva)\b).*\b\w*mefikia wapi\b/i,
    isSo: (says) => says.has('amount'),
    drops: 'amount',
    adds: 'where',
  },
  // "Miadi yangu ni lini?"
  {
    written:
      /\b(?:meeting|mkutano|miadi|appointment)\b.*\b(?:lini?|when|saa ngapi|what time)\b|\b(?:when|what time)\b.*\b(?:meeting|appointment)\b/i,
    isSo: () => true,
    adds: 'tasks',
  },
  ...KINDS_OF_PAPER.map(
    (drops): Settling => ({
      written: /\b(?:meeting|mkutano|miadi|appointment)\b/i,
      isSo: (says) => says.has('tasks'),
      drops,
    }),
  ),
  // "What did Mariam withdraw?"
  { written: /\bdid\b.*\bwithdraw\b/i, isSo: (says) => says.has('withdrawals'), drops: 'withdrawals', adds: 'took' },
  // "Does Karanga owe us anything?", "do we owe Ulinzi anything?"
  {
    written: /\b(?:owes?|owed?)\b(?! not\b).*\banything\b|\b(?:ana|wana|tuna)daiwa\b.*\bchochote\b/i,
    isSo: (says) => says.has('nothing') && saysAny(says, ['owed', 'owing']),
    drops: 'nothing',
  },
  // "Mteja anataka gari …, zipi ziko free?" only tells for whom it is.
  {
    written: /\b(?:mteja|customer|client)\s+(?:wetu\s+)?(?:ana(?:taka|hitaji|omba)|wants|needs)\b/i,
    isSo: (says) => saysAny(says, ['trucks', 'free', 'trailers', 'drivers']),
    drops: 'customers',
  },
  // "How many of our trucks are active?"
  ...(['isOpen', 'underWay'] as const).map(
    (drops): Settling => ({
      written: /\bactive\b/i,
      isSo: (says) => says.has('trucks') && says.has(drops) && !says.has('trips'),
      drops,
      adds: 'inUse',
    }),
  ),
  // "Gharama za matairi, bila oda za stoo": the costs of trips hold neither these nor salaries.
  ...(['without', 'orders', 'stock', 'salaries'] as const).map(
    (drops): Settling => ({
      written:
        /\b(?:bila|without|except|isipokuwa|ukitoa|sio|not)\s+(?:za\s+)?(?:oda|order|orders|agizo|maagizo|mishahara|salaries)\b/i,
      isSo: (says) => says.has('expenses') || saysAny(says, COST_TYPES),
      drops,
    }),
  ),
  // "Trela iliyofungwa kwenye T 617 DAR" hangs there.
  { written: /fungwa\b/i, isSo: (says) => says.has('trailers') && says.has('closed'), drops: 'closed' },
  // "Tairi zimefungwa gari zipi?" were put on these trucks.
  {
    written: /fung(?:w|i)\w*\b/i,
    isSo: (says) => says.has('closed') && saysAny(says, ['tyres', 'spares']) && !says.has('trips'),
    drops: 'closed',
  },
  // "How old is the oldest one?": its line tells.
  {
    written: /\b(?:oldest|zamani)\b/i,
    isSo: (says) => says.has('longest') && says.has('howLong') && !says.has('invoices'),
    drops: 'howLong',
  },
  // "T 504 DWS bado inatumika?"
  {
    written: /\bbado\s+\w*natumika\b|natumika\s+(?:bado|tena|au)\b/i,
    isSo: (says) => says.has('expenses'),
    drops: 'expenses',
    adds: 'inUse',
  },
  // "Muhtasari wa madeni tunayodaiwa"
  { written: /./, isSo: (says) => says.has('owing') && says.has('debt'), drops: 'report' },
  // "Who earns the most?", but "who earns us the most?"
  {
    written: /\bwho earns(?! us\b)/i,
    isSo: (says) => says.has('income'),
    drops: 'income',
    adds: 'salaries',
  },
  // "Parking fees", but "bank fees"
  { written: /./, isSo: (says) => says.has('fees') && saysAny(says, COST_TYPES), drops: 'fees' },
  // "Kazi gani imepitiliza tarehe kwangu?", "nina kazi gani?"
  {
    written: /\bkazi\b.*(?:\b(?:kwangu|zangu|yangu|nimepewa)|takiwa)\b/i,
    isSo: () => true,
    drops: 'trips',
    adds: 'tasks',
  },
  { written: /./, isSo: (says) => says.has('tasks') && says.has('expired'), drops: 'expired', adds: 'late' },
  // "Gari zipi zimepitiliza siku kwenye safari?"
  {
    written: /pit(?:a|iliza) (?:tarehe|muda|siku)\b/i,
    isSo: (says) => says.has('expired') && says.has('trips'),
    drops: 'expired',
    adds: 'late',
  },
  // "Taarifa ambazo sijazisoma"
  {
    written: /\b(?:sija|haija|hazija)(?:zi|i)?som\w+|\bunread\b/i,
    isSo: (says) => says.has('report'),
    drops: 'report',
    adds: 'notices',
  },
  { written: /\bsija(?:zi|i)?som\w+/i, isSo: (says) => says.has('notices'), adds: 'began' },
  // "Gari ipi ilitumia diesel zaidi kila mwezi?" asks for no monthly expenses.
  ...(['drops', 'adds'] as const).map(
    (change): Settling => ({
      written: /(?<!\b(?:[zy]a|gharama|matumizi)\s+)\bkila mwezi\b/i,
      isSo: (says) => says.has('most') && saysAny(says, ['trucks', 'expenses', ...COST_TYPES]),
      [change]: change === 'adds' ? 'months' : 'monthly',
    }),
  ),
  // "Bili za kila mwezi", "bili za bima" are no invoices of customers.
  {
    written: /\bbil(?:i|ls?)\b/i,
    isSo: (says) => says.has('invoices') && saysAny(says, ['monthly', 'insurance', 'rent', 'office', ...COST_TYPES]),
    drops: 'invoices',
  },
  // "Wateja wanatudai… yaani deni lao kwetu": whose debt it is says it best.
  {
    written: /\b(?:deni|madeni) (?:lao|yao)\b/i,
    isSo: (says) => says.has('customers') && says.has('owing'),
    drops: 'owing',
    adds: 'owed',
  },
  // "Zinasubiri kushusha" have arrived, and don't do it yet.
  {
    written:
      /\b(?:\w*(?:subiri|ngoja|ngojea)|ha(?:zi|i|ya|li)jaanza|waiting|about)\s+(?:to\s+(?:be\s+)?)?(?:ku)?(?:shush|offload|unload)\w*/i,
    isSo: (says) => says.has('offloading') || says.has('offloaded'),
    drops: 'offloading',
    adds: 'notOffloaded',
  },
  // "Halima analipwa ngapi?" asks what somebody earns.
  {
    written: /\b(?:ana|wana|nina|hu)lipwa\b/i,
    isSo: (says) => says.has('paid') && saysOnly(says, ['paid', 'that', 'drivers', 'staff', ...ASKS]),
    drops: 'paid',
    adds: 'salaries',
  },
  // "Matairi njiani tumetumia ngapi?": trips cost it, and no truck is asked for.
  {
    written: /\b(?:njiani|barabarani)\b.*\b(?:tu(?:me|li)(?:tumia|lipa)|gharama)\b/i,
    isSo: (says) => saysAny(says, COST_TYPES) && !saysAny(says, ['trucks', 'trips', 'drivers', 'where']),
    drops: 'underWay',
  },
  // "Yanayosubiri kupangiwa kazi" have no customer yet.
  {
    written: /\w*(?:subiri|ngoja|ngojea)\s+kupangiwa\b|\bwaiting (?:for (?:an )?|to be )allocat/i,
    isSo: (says) => says.has('allocated'),
    drops: 'waiting',
    adds: 'noCustomer',
  },
  // "Tulihamisha dola ngapi kwenda shilingi?" lay in our own accounts: suppliers have shillings only.
  {
    written: /\b(?:dola|dollars?|usd)\b.*\b(?:shilingi|shillings|tzs|tsh)\b/i,
    isSo: (says) => says.has('transfers'),
    drops: 'goingTo',
    adds: 'banks',
  },
  ...OF_NO_RECORD.map((written): Settling => ({ written, isSo: () => true, adds: 'other' })),
  // "Safari moja inaingiza kiasi gani?"
  {
    written: /\bsafari moja\b|\bone trip\b|\ba (?:single )?trip\b/i,
    isSo: (says) => saysAny(says, ['income', 'expenses', ...COST_TYPES]) && says.has('trips'),
    adds: 'average',
  },
  // "Nipe mapato, gharama za safari na za mwezi": they are one kind of costs, and no trips.
  {
    written: /\bgharama za safari\b(?!\s+(?:ya|za|hii|hiyo)\b)|\btrip (?:costs|expenses)\b/i,
    isSo: (says) => says.has('expenses') && saysAny(says, ['income', 'profit']),
    drops: 'trips',
  },
  // The worst customer brings least, the worst debtor owes most.
  {
    written: /\b(?:worst|mbaya)\b/i,
    isSo: (says) => says.has('most') && !saysAny(says, BAD),
    drops: 'most',
    adds: 'least',
  },
  {
    written: /\b(?:worst|mbaya)\b/i,
    isSo: (says) => says.has('least') && saysAny(says, BAD),
    drops: 'least',
    adds: 'most',
  },
  // "Gari bora", "the best truck": nothing else tells what it is best at.
  {
    written: /\b(?:best|worst|bora|mbaya)\b/i,
    isSo: (says) => says.has('trucks') && saysOnly(says, ['trucks', 'most', 'least', 'companies', ...ASKS]),
    adds: 'profit',
  },
  // "Order za Oktoba ambazo bado"
  {
    written:
      /\b(?:ambazo|ambayo|zipi|zile)\s+bado\b(?!\s+(?:ha|i|zi|ya|li|wa|a|tu)\p{L}*(?:ja|na|me|ko|po|si)\p{L}*)/iu,
    isSo: (says) => saysAny(says, [...PAYABLE, 'insurance', 'salaries', 'payments']),
    adds: 'unpaid',
  },
  // "Gari ipi imekaa border sana?" asks for the longest stay.
  {
    written: /\b\w*(?:kaa|kwama|lala|simama)\b.*\b(?:sana|zaidi)\b/i,
    isSo: (says) => says.has('most') && saysAny(says, ['atBorder', 'standing', 'where', 'trucks']),
    drops: 'most',
    adds: 'longest',
  },
  // "Unafika lini?": no record tells what will be.
  { written: /\b(?:u|i|zi|a|wa|ya|li)na(?:fika|wasili)\b.*\blini\b/i, isSo: () => true, adds: 'other' },
  // "Tuliongeza salio lini?"
  { written: /\btu(?:li|me)\p{L}*ongez/iu, isSo: (says) => says.has('topUps'), drops: 'balance' },
  // "Topup za Gurudumu", but "topup Gurudumu"
  { written: /\btop-?\s?ups?\s+(?:za|zote)\b/i, isSo: (says) => says.has('topUps'), adds: 'which' },
  // "Ilitoa ngapi, na zilienda wapi?": each line tells for whom it was.
  {
    written: /\bz?i(?:li|me)(?:kw)?enda wapi\b/i,
    isSo: (says) => says.has('where') && saysAny(says, ['wentOut', 'paidOut', 'withdrawals', 'money', 'payments']),
    drops: 'where',
    adds: 'which',
  },
  // "Deposit ya matairi": they were sold.
  {
    written: /\bdeposits?\b/i,
    isSo: (says) => says.has('received') && saysAny(says, COST_TYPES),
    drops: 'received',
    adds: 'income',
  },
  // "Service contracts zinazodaiwa" are what the company owes.
  ...(['drops', 'adds'] as const).map(
    (change): Settling => ({
      written: /\b(?:zi|i|ya)na[yz]odaiwa\b/i,
      isSo: (says) => saysAny(says, ['monthly', 'serviced', 'insurance', 'expenses', 'rent', ...COST_TYPES]),
      [change]: change === 'adds' ? 'unpaid' : 'owed',
    }),
  ),
  // "Selcom wamekata ada ngapi?"
  { written: /./, isSo: (says) => says.has('expired') && says.has('fees'), drops: 'expired' },
  // "Wangapi wana gari moja tu?": no list counts what each one has.
  {
    written: /\b(?:ana|wana|has|have)\s+\w+\s+(?:moja|mbili|tatu|one|two|three|\d+)\s+(?:tu|only)\b/i,
    isSo: (says) => says.size > 0,
    adds: 'other',
  },
  // "Gari liliingiza ngapi, likatumia ngapi na likabaki na ngapi?": trucks keep no money, and are left with a profit.
  {
    written: /\b(?:li|ya)(?:li|ka|me|na)?baki\p{L}* na\b/iu,
    isSo: (says) =>
      says.has('balance') && saysOnly(says, ['balance', 'trucks', 'income', 'expenses', 'that', 'money', ...ASKS]),
    adds: 'profit',
  },
  {
    written: /\btu(?:li|ka|me)?baki\p{L}* na\b|\bwhat(?:['’]?s| is| was) left\b/iu,
    isSo: (says) => says.has('expenses') && saysAny(says, ['income', 'received']),
    drops: 'received',
    adds: 'profit',
  },
  // "Imebaki faida ngapi?"
  { written: /./, isSo: (says) => says.has('profit') && says.has('balance'), drops: 'balance' },
  // "Tuliwaongezea lini?" asks for the last time.
  {
    written: /\btu(?:li|me)\w+ lini\b/i,
    isSo: (says) => says.has('when') && saysAny(says, ['topUps', 'paidOut']),
    adds: 'last',
  },
  // "School fees za owners" are no charges.
  {
    written: /\b(?:school|shule(?:ni)?)\b/i,
    isSo: (says) => says.has('fees') && saysOnly(says, ['fees', 'owners', 'took', 'expenses', 'most', 'each', ...ASKS]),
    drops: 'fees',
    adds: 'personal',
  },
  // "Bank charges": what Selcom takes is none.
  { written: /\b(?:banks?|benki)\b/i, isSo: (says) => says.has('fees'), adds: 'banks' },
  // "Engine inachemka, imeripotiwa?"
  {
    written: /\b[a-z]+(?:me(?:sha)?|li)ripotiwa\b|\breported\b/i,
    isSo: (says) => saysOnly(says, ['trucks', 'drivers', 'that', 'when', ...ASKS]),
    adds: 'broken',
  },
  // "Makato ya bank" are its fees.
  { written: /./, isSo: (says) => says.has('deducted') && says.has('banks'), drops: 'deducted', adds: 'fees' },
  // "Trip 1055 ililipwa na mteja?": customers pay invoices.
  {
    written: /lipwa na (?:mteja|wateja|customers?)\b|\bpaid by (?:the )?(?:customers?|clients?)\b/i,
    isSo: (says) => says.has('customers') && (says.has('paid') || says.has('unpaid')),
    drops: 'customers',
    adds: 'invoices',
  },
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
  // Whoever has trucks owns them.
  {
    written: /\bnani\s+(?:ana|mwenye|anamiliki)\b|\bwho\s+(?:has|owns)\b/i,
    isSo: (says) => says.has('trucks') && saysOnly(says, ['trucks', 'who', 'most', 'least', 'count']),
    drops: 'who',
    adds: 'owners',
  },
  {
    written: /\bmwenye\s+(?:ma)?gari\b/i,
    isSo: (says) =>
      says.has('owners') && saysAny(says, ['most', 'least']) && saysOnly(says, ['owners', 'who', 'most', 'least']),
    drops: 'who',
    adds: 'trucks',
  },
  // "Order ngapi zimebaki?", "kilichobaki kwenye invoice": what isn't paid.
  {
    written:
      /\b(?:orders?|oda|maagizo|agizo|invoices?|inv|ankara)\b.*baki|baki.*\b(?:orders?|oda|maagizo|agizo|invoices?|inv|ankara)\b/i,
    isSo: (says) => says.has('balance') && saysAny(says, ['orders', 'invoices']),
    drops: 'balance',
    adds: 'unpaid',
  },
  // "Nataka kuagiza battery, angalia store zimebaki ngapi": what shall be ordered isn't yet.
  {
    written: /\b(?:\w*taka|\w*hitaji|want(?:s|ed)? to|need to|going to)\s+(?:ku(?:agiza|nunua)|order|buy)\b/i,
    isSo: (says) => says.has('stock') && says.has('balance'),
    drops: 'orders',
  },
  // Who comes back to work was on leave: that day is asked for.
  { written: /\bkazini\b/i, isSo: (says) => says.has('returning'), drops: 'when', adds: 'leave' },
  // "Nani alichelewa kazini?": when people come to work, no record tells.
  {
    written: /\b(?:kazini|ofisini|(?:at|for|to) (?:the )?(?:work|office))\b/i,
    isSo: (says) => says.has('late') && !saysAny(says, ['trucks', 'trips']),
    adds: 'other',
  },
  // Border clearance is paid for; trucks only wait there.
  {
    written: /\bclearance\b/i,
    isSo: (says) => says.has('atBorder') && !saysAny(says, ON_THE_ROAD),
    adds: 'expenses',
  },
  // "Namba yake ni ipi?" of an invoice is no phone number.
  {
    written: /^(?!.*\b(?:simu|phone|e-?mail|contacts?|mawasiliano|tin|vrn)\b)/is,
    isSo: (says) =>
      says.has('contact') &&
      saysAny(says, ['invoices', 'orders', 'trips', 'trucks', 'trailers']) &&
      !saysAny(says, ['drivers', 'customers', 'suppliers', 'owners', 'staff']),
    drops: 'contact',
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
  // "Nani hana mdhamini?"
  { written: /./, isSo: (says) => says.has('without') && says.has('guarantors'), drops: 'without', adds: 'nothing' },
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
      saysAny(says, ['most', 'least']) && saysAny(says, COST_TYPES) && !says.has('stock') && !isOfStations(says),
    adds: 'other',
  },
  // "Mafuta wapi bei rahisi?": a litre is the same everywhere.
  { written: /\b(?:bei|rahisi|nafuu|ghali|prices?|cheap\w*|expensive)\b/i, isSo: isOfStations, adds: 'perUnit' },
  // "T 748 DUG imetengeneza invoice za ngapi?" was no repair.
  { written: /tengenez/i, isSo: (says) => says.has('repair') && says.has('invoices'), drops: 'repair', adds: 'made' },
  // "Which truck costs most, and who is its driver?" ranks the trucks.
  ...(['owners', 'drivers'] as const).map(
    (drops): Settling => ({
      written:
        /\b(?:gari|lori|truck|lorry)\b.*\b(?:(?:mmiliki|dereva) wake|its (?:owner|driver)|(?:owner|driver) of (?:that|the) (?:truck|lorry))\b/i,
      isSo: (says) => says.has('trucks') && saysAny(says, ['most', 'least']),
      drops,
    }),
  ),
  // "Siku gani tulitumia pesa nyingi?" holds the days against each other.
  {
    written: /\bsiku (?:gani|ipi)\b|\b(?:which|what) day\b/i,
    isSo: (says) => says.has('when') && saysAny(says, ['most', 'least']),
    drops: 'when',
    adds: 'days',
  },
  // "Wateja waliolipa nusu": their invoices tell it.
  {
    written: /./,
    isSo: (says) => says.has('half') && says.has('received'),
    drops: 'received',
    adds: 'invoices',
  },
  // "Customers who paid"
  {
    written: /\b(?:customers?|clients?)\s+(?:(?:who|that|which)\s+)?(?:have\s+|has\s+)?paid\b/i,
    isSo: (says) => says.has('paid') && !says.has('invoices'),
    drops: 'paid',
    adds: 'received',
  },
  // "Safari ya Kigali hutumia mafuta kiasi gani?" asks what one mostly takes.
  { written: /\bhutumia\b/i, isSo: (says) => says.has('expenses') && says.has('trips'), adds: 'average' },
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
  // "Our three most expensive trips" cost most.
  {
    written: /\b(?:expensive|ghali)\b/i,
    isSo: (says) => saysAny(says, ['trips', 'trucks']) && !saysAny(says, ['expenses', 'amount']),
    adds: 'expenses',
  },
  // Who works here earns a salary.
  {
    written: /./,
    isSo: (says) =>
      says.has('income') &&
      saysAny(says, ['staff', 'office', 'drivers']) &&
      !saysAny(says, ['expenses', 'trucks', 'trips']),
    drops: 'income',
    adds: 'salaries',
  },
  // "Service contract ishalipwa?" asks how they all stand, as "zilizolipwa" chooses.
  {
    written:
      /(?<!\bamba[a-z]+\s)\b(?:i|zi|li|ya)(?:me(?:sha)?|(?:li)?sha)lipwa(?:\s+(?:zote|yote|lote))?(?:\s+(?:au|or)\b.*)?\W*$|^\W*(?:is|are|was|were|has|have)\s.*\bpaid\W*$/i,
    isSo: (says) => says.has('paid') && saysAny(says, PAYABLE) && !saysAny(says, [...ASKS, 'share']),
    drops: 'paid',
  },
  // "Tulitumia ngapi kwenye matengenezo?" speaks of no truck that is there.
  {
    written: /\bkwenye (?:matengenezo|garage|gereji|workshop)\b/i,
    isSo: (says) => says.has('broken') && saysAny(says, ['expenses', 'paidOut']),
    drops: 'broken',
    adds: 'repair',
  },
  // "Gari gani inatusumbua kwa repair, kwa pesa?" asks for costs, and not for what was reported.
  {
    written: /./,
    isSo: (says) =>
      says.has('broken') && says.has('repair') && saysAny(says, ['money', 'amount', 'expenses', 'paidOut']),
    drops: 'broken',
    adds: 'expenses',
  },
  // "Invoice kubwa kuliko zote ni ya nani?", "ipi kubwa?" ask for that one, and whose it is stands in its line.
  ...(['who', 'customers'] as const).map(
    (drops): Settling => ({
      written:
        /(?:^|\b(?:invoice|ankara|order|oda|malipo))\W*(?:ma)?(?:kubwa|ndogo|dogo)\b.*\b[yl]a\s+(?:nani|mteja gani|supplier gani)\W*$|^\W*(?:na\s+)?ipi\s+(?:\S+\s+)?(?:kubwa|ndogo)\b/i,
      isSo: (says) => saysAny(says, ['invoices', 'orders', 'received', 'payments']) && saysAny(says, ['most', 'least']),
      drops,
    }),
  ),
  // "Charges kiasi gani kwa mwezi?": of each month
  {
    written: /\bkwa mwezi\b(?!\s+(?:huu|uliopita|ujao|wa\b|\d))/i,
    isSo: (says) =>
      saysAny(says, ['fees', 'expenses', 'received', ...COST_TYPES]) && !saysAny(says, ['deducted', 'loans']),
    adds: 'months',
  },
  // "Vichwa vyetu": only papers are told of the truck or of its trailer.
  {
    written: /./,
    isSo: (says) => says.has('horses') && !saysAny(says, ['papers', ...KINDS_OF_PAPER]),
    adds: 'trucks',
  },
  {
    written: /./,
    isSo: (says) => says.has('horses') && says.has('trucks') && !saysAny(says, ['papers', ...KINDS_OF_PAPER]),
    drops: 'horses',
  },
  // "Yapi yamekaa tu?"
  {
    written: /\b(?:i|zi|ya|li)(?:me|li|na)(?:yo|zo|lo)?kaa\s+(?:tu|bure)(?=\W*$|\s*[,.;?])/i,
    isSo: (says) => saysOnly(says, ['trucks', 'underWay', 'noTrip', 'that', ...ASKS]),
    adds: 'noTrip',
  },
  // "Umoja bado dola ngapi?"
  {
    written: /\bbado\s+(?:(?:dola|usd|sh|tsh|tzs|shilingi|hela|pesa)\s+ngapi|kiasi gani)\b/i,
    isSo: (says) => saysOnly(says, ASKS),
    adds: 'unpaid',
  },
  // "Insurance ya truck tu", "truck insurance": not those of trailers
  {
    written:
      /\b(?:trucks?|lori|malori|gari|magari)\s+(?:tu|only|pekee)\b|\bonly\s+trucks?\b|\btruck (?:insurance|comesa|latra)\b|\b(?:insurance|comesa|latra) truck\b/i,
    // What isn't paid is a cost of each month.
    isSo: (says) =>
      saysAny(says, ['papers', ...KINDS_OF_PAPER]) &&
      !saysAny(says, ['trailers', 'monthly', 'amount', 'paid', 'unpaid', 'paidOut', 'owing', 'debt']),
    drops: 'trucks',
    adds: 'horses',
  },
  // "Vibali au bima zinazoisha": of all papers, these are a part.
  ...KINDS_OF_PAPER.map(
    (drops): Settling => ({ written: PAPERS_AND_A_KIND, isSo: (says) => says.has('papers') && says.has(drops), drops }),
  ),
  // "Za truck tu, bila trela"
  { written: /./, isSo: (says) => says.has('horses') && says.has('noTrailer'), drops: 'noTrailer' },
  // "Gharama za trip iliyopo njiani"
  ...(['underWay', 'trips'] as const).map(
    (drops): Settling => ({
      written: /\b(?:safari|trip)\b/i,
      isSo: (says) => says.has('expenses') && saysAny(says, ['underWay', 'thisTrip']),
      drops,
      adds: 'thisTrip',
    }),
  ),
  // "Gari zilizotengenezwa" were mended.
  {
    written: /tengenezw/i,
    isSo: (says) => says.has('made') && !saysAny(says, ['invoices', 'orders', 'payments', 'income']),
    drops: 'made',
    adds: 'repair',
  },
  // "Kopa walipokea invoice gani?": they got them, and we got no money.
  {
    written: /(?<!\p{L})(?:a|wa)(?:li|me|mesha)poke\p{L}+/iu,
    isSo: (says) => says.has('received') && says.has('invoices') && !says.has('payments'),
    drops: 'received',
    adds: 'made',
  },
  // "Oktoba tumeingiza invoice za shilingi ngapi?": they were made, and not paid.
  {
    written: /\btu(?:li|me(?:sha)?)ingiza\b/i,
    isSo: (says) => says.has('received') && says.has('invoices') && !says.has('payments'),
    drops: 'received',
    adds: 'made',
  },
  // "Invoice zilizopita siku 30" wait to be paid.
  {
    written: /(?:pita|pitiliza) (?:siku|muda|wiki|mwezi)\b|\boverdue\b/i,
    isSo: (says) => says.has('invoices') && !says.has('paid'),
    adds: 'unpaid',
  },
  // "Nani mkataba wake unaisha?"
  {
    written: /\bmkataba\b/i,
    isSo: (says) => says.has('onContract') && saysAny(says, ['expiring', 'expired']),
    drops: 'onContract',
    adds: 'contracts',
  },
  ...(['contracts', 'expiring'] as const).map(
    (adds): Settling => ({ written: /maliz\w* mkataba\b/i, isSo: () => true, drops: 'onContract', adds }),
  ),
  // "Unpaid supplier bills" are what the company owes.
  {
    written: /./,
    isSo: (says) => says.has('suppliers') && says.has('invoices') && saysAny(says, ['unpaid', 'owing', 'debt']),
    drops: 'invoices',
    adds: 'owing',
  },
  { written: /./, isSo: (says) => says.has('suppliers') && says.has('owing'), drops: 'unpaid' },
  { written: /\bwill\b.*\bpay\b/i, isSo: (says) => says.has('pay'), drops: 'pay', adds: 'willPay' },
  // "Insurance tunadaiwa miezi mingapi?" counts what is unpaid.
  {
    written: /\bmiezi mingapi\b|\bhow many months\b/i,
    isSo: (says) => saysAny(says, ['owing', 'unpaid', 'debt']),
    drops: 'howLong',
    adds: 'count',
  },
  // "Order ambazo hatujamalizia"
  {
    written: /\bhatuja(?:zi)?mali[zs]/i,
    isSo: (says) => says.has('orders') && says.has('isOpen'),
    drops: 'isOpen',
    adds: 'unpaid',
  },
  // "Ile 18m ya truck owners imepita?" asks how it stands at the bank.
  {
    written: /\b(?:i|zi)me(?:sha)?pita\W*$/i,
    isSo: (says) => saysOnly(says, ['owners', 'suppliers', 'customers', 'that', 'money', 'banks', 'payments']),
    adds: 'movements',
  },
  // "Did Karanga pay today?"
  {
    written: /\b(?:did|has|have|does|do)\b(?! we\b).*\bpay\b/i,
    isSo: (says) => says.has('pay'),
    drops: 'pay',
    adds: 'received',
  },
  // "Nani mfanyakazi bora?": no record tells.
  {
    written: /./,
    isSo: (says) =>
      saysAny(says, ['most', 'least']) && says.has('staff') && saysOnly(says, ['staff', 'most', 'least', ...ASKS]),
    adds: 'other',
  },
  // "COMESA ni nini?" asks what it is, and for none of the company's.
  {
    written: /^\W*(?:[a-z]+ ni (?:nini|kitu gani)|what(?:['’]?s| is) (?:an? |the )?[a-z]+)\W*$/i,
    isSo: (says) => saysAny(says, KINDS_OF_PAPER),
    adds: 'other',
  },
  // "Umri wa Juma"
  {
    written: /\bumri\b/i,
    isSo: (says) =>
      saysOnly(says, ['howLong', 'that', 'drivers', 'staff', 'trucks', 'trailers', 'most', 'least', ...ASKS]),
    adds: 'other',
  },
  // "How many trucks did we buy?" asks for no cost of theirs.
  {
    written: /nunu[al]|\b(?:buy|bought)\b/i,
    isSo: (says) => says.has('trucks') && saysOnly(says, ['expenses', 'trucks', ...ASKS]),
    adds: 'other',
  },
  // "Aging ya wateja"
  { written: /\bage?ing\b/i, isSo: (says) => says.has('howLong') && says.has('customers'), adds: 'owed' },
  // How a debt has grown, no invoice tells.
  {
    written: /./,
    isSo: (says) => says.has('changed') && saysAny(says, ['debt', 'owed', 'owing']),
    adds: 'other',
  },
  // "Account number ya QIM" is no phone number.
  {
    written: /\b(?:acc(?:ount)?|akaunti|swift|tawi|branch)\b/i,
    isSo: (says) => says.has('contact'),
    adds: 'banks',
  },
  // "Mbona gharama ni kubwa hivyo?": what they were for tells why.
  {
    written: /\b(?:mbona|kwa ?nini|why|sababu gani)\b/i,
    isSo: (says) => says.has('why') && says.has('expenses') && !says.has('or'),
    drops: 'why',
    adds: 'kinds',
  },
  {
    written: /\b(?:mbona|kwa ?nini|why|sababu gani)\b/i,
    isSo: (says) => says.has('kinds') && says.has('expenses') && says.has('most'),
    drops: 'most',
  },
  // "Jana zilitoka kiasi gani na kwa nini?": so do the lines of what went out.
  {
    written: /\b(?:kwa ?nini|why|sababu gani)\b/i,
    isSo: (says) => says.has('why') && says.has('wentOut') && saysAny(says, ['amount', 'money', 'banks']),
    drops: 'why',
  },
  // "Supplier gani anatudai kuliko wote?"
  {
    written: /\bkuliko (?:w|z|y)ote\b|\bthan (?:all|any) others?\b/i,
    isSo: (says) => !saysAny(says, ['most', 'least', 'longest', 'last']),
    adds: 'most',
  },
  // "Nina swali kidogo"
  {
    written: /\bkidogo\b/i,
    isSo: (says) => says.has('least') && !saysAny(says, ['which', 'who', 'each']),
    drops: 'least',
  },
  // "Hajalipa chochote" asks for payments that there aren't, and not for debts.
  { written: /./, isSo: (says) => says.has('nothing') && says.has('owed'), drops: 'owed', adds: 'received' },
  {
    written: /./,
    isSo: (says) => says.has('nothing') && says.has('unpaid') && says.has('customers'),
    drops: 'unpaid',
    adds: 'received',
  },
  { written: /./, isSo: (says) => says.has('nothing') && says.has('owing'), drops: 'owing', adds: 'paidOut' },
  // "Ambao hawajalipa kitu Oktoba"
  {
    written: /\b(?:ambao|wasio\p{L}*)\b/iu,
    isSo: (says) => says.has('nothing') && says.has('received') && !saysAny(says, ['customers', 'who']),
    adds: 'who',
  },
  // "Lori gani haijaweka mafuta?"
  {
    written: /./,
    isSo: (says) => says.has('notPosted') && saysAny(says, COST_TYPES),
    drops: 'notPosted',
    adds: 'nothing',
  },
  // "Mteja gani hana invoice?"
  {
    written: /./,
    isSo: (says) => says.has('noInvoice') && says.has('customers') && !says.has('trips'),
    adds: 'nothing',
  },
  { written: /./, isSo: (says) => says.has('noInvoice') && says.has('nothing'), drops: 'noInvoice', adds: 'invoices' },
  // "Imesajiliwa kwa jina gani?"
  { written: /sajiliwa\b|\bregistered\b/i, isSo: (says) => says.has('began'), drops: 'began', adds: 'companies' },
  // "Zilizolipwa na zisizolipwa" in a file are all of them.
  ...(['paid', 'unpaid', 'owed'] as const).map(
    (drops): Settling => ({ written: PAID_AND_NOT, isSo: (says) => says.has('invoices') && says.has('file'), drops }),
  ),
  // "Customer balances" in a file are what they owe.
  {
    written: /./,
    isSo: (says) =>
      says.has('customers') && says.has('balance') && saysOnly(says, ['customers', 'balance', 'file', 'mail', ...ASKS]),
    drops: 'balance',
    adds: 'owed',
  },
  // "Mafuta tuliyowauzia" of a supplier were a cost here.
  { written: /uzia\b/i, isSo: (says) => saysAny(says, COST_TYPES), drops: 'income' },
  // "Per trip on average" shares, and lists nothing.
  { written: /./, isSo: (says) => says.has('average'), drops: 'each' },
];

/** "Dizeli, posho, kila kitu": the kinds are examples, and choose nothing. */
const AND_ALL_ELSE = /\b(?:kila kitu|everything|vyote|na kadhalika|n\.?k|etc)\b/i;

/** What the words of a message mean beside each other. */
export function settled(words: string, said: ReadonlySet<Meaning>): Set<Meaning> {
  const says = new Set(said);
  const types = COST_TYPES.filter((type) => says.has(type));
  if (types.length > 1 && AND_ALL_ELSE.test(words)) {
    for (const type of types) says.delete(type);
    says.add('expenses');
  }
  for (const { written, isSo, drops, adds } of SETTLED) {
    if (!written.test(words) || !isSo(says)) continue;
    if (drops) says.delete(drops);
    if (adds) says.add(adds);
  }
  return says;
}

const WHERE_NOW =
  /\b(?:sasa|saa hizi|now)\b[^,.?]*\b(?:[a-z]+[kp]o wapi|where)\b|\b(?:[a-z]+[kp]o wapi|where\b[^,.?]*)\s(?:kwa )?(?:sasa|saa hizi|right now|now)\b/i;
const BEFORE_NOW: readonly Meaning[] = [
  ...(['standing', 'atBorder', 'broken', 'late', 'arrived', 'loaded', 'wentOut'] as const),
  // Who told it
  'drivers',
];

/** "Jana lilikwama mpakani, sasa liko wapi?" asks for no other day, and says only why. */
export function ofNow<Read extends { words: string; says: ReadonlySet<Meaning>; plates: readonly string[] }>(
  read: Read,
): Read {
  if (read.plates.length !== 1 || !WHERE_NOW.test(read.words)) return read;
  const isAsked = (said: Meaning) => said === 'drivers' && saysAny(read.says, ['who', 'contact', 'call']);
  const says = [...read.says].filter((said) => !BEFORE_NOW.includes(said) || isAsked(said));
  return { ...read, says: new Set(says), periods: [] };
}
