/*
 * Answers questions about customer invoices and the payments received for them. `invoices` and
 * `received` describe the two lists, and the exported handlers run them through
 * `createListQuestionHandler` and join the replies, or write the text for a single invoice
 * themselves. `partOf` and `paidIn` turn raw amounts into money in the invoice's currency, with
 * `worth` beside it for comparisons. Whether a question is about debt decides which invoices are
 * loaded, which amount counts and what a line shows.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { businessDay } from '@/core/time/businessTime';
import { keepInvoiceCurrencyAmount } from '@/records/invoices/invoiceMoney';
import { loadModuleRows } from '../../exports/moduleRows';
import { loadBanks } from '../../lists/moneyLists';
import { withCountries } from '../logistics/places';
import { loadAllRoutes, loadInvoicePayments } from '../reading/companyLists';
import { daysBetween } from '../reading/days';
import { createTruckPersonFinder, readOwnerNameAndId, withOwner } from '../reading/truckOwners';
import { createListQuestionHandler } from './createListQuestionHandler';
import { formatMoneyTotal, type Money, type QuestionMeanings, type RecordList } from './recordList';
import type { RecordQuestionHandler } from './recordsAnswer';

/**
 * Any one of these words turns the question into one about debt. Each of them is also a filter for
 * unpaid invoices in `only`.
 */
const DEBT: QuestionMeanings = ['debtors', 'unpaid', 'owed', 'debt', 'balance', 'late', 'isOpen'];
const isAboutDebt = (says: QuestionMeanings) => DEBT.some((word) => says.includes(word));
const dayOf = (invoice: JsonRecord) => fieldText(invoice.invoice_date).slice(0, 10);
const numberOf = (invoice: JsonRecord) => fieldText(invoice.invoice_number);
/**
 * The row's own trip number wins. Otherwise the description is searched, so "Transport, trip 482"
 * gives "482". Without either the result is empty.
 */
export const readInvoiceTripNumber = ({ trip_number, description }: JsonRecord) =>
  fieldText(trip_number) || (/\btrip (\d+)/i.exec(fieldText(description))?.[1] ?? '');

const NO_TRIPS: ReadonlyMap<unknown, string> = new Map();
/** Trip numbers by route id. */
async function readTrips(token: string): Promise<ReadonlyMap<unknown, string>> {
  // Trip numbers are an extra: if the routes can't be loaded, the answer goes on without them.
  const routes = await loadAllRoutes(token).catch(() => []);
  // Keeps the part before the first hyphen, so route "482-1" belongs to trip "482".
  return new Map(routes.map(({ id, number }) => [id, number.split('-')[0] ?? '']));
}
/** Users leave out the letters: "0369" means invoice HL-0369. */
const numbersOf = (invoice: JsonRecord) => [numberOf(invoice), numberOf(invoice).replace(/^\D+/, '')];

/**
 * Builds the field names from `part`: "unpaid" reads `unpaid_amount` and `unpaid_amount_usd`.
 * `worth` is the amount from the field without "usd", so tests such as `worth > 0` work the same
 * for all invoices.
 */
function partOf(invoice: JsonRecord, part: 'total' | 'paid' | 'unpaid'): Money {
  const worth = amountOrZero(invoice[`${part}_amount`]);
  return {
    ...keepInvoiceCurrencyAmount(invoice, { tzs: worth, usd: amountOrZero(invoice[`${part}_amount_usd`]) }),
    worth,
  };
}

const isPaid = ({ status }: JsonRecord) => fieldText(status).toLowerCase() === 'paid';
/**
 * Checks the status as well as the amount. An invoice without the status "paid" but with nothing
 * left to pay is neither paid nor unpaid.
 */
const isUnpaid = (invoice: JsonRecord) => !isPaid(invoice) && partOf(invoice, 'unpaid').worth > 0;
const UNPAID = ['hazijalipwa', isUnpaid] as const;

const roadOf = (invoice: JsonRecord) => joinFilled([fieldText(invoice.route_from), fieldText(invoice.route_to)], ' → ');

/** If nothing was paid, writes "0" without a currency. */
function paidText(invoices: readonly JsonRecord[]): string {
  // Only the paid parts are added up, so partly paid invoices count with what has come in so far.
  const paid = invoices.map((invoice) => partOf(invoice, 'paid'));
  return paid.some(({ worth }) => worth > 0) ? formatMoneyTotal(paid) : '0';
}

/** For example "bado USD 3,400 kati ya USD 6,800" (3,400 of 6,800 are still unpaid). */
function howPaid(invoice: JsonRecord): string {
  const total = formatMoneyTotal([partOf(invoice, 'total')]);
  return isPaid(invoice)
    ? `imelipwa yote, ${total}`
    : `bado ${formatMoneyTotal([partOf(invoice, 'unpaid')])} kati ya ${total}`;
}

