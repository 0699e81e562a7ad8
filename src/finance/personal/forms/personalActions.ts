import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { newSubmissionId } from '@/core/http/submissionKey';
import { isNoValue, type JsonRecord } from '@/core/json/jsonRecord';
import { mergeWithLatest } from '@/core/json/mergeWithLatest';
import { changedFields, filledFields } from '@/core/json/sentFields';
import { fetchPersonalFinanceListPaged } from '@/core/server-calls/pagedLists';
import { requireLatestRecord } from '@/core/view-models/mergeFormWithLatest';
import { showAlert, showChoiceDialog } from '@/platform/dialogs';
import { expensePaymentPayload } from '@/records/funding/expensePaymentDraft';
import { normalizeSingleEntityRecord } from '@/records/replyRows';
import { toggledStatus } from '@/records/toggledStatus';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { readReferenceList } from '@/resource-list/engine/referenceLists';
import { mergeDraftWithLatest, readDraftFieldText } from '@/resource-list/forms/mergeDraftWithLatest';
import { sendCorrection } from '@/resource-list/forms/sendCorrection';
import { isSending, sendForm } from '@/resource-list/forms/sendForm';
import { submitBookingForm } from '@/resource-list/forms/submitBookingForm';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import { personalRecordLabel } from '../list/personalLists';
import { createPersonalNameCompleter, getPersonalNameLookups } from '../list/personalNames';
import { exportPersonalVoucherPicture } from '../list/personalVouchers';
import { buildCorrectablePersonalSubmission } from '../submission/buildCorrectablePersonalSubmission';
import {
  deletePersonalSubmission,
  personalAccessErrorMessage,
  personalSaveResultCopy,
  savePersonalSubmission,
} from '../submission/personalSubmission';
import {
  buildPersonalFinanceForm,
  buildPersonalRecordBody,
  isPaidFromDollarAccount,
  type PersonalFinanceForm,
  type PersonalFormContext,
  validatePersonalWebFields,
} from './personalForm';
import { buildShillingAmountChange } from './personalFormChanges';
import {
  getNewPersonalForm,
  getPersonalForms,
  getPersonalRecordKind,
  type PersonalDraft,
  personalRecordId,
} from './personalForms';

/** The form's fields by the names in the server's errors. */
const FIELD_NAMES = {
  expense_date: 'recordDate',
  revenue_date: 'recordDate',
  supplier_id: 'supplier_or_account',
  account_id: 'supplier_or_account',
};

/** In a report about expenses or revenues, a change goes to the endpoint of the record itself. */
function pathOf(list: OpenList, record: Row): string {
  const { isPersonalList, cleanPath } = list.getSetup().flags;
  const base = isPersonalList ? `/personal-${getPersonalRecordKind(list)}` : cleanPath;
  return `${base}${apiPath`/${personalRecordId(record)}`}`;
}

function checksFor(list: OpenList): PersonalFormContext {
  return {
    isExpense: getPersonalRecordKind(list) === 'expenses',
    accounts: readReferenceList(list, 'bankAccounts').rows,
  };
}

/** Checks the form and shows what is missing. */
function isComplete(list: OpenList, rowId: string, checks: PersonalFormContext): boolean {
  const form = getPersonalForms(list).getForm(list, rowId);
  const errors = validatePersonalWebFields(form.state.draft, checks);
  form.showErrors(errors);
  if (Object.keys(errors).length === 0) return true;
  void showAlert('Missing details', 'Tafadhali kamilisha sehemu zinazohitajika.');
  return false;
}

