import { type ReactElement, type ReactNode, useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStore } from 'zustand';

import { useOnView } from '@/core/navigation/useOnView';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import type { ModuleActionsListener } from '@/navigation/workspace/moduleTab';
import { useToolbarReload } from '@/navigation/workspace/useToolbarReload';
import type { FleetMotion } from '@/records/gps/freshness';
import { FoldedHelp } from '@/resource-list/frame/FoldedHelp';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { FleetMapView } from '@/ui/fleet/FleetMapView';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { RowList } from '@/ui/lists/RowList';
import type { RowListHandle } from '@/ui/lists/rowListProps';
import { filterLiveMapVehicles } from './filterLiveMapVehicles';
import { LiveFleetRow } from './LiveFleetRow';
import { createLiveFleetFeed, LIVE_FLEET_POLL_MS, type LiveFleetFeed, type LiveFleetState } from './liveFleetFeed';
import { NoTrucks } from './NoTrucks';

interface LiveFleetMapPanelProps {
  readonly token: string;
  readonly customerId?: string;
  readonly customerLabel?: string;
  /** Shows only the trucks on the user's own open routes. */
  readonly assignedTrucksOnly?: boolean;
  /** Shown above everything else. */
  readonly preface?: ReactNode;
  readonly onEmbeddedModuleActions?: ModuleActionsListener;
}

const CLOCK_MS = 60_000;
const MOTIONS: readonly { readonly value: FleetMotion | ''; readonly label: string }[] = [
  { value: '', label: 'All motion' },
  { value: 'moving', label: 'Moving' },
  { value: 'stopped', label: 'Stopped' },
  { value: 'stale', label: 'Stale / unavailable' },
];
const HELP =
  'Move the map with one finger; pinch or scroll to zoom. Each dot shows the truck number and area when we have it. Tap a dot for speed and more detail, or pick a truck in the list below to jump there. Drag works on the map — scroll the list separately underneath.\nGreen = fresh position · amber = older position · grey = untrusted or no signal\nTrip distance is read from your tracking device when available. “No recent signal” means we haven’t had a fresh position lately; the time shown updates every minute.';

const SAMPLE_TRUCKS =
  'These are sample trucks for testing. For your real fleet, your server needs a live GPS connection configured (your hosting provider can help).';

export function LiveFleetMapPanel(props: LiveFleetMapPanelProps) {
  const { token, customerId = '', assignedTrucksOnly = false } = props;
  // With a new feed, no truck of the previous customer stays on the map.
  const feed = useMemo(
    () => createLiveFleetFeed({ token, customerId, assignedTrucksOnly }),
    [token, customerId, assignedTrucksOnly],
  );
  const isOnView = useOnView();
  useEffect(() => (isOnView ? feed.start() : undefined), [feed, isOnView]);
  useToolbarReload(props.onEmbeddedModuleActions, () => void feed.load());
  return <FleetOnMap {...props} feed={feed} />;
}

