import { createStore, type StoreApi } from 'zustand/vanilla';

import { createLatestGate } from '@/core/actions/latestGate';
import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { isClearRefusal } from '@/core/http/submissionKey';
import { createSendOnce } from '@/core/http/submissionMemory';
import { writeFailureTitle } from '@/core/http/unclearWrite';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { UNREADABLE_AMOUNT } from '@/core/money/amountTyping';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { showAlert } from '@/platform/dialogs';

import {
  type CargoJob,
  type CargoSubcontract,
  type ChargeForm,
  chargeBody,
  type NewCargoJob,
  newJobBody,
  readCargoJobs,
  readWrittenJob,
  type SubcontractForm,
  subcontractBody,
} from './cargoJobs';

export interface CargoState {
  readonly jobs: Loaded<readonly CargoJob[]>;
  readonly selected: CargoJob | null;
  readonly customers: readonly ListChoice[];
  readonly registrations: readonly ListChoice[];
  readonly suppliers: readonly ListChoice[];
  readonly job: NewCargoJob;
  readonly charge: ChargeForm;
  readonly subcontract: SubcontractForm;
  readonly registrationName: string;
  readonly company: string;
  readonly link: { readonly kind: string; readonly recordId: string };
  /** The write that is under way; only one at a time. */
  readonly isBusy: boolean;
}

export interface CargoDesk {
  readonly store: StoreApi<CargoState>;
  load(): void;
  createJob(): Promise<void>;
  refreshJob(job: CargoJob): Promise<void>;
  addCharge(): Promise<void>;
  createRegistrationName(): Promise<void>;
  allocate(): Promise<void>;
  linkRecord(): Promise<void>;
  createInvoice(): Promise<void>;
  recordSubcontractExpense(subcontract: CargoSubcontract): Promise<void>;
}

type Failure = readonly [title: string, fallback: string];

const JOBS = '/cargo-jobs';
const NONE: ListChoice = { id: '', label: '' };
const NAMES = {
  customers: fieldList('customer_name', 'name', 'id'),
  registrations: fieldList('name', 'company', 'id'),
  suppliers: fieldList('supplier_name', 'name', 'id'),
};

/** What is typed for the selected job. Another one starts without it. */
const EMPTY_FORMS: Pick<CargoState, 'charge' | 'subcontract' | 'link'> = {
  charge: { kind: 'transport', quantity: '', rate: '' },
  subcontract: { registration: NONE, relationship: 'external_supplier', supplier: NONE, quantity: '', rate: '' },
  link: { kind: 'trip', recordId: '' },
};

