/*
 * Defines two lists, requests for payment and requests for diesel, which both come from the
 * approvals inbox. Every row is marked with the category under which the inbox keeps it, and this
 * mark decides which list it belongs to. Payments also include approved requests that wait for
 * their money; these are loaded separately and get a status in the same field as the others. Both
 * lists share the small functions that read a status, person or date from the raw JSON, so a
 * change to one of them affects both.
 */
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { hasErrorStatus, isUnknownAddressError } from '@/core/http/errorTests';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { joinFilled, nestedRecord } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { capitalize, codeToWords } from '@/core/text/codeToWords';
import type { RequestKind } from '@/records/requests/requestKinds';

import { COST_TYPE_FILTERS, COST_TYPES } from './expenses';
import { buildCurrencyAmount, type RecordList } from './recordList';

/** The list of approved requests has staff's expenses under a name of their own. */
type ListedKind = RequestKind | 'staff_expense';
/**
 * Words of a question that choose requests by their kind. The lists in `askedBy` below decide
 * which kinds each word includes.
 */
type AskedWord = 'advance' | 'salaries' | 'staff' | 'suppliers' | 'owners';

interface AskedKind {
  /**
   * Shown to the user as the kind of the request.
   */
  readonly name: string;
  /** Words that ask for this kind. "Maombi ya wafanyakazi" (requests of staff) includes several kinds. */
  readonly askedBy: readonly AskedWord[];
}

/**
 * The keys are compared with the category of each row. `Record` demands an entry for every kind,
 * so a new kind doesn't compile until it is named here. An empty `askedBy` means that none of the
 * words selects the kind.
 */
const KINDS: Readonly<Record<ListedKind, AskedKind>> = {
  salary_payment: { name: 'Mshahara', askedBy: ['salaries', 'staff'] },
  salary_advance: { name: 'Advance ya mshahara', askedBy: ['advance', 'salaries', 'staff'] },
  mileage_overstay: { name: 'Posho ya safari', askedBy: ['staff'] },
  // Questions about diesel have a list of their own, `dieselRequests`.
  diesel_fuel: { name: 'Diesel', askedBy: [] },
  expense_approval: { name: 'Expense', askedBy: ['staff'] },
  staff_expense: { name: 'Expense ya mfanyakazi', askedBy: ['staff'] },
  supplier_payment: { name: 'Malipo ya supplier', askedBy: ['suppliers'] },
  supplier_transfer: { name: 'Uhamisho kati ya suppliers', askedBy: ['suppliers'] },
  owner_payout: { name: 'Malipo ya mmiliki', askedBy: ['owners'] },
};
/**
 * Divides the inbox: payments leave this category out, and diesel requests keep nothing else.
 */
const DIESEL: RequestKind = 'diesel_fuel';

/** People who approve requests get all of them, other users only their own. */
async function readInbox(token: string): Promise<readonly JsonRecord[]> {
  const inbox = await fetchAuthedResource('/requests-approvals/inbox', token, { priority: true });
  // A reply without categories counts as an empty inbox, not as an error.
  const categories = (isJsonRecord(inbox) && nestedRecord(inbox, 'categories')) || {};
  // The category is the key of the group, so it is copied to each row before the groups are
  // merged. It comes last in the spread and replaces a field of the same name.
  return Object.entries(categories).flatMap(([category, rows]) =>
    readRecords(rows).map((row) => ({ ...row, category })),
  );
}

/**
 * Sent as the limit in the address. Approved requests beyond this number aren't asked for.
 */
const MOST = 500;

/** Approved requests that aren't paid yet have a list of their own. The inbox contains only some of them. */
async function readAwaiting(token: string): Promise<readonly JsonRecord[]> {
  const address = `/requests-approvals/awaiting-payment?limit=${MOST}`;
  const reply = await fetchAuthedResource(address, token, { priority: true }).catch((error: unknown) => {
    // Only people who pay requests may load this list, and older servers don't have it.
    if (hasErrorStatus(error, 403) || isUnknownAddressError(error)) return null;
    // Other errors must go on to the caller. Otherwise a failed load would look like an empty
    // list, and the answer would say that nothing waits for payment.
    throw error;
  });
  // Null from the handled errors gives no rows, so the inbox alone is used.
  const rows = isJsonRecord(reply) ? readRecords(reply.items) : [];
  // Gives these rows a status that the tests below understand. Only an explicit false in
  // `pay_eligible` means that approval is still needed; without the field the request counts as
  // approved.
  return rows.map((row) => ({ ...row, current_status: row.pay_eligible === false ? 'waiting_approval' : 'approved' }));
}

