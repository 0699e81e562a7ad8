import type { Ref } from 'react';

export interface MapPin {
  readonly id: number;
  readonly latitude: number;
  readonly longitude: number;
  readonly title: string;
  readonly place: string;
  /** True if the truck's location is unknown. `place` then says so. */
  readonly isPlaceUnknown: boolean;
  readonly fill: string;
  readonly border: string;
}

export interface PinMapHandle {
  /** Zooms so that all these pins are visible. */
  fit(pins: readonly MapPin[]): void;
  show(pin: MapPin): void;
}

export interface PinMapProps {
  readonly ref: Ref<PinMapHandle>;
  /** What the map shows, for screen readers. */
  readonly label: string;
  readonly pins: readonly MapPin[];
  /** The lines of text in a pin's bubble. Called when the user presses the pin. */
  linesOf(id: number): readonly string[];
  onGesture(): void;
  /** The area to show first. By default, the roads around Dar es Salaam. */
  readonly start?: MapArea;
  /** Also shows the device's own location. Phones only. */
  readonly showsOwnPlace?: boolean;
  onPick?(latitude: number, longitude: number): void;
}

export interface MapArea {
  readonly latitude: number;
  readonly longitude: number;
  /** Size of the area in degrees. */
  readonly span: number;
}

/** The roads around Dar es Salaam. */
export const DEFAULT_MAP_AREA: MapArea = { latitude: -6.8, longitude: 39.2, span: 8 };
/** Size of the area to show around a single pin, in degrees. */
export const SINGLE_PIN_SPAN = 0.08;
export const MAP_FIT_MARGIN = 64;
