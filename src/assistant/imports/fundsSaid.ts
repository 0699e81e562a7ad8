import { fundsNamed } from '../reading/supplierFunds';
import type { ExpenseImportSession } from './importTypes';
import { payerNamed } from './linePayer';

/** How the readers of payers know the funds with the supplier of a line. */
const OWN_FUNDS = 'kutoka salio letu';

/** Below a paper of Fundi's, "balance ya Fundi" is what has paid it. "Balance ya Tunduma" may be that of a till. */
export function withOwnFunds(words: string, { rows, payers = [] }: ExpenseImportSession): string {
  const [supplier, another] = new Set(rows.map((row) => (row.supplierId && row.supplierLabel) || ''));
  if (!supplier || another !== undefined) return words;
  const parts = words.split(/([,;.!]\s+)/).map((clause) => {
    const names = fundsNamed(clause, supplier);
    return names && !payerNamed(payers, names.join(' ')) ? OWN_FUNDS : clause;
  });
  return parts.join('');
}
