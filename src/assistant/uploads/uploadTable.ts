import { lazyCode } from '@/ui/lazy/lazyCode';
import { handOverFuelForm } from '../imports/customer-expense/customerExpense';
import { handOverExpenses, handOverSupplierStatement } from '../imports/expenseImport';
import type { SlipBatchAction } from '../money/slips/slipFlows';
import { handOverCustomerStatement } from '../statements/handOverStatement';
import { slips } from '../turn/turnStages';
import { handOverInvoice } from './invoiceRunner';
import { handOverSlips } from './slipRunner';
import type { UploadIntent, UploadRow } from './upload';

const statements = lazyCode(() => import('../reconciliation/statementUpload'));

/** Slips for one purpose are offered once something takes them. */
function slipsFor(flow: SlipBatchAction): UploadRow {
  return slips.takes(flow) ? { run: (upload) => handOverSlips(upload, flow) } : {};
}

/** In the order of their buttons. */
export const uploadTable: Readonly<Record<UploadIntent, UploadRow>> = {
  balance_transfer: slipsFor('balance_transfer'),
  personal_expense: slipsFor('personal_expense'),
  personal_revenue: slipsFor('personal_revenue'),
  invoice: { run: handOverInvoice },
  bank_statement: { run: async (upload) => (await statements.load()).reconcileUpload(upload) },
  customer_expense: { run: handOverFuelForm },
  slip: { run: handOverSlips },
  expense: { run: handOverExpenses },
  supplier_statement: { run: handOverSupplierStatement },
  customer_invoice_statement: { run: handOverCustomerStatement },
};

export function isOffered(intent: UploadIntent): boolean {
  return uploadTable[intent].run !== undefined;
}

function isIntent(name: string): name is UploadIntent {
  return name in uploadTable;
}

/** Those that something takes, in the order of their chips. */
export const offeredIntents: readonly UploadIntent[] = Object.keys(uploadTable).filter(isIntent).filter(isOffered);
