import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { fieldText } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { compareIgnoringCase } from '@/core/text/compareTexts';
import { showAlert } from '@/platform/dialogs';
import { genericRecordId } from '@/records/genericRecordId';
import {
  addPeriodRules,
  assignmentsToSuggestedRules,
  type RegistrationPeriodRule,
} from '@/records/registrations/periodRules';
import { readRegistrationAssignments } from '@/records/registrations/registrationHistory';
import { loadTruckList } from '@/records/trucks/truckList';
import type { ExportRangeText } from '@/reports/exportRanges';
import type { ExportRefusal } from '@/resource-list/contract/listExport';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { buildTruckOptions } from '@/ui/registrations/buildTruckOptions';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import {
  dateRangeErrorMessage,
  invoiceLoadFailureMessage,
  loadRegistrationInvoicesForPeriod,
  type RegistrationName,
} from './registrationInvoices';

/** Each change creates a new object, so that `loaded` can tell whether it still fits. */
export interface SalesZipSelection extends ExportRangeText {
  /** In the order in which the user chose them. */
  readonly registrations: readonly RegistrationName[];
  readonly rules: readonly RegistrationPeriodRule[];
}

export interface SalesZipState {
  readonly isOpen: boolean;
  readonly choice: SalesZipSelection;
  /** The last complete load: for which choice, and how many invoices it found. */
  readonly loaded: { readonly choice: SalesZipSelection; readonly count: number } | null;
  readonly isLoading: boolean;
  readonly trucks: Loaded<readonly TypeaheadOption[]>;
  readonly isSuggesting: boolean;
}

const NOTHING: SalesZipState = {
  isOpen: false,
  choice: { registrations: [], from: '', to: '', rules: [] },
  loaded: null,
  isLoading: false,
  trucks: LOADING,
  isSuggesting: false,
};
const LABEL = fieldList('name', 'company', 'id', 'uuid');

export const salesZipSlice: ListSlice<SalesZipState> = {
  id: 'salesZip',
  createInitialState: () => NOTHING,
  follow: (_state, now, before) => (now.session.userKey === before.session.userKey ? {} : NOTHING),
};

export function readRegistrationName(row: Row): RegistrationName {
  return { id: genericRecordId(row), label: firstFilledText(row, LABEL) };
}

const optionsOf = memoizeByObject((rows: readonly Row[]) =>
  rows
    .map(readRegistrationName)
    .filter(({ id }) => id)
    .map((registration) => ({ ...registration, subtitle: '' }))
    .sort((a, b) => compareIgnoringCase(a.label, b.label)),
);

/** The registration names in the list that aren't chosen yet. */
export function salesZipRegistrationOptions(list: OpenList): readonly TypeaheadOption[] {
  const chosen = new Set(list.read(salesZipSlice).choice.registrations.map(({ id }) => id.toLowerCase()));
  return optionsOf(list.rows('visible')).filter(({ id }) => !chosen.has(id.toLowerCase()));
}

export function changeSalesZipSelection(list: OpenList, change: Partial<SalesZipSelection>): void {
  list.write(salesZipSlice, ({ choice }) => ({ choice: { ...choice, ...change } }));
}

export function addSalesZipRegistration(list: OpenList, option: TypeaheadOption): void {
  const [id, label] = [fieldText(option.id), option.label.trim()];
  const { registrations } = list.read(salesZipSlice).choice;
  if (!id || !label || registrations.some((chosen) => chosen.id.toLowerCase() === id.toLowerCase())) return;
  changeSalesZipSelection(list, { registrations: [...registrations, { id, label }] });
}

export function removeSalesZipRegistration(list: OpenList, id: string): void {
  const { registrations } = list.read(salesZipSlice).choice;
  changeSalesZipSelection(list, { registrations: registrations.filter((chosen) => chosen.id !== id) });
}

/** True if invoices were loaded for the current choice, and there is at least one. */
export function isSalesZipReady({ choice, loaded }: SalesZipState): boolean {
  return loaded !== null && loaded.choice === choice && loaded.count > 0;
}

