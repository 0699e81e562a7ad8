/*
 * Holds the state for listing, opening and changing cargo jobs, and sends the changes to the
 * server. Creating the desk sets up the reads of the job list and of the three choice lists.
 * Opening a job and writing to one both end in keep, which puts the server's copy into the list
 * and, if that request is still the latest, into the selection. Both take their passes from one
 * gate, so a late answer can't replace a job opened after it. Writes to an existing job take its
 * id from the selection and do nothing without one.
 */
import { createLatestGate } from '@/core/actions/latestGate';
import { LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import { postOnce } from '@/core/desks/postOnce';
import { choicesOf, readInto } from '@/core/desks/readInto';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiValidationFieldMap } from '@/core/http/validationMessages';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { UNREADABLE_AMOUNT } from '@/core/money/amountTyping';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { showAlert } from '@/platform/dialogs';
import type { NameableKind } from '@/records/nameableRecords';
import { refusedFields } from '@/ui/keyboard/refusedFields';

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

type Choices = Loaded<readonly ListChoice[]>;

/**
 * The open job is held twice, in jobs and in selected, so a changed job has to be set in both
 * places. The functions keep and select do that; setting only one would leave the list and the
 * details different.
 */
export interface CargoState {
  readonly jobs: Loaded<readonly CargoJob[]>;
  readonly selected: CargoJob | null;
  readonly customers: Choices;
  readonly registrations: Choices;
  readonly suppliers: Choices;
  readonly job: NewCargoJob;
  /** What the server said of the new job, by the names of its fields. */
  readonly jobErrors: Readonly<Record<string, string>>;
  readonly charge: ChargeForm;
  readonly subcontract: SubcontractForm;
  readonly registrationName: string;
  readonly company: string;
  readonly link: { readonly kind: NameableKind; readonly recordId: string };
}

export interface CargoDesk extends Desk<CargoState> {
  createJob(): Promise<void>;
  refreshJob(job: CargoJob): Promise<void>;
  addCharge(): Promise<void>;
  createRegistrationName(): Promise<void>;
  allocate(): Promise<void>;
  linkRecord(): Promise<void>;
  createInvoice(): Promise<void>;
  recordSubcontractExpense(subcontract: CargoSubcontract): Promise<void>;
}

/**
 * Shown when a write fails. An unreadable amount uses the title too, but with a sentence of its
 * own.
 */
type Failure = readonly [title: string, sentence: string];

const JOBS = '/cargo-jobs';
/**
 * The order counts in these lists: a row with both fields filled is labelled by its customer_name,
 * not its name.
 */
const CUSTOMER_NAME = fieldList('customer_name', 'name');
const REGISTRATION_NAME = fieldList('name', 'company');
const SUPPLIER_NAME = fieldList('supplier_name', 'name');
const NONE: ListChoice = { id: '', label: '' };

/** What is typed for the selected job. Another one starts without it. */
const EMPTY_FORMS: Pick<CargoState, 'charge' | 'subcontract' | 'link'> = {
  charge: { kind: 'transport', quantity: '', rate: '' },
  subcontract: { registration: NONE, relationship: 'external_supplier', supplier: NONE, quantity: '', rate: '' },
  link: { kind: 'trip', recordId: '' },
};

