import { parseApiError } from '@/core/http/errorSentences';
import { newSubmissionId } from '@/core/http/submissionKey';
import { isSameData } from '@/core/json/isSameData';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { type ExpenseDocumentHints, formatExpenseDocumentHintsForDisplay } from '@/records/documents/fuelFormHints';
import { isFuelLabel } from '@/records/documents/fuelWords';

import { confirmAndPost, hasUnconfirmedSubmission } from '../../money/confirmAndPost';
import { buildCustomerExpenseRequest, isExpenseAlreadyBooked } from './customerExpenseRequest';
import {
  buildCustomerExpenseDraft,
  type CustomerExpenseDraft,
  mergeCustomerInvoiceExpenseFromText,
} from './expenseDraft';
import { type ResolvedExpense, resolveDraftEntities } from './expenseResolution';
import { formatCustomerInvoiceExpenseIntro, formatDraftAmount } from './expenseTexts';

/** Exported here so that both files load together. */
export { findDocumentCustomer, findLetterheadSupplier } from './documentParties';

export interface ExpenseReply {
  readonly message: string;
  /** Null when the conversation has ended. */
  readonly draft: CustomerExpenseDraft | null;
  readonly isBooked?: true;
  /** Why the expense can't be booked yet. */
  readonly blocked?: string;
}

const HOW_TO = [
  'Ongeza kwa maandishi: lori, idadi (L), bei, jumla — mfano "T402KXM 200L bei 4399 jumla 879800 tarehe 2026-05-18".',
  'Au pakia picha wazi zaidi / PDF yenye maandishi.',
];
const IN_DOUBT =
  'Huenda ulichotuma mwanzo kimesharekodiwa. Andika "ndio" kukituma tena bila mabadiliko (hakitarekodiwa mara mbili), au "ghairi".';
const NOT_KNOWN = 'Hatuna uhakika kama imerekodiwa. Andika "ndio" kuituma tena: haitarekodiwa mara mbili.';

/** Shows the summary. If nothing is missing, the next yes books it. */
function show(resolved: ResolvedExpense): ExpenseReply & { draft: CustomerExpenseDraft } {
  const isReady = resolved.blocked === undefined;
  const draft = {
    ...resolved.draft,
    typeChoices: resolved.typeNames,
    unbilledRouteId: resolved.invoice ? undefined : resolved.route?.routeId,
    awaitingConfirmation: isReady,
    request: isReady ? buildCustomerExpenseRequest(resolved) : undefined,
  };
  return { message: formatCustomerInvoiceExpenseIntro(resolved), draft, blocked: resolved.blocked };
}

export async function startCustomerInvoiceExpenseFromDocument(
  token: string,
  hints: ExpenseDocumentHints,
  fileName: string,
): Promise<ExpenseReply & { draft: CustomerExpenseDraft }> {
  const draft = buildCustomerExpenseDraft(hints, fileName);
  const hasTruck = draft.truckPlate ?? draft.plateChoices;
  const hasLitres = draft.quantity ?? draft.litreChoices;
  if (hasTruck && hasLitres) return show(await resolveDraftEntities(token, draft));
  const read = formatExpenseDocumentHintsForDisplay(hints);
  const found = read.length > 0 ? read : ['Sikupata maandishi ya kutosha.'];
  const file = fileName ? [`Nimesoma faili ${fileName}.`] : [];
  return { message: [...file, ...found, '', ...HOW_TO].join('\n'), draft };
}

export async function handleCustomerInvoiceExpenseTurn(
  words: string,
  draft: CustomerExpenseDraft,
  token: string,
  said: 'yes' | 'no' | null,
): Promise<ExpenseReply> {
  const isInDoubt = hasUnconfirmedSubmission(draft.postingId);
  if (said === 'no') {
    const doubt = isInDoubt ? '\n\nLakini hatuna uhakika kama imesharekodiwa. Angalia kwenye Expenses.' : '';
    return { message: `Expense kutoka invoice ya mteja imeghairiwa.${doubt}`, draft: null };
  }
  // Sends the same request again, because the invoice's balance may already include the expense.
  if (isInDoubt) return said === 'yes' ? post(draft, token) : { message: IN_DOUBT, draft };

  const changed = said === 'yes' ? draft : mergeCustomerInvoiceExpenseFromText(draft, words, Boolean(draft.request));
  const resolved = await resolveDraftEntities(token, changed);
  const shown = show(resolved);
  if (said !== 'yes' || resolved.blocked) return shown;
  if (resolved.warning && !draft.isNameAccepted) return { ...shown, draft: { ...shown.draft, isNameAccepted: true } };
  // The user has agreed to the last summary. If something has changed since, we show the new one.
  if (!draft.awaitingConfirmation || !isSameData(shown.draft.request, draft.request)) return shown;
  if (await isExpenseAlreadyBooked(token, resolved)) {
    const { truckPlate, expenseDate, totalAmount } = draft;
    const expense = `lori ${truckPlate}, ${expenseDate}, ${formatDraftAmount(draft, totalAmount)}`;
    return { message: `Expense hii imesharekodiwa (${expense}). Haitarekodiwa mara ya pili.`, draft: null };
  }
  return post(shown.draft, token);
}

async function post(draft: CustomerExpenseDraft, token: string): Promise<ExpenseReply> {
  const { request, truckPlate = '—', quantity, totalAmount } = draft;
  const content = isJsonRecord(request?.content) ? request.content : {};
  const what = isFuelLabel(draft.expenseTypeLabel) ? `${quantity ?? '—'}L` : draft.description;
  const facts = `Lori ${truckPlate} · ${what} · ${formatDraftAmount(draft, totalAmount)}`;
  const posted = await confirmAndPost({ token, id: draft.postingId }, (sendOnce) =>
    sendOnce.submit({
      path: fieldText(request?.path),
      content,
      title: facts,
      newKey: fieldText(content.client_request_id),
    }),
  );
  if (posted.status === 'unknown') return { message: NOT_KNOWN, draft };
  if (posted.status !== 'done') {
    const reason = posted.status === 'failed' ? parseApiError(posted.error, 'Hitilafu ya server.') : posted.message;
    return { message: `Imeshindikana kuchapisha: ${reason}`, draft: { ...draft, postingId: newSubmissionId() } };
  }
  const message = [
    '✓ Expense imechapishwa kwenye route.',
    `Malipo yamekatwa kwenye invoice ya mteja (${fieldText(request?.invoice)}).`,
    `${facts}.`,
  ].join('\n');
  return { message, draft: null, isBooked: true };
}
