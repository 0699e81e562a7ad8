import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { isTill } from '@/assistant/reading/names/till';
import { wrapped } from '@/core/text/wrapped';
import type { CompanyName, Mention, NameKind } from '@/records/matching/mentions';
import type { Meaning } from '../meanings';
import type { ReadRequest } from '../readRequest';
import { ASKS, saysAny, saysOnly } from '../settled/settling';
import { IS_NOW } from '../settled/trips';
import { areAll } from './meantNames';
import { isClimbedTo, isPlace } from './placeRoles';
import type { Place } from './places';
import { settleThroughAccounts } from './throughAccounts';
import { isCostType } from './wordByWord';

const ITS_NUMBER = /\b(?:namba|number|no)\W*$/i;
const NUMBER_OF = /\b(?:namba|number|no)\.?\s+(?:[ywzl]a|of|for)\s+(?:the\s+)?$/i;

/** "Furaha tunamlipa ngapi kwa mwezi?" asks what somebody earns. */
const PAID_A_MONTH = /\btunam(?:u)?lipa\b.*\bkwa mwezi\b(?! (?:huu|uliopita|ujao|wa)\b)/i;

/** "Harbo Carriers inadai wateja": one of our own companies stands for us. */
const CLAIMS = /^\s+(?:bado\s+|peke ya(?:ke|o)\s+|pekee\s+|tu\s+)?(?:i|wa|a)na(?:wa|m)?dai\b/i;

const OWES = /^\s+(?:still\s+)?(?:(?:i|wa|a)nadaiwa|owes?)\b/i;

const isCompanyThat =
  (does: RegExp, words: string) =>
  ({ meant, to }: Mention) =>
    meant.every(({ kind }) => kind === 'company') && does.test(words.slice(to));

/** "Salio la operations, na la dollars" asks for two accounts. */
const DOLLARS_TOO =
  /^\s*(?:,|(?:,\s*)?\b(?:na|and)\b)\s+(?:(?:salio|balance)\s+)?(?:[yl]a|the|of)\s+(?:dola|dollars?|usd)\b/i;

export const FROM_THERE = /\b(?:toka|kutoka|from)\s+(?:huko|kule|there)\b/i;

/** "Tumelipwa ngapi jana, na benki kuna ngapi?": what is there now, and not what came in. */
const LIES_THERE =
  /\b(?:benki|banks?)\s+(?:kuna|tuna|ina|zina)\s+(?:(?:pesa|hela|fedha|dola|sh|shilingi)\s+)?(?:ngapi|kiasi gani)\b/i;

const ON_ROAD: readonly Meaning[] = ['trucks', 'trips', 'drivers'];

const OF_TOWN: readonly Meaning[] = ['trucks', 'trips', 'count', 'which', 'late', 'underWay', 'isOpen'];

const ASKS_PLACE = /\b(?:wapi|where)\b/i;

const isOfCustomer = ({ meant }: Mention) => meant.every(({ kind }) => kind === 'customer');

const isOfRoadTo =
  (words: string) =>
  ({ meant, from }: Mention) =>
    meant.some(({ kind }) => kind === 'place') && /\b(?:[ywzl]a|of)\s+$/i.test(words.slice(0, from));

const OWN_TRUCKS: readonly NameKind[] = ['owner', 'company'];

const ALL_TRUCKS = /\b(?:ma)?(?:gari|lori)\b[^,.;?]*\b[zy]ote\b|\ball\b[^,.;?]*\b(?:trucks|lorries)\b/i;

export const COUNTS_TRUCKS = /\bma(?:gari|lori) mangapi\b|\bhow many (?:trucks|lorries)\b/i;

const IS_WORTH_IT = /\b(?:i|li|ya)nalipa\b(?!\s+(?:madeni|deni))/i;

const PAID_US = /\bw?a(?:li|me(?:sha)?|na)(?:tulip|(?:tu)?tum|turudish)\p{L}+|\bpaid us\b/iu;