export function createCargoDesk(token: string): CargoDesk {
  const desk = createDesk<CargoState>({
    jobs: LOADING,
    selected: null,
    customers: LOADING,
    registrations: LOADING,
    suppliers: LOADING,
    job: { customer: NONE, registration: NONE, cargo: '', quantity: '', pickup: '', destination: '' },
    jobErrors: {},
    ...EMPTY_FORMS,
    registrationName: '',
    company: '',
  });
  const { getState, setState } = desk.store;
  // Shared by refreshJob and writeJob. With a gate each, an old reload could still count as the
  // latest after a newer write began.
  const selection = createLatestGate();

  readInto(desk, 'jobs', {
    of: [JOBS],
    ask: async () => readCargoJobs(await fetchAuthedResource(JOBS, token)),
    failure: 'Cargo jobs could not be loaded.',
  });
  readInto(
    desk,
    'customers',
    choicesOf(token, '/customers', (row) => firstFilledText(row, CUSTOMER_NAME)),
  );
  readInto(
    desk,
    'registrations',
    choicesOf(token, '/registration-names', (row) => firstFilledText(row, REGISTRATION_NAME)),
  );
  readInto(
    desk,
    'suppliers',
    choicesOf(token, '/suppliers', (row) => firstFilledText(row, SUPPLIER_NAME)),
  );

  // Spreading false adds nothing, so selecting the open job again keeps what was typed for it. A
  // job with another id, or the first one selected, also resets the charge, subcontract and link
  // forms in the same update.
  const select = (job: CargoJob) =>
    setState(({ selected }) => ({ ...(job.id !== selected?.id && EMPTY_FORMS), selected: job }));

  /** Puts a job into the list, and shows it unless the user has chosen another one meanwhile. */
  function keep(job: CargoJob, isStillChosen: boolean): void {
    // Works from the list as it is now, because other answers may have changed it while this
    // request was under way.
    setState(({ jobs }) => {
      const { value = [] } = jobs;
      const isKnown = value.some(({ id }) => id === job.id);
      // A known job keeps its place and a new one goes first: with A and B listed, a changed B
      // gives A, B, while a new C gives C, A, B.
      const next = isKnown ? value.map((each) => (each.id === job.id ? job : each)) : [job, ...value];
      // One job isn't the list that couldn't be loaded.
      return { jobs: jobs.status === 'failed' ? { ...jobs, value: next } : ready(next) };
    });
    if (isStillChosen) select(job);
  }

  // Selects the copy at hand at once, then replaces it with the server's. If another job was
  // opened or a write was sent meanwhile, the answer is dropped, for the list as well.
  async function refreshJob(job: CargoJob): Promise<void> {
    const pass = selection.enter();
    select(job);
    // A failed reload turns into null and shows no error, so the copy selected above stays on
    // view.
    const reply = await fetchAuthedResource(apiPath`/cargo-jobs/${job.id}`, token).catch(() => null);
    const read = readWrittenJob(reply);
    if (read && pass.current) keep(read, true);
  }

  /** One write at a time. */
  async function write(body: JsonRecord, failure: Failure, send: () => Promise<undefined>): Promise<void> {
    // Number.isNaN is true only for the number NaN, so text fields pass. It looks at the top level
    // of the body, where amounts have to stay to be checked. JSON has no NaN and would send null
    // instead.
    if (Object.values(body).some((value) => Number.isNaN(value))) return showAlert(failure[0], UNREADABLE_AMOUNT);
    const isDone = await desk.press('cargo', send, failure);
    // Read after the press, since the user may have opened another job while it ran. The one open
    // now is the one to reload.
    const { selected } = getState();
    // What was booked although no answer came shows in the job.
    if (!isDone && selected) await refreshJob(selected);
  }

  // Sends a body whose answer should contain the changed job. The whenFailed callback hears only
  // of errors from the request itself, not of an amount refused before sending.
  const writeJob = (path: string, body: JsonRecord, failure: Failure, whenFailed?: (error: unknown) => void) =>
    write(body, failure, async () => {
      // Entered before the request, so that opening another job during the wait makes this pass
      // stale. The answer then updates the list but leaves the selection alone.
      const pass = selection.enter();
      const reply = await postOnce(token, path, body).catch((error: unknown) => {
        // Runs before the error is thrown again. Without the second throw, press would take the
        // write for done and the job wouldn't be reloaded.
        whenFailed?.(error);
        throw error;
      });
      const job = readWrittenJob(reply);
      if (job) keep(job, pass.current);
    });

  // The path is built from the job selected at the time of the call, so a later change of
  // selection can't redirect the write.
  async function writeToSelected(path: (id: string) => string, body: JsonRecord, failure: Failure): Promise<void> {
    const { selected } = getState();
    if (selected) await writeJob(path(selected.id), body, failure);
  }

  return {
    ...desk,

    // A created job has a new id, so selecting it also empties the forms typed for the previous
    // job.
    createJob: () =>
      writeJob(
        JOBS,
        newJobBody(getState().job),
        ['Not saved', 'The cargo job was not created. No invoice was posted.'],
        (error) => {
          setState({ jobErrors: parseApiValidationFieldMap(error) });
          refusedFields.tell();
        },
      ),

    refreshJob,

    addCharge: () =>
      writeToSelected((id) => apiPath`/cargo-jobs/${id}/charges`, chargeBody(getState().charge), [
        'Charge not saved',
        'Customer charge was not saved.',
      ]),

    // Uses write directly, because the answer is a registration name and not a job that keep could
    // store.
    async createRegistrationName() {
      const name = getState().registrationName.trim();
      // The company falls back to the name: "Blue Line" with only spaces as company sends "Blue
      // Line" for both.
      const body = { name, company: getState().company.trim() || name };
      const failure = ['Registration Name not created', 'The Registration Name was not saved.'] as const;
      await write(body, failure, async () => {
        const reply = await postOnce(token, '/registration-names', body);
        // Accepts the row either directly or wrapped in data. Other answers become an empty row,
        // which has no id and so changes nothing below.
        const row = isJsonRecord(reply) ? (isJsonRecord(reply.data) ? reply.data : reply) : {};
        const registration = { id: fieldText(row.id), label: firstFilledText(row, REGISTRATION_NAME) || name };
        if (!registration.id) return;
        // Chooses the new name in the subcontract form and keeps the rest of what was typed there.
        // The two inputs are emptied only now, so a failed attempt can be sent again.
        setState(({ subcontract }) => ({
          subcontract: { ...subcontract, registration },
          registrationName: '',
          company: '',
        }));
      });
    },

    allocate: () =>
      writeToSelected((id) => apiPath`/cargo-jobs/${id}/subcontracts`, subcontractBody(getState().subcontract), [
        'Not allocated',
        'The subcontract was not saved. No payable was posted.',
      ]),

    async linkRecord() {
      const { kind, recordId } = getState().link;
      await writeToSelected((id) => apiPath`/cargo-jobs/${id}/links`, { kind, record_id: recordId }, [
        'Not linked',
        'Create the invoice, expense, trip or payment in its own module first, then link it here.',
      ]);
    },

    createInvoice: () =>
      writeToSelected((id) => apiPath`/cargo-jobs/${id}/customer-invoice`, {}, [
        'Invoice not created',
        'Link a trip or route and add transport plus clearing lines first. Nothing was marked paid.',
      ]),

    // The job id comes from the selection and only the subcontract id from the argument, so the
    // subcontract must belong to the selected job.
    recordSubcontractExpense: (subcontract) =>
      writeToSelected((id) => apiPath`/cargo-jobs/${id}/subcontracts/${subcontract.id}/expense`, {}, [
        'Expense not recorded',
        'The subcontract cost was not posted twice and was not paid.',
      ]),
  };
}
