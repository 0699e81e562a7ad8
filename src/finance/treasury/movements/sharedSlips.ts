import { joinFilled } from '@/core/json/recordFields';
import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { askChoice } from '@/platform/dialogs';
import { clearSharedInbox } from '@/records/clearSharedInbox';
import { type DocumentIntake, foreignCurrencyOf } from '@/records/documents/documentIntake';
import {
  followPendingDocuments,
  hasPendingWorkflowDocument,
  takePendingWorkflowDocument,
} from '@/records/documents/pendingDocuments';
import { printedDay } from '@/records/documents/printedDay';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';

import { editableAmount } from './editedAmount';

/** What a slip puts into the form of a payment in shillings. */
export interface SharedSlip {
  readonly amount: string;
  /** Null when the slip names none; empty for one that can't be read, which the user has to enter. */
  readonly date: string | null;
  readonly note: string;
  readonly payer: string;
  readonly receiver: string;
}

interface SlipForm {
  hasTyped(): boolean;
  /** Opens the form anew, and gives its key. */
  fill(slip: SharedSlip): string;
}

/** The file that a form was filled from, for as long as it is the same record. */
export const sharedSlipSlice: ListSlice<{
  readonly file: string;
  readonly formKey: string;
  /** What is unsure of the paper. */
  readonly doubt: string;
}> = {
  id: 'sharedSlip',
  first: () => ({ file: '', formKey: '', doubt: '' }),
};

/** Fills the list's form with slips that were shared into the app and reviewed, also while it is open. */
export function followSharedSlips(list: OpenList, form: SlipForm): () => void {
  let isOpen = true;
  let isAsking = false;
  const take = async () => {
    const { flags, rights } = list.opening();
    if (isAsking || !rights.canMutate || !hasPendingWorkflowDocument(flags.path)) return;
    isAsking = true;
    const isFree = !form.hasTyped() || (await mayReplace());
    isAsking = false;
    const document = isOpen && isFree ? takePendingWorkflowDocument(flags.path) : null;
    if (!document) return;
    const { name: file, intake } = document;
    list.write(sharedSlipSlice, { file, formKey: form.fill(slipOf(intake)), doubt: intake.amountNote ?? '' });
    void clearSharedInbox();
  };
  void take();
  const stop = followPendingDocuments(() => void take());
  return () => {
    isOpen = false;
    stop();
  };
}

function mayReplace(): Promise<boolean> {
  return askChoice('Fill the form with this document?', 'What is typed in the form will be replaced.', [
    { label: 'Keep editing', value: false, tone: 'cancel' },
    { label: 'Fill the form', value: true },
  ]);
}

/** Other money is never taken for shillings: it is only named. */
export function slipOf(intake: DocumentIntake): SharedSlip {
  const { amount = '', date = '', description = '', reference = '', fromLabel = '', toLabel = '' } = intake;
  const foreign = foreignCurrencyOf(intake);
  const note = description.includes(reference) ? description : joinFilled([description, reference], ' · ');
  const named = foreign && amount ? `${foreign} ${formatDecimalAmountTyping(amount)}` : '';
  return {
    amount: foreign ? '' : editableAmount(amount),
    date: date.trim() ? printedDay(date.trim()) : null,
    note: [named, note].filter(Boolean).join(' · '),
    payer: fromLabel,
    receiver: toLabel,
  };
}
