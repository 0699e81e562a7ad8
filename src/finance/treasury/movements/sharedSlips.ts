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

/** The values from a slip, for the form of a payment in TZS. */
export interface SharedSlip {
  readonly amount: string;
  /** Null if the slip has no date. Empty if the date can't be read and the user has to type it. */
  readonly date: string | null;
  readonly note: string;
  readonly payer: string;
  readonly receiver: string;
}

interface SlipForm {
  hasTyped(): boolean;
  /** Fills the slip into an empty form, and returns the form's key. */
  fill(slip: SharedSlip): string;
}

/** The file that the form was filled from. `formKey` shows whether the form still holds the same record. */
export const sharedSlipSlice: ListSlice<{
  readonly file: string;
  readonly formKey: string;
  /** Tells the user which value may be wrong. */
  readonly doubt: string;
}> = {
  id: 'sharedSlip',
  first: () => ({ file: '', formKey: '', doubt: '' }),
};

/** Fills the list's form with slips that the user has shared from other apps and checked. */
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
  return askChoice('Fill the form with this document?', 'This replaces what you have typed in the form.', [
    { label: 'Keep editing', value: false, tone: 'cancel' },
    { label: 'Fill the form', value: true },
  ]);
}

/** A foreign amount goes into the note, never into the TZS amount. */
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
