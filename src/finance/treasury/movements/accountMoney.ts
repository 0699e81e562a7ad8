import type { JsonRecord } from '@/core/json/jsonRecord';
import { parseWholeAmountInput } from '@/core/money/amountTyping';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { showAlert } from '@/platform/dialogs';
import { type AccountCurrency, normalizeBankAccountListCurrency } from '@/records/treasury/accountCurrency';
import { bankAccountCurrencyById, readBankAccountLabelFromRecord } from '@/records/treasury/bankAccountLabels';
import { TOPUP_PATHS } from '@/records/treasury/buildMovementSubmission';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { loadReferenceLists, readReferenceList } from '@/resource-list/engine/referenceLists';
import { createRecordForms, type FieldErrors, type RecordForm } from '@/resource-list/forms/recordForms';

import { readBankAccountId } from '../list/bankAccountCard';
import {
  type AccountExchange,
  buildExchangeFields,
  calculateAccountExchange,
  convertedAmountError,
} from './accountExchange';
import { bookMovement } from './bookMovement';
import { EMPTY_LIST_CHOICE } from './moneyMovements';

/** Deposits, withdrawals and transfers that start from an account's card in the list. */
export type CashDirection = 'deposit' | 'withdraw';

export interface CashMovementDraft {
  readonly amount: string;
  readonly date: string;
  readonly method: string;
  readonly notes: string;
}

export interface AccountTransferDraft {
  readonly target: 'bank' | 'supplier';
  readonly toAccount: ListChoice;
  readonly supplier: ListChoice;
  readonly amount: string;
  readonly exchangeRate: string;
  readonly date: string;
  readonly note: string;
}

const NO_CASH: CashMovementDraft = { amount: '', date: '', method: 'cash', notes: '' };
const NO_TRANSFER: AccountTransferDraft = {
  target: 'bank',
  toAccount: EMPTY_LIST_CHOICE,
  supplier: EMPTY_LIST_CHOICE,
  amount: '',
  exchangeRate: '',
  date: '',
  note: '',
};

/** Closing the window clears the form. */
export const cashMovementForms = createRecordForms('accountCash', NO_CASH);
export const accountTransferForms = createRecordForms('accountTransfers', NO_TRANSFER);

export function cashMovementFormId(direction: CashDirection, account: Row): string {
  return `${direction} ${readBankAccountId(account)}`;
}

export function openCashMovementForm(list: OpenList, direction: CashDirection, account: Row): void {
  startAnew(cashMovementForms.getForm(list, cashMovementFormId(direction, account)), {
    ...NO_CASH,
    date: businessDay(),
  });
}

/** Every opening starts a new movement. If it has the same values as an unconfirmed one, it counts as a retry. */
function startAnew<Draft extends object>(form: RecordForm<Draft>, draft: Draft): void {
  form.closeAndReset();
  form.open(draft);
}

export function openAccountTransferForm(list: OpenList, account: Row): void {
  startAnew(accountTransferForms.getForm(list, readBankAccountId(account)), { ...NO_TRANSFER, date: businessDay() });
  void loadReferenceLists(list, ['bankAccounts', 'suppliers'], { priority: true, forced: true });
}

export function accountLabel(account: Row): string {
  return readBankAccountLabelFromRecord(account) || readBankAccountId(account);
}

const TOO_LITTLE = 'Enter an amount of at least 1.';

export async function submitCashMovement(list: OpenList, direction: CashDirection, account: Row): Promise<void> {
  const form = cashMovementForms.getForm(list, cashMovementFormId(direction, account));
  const { draft } = form.state;
  const amount = parseWholeAmountInput(draft.amount);
  const date = draft.date.trim();
  const errors: FieldErrors = !(amount >= 1) ? { amount: TOO_LITTLE } : date ? {} : { date: 'Date is required.' };
  form.showErrors(errors);
  if (Object.keys(errors).length > 0) return;
  const notes = draft.notes.trim();
  const saved = await bookMovement(list, {
    form,
    paths: [direction === 'deposit' ? '/cash-deposit' : '/cash-withdraw'],
    body: {
      account_id: readBankAccountId(account),
      method: draft.method.trim().toLowerCase(),
      amount,
      date,
      ...(notes && { notes }),
    },
    fieldNames: {},
    failure: ['Failed', 'Could not save.'],
    booked: list.closeDialog,
  });
  if (saved) void showAlert('Success', direction === 'deposit' ? 'Deposit recorded.' : 'Withdrawal recorded.');
}

