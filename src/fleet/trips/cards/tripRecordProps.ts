import type { JsonRecord } from '@/core/json/jsonRecord';

export interface TripRecordProps {
  readonly trip: JsonRecord;
  readonly tripId: string;
}

export interface RouteRecordProps extends TripRecordProps {
  readonly route: JsonRecord;
  readonly routeId: string;
}

export interface ExpenseRecordProps extends RouteRecordProps {
  readonly expense: JsonRecord;
}
