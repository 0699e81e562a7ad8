/*
 * Finds the one known vehicle that a plate read from a document can mean. Three tests run from
 * strict to loose, and the first that fits some vehicle decides, so a doubtful match never
 * competes with an exact one.
 */
import { compactPlate } from './fleetPlates';

export interface VehicleOption {
  readonly id: string;
  readonly plate: string;
}

export interface PlateSuggestion extends VehicleOption {
  /** The plate on the document is exactly that of the vehicle. */
  readonly exact: boolean;
}

/** Characters that look alike on a photographed plate. */
const LOOKALIKES = ['QO', 'Q0', 'O0', 'I1', 'IJ', 'S5', 'B8'];

/**
 * Likeness isn't passed on: "I" goes with "1" and with "J", but "1" and "J" stay different.
 */
function looksAlike(one: string, other: string): boolean {
  return one === other || LOOKALIKES.some((pair) => pair.includes(one) && pair.includes(other));
}

/**
 * Lengths must agree first: a missing character becomes '', which every pair includes, so "S"
 * would match it.
 */
function alignedLookalikes(a: string, b: string): boolean {
  return a.length === b.length && [...a].every((character, place) => looksAlike(character, b[place] ?? ''));
}

export function plateOcrAmbiguity(a: string, b: string): boolean {
  const [one, other] = [compactPlate(a), compactPlate(b)];
  return one !== '' && one !== other && alignedLookalikes(one, other);
}

/** OCR may have read a screw as a letter, for example. */
function plateOneCharacterApart(a: string, b: string): boolean {
  const [shorter = '', longer = ''] = [compactPlate(a), compactPlate(b)].sort(
    (one, other) => one.length - other.length,
  );
  if (!shorter || longer.length !== shorter.length + 1) return false;
  // Leaves out each character of the longer plate in turn: "T123IABC" without place 4 is
  // "T123ABC".
  return [...longer].some((_, place) => alignedLookalikes(longer.slice(0, place) + longer.slice(place + 1), shorter));
}

/** Undefined if several vehicles are possible. */
export function suggestPlate(plate: string, vehicles: readonly VehicleOption[]): PlateSuggestion | undefined {
  const read = compactPlate(plate);
  if (!read) return undefined;
  const tests = [
    (known: string) => compactPlate(known) === read,
    (known: string) => plateOcrAmbiguity(known, read),
    (known: string) => plateOneCharacterApart(known, read),
  ];
  for (const [place, fits] of tests.entries()) {
    const [found, another] = vehicles.filter((vehicle) => fits(vehicle.plate));
    // Two fits end the search without a suggestion; looser tests aren't tried.
    if (found) return another ? undefined : { id: found.id, plate: found.plate, exact: place === 0 };
  }
  return undefined;
}
