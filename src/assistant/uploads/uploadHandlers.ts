import { lazyCode } from '@/ui/lazy/lazyCode';
import { handleFuelFormUpload } from '../imports/customer-expense/customerExpenseConversation';
import { handleExpenseUpload, handleSupplierStatementUpload } from '../imports/expenseImport';
import { handleCustomerStatementUpload } from '../statements/customerStatementUpload';
import { detectFilePurpose } from './detectFilePurpose';
import { handleInvoiceUpload } from './handleInvoiceUpload';
import { handleSlipUpload } from './handleSlipUpload';
import {
  NoCostsError,
  NoInvoicesError,
  type Upload,
  type UploadHandler,
  type UploadIntent,
  type UploadResult,
} from './upload';

const statements = lazyCode(() => import('../reconciliation/statementUpload'));

/** A picture without any costs is read as a payment slip. */
async function handOverCosts(upload: Upload): Promise<UploadResult> {
  try {
    return await handleExpenseUpload(upload);
  } catch (error) {
    if (!(error instanceof NoCostsError) || upload.files.some(({ kind }) => kind !== 'image')) throw error;
    return handleSlipUpload(upload, 'truck_cost');
  }
}

/** A customer's list without any invoices may be about fuel that the customer has paid for. */
async function handOverList(upload: Upload): Promise<UploadResult> {
  try {
    return await handleCustomerStatementUpload(upload);
  } catch (error) {
    const { files, options } = upload;
    const isOfFuel =
      error instanceof NoInvoicesError &&
      (await detectFilePurpose(files[0], options.token ?? '')) === 'customer_expense';
    if (!isOfFuel) throw error;
    return handleFuelFormUpload(upload);
  }
}

export const uploadHandlers: Readonly<Record<UploadIntent, UploadHandler>> = {
  balance_transfer: { run: (upload) => handleSlipUpload(upload, 'balance_transfer') },
  personal_expense: { run: (upload) => handleSlipUpload(upload, 'personal_expense') },
  personal_revenue: { run: (upload) => handleSlipUpload(upload, 'personal_revenue') },
  invoice: { run: handleInvoiceUpload },
  bank_statement: { run: async (upload) => (await statements.load()).handleBankStatementUpload(upload) },
  customer_expense: { run: handleFuelFormUpload },
  slip: { run: handleSlipUpload },
  expense: { run: handOverCosts },
  supplier_statement: { run: handleSupplierStatementUpload },
  customer_invoice_statement: { run: handOverList },
};
