import type { ComponentType } from 'react';

import { type LazyCode, lazyCode } from '@/ui/lazy/lazyCode';

import type { DriverRequestRow } from './requests/driverRequestRows';

interface TokenProps {
  readonly token: string;
}

interface TripPanelProps extends TokenProps {
  readonly truckId: string | null;
  readonly tripId: string | null;
  /** Empty when unknown, as is the number. */
  readonly truckPlate: string;
  readonly tripNumber: string;
}

export interface TripAllowanceProps extends TokenProps {
  /** All of them when absent. */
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

export interface MyRequestsProps extends TokenProps {
  /** Another one has them read again. */
  readonly version?: number;
  /** Gets the whole list after each time that it was read. */
  onRows?(rows: readonly DriverRequestRow[]): void;
}

export interface TripDocumentsProps extends TokenProps {
  /** Empty without a route: then only the pages of other trips are shown. */
  readonly routeId: string;
  /** What its pages are named by, as `tripName` gives it. */
  readonly trip: string;
  /** The trips couldn't be read yet: there may well be a route. */
  readonly isTripUnread?: boolean;
  /** Told when the crop editor begins to fill the panel, and when it no longer does. */
  onCroppingChange?(isCropping: boolean): void;
}

export interface BreakdownProps extends TripPanelProps {
  /** The trips couldn't be read yet: the driver may well have a truck. */
  readonly isTripUnread?: boolean;
}

export interface ServiceRequestProps extends TripPanelProps {
  readonly driverName: string;
}

export interface ShareLocationProps extends TripPanelProps {
  /** The form shows at once. */
  readonly startOpen?: boolean;
}

/** What drivers ask for and report, each part with what it is given. */
export interface DriverPanelProps {
  DriverTripAllowancePanel: TripAllowanceProps;
  DriverLoadingWaitPanel: LoadingWaitProps;
  DriverDieselRequestPanel: DieselRequestProps;
  DriverMyRequestsPanel: MyRequestsProps;
  /** These two fill their place and scroll by themselves; the others lie in a page that scrolls. */
  DriverTripDocumentsPanel: TripDocumentsProps;
  DriverTripShareLocationPanel: ShareLocationProps;
  DriverTripBreakdownPanel: BreakdownProps;
  DriverServiceRequestPanel: ServiceRequestProps;
}

export type DriverPanelName = keyof DriverPanelProps;

type DriverPanels = {
  readonly [Name in DriverPanelName]: LazyCode<ComponentType<DriverPanelProps[Name]>>;
};

/** Home, trip and menu show them by name, through `DriverPanel`; their code comes when they are first opened. */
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
