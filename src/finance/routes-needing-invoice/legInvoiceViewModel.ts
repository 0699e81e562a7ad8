import { createStore, type StoreApi } from 'zustand/vanilla';

import { createActionGuard } from '@/core/actions/actionGuard';
import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { parseApiError } from '@/core/http/errorSentences';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { showAlert } from '@/platform/dialogs';
import {
  type ManualInvoiceCreateResult,
  submitManualInvoiceCreate,
} from '@/records/invoices/new-invoices/createInvoice';
import type { InvoiceFieldErrors } from '@/records/invoices/new-invoices/manualInvoice';
import type { UnbilledLeg } from '@/records/invoices/route-invoices/unbilledLeg';
import { confirmDiscard } from '@/ui/dialogs/confirmAction';
import { focusFirstInvalidField } from '@/ui/keyboard/invalidFields';
import { findInvoicePersonForLeg, type InvoicePersonLoader } from './invoicePersonLoader';
import { createLegInvoiceDraft, type LegInvoiceDraft, NOTHING_SAVED_MESSAGE, type SaveNotice } from './legInvoiceDraft';
import type { LegsViewModel } from './legsViewModel';

export interface LegInvoiceState {
  /** The route for which the form is open. */
  readonly leg: UnbilledLeg | null;
  readonly draft: LegInvoiceDraft;
  readonly errors: InvoiceFieldErrors;
  readonly notice: SaveNotice | null;
  readonly isSaving: boolean;
  /** The registration names to choose from. */
  readonly persons: Loaded<readonly JsonRecord[]>;
}

export interface LegInvoiceViewModel {
  readonly store: StoreApi<LegInvoiceState>;
  /** Opens the form for a route, or closes it. */
  toggle(token: string, leg: UnbilledLeg): Promise<void>;
  change(changes: Partial<LegInvoiceDraft>): void;
  /** Loads the registration names, and fills in the one of the truck. */
  findPerson(token: string): Promise<void>;
  save(token: string): Promise<void>;
  /** False while the invoice is being saved. */
  hasTyped(): boolean;
}

const SAVED = 'Invoice saved successfully. Returned to Going/return bila invoice.';
const TITLES = { blocked: 'Invoice haiwezi kuundwa', api: 'Create invoice failed', unconfirmed: 'Not confirmed' };

export function createLegInvoiceViewModel(
  viewModel: LegsViewModel,
  loadPersons: InvoicePersonLoader,
): LegInvoiceViewModel {
  const store = createStore<LegInvoiceState>(() => ({
    leg: null,
    draft: createLegInvoiceDraft(),
    errors: {},
    notice: null,
    isSaving: false,
    persons: LOADING,
  }));
  const guard = createActionGuard((isSaving) => store.setState({ isSaving }));
  const openings = createLatestRequestGuard();
  const read = store.getState;

  function change(changes: Partial<LegInvoiceDraft>): void {
    const mended = Object.fromEntries(Object.keys(changes).map((field) => [field, undefined]));
    store.setState(({ draft, errors }) => ({ draft: { ...draft, ...changes }, errors: { ...errors, ...mended } }));
  }

  async function findPerson(token: string): Promise<void> {
    const opening = openings.enter();
    if (!read().persons.value) store.setState({ persons: LOADING });
    try {
      const persons = await loadPersons(token);
      store.setState({ persons: ready(persons) });
      // Another route may have been opened meanwhile, and the user may have chosen a name for it.
      const { leg, draft } = read();
      if (leg && !draft.invoice_person) change(findInvoicePersonForLeg(leg.row, persons));
    } catch (error) {
      const message = parseApiError(error, 'Failed to load invoice person list.');
      store.setState(({ persons }) => ({ persons: failed(persons, message) }));
      if (opening.current) void showAlert('Invoice person list failed', message);
    }
  }

  function fail(title: string, message: string): void {
    store.setState({ notice: { kind: 'error', message } });
    void showAlert(title, message);
  }

  function tellRefusal(result: Exclude<ManualInvoiceCreateResult, { readonly ok: true }>): void {
    if (result.phase === 'validation') {
      store.setState({ errors: result.fieldErrors });
      focusFirstInvalidField();
      fail('Missing details', Object.values(result.fieldErrors).join('\n'));
    } else {
      fail(TITLES[result.phase], result.message);
    }
  }

  /** Null if the invoice wasn't saved. */
  async function write(token: string, leg: UnbilledLeg) {
    const session = currentAuthSessionEpoch();
    store.setState({ notice: null });
    try {
      const result = await submitManualInvoiceCreate({ token, routeId: leg.id, route: leg.row, draft: read().draft });
      if (authSessionWasReplaced(session)) return null;
      if (result.ok) return result;
      tellRefusal(result);
    } catch (error) {
      if (authSessionWasReplaced(session)) return null;
      fail(TITLES.api, `${parseApiError(error, "Couldn't load the invoices.")} ${NOTHING_SAVED_MESSAGE}`);
    }
    return null;
  }

  function hasTyped(): boolean {
    const { leg, draft, isSaving } = read();
    return (
      leg !== null && !isSaving && [draft.invoice_number, draft.amount, draft.amount_tzs].some((text) => text !== '')
    );
  }

  return {
    store,
    change,
    findPerson,
    hasTyped,
    async toggle(token, leg) {
      const isOpen = read().leg?.id === leg.id;
      if (guard.busy || (!isOpen && hasTyped() && !(await confirmDiscard('invoice')))) return;
      if (!isOpen) {
        store.setState({ leg, draft: createLegInvoiceDraft(), errors: {}, notice: null });
        return findPerson(token);
      }
      openings.close();
      store.setState({ leg: null, notice: null });
    },
    async save(token) {
      const { leg } = read();
      const written = leg && (await guard.run(() => write(token, leg)));
      if (!leg || !written) return;
      if (written.adjustmentNote) void showAlert('Namba ya invoice', written.adjustmentNote);
      if (written.customerHint) void showAlert('Customer', written.customerHint);
      openings.close();
      store.setState({ leg: null, draft: createLegInvoiceDraft(), errors: {} });
      await viewModel.billed(token, [leg.id]);
      store.setState({ notice: { kind: 'success', message: SAVED } });
      void showAlert('Saved', SAVED);
    },
  };
}
