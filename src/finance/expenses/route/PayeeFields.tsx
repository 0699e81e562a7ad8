import { useEffect } from 'react';
import { Text, View } from 'react-native';

import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { buildPaymentStyles } from '@/finance/payments/paymentStyles';
import { AccountPicker, SupplierPicker } from '@/finance/treasury/movements/FormPickers';
import { expenseTypeRowsToPickOptions } from '@/records/expenses/expenseLabels';
import { formatSelectedInvoiceSummary, routeInvoiceRowsToTypeaheadOptions } from '@/records/invoices/invoicePicker';
import { bankAccountCurrencyById } from '@/records/treasury/bankAccountLabels';
import { referenceList } from '@/resource-list/engine/referenceLists';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { NEW_RECORD } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { AmountFieldWithCalculator } from '@/ui/inputs/AmountFieldWithCalculator';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { pickedChoice } from '@/ui/typeahead/pickedChoice';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { FORM_TYPEAHEAD_PROPS } from '@/ui/typeahead/types';

import { routeExpenseForms } from './expenseComposer';
import { chooseAccount, chooseInvoice, chooseSupplier } from './routeExpenseDraft';
import { loadRouteInvoices, routeInvoices } from './routeInvoices';

export function ExpenseTypePicker() {
  const { draft, errors, form } = useRecordForm(routeExpenseForms, NEW_RECORD);
  const { rows, status, error } = useListState((list) => referenceList(list, 'expenseTypes'));
  return (
    <TypeaheadSelect
      {...FORM_TYPEAHEAD_PROPS}
      {...pickedChoice({ id: draft.expense_type_id, label: draft.expense_type_query }, ({ id, label }) =>
        form.type({ expense_type_id: id, expense_type_query: label }),
      )}
      label="Expense type"
      placeholder="Search expense type"
      options={expenseTypeRowsToPickOptions(rows)}
      maxVisible={25}
      showInitialOnFocus
      showLoadingWhenEmpty={status === 'loading'}
      emptyOptionsHint={error ?? undefined}
      error={errors.expense_type_id}
    />
  );
}

/** The supplier or account that carries the cost, or the customer's invoice that it comes off. */
export function PayeeFields() {
  const { draft } = useRecordForm(routeExpenseForms, NEW_RECORD);
  return draft.postMode === 'supplier' ? <SupplierOrAccount /> : <CustomerInvoice />;
}

function SupplierOrAccount() {
  const styles = useStyles(buildPaymentStyles);
  const { draft, errors, form } = useRecordForm(routeExpenseForms, NEW_RECORD);
  const suppliers = useListState((list) => referenceList(list, 'suppliers'));
  const accounts = useListState((list) => referenceList(list, 'bankAccounts').rows);
  const currency = draft.expense_currency.toUpperCase();
  const accountCurrency = bankAccountCurrencyById(accounts, draft.account_id);
  const isEmpty = suppliers.rows.length === 0;
  return (
    <>
      <SupplierPicker
        label="Supplier"
        placeholder="Search supplier"
        value={{ id: draft.supplier_id, label: draft.supplier_query }}
        onChange={(supplier) => form.type(chooseSupplier(supplier))}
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
        onChange={(account) => form.type(chooseAccount(account))}
        error={errors.supplier_id}
      />
      {accountCurrency && accountCurrency !== currency && (
        <Text style={styles.warning}>
          {`This account is in ${accountCurrency}; this expense is in ${currency}. Choose the currency of the account.`}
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
  const list = useOpenList();
  const styles = useStyles(buildPaymentStyles);
  const { draft, errors, form } = useRecordForm(routeExpenseForms, NEW_RECORD);
  const { route_id, invoice_id, invoice_pick_query, invoice_credit_amount } = draft;
  const { rows, status, error } = useListState((open) => routeInvoices(open, route_id));
  const invoice = rows.find(({ id }) => id === invoice_id);
  const isSameCurrency = draft.invoice_currency === draft.expense_currency;
  useEffect(() => void loadRouteInvoices(list, route_id), [list, route_id]);
  return (
    <>
      <TypeaheadSelect
        {...FORM_TYPEAHEAD_PROPS}
        {...pickedChoice({ id: invoice_id, label: invoice_pick_query }, ({ label }) =>
          form.type({ invoice_id: '', invoice_pick_query: label }),
        )}
        onSelect={({ id }) => {
          const chosen = rows.find((row) => row.id === id);
          if (chosen) form.type(chooseInvoice(draft, chosen));
        }}
        label="Invoice ya mteja"
        placeholder="Chagua invoice baada ya Route ID"
        hint="Onyesha: namba, mteja, jumla, baki."
        options={routeInvoiceRowsToTypeaheadOptions(rows)}
        maxVisible={25}
        showInitialOnFocus
        showLoadingWhenEmpty={route_id !== '' && status === 'loading'}
        emptyOptionsHint={route_id ? 'This route has no invoice.' : 'Choose the route first.'}
        error={errors.invoice_id}
      />
      {error && (
        <View style={styles.row}>
          <Text style={[styles.warning, styles.shrinks]}>{error}</Text>
          <ActionButton label="Retry" tone="quiet" onPress={() => void loadRouteInvoices(list, route_id)} />
        </View>
      )}
      {invoice && (
        <View style={styles.innerBox}>
          {formatSelectedInvoiceSummary(invoice, invoice_credit_amount || (isSameCurrency ? draft.amount : '')).map(
            (line) => (
              <Text key={line} style={styles.text}>
                {line}
              </Text>
            ),
          )}
        </View>
      )}
      <CompactChoiceRow
        label="Sarafu ya invoice:"
        value={draft.invoice_currency}
        options={CURRENCIES}
        onChange={(invoice_currency) => form.type({ invoice_currency })}
      />
      <AmountFieldWithCalculator
        label="Kiasi cha kukata invoice"
        placeholder="Tupu = jumla ya gharama"
        calculatorTitle="Invoice credit amount"
        value={invoice_credit_amount}
        error={errors.invoice_credit_amount}
        onChangeText={(typed) => form.typeText('invoice_credit_amount', formatWholeAmountTyping(typed))}
      />
    </>
  );
}
