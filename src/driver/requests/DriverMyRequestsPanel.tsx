import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { driverRequestStatusLabel } from '@/core/language/driverTexts';
import { useStyles } from '@/core/theme/useStyles';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { DriverRequestSummaryActions } from '@/ui/requests/DriverRequestSummaryActions';

import { DriverReadFailure } from '../DriverReadFailure';
import type { MyRequestsProps } from '../driverPanels';
import { buildDriverStyles } from '../driverStyles';
import { Waiting } from '../Waiting';
import { buildDriverRequestSummary, type DriverRequestRow, readRequestSummaryKind } from './driverRequestRows';
import { listsOf, requestsIn } from './myRequestsViewModel';

export function DriverMyRequestsPanel({ viewModel }: MyRequestsProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const lists = listsOf(useStore(viewModel.store));
  const rows = requestsIn(lists);
  const failed = lists.find(({ status }) => status === 'failed');
  const isLoading = lists.some(({ status }) => status === 'loading');
  return (
    <View style={styles.card}>
      <Text role="heading" style={styles.heading}>
        My requests / Maombi yangu
      </Text>
      {failed && (
        <DriverReadFailure
          read={failed}
          words={t('Hatukuweza kufungua maombi yako.', 'Requests could not be loaded.')}
          onRetry={viewModel.load}
        />
      )}
      {isLoading && <Waiting />}
      {rows.length === 0 && lists.every(({ status }) => status === 'ready') && (
        <Text style={styles.muted}>{t('Hakuna ombi bado.', 'No requests yet.')}</Text>
      )}
      <ShownInParts
        items={rows}
        renderItem={(row) => <RequestCard key={`${row.kind} ${row.id}`} row={row} />}
        more={t('Onyesha zaidi', 'Show more')}
      />
    </View>
  );
}

function RequestCard({ row }: { readonly row: DriverRequestRow }) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const { en, sw } = driverRequestStatusLabel(row.status);
  return (
    <View style={styles.entry}>
      <View>
        <Text style={styles.strong}>{row.title}</Text>
        {row.amount !== '' && <Text style={styles.text}>{row.amount}</Text>}
        <Text style={styles.text}>{t(sw, en)}</Text>
        {row.reason !== '' && <Text style={styles.text}>{`${t('Sababu', 'Reason')}: ${row.reason}`}</Text>}
      </View>
      {row.receipt && (
        <DriverRequestSummaryActions row={buildDriverRequestSummary(row)} category={readRequestSummaryKind(row)} />
      )}
    </View>
  );
}
