/*
 * Turns an action that was answered into the export action that asks the same question, in a given
 * format. The invoice kinds and unpaid-invoice questions go through one helper, because the
 * invoice format is part of the action's kind, while other exports carry it in a field. Reading
 * the format back from an action has to deal with both ways.
 */
import type { AssistantAction, InvoiceRequest, ReportFormat } from '../requests/assistantAction';

function invoiceFile({ invoiceFilter, searchQuery }: InvoiceRequest, format: ReportFormat): AssistantAction {
  const asked = { invoiceFilter, searchQuery };
  switch (format) {
    case 'pdf':
      return { kind: 'export_invoices_pdf', ...asked };
    case 'xlsx':
      return { kind: 'export_invoices_excel', ...asked };
    case 'picture':
      return { kind: 'export_invoices_picture', ...asked };
    case 'csv': {
      // The general export has no 'all' filter here: 'all' becomes undefined, while 'unpaid' stays
      // 'unpaid'.
      const filter = invoiceFilter === 'all' ? undefined : invoiceFilter;
      return { kind: 'export_data', moduleId: 'invoices', searchQuery, invoiceFilter: filter, format };
    }
  }
}

/** The export that holds what a request was answered with, and nothing else; null where no file does. */
export function fileOf(action: AssistantAction, format: ReportFormat): AssistantAction | null {
  switch (action.kind) {
    case 'export_invoices_pdf':
    case 'export_invoices_excel':
    case 'export_invoices_picture':
    case 'email_invoices':
      return invoiceFile(action, format);
    case 'ceo_intel': {
      // An empty query becomes undefined, so the search is left out.
      const asked = { invoiceFilter: 'unpaid', searchQuery: action.query || undefined } as const;
      return action.topic === 'unpaid_invoices' ? invoiceFile(asked, format) : null;
    }
    case 'export_bank_pdf':
    case 'export_bank_picture':
      // Bank statements come as picture or PDF, so 'xlsx' and 'csv' end as PDF.
      return { kind: format === 'picture' ? 'export_bank_picture' : 'export_bank_pdf', bankQuery: action.bankQuery };
    case 'email_truck_owner_report':
      return { kind: 'export_truck_owner_report', ownerQuery: action.ownerQuery, scope: 'owner', format };
    case 'list_routes_without_invoice':
    case 'export_routes_without_invoice':
      return { kind: 'export_routes_without_invoice', format };
    case 'export_truck_owner_report':
    case 'export_bank_balance_report':
    case 'export_supplier_balance_report':
    case 'export_module_list':
    case 'export_data':
      // The spread comes first so that the wanted format replaces the action's own.
      return { ...action, format };
    default:
      return null;
  }
}

/** The kind of file in which it was asked for. */
export function formatOf(action: AssistantAction): ReportFormat {
  if (action.kind === 'export_invoices_excel') return 'xlsx';
  if (action.kind === 'export_invoices_picture' || action.kind === 'export_bank_picture') return 'picture';
  // Kinds without a format field, such as export_invoices_pdf, count as PDF.
  return 'format' in action ? action.format : 'pdf';
}
