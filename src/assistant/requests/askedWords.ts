import { isNearWord } from '@/records/matching/mentions';
import { beginsWithVerb } from '../language/commandWords';
import { readVerb, type Verb } from '../language/verbs';

/** What the words of a question or an order say, whatever language they are in. */
const SAID_WITH = {
  // What it is about.
  invoices:
    'invoicing, namba ya invoice, namba za invoice, invoice number, invoice numbers, invoice, invoices, inv, ' +
    'ankara, bill, bills',
  orders: 'stock order, stock orders, order, orders, oda, agizo, maagizo, manunuzi',
  trips: 'trip, trips, safari, route, routes, mizigo, mzigo, cargo, load, loads, shipment, shipments, shehena',
  trucks:
    'kichwa, vichwa, namba ya gari, namba za gari, namba ya lori, plate, plates, plate number, lori, malori, gari, ' +
    'magari, truck, trucks, lorry, lorries, vehicle, vehicles, fleet',
  trailers: 'trailer, trailers, trela, matrela, trella, tela, matela, tella',
  advance: 'advance, advances, salary advance',
  stock: 'stock, stocks, stoo, store, ghala, ghalani, godown, inventory, stoku',
  staff: 'mfanyakazi, wafanyakazi, employee, employees, staff',
  permanent: 'permanent, kudumu, wa kudumu',
  onContract: 'on contract, contract staff, temporary, wa mkataba, mkataba',
  casual: 'casual, casuals, kibarua, vibarua, wa muda',
  joined: 'joined, hired, employed, joined us, alianza kazi, ameanza kazi, started work',
  departments: 'idara, kila idara, department, departments',
  deducted: 'makato, deduction, deductions, deducted',
  loans: 'mkopo, mikopo, loan, loans',
  salaries: 'mshahara, mishahara, salary, salaries, payroll, wages',
  transfers: 'transfer, transfers, uhamisho, balance transfer, balance transfers',
  movements: 'muamala, miamala, transaction, transactions, movement, movements',
  personal: 'personal, binafsi, personal expense, personal expenses, matumizi binafsi, matumizi yake binafsi',
  monthly:
    'gharama za mwezi, matumizi ya mwezi, kila mwezi, za kila mwezi, monthly expense, monthly expenses, monthly, ' +
    'gharama za kila mwezi',
  requests: 'request, requests, requested, ombi, maombi',
  broken:
    'broke down, kwenye matengenezo, in repair, under repair, under maintenance, kwenye garage, kwenye gereji, ' +
    'tatizo, bovu, mabovu, ubovu, breakdown, breakdowns, broken, mbovu',
  companies:
    'companies, both companies, kila kampuni, kwa kampuni, by company, per company, kampuni gani, kampuni ipi, ' +
    'kampuni zetu, which company, our companies, each company',
  kinds: 'aina gani, kwa aina, aina, by type, category, categories, types',
  papers:
    'hati, nyaraka, document, documents, papers, makaratasi, kibali, vibali, permit, permits, leseni, licence, license',
  insurance: 'bima, insurances, insurance, insured',
  latra: 'latra',
  comesa: 'comesa',
  inspection: 'kufanyiwa ukaguzi, inspection, inspection certificate, cheti cha ukaguzi',
  balance: 'salio, balance, balances, masalio',
  money: 'pesa, fedha, hela, money, funds',
  cash: 'cash, taslimu',
  expenses:
    'burn, burned, burnt, matumizi, gharama, expense, expenses, cost, costs, spend, spent, spending, fee, fees, ' +
    'use, used, consume, consumed',
  income:
    'earned, earn, earns, bring in, brings in, business, biashara, mapato, income, revenue, mauzo, sales, ' +
    'turnover, kipato',
  profit:
    'making money, make money, made money, baada ya matumizi, baada ya gharama, after expenses, after costs, ' +
    'faida, profit, profitable',
  loss: 'hasara, loss, losses, lose money',
  debt: 'deni, madeni, debt, debts, outstanding',
  /** Those who owe, one by one. */
  debtors: 'wadaiwa, wadeni, debtors, debtor',
  owed: "owe, owes, owed to us, owe us, owes us, owing us, receivables, not paid us, hasnt paid, havent paid, hasn't paid, haven't paid",
  owing: 'we owe, do we owe, payables, deni letu, madeni yetu, our debts, our debt',
  received:
    'came in, come in, coming in, has come in, receipt, receipts, pay us, paid us, received, collected, makusanyo, ' +
    'malipo yaliyopokelewa',
  payments: 'malipo, payment, payments',
  took: 'took, taken',
  /** What the company has paid to others. */
  paidOut:
    'we made to, made to, payments to, we gave, we paid, we have paid, we pay, did we pay, have we paid, paid to, ' +
    'pay to',
  /** The one that is on the road. */
  thisTrip: 'safari hii, trip hii, this trip, current trip, safari ya sasa',
  report:
    'tatizo lolote, matatizo yoyote, any problem, any problems, the position with, report, ripoti, hali, status, ' +
    'taarifa, habari za, habari ya, summary, muhtasari, maendeleo',
  statement: 'statement, statements, statment',
  contact:
    'vrn, namba ya, namba za, namba yake, namba yao, namba zao, namba zake, his number, her number, their number, ' +
    'contact person, mhusika, simu, phone, phone number, phone numbers, namba za simu, namba ya simu, ' +
    'number ya simu, contact, contacts, mawasiliano, email address, anwani, address, tin, ofisi, office',
  call: 'piga simu, mpigie, call, nimpigie',
  // Who or what kind.
  customers: 'mteja, wateja, customer, customers, client, clients',
  suppliers: 'supplier, suppliers, msambazaji, wasambazaji',
  owners:
    'wamiliki wa magari, wamiliki wa malori, wamiliki wa gari, mwenye gari, mwenye lori, mwenye magari, ' +
    'mwenye malori, wenye gari, wenye magari, wenye malori, own, owns, owned, truck owner, truck owners, owner, ' +
    'owners, mmiliki, wamiliki',
  drivers: 'dereva, madereva, driver, drivers, driving, drives',
  banks:
    'benki, benk, bank, banks, hesabu za benki, hesabu ya benki, akaunti, account, accounts, bank account, ' +
    'bank accounts',
  // How it stands.
  unpaid: 'unpaid, not paid, hazijalipwa, haijalipwa, zisizolipwa, bado kulipwa, bila kulipwa, bila kulipa',
  paid: 'settled, cleared, paid',
  isOpen: 'wazi, zilizo wazi, yaliyo wazi, iliyo wazi, isiyofungwa, active',
  closed: 'finish, closed, completed, finished, zimekwisha, zilizokamilika, zimekamilika',
  /** Nobody has finished with it. */
  waiting: 'pending, waiting, awaiting',
  unapproved: 'not approved, unapproved, approval, for approval',
  approved: 'approved',
  rejected: 'rejected, declined, yaliyokataliwa, yamekataliwa, lililokataliwa, zilizokataliwa',
  half: 'nusu, half, partly, sehemu, part paid, partially',
  underWay: 'njiani, safarini, barabarani, on the road, on the way, under way, in transit, moving',
  late: 'late, delayed, overdue',
  standing: 'parked, stuck, stopped',
  began: 'started, began, new, mpya',
  noDriver: 'driverless',
  noTrailer: 'trailerless',
  noTruck: 'truckless',
  noSupplier: 'supplierless',
  noTrip: 'not moved, havent moved, tripless, not on a trip, not on trip, on no trip, hazipo safarini, hayapo safarini',
  noInvoice: 'unbilled, uninvoiced',
  /** No record here tells of it: better no answer than one about something else. */
  other:
    'kama hii, kama hizi, kama hiyo, kama ile, garage, garages, gereji, mwisho kufika, ya mwisho kufika, ' +
    'la mwisho kufika, wa mwisho kufika, za mwisho kufika, last to arrive, ya kwanza, wa kwanza, la kwanza, ' +
    'the first, first trip, speed, kasi, kilomita, kilometa, km, kms, kilometres, kilometers, wastani, average',
  free:
    'tupu, empty, free, available, idle, tayari kwa mzigo, hazina kazi, haina kazi, halina kazi, ' +
    'yanayosubiri mzigo, zinazosubiri mzigo',
  without:
    'isipokuwa, ispokuwa, kasoro, except, excluding, ukitoa, ukiacha, yasiyo, zisizo, lisilo, isiyo, asiye, wasio, ' +
    'hayana, hazina, haina, hana, hawana, halina, without, bila',
  loading: 'loading',
  offloading: 'offloading, unloading',
  wentOut: 'issued, went out',
  made: 'raise, billed, made, created, raised',
  atBorder: 'clearance, mpakani, border, border clearance, at the border, boda, mpaka',
  goingTo:
    'heading, heading back, heading to, za kwenda, ya kwenda, zinaenda, inaenda, linaenda, yanaenda, zinazoenda, ' +
    'inayoenda, yanayoenda, going to',
  comingFrom:
    'za kutoka, ya kutoka, zinatoka, inatoka, linatoka, yanatoka, zinazotoka, inayotoka, yanayotoka, coming from',
  notPosted: 'bila position, no position, stale',
  expired: 'expired',
  expiring: 'end, ends, ending, expire, expires, expiring, expiry, valid, hai',
  arrived: 'arrived, reached',
  notOffloaded: 'havent offloaded, not offloaded, not yet offloaded, bado kushusha',
  notArrived: 'not arrived, not yet arrived',
  least: 'dogo, ndogo, mdogo, ndogo kabisa, smallest, lowest, least',
  each:
    'separately, kila moja, kila mmoja, kila gari, kila lori, kwa kila, kila mteja, kila supplier, each, every, ' +
    'per, mmoja mmoja, moja moja',
  most:
    'zaidi, sana, nyingi, wengi, mingi, most, kubwa, kubwa kabisa, kubwa kuliko, bora, best, top, ghali, ' +
    'expensive, biggest, largest, highest, mkubwa',
  longest:
    'zamani, zamani kabisa, muda mrefu, for long, a long time, long time, za zamani, ya zamani, oldest, siku nyingi',
  // What costs were for.
  diesel: 'lita, litre, litres, liters, litre ngapi, diesel, mafuta, fuel, dizeli',
  tyres: 'tyre, tyres, tairi, matairi, tires',
  parking: 'parking, maegesho',
  toll: 'toll, tolls, road toll',
  repair: 'repair, repairs, matengenezo, ukarabati',
  spares: 'spare, spares, spare parts, vipuri, spea',
  escort: 'escort',
  allowance: 'driver allowance, driver allowances, posho ya dereva, posho za madereva, allowance, allowances, posho',
  or: 'au, or, ama',
  // What is asked of it.
  count: 'ngapi, mangapi, wangapi, vingapi, mingapi, kingapi, how many, idadi, count, number of',
  /** How long something has waited. */
  howLong:
    'tangu lini, toka lini, since when, for how long, kwa muda gani, siku ngapi, muda gani, how long, how many days',
  /** Of two or more. */
  compare: 'compare, compared, kulinganisha, linganisha, ulinganishe, versus, vs',
  amount:
    'price, worth, shingapi, shngapi, thamani gani, thamani ya, kwa thamani, value, bei, kiasi, kiasi gani, ' +
    'how much, shilingi ngapi, bei gani, jumla, total, pesa ngapi, sh ngapi, amount',
  which: "what's, whats, gani, zipi, ipi, yupi, lipi, yapi, wapi hao, which, what, nini",
  who: 'nani, akina nani, kina nani, ni kina nani, who, whose',
  records: 'data, records, rekodi, rows',
  details: 'details, detail, maelezo',
  where:
    "stage gani, stage, hatua gani, sehemu gani, wapi, where, where's, wheres, location, mahali, iko wapi, yuko wapi, gps, position",
  when: 'lini, mpaka lini, hadi lini, when, until when',
  why: 'kwa nini, kwanini, why, mbona, sababu gani',
  last: 'mwisho, mara ya mwisho, last time, last paid, ya mwisho, latest',
  // What to do with it.
  open:
    'rudi kwenye, turudi kwenye, back to, go back to, open, go to, take me to, find, search, nenda, twende, ' +
    'tafuta, nifungue',
  file: 'export, download, pakua, nipatie faili, faili, file',
  mail: 'email, e-mail, mail, barua pepe, email me, send, send me, nitumie, tuma',
  whatsapp: 'whatsapp, whats app, wasap, watsap, wa.me',
  pay: 'pay',
  canPay:
    'naweza kulipa, ninaweza kulipa, tunaweza kulipa, can i pay, can we pay, salio linatosha, naweza lipa, ' +
    'tunaweza lipa',
  watch: 'angalia safari, trip watch',
  // Said of what was spoken of before.
  that:
    'he, she, huyo, hiyo, hizo, hao, yake, yao, wake, zake, zao, lake, lao, wao, its, their, his, her, them, him, ' +
    'it, huyu, hii, hizi, ile, zile, yule, wale, hawa, they, hilo, hayo',
} as const;

