/** The days of an owner's report. Only days that the user chose count: until then the report covers all time. */
export interface TruckOwnerPeriod {
  /** YYYY-MM-DD as a rule; empty for no bound. */
  readonly fromDate: string;
  readonly toDate: string;
  readonly explicit: boolean;
}

export interface OwnerQueryDates {
  readonly from: string;
  readonly to: string;
}

export function defaultTruckOwnerPeriod(): TruckOwnerPeriod {
  return { fromDate: '', toDate: '', explicit: false };
}

/** Another owner's report begins with all time, whoever it is. */
export { defaultTruckOwnerPeriod as clearTruckOwnerPeriod, defaultTruckOwnerPeriod as openTruckOwnerPeriod };

export function selectTruckOwnerPeriod(from?: string | null, to?: string | null): TruckOwnerPeriod {
  return { fromDate: (from ?? '').trim(), toDate: (to ?? '').trim(), explicit: true };
}

/** What requests and the details of an owner take. */
export function truckOwnerQueryDates({ fromDate, toDate, explicit }: TruckOwnerPeriod): OwnerQueryDates {
  return explicit ? { from: fromDate.trim(), to: toDate.trim() } : { from: '', to: '' };
}
