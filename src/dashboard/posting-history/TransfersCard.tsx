import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatMoney, formatWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { FilterChip } from '@/ui/buttons/FilterChips';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { DashboardRead } from '../load/knownDashboard';
import { TRANSFER_SOURCES } from '../load/mergeTransfers';
import { useDashboardLists } from '../load/useDashboardLists';
import {
  hasNoCreatorName,
  searchTransfers,
  sortTransfers,
  type TransferSort,
  transferRows,
  UNKNOWN_CREATOR,
} from './dashboardTransfers';
import { HistoryCard } from './HistoryCard';
import { changeTransfers, type PostingHistoryProps } from './postingHistoryState';
import { RecordBlock, RecordGrid } from './RecordGrid';
import { formatRecordAmount, notLoadedText, sumOf } from './recordTexts';
import { userDirectory } from './userDirectory';

const READS: readonly DashboardRead[] = [...TRANSFER_SOURCES, 'users'];
const SORTS: readonly (readonly [TransferSort, string])[] = [
  ['newest', 'Newest'],
  ['oldest', 'Oldest'],
  ['amount', 'Amount'],
];

export function TransfersCard({ data, history }: PostingHistoryProps) {
  const styles = useStyles(buildCardPageStyles);
  const isShown = useStore(history, ({ transfers }) => transfers.isShown);
  return (
    <HistoryCard title="Transfers" isShown={isShown} onToggle={() => changeTransfers(history, { isShown: !isShown })}>
      {isShown ? (
        <Transfers data={data} history={history} />
      ) : (
        <Text style={styles.hint}>Tap Show kuona transfer records.</Text>
      )}
    </HistoryCard>
  );
}

function Transfers({ data, history }: PostingHistoryProps) {
  const styles = useStyles(buildCardPageStyles);
  const { search, sort } = useStore(history, ({ transfers }) => transfers);
  const isReading = useDashboardLists(READS);
  if (!data.transfers) return <Text style={styles.hint}>{notLoadedText(isReading)}</Text>;
  const all = transferRows(data.transfers, userDirectory(data.users ?? []));
  const rows = sortTransfers(searchTransfers(all, search), sort);
  const figures = [
    `Records: ${formatWhole(rows.length)}`,
    `Total Amount: ${formatMoney(sumOf(rows))}`,
    `Rows Without User Name: ${formatWhole(rows.filter(hasNoCreatorName).length)}`,
  ];
  return (
    <>
      <SearchTextField
        placeholder="Search transfer by user/reference/type"
        value={search}
        onChangeText={(text) => changeTransfers(history, { search: text })}
        autoCapitalize="none"
      />
      <View role="group" aria-label="Sort transfers" style={styles.row}>
        {SORTS.map(([value, label]) => (
          <FilterChip
            key={value}
            label={label}
            selected={sort === value}
            onPress={() => changeTransfers(history, { sort: value })}
          />
        ))}
      </View>
      <View style={styles.row}>
        {figures.map((figure) => (
          <Text key={figure} style={styles.strong}>
            {figure}
          </Text>
        ))}
      </View>
      <Text
        style={styles.hint}
      >{`Note: \`${UNKNOWN_CREATOR}\` means that we don't know who entered the transfer.`}</Text>
      {rows.length === 0 && <Text style={styles.hint}>No transfer rows found.</Text>}
      <RecordGrid
        items={rows}
        renderItem={(row, place) => (
          <RecordBlock
            key={`${row.kind} ${row.id || place}`}
            title={row.kind}
            lines={[
              `Reference: ${row.referenceId}`,
              row.supplierName && `Supplier: ${row.supplierName}`,
              row.fromAccountName && `From Account: ${row.fromAccountName}`,
              `Created Date: ${row.createdDate}`,
              `Transfer Date: ${row.transferDate}`,
              `Amount: ${formatRecordAmount(row)}`,
              `User: ${row.userName}`,
            ]}
          />
        )}
      />
    </>
  );
}
