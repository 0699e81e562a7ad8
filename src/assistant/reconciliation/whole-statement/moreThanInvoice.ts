/*
 * Explains why a bank line exceeds its invoice, by showing the VAT that came on top. The words
 * must ask why and also speak of more or of a difference, and they must lead to exactly one line
 * with VAT, by its facts or by pointing at it; otherwise the answer is null.
 */
import type { BankReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { linesByWords } from '@/assistant/reconciliation/which-line/lineFacts';
import { linesMeantIn, openLines } from '@/assistant/reconciliation/which-line/lineWords';
import { formatWithCents } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';

const WHY = /(?<!\p{L})(?:mbona|kwa ?nini|why|how come)(?!\p{L})/iu;
const IS_MORE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      \p{L}*(?:zid|ongeze|pit)[aiou]\p{L}*|zaidi|kubwa|kuliko|tofauti|ha(?:i|zi|ya)(?:lingani|fanani)|more|bigger|larger|higher|
      over|above|exceeds?|differ\p{L}*|too much
    )(?!\p{L})
  `,
  'iu',
);

/** "Hiyo ya Kopa mbona inazidi invoice yao?": it came with the VAT, which invoices in shillings don't have. */
export function tellWhyMore(words: string, draft: BankReconDraft): string | null {
  if (!WHY.test(words) || !IS_MORE.test(words)) return null;
  const withVat = draft.findings.flatMap(({ bankLine, invoices = [] }) =>
    bankLine && invoices.some(({ hasVat }) => hasVat) ? { bankLine, invoices } : [],
  );
  const byWords = linesByWords(words, draft.uploadedLines, draft).map(({ number }) => number);
  // A reference that fits two lines is dropped, so it can't count as pointing at either.
  const pointed = linesMeantIn(words, openLines(draft)).flatMap(({ lines: [line, another] }) => (another ? [] : line));
  // Filtering the VAT lines, instead of joining both lists, keeps a line found both ways from
  // counting twice.
  const named = withVat.filter(({ bankLine: { number } }) => [...byWords, ...pointed].includes(number));
  const [asked, another] = named;
  if (!asked || another) return null;
  // The VAT is the difference, not a calculation: 118,000 received for an invoice of 100,000 shows
  // 18,000.
  const texts = asked.invoices.map(
    ({ number, amount, received }) =>
      `${number}: ${formatWithCents(amount)} + VAT ${formatWithCents(received - amount)} = ${formatWithCents(received)}`,
  );
  return [`Mstari ${asked.bankLine.number} una VAT ya 18%, invoice haina:`, ...texts].join('\n');
}
