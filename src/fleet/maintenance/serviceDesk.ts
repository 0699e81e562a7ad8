import { createStore, type StoreApi } from 'zustand/vanilla';

import { createLatestGate } from '@/core/actions/latestGate';
import { createOnce } from '@/core/desks/postOnce';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { newRequestKey } from '@/core/http/submissionKey';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { UNREADABLE_AMOUNT } from '@/core/money/amountTyping';
import { formatWhole } from '@/core/money/moneyText';

import type { FleetDesk } from './fleetDesk';
import { asList } from './maintenanceVehicle';
import type { ServiceHistoryRow } from './serviceHistory';
import { missingExternalSupplierMessage } from './serviceLines';
import {
  costingBody,
  emptyServiceForm,
  formOfService,
  hasUnreadableNumber,
  type OpenRouteRow,
  readOpenRoute,
  type ServiceForm,
  serviceBody,
  serviceComplaint,
  type Untold,
} from './serviceRecord';

/** The stored record that the form belongs to. */
export interface OpenService {
  /** Empty until it has been saved. */
  readonly id: string;
  /** Tells this record from the ones before and after it, also before it has an id. */
  readonly opening: string;
  /** The form as it was stored; anything else is still to be saved. */
  readonly saved: ServiceForm | null;
  readonly untold: ReadonlySet<Untold>;
  /** It was opened without its vehicle: the next one chosen is its own. */
  readonly lacksVehicle: boolean;
  /** Waits for somebody's approval or posting: its words stay. */
  readonly isLocked: boolean;
  readonly isPosted: boolean;
  readonly postedIds: readonly string[];
}

export interface ServiceState {
  readonly form: ServiceForm;
  readonly record: OpenService;
  readonly routes: readonly OpenRouteRow[];
  /** Lines of the last preview. */
  readonly decisions: readonly string[];
}

export type ServiceStep = 'submit' | 'approve' | 'reject';

export interface ServiceDesk {
  readonly store: StoreApi<ServiceState>;
  change(changes: Partial<ServiceForm>): void;
  /** Another vehicle, or the same one again, starts another record. */
  vehicleChosen(): void;
  saveService(): Promise<void>;
  previewServiceCosting(): Promise<void>;
  /** Gives false when the row stays closed. */
  openServiceDraft(row: ServiceHistoryRow, mayReview: boolean): Promise<boolean>;
  takeStep(step: ServiceStep): Promise<void>;
  postServiceExpense(): Promise<void>;
}

/** What is worked on while the draft is saved, and while it takes a step. */
export const DRAFT = 'service draft';
export const STEP = 'service step';

const KEPT = ' Entered lines were kept.';
const SAVE_FIRST = `Save the changes first.${KEPT}`;

const STEPS: Readonly<
  Record<ServiceStep, { readonly body: JsonRecord; readonly done: string; readonly failed: string }>
> = {
  submit: { body: {}, done: 'Sent for approval. No money moved.', failed: 'Not submitted.' },
  approve: { body: {}, done: 'Approved. No expense yet.', failed: 'Not approved.' },
  reject: {
    body: { reason: 'Rejected after review' },
    done: 'Rejected. No expense was created.',
    failed: 'Not rejected.',
  },
};

