import { parseApiError } from '@/core/http/errorSentences';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import type { CustomerStatementLine } from '@/records/invoices/customer-statements/customerStatementLines';
import type { ManualInvoiceDraft } from '@/records/invoices/new-invoices/manualInvoice';
import { resolveInvoiceNumberForRegistration } from '@/records/invoices/numbers/invoiceNumbers';
import type { SendOnce } from '../money/confirmAndPost';
import type { InvoiceCreateDraft } from '../money/invoice/invoiceDraft';
import { saveInvoice } from '../money/invoice/saveInvoice';
import { INVOICE_TEXTS } from '../money/invoice/scannedInvoice';
import type { StatementCustomer } from './statementCustomer';
import type { UnansweredInvoice } from './statementDraft';
import { buildInvoiceFromLine, type InvoiceCompanyData, statementRouteId } from './statementInvoice';

/** After this many invoices without an answer, the connection is probably down, and the others wait. */
const MOST_SILENT = 3;

export interface SavedInvoices {
  /** Numbers as the books have them. */
  readonly created: readonly string[];
  /** The new invoices as lines of the reply. */
  readonly lines: readonly string[];
  readonly failed: readonly string[];
  readonly unanswered: readonly UnansweredInvoice[];
  /** Invoices in the books, including the new ones. */
  readonly invoices: readonly JsonRecord[];
}

function asTyped({ amount, amountTzs, ...draft }: InvoiceCreateDraft): ManualInvoiceDraft {
  return {
    invoice_person: draft.invoicePersonId ?? '',
    invoice_person_label: draft.invoicePersonLabel,
    invoice_number: draft.invoiceNumber ?? '',
    invoice_date: draft.invoiceDate,
    invoice_type: draft.invoiceType,
    amount: String(amount ?? ''),
    amount_tzs: String(amountTzs ?? ''),
  };
}

interface Books {
  readonly token: string;
  readonly customer: StatementCustomer;
  readonly company: InvoiceCompanyData;
  /** Invoices that the books already have under these numbers. */
  readonly inBooks: readonly JsonRecord[];
}

/**
 * Creates one invoice after the other, because each is checked against those before it. `again` has invoices that were
 * sent earlier and got no answer.
 */
export async function saveMissingInvoices(
  lines: readonly CustomerStatementLine[],
  again: readonly UnansweredInvoice[],
  sendOnce: SendOnce,
  { token, customer, company, inBooks }: Books,
): Promise<SavedInvoices> {
  const [created, told, failed]: [string[], string[], string[]] = [[], [], []];
  const unanswered: UnansweredInvoice[] = [];
  let { routes } = company;
  let invoices = inBooks;
  let silent = 0;

  async function send(sent: UnansweredInvoice, describe: (posted: string) => string): Promise<void> {
    const { number, routeId, invoice } = sent;
    try {
      const { record } = await sendOnce.book(
        `Invoice ${invoice.invoice_number}`,
        () => saveInvoice({ token, routeId, draft: invoice, invoices }),
        number,
      );
      const posted = fieldText(record.invoice_number) || invoice.invoice_number;
      created.push(posted);
      told.push(describe(posted));
      // The answer may not name the customer, but the trip belongs to this one.
      invoices = [...invoices, { ...record, customer_id: customer.id, customer_name: customer.label }];
      silent = 0;
    } catch (error) {
      if (!isUnconfirmedWriteError(error)) {
        failed.push(`${number}: ${parseApiError(error, INVOICE_TEXTS.failed)}`);
        return;
      }
      unanswered.push(sent);
      silent += 1;
    }
    // A trip that has an invoice can't get another one.
    const invoice_number = invoice.invoice_number;
    routes = routes.map((route) => (statementRouteId(route) === routeId ? { ...route, invoice_number } : route));
  }

  for (const sent of again) await send(sent, (posted) => `${sent.number} · ${posted}`);
  for (const line of lines) {
    if (silent >= MOST_SILENT) break;
    const { invoiceNumber: number } = line;
    const prepared = buildInvoiceFromLine(line, customer, { ...company, routes });
    if ('problem' in prepared) {
      failed.push(prepared.problem);
      continue;
    }
    const { draft, adjustmentNote, blockedReason } = resolveInvoiceNumberForRegistration(prepared.draft, invoices);
    if (blockedReason) {
      failed.push(`${number}: ${blockedReason}`);
      continue;
    }
    await send({ number, routeId: draft.routeId ?? '', invoice: asTyped(draft) }, (posted) =>
      adjustmentNote ? `${number} → ${posted} (${adjustmentNote})` : `${number} · ${draft.truckPlate} · ${posted}`,
    );
  }
  return { created, lines: told, failed, unanswered, invoices };
}
