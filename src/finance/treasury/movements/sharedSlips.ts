import { joinFilled } from '@/core/json/recordFields';
import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { showChoiceDialog } from '@/platform/dialogs';
import { clearSharedInbox } from '@/records/clearSharedInbox';
import { type DocumentIntake, readForeignCurrency } from '@/records/documents/documentIntake';
import {
  hasPendingWorkflowDocument,
  takePendingWorkflowDocument,
  watchPendingDocuments,
} from '@/records/documents/pendingDocuments';
import { readPrintedDate } from '@/records/documents/readPrintedDate';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';

import { formatEditableAmount } from './editableAmount';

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
  createInitialState: () => ({ file: '', formKey: '', doubt: '' }),
};

/** Fills the list's form with slips that the user has shared from other apps and checked. */
export function watchSharedSlips(list: OpenList, form: SlipForm): () => void {
  let isOpen = true;
  let isAsking = false;
  const take = async () => {
    const { flags, rights } = list.getSetup();
    if (isAsking || !rights.canMutate || !hasPendingWorkflowDocument(flags.path)) return;
    isAsking = true;
    const isFree = !form.hasTyped() || (await mayReplace());
    isAsking = false;
    const document = isOpen && isFree ? takePendingWorkflowDocument(flags.path) : null;
    if (!document) return;
    const { name: file, intake } = document;
    list.write(sharedSlipSlice, { file, formKey: form.fill(buildSharedSlip(intake)), doubt: intake.amountNote ?? '' });
    void clearSharedInbox();
  };
  void take();
  const stop = watchPendingDocuments(() => void take());
  return () => {
    isOpen = false;
    stop();
  };
}

function mayReplace(): Promise<boolean> {
  return showChoiceDialog('Fill the form with this document?', 'This replaces what you have typed in the form.', [
    { label: 'Keep editing', value: false, tone: 'cancel' },
    { label: 'Fill the form', value: true },
  ]);
}

/** A foreign amount goes into the note, never into the TZS amount. */
export function buildSharedSlip(intake: DocumentIntake): SharedSlip {
  const { amount = '', date = '', description = '', reference = '', fromLabel = '', toLabel = '' } = intake;
  const foreign = readForeignCurrency(intake);
  const note = description.includes(reference) ? description : joinFilled([description, reference], ' · ');
  const named = foreign && amount ? `${foreign} ${formatDecimalAmountTyping(amount)}` : '';
  return {
    amount: foreign ? '' : formatEditableAmount(amount),
    date: date.trim() ? readPrintedDate(date.trim()) : null,
    note: [named, note].filter(Boolean).join(' · '),
    payer: fromLabel,
    receiver: toLabel,
  };
}
