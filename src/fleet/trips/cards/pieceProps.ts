import type { JsonRecord } from '@/core/json/jsonRecord';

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
