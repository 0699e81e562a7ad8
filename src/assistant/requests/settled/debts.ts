import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { wrapped } from '@/core/text/wrapped';
import type { Meaning } from '../meanings';
import { ASKS, PAYABLE, type Settling, saysAny, saysOnly } from './settling';

/** However the others are called: `written-out/sums.ts` has made one form of them. */
const THAN_OTHERS = /\bkuliko (?:\w+ )?[wzy]ote\b/i;

const OPEN: readonly Meaning[] = ['debt', 'unpaid', 'owing', 'owed'];
const SPENT: readonly Meaning[] = ['expenses', ...COST_TYPES];
const HAS_FINISHED = new RegExp(
  wrapped`
    \b(?!ha)\w+maliz\w+ kulipa\b|\b(?:finished|done) paying\b|
    \b(?!ha)\w+lipa (?:kila kitu|vyote|(?:ma)?deni (?:lake |lao |yake |yao )?(?:[yl]ote))\b|
    \bpaid (?:us )?(?:everything|all (?:of )?(?:his|her|their|its) (?:debts?|invoices|bills)|in full for everything)\b
  `,
  'i',
);

/** "Service contract ishalipwa?" asks how they all stand, as "zilizolipwa" chooses. */
export const ASKS_IF_PAID = new RegExp(
  wrapped`
    (?<!\bamba[a-z]+\s)\b(?:i|zi|li|ya)(?:me(?:sha)?|(?:li)?sha)lipwa(?:\s+(?:zote|yote|lote))?
    (?:\s+(?:au|or)\b.*)?\W*$|^\W*(?:is|are|was|were|has|have)\s.*\bpaid\W*$|
    \ball\b[^,.;?]*\s(?:is|are|were|been)\s(?:\w+\s)?paid\b|\bpaid(?:\s+for)?\s+all\b
  `,
  'i',
);

/** What is invoiced, paid and owed. */
const TWO_OF_ONE_TRIP = new RegExp(
  wrapped`
    \b(?:invoices?|ankara|bills?)\s+(?:mbili|2|zaidi ya moja)\s+(?:za|kwa|zenye)\s+(?:safari|trip|route)\s+(?:moja|ile ?ile|hiyo ?hiyo)|
    \b(?:(?:two|2|double|several)\s+(?:invoices?|bills?)|(?:invoiced?|billed?)\b.*\btwice)\b.*\b(?:same|one|single)\s+(?:trip|load|route)|
    \b(?:tume|tuli)(?:wa|m)?(?:invoice|toza|chaji|tumia invoice)\b.*\bmara mbili\b
  `,
  'i',
);

/** "Nipe list yetu ya Safina", "our own list for Gurudumu" */
const OUR_LIST =
  /\b(?:lista?|orodha|statements?|hesabu)\s+(?:[yz]etu\s+(?:ya|za|kwa)|(?:ya|za)\s+(?:\p{L}+\s+){1,4}[yz]a\s+kwetu)\b|\b(?:our|ours?)(?:\s+own)?\s+(?:list|statement)\s+(?:of|for|on)\b/iu;
const HANDS_OUT: readonly Meaning[] = ['statement', 'report', 'file', 'mail', 'whatsapp', 'contact', 'call', ...ASKS];

/** "Vitu vinavyohitaji pesa", "what needs to be paid?" */
const HAS_TO_BE_PAID =
  /\b(?:vi|zi|i|ki|ya)na(?:vyo|zo|yo|cho)?(?:hitaji|taka)\w*\s+(?:pesa|hela|fedha|malipo|kulipwa|kulipiwa)\b|\b(?:needs?|has|have|must)\s+(?:to be paid|paying|money)\b|\b(?:we|i) (?:must|have to|need to|should) pay\b/i;
const HAS_TO_BE: readonly Meaning[] = ['money', 'unpaid', 'pay', 'paidOut', 'canPay', 'owing', 'most', ...ASKS];

/** "Which suppliers haven't been paid?", "supplier gani hawajalipwa?": they claim it from us. */
const IS_OF_SUPPLIERS = (says: ReadonlySet<Meaning>) =>
  says.has('suppliers') && (says.has('unpaid') || says.has('owing')) && saysOnly(says, OF_SUPPLIERS);
