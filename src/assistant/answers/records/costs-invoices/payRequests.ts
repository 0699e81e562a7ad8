/*
 * Brings together the money requests that the assistant can tell of, from the approvals inbox, the
 * list awaiting payment and HR, and keeps diesel requests as a list of their own. Each source is
 * brought to the same row shape, with a category and a current_status, and duplicates give way to
 * the inbox. Tests on words within the status then decide what is undecided, rejected, approved or
 * paid, and the filters, sums and lines build on these tests. Both lists read the same inbox: one
 * leaves out the diesel category, the other keeps nothing else.
 */
import { withCountries } from '@/assistant/answers/logistics/places';
import { sumOf } from '@/assistant/answers/reading/answerTexts';
import { readList } from '@/assistant/answers/reading/companyLists';
import { isToday } from '@/assistant/answers/reading/days';
import { loadStaff } from '@/assistant/answers/reading/staffList';
import { inCurrency, moneyText, type RecordList, type Said } from '@/assistant/answers/records/recordList';
import { trucks } from '@/assistant/answers/records/trucks-trips/trucks';

import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { failedWithStatus, lacksAddress } from '@/core/http/errorTests';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { joinFilled, nestedRecord } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { capitalized, codeWords } from '@/core/text/codeWords';
import { COST_TYPES, COST_WORDS } from './expenses';

/**
 * A category that isn't listed here is told by its bare code, as kindOf falls back to it.
 */
const KINDS: Readonly<Record<string, string>> = {
  salary_payment: 'Mshahara',
  salary_advance: 'Advance ya mshahara',
  mileage_overstay: 'Posho ya safari',
  expense_approval: 'Expense',
  staff_expense: 'Expense ya mfanyakazi',
  supplier_payment: 'Malipo ya supplier',
  supplier_transfer: 'Uhamisho kati ya suppliers',
  owner_payout: 'Malipo ya mmiliki',
};
const DIESEL = 'diesel_fuel';
const OF_STAFF = ['expense_approval', 'staff_expense', 'mileage_overstay', 'salary_payment', 'salary_advance'];

/** Whoever decides sees all of them, others their own. */
async function readInbox(token: string): Promise<readonly JsonRecord[]> {
  const inbox = await fetchAuthedResource('/requests-approvals/inbox', token, { priority: true });
  // A reply without categories counts as an empty inbox and raises no error.
  const categories = (isJsonRecord(inbox) && nestedRecord(inbox, 'categories')) || {};
  // The inbox groups its rows by category, so the group's name is written into each row before the
  // groups are merged. The filters by kind depend on it.
  return Object.entries(categories).flatMap(([category, rows]) => recordsIn(rows).map((row) => ({ ...row, category })));
}

const MOST = 500;

/** What was approved and isn't paid yet stands in a list of its own, of which the inbox holds some. */
export async function readAwaitingPayment(token: string): Promise<readonly JsonRecord[]> {
  const rows = await ifReadable(readList(`/requests-approvals/awaiting-payment?limit=${MOST}`, token));
  // Only an explicit false keeps a row waiting for approval. A row that lacks pay_eligible counts
  // as approved, and whatever status it came with is replaced.
  return rows.map((row) => ({ ...row, current_status: row.pay_eligible === false ? 'waiting_approval' : 'approved' }));
}

/** Not everybody may read it, and older servers have none. */
async function ifReadable<Row>(reading: Promise<readonly Row[]>): Promise<readonly Row[]> {
  // Any other failure is thrown on, so an outage isn't told as an empty list.
  return reading.catch((error: unknown) => {
    if (failedWithStatus(error, 403) || lacksAddress(error)) return [];
    throw error;
  });
}

