/*
 * Answers what customers were billed, what they owe and what they have paid. One record list holds
 * invoices and another payments, each payment joined with its invoice, and the tell functions run
 * these lists and put their messages together. An answer about invoices may turn to payments: when
 * a day of payment is asked for, or when a period has no matching invoice. Whether an invoice is
 * paid goes by its status, while amounts come from separate fields for paid, unpaid and total.
 */
import { endsMeant, withCountries } from '@/assistant/answers/logistics/places';
import { sumOf, tzs } from '@/assistant/answers/reading/answerTexts';
import { loadAllRoutes, loadInvoicePayments } from '@/assistant/answers/reading/companyLists';
import { daysBetween } from '@/assistant/answers/reading/days';
import { isOpenRoute, type RouteFacts } from '@/assistant/answers/reading/routeFacts';
import { ownerIn, readPersonOf, withOwner } from '@/assistant/answers/reading/truckOwners';
import { phonesOfCustomers } from '@/assistant/answers/records/contacts';
import { tellList } from '@/assistant/answers/records/list-answers/tellList';
import {
  isNumber,
  type Money,
  moneyText,
  RANKS,
  type RecordList,
  type Said,
} from '@/assistant/answers/records/recordList';
import type { RecordsAnswer, TellRecords } from '@/assistant/answers/records/recordsAnswer';
import { readModuleRows } from '@/assistant/exports/moduleRows';
import { isAge } from '@/assistant/language/periods/calendarPeriods';
import { loadBanks } from '@/assistant/lists/moneyLists';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import type { Meaning } from '@/assistant/requests/meanings';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import { businessDay } from '@/core/time/businessTime';
import { inOwnCurrency, vatOnShillings } from '@/records/invoices/invoiceMoney';
import { withPaidPart } from './bill';
import { tripOf, tripsBefore } from './expenses';
import { asksForPaid, tellPaid } from './tellPaid';

/**
 * A word added here changes several things together: it keeps unpaid invoices, has `read` ask for
 * those alone, makes `moneyOf` the open part and can bring sums by customer.
 */
const DEBT: Said = ['debtors', 'unpaid', 'owed', 'debt', 'balance', 'late', 'isOpen'];
const isAboutDebt = (says: Said) => DEBT.some((word) => says.includes(word));
const dayOf = (invoice: JsonRecord) => fieldText(invoice.invoice_date).slice(0, 10);
const numberOf = (invoice: JsonRecord) => fieldText(invoice.invoice_number);
/**
 * The field wins over the description. From a text, just the digits are taken: "Trip 1247-2" gives
 * 1247, without its leg. If neither has one, the result is ''.
 */
export const tripOfInvoice = ({ trip_number, description }: JsonRecord) =>
  fieldText(trip_number) || (/\btrip (\d+)/i.exec(fieldText(description))?.[1] ?? '');

const wholeTrip = (invoice: JsonRecord) => tripOf(tripOfInvoice(invoice));

/** Of the trip that a truck is on, or of the one before it. */
const isOfOneTrip = (says: Said) => says.includes('thisTrip') || says.includes('tripBefore');

/** An invoice's number has letters, or begins with a 0. */
const isOfTrip = ({ number = '', says, columns = [] }: AskedRecords) =>
  /^[1-9]/.test(number) || ['trips', 'drivers', 'returning'].some((word) => [...says, ...columns].includes(word));

const NO_PHONES: ReadonlyMap<unknown, string> = new Map();
/**
 * Undefined and '' mean two things: without loaded phones the field is missing and the number
 * counts as not read, while '' is a customer for whom none is written down.
 */
const phoneOf = ({ customer_phone }: JsonRecord) =>
  customer_phone === undefined ? 'haijasomeka' : fieldText(customer_phone) || 'haijaandikwa';

