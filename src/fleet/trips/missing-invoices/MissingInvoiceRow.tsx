import { StyleSheet, Text, View } from 'react-native';

import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import type { MissingInvoiceDisplayRow } from '@/records/invoices/route-invoices/missingInvoiceRows';
import { ActionButton } from '@/ui/buttons/ActionButton';

import { Fact } from '../cards/Fact';
import { getRunningTripChange } from '../forms/sendTripChange';
import { closeInvoiceForm, openInvoiceForm } from '../invoices/invoiceFormActions';
import { InvoiceForm } from '../invoices/NewInvoice';
import { createPremiumStyles } from '../screen/tripsStyles';
import { useTripsState, useTripsViewModel } from '../screen/useTripsState';

export function MissingInvoiceRow(row: MissingInvoiceDisplayRow) {
  const { routeId, route } = row;
  const viewModel = useTripsViewModel();
  const styles = useStyles(createPremiumStyles);
  const layout = useStyles(buildStyles);
  const { isCompact } = useLayoutBreakpoint();
  const isOpen = useTripsState(({ forms }) => forms.isInvoiceOpen && forms.invoicedRouteId === routeId);
  const isBusy = useTripsState((state) => getRunningTripChange(state) !== '');
  const facts = [
    ['Trip: ', row.tripName],
    ['Truck: ', row.truckNumber],
    ['Customer: ', row.customerName],
    ['Start: ', row.startDate.slice(0, 10)],
  ] as const;
  return (
    <View role="group" aria-label={row.routeName} style={layout.row}>
      <View style={isCompact ? layout.lines : layout.columns}>
        <Text style={[styles.title, !isCompact && layout.name]}>{row.routeName}</Text>
        {facts.map(([label, value]) => (
          <View key={label} style={!isCompact && layout.column}>
            <Fact label={label} value={value} />
          </View>
        ))}
        <ActionButton
          label={isOpen ? 'Cancel Create Invoice' : 'Create Invoice'}
          tone="plain"
          disabled={isBusy}
          style={layout.button}
          onPress={() => (isOpen ? closeInvoiceForm(viewModel) : openInvoiceForm(viewModel, routeId, true))}
        />
      </View>
      {isOpen && (
        <>
          <Text style={styles.muted}>{`Customer is auto-linked from this route: ${row.customerName}`}</Text>
          <InvoiceForm isListed route={route} routeId={routeId} />
        </>
      )}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    row: {
      gap: PREMIUM_SPACE.sm,
      paddingVertical: PREMIUM_SPACE.sm,
      borderTopWidth: 1,
      borderTopColor: palette.line,
    },
    lines: { gap: 2 },
    columns: { flexDirection: 'row', alignItems: 'center', columnGap: PREMIUM_SPACE.md },
    name: { flex: 1.4 },
    column: { flex: 1 },
    button: { alignSelf: 'flex-start', minHeight: 44, paddingVertical: PREMIUM_SPACE.sm },
  });
