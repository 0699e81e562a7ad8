/*
 * Handles chat requests to export balance reports of truck owners, bank accounts and suppliers,
 * and to mail an owner's report. Each export handler checks the role first through its refusal,
 * then describes in a preview what would be exported or why it can't be, and creates the file in
 * run. The previews look up the named record so that the user sees which one was matched. Report
 * code is shared by the three exports and loaded on demand. The mail handler differs: it searches
 * nothing itself and builds its reply from what the mail call returns.
 */
import { fieldText } from '@/core/json/jsonRecord';
import { canViewAllTruckOwnerReports, canViewTruckOwnerReport } from '@/core/roles/roles';
import { assistantEmailTruckOwnerReport } from '@/core/server-calls/reportMailCalls';
import { pickBestBankAccount } from '@/records/matching/bankAccounts';
import { bankQueryTokens } from '@/records/matching/bankRequest';
import { pickBestSupplier, supplierDisplayName, supplierMatchHints } from '@/records/matching/suppliers';
import { pickBestTruckOwner, truckOwnerDisplayName, truckOwnerMatchHints } from '@/records/matching/truckOwners';
import { ASSISTANT_EMAIL_TO } from '@/reports/sharing/mailSettings';
import { reportCellText } from '@/reports/writers/reportModel';
import { lazyCode } from '@/ui/lazy/lazyCode';

import type { ActionOptions } from '../actions/actionResult';
import { loadApiRows } from '../answers/reading/companyLists';
import { ownerClarificationMessage } from '../money/personal/ownerNames';
import { supplierClarificationMessage } from '../money/suppliers';
import {
  buildActionPreview,
  buildRefusedPreview,
  createExportHandler,
  createModuleAccessRefusal,
  MAIL_RECIPIENT_LABEL,
  REPORT_FORMAT_LABELS,
} from './createExportHandler';

/**
 * The three report modules are loaded together on first need and merged into one object. Their
 * export names must stay distinct, because a later spread would silently replace an earlier
 * function of the same name.
 */
const reports = lazyCode(async () => {
  const [owners, banks, suppliers] = await Promise.all([
    import('@/reports/balances/ownerBalanceReport'),
    import('@/reports/balances/bankBalanceReport'),
    import('@/reports/balances/supplierBalanceReport'),
  ]);
  return { ...owners, ...banks, ...suppliers };
});

/**
 * Without hints the sentence ends after the quoted query. With them it continues, as in: No
 * supplier matched "Jum". Try: Juma.
 */
function notMatched(what: string, query: string, hints = ''): string {
  return `No ${what} matched "${query}".${hints && ` Try: ${hints}`}`;
}

/** Truck owners get only their own report, even if the server lists other owners. */
function onlyOwnerId({ role, userId }: ActionOptions): string | undefined {
  return canViewAllTruckOwnerReports(role) ? undefined : userId;
}

export const ownerReportExportHandler = createExportHandler<'export_truck_owner_report'>({
  refusal({ scope }, { role }) {
    if (!canViewTruckOwnerReport(role)) {
      return 'Only administrators, accountants and truck owners can get truck owner reports.';
    }
    // A truck owner passes the first check but is stopped here for 'all_balances'. A request for a
    // single owner passes, and onlyOwnerId then narrows what can be found.
    const mayHaveIt = scope !== 'all_balances' || canViewAllTruckOwnerReports(role);
    return mayHaveIt
      ? null
      : 'Only administrators and accountants can export the balances of all truck owners. Ask for your own report by name.';
  },
  async preview({ scope, ownerQuery, format }, token, options) {
    // One owner's report has several tables, so it is an Excel file even if CSV was asked for.
    const word = REPORT_FORMAT_LABELS[scope === 'owner' && format === 'csv' ? 'xlsx' : format];
    // The list of all owners needs no lookup, so this preview returns before any report code or
    // owner data is loaded.
    if (scope === 'all_balances')
      return buildActionPreview(`Nita-export orodha ya salio za truck owners wote (${word}).`);
    const { loadOwnersForReport } = await reports.load();
    const owners = await loadOwnersForReport(token, onlyOwnerId(options));
    // The question comes before the best match is picked. Otherwise a name that needs clarifying
    // would quietly become whichever owner scored best.
    const which = ownerClarificationMessage(owners, ownerQuery);
    if (which) return buildRefusedPreview(which);
    const owner = pickBestTruckOwner(owners, ownerQuery);
    if (!owner) return buildRefusedPreview(notMatched('truck owner', ownerQuery, truckOwnerMatchHints(owners)));
    return buildActionPreview(
      'Nita-export truck owner report:',
      `Owner: ${truckOwnerDisplayName(owner)}`,
      `Format: ${word}`,
    );
  },
  async run(wish, token, options) {
    const { runExportTruckOwnerReport } = await reports.load();
    // The same owner limit is passed as in the preview. It is added after the spread, so nothing
    // in the request can replace it.
    const { message } = await runExportTruckOwnerReport(token, { ...wish, onlyOwnerId: onlyOwnerId(options) });
    // The flag is read from the wording: a message that begins with "No " means that no file was
    // made. Changing the messages of the report module therefore changes this result too.
    return { message, exported: !message.startsWith('No ') };
  },
});

