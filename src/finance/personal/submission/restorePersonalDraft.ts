import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { getCachedUser } from '@/core/session/cachedUser';
import { keyValueStore } from '@/platform/keyValueStore';
import { personalExpenseFormIsDirty } from '@/records/expenses/personal/personalExpenseForm';
import { type ExpensePaymentDraft, emptyExpensePayment } from '@/records/funding/expensePaymentDraft';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';

import { emptyPersonalForm, type PersonalFinanceForm } from '../forms/personalForm';
import { getNewPersonalForm, getPersonalRecordKind, openPersonalForm } from '../forms/personalForms';
import {
  type DraftRecovery,
  loadPersonalSubmission,
  type PersonalExpenseSubmission,
  personalExpenseDraftAccess,
  personalExpenseSubmitStorageKey,
  savePersonalSubmission,
} from './personalSubmission';

/** Set if an older version of the app has left a draft without its user's name. */
export const draftRecoverySlice: ListSlice<{ readonly recovery: DraftRecovery | null }> = {
  id: 'personalDraftRecovery',
  createInitialState: () => ({ recovery: null }),
  follow: (_state, now, before) =>
    now.flags === before.flags && now.session.userKey === before.session.userKey ? {} : { recovery: null },
};

/** Restores a record that this user sent but that was never confirmed. */
export function restorePersonalSubmission(list: OpenList): () => void {
  // Only users who may add records have a form to restore the draft to.
  let isWanted = list.getSetup().rights.canMutate;
  void readDraft(list).then(({ stored, access }) => {
    if (!isWanted) return;
    const { draft } = getNewPersonalForm(list).state;
    // If the user has already typed something, that is newer than the draft.
    const isFree = !draft.submissionId && !personalExpenseFormIsDirty(draft);
    if (stored && access === 'owned' && isFree) bringBack(list, stored);
    if (access === 'offer_restore' || access === 'keep_locked') list.write(draftRecoverySlice, { recovery: access });
  });
  return () => {
    isWanted = false;
  };
}

async function readDraft(list: OpenList) {
  const { userId } = list.getSetup().session;
  const [stored, cached] = await Promise.all([loadPersonalSubmission(getPersonalRecordKind(list)), getCachedUser()]);
  return { stored, access: personalExpenseDraftAccess(stored, userId, cached?.id ?? '') };
}

function bringBack(list: OpenList, { id, draft, payment }: PersonalExpenseSubmission): void {
  if (personalExpenseFormIsDirty(draft)) {
    openPersonalForm(list, { ...typedFields(draft), payment: storedPayment(payment), submissionId: id });
  } else {
    getNewPersonalForm(list).updateDraft({ submissionId: id });
  }
}

function typedFields(draft: Readonly<Record<string, string>>): PersonalFinanceForm {
  const known = Object.keys(emptyPersonalForm).map((field) => [field, draft[field] ?? '']);
  return { ...emptyPersonalForm, ...Object.fromEntries(known) };
}

const INTENTS = ['unpaid', 'request_payment', 'record_payment'] as const;
const FUNDING = ['supplier_available_funds', 'bank', 'cash', 'selcom_disbursement'] as const;

function storedPayment(stored: JsonRecord): ExpensePaymentDraft {
  const empty = emptyExpensePayment(fieldText(stored.payDate));
  return {
    ...empty,
    intent: INTENTS.find((intent) => intent === stored.intent) ?? empty.intent,
    funding: FUNDING.find((funding) => funding === stored.funding) ?? empty.funding,
    sourceId: fieldText(stored.sourceId),
    sourceQuery: fieldText(stored.sourceQuery),
    amount: fieldText(stored.amount),
  };
}

/** Takes over a draft without a user's name, unless the phone remembers a different user. */
export async function restoreUnownedDraft(list: OpenList): Promise<void> {
  const { userId } = list.getSetup().session;
  const { stored, access } = await readDraft(list);
  if (!stored || access !== 'offer_restore' || list.getSetup().session.userId !== userId) return;
  const claimed = { ...stored, userId };
  await savePersonalSubmission(getPersonalRecordKind(list), claimed);
  list.write(draftRecoverySlice, { recovery: null });
  bringBack(list, claimed);
  openPersonalForm(list);
}

export async function discardLockedDraft(list: OpenList): Promise<void> {
  try {
    await keyValueStore.remove(personalExpenseSubmitStorageKey(getPersonalRecordKind(list)));
    list.write(draftRecoverySlice, { recovery: null });
  } catch {
    // The notice stays, so that the user can press the button again.
  }
}