/** Date on which the invoice was submitted to the customer. */
const submittedOn = (invoice: JsonRecord) => fieldText(invoice.invoice_submitted_on).slice(0, 10);

/** Invoices to customers, and how much of them is unpaid. */
export const invoices: RecordList<JsonRecord> = {
  title: 'Invoice',
  fields: {
    paid: { called: '', by: ['unpaid', 'owed', 'balance', 'debt'], of: howPaid },
    customers: { called: 'mteja', by: ['who'], of: (row) => fieldText(row.customer_name) },
    when: { called: '', of: dayOf },
    trucks: { called: 'lori', of: (row) => fieldText(row.registration_number) },
    trips: { called: 'safari', of: readInvoiceTripNumber },
    where: { called: '', by: ['goingTo', 'comingFrom'], of: roadOf },
    number: { called: '', of: numberOf },
    companies: { called: 'kampuni yetu', of: (row) => fieldText(row.invoice_name) },
  },
  moduleId: 'invoices',
  // "Zilizolipwa nusu" (half paid) and "how much of it is paid?" don't ask for paid invoices, so "paid" doesn't filter.
  meant(asked) {
    const { says, limit } = asked;
    // "amount" asks how much is paid, unless "share" is said too.
    const isOfAll = says.includes('half') || (says.includes('amount') && !says.includes('share'));
    const told = isOfAll ? says.filter((said) => said !== 'paid') : says;
    // "Wanaodaiwa zaidi ya milioni 80" (who owe more than 80 million) is about each customer's total debt.
    const isOfDebtors =
      limit && !says.includes('invoices') && ['owed', 'debtors', 'debt'].some((word) => says.includes(word));
    // Adds "customers" once, and only if a limit comes with a word for debt and the user didn't
    // say "invoices". The copy leaves the original question unchanged.
    return { ...asked, says: isOfDebtors && !told.includes('customers') ? [...told, 'customers'] : told };
  },
  async read(token, asked) {
    // A question that has both "paid" and a word for debt needs all invoices, because the unpaid
    // ones alone can't answer it.
    const invoiceFilter = isAboutDebt(asked.says) && !asked.says.includes('paid') ? 'unpaid' : 'all';
    // Routes are loaded only if the question is about trips. Otherwise the empty map leaves the
    // rows as they are.
    const [rows, ownerOf, tripOf] = await Promise.all([
      loadModuleRows(token, { moduleId: 'invoices', invoiceFilter }),
      createTruckPersonFinder('owner', token, asked),
      asked.says.includes('trips') ? readTrips(token) : NO_TRIPS,
    ]);
    // A trip number found through the route replaces the row's own. Rows whose route isn't in the
    // map keep what they had.
    return rows.map((row) => ({
      ...withOwner(row, ownerOf(fieldText(row.registration_number))),
      ...(tripOf.has(row.route_id) && { trip_number: tripOf.get(row.route_id) }),
    }));
  },
  only: [
    { ...Object.fromEntries(DEBT.map((word) => [word, UNPAID])), paid: ['zilizolipwa', isPaid] },
    {
      half: ['zilizolipwa sehemu', (invoice) => isUnpaid(invoice) && partOf(invoice, 'paid').worth > 0],
    },
    { notArrived: ['ambazo hazijapelekwa kwa mteja', (invoice) => !submittedOn(invoice)] },
  ],
  of: {
    customer: (invoice) => [fieldText(invoice.customer_name), fieldText(invoice.customer_id)],
    company: (invoice) => [fieldText(invoice.invoice_name)],
    truck: (invoice) => [fieldText(invoice.registration_number)],
    owner: readOwnerNameAndId,
    // A bare number may mean an invoice or a trip, so both are offered: "HL-0369", "0369" and the
    // trip number.
    number: (invoice) => [...numbersOf(invoice), readInvoiceTripNumber(invoice)],
    trip: (invoice) => [readInvoiceTripNumber(invoice)],
    // A place matches either end of the road, while `origin` and `destination` below look at one
    // end each.
    place: (invoice) => withCountries([fieldText(invoice.route_from), fieldText(invoice.route_to)]),
    origin: (invoice) => withCountries([fieldText(invoice.route_from)]),
    destination: (invoice) => withCountries([fieldText(invoice.route_to)]),
  },
  dayOf,
  // In a question about debt, an invoice of 6,800 with 3,400 unpaid counts as 3,400.
  moneyOf: (invoice, says) => partOf(invoice, isAboutDebt(says) ? 'unpaid' : 'total'),
  inDollars: true,
  knowsRate: true,
  isAged: isAboutDebt,
  // Debts are split by customer, but late ones aren't.
  sums: ({ says }) => (isAboutDebt(says) && !says.includes('late') ? ['customer'] : []),
  // Adds how much is paid and unpaid in all. Questions about debt or paid invoices already ask for
  // one of the two, so they don't get this line.
  more: (rows, { says }) =>
    isAboutDebt(says) || says.includes('paid')
      ? []
      : [`• Zimelipwa: ${paidText(rows)} · bado: ${formatMoneyTotal(rows.map((row) => partOf(row, 'unpaid')))}`],
  lineOf(invoice, says) {
    const head = `${numberOf(invoice)} · ${fieldText(invoice.customer_name)} · ${dayOf(invoice)}`;
    // For debts the line ends with the unpaid amount, without the total or the state.
    if (isAboutDebt(says)) return `${head} · ${formatMoneyTotal([partOf(invoice, 'unpaid')])}`;
    const state = isPaid(invoice) ? 'imelipwa' : `bado ${formatMoneyTotal([partOf(invoice, 'unpaid')])}`;
    return `${head} · ${formatMoneyTotal([partOf(invoice, 'total')])} · ${state}`;
  },
  cellsOf: (invoice) => invoice,
};