const NO_TRIPS: ReadonlyMap<unknown, RouteFacts> = new Map();
/** By the route that was billed. */
async function readTrips(token: string): Promise<ReadonlyMap<unknown, RouteFacts>> {
  // Routes add to an invoice but aren't needed for it, so a failed load gives no trips instead of
  // no answer.
  const routes = await loadAllRoutes(token).catch(() => []);
  return new Map(routes.map((route) => [route.id, route]));
}
/** "0369" is the end of HL-0369. */
const numbersOf = (invoice: JsonRecord) => [numberOf(invoice), numberOf(invoice).replace(/^\D+/, '')];

/**
 * `part` builds the names of both fields: 'unpaid' reads `unpaid_amount` and `unpaid_amount_usd`.
 * `worth` stays the shilling amount whatever the invoice's currency, so comparisons such as `worth
 * > 0` don't need to know the currency.
 */
function partOf(invoice: JsonRecord, part: 'total' | 'paid' | 'unpaid'): Money {
  const worth = readableAmount(invoice[`${part}_amount`]);
  return {
    ...inOwnCurrency(invoice, { tzs: worth, usd: readableAmount(invoice[`${part}_amount_usd`]) }),
    worth,
  };
}

const isPaid = ({ status }: JsonRecord) => fieldText(status).toLowerCase() === 'paid';
/**
 * Needs both: a status other than paid and something still open. An invoice with 0 open and
 * another status is thus neither `isPaid` nor `isUnpaid`, so the two don't divide all invoices
 * between them.
 */
const isUnpaid = (invoice: JsonRecord) => !isPaid(invoice) && partOf(invoice, 'unpaid').worth > 0;
const UNPAID = ['hazijalipwa', isUnpaid] as const;

const roadOf = (invoice: JsonRecord) => joinFilled([fieldText(invoice.route_from), fieldText(invoice.route_to)], ' → ');

/** Nothing is in no currency. */
function paidText(invoices: readonly JsonRecord[]): string {
  const paid = invoices.map((invoice) => partOf(invoice, 'paid'));
  return paid.some(({ worth }) => worth > 0) ? moneyText(paid) : '0';
}

/** "Bado USD 3,400 kati ya USD 6,800" */
function howPaid(invoice: JsonRecord): string {
  const total = moneyText([partOf(invoice, 'total')]);
  return isPaid(invoice)
    ? `imelipwa yote, ${total}`
    : `bado ${moneyText([partOf(invoice, 'unpaid')])} kati ya ${total}`;
}

/** The day on which the customer got it. */
const submittedOn = (invoice: JsonRecord) => fieldText(invoice.invoice_submitted_on).slice(0, 10);

const OF_EACH: Said = [...RANKS, 'kinds', 'share'];

/** "List all customer invoices", "orodha ya malipo ya wateja, Excel": the rows, and no sums of customers. */
function withoutWhom({ says, areListed }: AskedRecords, rows: Meaning = 'file'): Said {
  // For example, `file`, `invoices` and `customers` lose `customers`, and with `share` added they
  // keep it. The default for `rows` makes a list of payments need `file`, while invoices pass
  // their own word.
  const isOfRows =
    (says.includes('file') || areListed) && says.includes(rows) && !OF_EACH.some((said) => says.includes(said));
  return isOfRows ? says.filter((said) => said !== 'customers') : says;
}

/** "Orodha ya invoice", "invoice zipi hazijalipwa?": who owes them isn't all that was asked. */
const asksForInvoices = ({ says, areListed }: AskedRecords) =>
  says.includes('invoices') && (areListed || (says.includes('which') && !says.includes('customers')));

/** What a dollar counts for in the books. */
function rateOf(invoice: JsonRecord): string {
  // Worth 17,000,000 on USD 6,800 gives 2,500 a dollar. An invoice without dollars gives '', which
  // also keeps it from a division by 0.
  const { usd, worth } = partOf(invoice, 'total');
  return usd > 0 ? `${tzs(worth / usd)} kwa dola` : '';
}