/** Saves a new expense or revenue. A retry never saves it twice. */
export async function createPersonalFinanceRecord(list: OpenList): Promise<void> {
  const form = getNewPersonalForm(list);
  const { draft } = form.state;
  const { payment } = draft;
  const kind = getPersonalRecordKind(list);
  const title = personalRecordLabel(list.getSetup().flags);
  const checks = checksFor(list);
  if (isSending(list) || !isComplete(list, '', { ...checks, payment })) return;

  const wasSent = draft.submissionId !== '';
  const id = draft.submissionId || newSubmissionId();
  const body = {
    ...filledFields(buildPersonalRecordBody(draft, checks)),
    ...(checks.isExpense && expensePaymentPayload(payment)),
  };
  const done: { record?: JsonRecord } = {};
  await submitBookingForm(list, {
    // Keep the id even after a refusal, because an earlier try may have been saved.
    form: {
      key: id,
      showRefusal: form.showErrors,
      startAnother() {
        form.updateDraft({ submissionId: '' });
        void deletePersonalSubmission(kind, id);
      },
      closeAndReset: () => {},
    },
    fieldNames: FIELD_NAMES,
    async submissions(token) {
      form.updateDraft({ submissionId: id });
      const { userId } = list.getSetup().session;
      const at = new Date().toISOString();
      await savePersonalSubmission(kind, { id, userId, at, draft: typedTexts(draft), payment: { ...payment } });
      return [buildCorrectablePersonalSubmission(token, { kind, id, body, wasSent })];
    },
    saved([reply]) {
      // Saved but not paid: the form stays open, so that the user can see to the payment.
      if (isNoValue(normalizeSingleEntityRecord(reply)?.payment_completed)) return;
      form.closeAndReset();
      void deletePersonalSubmission(kind, id);
    },
    success([reply]) {
      done.record = normalizeSingleEntityRecord(reply) ?? {};
      return undefined;
    },
    repeated([reply]) {
      done.record = { ...normalizeSingleEntityRecord(reply), already_recorded: true };
      return undefined;
    },
    explain(error) {
      const message = personalAccessErrorMessage(error);
      return message === undefined ? undefined : { title: 'Create failed', message };
    },
    failure: ['Create failed', `Failed to create ${title.toLowerCase()}. The form was left as you entered it.`],
  });
  const { record } = done;
  if (!record) return;
  const text =
    kind === 'revenues' ? `${title} imehifadhiwa.` : personalSaveResultCopy(record, wasSent ? '' : payment.intent);
  void offerVoucher(list, text, normalizeCreatedPersonalFinanceRow(record, body, draft));
}

/** The texts of a form, as they are saved on the device. */
function typedTexts({ payment, submissionId, ...texts }: PersonalDraft): Readonly<Record<string, string>> {
  return texts;
}

/** The saved record, with the names from the form in case the server sends only ids. */
function normalizeCreatedPersonalFinanceRow(reply: unknown, body: JsonRecord, form: PersonalFinanceForm): JsonRecord {
  return {
    ...body,
    description: form.description.trim(),
    owner_name: form.ownerQuery,
    supplier_name: form.supplierQuery,
    account_name: form.accountQuery,
    ...normalizeSingleEntityRecord(reply),
  };
}

async function offerVoucher(list: OpenList, text: string, record: JsonRecord): Promise<void> {
  const wantsPicture = await showChoiceDialog('Success', text, [
    { label: 'Export picture', value: true },
    { label: 'OK', value: false, tone: 'cancel' },
  ]);
  if (wantsPicture) await exportPersonalVoucherPicture(list, record);
}

const OWNER = ['owner_id', 'ownerQuery'] as const;
const PAYER = ['account_id', 'accountQuery', 'supplier_id', 'supplierQuery'] as const;
/** The form calculates amounts from each other, so an old one must not be combined with a colleague's new one. */
const AMOUNTS = ['amount', 'account_book_amount', 'exchange_rate_tzs_per_usd', ...PAYER] as const;

/** Formats a field's value for the message about a colleague's change. Ids have their names in other fields. */
function formatPersonalField(field: string, draft: PersonalDraft): string | null {
  if (field.endsWith('_id')) return null;
  const text = readDraftFieldText(field, draft);
  switch (text && field) {
    case 'amount':
      return `TZS ${text}`;
    case 'account_book_amount':
      return `USD ${text}`;
    case 'exchange_rate_tzs_per_usd':
      return `1 USD = TZS ${text}`;
    default:
      return text;
  }
}

/**
 * The record as it is on the server now. The server can't send a single one, and the owner's list is the shortest that
 * contains it. If it isn't there, the server decides about the correction.
 */
