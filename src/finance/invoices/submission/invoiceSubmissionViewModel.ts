import { createStore, type StoreApi } from 'zustand/vanilla';
import { createActionGuard } from '@/core/actions/actionGuard';
import { parseApiError } from '@/core/http/errorSentences';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import { LATEST_NOT_LOADED, mergeWithLatest } from '@/core/json/mergeWithLatest';
import { addCalendarDays } from '@/core/time/calendarDays';
import { mergeFormWithLatest, requireLatestRecord } from '@/core/view-models/mergeFormWithLatest';

import {
  buildInvoiceSubmissionForm,
  buildSubmissionListPatch,
  emptyInvoiceSubmissionForm,
  INVOICE_SUBMISSION_PARTS,
  type InvoiceSubmission,
  type InvoiceSubmissionForm,
  type InvoiceSubmissionListPatch,
  submissionSavedMessage,
} from './invoiceSubmission';
import {
  loadInvoiceSubmission,
  saveDocumentSubmission,
  saveInvoiceFollowUp,
  saveInvoiceSubmission,
} from './invoiceSubmissionCalls';

export interface InvoiceSubmissionState {
  /** The submission as it is on the server. Null until it has loaded. */
  readonly view: InvoiceSubmission | null;
  /** The submission as the user has typed it. */
  readonly form: InvoiceSubmissionForm;
  readonly isSaving: boolean;
  readonly error: string;
  readonly success: string;
}

/**
 * The submission of one invoice while its list is open. Only one save runs at a time, and it never loses unsaved text.
 */
export interface InvoiceSubmissionViewModel {
  readonly store: StoreApi<InvoiceSubmissionState>;
  load(): Promise<void>;
  change(fields: Partial<InvoiceSubmissionForm>): void;
  /** Suggests a follow-up date this many days after the invoice was submitted, or else after the last contact. */
  suggest(days: number): void;
  saveSubmission(): Promise<void>;
  saveDocument(routeDocumentId: string, submittedOn: string): Promise<void>;
  saveFollowUp(): Promise<void>;
}

interface Saved {
  readonly view: InvoiceSubmission | null;
  /** The fields of the form that were sent. */
  readonly sent: Partial<InvoiceSubmissionForm>;
}

export function createInvoiceSubmissionViewModel(
  token: string,
  invoiceId: string,
  onSaved: (patch: InvoiceSubmissionListPatch) => void,
): InvoiceSubmissionViewModel {
  const store = createStore<InvoiceSubmissionState>(() => ({
    view: null,
    form: emptyInvoiceSubmissionForm,
    isSaving: false,
    error: '',
    success: '',
  }));
  const read = store.getState;
  const guard = createActionGuard((isSaving) => store.setState({ isSaving }));

  function savedForm(): InvoiceSubmissionForm {
    const { view } = read();
    return view ? buildInvoiceSubmissionForm(view) : emptyInvoiceSubmissionForm;
  }

  /** Shows what is on the server now. What the user has typed and not `sent` stays. */
  function show(view: InvoiceSubmission, sent: Partial<InvoiceSubmissionForm> = {}): void {
    const opened = { ...savedForm(), ...sent };
    store.setState(({ form }) => ({
      view,
      form: mergeWithLatest(opened, form, buildInvoiceSubmissionForm(view)).fields,
    }));
  }

  async function load(): Promise<void> {
    store.setState({ success: '' });
    try {
      const view = await loadInvoiceSubmission(token, invoiceId);
      store.setState({ error: view ? '' : 'Submission dates are not available yet.' });
      if (view) show(view);
    } catch (error) {
      store.setState({ error: parseApiError(error, 'Submission dates are not available yet.') });
    }
  }

  /** Puts what colleagues have changed into the form, so that saving the form doesn't undo it. */
  async function takeLatest() {
    const view = await requireLatestRecord(loadInvoiceSubmission(token, invoiceId));
    if (!view) throw new Error(LATEST_NOT_LOADED);
    const versions = { opened: savedForm(), typed: read().form, latest: buildInvoiceSubmissionForm(view) };
    show(view);
    return mergeFormWithLatest(INVOICE_SUBMISSION_PARTS, versions);
  }

  async function save(
    send: () => Promise<Saved>,
    failure: string,
    success: (view: InvoiceSubmission, sent: Saved['sent']) => string = () => '',
  ): Promise<void> {
    await guard.run(async () => {
      store.setState({ error: '', success: '' });
      try {
        const { view, sent } = await send();
        if (!view) return;
        show(view, sent);
        store.setState({ success: success(view, sent) });
        onSaved(buildSubmissionListPatch(view));
      } catch (error) {
        const sentence = parseApiError(error, failure);
        // The save is unconfirmed, so reload to show what the server has.
        if (isUnconfirmedWriteError(error)) await load();
        store.setState({ error: sentence });
      }
    });
  }

  return {
    store,
    load,
    change: (changes) => store.setState(({ form }) => ({ form: { ...form, ...changes } })),
    suggest(days) {
      const { view, form } = read();
      const base = view?.fields.invoice_submitted_on || view?.contactedOn || '';
      const nextFollowUpOn = addCalendarDays(base, days);
      if (nextFollowUpOn) store.setState({ form: { ...form, nextFollowUpOn } });
    },
    saveSubmission: () =>
      save(
        async () => {
          (await takeLatest()).requireNoClash();
          const { note, contactedOn, ...sent } = read().form;
          const { nextFollowUpOn, ...fields } = sent;
          const followUpOn = nextFollowUpOn || savedForm().nextFollowUpOn;
          return { view: await saveInvoiceSubmission(token, invoiceId, fields, followUpOn), sent };
        },
        'Could not save the submission. Entered details were kept.',
        submissionSavedMessage,
      ),
    saveDocument: (routeDocumentId, submittedOn) =>
      save(
        async () => ({ view: await saveDocumentSubmission(token, invoiceId, routeDocumentId, submittedOn), sent: {} }),
        'Could not save the document date. Entered details were kept.',
      ),
    saveFollowUp: () =>
      save(
        async () => {
          await takeLatest();
          const { note, nextFollowUpOn, contactedOn } = read().form;
          const sent = { note, nextFollowUpOn, contactedOn };
          return { view: await saveInvoiceFollowUp(token, invoiceId, sent), sent };
        },
        'Could not save the follow-up. The note and dates were kept.',
        ({ followUpOn }, { nextFollowUpOn }) =>
          `Follow-up saved. Next date ${followUpOn || nextFollowUpOn}. The customer was not emailed.`,
      ),
  };
}
