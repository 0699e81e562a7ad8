/*
 * Holds the form state of trailers and the actions that create, change and delete them. Each
 * action finds its form by record id, checks the draft, and hands the request with its messages to
 * a shared sender. Both ways of changing a trailer end in saveTrailer, which puts the changes into
 * a freshly loaded trailer before sending it. The forms must be opened or typed into first, since
 * the actions take their input from the form state and not from arguments.
 */
import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { changedFields } from '@/core/json/sentFields';
import { showAlert } from '@/platform/dialogs';
import { genericRecordId } from '@/records/genericRecordId';
import { trailerValueInputFromItem } from '@/records/trucks/trailerRows';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { loadReferenceLists, readReferenceList } from '@/resource-list/engine/referenceLists';
import { loadLatestRow } from '@/resource-list/forms/loadLatestRow';
import { createRecordForms, NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { sendCorrection } from '@/resource-list/forms/sendCorrection';
import { sendForm } from '@/resource-list/forms/sendForm';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import {
  EMPTY_TRAILER_DRAFT,
  type TrailerDraft,
  trailerDraftFromRow,
  trailerPayloadFromDraft,
  validateTrailerDraft,
} from '../forms/trailerDraft';
import { INVALID_VEHICLE_VALUE_MESSAGE, isValidVehicleValue } from '../forms/truckDrafts';

/**
 * One set of drafts for new and existing trailers alike: NEW_RECORD_ID stands for the one being
 * created, and any other key is a record id.
 */
export const trailerForms = createRecordForms<TrailerDraft>('trailers', EMPTY_TRAILER_DRAFT);

/** The separate field for the trailer's value. Null means that the user hasn't typed anything. */
export const trailerValueForms = createRecordForms<{ readonly trailer_value: string | null }>('trailerValues', {
  trailer_value: null,
});

/**
 * Starts loading the choices for brand, owner and registration name without waiting, so the form
 * opens at once and the choices follow.
 */
function loadPickers(list: OpenList): void {
  void loadReferenceLists(list, ['brands', 'truckOwners', 'registrationNames'], { priority: true });
}

export function openTrailerCreateForm(list: OpenList): void {
  trailerForms.getForm(list, NEW_RECORD_ID).open();
  loadPickers(list);
}

/** Checks the form and shows its errors. Returns true if there are none. */
function isComplete(list: OpenList, rowId: string): boolean {
  // Called with either NEW_RECORD_ID or a record id. The errors are handed to the form even when
  // there are none, so messages from an earlier attempt don't stay behind after the user has
  // corrected the fields.
  const form = trailerForms.getForm(list, rowId);
  const errors = validateTrailerDraft(form.state.draft);
  form.showErrors(errors);
  if (Object.keys(errors).length === 0) return true;
  void showAlert('Missing details', 'Please correct the trailer form.');
  return false;
}

export function createTrailer(list: OpenList): void {
  const form = trailerForms.getForm(list, NEW_RECORD_ID);
  // An incomplete draft stops here, so the form stays open with its errors and nothing is sent.
  if (!isComplete(list, NEW_RECORD_ID)) return;
  void sendForm(list, {
    form,
    // The payload is built when send runs, from the draft as it is at that moment.
    send: (token) => mutateAuthedResource('POST', '/trailers', token, trailerPayloadFromDraft(form.state.draft)),
    success: () => ['Success', 'Trailer created.'],
    failure: ['Create failed', 'Failed to create trailer.'],
  });
}

/**
 * A row without a record id is ignored, because its form couldn't be told apart from another such
 * row's.
 */
export const openTrailerEdit: RowAction = (list, trailer) => {
  const id = genericRecordId(trailer);
  if (!id) return;
  // The draft uses the truck owners that are already loaded at this moment. loadPickers runs
  // afterwards, so owners that arrive later reach the pickers but not this opening draft.
  trailerForms.getForm(list, id).open(trailerDraftFromRow(trailer, readReferenceList(list, 'truckOwners').rows));
  loadPickers(list);
};

export const updateTrailer: RowAction = (list, trailer, reload) => {
  const id = genericRecordId(trailer);
  const form = trailerForms.getForm(list, id);
  const { isOpen, openedDraft, draft } = form.state;
  // The order matters: a closed form returns silently, and only an open one is checked and can
  // raise the alert.
  if (!isOpen || !isComplete(list, id)) return;
  // Compares the draft with the one the form was opened with, so only fields the user changed are
  // sent on. If just the description differs, changes holds the description alone.
  const changes = changedFields(openedDraft, draft);
  void sendCorrection(list, changes, {
    form,
    reload,
    send: (token) => saveTrailer(token, trailer, changes),
    success: () => ['Success', 'Trailer updated.'],
    failure: ['Update failed', 'Failed to update trailer.'],
  });
};

/** The server only accepts complete trailers, so we load the latest one and put the changes into it. */
async function saveTrailer(token: string, trailer: Row, changes: Partial<TrailerDraft>): Promise<unknown> {
  // Loads the trailer again because the row in the list may be older than what the server has.
  // Sending the old row in full would undo changes made elsewhere in the meantime.
  const latest = await loadLatestRow(token, '/trailers', trailer, genericRecordId);
  // The spread order decides who wins: the latest trailer comes first and the user's changes
  // overwrite it. If changes is only { trailer_value }, then every other field of the draft keeps
  // its latest stored value.
  const body = trailerPayloadFromDraft({ ...trailerDraftFromRow(latest, []), ...changes });
  return mutateAuthedResource('PUT', apiPath`/trailers/${genericRecordId(trailer)}`, token, body);
}

/**
 * Saves the value alone, but since the server takes whole trailers, the rest of the trailer has to
 * be complete too.
 */
export const saveTrailerValue: RowAction = (list, trailer, reload) => {
  const id = genericRecordId(trailer);
  const form = trailerValueForms.getForm(list, id);
  // Without typing, the stored value is checked and sent again. A cleared field counts as typed,
  // so its empty string goes to the check below and isn't replaced by the stored value.
  const trailer_value = form.state.draft.trailer_value ?? trailerValueInputFromItem(trailer);
  if (!isValidVehicleValue(trailer_value)) {
    form.showErrors({ trailer_value: INVALID_VEHICLE_VALUE_MESSAGE });
    void showAlert('Missing details', 'Enter a valid trailer value.');
    return;
  }
  // Checks the whole trailer with the new value in it, before anything is sent. The errors may
  // concern fields that this small form doesn't have, so an alert points to the full edit form
  // instead of showing them here.
  if (Object.keys(validateTrailerDraft({ ...trailerDraftFromRow(trailer, []), trailer_value })).length > 0) {
    const advice = 'Trailer is missing brand, owner, or registration data. Use Edit trailer to fix those first.';
    void showAlert('Cannot update value', advice);
    return;
  }
  void sendForm(list, {
    form,
    reload,
    send: (token) => saveTrailer(token, trailer, { trailer_value }),
    success: () => ['Success', 'Trailer value updated.'],
    failure: ['Update failed', 'Failed to update trailer value.'],
  });
};

export const deleteTrailer: RowAction = async (list, trailer, reload) => {
  const id = genericRecordId(trailer);
  const question = 'Delete this trailer? It must not be assigned to a truck.';
  const options = { confirmText: 'Delete', destructive: true };
  // The missing id is tested first, so the user isn't asked to confirm a deletion that can't be
  // sent.
  if (!id || !(await confirmAction('Delete trailer', question, options))) return;
  await sendForm(list, {
    reload,
    send: (token) => mutateAuthedResource('DELETE', apiPath`/trailers/${id}`, token),
    // The list is given its own id for the row, which it uses to find it, while the request path
    // uses the record id.
    saved: () => list.removeRows([list.rowId(trailer)]),
    success: () => ['Success', 'Trailer deleted.'],
    failure: ['Delete failed', 'Failed to delete trailer.'],
  });
};
