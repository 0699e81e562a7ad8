import { fetchAuthedResource, mutateAuthedResourceWithRetry } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { showAlert } from '@/platform/dialogs';
import { genericRecordId } from '@/records/genericRecordId';
import {
  assignmentsForTruck,
  readRegistrationAssignments,
  readTruckBackfillFormFields,
  type TruckRegistrationAssignment,
} from '@/records/registrations/registrationHistory';
import { truckListRowId } from '@/records/trucks/truckRows';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { sendForm } from '@/resource-list/forms/sendForm';

import { validateTruckRegBackfillDraft } from '../forms/truckDrafts';
import { truckRegistrationForms } from './truckForms';

interface ReadHistory {
  readonly periods: readonly TruckRegistrationAssignment[];
  /** Number of the request. It keeps a late answer from replacing a newer one. */
  readonly number: number;
}

type Histories = Readonly<Record<string, ReadHistory>>;

/** The registration names that trucks have had, by row id. Loaded only for trucks whose form was opened. */
export const truckHistorySlice: ListSlice<{ readonly byTruck: Histories }> = {
  id: 'truckHistory',
  createInitialState: () => ({ byTruck: {} }),
  follow: (_state, now, before) => (now.session.userKey === before.session.userKey ? {} : { byTruck: {} }),
};

let lastNumber = 0;

/** Never throws, because the form also works without the history. */
export async function loadTruckHistory(list: OpenList, truck: Row): Promise<void> {
  const { token } = list.getSetup().session;
  if (!token) return;
  lastNumber += 1;
  const number = lastNumber;
  const [id, key] = [genericRecordId(truck), truckListRowId(truck)];
  try {
    const query = new URLSearchParams({ truck_ids: id });
    const reply = await fetchAuthedResource(`/trucks/registration-assignments?${query}`, token);
    const assignments = readRegistrationAssignments(normalizeApiListResponse(reply));
    const { byTruck } = list.read(truckHistorySlice);
    if ((byTruck[key]?.number ?? 0) > number) return;
    list.write(truckHistorySlice, {
      byTruck: { ...byTruck, [key]: { periods: assignmentsForTruck(assignments, id), number } },
    });
    const fields = readTruckBackfillFormFields(assignments, id);
    const form = truckRegistrationForms.getForm(list, key);
    if (fields && form.state.isOpen && !form.state.draft.isBackfillTouched) form.suggest(fields);
  } catch {
    // The history that was loaded earlier stays.
  }
}

/** Records an earlier change of a truck's registration name. The current name stays. */
export const saveTruckRegistrationBackfill: RowAction = (list, truck) => {
  const form = truckRegistrationForms.getForm(list, truckListRowId(truck));
  const { draft } = form.state;
  const errors = validateTruckRegBackfillDraft(draft);
  const others = Object.entries(form.state.errors).filter(([field]) => !field.startsWith('backfill_'));
  form.showErrors({ ...Object.fromEntries(others), ...errors });
  if (Object.keys(errors).length > 0) {
    void showAlert('Backfill', 'Choose previous registration name and transfer date.');
    return;
  }
  const name = draft.backfill_previous_registration_name_query.trim() || 'previous name';
  const lastDay = draft.backfill_transfer_date.trim();
  const body = {
    truck_id: genericRecordId(truck),
    previous_registration_name: draft.backfill_previous_registration_name.trim(),
    transfer_date: lastDay,
  };
  void sendForm(list, {
    // Saving the history doesn't close the form, because its other fields aren't saved yet.
    form: { key: form.key, showRefusal: form.showRefusal, closeAndReset: () => {} },
    fieldNames: {
      previous_registration_name: 'backfill_previous_registration_name',
      transfer_date: 'backfill_transfer_date',
    },
    send: (token) =>
      mutateAuthedResourceWithRetry('POST', '/trucks/registration-assignments/backfill', token, body, {
        maxAttempts: 3,
        max429Retries: 2,
        timeoutMs: 45_000,
      }),
    reload: () => loadTruckHistory(list, truck),
    success: () => ['History saved', `Past registration transfer recorded for ${name} until ${lastDay}.`],
    failure: ['Backfill failed', 'Could not save registration history.'],
  });
};