const PUT_THERE =
  /\b(?:(?:tu|ni|i|zi|li|ya)(?:li|me(?:sha)?)(?:po|[yzl]?o)?|ku)(?:wek|ingiz|ongez|jaz)[a-z]+\b|\bdeposit(?:ed)?\b/i;
/** "Fund ya Bima Salama iliongezwa lini?" asks for no balance. */
const FUND_FILLED = /\b(?:salio|funds?|akiba)\b[^,.;?]*\b(?:i|li|zi)(?:li|me)(?:wek|ongez|jaz)[a-z]*wa\b/i;

const SELLERS_OF =
  /\b(?:hawa|hao|wale|jamaa|watu)\b[^,.;?]*\swa\s+(?:ma)?(?:tairi|spea|vipuri|mafuta|di[ez]sel[i]?|bima|gereji|garage)\b/i;

const AMONG_THEM = /\b(?:kati ya|between|among|au|or)\b/i;

/** "QIM na Carriers, ipi ina gari nyingi?": one of them, and none of what they have. */
const WHICH_OF_THEM = /^\W*(?:ni\s+)?(?:[iy]u?pi|which)\b/i;
const WHICH_HAS = /^\W*which(?:\s+one)?\s+(?:has|had|owns|made|earned)\b/i;

/** "Kassim Kessy ni dereva wetu?" */
const IS_CALLED =
  /^\s+(?:ni|is|was|alikuwa)\s+(?:an?\s+|our\s+)?(?:dereva|driver|mmiliki|owner|mteja|customer|supplier|mfanyakazi)\b/i;
const ROLES: readonly Meaning[] = ['drivers', 'owners', 'customers', 'suppliers', 'staff', 'trucks', 'or'];

const isOwnCompany = ({ kind }: CompanyName) => kind === 'company';

export const BOUGHT = /nunu[al]|\b(?:buy|bought)\b/i;

/** "Wanafanya nini kwetu?", "what do they do for us?" */
const DOES_WHAT =
  /\bw?a(?:na|li)(?:tu)?(?:fany(?:a|ia)|uz(?:a|ia)|husika na|shughulika na)\s+nini\b|\bwhat (?:do|does|did)\b.*\b(?:do(?: for us)?|sell(?: us)?)\W*$/i;

/** What a message says of whom and what it names. */
interface Named {
  readonly words: string;
  readonly says: Set<Meaning>;
  readonly names: readonly Mention[];
  readonly plates: readonly Place[];
}

const FILLS = /\btu(?:li|me)\p{L}*(?:ongez|wek|jaz)\p{L}+/iu;

/** "Ilijazwa lini?", "tuliwaongezea lini?" of petty cash asks what has come in: only suppliers are topped up. */
export function withAccountFilled(read: ReadRequest): ReadRequest {
  const isOfAccount = read.names.length > 0 && areAll(read.names, 'bank');
  if (!isOfAccount) return read;
  const isFilled = FILLS.test(read.words) || read.names.every(({ meant }) => meant.every(({ name }) => isTill(name)));
  const says = new Set([...read.says].map((said) => (said === 'topUps' && isFilled ? 'received' : said)));
  settleThroughAccounts(read.words, says, read.names);
  return { ...read, says };
}

/** "Mto Copper wamebakiwa na ngapi za Novemba?": what is left of some days is what he owes for these. */
export function withDebtOfDays(read: ReadRequest): ReadRequest {
  const isOfCustomer = read.names.length > 0 && areAll(read.names, 'customer');
  if (!isOfCustomer || read.periods.length === 0 || !read.says.has('balance')) return read;
  return { ...read, says: new Set([...read.says].map((said) => (said === 'balance' ? 'owed' : said))) };
}

const ACCOUNT_PAID = /\bi(?:li|me)(?:sha)?lip(?:a|ia)\b/i;

