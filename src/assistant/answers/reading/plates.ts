import { normTruckPlate } from '@/records/trucks/plates';

/** Normal form of a plate, such as "T123ABC". The functions below compare plates in this form only. */
export const normPlate = normTruckPlate;

const SHORTEST = 4;
const SHORTEST_EITHER_WAY = 5;

/**
 * True if `longer` contains `shorter`. Pass the user's text first: a part of a plate finds the truck, but a longer text
 * doesn't.
 */
export function plateMatches(shorter: string, longer: string): boolean {
  return shorter.length >= SHORTEST && longer.includes(shorter);
}

/** Compares the plates of two lists, each of which may contain more than the plate. */
export function platesMatch(a: string, b: string): boolean {
  return a.length >= SHORTEST_EITHER_WAY && b.length >= SHORTEST_EITHER_WAY && (a.includes(b) || b.includes(a));
}

/** Asks the user to choose if several trucks match a part of a plate. */
export function truckClarificationMessage(query: string, plates: readonly string[]): string {
  return [
    `Lori ${plates.length} zinafanana na "${query}". Chagua moja:`,
    ...plates.slice(0, 8).map((plate) => `• ${plate}`),
  ].join('\n');
}
