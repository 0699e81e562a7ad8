import { personalOwnerPickOptions } from '@/finance/personal/list/personalOwnerOptions';
import { AccountPicker, SupplierPicker } from '@/finance/treasury/movements/FormPickers';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { readReferenceList } from '@/resource-list/engine/referenceLists';
import { useListState } from '@/resource-list/engine/useOpenList';
import { FormDate } from '@/resource-list/forms/FormAmount';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { FieldRow } from '@/resource-list/forms/FormText';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { AmountFieldWithCalculator } from '@/ui/inputs/AmountFieldWithCalculator';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';

import { isPersonalRevenues } from '../list/personalLists';
import { isPaidFromDollarAccount, type PersonalFinanceForm } from './personalForm';
import {
  buildAccountAndDollarsChange,
  buildDollarAmountChange,
  buildExchangeRateChange,
  buildPersonalAccountChange,
  buildPersonalSupplierChange,
  buildShillingAmountChange,
} from './personalFormChanges';
import { getPersonalForms } from './personalForms';

interface PersonalFieldsProps {
  readonly rowId: string;
}

const CREATE_TEXTS = {
  owner: 'Mwenye (owner) *',
  supplier: {
    label: 'Funding source — supplier',
    placeholder: 'Supplier (funding source)',
    hint: 'This supplier’s available funds are the funding source. It is not a recipient. Choose supplier or bank, not both.',
  },
  account: {
    label: 'Funding source — bank',
    placeholder: 'Bank (funding source)',
    hint: 'This bank/cash account is the funding source. It is not a recipient. Choose bank or supplier, not both.',
  },
  amount: 'Kiasi (TZS) *',
};
const EDIT_TEXTS = {
  owner: 'Mwenye *',
  supplier: {
    label: 'Supplier',
    placeholder: 'Supplier (moja na benki)',
    hint: 'Lazima moja: supplier au benki.',
  },
  account: {
    label: 'Bank account',
    placeholder: 'Akaunti (moja na supplier)',
    hint: 'Lazima moja: benki au supplier.',
  },
  amount: 'Kiasi (TZS)',
};

const DOLLARS_HELP =
  'Benki ya USD: kiasi (TZS) ni kwa vitabu vya mwenye; kiasi (USD) ndicho kitakachotolewa kwenye benki.';

/** The fields that new and edited records share. */
export function PersonalFields({ rowId }: PersonalFieldsProps) {
  const { forms, draft, errors, change, isExpense, isDollarAccount } = usePersonalFields(rowId);
  const accounts = useListState((list) => readReferenceList(list, 'bankAccounts').rows);
  const texts = rowId === NEW_RECORD_ID ? CREATE_TEXTS : EDIT_TEXTS;
  const pickAccount = (account: ListChoice) => {
    if (rowId !== NEW_RECORD_ID) return buildPersonalAccountChange(account);
    const picked = { ...draft, account_id: account.id, account_book_amount: '' };
    return buildAccountAndDollarsChange(draft, account, isExpense && isPaidFromDollarAccount(picked, accounts));
  };
  const dayLabel = isExpense ? 'Tarehe ya gharama' : 'Tarehe ya mapato';
  const day = <FormDate forms={forms} rowId={rowId} field="recordDate" label={dayLabel} />;
  return (
    <>
      <OwnerPicker rowId={rowId} placeholder={texts.owner} />
      <FieldRow>
        <SupplierPicker
          {...texts.supplier}
          value={{ id: draft.supplier_id, label: draft.supplierQuery }}
          onChange={(supplier) => change(buildPersonalSupplierChange(supplier), 'supplier_or_account')}
        />
        <AccountPicker
          {...texts.account}
          value={{ id: draft.account_id, label: draft.accountQuery }}
          onChange={(account) => change(pickAccount(account), 'supplier_or_account')}
          error={errors.supplier_or_account}
        />
      </FieldRow>
      <FieldRow>
        <AmountFieldWithCalculator
          placeholder={texts.amount}
          calculatorTitle="Personal finance amount"
          value={draft.amount}
          error={errors.amount}
          onChangeText={(typed) =>
            change(buildShillingAmountChange(draft, typed, isDollarAccount), 'account_book_amount')
          }
        />
        {isDollarAccount ? <RateField rowId={rowId} /> : day}
      </FieldRow>
      {isDollarAccount && (
        <>
          <FieldRow>
            <DollarField rowId={rowId} />
            {day}
          </FieldRow>
          {rowId === NEW_RECORD_ID && <FormHelp text={DOLLARS_HELP} />}
        </>
      )}
    </>
  );
}

function usePersonalFields(rowId: string) {
  const forms = useListState(getPersonalForms);
  const { draft, errors, form } = useRecordForm(forms, rowId);
  const isExpense = useListState((list) => !isPersonalRevenues(list.getSetup().flags));
  const accounts = useListState((list) => readReferenceList(list, 'bankAccounts').rows);
  return {
    forms,
    draft,
    errors,
    isExpense,
    isDollarAccount: isExpense && isPaidFromDollarAccount(draft, accounts),
    /** Changes the form, and removes the error messages of the changed fields and of `settled` ones. */
    change(next: Partial<PersonalFinanceForm>, ...settled: readonly string[]) {
      form.updateDraft(next);
      const settles = (field: string) => settled.includes(field) || field in next;
      form.showErrors(Object.fromEntries(Object.entries(errors).filter(([field]) => !settles(field))));
    },
  };
}

function OwnerPicker({ rowId, placeholder }: PersonalFieldsProps & { readonly placeholder: string }) {
  const { draft, errors, change } = usePersonalFields(rowId);
  const { rows, status, error } = useListState((list) => readReferenceList(list, 'truckOwners'));
  return (
    <TypeaheadSelect
      label="Truck owner"
      placeholder={placeholder}
      hint="Mwenye lori tu (si Admin, Accountant, Clerk, Tracking)."
      options={personalOwnerPickOptions(rows)}
      maxVisible={25}
      showInitialOnFocus
      showLoadingWhenEmpty={status === 'loading'}
      emptyOptionsHint={error ?? undefined}
      value={draft.ownerQuery}
      chosen={draft.owner_id ? { id: draft.owner_id, label: draft.ownerQuery } : null}
      onChangeText={(ownerQuery) => change({ owner_id: '', ownerQuery })}
      onSelect={({ id, label }) => change({ owner_id: String(id), ownerQuery: label })}
      error={errors.owner_id}
    />
  );
}

function RateField({ rowId }: PersonalFieldsProps) {
  const { draft, errors, change } = usePersonalFields(rowId);
  return (
    <FormTextField
      placeholder="FX 1 USD = ? TZS *"
      number="amount"
      autoCapitalize="none"
      value={draft.exchange_rate_tzs_per_usd}
      error={errors.exchange_rate_tzs_per_usd}
      onChangeText={(typed) => change(buildExchangeRateChange(draft, typed), 'account_book_amount', 'amount')}
    />
  );
}

function DollarField({ rowId }: PersonalFieldsProps) {
  const { draft, errors, change } = usePersonalFields(rowId);
  return (
    <AmountFieldWithCalculator
      placeholder="Kiasi benki (USD) *"
      calculatorTitle="Bank amount (USD)"
      amountFormat="decimal"
      maxDecimals={2}
      value={draft.account_book_amount}
      error={errors.account_book_amount}
      onChangeText={(typed) => change(buildDollarAmountChange(draft, typed), 'amount')}
    />
  );
}
