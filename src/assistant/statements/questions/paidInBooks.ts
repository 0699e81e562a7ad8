import type { Meaning } from '@/assistant/requests/meanings';
import { readRequest } from '@/assistant/requests/readRequest';
import { formatPosted } from '@/assistant/statements/invoice-search/checkedInvoice';
import { entriesIn, spokenLines } from '@/assistant/statements/listed-lines/listedLines';
import type { CustomerStatementDraft } from '@/assistant/statements/statementDraft';
import { asksOfPayment, linesAskedIfPaid } from '@/assistant/uploads/questions/linesAskedIfPaid';

/** "Hapo", "kati ya hizi", "on their list", "of the four" */
const OF_LIST =
  /(?<!\p{L})(?:hap[ao]|hum[ou]|hizi|hizo|these|list|orodha|they|their|wao|(?:of|kati ya) (?:the )?(?:two|three|four|five|six|seven|eight|nine|ten|\d{1,2}))(?!\p{L})/iu;
/** "Getting money for one of them", "our books show as paid" */
const NO_LONGER_OWED =
  /(?<!\p{L})(?:no longer owed?|(?:had|got|received|getting|receiving) (?:(?:the|their|our) )?money|(?:as|is|was|been) (?:already )?(?:paid|settled))(?!\p{L})/iu;

const IS_PAID: readonly Meaning[] = ['paid', 'noDebt', 'received'];
const ASKS_WHICH: readonly Meaning[] = ['which', 'invoices'];
const OF_OTHERS: readonly Meaning[] = [
  'who',
  'count',
  'amount',
  'when',
  'trucks',
  'customers',
  'suppliers',
  'payments',
];

/** Does a sentence ask which invoices of the open list are paid? One that names a month or somebody else asks for all of them. */
function asksWhichArePaid(words: string, customer: string): boolean {
  if (!asksOfPayment(words)) return false;
  const { says, left, periods, plates, numbers } = readRequest(words);
  const isOfPaid = IS_PAID.some((meaning) => says.has(meaning)) || NO_LONGER_OWED.test(words);
  const isOther = plates.length + numbers.length + periods.length > 0 || OF_OTHERS.some((meaning) => says.has(meaning));
  const isOfList = OF_LIST.test(words);
  const isOfCustomer = periods.length === 0 && left.every((word) => customer.toLowerCase().includes(word));
  const isMeant = isOfList || (isOfCustomer && ASKS_WHICH.some((meaning) => says.has(meaning)));
  return isOfPaid && !isOther && isMeant;
}

/** What the books have as paid, or left, of lines that are named by their truck, day or amount. */
function tellOfNamed(draft: CustomerStatementDraft, words: string): string | null {
  const asked = linesAskedIfPaid(words, spokenLines(draft), draft.customerLabel);
  const texts = entriesIn(draft).flatMap(({ entry, line }) => {
    if (!asked.includes(line)) return [];
    const row = draft.result.rows.find(({ query }) => query === entry.invoiceNumber);
    const [invoice] = row?.status === 'posted' ? row.matches : [];
    const of = [entry.truckHint, entry.date].filter(Boolean).join(' · ');
    return invoice
      ? `${formatPosted(invoice.invoiceNumber, invoice)} · ${of}`
      : `• ${of}: haina invoice kwenye vitabu bado`;
  });
  return texts.length > 0 ? [`Kwenye statement ya ${draft.customerLabel}:`, ...texts].join('\n') : null;
}

/** "Ipi imeshalipwa?", "which of these do they no longer owe?": what the books have as paid of a customer's list. */
export function tellPaidInBooks(draft: CustomerStatementDraft, words: string): string | null {
  const { customerLabel, result } = draft;
  if (!asksWhichArePaid(words, customerLabel)) return tellOfNamed(draft, words);
  const found = result.rows.flatMap(({ query, status, matches: [invoice] }) =>
    status === 'posted' && invoice ? { query, invoice } : [],
  );
  const paid = found.filter(({ invoice }) => invoice.paid);
  const head = `Kwenye statement ya ${customerLabel}, zilizolipwa zote kwenye vitabu: ${paid.length} kati ya ${result.rows.length}.`;
  return [head, ...paid.map(({ query, invoice }) => formatPosted(query, invoice))].join('\n');
}
