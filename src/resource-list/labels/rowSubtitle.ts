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
import { formatPhoneDisplay } from '@/records/users/phoneNumbers';
import type { Row } from '@/resource-list/contract/row';

import { supplierTopupSubtitle } from './bankFlowLabels';
import {
  anyList,
  debtIn,
  endsAt,
  type Fact,
  factLine,
  isAt,
  isFinancialExport,
  isMonthlyExpenseList,
  isOrderList,
  isRouteList,
  isStockList,
  isTruckList,
  type LabelReader,
  type LabelRule,
  labelReader,
  mentions,
} from './endpointRules';
import { readSecondary } from './genericLabels';
import { invoiceSubtitle } from './invoiceSubtitle';
import { routeSubtitle, summarySubtitle, tripSubtitle } from './routeLabels';
import { orderSubtitle, stockSubtitle } from './stockLabels';

const TRANSFER_DATE = fieldList('date', 'transfer_date', 'created_at');

/** These facts; a row with none of them is left to the rules further down. */
function ifAny(read: (row: Row) => string): LabelReader<string> {
  return (row) => read(row) || null;
}

/** These facts; a row with none of them says what any record says. */
function orGeneric(read: (row: Row) => string): LabelReader<string> {
  return (row, secondaryKey) => read(row) || readSecondary(row, secondaryKey);
}

const facts = (...list: readonly Fact[]) => factLine(' · ', ...list);
const truckFacts = facts(['', readTruckRegistrationName], ['Owner: ', readTruckOwnerDisplay]);

const RULES: readonly LabelRule<string>[] = [
  [
    isAt('/users'),
    ifAny(facts(['', ['role_name']], ['', ({ phone_number }) => formatPhoneDisplay(phone_number)], ['', ['email']])),
  ],
  [
    mentions('/reports/debtors'),
    ifAny(factLine(' | ', ['Unpaid: ', debtIn('unpaid_amount', 'balance_amount')], ['Paid: ', debtIn('paid_amount')])),
  ],
  [
    mentions('/reports/creditors'),
    ifAny(
      factLine(' | ', ['Balance: ', debtIn('balance_amount', 'unpaid_amount')], ['Total: ', debtIn('total_amount')]),
    ),
  ],
  [
    mentions('/registration-names'),
    orGeneric(facts(['', ({ phone_number }) => formatPhoneDisplay(phone_number)], ['', ['company']], ['', ['tin']])),
  ],
  [mentions('/designations'), orGeneric((row) => cutText(fieldText(row.designation_description), 140))],
  [
    isAt('/brands'),
    orGeneric((row) => cutText(joinFilled([fieldText(row.brand_type), fieldText(row.brand_description)], ' · '), 160)),
  ],
  [mentions('/suppliers'), orGeneric(facts(['', ['phone_number', 'status']]))],
  [mentions('/customers'), orGeneric(facts(['', ['phone_number', 'email']]))],
  [isTruckList, orGeneric((row) => truckFacts(row) || fieldText(row.brand_name))],
  [
    isAt('/trailers'),
    ifAny(
      facts(
        ['Mwenye: ', readTrailerOwnerDisplay],
        ['Usajili: ', readTrailerRegistrationNameLabel],
        ['Thamani: ', readTrailerValueDisplay],
      ),
    ),
  ],
  [mentions('/invoices'), orGeneric(invoiceSubtitle(formatInvoiceStoredMoneyLine))],
  [
    mentions('/personal-expenses', '/personal-revenues'),
    (row) => readPersonalFinanceOwnerDisplayName(row) || readTruckOwnerDisplay(row),
  ],
  [isFinancialExport, readExpenseTypeLabel],
  [mentions('/expenses'), (row) => expenseListDashboardSecondary(row)],
  [mentions('tracking-summaries'), orGeneric(summarySubtitle)],
  [isRouteList, orGeneric(routeSubtitle)],
  [isOrderList, ifAny(orderSubtitle)],
  [isStockList, ifAny(stockSubtitle)],
  [endsAt('/stock-items'), ifAny(facts(['', ['status']], ['', ['description']]))],
  [endsAt('/order-payments'), ifAny(facts(['', ['description']]))],
  [endsAt('/expense-types'), ifAny(facts(['', ['type_description', 'code']]))],
  [
    mentions('/balance-transfer'),
    facts(['', (row) => formatDisplayDateOnly(firstFilledText(row, TRANSFER_DATE), '')], ['', ['description']]),
  ],
  [mentions('/cash-transfer'), cashTransferListSecondaryLabel],
  [mentions('/supplier-topup'), supplierTopupSubtitle],
  [mentions('/bank-accounts'), orGeneric(facts(['', ['bank_name']], ['', ['account_number']]))],
  [isAt('/trips'), ifAny(tripSubtitle)],
  [isMonthlyExpenseList, monthlyExpenseListSecondary],
  [anyList, readSecondary],
];

/** The second line of a row; empty when there is nothing to say. */
export const endpointAwareSecondary: (row: Row, endpoint: string, secondaryKey: string) => string = labelReader(RULES);
