import { normTruckPlate } from '@/records/trucks/plates';

/** Plates are compared in their normal form, "T123ABC": lists are long, so each row brings its own. */
export const normPlate = normTruckPlate;

const SHORTEST = 4;
const SHORTEST_EITHER_WAY = 5;

/** True when the longer text holds the shorter one: a part of a plate finds the truck, never the other way round. */
export function plateMatches(shorter: string, longer: string): boolean {
  return shorter.length >= SHORTEST && longer.includes(shorter);
}

/** For two lists that may each write more than the plate. */
export function platesMatch(a: string, b: string): boolean {
  return a.length >= SHORTEST_EITHER_WAY && b.length >= SHORTEST_EITHER_WAY && (a.includes(b) || b.includes(a));
}

/** For a part of a plate that several trucks have. */
export function askWhichTruck(query: string, plates: readonly string[]): string {
  return [
    `Lori ${plates.length} zinafanana na "${query}". Chagua moja:`,
    ...plates.slice(0, 8).map((plate) => `• ${plate}`),
  ].join('\n');
}
