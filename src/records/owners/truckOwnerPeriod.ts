/** The period of an owner's report. Until the user chooses one, the report covers all time. */
export interface TruckOwnerPeriod {
  /** Usually as YYYY-MM-DD. Empty if the period has no first day. */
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

/** Another owner's report begins with all time again. */
export { defaultTruckOwnerPeriod as clearTruckOwnerPeriod, defaultTruckOwnerPeriod as openTruckOwnerPeriod };

export function selectTruckOwnerPeriod(from?: string | null, to?: string | null): TruckOwnerPeriod {
  return { fromDate: (from ?? '').trim(), toDate: (to ?? '').trim(), explicit: true };
}

/** The dates to send with a request. */
export function truckOwnerQueryDates({ fromDate, toDate, explicit }: TruckOwnerPeriod): OwnerQueryDates {
  return explicit ? { from: fromDate.trim(), to: toDate.trim() } : { from: '', to: '' };
}
