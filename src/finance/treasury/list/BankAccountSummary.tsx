import { isBankAccountDirectoryEndpoint } from '@/records/testRecords';
import type { OpenList } from '@/resource-list/contract/openList';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { PlainSummary } from '@/resource-list/frame/ListSummary';
import { SummaryNote } from '@/resource-list/frame/SummaryText';
import { FilterChip, FilterChipRow } from '@/ui/buttons/FilterChips';

import { bankAccountSlice } from './bankAccountSlice';

const isDirectory = (list: OpenList) => isBankAccountDirectoryEndpoint(list.getSetup().props.endpoint);
const includesTests = (list: OpenList) => list.read(bankAccountSlice).bankAccountIncludeQa;

export function TestAccountsChip() {
  const list = useOpenList();
  const isIncluded = useListState(includesTests);
  if (!useListState(isDirectory)) return null;
  return (
    <FilterChipRow label="Test accounts" wraps>
      <FilterChip
        label="Include test accounts"
        selected={isIncluded}
        onPress={() => list.write(bankAccountSlice, { bankAccountIncludeQa: !isIncluded })}
      />
    </FilterChipRow>
  );
}

export function BankAccountSummary() {
  const isIncluded = useListState(includesTests);
  return (
    <>
      <PlainSummary />
      {useListState(isDirectory) && (
        <SummaryNote
          text={`Test accounts are ${isIncluded ? 'included in' : 'hidden from'} this list and its exports.`}
        />
      )}
    </>
  );
}