/**
 * "Zimelipwa ngapi?" (how many are paid?) also counts partly paid invoices. If there are none, the answer lists the
 * payments of that period.
 */
export const answerInvoiceListQuestion: RecordQuestionHandler = async (token, asked) => {
  const { says, number, period } = asked;
  const paid = await createListQuestionHandler(invoices)(token, asked);
  // Holds only for a plain "paid" question. An invoice number, "half", "amount" or a word for debt
  // means something narrower.
  const isOfPaid = says.includes('paid') && !number && !['half', 'amount', ...DEBT].some((word) => says.includes(word));
  // `behind` shows that the list has something to tell. That is enough unless the user wants a
  // count, which also needs the partly paid invoices.
  if (!isOfPaid || (paid.behind && !says.includes('count'))) return paid;
  // "half" makes `meant` drop "paid". With both filters on, nothing would match, because a partly
  // paid invoice isn't paid.
  const half = await createListQuestionHandler(invoices)(token, { ...asked, says: [...says, 'half'] });
  // Adds only the first two lines of the second answer to the full first one.
  if (paid.behind && half.behind)
    return { ...paid, message: `${paid.message}\n\n${half.message.split('\n', 2).join('\n')}` };
  // If only one of the two lists has something, its answer stands alone.
  if (paid.behind || half.behind) return paid.behind ? paid : half;
  // Neither list has anything here. Payments are tried only for a period, and without them the
  // first answer is returned.
  const payments = period && (await createListQuestionHandler(received)(token, asked));
  return payments?.behind ? { ...payments, message: `${paid.message}\n\n${payments.message}` } : paid;
};

/** One invoice with its customer, truck and payments. */
export const answerSingleInvoiceQuestion: RecordQuestionHandler = async (token, { number = '' }) => {
  const wanted = number.toLowerCase();
  const rows = await loadModuleRows(token, { moduleId: 'invoices' });
  // Takes up to two matches to notice a number that isn't unique: "0369" fits both HL-0369 and
  // AB-0369, and then no invoice is shown rather than a wrong one. Case doesn't matter.
  const [invoice, another] = rows.filter((row) => numbersOf(row).some((own) => own.toLowerCase() === wanted));
  if (!invoice || another) return { message: `Sijapata invoice ${number} kwenye mfumo.` };
  const payments = (await loadInvoicePayments(token)).filter(({ invoice_id }) => invoice_id === invoice.id);
  const truck = fieldText(invoice.registration_number);
  // The route's trip number replaces the invoice's own. If the route is unknown, the value is
  // undefined and the description is searched instead.
  const trip = readInvoiceTripNumber({ ...invoice, trip_number: (await readTrips(token)).get(invoice.route_id) });
  // Stays empty if neither a trip nor a road is known, and then its line is left out below.
  const road = joinFilled([trip && `Safari ${trip}`, roadOf(invoice)], ' · ');
  return {
    message: [
      `Invoice ${numberOf(invoice)} · ${fieldText(invoice.customer_name)} · ${dayOf(invoice)}${truck && ` · ${truck}`}`,
      `• Jumla: ${formatMoneyTotal([partOf(invoice, 'total')])}`,
      isPaid(invoice)
        ? '• Imelipwa yote.'
        : `• Imelipwa: ${paidText([invoice])} · bado: ${formatMoneyTotal([partOf(invoice, 'unpaid')])}`,
      ...(road ? [`• ${road}`] : []),
      ...payments.map((payment) => `• Malipo ${paidOn(payment)}: ${formatMoneyTotal([paidIn(payment, invoice)])}`),
      `• ${submittedOn(invoice) ? `Ilipelekwa kwa mteja ${submittedOn(invoice)}` : 'Haijapelekwa kwa mteja'}.`,
    ].join('\n'),
    told: {
      names: [{ kind: 'customer', name: fieldText(invoice.customer_name), id: fieldText(invoice.customer_id) }],
      plates: truck ? [truck] : [],
      numbers: [numberOf(invoice)],
    },
  };
};

