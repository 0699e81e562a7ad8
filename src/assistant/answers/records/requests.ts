import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { codeWords } from '@/core/text/codeWords';

import { COST_TYPES, COST_WORDS } from './expenses';
import { inCurrency, type RecordList } from './recordList';

const KINDS: Readonly<Record<string, string>> = {
  salary_payment: 'Mshahara',
  salary_advance: 'Advance ya mshahara',
  mileage_overstay: 'Posho ya safari',
  expense_approval: 'Expense',
  supplier_payment: 'Malipo ya supplier',
  supplier_transfer: 'Uhamisho kati ya suppliers',
  owner_payout: 'Malipo ya mmiliki',
};
const DIESEL = 'diesel_fuel';

/** Whoever decides sees all of them, others their own. */
async function readInbox(token: string): Promise<readonly JsonRecord[]> {
  const inbox = await fetchAuthedResource('/requests-approvals/inbox', token, { priority: true });
  const categories = (isJsonRecord(inbox) && nestedRecord(inbox, 'categories')) || {};
  return Object.entries(categories).flatMap(([category, rows]) => recordsIn(rows).map((row) => ({ ...row, category })));
}

const saysStatus = (...words: readonly string[]) => {
  return ({ current_status }: JsonRecord) => words.some((word) => fieldText(current_status).includes(word));
};
const isUndecided = saysStatus('waiting', 'requested', 'submitted');
const isOver = saysStatus('paid', 'settled', 'reject', 'cancel', 'posted');
const isRejected = saysStatus('reject', 'cancel');
const isApproved = (row: JsonRecord) => !isUndecided(row) && !isRejected(row);

const isOfKind =
  (...kinds: readonly string[]) =>
  ({ category }: JsonRecord) =>
    kinds.includes(fieldText(category));

const askedOn = ({ created_at }: JsonRecord) => fieldText(created_at).slice(0, 10);
const whoOf = ({ requester_name, payee }: JsonRecord) => fieldText(payee) || fieldText(requester_name);
const stateOf = (row: JsonRecord) => fieldText(row.current_status_label) || codeWords(fieldText(row.current_status));
const currencyOf = ({ currency }: JsonRecord) => fieldText(currency) || 'TZS';
const amountOf = (row: JsonRecord) => readableAmount(row.approved_amount) || readableAmount(row.requested_amount);
const kindOf = ({ category }: JsonRecord) => KINDS[fieldText(category)] ?? fieldText(category);

const isFor =
  (type: keyof typeof COST_WORDS) =>
  ({ purpose }: JsonRecord) =>
    COST_WORDS[type][1].test(fieldText(purpose));

/** Money that somebody has asked for. */
export const payRequests: RecordList<JsonRecord> = {
  title: 'Maombi ya malipo',
  none: 'hakuna kwenye maombi unayoyaona wewe',
  fields: {
    who: { called: '', of: whoOf },
    details: { called: '', of: (row) => fieldText(row.purpose) },
    report: {
      called: '',
      by: ['approved', 'unapproved', 'rejected', 'waiting', 'paid', 'unpaid'],
      of: stateOf,
    },
    when: { called: '', of: askedOn },
  },
  moduleId: 'requests-approvals',
  read: async (token) => (await readInbox(token)).filter(({ category }) => category !== DIESEL),
  only: [
    { waiting: ['yanayosubiri', (row) => !isOver(row)] },
    {
      unapproved: ['ambayo hayajaidhinishwa', isUndecided],
      approved: ['yaliyoidhinishwa', isApproved],
      rejected: ['yaliyokataliwa', isRejected],
    },
    {
      advance: ['ya advance', isOfKind('salary_advance')],
      owners: ['ya wamiliki', isOfKind('owner_payout')],
      suppliers: ['ya suppliers', isOfKind('supplier_payment', 'supplier_transfer')],
      salaries: ['ya mishahara', isOfKind('salary_payment', 'salary_advance')],
    },
    // "Advance za wafanyakazi" are still advances.
    {
      staff: ['ya wafanyakazi', isOfKind('expense_approval', 'mileage_overstay', 'salary_payment', 'salary_advance')],
    },
    {
      unpaid: ['ambayo hayajalipwa', (row) => !isOver(row)],
      paid: ['yaliyolipwa', saysStatus('paid', 'settled')],
    },
    Object.fromEntries(
      COST_TYPES.map((type) => [type, [COST_WORDS[type][0].replace(/^za/, 'ya'), isFor(type)] as const]),
    ),
  ],
  of: {
    employee: (row) => [whoOf(row)],
    driver: (row) => [whoOf(row)],
    owner: (row) => [whoOf(row)],
    supplier: (row) => [fieldText(row.supplier_name), whoOf(row)],
    number: ({ display_reference }) => [fieldText(display_reference)],
    kind: (row) => [kindOf(row)],
    state: (row) => [stateOf(row)],
  },
  dayOf: askedOn,
  moneyOf: (row) => inCurrency(amountOf(row), currencyOf(row)),
  inDollars: true,
  sums: ({ names }) => (names.length > 0 ? [] : ['state', 'kind']),
  lineOf: (row) =>
    `${askedOn(row)} · ${whoOf(row)} · ${fieldText(row.purpose)} · ${formatMoneyWhole(amountOf(row), currencyOf(row))} · ${stateOf(row)}`,
  cellsOf: (row) => ({
    date: askedOn(row),
    kind: kindOf(row),
    payee: whoOf(row),
    purpose: row.purpose,
    currency: currencyOf(row),
    amount: amountOf(row),
    status: stateOf(row),
  }),
};

/** Fuel that drivers have asked for. */
export const dieselRequests: RecordList<JsonRecord> = {
  isOfTrucks: true,
  title: 'Maombi ya diesel',
  fields: {
    drivers: { called: 'dereva', by: ['who'], of: whoOf },
    details: { called: '', of: (row) => fieldText(row.purpose) },
    report: { called: '', by: ['approved', 'unapproved', 'rejected', 'waiting'], of: stateOf },
    amount: { called: '', of: ({ display_reference }) => fieldText(display_reference) },
  },
  moduleId: 'requests-approvals',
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
