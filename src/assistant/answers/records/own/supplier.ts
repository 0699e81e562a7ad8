/*
 * Answers record questions for users who belong to a supplier, limited to the supplier companies
 * that share the user's email address. A wrapper looks up these companies for each question,
 * refuses questions that name another supplier, and puts the user's own companies into the
 * question's names before the wrapped handler runs. Prepaid money has its own list here, which
 * needs those names because it requests the funds of each one. The exported table ties question
 * kinds to wrapped handlers.
 */
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import type { NamedEntity } from '@/records/matching/mentions';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { fetchSupplierFunds } from '@/records/suppliers/supplierFunds';

import { loadSuppliersForAssistant } from '../../../lists/supplierLists';
import { tzs } from '../../reading/answerTexts';
import { supplierFunds } from '../balances';
import { createListQuestionHandler } from '../createListQuestionHandler';
import { answerSupplierDebtQuestion } from '../debts';
import { expenses, monthlyExpenses } from '../expenses';
import { supplierTransfers } from '../movements';
import { orders } from '../orders';
import { buildShillingAmount, type RecordList } from '../recordList';
import type { RecordQuestionHandler } from '../recordsAnswer';
import { payRequests } from '../requests';
import type { OwnQuestionHandlers } from './createOwnQuestionHandler';

/** Finds the suppliers that the user works for, by the user's email address. */
export async function loadOwnSuppliers(token: string): Promise<readonly NamedEntity[]> {
  // Neither request needs the other's result, so they run together. If either is rejected, the
  // lookup is rejected too.
  const [user, suppliers] = await Promise.all([
    fetchAuthedResource('/user', token, { priority: true }),
    loadSuppliersForAssistant(token),
  ]);
  const email = isJsonRecord(user) ? fieldText(user.email).toLowerCase() : '';
  // Without the check for an empty email, a user with no email would match suppliers whose email
  // is blank too. Several suppliers may share one address, and then all of them are kept.
  const own = suppliers.filter((supplier) => email !== '' && fieldText(supplier.email).toLowerCase() === email);
  return own.map((supplier) => ({ kind: 'supplier', name: supplierDisplayName(supplier), id: fieldText(supplier.id) }));
}

/** Limits an answer to the suppliers that the user works for. */
const ofOwn =
  (tell: RecordQuestionHandler): RecordQuestionHandler =>
  async (token, asked) => {
    const own = await loadOwnSuppliers(token);
    const isOwn = ({ name }: NamedEntity) => own.some((supplier) => supplier.name === name);
    // Stops here because an empty list would add no supplier to the names, and the handler would
    // get a question without a supplier limit.
    if (own.length === 0) return { message: 'Sioni kampuni yako kwenye orodha ya suppliers. Uliza ofisi.' };
    // One foreign supplier refuses the whole question, even beside an own one. Names of other
    // kinds, such as trucks, pass through.
    if (asked.names.some((name) => name.kind === 'supplier' && !isOwn(name)))
      return { message: `Naweza kukupa taarifa za ${own.map(({ name }) => name).join(', ')} tu.` };
    // Own names are removed before the full list is added, so none appears twice. If the user has
    // A and B and asks about A and truck T, the names become T, A, B.
    return tell(token, { ...asked, names: [...asked.names.filter((name) => !isOwn(name)), ...own] });
  };

/** Requests for payments to this supplier. Our staff's own requests to buy something there are left out. */
const theirRequests = {
  ...payRequests,
  of: { ...payRequests.of, supplier: (row: JsonRecord) => [fieldText(row.payee)] },
};

const paidInOn = ({ date }: JsonRecord) => fieldText(date).slice(0, 10);
const amountOf = ({ amount }: JsonRecord) => tzs(amountOrZero(amount));

/** Money that the company has prepaid to the supplier, from a bank or from its balance with another supplier. */
const paidIn: RecordList<JsonRecord> = {
  title: 'Pesa mliyowekewa',
  isOwn: true,
  moduleId: 'supplier-balances',
  fields: {
    when: { called: '', of: paidInOn },
    amount: { called: '', by: ['count'], of: amountOf },
  },
  async read(token, { names }) {
    // Relies on the names that the wrapper has set: the funds are requested by each name's id.
    const funds = await Promise.all(
      names.map(async ({ id, name }) => ({ supplier: name, ...(await fetchSupplierFunds(token, id)) })),
    );
    // Both sources become one list. The added fields come after the spread, so they win over
    // fields of the same name in the row. The bank filter below compares with exactly this
    // "benki".
    return funds.flatMap(({ supplier, bank_topups, in_transfered_balance }) => [
      ...bank_topups.map((row) => ({ ...row, supplier, from: 'benki' })),
      ...in_transfered_balance.map((row) => ({ ...row, supplier, from: fieldText(row.from_supplier_name) })),
    ]);
  },
  only: [{ banks: ['kutoka benki', ({ from }) => from === 'benki'] }],
  of: { supplier: ({ supplier }) => [fieldText(supplier)] },
  dayOf: paidInOn,
  moneyOf: ({ amount }) => buildShillingAmount(amountOrZero(amount)),
  lineOf: (row) => joinFilled([paidInOn(row), amountOf(row), `kutoka ${fieldText(row.from)}`], ' · '),
  cellsOf: (row) => ({ date: paidInOn(row), amount: row.amount, from: row.from }),
};
const tellPaidIn = ofOwn(createListQuestionHandler(paidIn));

/**
 * Each handler here passes through ofOwn. An entry added without it would run without the limit to
 * the user's suppliers.
 */
export const SUPPLIER_QUESTION_HANDLERS: OwnQuestionHandlers = {
  moves: tellPaidIn,
  received: tellPaidIn,
  supplierFunds: ofOwn(createListQuestionHandler(supplierFunds)),
  owedToSupplier: ofOwn(answerSupplierDebtQuestion),
  supplierTransfers: ofOwn(createListQuestionHandler(supplierTransfers)),
  orders: ofOwn(createListQuestionHandler(orders)),
  expenses: ofOwn(createListQuestionHandler(expenses)),
  monthlyExpenses: ofOwn(createListQuestionHandler(monthlyExpenses)),
  payRequests: ofOwn(createListQuestionHandler(theirRequests)),
};