export function getAccountTransferExchange(list: OpenList, account: Row): AccountExchange {
  const { draft } = accountTransferForms.getForm(list, readBankAccountId(account)).state;
  const accounts = readReferenceList(list, 'bankAccounts').rows;
  const to: AccountCurrency | null =
    draft.target === 'supplier' ? 'TZS' : bankAccountCurrencyById(accounts, draft.toAccount.id);
  return calculateAccountExchange(normalizeBankAccountListCurrency(account), to, draft.amount, draft.exchangeRate);
}

function accountTransferErrors(draft: AccountTransferDraft, accountId: string, exchange: AccountExchange): FieldErrors {
  const { target, toAccount, supplier } = draft;
  const wrongAmount = parseWholeAmountInput(draft.amount) >= 1 ? convertedAmountError(exchange) : TOO_LITTLE;
  const wrongTarget = !toAccount.id
    ? 'To account is required.'
    : toAccount.id === accountId && 'Choose a different account.';
  return {
    ...(wrongAmount && { amount: wrongAmount }),
    ...(!draft.date.trim() && { date: 'Date is required.' }),
    ...(target === 'bank' && wrongTarget && { toAccount: wrongTarget }),
    ...(target === 'supplier' && !supplier.id && { supplier: 'Supplier is required.' }),
    ...(exchange.needsRate &&
      exchange.rate === null && { exchangeRate: 'Exchange rate is required for cross-currency transfer.' }),
  };
}

function accountTransferBody(draft: AccountTransferDraft, accountId: string, exchange: AccountExchange): JsonRecord {
  const description = draft.note.trim();
  const isTopup = draft.target === 'supplier';
  return {
    from_account_id: accountId,
    ...(isTopup ? { supplier_id: draft.supplier.id } : { to_account_id: draft.toAccount.id }),
    amount: parseWholeAmountInput(draft.amount),
    date: draft.date.trim(),
    ...(description && { description }),
    // Suppliers' funds are in TZS, so a TZS amount isn't converted.
    ...((!isTopup || exchange.from === 'USD') && buildExchangeFields(exchange)),
  };
}

export async function submitAccountTransfer(list: OpenList, account: Row): Promise<void> {
  const accountId = readBankAccountId(account);
  const form = accountTransferForms.getForm(list, accountId);
  const { draft } = form.state;
  const exchange = getAccountTransferExchange(list, account);
  const errors = accountTransferErrors(draft, accountId, exchange);
  form.showErrors(errors);
  if (Object.keys(errors).length > 0) {
    void showAlert('Missing details', 'Please correct form errors.');
    return;
  }
  const body = accountTransferBody(draft, accountId, exchange);
  const isTopup = draft.target === 'supplier';
  const saved = await bookMovement(list, {
    form,
    paths: isTopup ? TOPUP_PATHS : ['/cash-transfers'],
    body,
    failure: ['Transfer failed', 'Could not record transfer.'],
    booked: list.closeDialog,
  });
  if (saved) void showAlert('Success', recordedText(Number(body.amount), exchange));
}

function recordedText(amount: number, { from, to, rate, converted }: AccountExchange): string {
  const recorded = 'Transfer recorded.';
  if (!from || !to || rate === null || converted === null) return recorded;
  const [debit, credit] = [formatMoneyWhole(amount, from), formatMoneyWhole(converted, to)];
  return `${recorded}\n\nDebit ${debit} · Credit ${credit} · Rate ${Math.round(rate)}`;
}
