import { useEffect, useRef, useState } from 'react';
import { Text, View } from 'react-native';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { useAutoLoad } from '@/core/server-calls/useAutoLoad';
import { useAuth } from '@/core/session/useAuth';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import type { AppScreenProps } from '@/navigation/screens/appScreens';
import { useToolbarReload } from '@/navigation/workspace/useToolbarReload';
import { normTruckPlate } from '@/records/trucks/plates';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { Spinner } from '@/ui/icons/Spinner';
import { RowList } from '@/ui/lists/RowList';
import type { RowListHandle } from '@/ui/lists/rowListProps';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';

import { type GpsOperationsReport, type GpsOpsTruck, readGpsOperationsReport } from './gpsOperations';

export function GpsOpsScreen(props: AppScreenProps['GpsOpsScreen']) {
  const { token } = useAuth();
  return token ? <GpsBoard key={token} token={token} {...props} /> : null;
}

type GpsBoardProps = AppScreenProps['GpsOpsScreen'] & { readonly token: string };

function GpsBoard({ token, initialQuery, opening, onEmbeddedModuleActions }: GpsBoardProps) {
  const styles = useStyles(buildCardPageStyles);
  const [report, setReport] = useState<Loaded<GpsOperationsReport>>(LOADING);
  const [isRefreshing, setRefreshing] = useState(false);
  const [gate] = useState(createLatestRequestGuard);
  const load = async () => {
    const pass = gate.enter();
    setRefreshing(true);
    try {
      const reply = await fetchAuthedResource('/gps/operations', token);
      if (pass.current) setReport(ready(readGpsOperationsReport(reply)));
    } catch (error) {
      const message = parseApiError(error, 'Could not load Navirec operations.');
      if (pass.current) setReport((before) => failed(before, message));
    }
    if (pass.current) setRefreshing(false);
  };
  useAutoLoad(['/gps/operations'], () => void load());
  useToolbarReload(onEmbeddedModuleActions, () => void load());

  const viewport = useRef<RowListHandle>(null);
  const wanted = normTruckPlate(initialQuery);
  const place = report.value?.trucks.findIndex(({ plate }) => wanted !== '' && normTruckPlate(plate) === wanted) ?? -1;
  const isFound = place >= 0;
  // biome-ignore lint/correctness/useExhaustiveDependencies: a reloaded report must not scroll the list
  useEffect(() => {
    if (isFound) viewport.current?.scrollToRow(place);
  }, [isFound, opening]);

  return (
    <View style={styles.screen}>
      <RowList
        ref={viewport}
        items={report.value?.trucks ?? []}
        keyOf={({ key }) => key}
        renderItem={(truck, index) => <TruckCard truck={truck} isWanted={index === place} />}
        header={<Head report={report} isRefreshing={isRefreshing} onReload={() => void load()} />}
        empty={
          report.status === 'ready' ? (
            <Text style={[styles.text, styles.content]}>
              No Navirec samples yet. The board fills after the poll runs.
            </Text>
          ) : undefined
        }
        refreshing={isRefreshing}
        onRefresh={() => void load()}
      />
    </View>
  );
}

interface HeadProps {
  readonly report: Loaded<GpsOperationsReport>;
  readonly isRefreshing: boolean;
  onReload(): void;
}

function Head({ report, isRefreshing, onReload }: HeadProps) {
  const styles = useStyles(buildCardPageStyles);
  const known = report.value;
  return (
    <View style={[styles.content, { paddingBottom: 12 }]}>
      <View style={[styles.row, { justifyContent: 'space-between' }]}>
        <PageHead title="Navirec operations" help={known?.notes.join('\n')} />
        <ActionButton label="Reload" tone="quiet" disabled={isRefreshing} onPress={onReload} />
      </View>
      {known?.health && <HealthCard health={known.health} />}
      {known && known.pollError !== '' && <Text style={styles.error}>{known.pollError}</Text>}
      {report.message && (
        <Text role="alert" style={styles.error}>
          {report.message}
        </Text>
      )}
      {report.status === 'loading' && <Spinner />}
      <View style={styles.row}>
        {known?.counts.map(({ bucket, label, count }) => (
          <View key={bucket} style={[styles.card, { minWidth: 104, alignItems: 'center', gap: 0 }]}>
            <Text style={styles.heading}>{count}</Text>
            <Text style={styles.hint}>{label}</Text>
          </View>
        ))}
      </View>
    </View>
  );
}

function HealthCard({ health }: { readonly health: NonNullable<GpsOperationsReport['health']> }) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <View style={styles.card}>
      <Text role="heading" style={styles.heading}>
        System health
      </Text>
      {health.lines.map((line) => (
        <Text key={line} style={styles.text}>
          {line}
        </Text>
      ))}
      {health.error !== '' && <Text style={styles.error}>{health.error}</Text>}
      {health.isLimited && <Text style={styles.hint}>Service diagnostics are limited to Admin and CEO.</Text>}
    </View>
  );
}

interface TruckCardProps {
  readonly truck: GpsOpsTruck;
  /** True if the user opened the screen for this truck. */
  readonly isWanted: boolean;
}

function TruckCard({ truck: { plate, lines }, isWanted }: TruckCardProps) {
  const styles = useStyles(buildCardPageStyles);
  const { isWide } = useLayoutBreakpoint();
  const [first = '', second = '', ...rest] = lines;
  return (
    <View
      style={[
        styles.card,
        { marginHorizontal: 12, marginBottom: 8, gap: 2 },
        isWide && { flexDirection: 'row', gap: 16 },
        isWanted && styles.highlighted,
      ]}
    >
      <View style={isWide && { flex: 1 }}>
        <Text style={styles.strong}>{plate}</Text>
        <Text style={styles.text}>{first}</Text>
      </View>
      <View style={isWide && { flex: 2 }}>
        {[second, ...rest].map((line) => (
          <Text key={line} style={styles.hint}>
            {line}
          </Text>
        ))}
      </View>
    </View>
  );
}
