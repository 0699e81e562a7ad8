import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole, formatWithCents } from '@/core/money/moneyText';
import { splitIntoNameWords } from '@/records/matching/assistantText';
import { supplierDisplayName } from '@/records/matching/suppliers';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';
import { readCellPlate } from '@/records/trucks/plates';

import { readRate } from '../statements/dollarRate';
import type { InvoicePaymentMatch } from './paidInvoices';
import type { BankReconDraft, BankReconFinding, BankReconLine, PaidSupplier } from './reconciliationTypes';

const LEAST_WORDS = 2;
/** Banks cut names short: "MKUKI ENERGIES CHALIN" means Chalinze. */
const LEAST_LETTERS = 5;

/**
 * Returns a function that finds the supplier in a payment's text: the first word of their name and most others. If
 * several fit equally well, it returns them all.
 */
export function createPaidSupplierFinder(suppliers: readonly JsonRecord[]) {
  const names = suppliers.map((supplier) => ({ supplier, words: splitIntoNameWords(supplierDisplayName(supplier)) }));
  return ({ narration }: BankReconLine): readonly PaidSupplier[] => {
    const said = splitIntoNameWords(narration);
    const isSaid = (word: string) =>
      said.some((each) => each === word || (each.length >= LEAST_LETTERS && word.startsWith(each)));
    const found = names
      .map(({ supplier, words: [first = '', ...others] }) => ({
        supplier,
        shared: isSaid(first) ? 1 + others.filter(isSaid).length : 0,
      }))
      .filter(({ shared }) => shared >= LEAST_WORDS);
    const most = Math.max(0, ...found.map(({ shared }) => shared));
    return found
      .filter(({ shared }) => shared === most)
      .map(({ supplier }) => ({ id: fieldText(supplier.id), label: supplierDisplayName(supplier) }));
  };
}

/**
 * Money for a supplier tops up their funds, which a plain withdrawal wouldn't do. If several suppliers fit, the user
 * chooses.
 */
export function markAsSupplierTopup(
  finding: BankReconFinding,
  [supplier, another]: readonly PaidSupplier[],
  currency: AccountCurrency = 'TZS',
  rate = 0,
): BankReconFinding {
  const { status, isDoubtful, bankLine } = finding;
  if (!supplier || !bankLine || status !== 'unmatched_bank' || isDoubtful || bankLine.debit <= 0) return finding;
  const money = formatWithCents(bankLine.debit);
  const waits = { ...finding, isDoubtful: true, near: 'supplier' };
  if (another) {
    const which = `ni ya supplier gani: ${supplier.label} au ${another.label}?`;
    return { ...waits, note: `${bankLine.narration.slice(0, 40)} ${money} — ${which}` };
  }
  const note = `Pesa kwa supplier ${supplier.label} — ${money}`;
  if (currency !== 'USD') return { ...waits, supplier, note };
  // Suppliers' funds are in shillings, and the bank doesn't tell the exchange rate.
  if (rate === 0) return { ...waits, note: `${note} za dola: irekodi kwenye Supplier topups, na rate yake.` };
  const received = formatMoneyWhole(Math.round(bankLine.debit * rate), 'TZS');
  const known = `${note} × ${formatWithCents(rate)} = ${received}. Rate nyingine? Sema mf. "rate 2,650".`;
  return { ...waits, supplier: { ...supplier, rate }, note: known };
}

/** Reads a rate such as "rate 2,650", if a line pays a supplier in dollars. */
export function readSupplierTopupRate(words: string, { findings }: Pick<BankReconDraft, 'findings'>): number | null {
  const isAsked = /\p{L}/u.test(words) && findings.some(({ supplier }) => supplier?.rate);
  return isAsked ? readRate(words) : null;
}

/** Money sent to a person's phone, such as "Tuma pesa HAWA KIMARO 0688123987" (send money to Hawa Kimaro). */
const TO_PERSON =
  /\b(?:255|0)[67]\d{8}\b[\s:–-]*[a-z][a-z .']*$|\b(?:u?me)?(?:tuma|sent?|send|transfer(?:red)?)\b.*\b(?:255|0)[67]\d{8}\)?\W*$/i;

const OF_TRUCK = 'gharama ya lori';

export const isTruckCostFinding = ({ near }: BankReconFinding) => near === OF_TRUCK;

/** Money for a truck is a cost of its trip. Booked as a plain withdrawal, it would be missing there. */
export function markAsTruckCost(finding: BankReconFinding): BankReconFinding {
  const { status, isDoubtful, bankLine } = finding;
  const plate = bankLine && bankLine.debit > 0 ? readCellPlate('', bankLine.narration) : '';
  if (!plate || !bankLine || status !== 'unmatched_bank' || isDoubtful) return finding;
  const money = formatWithCents(bankLine.debit);
  const note = `${bankLine.narration.slice(0, 50)} ${money} — gharama ya lori ${plate}: inafuata baada ya mistari mingine, kwenye safari yake.`;
  return { ...finding, isDoubtful: true, near: OF_TRUCK, note };
}

export function markPurposeUnknown(finding: BankReconFinding): BankReconFinding {
  const { debit = 0, credit = 0, narration = '' } = finding.bankLine ?? {};
  const asked = debit > 0 ? 'ni ya nini?' : 'ni ya nani, na ya nini?';
  const note = `${narration.slice(0, 60)} ${formatWithCents(debit || credit)} — ${asked}`;
  return { ...finding, isDoubtful: true, near: 'simu binafsi', note };
}

/** The text says who got the money, but not what it was for. */
export function markPaymentToPerson(finding: BankReconFinding): BankReconFinding {
  const { status, isDoubtful, bankLine } = finding;
  const isOpen = bankLine && status === 'unmatched_bank' && !isDoubtful && TO_PERSON.test(bankLine.narration);
  return isOpen ? markPurposeUnknown(finding) : finding;
}

/**
 * A plain deposit would leave the invoice unpaid. If it isn't clear which invoice the line pays, the user has to say.
 */
export function markAsInvoicePayment(finding: BankReconFinding, paid: InvoicePaymentMatch): BankReconFinding {
  const { status, isDoubtful, bankLine } = finding;
  const { invoices, isSure, isLacking = false, question } = paid;
  const [first] = invoices;
  if (!bankLine || status !== 'unmatched_bank' || (isDoubtful && !isLacking) || !(first ?? question)) return finding;
  const waits = { ...finding, isDoubtful: true, near: 'invoice' };
  const [money, numbers] = [formatWithCents(bankLine.credit), invoices.map(({ number }) => number)];
  if (!first) return { ...waits, note: `${bankLine.narration.slice(0, 50)} ${money} — ${question}` };
  if (!isSure) return { ...waits, note: `${first.party} ${money} — ni ya invoice ipi: ${numbers.join(' au ')}?` };
  const parts =
    invoices.length > 1 ? ` = ${invoices.map(({ received }) => formatWithCents(received)).join(' + ')}` : '';
  const note = `Malipo ya invoice ${numbers.join(' na ')} (${first.party}) — ${money}${parts}`;
  return { ...waits, invoices, note };
}