/** Accounts and our own companies: what lies there, and who owes whom. */
export function settleBesideAccounts(words: string, says: Set<Meaning>, names: readonly Mention[]): void {
  // "Hela ya mafuta kwenye fuel float imebaki ngapi?" asks for what lies there, whatever it is for.
  const isOfAccount = names.length > 0 && areAll(names, 'bank');
  if (isOfAccount && says.has('balance') && !says.has('expenses')) for (const type of COST_TYPES) says.delete(type);
  // "Show me the Nyota account": with us, a customer has no other than what he owes.
  const isOfCustomers = names.length > 0 && areAll(names, 'customer');
  if (isOfCustomers && saysOnly(says, ['banks', ...ASKS]) && says.delete('banks')) says.add('debt');
  // "Akaunti ya operations ililipa ngapi?"
  if (isOfAccount && ACCOUNT_PAID.test(words) && says.delete('received')) says.add('wentOut');
  if (names.some(isCompanyThat(CLAIMS, words)) && says.delete('owing')) says.add('owed');
  if (names.some(isCompanyThat(OWES, words)) && says.delete('owed')) says.add('owing');
  // "Za kwenda Ndola ngapi, na za kurudi kutoka huko?" asks twice.
  if (names.some(({ to }) => FROM_THERE.test(words.slice(to)))) says.add('other');
  if (isOfAccount && names.some(({ to }) => DOLLARS_TOO.test(words.slice(to)))) says.add('other');
}

const HIS_ACCOUNTS = /\bhesabu\s+(?:[yz]a(?:ke|o)?|[yz]ote)\b/i;
const HAS_ENTERED = /\b(?:i|li|a)(?:li|me(?:sha)?)ingia\b/i;

const OF_FITTED: readonly Meaning[] = ['kinds', 'companies', 'report', 'where'];
const HAS_TYRES = /\b(?:ina|lina|has)\s+(?:ma)?(?:tairi|tyres)\s+(?:ma)?ngapi\b|\bhow many tyres (?:does|are on|is)\b/i;

/** "Tairi za T 504 DWS ni za kampuni gani?": those that it runs on, and no cost */
function asksOfFittedTyres({ words, says, plates }: Named): boolean {
  const asksWhich = saysAny(says, OF_FITTED) || HAS_TYRES.test(words);
  return (
    plates.length > 0 &&
    says.has('tyres') &&
    asksWhich &&
    saysOnly(says, ['tyres', 'trucks', 'closed', ...OF_FITTED, ...ASKS])
  );
}

function settleBesideTrucks(named: Named): void {
  const { words, says, names, plates } = named;
  if (asksOfFittedTyres(named)) says.add('fitted');
  if (names.some(isClimbedTo(words)) && says.delete('changed')) says.add('goingTo');
  // "Magari yote ya Mariam yako wapi?": also those that are on no trip
  const areOwned = names.length > 0 && names.every(({ meant }) => meant.some(({ kind }) => OWN_TRUCKS.includes(kind)));
  const isOfAll = says.has('count') || ALL_TRUCKS.test(words);
  if (areOwned && says.has('trucks') && says.has('where') && isOfAll) says.add('each');
  // "T 381 DZB iko wapi, na magari mangapi yapo safarini?" asks twice.
  if (plates.length === 1 && COUNTS_TRUCKS.test(words)) says.add('other');
  // "T 928 DVC iliingia Mbeya lini?": no money came in.
  const isInTown = names.length > 0 && names.every(({ meant }) => meant.every(({ kind }) => isPlace(kind)));
  if (plates.length > 0 && isInTown && HAS_ENTERED.test(words) && says.delete('received')) says.add('arrived');
  // "Hesabu ya Esther Swai, magari yake yote": what they earn and cost
  const isOfAccounts = HIS_ACCOUNTS.test(words) && saysOnly(says, ['trucks', ...ASKS]);
  if (isOfAccounts && (plates.length > 0 || (names.length > 0 && areAll(names, 'owner')))) says.add('profit');
  // "T 321 DVG inalipa?": a truck pays nobody, and is worth it or not.
  if (plates.length > 0 && IS_WORTH_IT.test(words) && (says.delete('received') || says.delete('income')))
    says.add('profit');
}

