import { lazyCode } from '@/ui/lazy/lazyCode';
import { handOverFuelForm } from '../imports/customer-expense/customerExpense';
import { handOverExpenses, handOverSupplierStatement } from '../imports/expenseImport';
import { handOverCustomerStatement } from '../statements/handOverStatement';
import { handOverInvoice } from './invoiceRunner';
import { purposeInFile } from './purposeInFile';
import { handOverSlips } from './slipRunner';
import { NoCosts, NoInvoices, type Upload, type UploadIntent, type UploadResult, type UploadRow } from './upload';

const statements = lazyCode(() => import('../reconciliation/statementUpload'));

/** A picture without any costs is read as a payment slip. */
async function handOverCosts(upload: Upload): Promise<UploadResult> {
  try {
    return await handOverExpenses(upload);
  } catch (error) {
    if (!(error instanceof NoCosts) || upload.files.some(({ kind }) => kind !== 'image')) throw error;
    return handOverSlips(upload, 'truck_cost');
  }
}

/** A customer's list without any invoices may be about fuel that the customer has paid for. */
async function handOverList(upload: Upload): Promise<UploadResult> {
  try {
    return await handOverCustomerStatement(upload);
  } catch (error) {
    const { files, options } = upload;
    const isOfFuel =
      error instanceof NoInvoices && (await purposeInFile(files[0], options.token ?? '')) === 'customer_expense';
    if (!isOfFuel) throw error;
    return handOverFuelForm(upload);
  }
}

export const uploadTable: Readonly<Record<UploadIntent, UploadRow>> = {
  balance_transfer: { run: (upload) => handOverSlips(upload, 'balance_transfer') },
  personal_expense: { run: (upload) => handOverSlips(upload, 'personal_expense') },
  personal_revenue: { run: (upload) => handOverSlips(upload, 'personal_revenue') },
  invoice: { run: handOverInvoice },
  bank_statement: { run: async (upload) => (await statements.load()).reconcileUpload(upload) },
  customer_expense: { run: handOverFuelForm },
  slip: { run: handOverSlips },
  expense: { run: handOverCosts },
  supplier_statement: { run: handOverSupplierStatement },
  customer_invoice_statement: { run: handOverList },
};
