import { createStore, type StoreApi } from 'zustand/vanilla';

import { createActionGuard } from '@/core/actions/actionGuard';
import { parseApiError } from '@/core/http/errorSentences';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { joinFilled } from '@/core/json/recordFields';
import { showAlert } from '@/platform/dialogs';
import {
  type ManualInvoiceBatchResult,
  submitManualInvoiceBatchCreate,
} from '@/records/invoices/new-invoices/createInvoice';
import { type BatchInvoiceLine, batchInvoiceLineReadyToPost } from '@/records/invoices/new-invoices/manualInvoice';
import type { UnbilledLeg } from '@/records/invoices/route-invoices/unbilledLeg';
import { confirmDiscard, refuseCloseWhileSending } from '@/ui/dialogs/confirmAction';
import { findInvoicePersonForLeg, type InvoicePersonLoader } from './invoicePersonLoader';
import { createLegInvoiceDraft, NOTHING_SAVED_MESSAGE, type SaveNotice } from './legInvoiceDraft';
import type { LegInvoiceViewModel } from './legInvoiceViewModel';
import type { LegsViewModel } from './legsViewModel';

export interface BatchInvoiceDraftLine extends Required<BatchInvoiceLine> {
  readonly startDate: string;
  readonly endDate: string;
}

export interface BatchInvoiceState {
  readonly isOpen: boolean;
  /** The customer's name, as the user typed it into the filter. */
  readonly customer: string;
  readonly lines: readonly BatchInvoiceDraftLine[];
  readonly sameAmount: string;
  readonly sameAmountTzs: string;
  readonly isPosting: boolean;
}

export interface BatchInvoiceViewModel {
  readonly store: StoreApi<BatchInvoiceState>;
  open(token: string, customer: string, legs: readonly UnbilledLeg[]): Promise<void>;
  /** Asks first if the user has typed an invoice number. */
  close(): Promise<void>;
  changeLine(routeId: string, changes: Partial<BatchInvoiceDraftLine>): void;
  setSameAmount(changes: Partial<Pick<BatchInvoiceState, 'sameAmount' | 'sameAmountTzs'>>): void;
  useSameAmount(): void;
  post(token: string): Promise<void>;
}

const TITLE = 'Batch invoice';
const SHOWN_NOTES = 6;
const SHOWN_FAILURES = 8;

