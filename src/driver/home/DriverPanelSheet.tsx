import { type ReactElement, type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import type { PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { OverlayWindow } from '@/ui/dialogs/OverlayWindow';
import { useWindowInsets } from '@/ui/dialogs/windowFrame';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { TurnPage } from '@/ui/pages/TurnPage';

import { BackBar } from '../BackBar';
import { DriverPanel } from '../DriverPanel';
import { DriverRow } from '../DriverRow';
import { buildDriverStyles } from '../driverStyles';
import type { MyRequestsViewModel } from '../requests/myRequestsViewModel';
import { type DriverRoute, type DriverTripRow, routeStatus, tripName } from '../trips/tripRows';
import { useValueAtOpening } from '../trips/useValueAtOpening';
import { findPanelChoices, findParentPanel, HOME_PANELS, type HomePanelKey } from './homePanels';

interface SheetContext {
  readonly token: string;
  readonly driverName: string;
  readonly trip: DriverTripRow | null;
  readonly route: DriverRoute | null;
  /** Provides the truck if the driver has no current trip. */
  readonly lastTrip: DriverTripRow | null;
  readonly isTripUnread: boolean;
  readonly requests: MyRequestsViewModel;
}

interface DriverPanelSheetProps extends SheetContext {
  readonly panel: HomePanelKey;
  /** The trip was saved on the phone earlier and may be out of date. */
  readonly isTripKept: boolean;
  /** Says why the trips couldn't be loaded, with a button to retry. */
  readonly tripsAge: ReactNode;
  /** Opens another panel, or closes the sheet if `panel` is null. */
  onPanel(panel: HomePanelKey | null): void;
}

/** Fills the screen with one panel, or with a list of panels to choose from. */
export function DriverPanelSheet({ panel, isTripKept, tripsAge, onPanel, ...opened }: DriverPanelSheetProps) {
  const own = useStyles(buildStyles);
  const styles = useStyles(buildDriverStyles);
  const insets = useWindowInsets();
  const [isCropping, setIsCropping] = useState(false);
  const context = useValueAtOpening(opened, opened.trip !== null && !isTripKept);
  const go = (next: HomePanelKey | null) => {
    setIsCropping(false);
    onPanel(next);
  };
  const { title, needsTrip } = HOME_PANELS[panel];
  // Until the trips have loaded, the app doesn't know whether the driver has a truck.
  const isWaiting = context.isTripUnread && needsTrip;
  const fills = panel === 'documents' || (panel === 'location' && !isWaiting);
  const choices = findPanelChoices(panel);
  const body = choices ? (
    choices.map(({ key, label }) => <DriverRow key={key} title={label} onPress={() => go(key)} />)
  ) : (
    <>
      {isWaiting && (fills ? <View style={[styles.column, own.age]}>{tripsAge}</View> : tripsAge)}
      {(!isWaiting || WITHOUT_TRIP.includes(panel)) && (
        <PanelBody panel={panel} {...context} onCroppingChange={setIsCropping} />
      )}
    </>
  );
  return (
    <OverlayWindow animationType="slide" aria-label={title || 'Tuma mahali'} onRequestClose={() => go(null)}>
      <View style={[own.sheet, { paddingTop: insets.top, paddingBottom: insets.bottom }]}>
        {!isCropping && <BackBar label="Back / Rudi" title={title} onBack={() => go(findParentPanel(panel))} />}
        <TurnPage key={panel}>
          {fills ? body : <FormScrollView contentContainerStyle={styles.column}>{body}</FormScrollView>}
        </TurnPage>
      </View>
    </OverlayWindow>
  );
}

/** Panels that open before the trips have loaded, for breakdown reports and for the papers of other trips. */
const WITHOUT_TRIP: readonly HomePanelKey[] = ['breakdown', 'documents'];

interface PanelBodyProps extends SheetContext {
  readonly panel: HomePanelKey;
  onCroppingChange(isCropping: boolean): void;
}

function PanelBody({ panel, onCroppingChange, ...context }: PanelBodyProps): ReactElement | null {
  const { token, driverName, trip, route, lastTrip, isTripUnread, requests } = context;
  const known = {
    token,
    tripId: trip?.id || null,
    truckId: trip?.truckId || lastTrip?.truckId || null,
    truckPlate: trip?.plate || lastTrip?.plate || '',
    tripNumber: trip?.number ?? '',
  };
  switch (panel) {
    case 'mileage':
    case 'overstay':
      return <DriverPanel name="DriverTripAllowancePanel" props={{ token, kind: panel }} />;
    case 'waiting':
      return <DriverPanel name="DriverLoadingWaitPanel" props={{ token, driverName }} />;
    case 'documents':
      return (
        <DriverPanel
          name="DriverTripDocumentsPanel"
          props={{
            token,
            routeId: route?.id ?? '',
            trip: tripName(trip, route),
            isTripUnread,
            onCroppingChange,
          }}
        />
      );
    case 'location':
      return (
        <DriverPanel
          name="DriverTripShareLocationPanel"
          props={{ ...known, truckId: trip?.truckId || null, truckPlate: trip?.plate ?? '', startOpen: true }}
        />
      );
    case 'breakdown':
      return <DriverPanel name="DriverTripBreakdownPanel" props={{ ...known, isTripUnread }} />;
    case 'service':
      return <DriverPanel name="DriverServiceRequestPanel" props={{ ...known, driverName }} />;
    case 'diesel':
      return (
        <DriverPanel
          name="DriverDieselRequestPanel"
          props={{
            ...known,
            driverName,
            routeId: route?.id || null,
            routeLabel: `${route?.from || '—'} → ${route?.to || '—'}`,
            routeOpen: routeStatus(route) === 'open',
          }}
        />
      );
    case 'requests':
      return <DriverPanel name="DriverMyRequestsPanel" props={{ viewModel: requests }} />;
    case 'money':
    case 'fleet':
      return null;
  }
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    sheet: { flex: 1, backgroundColor: palette.canvas },
    // The panel below already has space at its top.
    age: { paddingBottom: 0 },
  });