async function loadLatestDraft(list: OpenList, row: Row, token: string): Promise<PersonalDraft> {
  const { openedDraft } = getPersonalForms(list).getForm(list, personalRecordId(row)).state;
  const findIn = (rows: readonly JsonRecord[]) => rows.find((each) => personalRecordId(each) === personalRecordId(row));
  const search = new AbortController();
  const { rows } = await requireLatestRecord(
    fetchPersonalFinanceListPaged(token, {
      kind: getPersonalRecordKind(list),
      ownerId: openedDraft.owner_id,
      limit: 200,
      maxPages: 20,
      signal: search.signal,
      onPage: (page) => findIn(page.rows) && search.abort(),
    }),
  );
  const latest = findIn(rows);
  const addNames = createPersonalNameCompleter(getPersonalNameLookups(list));
  return latest ? { ...openedDraft, ...buildPersonalFinanceForm(addNames(latest)) } : openedDraft;
}

export const updatePersonalFinanceRecord: RowAction = async (list, row, reload) => {
  const id = personalRecordId(row);
  const form = getPersonalForms(list).getForm(list, id);
  const { openedDraft, draft, isOpen } = form.state;
  const title = personalRecordLabel(list.getSetup().flags);
  const checks = checksFor(list);
  if (!id || !isOpen || isSending(list) || !isComplete(list, id, checks)) return;
  const body = buildPersonalRecordBody(draft, checks);
  const changes = changedFields(buildPersonalRecordBody(openedDraft, checks), body);
  let saved: JsonRecord | null = null;
  await sendCorrection(list, changes, {
    form,
    fieldNames: FIELD_NAMES,
    reload,
    async send(token) {
      const latest = await loadLatestDraft(list, row, token);
      const fromColleague = changedFields(openedDraft, latest);
      try {
        mergeDraftWithLatest(form, latest, {
          groups: [OWNER, AMOUNTS],
          valueText: (field) => (field in fromColleague ? formatPersonalField(field, latest) : null),
        });
      } catch (error) {
        // The next "Save" keeps the colleague's changes, except for fields that the user has changed too.
        const typed = getPersonalForms(list).getForm(list, id).state.draft;
        const next = mergeWithLatest(openedDraft, typed, latest, { groups: [OWNER, PAYER] }).fields;
        const inDollars = checks.isExpense && isPaidFromDollarAccount(next, checks.accounts);
        form.updateDraft({ ...next, ...buildShillingAmountChange(next, next.amount, inDollars) });
        throw error;
      }
      return mutateAuthedResource('PUT', pathOf(list, row), token, changes);
    },
    saved(reply) {
      saved = { id, ...normalizeCreatedPersonalFinanceRow(reply, body, draft) };
    },
    failure: ['Update failed', `Failed to update ${title.toLowerCase()}.`],
  });
  if (saved) void offerVoucher(list, `${title} imesasishwa.`, saved);
};

export const deletePersonalFinanceRecord: RowAction = async (list, row, reload) => {
  const title = personalRecordLabel(list.getSetup().flags);
  const name = title.toLowerCase();
  const options = { confirmText: 'Delete', destructive: true };
  if (!personalRecordId(row) || !(await confirmAction(`Delete ${title}`, `Delete this ${name}?`, options))) return;
  await sendForm(list, {
    reload,
    send: (token) => mutateAuthedResource('DELETE', pathOf(list, row), token),
    saved: () => list.removeRows([list.rowId(row)]),
    success: () => ['Success', `${title} deleted successfully.`],
    failure: ['Delete failed', `Failed to delete ${name}.`],
  });
};

/** Only for personal records that are neither expenses nor revenues. */
export const togglePersonalRecordStatus: RowAction = async (list, row, reload) => {
  if (!personalRecordId(row)) return;
  const title = personalRecordLabel(list.getSetup().flags);
  const status = toggledStatus(row);
  await sendForm(list, {
    reload,
    send: (token) => mutateAuthedResource('PUT', pathOf(list, row), token, { status }),
    success: () => ['Success', `${title} marked as ${status}.`],
    failure: ['Status update failed', `Failed to update ${title.toLowerCase()} status.`],
  });
};
