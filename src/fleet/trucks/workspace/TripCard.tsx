/*
 * Presents one trip of a truck with its driver, totals and routes, and unfolds invoices and
 * expenses on demand. All numbers come from a single set of figures built from the workspace view,
 * which the summary rows and the unfolded panel share. Whether the panel is open is kept in the
 * truck's file under the trip's key, not in the card. A press goes through the trucks view model
 * and returns as a new view.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatMoney } from '@/core/money/moneyText';
import { useAuth } from '@/core/session/useAuth';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { Fact } from '@/fleet/trips/cards/Fact';
import { ChangeDriverPanel } from '@/fleet/trips/driver-change/ChangeDriverPanel';

import { InvoiceCard } from './InvoiceCard';
import { Money } from './Money';
import { formatRouteExpenses, RouteFinanceCard, RoutePill } from './RouteFinanceCard';
import { buildTripCardFigures, type RouteFigures, type TripCardFigures } from './tripFigures';
import { readTruckInvoiceId } from './truckInvoicePayments';
import { buildTruckWorkspaceStyles } from './truckWorkspaceStyles';
import { useTruckWorkspace } from './useTruckWorkspace';

interface TripCardProps {
  readonly trip: JsonRecord;
  /**
   * The trip's position in its list, handed on to the figures.
   */
  readonly place: number;
}

/**
 * One shared array, so the driver panel gets the same reference on each render; a literal in the
 * JSX would be a new array every time.
 */
const NO_DRIVERS: readonly JsonRecord[] = [];

export function TripCard({ trip, place }: TripCardProps) {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { currentRole } = useAuth();
  const { view, viewModel } = useTruckWorkspace();
  const { trucks } = viewModel;
  const { truckId, period, file } = view;
  // Rebuilt on every render, so the totals follow any change of the view, including a newly
  // applied period.
  const figures = buildTripCardFigures(view, trip, place);
  const { id, key, title, driver, start, routes, invoiceCount, expenseCount, revenue, expenses } = figures;
  // A trip that was never toggled has no entry and counts as closed. Since the entry is outside
  // the component, the panel keeps its state when the card is unmounted and mounted again.
  const isOpen = file.tripFinanceOpenByKey[key] === true;
  // Takes the wanted state instead of flipping it: a press on a route row passes true and so never
  // closes an open panel, while the toggle passes the opposite of `isOpen`.
  const show = (next: boolean) => trucks.showTripMoney(truckId, key, next);
  const counts = `${routes.length} route · ${invoiceCount} invoice/mapato · ${expenseCount} gharama`;
  return (
    <View role="group" aria-label={title} style={styles.innerCard}>
      <View style={layout.halves}>
        <View style={layout.facts}>
          <View style={styles.line}>
            <Text style={styles.title}>{title}</Text>
            <View style={[styles.pill, styles.otherPill]}>
              <Text style={styles.pillText}>{`${routes.length} route`}</Text>
            </View>
          </View>
          <View style={styles.facts}>
            {driver !== '' && <Fact label="Dereva: " value={driver} />}
            {start !== '' && <Fact label="Kuanza: " value={start} />}
          </View>
          <View style={styles.facts}>
            <Money label="Mapato: " amount={revenue} />
            <Money label="Gharama za route: " amount={expenses} />
            <Money label="Faida ya safari: " amount={revenue - expenses} isProfit />
          </View>
          {period && <Text style={styles.muted}>Hesabu hii ni ndani ya kipindi ulichochagua.</Text>}
          <ChangeDriverPanel token={trucks.token} role={currentRole} tripId={id} trip={trip} drivers={NO_DRIVERS} />
        </View>
        <View style={layout.routes}>
          <Text style={styles.section}>Route ndani ya safari</Text>
          {routes.length === 0 && (
            <Text style={styles.muted}>
              {file.routeLoads > 0 ? 'Inapakia route…' : 'Hakuna route detail iliyorudi kwa safari hii.'}
            </Text>
          )}
          {routes.map((route, order) => (
            <TripRouteSummaryRow key={route.id || order} figures={route} onOpen={() => show(true)} />
          ))}
        </View>
      </View>
      <Pressable
        role="button"
        aria-label={isOpen ? 'Funga invoice na gharama za route' : 'Ona invoice na gharama za route'}
        aria-expanded={isOpen}
        onPress={() => show(!isOpen)}
        style={layout.toggle}
      >
        <Text style={styles.stage}>
          {isOpen ? '▼ Funga invoice & gharama za route' : '▶ Ona invoice & gharama za route'}
        </Text>
        <Text style={styles.muted}>{counts}</Text>
      </Pressable>
      {isOpen && <TripPanel figures={figures} />}
    </View>
  );
}

