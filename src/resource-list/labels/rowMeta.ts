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
import { formatPhoneDisplay } from '@/records/users/phoneNumbers';
import type { Row } from '@/resource-list/contract/row';

import {
  anyList,
  debtIn,
  type Fact,
  factLine,
  isAt,
  isFinancialExport,
  isMonthlyExpenseList,
  isRouteList,
  isStockList,
  type LabelRule,
  labelReader,
  mentions,
} from './endpointRules';
import { expenseMeta, exportedExpenseMeta, type LedgerResolver, paymentMeta } from './expenseMeta';
import { readMeta } from './genericLabels';
import { routeMeta, summaryMeta } from './routeLabels';
import { stockMeta } from './stockLabels';
import { truckMeta } from './truckMeta';

const facts = (...list: readonly Fact[]) => factLine(' | ', ...list);

/** Here the first rule that fits an endpoint decides, even with nothing to say. */
const RULES: readonly LabelRule<LedgerResolver>[] = [
  [
    mentions('/registration-names'),
    facts(
      ['Tel: ', ({ phone_number }) => formatPhoneDisplay(phone_number)],
      ['', ['address']],
      ['TIN: ', ['tin']],
      ['VRN: ', ['vrn']],
    ),
  ],
  [
    mentions('/designations'),
    ({ designation_name, designation_description }) =>
      joinFilled([fieldText(designation_name), cutText(fieldText(designation_description), 160)], ' — '),
  ],
  [
    isAt('/brands'),
    facts(['Type: ', ['brand_type']], ['', ({ brand_description }) => cutText(fieldText(brand_description), 120)]),
  ],
  [
    mentions('/reports/debtors', '/reports/creditors'),
    facts(
      ['Phone: ', ['phone_number']],
      ['Email: ', ['email']],
      ['Total: ', debtIn('total_amount')],
      ['Paid: ', debtIn('paid_amount')],
      ['Unpaid: ', debtIn('unpaid_amount', 'balance_amount')],
    ),
  ],
  [
    mentions('/reports/truck-indirect-expenses'),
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
    mentions('/suppliers'),
    facts(
      ['Email: ', ['email']],
      ['Address: ', ['address', 'supplier_address', 'location']],
      ['Balance: ', ['current_balance', 'total_balance', 'available_balance', 'supplier_balance']],
    ),
  ],
  [mentions('tracking-summaries'), summaryMeta],
  [mentions('/trips'), routeMeta],
  [isRouteList, routeMeta],
  [({ lower }) => lower.includes('/trucks') && !lower.includes('document'), truckMeta],
  [isAt('/trailers'), facts(['Brand: ', ['brand_name']], ['Truck: ', ['truck_registration_number', 'assigned_truck']])],
  [mentions('/balance-transfer'), () => ''],
  [mentions('/cash-transfer'), cashTransferListSecondaryLabel],
  [
    mentions('/invoices'),
    facts(
      ['Amount: ', (row) => formatInvoiceStoredMoneyLine(row, row.total_amount, row.total_amount_usd)],
      ['Invoice: ', ['invoice_number']],
      ['Truck: ', readTruckNumber],
      ['Customer: ', readInvoiceCustomerName],
    ),
  ],
  [mentions('/personal-expenses', '/personal-revenues'), (row) => personalExpenseCardMeta(row, formatMoney)],
  [isFinancialExport, exportedExpenseMeta],
  [mentions('/expenses'), expenseMeta],
  // The amount of the record may be that of the cost: the list tells what was paid.
  [mentions('/expense-payments'), paymentMeta],
  [isStockList, stockMeta],
  [anyList, readMeta],
];

/** The line of further facts; empty when there are none. */
export const endpointAwareMeta: (row: Row, endpoint: string, resolveLedger?: LedgerResolver) => string =
  labelReader(RULES);