function settleBesidePeople({ words, says, names }: Named): void {
  // "Halima ana kazi gani?" asks for no trips.
  const isOfStaff = names.length > 0 && areAll(names, 'employee');
  if (isOfStaff && /\bkazi\b/i.test(words) && says.delete('trips')) says.add('tasks');
  if (isOfStaff && PAID_A_MONTH.test(words)) says.add('monthly');
  if (says.has('banks') && LIES_THERE.test(words)) says.add('balance');
  // What somebody is chooses nobody of those who are called so: it asks who he is.
  const isOfNamesakes = names.some(
    ({ meant, to }) => new Set(meant.map(({ kind }) => kind)).size > 1 && IS_CALLED.test(words.slice(to)),
  );
  if (isOfNamesakes) {
    for (const role of ROLES) says.delete(role);
    says.add('who');
  }
  // "Peter Chacha namba", "number ya Mpaka Clearing"
  const [one, another] = names;
  if (says.size === 0 && one && !another && (ITS_NUMBER.test(words) || NUMBER_OF.test(words.slice(0, one.from))))
    says.add('contact');
}

function settleBetweenTwo({ words, says, names }: Named): void {
  // "How much went from Mizani to Ulinzi?" moved between them.
  const sides = names.flatMap(({ meant }) => meant.map(({ side }) => side));
  if (sides.includes('from') && sides.includes('to') && names.length === 2) {
    says.add('transfers');
    // "Tulibadilisha dola ngapi kutoka dollars kwenda operations?" asks for the amount, and not for the rate.
    if (areAll(names, 'bank')) says.delete('exchanged');
  }
  // "Kati ya Carriers na Logistics, nani ana invoice nyingi?" ranks these, and not their customers.
  const areCompanies =
    names.length > 1 && names.every(({ meant, also = [] }) => [...meant, ...also].some(isOwnCompany));
  const asksWhich =
    says.has('who') || WHICH_HAS.test(words) || names.some(({ to }) => WHICH_OF_THEM.test(words.slice(to)));
  if (areCompanies && asksWhich && AMONG_THEM.test(words)) says.add('companies');
}

const PAID_COSTS: readonly Meaning[] = ['expenses', 'paid'];
const CHARGED = /\bcharged?\b/i;
const CLEARANCE = /\bclearances?\b/i;