const OF_SUPPLIERS: readonly Meaning[] = ['suppliers', 'unpaid', 'owing', 'most', 'longest', ...ASKS];

const PART_PAID = String.raw`(?:lipw|\bpaid\b|\bunpaid\b|\bbado\b|\bleft\b)`;
const ALL_AND_PART = new RegExp(
  String.raw`^(?!.*${PART_PAID}.*\b(?:total|jumla)\b).*\b(?:total|jumla)\b\s*,?\s*\b(?:na|n|and)\b.*${PART_PAID}`,
  'is',
);

export const OF_DEBTS: readonly Settling[] = [
  { written: /./, isSo: IS_OF_SUPPLIERS, adds: 'owing' },
  { written: /./, isSo: IS_OF_SUPPLIERS, drops: 'unpaid' },
  // "Customers late by 30 days": they owe, and no trip is late.
  ...([{ adds: 'owed' }, { drops: 'pay' }, { drops: 'payments' }, { drops: 'late' }] as const).map(
    (change): Settling => ({
      written:
        /\blate\s+(?:in |with )?pay|\b(?:customers?|clients?)\b.*\b(?:late|overdue|behind)\b|\b(?:late|overdue) (?:customers?|clients?)\b/i,
      isSo: (says) =>
        says.has('late') && saysOnly(says, ['late', 'pay', 'payments', 'owed', 'customers', 'debtors', ...ASKS]),
      ...change,
    }),
  ),
  // It is owed by the company, as long as nothing else is named.
  { written: HAS_TO_BE_PAID, isSo: (says) => saysOnly(says, HAS_TO_BE), adds: 'owing' },
  ...(['money', 'unpaid', 'pay', 'paidOut', 'canPay'] as const).map(
    (drops): Settling => ({ written: HAS_TO_BE_PAID, isSo: (says) => saysOnly(says, HAS_TO_BE), drops }),
  ),
  // Our list of a firm has what is open between us.
  { written: OUR_LIST, isSo: (says) => saysOnly(says, HANDS_OUT), adds: 'debt' },
  // "Kuna invoice mbili za safari moja?", "did we invoice Mto twice for the same trip?"
  { written: TWO_OF_ONE_TRIP, isSo: () => true, adds: 'billedTwice' },
  { written: /\b(?:invoices?|ankara|bill(?:s|ed)?)\b/i, isSo: (says) => says.has('billedTwice'), adds: 'invoices' },
  ...(['trips', 'overpaid', 'average', 'count', 'made', 'income', 'that'] as const).map(
    (drops): Settling => ({ written: /./, isSo: (says) => says.has('billedTwice'), drops }),
  ),
  // "Orders za Gurudumu ambazo hatujalipa" are orders, and not all that is owed there.
  ...(['drops', 'adds'] as const).map(
    (change): Settling => ({
      written: /\b(?:orders?|oda)\b.*\bamba\w+\s+(?:bado\s+)?hatuja\w*lipa\b/i,
      isSo: (says) => says.has('orders'),
      [change]: change === 'adds' ? 'unpaid' : 'owing',
    }),
  ),
  // "Hawadaiwi shilingi ila dola tu", where nothing tells more clearly who owes only the one money.
  {
    written:
      /\bha\w*dai\w*\s+(?:(?:shilingi|tzs|tsh)\b.*\b(?:dola|usd|dollars?)|(?:dola|usd|dollars?)\b.*\b(?:shilingi|tzs|tsh))\b/i,
    isSo: (says) => says.has('noDebt'),
    adds: 'other',
  },
  // "Fedha ambazo kampuni inawadai wateja"
  {
    written: /\bkampuni(?:\s+yetu)?\s+ina(?:wa|m)?dai\b/i,
    isSo: (says) => says.has('owing'),
    drops: 'owing',
    adds: 'owed',
  },
  // "Orodha ya walio na deni kubwa": they are people, and no invoices.
  {
    written: /\b(?:walio\s+na|wenye|(?:people|those|ones)\s+with)\s+(?:ma)?(?:deni|debts?)\b/i,
    isSo: (says) =>
      says.has('debt') && says.has('most') && !saysAny(says, ['customers', 'suppliers', 'owners', 'invoices']),
    adds: 'debtors',
  },
  // "Hadaiwi chochote", "hatumdai hata senti"
  { written: /./, isSo: (says) => says.has('noDebt'), drops: 'nothing' },
  // "Tuna salio kubwa wapi?", "where is our fund the smallest?" rank the suppliers, and ask for no place.
  {
    written: /./,
    isSo: (says) => saysAny(says, ['balance', 'money']) && says.has('suppliers') && saysAny(says, ['most', 'least']),
    drops: 'where',
  },
  // "Suppliers where our funds are over 30 million"
  {
    written: /\bsuppliers?\s+where\b/i,
    isSo: (says) => saysAny(says, ['balance', 'money']),
    drops: 'where',
  },
  // "Nani amelipa kila kitu?": whoever has paid
  {
    written: HAS_FINISHED,
    isSo: (says) => says.has('received') && !says.has('invoices'),
    drops: 'received',
    adds: 'paid',
  },
  // "Nani amemaliza kulipa deni lake?" owes nothing.
  {
    written: HAS_FINISHED,
    isSo: (says) =>
      says.has('paid') &&
      saysOnly(says, ['paid', 'debt', 'that', 'customers', 'who', 'which']) &&
      saysAny(says, ['customers', 'who']),
    drops: 'paid',
    adds: 'noDebt',
  },
  { written: HAS_FINISHED, isSo: (says) => says.has('noDebt'), drops: 'debt' },
  // "Kopa wamemaliza kulipa?": what is still open tells it.
  {
    written: HAS_FINISHED,
    isSo: (says) => says.has('paid') && saysOnly(says, ['paid', 'that', 'debt', 'money']),
    drops: 'paid',
    adds: 'unpaid',
  },
  // "Bado sh ngapi za kulipa kesho?"
  {
    written: /\bbado\b.*\b(?:[yz]a )?kulip[aw]a?\b|\b(?:still|left) to (?:be paid|pay)\b/i,
    isSo: (says) => says.has('pay') && saysOnly(says, ['pay', 'money', 'that', ...ASKS]),
    adds: 'unpaid',
  },
  // "Amebakiza kiasi gani kulipa", "invoice zilizobaki wamalize kulipa": to pay is what is left of it.
  {
    written: /(?<!^\W*)(?<!(?:taka|omba|hitaji|weza|wants?|needs?|like)\s+)(?:\bku(?:tu)?lipa\b|\bto pay\b)/i,
    isSo: (says) => saysAny(says, ['owed', 'owing', 'unpaid', 'balance']),
    drops: 'pay',
  },
  // "Fedha zilizolipwa na wateja": money comes in, and no invoice is asked for.
  {
    written:
      /\b(?:fedha|pesa|hela|kiasi|money|amount)\s+(?:\w+\s+)?(?:(?:zili[yz]o|ili[yz]o|kilicho)lipwa\s+na|paid\s+by)\b/i,
    isSo: (says) => says.has('paid') && says.has('customers') && !says.has('invoices'),
    drops: 'paid',
    adds: 'received',
  },
  // "Kampuni inadaiwa na Kibaha", and the company is ours
  {
    written: /\b(?:kampuni(?: yetu)?|ofisi) inadaiwa\b/i,
    isSo: (says) => says.has('owed'),
    drops: 'owed',
    adds: 'owing',
  },
  // "Wateja wameshikilia pesa yetu kiasi gani?"
  ...(['balance', 'money'] as const).map(
    (drops): Settling => ({
      written: /shikili|\bholding\b/i,
      isSo: (says) => says.has('customers') && !says.has('suppliers'),
      drops,
      adds: 'owed',
    }),
  ),
  // "Pesa zetu zilizoko kwa wateja", "money still out with customers"
  ...(['adds', 'drops'] as const).map(
    (change): Settling => ({
      written:
        /\b(?:pesa|hela|fedha|money|dola|dollars)\b(?!.*\b(?:kutoka|toka|from)\b).*\b(?:kwa|with|by)\s+(?:\w+\s+)?(?:wateja|customers|clients)\b/i,
      isSo: (says) => says.has('customers') && saysOnly(says, ['money', 'customers', 'owed', 'most', ...ASKS]),
      [change]: change === 'adds' ? 'owed' : 'money',
    }),
  ),
  // "Ambayo haijalipwa, ya kwanza kabisa" is the oldest.
  ...(['adds', 'drops'] as const).map(
    (change): Settling => ({
      written: /\b(?:[wyl]a kwanza kabisa|the (?:very )?first (?:unpaid|open|outstanding))\b/i,
      isSo: (says) => saysAny(says, OPEN) && saysAny(says, ['other', 'longest']),
      [change]: change === 'adds' ? 'longest' : 'other',
    }),
  ),
  // "Does Karanga owe us anything?", "do we owe Ulinzi anything?"
  {
    written: /\b(?:owes?|owed?)\b(?! not\b).*\banything\b|\b(?:ana|wana|tuna)daiwa\b.*\bchochote\b/i,
    isSo: (says) => says.has('nothing') && saysAny(says, ['owed', 'owing']),
    drops: 'nothing',
  },
  // "Have Umoja settled anything this week?", but "who has not paid anything"
  {
    written: /^(?!.*(?:\bnot\b|n['’]t\b|\bnever\b)).*\b(?:has|have|did|whether|if)\b.*\banything\b/i,
    isSo: (says) => says.has('nothing') && saysAny(says, ['paid', 'received']),
    drops: 'nothing',
  },
  // "A summary of the business" is about all of it, and not about what was earned.
  {
    written: /\b(?:business|biashara)\b/i,
    isSo: (says) => saysOnly(says, ['report', 'income', ...ASKS]) && says.has('report'),
    drops: 'income',
  },
  // "Muhtasari wa madeni tunayodaiwa"
  { written: /./, isSo: (says) => says.has('owing') && says.has('debt'), drops: 'report' },
  // "Wateja wanatudai… yaani deni lao kwetu": whose debt it is says it best.
  {
    written: /\b(?:deni|madeni) (?:lao|yao)\b/i,
    isSo: (says) => says.has('customers') && says.has('owing'),
    drops: 'owing',
    adds: 'owed',
  },
  // "Order za Oktoba ambazo bado"
  {
    written:
      /\b(?:ambazo|ambayo|zipi|zile)\s+bado\b(?!\s+(?:ha|i|zi|ya|li|wa|a|tu)\p{L}*(?:ja|na|me|ko|po|si)\p{L}*)/iu,
    isSo: (says) => saysAny(says, [...PAYABLE, 'insurance', 'salaries', 'payments']),
    adds: 'unpaid',
  },
  // "Service contracts zinazodaiwa" are what the company owes.
  ...(['drops', 'adds'] as const).map(
    (change): Settling => ({
      written: /\b(?:zi|i|ya)na[yz]odaiwa\b/i,
      isSo: (says) => saysAny(says, ['monthly', 'serviced', 'weighed', 'insurance', 'expenses', 'rent', ...COST_TYPES]),
      [change]: change === 'adds' ? 'unpaid' : 'owed',
    }),
  ),
  // "Trip 1055 ililipwa na mteja?": customers pay invoices.
  {
    written: /lipwa na (?:mteja|wateja|customers?)\b|\bpaid by (?:the )?(?:customers?|clients?)\b/i,
    isSo: (says) => says.has('customers') && (says.has('paid') || says.has('unpaid')),
    drops: 'customers',
    adds: 'invoices',
  },
  // "Order ngapi zimebaki?", "kilichobaki kwenye invoice": what isn't paid.
  {
    written: new RegExp(
      wrapped`
        \b(?:orders?|oda|maagizo|agizo|invoices?|inv|ankara)\b.*(?:baki|\bleft\b|\bremain)|
        (?:baki|\bleft\b|\bremain).*\b(?:orders?|oda|maagizo|agizo|invoices?|inv|ankara)\b
      `,
      'i',
    ),
    isSo: (says) => says.has('balance') && saysAny(says, ['orders', 'invoices']),
    drops: 'balance',
    adds: 'unpaid',
  },
  // "Orders with a balance", "order zenye salio"
  {
    written:
      /\b(?:with|having|have|has|[zy]enye|zi?na|ambazo zina)\s+(?:an?\s+|bado\s+)?(?:balances?|salio|masalio)\b/i,
    isSo: (says) => says.has('balance') && saysAny(says, ['orders', 'invoices']),
    drops: 'balance',
    adds: 'unpaid',
  },
  // "Unpaid balance on last month's orders", but "balance na order ambazo hazijalipwa" asks twice
  {
    written: /^(?!.*\b(?:(?:balance|salio)\s+(?:\w+\s+)?(?:na|and)|(?:na|and)\s+(?:balance|salio))\b)/i,
    isSo: (says) => says.has('balance') && says.has('unpaid') && saysAny(says, ['orders', 'invoices']),
    drops: 'balance',
  },
  // "Invoice za Desemba bado zina deni"
  {
    written: /\b(?:i|zi)?na(?:yo|zo)?\s+(?:ma)?deni\b|\b[yz]enye\s+(?:ma)?deni\b/i,
    isSo: (says) => says.has('debt') && saysAny(says, ['invoices', 'orders']),
    drops: 'debt',
    adds: 'unpaid',
  },
  // "Ambazo malipo yake hayajakamilika"
  ...(['payments', 'waiting'] as const).map(
    (drops): Settling => ({
      written: /\bmalipo\s+(?:\w+\s+)?hayaja(?:kamilika|isha|malizika|fika)\b/i,
      isSo: (says) => saysAny(says, PAYABLE),
      drops,
      adds: 'unpaid',
    }),
  ),
  // "Which invoice has been waiting longest for payment?"
  ...(['payments', 'waiting'] as const).map(
    (drops): Settling => ({
      written: /\bwait(?:ing|ed)\b.*\bfor\b.*\b(?:payment|money)\b/i,
      isSo: (says) => saysAny(says, PAYABLE),
      drops,
      adds: 'unpaid',
    }),
  ),
  // "Oda zipi hazijakamilika kulipwa?"
  { written: /\bkulipwa\b/i, isSo: (says) => says.has('unpaid') && saysAny(says, PAYABLE), drops: 'waiting' },
  // "Wamepunguza deni lao kwa ngapi leo?": by what they have paid
  ...(['changed', 'debt'] as const).map(
    (drops): Settling => ({
      written:
        /\bw?a(?:li|me(?:sha)?)(?:tu)?punguz\w*\s+(?:ma)?deni\b|\b(?:reduced|brought down) (?:their|his|the) debts?\b/i,
      isSo: (says) => says.has('debt') || says.has('received'),
      drops,
      adds: 'received',
    }),
  ),
  // "Zimelipwa kiasi tu", "zenye malipo ya sehemu", "began to pay, but have not finished"
  {
    written: /lipwa\s+(?:kiasi|kidogo)\s+tu\b/i,
    isSo: (says) => says.has('paid'),
    adds: 'half',
  },
  ...(['payments', 'amount', 'isOpen', 'least', 'began'] as const).map(
    (drops): Settling => ({ written: /./, isSo: (says) => says.has('half') && says.has('invoices'), drops }),
  ),
  // "Lini walilipa hiyo nusu?" asks for the payment.
  { written: /./, isSo: (says) => says.has('half') && says.has('received') && says.has('when'), drops: 'half' },
  // "Wateja waliolipa nusu": their invoices tell it.
  {
    written: /./,
    isSo: (says) => says.has('half') && says.has('received'),
    drops: 'received',
    adds: 'invoices',
  },
  // "How much is the customer paying for it?" is no cost of ours.
  {
    written: /\b(?:customer|client)s?\s+(?:\w+\s+)?pay(?:s|ing)?\b/i,
    isSo: (says) => says.has('customers') && says.has('expenses') && !says.has('thisTrip'),
    drops: 'expenses',
    adds: 'received',
  },
  // "Customers who paid"
  {
    written: /\b(?:customers?|clients?)\s+(?:(?:who|that|which)\s+)?(?:have\s+|has\s+)?paid\b/i,
    isSo: (says) => says.has('paid') && !says.has('invoices'),
    drops: 'paid',
    adds: 'received',
  },
  // "Jumla ya invoice zilizolipwa" is that of some of them, where "zimelipwa kiasi gani?" asks for a part of each.
  {
    written: new RegExp(
      wrapped`
        (?<!\b(?:pesa|hela|fedha|malipo|kiasi)\s+)\b(?:zilizo|iliyo|yaliyo|lililo)lipwa\b|
        \bpaid (?:invoices|orders|bills|expenses|costs)\b|\b(?:that|which) (?:are|were|have been) paid\b
      `,
      'i',
    ),
    isSo: (says) => says.has('paid') && saysAny(says, PAYABLE),
    drops: 'amount',
  },
  {
    written: ASKS_IF_PAID,
    isSo: (says) => says.has('paid') && saysAny(says, PAYABLE) && !saysAny(says, [...ASKS, 'share']),
    drops: 'paid',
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
  // "Umoja bado dola ngapi?"
  {
    written: /\bbado\s+(?:(?:dola|usd|sh|tsh|tzs|shilingi|hela|pesa)\s+ngapi|kiasi gani)\b/i,
    isSo: (says) => saysOnly(says, ASKS),
    adds: 'unpaid',
  },
  // "Kopa walipokea invoice gani?": they got them, and we got no money.
  {
    written: /(?<!\p{L})(?:a|wa)(?:li|me|mesha)poke\p{L}+/iu,
    isSo: (says) => says.has('received') && says.has('invoices') && !says.has('payments'),
    drops: 'received',
    adds: 'made',
  },
  // "Tumempa invoice ngapi?": they got these, and no money.
  {
    written: /\btu(?:li|me(?:sha)?)(?:m|wa)pa\b.*\b(?:invoices?|ankara)\s+(?:ngapi|nyingi|gani|zipi)\b/i,
    isSo: (says) => says.has('paidOut') && says.has('invoices'),
    drops: 'paidOut',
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
  // "Unpaid supplier bills" are what the company owes.
  {
    written: /./,
    isSo: (says) => says.has('suppliers') && says.has('invoices') && saysAny(says, ['unpaid', 'owing', 'debt']),
    drops: 'invoices',
    adds: 'owing',
  },
  { written: /./, isSo: (says) => says.has('suppliers') && says.has('owing'), drops: 'unpaid' },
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
  // "Did Karanga pay today?"
  {
    written: /\b(?:did|has|have|does|do)\b(?! we\b).*\bpay\b/i,
    isSo: (says) => says.has('pay'),
    drops: 'pay',
    adds: 'received',
  },
  // "Salio la kulipa kwa diesel ya jana", "deni lililobaki kwenye gharama": of a cost, nothing is left but what isn't paid.
  {
    written: /\b(?:salio|kiasi) (?:la|cha) kulipa\b|\bbalance to pay\b/i,
    isSo: (says) => saysAny(says, SPENT),
    drops: 'pay',
    adds: 'unpaid',
  },
  {
    written: /./,
    isSo: (says) => says.has('balance') && saysAny(says, OPEN) && saysAny(says, SPENT),
    drops: 'balance',
  },
  { written: /./, isSo: (says) => says.has('debt') && says.has('expenses'), drops: 'debt', adds: 'unpaid' },
  // "Aging ya wateja"
  { written: /\bage?ing\b/i, isSo: (says) => says.has('howLong') && says.has('customers'), adds: 'owed' },
  // How a debt has grown, no invoice tells.
  {
    written: /./,
    isSo: (says) => says.has('changed') && saysAny(says, ['debt', 'owed', 'owing']),
    adds: 'other',
  },
  // "Supplier gani anatudai kuliko wote?", "… kuliko magari mengine"
  { written: THAN_OTHERS, isSo: (says) => says.has('others'), drops: 'others' },
  {
    written: THAN_OTHERS,
    isSo: (says) => !saysAny(says, ['most', 'least', 'longest', 'last']),
    adds: 'most',
  },
  // "Total, and how much is still unpaid": all of it, which tells how much of it is paid.
  ...(['paid', 'unpaid'] as const).map(
    (drops): Settling => ({
      written: ALL_AND_PART,
      isSo: (says) => !says.has('count') && saysAny(says, [...PAYABLE, 'salaries']),
      drops,
    }),
  ),
];
