import { platePlacesIn } from '@/assistant/reading/names/readReplyPlate';
import type { PayerIn } from '@/assistant/reconciliation/matching/pairEntries';
import type {
  BankReconDraft,
  BankReconFinding,
  BankReconLine,
  PaidCost,
  PaidSupplier,
} from '@/assistant/reconciliation/reconciliationTypes';
import { namedRate, readRate } from '@/assistant/statements/new-invoices/dollarRate';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { formatMoneyWhole, formatWithCents } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import { SAYS_RETURNED } from '@/records/documents/expenseFileRow';
import { litresOf } from '@/records/documents/receipts/boughtCount';
import { type CostKind, costKindIn } from '@/records/expenses/costKind';
import { isNearWord } from '@/records/matching/mentions';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { readOrderSupplierId } from '@/records/orders/stockOrders';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';
import { plateNamedIn } from '@/records/trucks/plates';
import { exchangeRateSaid } from './exchangeRate';
import { orderNamed } from './ownTransfers';
import type { PaidWith } from './paidInvoices';
import { BEGUN_PLATE } from './trucksNamed';

const wordsOf = (text: string) => text.toLowerCase().match(/[\p{L}\d]+/gu) ?? [];
const LEAST_WORDS = 2;
/** Banks cut names short: "MKUKI ENERGIES CHALIN". */
const LEAST_LETTERS = 5;

/** Nor do people write them out: "MORO DIESEL CLINIC". Each word begins as it is said, in the same order. */
const LEAST_BEGINNING = 3;
const isCutShort = (name: readonly string[], said: readonly string[]) =>
  said.some((_, at) =>
    name.every((word, place) => {
      const each = said[at + place] ?? '';
      return each.length >= LEAST_BEGINNING && word.startsWith(each);
    }),
  );

/** "MORIGORO DIESEL CLINIC": how many words of a name, from its first one on, stand side by side, nearly as it is written */
function nearlySaid(name: readonly string[], said: readonly string[]): number {
  const runs = said.map((_, at) => name.findIndex((word, place) => !isNearWord(said[at + place] ?? '', word)));
  return Math.max(0, ...runs.map((end) => (end < 0 ? name.length : end)));
}

/** "TRANSFER TO MKUKI 88213" */
const PAID_TO = /\b(?:to|kwa|kwenda)\s+([a-z]{4,})(?![\w-])(?:[^a-z]|\b(?=\w*\d)\w+)*$/i;

/** Finds the suppliers of whose names a payment has the first word and most others: one, or several that are alike. */
export function supplierReader(suppliers: readonly JsonRecord[]) {
  const names = suppliers.map((supplier) => ({ supplier, words: wordsOf(supplierDisplayName(supplier)) }));
  const towns = new Set(suppliers.flatMap(({ address }) => wordsOf(fieldText(address))));
  /** "Gurudumu advance" may be theirs; "mizani" and "Kibaha" mean something else, too. */
  const isOnlyName = (word: string) =>
    word.length >= LEAST_LETTERS - 1 && !towns.has(word) && costKindIn(word) === null;
  const firstWords = new Set(names.map(({ words: [first = ''] }) => first));
  const read = (narration: string): readonly PaidSupplier[] => {
    const said = wordsOf(narration);
    const isSaid = (word: string) =>
      said.some((each) => each === word || (each.length >= LEAST_LETTERS && word.startsWith(each)));
    const found = names
      .map(({ supplier, words }) => {
        const [first = '', ...others] = words;
        const alike = isCutShort(words, said) ? words.length : nearlySaid(words, said);
        return { supplier, shared: Math.max(alike, isSaid(first) ? 1 + others.filter(isSaid).length : 0) };
      })
      .filter(({ shared }) => shared >= LEAST_WORDS);
    const most = Math.max(0, ...found.map(({ shared }) => shared));
    if (most === 0) {
      const payee = PAID_TO.exec(narration)?.[1]?.toLowerCase();
      const alone = said.filter((word) => firstWords.has(word) && isOnlyName(word));
      return names
        .filter(({ words: [first = '', second] }) => first === payee || (second && alone.includes(first)))
        .map(({ supplier }) => ({ id: fieldText(supplier.id), label: supplierDisplayName(supplier), isGuess: true }));
    }
    return found
      .filter(({ shared }) => shared === most)
      .map(({ supplier }) => ({ id: fieldText(supplier.id), label: supplierDisplayName(supplier) }));
  };
  /** A statement of a quarter is asked about again and again. */
  const known = new Map<string, readonly PaidSupplier[]>();
  const find = (narration: string) => {
    const paid = known.get(narration) ?? read(narration);
    known.set(narration, paid);
    return paid;
  };
  return ({ narration, title }: Pick<BankReconLine, 'narration' | 'title'>): readonly PaidSupplier[] => {
    const named = find(narration);
    return named.length > 0 || !title ? named : find(`to ${title}`);
  };
}