function settleBesideSuppliers({ words, says, names, plates }: Named, hasDays: boolean): void {
  const isSupplier = ({ meant, also = [] }: Mention) =>
    meant.every(({ kind }) => kind === 'supplier') && (says.has('suppliers') || !also.some(isOwnCompany));
  if (names.length === 0 || !names.every(isSupplier)) return;
  // "Tumenunua matairi ya kiasi gani Kibaha Tyre?": for the store, unless it was for one truck.
  const isOfGoods = says.has('tyres') || says.has('spares') || ![...says].some(isCostType);
  if (plates.length === 0 && isOfGoods && BOUGHT.test(words) && says.delete('expenses')) says.add('orders');
  // "Bima Salama tumelipa za magari gani?": what was paid into their fund is no truck's.
  if (says.has('trucks') && says.has('which') && says.delete('paidOut')) for (const said of PAID_COSTS) says.add(said);
  if (FUND_FILLED.test(words)) says.delete('balance');
  // "Lini tumeweka hela Kibaha Tyre?": who gets it says what it was.
  const isOfBills = says.has('invoices') || says.has('orders') || [...says].some(isCostType);
  // "Pesa tuliyoweka Nuru imebaki kiasi gani?" asks for what is left of it.
  if (!isOfBills && PUT_THERE.test(words) && says.delete('received') && !says.has('balance')) says.add('topUps');
  if (DOES_WHAT.test(words) && saysOnly(says, ASKS)) says.add('suppliers');
  // "Ni supplier wa aina gani?": his line tells it.
  if (says.has('suppliers') && saysOnly(says, ['suppliers', 'kinds', ...ASKS]) && says.delete('kinds'))
    says.add('which');
  // "Hawa Gurudumu wa matairi": what they sell chooses nothing.
  if (SELLERS_OF.test(words)) for (const type of COST_TYPES) says.delete(type);
  // "Mkuki wametulipa?": what went to them is no answer.
  if (says.has('received') && PAID_US.test(words)) says.add('other');
  const isOwed = (['unpaid', 'owing', 'owed', 'debt', 'customers'] as const).some((said) => says.has(said));
  // Who does the clearance of trucks is paid for it.
  if (says.has('atBorder') && CLEARANCE.test(words)) says.add('expenses');
  // "What did they charge us?"
  if (CHARGED.test(words) && says.delete('fees')) says.add('expenses');
  // "Bili za Mkuki za wiki hii" are what the company got from them.
  if (hasDays && !isOwed && says.delete('invoices')) says.add('expenses');
  // "Iringa Garage, kazi walizofanya": what they did is what it cost.
  if (!isOwed && /\bkazi\b/i.test(words) && says.delete('trips')) says.add('expenses');
}

/** "The money we got from Kopa Ridge", "hela tuliyopata kutoka kwa Kopa Ridge" */
const GOT_FROM = new RegExp(
  wrapped`
    (?<!\p{L})(?:got|get|gotten|tu(?:li|me)(?:yo|zo|cho)?pata)(?!\p{L})[^,.;?]*\b(?:from|toka|kutoka|kwa)\s+
    (?:kwa\s+)?$|(?<!\p{L})(?:pesa|hela|fedha|money)(?!\p{L})[^,.;?]*\b(?:from|toka|kutoka)\s+(?:kwa\s+)?$
  `,
  'iu',
);
const OF_GOODS: readonly Meaning[] = ['trips', 'invoices', 'orders', 'trucks', 'income'];

/** "Kopa Ridge wametumia ngapi?", "… gave us diesel": what they spent themselves is no cost of their trips. */
const THEY_SPENT =
  /^\s+(?:(?:have|has)\s+)?(?:w?a(?:na|li|me(?:sha)?)(?:tumia|nunua|tupa|tupatia|jaza|tuwekea)|spen[dt]|gave|give|given|bought|buy|supplied)\b/i;

/** "Wana deni letu la kiasi gani?": what is ours lies with them. */
const HAVE_OURS = /\b(?:ana|wana)\s+(?:bado\s+)?(?:ma)?deni\s+[ly]etu\b/i;
const RANKS: readonly Meaning[] = ['most', 'least', 'compare'];
const IS_CUSTOMER = /\b(?:mteja|customer|client)\s+(?:wetu\s+)?$/i;

