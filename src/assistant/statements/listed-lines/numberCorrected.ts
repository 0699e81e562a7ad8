import { type CustomerStatementDraft, customerStatementMissingQueries } from '@/assistant/statements/statementDraft';
import { asksOfLines } from '@/assistant/uploads/which-line/eachClause';
import { normalizeInvoiceNumberKey } from '@/records/invoices/numbers/invoiceNumberMatch';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';

const CORRECTS =
  /(?:=|\b(?:ni|iwe|si|sio|siyo|badala|is|was|not|should|means?|meant|wrong|mistake|typo|\w*kose\w+)\b)/i;

interface NumberCorrected {
  readonly draft: CustomerStatementDraft;
  readonly told: string;
}

/** "HC-0399 ni HC-0360, walikosea": a number that the books don't know, and the one that their list should have. */
export function numberCorrected(words: string, draft: CustomerStatementDraft): NumberCorrected | null {
  if (asksOfLines(words)) return null;
  const missing = customerStatementMissingQueries(draft.result).map(normalizeInvoiceNumberKey);
  const listed = draft.lines.map(({ invoiceNumber }) => normalizeInvoiceNumberKey(invoiceNumber));
  for (const clause of words.split(/[.;]\s+/)) {
    const numbers = invoiceNumbersIn(clause);
    const wrong = numbers.find((number) => missing.includes(normalizeInvoiceNumberKey(number)));
    const [right, another] = numbers.filter((number) => !listed.includes(normalizeInvoiceNumberKey(number)));
    if (!wrong || !right || another || numbers.length > 2 || !CORRECTS.test(clause)) continue;
    const isWrong = (number: string) => normalizeInvoiceNumberKey(number) === normalizeInvoiceNumberKey(wrong);
    const lines = draft.lines.map((line) =>
      isWrong(line.invoiceNumber) ? { ...line, invoiceNumber: right, unheard: undefined } : line,
    );
    return { draft: { ...draft, lines }, told: `✓ ${wrong} ni ${right}.` };
  }
  return null;
}
