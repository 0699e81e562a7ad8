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
  // "Congo wanatumia hela gani?"
  /\bwa?na?tumia\s+(?:hela|pesa|fedha|sarafu)\s+(?:gani|ipi)\b|\bhutumia\s+(?:hela|pesa|fedha|sarafu)\s+(?:gani|ipi)\b|\bcurrency\b/i,
  // "What is a good profit margin?"
  /\ban?\s+(?:good|fair|normal|reasonable|healthy)\b/i,
  // "Mpaka uko wazi?"
  /\bmpaka(?:ni)?\b.*\b(?:uko|upo|ume\w+|uta\w+|una\w+)\s*(?:wazi|fungu\w*)?\b.*\b(?:wazi|fung\w+)\b|\bborder (?:is )?(?:open|closed)\b/i,
];

const PAID_AND_NOT =
  /\b\w*lipwa\s+(?:na|au|and|or)\s+(?:zile\s+)?(?:ambazo\s+)?(?:zisizo|hazija|haija)\w*lipwa\b|\b(?:zisizo|(?:ambazo\s+)?hazija)\w*lipwa\s+(?:na|au|and|or)\s+(?:zile\s+)?(?:zilizo|zime)\w*lipwa\b|\bpaid (?:and|or) (?:unpaid|open)\b|\b(?:unpaid|open) (?:and|or) paid\b/i;

