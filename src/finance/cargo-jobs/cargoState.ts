/*
 * Defines the state of the cargo jobs view model and its starting values. The lists start as
 * loading, no job is selected, and the forms are empty. The forms that belong to the selected job
 * are kept apart, so that the same values serve both the start and each change of job.
 */
import { LOADING, type Loaded } from '@/core/actions/loaded';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import type { SelectableRecordType } from '@/records/selectableRecordTypes';

import type { CargoChargeForm, CargoJob, CargoJobForm, SubcontractForm } from './cargoJobs';

type Choices = Loaded<readonly ListChoice[]>;

/**
 * The new job form and the two registration inputs aren't tied to the selected job, so what is
 * typed there survives opening another one.
 */
export interface CargoState {
  readonly jobs: Loaded<readonly CargoJob[]>;
  readonly selected: CargoJob | null;
  readonly customers: Choices;
  readonly registrations: Choices;
  readonly suppliers: Choices;
  readonly job: CargoJobForm;
  /** The server's errors about the new job, by field name. */
  readonly jobErrors: Readonly<Record<string, string>>;
  readonly charge: CargoChargeForm;
  readonly subcontract: SubcontractForm;
  readonly registrationName: string;
  readonly company: string;
  readonly link: { readonly kind: SelectableRecordType; readonly recordId: string };
}

/**
 * Shared by several fields, so a choice has to be replaced as a whole and never changed in place.
 */
const NONE: ListChoice = { id: '', label: '' };

/** Empty forms for a newly selected job. They replace what was typed for the last one. */
export const EMPTY_CARGO_FORMS: Pick<CargoState, 'charge' | 'subcontract' | 'link'> = {
  charge: { kind: 'transport', quantity: '', rate: '' },
  subcontract: { registration: NONE, relationship: 'external_supplier', supplier: NONE, quantity: '', rate: '' },
  link: { kind: 'trip', recordId: '' },
};

/**
 * Each view model starts from this same object. Updates must build new objects, or one view
 * model's changes would show up in the next.
 */
export const INITIAL_CARGO_STATE: CargoState = {
  jobs: LOADING,
  selected: null,
  customers: LOADING,
  registrations: LOADING,
  suppliers: LOADING,
  job: { customer: NONE, registration: NONE, cargo: '', quantity: '', pickup: '', destination: '' },
  jobErrors: {},
  ...EMPTY_CARGO_FORMS,
  registrationName: '',
  company: '',
};
