import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isRequestTimeoutError } from '@/core/http/errorTests';
import { isLikelyOfflineError } from '@/core/http/replyDetection';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import { parseApiValidationFieldMap } from '@/core/http/validationMessages';
import { showAlert } from '@/platform/dialogs';
import { genericRecordId } from '@/records/genericRecordId';
import { normalizeSingleEntityRecord } from '@/records/replyRows';
import { findExistingTruckRowByPlate } from '@/records/trucks/truckRows';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { loadReferenceLists } from '@/resource-list/engine/referenceLists';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { type ExplainedFailure, sendForm } from '@/resource-list/forms/sendForm';

import {
  type TruckCreateDraft,
  truckCreateDraftForNextTruck,
  truckCreatePayloadFromDraft,
  validateTruckCreateDraft,
} from '../forms/truckDrafts';
import { reloadTrailerOptions } from './selectTruckListTrailer';
import { truckCreateForms } from './truckForms';

const EXISTS = 'Lori tayari ipo / Truck already exists';
const OPEN_IT_INSTEAD =
  'Lori hii tayari ipo. Fungua lori hiyo kwenye orodha → Edit trailer kuunganisha trailer. Usijaribu kuunda lori mpya kwa nambari ile ile.';
const TRAILER_HAS_TRUCK =
  'Trailer hii tayari imeunganishwa na lori nyingine. Chagua trailer isiyokuwa kwenye lori, au fungua lori iliyokuwa nayo.';

export function openTruckCreateForm(list: OpenList): void {
  truckCreateForms.getForm(list, NEW_RECORD_ID).open();
  void loadReferenceLists(list, ['brands', 'truckOwners', 'registrationNames', 'trackingProfiles'], { priority: true });
  void reloadTrailerOptions(list);
}

/** With `addAnother`, the form stays open for the next truck of the same owner. */
export function createTruck(list: OpenList, { addAnother = false } = {}): void {
  const form = truckCreateForms.getForm(list, NEW_RECORD_ID);
  const { draft } = form.state;
  const errors = validateTruckCreateDraft(draft);
  form.showErrors(errors);
  if (Object.keys(errors).length > 0) {
    void showAlert('Missing details', 'Please correct the truck form.');
    return;
  }
  const plate = draft.registration_number.trim();
  if (findExistingTruckRowByPlate(list.rows('loaded'), plate)) {
    form.showErrors({ registration_number: OPEN_IT_INSTEAD });
    void showAlert(EXISTS, `${OPEN_IT_INSTEAD}\n\nPlate: ${plate}`);
    return;
  }
  void sendForm(list, {
    form: {
      ...form,
      closeAndReset() {
        form.closeAndReset();
        if (addAnother) form.open(truckCreateDraftForNextTruck(draft));
      },
    },
    async send(token) {
      try {
        return await mutateAuthedResource('POST', '/trucks', token, truckCreatePayloadFromDraft(draft), {
          timeoutMs: 60_000,
        });
      } catch (error) {
        // The truck may have been saved after all. The error message sends users to the list, so reload it.
        if (isPlateTaken(error) || mayBeSaved(error)) await list.reload();
        throw error;
      }
    },
    saved(reply) {
      const truck = normalizeSingleEntityRecord(reply);
      if (truck && genericRecordId(truck)) list.putRows([namedAsPicked(truck, draft)], { areNew: true });
      else void list.reload();
      void reloadTrailerOptions(list);
    },
    reload: async () => {},
    success: () =>
      addAnother
        ? [
            'Truck created',
            `${plate} saved. Same owner and registration name kept — enter the next plate and pick a different trailer.`,
          ]
        : ['Success', `Truck ${plate} created.`],
    failure: ['Create failed', 'Failed to create truck.'],
    explain: (error) => explainFailure(error, plate),
  });
}

/** The server may answer with ids only, so we add the names that the user has chosen. */
function namedAsPicked(truck: Row, draft: TruckCreateDraft): Row {
  return {
    ...truck,
    brand_name: draft.brand_query,
    owner_id: draft.owner_id,
    owner_display_name: draft.owner_query,
    registration_name_id: draft.registration_name,
    registration_name: draft.registration_name_query,
    ...(draft.trailer_id && { trailer_id: draft.trailer_id, trailer_registration_number: draft.trailer_query }),
  };
}

function isPlateTaken(error: unknown): boolean {
  const { registration_number = '' } = parseApiValidationFieldMap(error);
  return (
    /already been taken|already registered|already on another truck|tayari/i.test(registration_number) ||
    /already been taken|already registered|plate already/i.test(parseApiError(error, ''))
  );
}

function mayBeSaved(error: unknown): boolean {
  return isUnconfirmedWriteError(error) || isLikelyOfflineError(error) || isRequestTimeoutError(error);
}

function explainFailure(error: unknown, plate: string): ExplainedFailure | undefined {
  const fields = parseApiValidationFieldMap(error);
  if (isPlateTaken(error)) {
    return {
      title: EXISTS,
      message: `${OPEN_IT_INSTEAD}\n\nPlate: ${plate}\n\nIf you just saved, the truck is already in the list — open it → Edit trailer to link a trailer.`,
      errors: { ...(fields.registration_number && { registration_number: OPEN_IT_INSTEAD }) },
    };
  }
  if (mayBeSaved(error)) {
    return {
      title: 'Angalia orodha / Check list',
      message: `The server may have saved truck ${plate} before the connection finished. The list was refreshed — if you see this plate, open it → Edit trailer. If not, try Create again once.`,
    };
  }
  const message = parseApiError(error, 'Failed to create truck.');
  const isAboutTrailer = /trailer/i.test(message) && /assigned|already/i.test(message);
  if (!isAboutTrailer) return undefined;
  return { title: 'Create failed', message, errors: { trailer_id: fields.trailer_id ?? TRAILER_HAS_TRUCK } };
}
