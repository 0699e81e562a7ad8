import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatMoney, formatWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { FilterChip } from '@/ui/buttons/FilterChips';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { DashboardRequest } from '../load/mergedDashboardData';
import { TRANSFER_SOURCES } from '../load/mergeTransfers';
import { useDashboardLists } from '../load/useDashboardLists';
import {
  buildDashboardTransferRows,
  hasNoCreatorName,
  searchTransfers,
  sortTransfers,
  type TransferSort,
  UNKNOWN_CREATOR_LABEL,
} from './dashboardTransfers';
import { HistoryCard } from './HistoryCard';
import { changeTransfersState, type PostingHistoryProps } from './postingHistoryState';
import { RecordBlock, RecordGrid } from './RecordGrid';
import { formatRecordAmount, recordsNotLoadedMessage, sumRecordAmounts } from './recordTexts';
import { buildUserDirectory } from './userDirectory';

const READS: readonly DashboardRequest[] = [...TRANSFER_SOURCES, 'users'];
const SORTS: readonly (readonly [TransferSort, string])[] = [
  ['newest', 'Newest'],
  ['oldest', 'Oldest'],
  ['amount', 'Amount'],
];

export function TransfersCard({ data, history }: PostingHistoryProps) {
  const styles = useStyles(buildCardPageStyles);
  const isShown = useStore(history, ({ transfers }) => transfers.isShown);
  return (
    <HistoryCard
      title="Transfers"
      isShown={isShown}
      onToggle={() => changeTransfersState(history, { isShown: !isShown })}
    >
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
  if (!data.transfers) return <Text style={styles.hint}>{recordsNotLoadedMessage(isReading)}</Text>;
  const all = buildDashboardTransferRows(data.transfers, buildUserDirectory(data.users ?? []));
  const rows = sortTransfers(searchTransfers(all, search), sort);
  const figures = [
    `Records: ${formatWhole(rows.length)}`,
    `Total Amount: ${formatMoney(sumRecordAmounts(rows))}`,
    `Rows Without User Name: ${formatWhole(rows.filter(hasNoCreatorName).length)}`,
  ];
  return (
    <>
      <SearchTextField
        placeholder="Search transfer by user/reference/type"
        value={search}
        onChangeText={(text) => changeTransfersState(history, { search: text })}
        autoCapitalize="none"
      />
      <View role="group" aria-label="Sort transfers" style={styles.row}>
        {SORTS.map(([value, label]) => (
          <FilterChip
            key={value}
            label={label}
            selected={sort === value}
            onPress={() => changeTransfersState(history, { sort: value })}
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
      >{`Note: \`${UNKNOWN_CREATOR_LABEL}\` means that we don't know who entered the transfer.`}</Text>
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
