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
  type LabelReader,
  type LabelRule,
} from './endpointRules';
import { readPrimary } from './genericLabels';
import { routeTitle, trackingSummaryTitle, tripRowTitle } from './routeLabels';
import { orderPaymentTitle, orderTitle, stockItemTitle, stockTitle } from './stockLabels';

const INVOICE_NUMBER = fieldList('invoice_number');
const MONTHLY_NAME = fieldList('harbo_title', 'harboTitle', 'expense_name', 'supplier.supplier_name');
const EXPORT_TRUCK = fieldList('truck.registration_name');
const PERSON = fieldList('first_name', 'middle_name', 'last_name');
const REGISTRATION_NUMBER = fieldList('registration_number');
const EXPENSE_TYPE = fieldList('type_name', 'expense_type.type_name', 'name');

/** The first of these fields that is filled, or else the general title of a record. */
function titleFrom(...fields: readonly string[]): LabelReader<string> {
  const places = fieldList(...fields);
  return (row, primaryKey) => firstTitle(row, places, primaryKey);
}

function firstTitle(row: Row, fields: FieldList, primaryKey: string): string {
  return firstFilledText(row, fields) || readPrimary(row, primaryKey);
}

const RULES: readonly LabelRule<string>[] = [
  [endpointIs('/users'), (row) => userRecordDisplayName(row) || null],
  [endpointContains('/trips'), tripRowTitle],
  [
    endpointContains('tracking-summaries'),
    (row, primaryKey) => trackingSummaryTitle(row) || readPrimary(row, primaryKey),
  ],
  [isRouteList, routeTitle],
  [endpointContains('/suppliers'), titleFrom('supplier_name')],
  [endpointContains('/customers'), titleFrom('customer_name')],
  [
    endpointContains('/invoices'),
    (row, primaryKey) => joinFilled([firstTitle(row, INVOICE_NUMBER, primaryKey), readInvoiceTruckNumber(row)], ' · '),
  ],
  [endpointContains('/reports/truck-indirect-expenses'), titleFrom('expense_name', 'supplier.supplier_name')],
  [isMonthlyExpenseList, monthlyTitle],
  [endpointContains('/personal-expenses', '/personal-revenues'), personalExpenseCardPrimary],
  [isFinancialExportList, exportedExpenseTitle],
  [endpointContains('/expenses'), (row) => expenseListPrimaryLabel(row)],
  [endpointContains('/bank-accounts'), bankAccountTitle],
  [endpointContains('/balance-transfer'), balanceTransferTitle],
  [endpointContains('/cash-transfer'), cashTransferListPrimaryLabel],
  [endpointContains('/cash-withdraw'), cashWithdrawalTitle],
  [endpointContains('/cash-deposit'), cashDepositTitle],
  [endpointContains('/guarantors'), (row) => joinFilled(fieldTexts(row, PERSON), ' ') || null],
  [endpointContains('/reports/creditors', '/reports/debtors'), titleFrom('full_name', 'owner_name', 'name')],
  [
    isTruckList,
    (row, primaryKey) =>
      firstFilledText(row, REGISTRATION_NUMBER) || readTruckNumber(row) || readPrimary(row, primaryKey),
  ],
  [endpointContains('/transactions'), titleFrom('reference', 'description', 'transaction_type')],
  [isOrderList, (row) => orderTitle(row) || null],
  [endpointEndsWith('/stock-items'), (row) => stockItemTitle(row) || null],
  [isStockList, stockTitle],
  [endpointEndsWith('/order-payments'), (row) => orderPaymentTitle(row) || null],
  [endpointEndsWith('/expense-types'), (row) => firstFilledText(row, EXPENSE_TYPE) || null],
  [isAnyList, readPrimary],
];

/** The title of a row; never empty. */
export const endpointAwarePrimary: (row: Row, endpoint: string, primaryKey: string) => string =
  createLabelReader(RULES);

function monthlyTitle(row: Row, primaryKey: string): string {
  const title = firstTitle(row, MONTHLY_NAME, primaryKey);
  return financePrimaryLooksInternal(title) ? personalExpenseCardPrimary(row) : title;
}

/** People sort and read the financial export by registration name, so that name comes first. */
function exportedExpenseTitle(row: Row, primaryKey: string): string {
  return (
    readExportedRegistrationName(row) ||
    firstFilledText(row, EXPORT_TRUCK) ||
    readTruckNumber(row) ||
    readPrimary(row, primaryKey)
  );
}
