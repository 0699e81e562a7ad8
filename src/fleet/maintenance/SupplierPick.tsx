import { useStore } from 'zustand';

import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';

import { useMaintenanceViewModels } from './maintenanceViewModels';

interface SupplierPickProps {
  readonly label: string;
  readonly placeholder: string;
  readonly emptyText?: string;
  readonly value: ListChoice;
  /** Accepts any typed name, even if no supplier has it. */
  readonly isFreeText?: boolean;
  onChange(value: ListChoice): void;
}

export function SupplierPick({
  label,
  placeholder,
  emptyText = 'No supplier matched this search.',
  value,
  isFreeText = false,
  onChange,
}: SupplierPickProps) {
  const suppliers = useStore(useMaintenanceViewModels().fleet.store, (state) => state.suppliers);
  const { chosen, ...picked } = choicePickerProps(value, onChange);
  const hint = suppliers.status === 'loading' ? 'Loading suppliers…' : (suppliers.message ?? emptyText);
  return (
    <TypeaheadSelect
      {...picked}
      {...(isFreeText ? { takesNew: true } : { chosen })}
      label={label}
      placeholder={placeholder}
      options={suppliers.value ?? []}
      minQueryLength={1}
      nativePresentation="inline"
      webPresentation="inline"
      showInitialOnFocus={false}
      showLoadingWhenEmpty={suppliers.status === 'loading'}
      emptyOptionsHint={hint}
    />
  );
}
