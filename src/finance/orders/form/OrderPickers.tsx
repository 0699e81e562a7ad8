import type { ListChoice } from '@/navigation/screens/resourceListProps';
import type { OpenList } from '@/resource-list/contract/openList';
import { readReferenceList } from '@/resource-list/engine/referenceLists';
import type { ReferenceName } from '@/resource-list/engine/referenceSources';
import { useListState } from '@/resource-list/engine/useOpenList';
import { SupplierTypeaheadSelect } from '@/ui/suppliers/SupplierTypeaheadSelect';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { orderSupplierOptions } from './stockOrderOptions';

/** Every order needs these lists, so the form waits for them. */
const FIRST_NEEDED: readonly ReferenceName[] = ['registrationNames', 'expenseTypes'];

export function areOrderOptionsLoading(list: OpenList): boolean {
  return FIRST_NEEDED.some((name) => {
    const { rows, status } = readReferenceList(list, name);
    return status === 'loading' && rows.length === 0;
  });
}

interface OrderPickerProps {
  readonly value: ListChoice;
  onChange(choice: ListChoice): void;
  readonly label: string;
  readonly placeholder: string;
  readonly hint?: string;
  readonly error?: string;
}

interface ListPickerProps extends OrderPickerProps {
  /** The list to choose from. */
  readonly from: ReferenceName;
  options(rows: readonly Readonly<Record<string, unknown>>[]): readonly TypeaheadOption[];
  /** True while there is nothing to choose from. The list then stays closed. */
  readonly isEarly?: boolean;
}

export function ListPicker({ from, options, isEarly = false, value, onChange, ...field }: ListPickerProps) {
  const { rows, status, error } = useListState((list) => readReferenceList(list, from));
  return (
    <TypeaheadSelect
      {...field}
      {...choicePickerProps(value, onChange)}
      options={options(rows)}
      maxVisible={50}
      nativePresentation="inline"
      showInitialOnFocus={!isEarly}
      showLoadingWhenEmpty={!isEarly && status === 'loading'}
      emptyOptionsHint={error ?? undefined}
    />
  );
}

export function OrderSupplierPicker({ value, onChange, ...field }: OrderPickerProps) {
  const token = useListState((list) => list.getSetup().session.token);
  const suppliers = useListState((list) => readReferenceList(list, 'suppliers').rows);
  return (
    <SupplierTypeaheadSelect
      {...field}
      {...choicePickerProps(value, onChange)}
      token={token}
      extraOptions={orderSupplierOptions(suppliers)}
      emptyOptionsHint="Andika jina la supplier (angalau herufi 2)"
    />
  );
}
