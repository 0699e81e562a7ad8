import type { AssistantAction } from '@/assistant/requests/assistantAction';
import type { Meaning } from '@/assistant/requests/meanings';
import type { AskedFor } from '@/assistant/requests/question-frame/answerFrame';
import { joinFilled } from '@/core/json/recordFields';

/** Files and mails, as a request asks for them. */
export const nameOf = ({ names: [first] }: AskedFor) => first?.name ?? '';
const OPEN: readonly Meaning[] = ['unpaid', 'owed', 'debt', 'isOpen'];
const filterOf = ({ says }: AskedFor) =>
  says.includes('paid') ? 'paid' : OPEN.some((meaning) => says.includes(meaning)) ? 'unpaid' : 'all';

export function invoiceFile(asked: AskedFor): AssistantAction {
  const { format, period } = asked;
  if (asked.isByMail && !asked.says.includes('whatsapp') && (format === 'pdf' || format === 'xlsx')) {
    return invoiceMail(asked);
  }
  const [invoiceFilter, searchQuery] = [filterOf(asked), nameOf(asked) || undefined] as const;
  if (format === 'csv') {
    const filter = invoiceFilter === 'all' ? undefined : invoiceFilter;
    return { kind: 'export_data', moduleId: 'invoices', format, searchQuery, invoiceFilter: filter, period };
  }
  const kind = {
    xlsx: 'export_invoices_excel',
    picture: 'export_invoices_picture',
    pdf: 'export_invoices_pdf',
  } as const;
  const isStatement = asked.says.includes('statement') && invoiceFilter === 'all';
  return { kind: kind[format ?? 'pdf'], invoiceFilter, searchQuery, period, ...(isStatement && { isStatement }) };
}

export function invoiceMail(asked: AskedFor): AssistantAction {
  // A statement holds what was paid, too.
  if (asked.says.includes('statement')) return { kind: 'email_file', file: invoiceFile({ ...asked, isByMail: false }) };
  const request = {
    invoiceFilter: filterOf(asked),
    searchQuery: nameOf(asked) || undefined,
    period: asked.period,
  } as const;
  return asked.format === 'pdf'
    ? { kind: 'email_file', file: { kind: 'export_invoices_pdf', ...request } }
    : { kind: 'email_invoices', ...request, format: 'xlsx' };
}

export function ownerFile(asked: AskedFor): AssistantAction {
  const { says, format = 'pdf', period, isByMail } = asked;
  const [owner] = asked.names;
  const whose = { ownerQuery: nameOf(asked), ...(owner?.id && { ownerId: owner.id }) };
  const file = { kind: 'export_truck_owner_report', ...whose, format, scope: 'owner', period } as const;
  // "Nitumie ripoti yake, excel" wants the file here, "nitumie ripoti yake" the mail.
  const isFileHere = asked.format !== undefined && !isByMail;
  if (!says.includes('mail') || says.includes('whatsapp') || isFileHere) return file;
  // The server mails that of all time.
  return period
    ? { kind: 'email_file', file }
    : { kind: 'email_truck_owner_report', ...whose, format: format === 'pdf' ? 'pdf' : 'xlsx' };
}

export function supplierFile(asked: AskedFor): AssistantAction {
  const { says, format = 'pdf', period, isByMail } = asked;
  const supplierQuery = nameOf(asked);
  const file = { kind: 'export_supplier_balance_report', supplierQuery, format, scope: 'supplier', period } as const;
  return isByMail && !says.includes('whatsapp') ? { kind: 'email_file', file } : file;
}

/** "Bank" itself names none. */
const bankQueryOf = (asked: AskedFor) =>
  joinFilled([nameOf(asked).replace(/\b(?:benki?|bank|ya)\b/gi, ' '), asked.currency], ' ');

export const bankFile = (asked: AskedFor): AssistantAction => ({
  kind: 'export_bank_balance_report',
  bankQuery: bankQueryOf(asked),
  format: asked.format ?? 'pdf',
  scope: 'account',
});

export const bankDetails = (asked: AskedFor): AssistantAction => ({
  kind: asked.format === 'picture' ? 'export_bank_picture' : 'export_bank_pdf',
  bankQuery: bankQueryOf(asked),
});
