import { lazyCode } from '@/ui/lazy/lazyCode';
import { handOverFuelForm } from '../imports/customer-expense/customerExpense';
import { handOverExpenses, handOverSupplierStatement } from '../imports/expenseImport';
import { handOverCustomerStatement } from '../statements/handOverStatement';
import { handOverInvoice } from './invoiceRunner';
import { handOverSlips } from './slipRunner';
import type { UploadIntent, UploadRow } from './upload';

const statements = lazyCode(() => import('../reconciliation/statementUpload'));

export const uploadTable: Readonly<Record<UploadIntent, UploadRow>> = {
  balance_transfer: { run: (upload) => handOverSlips(upload, 'balance_transfer') },
  personal_expense: { run: (upload) => handOverSlips(upload, 'personal_expense') },
  personal_revenue: { run: (upload) => handOverSlips(upload, 'personal_revenue') },
  invoice: { run: handOverInvoice },
  bank_statement: { run: async (upload) => (await statements.load()).reconcileUpload(upload) },
  customer_expense: { run: handOverFuelForm },
  slip: { run: handOverSlips },
  expense: { run: handOverExpenses },
  supplier_statement: { run: handOverSupplierStatement },
  customer_invoice_statement: { run: handOverCustomerStatement },
};

function isIntent(name: string): name is UploadIntent {
  return name in uploadTable;
}

/** In the order of their chips. */
export const uploadIntents: readonly UploadIntent[] = Object.keys(uploadTable).filter(isIntent);
