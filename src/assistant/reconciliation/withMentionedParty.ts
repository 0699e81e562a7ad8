import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { supplierDisplayName } from '@/records/matching/suppliers';

import { loadList } from '../lists/listCache';
import { loadSuppliersForAssistant } from '../lists/supplierLists';
import type { Turn } from '../turn/turn';
import { createCustomerIdFinder } from './depositCustomer';
import type { BankReconFinding, BankReconLineFix, PaidSupplier } from './reconciliationTypes';

const ANOTHER =
  /\b(?:mteja|customer|client)\s+(?:mwingine|nyingine|tofauti)\b|\b(?:another|other|different)\s+(?:customer|client)\b/i;
const wordsOf = (text: string): readonly string[] => text.toLowerCase().match(/[\p{L}\d]{3,}/gu) ?? [];

/** "Ni ya Makambako" (it's for Makambako) counts more than the bank's "MKUKI ENERGIES CHALINZE". */
function supplierSaid(suppliers: readonly JsonRecord[], said: string, narration: string): PaidSupplier | null {
  const scores = suppliers.map((supplier) => {
    const name = wordsOf(supplierDisplayName(supplier));
    const shared = (text: string) => wordsOf(text).filter((word) => name.includes(word)).length;
    return { supplier, score: shared(said) && shared(said) * 2 + shared(narration) };
  });
  const most = Math.max(1, ...scores.map(({ score }) => score));
  const [found, another] = scores.filter(({ score }) => score === most);
  return found && !another ? { id: fieldText(found.supplier.id), label: supplierDisplayName(found.supplier) } : null;
}

/** If the user names a customer or supplier, the line is booked as theirs, as if the bank had named them. */
export async function withMentionedParty(
  fix: BankReconLineFix,
  { bankLine, near }: BankReconFinding,
  { options: { token } }: Turn,
): Promise<BankReconLineFix> {
  const { kind, ref } = fix;
  if (!bankLine || kind !== 'about' || !ref) return fix;
  if (bankLine.credit > 0) {
    const payerIn = createCustomerIdFinder(await loadList(token ?? '', '/customers')().catch(() => []));
    const [payer, known] = [payerIn(ref), payerIn(bankLine.narration)];
    // If the user names the same customer as the bank, the bank's text stays.
    if (payer && payer === known) return { ...fix, kind: 'pays', ref: bankLine.narration };
    return payer || ANOTHER.test(ref) ? { ...fix, kind: 'pays' } : fix;
  }
  if (near !== 'supplier') return fix;
  const found = supplierSaid(await loadSuppliersForAssistant(token ?? '').catch(() => []), ref, bankLine.narration);
  return found ? { ...fix, kind: 'pays', supplier: found } : fix;
}
