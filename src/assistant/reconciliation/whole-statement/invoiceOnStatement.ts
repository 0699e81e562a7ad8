/*
 * Rewrites a message that points at an invoice without giving its number, while a statement lies
 * open. A question about the trip is tried first and becomes a fixed question with the number of
 * the line's invoice. Otherwise "that invoice" is replaced by the one number that the fitting
 * narrations hold, and anything ambiguous leaves the words as they came.
 */
import { findingAt } from '@/assistant/reconciliation/reconciliationReport';
import { type BankReconDraft, isReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { linesMeantIn, openLines } from '@/assistant/reconciliation/which-line/lineWords';
import { readRequest } from '@/assistant/requests/readRequest';
import type { AssistantSession } from '@/assistant/turn/session';
import { wrapped } from '@/core/text/wrapped';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';

const THAT_INVOICE =
  /(?<!\p{L})(?:(?:that|this) invoice|(?:invoice|ankara) (?:hiyo|hii|ile)|(?:hiyo|hii|ile) (?:invoice|ankara))(?!\p{L})(?!\s+(?:[yz]a|of|for)\s)/iu;

const wordsIn = (text: string): readonly string[] => text.toLowerCase().match(/[\p{L}\d]+/gu) ?? [];

/** "Which truck was that?", "ilikuwa safari gani?": the invoice tells it, and no line of a bank. */
const ASKS_OF_TRIP = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:which|what|whose)\s+(?:truck|lorry|vehicle|trip|route|driver|cargo)|
      (?:gari|lori|safari|route|ruti|dereva|mzigo)\s+(?:gani|ipi|yupi|lipi|upi)
    )(?!\p{L})
  `,
  'iu',
);

function tripAskedOf(words: string, draft: BankReconDraft): string | null {
  if (!ASKS_OF_TRIP.test(words)) return null;
  // The Set folds repeats, so a line meant twice counts as one, while two different lines end in
  // null.
  const [line, another] = new Set(linesMeantIn(words, openLines(draft)).flatMap(({ lines }) => lines));
  const [invoice, other] = (line && !another && findingAt(draft, line)?.invoices) || [];
  return invoice && !other ? `${invoice.number} ilikuwa gari gani?` : null;
}

/** "Does Twiga still owe us that invoice?", while a statement lies open: the only one that its lines name beside Twiga. */
export function withInvoiceOnStatement(words: string, { bankReconDraft: draft }: AssistantSession): string {
  const ofTrip = isReconDraft(draft) ? tripAskedOf(words, draft) : null;
  if (ofTrip) return ofTrip;
  if (!isReconDraft(draft) || !THAT_INVOICE.test(words) || invoiceNumbersIn(words).length > 0) return words;
  const { left: named } = readRequest(words.replace(THAT_INVOICE, ' '));
  // Only incoming lines that hold each remaining word count. With no word left, every() is true
  // and all credits are taken.
  const numbers = draft.uploadedLines
    .filter(({ narration, credit }) => credit > 0 && named.every((word) => wordsIn(narration).includes(word)))
    .flatMap(({ narration }) => invoiceNumbersIn(narration));
  // One invoice named in two narrations is still a single number; two different ones change
  // nothing.
  const [only, another] = new Set(numbers);
  return only && !another ? words.replace(THAT_INVOICE, only) : words;
}