function countsOf(all: readonly string[]): ReadonlyMap<string, number> {
  const counts = new Map<string, number>();
  for (const each of all) counts.set(each, (counts.get(each) ?? 0) + 1);
  return counts;
}

/** Who owes shillings, and dollars besides. */
function customersOwingBoth(invoices: readonly JsonRecord[]): ReadonlySet<string> {
  // Just open invoices count, so a customer who has paid the dollar ones isn't in the set.
  // Customers are told apart by name, and `read` asks the set by the same field.
  const open = invoices.filter(isUnpaid).map((invoice) => ({
    customer: fieldText(invoice.customer_name),
    isInDollars: partOf(invoice, 'unpaid').usd > 0,
  }));
  const inDollars = new Set(open.filter(({ isInDollars }) => isInDollars).map(({ customer }) => customer));
  return new Set(
    open.filter((each) => !each.isInDollars && inDollars.has(each.customer)).map(({ customer }) => customer),
  );
}

/** What customers were billed, and what of it they owe. */
export const invoices: RecordList<JsonRecord> = {
  title: 'Invoice',
  fields: {
    paid: { called: '', by: ['unpaid', 'owed', 'balance', 'debt'], of: howPaid },
    customers: { called: 'mteja', by: ['who'], of: (row) => fieldText(row.customer_name) },
    contact: { called: 'simu', of: phoneOf },
    when: { called: '', of: dayOf },
    trucks: { called: 'lori', of: (row) => fieldText(row.registration_number) },
    drivers: { called: 'dereva', of: (row) => fieldText(row.driver_name) },
    trips: {
      called: 'safari',
      // Whoever asks for one way of a trip knows it.
      of(row, _, { number = '' }) {
        const trip = number.includes('-') ? tripOfInvoice(row) : wholeTrip(row);
        return /^\d/.test(number) ? trip : joinFilled([trip, roadOf(row)], ' · ');
      },
    },
    where: { called: '', by: ['goingTo', 'comingFrom'], of: roadOf },
    number: { called: '', of: numberOf },
    companies: { called: 'kampuni yetu', of: (row) => fieldText(row.invoice_name) },
    exchanged: { called: 'rate', of: rateOf },
  },
  ofShown: {
    arrived: {
      called: '',
      by: ['mail'],
      of: (row) => (submittedOn(row) ? `ilipelekwa kwa mteja ${submittedOn(row)}` : 'haijapelekwa kwa mteja'),
    },
  },
  moduleId: 'invoices',
  meant(asked) {
    const { says, limit, period } = asked;
    // "Kanipigia jana, tumemtumia mbili za safari moja": whenever they were written.
    if (says.includes('billedTwice') && period?.from === period?.to) return { ...asked, period: undefined };
    const others = withoutWhom({ ...asked, says: withPaidPart(says) }, 'invoices');
    // "Zenye zaidi ya siku 40" have waited since.
    const isWaiting = asked.period && isAge(asked.period) && !says.includes('paid') && !isAboutDebt(says);
    // Waiting means not paid: a period that is an age adds `unpaid`, unless the question already
    // speaks of debt or of paid ones.
    const told = isWaiting ? [...others, 'unpaid'] : others;
    // "Wanaodaiwa zaidi ya milioni 80" owe so much in all.
    const isOfDebtors =
      limit && !says.includes('invoices') && ['owed', 'debtors', 'debt'].some((word) => says.includes(word));
    // With `customers` added, the limit is meant for the sum of each: two open invoices of 50
    // million pass 80 million together, though neither does alone. The word isn't added twice.
    return { ...asked, says: isOfDebtors && !told.includes('customers') ? [...told, 'customers'] : told };
  },
  async read(token, asked) {
    // Unpaid rows suffice for debt, but `paid` beside it needs the others as well, or they would
    // be missing before a filter runs.
    const invoiceFilter = isAboutDebt(asked.says) && !asked.says.includes('paid') ? 'unpaid' : 'all';
    // Optional parts stand as empty values when the question doesn't need them, and the marks
    // below that build on them then stay off. Results are taken by position, so a new load must
    // keep both orders alike.
    const [rows, ownerOf, routeOf, legs, phones] = await Promise.all([
      readModuleRows(token, { moduleId: 'invoices', invoiceFilter }),
      readPersonOf('owner', token, asked),
      isOfTrip(asked) || isOfOneTrip(asked.says) ? readTrips(token) : NO_TRIPS,
      isOfOneTrip(asked.says) ? loadAllRoutes(token) : [],
      [...asked.says, ...(asked.columns ?? []), ...(asked.ofEach?.says ?? [])].includes('contact')
        ? phonesOfCustomers(token)
        : NO_PHONES,
    ]);
    const owesBoth = asked.says.includes('oneMoney') ? customersOwingBoth(rows) : new Set();
    // `tripsBefore` leaves out a trip with an open leg, so no trip is in both sets and the two
    // `trip_status` spreads below can't overwrite each other.
    const openTrips = new Set(legs.filter(isOpenRoute).map(({ number }) => tripOf(number)));
    const endedTrips = tripsBefore(legs);
    // Invoices without a route are left out before counting. Else they would share '' and be
    // marked as billed twice.
    const timesBilled = countsOf(rows.map(({ route_id }) => fieldText(route_id)).filter(Boolean));
    return rows.map((row) => {
      const trip = routeOf.get(row.route_id);
      // Falls back on the invoice's own text, then drops the leg, as both sets hold whole trips:
      // 1247-2 is looked for as 1247.
      const ownTrip = tripOf(trip?.number ?? tripOfInvoice(row));
      // Marks are added just where they hold; the filters compare with exact values such as `true`
      // or 'open', so a missing mark counts as no. Fields spread later win over the same ones in
      // the row, so a route's number replaces the written `trip_number`.
      return {
        ...withOwner(row, ownerOf(fieldText(row.registration_number))),
        ...(phones.size > 0 && { customer_phone: phones.get(row.customer_id) ?? '' }),
        ...(trip && { trip_number: trip.number, driver_name: trip.driver, is_return: trip.isReturn }),
        ...(openTrips.has(ownTrip) && { trip_status: 'open' }),
        ...(endedTrips.has(ownTrip) && { trip_status: 'before' }),
        ...((timesBilled.get(fieldText(row.route_id)) ?? 0) > 1 && { is_billed_twice: true }),
        ...(owesBoth.has(fieldText(row.customer_name)) && { customer_owes_both: true }),
      };
    });
  },
  only: [
    { ...Object.fromEntries(DEBT.map((word) => [word, UNPAID])), paid: ['zilizolipwa', isPaid] },
    {
      half: ['zilizolipwa sehemu', (invoice) => isUnpaid(invoice) && partOf(invoice, 'paid').worth > 0],
    },
    { oneMoney: ['za wasiodaiwa pesa nyingine', ({ customer_owes_both }) => customer_owes_both !== true] },
    { billedTwice: ['za safari iliyotozwa zaidi ya mara moja', ({ is_billed_twice }) => is_billed_twice === true] },
    {
      thisTrip: ['za safari hii', ({ trip_status }) => trip_status === 'open'],
      tripBefore: ['za safari iliyopita', ({ trip_status }) => trip_status === 'before'],
    },
    { returning: ['za kurudi', ({ is_return }) => is_return === true] },
    { notArrived: ['ambazo hazijapelekwa kwa mteja', (invoice) => !submittedOn(invoice)] },
  ],
  of: {
    customer: (invoice) => [fieldText(invoice.customer_name), fieldText(invoice.customer_id)],
    company: (invoice) => [fieldText(invoice.invoice_name)],
    truck: (invoice) => [fieldText(invoice.registration_number)],
    owner: ownerIn,
    // "1247-2" is one way of trip 1247.
    number: (invoice) => [...numbersOf(invoice), tripOfInvoice(invoice), wholeTrip(invoice)],
    trip: (invoice) => [wholeTrip(invoice)],
    way: (invoice) => [roadOf(invoice)],
    place: (invoice) => withCountries([fieldText(invoice.route_from), fieldText(invoice.route_to)]),
    origin: (invoice) => withCountries([fieldText(invoice.route_from)]),
    destination: (invoice, says) => endsMeant(fieldText(invoice.route_from), fieldText(invoice.route_to), says),
  },
  dayOf,
  moneyOf: (invoice, says) => partOf(invoice, isAboutDebt(says) ? 'unpaid' : 'total'),
  inDollars: true,
  knowsRate: true,
  isAged: isAboutDebt,
  // Debt is summed by customer, except where the rows themselves are wanted: for late ones, or
  // where invoices are asked for as a list.
  sums: (asked) =>
    isAboutDebt(asked.says) && !asked.says.includes('late') && !asksForInvoices(asked) ? ['customer'] : [],
  // "Wenye deni kubwa na namba zao za simu"
  ofSum: ([invoice], says) => (invoice && says.includes('contact') ? ` · simu ${phoneOf(invoice)}` : ''),
  // Takes the phone from the first invoice of the sum, which fits as long as sums are by customer.
  cellsOfSum: ([invoice], says) => (invoice && says.includes('contact') ? { phone: phoneOf(invoice) } : {}),
  more: (rows, { says }) =>
    says.includes('late')
      ? ['• Siku ya mwisho ya kulipa haiandikwi kwenye mfumo: hizi ni zote ambazo hazijalipwa, ya zamani kwanza.']
      : says.includes('willPay')
        ? ['• Watalipa lini, rekodi hazisemi.']
        : says.includes('exchanged')
          ? [`• Rate: ${[...new Set(rows.map(rateOf))].filter(Boolean).join(', ') || 'hakuna ya dola'}`]
          : isAboutDebt(says) || says.includes('paid')
            ? []
            : [`• Zimelipwa: ${paidText(rows)} · bado: ${moneyText(rows.map((row) => partOf(row, 'unpaid')))}`],
  lineOf(invoice, says) {
    const head = `${numberOf(invoice)} · ${fieldText(invoice.customer_name)} · ${dayOf(invoice)}`;
    if (isAboutDebt(says)) return `${head} · ${moneyText([partOf(invoice, 'unpaid')])}`;
    const state = isPaid(invoice) ? 'imelipwa' : `bado ${moneyText([partOf(invoice, 'unpaid')])}`;
    return `${head} · ${moneyText([partOf(invoice, 'total')])} · ${state}`;
  },
  cellsOf: (invoice) => invoice,
};

