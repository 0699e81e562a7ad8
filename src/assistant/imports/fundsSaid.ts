import { withFundsNamed } from '../reading/supplierFunds';
import type { ExpenseImportSession } from './importTypes';
import { payerNamed } from './linePayer';

/** How the readers of payers know the funds with the supplier of a line. */
const OWN_FUNDS = 'kutoka salio letu';

/** On a paper of Fundi's, "balance ya Fundi" is what has paid it. "Balance ya Tunduma" may be that of a till. */
export function withOwnFunds(words: string, { rows, payers = [] }: Pick<ExpenseImportSession, 'rows' | 'payers'>) {
  const [supplier, another] = new Set(rows.map((row) => (row.supplierId && row.supplierLabel) || ''));
  if (!supplier || another !== undefined) return words;
  return withFundsNamed(words, supplier, OWN_FUNDS, (name) => payerNamed(payers, name) !== undefined);
}
