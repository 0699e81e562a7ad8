import { Pressable, StyleSheet, Text, View } from 'react-native';

import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { normalizeGoReturnRouteType } from '@/records/invoices/route-invoices/routeInvoiceIndex';
import { Icon } from '@/ui/icons/Icon';

import { TripExpenseReviewPanel } from '../expense-review/TripExpenseReviewPanel';
import { openNewExpenseForm } from '../expenses/expenseFormActions';
import { openRouteWithInvoiceForm } from '../invoices/invoiceFormActions';
import { detailToggleLabel } from '../records/lifecycle';
import { routeRowId } from '../records/recordIdentity';
import { formatTzs, routeDisplayName } from '../records/rowDisplay';
import { createPremiumStyles } from '../screen/tripsStyles';
import { useTripsState, useTripsViewModel } from '../screen/useTripsState';
import { CompactRouteCard } from '../workspace/CompactRouteCard';
import { DUZADEZOZ_TABS } from '../workspace/workspaceTabs';
import { RouteDetails } from './RouteDetails';
import { buildCompactRouteRow, buildRouteFinances, formatClosedRouteSummary, isBillableRoute } from './routeCardValues';
import type { TripRecordProps } from './tripRecordProps';
import { useScrollTarget } from './useScrollTarget';
import { viewRouteInvoices } from './viewRouteInvoices';

interface TripRouteCardProps extends TripRecordProps {
  readonly route: JsonRecord;
  /** All routes of the trip. */
  readonly routes: readonly JsonRecord[];
}

const NO_INVOICE = 'Service routes do not require an invoice. Reopen is not required.';
const HAS_INVOICE = 'This route already has an invoice.';

export function TripRouteCard({ route, routes, ...of }: TripRouteCardProps) {
  const viewModel = useTripsViewModel();
  const styles = useStyles(createPremiumStyles);
  const { isCompact } = useLayoutBreakpoint();
  const routeId = routeRowId(route);
  const card = useScrollTarget(routeId);
  const isOpen = useTripsState(({ expandedRoutes }) => expandedRoutes.has(routeId));
  const { loaded, customerNames, pack, tab } = useTripsState((state, { derived }) => ({
    loaded: derived.moneyOf(state, of.trip),
    customerNames: derived.customerNames(state),
    pack: state.tripDetails.get(of.tripId)?.workspacePack,
    tab: state.workspaceTabs.get(of.tripId) ?? DUZADEZOZ_TABS[0],
  }));
  const money = buildRouteFinances(route, routes, loaded);
  const packRoute = readRecords(pack?.routes).find(({ id }) => fieldText(id) === routeId);
  // On phones, we don't repeat what the trip's workspace above already shows.
  const isSaidAbove = isCompact && tab === DUZADEZOZ_TABS[0] && packRoute !== undefined;
  const isBilled = money !== null && money.invoices.length > 0;
  const toggle = () => viewModel.toggleRoute(routeId);
  const checks = <TripExpenseReviewPanel {...of} route={route} routeId={routeId} />;
  return (
    <View ref={card} style={[styles.innerCard, isSaidAbove && !isOpen && layout.oneLine]}>
      <View style={isCompact ? layout.stack : layout.columns}>
        {!isSaidAbove && (
          <View style={!isCompact && layout.column}>
            <CompactRouteCard
              route={buildCompactRouteRow(route, money, packRoute, customerNames)}
              formatMoney={formatTzs}
              canAddExpense
              canAddInvoice={isBillableRoute(route) && money !== null && !isBilled}
              invoiceDisabledReason={isBillableRoute(route) ? (isBilled ? HAS_INVOICE : undefined) : NO_INVOICE}
              onAddExpense={() => void openNewExpenseForm(viewModel, routeId)}
              onAddInvoice={() => openRouteWithInvoiceForm(viewModel, routeId)}
              onViewInvoice={isBilled ? () => viewRouteInvoices(viewModel, routeId) : undefined}
              onOpen={toggle}
            />
            {checks}
          </View>
        )}
        <Pressable
          role="button"
          aria-label={`${routeDisplayName(route)}. ${detailToggleLabel(isOpen)}`}
          aria-expanded={isOpen}
          onPress={toggle}
          style={({ pressed }) => [
            layout.header,
            !isCompact && layout.column,
            isSaidAbove && layout.centred,
            pressed && layout.pressed,
          ]}
        >
          <View style={layout.words}>
            <View style={layout.title}>
              <Text numberOfLines={isSaidAbove && !isOpen ? 1 : undefined} style={[styles.title, layout.shrinks]}>
                {routeDisplayName(route)}
              </Text>
              <DirectionPill route={route} />
            </View>
            {!isOpen &&
              !isSaidAbove &&
              formatClosedRouteSummary(route, money, customerNames).map((line) => (
                <Text key={line} style={[styles.text, styles.figure]}>
                  {line}
                </Text>
              ))}
          </View>
          {isSaidAbove ? (
            <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} size={18} color={styles.link.color} />
          ) : (
            <Text style={[styles.link, layout.link]}>{detailToggleLabel(isOpen)}</Text>
          )}
        </Pressable>
      </View>
      {isOpen && isSaidAbove && checks}
      {isOpen && <RouteDetails {...of} route={route} routeId={routeId} money={money} />}
    </View>
  );
}

function DirectionPill({ route }: { readonly route: JsonRecord }) {
  const styles = useStyles(createPremiumStyles);
  const direction = normalizeGoReturnRouteType(route);
  return (
    <View style={[styles.pill, styles[`${direction}Pill`]]}>
      <Text style={styles.pillText}>{fieldText(route.route_type) || direction}</Text>
    </View>
  );
}

const layout = StyleSheet.create({
  stack: { gap: PREMIUM_SPACE.xs },
  oneLine: { paddingVertical: 0 },
  centred: { alignItems: 'center' },
  columns: { flexDirection: 'row', columnGap: PREMIUM_SPACE.lg },
  column: { flexGrow: 1, flexShrink: 1, flexBasis: 0 },
  header: { flexDirection: 'row', alignItems: 'flex-start', columnGap: PREMIUM_SPACE.sm, minHeight: 44 },
  pressed: { opacity: 0.7 },
  words: { flex: 1, gap: 2 },
  title: { flexDirection: 'row', alignItems: 'center', columnGap: PREMIUM_SPACE.sm },
  shrinks: { flexShrink: 1 },
  link: { lineHeight: 21 },
});