export function createCargoDesk(token: string): CargoDesk {
  const store = createStore<CargoState>(() => ({
    jobs: LOADING,
    selected: null,
    customers: [],
    registrations: [],
    suppliers: [],
    job: { customer: NONE, registration: NONE, cargo: '', quantity: '', pickup: '', destination: '' },
    ...EMPTY_FORMS,
    registrationName: '',
    company: '',
    isBusy: false,
  }));
  const { getState, setState } = store;
  const lists = createLatestGate();
  const selection = createLatestGate();
  const sendOnce = createSendOnce('cargo');

  async function loadJobs(): Promise<void> {
    const pass = lists.enter();
    try {
      const jobs = readCargoJobs(await fetchAuthedResource(JOBS, token));
      if (pass.current) setState({ jobs: ready(jobs) });
    } catch (error) {
      const message = parseApiError(error, 'Cargo jobs could not be loaded.');
      if (pass.current) setState(({ jobs }) => ({ jobs: failed(jobs, message) }));
    }
  }

  async function loadChoices(list: keyof typeof NAMES, path: string): Promise<void> {
    // Without the list its picker is empty, and says so.
    const reply = await fetchAuthedResource(path, token).catch(() => null);
    if (reply === null) return;
    const rows = normalizeApiListResponse(reply);
    setState({ [list]: rows.map((row) => ({ id: fieldText(row.id), label: firstFilledText(row, NAMES[list]) })) });
  }

  const select = (job: CargoJob) =>
    setState(({ selected }) => ({ ...(job.id !== selected?.id && EMPTY_FORMS), selected: job }));

  /** Puts a job into the list, and shows it unless the user has chosen another one meanwhile. */
  function keep(job: CargoJob, isStillChosen: boolean): void {
    setState(({ jobs }) => {
      const { value = [] } = jobs;
      const isKnown = value.some(({ id }) => id === job.id);
      const next = isKnown ? value.map((each) => (each.id === job.id ? job : each)) : [job, ...value];
      // One job isn't the list that couldn't be loaded.
      return { jobs: jobs.status === 'failed' ? { ...jobs, value: next } : ready(next) };
    });
    if (isStillChosen) select(job);
  }

  async function refreshJob(job: CargoJob): Promise<void> {
    const pass = selection.enter();
    select(job);
    const reply = await fetchAuthedResource(apiPath`/cargo-jobs/${job.id}`, token).catch(() => null);
    const read = readWrittenJob(reply);
    if (read && pass.current) keep(read, true);
  }

  async function readAgain(): Promise<void> {
    const { selected } = getState();
    await Promise.all([
      loadJobs(),
      loadChoices('registrations', '/registration-names'),
      selected && refreshJob(selected),
    ]);
  }

  async function write(path: string, body: JsonRecord, [title, fallback]: Failure): Promise<unknown> {
    if (Object.values(body).some((value) => Number.isNaN(value))) {
      await showAlert(title, UNREADABLE_AMOUNT);
      return null;
    }
    if (getState().isBusy) return null;
    setState({ isBusy: true });
    try {
      return await sendOnce(`${path} ${JSON.stringify(body)}`, (options) =>
        mutateAuthedResource('POST', path, token, body, options),
      );
    } catch (error) {
      // What was booked although no answer came shows in the job.
      if (!isClearRefusal(error)) await readAgain();
      await showAlert(writeFailureTitle(error, title), parseApiError(error, fallback));
      return null;
    } finally {
      setState({ isBusy: false });
    }
  }

  async function writeJob(path: string, body: JsonRecord, failure: Failure): Promise<void> {
    if (getState().isBusy) return;
    const pass = selection.enter();
    const job = readWrittenJob(await write(path, body, failure));
    if (job) keep(job, pass.current);
  }

  async function writeToSelected(path: (id: string) => string, body: JsonRecord, failure: Failure): Promise<void> {
    const { selected } = getState();
    if (selected) await writeJob(path(selected.id), body, failure);
  }

  return {
    store,

    load() {
      void loadJobs();
      void loadChoices('customers', '/customers');
      void loadChoices('registrations', '/registration-names');
      void loadChoices('suppliers', '/suppliers');
    },

    createJob: () =>
      writeJob(JOBS, newJobBody(getState().job), [
        'Not saved',
        'The cargo job was not created. No invoice was posted.',
      ]),

    refreshJob,

    addCharge: () =>
      writeToSelected((id) => apiPath`/cargo-jobs/${id}/charges`, chargeBody(getState().charge), [
        'Charge not saved',
        'Customer charge was not saved.',
      ]),

    async createRegistrationName() {
      const name = getState().registrationName.trim();
      const body = { name, company: getState().company.trim() || name };
      const reply = await write('/registration-names', body, [
        'Registration Name not created',
        'The Registration Name was not saved.',
      ]);
      const row = isJsonRecord(reply) ? (isJsonRecord(reply.data) ? reply.data : reply) : {};
      const created = { id: fieldText(row.id), label: firstFilledText(row, NAMES.registrations) || name };
      if (!created.id) return;
      setState(({ registrations, subcontract }) => ({
        registrations: [created, ...registrations],
        subcontract: { ...subcontract, registration: created },
        registrationName: '',
        company: '',
      }));
    },

    allocate: () =>
      writeToSelected((id) => apiPath`/cargo-jobs/${id}/subcontracts`, subcontractBody(getState().subcontract), [
        'Not allocated',
        'The subcontract was not saved. No payable was posted.',
      ]),

    async linkRecord() {
      const { kind, recordId } = getState().link;
      await writeToSelected((id) => apiPath`/cargo-jobs/${id}/links`, { kind, record_id: recordId.trim() }, [
        'Not linked',
        'Create the invoice, expense, trip or payment in its own module first, then link it here.',
      ]);
    },

    createInvoice: () =>
      writeToSelected((id) => apiPath`/cargo-jobs/${id}/customer-invoice`, {}, [
        'Invoice not created',
        'Link a trip or route and add transport plus clearing lines first. Nothing was marked paid.',
      ]),

    recordSubcontractExpense: (subcontract) =>
      writeToSelected((id) => apiPath`/cargo-jobs/${id}/subcontracts/${subcontract.id}/expense`, {}, [
        'Expense not recorded',
        'The subcontract cost was not posted twice and was not paid.',
      ]),
  };
}
