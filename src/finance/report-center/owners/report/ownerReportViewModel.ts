import { LOADING, type Loaded } from '@/core/actions/loaded';
import { loadReportRowsCache, saveReportRowsCache } from '@/core/caches/screenSnapshots';
import { parseApiError } from '@/core/http/errorSentences';
import { isLikelyOfflineError } from '@/core/http/replyDetection';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { hapticSuccess } from '@/platform/vibration';
import { truckOwnerReportExportLabel } from '@/records/owners/ownerReportFigures';
import { fetchOwnerReport, type OwnerReport } from '@/records/owners/ownerReportRequests';
import { recalculateTruckOwnerFinanceRoot } from '@/records/owners/ownerReportRoot';
import type { OwnerQueryDates } from '@/records/owners/truckOwnerPeriod';
import type { OwnerReportFormat } from '@/reports/owners/shareOwnerReport';
import { reportPeriodKey } from '@/reports/reportPeriod';
import { fileExportErrorMessage } from '@/reports/writers/fileExportError';
import { lazyCode } from '@/ui/lazy/lazyCode';
import { isReversedPeriod } from '../../reportViewModel';
import { shareFullReportZip, showZipExportResult, type ZipExportResult } from './shareFullReportZip';

const files = lazyCode(async () => {
  const [{ loadTruckOwnerReportExportPayload }, { shareOwnerReport }] = await Promise.all([
    import('@/reports/owners/ownerExportPayload'),
    import('@/reports/owners/shareOwnerReport'),
  ]);
  return { loadTruckOwnerReportExportPayload, shareOwnerReport };
});

/** An owner's report with the period that it covers. */
export interface OwnerReportWithPeriod extends OwnerReport {
  readonly days: OwnerQueryDates;
  /** When the device cached this report. Only set if the server couldn't be reached. */
  readonly savedAt?: number;
}

export interface ReportedOwner {
  readonly id: string;
  readonly name: string;
}

export interface OwnerReportState {
  readonly report: Loaded<OwnerReportWithPeriod>;
  readonly isReading: boolean;
  /** Progress of the ZIP export, as text. Empty when none is running. */
  readonly zipProgress: string;
}

export interface OwnerReportViewModel extends ViewModel<OwnerReportState> {
  readonly owner: ReportedOwner;
  /** Loads the report for another period. The earlier report stays on screen until then. */
  setDays(days: OwnerQueryDates): void;
  refresh(): Promise<void>;
  export(format: OwnerReportFormat): Promise<void>;
  exportFullReportZip(): Promise<void>;
  leave(): void;
}

class NoOwnerReport extends Error {}

const COPY = 'rpt-truck-owners-detail';
const EXPORT_FAILURES: Readonly<Record<OwnerReportFormat, readonly [title: string, sentence: string]>> = {
  excel: ['Excel export failed', 'Could not build or share the Excel file.'],
  pdf: ['PDF export failed', 'Could not build or share the PDF.'],
};

/** The report reloads after every payment or record that concerns the owner. */
export function createOwnerReportViewModel(
  token: string,
  owner: ReportedOwner,
  firstDays: OwnerQueryDates,
): OwnerReportViewModel {
  const viewModel = createViewModel<OwnerReportState>({ report: LOADING, isReading: false, zipProgress: '' });
  const { getState, setState } = viewModel.store;
  let days = firstDays;
  let request = new AbortController();

  const copyKey = (of: OwnerQueryDates) => `${owner.id}|${reportPeriodKey(of.from, of.to)}`;

  const read = autoLoadField(viewModel, 'report', {
    dependsOn: ['/reports/truck-owners'],
    async load(): Promise<OwnerReportWithPeriod> {
      const asked = days;
      request.abort();
      request = new AbortController();
      try {
        const report = await fetchOwnerReport(owner.id, token, asked, { signal: request.signal });
        if (!report) throw new NoOwnerReport();
        if (!report.lacksInvoices) void saveReportRowsCache(COPY, copyKey(asked), [report.root]);
        return { ...report, days: asked };
      } catch (error) {
        const saved = isLikelyOfflineError(error) ? await loadReportRowsCache(COPY, copyKey(asked)) : null;
        const [root] = saved?.rows ?? [];
        if (!saved || !root) throw error;
        const known = recalculateTruckOwnerFinanceRoot(root);
        return { root: known, lacksInvoices: false, days: asked, savedAt: saved.savedAt };
      }
    },
    failure: (error) =>
      error instanceof NoOwnerReport
        ? 'There is no report for this owner.'
        : parseApiError(error, 'Failed to load truck owner details report.'),
  });

  async function refresh(): Promise<void> {
    setState({ isReading: true });
    await read();
    setState({ isReading: false });
  }

  return {
    ...viewModel,
    owner,
    refresh,
    setDays(next) {
      if ((next.from === days.from && next.to === days.to) || isReversedPeriod(next)) return;
      days = next;
      void refresh();
    },
    leave: () => request.abort(),
    async export(format) {
      const shown = getState().report.value;
      if (!shown) return;
      const [title, sentence] = EXPORT_FAILURES[format];
      await viewModel.runAction(
        'export',
        async () => {
          const { loadTruckOwnerReportExportPayload, shareOwnerReport } = await files.load();
          const payload = await loadTruckOwnerReportExportPayload(token, owner.id, shown, shown.days);
          const report = {
            root: payload.rootRec,
            ownerName: owner.name,
            fromDate: shown.days.from,
            toDate: shown.days.to,
            ownerTrucks: payload.ownerTrucks,
          };
          const options = format === 'excel' ? { reportTitle: 'Truck Owners Report' } : {};
          await shareOwnerReport(format, report, truckOwnerReportExportLabel(owner.name), options);
          hapticSuccess();
          return undefined;
        },
        (error) => [title, fileExportErrorMessage(error, sentence)],
        format,
      );
    },
    async exportFullReportZip() {
      let outcome: ZipExportResult | undefined;
      do {
        outcome = undefined;
        const shown = getState().report.value;
        if (!shown) return;
        await viewModel.runAction(
          'export',
          async () => {
            outcome = await shareFullReportZip(token, owner, shown, (zipProgress) => setState({ zipProgress }));
            return undefined;
          },
          'Full Report ZIP failed',
          'zip',
        );
      } while (outcome && (await showZipExportResult(outcome)));
    },
  };
}
