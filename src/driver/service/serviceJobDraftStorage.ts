import { createStoredDraft } from '@/core/requests/storedDraft';

import type { ServiceRequestProps } from '../driverPanels';
import type { DriverServiceInternals, ServiceJobDraft } from './driverServiceInternals';
import { SERVICE_URGENCIES } from './serviceRequest';

type Trip = Pick<ServiceRequestProps, 'truckId' | 'tripId'>;

/** Saves the job that the driver is typing on the phone, until it has been added to the list. */
export function createServiceJobDraftStorage({ token, viewModel }: DriverServiceInternals, { truckId, tripId }: Trip) {
  const { getState, setState } = viewModel.store;
  const draftOf = (trip: string | null) =>
    createStoredDraft(`harbo.serviceDraft.${truckId || 'none'}.${trip || 'none'}`, token);
  let stored = draftOf(tripId);
  let restored: Promise<unknown> = Promise.resolve();

  async function save(): Promise<void> {
    await restored;
    const { draft } = getState();
    await (draft.description ? stored.save({ ...draft }) : stored.remove());
  }

  async function bringBack(trip: string | null): Promise<void> {
    const earlier = stored;
    stored = draftOf(trip);
    const kept = await stored.read();
    const { draft } = getState();
    if (draft.description) {
      // The driver has typed this meanwhile, perhaps before the present trip was loaded.
      await earlier.remove();
      await stored.save({ ...draft });
      return;
    }
    if (!kept) return;
    const urgency = SERVICE_URGENCIES.find(({ value }) => value === kept.urgency)?.value ?? 'normal';
    setState({ draft: { description: typeof kept.description === 'string' ? kept.description : '', urgency } });
  }

  return {
    async restore(trip: string | null): Promise<void> {
      restored = bringBack(trip);
      await restored;
    },
    type(part: Partial<ServiceJobDraft>): void {
      setState(({ draft }) => ({ draft: { ...draft, ...part } }));
      void save();
    },
  };
}
