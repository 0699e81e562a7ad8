import { useEffect, useEffectEvent, useRef } from 'react';

import { PinMap } from '@/platform/PinMap';
import type { PinMapHandle } from '@/platform/pinMapTypes';
import type { LiveVehicle } from '@/records/gps/liveVehicle';

import { buildFleetPins, formatVehicleDetails } from './buildFleetPins';

interface FleetMapViewProps {
  readonly vehicles: readonly LiveVehicle[];
  /** The map moves to this vehicle. */
  readonly focusVehicleId?: number | null;
  /** Called even if the vehicle isn't on the map. */
  onFocusComplete?(): void;
  /** Change this number to bring all pins into view again. */
  readonly recenterTick?: number;
}

/** At first all trucks are in view. New positions don't move the map, because the user may have moved it. */
export function FleetMapView({
  vehicles,
  focusVehicleId = null,
  onFocusComplete,
  recenterTick = 0,
}: FleetMapViewProps) {
  const map = useRef<PinMapHandle>(null);
  const isPlaced = useRef(false);
  const seenTick = useRef(recenterTick);
  const pins = buildFleetPins(vehicles);

  const fitAll = () => {
    if (pins.length === 0) return;
    isPlaced.current = true;
    map.current?.fit(pins);
  };
  const placeOnce = useEffectEvent(() => {
    if (!isPlaced.current) fitAll();
  });
  const recentre = useEffectEvent(fitAll);
  const focus = useEffectEvent((id: number) => {
    const pin = pins.find((each) => each.id === id);
    if (pin) {
      isPlaced.current = true;
      map.current?.show(pin);
    }
    onFocusComplete?.();
  });

  const hasPins = pins.length > 0;
  useEffect(() => {
    if (hasPins) placeOnce();
  }, [hasPins]);
  useEffect(() => {
    if (recenterTick === seenTick.current) return;
    seenTick.current = recenterTick;
    recentre();
  }, [recenterTick]);
  useEffect(() => {
    if (focusVehicleId !== null) focus(focusVehicleId);
  }, [focusVehicleId]);

  return (
    <PinMap
      ref={map}
      label="Map of the trucks"
      pins={pins}
      linesOf={(id) => {
        const vehicle = vehicles.find((each) => each.id === id);
        return vehicle ? formatVehicleDetails(vehicle) : [];
      }}
      onGesture={() => {
        isPlaced.current = true;
      }}
    />
  );
}