function settleBesideCustomers({ words, says, names }: Named): void {
  if (names.length === 0 || !names.every(isOfCustomer)) return;
  if (HAVE_OURS.test(words) && says.delete('owing')) says.add('owed');
  // "Who has the bigger balance, Mlima or Jengo?"
  if (names.length > 1 && RANKS.some((rank) => says.has(rank)) && says.delete('balance')) says.add('owed');
  // "Nani ana magari mengi sasa hivi, Twiga au Safina?": a customer owns none, and has those that carry for him.
  if (names.length > 1 && saysAny(says, ['most', 'least']) && says.has('trucks')) {
    says.delete('owners');
    says.delete('trucks');
    says.add(IS_NOW.test(words) ? 'underWay' : 'trips');
  }
  // "Kwa mteja Safina, magari yake yapo wapi?" asks for the trucks, and not for his address.
  const isOfRoad = ON_ROAD.some((said) => says.has(said));
  if (isOfRoad && names.some(({ from }) => IS_CUSTOMER.test(words.slice(0, from)))) says.delete('customers');
  const isOfCosts = says.has('expenses') || [...says].some(isCostType);
  if (isOfCosts && names.some(({ to }) => THEY_SPENT.test(words.slice(to)))) says.add('other');
  const isOfMoney = !OF_GOODS.some((said) => says.has(said));
  if (isOfMoney && names.some(({ from }) => GOT_FROM.test(words.slice(0, from)))) {
    says.delete('money');
    says.add('received');
  }
  // "Aging: Tanganyika Lake Traders"
  if (/\bage?ing\b/i.test(words) && says.delete('howLong')) says.add('owed');
  // "Taarifa ya akaunti ya Kopa Ridge" is the account that we keep of them.
  if (says.has('banks') && (says.has('statement') || says.has('report')) && !says.has('received')) {
    for (const said of ['banks', 'report', 'customers'] as const) says.delete(said);
    says.add('statement');
  }
}

/** "Wenye magari walipewa ngapi", "what was paid out to the truck owners", "how much did the owners get?" */
const OWNERS_GOT =
  /(?<!\p{L})(?:(?:wa|a)(?:li|me)(?:sha)?(?:pewa|tolewa|tumiwa|pata|pokea|lipwa)|migao|mgao|get|got|gotten|received?|paid(?: out)? to|payouts?|shares?)(?!\p{L})/iu;
const OF_GETTING: readonly Meaning[] = ['took', 'received', 'made', 'withdrawals', 'paid'];
const OF_MONEY: readonly Meaning[] = ['owners', 'money', 'count', 'amount', 'that', 'which'];
const OF_PAYOUT: readonly Meaning[] = [...OF_MONEY, ...OF_GETTING, 'paidOut', 'wentOut', 'banks', 'last', 'when'];
const COUNTS_PEOPLE = /\b(?:how many|wangapi)\b/i;

/** What the owners of trucks got together is what the company paid them, and nothing that one of them took for himself. */
function settleBesideOwners({ words, says, names }: Named, hasDays: boolean): void {
  const isOfAll = says.has('owners') && (names.length === 0 || areAll(names, 'bank')) && !COUNTS_PEOPLE.test(words);
  const isOfSum = hasDays || (['money', 'count', 'amount'] as const).some((said) => says.has(said));
  const isOfDay = hasDays && says.has('money') && [...says].every((said) => OF_MONEY.includes(said));
  const isPaid = isOfSum && OWNERS_GOT.test(words) && [...says].every((said) => OF_PAYOUT.includes(said));
  if (!isOfAll || !(isOfDay || isPaid)) return;
  for (const said of OF_GETTING) says.delete(said);
  says.add('paidOut');
}

/** "Supplier gani tumemwekea pesa nyingi?": of no days in particular, it is what lies with him. */
function settleMostPut({ words, says, names }: Named, hasDays: boolean): void {
  const ranksSuppliers = says.has('suppliers') && (says.has('most') || says.has('least')) && names.length === 0;
  const isPut = says.has('topUps') && !/\btop-?\s?ups?\b/i.test(words);
  if (!ranksSuppliers || !isPut || hasDays) return;
  says.delete('topUps');
  says.add('balance');
}

/** "Tulinunua battery kwa nani?": what lies in the store was ordered. */
function settleBesideItems({ words, says, names }: Named): void {
  const isOfItems = names.length > 0 && areAll(names, 'item');
  if (isOfItems && BOUGHT.test(words) && !says.has('stock') && says.delete('expenses')) says.add('orders');
}

