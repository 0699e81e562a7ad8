import { runInSlices } from '@/core/actions/runInSlices';
import { parseApiError } from '@/core/http/errorSentences';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { sendFinancialExportZipEmail } from '@/core/server-calls/reportMailCalls';
import { countWithNoun } from '@/core/text/countWithNoun';
import { showAlert } from '@/platform/dialogs';
import { FINANCIAL_EXPORT_REGISTRATION_TAG } from '@/records/expenses/registrationExport';
import { FINANCIAL_EXPORT_FROM_EMAIL, FINANCIAL_EXPORT_FROM_NAME } from '@/reports/sharing/mailSettings';
import { safeExportFileName } from '@/reports/writers/exportNames';
import type { ReportWorkbookFile } from '@/reports/writers/reportModel';
import { lazyCode } from '@/ui/lazy/lazyCode';
import { type ExportViewModelState, isExportSelectionLoaded, type LoadedCosts } from './exportState';
import type { ExportViewModel } from './exportViewModel';
import type { LedgerSettingsState } from './ledgerSettingsStore';

const exportFiles = lazyCode(() => import('./exportFiles'));

const FILE_BASE = 'financial-export-by-registration';
const LONGEST_NAME = 40;
const NOTHING_MATCHED =
  'No expense rows matched the selected registrations in the loaded data. Check your date range and tap Load data.';
const HISTORY_MISSING =
  "Couldn't load the truck history. Costs of trucks that changed their registration name may be in the wrong workbook.";

export interface ZipExportOptions extends Pick<LedgerSettingsState, 'settings' | 'resolve'> {
  readonly moduleTitle: string;
}

interface ExportedFiles {
  readonly files: readonly ReportWorkbookFile[];
  /** The registration names that have a workbook. */
  readonly names: readonly string[];
  readonly withCosts: number;
  /** Warnings for the user, for example about missing costs. */
  readonly notes: readonly string[];
}

/** Tells the user what to do before exporting. Null if everything is ready. */
export function exportNotReadyMessage(state: ExportViewModelState): string | null {
  const { choice, isLoading, loaded } = state;
  if (choice.names.length === 0) return 'Add at least one registration name first.';
  if (!choice.from.trim() && !choice.to.trim()) return 'Set a From / To date range, then tap Load data.';
  if (isLoading) return 'Loading is still in progress. Wait for “Complete loading” before exporting.';
  if (!isExportSelectionLoaded(state)) {
    return 'Tap Load data after choosing registrations and dates. Wait for “Complete loading”.';
  }
  if (!loaded?.rows.length) {
    const nothing = 'No expense lines in this date range for the selected registrations.';
    return [loaded?.incomplete.length ? '' : nothing, ...(loaded ? incompleteLoadWarnings(loaded) : [])]
      .filter(Boolean)
      .join('\n\n');
  }
  return null;
}

/** Warnings about missing workbooks, and about costs under a wrong registration name. */
export function incompleteLoadWarnings({ incomplete, isHistoryMissing }: LoadedCosts): readonly string[] {
  return [
    incomplete.length > 0
      ? `Couldn't load all costs of ${incomplete.join(', ')}. There is no workbook for ${incomplete.length === 1 ? 'this registration' : 'these registrations'}. Tap Load data to try again.`
      : '',
    isHistoryMissing ? HISTORY_MISSING : '',
  ].filter(Boolean);
}

/** Builds a workbook for each name whose costs are complete, even if it has none. */
export async function buildFinancialExportZipFiles(
  loaded: LoadedCosts,
  heads: ZipExportOptions,
): Promise<ExportedFiles> {
  const { buildFinancialExportRegistrationWorkbook } = await exportFiles.load();
  const { choice, rows, incomplete } = loaded;
  const byName = new Map<string, JsonRecord[]>(choice.names.map((name) => [name, []]));
  for (const row of rows) byName.get(fieldText(row[FINANCIAL_EXPORT_REGISTRATION_TAG]))?.push(row);

  const names = choice.names.filter((name) => !incomplete.includes(name));
  const files: ReportWorkbookFile[] = [];
  for (const registrationName of names) {
    const { sheets } = await runInSlices(
      buildFinancialExportRegistrationWorkbook({
        registrationName,
        rows: byName.get(registrationName) ?? [],
        categoryOrder: heads.settings.categories,
        ledgerResolver: heads.resolve,
        dateFrom: choice.from.trim(),
        dateTo: choice.to.trim(),
        moduleTitle: heads.moduleTitle,
      }),
    );
    const name = safeExportFileName(registrationName.replace(/[[\]*?:\\/]/g, ''), LONGEST_NAME);
    files.push({ name, sheets });
  }
  const withCosts = names.filter((name) => byName.get(name)?.length).length;
  return { files, names, withCosts, notes: incompleteLoadWarnings(loaded) };
}

