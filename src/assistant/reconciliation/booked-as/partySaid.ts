import { loadList } from '@/assistant/lists/listCache';
import { loadSuppliersForAssistant } from '@/assistant/lists/supplierLists';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import type { BankReconFinding, BankReconLineFix, PaidSupplier } from '@/assistant/reconciliation/reconciliationTypes';
import type { Turn } from '@/assistant/turn/turn';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { costKindIn } from '@/records/expenses/costKind';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { billedCostReader, loadBilledCosts } from './billedCosts';
import { payerReader } from './depositCustomer';
import { supplierReader } from './namedPayments';

const ANOTHER =
  /\b(?:mteja|customer|client)\s+(?:mwingine|nyingine|tofauti)\b|\b(?:another|other|different)\s+(?:customer|client)\b/i;
/** "Tuliwapa Mpaka Clearing Agents", "we paid Gurudumu": whoever is named has got the money. */
const GAVE = /\b(?:(?:tu|ni)(?:li|me)(?:wa|m)?(?:pa|lipa|tumia|wekea)|(?:we|i) (?:paid|gave|sent))\s/i;
const CLAUSE_END = /[,;]\s+/;
const BESIDE_NAME =
  /^(?:(?:tu|ni)(?:li|me)\w+|we|paid|gave|sent|malipo|pesa|payment|money|supplier|msambazaji|top|topup|kwa|kwenda|for|the|was|sio|siyo|not|deposit|advance|ile|hiyo)$/;
const wordsOf = (text: string): readonly string[] => text.toLowerCase().match(/[\p{L}\d]{3,}/gu) ?? [];

/** "Bima Salama, bima za magari": a clause that is nothing but the name of a supplier, of more words than one, says who got it. */
function namesSupplier(suppliers: readonly JsonRecord[], clause: string): boolean {
  const words = wordsOf(clause).filter((word) => !BESIDE_NAME.test(word));
  return suppliers.some((supplier) => {
    const name = wordsOf(supplierDisplayName(supplier));
    return words.length > 1 && words[0] === name[0] && words.every((word) => name.includes(word));
  });
}

/** "Ni ya Makambako", of a line that says "MKUKI ENERGIES CHALINZE": what was said counts before what the bank says. */
export function supplierSaid(suppliers: readonly JsonRecord[], said: string, narration: string): PaidSupplier | null {
  const scores = suppliers.map((supplier) => {
    const name = wordsOf(supplierDisplayName(supplier));
    const shared = (text: string) => wordsOf(text).filter((word) => name.includes(word)).length;
    // "Mshahara wa fundi" isn't for the shop that is called so.
    // "Ni diesel" names no Morogoro Diesel Clinic.
    const isTold = wordsOf(said).some((word) => word === name[0] || (name.includes(word) && costKindIn(word) === null));
    const isNamed =
      shared(narration) > 0 || (isTold && wordsOf(said).every((word) => name.includes(word) || BESIDE_NAME.test(word)));
    return { supplier, score: isNamed ? shared(said) && shared(said) * 2 + shared(narration) : 0 };
  });
  const most = Math.max(1, ...scores.map(({ score }) => score));
  const [found, another] = scores.filter(({ score }) => score === most);
  return found && !another ? { id: fieldText(found.supplier.id), label: supplierDisplayName(found.supplier) } : null;
}

/** Whose money it was, where a reply says so: it is booked as a payment of theirs, as if the bank had said it. */
export async function withPartySaid(
  fix: BankReconLineFix,
  finding: BankReconFinding,
  { options: { token } }: Turn,
): Promise<BankReconLineFix> {
  const { kind, ref } = fix;
  const { bankLine, near } = finding;
  if (!bankLine || kind !== 'about' || !ref) return fix;
  if (bankLine.credit > 0) {
    const payerIn = payerReader(await loadList(token ?? '', '/customers')().catch(() => []));
    const [payer, known] = [payerIn(ref), payerIn(bankLine.narration)];
    // Whoever names the customer whom the bank names leaves its words as they are.
    if (payer && payer === known) return { ...fix, kind: 'pays', ref: bankLine.narration };
    return payer || ANOTHER.test(ref) ? { ...fix, kind: 'pays' } : fix;
  }
  const namesTruck = platesIn(ref).length > 0;
  const suppliers = await loadSuppliersForAssistant(token ?? '').catch(() => []);
  const gave = ref.split(CLAUSE_END).find((clause) => GAVE.test(clause) || namesSupplier(suppliers, clause));
  if (near !== 'supplier' && !gave && !namesTruck) return fix;
  const supplierOf = supplierReader(suppliers);
  const owed = namesTruck ? await owedForTrucks(ref, finding, suppliers, token ?? '') : null;
  // Of several trucks, only what is owed for them tells how much each has cost.
  const found = owed ?? (platesIn(ref).length > 1 ? null : supplierSaid(suppliers, gave ?? ref, bankLine.narration));
  // "Ni ya T 103 DQC", of money for a supplier: what he has billed for that truck.
  const [payee, another] = platesIn(ref).length === 1 ? supplierOf(bankLine) : [];
  const paid = found ?? (payee && !payee.isGuess && !another ? payee : null);
  return paid ? { ...fix, kind: 'pays', supplier: { id: paid.id, label: paid.label } } : fix;
}

/** "Ni Mpaka Clearing, border ya T 221 DVF na T 575 DRU": whoever is owed just that for these trucks, named or not. */
async function owedForTrucks(
  about: string,
  finding: BankReconFinding,
  suppliers: readonly JsonRecord[],
  token: string,
): Promise<PaidSupplier | null> {
  const { bankLine } = finding;
  if (!bankLine || bankLine.debit === 0) return null;
  const supplierOf = supplierReader(suppliers);
  const named = [supplierOf({ narration: about }), supplierOf(bankLine)].find(({ length }) => length > 0);
  const all = suppliers.map((each) => ({ id: fieldText(each.id), label: supplierDisplayName(each) }));
  const billed = billedCostReader(await loadBilledCosts(token, [bankLine]));
  const [paid] = billed({ ...finding, about }, named ?? all);
  return paid?.costs ? paid : null;
}
