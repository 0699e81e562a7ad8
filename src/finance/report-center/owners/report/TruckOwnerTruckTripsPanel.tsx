import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { joinFilled } from '@/core/json/recordFields';
import { useStyles } from '@/core/theme/useStyles';
import { formatAmount } from '@/records/owners/ownerReportLabels';
import type { OwnerQueryDates } from '@/records/owners/truckOwnerPeriod';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { useBackToClose } from '@/ui/dialogs/useBackToClose';
import { Spinner } from '@/ui/icons/Spinner';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { createTabDataLoader } from './tabDataLoader';
import { fetchOwnerTruckTripDetail, type OwnerTruckTripDetail } from './truckTripDetail';
import {
  buildIndirectExpenseLines,
  buildTripMoneyDetails,
  buildUnassignedMoneyLines,
  type MoneyLine,
  type TripMoneyDetails,
} from './truckTripLines';

interface TruckTripsPanelProps {
  readonly token: string;
  readonly truckId: string;
  readonly truckReg: string;
  readonly days: OwnerQueryDates;
  readonly dateRangeLabel: string;
  onClose(): void;
}

/** Income and costs of one truck, trip by trip. */
export function TruckOwnerTruckTripsPanel(props: TruckTripsPanelProps) {
  const { token, truckId, truckReg, days, dateRangeLabel, onClose } = props;
  const styles = useStyles(buildCardPageStyles);
  const [detail] = useState(() =>
    createTabDataLoader(
      [`/invoices/trucks/${truckId}`, `/expenses/trucks/${truckId}`],
      () => fetchOwnerTruckTripDetail(token, truckId, truckReg, days),
      'Could not load trips for this truck.',
    ),
  );
  const { status, value, message } = useStore(detail.store);
  useEffect(() => detail.follow(), [detail]);
  useEffect(() => detail.need());
  useBackToClose(onClose);
  const missing = joinFilled(value?.missing ?? [], ', ');
  return (
    <View style={styles.card}>
      <View style={styles.row}>
        <Text role="heading" style={styles.heading}>{`Trips — ${truckReg}`}</Text>
        <ActionButton label="Close" tone="quiet" onPress={onClose} />
      </View>
      <Text style={styles.hint}>{dateRangeLabel}</Text>
      {status === 'loading' && <Spinner aria-label="Loading truck trips…" />}
      <ReadFailure
        message={message ?? (missing && `Couldn't load everything. Missing: ${missing}.`)}
        onRetry={detail.retry}
      />
      {value && <TripDetail detail={value} />}
    </View>
  );
}

function TripDetail({ detail: { bundle, missing } }: { readonly detail: OwnerTruckTripDetail }) {
  const styles = useStyles(buildCardPageStyles);
  const { tripInvoice, routeExpense, totalIndirect, truckNetProfit } = bundle.totals;
  const trips = buildTripMoneyDetails(bundle);
  const unassigned = buildUnassignedMoneyLines(bundle);
  const indirect = buildIndirectExpenseLines(bundle);
  // Shows "—" if one of the lists that make up the total failed to load.
  const total = (amount: number, ...parts: readonly string[]) =>
    missing.some((part) => parts.includes(part)) ? '—' : formatAmount(amount);
  return (
    <>
      <Text style={styles.strong}>
        {[
          `Revenue ${total(tripInvoice, 'invoices')}`,
          `Direct ${total(routeExpense, 'route expenses', 'trips')}`,
          `Indirect ${total(totalIndirect, 'monthly expenses')}`,
          `Net ${total(truckNetProfit, ...missing)}`,
        ].join(' · ')}
      </Text>
      <Text role="heading" style={styles.strong}>{`TRIPS (${trips.length})`}</Text>
      {trips.length === 0 && !missing.includes('trips') && (
        <Text style={styles.text}>No trips with activity in this date range.</Text>
      )}
      <ShownInParts items={trips} renderItem={(trip) => <TripDetailBlock key={trip.key} trip={trip} />} />
      {unassigned.length > 0 && (
        <>
          <Text role="heading" style={styles.strong}>
            UNASSIGNED LINES
          </Text>
          <MoneyLines lines={unassigned} />
        </>
      )}
      <Text role="heading" style={styles.strong}>{`INDIRECT / MONTHLY EXPENSES (${indirect.length})`}</Text>
      {indirect.length === 0 && !missing.includes('monthly expenses') && (
        <Text style={styles.text}>No indirect / monthly expenses in this period.</Text>
      )}
      <MoneyLines lines={indirect} />
    </>
  );
}

function TripDetailBlock({ trip }: { readonly trip: TripMoneyDetails }) {
  const styles = useStyles(buildCardPageStyles);
  const { title, summary, invoices, expenses } = trip;
  return (
    <View>
      <ExpandableDetails label={title}>
        <Text style={styles.strong}>{`Invoices / revenue (${invoices.length})`}</Text>
        {invoices.length === 0 && <Text style={styles.text}>No invoices in this period for this trip.</Text>}
        <MoneyLines lines={invoices} />
        <Text style={styles.strong}>{`Route expenses (${expenses.length})`}</Text>
        {expenses.length === 0 && <Text style={styles.text}>No route expenses in this period for this trip.</Text>}
        <MoneyLines lines={expenses} />
      </ExpandableDetails>
      <Text style={styles.text}>{summary}</Text>
    </View>
  );
}

function MoneyLines({ lines }: { readonly lines: readonly MoneyLine[] }) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <ShownInParts
      items={lines}
      renderItem={({ title, details }, index) => (
        <View key={`${title} ${index}`}>
          <Text selectable style={styles.text}>
            {title}
          </Text>
          <Text style={styles.hint}>{details}</Text>
        </View>
      )}
    />
  );
}
