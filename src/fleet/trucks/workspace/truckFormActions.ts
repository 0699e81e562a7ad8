import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { showAlert } from '@/platform/dialogs';
import { genericRecordId } from '@/records/genericRecordId';
import { readTruckTrailerId } from '@/records/trucks/truckNumber';
import { changeTruckTrailer, releaseTrailerAssignment, saveTruck, setTruckActive } from '@/records/trucks/truckWrites';
import { confirmAction } from '@/ui/dialogs/confirmAction';
import type { TypeaheadOption } from '@/ui/typeahead/types';
import { confirmTakeTrailerFromOtherTruck, trailerIsFree } from '../changes/trailerHandover';
import {
  buildTruckChange,
  NO_TRAILER_SELECTED,
  type TruckRegistrationEditDraft,
  truckRegistrationDraftFromRow,
  validateTruckRegOwnerDraft,
} from '../forms/truckDrafts';
import { mergeTruckRecords, readGpsAssignment, readTruckBrandId } from './truckFacts';
import { buildTruckForm, isTrailerChanged, type TruckForm, withRegistrationNameId } from './truckForm';
import type { TruckReferenceViewModel } from './truckReferences';
import type { TruckView } from './truckView';
import { type GpsForm, getBusyButton, type TruckWorkspaceViewModel } from './truckWorkspaceViewModel';

const INVALID = 'Ubatilishaji';
export const SAVING_TRUCK = 'truck';
export const SAVING_STATUS = 'status';
export const SAVING_GPS = 'gps';

export function updateTruckForm(viewModel: TruckWorkspaceViewModel, change: Partial<TruckForm>): void {
  viewModel.store.setState(({ truckForm }) => ({ truckForm: truckForm && { ...truckForm, ...change } }));
}

export function updateTruckFormNames(
  viewModel: TruckWorkspaceViewModel,
  change: Partial<TruckRegistrationEditDraft>,
): void {
  const { truckForm } = viewModel.store.getState();
  if (truckForm) updateTruckForm(viewModel, { names: { ...truckForm.names, ...change }, errors: {} });
}

export function closeTruckForm(viewModel: TruckWorkspaceViewModel): void {
  if (getBusyButton(viewModel.store.getState()) !== SAVING_TRUCK) viewModel.store.setState({ truckForm: null });
}

/** Opens the form in the truck's card or in a window. Only one of them is open at a time. */
export async function openTruckForm(
  viewModel: TruckWorkspaceViewModel,
  references: TruckReferenceViewModel,
  { truckId, truck }: TruckView,
  place: TruckForm['place'],
): Promise<void> {
  viewModel.store.setState({ truckForm: buildTruckForm(truckId, truck, place) });
  if (place === 'window') void references.load(['trailers'], { forced: true });
  await references.load(['truckOwners', 'registrationNames']);
  const { truckForm } = viewModel.store.getState();
  if (truckForm?.truckId !== truckId) return;
  const names = references.store.getState().registrationNames.value ?? [];
  updateTruckForm(viewModel, { names: withRegistrationNameId(truckForm.names, truck, names) });
}

/**
 * If another truck has the trailer, the user is asked first. The trailer is then removed from that truck at once, even
 * if the form is never saved.
 */
export async function selectTruckFormTrailer(
  viewModel: TruckWorkspaceViewModel,
  references: TruckReferenceViewModel,
  { truck, truckId }: TruckView,
  option: TypeaheadOption | null,
): Promise<void> {
  if (!option) return updateTruckForm(viewModel, { trailer: NO_TRAILER_SELECTED, search: '' });
  const id = String(option.id);
  const choose = () => {
    if (viewModel.store.getState().truckForm?.truckId !== truckId) return;
    const trailer = { trailer_id: id, trailer_query: option.label, isTakenOver: true };
    updateTruckForm(viewModel, { trailer, search: option.label });
  };
  const trailer = references.store.getState().trailers.value?.find((row) => genericRecordId(row) === id);
  if ((trailer && trailerIsFree(trailer)) || id === readTruckTrailerId(truck)) return choose();
  if (!(await confirmTakeTrailerFromOtherTruck(option.label, trailer))) return;
  try {
    await releaseTrailerAssignment(viewModel.trucks.token, id, knownTrucks(viewModel));
    choose();
  } catch (error) {
    void showAlert('Failed', parseApiError(error, 'Could not release trailer from the other truck.'));
  }
  await references.load(['trailers'], { forced: true });
}

function knownTrucks({ trucks }: TruckWorkspaceViewModel): readonly JsonRecord[] {
  return [...trucks.store.getState().dataByTruckId].map(([id, file]) => mergeTruckRecords(id, file));
}

