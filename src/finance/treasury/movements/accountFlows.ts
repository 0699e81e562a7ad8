import type { JsonRecord } from '@/core/json/jsonRecord';
import { readIsoDay } from '@/core/time/readIsoDay';
import { showAlert, showChoiceDialog } from '@/platform/dialogs';
import { bankAccountCurrencyById } from '@/records/treasury/bankAccountLabels';
import { TOPUP_PATHS } from '@/records/treasury/buildMovementSubmission';
import type { OpenList } from '@/resource-list/contract/openList';
import { loadReferenceLists, readReferenceList } from '@/resource-list/engine/referenceLists';
import { closeDatedForm, openDatedForm } from '@/resource-list/forms/datedForms';
import { createRecordForms, NEW_RECORD_ID } from '@/resource-list/forms/recordForms';

import type { AccountExchange } from './accountExchange';
import { bookMovement } from './bookMovement';
import { shareTransferVoucher } from './cashVouchers';
import {
  bankFlowLabel,
  buildMovementBody,
  calculateMovementExchange,
  emptyMovementDraft,
  type MovementDraft,
  readMovementKind,
  validateMovement,
} from './moneyMovements';
import { validBankAccountOptions } from './pickOptions';
import { findOpeningSupplier, prefillFromOpeningRecord } from './prefillFromOpeningRecord';

export const movementForms = createRecordForms<MovementDraft>('accountFlows', emptyMovementDraft);

/** Opens the form with what the user typed last time, and reloads the balances in its pickers. */
export function openMovementForm(list: OpenList): void {
  const form = movementForms.getForm(list, NEW_RECORD_ID);
  // Only transfers propose a date.
  if (readMovementKind(list.getSetup().flags) === 'transfer') openDatedForm(form, 'date');
  else form.open();
  void loadReferenceLists(list, ['bankAccounts', 'suppliers'], { priority: true, forced: true });
}

export function closeMovementForm(list: OpenList): void {
  const form = movementForms.getForm(list, NEW_RECORD_ID);
  if (readMovementKind(list.getSetup().flags) === 'transfer') closeDatedForm(form, 'date');
  else form.close();
}

export function getMovementFormExchange(list: OpenList): AccountExchange {
  const { draft } = movementForms.getForm(list, NEW_RECORD_ID).state;
  const accounts = readReferenceList(list, 'bankAccounts').rows;
  return calculateMovementExchange(readMovementKind(list.getSetup().flags), draft, (id) =>
    bankAccountCurrencyById(accounts, id),
  );
}

export async function submitBankFlowCreate(list: OpenList): Promise<void> {
  const { flags } = list.getSetup();
  const form = movementForms.getForm(list, NEW_RECORD_ID);
  const { draft } = form.state;
  const kind = readMovementKind(flags);
  const exchange = getMovementFormExchange(list);
  const errors = validateMovement(kind, draft, exchange);
  form.showErrors(errors);
  if (Object.keys(errors).length > 0) {
    void showAlert('Missing details', 'Please correct form errors.');
    return;
  }
  const saved = await bookMovement(list, {
    form,
    paths: kind === 'topup' ? TOPUP_PATHS : [flags.cleanPath],
    body: buildMovementBody(kind, draft, exchange),
    failure: ['Create failed', `Failed to create ${bankFlowLabel(flags).toLowerCase()}.`],
  });
  if (!saved) return;
  if (kind === 'transfer') await offerVoucher(list, buildVoucherTransfer(saved, draft, exchange));
  else void showAlert('Success', `${bankFlowLabel(flags)} created successfully.`);
}

/** For the voucher, typed values win over those in the server's reply. */
export function buildVoucherTransfer(saved: JsonRecord, draft: MovementDraft, exchange: AccountExchange): JsonRecord {
  const body = buildMovementBody('transfer', draft, exchange);
  return {
    ...saved,
    ...body,
    transfer_date: body.date,
    converted_amount: exchange.converted ?? body.amount,
    from_account_name: draft.fromAccount.label,
    from_account_currency: exchange.from,
    to_account_name: draft.toAccount.label,
    to_account_currency: exchange.to,
  };
}

async function offerVoucher(list: OpenList, transfer: JsonRecord): Promise<void> {
  const day = readIsoDay(transfer.date) || 'the selected date';
  const wantsVoucher = await showChoiceDialog('Transfer complete', `Cash transfer saved for ${day}.`, [
    { label: 'Export picture', value: true },
    { label: 'OK', value: false, tone: 'cancel' },
  ]);
  if (wantsVoucher) await shareTransferVoucher(list, transfer);
}

/** If the module was opened from an account or a supplier, fills them into the form. */
export function prefillMovementForm(list: OpenList): () => void {
  const { flags, rights, props } = list.getSetup();
  const kind = readMovementKind(flags);
  if (!rights.canMutate || (kind !== 'transfer' && kind !== 'topup')) return () => {};
  if (props.focusId?.trim()) void loadReferenceLists(list, ['bankAccounts', 'suppliers']);
  if (kind === 'topup') {
    return prefillFromOpeningRecord(list, {
      forms: movementForms,
      choiceOf: (id) => findOpeningSupplier(list, id),
      put: (supplier) => ({ supplier }),
    });
  }
  return prefillFromOpeningRecord(list, {
    forms: movementForms,
    choiceOf(id) {
      const account = validBankAccountOptions(readReferenceList(list, 'bankAccounts').rows).find(
        (option) => option.id === id,
      );
      return account ? { id, label: account.label } : null;
    },
    put: (fromAccount) => ({ fromAccount }),
    filled: () => openMovementForm(list),
  });
}