/** Opens the share sheet with the ZIP. Browsers download it instead. */
export async function runZipExport(viewModel: ExportViewModel, heads: ZipExportOptions): Promise<void> {
  await whileExporting(viewModel, async (loaded) => {
    try {
      const { files, withCosts, notes } = await buildFinancialExportZipFiles(loaded, heads);
      if (withCosts === 0) return await tell('ZIP export', files.length > 0 && NOTHING_MATCHED, notes);
      const { shareReportXlsxZip } = await exportFiles.load();
      await shareReportXlsxZip(files, FILE_BASE);
      const done = `ZIP downloaded with ${countWithNoun(files.length, 'Excel file')} (${withCosts} with expense lines). Each file has Summary + one sheet per category.`;
      await tell('Export successful', done, notes);
    } catch (error) {
      await showAlert('ZIP export failed', parseApiError(error, "Couldn't create the ZIP."));
    }
  });
}

/** Sends the ZIP by email through the server. If that fails, opens the user's own email app. */
export async function runZipEmailShare(viewModel: ExportViewModel, heads: ZipExportOptions): Promise<void> {
  await whileExporting(viewModel, async (loaded) => {
    const { token, store } = viewModel;
    const { recipients } = store.getState();
    if (recipients.length === 0) {
      return showAlert('Share by email', 'Add at least one email — pick a contact or type an address.');
    }
    if (!token) return showAlert('Share by email', 'Sign in again to send email from the server.');
    try {
      const { files, names, withCosts, notes } = await buildFinancialExportZipFiles(loaded, heads);
      if (withCosts === 0) return await tell('Share by email', files.length > 0 && NOTHING_MATCHED, notes);
      const { buildReportXlsxZipBytes, bytesToBase64, shareReportXlsxZipByEmail } = await exportFiles.load();
      const { from, to } = loaded.choice;
      const subject = `Financial export — ${countWithNoun(names.length, 'registration')}`;
      const body = [
        `Financial export ZIP (${names.join(', ')}).`,
        `Date range: ${from.trim() || '…'} → ${to.trim() || '…'}.`,
        '',
        `— ${FINANCIAL_EXPORT_FROM_NAME}`,
        FINANCIAL_EXPORT_FROM_EMAIL,
      ].join('\n');
      const { bytes, filename } = await buildReportXlsxZipBytes(files, FILE_BASE);
      const mail = { recipients, subject, body, filename, zip_base64: bytesToBase64(bytes) };
      const [sent] = await Promise.allSettled([sendFinancialExportZipEmail(token, mail)]);
      if (sent.status === 'fulfilled') {
        const sender = fieldText(sent.value.from) || FINANCIAL_EXPORT_FROM_EMAIL;
        return await tell('Email sent', `Sent from ${sender} to ${recipients.join(', ')} with ZIP attached.`, notes);
      }
      await shareReportXlsxZipByEmail({ recipients, files, fileBase: FILE_BASE, subject, body });
      const reason = isUnconfirmedWriteError(sent.reason)
        ? 'The email may have been sent already.'
        : 'Server send was unavailable.';
      const advice = `Your email app should open — send from ${FINANCIAL_EXPORT_FROM_EMAIL} and attach the downloaded ZIP.`;
      await tell('Email prepared', `${reason} ${advice}`, notes);
    } catch (error) {
      await showAlert('Share by email failed', parseApiError(error, "Couldn't create the ZIP."));
    }
  });
}

/** Runs one export at a time, and only if the loaded costs match the current choice. */
async function whileExporting({ store }: ExportViewModel, run: (loaded: LoadedCosts) => Promise<void>): Promise<void> {
  const state = store.getState();
  if (state.isExporting) return;
  const problem = exportNotReadyMessage(state);
  if (problem !== null || !state.loaded) return showAlert('ZIP export', problem ?? '');
  store.setState({ isExporting: true });
  try {
    await run(state.loaded);
  } finally {
    store.setState({ isExporting: false });
  }
}

function tell(title: string, message: string | false, notes: readonly string[]): Promise<void> {
  return showAlert(title, joinFilled([message, ...notes], '\n\n'));
}
