import { showAlert } from '@/platform/dialogs';
import { genericRecordId } from '@/records/genericRecordId';
import { readTruckNumber, readTruckTrailerId } from '@/records/trucks/truckNumber';
import { truckListRowId } from '@/records/trucks/truckRows';
import { changeTruckTrailer, saveTruck, setTruckActive } from '@/records/trucks/truckWrites';
import type { ReloadHandler, RowAction } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { loadReferenceLists, readReferenceList } from '@/resource-list/engine/referenceLists';
import { type SendFormOptions, sendForm } from '@/resource-list/forms/sendForm';
import { confirmAction } from '@/ui/dialogs/confirmAction';
import {
  buildTruckChange,
  trailerChangeDraftFromRow,
  truckRegistrationDraftFromRow,
  validateTruckRegOwnerDraft,
} from '../forms/truckDrafts';
import { reloadTrailerOptions } from './selectTruckListTrailer';
import { trailerChangeForms, truckRegistrationForms } from './truckForms';
import { loadTruckHistory } from './truckHistory';

/**
 * All lists show a changed truck without a reload. This list is only reloaded if we don't know whether the change was
 * saved.
 */
function sendTruckChange<Reply>(
  list: OpenList,
  reload: ReloadHandler,
  sending: SendFormOptions<Reply>,
): Promise<boolean> {
  let isSaved = false;
  return sendForm(list, {
    ...sending,
    saved(reply) {
      isSaved = true;
      sending.saved?.(reply);
    },
    reload: async () => {
      if (!isSaved) await reload();
    },
  });
}

export const toggleTruckRegistrationForm: RowAction = (list, truck) => {
  const key = truckListRowId(truck);
  const form = truckRegistrationForms.getForm(list, key);
  if (form.state.isOpen) return form.close();
  if (!genericRecordId(truck)) return;
  trailerChangeForms.getForm(list, key).close();
  form.open(truckRegistrationDraftFromRow(truck, readReferenceList(list, 'truckOwners').rows));
  void loadReferenceLists(list, ['truckOwners', 'registrationNames'], { priority: true });
  void loadTruckHistory(list, truck);
};

export const saveTruckOwnerAndRegistration: RowAction = (list, truck, reload) => {
  const form = truckRegistrationForms.getForm(list, truckListRowId(truck));
  const { draft } = form.state;
  const errors = validateTruckRegOwnerDraft(draft);
  form.showErrors(errors);
  if (Object.keys(errors).length > 0) {
    void showAlert('Missing details', 'Choose owner and registration name.');
    return;
  }
  void sendTruckChange(list, reload, {
    form,
    send: (token) =>
      saveTruck(token, truck, buildTruckChange(truck, draft, readReferenceList(list, 'truckOwners').rows)),
    success: () => ['Success', 'Truck owner and registration name updated.'],
    failure: ['Update failed', 'Failed to update truck.'],
  });
};

export const toggleTrailerChangeForm: RowAction = (list, truck) => {
  const key = truckListRowId(truck);
  const form = trailerChangeForms.getForm(list, key);
  if (form.state.isOpen) return form.close();
  if (!genericRecordId(truck)) return;
  truckRegistrationForms.getForm(list, key).close();
  form.open(trailerChangeDraftFromRow(truck));
  void reloadTrailerOptions(list);
};

export const saveTrailerChange: RowAction = (list, truck, reload) => {
  const form = trailerChangeForms.getForm(list, truckListRowId(truck));
  const { trailer_id: id, trailer_query: label, isTakenOver } = form.state.draft;
  if (id === readTruckTrailerId(truck)) return form.close();
  void sendTruckChange(list, reload, {
    form,
    send: (token) =>
      changeTruckTrailer(token, truck, {
        trailer: id ? { id, label } : null,
        isTakenOver,
        trucks: list.rows('loaded'),
      }),
    saved: () => void reloadTrailerOptions(list),
    success: () => [
      'Trailer updated',
      id ? `Trailer ${label} linked to this truck.` : 'Trailer removed from this truck.',
    ],
    failure: ['Update failed', 'Could not change trailer.'],
  });
};

export const activateTruck: RowAction = (list, truck, reload) => {
  sendStatus(list, truck, reload, true);
};

export const deactivateTruck: RowAction = async (list, truck, reload) => {
  const question = `Deactivate ${nameOf(truck)}? It may be restricted from new trips until activated again.`;
  const isSure = await confirmAction('Deactivate truck', question, { confirmText: 'Deactivate', destructive: true });
  if (isSure) sendStatus(list, truck, reload, false);
};

function sendStatus(list: OpenList, truck: Row, reload: ReloadHandler, isActive: boolean): void {
  void sendTruckChange(list, reload, {
    send: (token) => setTruckActive(token, truck, isActive),
    success: () => ['Done', `${nameOf(truck)} is now ${isActive ? 'active' : 'inactive'}.`],
    failure: ['Failed', `Could not ${isActive ? 'activate' : 'deactivate'} truck.`],
  });
}

function nameOf(truck: Row): string {
  return readTruckNumber(truck) || 'truck';
}
