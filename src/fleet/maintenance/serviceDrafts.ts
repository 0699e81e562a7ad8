import { createLatestGate } from '@/core/actions/latestGate';
import { createOnce } from '@/core/desks/postOnce';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

import { asList } from './maintenanceVehicle';
import type { ServiceHistoryRow } from './serviceHistory';
import { formOfService, readOpenRoute, serviceBody, serviceComplaint } from './serviceRecord';
import { freshRecord, KEPT, type ServiceRoom, STEP } from './serviceRoom';

export const DRAFT = 'service draft';

/** Which record is open, and how its draft is stored. */
export function createServiceDrafts({ fleet, store, keep }: ServiceRoom) {
  const { token, tell } = fleet;
  const { getState, setState } = store;
  const routesGate = createLatestGate();

  async function loadTruckOpenRoutes(): Promise<void> {
    const pass = routesGate.enter();
    const { vehicle } = fleet.store.getState();
    setState({ routes: [] });
    if (vehicle?.kind !== 'truck') return;
    const reply = await fetchAuthedResource(apiPath`/fleet/vehicles/${vehicle.id}/open-routes`, token).catch(() => []);
    if (pass.current) setState({ routes: asList(reply).map(readOpenRoute) });
  }

  /** Fills the form with a stored service, and chooses its vehicle. */
  function show(row: ServiceHistoryRow, service: JsonRecord, isLocked: boolean): void {
    const { vehicles, suppliers, orders, stock } = fleet.store.getState();
    const { form, untold } = formOfService(service, {
      supplier: (id) => suppliers.value?.find((option) => String(option.id) === id)?.label ?? '',
      sourceRef: (id) => [...orders, ...stock].find((option) => option.id === id)?.label ?? '',
    });
    const vehicle = vehicles.value?.find(({ plate }) => plate !== '' && plate === row.plate) ?? null;
    fleet.store.setState({ vehicle, section: 'service' });
    const record = { ...freshRecord(), id: row.id, saved: form, untold, lacksVehicle: !vehicle, isLocked };
    setState({ form, record, decisions: [] });
    void loadTruckOpenRoutes();
  }

  return {
    vehicleChosen(): void {
      void loadTruckOpenRoutes();
      // Without a vehicle nothing can be saved; the next one says whose record it is.
      if (!fleet.store.getState().vehicle) return;
      setState(({ record, form }) =>
        record.lacksVehicle
          ? { record: { ...record, lacksVehicle: false }, decisions: [] }
          : { record: freshRecord(), form: { ...form, routeId: '', odometer: '' }, decisions: [] },
      );
    },

    async saveService(): Promise<void> {
      const { form, record, routes } = getState();
      if (record.isPosted) return tell('This record is posted. Choose the vehicle again to start a new one.');
      const { vehicle } = fleet.store.getState();
      const complaint = serviceComplaint(form, vehicle, routes);
      if (complaint || !vehicle) return tell(complaint ?? '');
      const body = serviceBody(form, vehicle, routes, record.untold);
      const update = (id: string) => mutateAuthedResource('PUT', apiPath`/fleet/services/${id}`, token, body);
      const create = () =>
        createOnce(token, '/fleet/services', {
          body,
          form: record.opening,
          correct(id) {
            keep(record.opening, { id });
            return update(id);
          },
        });
      await fleet.press(
        DRAFT,
        async () => {
          if (record.id) await update(record.id);
          keep(record.opening, { id: record.id || (await create()), saved: form });
          const done = record.id ? 'Draft updated.' : 'Draft saved.';
          return `${done} No expense or payment was created.`;
        },
        (error) => parseApiError(error, 'The service was not saved.') + KEPT,
      );
    },

    async openServiceDraft(row: ServiceHistoryRow, mayReview: boolean): Promise<boolean> {
      const isDraft = row.status === 'draft' || row.status === 'rejected';
      if (!isDraft && !(mayReview && row.status !== 'posted')) return false;
      const { opening } = getState().record;
      let isOpen = false;
      const open = async () => {
        const reply = await fetchAuthedResource(apiPath`/fleet/services/${row.id}`, token);
        if (getState().record.opening !== opening) return undefined;
        show(row, isJsonRecord(reply) ? reply : {}, !isDraft);
        isOpen = true;
        return isDraft
          ? 'Draft loaded. Saving again updates this draft and does not create an expense.'
          : 'Record loaded for review. Its lines stay as they were sent.';
      };
      await fleet.press(STEP, open, 'The draft could not be opened.');
      return isOpen;
    },
  };
}
