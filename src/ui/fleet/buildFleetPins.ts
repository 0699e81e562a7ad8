import { formatShortDateTime } from '@/core/time/businessTime';
import { parseTime } from '@/core/time/parseTime';
import type { MapPin } from '@/platform/pinMapTypes';
import { liveFleetSignalLabel, liveGpsPhrase, liveMarkerColors } from '@/records/gps/liveLabels';
import type { LiveVehicle } from '@/records/gps/liveVehicle';
import { formatPlateForDisplay } from '@/records/trucks/plates';

/** Pins for the vehicles whose position is known. */
export function buildFleetPins(vehicles: readonly LiveVehicle[], nowMs = Date.now()): readonly MapPin[] {
  return vehicles.flatMap((vehicle) => {
    const { id, name, latitude, longitude } = vehicle;
    if (latitude === undefined || longitude === undefined) return [];
    const place = vehicle.locationLabel?.trim() ?? '';
    return [
      {
        id,
        latitude,
        longitude,
        title: formatPlateForDisplay(name),
        place: place || 'Town & country when available',
        isPlaceUnknown: place === '',
        ...liveMarkerColors(vehicle, nowMs),
      },
    ];
  });
}

export function formatVehicleDetails(vehicle: LiveVehicle, nowMs = Date.now()): readonly string[] {
  const { speed, mileageCounterKm, heading, lastUpdate, locationLabel } = vehicle;
  const known = (value: number | undefined, unit: string) =>
    value === undefined ? '—' : `${Math.round(value)}${unit}`;
  return [
    `Speed: ${known(speed, ' km/h')}`,
    `Trip distance: ${mileageCounterKm === undefined ? '—' : `${formatRoundedKm(mileageCounterKm)} km (from your tracker)`}`,
    `Facing: ${known(heading, '°')}`,
    `Last seen: ${liveGpsPhrase(vehicle, nowMs)}`,
    `Reported at: ${lastUpdate ? formatShortDateTime(parseTime(lastUpdate)) : '—'}`,
    `Signal: ${liveFleetSignalLabel(vehicle, nowMs)}`,
    `Where: ${locationLabel?.trim() || 'Still looking up town / region.'}`,
  ];
}

/** 1234.96 becomes "1235", and 1234.5 stays "1234.5". */
export function formatRoundedKm(km: number): string {
  return String(Math.round(km * 10) / 10);
}
