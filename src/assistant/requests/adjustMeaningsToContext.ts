import { COST_TYPES } from '../answers/records/expenses';
import type { Meaning } from './meanings';

/** A word that changes its meaning because of other words in the message. */
interface Settling {
  readonly written: RegExp;
  /** Gets all meanings in the message. True if the rule applies. */
  readonly isSo: (says: ReadonlySet<Meaning>) => boolean;
  readonly drops?: Meaning;
  readonly adds?: Meaning;
}

const ASKS: readonly Meaning[] = ['which', 'who', 'count', 'amount'];
/** The worst of these has the most. The worst of anything else has the least. */
const BAD: readonly Meaning[] = [
  ...(['owed', 'owing', 'debt', 'debtors', 'unpaid', 'late', 'standing', 'expenses', 'loss', 'broken'] as const),
  ...COST_TYPES,
];
const KINDS_OF_PAPER: readonly Meaning[] = ['comesa', 'latra', 'insurance', 'inspection', 'nssf', 'escort'];
const ON_THE_ROAD: readonly Meaning[] = ['trucks', 'drivers', 'where', 'who', 'howLong', 'standing'];

const saysAny = (says: ReadonlySet<Meaning>, words: readonly Meaning[]) => words.some((word) => says.has(word));
const saysOnly = (says: ReadonlySet<Meaning>, words: readonly Meaning[]) =>
  [...says].every((said) => words.includes(said));

/** Questions for advice or news, or about who entered a record. No list can answer them. */
const OF_NO_RECORD: readonly RegExp[] = [
  // "How many more drivers do we need?"
  /\btunahitaji\b.*\w*ngapi\b|\bdo we need\b/i,
  // "What is the best truck to buy?"
  /\b(?:best|good|bora|nzuri)\b.*\b(?:to buy|to use|kununua|kutumia)\b|\b(?:tairi|mafuta|diesel|spea) (?:gani|ipi|zipi)\s+(?:ni\s+|yaliyo\s+)?(?:nzuri|bora|mazuri)\b/i,
  // "Who entered yesterday's expense?"
  /\b(?:nani|who)\s+(?:(?:ali|ame|ka)(?:yeingiza|ingiza|andika|rekodi|post|weka|idhinisha)|entered|recorded|approved|posted)\b/i,
  // "Faida ya kuwa na malori mengi" (the benefit of having many trucks): "faida" also means profit.
  /\b(?:faida|hasara)\s+(?:ya|za)\s+ku[a-z]+/i,
  // "Should I agree?" and "how do I …" ask for advice.
  /\b(?:(?:a|ni|tu|wa|u)na?weza\s+ku\w+\s+nini|(?:ni|tu)(?:m|wa)?(?:fanyeje|fanye nini|seme nini|jibuje|mjibuje)|should (?:i|we)|how (?:do|can|should) (?:i|we|you)|what (?:should|would|can) (?:i|we|you|he|she|they))\b|\b(?:ni|tu)(?:m|wa)?(?:kubali|kubalie|katae|katalie)\b/i,
  // "What currency do they use in Congo?"
  /\bwa?na?tumia\s+(?:hela|pesa|fedha|sarafu)\s+(?:gani|ipi)\b|\bhutumia\s+(?:hela|pesa|fedha|sarafu)\s+(?:gani|ipi)\b|\bcurrency\b/i,
  // "What is a good profit margin?"
  /\ban?\s+(?:good|fair|normal|reasonable|healthy)\b/i,
  // "Is the border open?"
  /\bmpaka(?:ni)?\b.*\b(?:uko|upo|ume\w+|uta\w+|una\w+)\s*(?:wazi|fungu\w*)?\b.*\b(?:wazi|fung\w+)\b|\bborder (?:is )?(?:open|closed)\b/i,
];

const PAID_AND_NOT =
  /\b\w*lipwa\s+(?:na|au|and|or)\s+(?:zile\s+)?(?:ambazo\s+)?(?:zisizo|hazija|haija)\w*lipwa\b|\b(?:zisizo|(?:ambazo\s+)?hazija)\w*lipwa\s+(?:na|au|and|or)\s+(?:zile\s+)?(?:zilizo|zime)\w*lipwa\b|\bpaid (?:and|or) (?:unpaid|open)\b|\b(?:unpaid|open) (?:and|or) paid\b/i;