/** What employees have asked HR for. The inbox has of it what is still to be decided. */
async function readAskedOfHr(token: string): Promise<readonly JsonRecord[]> {
  const rows = await ifReadable(readList('/hr/pay-requests', token));
  // Staff are needed just for names and jobs, so they aren't loaded when there is nothing to name.
  // If they can't be read, the payee stays undefined and whoOf falls back to the requester's name.
  const people = rows.length > 0 ? await ifReadable(loadStaff(token)) : [];
  // HR names its fields differently, so they are copied to the names that the inbox rows use.
  // Whatever isn't an advance becomes a salary payment.
  return rows.map((row) => ({
    ...row,
    category: row.kind === 'advance' ? 'salary_advance' : 'salary_payment',
    requester_id: row.requested_by,
    payee: people.find(({ id }) => id === row.hr_employee_id)?.name,
    requester_role: people.find(({ id }) => id === row.hr_employee_id)?.job,
    purpose: row.reason,
    requested_amount: row.amount,
    current_status: row.status,
  }));
}

async function readPayRequests(token: string, { says }: AskedRecords): Promise<readonly JsonRecord[]> {
  // The inbox is read without ifReadable, so its failure fails the whole answer, while the other
  // sources may come back empty. The trucks are read only when drivers are asked for.
  const [inbox, awaiting, askedOfHr, fleet] = await Promise.all([
    readInbox(token),
    readAwaitingPayment(token),
    readAskedOfHr(token),
    says.includes('drivers') ? ifReadable(trucks.read(token, { says: [], names: [] })) : [],
  ]);
  const driving = new Set(fleet.map((truck) => trucks.of?.driver?.(truck, [])[0]));
  // References and ids share one set, because rows awaiting payment are matched by their reference
  // and those of HR by their id.
  const known = new Set(inbox.flatMap((row) => [numberOf(row), fieldText(row.id)]));
  // Inbox rows come first and win over the same request from another list. Whoever is the driver
  // of a truck then gets the role that isOfDriver looks for, whatever role the row had.
  return [
    ...inbox.filter(({ category }) => category !== DIESEL),
    ...awaiting.filter((row) => !known.has(numberOf(row))),
    ...askedOfHr.filter((row) => !known.has(fieldText(row.id))),
  ].map((row) => (driving.has(whoOf(row)) ? { ...row, requester_role: 'Driver' } : row));
}

/**
 * Looks for parts of words, so "reject" finds "rejected" as well. It also means that "paid" is
 * found in "unpaid", which a test for paid requests has to rule out itself.
 */
const saysStatus = (...words: readonly string[]) => {
  return ({ current_status }: JsonRecord) => words.some((word) => fieldText(current_status).includes(word));
};
const isUndecided = saysStatus('waiting', 'requested', 'submitted');
/**
 * Over means that nothing more happens to the request, whether it was paid, turned down or posted.
 */
const isOver = saysStatus('paid', 'settled', 'reject', 'cancel', 'posted');
/** "Posted unpaid" is over as a request, and owed to a supplier now. */
const isPaid = (row: JsonRecord) => saysStatus('paid', 'settled')(row) && !saysStatus('unpaid')(row);
const isRejected = saysStatus('reject', 'cancel');
/**
 * Approved is whatever is neither undecided nor rejected, so requests that are already paid count
 * as well.
 */
const isApproved = (row: JsonRecord) => !isUndecided(row) && !isRejected(row);

const UNDECIDED = ['ambayo hayajaidhinishwa', isUndecided] as const;
/** Whatever is asked for waits for its approval; what then waits for its payment is approved, and unpaid. */
const DECISIONS = {
  waiting: UNDECIDED,
  unapproved: UNDECIDED,
  approved: ['yaliyoidhinishwa', isApproved],
  rejected: ['yaliyokataliwa', isRejected],
} as const;

/** "Haijalipwa bado, Approved" */
function howPaid(row: JsonRecord): string {
  // With 300 paid of 1,000, the three sums are 300, 1,000 and 700, in the order in which the next
  // line takes them apart.
  const sums = [readableAmount(row.paid_amount), amountOf(row), amountOf(row) - readableAmount(row.paid_amount)];
  const [paid, all, open] = sums.map((sum) => formatMoneyWhole(sum, currencyOf(row)));
  // Comes before the test of the status, so the amounts decide whether a request is paid in part,
  // whatever its status says.
  if (isPaidInPart(row)) return `imelipwa ${paid} kati ya ${all}, bado ${open}`;
  return isPaid(row) ? `imelipwa ${all}` : `haijalipwa bado, ${stateOf(row)}`;
}