/** What a supplier sells, where the company's list says so. */
export function tradeReader(suppliers: readonly JsonRecord[]): (paid: PaidSupplier) => CostKind | null {
  const trades = new Map(suppliers.map((each) => [fieldText(each.id), costKindIn(fieldText(each.supplier_type))]));
  return ({ id }) => trades.get(id) ?? null;
}

/** Finds the only supplier who was paid, also for an order of which the books tell just the number. */
export function payeeReader(supplierOf: ReturnType<typeof supplierReader>, orders: readonly JsonRecord[]) {
  return (narration: string): string => {
    const order = orderNamed(narration, orders);
    if (order) return readOrderSupplierId(order);
    const [only, another] = supplierOf({ narration });
    return only && !another && !only.isGuess ? only.id : '';
  };
}

/**
 * Do its last words leave open whose payment it is? They may be the title of the next lines; "RESENT", below the name of a
 * garage, changes nothing.
 */
export function mayTellOfNext(
  { narration, endInDoubt }: BankReconLine,
  supplierOf: ReturnType<typeof supplierReader>,
  payerIn: PayerIn,
): boolean {
  if (!endInDoubt) return false;
  const namesParty = (text: string) => supplierOf({ narration: text }).length > 0 || payerIn(text) !== '';
  return (
    !namesParty(narration.replace(endInDoubt, ' ')) || namesParty(endInDoubt) || plateNamedIn('', endInDoubt) !== ''
  );
}

/** Dollars stay dollars with a supplier who keeps some, unless their user names a rate. */
export function withDollarFunds(
  paid: readonly PaidSupplier[],
  suppliers: readonly JsonRecord[],
  { currency, rate }: Pick<BankReconDraft, 'currency' | 'rate'>,
): readonly PaidSupplier[] {
  const keepsDollars = ({ id }: PaidSupplier) =>
    suppliers.some((each) => fieldText(each.id) === id && readableAmount(each.available_amount_usd) > 0);
  if (currency !== 'USD' || rate) return paid;
  return paid.map((supplier) => (keepsDollars(supplier) ? { ...supplier, getsDollars: true } : supplier));
}

/** "Escort T 221 DVF 900,000 na Escort T 379 DMG 625,000", "order SO-0120 na order SO-0121" */
function namesOfBills(costs: readonly PaidCost[], orders: NonNullable<PaidSupplier['orders']>): string {
  const areSeveral = costs.length > 1;
  const ofCosts = costs.map(({ name, amount }) => (areSeveral ? `${name} ${formatWithCents(amount)}` : name));
  return [...orders.map(({ number }) => `order ${number}`), ...ofCosts].join(' na ');
}

const TOPS_UP = /\btop(?:ped)?[ -]?up\b/i;
/** What is topped up with nobody's funds */
const OF_METER = /\b(?:airtime|vocha|bundles?|data|simu|phone|luku|umeme|electricity)\b/i;

/** What went to a supplier tops up their funds: a plain withdrawal wouldn't. Of several, only a person knows which. */
export function asTopup(
  finding: BankReconFinding,
  [supplier, another]: readonly PaidSupplier[],
  currency: AccountCurrency = 'TZS',
  rate = 0,
): BankReconFinding {
  const { status, isDoubtful, bankLine } = finding;
  if (!bankLine || status !== 'unmatched_bank' || isDoubtful || bankLine.debit <= 0) return finding;
  const { narration } = bankLine;
  const money = formatWithCents(bankLine.debit);
  const waits = { ...finding, isDoubtful: true, near: 'supplier' };
  const asksWhose = (which: string) => ({
    ...waits,
    note: `${narration.slice(0, 40)} ${money} — ni ya supplier ${which}?`,
  });
  if (!supplier) return TOPS_UP.test(narration) && !OF_METER.test(narration) ? asksWhose('gani') : finding;
  if (another) return asksWhose(`gani: ${supplier.label} au ${another.label}`);
  if (supplier.isGuess) return asksWhose(supplier.label);
  const { costs = [], orders = [] } = supplier;
  const bills = namesOfBills(costs, orders);
  const ofAll = costs.map(({ partOf }) => (partOf ? ` kati ya ${formatWithCents(partOf)}` : '')).join('');
  const paidFor = bills && `Malipo ya ${bills} (${supplier.label}) — ${money}${ofAll}`;
  const note = paidFor || `Pesa kwa supplier ${supplier.label} — ${money}`;
  if (currency !== 'USD') return { ...waits, supplier, note };
  if (supplier.getsDollars) {
    const stays = `Dola kwa supplier ${supplier.label} — ${money}, kwenye salio lake la dola. Ziwe shilingi? Sema mf. "rate 2,650".`;
    return { ...waits, supplier, note: stays };
  }
  // Funds are in shillings, and the bank doesn't say what they get for a dollar.
  if (rate === 0) return { ...waits, note: `${note} za dola: irekodi kwenye Supplier topups, na rate yake.` };
  const received = formatMoneyWhole(Math.round(bankLine.debit * rate), 'TZS');
  const known = `${note} × ${formatWithCents(rate)} = ${received}. Rate nyingine? Sema mf. "rate 2,650".`;
  return { ...waits, supplier: { ...supplier, rate }, note: known };
}