export type Meaning = keyof typeof SAID_WITH;

export function isMeaning(said: string): said is Meaning {
  return Object.hasOwn(SAID_WITH, said);
}

const FILLERS =
  "how's, hows, muda, kampuni nzima, whole company, watu, lile, nitajie, taja, zitaje, been, halali, kitu, " +
  'kwa jumla, in total, on their account, on his account, net, both, everything, people, vitu, items, item, ' +
  'bidhaa, vifaa, kweli, true, kama, whether, if, exactly, actually, really, hasa, haswa, kabisa, kutoka kwa, ' +
  'gave us, gives us, orodhesha, niorodheshee, nisomee, kwa kifupi, ahsante, thanks, thank you, thx, shukrani, ' +
  'hapana, no, again, anything, anyone, belong, belongs, kati ya, vizuri, mzuri, nzuri, majina, ukurasa, page, ' +
  'issued, person, good morning, good afternoon, good evening, morning, habari za asubuhi, habari za leo, ' +
  'habari za mchana, habari za jioni, asubuhi njema, na, ya, wa, la, za, cha, vya, kwa, kwenye, katika, fanya, ' +
  'ifanye, kutoka, kuhusu, ni, je, the, a, an, of, for, in, on, at, and, with, is, are, be, was, were, do, does, ' +
  'did, has, have, had, by, from, to, as, any, all, so, about, there, this moment, us, me, my, our, we, i, you, ' +
  'your, yetu, zetu, wetu, letu, yangu, zangu, wangu, kwetu, mimi, sisi, yote, zote, wote, yoyote, kila kitu, ' +
  'ambazo, ambao, ambaye, ambayo, ambalo, bado, tayari, kuna, ipo, zipo, tuna, tunao, tunazo, tunayo, nina, ina, ' +
  'zina, ana, wana, lina, yana, una, tunalo, mna, pia, tena, basi, sasa, hivi, now, currently, today so far, hodi, ' +
  'muda wake, destination, toa orodha, toa list, toa lista, mengine, nyingine, zingine, kwa ujumla, ujumla, aisee, ' +
  'naye, nao, nayo, nazo, pekee, menu, moduli, sahv, saivi, saahii, saa hii, saa hizi, oya, oyaa, niaje, near, ' +
  'close to, karibu na, karibu ya, karibuni, hivi karibuni, soon, habari, hujambo, hamjambo, sijambo, vp, pamoja, ' +
  'kwa pamoja, together, sahivi, saizi, lote, au bado, au kuna iliyobaki, au kuna zilizobaki, au kuna iliyobakia, ' +
  'or not, or not yet, kuliko, than, peke yake, peke yao, alone, mwenyewe, wenyewe, lakini, but, bana, nzima, ' +
  'shwari, mpaka leo, hadi leo, mpaka sasa, hadi sasa, until today, until now, so far, to date, up to date, ' +
  'kwa sasa, kwa leo, sasa hivi, naomba, nataka, ninataka, tunataka, nahitaji, ningependa, want, need, would, ' +
  'like, can, could, please, tafadhali, pls, asante, samahani, hebu, embu, haya, ok, okay, sawa, boss, bosi, kaka, ' +
  'dada, mkuu, ndugu, rafiki, bro, bwana, jamani, hey, hi, hello, habari yako, mambo, vipi, list, lista, orodha, ' +
  'info, information, full, kamili, show, tell, give, get, see, know, look, check, view, display, shilingi, ' +
  'shillings, tzs, tsh, company, kampuni, mfumo, system, mfumoni, jina, name, namba, number, still, yet, already, ' +
  'tangu, since, kuanzia, toka, ndani ya, hapo, pale, hapa, here, right now, kwanza, haraka, moja, one, wako, ' +
  'yako, zilizo, yaliyo, iliyo, aliye, wenye, mwenye, yenye, zenye, lenye, kwa ufupi, briefly, in short, ' +
  'nilimaanisha, namaanisha, i meant, i mean, usd, dola, dollar, dollars, kiko, kimoja, tu, just, only, hivi sasa, ' +
  'let, lets, tuone, nione, kuona, huko';

