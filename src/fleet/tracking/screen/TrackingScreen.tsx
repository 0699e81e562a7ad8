import { useCallback, useContext, useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { fetchAuthedArrayQuiet, fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { NewVisitContext, useNewVisit } from '@/core/navigation/newVisit';
import { canMutateByRole, isCustomerPortalRole } from '@/core/roles/roles';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { countTripsByStatus, type TripCounts } from '@/fleet/trips/list/tripCounts';
import { AppScreen } from '@/navigation/screens/AppScreen';
import type { AppScreenProps } from '@/navigation/screens/appScreens';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { CustomerPicker, TrackingFilterCard, type TrackingFilterValues } from './TrackingFilterCard';
import { ListPreface, TrackingPrefaceContext } from './trackingPrefaceContext';
import { buildTrackingReportPath, customerOptions, OPEN_ROUTES_QUERY } from './trackingScreenRules';

type TrackingScreenProps = AppScreenProps['TrackingScreen'];

const LiveFleetMapPanel = createLazyComponent(
  async () => (await import('../live/LiveFleetMapPanel')).LiveFleetMapPanel,
);
const FleetDailyKmPanel = createLazyComponent(
  async () => (await import('../daily-km/FleetDailyKmPanel')).FleetDailyKmPanel,
);

export function TrackingScreen(props: TrackingScreenProps) {
  const { token, currentRoles } = useAuth();
  if (!token) return null;
  const Screen = isCustomerPortalRole(currentRoles) ? CustomerTracking : OfficeTracking;
  return <Screen key={token} token={token} {...props} />;
}

type OpenScreenProps = TrackingScreenProps & { readonly token: string };

const PREFACE = <ListPreface />;

function firstChoices(isReport: boolean): TrackingFilterValues {
  return {
    mode: isReport ? 'report' : 'open',
    reportFilter: isReport ? 'status_open' : 'open_routes',
    from: '',
    to: '',
    customer: null,
    customerText: '',
  };
}

function OfficeTracking({
  token,
  initialQuery,
  focusId = '',
  onClearFocus,
  onOpenModule,
  onEmbeddedModuleActions,
}: OpenScreenProps) {
  const { currentRoles } = useAuth();
  const isReport = initialQuery === OPEN_ROUTES_QUERY;
  const [chosen, setChosen] = useState(firstChoices(isReport));
  const newVisit = useContext(NewVisitContext);
  useNewVisit(() => setChosen(firstChoices(isReport)));
  // The chosen view and customer may hide the route that the user wants to see.
  const choices: TrackingFilterValues = focusId
    ? { ...chosen, mode: 'open', customer: null, customerText: '' }
    : chosen;
  const { mode, reportFilter, from, to, customer } = choices;
  const [onOpenRoutes, setOnOpenRoutes] = useState<readonly ListChoice[] | null>(null);
  const customers = customerOptions(useCustomers(token), onOpenRoutes ?? []);
  // The list loads first, because counting the closed routes takes longer.
  const routeCounts = useRouteCounts(token, mode === 'open' && onOpenRoutes !== null, customer?.id ?? '');
  const selectCustomer = useCallback((id: string, label: string) => {
    setChosen((before) => ({ ...before, customer: { id, label }, customerText: label }));
  }, []);

  const choose = (change: Partial<TrackingFilterValues>) => {
    if (focusId) onClearFocus?.();
    setChosen((before) => ({ ...before, ...change }));
  };
  const picker = <CustomerPicker choices={choices} onChoose={choose} customers={customers} />;
  const filters = (
    <TrackingFilterCard
      token={token}
      choices={choices}
      onChoose={choose}
      picker={picker}
      canChange={canMutateByRole(currentRoles)}
    />
  );
  if (mode === 'live_map') {
    return (
      <LiveFleetMapPanel
        token={token}
        customerId={customer?.id}
        customerLabel={customer?.label}
        preface={filters}
        onEmbeddedModuleActions={onEmbeddedModuleActions}
      />
    );
  }
  if (mode === 'daily_km') {
    return (
      <FleetDailyKmPanel
        token={token}
        customerLabel={customer?.label}
        preface={filters}
        onEmbeddedModuleActions={onEmbeddedModuleActions}
      />
    );
  }
  const isFullReport = mode === 'report';
  return (
    <TrackingPrefaceContext value={{ filters, picker, onOpenRoutes: setOnOpenRoutes }}>
      <AppScreen
        name="ResourceListScreen"
        props={{
          title: isFullReport ? 'Tracking report' : 'Tracking',
          endpoint: buildTrackingReportPath(
            focusId ? 'all' : isFullReport ? reportFilter : 'open_routes',
            customer?.id ?? '',
          ),
          initialQuery: isReport ? '' : initialQuery,
          focusId,
          onClearFocus,
          primaryKey: 'route_name',
          secondaryKey: 'current_stage',
          // Each view starts with its first filter chips again.
          opening: mode,
          newVisit,
          embedInModuleChrome: true,
          toolbarCompact: true,
          listPreface: PREFACE,
          initialStatusFilter: focusId ? 'all' : 'open',
          trackingExportCustomerLabel: customer?.label,
          trackingCustomerOptions: customers,
          onTrackingCustomerSelect: selectCustomer,
          trackingDateFrom: isFullReport ? from : '',
          trackingDateTo: isFullReport ? to : '',
          trackingRouteCounts: isFullReport ? undefined : routeCounts,
          trackingDataScope: isFullReport ? reportFilter : undefined,
          trackingClosedListEndpoint: buildTrackingReportPath('all', customer?.id ?? ''),
          onOpenModule,
          onEmbeddedModuleActions,
        }}
      />
    </TrackingPrefaceContext>
  );
}

/** Customers see the trucks on their own open routes, but can't change anything. */
function CustomerTracking({ token, onOpenModule, onEmbeddedModuleActions }: OpenScreenProps) {
  const styles = useStyles(buildStyles);
  const [mode, setMode] = useState<'open' | 'live_map'>('open');
  const filters = (
    <View>
      <Text style={styles.note}>Your trucks on open routes. You can view tracking only.</Text>
      <FilterChips
        label="View"
        choices={[
          { value: 'open', label: 'List' },
          { value: 'live_map', label: 'Live map' },
        ]}
        chosen={mode}
        onChoose={(chosen) => setMode(chosen)}
      />
    </View>
  );
  if (mode === 'live_map') {
    return (
      <LiveFleetMapPanel
        token={token}
        assignedTrucksOnly
        preface={filters}
        onEmbeddedModuleActions={onEmbeddedModuleActions}
      />
    );
  }
  return (
    <TrackingPrefaceContext value={{ filters }}>
      <AppScreen
        name="ResourceListScreen"
        props={{
          title: 'Tracking',
          endpoint: buildTrackingReportPath('open_routes', ''),
          primaryKey: 'route_name',
          secondaryKey: 'current_stage',
          embedInModuleChrome: true,
          toolbarCompact: true,
          listPreface: PREFACE,
          initialStatusFilter: 'open',
          onOpenModule,
          onEmbeddedModuleActions,
        }}
      />
    </TrackingPrefaceContext>
  );
}

function useCustomers(token: string): readonly JsonRecord[] {
  const [customers, setCustomers] = useState<readonly JsonRecord[]>([]);
  useEffect(() => {
    let isWanted = true;
    void fetchAuthedArrayQuiet('/customers', token).then((rows) => isWanted && setCustomers(rows));
    return () => {
      isWanted = false;
    };
  }, [token]);
  return customers;
}

/** The number of routes, including closed ones; undefined until they have loaded. */
function useRouteCounts(token: string, isWanted: boolean, customerId: string): TripCounts | undefined {
  const [counted, setCounted] = useState<{ readonly of: string; readonly counts: TripCounts }>();
  useEffect(() => {
    if (!isWanted) return;
    const asked = new AbortController();
    const path = buildTrackingReportPath('all', customerId);
    fetchAuthedResource(path, token, { signal: asked.signal }).then(
      (reply) => {
        if (asked.signal.aborted) return;
        setCounted({ of: customerId, counts: countTripsByStatus(normalizeApiListResponse(reply), path) });
      },
      () => {},
    );
    return () => asked.abort();
  }, [token, isWanted, customerId]);
  return isWanted && counted?.of === customerId ? counted.counts : undefined;
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    note: {
      paddingHorizontal: PREMIUM_SPACE.md,
      paddingTop: PREMIUM_SPACE.sm,
      fontSize: PREMIUM_TYPE.meta,
      color: palette.muted,
    },
  });
