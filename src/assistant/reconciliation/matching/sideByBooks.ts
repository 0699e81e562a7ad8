import { supplierOnPaper } from '@/assistant/imports/suppliers/namedSuppliers';
import { loadSuppliersForAssistant } from '@/assistant/lists/supplierLists';
import type { Run } from '@/assistant/reconciliation/reconciliationRun';
import type { BankReconLine } from '@/assistant/reconciliation/reconciliationTypes';
import { closingBalanceFromUpload, onSide } from '@/assistant/reconciliation/statement-file/statementRows';
import { ownNumbers } from '@/assistant/statements/invoice-search/whoseInvoices';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { bankLineAmount } from './matchStatement';

type Lines = readonly BankReconLine[];

/** Where nothing in the file tells which way money went, an invoice of ours was paid to us, and a supplier by us. */
export async function withSidesOfParties(lines: Lines, token: string): Promise<Lines> {
  if (!lines.some(({ unclear }) => unclear)) return lines;
  const [isOwn, suppliers] = await Promise.all([ownNumbers(token), loadSuppliersForAssistant(token).catch(() => [])]);
  return lines.map((line) => {
    const isOfInvoice = invoiceNumbersIn(line.narration).some(isOwn);
    const isOfSupplier = supplierOnPaper(suppliers, line.narration).supplierId !== undefined;
    return !line.unclear || isOfInvoice === isOfSupplier ? line : onSide(line, isOfInvoice ? 'credit' : 'debit');
  });
}

/**
 * No balance stands before the first line of a statement. With the one that the books have, only one of both sides leads to
 * the bank's last balance.
 */
export function withSideByBooks({ draft, ledger }: Run): Lines {
  const lines = draft.uploadedLines;
  const closing = closingBalanceFromUpload(lines);
  const [only, another] = lines.filter(({ unclear }) => unclear);
  if (closing === null || ledger.closingBalance === null || !only || another) return lines;
  const lacking = draft.findings.flatMap(({ bankLine, systemLine }) =>
    bankLine && !systemLine ? bankLineAmount(bankLine) : [],
  );
  const moved = closing - lacking.reduce((sum, amount) => sum + amount, ledger.closingBalance);
  const isWhole = Math.abs(Math.abs(moved) - (only.unclear?.size ?? 0)) < 1;
  return isWhole ? lines.map((line) => (line === only ? onSide(line, moved > 0 ? 'credit' : 'debit') : line)) : lines;
}
