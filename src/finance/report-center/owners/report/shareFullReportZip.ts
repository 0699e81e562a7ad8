/*
 * Builds and shares the ZIP of an owner's full report, and turns every ending but a lost session
 * into a message for the user. The export code is loaded on demand, then the owner's payload is
 * fetched, and its root record and trucks are passed on to the ZIP builder. Progress goes to the
 * caller's callback as text. The result can be handed to the dialog function, whose answer tells
 * the caller whether to run the export again.
 */
import { createSessionCheck } from '@/core/http/sessionEpoch';
import { showChoiceDialog } from '@/platform/dialogs';
import { hapticSuccess } from '@/platform/vibration';
import type { OwnerFullReport } from '@/reports/owners/full-report/ownerFullReport';
import { fileExportErrorMessage } from '@/reports/writers/fileExportError';
import { lazyCode } from '@/ui/lazy/lazyCode';

import type { OwnerReportWithPeriod, ReportedOwner } from './ownerReportViewModel';

/** The message that tells the user how the export ended. */
export interface ZipExportResult {
  readonly title: string;
  readonly sentence: string;
  /**
   * True after a failure and also after a partial ZIP, which was built but lacks some data.
   */
  readonly mayRetry: boolean;
}

/**
 * Both modules are imported side by side when load() is first needed, so opening the screen
 * doesn't have to wait for the export code.
 */
const files = lazyCode(async () => {
  const [{ loadTruckOwnerReportExportPayload }, { shareTruckOwnerFullReportZip }] = await Promise.all([
    import('@/reports/owners/ownerExportPayload'),
    import('@/reports/owners/full-report/ownerFullReport'),
  ]);
  return { loadTruckOwnerReportExportPayload, shareTruckOwnerFullReportZip };
});

/**
 * Limits the lines in the dialog. With 8 warnings, the heading says 8 and the first 5 are listed.
 */
const MOST_WARNINGS = 5;

/** Exports the owner's full report, with a workbook for each truck. Throws only if the session has ended. */
export async function shareFullReportZip(
  token: string,
  owner: ReportedOwner,
  { days, ...report }: OwnerReportWithPeriod,
  tellProgress: (text: string) => void,
): Promise<ZipExportResult> {
  // Must be created before the first await, so that it stands for the session in which the export
  // began.
  const checkSession = createSessionCheck();
  try {
    tellProgress('Preparing…');
    const { loadTruckOwnerReportExportPayload, shareTruckOwnerFullReportZip } = await files.load();
    const { rootRec, ownerTrucks } = await loadTruckOwnerReportExportPayload(token, owner.id, report, days);
    const shared = await shareTruckOwnerFullReportZip({
      token,
      ownerId: owner.id,
      ownerName: owner.name || 'Truck_owner',
      root: rootRec,
      ownerTrucks,
      fromDate: days.from,
      toDate: days.to,
      // Gives a text such as "Trucks (2/7)" if the phase is "Trucks".
      onProgress: ({ phase, done, total }) => tellProgress(`${phase} (${done}/${total})`),
    });
    hapticSuccess();
    return outcomeOf(shared);
  } catch (error) {
    // Comes first because it throws if the session has ended. The user then gets no failure
    // message with an offer to retry.
    checkSession();
    const sentence = fileExportErrorMessage(error, 'Could not build or share the ZIP. Retry.');
    return { title: 'Full Report ZIP failed', sentence, mayRetry: true };
  } finally {
    // Runs on success, on failure and when the session check throws, so no old progress text stays
    // on the screen.
    tellProgress('');
  }
}

/** Returns true if the user chose "Retry". */
export async function showZipExportResult({ title, sentence, mayRetry }: ZipExportResult): Promise<boolean> {
  return showChoiceDialog(title, sentence, [
    { label: 'OK', value: false, tone: 'cancel' },
    ...(mayRetry ? [{ label: 'Retry', value: true }] : []),
  ]);
}

function outcomeOf({
  partial,
  truckCount,
  tripCount,
  warnings,
  paymentFetchFailures,
}: OwnerFullReport): ZipExportResult {
  const held = `Owner_Summary.xlsx plus ${truckCount} truck workbook(s), ${tripCount} trip sheet(s)`;
  const told = warnings.slice(0, MOST_WARNINGS).join('\n');
  const notes = warnings.length > 0 ? `\n\nWarnings (${warnings.length}):\n${told}` : '';
  // A partial export takes the other path: its title and sentence say so, and it may be retried.
  if (!partial)
    return { title: 'Full Report ZIP ready', sentence: `Downloaded ${held} total.${notes}`, mayRetry: false };
  const failures =
    paymentFetchFailures > 0
      ? `\n\nFailed to fetch: ${paymentFetchFailures} payment detail row(s). Distinct from Not recorded.`
      : '';
  return {
    title: 'Full Report ZIP — PARTIAL',
    sentence: `Built ${held}. This is NOT a full-report PASS.${failures}${notes}`,
    mayRetry: true,
  };
}
