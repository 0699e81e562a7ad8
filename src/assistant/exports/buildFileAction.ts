/*
 * Translates an answered request into the export that yields its content as a file, and switches
 * an existing export or mail to another format. Requests that already are exports mostly keep
 * their fields and change only the format, while answers on screen are mapped to a matching
 * module, record list or invoice export. Mails are unwrapped to the file inside them, and the
 * format change wraps that file again. Null means that no fitting file exists, and callers must
 * handle it. Nothing is exported here: the functions only return action objects.
 */
import type { ModuleId } from '@/core/navigation/moduleIds';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';

import { LONG_DUE_DAYS } from '../answers/orders/unpaidOrders';
import type { Period } from '../language/periodRanges';
import type { AssistantAction, InvoiceRequest, ReportFormat } from '../requests/assistantAction';

function invoiceFile({ invoiceFilter, searchQuery, period }: InvoiceRequest, format: ReportFormat): AssistantAction {
  // Only the three search fields are copied. The request may be a whole action, and its kind or
  // other fields must not leak into the new one.
  const asked = { invoiceFilter, searchQuery, period };
  switch (format) {
    case 'pdf':
      return { kind: 'export_invoices_pdf', ...asked };
    case 'xlsx':
      return { kind: 'export_invoices_excel', ...asked };
    case 'picture':
      return { kind: 'export_invoices_picture', ...asked };
    case 'csv': {
      // The general data export expresses "no filter" by leaving the field undefined, so 'all' is
      // translated. A filter such as 'unpaid' passes unchanged.
      const filter = invoiceFilter === 'all' ? undefined : invoiceFilter;
      return { kind: 'export_data', moduleId: 'invoices', searchQuery, invoiceFilter: filter, period, format };
    }
  }
}

/** Modules with the full list, for answers that contain only totals. */
const TOLD_OF: ReadonlyMap<string, ModuleId> = new Map([
  ['owed_to_us', 'debtors'],
  ['we_owe', 'creditors'],
]);

type Listed = Pick<AssistantAction<'export_records'>, 'about' | 'says' | 'period'>;

/** Lists of records, for answers that contain only totals or some of the rows. */
const LISTED: { readonly [Topic in string]?: () => Listed } = {
  unpaid_orders: () => ({ about: 'orders', says: ['unpaid'] }),
  long_due: () => ({ about: 'orders', says: ['unpaid'], period: olderThan(LONG_DUE_DAYS) }),
  documents: () => ({ about: 'papers', says: ['expired', 'expiring'] }),
  free_trucks: () => ({ about: 'trucks', says: ['free'] }),
};

/**
 * The period ends the given number of days before the current business day: with 30, an order from
 * 29 days ago is outside it. LISTED calls this inside a function, so the day is worked out for
 * each request and doesn't go stale while the app stays open.
 */
const olderThan = (days: number): Period => ({
  from: '',
  to: addCalendarDays(businessDay(), -days),
  name: `zaidi ya siku ${days}`,
});

/** Returns null if the answer was limited by a search, because the file would contain more than the answer. */
function listFile({ topic, query }: AssistantAction<'ops_brief' | 'ceo_intel'>, format: ReportFormat) {
  // Topics missing from LISTED give undefined as well, so unknown topics and searched answers both
  // end in null.
  const list = query ? undefined : LISTED[topic]?.();
  return list ? ({ kind: 'export_records', ...list, names: [], format } as const) : null;
}

/** Returns the export that contains what a request was answered with, and nothing else. Null if there is none. */
export function buildFileAction(action: AssistantAction, format: ReportFormat): AssistantAction | null {
  switch (action.kind) {
    case 'export_invoices_pdf':
    case 'export_invoices_excel':
    case 'export_invoices_picture':
    case 'email_invoices':
      return invoiceFile(action, format);
    case 'ceo_intel': {
      const asked = { invoiceFilter: 'unpaid', searchQuery: action.query || undefined } as const;
      // Unpaid invoices are handled first because, unlike the topics below, they keep their search
      // and go through the invoice exports.
      if (action.topic === 'unpaid_invoices') return invoiceFile(asked, format);
      const moduleId = TOLD_OF.get(action.topic);
      return moduleId ? { kind: 'export_data', moduleId, format } : listFile(action, format);
    }
    case 'ops_brief':
      return listFile(action, format);
    case 'export_bank_pdf':
    case 'export_bank_picture':
      // Bank details exist only as a PDF or a picture, so a request for xlsx or csv gets the PDF.
      return { kind: format === 'picture' ? 'export_bank_picture' : 'export_bank_pdf', bankQuery: action.bankQuery };
    case 'email_truck_owner_report':
      return { kind: 'export_truck_owner_report', ownerQuery: action.ownerQuery, scope: 'owner', format };
    case 'navigate_module': {
      const { hint, searchQuery } = action;
      // Other navigation only opens a screen and has no file. A customer statement becomes all
      // invoices that fit the search, paid ones included.
      return hint === 'customer_statement' ? invoiceFile({ invoiceFilter: 'all', searchQuery }, format) : null;
    }
    case 'list_routes_without_invoice':
    case 'export_routes_without_invoice':
      return { kind: 'export_routes_without_invoice', format };
    case 'export_truck_owner_report':
    case 'export_bank_balance_report':
    case 'export_supplier_balance_report':
    case 'export_module_list':
    case 'export_data':
    case 'export_records':
    case 'export_shown':
      return { ...action, format };
    case 'email_file':
      // Drops the mail and returns just the export inside it. changeFileFormat puts the mail back
      // when the user only wanted another format.
      return buildFileAction(action.file, format);
    default:
      return null;
  }
}

/** Returns the same export or mail in another format, or null if there is none. */
export function changeFileFormat(action: AssistantAction, format: ReportFormat): AssistantAction | null {
  if (action.kind === 'email_file') {
    const file = buildFileAction(action.file, format);
    // A null file must stay null. Wrapping it would produce a mail without an attachment.
    return file && { ...action, file };
  }
  if (action.kind === 'email_invoices') {
    const file = buildFileAction(action, format);
    // The result changes kind: an invoice mail switched to xlsx becomes an 'email_file' that holds
    // 'export_invoices_excel'.
    return file && { kind: 'email_file', file };
  }
  // This must come before the general case, which would turn the mail into a plain export. The
  // mail is limited to two formats, so csv and picture both become xlsx.
  if (action.kind === 'email_truck_owner_report') return { ...action, format: format === 'pdf' ? 'pdf' : 'xlsx' };
  return buildFileAction(action, format);
}

/** The format in which the export was requested. */
export function readFileFormat(action: AssistantAction): ReportFormat {
  // These kinds carry their format in the name and not in a field, so they are checked before the
  // field is read.
  if (action.kind === 'export_invoices_excel') return 'xlsx';
  if (action.kind === 'export_invoices_picture' || action.kind === 'export_bank_picture') return 'picture';
  if (action.kind === 'email_file') return readFileFormat(action.file);
  // Actions without a format field, such as 'export_bank_pdf' or 'email_invoices', count as PDF.
  return 'format' in action ? action.format : 'pdf';
}
