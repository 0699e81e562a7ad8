import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldText } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { fieldList, firstFilledText, nestedRecord } from '@/core/json/recordFields';
import { roundToCents } from '@/core/money/amounts';
import { formatDecimalAmountTyping, parseWholeAmountInput } from '@/core/money/amountTyping';
import { personalFxUsdFromTzs } from '@/core/money/exchange';
import { formatPersonalUsdBookAmount, parseFxTzsPerUsd, parsePersonalUsdBookAmount } from '@/core/money/typedAmounts';
import { readIsoDay } from '@/core/time/readIsoDay';
import { formatEditableAmount } from '@/finance/treasury/movements/editableAmount';
import {
  readPersonalFinanceOwnerDisplayName,
  readPersonalFinanceOwnerId,
} from '@/records/expenses/personal/personalOwner';
import {
  resolvePersonalFinanceAccountLabel,
  resolvePersonalFinanceSupplierLabel,
} from '@/records/expenses/personal/personalRefs';
import { type ExpensePaymentDraft, paymentAmountErrorMessage } from '@/records/funding/expensePaymentDraft';
import { bankAccountCurrencyById, readBankAccountLabelFromRecord } from '@/records/treasury/bankAccountLabels';
import type { FieldErrors } from '@/resource-list/forms/recordForms';

/** The form for a truck owner's expense or revenue. Saved drafts use these field names, so don't rename them. */
export interface PersonalFinanceForm {
  readonly description: string;
  readonly owner_id: string;
  readonly ownerQuery: string;
  /** Who pays: either a supplier's funds or an account, never both. */
  readonly supplier_id: string;
  readonly supplierQuery: string;
  readonly account_id: string;
  readonly accountQuery: string;
  /** Always in TZS. */
  readonly amount: string;
  /** The USD amount that leaves a dollar account. */
  readonly account_book_amount: string;
  readonly exchange_rate_tzs_per_usd: string;
  readonly recordDate: string;
}

export const emptyPersonalForm: PersonalFinanceForm = {
  description: '',
  owner_id: '',
  ownerQuery: '',
  supplier_id: '',
  supplierQuery: '',
  account_id: '',
  accountQuery: '',
  amount: '',
  account_book_amount: '',
  exchange_rate_tzs_per_usd: '',
  recordDate: '',
};

const AMOUNT = fieldList('amount', 'total_amount');
const DATE = fieldList('expense_date', 'revenue_date', 'date', 'created_at');

/**
 * Whether the form pays from a USD account. While the accounts are loading, a USD amount means yes, so that it isn't
 * removed from the record.
 */
export function isPaidFromDollarAccount(form: PersonalFinanceForm, accounts: readonly JsonRecord[]): boolean {
  const id = form.account_id.trim();
  if (!id) return false;
  const currency = bankAccountCurrencyById(accounts, id);
  return currency ? currency === 'USD' : parsePersonalUsdBookAmount(form.account_book_amount) !== null;
}

export interface PersonalFormContext {
  readonly isExpense: boolean;
  readonly accounts: readonly JsonRecord[];
  /** Only for a new expense. */
  readonly payment?: ExpensePaymentDraft;
}

export function validatePersonalWebFields(
  form: PersonalFinanceForm,
  { isExpense, accounts, payment }: PersonalFormContext,
): FieldErrors {
  const needsDollars = isExpense && isPaidFromDollarAccount(form, accounts);
  const paysFromNowhere = isExpense && payment?.intent === 'record_payment' && !payment.sourceId.trim();
  const checks = {
    owner_id: !looksLikeUuid(form.owner_id.trim()) && 'Chagua mwenye (owner) halali.',
    amount: !(parseWholeAmountInput(form.amount) > 0) && 'Amount must be greater than 0.',
    recordDate: !form.recordDate.trim() && 'Tarehe inahitajika.',
    supplier_or_account: paysFromNowhere
      ? 'Chagua funding source. Supplier/bank above is who pays from, not a recipient.'
      : form.supplier_id.trim() !== '' &&
        form.account_id.trim() !== '' &&
        'Chagua moja tu: supplier au akaunti ya benki ya kufadhili (si mpokeaji).',
    payment: isExpense && payment !== undefined && paymentAmountErrorMessage(payment),
    account_book_amount:
      needsDollars &&
      parsePersonalUsdBookAmount(form.account_book_amount) === null &&
      'Weka kiasi cha USD kitakachotolewa kwenye benki.',
    exchange_rate_tzs_per_usd:
      needsDollars &&
      parseFxTzsPerUsd(form.exchange_rate_tzs_per_usd) === null &&
      'Weka exchange rate (1 USD = ? TZS).',
  };
  return Object.fromEntries(Object.entries(checks).flatMap(([field, message]) => (message ? [[field, message]] : [])));
}

