import { useEffect, useEffectEvent, useMemo, useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { driverRequestStatusLabel } from '@/core/language/driverTexts';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { DriverRequestSummaryActions } from '@/ui/requests/DriverRequestSummaryActions';

import { DriverReadFailure } from '../DriverReadFailure';
import type { MyRequestsProps } from '../driverPanels';
import { buildDriverStyles } from '../driverStyles';
import { Waiting } from '../Waiting';
import { type DriverRequestRow, rowSummary, rowSummaryKind } from './driverRequestRows';
import { createMyRequestsViewModel, LISTED_KINDS } from './myRequestsViewModel';

export function DriverMyRequestsPanel(props: MyRequestsProps) {
  return <MyRequests key={props.token} {...props} />;
}

function MyRequests({ token, version = 0, onRows }: MyRequestsProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const [viewModel] = useState(() => createMyRequestsViewModel(token));
  useAutoReload(viewModel);
  useEffect(() => {
    if (version > 0) void viewModel.load();
  }, [viewModel, version]);
  const state = useStore(viewModel.store);
  const lists = LISTED_KINDS.map((kind) => state[kind]);
  // Memoised, so that `onRows` is only called when the list has changed.
  const rows = useMemo(() => LISTED_KINDS.flatMap((kind) => state[kind].value ?? []), [state]);
  const failed = lists.find(({ status }) => status === 'failed');
  const isLoading = lists.some(({ status }) => status === 'loading');
  const tell = useEffectEvent(() => onRows?.(rows));
  // biome-ignore lint/correctness/useExhaustiveDependencies: told of each list that was read whole
  useEffect(() => {
    if (!isLoading) tell();
  }, [rows, isLoading]);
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
      {row.receipt && <DriverRequestSummaryActions row={rowSummary(row)} category={rowSummaryKind(row)} />}
    </View>
  );
}