type Phrases = ReadonlyMap<string, Meaning | null>;

const PHRASES: Phrases = new Map<string, Meaning | null>([
  ...FILLERS.split(', ').map((phrase) => [phrase, null] as const),
  ...(Object.keys(SAID_WITH) as Meaning[]).flatMap((meaning) =>
    SAID_WITH[meaning].split(', ').map((phrase) => [phrase, meaning] as const),
  ),
]);

const LONGEST_PHRASE = 4;

/** What these say of whoever hasn't done so is known. */
const ALSO_NOT: readonly Verb['root'][] = [
  'dai',
  'lip',
  'wek',
  'fung',
  'ish',
  'idhinish',
  'maliz',
  'posti',
  'fik',
  'to',
  'shush',
];

/** What a verb says of the company's records; null for one that only asks to be told, undefined for any other. */
function meaningOfVerb(
  { root, by, to, isNegative, isPassive, isWish, isDone }: Verb,
  word: string,
): Meaning | null | undefined {
  // "Zinasubiri kupakia"
  const isInfinitive = word.startsWith('ku');
  // "Hazijapakia" are all but those that load: no list tells of them.
  if (isNegative && !ALSO_NOT.includes(root)) return undefined;
  switch (root) {
    case 'dai':
      if (isNegative) return undefined;
      if (isPassive) return by === 'us' ? 'owing' : 'owed';
      return to === 'us' || by !== 'us' ? 'owing' : 'owed';
    case 'lip':
      if (isWish) return isPassive ? 'unpaid' : 'pay';
      // "Tumelipwa": somebody has paid the company.
      if (isPassive && by === 'us') return isNegative ? 'owed' : 'received';
      if (isPassive) return isNegative ? 'unpaid' : 'paid';
      if (by === 'us') return isNegative ? 'owing' : 'paidOut';
      return isNegative ? 'owed' : 'received';
    case 'bakiz':
      // "Petty cash imebaki ngapi?" is what lies there, "wamebakiza" what they owe.
      return isPassive || !/baki[sz]/.test(word) ? 'balance' : 'owed';
    case 'tum':
      if (isWish) return 'mail';
      return to === null && /tumi/.test(word.slice(-5)) ? 'expenses' : undefined;
    case 'la':
    case 'gharim':
    case 'nunu':
      return isWish || isNegative ? undefined : 'expenses';
    case 'ingi':
      return isNegative ? undefined : 'received';
    case 'ingiz':
      if (isWish) return undefined;
      // What customers bring in is what they pay; trucks earn.
      return word.startsWith('wa') ? 'received' : 'income';
    case 'kwam':
    case 'simam':
      return 'standing';
    case 'pa':
      // "Tuliwapa" gave money, "nimeipata" only got something.
      return isDone && by === 'us' && /(?:m|wa)pa$/.test(word) ? 'paidOut' : null;
    case 'wek':
      return isNegative ? 'notPosted' : undefined;
    case 'fungu':
    case 'pelek':
    case 'tafut':
      return isWish ? 'open' : undefined;
    case 'end':
      if (word === 'kwenda') return 'goingTo';
      return isWish ? 'open' : null;
    case 'fany':
      // "Haijafanya safari"
      return isNegative ? 'without' : null;
    case 'hitaj':
      return isNegative ? undefined : null;
    case 'to':
      // "Hatujatoa invoice"
      if (isNegative) return 'without';
      if (isWish) return 'file';
      // "Tumetoa invoice", "imetolewa"
      return isDone && (by === 'us' || isPassive) ? 'made' : undefined;
    case 'fung':
      if (isNegative) return 'isOpen';
      return isPassive ? 'closed' : undefined;
    case 'ish':
      if (isNegative) return 'isOpen';
      return isDone ? 'expired' : 'expiring';
    case 'chelew':
      return 'late';
    case 'paki':
      return isWish && !isInfinitive ? undefined : 'loading';
    case 'shush':
      if (isNegative) return 'notOffloaded';
      return isWish && !isInfinitive ? undefined : 'offloading';
    case 'chuku':
      return isDone ? 'took' : undefined;
    case 'lingan':
      return 'compare';
    case 'endesh':
      return 'drivers';
    case 'safiri':
    case 'endele':
      return isWish ? undefined : 'underWay';
    case 'poke':
    case 'kusany':
      return 'received';
    case 'fik':
      if (isNegative) return 'notArrived';
      // "Deni limefikia wapi?" asks how much it is.
      return isDone && !word.endsWith('fikia') ? 'arrived' : null;
    case 'agiz':
      return 'orders';
    case 'kuw':
      // "Isipokuwa" leaves somebody out.
      return isDone ? null : undefined;
    case 'pig':
      return isWish ? 'call' : undefined;
    case 'omb':
      return isWish ? null : 'requests';
    case 'idhinish':
      if (isNegative || isWish) return 'unapproved';
      // "Nani ameidhinisha?" asks for whoever did it.
      return isPassive ? 'approved' : undefined;
    case 'andik':
      // "Diesel ya leo imeandikwa?"
      return isPassive && isDone ? null : undefined;
    case 'subiri':
      return isWish ? undefined : 'waiting';
    case 'hamish':
      return isWish ? undefined : 'transfers';
    case 'kat':
      return isPassive ? 'deducted' : undefined;
    case 'ajiri':
      return isWish || isNegative ? undefined : 'joined';
    case 'haribik':
      return isWish ? undefined : 'broken';
    case 'tok':
      return isDone ? 'wentOut' : undefined;
    case 'ripoti':
      return isDone && isPassive ? null : undefined;
    case 'tengenez':
      return isWish ? undefined : 'made';
    case 'it':
    case 'karibi':
    case 'vut':
    case 'tembe':
    case 'let':
    case 'ka':
    case 'saidi':
    case 'andal':
    case 'wez':
    case 'husu':
      return isNegative ? undefined : null;
    case 'maliz':
      return isDone ? 'closed' : isNegative ? 'isOpen' : null;
    case 'rudi':
      return (isWish && !isInfinitive) || isNegative ? undefined : 'goingTo';
    case 'anz':
      return 'began';
    case 'beb':
      return 'trips';
    case 'posti':
      return isNegative ? 'notPosted' : undefined;
    default:
      return isWish ? null : undefined;
  }
}

