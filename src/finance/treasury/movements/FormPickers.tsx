import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { readReferenceList } from '@/resource-list/engine/referenceLists';
import { useListState } from '@/resource-list/engine/useOpenList';
import { FieldError } from '@/ui/inputs/FieldError';
import { SupplierTypeaheadSelect } from '@/ui/suppliers/SupplierTypeaheadSelect';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';

import { supplierPickOptions, validBankAccountOptions } from './pickOptions';

interface FormPickerProps {
  readonly value: ListChoice;
  onChange(choice: ListChoice): void;
  readonly label?: string | null;
  readonly placeholder: string;
  /** How to choose. Disappears once something is chosen. */
  readonly hint?: string;
  readonly error?: string;
}

/** The properties that the pickers for accounts and suppliers share. */
function pickerOf({ value, onChange, label, placeholder, hint }: FormPickerProps) {
  return {
    ...choicePickerProps(value, onChange),
    maxVisible: 25,
    label,
    placeholder,
    hint: value.id ? undefined : hint,
  };
}

interface AccountPickerProps extends FormPickerProps {
  /** Id of an account to leave out, such as the one that the money comes from. */
  readonly except?: string;
}

export function AccountPicker({ except, ...picker }: AccountPickerProps) {
  const { rows, status, error } = useListState((list) => readReferenceList(list, 'bankAccounts'));
  const options = validBankAccountOptions(rows);
  return (
    <>
      <TypeaheadSelect
        {...pickerOf(picker)}
        options={except ? options.filter(({ id }) => id !== except) : options}
        showInitialOnFocus
        showLoadingWhenEmpty={status === 'loading'}
      />
      <FieldError message={picker.error ?? (rows.length === 0 ? error : null)} />
    </>
  );
}

export function SupplierPicker(picker: FormPickerProps) {
  const token = useListState((list) => list.getSetup().session.token);
  const suppliers = useListState((list) => readReferenceList(list, 'suppliers').rows);
  return (
    <>
      <SupplierTypeaheadSelect {...pickerOf(picker)} token={token} extraOptions={supplierPickOptions(suppliers)} />
      <FieldError message={picker.error} />
    </>
  );
}
