import type { Ref } from 'react';

export interface MapPin {
  readonly id: number;
  readonly latitude: number;
  readonly longitude: number;
  readonly title: string;
  readonly place: string;
  /** Nobody knows the place yet: the words only say so. */
  readonly isPlaceUnknown: boolean;
  readonly fill: string;
  readonly border: string;
}

export interface PinMapHandle {
  /** Brings all of these into view. */
  fit(pins: readonly MapPin[]): void;
  /** Flies to one of them. */
  show(pin: MapPin): void;
}

export interface PinMapProps {
  readonly ref: Ref<PinMapHandle>;
  /** What the map shows, for whoever hears it. */
  readonly label: string;
  readonly pins: readonly MapPin[];
  /** What a pressed pin tells, line by line; asked when it is pressed. */
  linesOf(id: number): readonly string[];
  /** The user has moved the map. */
  onGesture(): void;
  /** What it shows first; the roads from Dar es Salaam when absent. */
  readonly start?: MapStart;
  /** The device's own place shows too, where the system's map can do that. */
  readonly showsOwnPlace?: boolean;
  /** Told where the user has pressed the map. */
  onPick?(latitude: number, longitude: number): void;
}

export interface MapStart {
  readonly latitude: number;
  readonly longitude: number;
  /** In degrees. */
  readonly span: number;
}

/** What the map shows before there are pins: the roads from Dar es Salaam. */
export const START_REGION: MapStart = { latitude: -6.8, longitude: 39.2, span: 8 };
/** How wide the surroundings of a single pin are, in degrees. */
export const NEAR_SPAN = 0.08;
export const FIT_MARGIN = 64;
