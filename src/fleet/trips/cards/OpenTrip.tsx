import { StyleSheet, Text, View } from 'react-native';

import type { JsonRecord } from '@/core/json/jsonRecord';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';

import { lookupRouteExpenses } from '../data/groupedFinanceRows';
import { openNewExpenseForm } from '../expenses/expenseFormActions';
import { CreateRouteForm } from '../forms/CreateRouteForm';
import { TripActions } from '../forms/TripActions';
import { openRouteWithInvoiceForm } from '../invoices/invoiceFormActions';
import { expenseRowId, routeRowId } from '../records/recordIdentity';
import { formatTzs } from '../records/rowDisplay';
import { createPremiumStyles } from '../screen/tripsStyles';
import { useTripsState, useTripsViewModel } from '../screen/useTripsState';
import { TripWorkspacePackView } from '../workspace/TripWorkspacePackView';
import { DUZADEZOZ_TABS } from '../workspace/workspaceTabs';
import { TripRouteCard } from './TripRouteCard';
import type { TripRecordProps } from './tripRecordProps';
import { viewRouteInvoices } from './viewRouteInvoices';

interface OpenTripProps extends TripRecordProps {
  readonly routes: readonly JsonRecord[];
}

const FAILED = "Couldn't load everything about this trip.";

/** The content of an opened trip: a summary from the server, then each route. */
export function OpenTrip({ routes, ...of }: OpenTripProps) {
  const styles = useStyles(createPremiumStyles);
  const layout = useStyles(buildStyles);
  const isRead = useTripsState(({ tripDetails }) => {
    const detail = tripDetails.get(of.tripId);
    return detail !== undefined && !detail.isLoading && !detail.hasFailed;
  });
  return (
    <View style={layout.content}>
      <TripActions {...of} />
      <Workspace routes={routes} {...of} />
      <ReadFailure {...of} />
      <Text style={styles.muted}>
        Routes zimepangwa: <Text style={styles.strong}>going → return → service</Text>. Gusa route moja kwa maelezo.
      </Text>
      <CreateRouteForm {...of} />
      {isRead && routes.length === 0 && <Text style={styles.muted}>Hakuna routes kwenye safari hii.</Text>}
      {routes.map((route, place) => (
        <TripRouteCard key={routeRowId(route) || place} {...of} route={route} routes={routes} />
      ))}
    </View>
  );
}

function Workspace({ trip, tripId, routes }: OpenTripProps) {
  const viewModel = useTripsViewModel();
  const money = useTripsState((state, { derived }) => derived.moneyOf(state, trip));
  const viewExpense = (expenseId: string) => {
    // The expense is in the details of its route, so we open them.
    const expenses = money.value?.expenses;
    const isOn = (route: JsonRecord) =>
      expenses && lookupRouteExpenses(expenses, route).some((expense) => expenseRowId(expense) === expenseId);
    const route = routes.find(isOn);
    if (route) viewModel.openRoute(routeRowId(route));
    viewModel.write({ highlightedExpenseId: expenseId, pendingRevealId: expenseId });
  };
  const detail = useTripsState(({ tripDetails }) => tripDetails.get(tripId));
  const tab = useTripsState(({ workspaceTabs }) => workspaceTabs.get(tripId) ?? DUZADEZOZ_TABS[0]);
  return (
    <TripWorkspacePackView
      pack={detail?.workspacePack ?? null}
      loading={detail?.isLoading ?? false}
      formatMoney={formatTzs}
      tab={tab}
      onTab={(next) =>
        viewModel.write(({ workspaceTabs }) => ({ workspaceTabs: new Map(workspaceTabs).set(tripId, next) }))
      }
      onViewExpense={viewExpense}
      onAddExpense={(routeId) => void openNewExpenseForm(viewModel, routeId)}
      onAddInvoice={(routeId) => openRouteWithInvoiceForm(viewModel, routeId)}
      onViewInvoice={(routeId) => viewRouteInvoices(viewModel, routeId)}
    />
  );
}

function ReadFailure({ trip, tripId }: TripRecordProps) {
  const viewModel = useTripsViewModel();
  const styles = useStyles(createPremiumStyles);
  const message = useTripsState(
    (state, { derived }) =>
      derived.moneyOf(state, trip).message ?? (state.tripDetails.get(tripId)?.hasFailed ? FAILED : null),
  );
  if (!message) return null;
  return (
    <View role="alert" style={styles.buttons}>
      <Text style={[styles.text, styles.warning]}>{message}</Text>
      <ActionButton label="Retry" tone="quiet" onPress={() => void viewModel.readTripAnew(trip)} />
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    content: {
      gap: PREMIUM_SPACE.sm,
      marginHorizontal: PREMIUM_SPACE.md,
      paddingVertical: PREMIUM_SPACE.sm,
      borderTopWidth: 1,
      borderTopColor: palette.line,
    },
  });