/** What is still open, in one line; of several invoices that are named, how each stands. */
async function openLine(token: string, asked: Omit<AskedRecords, 'says'>): Promise<string> {
  // The words asked are replaced by `unpaid`, while names, numbers and a period left in `asked`
  // are passed on; callers drop the ones that shouldn't narrow the answer.
  const { message } = await tellList(invoices)(token, { ...asked, says: ['unpaid'] });
  // With the `s` flag the dot also matches line breaks, so this cuts from the first line break to
  // the end and keeps the first line.
  return asked.numbers ? message : message.replace(/\n.*/s, '');
}

/** The statement of some days has what was billed then, what was paid then, also on older invoices, and what is open by now. */
async function tellStatement(token: string, asked: Parameters<TellRecords>[1]): Promise<RecordsAnswer> {
  const billed = await tellList(invoices)(token, asked);
  const paid = await tellReceived(token, { ...asked, says: ['received'] });
  // `behind` may be missing on either answer. The first one present becomes the main one, so
  // payments take that place when the billed part has none.
  const [first, ...beside] = [billed, paid].flatMap(({ behind }) => behind ?? []);
  return { ...billed, behind: first, beside, message: `${billed.message}\n\n${paid.message}` };
}

/** Where none were paid, the days may be those of the payments. */
export const tellInvoices: TellRecords = async (token, asked) => {
  if (asked.says.includes('statement') && asked.period)
    return tellStatement(token, { ...asked, says: asked.says.filter((said) => said !== 'statement') });
  // "Ile nusu ililipwa lini?"
  const payments = asked.number && asksWhenPaid(asked.says) ? await tellList(received)(token, asked) : undefined;
  // Without payments behind the answer, the question goes on to the invoices, as if no day of
  // payment had been asked for.
  if (payments?.behind) return payments;
  const paid = await tellPaid(invoices)(token, asked);
  // A question on one invoice with `owed` also gets one line on what that customer still has open.
  // Just the names are passed, so neither the number nor the period narrows it.
  const customers = asked.names.filter(({ kind }) => kind === 'customer');
  if (asked.number && customers.length > 0 && asked.says.includes('owed'))
    return { ...paid, message: `${paid.message}\n\n${await openLine(token, { names: customers })}` };
  // What goes on from here are questions for paid invoices of some days that found none. If
  // payments fall in these days, both messages are told; if not, the first stands alone.
  if (paid.behind || !asked.period || !asksForPaid(asked)) return paid;
  const ofDays = await tellList(received)(token, asked);
  return ofDays.behind ? { ...ofDays, message: `${paid.message}\n\n${ofDays.message}` } : paid;
};

