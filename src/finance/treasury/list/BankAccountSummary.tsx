import { isBankAccountDirectoryEndpoint } from '@/records/testRecords';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { PlainSummary } from '@/resource-list/frame/ListSummary';
import { SummaryNote } from '@/resource-list/frame/SummaryText';
import { FilterChip, FilterChipRow } from '@/ui/buttons/FilterChips';

import { bankAccountSlice } from './bankAccountSlice';

export function BankAccountSummary() {
  const list = useOpenList();
  const isDirectory = useListState((open) => isBankAccountDirectoryEndpoint(open.opening().props.endpoint));
  const includesTests = useListState((open) => open.read(bankAccountSlice).bankAccountIncludeQa);
  return (
    <>
      <PlainSummary />
      {isDirectory && (
        <>
          <FilterChipRow label="Test accounts" wraps>
            <FilterChip
              label="Include QA / test accounts"
              selected={includesTests}
              onPress={() => list.write(bankAccountSlice, { bankAccountIncludeQa: !includesTests })}
            />
          </FilterChipRow>
          <SummaryNote
            text={
              includesTests
                ? 'QA accounts are included in this list and its exports.'
                : 'QA accounts are hidden from this list and its exports.'
            }
          />
        </>
      )}
    </>
  );
}
