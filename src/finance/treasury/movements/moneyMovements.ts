import type { JsonRecord } from '@/core/json/jsonRecord';
import { parseWholeAmountInput } from '@/core/money/amountTyping';
import { isValidDate } from '@/core/time/calendarDays';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';
import type { EndpointFlags } from '@/resource-list/engine/endpointFlags';
import type { FieldErrors } from '@/resource-list/forms/recordForms';

import {
  type AccountExchange,
  buildExchangeFields,
  calculateAccountExchange,
  convertedAmountError,
} from './accountExchange';

/** `cash` is a deposit or withdrawal. `other` is for lists that no module opens. */
export type MovementKind = 'cash' | 'transfer' | 'topup' | 'other';

export interface MovementDraft {
  readonly amount: string;
  readonly date: string;
  readonly status: string;
  readonly note: string;
  readonly reference: string;
  readonly method: string;
  readonly exchangeRate: string;
  /** Only for a deposit or withdrawal. */
  readonly account: ListChoice;
  readonly fromAccount: ListChoice;
  readonly toAccount: ListChoice;
  readonly supplier: ListChoice;
}

export const EMPTY_LIST_CHOICE: ListChoice = { id: '', label: '' };

export const emptyMovementDraft: MovementDraft = {
  amount: '',
  date: '',
  status: 'completed',
  note: '',
  reference: '',
  method: '',
  exchangeRate: '',
  account: EMPTY_LIST_CHOICE,
  fromAccount: EMPTY_LIST_CHOICE,
  toAccount: EMPTY_LIST_CHOICE,
  supplier: EMPTY_LIST_CHOICE,
};

/** The form's fields by the names in the server's errors. */
export const MOVEMENT_FIELD_NAMES: Readonly<Record<string, string>> = {
  total_amount: 'amount',
  account_id: 'account',
  from_account_id: 'fromAccount',
  to_account_id: 'toAccount',
  supplier_id: 'supplier',
  exchange_rate: 'exchangeRate',
  rate: 'exchangeRate',
  notes: 'note',
  description: 'note',
  reference_id: 'reference',
};

export function readMovementKind({ lower }: EndpointFlags): MovementKind {
  if (lower.includes('/cash-deposit') || lower.includes('/cash-withdraw')) return 'cash';
  if (lower.includes('/cash-transfer')) return 'transfer';
  return lower.includes('/supplier-topup') ? 'topup' : 'other';
}

export function bankFlowLabel({ lower, isBalanceTransferList }: EndpointFlags): string {
  if (lower.includes('cash-deposit')) return 'Cash Deposit';
  if (lower.includes('cash-withdraw')) return 'Cash Withdraw';
  if (lower.includes('supplier-topup')) return 'Supplier Topup';
  if (lower.includes('cash-transfer')) return 'Cash Transfer';
  return isBalanceTransferList ? 'Balance Transfer' : 'Bank Flow';
}

/** Suppliers' funds are in TZS, so a top-up is converted only if it comes from a USD account. */
export function calculateMovementExchange(
  kind: MovementKind,
  draft: Pick<MovementDraft, 'amount' | 'exchangeRate' | 'fromAccount' | 'toAccount'>,
  currencyOf: (accountId: string) => AccountCurrency | null,
): AccountExchange {
  const from = currencyOf(draft.fromAccount.id);
  const isTopup = kind === 'topup';
  const to = isTopup ? 'TZS' : currencyOf(draft.toAccount.id);
  const exchange = calculateAccountExchange(from, to, draft.amount, draft.exchangeRate);
  return isTopup && from !== 'USD' ? { ...exchange, type: null } : exchange;
}

interface DatedAmount {
  readonly amount: string;
  readonly date: string;
}

export function validateBankFlowFields({ amount, date }: DatedAmount): FieldErrors {
  const wrongDate = dateError(date.trim());
  return {
    ...(!(parseWholeAmountInput(amount) > 0) && { amount: 'Amount must be greater than 0.' }),
    ...(wrongDate && { date: wrongDate }),
  };
}

function dateError(day: string): string {
  if (!day) return 'Date is required.';
  if (!/^\d{4}-\d\d-\d\d$/.test(day)) return 'Use YYYY-MM-DD.';
  return isValidDate(day) ? '' : 'Invalid date.';
}

export function validateMovement(kind: MovementKind, draft: MovementDraft, exchange: AccountExchange): FieldErrors {
  const lacksRate = exchange.needsRate && exchange.rate === null;
  const missing: Readonly<Record<MovementKind, FieldErrors>> = {
    cash: {
      ...(!draft.account.id && { account: 'Choose the account.' }),
      ...(!draft.method.trim() && { method: 'Method is required (cash/mobile/bank/etc).' }),
    },
    transfer: {
      ...(!draft.fromAccount.id && { fromAccount: 'Choose the account that the money comes from.' }),
      ...(!draft.toAccount.id && { toAccount: 'Choose the account that the money goes to.' }),
      ...(lacksRate && {
        exchangeRate: 'Exchange rate is required when transferring between USD and TZS accounts.',
      }),
    },
    topup: {
      ...(!draft.fromAccount.id && { fromAccount: 'Choose the account that the money comes from.' }),
      ...(!draft.supplier.id && { supplier: 'Choose the supplier.' }),
      ...(lacksRate && { exchangeRate: 'Exchange rate is required when topping up from a USD account.' }),
    },
    other: {},
  };
  const nothingArrives = convertedAmountError(exchange);
  return {
    ...validateBankFlowFields(draft),
    ...(nothingArrives && { amount: nothingArrives }),
    ...missing[kind],
  };
}

/** Older and newer servers expect note and reference under different names. */
export function buildMovementBody(kind: MovementKind, draft: MovementDraft, exchange: AccountExchange): JsonRecord {
  const amount = parseWholeAmountInput(draft.amount);
  const note = draft.note.trim();
  const reference = draft.reference.trim();
  const { account, fromAccount, toAccount, supplier } = draft;
  return {
    amount,
    total_amount: amount,
    date: draft.date.trim(),
    status: draft.status.trim() || 'completed',
    ...(note && { note, notes: note, description: note }),
    ...(reference && { reference, reference_id: reference }),
    ...(kind === 'cash' && { account_id: account.id, method: draft.method.trim() }),
    ...(kind === 'transfer' && { from_account_id: fromAccount.id, to_account_id: toAccount.id }),
    ...(kind === 'topup' && { from_account_id: fromAccount.id, supplier_id: supplier.id }),
    ...((kind === 'transfer' || kind === 'topup') && buildExchangeFields(exchange)),
  };
}