/** "Walilipa lini?": the day of the payment, and not that of the invoice. */
const asksWhenPaid = (says: Said) =>
  says.includes('when') && ['paid', 'received', 'payments'].some((word) => says.includes(word));

/** Whoever mistakes the letters of "HC-0312" hears which one there is. */
function noInvoice(number: string, rows: readonly JsonRecord[]): string {
  const digits = number.replace(/^\D+/, '');
  // For "HC-0312" the digits "0312" find HL-0312. A number typed without letters gets no such
  // hint, and neither do digits that fit two invoices, since it would have to pick one.
  const [near, another] = rows.filter((row) => digits !== number && numbersOf(row).includes(digits));
  const message = `Sijapata invoice ${number} kwenye mfumo.`;
  return near && !another
    ? `${message} Iliyopo ni ${numberOf(near)} · ${fieldText(near.customer_name)} · ${dayOf(near)}.`
    : message;
}

/** One invoice: whose it is, and what was paid on it. */
export const tellInvoice: TellRecords = async (token, { number = '', names, says }) => {
  const rows = await readModuleRows(token, { moduleId: 'invoices' });
  // A second match is taken along just to see that the number fits more than one; then no invoice
  // is told in full.
  const [invoice, another] = rows.filter((row) => numbersOf(row).some((own) => isNumber(own, number)));
  if (!invoice || another) return { message: noInvoice(number, rows) };
  const payments = (await loadInvoicePayments(token)).filter(({ invoice_id }) => invoice_id === invoice.id);
  const accountOf = await readAccounts(token);
  const truck = fieldText(invoice.registration_number);
  const trip = tripOfInvoice({ ...invoice, trip_number: (await readTrips(token)).get(invoice.route_id)?.number });
  const road = joinFilled([trip && `Safari ${trip}`, roadOf(invoice)], ' · ');
  const customer = {
    kind: 'customer',
    name: fieldText(invoice.customer_name),
    id: fieldText(invoice.customer_id),
  } as const;
  const other = names.find(({ kind, name }) => kind === 'customer' && name !== customer.name);
  const paid = payments.map((payment) => {
    const amount = `• Malipo ${paidOn(payment)}: ${moneyText([paidIn(payment, invoice)])}`;
    return joinFilled([amount, fieldText(accountOf(payment)?.account_name)], ' · ');
  });
  // Payments lead when the day of payment was asked for, and stand below the totals otherwise, so
  // they show once.
  const isFirst = asksWhenPaid(says) && paid.length > 0;
  return {
    message: [
      ...(isFirst ? [`${numberOf(invoice)} ililipwa:`, ...paid, ''] : []),
      ...(other ? [`Si ya ${other.name}:`] : []),
      `Invoice ${numberOf(invoice)} · ${customer.name} · ${dayOf(invoice)}${truck && ` · ${truck}`}`,
      `• Jumla: ${moneyText([partOf(invoice, 'total')])}`,
      isPaid(invoice)
        ? '• Imelipwa yote.'
        : `• Imelipwa: ${paidText([invoice])} · bado: ${moneyText([partOf(invoice, 'unpaid')])}`,
      ...(road ? [`• ${road}`] : []),
      ...(isFirst ? [] : paid),
      `• ${submittedOn(invoice) ? `Ilipelekwa kwa mteja ${submittedOn(invoice)}` : 'Haijapelekwa kwa mteja'}.`,
      // "Wameilipa? Wamebakiza kiasi gani?": they may owe more than this one.
      ...(says.includes('owed') ? ['', await openLine(token, { names: [customer] })] : []),
    ].join('\n'),
    told: {
      names: [customer],
      plates: truck ? [truck] : [],
      numbers: [numberOf(invoice)],
      ...(trip && { trip }),
    },
  };
};

