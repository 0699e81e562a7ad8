import { fieldText } from '@/core/json/jsonRecord';
import type { RecordKind, RowViewProps } from '@/resource-list/contract/recordKind';
import { useListState } from '@/resource-list/engine/useOpenList';
import { FactLines } from '@/resource-list/frame/FactLines';
import { readCardHeader } from '@/resource-list/frame/readCardHeader';
import { formatRowFacts } from '@/resource-list/labels/formatRowFacts';

/** For the list of stages that routes can have, with the places where trucks reach them. */
export const trackingSummaryKind: RecordKind = {
  card: { details: SummaryDetails },
};

function SummaryDetails({ row }: RowViewProps) {
  const date = useListState((list) => formatRowFacts(row, readCardHeader(list, row))[0] ?? '');
  const text = (name: string) => fieldText(row[name]) || '-';
  return (
    <FactLines
      facts={[
        `Stage: ${text('stage')}`,
        `Corridor: ${text('from')} → ${text('to')}`,
        `Position: ${text('position')}`,
        `Notes: ${text('notes')}`,
        date.replace('Date:', 'Updated:'),
      ]}
    />
  );
}