/** Others are called by what they are for. */
const numberOf = ({ display_reference }: JsonRecord) => /^[A-Z]{2}-\w+$/.exec(fieldText(display_reference))?.[0] ?? '';

const isOfKind =
  (...kinds: readonly string[]) =>
  ({ category }: JsonRecord) =>
    kinds.includes(fieldText(category));

const askedOn = ({ created_at }: JsonRecord) => fieldText(created_at).slice(0, 10);
/**
 * The payee goes first, since one person may ask for money that another receives.
 */
const whoOf = ({ requester_name, payee }: JsonRecord) => fieldText(payee) || fieldText(requester_name);
/** Not every list writes out what its codes mean. */
const stateOf = ({ current_status_label: label, current_status: code }: JsonRecord) =>
  fieldText(label) || capitalized(codeWords(fieldText(code).replace(/^waiting/, 'awaiting')));
const currencyOf = ({ currency }: JsonRecord) => fieldText(currency) || 'TZS';
/**
 * The approved amount replaces the requested one: 500 asked for and 400 approved count as 400.
 * Zero or none approved falls back to what was requested.
 */
const amountOf = (row: JsonRecord) => readableAmount(row.approved_amount) || readableAmount(row.requested_amount);
/**
 * Both bounds are strict, so a request paid in full isn't one paid in part.
 */
const isPaidInPart = (row: JsonRecord) =>
  readableAmount(row.paid_amount) > 0 && readableAmount(row.paid_amount) < amountOf(row);
const kindOf = ({ category }: JsonRecord) => KINDS[fieldText(category)] ?? fieldText(category);

const isFor =
  (type: keyof typeof COST_WORDS) =>
  ({ purpose }: JsonRecord) =>
    COST_WORDS[type][1].test(fieldText(purpose));

/**
 * Not paid also takes in what is still undecided. A "posted unpaid" request is over, and so isn't
 * among these.
 */
const UNPAID = ['ambayo hayajalipwa', (row: JsonRecord) => !isOver(row)] as const;

/** For the road only drivers ask. */
const isOfDriver = (row: JsonRecord) =>
  isOfKind('mileage_overstay')(row) || /driver/i.test(fieldText(row.requester_role));

/** Requests wait for their approval, payments until they are paid: what is approved waits as well. */
const waitsToBePaid = ({ says }: AskedRecords) =>
  says.includes('waiting') && says.includes('payments') && !says.includes('unapproved') && !says.includes('requests');

/** "What is waiting today?": what has waited since another day does so today, too; "za leo" are those of this day. */
function asOfToday(asked: AskedRecords): AskedRecords {
  const isWaiting = ['waiting', 'unapproved', 'unpaid'].some((said) => asked.says.includes(said));
  // Only a period of today is dropped, and only for words of waiting. Any other period stays, as
  // does today where isOfThatDay is set.
  return isWaiting && isToday(asked.period) && !asked.isOfThatDay ? { ...asked, period: undefined } : asked;
}

const OF_OWNERS = ['ya wamiliki', isOfKind('owner_payout')] as const;

const isOfOpen = (says: Said) => says.includes('unpaid') || says.includes('owing');
/** Of what isn't paid yet, a part may be. */
const moneyOf = (row: JsonRecord, says: Said = []) =>
  inCurrency(amountOf(row) - (isOfOpen(says) ? readableAmount(row.paid_amount) : 0), currencyOf(row));

