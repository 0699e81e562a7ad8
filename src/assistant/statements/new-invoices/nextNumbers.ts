/*
 * Gives invoice numbers to the listed trips that have none. Each trip is first prepared as an
 * invoice, because the next number is worked out from that draft and from the numbers already
 * taken. The numbered trips go to numberedAs, and the reasons for the others are added to its
 * text.
 */
import { numberedAs, type SaidOfInvoices } from '@/assistant/statements/listed-lines/linesSaid';
import { tripsToNumber } from '@/assistant/statements/listed-lines/listedLines';
import { customerOf, invoiceOfLine, partText, readCompany } from '@/assistant/statements/listed-lines/statementInvoice';
import { type CustomerStatementDraft, numbersThatAre } from '@/assistant/statements/statementDraft';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { loadInvoiceRows } from '@/records/invoices/new-invoices/createInvoice';
import { nextInvoiceNumber } from '@/records/invoices/numbers/invoiceNumbers';

/**
 * Trips without an invoice get the numbers that come next, in the order of their days. Whatever gets none is told with its
 * reason. Null where there are no such trips.
 */
export async function withNextNumbers(draft: CustomerStatementDraft, token: string): Promise<SaidOfInvoices | null> {
  // Days are compared as text, and a trip without one counts as '', so it comes before the dated
  // ones.
  const parts = tripsToNumber(draft).toSorted((a, b) => ((a.date ?? '') < (b.date ?? '') ? -1 : 1));
  if (parts.length === 0) return null;
  // Nothing is caught here: if either list fails to load, the whole call rejects and no number is
  // given.
  const [company, invoices] = await Promise.all([readCompany(token), loadInvoiceRows(token)]);
  // Others on the list aren't in the books yet.
  const taken: JsonRecord[] = [
    ...invoices,
    ...numbersThatAre(draft, 'not_posted').map((number) => ({ invoice_number: number })),
  ];
  const problems: string[] = [];
  const numbered = parts.flatMap((part) => {
    // There is no number yet, so the truck or the part's text stands in its place while the
    // invoice is prepared.
    const line = { ...part, rowIndex: 0, invoiceNumber: part.truckHint ?? partText(part), isTheirs: undefined };
    const found = invoiceOfLine(line, customerOf(draft), company, { mayLackShillings: true, isNew: true });
    const invoiceNumber = 'draft' in found ? nextInvoiceNumber(found.draft, taken) : null;
    if ('problem' in found || !invoiceNumber) {
      problems.push(
        `⚠️ Haijawekwa: ${'problem' in found ? found.problem : `${partText(part)}: haina namba inayofuata.`}`,
      );
      return [];
    }
    // The list grows with each trip, so the next number is worked out with this one counted as
    // taken.
    taken.push({ invoice_number: invoiceNumber });
    // `part` keeps the trip as it was, beside the copy whose empty day is filled from the draft.
    return { ...part, date: part.date ?? found.draft.invoiceDate, part, invoiceNumber };
  });
  const { told, ...said } = numberedAs(numbered, draft);
  return { ...said, told: [told, ...problems].filter(Boolean).join('\n') };
}
