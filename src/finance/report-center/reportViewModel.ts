import { parseApiError } from '@/core/http/errorSentences';
import { isLikelyOfflineError } from '@/core/http/replyDetection';
import { createViewModel, type ViewModel, type ViewModelState } from '@/core/view-models/viewModel';
import { showAlert } from '@/platform/dialogs';
import { normalizeReportDate } from '@/records/owners/ownerReportDates';
import {
  clearTruckOwnerPeriod,
  selectTruckOwnerPeriod,
  type TruckOwnerPeriod,
} from '@/records/owners/truckOwnerPeriod';

import type { ExportRangeText } from '@/reports/exportRanges';
import { exportReport, type ReportFormat } from './exportReport';
import { FINANCIAL_EXPORT_ID, OWNERS_REPORT_ID, type ReportCatalogEntry } from './reportCatalogue';
import { loadReportPreferences, saveReportPreferences } from './reportPreferences';
import {
  cacheLoadedReport,
  type LoadedReport,
  loadCachedReport,
  loadReportRows,
  type ReportRequest,
  reportRequestKey,
} from './reportRows';

export interface ReportState {
  readonly entry: ReportCatalogEntry | null;
  readonly period: ExportRangeText;
  readonly ownerPeriod: TruckOwnerPeriod;
  readonly recordId: string;
  readonly shown: LoadedReport | null;
  readonly message: string | null;
  readonly isListOpen: boolean;
}

export interface ReportViewModel extends ViewModel<ReportState> {
  /** Opens the given report, or else the last one used on this device. Reports that aren't in `visible` are ignored. */
  open(visible: readonly ReportCatalogEntry[], initialReportId?: string): Promise<void>;
  /** Closes the current report, because the user may no longer see it. */
  drop(): void;
  choose(entry: ReportCatalogEntry): Promise<void>;
  read(): Promise<void>;
  setPeriod(period: ExportRangeText): void;
  clearPeriod(): void;
  export(format: ReportFormat): Promise<void>;
}

export const REVERSED_PERIOD_MESSAGE = 'The From date is after the To date.';
const EXPORT_FAILURES: Readonly<Record<ReportFormat, readonly [title: string, sentence: string]>> = {
  excel: ['Excel export failed', 'Could not build or share the Excel file.'],
  pdf: ['PDF export failed', 'Could not build or share the PDF.'],
};

/** False for the two reports that have views of their own instead of a table. */
export function isTableReport({ id }: ReportCatalogEntry): boolean {
  return id !== OWNERS_REPORT_ID && id !== FINANCIAL_EXPORT_ID;
}

export function isReversedPeriod(period: ExportRangeText): boolean {
  const { from, to } = filledBounds(period);
  return from !== '' && to !== '' && from > to;
}

export function buildReportRequest({ entry, recordId, period }: ReportState): ReportRequest | null {
  return entry && { entry, recordId: recordId.trim(), period: filledBounds(period) };
}

/** Without a date picker, users type dates. A typed "—" counts as empty. */
function filledBounds({ from, to }: ExportRangeText): ExportRangeText {
  return { from: normalizeReportDate(from), to: normalizeReportDate(to) };
}

export function isReportLoading(state: ViewModelState<ReportState>): boolean {
  const asked = buildReportRequest(state);
  return asked !== null && state.busy.has(reportRequestKey(asked));
}

/** True if the user has changed the period since the rows were loaded. */
export function hasReportPeriodChanged({ shown, period }: ReportState): boolean {
  return shown !== null && reportRequestKey(shown) !== reportRequestKey({ ...shown, period: filledBounds(period) });
}

export function createReportViewModel(token: string): ReportViewModel {
  const viewModel = createViewModel<ReportState>({
    entry: null,
    period: { from: '', to: '' },
    ownerPeriod: clearTruckOwnerPeriod(),
    recordId: '',
    shown: null,
    message: null,
    isListOpen: true,
  });
  const { getState, setState, subscribe } = viewModel.store;
  /** Key of the latest request. Answers to earlier requests are ignored. */
  let wanted = '';

  async function restore(visible: readonly ReportCatalogEntry[]): Promise<void> {
    const stored = await loadReportPreferences();
    if (stored) {
      const entry = visible.find(({ id }) => id === stored.reportId) ?? null;
      setState((state) => (state.entry ? state : { ...state, entry, period: stored.period }));
    }
    subscribe(({ entry, period }, before) => {
      if (entry !== before.entry || period !== before.period)
        saveReportPreferences({ reportId: entry?.id ?? '', period });
    });
  }

  async function answer(asked: ReportRequest): Promise<void> {
    const isWanted = () => wanted === reportRequestKey(asked);
    const show = (shown: LoadedReport) => {
      if (isWanted()) setState({ shown });
    };
    try {
      const rows = await loadReportRows(token, asked);
      cacheLoadedReport(asked, rows);
      show({ ...asked, rows });
    } catch (error) {
      const saved = isLikelyOfflineError(error) ? await loadCachedReport(asked) : null;
      if (saved && saved.rows.length > 0) return show({ ...asked, ...saved });
      if (!isWanted()) return;
      setState({ message: parseApiError(error, failureOf(asked)) });
      throw error;
    }
  }

  async function read(): Promise<void> {
    const asked = buildReportRequest(getState());
    if (!asked) return;
    if (asked.entry.needsEntityId && !asked.recordId) {
      return showAlert('Nothing chosen', `Choose the ${asked.entry.needsEntityId}, then load.`);
    }
    if (isReversedPeriod(asked.period)) return showAlert('Check the dates', REVERSED_PERIOD_MESSAGE);
    wanted = reportRequestKey(asked);
    // Rows of another period may stay on screen while loading, but rows of another trip or order must not.
    setState(({ shown }) => ({ message: null, shown: shown?.recordId === asked.recordId ? shown : null }));
    await viewModel.runAction(wanted, () => answer(asked).then(() => undefined), [
      'Report load failed',
      failureOf(asked),
    ]);
  }

  function begin(entry: ReportCatalogEntry | null): void {
    wanted = '';
    setState({ entry, recordId: '', shown: null, message: null, ownerPeriod: clearTruckOwnerPeriod() });
  }

  async function choose(entry: ReportCatalogEntry): Promise<void> {
    if (entry !== getState().entry) begin(entry);
    setState({ isListOpen: false });
    if (isTableReport(entry) && !entry.needsEntityId) await read();
  }

  return {
    ...viewModel,
    async open(visible, initialReportId) {
      // If the saved choice can't be loaded, nothing is saved during this visit, so that it isn't overwritten.
      await restore(visible).catch(() => {});
      const initial = visible.find(({ id }) => id === initialReportId);
      if (initial) await choose(initial);
    },
    drop: () => begin(null),
    choose,
    read,
    setPeriod(period) {
      if (getState().entry?.id === OWNERS_REPORT_ID) {
        setState({ ownerPeriod: selectTruckOwnerPeriod(period.from, period.to) });
      } else setState({ period });
    },
    clearPeriod() {
      if (getState().entry?.id === OWNERS_REPORT_ID) setState({ ownerPeriod: clearTruckOwnerPeriod() });
      else setState({ period: { from: '', to: '' } });
    },
    async export(format) {
      const { shown } = getState();
      if (!shown || shown.rows.length === 0) return;
      await viewModel.runAction(
        'export',
        () => exportReport(format, shown).then(() => undefined),
        EXPORT_FAILURES[format],
        format,
      );
    },
  };
}

function failureOf({ entry }: ReportRequest): string {
  return entry.needsEntityId ? 'Failed to load detail report.' : 'Failed to load report.';
}
