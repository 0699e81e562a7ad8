import { StyleSheet, View } from 'react-native';

import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FormDate } from '@/resource-list/forms/FormAmount';
import { FieldRow, FormText } from '@/resource-list/forms/FormText';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { AmountFieldWithCalculator } from '@/ui/inputs/AmountFieldWithCalculator';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';

import {
  type ExpenseLineTexts,
  expenseTypeAllowsDecimalQty,
  patchExpenseDraftQtyPriceTotal,
  shouldShowExpenseFx,
} from '../expenseLine';
import { expenseComposerSlice, routeExpenseForms } from './routeExpenseForm';

const FIELD = { forms: routeExpenseForms, rowId: NEW_RECORD_ID };
const CURRENCIES = [
  { id: 'tzs', label: 'TZS' },
  { id: 'usd', label: 'USD' },
] as const;

export function ExpenseAmountFields() {
  const list = useOpenList();
  const { draft, errors, form } = useRecordForm(routeExpenseForms, NEW_RECORD_ID);
  const { showsItemDetails } = useListState((open) => open.read(expenseComposerSlice));
  const hasDecimals = expenseTypeAllowsDecimalQty(draft.expense_type_query);
  const typeLine = (field: keyof ExpenseLineTexts) => (typed: string) => {
    const { item_number, item_price, amount } = patchExpenseDraftQtyPriceTotal(draft, field, typed, hasDecimals);
    form.updateDraft({ item_number, item_price, amount });
  };
  const needsRate = shouldShowExpenseFx({
    expenseCurrency: draft.expense_currency,
    invoiceCurrency: draft.invoice_currency,
    invoiceId: draft.invoice_id,
  });
  return (
    <>
      <FieldRow>
        <CompactChoiceRow
          label="Currency"
          value={draft.expense_currency}
          options={CURRENCIES}
          onChange={(expense_currency) => form.updateDraft({ expense_currency })}
        />
        {needsRate && (
          <FormText
            {...FIELD}
            field="exchange_rate_tzs_per_usd"
            label="Exchange rate"
            placeholder="1 USD = ? TZS"
            number="amount"
            autoCapitalize="none"
            asTyped={(text) => formatDecimalAmountTyping(text, 6)}
          />
        )}
      </FieldRow>
      <AmountFieldWithCalculator
        label="Amount"
        placeholder="Amount"
        calculatorTitle="Expense amount"
        value={draft.amount}
        error={errors.amount}
        onChangeText={typeLine('amount')}
      />
      <ActionButton
        label={showsItemDetails ? 'Hide item details' : 'Item details (qty / unit price)'}
        tone="quiet"
        onPress={() => list.write(expenseComposerSlice, { showsItemDetails: !showsItemDetails })}
        style={styles.details}
      />
      {showsItemDetails && (
        <FieldRow>
          <AmountFieldWithCalculator
            label="Qty"
            calculatorTitle="Quantity"
            amountFormat={hasDecimals ? 'decimal' : 'whole'}
            maxDecimals={3}
            value={draft.item_number}
            error={errors.item_number}
            onChangeText={typeLine('item_number')}
          />
          <AmountFieldWithCalculator
            label="Unit price"
            calculatorTitle="Unit price"
            value={draft.item_price}
            error={errors.item_price}
            onChangeText={typeLine('item_price')}
          />
        </FieldRow>
      )}
      <FieldRow>
        <FormText {...FIELD} field="description" label="Description (optional)" placeholder="Description" />
        <View>
          <FormDate {...FIELD} field="expense_date" label="Expense date" proposesToday />
        </View>
      </FieldRow>
    </>
  );
}

const styles = StyleSheet.create({ details: { alignSelf: 'flex-start', paddingHorizontal: 0 } });
