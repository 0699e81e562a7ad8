/*
 * Works out what would be left on a customer's invoices once a whole list of expenses is booked,
 * and words it as a reply. Lines that repeat an earlier one are dropped, and the rest are resolved
 * side by side with one shared reading of the books. Their results are then taken in list order,
 * each lowering what the one before it left on the same invoice.
 */
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import type { DualAmount } from '@/records/invoices/invoiceBalance';
import { formatInvoiceDualBalancePair } from '@/records/invoices/invoiceBalance';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { truckPlatesMatch } from '@/records/trucks/plates';
import { type CustomerExpenseDraft, startDraft } from './expenseDraft';
import { type CustomerInvoice, type ResolvedExpense, readBooks, resolveDraftEntities } from './expenseResolution';
import { creditOf } from './expenseTexts';
import { repeatedFills } from './repeatedFills';

interface OwedInvoice {
  readonly invoice: CustomerInvoice;
  /** Once all that the list takes off it is booked. */
  readonly left: DualAmount;
  readonly isAsked: boolean;
}

/** "Invoice ya T 379 DMG", "HL-0382"; without a name, each of them is meant. */
function isNamed(words: string, { draft, invoice }: ResolvedExpense): boolean {
  const [plates, numbers] = [platesIn(words), invoiceNumbersIn(words)];
  const isOfTruck = plates.some((plate) => truckPlatesMatch(plate, draft.truckPlate));
  const isOfNumber = numbers.some((number) => invoice?.header.includes(number));
  return plates.length + numbers.length === 0 || isOfTruck || isOfNumber;
}

/** What their customer will owe of the invoices that a question names, when the list is booked; null where it takes nothing off them. */
export async function tellWhatStaysOwed(words: string, draft: CustomerExpenseDraft, token: string) {
  const [repeated, books] = [repeatedFills(draft), readBooks(token)];
  const others = (draft.next ?? []).flatMap((fill) => (repeated.has(fill) ? [] : startDraft(fill, '')));
  const resolved = await Promise.all([draft, ...others].map((each) => resolveDraftEntities(token, each, books)));
  const owed = new Map<string, OwedInvoice>();
  for (const each of resolved) {
    const { invoice, blocked } = each;
    // Several lines may come off one invoice, so a later one starts from what is left: with 100
    // unpaid, lines of 30 and 20 leave 70, then 50. Starting from the invoice's own figure each
    // time would keep only the last line's effect.
    const before = owed.get(invoice?.id ?? '');
    const unpaid = before?.left ?? invoice?.unpaid;
    const credit = invoice && unpaid && !blocked ? creditOf({ ...each, invoice: { ...invoice, unpaid } }) : null;
    if (!invoice || !credit) continue;
    // The stored invoice keeps its first unpaid sum, which the reply shows as "sasa". One line
    // that is named is enough to show the invoice, and its lines for other trucks still count in
    // what is left.
    owed.set(invoice.id, { invoice, left: credit.after, isAsked: before?.isAsked === true || isNamed(words, each) });
  }
  const lines = [...owed.values()].flatMap(({ invoice: { header, unpaid }, left, isAsked }) => {
    const [now, after] = [unpaid, left].map(formatInvoiceDualBalancePair);
    return isAsked ? `• ${header}: itabaki ${after} (sasa ${now})` : [];
  });
  return lines.length > 0 ? ['Orodha hii ikishawekwa:', ...lines].join('\n') : null;
}
