import type { ComponentType } from 'react';

import { type LazyCode, lazyCode } from '@/ui/lazy/lazyCode';

import type { MyRequestsViewModel } from './requests/myRequestsViewModel';

interface TokenProps {
  readonly token: string;
}

interface TripPanelProps extends TokenProps {
  readonly truckId: string | null;
  readonly tripId: string | null;
  /** Empty if unknown, like `tripNumber`. */
  readonly truckPlate: string;
  readonly tripNumber: string;
}

export interface TripAllowanceProps extends TokenProps {
  /** Which allowances to show. Default: all. */
  readonly kind?: 'all' | 'mileage' | 'overstay';
}

export interface LoadingWaitProps extends TokenProps {
  readonly driverName?: string;
}

export interface DieselRequestProps extends TripPanelProps {
  readonly routeId: string | null;
  readonly routeLabel: string;
  readonly driverName: string;
  readonly routeOpen: boolean;
}

export interface MyRequestsProps {
  /** The home screen loads the requests, because it also needs them for the next step and the mileage. */
  readonly viewModel: MyRequestsViewModel;
}

export interface TripDocumentsProps extends TokenProps {
  /** Empty if the driver has no route. The panel then shows only the pages of other trips. */
  readonly routeId: string;
  /** Title of the trip for its pages, from `tripName`. */
  readonly trip: string;
  /** The trips haven't loaded yet, so the driver may have a route. */
  readonly isTripUnread?: boolean;
  /** Called when the crop editor opens or closes, because it fills the whole panel. */
  onCroppingChange?(isCropping: boolean): void;
}

export interface BreakdownProps extends TripPanelProps {
  /** The trips haven't loaded yet, so the driver may have a truck. */
  readonly isTripUnread?: boolean;
}

export interface ServiceRequestProps extends TripPanelProps {
  readonly driverName: string;
}

export interface ShareLocationProps extends TripPanelProps {
  /** Shows the form immediately, not only a button that opens it. */
  readonly startOpen?: boolean;
}

/** The panels in which drivers request or report something, with their props. */
export interface DriverPanelProps {
  DriverTripAllowancePanel: TripAllowanceProps;
  DriverLoadingWaitPanel: LoadingWaitProps;
  DriverDieselRequestPanel: DieselRequestProps;
  DriverMyRequestsPanel: MyRequestsProps;
  /**
   * `DriverTripDocumentsPanel` and `DriverTripShareLocationPanel` fill the screen and scroll by themselves. The others
   * need a scrolling page around them.
   */
  DriverTripDocumentsPanel: TripDocumentsProps;
  DriverTripShareLocationPanel: ShareLocationProps;
  DriverTripBreakdownPanel: BreakdownProps;
  DriverServiceRequestPanel: ServiceRequestProps;
}

export type DriverPanelName = keyof DriverPanelProps;

type DriverPanels = {
  readonly [Name in DriverPanelName]: LazyCode<ComponentType<DriverPanelProps[Name]>>;
};

/** Home, trip and menu show the panels by name, through `DriverPanel`. Their code loads when they are first opened. */
export const driverPanels: DriverPanels = {
  DriverTripAllowancePanel: lazyCode(
    async () => (await import('./money/DriverTripAllowancePanel')).DriverTripAllowancePanel,
  ),
  DriverLoadingWaitPanel: lazyCode(async () => (await import('./money/DriverLoadingWaitPanel')).DriverLoadingWaitPanel),
  DriverDieselRequestPanel: lazyCode(
    async () => (await import('./diesel/DriverDieselRequestPanel')).DriverDieselRequestPanel,
  ),
  DriverMyRequestsPanel: lazyCode(async () => (await import('./requests/DriverMyRequestsPanel')).DriverMyRequestsPanel),
  DriverTripDocumentsPanel: lazyCode(
    async () => (await import('./documents/DriverTripDocumentsPanel')).DriverTripDocumentsPanel,
  ),
  DriverTripShareLocationPanel: lazyCode(
    async () => (await import('./location/DriverTripShareLocationPanel')).DriverTripShareLocationPanel,
  ),
  DriverTripBreakdownPanel: lazyCode(
    async () => (await import('./breakdowns/DriverTripBreakdownPanel')).DriverTripBreakdownPanel,
  ),
  DriverServiceRequestPanel: lazyCode(
    async () => (await import('./service/DriverServiceRequestPanel')).DriverServiceRequestPanel,
  ),
};
