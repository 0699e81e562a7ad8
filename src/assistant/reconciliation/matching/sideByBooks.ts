import { supplierOnPaper } from '@/assistant/imports/suppliers/namedSuppliers';
import { loadSuppliersForAssistant } from '@/assistant/lists/supplierLists';
import type { Run } from '@/assistant/reconciliation/reconciliationRun';
import type { BankReconLine } from '@/assistant/reconciliation/reconciliationTypes';
import { closingBalanceFromUpload, onSide } from '@/assistant/reconciliation/statement-file/statementRows';
import { ownNumbers } from '@/assistant/statements/invoice-search/whoseInvoices';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { costKindIn } from '@/records/expenses/costKind';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { textWords } from '@/records/matching/mentions';
import { plateNamedIn } from '@/records/trucks/plates';
import { bankLineAmount } from './matchStatement';

type Lines = readonly BankReconLine[];

/** A list of money that names a supplier, and nothing that they have sold, in each line: whatever stands above it, we have sent it. */
export function arePaidSuppliers(lines: Lines, suppliers: readonly JsonRecord[]): boolean {
  const namesOnly = ({ narration, debit, credit }: BankReconLine) => {
    const { supplierId, supplierLabel = '' } = supplierOnPaper(suppliers, narration);
    const name = textWords(supplierLabel).map(({ word }) => word);
    const besides = textWords(narration).flatMap(({ word }) => (name.includes(word) ? [] : word));
    const isOfCost = plateNamedIn('', narration) !== '' || costKindIn(besides.join(' ')) !== null;
    return supplierId !== undefined && !isOfCost && (debit === 0 || credit === 0);
  };
  const areOfOneSide = [lines.some(({ debit }) => debit > 0), lines.some(({ credit }) => credit > 0)].includes(false);
  return lines.length > 1 && areOfOneSide && lines.every(namesOnly);
}

/** "CUSTOMER PAYMENTS", above invoices of ours: without a balance or another side, each was paid to us. */
function arePaidInvoices(lines: Lines, isOwn: (number: string) => boolean): boolean {
  return lines.every(
    ({ narration, credit, balance }) =>
      credit === 0 && balance === undefined && invoiceNumbersIn(narration).some(isOwn),
  );
}

/** Where nothing in the file tells which way money went, an invoice of ours was paid to us, and a supplier by us. */
export async function withSidesOfParties(lines: Lines, token: string): Promise<Lines> {
  const isSided = !lines.some(({ unclear }) => unclear);
  const mayBeInvoices = lines.every(({ narration }) => invoiceNumbersIn(narration).length > 0);
  if (isSided && !mayBeInvoices && lines.some(({ debit }) => debit > 0)) return lines;
  const [isOwn, suppliers] = await Promise.all([ownNumbers(token), loadSuppliersForAssistant(token).catch(() => [])]);
  if (arePaidInvoices(lines, isOwn)) return lines.map((line) => onSide(line, 'credit'));
  if (arePaidSuppliers(lines, suppliers)) return lines.map((line) => onSide(line, 'debit'));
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
