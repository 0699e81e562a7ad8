import { createStoredDraft } from '@/core/requests/storedDraft';

import type { ServiceRequestProps } from '../driverPanels';
import type { DriverServiceInternals, ServiceJobDraft } from './driverServiceInternals';
import { SERVICE_URGENCIES } from './serviceRequest';

type Trip = Pick<ServiceRequestProps, 'truckId' | 'tripId'>;

/** Saves the job that the driver is typing on the phone, until it has been added to the list. */
export function createServiceJobDraftStorage({ token, viewModel }: DriverServiceInternals, { truckId, tripId }: Trip) {
  const { getState, setState } = viewModel.store;
  const stored = createStoredDraft(`harbo.serviceDraft.${truckId || 'none'}.${tripId || 'none'}`, token);
  let restored: Promise<unknown> = Promise.resolve();

  async function save(): Promise<void> {
    await restored;
    const { draft } = getState();
    await (draft.description ? stored.save({ ...draft }) : stored.remove());
  }

  return {
    async restore(): Promise<void> {
      restored = (async () => {
        const kept = await stored.read();
        // Doesn't overwrite what the driver has typed meanwhile.
        if (!kept || getState().draft.description) return;
        const urgency = SERVICE_URGENCIES.find(({ value }) => value === kept.urgency)?.value ?? 'normal';
        setState({ draft: { description: typeof kept.description === 'string' ? kept.description : '', urgency } });
      })();
      await restored;
    },
    type(part: Partial<ServiceJobDraft>): void {
      setState(({ draft }) => ({ draft: { ...draft, ...part } }));
      void save();
    },
  };
}
