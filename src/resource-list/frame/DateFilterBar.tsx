import type { ListDateFilter } from '@/reports/writers/exportDates';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

const MODES = [
  { value: 'all', label: 'All' },
  { value: 'today', label: 'Today' },
  { value: 'month', label: 'This Month' },
  { value: 'range', label: 'Custom' },
] as const;

const CustomRange = createLazyComponent(async () => (await import('./CustomRange')).CustomRange);

export function DateFilterBar() {
  const list = useOpenList();
  const filter = useListState((open) => open.read(viewStateSlice).listDateFilter);
  const isShown = useListState((open) => open.getSetup().flags.usesListDateFilter);
  if (!isShown) return null;
  const change = (changes: Partial<ListDateFilter>) =>
    list.write(viewStateSlice, ({ listDateFilter }) => ({ listDateFilter: { ...listDateFilter, ...changes } }));
  return (
    <>
      <FilterChips
        label="Dates"
        icon="calendar-outline"
        choices={MODES}
        chosen={filter.mode}
        onChoose={(mode) => change({ mode })}
      />
      {filter.mode === 'range' && <CustomRange filter={filter} onChange={change} />}
    </>
  );
}
