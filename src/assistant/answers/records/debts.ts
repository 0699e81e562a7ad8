import { fieldText } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import { parseTruckOwnersListRows } from '@/records/owners/ownerDirectory';
import {
  fetchTruckOwnerListBalanceForRow,
  fetchTruckOwnerListBalanceFromReport,
  type TruckOwnerListBalance,
} from '@/records/owners/ownerListBalances';
import { ownerPositionText } from '@/records/owners/ownerPositions';
import { openTruckOwnerPeriod } from '@/records/owners/truckOwnerPeriod';

import { answerOwedToUs, answerWeOwe } from '../money/moneyAnswers';
import { loadMatchingUnpaidOrders, readUnpaidAmount } from '../orders/unpaidOrders';
import { ANSWER_SOURCE_NAMES, createAnswerSources } from '../reading/answerSources';
import { sumOf, truncateLines, tzs } from '../reading/answerTexts';
import { loadApiRows } from '../reading/companyLists';
import { banks, formatSupplierFunds, supplierFunds } from './balances';
import { createListQuestionHandler } from './createListQuestionHandler';
import { expenses as expenseList, monthlyExpenses } from './expenses';
import { buildShillingAmount, loadMatchingRows, type RecordList } from './recordList';
import { formatQuestionScope, type RecordQuestionHandler } from './recordsAnswer';

/** What the company owes a supplier for orders and expenses. */
export const answerSupplierDebtQuestion: RecordQuestionHandler = async (token, asked) => {
  const sources = createAnswerSources();
  const ids = asked.names.map(({ id }) => id);
  const [orders, debts] = await Promise.all([
    loadMatchingUnpaidOrders(token, ''),
    sources.read(
      ANSWER_SOURCE_NAMES.supplierDebts,
      loadApiRows('/expenses/suppliers-expense-rollup-by-supplier', token),
    ),
  ]);
  const names = asked.names.map(({ name }) => name);
  const own = orders.filter(({ supplier, supplierId }) => ids.includes(supplierId) || names.includes(supplier));
  const oldestFirst = [...own].sort((a, b) => b.age - a.age);
  const unpaid = { names: asked.names, says: ['unpaid'] } as const;
  const [costs, monthly, funds] = await Promise.all([
    loadMatchingRows(expenseList, token, unpaid),
    loadMatchingRows(monthlyExpenses, token, unpaid),
    sources.read(
      ANSWER_SOURCE_NAMES.suppliers,
      loadMatchingRows(supplierFunds, token, { names: asked.names, says: [] }),
    ),
  ]);
  const monthlyDebt = sumOf(monthly, (row) => monthlyExpenses.moneyOf?.(row, unpaid.says).worth ?? 0);
  const days = [...own, ...costs].map(({ day }) => day);
  const [oldest] = [...days, ...monthly.map((row) => monthlyExpenses.dayOf?.(row, unpaid.says) ?? '')].sort();
  const expenses = debts?.filter(({ supplier_id }) => ids.includes(fieldText(supplier_id)));
  return {
    message: [
      `Tunadaiwa na ${formatQuestionScope(asked)}:`,
      `• Order hazijalipwa: ${own.length} · ${tzs(sumOf(own, readUnpaidAmount))}`,
      ...(expenses ? [`• Expenses hazijalipwa: ${tzs(sumOf(expenses, ({ unpaid }) => amountOrZero(unpaid)))}`] : []),
      ...(monthlyDebt > 0 ? [`• Monthly expenses hazijalipwa: ${monthly.length} · ${tzs(monthlyDebt)}`] : []),
      ...(oldest ? [`• Deni la zamani zaidi: ${oldest}`] : []),
      ...(funds ?? []).map((row) => `• Pesa yetu iliyobaki kwao: ${formatSupplierFunds(row)}`),
      ...(own.length > 0 ? ['', 'Order za zamani kwanza:'] : []),
      ...truncateLines(
        oldestFirst.map(({ number, day, age, unpaid }) => `• ${number} · ${day} · siku ${age} · ${tzs(unpaid)}`),
        8,
      ),
      ...(own.length > 0 && expenses
        ? ['', 'Baadhi ya order hizi zipo pia kwenye expense, kwa hiyo usizijumlishe pamoja.']
        : []),
      ...sources.unreadLines(),
    ].join('\n'),
  };
};

/** Tells whether the company owes a truck owner money or the owner owes the company. */
export const answerOwnerBalanceQuestion: RecordQuestionHandler = async (token, { names }) => {
  const lines = names.map(async ({ id, name }) => {
    const balance = await fetchTruckOwnerListBalanceFromReport(id, token, openTruckOwnerPeriod());
    return `${name}: ${balance ? ownerPositionText(balance.available) : 'salio halikupatikana.'}`;
  });
  return { message: (await Promise.all(lines)).join('\n') };
};

const OF_ACCOUNTS = ['banks', 'balance', 'report'];

/**
 * What customers owe the company, and what the company owes its suppliers. Adds the bank balances if the question
 * mentions them.
 */
export const answerAllDebtsQuestion: RecordQuestionHandler = async (token, { says }) => {
  const isOfAccounts = OF_ACCOUNTS.some((word) => says.includes(word));
  const parts = await Promise.all([
    ...(isOfAccounts
      ? [createListQuestionHandler(banks)(token, { names: [], says: [] }).then(({ message }) => message)]
      : []),
    answerOwedToUs(token),
    answerWeOwe(token),
  ]);
  return { message: parts.join('\n\n') };
};

const AT_ONCE = 8;

/** What the company owes each truck owner, or the owner owes the company. */
export const ownerBalances: RecordList<TruckOwnerListBalance> = {
  title: 'Wamiliki',
  moduleId: 'truck-owners',
  async read(token) {
    const rows = parseTruckOwnersListRows(await loadApiRows('/reports/truck-owners', token));
    const balances: TruckOwnerListBalance[] = [];
    for (let at = 0; at < rows.length; at += AT_ONCE) {
      const next = rows.slice(at, at + AT_ONCE);
      const read = next.map((row) => fetchTruckOwnerListBalanceForRow(row, token, openTruckOwnerPeriod()));
      balances.push(...(await Promise.all(read)));
    }
    return balances.sort((a, b) => Math.abs(b.available ?? 0) - Math.abs(a.available ?? 0));
  },
  only: [
    {
      owing: ['wanaotudai', ({ available }) => (available ?? 0) > 0],
      owed: ['tunaowadai', ({ available }) => (available ?? 0) < 0],
    },
  ],
  of: { owner: ({ ownerName }) => [ownerName] },
  moneyOf: ({ available }) => buildShillingAmount(Math.abs(available ?? 0)),
  lineOf: ({ ownerName, available }) =>
    `${ownerName}: ${available === null ? 'salio halikupatikana' : `${available < 0 ? 'tunamdai' : 'anatudai'} ${tzs(Math.abs(available))}`}`,
  cellsOf: ({ ownerName, phone, available }) => ({ owner: ownerName, phone, position: available }),
};
