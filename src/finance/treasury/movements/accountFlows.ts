import type { JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { leadingDay } from '@/core/time/leadingDay';
import { askChoice, showAlert } from '@/platform/dialogs';
import { bankAccountCurrencyById } from '@/records/treasury/bankAccountLabels';
import { TOPUP_PATHS } from '@/records/treasury/saveMovement';
import type { OpenList } from '@/resource-list/contract/openList';
import { loadReferences, referenceList } from '@/resource-list/engine/referenceLists';
import { NEW_RECORD, recordForms } from '@/resource-list/forms/recordForms';

import type { AccountExchange } from './accountExchange';
import { bookMovement } from './bookMovement';
import { shareTransferVoucher } from './cashVouchers';
import {
  bankFlowLabel,
  emptyMovementDraft,
  type MovementDraft,
  movementBody,
  movementExchange,
  movementKind,
  validateMovement,
} from './moneyMovements';
import { accountOptions } from './pickOptions';
import { prefillOnce, supplierOpenedOn } from './prefillOnce';

export const movementForms = recordForms<MovementDraft>('accountFlows', emptyMovementDraft);

/** Opens the form with what the user typed last time, and reloads the balances in its pickers. */
export function openMovementForm(list: OpenList): void {
  const form = movementForms.at(list, NEW_RECORD);
  const { draft } = form.state;
  const startsToday = movementKind(list.opening().flags) === 'transfer' && !draft.date;
  form.open(startsToday ? { ...draft, date: businessDay() } : draft);
  void loadReferences(list, ['bankAccounts', 'suppliers'], { priority: true, forced: true });
}

export function exchangeOfForm(list: OpenList): AccountExchange {
  const { draft } = movementForms.at(list, NEW_RECORD).state;
  const accounts = referenceList(list, 'bankAccounts').rows;
  return movementExchange(movementKind(list.opening().flags), draft, (id) => bankAccountCurrencyById(accounts, id));
}

export async function submitBankFlowCreate(list: OpenList): Promise<void> {
  const { flags } = list.opening();
  const form = movementForms.at(list, NEW_RECORD);
  const { draft } = form.state;
  const kind = movementKind(flags);
  const exchange = exchangeOfForm(list);
  const errors = validateMovement(kind, draft, exchange);
  form.showErrors(errors);
  if (Object.keys(errors).length > 0) {
    void showAlert('Missing details', 'Please correct form errors.');
    return;
  }
  const saved = await bookMovement(list, {
    form,
    paths: kind === 'topup' ? TOPUP_PATHS : [flags.cleanPath],
    body: movementBody(kind, draft, exchange),
    failure: ['Create failed', `Failed to create ${bankFlowLabel(flags).toLowerCase()}.`],
  });
  if (!saved) return;
  if (kind === 'transfer') await offerVoucher(list, transferOf(saved, draft, exchange));
  else void showAlert('Success', `${bankFlowLabel(flags)} created successfully.`);
}

/** For the voucher, typed values win over those in the server's reply. */
export function transferOf(saved: JsonRecord, draft: MovementDraft, exchange: AccountExchange): JsonRecord {
  const body = movementBody('transfer', draft, exchange);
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
  const day = leadingDay(transfer.date) || 'the selected date';
  const wantsVoucher = await askChoice('Transfer complete', `Cash transfer saved for ${day}.`, [
    { label: 'Export picture', value: true },
    { label: 'OK', value: false, tone: 'cancel' },
  ]);
  if (wantsVoucher) await shareTransferVoucher(list, transfer);
}

/** If the module was opened from an account or a supplier, fills them into the form. */
export function startAccountFlows(list: OpenList): () => void {
  const { flags, rights, props } = list.opening();
  const kind = movementKind(flags);
  if (!rights.canMutate || (kind !== 'transfer' && kind !== 'topup')) return () => {};
  if (props.focusId?.trim()) void loadReferences(list, ['bankAccounts', 'suppliers']);
  if (kind === 'topup') {
    return prefillOnce(list, {
      forms: movementForms,
      choiceOf: (id) => supplierOpenedOn(list, id),
      put: (supplier) => ({ supplier }),
    });
  }
  return prefillOnce(list, {
    forms: movementForms,
    choiceOf(id) {
      const account = accountOptions(referenceList(list, 'bankAccounts').rows).find((option) => option.id === id);
      return account ? { id, label: account.label } : null;
    },
    put: (fromAccount) => ({ fromAccount }),
    filled: () => openMovementForm(list),
  });
}
