import { fieldText } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { cutText } from '@/core/text/cutText';
import { expenseListDashboardSecondary, readExpenseTypeLabel } from '@/records/expenses/lists/expenseLabels';
import { monthlyExpenseListSecondary } from '@/records/expenses/monthly/monthlyExpenses';
import { readPersonalFinanceOwnerDisplayName } from '@/records/expenses/personal/personalOwner';
import { formatInvoiceStoredMoneyLine } from '@/records/invoices/invoiceMoney';
import { formatDisplayDateOnly } from '@/records/rowDates';
import { cashTransferListSecondaryLabel } from '@/records/treasury/cashTransfers';
import {
  readTrailerOwnerDisplay,
  readTrailerRegistrationNameLabel,
  readTrailerValueDisplay,
} from '@/records/trucks/trailerRows';
import { readTruckOwnerDisplay } from '@/records/trucks/truckOwner';
import { readTruckRegistrationName } from '@/records/trucks/truckRows';
import { formatPhoneDisplay } from '@/records/users/readPhoneNumbers';
import type { Row } from '@/resource-list/contract/row';

import { supplierTopupSubtitle } from './bankFlowLabels';
import {
  createDualAmountReader,
  createFactLineFormatter,
  createLabelReader,
  endpointContains,
  endpointEndsWith,
  endpointIs,
  isAnyList,
  isFinancialExportList,
  isMonthlyExpenseList,
  isOrderList,
  isRouteList,
  isStockList,
  isTruckList,
  type LabelledFact,
  type LabelReader,
  type LabelRule,
} from './endpointRules';
import { readSecondary } from './genericLabels';
import { createInvoiceSubtitleFormatter } from './invoiceSubtitle';
import { routeSubtitle, trackingSummarySubtitle, tripSubtitle } from './routeLabels';
import { orderSubtitle, stockSubtitle } from './stockLabels';

const TRANSFER_DATE = fieldList('date', 'transfer_date', 'created_at');

/** If the text is empty, the next rule decides. */
function orNextRule(read: (row: Row) => string): LabelReader<string> {
  return (row) => read(row) || null;
}

/** If the text is empty, the general subtitle is used. */
function orGeneralSubtitle(read: (row: Row) => string): LabelReader<string> {
  return (row, secondaryKey) => read(row) || readSecondary(row, secondaryKey);
}

const facts = (...list: readonly LabelledFact[]) => createFactLineFormatter(' · ', ...list);
const truckFacts = facts(['', readTruckRegistrationName], ['Owner: ', readTruckOwnerDisplay]);

const RULES: readonly LabelRule<string>[] = [
  [
    endpointIs('/users'),
    orNextRule(
      facts(['', ['role_name']], ['', ({ phone_number }) => formatPhoneDisplay(phone_number)], ['', ['email']]),
    ),
  ],
  [
    endpointContains('/reports/debtors'),
    orNextRule(
      createFactLineFormatter(
        ' | ',
        ['Unpaid: ', createDualAmountReader('unpaid_amount', 'balance_amount')],
        ['Paid: ', createDualAmountReader('paid_amount')],
      ),
    ),
  ],
  [
    endpointContains('/reports/creditors'),
    orNextRule(
      createFactLineFormatter(
        ' | ',
        ['Balance: ', createDualAmountReader('balance_amount', 'unpaid_amount')],
        ['Total: ', createDualAmountReader('total_amount')],
      ),
    ),
  ],
  [
    endpointContains('/registration-names'),
    orGeneralSubtitle(
      facts(['', ({ phone_number }) => formatPhoneDisplay(phone_number)], ['', ['company']], ['', ['tin']]),
    ),
  ],
  [endpointContains('/designations'), orGeneralSubtitle((row) => cutText(fieldText(row.designation_description), 140))],
  [
    endpointIs('/brands'),
    orGeneralSubtitle((row) =>
      cutText(joinFilled([fieldText(row.brand_type), fieldText(row.brand_description)], ' · '), 160),
    ),
  ],
  [endpointContains('/suppliers'), orGeneralSubtitle(facts(['', ['phone_number', 'status']]))],
  [endpointContains('/customers'), orGeneralSubtitle(facts(['', ['phone_number', 'email']]))],
  [isTruckList, orGeneralSubtitle((row) => truckFacts(row) || fieldText(row.brand_name))],
  [
    endpointIs('/trailers'),
    orNextRule(
      facts(
        ['Mwenye: ', readTrailerOwnerDisplay],
        ['Usajili: ', readTrailerRegistrationNameLabel],
        ['Thamani: ', readTrailerValueDisplay],
      ),
    ),
  ],
  [endpointContains('/invoices'), orGeneralSubtitle(createInvoiceSubtitleFormatter(formatInvoiceStoredMoneyLine))],
  [
    endpointContains('/personal-expenses', '/personal-revenues'),
    (row) => readPersonalFinanceOwnerDisplayName(row) || readTruckOwnerDisplay(row),
  ],
  [isFinancialExportList, readExpenseTypeLabel],
  [endpointContains('/expenses'), (row) => expenseListDashboardSecondary(row)],
  [endpointContains('tracking-summaries'), orGeneralSubtitle(trackingSummarySubtitle)],
  [isRouteList, orGeneralSubtitle(routeSubtitle)],
  [isOrderList, orNextRule(orderSubtitle)],
  [isStockList, orNextRule(stockSubtitle)],
  [endpointEndsWith('/stock-items'), orNextRule(facts(['', ['status']], ['', ['description']]))],
  [endpointEndsWith('/order-payments'), orNextRule(facts(['', ['description']]))],
  [endpointEndsWith('/expense-types'), orNextRule(facts(['', ['type_description', 'code']]))],
  [
    endpointContains('/balance-transfer'),
    facts(['', (row) => formatDisplayDateOnly(firstFilledText(row, TRANSFER_DATE), '')], ['', ['description']]),
  ],
  [endpointContains('/cash-transfer'), cashTransferListSecondaryLabel],
  [endpointContains('/supplier-topup'), supplierTopupSubtitle],
  [endpointContains('/bank-accounts'), orGeneralSubtitle(facts(['', ['bank_name']], ['', ['account_number']]))],
  [endpointIs('/trips'), orNextRule(tripSubtitle)],
  [isMonthlyExpenseList, monthlyExpenseListSecondary],
  [isAnyList, readSecondary],
];

/** The second line of a row. Empty if there is nothing to say. */
export const endpointAwareSecondary: (row: Row, endpoint: string, secondaryKey: string) => string =
  createLabelReader(RULES);
