import { Text } from 'react-native';

import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { buildPaymentStyles } from '@/finance/payments/paymentStyles';
import { AccountPicker, SupplierPicker } from '@/finance/treasury/movements/FormPickers';
import { bankAccountCurrencyById } from '@/records/treasury/bankAccountLabels';
import { readReferenceList } from '@/resource-list/engine/referenceLists';
import { useListState } from '@/resource-list/engine/useOpenList';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { AmountFieldWithCalculator } from '@/ui/inputs/AmountFieldWithCalculator';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';

import { ExpenseTypeSelect } from '../ExpenseTypeSelect';
import { RouteInvoicePicker } from './RouteInvoicePicker';
import { buildExpenseAccountChange, buildExpenseInvoiceChange, buildExpenseSupplierChange } from './routeExpenseDraft';
import { routeExpenseForms } from './routeExpenseForm';

export function ExpenseTypePicker() {
  const { draft, errors, form } = useRecordForm(routeExpenseForms, NEW_RECORD_ID);
  return (
    <ExpenseTypeSelect
      value={{ id: draft.expense_type_id, label: draft.expense_type_query }}
      onChange={({ id, label }) => form.updateDraft({ expense_type_id: id, expense_type_query: label })}
      error={errors.expense_type_id}
    />
  );
}

/** The supplier or bank account of the expense, or the customer's invoice that it is taken off. */
export function PayeeFields() {
  const { draft } = useRecordForm(routeExpenseForms, NEW_RECORD_ID);
  return draft.postMode === 'supplier' ? <SupplierOrAccount /> : <CustomerInvoice />;
}

function SupplierOrAccount() {
  const styles = useStyles(buildPaymentStyles);
  const { draft, errors, form } = useRecordForm(routeExpenseForms, NEW_RECORD_ID);
  const suppliers = useListState((list) => readReferenceList(list, 'suppliers'));
  const accounts = useListState((list) => readReferenceList(list, 'bankAccounts').rows);
  const currency = draft.expense_currency.toUpperCase();
  const accountCurrency = bankAccountCurrencyById(accounts, draft.account_id);
  const isEmpty = suppliers.rows.length === 0;
  return (
    <>
      <SupplierPicker
        label="Supplier"
        placeholder="Search supplier"
        value={{ id: draft.supplier_id, label: draft.supplier_query }}
        onChange={(supplier) => form.updateDraft(buildExpenseSupplierChange(supplier))}
      />
      {isEmpty && suppliers.status === 'loading' && <Text style={styles.hint}>Loading suppliers…</Text>}
      {isEmpty && suppliers.status === 'ready' && (
        <Text style={styles.hint}>No supplier is listed for this login.</Text>
      )}
      {suppliers.error && (
        <Text style={styles.warning}>
          {`${suppliers.error} Tap Save after they appear, or retry by closing and reopening this form.`}
        </Text>
      )}
      <AccountPicker
        label="Benki (hiari)"
        placeholder="Chagua akaunti ya benki (badala ya supplier)"
        value={{ id: draft.account_id, label: draft.account_query }}
        onChange={(account) => form.updateDraft(buildExpenseAccountChange(account))}
        error={errors.supplier_id}
      />
      {accountCurrency && accountCurrency !== currency && (
        <Text style={styles.warning}>
          {`This account is in ${accountCurrency}, but the expense is in ${currency}. Change the expense to ${accountCurrency}.`}
        </Text>
      )}
    </>
  );
}

const CURRENCIES = [
  { id: 'tzs', label: 'TZS' },
  { id: 'usd', label: 'USD' },
] as const;

function CustomerInvoice() {
  const { draft, errors, form } = useRecordForm(routeExpenseForms, NEW_RECORD_ID);
  const isSameCurrency = draft.invoice_currency === draft.expense_currency;
  return (
    <>
      <RouteInvoicePicker
        label="Invoice ya mteja"
        placeholder="Chagua route kwanza, kisha invoice"
        routeId={draft.route_id}
        value={{ id: draft.invoice_id, label: draft.invoice_pick_query }}
        onChange={({ label }) => form.updateDraft({ invoice_id: '', invoice_pick_query: label })}
        onPick={(invoice) => form.updateDraft(buildExpenseInvoiceChange(draft, invoice))}
        deduction={isSameCurrency ? draft.invoice_credit_amount || draft.amount : ''}
        error={errors.invoice_id}
      />
      <CompactChoiceRow
        label="Sarafu ya invoice:"
        value={draft.invoice_currency}
        options={CURRENCIES}
        onChange={(invoice_currency) => form.updateDraft({ invoice_currency })}
      />
      <AmountFieldWithCalculator
        label="Kiasi cha kukata invoice"
        placeholder="Tupu = jumla ya gharama"
        calculatorTitle="Invoice credit amount"
        value={draft.invoice_credit_amount}
        error={errors.invoice_credit_amount}
        onChangeText={(typed) => form.updateText('invoice_credit_amount', formatWholeAmountTyping(typed))}
      />
    </>
  );
}
