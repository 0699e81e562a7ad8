/*
 * Assembles the view model for cargo jobs: its state, the loading of its four lists, and the
 * actions a user can start. Each action reads the form from the state when it is called, builds a
 * body and hands it to the write functions of createCargoJobActions. Those send it, store the job
 * that comes back and reload the selected job after a failure. The actions for an existing job
 * need one to be selected first.
 */
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiValidationFieldMap } from '@/core/http/validationMessages';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { autoLoadField, choiceLoader } from '@/core/view-models/autoLoadField';
import { postOnce } from '@/core/view-models/postOnce';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { focusFirstInvalidField } from '@/ui/keyboard/invalidFields';
import { createCargoJobActions } from './cargoJobActions';
import {
  buildCargoChargeBody,
  buildCargoJobBody,
  buildSubcontractBody,
  type CargoJob,
  type CargoSubcontract,
  readCargoJobs,
} from './cargoJobs';
import { type CargoState, INITIAL_CARGO_STATE } from './cargoState';

/**
 * The actions take no form values, so whatever the user typed must be in the state before one is
 * called.
 */
export interface CargoViewModel extends ViewModel<CargoState> {
  createJob(): Promise<void>;
  refreshJob(job: CargoJob): Promise<void>;
  addCharge(): Promise<void>;
  createRegistrationName(): Promise<void>;
  allocate(): Promise<void>;
  linkRecord(): Promise<void>;
  createInvoice(): Promise<void>;
  recordSubcontractExpense(subcontract: CargoSubcontract): Promise<void>;
}

const JOBS = '/cargo-jobs';
const CUSTOMER_NAME = fieldList('customer_name', 'name');
/**
 * Used for the choices and again for a newly created name, so both get their label by the same
 * rule.
 */
const REGISTRATION_NAME = fieldList('name', 'company');
const SUPPLIER_NAME = fieldList('supplier_name', 'name');

export function createCargoViewModel(token: string): CargoViewModel {
  const viewModel = createViewModel(INITIAL_CARGO_STATE);
  const { getState, setState } = viewModel.store;

  autoLoadField(viewModel, 'jobs', {
    dependsOn: [JOBS],
    // A rejected request isn't caught here, so it reaches autoLoadField, which has the sentence
    // for it.
    load: async () => readCargoJobs(await fetchAuthedResource(JOBS, token)),
    failure: 'Cargo jobs could not be loaded.',
  });
  autoLoadField(
    viewModel,
    'customers',
    choiceLoader(token, '/customers', (row) => firstFilledText(row, CUSTOMER_NAME)),
  );
  autoLoadField(
    viewModel,
    'registrations',
    choiceLoader(token, '/registration-names', (row) => firstFilledText(row, REGISTRATION_NAME)),
  );
  autoLoadField(
    viewModel,
    'suppliers',
    choiceLoader(token, '/suppliers', (row) => firstFilledText(row, SUPPLIER_NAME)),
  );

  // Called once per view model, because the guards are created inside. A second call would give
  // guards that know nothing of the first one's requests.
  const { refreshJob, write, writeJob, writeToSelected } = createCargoJobActions(token, viewModel);

  return {
    ...viewModel,

    // Uses writeJob and not writeToSelected, since a new job has no id for the path yet. A created
    // job is selected, unless another was opened during the wait.
    createJob: () =>
      writeJob(
        JOBS,
        buildCargoJobBody(getState().job),
        ['Not saved', 'The cargo job was not created. No invoice was posted.'],
        (error) => {
          // Stored before the focus moves, so that the state already holds the errors when an
          // invalid field is looked for.
          setState({ jobErrors: parseApiValidationFieldMap(error) });
          focusFirstInvalidField();
        },
      ),

    refreshJob,

    addCharge: () =>
      writeToSelected((id) => apiPath`/cargo-jobs/${id}/charges`, buildCargoChargeBody(getState().charge), [
        'Charge not saved',
        'Customer charge was not saved.',
      ]),

    // The answer has no job in it, so this calls write itself and puts the result into the
    // subcontract form.
    async createRegistrationName() {
      const name = getState().registrationName.trim();
      // With " Coast " as name and no company, both fields are sent as "Coast".
      const body = { name, company: getState().company.trim() || name };
      const failure = ['Registration Name not created', 'The Registration Name was not saved.'] as const;
      await write(body, failure, async () => {
        const reply = await postOnce(token, '/registration-names', body);
        // Takes the row from data if it is wrapped, or else the reply itself. A reply that isn't a
        // record gives an empty row instead of an error.
        const row = isJsonRecord(reply) ? (isJsonRecord(reply.data) ? reply.data : reply) : {};
        // The typed name is the label if the server sends back neither a name nor a company.
        const registration = { id: fieldText(row.id), label: firstFilledText(row, REGISTRATION_NAME) || name };
        // A choice without an id couldn't be sent with a subcontract, so the form and the inputs
        // stay as they are.
        if (!registration.id) return;
        // Merges into the form as it is now, so a quantity or rate typed during the request isn't
        // lost.
        setState(({ subcontract }) => ({
          subcontract: { ...subcontract, registration },
          registrationName: '',
          company: '',
        }));
      });
    },

    allocate: () =>
      writeToSelected((id) => apiPath`/cargo-jobs/${id}/subcontracts`, buildSubcontractBody(getState().subcontract), [
        'Not allocated',
        'The subcontract was not saved. No payable was posted.',
      ]),

    // The state says recordId and the server expects record_id, so the body is written out here
    // instead of passing the link on.
    async linkRecord() {
      const { kind, recordId } = getState().link;
      await writeToSelected((id) => apiPath`/cargo-jobs/${id}/links`, { kind, record_id: recordId }, [
        'Not linked',
        'Create the invoice, expense, trip or payment in its own module first, then link it here.',
      ]);
    },

    // Sends an empty body: the job id in the path is all this request gives the server.
    createInvoice: () =>
      writeToSelected((id) => apiPath`/cargo-jobs/${id}/customer-invoice`, {}, [
        'Invoice not created',
        'Link a trip or route and add transport plus clearing lines first. Nothing was marked paid.',
      ]),

    // Joins the selected job's id with the given subcontract's. Pass only a subcontract of the
    // selected job, or the path would pair two that don't belong together.
    recordSubcontractExpense: (subcontract) =>
      writeToSelected((id) => apiPath`/cargo-jobs/${id}/subcontracts/${subcontract.id}/expense`, {}, [
        'Expense not recorded',
        'The subcontract cost was not posted twice and was not paid.',
      ]),
  };
}