/** Loads the invoices of all chosen names. If one fails, tells the user which, and nothing counts as loaded. */
export async function loadSalesZipInvoices(list: OpenList): Promise<void> {
  const { choice, isLoading } = list.read(salesZipSlice);
  if (!list.getSetup().session.token || isLoading) return;
  const problem = dateRangeErrorMessage(choice);
  if (choice.registrations.length === 0) return showAlert('Load invoices', 'Add at least one registration name first.');
  if (problem) return showAlert('Invoices', problem);
  list.write(salesZipSlice, { isLoading: true, loaded: null });
  let count = 0;
  const failures: string[] = [];
  for (const registration of choice.registrations) {
    try {
      count += (await loadRegistrationInvoicesForPeriod(list, registration, choice, true)).length;
    } catch (error) {
      failures.push(`${registration.label}: ${invoiceLoadFailureMessage(error)}`);
    }
  }
  list.write(salesZipSlice, { isLoading: false, loaded: failures.length > 0 ? null : { choice, count } });
  if (failures.length > 0) {
    void showAlert('Load invoices', `Couldn't load the invoices.\n\n${failures.join('\n')}`);
  } else if (count === 0) {
    void showAlert('Load invoices', 'No invoices found in this date range for the selected registrations.');
  }
}

/** What the user has to do before exporting, or null. */
export function salesZipGuidance(list: OpenList): ExportRefusal | null {
  const state = list.read(salesZipSlice);
  if (isSalesZipReady(state)) return null;
  const title = 'Export sales ZIP';
  if (state.choice.registrations.length === 0) {
    const refusal =
      'Add at least one registration name in “Export sales ZIP (by registration)” below, then set dates and tap Load invoices.';
    return { title, refusal };
  }
  if (state.isLoading) return { title, refusal: 'Wait for Load invoices to finish, then try again.' };
  const refusal =
    'Set From/To dates (optional), tap Load invoices, then Export sales Excel ZIP.\n\nTip: use the same button in the green toolbar row (Export sales ZIP).';
  return { title, refusal };
}

/** What the export menu says if there is nothing to export, or null. */
export function salesZipRefusal(list: OpenList): ExportRefusal | null {
  const { choice, loaded } = list.read(salesZipSlice);
  const problem = dateRangeErrorMessage(choice);
  const title = 'ZIP export';
  if (choice.registrations.length === 0) {
    return { title, refusal: 'Add at least one registration from the list below.' };
  }
  if (problem) return { title: 'Invoices', refusal: problem };
  if (loaded?.choice !== choice) {
    return { title, refusal: 'Tap Load invoices first after choosing registrations and dates.' };
  }
  if (loaded.count > 0) return null;
  const refusal =
    'No invoices loaded for this range. Widen the dates or pick other registration names, then Load invoices.';
  return { title, refusal };
}

export async function loadSalesZipTrucks(list: OpenList): Promise<void> {
  const { token } = list.getSetup().session;
  if (!token) return;
  const after = await loadTruckList(token).then(
    (trucks) => ready(buildTruckOptions(trucks)),
    (error: unknown) => failed(list.read(salesZipSlice).trucks, parseApiError(error, "Couldn't load the trucks.")),
  );
  if (list.getSetup().session.token === token) list.write(salesZipSlice, { trucks: after });
}

/** Adds a rule for each truck that has left one of the chosen names, according to the truck history. */
export async function suggestPeriodRulesFromHistory(list: OpenList): Promise<void> {
  const { token } = list.getSetup().session;
  const { choice, isSuggesting } = list.read(salesZipSlice);
  if (!token || choice.registrations.length === 0 || isSuggesting) return;
  list.write(salesZipSlice, { isSuggesting: true });
  try {
    const reply = await fetchAuthedResource('/trucks/registration-assignments', token);
    if (list.getSetup().session.token !== token) return;
    const history = readRegistrationAssignments(normalizeApiListResponse(reply));
    const suggested = choice.registrations.flatMap(({ id, label }) => assignmentsToSuggestedRules(history, label, id));
    const { rules } = list.read(salesZipSlice).choice;
    const all = addPeriodRules(rules, suggested);
    if (all !== rules) changeSalesZipSelection(list, { rules: all });
    else void showAlert('Truck history', 'No closed registration periods found. Add trucks manually.');
  } catch (error) {
    void showAlert('Truck history', parseApiError(error, 'Could not load assignment history.'));
  } finally {
    list.write(salesZipSlice, { isSuggesting: false });
  }
}