/** "Rate 2,650", "mstari 1 ni shilingi kwa rate 2600", where suppliers got dollars, or the rate of an exchange was asked for. */
export function rateSaid(words: string, draft: Pick<BankReconDraft, 'findings' | 'currency' | 'rate'>): number | null {
  const { findings, rate, currency } = draft;
  if (findings.some(({ asksRate }) => asksRate)) return exchangeRateSaid(words, draft);
  const isTold =
    rate !== undefined ||
    findings.some(
      (each) => each.supplier?.rate ?? each.supplier?.getsDollars ?? (currency === 'USD' && isTruckCost(each)),
    );
  return isTold && /\p{L}/u.test(words) ? (namedRate(words)?.rate ?? readRate(words)) : null;
}

/** "Customer Transfer to 255765004417 - JOSEPH M", "Tuma pesa HAWA KIMARO 0688123987" */
const TO_PERSON =
  /\b(?:255|0)[67]\d{8}\b[\s:–-]*[a-z][a-z .']*$|\b(?:u?me)?(?:tuma|sent?|send|transfer(?:red)?)\b.*\b(?:255|0)[67]\d{8}\)?\W*$/i;

/** "CREDIT INTEREST Q3", "uuzaji wa matairi chakavu", "chenji ya posho": whoever sent it, nobody owes it. */
const TELLS_WHAT_FOR =
  /\b(?:interest|riba|sales?|sold|sell(?:ing)?|disposal|scrap|ma?uzo|(?:u|ku|\p{L}{1,2}me|\p{L}{1,2}li)uz(?:a|aji|wa)|chakavu|insurance claim|fidia|rudishwa)\b/iu;
/** "Return load" is a trip. */
const tellsWhatFor = (narration: string) =>
  TELLS_WHAT_FOR.test(narration) || SAYS_RETURNED.test(narration.replace(/\breturn\b/gi, ' '));

const OF_PERSON = /(?<!\d)(?:255|0)[67]\d{8}(?!\d)/;
const THINGS: ReadonlySet<CostKind | null> = new Set<CostKind | null>(['tyres', 'spares']);
/** "255700822417 HAMZA SALUM tairi mbovu 3": whoever pays from his telephone for a tyre has bought it. */
const isSoldToPerson = (narration: string) => OF_PERSON.test(narration) && THINGS.has(costKindIn(narration));

const OF_TRUCK = 'gharama ya lori';

/** Money that is put with a supplier buys nothing yet, whichever truck it is meant for. */
export const PUT_ASIDE = /\b(?:deposit|amana|advance|top[ -]?up|float|prepaid|prepayment)\b/i;

export const isTruckCost = ({ near }: BankReconFinding) => near === OF_TRUCK;

/** Whoever owns a truck gets his share of it: that is none of its costs. */
const OF_OWNER = /\b(?:mwenye|wenye|mmiliki|wamiliki|owners?|share|hisa|gawio)\b/i;

/** "Ni mafuta ya generator ya ofisi": whichever truck the bank names. */
const OF_OFFICE = /\b(?:ofisi(?:ni)?|office|nyumbani|home|generator|jenereta)\b/i;

/** "Weka matumizi ya ofisi tu", "sio ya safari", "not for any truck": whoever got it, no truck has cost that. */
export const FOR_NO_TRUCK = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:(?:kwenye|[wyz]a|of|for|the|kama|as)\s+)*(?:ofisi(?:ni)?|office)|
      (?:si|sio|siyo|hai?husu|not)\s+(?:(?:[wyz]a|kwa|for|of|an?|any)\s+)*
      (?:safari|trips?|(?:gari|lori)\s+(?:yoyote|lolote)|(?<=any\s)truck)
    )(?!\p{L})
  `,
  'iu',
);

/** "Imelipwa na Juma" tells who paid it, and not what for. */
const SAYS_WHO = /^(?:na|by)\s/i;

/** Whose cost it was, and what for. The user's words come before the bank's; of several trucks they say too much for one. */
export function truckCostIn({ about = '', bankLine }: BankReconFinding): {
  readonly plate: string;
  readonly words: string;
} {
  const isOfTruck = platePlacesIn(about).length < 2 && !OF_OWNER.test(about);
  const { narration = '', title = '' } = bankLine ?? {};
  const said = isOfTruck ? about : '';
  const named = OF_OFFICE.test(said) ? [said] : [said, narration, title];
  // "Boda walichelewa", said of a parking, isn't what it was for.
  const isRemark = costKindIn(said) === null && costKindIn(narration) !== null && !OF_OFFICE.test(said);
  const words = SAYS_WHO.test(said) ? `${narration} ${said}` : isRemark ? narration : said || narration;
  // What a driver got may be his salary.
  const driven = costKindIn(words) === null || named.length === 1 ? '' : (bankLine?.driven ?? '');
  return { plate: named.map((text) => plateNamedIn('', text)).find(Boolean) ?? driven, words };
}

const OF_TRIP = /\b(?:gari|magari|lori|malori|trucks?|lorry|safari|trips?|(?:ma)?dereva|drivers?)\b/i;

/** "Ni posho ya dereva" tells more of a truck's cost, and nothing else than that. */
export const tellsTruckCost = (said: string): boolean =>
  costKindIn(said) !== null || OF_TRIP.test(said) || plateNamedIn('', said) !== '';

/** What was paid for a truck is a cost of its trip: a plain withdrawal would hide it there. */
export function asTruckCost(finding: BankReconFinding): BankReconFinding {
  const { status, isDoubtful, bankLine } = finding;
  const plate = bankLine && bankLine.debit > 0 ? truckCostIn(finding).plate : '';
  if (!plate || !bankLine || status !== 'unmatched_bank' || isDoubtful) return finding;
  const money = formatWithCents(bankLine.debit);
  const said = finding.about ? ` ("${finding.about}")` : '';
  const note = `${bankLine.narration.slice(0, 50)} ${money}${said} — gharama ya lori ${plate}: inafuata baada ya mistari mingine, kwenye safari yake.`;
  return { ...finding, isDoubtful: true, near: OF_TRUCK, note };
}

/**
 * "POS MKUKI ENERGIES 130L" has bought fuel, and "mzani gari 103", where several have that number, has paid for one of them: it
 * fills up nobody's funds, and only its truck is to be told.
 */
export function isOfSomeTruck(line: BankReconLine, isOfSupplier = true): boolean {
  const { narration, debit } = line;
  const isBought = isOfSupplier && litresOf(narration, debit) > 1;
  const isOfNumber = (line.isOfSomeTruck || BEGUN_PLATE.test(narration)) && costKindIn(narration) !== null;
  return (isBought || isOfNumber) && !PUT_ASIDE.test(narration) && plateNamedIn('', narration) === '';
}

export function asOfSomeTruck(finding: BankReconFinding): BankReconFinding {
  const { narration = '', debit = 0 } = finding.bankLine ?? {};
  const note = `${narration.slice(0, 50)} ${formatWithCents(debit)} — ya lori gani?`;
  return { ...finding, isDoubtful: true, near: OF_TRUCK, note };
}

/** Only a person knows what it was for, or whose. */
export function withoutParty(finding: BankReconFinding): BankReconFinding {
  const { debit = 0, credit = 0, narration = '' } = finding.bankLine ?? {};
  const asked = debit > 0 ? 'ni ya nini?' : 'ni ya nani, na ya nini?';
  const note = `${narration.slice(0, 60)} ${formatWithCents(debit || credit)} — ${asked}`;
  return { ...finding, isDoubtful: true, near: 'simu binafsi', note };
}

const BESIDE_PAID = wrapped`
  (?:
    \W|\d|
    \b(?:
      cash|csh|withdrawals?|wdl?|w/d|atm|over|the|counter|self|che(?:que|ck)|chq|part|final|first|last|full|trip|
      safari|of|for|on|account|ya|kwa|mwisho|kwanza|nusu|no|number|namba|ref|paid|outward|clearing|agent|wakala|at|pesa|from
    )\b
  )*