const PAID_FOR_IT: readonly Meaning[] = ['received', 'paid', 'pay'];
const OF_PAYING: readonly Meaning[] = [...PAID_FOR_IT, 'invoices', 'trips', 'that', ...ASKS];
/** "The Ndola one", "ile ya Ndola" */
const OF_LOAD_TO = /\b(?:[ywzl]a|of|for|the|to)\s+$/i;

function settleBesidePlaces({ words, says, names, plates }: Named, hasDays: boolean): void {
  // "Kutoka Dar hadi Mwanza ni siku ngapi?": how long that road takes
  const has = (end: NameKind) => names.some(({ meant }) => meant.some(({ kind }) => kind === end));
  const isOfRoadAlone = plates.length === 0 && has('origin') && has('destination');
  if (isOfRoadAlone && says.has('howLong') && saysOnly(says, ['howLong', ...ASKS])) says.add('lasts');
  // "Mlima wamelipa ile ya Bujumbura?": no payment has a road, but its invoice does.
  const isLoadTo = ({ meant, from }: Mention) =>
    meant.some(({ kind }) => isPlace(kind)) && OF_LOAD_TO.test(words.slice(0, from));
  const isOfLoad = names.length === 2 && names.some(isOfCustomer) && names.some(isLoadTo);
  if (isOfLoad && !hasDays && saysOnly(says, OF_PAYING) && saysAny(says, PAID_FOR_IT)) {
    for (const said of [...PAID_FOR_IT, 'trips'] as const) says.delete(said);
    says.add('invoices');
  }
  // "Who else is waiting in Ndola?" stands there, and waits for nobody's approval.
  const isOfPlace = names.length > 0 && names.every(({ meant }) => meant.every(({ kind }) => isPlace(kind)));
  if (isOfPlace && saysOnly(says, ['waiting', 'others', ...ON_ROAD, ...ASKS]) && says.delete('waiting'))
    says.add(says.has('others') ? 'where' : 'trucks');
  // "Magari yaliyoingia Ndola" have come there, and no money has.
  const isOfTrucks = says.has('trucks') && names.some(({ meant }) => meant.some(({ kind }) => isPlace(kind)));
  if (isOfTrucks && !says.has('money') && says.delete('received')) says.add('arrived');
  // "Gari ya Kigali iliyobeba mbolea iko wapi?" goes there, or comes from there.
  const isOfRoad = ON_ROAD.some((said) => says.has(said)) || names.some(isOfCustomer);
  if (isOfRoad && ASKS_PLACE.test(words) && names.some(isOfRoadTo(words)) && says.delete('where')) {
    for (const said of ON_ROAD) says.delete(said);
    says.add('trips');
  }
  // "Magari ya Kigali" are on the road there or back, "magari yaliyopo Kigali" are there.
  const isOfTown = names.some(isOfRoadTo(words)) && [...says].every((said) => OF_TOWN.includes(said));
  if (isOfTown && says.delete('trucks')) says.add('trips');
}

/** "Hii gari nyingine T 509 DUC", "another customer, Karanga" */
const IS_ANOTHER =
  /(?<!\p{L})(?:[mwjl]?ingine|nyingine|(?:an)?other)(?:\s+(?:gari|lori|truck|mteja|customer|supplier|akaunti|account|one))?[\s,:–-]*$/iu;

/** Whoever is named is no "others". */
function settleNamedOther({ words, says, names, plates }: Named): void {
  if ([...names, ...plates].some(({ from }) => IS_ANOTHER.test(words.slice(0, from)))) says.delete('others');
}

/** What words mean beside whom and what a message names. */
export function settleBesideNames(named: Named, hasDays: boolean): void {
  settleNamedOther(named);
  settleBesideTrucks(named);
  settleBesidePeople(named);
  settleBesideOwners(named, hasDays);
  settleMostPut(named, hasDays);
  settleBetweenTwo(named);
  settleBesideItems(named);
  settleBesideSuppliers(named, hasDays);
  settleBesideCustomers(named);
  settleBesidePlaces(named, hasDays);
}
