import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { useActionGuard } from '@/core/actions/useActionGuard';
import { parseApiErrorWithRouteDeployHint } from '@/core/http/errorSentences';
import { fieldText } from '@/core/json/jsonRecord';
import { isAdminRole } from '@/core/roles/roles';
import { fetchFleetDailyKm } from '@/core/server-calls/fleetDailyKm';
import { sendDailyFleetKmDigestEmail } from '@/core/server-calls/reportMailCalls';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { localTodayYmd } from '@/core/time/deviceDay';
import type { ModuleActionsListener } from '@/navigation/workspace/moduleTab';
import { useToolbarReload } from '@/navigation/workspace/useToolbarReload';
import { getBuildSetting } from '@/platform/buildConfig';
import { showAlert } from '@/platform/dialogs';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { confirmAction } from '@/ui/dialogs/confirmAction';
import { Spinner } from '@/ui/icons/Spinner';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { reportWriters } from '@/ui/lazy/reportWriters';
import { RowList } from '@/ui/lists/RowList';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { DailyKmCard } from './DailyKmCard';
import {
  buildDailyKmSheet,
  type DailyKmReport,
  dailyKmFileBase,
  filterDailyKmRows,
  formatKm,
  readDailyKmReport,
  sumDailyKm,
} from './dailyKm';

interface FleetDailyKmPanelProps {
  readonly token: string;
  readonly customerLabel?: string;
  /** Shown above everything else. */
  readonly preface?: ReactNode;
  readonly onEmbeddedModuleActions?: ModuleActionsListener;
}

export function FleetDailyKmPanel({
  token,
  customerLabel = '',
  preface,
  onEmbeddedModuleActions,
}: FleetDailyKmPanelProps) {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  const { bottom } = useSafeAreaInsets();
  const { currentRoles } = useAuth();
  const [date, setDate] = useState(localTodayYmd);
  const [search, setSearch] = useState('');
  const { report, isRefreshing, load } = useDailyKm(token, date);
  const customer = customerLabel.trim();
  const shown = filterDailyKmRows(report.value?.rows ?? [], customer, search);
  const [guard, busy] = useActionGuard();
  useToolbarReload(onEmbeddedModuleActions, () => void load());

  const exportExcel = () =>
    guard(async () => {
      try {
        const label = customer || 'All customers';
        const { shareReportXlsx } = await reportWriters.load();
        await shareReportXlsx(
          [{ name: 'Daily km', rows: buildDailyKmSheet(shown, label, date) }],
          dailyKmFileBase(label, date),
        );
      } catch {
        void showAlert('Export failed', 'Could not create the daily km Excel.');
      }
    });

  return (
    <RowList
      items={shown}
      keyOf={({ id }, place) => `${id}-${place}`}
      renderItem={(row) => <DailyKmCard row={row} />}
      header={
        <View>
          {preface}
          <View style={styles.tools}>
            <View style={styles.date}>
              <DatePickField label="Date" value={date} onChange={(day) => setDate(day || localTodayYmd())} />
            </View>
            <View style={styles.search}>
              <SearchTextField
                value={search}
                onChangeText={setSearch}
                placeholder="Search truck, customer, route…"
                autoCapitalize="none"
                autoCorrect={false}
              />
            </View>
            <ActionButton
              label="Refresh from GPS"
              tone="plain"
              busy={isRefreshing}
              disabled={report.status === 'loading'}
              onPress={() => void load({ live: true })}
            />
            <ActionButton
              label="Export Excel"
              tone="plain"
              busy={busy}
              // Only a report that has loaded for the chosen day can be exported.
              disabled={report.status !== 'ready'}
              onPress={() => void exportExcel()}
            />
            {isAdminRole(currentRoles) && <DigestButton token={token} date={date} />}
          </View>
          <Text style={styles.note}>
            {`Open going/return routes only · daily km (00:00–23:59 Dar). Email at 23:55 if enabled.${
              report.value?.source ? ` · ${report.value.source}` : ''
            }`}
          </Text>
          {report.value && (
            <Text role="heading" style={styles.summary}>
              {`${customer ? `Customer: ${customer} · ` : ''}${report.value.date} · ${shown.length} truck(s) · ${formatKm(sumDailyKm(shown))} km total`}
            </Text>
          )}
          {report.status === 'failed' && (
            <ReadFailure message={report.message} busy={isRefreshing} onRetry={() => load()} />
          )}
          {isWide && shown.length > 0 && <DailyKmCard row={null} />}
        </View>
      }
      empty={
        report.status === 'loading' ? (
          <View style={styles.none}>
            <Spinner size="large" aria-hidden />
            <Text style={styles.note}>Loading open going/return trucks from GPS…</Text>
          </View>
        ) : report.value ? (
          <Text style={[styles.note, styles.none]}>
            {report.value.rows.length > 0
              ? 'No trucks match your filters on this day.'
              : 'No open going or return routes for this date.'}
          </Text>
        ) : undefined
      }
      bottomSpace={bottom + PREMIUM_SPACE.lg}
      refreshing={isRefreshing}
      onRefresh={() => void load()}
    />
  );
}

