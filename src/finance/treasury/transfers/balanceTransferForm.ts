import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { parseWholeAmountInput } from '@/core/money/amountTyping';
import { formatMoney } from '@/core/money/moneyText';
import { mutateBalanceTransferUpdate } from '@/core/server-calls/balanceTransferWrites';
import { businessDay } from '@/core/time/businessTime';
import type { SupplierSelectedBalance } from '@/finance/payments/supplier-funds/supplierSelectedBalance';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { showAlert, showChoiceDialog } from '@/platform/dialogs';
import { findQimSupplier } from '@/records/matching/suppliers';
import { readAmount } from '@/records/rowAmounts';
import { resolveAuthorisedSupplierNames } from '@/records/suppliers/supplierNameMemory';
import { firstAuthorisedSupplierLabel } from '@/records/suppliers/supplierNames';
import { pickAuthorisedSupplierNameFromTransfer } from '@/records/treasury/balanceTransfers';
import { readBankFlowId } from '@/records/treasury/bankFlowId';
import { buildTransferSubmission } from '@/records/treasury/buildTransferSubmission';
import { transferVoucherDateLabel } from '@/records/treasury/transferDay';
import { balanceTransferSubmitSpec, clearBalanceTransferSubmissionId } from '@/records/treasury/unconfirmedTransfer';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import { readReferenceList } from '@/resource-list/engine/referenceLists';
import { openDatedForm } from '@/resource-list/forms/datedForms';
import { createRecordForms, type FieldErrors, NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { submitBookingForm } from '@/resource-list/forms/submitBookingForm';
import type { CorrectionRules } from '@/ui/submissions/earlierRecord';
import { transferSlice } from '../list/transferSlice';
import { EMPTY_LIST_CHOICE, validateBankFlowFields } from '../movements/moneyMovements';
import { findOpeningSupplier, prefillFromOpeningRecord } from '../movements/prefillFromOpeningRecord';
import { watchSharedSlips } from '../movements/sharedSlips';
import { findSupplierOnSlip } from './findSupplierOnSlip';
import { senderFundsError } from './senderFunds';
import { exportBalanceTransferPdf, exportBalanceTransferVoucherImage } from './transferVouchers';

export interface TransferDraft {
  readonly from: ListChoice;
  readonly to: ListChoice;
  readonly amount: string;
  /** When editing a transfer: its saved amount, which is kept with its cents unless the user types another. */
  readonly booked: string;
  readonly date: string;
  readonly note: string;
}

const NO_TRANSFER: TransferDraft = {
  from: EMPTY_LIST_CHOICE,
  to: EMPTY_LIST_CHOICE,
  amount: '',
  booked: '',
  date: '',
  note: '',
};

/** The form for a new transfer, and one for each transfer that is edited. */
export const transferForms = createRecordForms<TransferDraft>('balanceTransferForms', NO_TRANSFER);

export const TRANSFER_FIELD_NAMES: Readonly<Record<string, string>> = {
  from_supplier_id: 'from',
  to_supplier_id: 'to',
  description: 'note',
};

/** Our own company sends most transfers, so the form suggests it as the sender until the user changes it. */
const senderSlice: ListSlice<{ readonly isTouched: boolean }> = {
  id: 'transferSender',
  createInitialState: () => ({ isTouched: false }),
};

export function markSenderSelected(list: OpenList): void {
  list.write(senderSlice, { isTouched: true });
}

export function prefillTransferForm(list: OpenList): () => void {
  if (!list.getSetup().rights.canMutate) return () => {};
  const stopPrefill = prefillFromOpeningRecord(list, {
    forms: transferForms,
    choiceOf: (id) => findOpeningSupplier(list, id),
    put: (from) => ({ from }),
    filled: () => openTransferForm(list),
  });
  const stopDefault = list.subscribe(() => offerOwnCompany(list));
  const stopSlips = fillFromSlips(list);
  return () => {
    stopPrefill();
    stopDefault();
    stopSlips();
  };
}

/**
 * Fills the form from a shared slip. Once suppliers are loaded, matching ones replace the slip's names, unless the user
 * has chosen others.
 */
function fillFromSlips(list: OpenList): () => void {
  let printed = { from: '', to: '' };
  let searched: readonly unknown[] = [];
  const recognise = () => {
    const suppliers = readReferenceList(list, 'suppliers');
    const areAll = suppliers.status === 'ready' && !suppliers.isPart;
    const lists = [printed, list.rows('loaded'), suppliers.rows, areAll];
    // This function runs after every keystroke.
    if (lists.every((known, place) => known === searched[place])) return;
    searched = lists;
    const { draft } = transferForms.getForm(list, NEW_RECORD_ID).state;
    for (const side of ['from', 'to'] as const) {
      const { id, label } = draft[side];
      const isPrinted = !id && label && label === printed[side];
      // A payer who isn't a supplier is removed, such as an employee who took cash to the bank.
      const nobody = areAll && side === 'from' ? NO_TRANSFER.from : undefined;
      const known = isPrinted ? (findSupplierOnSlip(list, label) ?? nobody) : undefined;
      if (!known) continue;
      printed = { ...printed, [side]: '' };
      transferForms.getForm(list, NEW_RECORD_ID).suggest({ [side]: known });
    }
  };
  const stopSlips = watchSharedSlips(list, {
    hasTyped() {
      const { to, amount, note } = transferForms.getForm(list, NEW_RECORD_ID).state.draft;
      return [to.label, amount, note].some((text) => text.trim() !== '');
    },
    fill({ amount, date, note, payer, receiver }) {
      // The slip is a new transfer, so the earlier draft is cleared first.
      transferForms.getForm(list, NEW_RECORD_ID).closeAndReset();
      list.write(senderSlice, { isTouched: payer !== '' });
      printed = { from: payer, to: receiver };
      transferForms.getForm(list, NEW_RECORD_ID).open({
        ...NO_TRANSFER,
        from: { id: '', label: payer },
        to: { id: '', label: receiver },
        amount,
        date: date ?? businessDay(),
        note,
      });
      recognise();
      return transferForms.getForm(list, NEW_RECORD_ID).key;
    },
  });
  const stopNames = list.subscribe(recognise);
  return () => {
    stopSlips();
    stopNames();
  };
}

/** Cached for each list of suppliers, because the form asks after every keystroke. */
const ownCompanyIn = memoizeByObject((suppliers: readonly JsonRecord[]) => ({ own: findQimSupplier(suppliers) }));

function offerOwnCompany(list: OpenList): void {
  const { from } = transferForms.getForm(list, NEW_RECORD_ID).state.draft;
  const { isTouched } = list.read(senderSlice);
  if (isTouched || from.id || from.label || list.getSetup().props.focusId?.trim()) return;
  const { own } = ownCompanyIn(readReferenceList(list, 'suppliers').rows);
  if (!own) return;
  markSenderSelected(list);
  transferForms.getForm(list, NEW_RECORD_ID).suggest({ from: { id: own.id, label: own.name } });
}

export function openTransferForm(list: OpenList): void {
  openDatedForm(transferForms.getForm(list, NEW_RECORD_ID), 'date');
}

function transferErrors(draft: TransferDraft, balance: SupplierSelectedBalance | null): FieldErrors {
  const basics = validateBankFlowFields(draft);
  const wrongFunds = basics.amount ? null : senderFundsError(balance, parseWholeAmountInput(draft.amount));
  const isSame = draft.from.id !== '' && draft.from.id === draft.to.id;
  return {
    ...basics,
    ...(wrongFunds && { amount: wrongFunds }),
    ...(!draft.from.id && { from: 'Choose the supplier who sends the money.' }),
    ...(!draft.to.id && { to: 'Choose the supplier who receives the money.' }),
    ...(isSame && { to: 'From and to supplier must be different.' }),
  };
}

export async function submitBalanceTransfer(
  list: OpenList,
  balance: SupplierSelectedBalance | null,
  readBalanceAgain?: () => void,
): Promise<void> {
  const form = transferForms.getForm(list, NEW_RECORD_ID);
  const { draft } = form.state;
  const errors = transferErrors(draft, balance);
  form.showErrors(errors);
  if (Object.keys(errors).length > 0) {
    void showAlert('Missing details', 'Please correct form errors.');
    return;
  }
  const transfer = {
    fromId: draft.from.id,
    toId: draft.to.id,
    amount: parseWholeAmountInput(draft.amount),
    date: draft.date.trim(),
    description: draft.note.trim(),
  };
  const listed = new Set(list.rows('loaded').map(readBankFlowId));
  const done: { row?: JsonRecord } = {};
  await submitBookingForm(list, {
    form,
    fieldNames: TRANSFER_FIELD_NAMES,
    submissions: async (token) => [
      { ...(await buildTransferSubmission(token, transfer, listed)), correctable: CORRECTABLE },
    ],
    another: ANOTHER,
    saved([reply]) {
      void clearBalanceTransferSubmissionId(balanceTransferSubmitSpec(transfer));
      list.write(senderSlice, { isTouched: false });
      // If the form still shows the same sender, reload the funds, which the transfer has changed.
      if (transferForms.getForm(list, NEW_RECORD_ID).state.draft.from.id === draft.from.id) readBalanceAgain?.();
      list.write(transferSlice, { transferFirstSupplier: draft.from, transferSecondSupplier: draft.to });
      // An earlier transfer that was corrected arrives when the list reloads.
      if (reply) list.putRows([voucherRow(reply, draft)], { areNew: true });
    },
    success([reply]) {
      done.row = voucherRow(reply, draft);
      return undefined;
    },
    failure: ['Create failed', 'Failed to create balance transfer.'],
  });
  if (done.row) await tellTransfer(list, done.row, draft);
}

const CORRECTABLE: CorrectionRules = {
  fields: ['from_supplier_id', 'to_supplier_id', 'amount', 'date', 'description'],
  correct: mutateBalanceTransferUpdate,
};

const ANOTHER =
  'There already is a transfer with this date, this amount and these suppliers. If yours is a different one, change the date or the amount.';

/** The typed values, with what only the server's reply contains, such as the id. */
function voucherRow(reply: unknown, { from, to, amount, date, note }: TransferDraft): JsonRecord {
  const record = isJsonRecord(reply) ? reply : {};
  const name = (side: 'from' | 'to', { label }: ListChoice) =>
    firstAuthorisedSupplierLabel(label) || pickAuthorisedSupplierNameFromTransfer(record, side);
  return {
    created_at: new Date().toISOString(),
    ...record,
    date: date.trim(),
    transfer_date: date.trim(),
    amount: parseWholeAmountInput(amount),
    description: note.trim(),
    from_supplier_id: from.id,
    to_supplier_id: to.id,
    from_supplier_name: name('from', from),
    to_supplier_name: name('to', to),
  };
}

async function tellTransfer(list: OpenList, transfer: JsonRecord, { from, to }: TransferDraft): Promise<void> {
  const { token } = list.getSetup().session;
  if (!token) return;
  const names = await resolveAuthorisedSupplierNames(token, [from.id, to.id]);
  const [fromName, toName] = [
    fieldText(transfer.from_supplier_name) || names.get(from.id) || '—',
    fieldText(transfer.to_supplier_name) || names.get(to.id) || '—',
  ];
  const amount = readAmount(transfer);
  const facts = [
    `• From: ${fromName}`,
    `• To: ${toName}`,
    `• Amount: ${amount === null ? '—' : formatMoney(amount)}`,
    `• Date: ${transferVoucherDateLabel(transfer)}`,
  ];
  const next = await showChoiceDialog(
    'Transfer complete',
    `Balance transferred.\n\n${facts.join('\n')}\n\nThe list is now filtered to this exact pair (from → to).`,
    [
      { label: 'Export picture', value: 'picture' },
      { label: 'Export PDF', value: 'pdf' },
      { label: 'Show receiver', value: 'receiver' },
      { label: 'OK', value: 'ok', tone: 'cancel' },
    ],
  );
  const named = { ...transfer, from_supplier_name: fromName, to_supplier_name: toName };
  if (next === 'picture') exportBalanceTransferVoucherImage(list, named, list.reload);
  if (next === 'pdf') exportBalanceTransferPdf(list, named, list.reload);
  if (next === 'receiver') {
    const receiver = { id: to.id, label: toName };
    list.write(transferSlice, { transferFirstSupplier: receiver, transferSecondSupplier: EMPTY_LIST_CHOICE });
  }
}
