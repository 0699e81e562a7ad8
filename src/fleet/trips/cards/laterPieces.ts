import type { ComponentType } from 'react';

import type { JsonRecord } from '@/core/json/jsonRecord';

import { CreateTrip } from '../creating/CreateTripForm';
import { TripExpenseReviewPanel } from '../expense-review/TripExpenseReviewPanel';
import { TripsFleetExportBar } from '../exports/TripsFleetExportBar';
import { CreateRouteForm } from '../forms/CreateRouteForm';
import { RouteActions } from '../forms/RouteActions';
import { RouteStage } from '../forms/RouteStage';
import { TripActions } from '../forms/TripActions';
import { MissingInvoiceCard } from '../missing-invoices/MissingInvoiceCard';

export interface TripPieceProps {
  readonly trip: JsonRecord;
  readonly tripId: string;
}

export interface RoutePieceProps extends TripPieceProps {
  readonly route: JsonRecord;
  readonly routeId: string;
}

export interface ExpensePieceProps extends RoutePieceProps {
  readonly expense: JsonRecord;
}

/**
 * What users do on the trips screen, beyond finding and reading: each part is a place in the screen or its
 * cards. An empty place shows nothing, and no button that leads to it.
 */
export interface TripPieces {
  /** In the filters. */
  readonly FleetExports?: ComponentType;
  readonly CreateTrip?: ComponentType;
  /** Between the filters and the trips. */
  readonly MissingInvoices?: ComponentType;
  /** At the top of an opened trip: its driver, its exports, its next step. */
  readonly TripActions?: ComponentType<TripPieceProps>;
  readonly CreateRoute?: ComponentType<TripPieceProps>;
  /** On each route, also a closed one. */
  readonly ExpenseCheck?: ComponentType<RoutePieceProps>;
  /** In an opened route: where it is, then what can be done with it. */
  readonly RouteStage?: ComponentType<RoutePieceProps>;
  readonly RouteActions?: ComponentType<RoutePieceProps>;
}

export const tripPieces: TripPieces = {
  FleetExports: TripsFleetExportBar,
  CreateTrip,
  TripActions,
  CreateRoute: CreateRouteForm,
  RouteStage,
  RouteActions,
  MissingInvoices: MissingInvoiceCard,
  ExpenseCheck: TripExpenseReviewPanel,
};
