import { newSubmissionId } from '@/core/http/submissionKey';
import { canMutateByRole, type RoleNames } from '@/core/roles/roles';

import { canAccessModule } from '../actions/moduleAccess';
import { confirmAndPost, type SendOnce } from '../money/confirmAndPost';
import { INVOICE_TEXTS } from '../money/invoice/scannedInvoice';
import { checkCustomerInvoiceStatementLines, recheckCustomerStatement } from './customerStatementCheck';
import { askForStatementRate } from './dollarRate';
import { type SavedInvoices, saveMissingInvoices } from './saveMissingInvoices';
import { type CustomerStatementDraft, findInvoiceNumbersByStatus, isStatementSettled } from './statementDraft';
import { buildStatementCustomer, loadInvoiceCompanyData } from './statementInvoice';

export interface BulkPostResult {
  readonly message: string;
  /** The statement, or null if nothing is left to do. */
  readonly draft: CustomerStatementDraft | null;
  /** Numbers of the new invoices. */
  readonly created: readonly string[];
}

async function postMissing(token: string, before: CustomerStatementDraft, sendOnce: SendOnce): Promise<BulkPostResult> {
  const company = await loadInvoiceCompanyData(token);
  const { draft, invoices: inBooks } = await recheckCustomerStatement(token, before);
  const { lines, customerId, customerLabel, customerWords } = draft;
  const missing = findInvoiceNumbersByStatus(draft, 'not_posted');
  const sent = draft.unanswered.map(({ number }) => number);
  const open = lines.filter(({ invoiceNumber }) => missing.includes(invoiceNumber) && !sent.includes(invoiceNumber));
  // Lines without a date get the trips that the others have left.
  const inOrder = [...open.filter(({ date }) => date), ...open.filter(({ date }) => !date)];
  const again = draft.unanswered.filter(({ number }) => missing.includes(number));
  const books = { token, customer: buildStatementCustomer(draft), company, inBooks };
  const written = await saveMissingInvoices(inOrder, again, sendOnce, books);
  const { invoices, created } = written;
  // Invoices that couldn't be looked up stay unconfirmed.
  const unanswered = [...draft.unanswered.filter((each) => !again.includes(each)), ...written.unanswered];
  const result = checkCustomerInvoiceStatementLines(lines, invoices, customerId, customerLabel, {
    customerWords,
    notChecked: [...findInvoiceNumbersByStatus(draft, 'not_checked'), ...unanswered.map(({ number }) => number)],
  });
  const left = { ...draft, result, unanswered };
  const wasMissing = [
    ...findInvoiceNumbersByStatus(before, 'not_posted'),
    ...before.unanswered.map(({ number }) => number),
  ];
  const meanwhile = findInvoiceNumbersByStatus(draft, 'posted', 'multiple').filter((number) =>
    wasMissing.includes(number),
  );
  return { message: formatBulkPost(left, written, meanwhile), draft: isStatementSettled(left) ? null : left, created };
}

function section(title: string, items: readonly string[], most: number): readonly string[] {
  const rest = items.length - most;
  return [title, ...items.slice(0, most).map((item) => `  • ${item}`), ...(rest > 0 ? [`  … na ${rest} zingine`] : [])];
}

function formatBulkPost(
  left: CustomerStatementDraft,
  { lines, failed }: SavedInvoices,
  /** Invoices that a colleague has created since the last check. */
  meanwhile: readonly string[],
): string {
  const silent = left.unanswered.map(({ number }) => number);
  const notChecked = findInvoiceNumbersByStatus(left, 'not_checked').filter((number) => !silent.includes(number));
  const others: readonly (readonly [title: string, items: readonly string[]])[] = [
    [`ℹ️ Zilikuwa zimepost tayari ${meanwhile.length}:`, meanwhile],
    [`✗ Imeshindikana ${failed.length}:`, failed],
    [
      `❔ Hatuna uhakika na ${silent.length}, kwa sababu mfumo haukujibu. "Post zisizokuwa" itaziangalia kwanza:`,
      silent,
    ],
    [`❔ Hazikukaguliwa ${notChecked.length}, kwa hiyo hazikuwekwa. Sema "Kagua tena":`, notChecked],
  ];
  return [
    `📋 Bulk post — ${left.customerLabel}`,
    '',
    ...section(`✓ Imewekwa: ${lines.length}`, lines, 15),
    ...others.flatMap(([title, items]) => (items.length > 0 ? ['', ...section(title, items, 12)] : [])),
    ...(left.result.notPosted > 0
      ? [
          '',
          `Bado invoice ${left.result.notPosted} hazijapost. Sahihisha route/lori/tarehe au weka moja kwa moja.`,
          'Sema "Post zisizokuwa" tena au "Unda invoice …" kwa mstari mmoja.',
        ]
      : []),
    ...(isStatementSettled(left) ? ['', 'Statement yote imepost — hakuna iliyobaki.'] : []),
  ].join('\n');
}

/** The customer must have agreed. Throws if the books can't be loaded. */
export async function executeCustomerStatementBulkPost(
  token: string,
  draft: CustomerStatementDraft,
  { role, showAllModules }: { readonly role: RoleNames; readonly showAllModules: boolean },
): Promise<BulkPostResult> {
  const unchanged = (message: string) => ({ message, draft, created: [] });
  if (!canMutateByRole(role) || !canAccessModule('invoices', role, showAllModules)) {
    return unchanged(INVOICE_TEXTS.refusal);
  }
  const { customerLabel, agreedToPost } = draft;
  if (isStatementSettled(draft)) {
    return { ...unchanged(`Invoice zote kwenye statement ya ${customerLabel} zimepost tayari.`), draft: null };
  }
  if (!agreedToPost) {
    const refusal = `Thibitisha makubaliano na ${customerLabel} kwanza — sema "Tumekubaliana".`;
    const question = await askForStatementRate(token, draft);
    const message = [refusal, question?.message].filter(Boolean).join('\n\n');
    return {
      message,
      draft: { ...(question?.draft ?? draft), asks: 'invoices', awaitingConfirmation: true },
      created: [],
    };
  }
  const question = await askForStatementRate(token, draft);
  if (question) {
    return { ...question, draft: { ...question.draft, asks: 'invoices', awaitingConfirmation: true }, created: [] };
  }
  const posted = await confirmAndPost({ token, id: newSubmissionId(), deviceCheck: 'invoice_create' }, (sendOnce) =>
    postMissing(token, draft, sendOnce),
  );
  if (posted.status === 'done') return posted.done;
  if (posted.status === 'not confirmed') return unchanged(posted.message);
  throw posted.error;
}
