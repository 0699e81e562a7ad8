import { Text } from 'react-native';
import { useStore } from 'zustand';

import { formatMoney } from '@/core/money/moneyText';
import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { DASHBOARD_ROW_LIMIT, hasReachedRowLimit } from '../load/dashboardData';
import type { DashboardRequest } from '../load/mergedDashboardData';
import { useDashboardLists } from '../load/useDashboardLists';
import { HistoryCard } from './HistoryCard';
import { buildMyExpenseRows } from './myExpenses';
import type { PostingHistoryProps } from './postingHistoryState';
import { RecordBlock, RecordGrid } from './RecordGrid';
import { formatRecordAmount, recordsNotLoadedMessage, sumRecordAmounts } from './recordTexts';
import { buildUserDirectory } from './userDirectory';

const READS: readonly DashboardRequest[] = ['expenses', 'users'];

export function MyExpensesCard({ data, history }: PostingHistoryProps) {
  const styles = useStyles(buildCardPageStyles);
  const { user } = useAuth();
  const isShown = useStore(history, ({ showsMyExpenses }) => showsMyExpenses);
  const isReading = useDashboardLists(READS);
  // Some expenses have only their creator's name, so we need the users to know whose they are.
  const rows =
    data.expenses && data.users && buildMyExpenseRows(data.expenses, buildUserDirectory(data.users), user?.id ?? '');
  return (
    <HistoryCard
      title="Expenses Created By You"
      isShown={isShown}
      onToggle={() => history.setState({ showsMyExpenses: !isShown })}
    >
      <Text style={styles.strong}>{`Total Amount: ${rows ? formatMoney(sumRecordAmounts(rows)) : '—'}`}</Text>
      {hasReachedRowLimit(data.expenses) && (
        <Text style={styles.hint}>{`Includes only the company's latest ${DASHBOARD_ROW_LIMIT} expenses.`}</Text>
      )}
      {!isShown && <Text style={styles.hint}>Tap Show kuona records za expenses.</Text>}
      {isShown && !rows?.length && (
        <Text style={styles.hint}>
          {rows ? 'No expense rows found for this user.' : recordsNotLoadedMessage(isReading)}
        </Text>
      )}
      {isShown && rows && (
        <RecordGrid
          items={rows}
          renderItem={(row, place) => (
            <RecordBlock
              key={row.id || place}
              title={row.name}
              lines={[
                `Truck: ${row.truck}`,
                `Created Date: ${row.createdDate}`,
                `Expense Date: ${row.expenseDate}`,
                `Amount: ${formatRecordAmount(row)}`,
                `User: ${row.userName}`,
              ]}
            />
          )}
        />
      )}
    </HistoryCard>
  );
}