async function readPayRequests(token: string): Promise<readonly JsonRecord[]> {
  const [inbox, awaiting] = await Promise.all([readInbox(token), readAwaiting(token)]);
  // A request can be in both replies. The numbers are collected from the whole inbox, before
  // diesel is removed, and the version from the inbox is kept.
  const known = new Set(inbox.map(numberOf));
  return [
    ...inbox.filter(({ category }) => category !== DIESEL),
    ...awaiting.filter((row) => !known.has(numberOf(row))),
  ];
}

/**
 * Builds a test that looks for parts of the status code, so "reject" also covers "rejected" and
 * "waiting" covers "waiting_approval". Upper and lower case must match.
 */
const saysStatus = (...words: readonly string[]) => {
  return ({ current_status }: JsonRecord) => words.some((word) => fieldText(current_status).includes(word));
};
const isUndecided = saysStatus('waiting', 'requested', 'submitted');
/**
 * Nothing more will be paid for these, either because it is done or because the request was
 * refused. Code that means "paid" must therefore also exclude rejected requests, as `howPaid`
 * does.
 */
const isOver = saysStatus('paid', 'settled', 'reject', 'cancel', 'posted');
const isRejected = saysStatus('reject', 'cancel');
/**
 * Approved is whatever is neither undecided nor rejected. A request that has already been paid
 * still counts as approved.
 */
const isApproved = (row: JsonRecord) => !isUndecided(row) && !isRejected(row);

/** For example "haijalipwa bado, Approved" (not paid yet). */
function howPaid(row: JsonRecord): string {
  const [paid, all] = [amountOrZero(row.paid_amount), amountOf(row)].map((sum) =>
    formatMoneyWhole(sum, currencyOf(row)),
  );
  // Part payments are tested before the status. With 300 paid of 1,000, the text tells both
  // amounts, whatever the status says.
  if (isPaidInPart(row)) return `imelipwa ${paid} kati ya ${all}`;
  return isOver(row) && !isRejected(row) ? `imelipwa ${all}` : `haijalipwa bado, ${stateOf(row)}`;
}

/** Some requests have no number. For these, the field contains what the money is for. */
const numberOf = ({ display_reference }: JsonRecord) => /^[A-Z]{2}-\w+$/.exec(fieldText(display_reference))?.[0] ?? '';

/**
 * Looks only at the table's own keys, so a category such as "toString" isn't taken for a kind.
 */
const isListedKind = (text: string): text is ListedKind => Object.hasOwn(KINDS, text);

/**
 * Makes a row test for one of the words. A category that isn't in the table matches no word.
 */
const isAskedBy =
  (word: AskedWord) =>
  ({ category }: JsonRecord) => {
    const kind = fieldText(category);
    return isListedKind(kind) && KINDS[kind].askedBy.includes(word);
  };

/**
 * Keeps the date of a timestamp: "2025-03-04T08:15" becomes "2025-03-04". Without a timestamp the
 * text is empty.
 */
const askedOn = ({ created_at }: JsonRecord) => fieldText(created_at).slice(0, 10);
/**
 * The person who gets the money comes before the one who asked for it.
 */
const whoOf = ({ requester_name, payee }: JsonRecord) => fieldText(payee) || fieldText(requester_name);
/** Some lists contain only the code of the status, without a label. */
const stateOf = ({ current_status_label: label, current_status: code }: JsonRecord) =>
  fieldText(label) || capitalize(codeToWords(fieldText(code).replace(/^waiting/, 'awaiting')));
const currencyOf = ({ currency }: JsonRecord) => fieldText(currency) || 'TZS';
/**
 * `||` also passes over 0, so a request without an approved amount counts with the requested one:
 * approved 0 and requested 500 gives 500.
 */
const amountOf = (row: JsonRecord) => amountOrZero(row.approved_amount) || amountOrZero(row.requested_amount);
/**
 * Both limits are strict: 300 of 1,000 is a part payment, but 0 or the full 1,000 isn't.
 */
const isPaidInPart = (row: JsonRecord) =>
  amountOrZero(row.paid_amount) > 0 && amountOrZero(row.paid_amount) < amountOf(row);
/**
 * A category without an entry in the table is shown as it arrived.
 */
const kindOf = ({ category }: JsonRecord) => {
  const kind = fieldText(category);
  return isListedKind(kind) ? KINDS[kind].name : kind;
};

/**
 * The cost type isn't a field of the request. It is found by testing the purpose with the pattern
 * that belongs to the type.
 */
