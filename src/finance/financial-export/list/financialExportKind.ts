/*
 * Describes the list of costs for the ledger export to the shared resource list: where rows come
 * from, how they are ordered and filtered, what a card says and which amount counts as money. The
 * amount on the card and the one handed to the money reader both come from `readExportAmount`, so
 * they start from the same figure. The screen steers the list through its setup props, which are
 * read on each call and not stored here.
 */
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { joinFilled } from '@/core/json/recordFields';
import { formatWhole } from '@/core/money/moneyText';
import { PAGE_TIMEOUT_MS } from '@/core/server-calls/pagedLists';
import { readExportAmount, readFinancialExportExpenseTypeName } from '@/finance/financial-export/workbookCells';
import { readExpenseDay } from '@/records/expenses/expense';
import { readExpensePaymentDisplay } from '@/records/expenses/expensePayment';
import { ledgerCategoryForExpenseTypeName } from '@/records/expenses/ledgerCategories';
import { readTruckNumber } from '@/records/trucks/truckNumber';
import type { CardHeader } from '@/resource-list/contract/cardHeader';
import type { ListSource } from '@/resource-list/contract/listSource';
import type { OpenList } from '@/resource-list/contract/openList';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { readReplyRows } from '@/resource-list/engine/listRequests';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';

import { createShillingAmountReader } from '../../expenses/list/expenseMoney';
import { financialExportRows } from './financialExportRows';

/**
 * One request per path brings all the rows the list gets from it, so the extent is given as whole
 * and no further pages are expected.
 */
const source: ListSource = {
  // These requests take long, so they have no priority over others.
  fetch: async ({ token, path }) => ({
    rows: readReplyRows(path, await fetchAuthedResource(path, token, { timeoutMs: PAGE_TIMEOUT_MS })),
    extent: 'whole',
  }),
};

/** Shows the same values as the exported workbook. */
function exportedCostHeader(cost: Row, list: OpenList): Partial<CardHeader> {
  // The screen's resolver knows the categories the company assigned itself. Without one, the
  // built-in categories apply.
  const resolve = list.getSetup().props.financialExportLedgerResolver ?? ledgerCategoryForExpenseTypeName;
  const type = readFinancialExportExpenseTypeName(cost);
  const amount = readExportAmount(cost);
  const truck = readTruckNumber(cost);
  const date = readExpenseDay(cost);
  const { primary, secondary } = readExpensePaymentDisplay(cost);
  // A missing date or truck yields an empty entry in place of a label with nothing after it. An
  // amount of null shows a dash, while 0 is still formatted as a number, so an unknown amount can
  // be told from a real zero.
  return {
    secondary: joinFilled([type, `Ledger: ${resolve(type)}`], ' · '),
    meta: joinFilled([date && `Date: ${date}`, truck && `Truck: ${truck}`, primary, secondary], ' · '),
    lines: [{ label: 'Amount (TZS):', value: amount === null ? '—' : formatWhole(amount) }],
  };
}

/** Expenses by registration name, for the export to the ledger. */
export const financialExportKind: RecordKind = {
  source: () => source,
  rows: financialExportRows,
  card: { header: exportedCostHeader },
  // The same amount as in the exported workbooks.
  money: { readAmount: createShillingAmountReader(readExportAmount) },
  // The hint needs both conditions: the screen loads the costs itself, and none are loaded. If
  // rows are loaded but none of them are shown, the result is undefined, because asking the user
  // to load data would then be misleading.
  emptyText: ({ read, getSetup }) =>
    getSetup().props.financialExportManagedLoad && read(loadStateSlice).rows.length === 0
      ? 'No costs are loaded. Choose registration names and dates, then tap Load data.'
      : undefined,
  loadingHint: () =>
    'Large exports load one registration at a time — all expense lines appear when each batch finishes. You can open another tab or use Back; rows will appear here when ready.',
};
