/*
 * Creates the invoices that the books lack for a customer's statement, and words the reply. The
 * exported function lets a call through in steps: the role and module, then whether anything is
 * open, then the customer's agreement, then the dollar rate. A call that stops at one of these
 * writes nothing, and gives back a message with the draft to go on from. Only an agreed draft
 * reaches postMissing, which runs inside postOnce, checks the books afresh, writes, and checks the
 * lines again so that the reply tells the state after writing.
 */
import { canAccessModule } from '@/assistant/actions/moduleAccess';
import { postOnce, type SendOnce } from '@/assistant/money/booking/postOnce';
import { INVOICE_TEXTS } from '@/assistant/money/invoice/scannedInvoice';
import { checkAgain, checkCustomerInvoiceStatementLines } from '@/assistant/statements/customerStatementCheck';
import { allPostedText, unnumberedText } from '@/assistant/statements/customerStatementReport';
import { unnumberedIn } from '@/assistant/statements/listed-lines/listedLines';
import { customerOf, partText, readCompany } from '@/assistant/statements/listed-lines/statementInvoice';
import { claimedText } from '@/assistant/statements/payments/claimedPayments';
import {
  type CustomerStatementDraft,
  isSettled,
  numbersThatAre,
  ofOthersText,
  unreadOf,
} from '@/assistant/statements/statementDraft';
import { tellOfLeft } from '@/assistant/uploads/leftParts';
import { newSubmissionId } from '@/core/http/submissionKey';
import { canMutateByRole, type RoleNames } from '@/core/roles/roles';
import { askForRate } from './dollarRate';
import { type Written, writeInvoices } from './invoiceWriter';
import { inOrderOfDays, problemsOfMissing, problemsText } from './missingInvoices';

/**
 * The outcome of one attempt, also of one that wrote nothing: created is then empty, and
 * postStatement leaves no note in the trail.
 */
export interface BulkPost {
  readonly message: string;
  /** What is left to do; null when nothing is. */
  readonly draft: CustomerStatementDraft | null;
  /** The numbers of the new invoices. */
  readonly created: readonly string[];
  /** None of the missing ones can be created as it stands. */
  readonly areHeldUp?: true;
}

/**
 * Looks at the books before and after writing. The draft it was given is only used to tell what
 * changed since the last check; what gets written follows from the fresh one.
 */
async function postMissing(token: string, before: CustomerStatementDraft, sendOnce: SendOnce): Promise<BulkPost> {
  const company = await readCompany(token);
  const { draft, invoices: inBooks } = await checkAgain(token, before);
  const { lines, customerId, customerLabel, customerWords } = draft;
  const missing = numbersThatAre(draft, 'not_posted');
  const sent = draft.unanswered.map(({ number }) => number);
  // Numbers that were sent before without an answer are kept out of the new ones, since the first
  // request may have gone through. They go to the writer apart, as those to try again.
  const open = lines.filter(({ invoiceNumber }) => missing.includes(invoiceNumber) && !sent.includes(invoiceNumber));
  const again = draft.unanswered.filter(({ number }) => missing.includes(number));
  const books = { token, customer: customerOf(draft), company, inBooks };
  const written = await writeInvoices(inOrderOfDays(open), again, sendOnce, books);
  const { invoices, created } = written;
  // Those that couldn't be looked for wait on.
  const unanswered = [...draft.unanswered.filter((each) => !again.includes(each)), ...written.unanswered];
  // Numbers still without an answer count as not checked here, so that the result doesn't call
  // them not posted while nobody knows.
  const result = checkCustomerInvoiceStatementLines(lines, invoices, customerId, customerLabel, {
    customerWords,
    notChecked: [...numbersThatAre(draft, 'not_checked'), ...unanswered.map(({ number }) => number)],
  });
  // Both the reply and the next turn start from this state. It is dropped only when it is settled
  // and no claimed payment is left to tell of.
  const left = { ...draft, result, unanswered };
  const wasMissing = [...numbersThatAre(before, 'not_posted'), ...before.unanswered.map(({ number }) => number)];
  // Uses the fresh check from before the writing, not the result after it. Otherwise the invoices
  // of this very run would be told as somebody else's.
  const meanwhile = numbersThatAre(draft, 'posted', 'multiple').filter((number) => wasMissing.includes(number));
  return {
    message: formatBulkPost(left, written, meanwhile),
    draft: isSettled(left) && !claimedText(left) ? null : left,
    created,
  };
}

/**
 * Cuts a long list and counts the rest: 17 items with a most of 15 give 15 bullets and "… na 2
 * zingine".
 */
function section(title: string, items: readonly string[], most: number): readonly string[] {
  const rest = items.length - most;
  return [title, ...items.slice(0, most).map((item) => `  • ${item}`), ...(rest > 0 ? [`  … na ${rest} zingine`] : [])];
}

/**
 * The first case that holds wins: unread rows come before invoices of others, and these before
 * what was left out. The whole statement is called posted only when none of the three applies.
 */
function nothingLeftText(draft: CustomerStatementDraft): string {
  if (draft.unreadRows?.length) return allPostedText(draft);
  if (ofOthersText(draft)) return ofOthersText(draft);
  return draft.leftOut?.length ? 'Zingine zote zimepost.' : 'Statement yote imepost — hakuna iliyobaki.';
}

