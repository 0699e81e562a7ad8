import { parseApiError } from '@/core/http/errorSentences';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { showAlert, showChoiceDialog } from '@/platform/dialogs';
import { normalizeInvoiceListRow } from '@/records/invoices/invoiceListRow';
import {
  type ManualInvoiceCreateResult,
  submitManualInvoiceCreate,
} from '@/records/invoices/new-invoices/createInvoice';
import { validateInvoiceCreateForm } from '@/records/invoices/new-invoices/manualInvoice';
import { invalidateRoutesWithoutInvoiceCache } from '@/records/invoices/route-invoices/routesWithoutInvoice';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import { loadReferenceLists } from '@/resource-list/engine/referenceLists';
import { closeDatedForm, openDatedForm } from '@/resource-list/forms/datedForms';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { sendForm } from '@/resource-list/forms/sendForm';

import type { InvoiceSubmissionDraft } from '../submission/invoiceSubmission';
import { type InvoiceCreateDraft, invoiceCreateForms } from './invoiceCreateForms';
import { invoiceReviewText, saveSubmissionOfNewInvoice } from './newInvoice';
import { loadUnbilledRoutes, readRouteLabel, unbilledRoutesSlice } from './unbilledRoutesSlice';

/** The message about the last created invoice, shown for a few seconds. */
export const invoiceBannerSlice: ListSlice<{ readonly saved: string }> = {
  id: 'invoiceBanner',
  createInitialState: () => ({ saved: '' }),
};

const BANNER_MS = 8000;
const TITLES = { blocked: 'Invoice haiwezi kuundwa', api: 'Create failed', unconfirmed: 'Not confirmed' };

/** Opens the form with what the user typed last time. */
export function openInvoiceFormWithDraft(list: OpenList): void {
  openDatedForm(invoiceCreateForms.getForm(list, NEW_RECORD_ID), 'invoice_date');
  void loadReferenceLists(list, ['registrationNames']);
  void loadUnbilledRoutes(list);
}

/** Closes the form and clears its route, but keeps everything else that was typed. */
export function closeInvoiceCreateForm(list: OpenList): void {
  const form = invoiceCreateForms.getForm(list, NEW_RECORD_ID);
  form.suggest({ route_id: '', route_text: '' });
  closeDatedForm(form, 'invoice_date');
}

/** Opens the form for a route, unless the screen was opened for another one meanwhile (`isWanted`). */
export async function openInvoiceFormForRoute(list: OpenList, routeId: string, isWanted: () => boolean): Promise<void> {
  const { token } = list.getSetup().session;
  const route_text = token ? await readRouteLabel(token, routeId) : '';
  if (!token || !isWanted()) return;
  invoiceCreateForms.getForm(list, NEW_RECORD_ID).suggest({ route_id: routeId, route_text });
  openInvoiceFormWithDraft(list);
}

/** `startNext` runs after the user has closed the success message. */
export async function createInvoiceFromList(list: OpenList, startNext: () => void): Promise<void> {
  const form = invoiceCreateForms.getForm(list, NEW_RECORD_ID);
  const { draft } = form.state;
  const errors = validateInvoiceCreateForm(draft);
  form.showErrors(errors);
  if (Object.keys(errors).length > 0) {
    void showAlert('Missing details', 'Route, issuing Registration Name, number, date and amount are required.');
    return;
  }
  const isReviewed = await showChoiceDialog('Review invoice', invoiceReviewText(draft), [
    { label: 'Edit', value: false, tone: 'cancel' },
    { label: 'Save invoice', value: true },
  ]);
  if (!isReviewed) return;
  let isRefused = false;
  await sendForm(list, {
    send: (token) => writeInvoice(token, draft),
    saved(result) {
      isRefused = !result.ok && result.phase !== 'unconfirmed';
      if (result.ok) showCreated(list, draft, result.created);
      else if (result.phase === 'validation') form.showErrors(result.fieldErrors);
    },
    reload: async () => {
      if (!isRefused) await list.reload();
    },
    success(result) {
      if (!result.ok) return refusalOf(result);
      void showAlert('Success', joinFilled([result.adjustmentNote, CREATED], '\n\n')).then(startNext);
      return undefined;
    },
    failure: ['Create failed', 'Failed to create invoice.'],
  });
}

const CREATED = 'Invoice created. You can create another invoice now.';

async function writeInvoice(token: string, draft: InvoiceCreateDraft) {
  const result = await submitManualInvoiceCreate({ token, routeId: draft.route_id.trim(), draft });
  if (!result.ok) return result;
  try {
    await saveSubmissionOfNewInvoice(token, result.created, submissionOf(draft));
  } catch (error) {
    const sentence = 'The invoice was saved, but the submission dates were not.';
    void showAlert('Invoice saved', parseApiError(error, sentence));
  }
  return result;
}

function submissionOf(draft: InvoiceCreateDraft): InvoiceSubmissionDraft {
  const { invoice_submitted_on, documents_submitted_on, recipient, method, reference, attachment_name } = draft;
  return { invoice_submitted_on, documents_submitted_on, recipient, method, reference, attachment_name };
}

function refusalOf(result: Exclude<ManualInvoiceCreateResult, { readonly ok: true }>) {
  if (result.phase === 'validation') {
    return ['Missing details', Object.values(result.fieldErrors).join('\n')] as const;
  }
  return [TITLES[result.phase], result.message] as const;
}

/** Adds the invoice to the list, removes its route from the picker, and clears the form for the next one. */
function showCreated(list: OpenList, { route_id }: InvoiceCreateDraft, created: JsonRecord): void {
  const invoice = normalizeInvoiceListRow(created);
  list.putRows([invoice], { areNew: true });
  list.write(unbilledRoutesSlice, ({ routes }) => ({ routes: routes.filter(({ id }) => fieldText(id) !== route_id) }));
  invalidateRoutesWithoutInvoiceCache();
  invoiceCreateForms.getForm(list, NEW_RECORD_ID).closeAndReset();
  openInvoiceFormWithDraft(list);
  const name = fieldText(invoice.invoice_number) || fieldText(invoice.id) || 'saved';
  list.write(invoiceBannerSlice, { saved: `Invoice ${name} saved — create another below.` });
  list.runLater('invoice banner', BANNER_MS, () => list.write(invoiceBannerSlice, { saved: '' }));
}
