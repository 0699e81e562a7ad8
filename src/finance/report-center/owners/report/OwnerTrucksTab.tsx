/*
 * Lists an owner's trucks with their figures, and swaps the list for a trips panel once a truck is
 * chosen. Rows are built from the report and from a separately loaded list of trucks, which is
 * requested only if the report has no truck figures. The loader belongs to the parent, so this
 * component only asks for the data and reads its store.
 */
import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import type { JsonRecord } from '@/core/json/jsonRecord';
import { useStyles } from '@/core/theme/useStyles';
import { showAlert } from '@/platform/dialogs';
import type { TruckOwnerReportFigures } from '@/records/owners/ownerReportFigures';
import { SmallButton } from '@/resource-list/frame/CardButton';
import { Spinner } from '@/ui/icons/Spinner';
import { DataTable } from '@/ui/lists/DataTable';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import type { OwnerReportWithPeriod } from './ownerReportViewModel';
import { hasTruckFigures, OWNER_TRUCK_TABLE_COLUMNS, ownerTruckRows } from './ownerTruckRows';
import { TruckOwnerTruckTripsPanel } from './TruckOwnerTruckTripsPanel';
import type { TabDataLoader } from './tabDataLoader';

interface OwnerTrucksTabProps {
  readonly token: string;
  readonly trucks: TabDataLoader<readonly JsonRecord[]>;
  readonly report: OwnerReportWithPeriod;
  readonly figures: TruckOwnerReportFigures;
  readonly range: string;
}

/** Income and costs of each truck. Choosing a truck shows its trips. */
export function OwnerTrucksTab({ token, trucks, report, figures, range }: OwnerTrucksTabProps) {
  const styles = useStyles(buildCardPageStyles);
  const { status, value, message } = useStore(trucks.store);
  // Holds the id and plate, not the row, so the open panel doesn't depend on the rows being
  // rebuilt. Null means that the list is shown.
  const [chosen, setChosen] = useState<{ readonly id: string; readonly plate: string } | null>(null);
  const isReported = hasTruckFigures(report.root);
  // Has no dependency list, so it runs after each render of this component. The loader's need must
  // therefore tolerate being called again while data is loading or already there.
  useEffect(() => {
    if (!isReported) trucks.need();
  });

  // Comes after the hooks, so their order is the same in both views. Closing the panel sets null
  // and brings back the list, with the loader's data still in its store.
  if (chosen) {
    return (
      <TruckOwnerTruckTripsPanel
        token={token}
        truckId={chosen.id}
        truckReg={chosen.plate}
        days={report.days}
        dateRangeLabel={range}
        onClose={() => setChosen(null)}
      />
    );
  }
  // Until the loader has a value, an empty list stands in and the rows rest on the report alone.
  // The message about no trucks also waits for the status "ready", so it doesn't appear during
  // loading or beside a read error.
  const rows = ownerTruckRows(report.root, value ?? []);
  const { totalTrucks, reportPeriodFrom, reportPeriodTo } = figures;
  return (
    <View style={styles.section}>
      <Text role="heading" style={styles.strong}>
        OWNER TRUCKS
      </Text>
      <Text style={styles.text}>{`${totalTrucks} truck(s) · period ${reportPeriodFrom} → ${reportPeriodTo}`}</Text>
      <Text style={styles.hint}>
        Tap a truck to view all trips with invoice (revenue), route expenses, and indirect expenses for this period.
      </Text>
      <ReadFailure message={message} onRetry={trucks.retry} />
      {status === 'loading' && !isReported && <Spinner aria-label="Loading trucks" />}
      {rows.length > 0 && (
        <DataTable
          label={`Trucks (${rows.length})`}
          columns={OWNER_TRUCK_TABLE_COLUMNS}
          rows={rows}
          keyOf={({ registrationNumber }, index) => `${registrationNumber} ${index}`}
          actionOf={({ truckId, registrationNumber }) => (
            <SmallButton
              label="View trips"
              aria-label={`View trips · ${registrationNumber}`}
              onPress={() => {
                // A row can lack an id, and the trips panel needs one. Such a row keeps its
                // button, but pressing it explains where to look instead of opening a panel.
                if (truckId) setChosen({ id: truckId, plate: registrationNumber });
                else
                  void showAlert(
                    'Trips not found',
                    "We can't show the trips of this truck here. Open the truck in Trucks.",
                  );
              }}
            />
          )}
        />
      )}
      {rows.length === 0 && status === 'ready' && <Text style={styles.text}>No trucks found for this owner.</Text>}
    </View>
  );
}
