import { createStore, type StoreApi } from 'zustand/vanilla';
import { createActionGuard } from '@/core/actions/actionGuard';
import { parseApiError } from '@/core/http/errorSentences';
import { isUnclearWriteError } from '@/core/http/unclearWrite';
import { addCalendarDays } from '@/core/time/calendarDays';

import {
  emptyInvoiceSubmissionDraft,
  type InvoiceSubmission,
  type InvoiceSubmissionDraft,
  type InvoiceSubmissionListPatch,
  keepUnsavedFields,
  submissionListPatch,
  submissionSavedText,
} from './submission';
import {
  type FollowUp,
  loadInvoiceSubmission,
  saveDocumentSubmission,
  saveFollowUp,
  saveInvoiceSubmission,
} from './submissionCalls';

export interface SubmissionState {
  /** The submission as it is on the server. Null until it has loaded. */
  readonly view: InvoiceSubmission | null;
  /** The submission as the user has typed it. */
  readonly fields: InvoiceSubmissionDraft;
  readonly followUp: FollowUp;
  readonly isSaving: boolean;
  readonly error: string;
  readonly success: string;
}

/**
 * The submission of one invoice while its panel is open. Only one save runs at a time, and it never loses unsaved text.
 */
export interface SubmissionViewModel {
  readonly store: StoreApi<SubmissionState>;
  load(): Promise<void>;
  change(fields: Partial<InvoiceSubmissionDraft>): void;
  plan(followUp: Partial<FollowUp>): void;
  /** Suggests a follow-up date this many days after the invoice was submitted, or else after the last contact. */
  suggest(days: number): void;
  saveSubmission(): Promise<void>;
  saveDocument(routeDocumentId: string, submittedOn: string): Promise<void>;
  saveFollowUp(): Promise<void>;
}

type Saved = (view: InvoiceSubmission, before: SubmissionState) => Partial<SubmissionState>;

export function createSubmissionViewModel(
  token: string,
  invoiceId: string,
  onSaved: (patch: InvoiceSubmissionListPatch) => void,
): SubmissionViewModel {
  const store = createStore<SubmissionState>(() => ({
    view: null,
    fields: emptyInvoiceSubmissionDraft,
    followUp: { note: '', nextFollowUpOn: '', contactedOn: '' },
    isSaving: false,
    error: '',
    success: '',
  }));
  const read = store.getState;
  const guard = createActionGuard((isSaving) => store.setState({ isSaving }));

  async function load(): Promise<void> {
    try {
      const view = await loadInvoiceSubmission(token, invoiceId);
      if (!view) return store.setState({ error: 'Submission dates are not available yet.' });
      store.setState(({ view: before, fields, followUp }) => ({
        view,
        error: '',
        fields: keepUnsavedFields(fields, before?.fields ?? emptyInvoiceSubmissionDraft, view.fields),
        followUp: {
          ...followUp,
          nextFollowUpOn: followUp.nextFollowUpOn || view.followUpOn,
          contactedOn: followUp.contactedOn || view.contactedOn,
        },
      }));
    } catch (error) {
      store.setState({ error: parseApiError(error, 'Submission dates are not available yet.') });
    }
  }

  async function save(send: () => Promise<InvoiceSubmission | null>, saved: Saved, failure: string): Promise<void> {
    await guard.run(async () => {
      store.setState({ error: '', success: '' });
      try {
        const view = await send();
        if (!view) return;
        store.setState((before) => ({ view, ...saved(view, before) }));
        onSaved(submissionListPatch(view));
      } catch (error) {
        const sentence = parseApiError(error, failure);
        // The save is unconfirmed, so reload to show what the server has.
        if (isUnclearWriteError(error)) await load();
        store.setState({ error: sentence });
      }
    });
  }

  return {
    store,
    load,
    change: (changes) => store.setState(({ fields }) => ({ fields: { ...fields, ...changes } })),
    plan: (changes) => store.setState(({ followUp }) => ({ followUp: { ...followUp, ...changes } })),
    suggest(days) {
      const { view, followUp } = read();
      const base = view?.fields.invoice_submitted_on || view?.contactedOn || '';
      const nextFollowUpOn = addCalendarDays(base, days);
      if (nextFollowUpOn) store.setState({ followUp: { ...followUp, nextFollowUpOn } });
    },
    async saveSubmission() {
      const { view, fields, followUp } = read();
      if (!view) return;
      await save(
        () => saveInvoiceSubmission(token, invoiceId, fields, followUp.nextFollowUpOn || view.followUpOn),
        (after, now) => ({
          fields: keepUnsavedFields(now.fields, fields, after.fields),
          followUp: { ...now.followUp, nextFollowUpOn: after.followUpOn || now.followUp.nextFollowUpOn },
          success: submissionSavedText(after),
        }),
        'Could not save the submission. Entered details were kept.',
      );
    },
    saveDocument: (routeDocumentId, submittedOn) =>
      save(
        () => saveDocumentSubmission(token, invoiceId, routeDocumentId, submittedOn),
        (after, now) => ({ fields: unsaved(now, after) }),
        'Could not save the document date. Entered details were kept.',
      ),
    async saveFollowUp() {
      const { followUp } = read();
      await save(
        () => saveFollowUp(token, invoiceId, followUp),
        (after, now) => ({
          fields: unsaved(now, after),
          followUp: {
            note: '',
            nextFollowUpOn: after.followUpOn || now.followUp.nextFollowUpOn,
            contactedOn: after.contactedOn || now.followUp.contactedOn,
          },
          success: `Follow-up saved. Next date ${after.followUpOn || followUp.nextFollowUpOn}. The customer was not emailed.`,
        }),
        'Could not save the follow-up. The note and dates were kept.',
      );
    },
  };
}

function unsaved({ fields, view }: SubmissionState, after: InvoiceSubmission): InvoiceSubmissionDraft {
  return keepUnsavedFields(fields, view?.fields ?? emptyInvoiceSubmissionDraft, after.fields);
}