/** What waits for its decision, or was turned down, isn't to be paid: a sum that has others as well tells it apart. */
function sumOfRequests(rows: readonly JsonRecord[], says: Said): string | undefined {
  // Within this function the name hides the imported sumOf, which adds plain numbers. This one
  // gives a text, built from the amounts of moneyOf with their currencies.
  const sumOf = (some: readonly JsonRecord[]) => moneyText(some.map((row) => moneyOf(row, says)));
  // A question about what was paid gets the paid part against the whole, and returns before the
  // undecided and rejected ones are set apart.
  if (says.includes('paidOut') || says.includes('balance')) {
    const paid = rows.map((row) => inCurrency(readableAmount(row.paid_amount), currencyOf(row)));
    return `imelipwa ${moneyText(paid)} kati ya ${sumOf(rows)}`;
  }
  const apart = ([called, isSo]: readonly [string, (row: JsonRecord) => boolean]) => {
    const those = rows.filter(isSo);
    // A group is set apart only if it is some of the rows but not all: 2 undecided of 5 are told
    // with their own sum, while 5 of 5 would repeat the total.
    return those.length > 0 && those.length < rows.length ? `${called} ${those.length} · ${sumOf(those)}` : [];
  };
  const parts = (
    [
      ['hayajaidhinishwa', isUndecided],
      ['yaliyokataliwa', isRejected],
    ] as const
  ).flatMap(apart);
  // With nothing to set apart there is no text of its own, and undefined is returned.
  return parts.length > 0 ? `${sumOf(rows)} (${parts.join(', ')})` : undefined;
}

/** Money that somebody has asked for. */
export const payRequests: RecordList<JsonRecord> = {
  title: 'Maombi ya malipo',
  none: 'hakuna kwenye maombi unayoyaona wewe',
  fields: {
    who: { called: '', of: whoOf },
    details: { called: '', of: (row) => fieldText(row.purpose) },
    report: {
      called: '',
      by: ['approved', 'unapproved', 'rejected', 'waiting'],
      of: stateOf,
    },
    paid: { called: '', by: ['unpaid', 'paidOut', 'received', 'balance'], of: howPaid },
    when: { called: '', of: askedOn },
    amount: { called: '', by: ['count'], of: (row) => formatMoneyWhole(amountOf(row), currencyOf(row)) },
  },
  moduleId: 'requests-approvals',
  meant(asked) {
    const { says } = asked;
    // The word is changed before asOfToday runs, which works because "unpaid" is among the words
    // that it takes for waiting. The period of today is dropped here, too.
    if (waitsToBePaid(asked))
      return asOfToday({ ...asked, says: says.map((said) => (said === 'waiting' ? 'unpaid' : said)) });
    // "Advance za mshahara" are no salaries.
    const isOfAdvances = says.includes('advance') && !says.includes('or');
    // The filter for salaries takes salary payments as well as advances, so keeping that word
    // would blur a question about advances. With "or" both were meant, and both stay.
    return { ...asOfToday(asked), says: isOfAdvances ? says.filter((said) => said !== 'salaries') : says };
  },
  read: readPayRequests,
  only: [
    DECISIONS,
    {
      advance: ['ya advance', isOfKind('salary_advance')],
      owners: OF_OWNERS,
      withdrawals: OF_OWNERS,
      suppliers: ['ya suppliers', isOfKind('supplier_payment', 'supplier_transfer')],
      salaries: ['ya mishahara', isOfKind('salary_payment', 'salary_advance')],
    },
    { drivers: ['ya madereva', isOfDriver] },
    { mileage: ['ya mileage', (row: JsonRecord) => isOfDriver(row) && /mileage/i.test(fieldText(row.purpose))] },
    { transfers: ['ya uhamisho kati ya suppliers', isOfKind('supplier_transfer')] },
    // "Advance za wafanyakazi" are still advances.
    {
      staff: ['ya wafanyakazi', isOfKind(...OF_STAFF)],
    },
    {
      unpaid: UNPAID,
      owing: UNPAID,
      paid: ['yaliyolipwa', isPaid],
    },
    Object.fromEntries(
      COST_TYPES.map((type) => [type, [COST_WORDS[type][0].replace(/^za/, 'ya'), isFor(type)] as const]),
    ),
  ],
  of: {
    // Employees and drivers are both found by whoever gets the money, since the rows have no field
    // of their own for either.
    employee: (row) => [whoOf(row)],
    driver: (row) => [whoOf(row)],
    owner: (row) => [whoOf(row), fieldText(row.requester_id)],
    // A supplier may stand in its own field or be the payee, so both names are offered.
    supplier: (row) => [fieldText(row.supplier_name), whoOf(row)],
    number: ({ display_reference }) => [fieldText(display_reference)],
    kind: (row) => [kindOf(row)],
    state: (row) => [stateOf(row)],
  },
  dayOf: askedOn,
  moneyOf,
  inDollars: true,
  total: sumOfRequests,
  // Sums by state and by kind are offered only when nobody and nothing is named in the question.
  sums: ({ names }) => (names.length > 0 ? [] : ['state', 'kind']),
  // The part already paid is added at the end for requests paid in part. For others that entry is
  // false and is left out.
  lineOf: (row) =>
    joinFilled(
      [
        askedOn(row),
        numberOf(row),
        whoOf(row),
        fieldText(row.purpose),
        formatMoneyWhole(amountOf(row), currencyOf(row)),
        stateOf(row),
        isPaidInPart(row) && `imelipwa ${formatMoneyWhole(readableAmount(row.paid_amount), currencyOf(row))}`,
      ],
      ' · ',
    ),
  // The amount stays a bare number with its currency in a cell beside it, unlike in the lines,
  // where the two are one text.
  cellsOf: (row) => ({
    number: numberOf(row),
    date: askedOn(row),
    kind: kindOf(row),
    payee: whoOf(row),
    purpose: row.purpose,
    currency: currencyOf(row),
    amount: amountOf(row),
    status: stateOf(row),
  }),
};