/** Loads the report of one day. Late answers for another day are ignored. */
function useDailyKm(token: string, date: string) {
  const [gate] = useState(createLatestRequestGuard);
  const [state, setState] = useState<{ readonly date: string; readonly report: Loaded<DailyKmReport> }>();
  const [isRefreshing, setRefreshing] = useState(false);
  const report = state?.date === date ? state.report : LOADING;

  const load = async ({ live = false } = {}) => {
    const pass = gate.enter();
    setRefreshing(true);
    let next: (before: Loaded<DailyKmReport>) => Loaded<DailyKmReport>;
    try {
      const answer = readDailyKmReport(await fetchFleetDailyKm(token, date, { live }), date);
      next = () => ready(answer);
    } catch (error) {
      const sentence = parseApiErrorWithRouteDeployHint(error, 'Could not load daily km.');
      next = (before) => failed(before, sentence);
    }
    if (!pass.current) return;
    setState((before) => ({ date, report: next(before?.date === date ? before.report : LOADING) }));
    setRefreshing(false);
  };

  // biome-ignore lint/correctness/useExhaustiveDependencies: reloads only for another day or session
  useEffect(() => {
    void load();
    return () => gate.close();
  }, [token, date]);
  return { report, isRefreshing: isRefreshing && report.status !== 'loading', load };
}

/** The server sends the whole report, including trucks that the search hides. */
function DigestButton({ token, date }: { readonly token: string; readonly date: string }) {
  const [guard, busy] = useActionGuard();
  const send = async () => {
    const question = `Send Excel report for ${date} to ${getBuildSetting('fleetKmMailbox')}?`;
    if (!(await confirmAction('Send fleet km email', question, { confirmText: 'Send' }))) return;
    try {
      const reply = await sendDailyFleetKmDigestEmail(token, date);
      const sent = (name: string, otherwise: string) => fieldText(reply[name]) || otherwise;
      void showAlert(
        'Email sent',
        `Fleet km report for ${sent('report_date', date)} sent to ${sent('to', 'configured recipient')}.\n\nTrucks: ${sent('trucks', '—')} · Total: ${sent('total_km', '—')} km`,
      );
    } catch (error) {
      void showAlert('Send failed', parseApiErrorWithRouteDeployHint(error, 'Could not send fleet km email.'));
    }
  };
  return (
    <ActionButton
      label="Send email"
      accessibilityLabel={busy ? 'Sending…' : undefined}
      busy={busy}
      onPress={() => void guard(send)}
    />
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    tools: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'flex-end',
      gap: PREMIUM_SPACE.sm,
      paddingHorizontal: PREMIUM_SPACE.md,
    },
    date: { flexGrow: 1, flexBasis: 150, maxWidth: 220 },
    search: { flexGrow: 2, flexBasis: 240 },
    note: {
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.xs,
      fontSize: PREMIUM_TYPE.meta,
      lineHeight: 18,
      color: palette.muted,
    },
    summary: {
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.xs,
      fontSize: PREMIUM_TYPE.body,
      fontWeight: '700',
      color: palette.ink,
    },
    none: { alignItems: 'center', padding: PREMIUM_SPACE.xl, textAlign: 'center' },
  });
