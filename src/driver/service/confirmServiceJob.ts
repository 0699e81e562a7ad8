import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import type { DriverText } from '@/core/language/driverTexts';
import { formatRequestFailure } from '@/core/requests/formatRequestFailure';

import type { DriverServiceInternals } from './driverServiceInternals';

/** Saves whether the driver says that a job is done. A failure is shown on that job's card. */
export async function confirmServiceJob(
  { token, viewModel, reload, show, typeReason }: DriverServiceInternals,
  jobId: string,
  isResolved: boolean,
  t: DriverText,
): Promise<void> {
  const { getState, setState } = viewModel.store;
  const { current, reasons } = getState();
  if (!current) return;
  const reason = reasons[jobId] ?? '';
  const tell = (text: string) =>
    setState(({ toldOn }) => ({ toldOn: { ...toldOn, [jobId]: { text, isError: true } } }));
  const failure = (error: unknown) =>
    formatRequestFailure(error, t, [
      'Tiki yako haikuhifadhiwa. Tiki ya fundi haijabadilika. Bonyeza tena.',
      'Driver tick was not saved. Mechanic completion was not changed.',
    ]);
  await viewModel.runAction(
    `tick ${jobId}`,
    async () => {
      tell('');
      const path = apiPath`/fleet/service-requests/${current.id}/items/${jobId}/driver-confirm`;
      const body = isResolved ? { resolved: true } : { resolved: false, reason: reason.trim() || 'Not fixed' };
      try {
        await mutateAuthedResource('POST', path, token, body).then(show, async (error: unknown) => {
          if (!isUnconfirmedWriteError(error)) throw error;
          // The answer was lost. The reloaded list shows whether the tick was saved.
          const now = (await reload()).find(({ id }) => id === current.id);
          if (!now || now.items.some((job) => job.id === jobId && job.canDriverTick)) throw error;
        });
        if (getState().reasons[jobId] === reason) typeReason(jobId, '');
      } catch (error) {
        tell(failure(error));
      }
      return undefined;
    },
    failure,
  );
}