function formatBulkPost(
  left: CustomerStatementDraft,
  { lines, failed }: Written,
  /** Somebody else had created them since the last check. */
  meanwhile: readonly string[],
): string {
  // These have a section of their own. postMissing also passes them as not checked, so without the
  // filter below they would be told twice.
  const silent = left.unanswered.map(({ number }) => number);
  const { note: more } = tellOfLeft(unreadOf(left));
  const notChecked = numbersThatAre(left, 'not_checked').filter((number) => !silent.includes(number));
  const { leftOut = [] } = left;
  const unnumbered = unnumberedIn(left).map((trip) => partText(trip));
  // The count in a title is that of the full list, even where its items are cut at 12. A list
  // without items loses its title too.
  const others: readonly (readonly [title: string, items: readonly string[]])[] = [
    [`ℹ️ Zilikuwa zimepost tayari ${meanwhile.length}:`, meanwhile],
    [`✗ Imeshindikana ${failed.length}:`, failed],
    [`❔ Haijulikani ${silent.length} — jibu la server halikufika. "Post zisizokuwa" itaziangalia kwanza:`, silent],
    [`↷ Umeacha nje ${leftOut.length}, bado hazina invoice:`, leftOut],
    [`❔ Safari ${unnumbered.length} bado hazina invoice:`, unnumbered],
    [`❔ Hazikukaguliwa ${notChecked.length}, kwa hiyo hazikuwekwa. Sema "Kagua tena":`, notChecked],
  ];
  // The created ones are told even when there are 0, so that a run that wrote nothing says so. The
  // closing line for a settled statement prefers unread parts, then claimed payments, over saying
  // that nothing is left.
  return [
    `📋 Bulk post — ${left.customerLabel}`,
    '',
    ...section(`✓ Imewekwa: ${lines.length}`, lines, 15),
    ...others.flatMap(([title, items]) => (items.length > 0 ? ['', ...section(title, items, 12)] : [])),
    ...(numbersThatAre(left, 'not_posted').length > 0
      ? [
          '',
          `Bado invoice ${numbersThatAre(left, 'not_posted').length} hazijapost. Sahihisha route/lori/tarehe au weka moja kwa moja.`,
          'Sema "Post zisizokuwa" tena au "Unda invoice …" kwa mstari mmoja.',
        ]
      : []),
    ...(isSettled(left) ? ['', more || claimedText(left) || nothingLeftText(left)] : []),
  ].join('\n');
}

/** Creates the missing invoices of a statement that its customer has agreed with. Fails when it can't be looked into. */
export async function executeCustomerStatementBulkPost(
  token: string,
  draft: CustomerStatementDraft,
  { role, showAllModules }: { readonly role: RoleNames; readonly showAllModules: boolean },
): Promise<BulkPost> {
  // Keeps the draft exactly as it came, so that the same words can be tried again later.
  const unchanged = (message: string) => ({ message, draft, created: [] });
  // Comes before all reading of the books: who may not create invoices gets the refusal and
  // nothing else.
  if (!canMutateByRole(role) || !canAccessModule('invoices', role, showAllModules)) {
    return unchanged(INVOICE_TEXTS.refusal);
  }
  const { customerLabel, agreedToPost } = draft;
  if (isSettled(draft)) {
    return { ...unchanged(allPostedText(draft)), draft: null };
  }
  if (!agreedToPost) {
    const missing = numbersThatAre(draft, 'not_posted');
    const problems = await problemsOfMissing(token, draft);
    // Only what could really be created is promised for the next yes. Lines with a problem are
    // told below it, with what is wrong.
    const open = draft.lines.filter(({ invoiceNumber: number }) => missing.includes(number) && !problems.has(number));
    const texts = open.map((line) => `${line.invoiceNumber} · ${partText(line)}`);
    // Without a line to create, a yes would have nothing to confirm, so none is awaited. The mark
    // areHeldUp lets postStatement go on to the payments.
    if (open.length === 0) {
      const waiting = unnumberedText(draft.lines);
      const message = `Sijaweka invoice yoyote.${problemsText(problems)}${waiting && `\n\n${waiting}`}`;
      return { message, draft: { ...draft, awaitingConfirmation: false }, created: [], areHeldUp: true };
    }
    const refusal = [
      `Thibitisha makubaliano na ${customerLabel} kwanza — sema "Tumekubaliana".`,
      ...section(`Kisha zitawekwa ${open.length}:`, texts, 15),
    ].join('\n');
    // A question about the rate takes the place of the plain yes-or-no, and its draft must be kept
    // with it, since that is where the question is remembered.
    const question = await askForRate(token, draft);
    const next = question?.message ?? 'Mmekubaliana? Jibu **ndio**, na zitawekwa.';
    const message = [refusal + problemsText(problems), next].join('\n\n');
    return {
      message,
      draft: { ...(question?.draft ?? draft), asks: 'invoices', awaitingConfirmation: true },
      created: [],
    };
  }
  // Asked here as well, because agreement alone doesn't settle the rate. While a question is open,
  // the turn ends before anything is sent.
  const question = await askForRate(token, draft);
  if (question) return { ...question, created: [] };
  // Each call gets a new submission id. The writing has to go through the sendOnce handed in here,
  // not around it.
  const posted = await postOnce({ token, id: newSubmissionId(), deviceCheck: 'invoice_create' }, (sendOnce) =>
    postMissing(token, draft, sendOnce),
  );
  // Only a finished run brings a new draft. One that wasn't confirmed leaves the old draft
  // standing with its message, and an error is thrown on to the caller.
  if (posted.status === 'done') return posted.done;
  if (posted.status === 'not confirmed') return unchanged(posted.message);
  throw posted.error;
}
