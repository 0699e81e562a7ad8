import { paymentsNamed } from '@/assistant/statements/payments/paymentsNamed';
import { type CustomerStatementDraft, customerStatementMissingQueries } from '@/assistant/statements/statementDraft';
import { asksOfLines } from '@/assistant/uploads/which-line/eachClause';
import { normalizeInvoiceNumberKey } from '@/records/invoices/numbers/invoiceNumberMatch';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';

const CORRECTS =
  /(?:=|\b(?:ni|iwe|si|sio|siyo|badala|is|was|not|should|means?|meant|wrong|mistake|typo|\w*kose\w+)\b)/i;
/** "Hiyo QT-0285 ni ya …", right before the invoice that was paid in truth */
const IS_FOR =
  /\b(?:ni|iwe|ilikuwa|yalikuwa|is|was|be|meant|belongs|goes|for|kwenye|kwa)\s+(?:(?:ya|za|kwa|for|to|on|malipo|the|payment|invoice|ankara|namba|number)\s+)*$/i;

interface NumberCorrected {
  readonly draft: CustomerStatementDraft;
  readonly told: string;
}

/** "Ile 3,900 ya tarehe 29 ni ya QT-0355": the one payment that was for another invoice. */
function paidInTruth(clause: string, right: string, draft: CustomerStatementDraft): string | undefined {
  const [before = '', after = ''] = clause.split(right);
  const [only, another] = paymentsNamed(`${before} ${after}`, draft, true)?.payments ?? [];
  return IS_FOR.test(before) && !another ? only?.number : undefined;
}

/** "HC-0399 ni HC-0360, walikosea": a number that the books don't know, or on which nothing was paid, and the one that their list should have. */
export function numberCorrected(words: string, draft: CustomerStatementDraft): NumberCorrected | null {
  if (asksOfLines(words)) return null;
  const missing = customerStatementMissingQueries(draft.result).map(normalizeInvoiceNumberKey);
  const listed = draft.lines.map(({ invoiceNumber }) => normalizeInvoiceNumberKey(invoiceNumber));
  for (const clause of words.split(/[.;]\s+/)) {
    const numbers = invoiceNumbersIn(clause);
    const [right, another] = numbers.filter((number) => !listed.includes(normalizeInvoiceNumberKey(number)));
    if (!right || another || numbers.length > 2) continue;
    const unknown = numbers.find((number) => missing.includes(normalizeInvoiceNumberKey(number)));
    const wrong = unknown && CORRECTS.test(clause) ? unknown : paidInTruth(clause, right, draft);
    if (!wrong) continue;
    const isWrong = (number: string) => normalizeInvoiceNumberKey(number) === normalizeInvoiceNumberKey(wrong);
    const lines = draft.lines.map((line) =>
      isWrong(line.invoiceNumber) ? { ...line, invoiceNumber: right, unheard: undefined } : line,
    );
    return { draft: { ...draft, lines }, told: `✓ ${wrong} ni ${right}.` };
  }
  return null;
}
