import { showChoiceDialog } from '@/platform/dialogs';
import { isFieldFocused } from '@/platform/keyboard';
import { readInvoiceNumberOrId } from '@/records/invoices/invoiceParties';
import { invoiceUnpaidOverdueDays } from '@/records/invoices/invoiceStatus';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { dialogSlice } from '@/resource-list/engine/dialogSlice';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { runExport } from '@/resource-list/exports/runExport';
import { isSending } from '@/resource-list/forms/sendForm';

import { buildOverdueExportOption } from '../exports/invoiceExports';

const SETTLE_MS = 900;
const NAMED = 5;

/** The reminder appears only once until the app is restarted. */
let wasShown = false;

/**
 * Reminds the user of long overdue invoices, once the list has loaded and the user isn't in the middle of something.
 */
export function watchOverdueInvoices(list: OpenList): () => void {
  if (wasShown) return () => {};
  let settled: readonly Row[] | null = null;
  const remindSoon = (rows: readonly Row[]) =>
    list.runLater('overdue invoices', SETTLE_MS, () => {
      if (rows !== settled) return;
      // While the user is typing, the dialog would swallow a letter.
      if (isFieldFocused()) remindSoon(rows);
      else remind(list, rows);
    });
  const follow = () => {
    const rows = isAtRest(list) ? list.rows('loaded') : null;
    if (rows === settled) return;
    settled = rows;
    if (rows) remindSoon(rows);
  };
  follow();
  const stop = list.subscribe(follow);
  return () => {
    stop();
    settled = null;
  };
}

function isAtRest(list: OpenList): boolean {
  const { loading, isIncomplete } = list.read(loadStateSlice);
  return (
    loading === null &&
    // The oldest invoices load last, so most overdue ones would be missing.
    !isIncomplete &&
    // In a hidden tab, the reminder would appear over another module.
    list.getSetup().props.isModuleTabActive !== false &&
    !isSending(list) &&
    list.read(dialogSlice).dialog === null &&
    !list.kinds().some(({ posting }) => posting?.isOpen(list))
  );
}

function remind(list: OpenList, rows: readonly Row[]): void {
  const overdue = rows
    .map((invoice) => ({ invoice, days: invoiceUnpaidOverdueDays(invoice) ?? 0 }))
    .filter(({ days }) => days > 0)
    .sort((a, b) => b.days - a.days);
  if (wasShown || overdue.length === 0) return;
  wasShown = true;
  const lines = overdue
    .slice(0, NAMED)
    .map(({ invoice, days }) => `${readInvoiceNumberOrId(invoice) || '-'} (${days} days)`);
  if (overdue.length > NAMED) lines.push(`+${overdue.length - NAMED} more invoice(s).`);
  // There is no cancel choice, so that an accidental press beside the dialog doesn't close it.
  const text = ['Unpaid invoices older than 30 days:', ...lines].join('\n');
  void showChoiceDialog('Overdue invoices', text, [
    { label: 'Export PDF', value: 'pdf' },
    { label: 'Export Excel', value: 'xlsx' },
    { label: 'OK', value: null, isForEnter: true },
  ] as const).then((format) => {
    const invoices = overdue.map(({ invoice }) => invoice);
    if (format) void runExport(list, buildOverdueExportOption(format, invoices));
  });
}