export const bankReportExportHandler = createExportHandler<'export_bank_balance_report'>({
  refusal: createModuleAccessRefusal('banks', 'Your role cannot access bank accounts.'),
  async preview({ scope, bankQuery, format }, token) {
    const accounts = await loadApiRows('/bank-accounts', token);
    const word = REPORT_FORMAT_LABELS[format];
    // An empty list is refused before the scope is looked at, so a report of all banks is never
    // offered for zero accounts.
    if (accounts.length === 0) return buildRefusedPreview('No bank accounts found.');
    if (scope === 'all')
      return buildActionPreview(`Nita-export ripoti ya salio za benk zote (${accounts.length} akaunti, ${word}).`);
    // A request can contain text and still name no bank. Asking which bank is meant is clearer
    // here than saying that nothing matched.
    const words = bankQueryTokens(bankQuery);
    if (words.length === 0)
      return buildRefusedPreview('Say which bank — e.g. "Export bank balance report NMB TZS PDF".');
    const account = pickBestBankAccount(accounts, bankQuery);
    // The refusal quotes the words used for the search, not the whole request, so the user sees
    // what was looked for.
    if (!account) return buildRefusedPreview(notMatched('bank account', words.join(' ')));
    // The report code is loaded only now, because the refusals and the preview of all banks don't
    // need it.
    const { bankBalanceCell, bankLabel } = await reports.load();
    return buildActionPreview(
      'Nita-export bank statement (na salio):',
      `Account: ${bankLabel(account)}`,
      `Current balance: ${reportCellText(bankBalanceCell(account))}`,
      `Format: ${word}`,
    );
  },
  async run(wish, token) {
    const { runExportBankBalanceReport } = await reports.load();
    const { message } = await runExportBankBalanceReport(token, wish);
    // Success is recognised by the word "exported" in the message, unlike the owner report, which
    // looks for a leading "No ". Rewording the report's message can turn a finished export into an
    // unfinished one.
    return { message, exported: message.includes('exported') };
  },
});

export const supplierReportExportHandler = createExportHandler<'export_supplier_balance_report'>({
  refusal: createModuleAccessRefusal('supplier-balances', 'Your role cannot access supplier balances.'),
  async preview({ scope, supplierQuery, format }, token) {
    const { loadSuppliersForReport } = await reports.load();
    // Unlike the bank preview, this one needs the report code from the start, because the supplier
    // list is loaded by it.
    const suppliers = await loadSuppliersForReport(token);
    const word = REPORT_FORMAT_LABELS[format];
    if (suppliers.length === 0) return buildRefusedPreview('No suppliers found.');
    if (scope === 'all') {
      return buildActionPreview(`Nita-export ripoti ya salio za wasambazaji wote (${suppliers.length}, ${word}).`);
    }
    // As with owners, an unclear name leads to a question before a best match is tried. Only a
    // name that passes both steps reaches the preview.
    const which = supplierClarificationMessage(suppliers, supplierQuery);
    if (which) return buildRefusedPreview(which);
    const supplier = pickBestSupplier(suppliers, supplierQuery);
    if (!supplier) return buildRefusedPreview(notMatched('supplier', supplierQuery, supplierMatchHints(suppliers)));
    // A supplier without an available amount gets a dash, so the line never ends in a blank that
    // could be read as a loading error.
    return buildActionPreview(
      'Nita-export supplier balance / statement:',
      `Supplier: ${supplierDisplayName(supplier)}`,
      `Available: ${fieldText(supplier.available_amount) || '—'}`,
      `Format: ${word}`,
    );
  },
  async run(wish, token) {
    const { runExportSupplierBalanceReport } = await reports.load();
    const { message } = await runExportSupplierBalanceReport(token, wish);
    return { message, exported: message.includes('exported') };
  },
});

/**
 * Mails an owner's report to the company. The server finds the owner and checks whether the user may have the report.
 */
export const ownerReportMailHandler = createExportHandler<'email_truck_owner_report'>({
  signIn: 'Please sign in again.',
  // The preview shows the search text as typed, because no owner has been looked up yet. The
  // resolved name appears only in the message after sending.
  preview: async ({ ownerQuery, format }) =>
    buildActionPreview(
      'Nitatumia barua pepe truck owner report:',
      `Owner (search): ${ownerQuery}`,
      `Format: ${REPORT_FORMAT_LABELS[format]}`,
      `To: ${MAIL_RECIPIENT_LABEL}`,
      'Nitakagua route zilizo na diesel/millage/border zinazoweza kukosa (border: tu safari za nje ya TZ) — taarifa ' +
        'itaandikwa kwenye email pamoja na PDF.',
    ),
  async run({ ownerQuery, format }, token) {
    const mail = await assistantEmailTruckOwnerReport(token, { owner_name: ownerQuery, format });
    const [owner, file] = [fieldText(mail.owner_name), fieldText(mail.filename)];
    // Owner, attachment and check lines are empty when the reply lacks their values, and the
    // filter below drops them. The recipient falls back to the configured address.
    const lines = [
      `Truck owner report emailed to ${fieldText(mail.to) || ASSISTANT_EMAIL_TO}.`,
      owner && `Owner: ${owner}`,
      file && `Attachment: ${file}`,
      missingCostsLine(mail.missing_route_expense_count),
    ];
    // This line is reached only if the mail call didn't throw, so the flag needs no check of the
    // wording.
    return { message: lines.filter(Boolean).join('\n'), exported: true };
  },
});

/**
 * Turns the count of routes with possibly missing costs into one line. A count of 0 gives the
 * all-clear, 3 gives a warning that names 3 routes, and a missing count, a text or -1 gives an
 * empty line that the caller drops.
 */
function missingCostsLine(count: unknown): string {
  // Zero is tested first, because it would pass the check below and be printed as a warning about
  // 0 routes.
  if (count === 0) {
    return 'Ukaguzi: hakuna diesel/millage/border zinazoonekana kuwa zimesahauliwa (kulingana na njia za nyuma).';
  }
  if (typeof count !== 'number' || count < 0) return '';
  return `⚠ Ukaguzi: route ${count} zinaweza kuwa na diesel/millage/border zisizoandikwa — angalia mwili wa email.`;
}