/** "Kigali - Dar es Salaam" */
const townsOf = ({ route }: JsonRecord) => withCountries(fieldText(route).split(' - '));

/** "120 L · 1108-2" */
const litresIn = ({ display_reference }: JsonRecord) => readableAmount(fieldText(display_reference).split(' ', 1)[0]);

/** Fuel that drivers have asked for. */
export const dieselRequests: RecordList<JsonRecord> = {
  oneFor: 'truck',
  title: 'Maombi ya diesel',
  fields: {
    drivers: { called: 'dereva', by: ['who'], of: whoOf },
    details: { called: '', by: ['why'], of: (row) => fieldText(row.purpose) },
    report: { called: '', by: ['approved', 'unapproved', 'rejected', 'waiting'], of: stateOf },
    amount: { called: '', by: ['count'], of: ({ display_reference }) => fieldText(display_reference) },
  },
  moduleId: 'requests-approvals',
  meant: asOfToday,
  // The counterpart of the filter in readPayRequests: what is dropped there is kept here, so a
  // request stands in one of the two lists. The lists of HR and of payments aren't read for it.
  read: async (token) => (await readInbox(token)).filter(({ category }) => category === DIESEL),
  only: [DECISIONS],
  of: {
    driver: (row) => [whoOf(row)],
    truck: ({ truck }) => [fieldText(truck)],
    place: townsOf,
    // There and back is one trip.
    origin: townsOf,
    destination: townsOf,
  },
  dayOf: askedOn,
  // Who wants most of it asks for litres: there is no money in it.
  moneyOf: (row) => ({ tzs: 0, usd: 0, worth: litresIn(row) }),
  // The money of each row is 0, so the total is left empty and litresOf gives the sum that
  // matters.
  total: () => '',
  // Adds the number at the start of each reference: "120 L" and "80 L" give 200.
  litresOf: (rows) => sumOf(rows, litresIn),
  lineOf: (row) =>
    `${askedOn(row)} · ${fieldText(row.truck)} · ${whoOf(row)} · ${fieldText(row.display_reference)} · ${fieldText(row.purpose)} · ${stateOf(row)}`,
  cellsOf: (row) => ({
    date: askedOn(row),
    truck: row.truck,
    driver_name: whoOf(row),
    litres: row.display_reference,
    route: row.route,
    reason: row.purpose,
    status: stateOf(row),
  }),
};
