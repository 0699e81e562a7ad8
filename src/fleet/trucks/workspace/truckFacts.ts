import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { truckPlateLabel } from '@/records/trucks/plates';

import { applyTruckListRowPatches } from '@/records/trucks/truckListPatches';
import type { TruckData } from './truckData';

const MODEL = fieldList('brand_name', 'brandName', 'truck_description');
const BRAND_ID = fieldList('brand_id', 'brandId');
const GPS_SUPPLIER = fieldList('tracking_provider_profile_id', 'trackingProviderProfileId');
const GPS_DEVICE = fieldList('gps_device_id', 'gpsDeviceId');

/** The truck's own record takes precedence over its row in the list, and the latest changes over both. */
export function mergeTruckRecords(
  truckId: string,
  { summary, truck }: Pick<TruckData, 'summary' | 'truck'>,
): JsonRecord {
  const row = { id: truckId, ...summary, ...truck };
  return applyTruckListRowPatches([row])[0] ?? row;
}

export function readTruckDataPlate({ summary, truck }: TruckData): string {
  return truckPlateLabel(summary ?? {}) || truckPlateLabel(truck ?? {});
}

export function readTruckModel(truck: JsonRecord): string {
  return firstFilledText(truck, MODEL);
}

export function readTruckBrandId(truck: JsonRecord): string {
  return firstFilledText(truck, BRAND_ID);
}

export interface GpsAssignment {
  readonly supplierId: string;
  readonly deviceId: string;
}

export function readGpsAssignment(truck: JsonRecord): GpsAssignment {
  return { supplierId: firstFilledText(truck, GPS_SUPPLIER), deviceId: firstFilledText(truck, GPS_DEVICE) };
}
