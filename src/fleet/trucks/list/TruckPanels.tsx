import { joinFilled } from '@/core/json/recordFields';
import { formatWhole } from '@/core/money/moneyText';
import type { OpenList } from '@/resource-list/contract/openList';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FilterPicker } from '@/resource-list/frame/FilterPicker';
import { FoldedHelp } from '@/resource-list/frame/FoldedHelp';
import { PlainSummary } from '@/resource-list/frame/ListSummary';
import { SummaryLines, SummaryNote } from '@/resource-list/frame/SummaryText';
import { FilterChip, FilterChipRow, FilterChips } from '@/ui/buttons/FilterChips';

import { NO_OWNER_FILTER, truckOwnerFilterOptions } from './ownerFilter';
import { PROFIT_TIERS, TRUCK_SORT_MODES, truckSlice } from './truckSlice';

const HELP = [
  'All dates · TZS route invoices, route expenses, and monthly indirect.',
  'List export (CSV/PDF/Excel here) is the truck dashboard only. Open a truck → Export Excel for the full workbook: Summary, Indirect_Expenses (monthly), then one sheet per trip (invoices, expenses, trip profit). Reg name count / Reg name PDF = quantity + truck plates grouped by registration name (uses filters on this screen).',
];

export function TruckProfitChips() {
  const list = useOpenList();
  return (
    <FilterChips
      label="Kwa faida / By profit:"
      icon="trending-up"
      choices={PROFIT_TIERS}
      chosen={useListState((open) => open.read(truckSlice).truckProfitTierFilter)}
      onChoose={(truckProfitTierFilter) => list.write(truckSlice, { truckProfitTierFilter })}
    />
  );
}

/** The order of the trucks, and whether the list includes test trucks and inactive ones. */
export function TruckSorting() {
  const list = useOpenList();
  const state = useListState((open) => open.read(truckSlice));
  const { truckProfitTierFilter: tier, truckSortMode, truckIncludeQa, truckActiveOnly } = state;
  return (
    <>
      <FilterChipRow label="Sort truck dashboard by:" icon="swap-vertical">
        {TRUCK_SORT_MODES.map(({ value, label }) => (
          <FilterChip
            key={value}
            label={label}
            selected={value === truckSortMode}
            disabled={tier !== 'all'}
            onPress={() => list.write(truckSlice, { truckSortMode: value })}
          />
        ))}
        <FilterChip
          label={`Include test trucks: ${truckIncludeQa ? 'on' : 'off'}`}
          selected={truckIncludeQa}
          onPress={() => list.write(truckSlice, { truckIncludeQa: !truckIncludeQa })}
        />
        <FilterChip
          label="Active only"
          selected={truckActiveOnly}
          onPress={() => list.write(truckSlice, { truckActiveOnly: !truckActiveOnly })}
        />
      </FilterChipRow>
      {tier !== 'all' && (
        <SummaryLines>
          <SummaryNote text="Sort options apply when profit filter is Zote (all). With Zenye faida / Wastani / Zenye hasara, order follows profit tier." />
        </SummaryLines>
      )}
    </>
  );
}

export function formatActiveTruckFilters(list: OpenList): string {
  const state = list.read(truckSlice);
  const sorting = TRUCK_SORT_MODES.find(({ value }) => value === state.truckSortMode);
  return joinFilled(
    [
      state.truckOwnerFilterId && state.truckOwnerFilterText,
      state.truckActiveOnly && 'Active only',
      state.truckIncludeQa && 'Test trucks',
      state.truckProfitTierFilter === 'all' && sorting?.value !== 'default' && `Sort: ${sorting?.label}`,
    ],
    ' · ',
  );
}

export function TruckOwnerPicker() {
  const list = useOpenList();
  const { truckOwnerFilterId: id, truckOwnerFilterText: text } = useListState((open) => open.read(truckSlice));
  const options = truckOwnerFilterOptions(useListState((open) => open.rows('loaded')));
  const clear = () => list.write(truckSlice, NO_OWNER_FILTER);
  return (
    <FilterPicker
      value={text}
      options={options}
      chosen={options.find((option) => option.id === id) ?? null}
      onChangeText={(typed) => list.write(truckSlice, typed.trim() ? { truckOwnerFilterText: typed } : NO_OWNER_FILTER)}
      onSelect={({ id: picked, label }) =>
        list.write(truckSlice, { truckOwnerFilterId: String(picked), truckOwnerFilterText: label })
      }
      onClear={clear}
      showInitialOnFocus
      placeholder="Search owner"
    />
  );
}

export function TruckSummary() {
  const count = useListState((open) => open.rows('visible').length);
  const ownerId = useListState((open) => open.read(truckSlice).truckOwnerFilterId);
  const options = truckOwnerFilterOptions(useListState((open) => open.rows('loaded')));
  const owner = ownerId ? `Owner: ${options.find(({ id }) => id === ownerId)?.label ?? 'selected'}` : undefined;
  const ready = `Export uses the visible dashboard rows. Rows ready: ${formatWhole(count)}`;
  return (
    <FoldedHelp text={[...HELP, ready].join('\n')}>
      <PlainSummary owner={owner} />
    </FoldedHelp>
  );
}
