import { fieldText } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { cutText } from '@/core/text/cutText';
import { readExpenseDay } from '@/records/expenses/expense';
import { readExpensePaymentDisplay } from '@/records/expenses/expensePayment';
import { ledgerCategoryForExpenseTypeName } from '@/records/expenses/ledgerCategories';
import { readExpenseTypeLabel } from '@/records/expenses/lists/expenseLabels';
import { readInvoiceCustomerName } from '@/records/invoices/invoiceParties';
import { readTruckNumber } from '@/records/trucks/truckNumber';
import type { Row } from '@/resource-list/contract/row';

import { createFactLineFormatter, createStoredAmountReader } from './endpointRules';

/** Returns the ledger category of an expense type. */
export type LedgerResolver = ((expenseType: string) => string) | undefined;

const amountFact = createFactLineFormatter('', [
  'Amount: ',
  createStoredAmountReader(['total_amount', 'amount', 'paid_amount']),
]);

export function expenseMeta(row: Row): string {
  return joinFilled([amountFact(row), formatExpensePaymentDetails(row)], ' | ');
}

/** Who paid, and for what. An invoice or customer that the payment text already names isn't repeated. */
export function formatExpensePaymentDetails(row: Row): string {
  const { primary, secondary } = readExpensePaymentDisplay(row);
  const [invoice, truck, customer] = [
    fieldText(row.invoice_number),
    readTruckNumber(row),
    readInvoiceCustomerName(row),
  ];
  return joinFilled(
    [
      primary,
      secondary,
      invoice && !primary.includes(invoice) && `Invoice: ${invoice}`,
      truck && `Truck: ${truck}`,
      customer && !secondary.includes(customer) && `Customer: ${customer}`,
    ],
    ' | ',
  );
}

/** More facts for the financial export, because people check it line by line before they send it. */
export function exportedExpenseMeta(row: Row, resolveLedger: LedgerResolver): string {
  const type = readExpenseTypeLabel(row);
  const ledger = resolveLedger?.(type) ?? ledgerCategoryForExpenseTypeName(type);
  const [date, status, line] = [readExpenseDay(row), fieldText(row.status), fieldText(row.expense_name)];
  return joinFilled(
    [
      date && `Date: ${date}`,
      status && `Status: ${status}`,
      ledger && `Ledger: ${ledger}`,
      line && line.toLowerCase() !== type.toLowerCase() && `Line: ${cutText(line, 120)}`,
      expenseMeta(row),
    ],
    ' | ',
  );
}