/** "Ziko", "yaliyopo", "ilipo": where something is, "tulizonazo": what there is, and "zozote", "yeyote": whichever. */
const SAYS_NOTHING =
  /^(?:(?:tu|wa)li(?:yo|zo|cho|vyo|lo|o)na(?:yo|zo|cho|vyo|lo|o)|(?:i|zi|li|ya|yu|a|wa|ki|vi|u)(?:li)?(?:yo|zo|lo|ye|cho|vyo|o)?(?:po|ko)(?:je)?|(?:yo|zo|lo|wo|cho|vyo|ye)(?:yote|zote|lote|wote|chote|vyote))$/;

const EACH_OF = /^(?:by|per)$/;
const KINDS: readonly (Meaning | null)[] = [
  'trucks',
  'customers',
  'suppliers',
  'drivers',
  'owners',
  'companies',
  'kinds',
];
const meaningOf = (word = '') => PHRASES.get(word);

/** "Yalikuwaje", "ikoje" */
const WAS = /^(?:i|a|zi|li|ya|wa|ki|vi|u)li?kuwa(?:je)?$/;
const COME_TO = /^(?:i|zi|li|ya|ki|u)me(?:fika|fikia) (?:wapi|ngapi|kiasi|shilingi|sh|tsh|shingapi)$(?<!fika wapi)/;