const SETTLED: readonly Settling[] = [
  // "Whose load is he carrying?" asks for the customer.
  {
    written:
      /\b(?:mzigo|mizigo|cargo|load)\s+(?:[wy]a|of)\s+(?:nani|who)\b|\bwhose\s+(?:cargo|load)\b|\w*bebea\s+(?:mzigo\s+)?nani\b/i,
    isSo: (says) => says.has('who'),
    drops: 'who',
    adds: 'customers',
  },
  // "T 764 DHM ni ya nani?" (whose is T 764 DHM?) asks for the owner.
  {
    written: /(?:\b[a-z]\s?\d{3}\s?[a-z]{3}|\b(?:gari|lori|truck)\b.*)\s+(?:hii\s+)?(?:ni\s+)?[yl]a\s+nani\b/i,
    isSo: (says) => says.has('who') && saysOnly(says, ['who', 'trucks', 'drivers', 'that']),
    drops: 'who',
    adds: 'owners',
  },
  { written: /mili?kiwa\b/i, isSo: (says) => says.has('owners') && says.has('who'), drops: 'who' },
  // "Does the truck have a trip?" asks for an open trip.
  {
    written: /\b(?:i|li|a|zi|ya)na\s+(?:safari|trip)\b|\b(?:has|have)\s+(?:a|any)\s+trips?\b/i,
    isSo: (says) => says.has('trips') && !saysAny(says, ['when', 'last', 'count', 'closed']),
    adds: 'isOpen',
  },
  // "Who has the oldest invoices?" asks for unpaid ones.
  {
    written: /./,
    isSo: (says) => says.has('invoices') && says.has('longest') && !saysAny(says, ['paid', 'received', 'closed']),
    adds: 'unpaid',
  },
  // "Taarifa ambazo sijasoma" (news I haven't read) means notifications.
  {
    written: /\b(?:sija|haija|hazija)som\w+|\bunread\b/i,
    isSo: (says) => says.has('report') && says.has('began'),
    drops: 'report',
    adds: 'notices',
  },
  // "Zinasubiri kushusha" (waiting to unload): they have arrived, but aren't unloading yet.
  {
    written:
      /\b(?:\w*(?:subiri|ngoja|ngojea)|ha(?:zi|i|ya|li)jaanza|waiting|about)\s+(?:to\s+(?:be\s+)?)?(?:ku)?(?:shush|offload|unload)\w*/i,
    isSo: (says) => says.has('offloading') || says.has('offloaded'),
    drops: 'offloading',
    adds: 'notOffloaded',
  },
  // "Halima analipwa ngapi?" (how much is Halima paid?) asks for her salary.
  {
    written: /\b(?:ana|nina|hu)lipwa\b/i,
    isSo: (says) => says.has('paid') && saysOnly(says, ['paid', 'that', 'drivers', 'staff', ...ASKS]),
    drops: 'paid',
    adds: 'salaries',
  },
  // "Waiting for an allocation" means trucks without a customer.
  {
    written: /\w*(?:subiri|ngoja|ngojea)\s+kupangiwa\b|\bwaiting (?:for (?:an )?|to be )allocat/i,
    isSo: (says) => says.has('allocated'),
    drops: 'waiting',
    adds: 'noCustomer',
  },
  // "How many dollars did we transfer to shillings?" is about our own bank accounts, not about suppliers.
  {
    written: /\b(?:dola|dollars?|usd)\b.*\b(?:shilingi|shillings|tzs|tsh)\b/i,
    isSo: (says) => says.has('transfers'),
    drops: 'goingTo',
    adds: 'banks',
  },
  ...OF_NO_RECORD.map((written): Settling => ({ written, isSo: () => true, adds: 'other' })),
  // "How much does one trip earn?" asks for an average.
  {
    written: /\bsafari moja\b|\bone trip\b|\ba (?:single )?trip\b/i,
    isSo: (says) => saysAny(says, ['income', 'expenses', ...COST_TYPES]) && says.has('trips'),
    adds: 'average',
  },
  // The worst customer brings in the least, but the worst debtor owes the most.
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
  // "The best truck" is the one with the highest profit.
  {
    written: /\b(?:best|worst|bora|mbaya)\b/i,
    isSo: (says) => says.has('trucks') && saysOnly(says, ['trucks', 'most', 'least', 'companies', ...ASKS]),
    adds: 'profit',
  },
  // "What did we buy?" asks for orders, not for costs.
  {
    written: /nunu[al]|\b(?:buy|bought|purchased?|purchases)\b/i,
    isSo: (says) => says.has('which') && says.has('expenses') && saysOnly(says, ['expenses', 'which', 'most', 'last']),
    drops: 'expenses',
    adds: 'orders',
  },
  // "How many tyres do we have?" asks about the stock.
  {
    written: /\b(?:tuna|tunazo|tunayo|do we have|have we got)\b/i,
    isSo: (says) =>
      saysAny(says, ['tyres', 'spares']) && saysOnly(says, ['tyres', 'spares', 'count', 'which', 'balance']),
    adds: 'stock',
  },
  // "Who has the most trucks?" asks for owners.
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
  // "Order ngapi zimebaki?" (how many orders are left?) means unpaid ones.
  { written: /baki/i, isSo: (says) => says.has('balance') && says.has('orders'), drops: 'balance', adds: 'unpaid' },
  // "Anarudi kazini" (returning to work) means returning from leave.
  { written: /\bkazini\b/i, isSo: (says) => says.has('returning'), drops: 'returning', adds: 'leave' },
  // "Border clearance" is a cost, unless the question is about trucks or drivers.
  {
    written: /\bclearance\b/i,
    isSo: (says) => says.has('atBorder') && !saysAny(says, ON_THE_ROAD),
    adds: 'expenses',
  },
  // "Namba yake ni ipi?" (what is its number?) after an invoice doesn't ask for a phone number.
  {
    written: /^(?!.*\b(?:simu|phone|e-?mail|contacts?|mawasiliano|tin|vrn)\b)/is,
    isSo: (says) => says.has('contact') && saysAny(says, ['invoices', 'orders', 'trips', 'trucks', 'trailers']),
    drops: 'contact',
  },
  // "Price of a tyre" is the price of those in stock.
  {
    written: /\b(?:bei|price) (?:ya|za|of) (?:\w+ )?(?:tairi|matairi|tyres?|spea|vipuri|spares?)\b/i,
    isSo: (says) => (says.has('tyres') || says.has('spares')) && !saysAny(says, ['trucks', 'expenses', 'orders']),
    adds: 'stock',
  },
  // "Who has no guarantor?"
  { written: /./, isSo: (says) => says.has('without') && says.has('guarantors'), drops: 'without', adds: 'nothing' },
  // "Which supplier is cheapest?" can't be answered: a small total isn't a low price.
  {
    written: /\b(?:rahisi|nafuu|cheap\w*|bei (?:ya )?(?:chini|ndogo|kubwa|juu))\b/i,
    isSo: (says) => says.has('suppliers') && saysAny(says, COST_TYPES),
    adds: 'other',
  },
  // The lowest price isn't the smallest total, so no answer fits.
  {
    written: /\b(?:bei|prices?)\b/i,
    isSo: (says) => saysAny(says, ['most', 'least']) && saysAny(says, COST_TYPES) && !says.has('stock'),
    adds: 'other',
  },
  // "Imetengeneza invoice za ngapi?" (how much did it earn in invoices?): "tengeneza" means both "make" and "repair".
  { written: /tengenez/i, isSo: (says) => says.has('repair') && says.has('invoices'), drops: 'repair', adds: 'made' },
  // "Which truck costs most, and who is its driver?" compares trucks, not drivers.
  ...(['owners', 'drivers'] as const).map(
    (drops): Settling => ({
      written:
        /\b(?:gari|lori|truck|lorry)\b.*\b(?:(?:mmiliki|dereva) wake|its (?:owner|driver)|(?:owner|driver) of (?:that|the) (?:truck|lorry))\b/i,
      isSo: (says) => says.has('trucks') && saysAny(says, ['most', 'least']),
      drops,
    }),
  ),
  // "On which day did we spend most?" compares days.
  {
    written: /\bsiku (?:gani|ipi)\b|\b(?:which|what) day\b/i,
    isSo: (says) => says.has('when') && saysAny(says, ['most', 'least']),
    drops: 'when',
    adds: 'days',
  },
  // "Customers who paid" asks for payments.
  {
    written: /\b(?:customers?|clients?)\s+(?:who|that|which)\s+(?:have\s+)?paid\b/i,
    isSo: (says) => says.has('paid') && !says.has('invoices'),
    drops: 'paid',
    adds: 'received',
  },
  // "Safari ya Kigali hutumia mafuta kiasi gani?" (how much fuel does a Kigali trip use?) asks for an average.
  { written: /\bhutumia\b/i, isSo: (says) => says.has('expenses') && says.has('trips'), adds: 'average' },
  // "T 636 DEX imerudi?" (has T 636 DEX come back?) asks for its last return trip.
  {
    written: /\b(?:i|li|a|ka)(?:me|mesha)?rudi\b/i,
    isSo: (says) => says.has('returning') && !saysAny(says, ['leave', 'staff', 'when']),
    adds: 'last',
  },
  // "Zilizorudi jana" (those that came back yesterday) means closed trips.
  {
    written: /(?:li|me|mesha)(?:yo|zo|lo)rudi\b|\b(?:zi|ya|wa)(?:li|me|mesha)rudi\b/i,
    isSo: (says) => says.has('returning'),
    adds: 'closed',
  },
  // "Our three most expensive trips" are those with the highest costs.
  {
    written: /\b(?:expensive|ghali)\b/i,
    isSo: (says) => saysAny(says, ['trips', 'trucks']) && !saysAny(says, ['expenses', 'amount']),
    adds: 'expenses',
  },
  // What employees earn is a salary, not income.
  {
    written: /./,
    isSo: (says) =>
      says.has('income') &&
      saysAny(says, ['staff', 'office', 'drivers']) &&
      !saysAny(says, ['expenses', 'trucks', 'trips']),
    drops: 'income',
    adds: 'salaries',
  },
  // "Service contract imelipwa?" (is the service contract paid?) asks how it stands. It doesn't leave out unpaid ones.
  {
    written: /\b(?:i|zi|li|ya)me(?:sha)?lipwa(?:\s+(?:zote|yote|lote))?(?:\s+(?:au|or)\b.*)?\W*$/i,
    isSo: (says) => says.has('paid') && saysAny(says, ['monthly', 'expenses', 'rent', 'office', ...COST_TYPES]),
    drops: 'paid',
  },
  // "Tulitumia ngapi kwenye matengenezo?" (how much did we spend on repairs?) isn't about broken trucks.
  {
    written: /\bkwenye (?:matengenezo|garage|gereji|workshop)\b/i,
    isSo: (says) => says.has('broken') && saysAny(says, ['expenses', 'paidOut']),
    drops: 'broken',
    adds: 'repair',
  },
  // "Gari zilizotengenezwa" (trucks that were repaired): "tengeneza" means both "make" and "repair".
  {
    written: /tengenezw/i,
    isSo: (says) => says.has('made') && !saysAny(says, ['invoices', 'orders', 'payments', 'income']),
    drops: 'made',
    adds: 'repair',
  },
  // "Tumeingiza invoice za shilingi ngapi?" (for how much have we made invoices?) isn't about payments.
  {
    written: /\btu(?:li|me(?:sha)?)ingiza\b/i,
    isSo: (says) => says.has('received') && says.has('invoices'),
    drops: 'received',
    adds: 'made',
  },
  // "Overdue invoices" are unpaid ones.
  {
    written: /(?:pita|pitiliza) (?:siku|muda|wiki|mwezi)\b|\boverdue\b/i,
    isSo: (says) => says.has('invoices') && !says.has('paid'),
    adds: 'unpaid',
  },
  // "Nani mkataba wake unaisha?" (whose contract is ending?) asks for contracts, not for temporary staff.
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
  // "Did Karanga pay today?" asks for payments received.
  {
    written: /\b(?:did|has|have|does|do)\b(?! we\b).*\bpay\b/i,
    isSo: (says) => says.has('pay'),
    drops: 'pay',
    adds: 'received',
  },
  // "Who is the best employee?": no record has that.
  {
    written: /./,
    isSo: (says) =>
      saysAny(says, ['most', 'least']) && says.has('staff') && saysOnly(says, ['staff', 'most', 'least', ...ASKS]),
    adds: 'other',
  },
  // "What is COMESA?" asks for an explanation, not for the company's papers.
  {
    written: /^\W*(?:[a-z]+ ni (?:nini|kitu gani)|what(?:['’]?s| is) (?:an? |the )?[a-z]+)\W*$/i,
    isSo: (says) => saysAny(says, KINDS_OF_PAPER),
    adds: 'other',
  },
  // "Umri wa Juma" (Juma's age): no record has that.
  {
    written: /\bumri\b/i,
    isSo: (says) => saysOnly(says, ['howLong', 'that', 'drivers', 'staff', 'most', 'least', ...ASKS]),
    adds: 'other',
  },
  // "How many trucks did we buy?" doesn't ask for costs of the trucks.
  {
    written: /nunu[al]|\b(?:buy|bought)\b/i,
    isSo: (says) => says.has('trucks') && saysOnly(says, ['expenses', 'trucks', ...ASKS]),
    adds: 'other',
  },
  // "Aging ya wateja" (aging of customers) asks how old their debts are.
  { written: /\bage?ing\b/i, isSo: (says) => says.has('howLong') && says.has('customers'), adds: 'owed' },
  // "Hawajalipa kabisa" (they haven't paid at all) asks who has made no payment.
  { written: /\bha(?:wa)?jalipa kabisa\b/i, isSo: (says) => says.has('owed'), adds: 'nothing' },
  // Invoices don't show how a debt has changed over time.
  {
    written: /./,
    isSo: (says) => says.has('changed') && saysAny(says, ['debt', 'owed', 'owing']),
    adds: 'other',
  },
  // "Namba ya akaunti na tawi" (account number and branch) doesn't ask for bank balances.
  { written: /./, isSo: (says) => says.has('contact') && says.has('banks'), drops: 'banks' },
  // "Why are costs so high?" is answered with the kinds of costs.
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
  // "Nina swali kidogo" (I have a small question) doesn't ask for the smallest record.
  {
    written: /\bkidogo\b/i,
    isSo: (says) => says.has('least') && !saysAny(says, ['which', 'who', 'each']),
    drops: 'least',
  },
  // "Hajalipa chochote" (hasn't paid anything) asks who has made no payment, not for debts.
  { written: /./, isSo: (says) => says.has('nothing') && says.has('owed'), drops: 'owed', adds: 'received' },
  {
    written: /./,
    isSo: (says) => says.has('nothing') && says.has('unpaid') && says.has('customers'),
    drops: 'unpaid',
    adds: 'received',
  },
  { written: /./, isSo: (says) => says.has('nothing') && says.has('owing'), drops: 'owing', adds: 'paidOut' },
  // "Lori gani haijaweka mafuta?" (which truck hasn't refuelled?)
  {
    written: /./,
    isSo: (says) => says.has('notPosted') && saysAny(says, COST_TYPES),
    drops: 'notPosted',
    adds: 'nothing',
  },
  // "Which customer has no invoice?"
  {
    written: /./,
    isSo: (says) => says.has('noInvoice') && says.has('customers') && !says.has('trips'),
    adds: 'nothing',
  },
  { written: /./, isSo: (says) => says.has('noInvoice') && says.has('nothing'), drops: 'noInvoice', adds: 'invoices' },
  // "Imesajiliwa kwa jina gani?" (in whose name is it registered?) asks for the company.
  { written: /sajiliwa\b|\bregistered\b/i, isSo: (says) => says.has('began'), drops: 'began', adds: 'companies' },
  // "Paid and unpaid invoices" in a file means all of them.
  ...(['paid', 'unpaid', 'owed'] as const).map(
    (drops): Settling => ({ written: PAID_AND_NOT, isSo: (says) => says.has('invoices') && says.has('file'), drops }),
  ),
  // "Customer balances" in a file are what customers owe.
  {
    written: /./,
    isSo: (says) =>
      says.has('customers') && says.has('balance') && saysOnly(says, ['customers', 'balance', 'file', 'mail', ...ASKS]),
    drops: 'balance',
    adds: 'owed',
  },
  // "Mafuta tuliyowauzia" (the fuel we sold you), written by a supplier, is a cost of the company.
  { written: /uzia\b/i, isSo: (says) => saysAny(says, COST_TYPES), drops: 'income' },
  // "Tunasimamia malori mangapi yanayofanya kazi?" (how many working trucks do we manage?) asks for the fleet, not only
  // for trucks on the road.
  {
    written: /\btuna(?:miliki|simamia)\b/i,
    isSo: (says) => says.has('trucks') && says.has('underWay') && saysOnly(says, ['trucks', 'underWay', ...ASKS]),
    drops: 'underWay',
  },
  // "Per trip on average" asks for one figure, not for a list.
  { written: /./, isSo: (says) => says.has('average'), drops: 'each' },
];

/** In "diesel, allowances, everything", the kinds are only examples. */
const AND_ALL_ELSE = /\b(?:kila kitu|everything|vyote|na kadhalika|n\.?k|etc)\b/i;

/** Corrects the meanings of words that mean something else in this message. */
export function adjustMeaningsToContext(words: string, said: ReadonlySet<Meaning>): Set<Meaning> {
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
  // Only says who reported it.
  'drivers',
];

/** "It got stuck at the border yesterday, where is it now?" only asks for the present place. */
export function removeEarlierStates<
  Read extends { words: string; says: ReadonlySet<Meaning>; plates: readonly string[] },
>(read: Read): Read {
  if (read.plates.length !== 1 || !WHERE_NOW.test(read.words)) return read;
  return { ...read, says: new Set([...read.says].filter((said) => !BEFORE_NOW.includes(said))), periods: [] };
}