const paidOn = (payment: JsonRecord) => fieldText(payment.payment_date).slice(0, 10);

/**
 * The invoice decides in which currency a payment counts, as `inOwnCurrency` is given the invoice
 * and not the payment.
 */
function paidIn(payment: JsonRecord, invoice: JsonRecord): Money {
  const worth = readableAmount(payment.amount_paid);
  return { ...inOwnCurrency(invoice, { tzs: worth, usd: readableAmount(payment.amount_paid_usd) }), worth };
}

/**
 * Needs an exact true: a missing mark or a text such as 'true' means no VAT. The tax is in
 * shillings, also on a dollar invoice.
 */
const vatIn = (payment: JsonRecord) =>
  payment.include_vat_on_bank_deposit === true ? vatOnShillings(readableAmount(payment.amount_paid)) : 0;

/** What came into the account: VAT that was paid with it clears nothing of the invoice. */
function cameIn({ payment, invoice }: Received): Money {
  const { tzs, usd, worth } = paidIn(payment, invoice);
  const vat = vatIn(payment);
  // If VAT is 180,000 on a shilling payment of 1,000,000, `tzs` and `worth` are 1,180,000 and
  // `net` stays 1,000,000, the part that clears the invoice. `usd` stays as it is, so VAT on a
  // dollar payment stands in shillings beside it.
  return { tzs: tzs + vat, usd, worth: worth + vat, net: tzs };
}