interface RouteRowProps {
  readonly figures: RouteFigures;
  /**
   * Opens the panel of the whole trip, not just the part for this route.
   */
  onOpen(): void;
}

/**
 * A compact line for one route, visible even while the panel is closed. It reads the file from the
 * context to tell expenses that are loading from ones that are unknown.
 */
function TripRouteSummaryRow({ figures, onOpen }: RouteRowProps) {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { file } = useTruckWorkspace().view;
  const { type, title, meta, invoiceNumbers, revenue } = figures;
  return (
    <Pressable role="button" aria-label={`Show full route detail: ${title}`} onPress={onOpen} style={layout.route}>
      <View style={styles.line}>
        <RoutePill type={type} />
        <Text style={[styles.text, styles.strong]}>{title}</Text>
        <Text style={styles.muted}>{meta}</Text>
      </View>
      <Text style={[styles.text, styles.figure]}>
        {`Invoice: ${invoiceNumbers} · Amount: ${formatMoney(revenue)} · Route expenses: ${formatRouteExpenses(figures, file)}`}
      </Text>
    </Pressable>
  );
}

/**
 * The unfolded part of the card. Invoices are normally shown within their route, so the trip's own
 * invoice list appears only as a fallback.
 */
function TripPanel({ figures }: { readonly figures: TripCardFigures }) {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { routes, invoices, invoiceCount, revenue } = figures;
  // With at least one route, the route cards replace the fallback entirely; showing both could
  // list an invoice twice.
  if (routes.length > 0) {
    return routes.map((route, order) => <RouteFinanceCard key={route.id || order} figures={route} />);
  }
  // A trip can have a total although no routes or invoices were found. With revenue of 500000 the
  // text gives that sum and says the details are unavailable; with 0 it says that no invoices are
  // linked to the trip.
  const none =
    revenue > 0
      ? `Mapato ya safari · ${formatMoney(revenue)}\nTuna jumla tu. Hatukuweza kupata route na invoice za safari hii.`
      : 'Hakuna invoice zilizounganishwa na safari hii.';
  return (
    <>
      <Text style={styles.section}>{`Invoices / mapato (${invoiceCount})`}</Text>
      {invoices.length === 0 && <Text style={styles.muted}>{none}</Text>}
      <View style={styles.grid}>
        {invoices.map((invoice, place) => (
          <InvoiceCard key={`invoice ${readTruckInvoiceId(invoice) || place}`} invoice={invoice} place={place} ofTrip />
        ))}
      </View>
    </>
  );
}

/**
 * The halves sit side by side once the card has room for 320 + 420 pixels and the gap between
 * them; otherwise the routes wrap below the facts. Spare width is split 1 to 2, so 300 extra
 * pixels give the facts 100 and the routes 200.
 */
const layout = StyleSheet.create({
  halves: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', columnGap: PREMIUM_SPACE.xl },
  facts: { flexGrow: 1, flexShrink: 1, flexBasis: 320, gap: PREMIUM_SPACE.xs },
  routes: { flexGrow: 2, flexShrink: 1, flexBasis: 420 },
  route: { minHeight: 44, justifyContent: 'center', paddingVertical: PREMIUM_SPACE.xs },
  toggle: {
    minHeight: 44,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    columnGap: PREMIUM_SPACE.md,
  },
});