const paidOn = (payment: JsonRecord) => fieldText(payment.payment_date).slice(0, 10);

/**
 * A payment is shown in the currency of its invoice, so both are needed.
 */
function paidIn(payment: JsonRecord, invoice: JsonRecord): Money {
  const worth = amountOrZero(payment.amount_paid);
  return { ...keepInvoiceCurrencyAmount(invoice, { tzs: worth, usd: amountOrZero(payment.amount_paid_usd) }), worth };
}

interface Received {
  readonly payment: JsonRecord;
  /**
   * Every payment in the list has its invoice, because `read` drops payments without one.
   */
  readonly invoice: JsonRecord;
  /** Account that received the payment. */
  readonly account: JsonRecord | undefined;
}

/** Payments by customers. */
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
  async read(token) {
    // Payments and invoices are required, but if the banks can't be loaded, the list goes on
    // without accounts.
    const [payments, all, banks] = await Promise.all([
      loadInvoicePayments(token),
      loadModuleRows(token, { moduleId: 'invoices' }),
      loadBanks(token).catch(() => []),
    ]);
    // Ids are turned into text here and in the lookup below, so both sides have the same form.
    const byId = new Map(all.map((invoice) => [fieldText(invoice.id), invoice]));
    return payments.flatMap((payment) => {
      const invoice = byId.get(fieldText(payment.invoice_id));
      // The check for an empty id keeps a bank without an id from matching a payment without an
      // account.
      const account = banks.find(({ id }) => fieldText(id) !== '' && id === payment.account_id);
      // Currency and customer come from the invoice, so a payment can't be shown without it.
      return invoice ? { payment, invoice, account } : [];
    });
  },
  of: {
    customer: ({ invoice }) => [fieldText(invoice.customer_name), fieldText(invoice.customer_id)],
    company: ({ invoice }) => [fieldText(invoice.invoice_name)],
    truck: ({ invoice }) => [fieldText(invoice.registration_number)],
    bank: ({ account }) => [fieldText(account?.account_name), fieldText(account?.bank_name)],
    number: ({ invoice }) => numbersOf(invoice),
  },
  dayOf: ({ payment }) => paidOn(payment),
  moneyOf: ({ payment, invoice }) => paidIn(payment, invoice),
  inDollars: true,
  knowsRate: true,
  isOneADay: true,
  more(rows, { says }) {
    // Payments of one invoice share the same object from `byId`, so three instalments count as one
    // invoice.
    const paid = new Set(rows.map(({ invoice }) => invoice));
    return says.includes('invoices')
      ? [`• Invoice: ${paid.size} · zilizolipwa zote: ${[...paid].filter(isPaid).length}`]
      : [];
  },
  // The account is named only if the question asks about banks.
  lineOf: ({ payment, invoice, account }, says) =>
    joinFilled(
      [
        `${paidOn(payment)} · ${numberOf(invoice)} · ${fieldText(invoice.customer_name)}`,
        formatMoneyTotal([paidIn(payment, invoice)]),
        says.includes('banks') && fieldText(account?.account_name),
      ],
      ' · ',
    ),
  cellsOf({ payment, invoice, account }) {
    const { tzs, usd } = paidIn(payment, invoice);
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

/** If the question names a customer, the answer also says how much this customer still owes. */
export const answerReceivedPaymentQuestion: RecordQuestionHandler = async (token, asked) => {
  const paid = await createListQuestionHandler(received)(token, asked);
  // Without a customer in the question, the payments are the whole answer.
  if (!asked.names.some(({ kind }) => kind === 'customer')) return paid;
  // Keeps the names but clears the period and the limit, so the debt includes older invoices too.
  const open = await createListQuestionHandler(invoices)(token, {
    ...asked,
    says: ['unpaid'],
    period: undefined,
    limit: undefined,
  });
  // Only the first line of the debt answer is added, not its list of invoices.
  return { ...paid, message: `${paid.message}\n\n${open.message.split('\n', 1)[0]}` };
};
