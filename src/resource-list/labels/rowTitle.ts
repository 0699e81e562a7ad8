import { type FieldList, fieldList, fieldTexts, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { expenseListPrimaryLabel } from '@/records/expenses/lists/expenseLabels';
import { financePrimaryLooksInternal, personalExpenseCardPrimary } from '@/records/expenses/personal/personalLabels';
import { readExportedRegistrationName } from '@/records/expenses/registrationExport';
import { readInvoiceTruckNumber } from '@/records/invoices/invoiceParties';
import { cashTransferListPrimaryLabel } from '@/records/treasury/cashTransfers';
import { readTruckNumber } from '@/records/trucks/truckNumber';
import { userRecordDisplayName } from '@/records/users/userRecords';
import type { Row } from '@/resource-list/contract/row';

import { balanceTransferTitle, bankAccountTitle, cashDepositTitle, cashWithdrawalTitle } from './bankFlowLabels';
import {
  anyList,
  endsAt,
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
import { readPrimary } from './genericLabels';
import { routeTitle, summaryTitle, tripTitle } from './routeLabels';
import { catalogueTitle, orderPaymentTitle, orderTitle, stockTitle } from './stockLabels';

const INVOICE_NUMBER = fieldList('invoice_number');
const MONTHLY_NAME = fieldList('harbo_title', 'harboTitle', 'expense_name', 'supplier.supplier_name');
const EXPORT_TRUCK = fieldList('truck.registration_name');
const PERSON = fieldList('first_name', 'middle_name', 'last_name');
const REGISTRATION_NUMBER = fieldList('registration_number');
const EXPENSE_TYPE = fieldList('type_name', 'expense_type.type_name', 'name');

/** Of these fields the first filled one, else what a record is called anywhere. */
function named(...fields: readonly string[]): LabelReader<string> {
  const places = fieldList(...fields);
  return (row, primaryKey) => namedBy(row, places, primaryKey);
}

function namedBy(row: Row, fields: FieldList, primaryKey: string): string {
  return firstFilledText(row, fields) || readPrimary(row, primaryKey);
}

const RULES: readonly LabelRule<string>[] = [
  [isAt('/users'), (row) => userRecordDisplayName(row) || null],
  [mentions('/trips'), tripTitle],
  [mentions('tracking-summaries'), (row, primaryKey) => summaryTitle(row) || readPrimary(row, primaryKey)],
  [isRouteList, routeTitle],
  [mentions('/suppliers'), named('supplier_name')],
  [mentions('/customers'), named('customer_name')],
  [
    mentions('/invoices'),
    (row, primaryKey) => joinFilled([namedBy(row, INVOICE_NUMBER, primaryKey), readInvoiceTruckNumber(row)], ' · '),
  ],
  [mentions('/reports/truck-indirect-expenses'), named('expense_name', 'supplier.supplier_name')],
  [isMonthlyExpenseList, monthlyTitle],
  [mentions('/personal-expenses', '/personal-revenues'), personalExpenseCardPrimary],
  [isFinancialExport, exportedExpenseTitle],
  [mentions('/expenses'), (row) => expenseListPrimaryLabel(row)],
  [mentions('/bank-accounts'), bankAccountTitle],
  [mentions('/balance-transfer'), balanceTransferTitle],
  [mentions('/cash-transfer'), cashTransferListPrimaryLabel],
  [mentions('/cash-withdraw'), cashWithdrawalTitle],
  [mentions('/cash-deposit'), cashDepositTitle],
  [mentions('/guarantors'), (row) => joinFilled(fieldTexts(row, PERSON), ' ') || null],
  [mentions('/reports/creditors', '/reports/debtors'), named('full_name', 'owner_name', 'name')],
  [
    isTruckList,
    (row, primaryKey) =>
      firstFilledText(row, REGISTRATION_NUMBER) || readTruckNumber(row) || readPrimary(row, primaryKey),
  ],
  [mentions('/transactions'), named('reference', 'description', 'transaction_type')],
  [isOrderList, (row) => orderTitle(row) || null],
  [endsAt('/stock-items'), (row) => catalogueTitle(row) || null],
  [isStockList, stockTitle],
  [endsAt('/order-payments'), (row) => orderPaymentTitle(row) || null],
  [endsAt('/expense-types'), (row) => firstFilledText(row, EXPENSE_TYPE) || null],
  [anyList, readPrimary],
];

/** The title of a row; never empty. */
export const endpointAwarePrimary: (row: Row, endpoint: string, primaryKey: string) => string = labelReader(RULES);

function monthlyTitle(row: Row, primaryKey: string): string {
  const title = namedBy(row, MONTHLY_NAME, primaryKey);
  return financePrimaryLooksInternal(title) ? personalExpenseCardPrimary(row) : title;
}

/** The export is sorted and read by registration names. */
function exportedExpenseTitle(row: Row, primaryKey: string): string {
  return (
    readExportedRegistrationName(row) ||
    firstFilledText(row, EXPORT_TRUCK) ||
    readTruckNumber(row) ||
    readPrimary(row, primaryKey)
  );
}