export async function saveTruckAssignmentChanges(
  viewModel: TruckWorkspaceViewModel,
  references: TruckReferenceViewModel,
  { truckId, truck, file }: TruckView,
): Promise<void> {
  const { truckForm } = viewModel.store.getState();
  if (truckForm?.truckId !== truckId) return;
  const { names, trailer } = truckForm;
  const change = buildTruckChange(truck, names, references.store.getState().truckOwners.value ?? []);
  const hasOtherNames = Object.keys(change).length > 0;
  const hasOtherTrailer = isTrailerChanged(trailer, truck);
  if (file.truck && !readTruckBrandId(truck)) return showAlert(INVALID, 'Lori halina brand.');
  const errors = validateTruckRegOwnerDraft(names);
  const [message] = Object.values(errors);
  if (message) {
    updateTruckForm(viewModel, { errors });
    const isMissing = errors.owner_id || errors.registration_name;
    return showAlert(INVALID, isMissing ? 'Chagua mwenye na jina la usajili.' : message);
  }
  if (!hasOtherNames && !hasOtherTrailer) return closeTruckForm(viewModel);
  await viewModel.change({
    name: SAVING_TRUCK,
    truckId,
    async send(token) {
      if (hasOtherTrailer) {
        const { trailer_id: id, trailer_query: label } = trailer;
        const chosen = id ? { id, label } : null;
        await changeTruckTrailer(token, truck, { trailer: chosen, isTakenOver: true, trucks: knownTrucks(viewModel) });
        void references.load(['trailers'], { forced: true });
      }
      if (hasOtherNames) await saveTruck(token, truck, change);
    },
    saved: () => viewModel.store.setState({ truckForm: null }),
    reload: 'silent',
    success: ['Imefanikiwa', 'Taarifa za lori zimesasishwa.'],
    failure: ['Imeshindwa', 'Could not update truck.'],
  });
}

export async function setTruckActiveState(
  viewModel: TruckWorkspaceViewModel,
  { truckId, truck }: TruckView,
  isActive: boolean,
): Promise<void> {
  const question = 'Deactivate this truck? It may be restricted from new trips until activated again.';
  const options = { confirmText: 'Deactivate', destructive: true };
  if (!isActive && !(await confirmAction('Deactivate truck', question, options))) return;
  await viewModel.change({
    name: SAVING_STATUS,
    truckId,
    send: (token) => setTruckActive(token, truck, isActive),
    reload: 'silent',
    success: ['Success', `Truck is now ${isActive ? 'active' : 'inactive'}.`],
    failure: ['Error', `Could not ${isActive ? 'activate' : 'deactivate'} truck.`],
  });
}

export function updateGpsForm(viewModel: TruckWorkspaceViewModel, truckId: string, change: GpsForm): void {
  viewModel.store.setState(({ gpsForms }) => ({
    gpsForms: new Map(gpsForms).set(truckId, { ...gpsForms.get(truckId), ...change }),
  }));
}

export async function saveTruckGpsAssignment(
  viewModel: TruckWorkspaceViewModel,
  references: TruckReferenceViewModel,
  { truckId, truck, file }: TruckView,
): Promise<void> {
  const own = truckRegistrationDraftFromRow(truck, []);
  if (!own.registration_name) await references.load(['registrationNames']);
  const names = withRegistrationNameId(own, truck, references.store.getState().registrationNames.value ?? []);
  if (file.truck && !(readTruckBrandId(truck) && names.owner_id && names.registration_name)) {
    return showAlert('GPS assignment', 'Truck owner/brand/registration must be loaded first.');
  }
  const registrationName = { id: names.registration_name, label: names.registration_name_query, lastDayBefore: '' };
  const { supplier, deviceId } = viewModel.store.getState().gpsForms.get(truckId) ?? {};
  const stored = readGpsAssignment(truck);
  const gps = { supplierId: supplier?.id ?? stored.supplierId, deviceId: deviceId ?? stored.deviceId };
  await viewModel.change({
    name: SAVING_GPS,
    truckId,
    send: (token) =>
      saveTruck(token, truck, { gps, ...(!own.registration_name && names.registration_name && { registrationName }) }),
    saved: () =>
      viewModel.store.setState(({ gpsForms }) => ({
        gpsForms: new Map([...gpsForms].filter(([id]) => id !== truckId)),
      })),
    reload: 'silent',
    success: ['Saved', 'GPS supplier and device updated.'],
    failure: ['Could not save GPS settings', 'Request failed.'],
  });
}
