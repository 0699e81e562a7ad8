import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import {
  type FieldList,
  fieldList,
  fieldTexts,
  firstFilledText,
  firstPresentText,
  joinFilled,
} from '@/core/json/recordFields';
import { changedFields, filledFields } from '@/core/json/sentFields';
import { showAlert } from '@/platform/dialogs';
import { genericRecordId } from '@/records/genericRecordId';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import type { OpenList, OpenListSetup } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { createRecordForms, type FieldErrors, NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { sendCorrection } from '@/resource-list/forms/sendCorrection';
import { sendForm } from '@/resource-list/forms/sendForm';
import { readPrimary } from '@/resource-list/labels/genericLabels';
import { confirmAction } from '@/ui/dialogs/confirmAction';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { findMasterDataList, hasActivationRoutes, type MasterDataList } from './masterDataLists';

export interface MasterDataForm {
  readonly name: string;
  /** For a brand, this is its type: truck, trailer or other. */
  readonly status: string;
  readonly date: string;
  readonly note: string;
}

export const masterDataForms = createRecordForms<MasterDataForm>('masterData', {
  name: '',
  status: 'active',
  date: '',
  note: '',
});

/** The server's field names for a record's name and note, for lists that have their own. */
const NAME_FIELDS: Readonly<Partial<Record<MasterDataList, string>>> = {
  '/payment-types': 'payment_name',
  '/designations': 'designation_name',
  '/document-types': 'document_type_name',
  '/brands': 'brand_name',
  '/positions': 'position_name',
  '/permit-providers': 'provider_name',
  '/permit-provider-brands': 'provider_brand_name',
};
const NOTE_FIELDS: Readonly<Partial<Record<MasterDataList, string>>> = {
  '/payment-types': 'description',
  '/designations': 'designation_description',
  '/brands': 'brand_description',
};
export const BRAND_TYPES = ['truck', 'trailer', 'other'];
/** Fields that may contain a record's name, in order of preference. */
const OWN_NAMES: Readonly<Partial<Record<MasterDataList, FieldList>>> = {
  '/payment-types': fieldList('payment_name', 'name', 'title'),
  '/designations': fieldList('designation_name', 'name', 'title', 'description'),
  '/brands': fieldList('brand_name', 'name', 'title', 'description'),
};
/** For all other lists. An employee's `title` and `designation_name` are the job, not the name. */
const NAME = fieldList('name', 'item_name');
const PERSON_NAME = fieldList('first_name', 'middle_name', 'last_name');
const NOTE = fieldList('note', 'description');
const DATE = fieldList('date', 'created_at');

/** A record as the server expects it. For a new one, empty fields are left out. */
export function buildMasterDataPayload(form: MasterDataForm, list: MasterDataList | undefined, isNew: boolean) {
  const name = form.name.trim();
  const note = form.note.trim();
  const status = form.status.trim();
  const said = (fields: JsonRecord) => (isNew ? filledFields(fields) : fields);
  if (list === '/registration-names') return { name, company: name, description: note, ...said({ note }) };
  const body = { name, title: name, ...said({ description: note, note, status, date: form.date.trim() }) };
  if (list === '/designations') return { ...body, designation_name: name, designation_description: note };
  if (list === '/brands') {
    const type = status.toLowerCase();
    return {
      ...body,
      brand_name: name.toLowerCase(),
      brand_type: BRAND_TYPES.includes(type) ? type : 'truck',
      brand_description: note,
    };
  }
  const ownName = list && NAME_FIELDS[list];
  return ownName ? { ...body, [ownName]: name } : body;
}

/** The status as the form shows it. On the server, payment types have a number, and brands a type. */
export function masterDataStatus(row: Row, list?: MasterDataList): string {
  if (list === '/payment-types') {
    const flag = fieldText(row.isActive);
    if (flag === '1') return 'active';
    if (flag === '0') return 'inactive';
  }
  if (list === '/brands') return (fieldText(row.brand_type) || fieldText(row.status) || 'truck').toLowerCase();
  return fieldText(row.status) || 'active';
}

export function masterDataNote(row: Row, list?: MasterDataList): string {
  const own = list && NOTE_FIELDS[list];
  return own ? fieldText(row[own]) : firstPresentText(row, NOTE);
}

export function masterDataName(row: Row, list?: MasterDataList): string {
  const own = list && OWN_NAMES[list];
  if (own) return firstPresentText(row, own);
  return firstFilledText(row, NAME) || joinFilled(fieldTexts(row, PERSON_NAME), ' ');
}

const optionsOf = memoizeByObject((rows: readonly Row[]) =>
  memoizeByObject(({ props: { primaryKey = 'name', secondaryKey = '' }, flags }: OpenListSetup) =>
    rows.flatMap((row): readonly TypeaheadOption[] => {
      const id = genericRecordId(row);
      const label = masterDataName(row, findMasterDataList(flags)) || readPrimary(row, primaryKey);
      return id && label ? [{ id, label, subtitle: fieldText(row[secondaryKey]) }] : [];
    }),
  ),
);

/** Existing records to choose from, because a new one often starts as a copy. */
export function masterDataOptions(list: OpenList): readonly TypeaheadOption[] {
  return optionsOf(list.rows('loaded'))(list.getSetup());
}

export function fillMasterDataForm(list: OpenList, rowId: string, { id, label }: TypeaheadOption): void {
  const picked = list.rows('loaded').find((row) => genericRecordId(row) === String(id));
  if (!picked) return;
  const kind = findMasterDataList(list.getSetup().flags);
  masterDataForms.getForm(list, rowId).updateDraft({
    name: masterDataName(picked, kind) || label,
    status: masterDataStatus(picked, kind),
    date: fieldText(picked.date).slice(0, 10),
    note: masterDataNote(picked, kind),
  });
}

export function validateGenericFields({ name }: Pick<MasterDataForm, 'name'>): FieldErrors {
  return name.trim() ? {} : { name: 'Name is required.' };
}

/** False if the form is incomplete. The user then sees what is missing. */
function isComplete(list: OpenList, rowId: string): boolean {
  const form = masterDataForms.getForm(list, rowId);
  const errors = validateGenericFields(form.state.draft);
  form.showErrors(errors);
  if (Object.keys(errors).length === 0) return true;
  void showAlert('Missing details', 'Please correct form errors.');
  return false;
}

/** The list's title for messages, and which field of the form belongs to each field of the server. */
function namesOf(list: OpenList) {
  const { props, flags } = list.getSetup();
  const fields = findMasterDataList(flags);
  const fieldNames = {
    brand_type: 'status',
    ...(fields && { [NAME_FIELDS[fields] ?? 'name']: 'name', [NOTE_FIELDS[fields] ?? 'description']: 'note' }),
  };
  return { title: props.title, inSentence: props.title.toLowerCase(), endpoint: props.endpoint, flags, fieldNames };
}

/** Most new brands make trailers, so their form starts with this type. */
export function openMasterDataForm(list: OpenList): void {
  const form = masterDataForms.getForm(list, NEW_RECORD_ID);
  const isUntouched = form.state.draft.status === 'active' && form.state.draft.name === '';
  form.open();
  if (isUntouched && findMasterDataList(list.getSetup().flags) === '/brands') form.suggest({ status: 'trailer' });
}

export function createMasterDataRecord(list: OpenList): void {
  const { title, inSentence, endpoint, flags, fieldNames } = namesOf(list);
  const form = masterDataForms.getForm(list, NEW_RECORD_ID);
  if (!isComplete(list, NEW_RECORD_ID)) return;
  void sendForm(list, {
    form,
    fieldNames,
    send: (token) =>
      mutateAuthedResource(
        'POST',
        endpoint,
        token,
        buildMasterDataPayload(form.state.draft, findMasterDataList(flags), true),
      ),
    success: () => ['Success', `${title} created successfully.`],
    failure: ['Create failed', `Failed to create ${inSentence}.`],
  });
}

export const startMasterDataEdit: RowAction = (list, row) => {
  const id = genericRecordId(row);
  const kind = findMasterDataList(list.getSetup().flags);
  if (!id) return;
  masterDataForms.getForm(list, id).open({
    name: masterDataName(row, kind),
    status: masterDataStatus(row, kind),
    date: firstPresentText(row, DATE),
    note: masterDataNote(row, kind),
  });
};

export const saveMasterDataEdit: RowAction = (list, row, reload) => {
  const { title, inSentence, endpoint, flags, fieldNames } = namesOf(list);
  const id = genericRecordId(row);
  const form = masterDataForms.getForm(list, id);
  if (!id || !form.state.isOpen || !isComplete(list, id)) return;
  // Keeps the company's name if it differed from the record's name.
  const { company } = row;
  const kept = fieldText(company) !== '' && fieldText(company) !== fieldText(row.name) && { company };
  const bodyOf = (draft: MasterDataForm) => ({
    ...buildMasterDataPayload(draft, findMasterDataList(flags), false),
    ...kept,
  });
  const changes = changedFields(bodyOf(form.state.openedDraft), bodyOf(form.state.draft));
  void sendCorrection(list, changes, {
    form,
    fieldNames,
    reload,
    send: (token) => mutateAuthedResource('PUT', `${endpoint}${apiPath`/${id}`}`, token, changes),
    success: () => ['Success', `${title} updated successfully.`],
    failure: ['Update failed', `Failed to update ${inSentence}.`],
  });
};

export const deleteMasterDataRecord: RowAction = async (list, row, reload) => {
  const { title, inSentence, endpoint } = namesOf(list);
  const id = genericRecordId(row);
  const options = { confirmText: 'Delete', destructive: true };
  if (!id || !(await confirmAction(`Delete ${title}`, `Delete this ${inSentence}?`, options))) return;
  await sendForm(list, {
    reload,
    send: (token) => mutateAuthedResource('DELETE', `${endpoint}${apiPath`/${id}`}`, token),
    saved: () => list.removeRows([id]),
    success: () => ['Success', `${title} deleted successfully.`],
    failure: ['Delete failed', `Failed to delete ${inSentence}.`],
  });
};

export const toggleMasterDataStatus: RowAction = (list, row, reload) => {
  const { title, inSentence, endpoint, flags } = namesOf(list);
  const id = genericRecordId(row);
  if (!id) return;
  const failure = ['Status update failed', `Failed to update ${inSentence} status.`] as const;
  const put = (token: string, place: 'activate' | 'deactivate') =>
    mutateAuthedResource('PUT', `${endpoint}/${place}${apiPath`/${id}`}`, token, {});
  if (findMasterDataList(flags) === '/payment-types') {
    void sendForm(list, {
      reload,
      failure,
      // This address switches a payment type's status in both directions.
      send: (token) => put(token, 'activate'),
      success: () => ['Success', `${title} status updated.`],
    });
    return;
  }
  const status = isActive(row) ? 'inactive' : 'active';
  void sendForm(list, {
    reload,
    failure,
    async send(token) {
      const body = { status, is_active: status === 'active' ? 1 : 0 };
      const first = mutateAuthedResource('PUT', `${endpoint}${apiPath`/${id}`}`, token, body);
      if (!hasActivationRoutes(flags)) return first;
      return first.catch(() => put(token, status === 'active' ? 'activate' : 'deactivate'));
    },
    success: () => ['Success', `${title} marked as ${status}.`],
  });
};

function isActive({ status }: Row): boolean {
  const text = fieldText(status).toLowerCase();
  return text.includes('active') && !text.includes('inactive');
}
