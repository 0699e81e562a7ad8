import { hasQuestionWord } from '@/assistant/language/questionTests';
import type { Meaning } from '@/assistant/requests/meanings';
import { readRequest } from '@/assistant/requests/readRequest';
import { readerOfLines } from '@/assistant/uploads/which-line/readerOfLines';
import type { SpokenLine } from '@/assistant/uploads/which-line/spokenLine';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';

/** "Wamelipa hizi" tells of a payment. */
export const asksOfPayment = (words: string) =>
  words.includes('?') || hasQuestionWord(words) || /^\W*(?:n[ai])?(?:onyesh|orodhesh|taj|show|list)/i.test(words);

const OF_DEBT: readonly Meaning[] = ['paid', 'noDebt', 'received', 'unpaid', 'owed', 'debt', 'balance'];
/** What the company pays itself. */
const OF_OWN_DEBT: readonly Meaning[] = ['paid', 'noDebt', 'paidOut', 'unpaid', 'owing', 'debt'];
/** Of payments themselves, or of somebody else, the list tells nothing. */
const OF_PAYMENTS: readonly Meaning[] = ['who', 'when', 'customers', 'suppliers', 'payments'];

/**
 * The lines of the open list of which a sentence asks whether they are paid, by their truck, day or amount: "hiyo ya T 133 DPA
 * wameshalipa?" It may name `owner`, whose list it is, and nobody else.
 */
export function linesAskedIfPaid(
  words: string,
  lines: readonly SpokenLine[],
  owner: string,
  isOwnDebt = false,
): readonly number[] {
  // Of an invoice that is named by its number, the books tell more.
  if (!asksOfPayment(words) || invoiceNumbersIn(words).length > 0) return [];
  const named = readerOfLines(lines, () => null).linesNamed(words);
  if (!named?.isPointed) return [];
  const { says, left, periods } = readRequest(named.rest);
  const isOfDebt = (isOwnDebt ? OF_OWN_DEBT : OF_DEBT).some((meaning) => says.has(meaning));
  const isOther = periods.length > 0 || OF_PAYMENTS.some((meaning) => says.has(meaning));
  return isOfDebt && !isOther && left.every((word) => owner.toLowerCase().includes(word)) ? named.lines : [];
}