/** The record as the server expects it. The exchange rate isn't sent. */
export function buildPersonalRecordBody(
  form: PersonalFinanceForm,
  { isExpense, accounts }: PersonalFormContext,
): JsonRecord {
  const supplier = form.supplier_id.trim();
  const paysDollars = isExpense && !supplier && isPaidFromDollarAccount(form, accounts);
  return {
    owner_id: form.owner_id.trim(),
    amount: parseWholeAmountInput(form.amount),
    [isExpense ? 'expense_date' : 'revenue_date']: form.recordDate.trim(),
    description: form.description.trim(),
    supplier_id: supplier || null,
    account_id: (!supplier && form.account_id.trim()) || null,
    account_book_amount: paysDollars ? parsePersonalUsdBookAmount(form.account_book_amount) : null,
  };
}

/** The record must already contain the names of its owner, supplier and account. */
export function buildPersonalFinanceForm(record: JsonRecord): PersonalFinanceForm {
  const amount = parseWholeAmountInput(firstFilledText(record, AMOUNT));
  const dollars = parsePersonalUsdBookAmount(fieldText(record.account_book_amount));
  return {
    ...emptyPersonalForm,
    ...ownerOf(record),
    ...sourceOf(record),
    description: fieldText(record.description),
    amount: formatEditableAmount(firstFilledText(record, AMOUNT)),
    account_book_amount: dollars === null ? '' : formatPersonalUsdBookAmount(dollars),
    exchange_rate_tzs_per_usd:
      dollars !== null && amount > 0 ? formatDecimalAmountTyping(String(roundToCents(amount / dollars))) : '',
    recordDate: readIsoDay(firstFilledText(record, DATE)),
  };
}

/**
 * Copies an earlier record into the form. The exchange rate stays, and so do the owner and the date if the earlier
 * record has none.
 */
export function copyEarlierRecord(
  form: PersonalFinanceForm,
  earlier: JsonRecord,
  description: string,
): PersonalFinanceForm {
  const owner = ownerOf(earlier);
  const source = sourceOf(earlier);
  const amount = formatEditableAmount(firstFilledText(earlier, AMOUNT));
  const rate = parseFxTzsPerUsd(form.exchange_rate_tzs_per_usd);
  return {
    ...form,
    ...(owner.owner_id && owner),
    ...source,
    // Either a supplier or an account pays, never both.
    ...(source.supplier_id && { account_id: '', accountQuery: '' }),
    description: fieldText(earlier.description) || description,
    amount,
    account_book_amount: personalFxUsdFromTzs(parseWholeAmountInput(amount), rate),
    recordDate: readIsoDay(firstFilledText(earlier, DATE)) || form.recordDate,
  };
}

function ownerOf(record: JsonRecord) {
  const id = readPersonalFinanceOwnerId(record);
  return { owner_id: id, ownerQuery: id && (readPersonalFinanceOwnerDisplayName(record) || id) };
}

function sourceOf(record: JsonRecord) {
  const [supplier, account] = [fieldText(record.supplier_id), fieldText(record.account_id)];
  const nested = nestedRecord(record, 'account');
  const accountLabel = (nested && readBankAccountLabelFromRecord(nested)) || resolvePersonalFinanceAccountLabel(record);
  return {
    supplier_id: supplier,
    supplierQuery: supplier && (resolvePersonalFinanceSupplierLabel(record) || supplier),
    account_id: account,
    accountQuery: account && (accountLabel || account),
  };
}