/** Into which account a payment came; who may not see the banks is told all else. */
async function readAccounts(token: string): Promise<(payment: JsonRecord) => JsonRecord | undefined> {
  const banks = await loadBanks(token).catch(() => []);
  // A bank without an id is passed over, or it would match a payment that has no `account_id`, as
  // undefined equals undefined.
  return ({ account_id }) => banks.find(({ id }) => fieldText(id) !== '' && id === account_id);
}

interface Received {
  readonly payment: JsonRecord;
  /**
   * Payments on one invoice share the same object, which `more` relies on to count it once.
   */
  readonly invoice: JsonRecord;
  /** Into which it came. */
  readonly account: JsonRecord | undefined;
}

/** What customers have paid. */
export const received: RecordList<Received> = {
  title: 'Malipo yaliyopokelewa',
  fields: {
    when: { called: '', of: ({ payment }) => paidOn(payment) },
    howLong: { called: 'siku', of: ({ payment }) => `${daysBetween(paidOn(payment), businessDay())} zilizopita` },
    invoices: { called: 'invoice', of: ({ invoice }) => numberOf(invoice) },
    banks: {
      called: 'akaunti',
      of: ({ account }) => fieldText(account?.account_name),
    },
    customers: { called: 'mteja', by: ['who'], of: ({ invoice }) => fieldText(invoice.customer_name) },
  },
  moduleId: 'invoices',
  meant: (asked) => ({ ...asked, says: withoutWhom(asked) }),
  async read(token, asked) {
    // With `says` emptied, a word such as `owed` can't make this read unpaid invoices alone, which
    // would lose the payments on those that are settled.
    const [payments, all, accountOf] = await Promise.all([
      loadInvoicePayments(token),
      invoices.read(token, { ...asked, says: [] }),
      readAccounts(token),
    ]);
    // Ids are turned into text on both sides, so 12 and "12" meet.
    const byId = new Map(all.map((invoice) => [fieldText(invoice.id), invoice]));
    return payments.flatMap((payment) => {
      // A payment whose invoice wasn't read is dropped, as its customer and currency would be
      // unknown.
      const invoice = byId.get(fieldText(payment.invoice_id));
      return invoice ? { payment, invoice, account: accountOf(payment) } : [];
    });
  },
  of: {
    customer: ({ invoice }) => [fieldText(invoice.customer_name), fieldText(invoice.customer_id)],
    company: ({ invoice }) => [fieldText(invoice.invoice_name)],
    truck: ({ invoice }) => [fieldText(invoice.registration_number)],
    bank: ({ account }) => [fieldText(account?.account_name), fieldText(account?.bank_name)],
    number: ({ invoice }) => [...numbersOf(invoice), tripOfInvoice(invoice), wholeTrip(invoice)],
  },
  dayOf: ({ payment }) => paidOn(payment),
  moneyOf: cameIn,
  inDollars: true,
  knowsRate: true,
  isOneADay: true,
  more(rows, { says }) {
    // A Set of the shared objects: three payments on two invoices count as 2. Fully paid goes by
    // the invoice's status and not by the payments listed here.
    const paid = new Set(rows.map(({ invoice }) => invoice));
    const vat = sumOf(rows, ({ payment }) => vatIn(payment));
    return [
      ...(vat > 0 ? [`• Ndani yake VAT: ${tzs(vat)}`] : []),
      ...(says.includes('invoices')
        ? [`• Invoice: ${paid.size} · zilizolipwa zote: ${[...paid].filter(isPaid).length}`]
        : []),
    ];
  },
  lineOf: (row, says) =>
    joinFilled(
      [
        `${paidOn(row.payment)} · ${numberOf(row.invoice)} · ${fieldText(row.invoice.customer_name)}`,
        `${moneyText([cameIn(row)])}${vatIn(row.payment) > 0 ? ' na VAT' : ''}`,
        says.includes('banks') && fieldText(row.account?.account_name),
      ],
      ' · ',
    ),
  cellsOf(row) {
    const { payment, invoice, account } = row;
    // Amounts include VAT, as in the line, and not `net`.
    const { tzs, usd } = cameIn(row);
    return {
      payment_date: paidOn(payment),
      invoice_number: numberOf(invoice),
      customer_name: invoice.customer_name,
      account: account?.account_name,
      amount_tzs: tzs,
      amount_usd: usd,
    };
  },
};

/** Whoever asks whether a customer has paid wants to know what is still open, too. */
export const tellReceived: TellRecords = async (token, asked) => {
  const paid = await tellList(received)(token, asked);
  if (!asked.names.some(({ kind }) => kind === 'customer')) return paid;
  // Into which account it came says nothing of what is open, and neither do the last few payments.
  const names = asked.names.filter(({ kind }) => kind !== 'bank');
  // What is open is of all days, so `period`, `limit` and `first` are taken out; with them, older
  // debts could be missing.
  const open = await openLine(token, { ...asked, names, period: undefined, limit: undefined, first: undefined });
  return { ...paid, message: `${paid.message}\n\n${open}` };
};
