/** What a truck is doing, in brackets after the place: "TUNDUMA(moving)". */
export const POSITION_STATUSES = ['Moving', 'Loading', 'Offloading', 'Arrived', 'Offloaded'] as const;

export function applyPositionStatus(place: string, word: string): string {
  const name = place.replace(/\s*\([^()]*\)\s*$/, '').trim() || word;
  return `${name}(${word.toLowerCase()})`;
}

export function hasPositionStatus(place: string, word: string): boolean {
  return place.trim().toLowerCase().endsWith(`(${word.toLowerCase()})`);
}
