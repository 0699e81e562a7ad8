import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { formatMoney, formatWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { showAlert } from '@/platform/dialogs';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { Spinner } from '@/ui/icons/Spinner';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { FileFormat } from '../shareFile';
import { exportWhoPostedReport } from './exportWhoPostedReport';
import { buildPosterSummary, hasReversedDates } from './posters';
import { changeWhoPostedState, type PostingHistoryProps, USERS_PER_PAGE } from './postingHistoryState';
import { useWhoPostedReport } from './useWhoPostedReport';
import { WhoPostedFilters } from './WhoPostedFilters';
import { WhoPostedUser } from './WhoPostedUser';

const MOST_OPENED = 25;
const FORMATS: readonly (readonly [FileFormat, string])[] = [
  ['csv', 'CSV'],
  ['pdf', 'PDF'],
  ['xlsx', 'Excel'],
];

/** What each user has entered, with filters. */
export function WhoPostedReport({ data, history }: PostingHistoryProps) {
  const styles = useStyles(buildCardPageStyles);
  const state = useStore(history, ({ whoPosted }) => whoPosted);
  const report = useWhoPostedReport(data, state);
  const { users, records, gap } = report;
  const { user, opened, listed } = state;
  const summary = buildPosterSummary(users);
  const remaining = users.length - listed;

  const openAll = () => {
    if (users.length > MOST_OPENED) {
      void showAlert('Who Posted', 'Fungua watu 25 kwa wakati mmoja tu ili ukurasa usisimame.');
      return;
    }
    changeWhoPostedState(history, { opened: new Set(users.map(({ id }) => id)) });
  };
  const toggle = (id: string) => {
    const next = new Set(opened);
    if (!next.delete(id)) next.add(id);
    changeWhoPostedState(history, { opened: next });
  };

  return (
    <>
      <WhoPostedFilters history={history} posters={report.posters} />
      <View style={styles.row}>
        <ActionButton label="Expand All" tone="plain" onPress={openAll} />
        <ActionButton
          label="Collapse All"
          tone="plain"
          onPress={() => changeWhoPostedState(history, { opened: new Set() })}
        />
        {FORMATS.map(([format, label]) => (
          <ExportButton
            key={format}
            label={label}
            disabled={report.isReading || hasReversedDates(state)}
            onPress={() => exportWhoPostedReport(format, report, state)}
          />
        ))}
      </View>
      <Text style={styles.hint}>
        {user.id
          ? `Export inajumuisha mtu mmoja: ${user.label || '—'}.`
          : 'Bila kumchagua mtu kwenye kisanduku cha juu, export inajumuisha watu wote wanaotokea hapa.'}
      </Text>
      {gap !== '' && <Text style={styles.message}>{gap}</Text>}
      {report.isReading ? (
        <Spinner />
      ) : (
        <>
          <View style={styles.row}>
            <Text style={styles.strong}>{`Users Posted: ${formatWhole(summary.users)}`}</Text>
            <Text style={styles.strong}>{`Total Posts: ${formatWhole(summary.posts)}`}</Text>
            <Text style={styles.strong}>{`Total Amount: ${formatMoney(summary.total)}`}</Text>
            <Text style={styles.strong}>{`Top Poster: ${summary.top}`}</Text>
          </View>
          {users.slice(0, listed).map((each) => (
            <WhoPostedUser
              key={each.id}
              user={each}
              records={records}
              isOpen={opened.has(each.id)}
              onToggle={() => toggle(each.id)}
            />
          ))}
          {remaining > 0 && (
            <ActionButton
              label={`Show more users (${Math.min(USERS_PER_PAGE, remaining)} of ${remaining} remaining)`}
              tone="plain"
              onPress={() => changeWhoPostedState(history, { listed: listed + USERS_PER_PAGE })}
            />
          )}
          {users.length === 0 && data.users && <Text style={styles.hint}>No users match the selected filters.</Text>}
        </>
      )}
    </>
  );
}