function FleetOnMap({ feed, preface, ...scope }: LiveFleetMapPanelProps & { readonly feed: LiveFleetFeed }) {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  const { bottom } = useSafeAreaInsets();
  const list = useRef<RowListHandle>(null);
  const state = useStore(feed.store);
  // The positions may be newer than the clock, which moves on only once a minute.
  const nowMs = Math.max(usePanelClock(), state.fleet?.at ?? 0);
  const [search, setSearch] = useState('');
  const [motion, setMotion] = useState<FleetMotion | ''>('');
  const [focusId, setFocusId] = useState<number | null>(null);
  const [recenterTick, setRecenterTick] = useState(0);
  const scoped = state.fleet?.vehicles ?? [];
  const shown = filterLiveMapVehicles(scoped, state.hints, { search, motion }, nowMs);
  const label = scope.customerLabel?.trim() ?? '';
  const isSearching = search.trim() !== '';
  const focus = useCallback(
    (id: number) => {
      setFocusId(id);
      // On phones, the map is above the list.
      if (!isWide) list.current?.scrollToTop();
    },
    [isWide],
  );

  const tools = (
    <>
      {preface}
      <View style={styles.help}>
        <FoldedHelp text={HELP}>
          <Text style={styles.hint}>{subtitleOf(state)}</Text>
          {state.fleet?.source === 'mock' && <Text style={styles.hint}>{SAMPLE_TRUCKS}</Text>}
          {scope.customerId && (
            <Text style={styles.hint}>
              {'Customer filter: open routes for '}
              <Text style={styles.strong}>{label || 'this customer'}</Text>
              {'. The server keeps this customer’s trucks only. If that list fails, the full fleet stays hidden.'}
            </Text>
          )}
        </FoldedHelp>
      </View>
      {state.error !== '' && state.fleet && (
        <View role="alert" style={styles.notice}>
          <Text style={styles.noticeText}>{`${state.error} The last positions are shown.`}</Text>
          <ActionButton label="Retry" tone="plain" busy={state.loading} onPress={() => void feed.load()} />
        </View>
      )}
      <View style={isWide && styles.line}>
        <View style={[styles.search, isWide && styles.broad]}>
          <SearchTextField
            value={search}
            onChangeText={setSearch}
            placeholder="Search plate, driver, customer, or trip"
            autoCapitalize="none"
            autoCorrect={false}
          />
        </View>
        <FilterChips label="Motion" choices={MOTIONS} chosen={motion} onChoose={(chosen) => setMotion(chosen)} />
        <View style={styles.showAll}>
          {isSearching && shown.length < scoped.length && (
            <Text style={styles.hint}>{`Showing ${shown.length} of ${scoped.length} trucks`}</Text>
          )}
          <ActionButton
            label="Show all on map"
            tone="quiet"
            onPress={() => setRecenterTick(recenterTick + 1)}
            style={styles.small}
          />
        </View>
      </View>
    </>
  );
  const note = shown.length === 0 && (
    <NoTrucks
      state={state}
      scope={scope}
      onRetry={() => void feed.load()}
      onClear={() => {
        setSearch('');
        setMotion('');
      }}
    />
  );
  const title = `${label ? `${label} — trucks` : 'Your trucks'} — tap to show on the map ${
    isSearching ? `(${shown.length} of ${scoped.length})` : `(${scoped.length})`
  }`;
  const map = (
    <>
      <View style={[styles.map, isWide && styles.fill]}>
        <FleetMapView
          vehicles={shown}
          focusVehicleId={focusId}
          onFocusComplete={() => setFocusId(null)}
          recenterTick={recenterTick}
        />
      </View>
      {shown.every(({ latitude, longitude }) => latitude === undefined || longitude === undefined) && (
        <Text style={[styles.hint, styles.banner]}>
          These trucks have no pin on the map yet — see the list below for detail.
        </Text>
      )}
    </>
  );
  const rows = (header?: ReactElement) => (
    <RowList
      ref={list}
      items={shown}
      keyOf={({ compositeKey, id }) => compositeKey ?? String(id)}
      renderItem={(vehicle) => (
        <LiveFleetRow vehicle={vehicle} nowMs={nowMs} isActive={vehicle.id === focusId} onPress={focus} />
      )}
      header={header}
      bottomSpace={bottom + PREMIUM_SPACE.lg}
    />
  );
  const heading = (
    <View>
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
    </View>
  );

  if (!isWide) {
    return rows(
      <>
        {tools}
        {note || map}
        {!note && heading}
      </>,
    );
  }
  return (
    <View style={styles.panel}>
      {tools}
      {note || (
        <View style={styles.columns}>
          <View style={styles.mapColumn}>{map}</View>
          <View style={styles.listColumn}>
            {heading}
            {rows()}
          </View>
        </View>
      )}
    </View>
  );
}

function subtitleOf({ fleet }: LiveFleetState): string {
  const source =
    fleet?.source === 'mock'
      ? 'Demo sample map (connect live tracking on the server for real trucks).'
      : 'Live tracking';
  return `Positions refresh about every ${LIVE_FLEET_POLL_MS / 1000} seconds · ${source}`;
}

function usePanelClock(): number {
  const [nowMs, setNow] = useState(() => Date.now());
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), CLOCK_MS);
    return () => clearInterval(timer);
  }, []);
  return nowMs;
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    panel: { flex: 1 },
    line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
    help: { paddingLeft: PREMIUM_SPACE.md },
    search: { paddingHorizontal: PREMIUM_SPACE.md, paddingVertical: PREMIUM_SPACE.xs },
    broad: { flexGrow: 1, flexBasis: 300, maxWidth: '100%' },
    showAll: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'flex-end',
      gap: PREMIUM_SPACE.sm,
      paddingHorizontal: PREMIUM_SPACE.md,
    },
    small: { minHeight: 44, paddingVertical: PREMIUM_SPACE.xs },
    columns: { flex: 1, flexDirection: 'row', minHeight: 320 },
    mapColumn: { flex: 2, paddingLeft: PREMIUM_SPACE.md, paddingBottom: PREMIUM_SPACE.md },
    listColumn: { flex: 1, minWidth: 280 },
    map: { height: 360, overflow: 'hidden', borderWidth: 1, borderColor: palette.line },
    fill: { height: 'auto', flex: 1, borderRadius: 12 },
    title: {
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.sm,
      fontSize: PREMIUM_TYPE.body,
      fontWeight: '700',
      color: palette.ink,
    },
    hint: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    strong: { fontWeight: '700', color: palette.ink },
    banner: { padding: PREMIUM_SPACE.md },
    notice: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: PREMIUM_SPACE.sm,
      marginHorizontal: PREMIUM_SPACE.md,
      marginVertical: PREMIUM_SPACE.xs,
      padding: PREMIUM_SPACE.sm,
      borderRadius: 12,
      backgroundColor: palette.dangerSoft,
    },
    noticeText: { flex: 1, fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.danger },
  });