export function createServiceDesk(fleet: FleetDesk): ServiceDesk {
  const { token, tell } = fleet;
  const freshRecord = (): OpenService => ({
    id: '',
    opening: newRequestKey(),
    saved: null,
    untold: new Set(),
    lacksVehicle: false,
    isLocked: false,
    isPosted: false,
    postedIds: [],
  });
  const store = createStore<ServiceState>(() => ({
    form: emptyServiceForm(),
    record: freshRecord(),
    routes: [],
    decisions: [],
  }));
  const { getState, setState } = store;
  const routesGate = createLatestGate();

  /** Changes the record only while it is still the open one. */
  const keep = (opening: string, changes: Partial<OpenService>) =>
    setState(({ record }) => (record.opening === opening ? { record: { ...record, ...changes } } : {}));

  async function loadTruckOpenRoutes(): Promise<void> {
    const pass = routesGate.enter();
    const { vehicle } = fleet.store.getState();
    setState({ routes: [] });
    if (vehicle?.kind !== 'truck') return;
    const reply = await fetchAuthedResource(apiPath`/fleet/vehicles/${vehicle.id}/open-routes`, token).catch(() => []);
    if (pass.current) setState({ routes: asList(reply).map(readOpenRoute) });
  }

  /** The id of the stored record; null when it isn't the form's words that would be worked on. */
  function storedRecord(): OpenService | null {
    const { record, form } = getState();
    if (form === record.saved) return record;
    tell(SAVE_FIRST);
    return null;
  }

  return {
    store,

    change: (changes) => setState(({ form }) => ({ form: { ...form, ...changes } })),

    vehicleChosen() {
      void loadTruckOpenRoutes();
      // Without a vehicle nothing can be saved; the next one says whose record it is.
      if (!fleet.store.getState().vehicle) return;
      setState(({ record, form }) =>
        record.lacksVehicle
          ? { record: { ...record, lacksVehicle: false }, decisions: [] }
          : { record: freshRecord(), form: { ...form, routeId: '', odometer: '' }, decisions: [] },
      );
    },

    async saveService() {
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

    async previewServiceCosting() {
      const { vehicle } = fleet.store.getState();
      const { form, record } = getState();
      if (!vehicle) return tell(`Select the vehicle first.${KEPT}`);
      if (hasUnreadableNumber(form)) return tell(UNREADABLE_AMOUNT);
      const ask = async () => {
        const body = costingBody(form, vehicle);
        const reply = await mutateAuthedResource('POST', '/fleet/services/preview-costing', token, body);
        if (getState().record.opening !== record.opening) return undefined;
        const preview = isJsonRecord(reply) ? reply : {};
        setState({ decisions: recordsIn(preview.decisions).map(decisionLine) });
        return preview.blocked === true ? `Blocked: ${reasonsOf(preview)}${KEPT}` : costText(preview);
      };
      await fleet.press(STEP, ask, `Costing could not be previewed.${KEPT}`);
    },

    async openServiceDraft(row, mayReview) {
      const isDraft = row.status === 'draft' || row.status === 'rejected';
      if (!isDraft && !(mayReview && row.status !== 'posted')) return false;
      const { opening } = getState().record;
      let isOpen = false;
      const show = async () => {
        const reply = await fetchAuthedResource(apiPath`/fleet/services/${row.id}`, token);
        if (getState().record.opening !== opening) return undefined;
        const { vehicles, suppliers, orders, stock } = fleet.store.getState();
        const { form, untold } = formOfService(isJsonRecord(reply) ? reply : {}, {
          supplier: (id) => suppliers.value?.find((option) => String(option.id) === id)?.label ?? '',
          sourceRef: (id) => [...orders, ...stock].find((option) => option.id === id)?.label ?? '',
        });
        const vehicle = vehicles.value?.find(({ plate }) => plate !== '' && plate === row.plate) ?? null;
        fleet.store.setState({ vehicle, section: 'service' });
        const record = {
          ...freshRecord(),
          id: row.id,
          saved: form,
          untold,
          lacksVehicle: !vehicle,
          isLocked: !isDraft,
        };
        setState({ form, record, decisions: [] });
        void loadTruckOpenRoutes();
        isOpen = true;
        return isDraft
          ? 'Draft loaded. Saving again updates this draft and does not create an expense.'
          : 'Record loaded for review. Its lines stay as they were sent.';
      };
      await fleet.press(STEP, show, 'The draft could not be opened.');
      return isOpen;
    },

    async takeStep(step) {
      const { body, done, failed } = STEPS[step];
      const record = storedRecord();
      if (!record) return;
      const send = async () => {
        await mutateAuthedResource('POST', apiPath`/fleet/services/${record.id}/${step}`, token, body);
        return done;
      };
      await fleet.press(STEP, send, failed);
    },

    async postServiceExpense() {
      const { form } = getState();
      const missing = missingExternalSupplierMessage(form.lines, form.labour, form.other, form.labourSupplier.id);
      if (missing) return tell(missing);
      const record = storedRecord();
      if (!record) return;
      const post = async () => {
        const reply = await mutateAuthedResource('POST', apiPath`/fleet/services/${record.id}/post`, token, {});
        const answer = isJsonRecord(reply) ? reply : {};
        const postedIds = postedIdsOf(answer);
        keep(record.opening, { isPosted: true, postedIds });
        return postedText(answer.duplicate === true, postedIds);
      };
      await fleet.press(STEP, post, 'Expense was not posted.');
    },
  };
}

function decisionLine({ label, item, amount, sourceReference }: JsonRecord): string {
  return [label, item, formatWhole(readableAmount(amount)), sourceReference].map(fieldText).join(' · ');
}

function reasonsOf({ blockReasons }: JsonRecord): string {
  return Array.isArray(blockReasons) ? blockReasons.map(fieldText).join(' ') : '';
}

function costText({ newCost, linkedOnly }: JsonRecord): string {
  const amount = (value: unknown) => formatWhole(readableAmount(value));
  return `Preview only. New cost ${amount(newCost)}. Already posted ${amount(linkedOnly)}. No money moved.`;
}

function postedIdsOf({ expenseIds, monthlyExpenseId, expenseId }: JsonRecord): readonly string[] {
  const ids = Array.isArray(expenseIds) && expenseIds.length > 0 ? expenseIds : [monthlyExpenseId, expenseId];
  return ids.map(fieldText).filter(Boolean);
}

function postedText(isDuplicate: boolean, ids: readonly string[]): string {
  if (isDuplicate) return 'Already posted. No extra expense, stock issue, or payment was created.';
  if (ids.length === 0) return 'Posted. Stock or linked costs only. No extra purchase expense.';
  return `Posted once. Payment stays in Finance. Expense ${ids.join(', ')}.`;
}
