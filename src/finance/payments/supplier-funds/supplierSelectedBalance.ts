import { isJsonRecord, isYesValue, type JsonRecord } from '@/core/json/jsonRecord';
import { type FieldList, fieldList, firstFilledText, nestedRecord } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';

type ReadStatus = 'idle' | 'loading' | 'ready' | 'error' | 'unavailable';

/** Null means that the server sent no amount, which isn't the same as 0. */
export interface SupplierCurrencyBalance {
  /** The amount that can be spent now. */
  readonly available: number | null;
  /** Sum of all deposits so far. */
  readonly deposited: number | null;
}

export interface SupplierSelectedBalance {
  readonly supplierId: string;
  readonly name: string;
  readonly status: ReadStatus;
  /** When the amounts were loaded. Null if that hasn't worked yet. */
  readonly fetchedAtMs: number | null;
  readonly tzs: SupplierCurrencyBalance;
  readonly usd: SupplierCurrencyBalance;
  /** What the company still owes the supplier for expenses. This isn't part of the funds. */
  readonly unpaidDebtTzs: number | null;
  readonly unpaidDebtStatus: ReadStatus;
  /** True if expense payments may take the supplier's balance below zero. */
  readonly allowNegativeExpensePayments: boolean;
  readonly error?: string;
}

const NO_FIGURES: SupplierCurrencyBalance = { available: null, deposited: null };

const NAME = fieldList('supplier_name', 'name');
const TZS = {
  available: fieldList('available_amount', 'available_balance'),
  deposited: fieldList('total_amount', 'total_balance'),
};
const USD = {
  available: fieldList('available_amount_usd', 'available_usd'),
  deposited: fieldList('total_amount_usd', 'deposited_usd'),
};
const UNPAID = fieldList('expense_unpaid', 'unpaid_amount', 'unpaid_expenses');

export function emptySupplierSelectedBalance(supplierId = ''): SupplierSelectedBalance {
  return {
    supplierId,
    name: '',
    status: 'idle',
    fetchedAtMs: null,
    tzs: NO_FIGURES,
    usd: NO_FIGURES,
    unpaidDebtTzs: null,
    unpaidDebtStatus: 'idle',
    allowNegativeExpensePayments: false,
  };
}

interface BalanceReplies {
  readonly supplierId: string;
  readonly balanceRaw: unknown;
  /** The answer that contains the company's debt to the supplier. Missing if loading failed. */
  readonly summaryRaw?: unknown;
  readonly fallbackName?: string;
}

export function parseSupplierSelectedBalance(replies: BalanceReplies): SupplierSelectedBalance {
  const { supplierId, balanceRaw, summaryRaw, fallbackName = '' } = replies;
  const top = isJsonRecord(balanceRaw) ? balanceRaw : {};
  const merged = { ...nestedRecord(top, 'supplier'), ...top };
  const empty = emptySupplierSelectedBalance(supplierId);
  const name = firstFilledText(merged, NAME) || fallbackName.trim();
  if (Object.keys(top).length === 0) {
    return { ...empty, name, status: 'unavailable', error: 'Balance not available for this supplier.' };
  }
  const unpaidDebtTzs = isJsonRecord(summaryRaw) ? firstFigure(summaryRaw, UNPAID) : null;
  return {
    ...empty,
    name,
    status: 'ready',
    fetchedAtMs: Date.now(),
    tzs: readBook(merged, TZS),
    usd: readBook(merged, USD),
    unpaidDebtTzs,
    unpaidDebtStatus: unpaidDebtTzs === null ? 'unavailable' : 'ready',
    allowNegativeExpensePayments: isYesValue(merged.allow_negative_expense_payments),
  };
}

function readBook(record: JsonRecord, fields: typeof TZS): SupplierCurrencyBalance {
  return { available: firstFigure(record, fields.available), deposited: firstFigure(record, fields.deposited) };
}

/** The first of these fields that contains a number, rounded. */
function firstFigure(record: JsonRecord, fields: FieldList): number | null {
  const text = firstFilledText(record, fields, (value) => !Number.isFinite(amountValue(value)));
  return text ? Math.round(amountValue(text)) : null;
}
