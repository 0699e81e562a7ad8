import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { ChangedByColleagueError } from '@/core/json/mergeWithLatest';
import { mergeFormWithLatest, requireLatestRecord } from '@/core/view-models/mergeFormWithLatest';
import { createOnce } from '@/core/view-models/postOnce';

import { asList } from './maintenanceVehicle';
import {
  createNewServiceRecord,
  LINES_KEPT_NOTE,
  type OpenServiceRecord,
  SERVICE_STEP_BUSY_KEY,
  type ServiceFormInternals,
} from './serviceFormInternals';
import { buildServiceFormParts } from './serviceFormParts';
import type { ServiceHistoryRow } from './serviceHistory';
import {
  buildServiceBody,
  readOpenRouteRow,
  readServiceForm,
  type ServiceFormValues,
  validateServiceForm,
} from './serviceRecord';

export const SERVICE_DRAFT_BUSY_KEY = 'service draft';

export function createServiceDraftActions({ fleet, store, keep }: ServiceFormInternals) {
  const { token, tell } = fleet;
  const { getState, setState } = store;
  const routesGate = createLatestRequestGuard();

  async function loadTruckOpenRoutes(): Promise<void> {
    const pass = routesGate.enter();
    const { vehicle } = fleet.store.getState();
    setState({ routes: [] });
    if (vehicle?.kind !== 'truck') return;
    const reply = await fetchAuthedResource(apiPath`/fleet/vehicles/${vehicle.id}/open-routes`, token).catch(() => []);
    if (pass.current) setState({ routes: asList(reply).map(readOpenRouteRow) });
  }

  function readService(reply: unknown) {
    const { suppliers, orders, stock } = fleet.store.getState();
    return readServiceForm(isJsonRecord(reply) ? reply : {}, {
      supplier: (id) => suppliers.value?.find((option) => String(option.id) === id)?.label ?? '',
      sourceRef: (id) => [...orders, ...stock].find((option) => option.id === id)?.label ?? '',
    });
  }

  /** Shows a saved service in the form, and selects its vehicle. */
  function show(row: ServiceHistoryRow, service: unknown, isLocked: boolean): void {
    const { vehicles } = fleet.store.getState();
    const { form, untold } = readService(service);
    const vehicle = vehicles.value?.find(({ plate }) => plate !== '' && plate === row.plate) ?? null;
    fleet.store.setState({ vehicle, section: 'service' });
    const record = { ...createNewServiceRecord(), id: row.id, saved: form, untold, lacksVehicle: !vehicle, isLocked };
    setState({ form, record, decisions: [] });
    void loadTruckOpenRoutes();
  }

  /** Returns the user's input, merged with what colleagues have changed in the draft since it was opened. */
  async function withLatest(
    typed: ServiceFormValues,
    { id, opening, saved }: OpenServiceRecord,
  ): Promise<ServiceFormValues> {
    if (!saved) return typed;
    const stored = readService(await requireLatestRecord(fetchAuthedResource(apiPath`/fleet/services/${id}`, token)));
    const unknown = Object.fromEntries([...stored.untold].map((field) => [field, saved[field]]));
    const latest = { ...stored.form, ...unknown };
    const parts = buildServiceFormParts(getState().routes);
    const merged = mergeFormWithLatest(parts, { opened: saved, typed, latest });
    setState(({ record, form }) => {
      if (record.opening !== opening) return {};
      // The user may have typed more while the draft was loading.
      const now = form === typed ? merged : mergeFormWithLatest(parts, { opened: saved, typed: form, latest });
      return { form: now.form, record: { ...record, saved: latest } };
    });
    merged.requireNoClash();
    return merged.form;
  }

  return {
    vehicleChosen(): void {
      void loadTruckOpenRoutes();
      // The record stays open until the next vehicle is chosen, because nothing can be saved without a vehicle.
      if (!fleet.store.getState().vehicle) return;
      setState(({ record, form }) =>
        record.lacksVehicle
          ? { record: { ...record, lacksVehicle: false }, decisions: [] }
          : { record: createNewServiceRecord(), form: { ...form, routeId: '', odometer: '' }, decisions: [] },
      );
    },

    async saveService(): Promise<void> {
      const { form, record, routes } = getState();
      if (record.isPosted)
        return tell("This record is posted and can't be changed. Choose the vehicle again to start a new one.");
      const { vehicle } = fleet.store.getState();
      const complaint = validateServiceForm(form, vehicle, routes);
      if (complaint || !vehicle) return tell(complaint ?? '');
      const bodyOf = (sent: ServiceFormValues) => buildServiceBody(sent, vehicle, routes, record.untold);
      const update = (id: string, sent: ServiceFormValues) =>
        mutateAuthedResource('PUT', apiPath`/fleet/services/${id}`, token, bodyOf(sent));
      const create = () =>
        createOnce(token, '/fleet/services', {
          body: bodyOf(form),
          form: record.opening,
          correct(id) {
            keep(record.opening, { id });
            return update(id, form);
          },
        });
      await fleet.runAction(
        SERVICE_DRAFT_BUSY_KEY,
        async () => {
          const sent = record.id ? await withLatest(form, record) : form;
          if (record.id) await update(record.id, sent);
          keep(record.opening, { id: record.id || (await create()), saved: sent });
          const done = record.id ? 'Draft updated.' : 'Draft saved.';
          return `${done} No expense or payment was created.`;
        },
        (error) =>
          error instanceof ChangedByColleagueError
            ? error.message
            : parseApiError(error, 'The service was not saved.') + LINES_KEPT_NOTE,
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
        show(row, reply, !isDraft);
        isOpen = true;
        return isDraft
          ? 'Draft loaded. Saving again updates this draft and does not create an expense.'
          : "Record opened for review. Its items can't be changed.";
      };
      await fleet.runAction(SERVICE_STEP_BUSY_KEY, open, 'The draft could not be opened.');
      return isOpen;
    },
  };
}
