/*
 * Draws the input fields of a trip expense, for a new expense as well as for a saved one. The
 * component holds no draft of its own: values and errors come in as props, and edits go out
 * through `onChange` as partial changes for the owner to merge. Quantity, price and exchange rate
 * pass through `recalculateAmounts` with the current draft, because a change to one of them can
 * affect other amounts. The choices for the pickers come from lists in the trips state, which
 * `LoadFormLists` requests. Two more fields appear when the chosen account is in dollars.
 */
import { Text } from 'react-native';

import { formatDecimalAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { SupplierTypeaheadSelect } from '@/ui/suppliers/SupplierTypeaheadSelect';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import { FORM_TYPEAHEAD_PROPS } from '@/ui/typeahead/types';

import type { FormListName } from '../data/tripsPayload';
import { FormButtons, FormField } from '../forms/FormArea';
import { LoadFormLists } from '../forms/LoadFormLists';
import { bankAccountOptions, expenseTypeOptions, supplierOptions, withOptionLabel } from '../forms/pickerOptions';
import type { FieldErrors } from '../forms/routeDraft';
import { formatTzs } from '../records/rowDisplay';
import { createPremiumStyles } from '../screen/tripsStyles';
import { useTripsState, useTripsViewModel } from '../screen/useTripsState';
import {
  buildTripExpenseAccountChange,
  buildTripExpenseSupplierChange,
  expenseTotal,
  recalculateAmounts,
  type TripExpenseChange,
  type TripExpenseDraft,
} from './tripExpenseDraft';
import { isUsdAccount } from './usdBankExpense';

export interface ExpenseFieldsProps {
  readonly draft: TripExpenseDraft;
  readonly errors: FieldErrors;
  /**
   * Decides what happens to the exchange rate when the user picks an account. On a new expense, a
   * chosen account clears `rate` and `dollars`; clearing the account leaves them alone. On a saved
   * expense, both stay as they are in either case.
   */
  readonly isNew: boolean;
  /**
   * Gets only the fields that changed, sometimes more than one at a time. The receiver must merge
   * them into its latest draft and not replace the draft with them.
   */
  onChange(change: TripExpenseChange): void;
}

/**
 * Kept outside the component so that each render passes the same array to `LoadFormLists`.
 */
const LISTS: readonly FormListName[] = ['expenseTypes', 'suppliers', 'bankAccounts'];
const PICKER = { ...FORM_TYPEAHEAD_PROPS, maxVisible: 25 };
const TAP_HINT = 'Type then tap a row in the list.';

/**
 * `isNew` is taken out here because the dollar fields get the rest of the props and have no use
 * for it.
 */
export function ExpenseFields({ isNew, ...form }: ExpenseFieldsProps) {
  const { draft, errors, onChange } = form;
  const viewModel = useTripsViewModel();
  const styles = useStyles(createPremiumStyles);
  const { expenseTypes, suppliers, bankAccounts } = useTripsState(({ lists }) => lists);
  // Used twice: to find the label for the supplier in the draft, and as extra options beside those
  // that the supplier picker finds with the token.
  const loadedSuppliers = supplierOptions(suppliers);
  return (
    <>
      <LoadFormLists names={LISTS} />
      <FormField wide>
        <TypeaheadSelect
          {...PICKER}
          {...choicePickerProps(draft.type, (type) => onChange({ type }))}
          label="Expense type"
          placeholder="Search expense type…"
          hint={TAP_HINT}
          options={expenseTypeOptions(expenseTypes)}
          error={errors.type}
        />
      </FormField>
      <FormField wide>
        <SupplierTypeaheadSelect
          {...choicePickerProps(withOptionLabel(draft.supplier, loadedSuppliers), (supplier) =>
            onChange(buildTripExpenseSupplierChange(supplier)),
          )}
          token={viewModel.token}
          extraOptions={loadedSuppliers}
          maxVisible={25}
          label="Supplier (optional)"
          placeholder="Search supplier…"
          hint="Choose one only: Supplier or Bank Account."
        />
      </FormField>
      <FormField wide>
        <TypeaheadSelect
          {...PICKER}
          {...choicePickerProps(draft.account, (account) =>
            // Another account has another exchange rate. A saved expense keeps its rate until the user changes it.
            onChange({
              ...buildTripExpenseAccountChange(account),
              ...(isNew && account.id && { rate: '', dollars: '' }),
            }),
          )}
          label="Account (optional)"
          placeholder="Account (optional)…"
          hint={TAP_HINT}
          options={bankAccountOptions(bankAccounts)}
          error={errors.account}
        />
      </FormField>
      <TripRouteExpenseFxFields {...form} />
      <FormField>
        <DatePickField
          label="Expense date"
          value={draft.date}
          error={errors.date}
          onChange={(date) => onChange({ date })}
        />
      </FormField>
      <FormField>
        <FormTextField
          label="Qty (item number)"
          placeholder="Mfano: 1"
          value={draft.quantity}
          error={errors.quantity}
          number="whole"
          onChangeText={(quantity) => onChange(recalculateAmounts(draft, { quantity }))}
        />
      </FormField>
      <FormField>
        <FormTextField
          label="Amount (item price)"
          placeholder="Mfano: 50000"
          value={draft.price}
          error={errors.price}
          number="whole"
          onChangeText={(price) => onChange(recalculateAmounts(draft, { price }))}
        />
      </FormField>
      <FormField wide>
        <FormTextField
          label="Description (optional)"
          placeholder="Maelezo ya gharama"
          value={draft.description}
          onChangeText={(description) => onChange({ description })}
        />
      </FormField>
      <FormButtons>
        <Text accessibilityLiveRegion="polite" style={[styles.text, styles.strong, styles.figure]}>
          {`Total Amount: ${formatTzs(expenseTotal(draft))}`}
        </Text>
      </FormButtons>
    </>
  );
}

/** Only shown if a dollar account pays the expense. */
function TripRouteExpenseFxFields({ draft, errors, onChange }: Omit<ExpenseFieldsProps, 'isNew'>) {
  const styles = useStyles(createPremiumStyles);
  // The currency isn't part of the draft, so the account's id is checked against the loaded bank
  // accounts.
  const bankAccounts = useTripsState(({ lists }) => lists.bankAccounts);
  // This return must stay below the hooks, since React needs the same hooks in the same order on
  // each render. Hiding the fields doesn't clear `rate` or `dollars` in the draft. When they are
  // shown, a typed rate recalculates the amounts, but typed dollars change only `dollars`, so a
  // user can enter what really left the bank without altering the price in shillings.
  if (!isUsdAccount(bankAccounts, draft.account.id)) return null;
  return (
    <>
      <FormField>
        <FormTextField
          label="Exchange rate (1 USD = ? TZS) *"
          placeholder="Mfano: 2650"
          value={draft.rate}
          error={errors.rate}
          number="amount"
          onChangeText={(rate) => onChange(recalculateAmounts(draft, { rate }))}
        />
      </FormField>
      <FormField>
        <FormTextField
          label="Amount from bank (USD) *"
          placeholder="Mfano: 100"
          value={draft.dollars}
          error={errors.dollars}
          number="amount"
          onChangeText={(text) => onChange({ dollars: formatDecimalAmountTyping(text) })}
        />
      </FormField>
      <FormButtons>
        <Text style={styles.muted}>USD account: truck expense stays in TZS; USD line is what leaves the bank.</Text>
      </FormButtons>
    </>
  );
}
