import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FilterChip, FilterChipRow } from '@/ui/buttons/FilterChips';

import { expenseSlice, isRouteExpensesListExact } from './expenseSlice';

const PAY_STATUSES = [
  { value: 'all', label: 'All' },
  { value: 'unpaid', label: 'Unpaid' },
  { value: 'paid', label: 'Paid' },
] as const;

/** Shown only for the main list of expenses, because the server applies these filters. */
export function ExpensePaymentChips() {
  const list = useOpenList();
  const { isCompact } = useLayoutBreakpoint();
  const { expensePayStatus, expenseIncludeQa } = useListState((open) => open.read(expenseSlice));
  if (!useListState((open) => isRouteExpensesListExact(open.getSetup().flags))) return null;
  return (
    // On a phone, a second line of chips would push the rows down.
    <FilterChipRow label="Payment" wraps={!isCompact}>
      {PAY_STATUSES.map(({ value, label }) => (
        <FilterChip
          key={value}
          label={label}
          selected={value === expensePayStatus}
          onPress={() => list.write(expenseSlice, { expensePayStatus: value })}
        />
      ))}
      <FilterChip
        label="Include test records"
        selected={expenseIncludeQa}
        onPress={() => list.write(expenseSlice, { expenseIncludeQa: !expenseIncludeQa })}
      />
    </FilterChipRow>
  );
}
