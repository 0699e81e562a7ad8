/*
 * Shows the money side of one route: its revenue, expenses, invoices and expense lines. The
 * figures arrive already calculated, while the truck's file from the workspace context tells
 * whether a gap means "still loading" or "nothing there". A route without invoices gets an
 * explanation and, where possible, buttons that lead to the expense and invoice modules. The pill
 * and the expense text are exported so that the trip summary shows a route in the same way.
 */
import { Text, View } from 'react-native';

import { formatMoney } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { readExpenseId } from '@/records/expenses/expenseId';
import { ActionButton } from '@/ui/buttons/ActionButton';

import { InvoiceCard } from './InvoiceCard';
import { openExpenseModuleForRoute, openInvoiceModuleForRoute } from './moduleLinks';
import { TruckRouteExpenseCard } from './TruckRouteExpenseCard';
import type { RouteFigures } from './tripFigures';
import type { TruckData } from './truckData';
import { readTruckInvoiceId } from './truckInvoicePayments';
import { buildTruckWorkspaceStyles } from './truckWorkspaceStyles';
import { useTruckPermissions, useTruckWorkspace } from './useTruckWorkspace';

/**
 * Colours the pill by exact match on the type; a type other than GOING or RETURN gets the neutral
 * style but still shows its own text.
 */
export function RoutePill({ type }: { readonly type: string }) {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const tone = { GOING: styles.goingPill, RETURN: styles.returnPill }[type] ?? styles.otherPill;
  return (
    <View style={[styles.pill, tone]}>
      <Text style={styles.pillText}>{type}</Text>
    </View>
  );
}

/** The expenses of a route. "Loading…" or "—" if they aren't known. */
export function formatRouteExpenses({ expenses }: RouteFigures, { expenses: lines, loads }: TruckData): string {
  // Compares with null, so a known total of 0 is formatted as money and not shown as a dash.
  if (expenses !== null) return formatMoney(expenses);
  // "Loading…" needs both a list that has never arrived and a load in progress. If the list is
  // there but the total is still null, or nothing is loading, waiting won't help and the dash
  // appears.
  return lines === null && loads > 0 ? 'Loading…' : '—';
}

/**
 * Invoice and expense cards use the record's id as key and fall back to their position if it has
 * none, so records without an id still get distinct keys.
 */
export function RouteFinanceCard({ figures }: { readonly figures: RouteFigures }) {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { file } = useTruckWorkspace().view;
  const { id, type, title, revenue, invoices, expenseRows, isClosed } = figures;
  return (
    <View role="group" aria-label={title} style={styles.innerCard}>
      <View style={styles.line}>
        <RoutePill type={type} />
        <Text style={styles.title}>{title}</Text>
        <Text style={[styles.text, styles.figure]}>
          {`Mapato: ${formatMoney(revenue)} · Route expenses: ${formatRouteExpenses(figures, file)}`}
        </Text>
      </View>
      <Text style={styles.section}>{`Invoices (${invoices.length})`}</Text>
      {invoices.length === 0 && <MissingInvoice figures={figures} />}
      <View style={styles.grid}>
        {invoices.map((invoice, place) => (
          <InvoiceCard key={`invoice ${readTruckInvoiceId(invoice) || place}`} invoice={invoice} place={place} ofTrip />
        ))}
      </View>
      <Text style={styles.section}>{`Expenses (${expenseRows.length})`}</Text>
      {expenseRows.length === 0 && <Text style={styles.muted}>Hakuna gharama kwenye route hii.</Text>}
      <View style={styles.grid}>
        {expenseRows.map((expense, place) => (
          <TruckRouteExpenseCard
            key={`expense ${readExpenseId(expense) || place}`}
            expense={expense}
            place={place}
            isClosed={isClosed}
            routeId={id}
          />
        ))}
      </View>
    </View>
  );
}

/**
 * Explains an empty invoice list. The order of the checks matters: a route that needs no invoice
 * is settled without waiting for the list, and only a loaded list can prove that one is missing.
 */
function MissingInvoice({ figures: { id, needsInvoice } }: { readonly figures: RouteFigures }) {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { file } = useTruckWorkspace().view;
  const { mayChange } = useTruckPermissions();
  if (!needsInvoice) return <Text style={styles.muted}>Invoice haihitajiki kwa route hii.</Text>;
  // Before the invoices have loaded, we can't say that this route has none.
  if (file.invoices === null) return <Text style={styles.muted}>Invoice bado hazijafunguka.</Text>;
  // The buttons need a route id, because both modules are opened for that id. Without one, or
  // without permission to change the truck, just the warning remains.
  return (
    <View style={styles.missing}>
      <Text style={[styles.text, styles.warning]}>Invoice haijawekwa kwenye route hii.</Text>
      <Text style={styles.text}>
        GOING/RETURN route hii bado haina invoice. Bonyeza Add invoice kuweka invoice moja kwa moja.
      </Text>
      {id !== '' && mayChange && (
        <View style={styles.line}>
          <ActionButton
            label="+ Expense"
            accessibilityLabel="Add expense"
            tone="plain"
            onPress={() => openExpenseModuleForRoute(id)}
          />
          <ActionButton
            label="+ Invoice"
            accessibilityLabel="Create invoice"
            onPress={() => openInvoiceModuleForRoute(id)}
          />
        </View>
      )}
    </View>
  );
}