const REACHED_WHERE = /^(?:i|a|li|zi|wa|ya|u)mefika wapi$/;
/** Two words that say something else together. */
const TOGETHER: readonly (readonly [written: RegExp, says: Meaning])[] = [
  // "Lililokaa sana" is there for long.
  [/^[a-z]+kaa (?:sana|zaidi)$/, 'longest'],
  [/^(?:i|zi|li|ya)(?:po|ko) (?:garage|gereji)$/, 'broken'],
  [/^(?:i|zi)meenda wapi$/, 'expenses'],
  [/^[a-z]+baki(?:a)? kulipwa$/, 'unpaid'],
  [/^hawaja(?:pata|pewa) (?:pesa|hela|malipo)$/, 'unpaid'],
  // "Yaliingia lini hapo?" speaks of trucks, "ziliingia lini" of money.
  [/^(?:ya|li|a|wa)(?:li|me)ingia lini$/, 'howLong'],
  [REACHED_WHERE, 'where'],
  // "Zimefika shilingi ngapi", "limefikia wapi"
  [COME_TO, 'amount'],
];

/** How the words of a text from one on are understood: what they say, and how many they are. Null where nobody knows. */
export function meaningAt(words: readonly string[]): { readonly says: Meaning | null; readonly length: number } | null {
  const [word = ''] = words;
  // "By truck", "per customer"
  if (EACH_OF.test(word) && KINDS.includes(meaningOf(words[1]) ?? null)) return { says: 'each', length: 1 };
  for (let length = Math.min(LONGEST_PHRASE, words.length); length > 0; length -= 1) {
    // "Trucks with no driver"
    const says =
      length === 1 && word === 'no' && meaningOf(words[1]) ? 'without' : PHRASES.get(words.slice(0, length).join(' '));
    if (says !== undefined) return { says, length };
  }
  // "Trips that arrived": it only joins.
  if (word === 'that' && words.length > 1) return { says: null, length: 1 };
  const two = words.slice(0, 2).join(' ');
  const both = TOGETHER.find(([written]) => written.test(two));
  if (both) return { says: both[1], length: 2 };
  if (SAYS_NOTHING.test(word) || WAS.test(word)) return { says: null, length: 1 };
  const verb = readVerb(word);
  const says = verb ? meaningOfVerb(verb, word) : undefined;
  return says === undefined ? null : { says, length: 1 };
}