`;
/** "advance", "Malipo ya mwisho", "posho", "Cheque 000418", "Cash withdrawal": it names nobody who got it. */
const PAID_SOMEBODY = new RegExp(
  `^${BESIDE_PAID}(?:cash|csh|withdrawals?|wdl?|w/d|(?:ku|ume)?toa|taslimu|advances?|payments?|paid|balance|deposit|malipo|salio|kianzio|posho|allowances?|che(?:que|ck)|chq|hundi|transfer|trf|eft|rtgs|tt)\\b${BESIDE_PAID}$`,
  'i',
);

const PHONE = /\b(?:255|0)[67]\d{8}\b/;
/** "Mama Ashura chakula cha mkutano": behind a name in capitals, small letters were typed. */
const TYPED_BEHIND = /(?<=\p{Lu}[\p{L}.']*\s+)\p{Ll}[\p{Ll}\s'-]{2,}$/u;
/** "SAIDI MBWANA BUNDLE YA TRACKING": no name is joined like this. */
const JOINED_BEHIND = /(?<=\p{L}\s+)\p{L}{3,}\s+(?:[yz]a|cha|vya|la|for|of)\s+\p{L}{3,}.*$/iu;

/** "MWAMPAMBA GUARDS 0700890177 ulinzi yard usiku", but "Umetuma kwa 0700368241 JACKSON SHIRIMA" */
const NAMED_BEFORE = /\p{Lu}[\p{L}.']{2,}\s+\p{Lu}[\p{L}.']{2,}\s*$/u;

/** What was typed beside the name of whoever got money by phone. */
function noteBesideName(narration: string): string {
  const [before = '', behind = ''] = narration.split(PHONE);
  const isNamed = NAMED_BEFORE.test(before) && /^\W*\p{Ll}/u.test(behind);
  return (isNamed ? behind : ((TYPED_BEHIND.exec(behind) ?? JOINED_BEHIND.exec(behind))?.[0] ?? '')).trim();
}

/** Drivers are known, and their trucks: what feeds others is no allowance for the road, and guards may guard the yard. */
const MAY_BE_OF_OFFICE: readonly (CostKind | null)[] = ['allowance', 'escort'];

function tellsPurpose(narration: string): boolean {
  const note = noteBesideName(narration);
  const kind = costKindIn(note);
  const isOfOffice = kind === null || (/\s/.test(note) && MAY_BE_OF_OFFICE.includes(kind));
  return note !== '' && isOfOffice && !OF_TRIP.test(note);
}

/** It says to whom, or from whom, and not what for; or neither. `isOpenPerson` knows where a person's name doesn't. */
export function asUnexplained(
  finding: BankReconFinding,
  isOpenPerson: (narration: string) => boolean = () => false,
): BankReconFinding {
  const { status, isDoubtful, bankLine } = finding;
  if (!bankLine || status !== 'unmatched_bank' || isDoubtful) return finding;
  const { credit, narration } = bankLine;
  const isOut =
    (TO_PERSON.test(narration) && !tellsPurpose(narration)) || PAID_SOMEBODY.test(narration) || isOpenPerson(narration);
  const isOpen = credit > 0 ? !tellsWhatFor(narration) && !isSoldToPerson(narration) : isOut;
  return isOpen ? withoutParty(finding) : finding;
}

/** A plain deposit would leave the invoice owed: it is paid by a command of its own. What isn't sure, a person knows. */
export function asInvoicePayment(finding: BankReconFinding, paid: PaidWith): BankReconFinding {
  const { status, isDoubtful, bankLine } = finding;
  const { invoices, isSure, isLacking = false, question } = paid;
  const [first] = invoices;
  if (!bankLine || status !== 'unmatched_bank' || (isDoubtful && !isLacking) || !(first ?? question)) return finding;
  const waits = { ...finding, isDoubtful: true, near: 'invoice' };
  const [money, numbers] = [formatWithCents(bankLine.credit), invoices.map(({ number }) => number)];
  if (!first) return { ...waits, note: `${bankLine.narration.slice(0, 50)} ${money} — ${question}` };
  if (!isSure) return { ...waits, note: `${first.party} ${money} — ni ya invoice ipi: ${numbers.join(' au ')}?` };
  const parts =
    invoices.length > 1 ? ` = ${invoices.map(({ received }) => formatWithCents(received)).join(' + ')}` : '';
  const note = `Malipo ya invoice ${numbers.join(' na ')} (${first.party}) — ${money}${parts}`;
  return { ...waits, invoices, note };
}
