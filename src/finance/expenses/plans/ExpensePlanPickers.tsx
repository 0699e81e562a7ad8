/*
 * Wraps the app's typeahead selects for choosing a plan's supplier or truck, and types the props
 * the panel shares with its form and cards. The pickers keep no choice of their own: the value
 * comes in, choicePickerProps ties it to the select, and onChange passes a new choice up.
 */
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { SupplierTypeaheadSelect } from '@/ui/suppliers/SupplierTypeaheadSelect';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import type { ExpensePlansViewModel } from './expensePlansViewModel';

/** What the panel passes to its form and its cards. */
export interface SharedExpensePlanProps {
  readonly viewModel: ExpensePlansViewModel;
  /**
   * The panel renders its form and cards only once it has a token, so unlike the panel's own prop
   * this can't be null.
   */
  readonly token: string;
  readonly truckOptions: readonly TypeaheadOption[];
  readonly supplierOptions: readonly TypeaheadOption[];
  onPosted?(): void;
}

interface PickerProps {
  readonly options: readonly TypeaheadOption[];
  readonly value: ListChoice;
  onChange(choice: ListChoice): void;
}

export function PlanSupplierPicker({ token, options, value, onChange }: PickerProps & { readonly token: string }) {
  return (
    <SupplierTypeaheadSelect
      {...choicePickerProps(value, onChange)}
      token={token}
      extraOptions={options}
      label="Supplier (optional) / Msambazaji"
      placeholder="Search supplier…"
      maxVisible={25}
    />
  );
}

export function PlanTruckPicker({ options, value, onChange }: PickerProps) {
  return (
    <TypeaheadSelect
      {...choicePickerProps(value, onChange)}
      options={options}
      label="Truck * / Lori"
      placeholder="Search registration…"
      maxVisible={30}
      showInitialOnFocus={false}
      showLoadingWhenEmpty={false}
      nativePresentation="inline"
    />
  );
}