const SETTLED: readonly Settling[] = [
  // "Amebeba mzigo wa nani?" asks for the customer.
  {
    written:
      /\b(?:mzigo|mizigo|cargo|load)\s+(?:[wy]a|of)\s+(?:nani|who)\b|\bwhose\s+(?:cargo|load)\b|\w*bebea\s+(?:mzigo\s+)?nani\b/i,
    isSo: (says) => says.has('who'),
    drops: 'who',
    adds: 'customers',
  },
  // "T 764 DHM ni ya nani?", "inamilikiwa na nani?"
  {
    written: /(?:\b[a-z]\s?\d{3}\s?[a-z]{3}|\b(?:gari|lori|truck)\b.*)\s+(?:hii\s+)?(?:ni\s+)?[yl]a\s+nani\b/i,
    isSo: (says) => says.has('who') && saysOnly(says, ['who', 'trucks', 'drivers', 'that']),
    drops: 'who',
    adds: 'owners',
  },
  { written: /mili?kiwa\b/i, isSo: (says) => says.has('owners') && says.has('who'), drops: 'who' },
  // "Lori lina safari?" asks for one that is under way.
  {
    written: /\b(?:i|li|a|zi|ya)na\s+(?:safari|trip)\b|\b(?:has|have)\s+(?:a|any)\s+trips?\b/i,
    isSo: (says) => says.has('trips') && !saysAny(says, ['when', 'last', 'count', 'closed']),
    adds: 'isOpen',
  },
  // "Nani ana invoice za zamani?": whoever asks so wants them paid.
  {
    written: /./,
    isSo: (says) => says.has('invoices') && says.has('longest') && !saysAny(says, ['paid', 'received', 'closed']),
    adds: 'unpaid',
  },
  // "Taarifa ambazo sijasoma"
  {
    written: /\b(?:sija|haija|hazija)som\w+|\bunread\b/i,
    isSo: (says) => says.has('report') && says.has('began'),
    drops: 'report',
    adds: 'notices',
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
    written: /\b(?:ana|nina|hu)lipwa\b/i,
    isSo: (says) => says.has('paid') && saysOnly(says, ['paid', 'that', 'drivers', 'staff', ...ASKS]),
    drops: 'paid',
    adds: 'salaries',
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
  // "Tulinunua nini?" asks for orders, "tulinunua mafuta ya ngapi?" for a cost.
  {
    written: /nunu[al]|\b(?:buy|bought|purchased?|purchases)\b/i,
    isSo: (says) => says.has('which') && says.has('expenses') && saysOnly(says, ['expenses', 'which', 'most', 'last']),
    drops: 'expenses',
    adds: 'orders',
  },
  // "Tuna matairi mangapi?" counts what lies in the store.
  {
    written: /\b(?:tuna|tunazo|tunayo|do we have|have we got)\b/i,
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
  // "Order ngapi zimebaki?" are those that aren't paid.
  { written: /baki/i, isSo: (says) => says.has('balance') && says.has('orders'), drops: 'balance', adds: 'unpaid' },
  // Who comes back to work was on leave.
  { written: /\bkazini\b/i, isSo: (says) => says.has('returning'), drops: 'returning', adds: 'leave' },
  // Border clearance is paid for; trucks only wait there.
  {
    written: /\bclearance\b/i,
    isSo: (says) => says.has('atBorder') && !saysAny(says, ON_THE_ROAD),
    adds: 'expenses',
  },
  // "Namba yake ni ipi?" of an invoice is no phone number.
  {
    written: /^(?!.*\b(?:simu|phone|e-?mail|contacts?|mawasiliano|tin|vrn)\b)/is,
    isSo: (says) => says.has('contact') && saysAny(says, ['invoices', 'orders', 'trips', 'trucks', 'trailers']),
    drops: 'contact',
  },
  // "Bei ya tairi" is that of one in the store.
  {
    written: /\b(?:bei|price) (?:ya|za|of) (?:\w+ )?(?:tairi|matairi|tyres?|spea|vipuri|spares?)\b/i,
    isSo: (says) => (says.has('tyres') || says.has('spares')) && !saysAny(says, ['trucks', 'expenses', 'orders']),
    adds: 'stock',
  },
  // "Nani hana mdhamini?"
  { written: /./, isSo: (says) => says.has('without') && says.has('guarantors'), drops: 'without', adds: 'nothing' },
  // Who sells at the lowest price isn't the one who has got least.
  {
    written: /\b(?:rahisi|nafuu|cheap\w*|bei (?:ya )?(?:chini|ndogo|kubwa|juu))\b/i,
    isSo: (says) => says.has('suppliers') && saysAny(says, COST_TYPES),
    adds: 'other',
  },
  // The lowest price is no smallest sum.
  {
    written: /\b(?:bei|prices?)\b/i,
    isSo: (says) => saysAny(says, ['most', 'least']) && saysAny(says, COST_TYPES) && !says.has('stock'),
    adds: 'other',
  },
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
  // "Customers who paid"
  {
    written: /\b(?:customers?|clients?)\s+(?:who|that|which)\s+(?:have\s+)?paid\b/i,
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
  // "Service contract imelipwa?" asks how it stands, as "zilizolipwa" chooses.
  {
    written: /\b(?:i|zi|li|ya)me(?:sha)?lipwa(?:\s+(?:zote|yote|lote))?(?:\s+(?:au|or)\b.*)?\W*$/i,
    isSo: (says) => says.has('paid') && saysAny(says, ['monthly', 'expenses', 'rent', 'office', ...COST_TYPES]),
    drops: 'paid',
  },
  // "Tulitumia ngapi kwenye matengenezo?" speaks of no truck that is there.
  {
    written: /\bkwenye (?:matengenezo|garage|gereji|workshop)\b/i,
    isSo: (says) => says.has('broken') && saysAny(says, ['expenses', 'paidOut']),
    drops: 'broken',
    adds: 'repair',
  },
  // "Gari zilizotengenezwa" were mended.
  {
    written: /tengenezw/i,
    isSo: (says) => says.has('made') && !saysAny(says, ['invoices', 'orders', 'payments', 'income']),
    drops: 'made',
    adds: 'repair',
  },
  // "Oktoba tumeingiza invoice za shilingi ngapi?": they were made, and not paid.
  {
    written: /\btu(?:li|me(?:sha)?)ingiza\b/i,
    isSo: (says) => says.has('received') && says.has('invoices'),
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
    isSo: (says) => saysOnly(says, ['howLong', 'that', 'drivers', 'staff', 'most', 'least', ...ASKS]),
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
  // "Hawajalipa kabisa" have paid nothing.
  { written: /\bha(?:wa)?jalipa kabisa\b/i, isSo: (says) => says.has('owed'), adds: 'nothing' },
  // How a debt has grown, no invoice tells.
  {
    written: /./,
    isSo: (says) => says.has('changed') && saysAny(says, ['debt', 'owed', 'owing']),
    adds: 'other',
  },
  // "Namba ya akaunti na tawi"
  { written: /./, isSo: (says) => says.has('contact') && says.has('banks'), drops: 'banks' },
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
  // "Tunasimamia malori mangapi yanayofanya kazi?" asks for the fleet, and not for what is on the road.
  {
    written: /\btuna(?:miliki|simamia)\b/i,
    isSo: (says) => says.has('trucks') && says.has('underWay') && saysOnly(says, ['trucks', 'underWay', ...ASKS]),
    drops: 'underWay',
  },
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
  return { ...read, says: new Set([...read.says].filter((said) => !BEFORE_NOW.includes(said))), periods: [] };
}
