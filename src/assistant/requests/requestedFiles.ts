import { joinFilled } from '@/core/json/recordFields';
import type { AssistantAction } from './assistantAction';
import type { Meaning } from './meanings';
import type { RequestedAnswer } from './question-frame/answerFrame';

/** The first name in a request, or an empty text. */
export const readFirstMentionedName = ({ names: [first] }: RequestedAnswer) => first?.name ?? '';
const OPEN: readonly Meaning[] = ['unpaid', 'owed', 'debt', 'isOpen'];
const filterOf = ({ says }: RequestedAnswer) =>
  says.includes('paid') ? 'paid' : OPEN.some((meaning) => says.includes(meaning)) ? 'unpaid' : 'all';

export function buildInvoiceFileAction(asked: RequestedAnswer): AssistantAction {
  const { format, period } = asked;
  if (asked.isByMail && !asked.says.includes('whatsapp') && (format === 'pdf' || format === 'xlsx')) {
    return buildInvoiceMailAction(asked);
  }
  const [invoiceFilter, searchQuery] = [filterOf(asked), readFirstMentionedName(asked) || undefined] as const;
  if (format === 'csv') {
    const filter = invoiceFilter === 'all' ? undefined : invoiceFilter;
    return { kind: 'export_data', moduleId: 'invoices', format, searchQuery, invoiceFilter: filter, period };
  }
  const kind = {
    xlsx: 'export_invoices_excel',
    picture: 'export_invoices_picture',
    pdf: 'export_invoices_pdf',
  } as const;
  return { kind: kind[format ?? 'pdf'], invoiceFilter, searchQuery, period };
}

export function buildInvoiceMailAction(asked: RequestedAnswer): AssistantAction {
  const request = {
    invoiceFilter: filterOf(asked),
    searchQuery: readFirstMentionedName(asked) || undefined,
    period: asked.period,
  } as const;
  return asked.format === 'pdf'
    ? { kind: 'email_file', file: { kind: 'export_invoices_pdf', ...request } }
    : { kind: 'email_invoices', ...request, format: 'xlsx' };
}

export function buildOwnerReportAction(asked: RequestedAnswer): AssistantAction {
  const { says, format = 'pdf' } = asked;
  const ownerQuery = readFirstMentionedName(asked);
  if (says.includes('mail') && !says.includes('whatsapp')) {
    return { kind: 'email_truck_owner_report', ownerQuery, format: format === 'pdf' ? 'pdf' : 'xlsx' };
  }
  return { kind: 'export_truck_owner_report', ownerQuery, format, scope: 'owner' };
}

export const buildSupplierReportAction = (asked: RequestedAnswer): AssistantAction => ({
  kind: 'export_supplier_balance_report',
  supplierQuery: readFirstMentionedName(asked),
  format: asked.format ?? 'pdf',
  scope: 'supplier',
});

/** The account to search for, without words such as "bank". */
const bankQueryOf = (asked: RequestedAnswer) =>
  joinFilled([readFirstMentionedName(asked).replace(/\b(?:benki?|bank|ya)\b/gi, ' '), asked.currency], ' ');

export const bankDetails = (asked: RequestedAnswer): AssistantAction => ({
  kind: asked.format === 'picture' ? 'export_bank_picture' : 'export_bank_pdf',
  bankQuery: bankQueryOf(asked),
});

const STATEMENT: readonly Meaning[] = ['report', 'statement', 'balance'];

/**
 * "Picha ya akaunti NMB" (a picture of the account) goes to customers, who mustn't see the balance. Only a request for a
 * statement or a spreadsheet gets one.
 */
export function buildBankFileAction(asked: RequestedAnswer): AssistantAction {
  const { says, format = 'pdf' } = asked;
  const isStatement = format === 'xlsx' || format === 'csv' || STATEMENT.some((meaning) => says.includes(meaning));
  return isStatement
    ? { kind: 'export_bank_balance_report', bankQuery: bankQueryOf(asked), format, scope: 'account' }
    : bankDetails(asked);
}
