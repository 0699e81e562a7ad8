import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedBinary, mutateAuthedResource } from '@/core/http/authedCalls';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import type { DriverText } from '@/core/language/driverTexts';
import { formatRequestFailure } from '@/core/requests/formatRequestFailure';
import { sendWaitingPhotos } from '@/records/breakdowns/breakdownPhotos';

import type { BreakdownsInternals } from './breakdownsInternals';

/** What the driver can do with a report that the office has received. */
export function createBreakdownReportActions({ token, viewModel, reload, typeReason }: BreakdownsInternals) {
  const { getState, setState } = viewModel.store;

  /** Runs an action on a report. A failure is shown on that report's card. */
  async function onReport(
    id: string,
    subject: string,
    work: () => Promise<unknown>,
    failure: (error: unknown) => string,
  ): Promise<void> {
    const tell = (text: string) => setState(({ toldOn }) => ({ toldOn: { ...toldOn, [id]: { text, isError: true } } }));
    await viewModel.runAction(
      `${subject} ${id}`,
      async () => {
        tell('');
        await work().catch((error) => tell(failure(error)));
        return undefined;
      },
      failure,
    );
  }

  async function confirm(id: string, isResolved: boolean): Promise<void> {
    const typed = getState().reasons[id] ?? '';
    const reason = isResolved ? '' : typed.trim() || 'Problem remains';
    try {
      const path = apiPath`/fleet/faults/${id}/driver-confirm`;
      await mutateAuthedResource('POST', path, token, { resolved: isResolved, reason });
    } catch (error) {
      if (!isUnconfirmedWriteError(error)) throw error;
      // The answer was lost. The reloaded report shows whether the driver's decision was saved.
      await reload();
      if (getState().reports.value?.some((report) => report.id === id && report.awaitsDriver)) throw error;
    }
    if (getState().reasons[id] === typed) typeReason(id, '');
  }

  return {
    typeReason,
    sendPhotos: (id: string, t: DriverText) =>
      onReport(
        id,
        'photos',
        () => sendWaitingPhotos(token, id),
        (error) =>
          formatRequestFailure(error, t, [
            'Picha bado hazijafika ofisini. Zimehifadhiwa kwenye simu hii. Zitume tena.',
            "The photos haven't reached the office yet. They are saved on this phone. Send them again.",
          ]),
      ),
    decide: (id: string, isResolved: boolean, t: DriverText) =>
      onReport(
        id,
        'decision',
        () => confirm(id, isResolved),
        (error) =>
          formatRequestFailure(error, t, [
            'Jibu lako halikufika ofisini. Bonyeza tena.',
            'Confirmation was not saved.',
          ]),
      ),
    sharePdf: (id: string, t: DriverText) =>
      onReport(
        id,
        'pdf',
        () => shareReportPdf(token, id),
        (error) =>
          formatRequestFailure(error, t, [
            'Hatukuweza kufungua PDF ya ripoti. Hakuna kingine kilichotumwa. Jaribu tena.',
            'The report PDF could not be opened. Nothing else was submitted.',
          ]),
      ),
  };
}

async function shareReportPdf(token: string, id: string): Promise<void> {
  const [{ bytes }, { bytesToBase64 }, { shareAttachmentFromBase64 }] = await Promise.all([
    fetchAuthedBinary(apiPath`/fleet/faults/${id}/export.pdf`, token),
    import('@/reports/writers/base64'),
    import('@/reports/writers/fileHandoff'),
  ]);
  await shareAttachmentFromBase64(bytesToBase64(bytes), `breakdown-${id}.pdf`, 'application/pdf', {
    reportTitle: 'Share breakdown report',
    shareTarget: 'default',
  });
}