/** Forms of verbs that people misspell. */
const WRITTEN_VERBS =
  'hazijalipwa, haijalipwa, zisizolipwa, zilizolipwa, zimelipwa, hajalipa, hawajalipa, wamelipa, amelipa, tunamdai, tunawadai, ' +
  'anadaiwa, wanadaiwa, tunadaiwa, anatudai, wanatudai, tumetumia, fungua, onyesha, nionyeshe, nitumie, imechelewa, yamechelewa, zimechelewa';
/** Short words are too much alike: "hewa" is no "hela". */
const SHORTEST = 5;
/** As near to another word: Kigali is a town. */
const MISTAKEN = ['kibali'];
const KNOWN_WORDS = [...new Set([...WRITTEN_VERBS.split(', '), ...PHRASES.keys()])].filter(
  (phrase) =>
    !MISTAKEN.includes(phrase) && phrase.length >= SHORTEST && !phrase.includes(' ') && PHRASES.get(phrase) !== null,
);

/** Verbs that say nothing here are no misspelt names, either. */
export function isVerb(word: string): boolean {
  return readVerb(word) !== null || beginsWithVerb(word);
}

/** The word that was meant by one that nobody knows. */
export function nearestWord(typed: string): string | undefined {
  if (/^(?:w?api?|wp|uapi)$/.test(typed)) return 'wapi';
  // "Pakia" is no misspelt "pakua".
  if (isVerb(typed)) return undefined;
  // "Gan", "ngap": hurried people leave out the last letter.
  const whole = /[^aeiou]$/.test(typed) ? [...'aeiou'].find((end) => PHRASES.has(typed + end)) : undefined;
  if (whole && typed.length > 2) return typed + whole;
  return typed.length < SHORTEST - 1
    ? undefined
    : (verbWithVowel(typed) ?? KNOWN_WORDS.find((known) => isNearWord(typed, known)));
}

/** "Imefka" is "imefika". */
function verbWithVowel(typed: string): string | undefined {
  const gap = /[^aeiou](?=[^aeiouwyh])/g;
  const written = [...typed.matchAll(gap)].flatMap(({ index }) =>
    [...'aeiou'].map((vowel) => typed.slice(0, index + 1) + vowel + typed.slice(index + 1)),
  );
  return written.find((word) => (readVerb(word)?.by ?? null) !== null && meaningAt([word]) !== null);
}

/** Such a word names nobody by itself: "Diesel" is no clinic. */
export function isCommonWord(word: string): boolean {
  return PHRASES.has(word);
}