const isFor =
  (type: keyof typeof COST_TYPE_FILTERS) =>
  ({ purpose }: JsonRecord) =>
    COST_TYPE_FILTERS[type][1].test(fieldText(purpose));

/** Requests for money, such as salary advances and payments to suppliers. */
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
    paid: { called: '', by: ['unpaid', 'paidOut', 'received'], of: howPaid },
    when: { called: '', of: askedOn },
    amount: { called: '', by: ['count'], of: (row) => formatMoneyWhole(amountOf(row), currencyOf(row)) },
  },
  moduleId: 'requests-approvals',
  read: readPayRequests,
  only: [
    { waiting: ['yanayosubiri', (row) => !isOver(row)] },
    {
      unapproved: ['ambayo hayajaidhinishwa', isUndecided],
      approved: ['yaliyoidhinishwa', isApproved],
      rejected: ['yaliyokataliwa', isRejected],
    },
    {
      advance: ['ya advance', isAskedBy('advance')],
      owners: ['ya wamiliki', isAskedBy('owners')],
      suppliers: ['ya suppliers', isAskedBy('suppliers')],
      salaries: ['ya mishahara', isAskedBy('salaries')],
    },
    // "Advance za wafanyakazi" (staff advances) must match both words, so "staff" has a group of its own.
    {
      staff: ['ya wafanyakazi', isAskedBy('staff')],
    },
    {
      unpaid: ['ambayo hayajalipwa', (row) => !isOver(row)],
      paid: ['yaliyolipwa', saysStatus('paid', 'settled')],
    },
    Object.fromEntries(
      COST_TYPES.map((type) => [type, [COST_TYPE_FILTERS[type][0].replace(/^za/, 'ya'), isFor(type)] as const]),
    ),
  ],
  of: {
    // Employee, driver and owner all read the same person, because the row is matched by name
    // whatever that person's role is.
    employee: (row) => [whoOf(row)],
    driver: (row) => [whoOf(row)],
    owner: (row) => [whoOf(row)],
    supplier: (row) => [fieldText(row.supplier_name), whoOf(row)],
    // Uses the whole field and not `numberOf`, so a request without a number can still be found by
    // the text that is there instead.
    number: ({ display_reference }) => [fieldText(display_reference)],
    kind: (row) => [kindOf(row)],
    state: (row) => [stateOf(row)],
  },
  dayOf: askedOn,
  moneyOf: (row) => buildCurrencyAmount(amountOf(row), currencyOf(row)),
  inDollars: true,
  // With a name in the question the breakdown by state and kind is left out.
  sums: ({ names }) => (names.length > 0 ? [] : ['state', 'kind']),
  lineOf: (row) =>
    joinFilled(
      [
        askedOn(row),
        numberOf(row),
        whoOf(row),
        fieldText(row.purpose),
        formatMoneyWhole(amountOf(row), currencyOf(row)),
        stateOf(row),
        isPaidInPart(row) && `imelipwa ${formatMoneyWhole(amountOrZero(row.paid_amount), currencyOf(row))}`,
      ],
      ' · ',
    ),
  // The amount stays a number with its currency in a separate field, unlike in `lineOf`, where
  // both are one text.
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

/**
 * In diesel requests `display_reference` contains the litres and not a number. There is no
 * `moneyOf`, so these requests are counted and not added up. "Waiting" means undecided here, while
 * for payments it also includes approved requests that aren't paid yet.
 */
export const dieselRequests: RecordList<JsonRecord> = {
  oneFor: 'truck',
  title: 'Maombi ya diesel',
  fields: {
    drivers: { called: 'dereva', by: ['who'], of: whoOf },
    details: { called: '', of: (row) => fieldText(row.purpose) },
    report: { called: '', by: ['approved', 'unapproved', 'rejected', 'waiting'], of: stateOf },
    amount: { called: '', of: ({ display_reference }) => fieldText(display_reference) },
  },
  moduleId: 'requests-approvals',
  // Reads the inbox only; the list of requests that wait for payment isn't loaded for diesel.
  read: async (token) => (await readInbox(token)).filter(({ category }) => category === DIESEL),
  only: [
    {
      waiting: ['yanayosubiri', isUndecided],
      unapproved: ['ambayo hayajaidhinishwa', isUndecided],
      approved: ['yaliyoidhinishwa', isApproved],
      rejected: ['yaliyokataliwa', isRejected],
    },
  ],
  of: { driver: (row) => [whoOf(row)], truck: ({ truck }) => [fieldText(truck)] },
  dayOf: askedOn,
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