export function createBatchInvoiceViewModel(
  viewModel: LegsViewModel,
  single: LegInvoiceViewModel,
  loadPersons: InvoicePersonLoader,
): BatchInvoiceViewModel {
  const store = createStore<BatchInvoiceState>(() => ({
    isOpen: false,
    customer: '',
    lines: [],
    sameAmount: '',
    sameAmountTzs: '',
    isPosting: false,
  }));
  const guard = createActionGuard((isPosting) => store.setState({ isPosting }));
  const read = store.getState;
  const notify = (notice: SaveNotice | null) => single.store.setState({ notice });

  return {
    store,
    async open(token, customer, legs) {
      if (legs.length < 2) {
        await showAlert(TITLE, 'Chuja mteja kwanza — lazima route 2 au zaidi za mteja huyo bila invoice.');
        return;
      }
      if (single.store.getState().isSaving) return void refuseCloseWhileSending();
      if (single.hasTyped() && !(await confirmDiscard('invoice'))) return;
      const persons = await loadPersons(token).catch((error: unknown) => {
        void showAlert('Invoice person list failed', parseApiError(error, 'Failed to load registration names.'));
        return [];
      });
      const { sameAmount, sameAmountTzs } = read();
      const lines = [...legs]
        .sort((a, b) => b.time - a.time)
        .map((leg) => ({
          routeId: leg.id,
          route: leg.row,
          routeLabel: joinFilled(
            [leg.number || 'Route', leg.truck || '—', leg.type, `${leg.from || '—'} → ${leg.to || '—'}`],
            ' · ',
          ),
          startDate: leg.start,
          endDate: leg.end,
          ...findInvoicePersonForLeg(leg.row, persons),
          invoice_number: '',
          amount: sameAmount,
          amount_tzs: sameAmountTzs,
          selected: false,
        }));
      // Clear the fields that this window doesn't show, but keep the shared currency and date.
      const { draft } = single.store.getState();
      const { invoice_type, invoice_date } = draft;
      const empty = createLegInvoiceDraft();
      single.store.setState({
        leg: null,
        draft: { ...empty, invoice_type, invoice_date: invoice_date.trim() || empty.invoice_date },
        errors: {},
        notice: null,
      });
      store.setState({ isOpen: true, customer: customer.trim(), lines });
    },
    async close() {
      if (guard.busy) return void refuseCloseWhileSending();
      const hasTyped = read().lines.some(({ invoice_number }) => invoice_number !== '');
      if (!hasTyped || (await confirmDiscard('invoice'))) store.setState({ isOpen: false, lines: [] });
    },
    changeLine(routeId, changes) {
      store.setState(({ lines }) => ({
        lines: lines.map((line) => (line.routeId === routeId ? { ...line, ...changes } : line)),
      }));
    },
    setSameAmount: (changes) => store.setState(changes),
    useSameAmount() {
      store.setState(({ lines, sameAmount, sameAmountTzs }) => ({
        lines: lines.map((line) => ({ ...line, amount: sameAmount, amount_tzs: sameAmountTzs })),
      }));
    },
    async post(token) {
      const { draft } = single.store.getState();
      const ready = read().lines.filter((line) => batchInvoiceLineReadyToPost(line, draft.invoice_type));
      if (ready.length === 0) {
        await showAlert(
          TITLE,
          'Chagua route (☑), kisha andika invoice number na amount kwa kila route unayotaka ku-post. Routes bila maelezo zitasalia bila invoice.',
        );
        return;
      }
      const session = currentAuthSessionEpoch();
      notify(null);
      const result = await guard
        .run(() => submitManualInvoiceBatchCreate({ token, shared: draft, lines: ready }))
        .catch((error: unknown) => {
          if (authSessionWasReplaced(session)) return;
          const message = `${parseApiError(error, "Couldn't load the invoices.")} ${NOTHING_SAVED_MESSAGE}`;
          notify({ kind: 'error', message });
          void showAlert('Batch failed', message);
        });
      if (!result || authSessionWasReplaced(session)) return;

      if (result.notes.length > 0) void showAlert('Namba za invoice', result.notes.slice(0, SHOWN_NOTES).join('\n'));
      if (result.posted > 0) {
        const failed = new Set(result.failed.map(({ routeId }) => routeId));
        const saved = ready.map(({ routeId }) => routeId).filter((id) => !failed.has(id));
        store.setState(({ lines }) => {
          const left = lines.filter(({ routeId }) => !saved.includes(routeId));
          return { lines: left, isOpen: left.length > 0 };
        });
        await viewModel.billed(token, saved);
      }
      const [title, notice] = outcome(result, read());
      notify(notice);
      void showAlert(title, notice.message);
    },
  };
}

function outcome(
  { posted, failed }: ManualInvoiceBatchResult,
  { lines, customer }: BatchInvoiceState,
): readonly [title: string, notice: SaveNotice] {
  if (failed.length === 0) {
    const message =
      lines.length > 0
        ? `Invoice ${posted} zimehifadhiwa. ${lines.length} route bado zinasubiri (bila invoice).`
        : `Invoice ${posted} zimehifadhiwa kwa mteja ${customer}.`;
    return ['Saved', { kind: 'success', message }];
  }
  const details = failed.slice(0, SHOWN_FAILURES).map(({ routeLabel, message }) => `${routeLabel}: ${message}`);
  const hasUnconfirmed = failed.some(({ isUnconfirmed }) => isUnconfirmed);
  if (posted === 0 && hasUnconfirmed) {
    return ['Not confirmed', { kind: 'error', message: details.join('\n') }];
  }
  const unsaved = hasUnconfirmed ? 'zimeshindwa au hazijathibitishwa' : 'zimeshindwa';
  const summary = posted > 0 ? `Imefanikiwa ${posted}; ${unsaved} ${failed.length}.` : 'Hakuna invoice iliyohifadhiwa.';
  const message = [summary, ...details].join('\n');
  return posted > 0 ? ['Partial save', { kind: 'success', message }] : ['Batch failed', { kind: 'error', message }];
}
