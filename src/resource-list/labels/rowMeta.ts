import { fieldText } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { formatMoney } from '@/core/money/moneyText';
import { cutText } from '@/core/text/cutText';
import { readExpenseSupplierName } from '@/records/expenses/expensePayment';
import { personalExpenseCardMeta } from '@/records/expenses/personal/personalLabels';
import { formatInvoiceStoredMoneyLine } from '@/records/invoices/invoiceMoney';
import { readInvoiceCustomerName } from '@/records/invoices/invoiceParties';
import { cashTransferListSecondaryLabel } from '@/records/treasury/cashTransfers';
import { readTruckNumber } from '@/records/trucks/truckNumber';
import { formatPhoneDisplay } from '@/records/users/readPhoneNumbers';
import type { Row } from '@/resource-list/contract/row';

import {
  createDualAmountReader,
  createFactLineFormatter,
  createLabelReader,
  endpointContains,
  endpointIs,
  isAnyList,
  isFinancialExportList,
  isMonthlyExpenseList,
  isRouteList,
  isStockList,
  type LabelledFact,
  type LabelRule,
} from './endpointRules';
import { expenseMeta, exportedExpenseMeta, formatExpensePaymentDetails, type LedgerResolver } from './expenseMeta';
import { readMeta } from './genericLabels';
import { routeMeta, trackingSummaryMeta } from './routeLabels';
import { stockMeta } from './stockLabels';
import { truckMeta } from './truckMeta';

const facts = (...list: readonly LabelledFact[]) => createFactLineFormatter(' | ', ...list);

/** Unlike with titles and subtitles, the first rule that fits always decides, even if its text is empty. */
const RULES: readonly LabelRule<LedgerResolver>[] = [
  [
    endpointContains('/registration-names'),
    facts(
      ['Tel: ', ({ phone_number }) => formatPhoneDisplay(phone_number)],
      ['', ['address']],
      ['TIN: ', ['tin']],
      ['VRN: ', ['vrn']],
    ),
  ],
  [
    endpointContains('/designations'),
    ({ designation_name, designation_description }) =>
      joinFilled([fieldText(designation_name), cutText(fieldText(designation_description), 160)], ' — '),
  ],
  [
    endpointIs('/brands'),
    facts(['Type: ', ['brand_type']], ['', ({ brand_description }) => cutText(fieldText(brand_description), 120)]),
  ],
  [
    endpointContains('/reports/debtors', '/reports/creditors'),
    facts(
      ['Phone: ', ['phone_number']],
      ['Email: ', ['email']],
      ['Total: ', createDualAmountReader('total_amount')],
      ['Paid: ', createDualAmountReader('paid_amount')],
      ['Unpaid: ', createDualAmountReader('unpaid_amount', 'balance_amount')],
    ),
  ],
  [
    endpointContains('/reports/truck-indirect-expenses'),
    facts(
      ['Supplier: ', ['supplier.supplier_name', 'supplier_name', 'supplier']],
      ['Truck: ', (row) => readTruckNumber(row) || fieldText(row.truck_id)],
    ),
  ],
  [
    isMonthlyExpenseList,
    facts(['Supplier: ', readExpenseSupplierName], ['Truck: ', readTruckNumber], ['Month: ', ['month']]),
  ],
  [
    endpointContains('/suppliers'),
    facts(
      ['Email: ', ['email']],
      ['Address: ', ['address', 'supplier_address', 'location']],
      ['Balance: ', ['current_balance', 'total_balance', 'available_balance', 'supplier_balance']],
    ),
  ],
  [endpointContains('tracking-summaries'), trackingSummaryMeta],
  [endpointContains('/trips'), routeMeta],
  [isRouteList, routeMeta],
  [({ lower }) => lower.includes('/trucks') && !lower.includes('document'), truckMeta],
  [
    endpointIs('/trailers'),
    facts(['Brand: ', ['brand_name']], ['Truck: ', ['truck_registration_number', 'assigned_truck']]),
  ],
  [endpointContains('/balance-transfer'), () => ''],
  [endpointContains('/cash-transfer'), cashTransferListSecondaryLabel],
  [
    endpointContains('/invoices'),
    facts(
      ['Amount: ', (row) => formatInvoiceStoredMoneyLine(row, row.total_amount, row.total_amount_usd)],
      ['Invoice: ', ['invoice_number']],
      ['Truck: ', readTruckNumber],
      ['Customer: ', readInvoiceCustomerName],
    ),
  ],
  [endpointContains('/personal-expenses', '/personal-revenues'), (row) => personalExpenseCardMeta(row, formatMoney)],
  [isFinancialExportList, exportedExpenseMeta],
  [endpointContains('/expenses'), expenseMeta],
  // The record's amount is left out: it may be that of the whole expense, not of this payment.
  [endpointContains('/expense-payments'), formatExpensePaymentDetails],
  [isStockList, stockMeta],
  [isAnyList, readMeta],
];

/** Further facts about a row, in one line. Empty if there are none. */
export const endpointAwareMeta: (row: Row, endpoint: string, resolveLedger?: LedgerResolver) => string =
  createLabelReader(RULES);
